// Boxes of measured entities.
#include "annotate/dimension/create/measured_box.h"

#include <algorithm>

#include "annotate/frame/notes.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/entities/attributes.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

// What lies in both.
static AcDbExtents Common(const AcDbExtents& a, const AcDbExtents& b) {
  if (a.IsEmpty() || b.IsEmpty()) return {};
  const auto &low = a.minPoint(), &high = a.maxPoint(), &least = b.minPoint(), &greatest = b.maxPoint();
  // The height is that of the first box; x and y alone are cut. Ranges 0 to 100 and 60 to 200
  // share 60 to 100.
  const AcGePoint3d from(std::max(low.x, least.x), std::max(low.y, least.y), low.z);
  const AcGePoint3d to(std::min(high.x, greatest.x), std::min(high.y, greatest.y), high.z);
  return from.x <= to.x && from.y <= to.y ? AcDbExtents(from, to) : AcDbExtents();
}

// No larger than what boundaries leave of it. Letters at their edges are whole, such as numbers of openings.
static AcDbExtents CutBox(const AcDbExtents& box, const AcDbEntity& entity, const ShownEntity& shown) {
  if (shown.clips.empty()) return box;
  Picture rest = entity.GetPicture();
  AcDbExtents left = box;
  for (const auto& corners : shown.clips) {
    ClipPicture(rest, corners);
    AcDbExtents inside;
    for (const AcGePoint3d& corner : corners) inside.addPoint(corner);
    left = Common(left, inside);
  }
  // The box around a slanted boundary is larger than the boundary itself, so what is left of the
  // clipped picture narrows the result further.
  return Common(left, rest.Extents());
}

// Axes and notes count only where there is nothing else.
static AcDbExtents BoxOfReference(const AcDbEntity& reference) {
  AcDbExtents things, notes;
  LayersOfAxes axisLayers;
  ForEachShown(reference, [&](const ShownEntity& shown) {
    if (AcDbAttribute::cast(&shown.entity)) return;
    for (const auto& copy : shown.Copies()) {
      AcDbExtents own;
      // Goes back through AddToBox, so openings and polylines inside a block follow the same rules
      // as those outside.
      AddToBox(*copy, own);
      // A plain line, arc or circle passes for an axis when it lies on a layer of axes.
      const bool isAxis =
          acutWcMatch(copy->DxfName(), L"LINE,ARC,CIRCLE") == RTNORM && axisLayers.HasLayerOf(*copy);
      const bool isNote = isAxis || acutWcMatch(copy->DxfName(), kNotes) == RTNORM;
      (isNote ? notes : things).addExt(CutBox(own, *copy, shown));
    }
  });
  return things.IsEmpty() ? notes : things;
}

// Walls end at their outlines: up to 1 mm on paper a width is only that of a pen.
static AcDbExtents BoxOfPolyline(const AcDbEntity& polyline) {
  Picture drawn = polyline.GetPicture();
  for (DrawnShape& shape : drawn.shapes) {
    // std::get throws on another kind of shape, so the picture of a polyline must consist of
    // paths.
    auto& path = std::get<DrawnPath>(shape.shape);
    // The wider end decides for both: with a paper scale of 100, a path from 0 to 80 wide loses
    // its width, one from 0 to 200 keeps it.
    if (std::max(path.startWidth, path.endWidth) <= DocGetPScale()) path.startWidth = path.endWidth = 0;
  }
  return drawn.Extents();
}

void AddToBox(const AcDbEntity& entity, AcDbExtents& box) {
  AcDbExtents own;
  if (const auto* const opening = TDbOpening::cast(&entity)) {
    ZYGePoly2D outline;
    TADSGePoint3d low, high;
    opening->GetOpeningData().GetOutlinePoly(0, outline);
    if (outline.GetExtend(low, high) == RTNORM) own.set(low, high);
  } else if (const auto* const window = TDbCornerWin::cast(&entity)) {
    ZYGePoly2D inner, glass, middle, outer;
    window->GetOutline(inner, glass, middle, outer);
    // The glass and middle lines are fetched because GetOutline fills four outlines at once, but
    // they add nothing to the box.
    for (const ZYGePoly2D& edge : {inner, outer})
      for (const TADSGePoint3d& point : edge) own.addPoint(point);
  } else if (ReferenceOf(&entity)) {
    own = BoxOfReference(entity);
  } else if (PlanePolyline::cast(&entity)) {
    own = BoxOfPolyline(entity);
  } else {
    entity.getGeomExtents(own);
  }
  // An outline that could not be measured leaves its own box empty, and the caller's box stays as
  // it was.
  if (!own.IsEmpty()) box.addExt(own);
}
