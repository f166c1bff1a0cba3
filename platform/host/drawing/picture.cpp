// Records what entities draw, and turns shapes into points.
#include "platform/host/drawing/picture.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/drawing/entity.h"
#include "platform/host/drawing/on_top.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/block_reference.h"

using std::numbers::pi;

// Turns an entity into a flat list of shapes in WCS, and computes with such shapes: bounds, maps,
// chains of points, areas with islands. RecordPicture and RecordOnTop hand the entity to a
// Recorder, whose draw sets the look, calls worldDraw and is called again for nested entities; its
// stacks of transforms, clips and open entities follow that nesting, so every push needs its pop.
// Shapes are transformed as they are stored, which lets clipping and extents work in one
// coordinate system. Arcs stay bulges until a map would distort them or a caller wants points.
void AcDbExtents::addPoint(const AcGePoint3d& p) {
  min_ = {std::min(min_.x, p.x), std::min(min_.y, p.y), std::min(min_.z, p.z)};
  max_ = {std::max(max_.x, p.x), std::max(max_.y, p.y), std::max(max_.z, p.z)};
}

void AcDbExtents::addExt(const AcDbExtents& other) {
  // Empty extents still hold their start values, min 1e20 and max -1e20; added as points they
  // would blow these up to that size.
  if (other.IsEmpty()) return;
  addPoint(other.min_);
  addPoint(other.max_);
}

// With bulge = tan(angle / 4), half is the cotangent of half the angle, and half the chord times
// it is the distance from chord to centre. From (0,0) to (2,0) with bulge 0.4142, half is 1, the
// centre (1,1), the radius 1.414 and the sweep a quarter turn. Beyond a half turn, half is
// negative and the centre changes sides. Bulge 0 would divide by zero, so AddPath and Flatten test
// for it first.
BulgeArc ArcOfBulge(const AcGePoint3d& from, const AcGePoint3d& to, double bulge) {
  // The centre lies on the chord's normal, left of the chord for a small counter-clockwise arc.
  const double half = 0.5 * (1 / bulge - bulge);
  const AcGeVector3d chord = to - from;
  const AcGePoint3d centre(0.5 * (from.x + to.x) - 0.5 * chord.y * half,
                           0.5 * (from.y + to.y) + 0.5 * chord.x * half, from.z);
  return {centre, std::hypot(from.x - centre.x, from.y - centre.y),
          std::atan2(from.y - centre.y, from.x - centre.x), 4 * std::atan(bulge)};
}

