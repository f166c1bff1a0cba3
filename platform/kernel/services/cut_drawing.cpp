// Cutting everything that a drawing shows along a closed outline.
#include <algorithm>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/drawn_pieces.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/regions.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/cut_walls.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/text/attribute_texts.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/clipping.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"

namespace {

using Pieces = std::vector<std::unique_ptr<AcDbEntity>>;
using Corners = std::vector<AcGePoint3d>;

// Curves that CurvesLeft can cut exactly; LeftOf sends them there before it looks at any picture.
bool IsCurve(const AcDbEntity& entity) {
  return AcDbLine::cast(&entity) || AcDbArc::cast(&entity) || AcDbCircle::cast(&entity) ||
         PlanePolyline::cast(&entity);
}

// What people read is never cut through.
bool IsText(const AcDbEntity& entity) {
  // Openings and corner windows are ruled out first, so that sub-texts of their own do not keep
  // them from being cut.
  if (TDbOpening::cast(&entity) || TDbCornerWin::cast(&entity)) return false;
  const auto* const own = TEntityBase::Cast(&entity);
  return own ? own->GetSubTextNum() > 0
             : AcDbText::cast(&entity) || AcDbMText::cast(&entity) || AcDbDimension::cast(&entity);
}

// It shows another drawing, which goes on to change, or is clipped already.
bool HasBoundary(const AcDbBlockReference& reference) {
  const auto* const block = AcDbBlockTableRecord::cast(LiveObject(reference.blockTableRecord()));
  return (block && block->isFromExternalReference()) || !reference.Clips().empty();
}

// One polygon for several: the ways between them have no width.
Corners Joined(const std::vector<Outline>& outlines) {
  // Each outline is closed by repeating its first corner, then the path returns to the very first
  // corner. Outlines a and b give a0 … a0 a0 b0 … b0 a0, so the bridge is run both ways and
  // encloses nothing. Outlines must not be empty; an empty list gives no corners.
  Corners corners;
  for (const Outline& outline : outlines) {
    const AcGePoint3d first = corners.empty() ? outline[0].from : corners[0];
    for (const PlanCurve& side : outline) corners.push_back(side.from);
    corners.push_back(outline[0].from);
    if (outlines.size() > 1) corners.push_back(first);
  }
  return corners;
}

// Decides for one entity at a time what the outline leaves of it. LeftOf builds new entities and
// leaves the given one alone, while Narrow changes the reference that it gets. The outline is held
// by reference and must outlive the object.
class DrawingCut {
 public:
  DrawingCut(const ZYGePoly2D& outline, bool removesInside)
      : outline_(outline), removesInside_(removesInside) {
    // Pictures are clipped against straight sides, so arcs of the outline become 24 chords each
    // here. CurvesLeft still gets the outline with its true arcs.
    for (const TADSGePoint3d& corner : outline.MapToPolygon(24)) corners_.push_back(corner);
  }

  // As new entities; nothing when all of it is left.
  std::optional<Pieces> LeftOf(const AcDbEntity& entity) const {
    if (IsCurve(entity)) return CurvesLeft(entity, outline_, removesInside_);
    // The order matters: first what has nothing on the removed side stays, then what has nothing
    // on the kept side goes. Only a text that lies on both sides reaches the text test, and it
    // stays whole.
    if (!HasPart(entity, removesInside_)) return std::nullopt;
    if (!HasPart(entity, !removesInside_)) return Pieces();
    if (IsText(entity)) return std::nullopt;
    Pieces contents;
    if (const auto* const reference = AcDbBlockReference::cast(&entity))
      AddContents(*reference, contents);
    else if (!TakeApart(entity, contents))
      return ShapesLeft(entity);
    Pieces left;
    for (auto& piece : contents) {
      // References met here were kept whole by AddContents because they have a boundary, so they
      // are narrowed, not taken apart. Other pieces go through LeftOf again, and those without a
      // result move over unchanged.
      if (auto* const reference = AcDbBlockReference::cast(piece.get())) {
        if (!Narrow(*reference)) continue;
      } else if (auto parts = LeftOf(*piece)) {
        std::move(parts->begin(), parts->end(), std::back_inserter(left));
        continue;
      }
      left.push_back(std::move(piece));
    }
    return left;
  }

