// Lines are cut where they meet the boundary; wide ones are cut as the areas that they cover.
#include "platform/host/drawing/clipped_picture.h"

#include <algorithm>

#include "platform/host/drawing/tables.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/regions.h"

namespace {

// Cuts the shapes and pick curves of a picture down to what lies within a boundary. ClipPicture
// sends them through one Clipper, which keeps a shape whole, drops it or replaces it by pieces:
// thin and dashed lines become open chains, filled and other wide ones areas, texts runs of signs.
// IsInSight applies several boundaries in turn and asks whether a shape is left.
constexpr double shortest = 1e-6;

// A shape without a line type of its own takes that of its layer; where neither is found it counts
// as continuous.
bool HasDashes(const DrawnShape& shape) {
  const auto* const layer = AcDbLayerTableRecord::cast(LiveObject(shape.linetypeLayer));
  const auto linetype = shape.linetype.isNull() && layer ? layer->linetypeObjectId() : shape.linetype;
  const auto* const record = AcDbLinetypeTableRecord::cast(LiveObject(linetype));
  return record && !record->Pattern().empty();
}

// Adds a piece that begins where the chain ends; arcs of one circle become one.
void Append(Outline& chain, const PlanCurve& piece) {
  if (!chain.empty()) {
    const auto& last = chain.back();
    // The tolerance grows with the radius: 1e-4 at radius 100. Pieces without sweep are not
    // joined; two arcs must turn the same way, and pi/2 followed by pi/4 gives one of 3pi/4.
    const double near = 1e-6 * last.radius;
    if (last.sweep * piece.sweep > 0 && PlanDistance(last.centre, piece.centre) <= near &&
        std::fabs(last.radius - piece.radius) <= near) {
      chain.back() = PlanCurve::Arc(last.centre, last.radius, last.startAngle, last.sweep + piece.sweep);
      return;
    }
  }
  chain.push_back(piece);
}

DrawnPath PathAlong(const Outline& chain, bool closed) {
  DrawnPath path;
  path.closed = closed;
  const auto add = [&](const PlanCurve& curve) {
    path.vertices.push_back(curve.from);
    path.bulges.push_back(std::tan(curve.sweep / 4));
  };
  for (const auto& curve : chain) {
    // A bulge is the tangent of a quarter of the sweep: 1 for a half circle, without bound towards
    // a whole one. A whole circle in halves gets 1 twice.
    if (std::fabs(curve.sweep) <= 3) {
      add(curve);
    } else {  // the ends of nearly a whole circle say little about it
      add(curve.Piece(0, 0.5));
      add(curve.Piece(0.5, 1));
    }
  }
  if (!closed) path.vertices.push_back(chain.back().to);
  return path;
}

// The area that each piece of a wide path covers. Neighbours meet in the line that halves their corner.
std::vector<Outline> BandsOf(const DrawnPath& path, const std::vector<PlanCurve>& curves) {
  double whole = 0, run = 0;
  for (const auto& curve : curves) whole += curve.Length();
  const auto halfAt = [&](double place) {
    return (path.startWidth + (whole > 0 ? (path.endWidth - path.startWidth) * place / whole : 0)) / 2;
  };
  const auto sideAt = [&](size_t i, bool atEnd) {
    const auto own = curves[i].DirectionAt(atEnd).perpVector();
    if (!path.closed && i == (atEnd ? curves.size() - 1 : 0)) return own;
    const size_t next = (i + (atEnd ? 1 : curves.size() - 1)) % curves.size();
    const auto other = curves[next].DirectionAt(!atEnd).perpVector();
    // The sum of both unit normals over common reaches the corner: at a right angle common is 1
    // and the side root 2 long. From a turn of 120 degrees on, the corner would lie two or more
    // half widths out, so the band ends square.
    const double common = 1 + own.dotProduct(other);
    return common > 0.5 ? (own + other) / common : own;
  };
  std::vector<Outline> bands;
  for (size_t i = 0; i < curves.size(); i++) {
    const auto& curve = curves[i];
    const auto start = sideAt(i, false) * halfAt(run), end = sideAt(i, true) * halfAt(run + curve.Length());
    // Both sides get the bulge of the middle; the left one is walked backwards, so its sign turns.
    const double bulge = std::tan(curve.sweep / 4);
    const auto left = curve.from + start, right = curve.from - start;
    bands.push_back({PlanCurve::Bulge(right, curve.to - end, bulge),
                     PlanCurve::Line(curve.to - end, curve.to + end),
                     PlanCurve::Bulge(curve.to + end, left, -bulge), PlanCurve::Line(left, right)});
    run += curve.Length();
  }
  return bands;
}

class Clipper {
 public:
  explicit Clipper(const std::vector<AcGePoint3d>& boundary)
      : region_(boundary), boundary_(OutlineOf(boundary)) {}

