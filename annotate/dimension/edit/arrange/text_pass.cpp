// Keeps the texts of dimensions off others.
#include "annotate/dimension/edit/arrange/text_pass.h"

#include <cmath>
#include <map>
#include <optional>

#include "annotate/frame/coordinates.h"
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

  TextPlace Moved(const AcGeVector3d& by) const { return {centre + TADSGePoint3d(by), angle, width, height}; }
  ZYGePoly2D Outline(double margin) const {
    const AcGeVector3d along(std::cos(angle), std::sin(angle), 0), up(-along.y, along.x, 0);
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

// Texts near the place, without that of the dimension itself. index: -1 for dimensions of the host.
bool IsTaken(const TextPlace& place, AcDbObjectId self, int index) {
  const ZYGePoly2D area = place.Outline(FromMillimetres(110));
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

// By how far the text moves; none: it stays. along: the way of the dimension line at the text; foot: below
// the text on that line, when there is one.
std::optional<AcGeVector3d> FreeStep(const TextPlace& text, const AcGeVector3d& along,
                                     const std::optional<TADSGePoint3d>& foot, AcDbObjectId self, int index) {
  if (!IsTaken(text, self, index)) return {};
  const double beside = text.width + FromMillimetres(120);
  std::vector<AcGeVector3d> steps = {along * -beside, along * beside};
  if (foot && foot->Distance2d(text.centre) > 1e-6) {
    const AcGeVector3d out = AcGeVector3d(text.centre - *foot).normal();
    steps.push_back(out * (text.height + FromMillimetres(260)));
    steps.push_back(out * -(text.height + FromMillimetres(360)));
  }
  for (const AcGeVector3d& step : steps)
    if (!IsTaken(text.Moved(step), self, index)) return step;
  return {};
}

void ArrangeChain(AcDbObjectId id) {
  std::map<double, int> order;  // texts from the left, as the dimension reads
  {
    const ObjectGuard<TDbDimension2> chain(id, AcDb::kForRead);
    for (int i = 0; i < chain->GetSubTextNum(); i++) {
      const TextPlace text = TextOf(*chain, i);
      order.emplace(text.centre.x - text.width / 2, i);
    }
  }
  for (const auto& [key, index] : order) {
    ObjectGuard<TDbDimension2> chain(id, AcDb::kForRead);
    const TextPlace text = TextOf(*chain, index);
    ZYGeCurveSegment interval;
    chain->GetPolySegOnDimLine().Nth(index, interval);
    TADSGePoint3d foot;
    const bool hasFoot = interval.ProjectToMe(text.centre, foot) == RTNORM;
    const double direction = hasFoot ? interval.Direction(foot) : text.angle;
    const auto step = FreeStep(text, {std::cos(direction), std::sin(direction), 0},
                               hasFoot ? std::optional(foot) : std::nullopt, id, index);
    if (step && chain->upgradeOpen() == Acad::eOk)
      chain->SetTextPos(index, chain->GetTextPos(index) + TADSGePoint3d(*step));
  }
}

void ArrangeHost(AcDbObjectId id) {
  const ObjectGuard<AcDbDimension> dimension(id, AcDb::kForRead);
  const auto text = PlaceOf(*dimension);
  const auto chain = AsChain(*dimension);
  TADSGePoint3d foot;
  const bool hasFoot = text && chain && chain->GetDimCurve().ProjectToMe(text->centre, foot) == RTNORM;
  const auto step = text ? FreeStep(*text, {std::cos(text->angle), std::sin(text->angle), 0},
                                    hasFoot ? std::optional(foot) : std::nullopt, id, -1)
                         : std::nullopt;
  if (step && dimension->upgradeOpen() == Acad::eOk)
    dimension->setTextPosition(dimension->textPosition() + *step);
}

}  // namespace

void ArrangeDimsCore(const TPickEntSet& dimensions) {
  std::map<double, AcDbObjectId> order;  // from the left; of two that begin in one place the first takes part
  for (const TEntitySet dimension : dimensions) {
    const ObjectGuard<AcDbEntity> entity(dimension.Id(), AcDb::kForRead);
    if (!entity) continue;
    const auto* const chain = TDbDimension2::cast(entity.Get());
    double key = HUGE_VAL;
    for (int i = 0; chain && i < chain->GetSubTextNum(); i++) {
      const TextPlace text = TextOf(*chain, i);
      key = std::min(key, text.centre.x - text.width / 2);
    }
    if (const auto text = chain ? std::nullopt : PlaceOf(*entity)) key = text->Outline(0)[0].x;
    if (key < HUGE_VAL) order.emplace(key, dimension.Id());
  }
  for (const auto& [key, id] : order) {
    if (TEntitySet(id).Is(L"VEK_DIMENSION2"))
      ArrangeChain(id);
    else
      ArrangeHost(id);
  }
}