  // The clip boundary of a reference leaves out what is cut away. false: nothing is left of it.
  bool Narrow(AcDbBlockReference& reference) const {
    if (!HasPart(reference, removesInside_)) return true;
    if (!HasPart(reference, !removesInside_)) return false;
    const Picture& picture = reference.GetPicture();
    // Starts from the whole kept side, within reach of the picture and widened for texts. Each
    // clip already present then reduces it, so nothing that was hidden before comes into view.
    Corners shown = WithWholeTexts(Area(!removesInside_, picture.Extents()), picture);
    for (const ClipBoundary& clip : reference.Clips()) {
      Corners before = clip.InBlock();
      if (before.empty()) continue;
      // Earlier clips are stored in block coordinates and have to be moved into those of the
      // outline before the two can be intersected.
      for (AcGePoint3d& corner : before) corner = reference.blockTransform() * corner;
      shown = Joined(CommonRegion(OutlineOf(before), OutlineOf(shown)));
      if (shown.empty()) return false;
    }
    AcGePoint2dArray boundary;
    for (const AcGePoint3d& corner : shown) boundary.push_back({corner.x, corner.y});
    reference.Clip(boundary);
    return true;
  }

 private:
  // Round the corners as far as a drawing of that size may ever reach.
  static Corners Around(const Corners& corners, AcDbExtents reach) {
    // The frame grows by its full size on every side: a reach from 0 to 10 becomes -10 to 20.
    // Joined with the corners, it forms one polygon with the outline as a hole, which stands for
    // the outside.
    for (const AcGePoint3d& corner : corners) reach.addPoint(corner);
    const AcGeVector3d margin = reach.maxPoint() - reach.minPoint();
    const AcGePoint3d low = reach.minPoint() - margin, high = reach.maxPoint() + margin;
    return Joined({OutlineOf({low, {high.x, low.y}, high, {low.x, high.y}}), OutlineOf(corners)});
  }

  Corners Area(bool inside, const AcDbExtents& reach) const {
    return inside ? corners_ : Around(corners_, reach);
  }

  // The boundary goes round the texts that it would cut.
  static Corners WithWholeTexts(Corners shown, const Picture& picture) {
    // The region is built once, from the boundary as it came in, so texts added along the way do
    // not affect the test of later ones.
    const Region region(shown);
    for (const DrawnShape& shape : picture.shapes) {
      const auto* const text = std::get_if<DrawnText>(&shape.shape);
      if (!text) continue;
      const Outline box = OutlineOf(BoxOf(*text));
      if (std::none_of(box.begin(), box.end(), [&](const PlanCurve& side) { return region.Meets(side); }) ||
          std::all_of(box.begin(), box.end(), [&](const PlanCurve& side) { return region.Encloses(side); }))
        continue;
      // Only the part of the box outside the present boundary is added, found by intersecting the
      // box with the surroundings of that boundary. The boundary goes first in the list, so its
      // first corner stays the anchor of the bridges.
      std::vector<Outline> parts = CommonRegion(box, OutlineOf(Around(shown, picture.Extents())));
      parts.insert(parts.begin(), OutlineOf(shown));
      shown = Joined(parts);
    }
    return shown;
  }

  Picture Part(const AcDbEntity& entity, bool inside) const {
    Picture part = entity.GetPicture();
    // A picture without shapes has no extents to build an area from, so it is returned as it is.
    if (!part.shapes.empty()) ClipPicture(part, Area(inside, part.Extents()));
    return part;
  }

  // What only runs along the outline lies on neither side.
  bool HasPart(const AcDbEntity& entity, bool inside) const {
    // One point halfway along a curve is enough here, as the curves tested come from a picture
    // already clipped at the outline.
    const auto isOnOutline = [&](const PlanCurve& curve) {
      return outline_.HitTestOnCurve(curve.PointAt(0.5), VekGeLib::DistanceTolerance) != 0;
    };
    const Picture part = Part(entity, inside);
    return std::any_of(part.shapes.begin(), part.shapes.end(), [&](const DrawnShape& shape) {
      const auto* const path = std::get_if<DrawnPath>(&shape.shape);
      // Shapes other than paths, such as texts, count as a part wherever they remain after
      // clipping.
      if (!path) return true;
      const auto curves = CurvesOf(*path);
      return !std::all_of(curves.begin(), curves.end(), isOnOutline);
    });
  }

