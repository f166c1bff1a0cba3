// Keeps the texts of dimensions off others.
#include "annotate/dimension/edit/arrange/text_pass.h"

#include <cmath>
#include <map>
#include <optional>

#include "platform/host/entities/dimensions.h"
#include "platform/kernel/entities/dimension/dimension.h"
#include "platform/kernel/services/scale.h"

bool CurvesOverlap(const ZYGePoly2D& a, const ZYGePoly2D& b) {
  if (a.Length() == 0 || b.Length() == 0) return false;
  if (a.Has(b[0]) || b.Has(a[0])) return true;
  ZYGeCurveSegment side, other;
  TADSGePoint3d p1, p2;
  for (int i = 0; a.Nth(i, side) == RTNORM; i++)
    for (int k = 0; b.Nth(k, other) == RTNORM; k++)
      if (side.Intersection(other, p1, p2) > 0) return true;
  return false;
}

namespace {

// A text as a turned box. Points WCS.
struct TextPlace {
  TADSGePoint3d centre;
  double angle = 0, width = 0, height = 0;

  AcGeVector3d Along() const { return Towards(angle); }
  // How far along its own direction it begins.
  double Start() const { return Along().dotProduct(AcGeVector3d(centre)) - width / 2; }
  TextPlace Moved(const AcGeVector3d& by) const { return {centre + TADSGePoint3d(by), angle, width, height}; }
  ZYGePoly2D Outline(double margin) const {
    const AcGeVector3d along = Along(), up = along.perpVector();
    const AcGeVector3d x = along * (width / 2 + margin), y = up * (height / 2 + margin);
    ZYGePoly2D outline(1);
    for (const AcGeVector3d& corner : {-x - y, x - y, x + y, y - x})
      outline.AppendNode(centre + TADSGePoint3d(corner));
    return outline;
  }
};

TextPlace TextOf(const TDbDimension2& chain, int index) {
  const std::unique_ptr<TSubText> text(chain.GetSubText(index));
  TADSGePoint3d low, high;
  if (text) text->GetExtent2d(low, high);
  return {(low + high) / 2, chain.GetSubTextRotation(index), high.x - low.x, high.y - low.y};
}

// Of a TEXT or MTEXT: its box at rotation 0, turned about its insertion point.
template <class Text>
std::optional<TextPlace> PlaceOf(const Text* text, const AcGePoint3d& base) {
  if (!text) return {};
  const std::unique_ptr<Text> level(Text::cast(text->clone()));
  const double angle = text->rotation();
  level->setRotation(0);
  AcDbExtents box;
  if (level->getGeomExtents(box) != Acad::eOk) return {};
  const AcGeVector3d size = box.maxPoint() - box.minPoint();
  AcGePoint3d centre = box.minPoint() + size / 2;
  centre.transformBy(AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis, base));
  return TextPlace{centre, angle, size.x, size.y};
}

std::optional<TextPlace> PlaceOf(const AcDbEntity& entity) {
  if (const auto* const text = AcDbText::cast(&entity)) return PlaceOf(text, text->position());
  if (const auto* const text = AcDbMText::cast(&entity)) return PlaceOf(text, text->location());
  const auto* const dimension = AcDbDimension::cast(&entity);
  if (!dimension) return {};
  for (const auto& piece : dimension->Pieces())
    if (const auto place = AcDbDimension::cast(piece.get()) ? std::nullopt : PlaceOf(*piece)) return place;
  return {};
}

// Texts nearer to the place than the margin, without that of the dimension itself. index: -1 for dimensions
// of the host.
bool IsTaken(const TextPlace& place, double margin, AcDbObjectId self, int index) {
  const ZYGePoly2D area = place.Outline(margin);
  ZYGePoly2D window = area;
  window.TransUCS(0, 1);
  TPickEntSet near;
  near.Get(L"CP", window.Polygon(30), nullptr, TRBList(RTDXF0, L"VEK_DIMENSION2,DIMENSION,TEXT,MTEXT"));
  for (const TEntitySet found : near) {
    const ObjectGuard<AcDbEntity> entity(found.Id(), AcDb::kForRead);
    if (!entity) continue;
    if (const auto* const chain = TDbDimension2::cast(entity.Get())) {
      for (int i = 0; i < chain->GetSubTextNum(); i++)
        if ((found != self || i != index) && CurvesOverlap(area, TextOf(*chain, i).Outline(0))) return true;
    } else if (found != self) {
      const auto other = PlaceOf(*entity);
      if (other && CurvesOverlap(area, other->Outline(0))) return true;
    }
  }
  return false;
}

