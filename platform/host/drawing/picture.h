// What an entity draws, as plain shapes. Plotting, the window, extents, picks, windows and fences all work on
// these. Points WCS, lengths drawing units.
#pragma once

#include <optional>
#include <variant>
#include <vector>

#include "platform/host/geometry/geometry_values.h"
#include "platform/host/text/text_shape.h"

class AcDbEntity;

// A path of lines and arcs: bulge i = tan(angle / 4) of the segment from vertex i, + counter-clockwise, in
// the plane parallel to XY. A circle is a closed path of two half circles. Filled paths are areas.
struct DrawnPath {
  std::vector<AcGePoint3d> vertices;
  std::vector<double> bulges;  // empty: all straight
  bool closed = false;
  bool filled = false;
  double startWidth = 0, endWidth = 0;  // of the whole path; 0 = hairline
  bool smooth = false;                  // one curve: where its arcs join is no corner
  std::optional<AcGePoint3d> centre;    // of an ellipse
  // Of an area with several outlines: the vertices at which each begins and, in the same place, ends. Between
  // these the path runs there and back.
  std::vector<std::pair<size_t, size_t>> outlines;
};

// A line of text. Its glyphs start at origin, run along `along` (unit vector) and stand up along `up`.
struct DrawnText {
  CString text;
  TextLook look;
  AcGePoint3d origin;
  AcGeVector3d along{1, 0, 0}, up{0, 1, 0};
  double width = 0;
  bool raw = false;
};

// What the pointer finds in a shape.
enum class Aim {
  Points,   // the ends, middles and crossings of its lines
  Ends,     // where it begins and ends, nothing between: of break lines and swings of doors
  Start,    // where it begins: the place that a leader or arrowhead points at
  Middle,   // the place that a tick, cross or dot marks
  Nothing,  // what notes and marks draw besides, letters
  Pattern,  // nor a line of it: all of them together are an area
};

struct ShapeLook {
  int colour = 256;  // 0 ByBlock, 256 ByLayer, -1 background (masks), 0x1000000 + RGB true colour
  AcDbObjectId layer;
  AcDbObjectId linetype;  // null: ByLayer
  double linetypeScale = 1;
  int lineweight = -1;  // hundredths of a millimetre; -1 ByLayer, -2 ByBlock, -3 whatever is usual
  int alpha = 255;
  Aim aim = Aim::Points;
  int partOf = -1;  // among the wholes of its picture; -1: only of the entity whose picture it is
  // The layers that ByLayer means: other ones where a piece takes its look from the reference that shows it.
  AcDbObjectId colourLayer, linetypeLayer, lineweightLayer;
};

struct DrawnShape : ShapeLook {
  std::variant<DrawnPath, DrawnText> shape;
};

class AcDbExtents {
 public:
  AcDbExtents() = default;
  AcDbExtents(const AcGePoint3d& a, const AcGePoint3d& b) { addPoint(a), addPoint(b); }
  const AcGePoint3d& minPoint() const { return min_; }
  const AcGePoint3d& maxPoint() const { return max_; }
  bool IsEmpty() const { return min_.x > max_.x; }
  void addPoint(const AcGePoint3d& p);
  void addExt(const AcDbExtents& other);
  void set(const AcGePoint3d& a, const AcGePoint3d& b) { *this = AcDbExtents(a, b); }

 private:
  AcGePoint3d min_{1e20, 1e20, 1e20}, max_{-1e20, -1e20, -1e20};
};

// An entity within a picture that others are pieces of: a reference in a reference, a door with its number.
struct DrawnWhole {
  AcDbObjectId layer;
  bool isReference = false;
  int partOf = -1;  // one before it
};

struct Picture {
  std::vector<DrawnShape> shapes;
  std::vector<DrawnWhole> wholes;
  // Pick-only curves: windows and fences meet them, nothing draws them.
  std::vector<DrawnPath> pickCurves;
  void Add(Picture other);      // what belongs together in it stays together
  AcDbExtents Extents() const;  // of the shapes; glyph boxes for texts

  // Tells for each shape whether something hides that it is a part of.
  template <class Hides>
  auto PartsOfHidden(Hides hides) const {
    std::vector<bool> hidden(wholes.size());
    const auto isHidden = [](const std::vector<bool>& hidden, int whole) {
      return whole >= 0 && hidden[static_cast<size_t>(whole)];
    };
    for (size_t i = 0; i < wholes.size(); i++)
      hidden[i] = isHidden(hidden, wholes[i].partOf) || hides(wholes[i]);
    return [=](const ShapeLook& shape) { return isHidden(hidden, shape.partOf); };
  }
};

// Properties that the next shapes get.
class AcGiSubEntityTraits : public ShapeLook {
 public:
  void setColor(int index) { colour = index; }
  void setLayer(AcDbObjectId id) { layer = colourLayer = linetypeLayer = lineweightLayer = id; }
};

class AcGiWorldGeometry {
 public:
  virtual ~AcGiWorldGeometry() = default;
  virtual void Draw(DrawnPath path) = 0;
  virtual void Draw(DrawnText text) = 0;
  // Draws another entity, free or resident, with its own properties.
  virtual void draw(const AcDbEntity* entity) = 0;
  // Everything drawn until PopTransform is transformed by m first (references, block contents).
  virtual void PushTransform(const AcGeMatrix3d& m) = 0;
  virtual void PopTransform() = 0;
  // By which the references round what is drawn now turn its drawing into another unit: 0.001, 1000 or 1.
  virtual double UnitChange() const { return 1; }
  // Of what is drawn until PopClip only the part in the polygon shows.
  virtual void PushClip(const std::vector<AcGePoint3d>& boundary) = 0;
  virtual void PopClip() = 0;

  void Line(const AcGePoint3d& from, const AcGePoint3d& to);
  void Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep);
  void Circle(const AcGePoint3d& centre, double radius);
};

// Where entities draw themselves.
class AcGiWorldDraw {
 public:
  virtual ~AcGiWorldDraw() = default;
  virtual AcGiWorldGeometry& geometry() = 0;
  virtual AcGiSubEntityTraits& subEntityTraits() = 0;
};

// Records what an entity draws. Damaged files may ask for more than anybody can draw: what goes beyond these
// pieces is left out.
inline constexpr size_t mostPieces = 3'000'000;
Picture RecordPicture(const AcDbEntity& entity);

// What a linear map makes of a path; arcs become chords where it stretches them.
DrawnPath Transformed(DrawnPath path, const AcGeMatrix3d& m);

// The arc from one vertex to the next; sweep is negative for a clockwise one. The bulge is not 0, the
// vertices differ.
struct BulgeArc {
  AcGePoint3d centre;
  double radius, startAngle, sweep;
};
BulgeArc ArcOfBulge(const AcGePoint3d& from, const AcGePoint3d& to, double bulge);

// A path as a chain of points: arcs become chords that miss them by no more than the deviation. A closed path
// ends where it began.
std::vector<AcGePoint3d> Flatten(const DrawnPath& path, double deviation);

// One filled path for all these closed ones: the areas of islands stay empty.
DrawnPath AreaBetween(const std::vector<DrawnPath>& outlines);
std::vector<DrawnPath> OutlinesIn(const DrawnPath& area);  // each a closed path again
