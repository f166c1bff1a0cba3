// Gathers the lines of a sheet into figures.
#include "annotate/symbol/elevation/figures.h"

#include <algorithm>
#include <boost/geometry.hpp>
#include <boost/geometry/index/rtree.hpp>
#include <utility>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/clipped_picture.h"
#include "platform/host/drawing/database.h"
#include "platform/host/entities/lines.h"
#include "platform/kernel/entities/axis/axis_grid.h"
#include "platform/kernel/entities/building/plan_blocks.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"

namespace bg = boost::geometry;

// Breaks the shown curves and building parts of model space into straight segments, then grows
// groups of them outward from the marks, hopping between segments that lie close together on
// paper. Groups that look like sheet frames are dropped and their marks tried again, until a round
// finds no frame. The remaining segments go into an R-tree, where a place gets the number of the
// segment nearest to it. The number in a Line changes its meaning on the way: first its index in
// lines_, in the end that of its figure.
static constexpr double kApart = 5;            // mm on paper; lines nearer to each other are one figure
static constexpr double kSmallestFrame = 170;  // mm on paper; A4 has such frames

namespace {

using Corner = bg::model::d2::point_xy<double>;
using Box = bg::model::box<Corner>;
using Segment = bg::model::segment<Corner>;
using Line = std::pair<Segment, int>;  // with its number, or that of its figure
using Tree = bg::index::rtree<Line, bg::index::quadratic<16>>;

// The lines that the plan shows, without axes, which run through several figures.
class ShownLines {
 public:
  ShownLines() {
    const AcDbObjectId model = acdbHostApplicationServices()->workingDatabase()->ModelSpaceId();
    for (const AcDbObjectId id : AcDbBlockTableRecord::cast(LiveObject(model))->EntityIds()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity || !IsShown(*entity)) continue;
      if (BelongsToFigure(*entity)) Add(entity->GetPicture(), {});
      ForEachShown(*entity, [this](const ShownEntity& shown) {
        if (BelongsToFigure(shown.entity)) AddPart(shown);
      });
    }
  }
  // Each number equals the position in this vector. Gathering indexes lines_ and figureOf_ with
  // it, so nothing may be removed or reordered.
  std::vector<Line> numbered;

 private:
  // An endless line or a TDbDimension2 does not count as a curve and gets in only as part of a
  // building. The layer test comes last and applies to both kinds.
  bool BelongsToFigure(const AcDbEntity& entity) {
    const bool isCurve =
        AcDbCurve::cast(&entity) && !EndlessLine::cast(&entity) && !TDbDimension2::cast(&entity);
    if (!isCurve && !IsPartOfBuilding(entity)) return false;
    return !axisLayers_.HasLayerOf(entity);
  }

  void AddPart(const ShownEntity& shown) {
    if (shown.clips.empty()) return Add(shown.entity.GetPicture(), shown.toWorld);
    Picture picture = shown.entity.GetPicture();
    // The clips are in world coordinates but the picture is in the entity's own, so a copy of each
    // clip is brought back before cutting. Each pass cuts what the one before left.
    const AcGeMatrix3d fromWorld = shown.toWorld.inverse();
    for (auto corners : shown.clips) {
      for (AcGePoint3d& corner : corners) corner = fromWorld * corner;
      ClipPicture(picture, corners);
    }
    Add(picture, shown.toWorld);
  }

  void Add(const Picture& picture, const AcGeMatrix3d& toWorld) {
    for (const DrawnShape& shape : picture.shapes) {
      const auto* const path = std::get_if<DrawnPath>(&shape.shape);
      if (!path) continue;
      // Flattening comes before the move to world coordinates, so the tolerance is divided by the
      // scale. With ModelPScale() at 100 it is 50 units, and 25 inside a block drawn at twice its
      // size.
      auto corners = Flatten(*path, deviation_ / toWorld.scale());
      for (AcGePoint3d& corner : corners) corner = toWorld * corner;
      for (size_t i = 1; i < corners.size(); i++)
        numbered.push_back({{{corners[i - 1].x, corners[i - 1].y}, {corners[i].x, corners[i].y}},
                            static_cast<int>(numbered.size())});
    }
  }

  const double deviation_ = kApart / 10 * ModelPScale();
  LayersOfAxes axisLayers_;
};

// Negative amounts shrink the box; IsFrame uses that to get its middle.
Box Grown(const Box& box, double x, double y) {
  const Corner &low = box.min_corner(), &high = box.max_corner();
  return {{low.x() - x, low.y() - y}, {high.x() + x, high.y() + y}};
}

// From each mark on to the lines beside it.
class Gathering {
 public:
  explicit Gathering(std::vector<AcGePoint3d> marks) {
    // LeaveOut puts the marks of each dropped frame back into the emptied list, and the next round
    // takes them to other lines. This ends because the lines of a frame are never taken again.
    while (!marks.empty()) {
      for (const AcGePoint3d& mark : marks) Take({mark.x, mark.y});
      marks.clear();
      for (int i = 0; i < static_cast<int>(figures_.size()); i++)
        if (IsFrame(i)) LeaveOut(figures_[i], marks);
    }
  }

  // Dropped frames keep their empty place in figures_, so the numbers may have gaps. Lines that no
  // mark reached are left out as well.
  std::vector<Line> Found() const {
    std::vector<Line> found;
    for (const auto& [segment, number] : lines_)
      if (figureOf_[number] >= 0) found.emplace_back(segment, figureOf_[number]);
    return found;
  }