// Where a text may go, the best way first: back and on along the dimension line, farther out, across the
// line. along: the way of the line at the text; foot: below the text on that line, when there is one.
std::vector<AcGeVector3d> StepsOf(const TextPlace& text, const AcGeVector3d& along,
                                  const std::optional<TADSGePoint3d>& foot, double printScale) {
  const double beside = text.width + 1.2 * printScale;
  std::vector<AcGeVector3d> steps = {along * -beside, along * beside};
  if (foot && foot->Distance2d(text.centre) > 1e-6) {
    const AcGeVector3d out = AcGeVector3d(text.centre - *foot).normal();
    steps.push_back(out * (text.height + 2.6 * printScale));
    steps.push_back(out * -(text.height + 3.6 * printScale));
  }
  return steps;
}

// The first step that leads to a free place. None: the text lies on no other one, or nowhere is room.
std::optional<AcGeVector3d> FreeStep(const TextPlace& text, const std::vector<AcGeVector3d>& steps,
                                     AcDbObjectId self, int index, double printScale) {
  if (!IsTaken(text, 0, self, index)) return {};
  for (const AcGeVector3d& step : steps)
    if (!IsTaken(text.Moved(step), 1.1 * printScale, self, index)) return step;
  return {};
}

// More than a quarter of the number would stand over another interval of its chain, and be read as that
// one's.
bool LeavesInterval(const TDbDimension2& chain, int index, const TextPlace& text, const AcGeVector3d& step,
                    const AcGeVector3d& along) {
  const double forward = step.dotProduct(along);
  if (std::fabs(forward) < 1e-6) return false;
  const int over =
      chain.HitTestOnDimSeg(text.centre + TADSGePoint3d(step + step.normal() * (text.width / 4)));
  const int last = forward > 0 ? chain.GetSegmentNum() - 1 : 0;
  return over != index && (over >= 0 || index != last);
}

void ArrangeChain(AcDbObjectId id) {
  for (int index = 0;; index++) {
    const ObjectGuard<TDbDimension2> chain(id, AcDb::kForRead);
    if (!chain || index >= chain->GetSubTextNum()) return;
    const TextPlace text = TextOf(*chain, index);
    const auto interval = chain->IntervalCurve(index);
    TADSGePoint3d foot;
    const bool hasFoot = interval.ProjectToMe(text.centre, foot) == RTNORM;
    const double direction = hasFoot ? interval.Direction(foot) : text.angle;
    const AcGeVector3d along = Towards(direction);
    const double scale = chain->GetPScale();
    auto steps = StepsOf(text, along, hasFoot ? std::optional(foot) : std::nullopt, scale);
    std::erase_if(steps,
                  [&](const AcGeVector3d& step) { return LeavesInterval(*chain, index, text, step, along); });
    const auto step = FreeStep(text, steps, id, index, scale);
    if (step && chain->upgradeOpen() == Acad::eOk)
      chain->SetTextPos(index, chain->GetTextPos(index) + TADSGePoint3d(*step));
  }
}

void ArrangeHost(AcDbObjectId id) {
  const ObjectGuard<AcDbDimension> dimension(id, AcDb::kForRead);
  const auto text = PlaceOf(*dimension);
  if (!text) return;
  const auto chain = AsChain(*dimension);
  TADSGePoint3d foot;
  const bool hasFoot = chain && chain->GetDimCurve().ProjectToMe(text->centre, foot) == RTNORM;
  const double scale = chain ? chain->GetPScale() : DocGetPScale();
  const auto steps = StepsOf(*text, text->Along(), hasFoot ? std::optional(foot) : std::nullopt, scale);
  const auto step = FreeStep(*text, steps, id, -1, scale);
  if (step && dimension->upgradeOpen() == Acad::eOk)
    dimension->setTextPosition(dimension->textPosition() + *step);
}

}  // namespace

void ArrangeDimsCore(const TPickEntSet& dimensions) {
  std::multimap<double, AcDbObjectId> order;  // from the left, as their texts read
  for (const TEntitySet dimension : dimensions) {
    const ObjectGuard<AcDbEntity> entity(dimension.Id(), AcDb::kForRead);
    if (!entity) continue;
    const auto* const chain = TDbDimension2::cast(entity.Get());
    double key = HUGE_VAL;
    for (int i = 0; chain && i < chain->GetSubTextNum(); i++) key = std::min(key, TextOf(*chain, i).Start());
    if (const auto text = chain ? std::nullopt : PlaceOf(*entity)) key = text->Start();
    if (key < HUGE_VAL) order.emplace(key, dimension.Id());
  }
  for (const auto& [key, id] : order) {
    if (TEntitySet(id).Is(L"VEK_DIMENSION2"))
      ArrangeChain(id);
    else
      ArrangeHost(id);
  }
}
