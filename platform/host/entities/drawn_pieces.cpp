// Entities that are taken apart.
#include "platform/host/entities/drawn_pieces.h"

#include <algorithm>

#include "platform/host/drawing/shown.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/finding/hit_tests.h"

// Polylines fill columns with short wide pieces; the width of longer ones is only that of a pen.
static bool IsArea(const DrawnPath& path) {
  return 2 * std::max(path.startWidth, path.endWidth) >= LengthOf(CurvesOf(path));
}

static void KeepWidth(const AcDbEntity& whole, const DrawnShape& drawn, std::unique_ptr<AcDbEntity>& piece) {
  const auto* const path = std::get_if<DrawnPath>(&drawn.shape);
  if (!path || path->startWidth == 0 || (!AcDbLine::cast(piece.get()) && !AcDbArc::cast(piece.get()))) return;
  if (PlanePolyline::cast(&whole) && !IsArea(*path)) return;
  auto wide = PolylineAlong(*path);
  wide->setPropertiesFrom(piece.get());
  piece = std::move(wide);
}

bool TakeApart(const AcDbEntity& whole, std::vector<std::unique_ptr<AcDbEntity>>& pieces) {
  AcArray<void*> parts;
  if (whole.explode(parts) != Acad::eOk) return false;
  const auto& shapes = whole.GetPicture().shapes;
  // What a reference shows may be cut; its pieces have their own widths.
  const bool isAlike = static_cast<int>(shapes.size()) == parts.length() && !ReferenceOf(&whole);
  for (int i = 0; i < parts.length(); i++) {
    auto& piece = pieces.emplace_back(static_cast<AcDbEntity*>(parts[i]));
    if (isAlike) KeepWidth(whole, shapes[i], piece);
  }
  return true;
}