namespace {

// A closed path has one segment more, from the last vertex back to the first: 4 vertices give 4
// segments closed, 3 open. Loops over segments therefore take the end vertex modulo the vertex
// count.
size_t SegmentCount(const DrawnPath& path) {
  return path.vertices.size() < 2 ? 0 : path.vertices.size() - (path.closed ? 0 : 1);
}
// The bulges may be fewer than the segments; a missing one counts as straight.
double BulgeAt(const DrawnPath& path, size_t segment) {
  return segment < path.bulges.size() ? path.bulges[segment] : 0;
}

AcGePoint3d PointOf(const BulgeArc& arc, double radius, double angle) {
  return arc.centre + AcGeVector3d(std::cos(angle), std::sin(angle), 0) * radius;
}

// An arc reaches furthest at its ends or where it crosses a quarter turn. From 0.5 to 2.5 radians,
// ceil(0.32) = 1 gives the first crossing at 1.571; the next, 3.142, lies past the end, so only
// the topmost point is added.
void AddArc(AcDbExtents& extents, const BulgeArc& arc, double halfWidth) {
  const double low = std::min(arc.startAngle, arc.startAngle + arc.sweep);
  const double high = std::max(arc.startAngle, arc.startAngle + arc.sweep);
  for (double angle = std::ceil(low / (pi / 2)) * (pi / 2); angle < high; angle += pi / 2)
    extents.addPoint(PointOf(arc, arc.radius + halfWidth, angle));
  if (halfWidth == 0) return;  // the ends are vertices
  for (const double angle : {low, high})
    for (const double side : {halfWidth, -halfWidth})
      extents.addPoint(PointOf(arc, arc.radius + side, angle));
}

void AddPath(AcDbExtents& extents, const DrawnPath& path) {
  for (const auto& vertex : path.vertices) extents.addPoint(vertex);
  const double half = std::max(path.startWidth, path.endWidth) / 2;
  for (size_t i = 0; i < SegmentCount(path); i++) {
    const auto& from = path.vertices[i];
    const auto& to = path.vertices[(i + 1) % path.vertices.size()];
    const double bulge = BulgeAt(path, i);
    if (bulge != 0 && !from.isEqualTo(to)) {
      AddArc(extents, ArcOfBulge(from, to, bulge), half);
    } else if (half > 0) {
      const auto side = (to - from).normal().perpVector() * half;
      for (const auto& p : {from + side, from - side, to + side, to - side}) extents.addPoint(p);
    }
  }
}

void AddText(AcDbExtents& extents, const DrawnText& text) {
  const auto along = text.along * text.width, up = text.up * text.look.height;
  for (const auto& p : {text.origin, text.origin + along, text.origin + up, text.origin + along + up})
    extents.addPoint(p);
}

// The images of both axes must stay parallel to XY, perpendicular and equally long. The tolerances
// grow with the size of the map, squared for the products, so the answer does not depend on units.
// Scaling by 2 and 3 compares 4 with 9 and fails.
bool KeepsCircles(const AcGeMatrix3d& m) {
  const auto x = m * AcGeVector3d::kXAxis, y = m * AcGeVector3d::kYAxis;
  const double size = x.length(), small = 1e-9 * size * size;
  return std::abs(x.z) + std::abs(y.z) < 1e-9 * size && std::abs(x.dotProduct(y)) < small &&
         std::abs(x.dotProduct(x) - y.dotProduct(y)) < small;
}

// Keeps along and up unit vectors by moving their new lengths into width and height. Stretching a
// horizontal text by 2 in X only doubles width and widthFactor and leaves the height.
DrawnText Transformed(DrawnText text, const AcGeMatrix3d& m) {
  const auto along = m * text.along, up = m * text.up;
  const double wide = along.length(), high = up.length();
  // A text flattened to nothing has no direction to normalise; it comes back empty, and Draw drops
  // it.
  if (wide == 0 || high == 0) return text.text.Empty(), text;
  text.origin = m * text.origin;
  text.along = along / wide;
  text.up = up / high;
  text.width *= wide;
  text.look.height *= high;
  text.look.widthFactor *= wide / high;
  return text;
}

DrawnPath WithChords(DrawnPath path, double deviation) {
  // Vertex numbers shift when arcs become chords, so each outline is converted alone and
  // AreaBetween builds the ranges anew.
  if (!path.outlines.empty()) {
    auto outlines = OutlinesIn(path);
    for (auto& outline : outlines) outline = WithChords(std::move(outline), deviation);
    return AreaBetween(outlines);
  }
  path.vertices = Flatten(path, deviation);
  path.bulges.clear();
  // Flatten repeats the first point at the end of a closed path; the closed flag already says
  // that.
  if (path.closed) path.vertices.pop_back();
  return path;
}

bool IsNamed(AcDbObjectId record, const wchar_t* name) {
  const auto* found = AcDbSymbolTableRecord::cast(LiveObject(record));
  return found && found->Name().CompareNoCase(name) == 0;
}

class Recorder : public AcGiWorldDraw, public AcGiWorldGeometry {
 public:
  explicit Recorder(Picture& picture, bool onlyOnTop = false) : picture_(picture), isSkipping_(onlyOnTop) {}
  AcGiWorldGeometry& geometry() override { return *this; }
  AcGiSubEntityTraits& subEntityTraits() override { return traits_; }

  void Draw(DrawnPath path) override {
    if (path.vertices.empty()) return;
    Add(transforms_.empty() ? std::move(path) : Transformed(std::move(path), transforms_.back()));
  }
  void Draw(DrawnText text) override {
    // Width 0 means not measured yet. It is measured in the text's own look, before Transformed
    // multiplies it.
    if (text.width == 0) text.width = TextWidth(text.text, text.look, text.raw);
    if (!transforms_.empty()) text = Transformed(std::move(text), transforms_.back());
    if (!text.text.IsEmpty()) Add(std::move(text));
  }