  // Moves from a shape that stays whole, so the caller must not use it afterwards.
  void Clip(DrawnShape& shape, std::vector<DrawnShape>& rest) const {
    const auto add = [&](auto piece) {
      rest.push_back({shape, std::move(piece)});
      // What is left of a mark says no longer where it stood.
      if (shape.aim != Aim::Points && shape.aim != Aim::Pattern) rest.back().aim = Aim::Nothing;
    };
    if (const auto* const text = std::get_if<DrawnText>(&shape.shape)) {
      const auto box = OutlineOf(BoxOf(*text));
      if (Encloses(box)) return rest.push_back(std::move(shape));
      if (!IsOutside(box)) ClipText(*text, add);
      return;
    }
    const auto& path = std::get<DrawnPath>(shape.shape);
    const auto curves = EdgesOf(path);
    const bool isTapered = path.startWidth != path.endWidth;
    if (!path.filled && (isTapered || (path.startWidth > 0 && !HasDashes(shape)))) {
      const auto bands = BandsOf(path, curves);
      if (std::all_of(bands.begin(), bands.end(), [&](const Outline& band) { return Encloses(band); }))
        return rest.push_back(std::move(shape));
      // The corners of the areas lie beside the line: snaps find its middle, which nobody sees.
      DrawnPath middle = path;
      middle.startWidth = middle.endWidth = 0;
      ClipLine(middle, curves, [&](DrawnPath piece) {
        add(std::move(piece));
        rest.back().alpha = 0;
      });
      // After the middle was added and before the areas: add copies the aim from shape, so the
      // middle can keep it while the areas get none.
      shape.aim = Aim::Nothing;
      for (const auto& band : bands) ClipArea(band, add);
    } else if (Encloses(curves)) {
      rest.push_back(std::move(shape));
    } else if (path.filled) {
      ClipArea(curves, add);
    } else {
      ClipLine(path, curves, add);
    }
  }

  // runsOn tells that the last curve stayed within up to its end, so the next may go on in the
  // same chain. A curve within from 0 to 0.4 and from 0.7 to 1, then a whole one, give two chains,
  // the second with the whole curve.
  template <class Add>
  void ClipLine(const DrawnPath& path, const std::vector<PlanCurve>& curves, Add add) const {
    std::vector<Outline> chains;
    bool runsOn = false, fromStart = false;
    for (const auto& curve : curves) {
      const double length = curve.Length();
      double reached = 0;
      for (const auto& [from, to] : region_.PartsWithin(curve)) {
        // Slivers are dropped, but a curve that is itself that short is kept.
        if ((to - from) * length <= shortest && length > shortest) continue;
        if (!runsOn || from > 0) chains.emplace_back();
        fromStart |= &curve == &curves[0] && from == 0;
        Append(chains.back(), from == 0 && to == 1 ? curve : curve.Piece(from, to));
        reached = to;
        runsOn = false;
      }
      runsOn = reached == 1;
    }
    // A closed path that is within at its start was parted there only by the walk: the first chain
    // continues the last one. A single chain has nothing to join.
    if (path.closed && fromStart && runsOn && chains.size() > 1) {
      for (const auto& curve : chains[0]) Append(chains.back(), curve);
      chains.erase(chains.begin());
    }
    for (const auto& chain : chains) {
      auto piece = PathAlong(chain, false);
      piece.startWidth = piece.endWidth = path.startWidth;
      add(std::move(piece));
    }
  }

