// The plan as one sees it from a sheet: which view lies under a point, and how what is drawn there is
// measured.
#pragma once

#include "platform/kernel/services/entity_sets.h"

struct ViewportHit {
  int number = 0;             // 0: no viewport holds the point
  bool nearGeometry = false;  // something to measure is drawn near the point in the model
  AcGeMatrix3d toModel;       // from the paper
  double width = 0;           // on the paper
};
// Of several viewports one that shows something to measure there, and of those the smallest: a detail lies on
// the plan. Those of other layouts do not count, nor does the layout's own (number 1). Point WCS, on paper.
ViewportHit FindViewportAtPoint(const TADSGePoint3d& point);
// The one that a title at the point belongs to: it stands in or under its view.
ViewportHit FindViewportOfTitle(const TADSGePoint3d& point);
// The one that a height at the point belongs to: it stands in its view or at the side of it.
ViewportHit FindViewportOfHeight(const TADSGePoint3d& point);

// How a place of the current space, WCS, is measured: on a sheet as what a view shows there; outside of all
// views, and in model space, as it lies.
struct PlanFrame {
  explicit PlanFrame(const TADSGePoint3d& place) : PlanFrame(FindViewportAtPoint(place)) {}
  explicit PlanFrame(const ViewportHit& view);
  static PlanFrame OfPlan();  // of places in the plan itself, also while a sheet is current
  // How long a length of the building is drawn there; outside of all views of a sheet at the print scale.
  double Drawn(double millimetres) const;
  // How long what is drawn there is in the building; outside of all views of a sheet on its paper, whose unit
  // is the millimetre.
  double Measured(double drawn) const;  // in the plan's unit
  double Millimetres(double drawn) const;
  AcGeMatrix3d toWorld;      // of the plan
  AcGeMatrix3d toUcs;        // that of the plan; outside of all views that of the sheet
  bool isBareSheet = false;  // outside of all views
};

// A dimension that measures this place shows lengths of the building: the style, or one like it that is
// scaled for the view there; made tells that this one is new. Null: it cannot be made.
AcDbObjectId DimStyleAt(const TADSGePoint3d& place, AcDbObjectId style, bool* made = nullptr);

// Makes the layout current on which the entity stands.
void GoToLayoutOf(AcDbObjectId entity);