  void draw(const AcDbEntity* entity) override {
    // A block that holds itself, as damaged files may, draws once.
    const auto isEntity = [entity](const Drawing& outer) { return outer.entity == entity; };
    if (!entity || std::any_of(drawing_.begin(), drawing_.end(), isEntity)) return;
    // Counts over the whole recording, not by depth, so blocks nested many times over come to an
    // end too.
    if (pieces_++ >= mostPieces) return;
    // Only pieces can be hidden this way: the entity whose picture is asked for is recorded even
    // when invisible.
    if (!drawing_.empty() && entity->visibility() == AcDb::kInvisible) return;
    const bool wasSkipping = isSkipping_;
    // Once a piece lies on top, the flag goes off for all within it. The outermost entity itself
    // does not switch it off.
    isSkipping_ &= drawing_.empty() || entity->GetDrawnPlace() != DrawnPlace::OnTop;
    // References are still entered while skipping, since something on top may lie inside. Leaving
    // here needs no restoring: the flag can only still be true if it was true before.
    if (isSkipping_ && !entity->AsReference()) return;
    const auto outer = traits_;
    traits_.colour = entity->DrawnColour();
    traits_.setLayer(entity->layerId());
    traits_.linetype = entity->linetypeId();
    traits_.linetypeScale = entity->linetypeScale();
    traits_.lineweight = entity->lineweight();
    traits_.alpha = entity->transparency().alpha;
    if (!drawing_.empty()) Inherit(outer);
    // Direct pieces of the outermost entity get -1. Deeper ones get the number of the entity that
    // draws them, which must be taken before this one is pushed.
    traits_.partOf = drawing_.size() > 1 ? NumberOf(drawing_.back()) : -1;
    const auto* const reference = AcDbBlockReference::cast(entity);
    // Comes after Inherit, so the whole is filed under the layer it really shows on, not under
    // layer 0.
    drawing_.push_back({entity,
                        {traits_.layer, reference != nullptr, traits_.partOf},
                        reference ? UnitChangeIn(*reference, UnitChange()) : UnitChange()});
    entity->worldDraw(this);
    drawing_.pop_back();
    std::vector<DrawnPath> pickCurves;
    entity->AddPickCurves(pickCurves);
    for (auto& curve : pickCurves)
      picture_.pickCurves.push_back(transforms_.empty() ? curve : Transformed(curve, transforms_.back()));
    traits_ = outer;
    isSkipping_ = wasSkipping;
  }

  void PushTransform(const AcGeMatrix3d& m) override {
    // The inner map applies first: a scaling by 2 inside a move by 10 takes x = 1 to 2 and then to
    // 12.
    transforms_.push_back(transforms_.empty() ? m : transforms_.back() * m);
  }
  void PopTransform() override { transforms_.pop_back(); }
  double UnitChange() const override { return drawing_.empty() ? 1 : drawing_.back().unitChange; }

  void PushClip(const std::vector<AcGePoint3d>& boundary) override {
    // The corners are moved to WCS at once, by the transform in force now, because the shapes they
    // will cut are stored that way.
    clips_.push_back({boundary, picture_.shapes.size(), picture_.pickCurves.size()});
    if (!transforms_.empty())
      for (auto& corner : clips_.back().boundary) corner = transforms_.back() * corner;
  }
  // Inner clips end first, so an outer one cuts what they left. The clip is used by reference and
  // may be removed only afterwards.
  void PopClip() override {
    const auto& clip = clips_.back();
    ClipPicture(picture_, clip.boundary, clip.firstShape, clip.firstPickCurve);
    clips_.pop_back();
  }

 private:
  struct Drawing {
    const AcDbEntity* entity;
    DrawnWhole whole;
    double unitChange;
    int number = -1;  // among the wholes, once it has drawn others
  };
  // Numbers an entity when its first piece needs it. Its own partOf was settled before, so a whole
  // comes after the one it belongs to; PartsOfHidden relies on that to get by with one pass.
  int NumberOf(Drawing& drawing) {
    if (drawing.number < 0) {
      drawing.number = static_cast<int>(picture_.wholes.size());
      picture_.wholes.push_back(drawing.whole);
    }
    return drawing.number;
  }