 private:
  bool Encloses(const std::vector<PlanCurve>& curves) const {
    return std::all_of(curves.begin(), curves.end(),
                       [&](const PlanCurve& curve) { return region_.Encloses(curve); });
  }

  // An area can surround the whole boundary without an edge meeting it, so one boundary point is
  // tested as well.
  bool IsOutside(const Outline& area) const {
    return !IsWithin(area, boundary_[0].from) &&
           std::none_of(area.begin(), area.end(),
                        [&](const PlanCurve& curve) { return region_.Meets(curve); });
  }

  template <class Add>
  void ClipArea(const Outline& area, Add add) const {
    if (IsOutside(area)) return;
    std::vector<DrawnPath> edges;
    bool hasIslands = false;
    for (const auto& outline : CommonRegion(area, boundary_)) {
      edges.push_back(PathAlong(outline, true));
      hasIslands |= SignedArea(outline) < 0;
    }
    // A negative area is a hole. Then all outlines go into one shape, or the hole would be filled;
    // otherwise each becomes its own.
    if (hasIslands) return add(AreaBetween(edges));
    for (const auto& edge : edges) add(AreaBetween({edge}));
  }

  // A sign stays or goes as a whole, by its middle at half the text height. In ABCDEF with C and D
  // outside, the runs AB and EF remain, each placed at its first sign.
  template <class Add>
  void ClipText(const DrawnText& text, Add add) const {
    const auto middle = text.origin + text.up * (text.look.height / 2);
    bool runsOn = false;
    DrawnText run;
    int first = 0;
    double left = 0;
    for (const auto& sign : PlaceSigns(text.text, text.look, text.raw)) {
      const bool stays = region_.Holds(middle + text.along * (sign.x + sign.width / 2));
      if (!stays && runsOn) add(run);
      if (stays && !runsOn) {
        run = text;
        run.origin = text.origin + text.along * sign.x;
        run.look.lines = sign.lines;
        first = sign.first, left = sign.x;
      }
      if (stays) {
        run.text = text.text.Mid(first, sign.first + sign.length - first);
        run.width = sign.x + sign.width - left;
      }
      runsOn = stays;
    }
    if (runsOn) add(run);
  }

  Region region_;
  Outline boundary_;
};

}  // namespace

// What lies before the two indices is left alone. Results are gathered apart, as one shape can
// give none or many and Clip may empty the original.
void ClipPicture(Picture& picture, const std::vector<AcGePoint3d>& boundary, size_t firstShape,
                 size_t firstPickCurve) {
  const Clipper clipper(boundary);
  std::vector<DrawnShape> shapes;
  for (size_t i = firstShape; i < picture.shapes.size(); i++) clipper.Clip(picture.shapes[i], shapes);
  picture.shapes.resize(firstShape);
  std::move(shapes.begin(), shapes.end(), std::back_inserter(picture.shapes));

  std::vector<DrawnPath> curves;
  for (size_t i = firstPickCurve; i < picture.pickCurves.size(); i++)
    clipper.ClipLine(picture.pickCurves[i], CurvesOf(picture.pickCurves[i]),
                     [&](DrawnPath piece) { curves.push_back(std::move(piece)); });
  picture.pickCurves.resize(firstPickCurve);
  std::move(curves.begin(), curves.end(), std::back_inserter(picture.pickCurves));
}

// Without boundaries the answer is true and no picture is made. Otherwise only what lies within
// every boundary survives the cuts.
bool IsInSight(const AcDbEntity& entity, const std::vector<std::vector<AcGePoint3d>>& boundaries) {
  if (boundaries.empty()) return true;
  Picture rest = entity.GetPicture();
  for (const auto& boundary : boundaries) ClipPicture(rest, boundary);
  return !rest.shapes.empty();
}
