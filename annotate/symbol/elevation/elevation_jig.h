// Drags one part of a height mark. Points WCS.
#pragma once

#include "annotate/symbol/elevation/elevation_reference.h"
#include "platform/package/symbol_jig.h"

class CElevDlg;

class TElevEdJig : public TSymbEdJig {
 public:
  enum Mode { kDirection = 1, kBaseLineEnd, kLeaderEnd, kLocation };

  // The mark stays the caller's. dialog: follows the height while the mark is placed.
  explicit TElevEdJig(TDbSymbElevation* mark, CElevDlg* dialog = nullptr) : mark_(mark), dialog_(dialog) {}

  TADSGePoint3d GetBasePoint() const;  // where a drag in the present mode starts
  int DoIt(int* keyword = nullptr) override;
  DragStatus GetPoint(TADSGePoint3d& point) override;
  bool update() override;
  AcDbEntity* entity() const override { return mark_; }

  int m_nMode = 0;
  ElevationReference m_reference;          // aligned marks stand below or above it
  std::optional<FloorMarks> m_references;  // while they are there, the one that counts at the pointer

 private:
  // Of base lines, leaders and aligned marks only the length along one axis counts.
  DragStatus Acquire(AcGePoint3d& point);
  bool IsAligned() const;
  void MoveGrip(int grip, const AcGeVector3d& way);
  void TurnTo(const TADSGePoint3d& point);
  void Place(const TADSGePoint3d& point);
  TDbSymbElevation* const mark_;
  CElevDlg* const dialog_;
};