  // Of hatches and the like.
  Pieces ShapesLeft(const AcDbEntity& entity) const {
    Pieces left;
    for (const DrawnShape& shape : Part(entity, !removesInside_).shapes) {
      const auto* const path = std::get_if<DrawnPath>(&shape.shape);
      // Texts and paths of fewer than two vertices yield no entity. Filled paths become hatches,
      // the others polylines, and both take the properties of the original.
      if (!path || path->vertices.size() < 2) continue;
      if (path->filled) {
        auto area = std::make_unique<AcDbHatch>();
        area->AppendLoop(*path);
        left.push_back(std::move(area));
      } else {
        left.push_back(PolylineAlong(*path));
      }
      left.back()->setPropertiesFrom(&entity);
    }
    return left;
  }

  // Everything that a reference shows, down to the last nested one, in the look that it has there. Parts of
  // buildings come as lines: they would join what stands beside them.
  static void AddContents(const AcDbBlockReference& reference, Pieces& contents) {
    Pieces pieces = ExplodedPieces(reference);
    for (auto& piece : pieces)
      if (const auto* const definition = AcDbAttributeDefinition::cast(piece.get()))
        piece = definition->isConstant() && !definition->isInvisible() ? TextOf(*definition, kHostText, true)
                                                                       : nullptr;
    for (const auto* const attribute : reference.Attributes())
      if (!attribute->isInvisible()) pieces.push_back(TextOf(*attribute, kHostText, true));
    for (auto& piece : pieces) {
      if (!piece) continue;
      // Layer and colour are settled before going deeper, so a nested reference hands on what it
      // got from the one around it. Colour index 0 is ByBlock and takes the colour of the
      // reference.
      piece->setLayer(LayerWithin(*piece, reference.layerId()));
      if (piece->colorIndex() == 0) piece->setColorIndex(reference.colorIndex());
      const auto* const nested = AcDbBlockReference::cast(piece.get());
      // Nested references without a boundary are opened in turn. Those with one, texts, and
      // entities that are not the program's own are kept whole, as is a building part that
      // TakeApart declines.
      if (nested && !HasBoundary(*nested))
        AddContents(*nested, contents);
      else if (nested || !TEntityBase::Cast(piece.get()) || IsText(*piece) || !TakeApart(*piece, contents))
        contents.push_back(std::move(piece));
    }
  }

  const ZYGePoly2D& outline_;
  const bool removesInside_;
  Corners corners_;
};

}  // namespace

// Works in stages: walls are planned, the remains of openings and other entities are worked out,
// then originals are replaced, and the walls change last. Only the clip boundaries of references
// are set along the way. The set is overwritten at the very end.
void VekExport2::ClipEntitiesByPoly(const ZYGePoly2D& outline, TPickEntSet& entities, int inside) {
  const DrawingCut cut(outline, inside != 0);
  WallCut walls(outline, inside != 0);
  // The walls come first because the fates of their openings, read below, result from these plans.
  for (const auto id : entities)
    if (const auto* const wall = TDbWall::cast(LiveObject(id))) walls.Plan(*wall);
  TPickEntSet left;
  std::vector<std::pair<AcDbObjectId, Pieces>> replaced;
  // Only notes the outcome, so that no entity is replaced while others are still being worked out.
  // No value keeps the original in the set; an empty list marks it for erasing without a
  // successor.
  const auto replace = [&](AcDbObjectId id, std::optional<Pieces> pieces) {
    pieces ? void(replaced.emplace_back(id, std::move(*pieces))) : left.Add(id);
  };
  // An opening may be handled here without being in the set itself. One that stays is passed over,
  // and the loop below skips openings listed here so that none is replaced twice.
  for (const auto& [id, fate] : walls.Openings())
    if (const auto* const opening = AcDbEntity::cast(LiveObject(id)); opening && fate != WallCut::kStays)
      replace(id, fate == WallCut::kGoes ? Pieces() : cut.LeftOf(*opening));
  for (const auto id : entities) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);  // refused on locked layers
    if (auto* const reference = AcDbBlockReference::cast(entity.Get()); reference && HasBoundary(*reference))
      cut.Narrow(*reference) ? left.Add(id) : replace(id, Pieces());
    else if (!entity || TDbWall::cast(entity.Get()) || walls.Openings().count(id))
      left.Add(id);
    else
      replace(id, cut.LeftOf(*entity));
  }
  for (auto& [id, pieces] : replaced) {
    const ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    if (!entity) continue;
    // The pieces are added while the original is still open, as its owner tells where they belong.
    // It is erased only afterwards.
    for (auto& piece : pieces) left.Add(AddToBlock(entity->ownerId(), std::move(piece)));
    entity->erase();
  }
  walls.Apply();
  entities = left;
}