  // What a piece does not say itself comes from the entity that draws it; inside a block layer 0 does too.
  void Inherit(const AcGiSubEntityTraits& outer) {
    // The layer must be settled first, because setLayer also overwrites the layers that colour,
    // linetype and lineweight set below.
    if (traits_.layer.isNull()) {
      traits_.layer = outer.layer;
      traits_.colourLayer = outer.colourLayer;
      traits_.linetypeLayer = outer.linetypeLayer;
      traits_.lineweightLayer = outer.lineweightLayer;
    } else if (!transforms_.empty() && IsNamed(traits_.layer, L"0")) {
      traits_.setLayer(outer.layer);
    }
    // Takes the layer along with the colour: a ByBlock piece on layer B, in a reference on A that
    // is ByLayer, gets 256 with colourLayer A, and stays on B itself.
    if (traits_.colour == 0) {
      traits_.colour = outer.colour;
      traits_.colourLayer = outer.colourLayer;
    }
    if (!traits_.linetype.isNull() && IsNamed(traits_.linetype, L"ByBlock")) {
      traits_.linetype = outer.linetype;
      traits_.linetypeLayer = outer.linetypeLayer;
      traits_.linetypeScale *= outer.linetypeScale;
    }
    if (traits_.lineweight == -2) {
      traits_.lineweight = outer.lineweight;
      traits_.lineweightLayer = outer.lineweightLayer;
    }
    if (traits_.alpha == 255) traits_.alpha = outer.alpha;
  }

  template <class Shape>
  void Add(Shape shape) {
    if (isSkipping_) return;
    picture_.shapes.push_back({traits_, std::move(shape)});
    // Scales the stored copy, not traits_, or the next shape would be scaled twice.
    if (!transforms_.empty()) picture_.shapes.back().linetypeScale *= transforms_.back().scale();
  }

  Picture& picture_;
  bool isSkipping_;  // until something that lies over all
  AcGiSubEntityTraits traits_;
  std::vector<AcGeMatrix3d> transforms_;
  struct Clip {
    std::vector<AcGePoint3d> boundary;
    size_t firstShape, firstPickCurve;  // what was drawn before stays whole
  };
  std::vector<Clip> clips_;
  std::vector<Drawing> drawing_;  // from the outermost in
  size_t pieces_ = 0;
};

}  // namespace

// A bulge tells an angle, so moving, turning and even scaling leave it alone, while mirroring
// turns its sign. Other maps make arcs elliptic; these become chords before the vertices are
// mapped, while they are still circular.
DrawnPath Transformed(DrawnPath path, const AcGeMatrix3d& m) {
  if (!path.bulges.empty()) {
    if (KeepsCircles(m)) {
      if (m.IsMirroring())
        for (auto& bulge : path.bulges) bulge = -bulge;
    } else {
      AcDbExtents extents;
      AddPath(extents, path);
      // The deviation follows the size of the path: a diagonal of 100 allows 0.01.
      path = WithChords(std::move(path), 1e-4 * extents.minPoint().distanceTo(extents.maxPoint()));
    }
  }
  for (auto& vertex : path.vertices) vertex = m * vertex;
  if (path.centre) path.centre = m * *path.centre;
  path.startWidth *= m.scale();
  path.endWidth *= m.scale();
  return path;
}

void Picture::Add(Picture other) {
  // The count is taken once, before wholes grows, so wholes and shapes shift alike: with 3 wholes
  // here, part 0 of the other becomes 3. The value -1 stays.
  const auto move = [before = static_cast<int>(wholes.size())](auto& from, auto& to) {
    for (auto& part : from) {
      if (part.partOf >= 0) part.partOf += before;
      to.push_back(std::move(part));
    }
  };
  move(other.wholes, wholes);
  move(other.shapes, shapes);
  std::move(other.pickCurves.begin(), other.pickCurves.end(), std::back_inserter(pickCurves));
}

AcDbExtents Picture::Extents() const {
  AcDbExtents extents;
  for (const auto& shape : shapes) {
    // Masks in the background colour do not count as something drawn.
    if (shape.colour == -1) continue;
    if (const auto* path = std::get_if<DrawnPath>(&shape.shape))
      AddPath(extents, *path);
    else
      AddText(extents, std::get<DrawnText>(shape.shape));
  }
  return extents;
}

void AcGiWorldGeometry::Line(const AcGePoint3d& from, const AcGePoint3d& to) {
  DrawnPath path;
  path.vertices = {from, to};
  Draw(std::move(path));
}

