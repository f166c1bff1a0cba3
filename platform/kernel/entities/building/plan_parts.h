// What stands in a wall and what it meets: one answer for the parts of the drawing and for those that
// references show. All of them lie in the world, and links lead from each to what stands beside it.
#pragma once

#include <map>
#include <memory>
#include <unordered_map>
#include <vector>

#include "platform/host/drawing/entity.h"
#include "platform/host/drawing/picture.h"
#include "platform/kernel/entities/building/plan_blocks.h"
#include "platform/kernel/geometry/curve_segment.h"

class TDbOpening;
class TDbWall;
using ObjectList = std::vector<const AcDbEntity*>;  // borrowed
using Walls = std::vector<const TDbWall*>;          // likewise
using Curves = std::vector<ZYGeCurveSegment>;

inline constexpr wchar_t kAllAxes[] = L"LINE,ARC,CIRCLE";

bool Touch(const AcDbExtents& a, const AcDbExtents& b);  // in plan

// The walls that an opening or a window in several walls interrupts, as it names them; of anything else none.
std::vector<AcDbObjectId> WallsOf(const AcDbEntity& part);

class PlanParts {
 public:
  PlanParts() = default;  // of the drawing alone
  // Also what the references that touch the area show; those are copied now and live as long as this does.
  explicit PlanParts(const AcDbExtents& area);

  void Add(const AcDbEntity& reference);  // of the drawing, with what it shows

  // Walls, openings, columns, lines, arcs and circles.
  const ObjectList& OfReferences() const { return parts_; }
  // Lines, arcs and circles of blocks that show no plan: of furniture, or of a plan that was drawn in plain
  // lines.
  const ObjectList& OfThings() const { return things_; }
  const ObjectList& WithinThings() const { return thingsWithin_; }  // furniture of such a plan
  // Of the same kinds, in the drawing and out of references, what touches the area.
  ObjectList Around(const AcDbExtents& area) const;
  Walls WallsAround(const AcDbExtents& area) const;

  // What the link of a part names, in the drawing or the place of a block where the part lies; null: nothing.
  const AcDbEntity* Beside(const AcDbEntity& part, AcDbObjectId link) const;
  const TDbWall* WallOf(const TDbOpening& opening) const;
  Walls MetBy(const TDbWall& wall) const;
  ObjectList StandingIn(const TDbWall& wall) const;  // openings and columns
  // Bounded, elevation 0; those of the drawing first, in order along the curve.
  Curves AxesAcross(const ZYGeCurveSegment& curve, const wchar_t* types = kAllAxes) const;

 private:
  // Where links hold: a reference of the drawing, and the number of a block that it shows. None: the drawing.
  using Place = std::pair<AcDbObjectId, int>;
  struct Copy {
    std::unique_ptr<AcDbEntity> part;
    Place place;
    bool isOfPlan;
    AcDbExtents box;
  };
  Place PlaceOf(const AcDbEntity& part) const;
  // Of that kind, what touches the part but lies where no links of it lead.
  template <class Part>
  std::vector<const Part*> Elsewhere(const AcDbEntity& part) const;

  std::vector<Copy> copies_;
  ObjectList parts_, things_, thingsWithin_;
  PlanBlocks plans_;
  std::unordered_map<const AcDbEntity*, Place> places_;
  std::map<std::pair<Place, AcDbObjectId>, const AcDbEntity*> linked_;  // by what they were copied from
};