 private:
  struct Figure {
    std::vector<int> lines;
    std::vector<Corner> marks;  // that lie nearest to it
  };
  // Both are below zero, because figures count from 0 and Found keeps whatever is not negative.
  enum { kNone = -1, kFrame = -2 };

  // However far away the nearest line is, the mark goes to it. If that line already has a figure,
  // the mark joins it and no new one is made. Without any line outside the frames the mark is
  // dropped.
  void Take(const Corner& mark) {
    const auto counts = [&](const Line& line) { return figureOf_[line.second] != kFrame; };
    const auto nearest = tree_.qbegin(bg::index::nearest(mark, 1) && bg::index::satisfies(counts));
    if (nearest == tree_.qend()) return;
    const int line = nearest->second;
    if (figureOf_[line] == kNone) Spread(line);
    figures_[figureOf_[line]].marks.push_back(mark);
  }

  // A new figure: from line to line, as far as they lie close together.
  void Spread(int first) {
    const int number = static_cast<int>(figures_.size());
    std::vector<int>& found = figures_.emplace_back().lines;
    const auto add = [&](int line) {
      figureOf_[line] = number;
      found.push_back(line);
    };
    add(first);
    // The list grows while it is walked, which is why this loop goes by index. add() marks a line
    // at once, so none gets in twice.
    for (size_t i = 0; i < found.size(); i++) {
      const Segment& line = lines_[found[i]].first;
      const auto isNew = [&](const Line& other) { return figureOf_[other.second] == kNone; };
      // The grown box also lets in lines past its corners or beside a slanting line, so the true
      // distance decides. With paper_ at 100 a gap of 400 units joins two lines and one of 600
      // does not, unless a third line bridges it.
      const auto isNear = [&](const Line& other) { return bg::distance(line, other.first) <= apart_; };
      // Cheap questions first: most lines round one are known.
      const auto beside = bg::index::satisfies(isNew) &&
                          bg::index::intersects(Grown(bg::return_envelope<Box>(line), apart_, apart_)) &&
                          bg::index::satisfies(isNear);
      for (auto other = tree_.qbegin(beside); other != tree_.qend(); ++other) add(other->second);
    }
  }

  // The frame of a sheet is large, has four corners and goes round all its marks; in its middle lies
  // something else.
  bool IsFrame(int number) const {
    const Figure& figure = figures_[number];
    // Starts inside out, so the first line sets it. For a figure emptied by LeaveOut it stays so,
    // the width comes out negative and the size test below says no.
    Box box = bg::make_inverse<Box>();
    for (const int line : figure.lines) bg::expand(box, lines_[line].first);
    const Corner &low = box.min_corner(), &high = box.max_corner();
    const double width = high.x() - low.x(), height = high.y() - low.y();
    if (std::min(width, height) < kSmallestFrame * paper_) return false;
    // A mark exactly on the edge of the box is not within it.
    const auto isWithin = [&](const Corner& mark) { return bg::within(mark, box); };
    const auto isDrawn = [&](const Corner& corner) {
      return std::any_of(figure.lines.begin(), figure.lines.end(),
                         [&](int line) { return bg::distance(corner, lines_[line].first) <= apart_; });
    };
    const auto isOther = [&](const Line& line) { return figureOf_[line.second] != number; };
    // A quarter is taken off each side: a box from 0 to 400 leaves 100 to 300. At least one line
    // must touch this middle, and none of the figure's own may.
    const auto inMiddle = tree_.qbegin(bg::index::intersects(Grown(box, -width / 4, -height / 4)));
    const Corner corners[] = {low, {high.x(), low.y()}, high, {low.x(), high.y()}};
    return std::all_of(figure.marks.begin(), figure.marks.end(), isWithin) &&
           std::all_of(std::begin(corners), std::end(corners), isDrawn) && inMiddle != tree_.qend() &&
           std::all_of(inMiddle, tree_.qend(), isOther);
  }

  // The marks must be handed back before the figure is emptied. Its lines stay in the tree, but
  // kFrame makes Take and Spread pass over them.
  void LeaveOut(Figure& frame, std::vector<AcGePoint3d>& marks) {
    for (const int line : frame.lines) figureOf_[line] = kFrame;
    for (const Corner& mark : frame.marks) marks.emplace_back(mark.x(), mark.y(), 0);
    frame = {};
  }

  // The order of these members matters: apart_ needs paper_, and tree_ and figureOf_ need lines_.
  // All are ready before the constructor's body runs.
  const double paper_ = ModelPScale(), apart_ = kApart * paper_;
  const std::vector<Line> lines_ = ShownLines().numbered;
  const Tree tree_{lines_};
  std::vector<int> figureOf_ = std::vector<int>(lines_.size(), kNone);
  std::vector<Figure> figures_;
};

}  // namespace

struct Figures::Index {
  Tree tree;
};

Figures::Figures(const std::vector<AcGePoint3d>& marks) : lines_(new Index{Tree(Gathering(marks).Found())}) {}

// There is no limit to the distance, so a place far outside still gets the nearest figure.
int Figures::At(const AcGePoint3d& place) const {
  const Tree& tree = lines_->tree;
  const auto nearest = tree.qbegin(bg::index::nearest(Corner(place.x, place.y), 1));
  return nearest == tree.qend() ? -1 : nearest->second;
}