void AcGiWorldGeometry::Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep) {
  // Two halves: a bulge cannot tell a full turn from none.
  const auto at = [&](double angle) {
    return centre + AcGeVector3d(radius * std::cos(angle), radius * std::sin(angle), 0);
  };
  DrawnPath path;
  path.vertices = {at(startAngle), at(startAngle + sweep / 2), at(startAngle + sweep)};
  // Each half turns by sweep / 2, and a quarter of that is sweep / 8. A full turn gives two bulges
  // of 1, a negative sweep negative ones.
  path.bulges.assign(2, std::tan(sweep / 8));
  Draw(std::move(path));
}

void AcGiWorldGeometry::Circle(const AcGePoint3d& centre, double radius) {
  DrawnPath path;
  path.vertices = {centre + AcGeVector3d(radius, 0, 0), centre - AcGeVector3d(radius, 0, 0)};
  path.bulges = {1, 1};
  path.closed = true;
  Draw(std::move(path));
}

Picture RecordPicture(const AcDbEntity& entity) {
  Picture picture;
  Recorder(picture).draw(&entity);
  return picture;
}

Picture RecordOnTop(const AcDbEntity& entity) {
  Picture picture;
  Recorder(picture, true).draw(&entity);
  return picture;
}

std::vector<AcGePoint3d> Flatten(const DrawnPath& path, double deviation) {
  std::vector<AcGePoint3d> points;
  if (path.vertices.empty()) return points;
  points.reserve(path.vertices.size() + 1);
  points.push_back(path.vertices[0]);
  for (size_t i = 0; i < SegmentCount(path); i++) {
    const auto& from = path.vertices[i];
    const auto& to = path.vertices[(i + 1) % path.vertices.size()];
    const double bulge = BulgeAt(path, i);
    if (bulge != 0 && !from.isEqualTo(to)) {
      const auto arc = ArcOfBulge(from, to, bulge);
      const double inside = std::clamp(1 - deviation / arc.radius, -1.0, 1.0);
      // A chord over the angle s misses its arc by r * (1 - cos(s / 2)), solved here for s. Radius
      // 100 and deviation 0.01 give 0.0283, so 112 chords for a half circle. The limits keep a
      // full circle between 8 and about 3142 chords, the lower one taking precedence over a very
      // small deviation.
      const double step = std::clamp(2 * std::acos(inside), 0.002, pi / 4);
      const int chords = static_cast<int>(std::ceil(std::abs(arc.sweep) / step));
      for (int k = 1; k < chords; k++) {
        points.push_back(PointOf(arc, arc.radius, arc.startAngle + arc.sweep * k / chords));
      }
    }
    // The vertex itself is taken rather than a computed point, so segments join without rounding
    // gaps.
    points.push_back(to);
  }
  return points;
}

// Strings the outlines together over the first vertex of all. A square with a square hole gives 4
// + 2 + 4 + 2 vertices and the ranges 0 to 4 and 6 to 10. A single outline needs neither links nor
// ranges.
DrawnPath AreaBetween(const std::vector<DrawnPath>& outlines) {
  DrawnPath area;
  area.closed = area.filled = true;
  const auto add = [&](const AcGePoint3d& point, double bulge) {
    area.vertices.push_back(point);
    area.bulges.push_back(bulge);
  };
  for (const auto& outline : outlines) {
    const size_t first = area.vertices.size();
    for (size_t i = 0; i < outline.vertices.size(); i++) add(outline.vertices[i], BulgeAt(outline, i));
    if (outlines.size() == 1) break;
    area.outlines.emplace_back(first, area.vertices.size());
    // Back to the first corner, and from there on to the next outline.
    add(outline.vertices.front(), 0);
    add(AcGePoint3d(area.vertices.front()), 0);
  }
  return area;
}

// Undoes AreaBetween by copying the ranges without the links between them. An area with ranges
// needs a bulge for each vertex, as AreaBetween gives it.
std::vector<DrawnPath> OutlinesIn(const DrawnPath& area) {
  if (area.outlines.empty()) return {area};
  std::vector<DrawnPath> outlines;
  for (const auto& [first, end] : area.outlines) {
    auto& outline = outlines.emplace_back();
    outline.closed = outline.filled = true;
    outline.vertices.assign(&area.vertices[first], &area.vertices[end]);
    outline.bulges.assign(&area.bulges[first], &area.bulges[end]);
  }
  return outlines;
}
