// The section mark: cut lines, view lines and numbers.
#include "platform/kernel/entities/symbol/section.h"

#include <algorithm>
#include <numbers>

#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

// Draws a section mark from the path of its cut and two view directions. Places of texts are
// mostly derived: path and view give a usual place for each number, and a stored TextPlace matters
// once somebody has put the text elsewhere. TextFields, Places, PlaceText, UsualPlace and NodeOf
// share one numbering, start, far end, corners, then the two drawing numbers, so a change of order
// has to be made in all five. In style 1 the ends are left to a TDbInSight made afresh on each
// call. Moves and transforms read the old directions before they touch the path.
VEK_CLASS_BODY(TDbSymbSection, TDbSymbWithText, L"VEK_SYMB_SECTION")
VEK_EDIT_METHOD_BODY(TDbSymbSection)

namespace {

constexpr double kPi = std::numbers::pi;
// Paper millimetres.
constexpr double kCutLine = 8, kViewLine = 5, kCornerLine = 4, kTextGap = 1;

}  // namespace

// The style of the drawing number stays null here, and NewText then falls back to the style of the
// other texts.
TDbSymbSection::TDbSymbSection() : drawingHeight_(GetTextHeightByTs(kTextDrawingNumber)) {}

void TDbSymbSection::SetView(int end, double direction) {
  assertWriteEnabled();
  view_[end] = direction;
  hasView_[end] = true;
}

void TDbSymbSection::Put(int index, const TADSGePoint3d& point) {
  assertWriteEnabled();
  Places()[index]->Put(point, UsualPlace(index));
}

// Inner nodes only: a path of 4 nodes takes corners 0 and 1, one of 2 nodes takes none. The place
// is kept even while corner numbers are switched off.
void TDbSymbSection::SetCornerTextLocation(int corner, const TADSGePoint3d& point) {
  if (corner < 0 || corner >= path_.Length() - 2) return;
  assertWriteEnabled();
  corners_.resize(path_.Length() - 2);
  corners_[corner].Put(point, GetDefaultCornerTextLocation(corner));
}

TADSGePoint3d TDbSymbSection::EndNode(int end) const {
  if (path_.IsEmpty()) return {};
  return end ? *path_.Last() : *path_.First();
}

// With fewer than two nodes there is no segment to measure, so the layout's own direction stands
// in.
double TDbSymbSection::CutDirection(int end) const {
  const int last = path_.Length() - 1;
  if (last < 1) return GetLayoutRotation();
  return end ? acutAngle(path_[last], path_[last - 1]) : acutAngle(path_[0], path_[1]);
}

double TDbSymbSection::ViewDirection(int end) const {
  const int source = end && skew_ ? 1 : 0;
  // Without skew_ the far end shares the view of the start, even if a second direction was stored.
  // For a cut running east the right hand is south: 0 - 90 degrees at the start, 180 + 90 at the
  // far end, which is the same direction.
  if (hasView_[source]) return view_[source];
  // To the right of the cut; at the far end CutDirection looks back.
  return source ? CutDirection(1) + kPi / 2 : CutDirection(0) - kPi / 2;
}

double TDbSymbSection::LengthBeside(int node, int next, double most) const {
  return std::min(Paper(most), path_[node].Distance2d(path_[next]));
}

double TDbSymbSection::CutLineLength(int end) const {
  const int last = path_.Length() - 1;
  return last < 1 ? Paper(kCutLine) : LengthBeside(end ? last : 0, end ? last - 1 : 1, kCutLine);
}

// Both ends of a short straight cut share its line: their numbers keep apart.
TADSGePoint3d TDbSymbSection::MiddleOfCutLine(int end) const {
  // On a straight cut of 10 paper mm the cut line takes 8, so the number stands min(4, 1) = 1 from
  // its end and the two middles stay 8 apart. From 16 mm on it is the true middle, and at 8 mm or
  // less both stand on the end nodes.
  double along = CutLineLength(end) / 2;
  if (path_.Length() == 2) along = std::min(along, (path_.GetLength() - CutLineLength(end)) / 2);
  return PointAt(EndNode(end), CutDirection(end), along);
}

TADSGePoint3d TDbSymbSection::Beside(const TADSGePoint3d& point, double direction,
                                     const TDbText& text) const {
  const TADSGePoint3d size = text.GetExtents(kDrawn);
  const double angle = direction - text.GetSubTextRotation(0);
  // Half the text box as seen along the direction, so that the gap is measured from its edge and
  // not from its middle. A box 6 by 3 reaches 1.5 straight up from its baseline direction and 3
  // along it.
  const double reach = std::abs(std::cos(angle)) * size.x / 2 + std::abs(std::sin(angle)) * size.y / 2;
  return PointAt(point, direction, reach + Paper(kTextGap));
}

std::unique_ptr<TDbText> TDbSymbSection::NumberAt(const TADSGePoint3d& middle) const {
  return NewText(number_, middle, ZYGiExplodeDrawBase::kMC);
}

std::unique_ptr<TDbText> TDbSymbSection::DrawingNumberAt(const TADSGePoint3d& middle, int end) const {
  auto text = NewText(drawing_, middle, ZYGiExplodeDrawBase::kMC, drawingHeight_, drawingStyle_);
  const double along = drawingAlong_ ? ViewDirection(end) : CutDirection(end);
  // Whether a text is upside down is judged against the layout, not the WCS: the layout's turn is
  // taken off first and put back afterwards.
  text->SetRotation(ReadingDirection(along - GetLayoutRotation()) + GetLayoutRotation());
  return text;
}

TADSGePoint3d TDbSymbSection::GetDefaultTextLocation(int end) const {
  const double view = ViewDirection(end);
  const TADSGePoint3d from = viewLine_ ? PointAt(EndNode(end), view, Paper(kViewLine)) : MiddleOfCutLine(end);
  return Beside(from, view, *NumberAt(from));
}

TADSGePoint3d TDbSymbSection::GetDefaultIndexLocation(int end) const {
  // The drawing number goes to the side away from the view, so it keeps clear of the section
  // number. The text made here only serves to be measured.
  const TADSGePoint3d from = MiddleOfCutLine(end);
  return Beside(from, ViewDirection(end) + kPi, *DrawingNumberAt(from, end));
}

TADSGePoint3d TDbSymbSection::GetDefaultCornerTextLocation(int corner) const {
  if (corner < 0 || corner >= path_.Length() - 2) return {};
  const TADSGePoint3d node = path_[corner + 1];
  const double back = acutAngle(node, path_[corner]), on = acutAngle(node, path_[corner + 2]);
  // The sum of both directions points into the corner, and the number goes the opposite way. With
  // neighbours to the west and north the sum is (-1, 1), so the number stands to the south-east.
  // Where the path runs straight on the sum vanishes and has no direction; the side away from the
  // view is used.
  const TADSGePoint3d inwards = Towards(back) + Towards(on);
  const bool straight = inwards.Distance2d({}) < 1e-6;
  return Beside(node, straight ? ViewDirection(0) + kPi : acutAngle(inwards, TADSGePoint3d()),
                *NumberAt(node));
}

// Only the first and last segments are tested, since the directions at the ends come from them.
// Inner nodes may coincide.
int TDbSymbSection::IsValid() const {
  const int last = path_.Length() - 1;
  return last >= 1 && path_[0].Distance2d(path_[1]) > VekGeLib::DistanceTolerance &&
         path_[last].Distance2d(path_[last - 1]) > VekGeLib::DistanceTolerance;
}

std::vector<CString*> TDbSymbSection::TextFields() {
  // All number entries point to the same string, so editing one of them changes the number
  // everywhere; likewise the two drawing numbers.
  std::vector<CString*> fields(2 + Corners(), &number_);
  fields.insert(fields.end(), 2, &drawing_);
  return fields;
}

std::vector<TextPlace*> TDbSymbSection::Places() {
  // A place is held for each inner node, but those of the corners are listed only while corner
  // numbers are on. The pointers last until the number of nodes changes, as this resize may then
  // move the vector.
  corners_.resize(std::max(path_.Length() - 2, 0));
  std::vector<TextPlace*> places = {&texts_[0], &texts_[1]};
  for (int i = 0; i < Corners(); i++) places.push_back(&corners_[i]);
  places.insert(places.end(), {&drawings_[0], &drawings_[1]});
  return places;
}

std::unique_ptr<TDbInSight> TDbSymbSection::InSightAt(int end) const {
  auto mark = std::make_unique<TDbInSight>();
  mark->SetPScale(GetPScale());
  mark->SetLayoutRotation(GetLayoutRotation());
  mark->m_nMapNo = 1;
  // The circle's centre lies one radius outside the path, against the cut direction, so its rim
  // touches the end node.
  mark->m_ptPosition = PointAt(EndNode(end), CutDirection(end), -Paper(mark->GetRadius()));
  mark->SetRotation(ViewDirection(end) - GetLayoutRotation());
  mark->SetNumberText(number_);
  if (drawingAt_[end]) mark->SetMapNoText(drawing_);
  mark->SetTextStyleId(GetTextStyleId());
  mark->SetTextHeight(GetTextHeight());
  mark->SetTextLayerId(GetTextLayerId());
  mark->SetTextColor(m_nTextColor);
  mark->SetMaskFlag(IsMask());
  return mark;
}

std::unique_ptr<TDbText> TDbSymbSection::PlaceText(int index) const {
  const int numbers = 2 + Corners(), end = index < numbers ? index : index - numbers;
  // An empty string gives no text at all, which also removes its sub-text and its own grip.
  if (index < 0 || index >= numbers + 2 || path_.Length() < 2 || GetStoredText(index).IsEmpty())
    return nullptr;
  if (index >= numbers) {
    if (!drawingAt_[end]) return nullptr;
    return style_ == 1 ? InSightAt(end)->PlaceText(1) : DrawingNumberAt(PlaceOf(index), end);
  }
  return style_ == 1 && end < 2 ? InSightAt(end)->PlaceText(0) : NumberAt(PlaceOf(index));
}

Acad::ErrorStatus TDbSymbSection::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  if (path_.Length() < 2) return Acad::eOk;
  const int numbers = 2 + Corners();
  for (int i = 0; i < numbers + 2; i++) {
    // The circle mark brings the texts of both ends with it; drawing them here too would double
    // them. Corner numbers are plain texts in either style.
    if (style_ == 1 && (i < 2 || i >= numbers)) continue;
    if (auto text = PlaceText(i)) TakeText(target, std::move(text));
  }
  const double width = Paper(kHeavyLine);
  for (int end = 0; end < 2; end++) {
    const TADSGePoint3d node = EndNode(end);
    const ZYGiExplodeDrawBase::Aiming aiming(target, Aim::Start);
    if (style_ == 1) target.Piece(InSightAt(end));
    DrawHeavyLine(target, node, PointAt(node, CutDirection(end), CutLineLength(end)), width);
    if (viewLine_ && style_ == 0)
      DrawHeavyLine(target, node, PointAt(node, ViewDirection(end), Paper(kViewLine)), width);
  }
  for (int i = 1; i + 1 < path_.Length(); i++) {
    const TADSGePoint3d node = path_[i];
    // Both arms are one polyline through the node, so the heavy line has no notch at the corner.
    // Each arm ends early if its segment is shorter than 4 paper mm.
    target.Polyline({PointAt(node, acutAngle(node, path_[i - 1]), LengthBeside(i, i - 1, kCornerLine)), node,
                     PointAt(node, acutAngle(node, path_[i + 1]), LengthBeside(i, i + 1, kCornerLine))},
                    {}, false, width);
  }
  return Acad::eOk;
}

void TDbSymbSection::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbSymbWithText::CopyPropertiesFrom(source, mask);
  const auto* section = dynamic_cast<const TDbSymbSection*>(source);
  if (!section) return;
  drawingStyle_ = section->drawingStyle_;
  drawingHeight_ = section->drawingHeight_;
}

void TDbSymbSection::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  FilePath(filer, "path", path_);
  filer.Field("text", 1, number_);
  filer.Field("drawingIndex", 2, drawing_);
  filer.Field("viewLine", 71, viewLine_);
  filer.Field("nonPerpendicular", 72, skew_);
  filer.Field("cornerText", 73, cornerTexts_);
  filer.Field("dimDirection", 74, drawingAlong_);
  filer.Field("sectionStyle", 75, style_);
  filer.Field("indexStyle", 342, drawingStyle_);
  filer.Field("indexHeight", 41, drawingHeight_);
  for (int end = 0; end < 2; end++) {
    filer.Field(end ? "indexAtEnd" : "indexAtStart", 76, drawingAt_[end]);
    filer.Field("hasView", 77, hasView_[end]);
    filer.Angle(end ? "viewDirection2" : "viewDirection", 50, view_[end]);
    texts_[end].File(filer, end ? "textAtEnd" : "textAtStart");
    drawings_[end].File(filer, end ? "indexPlaceAtEnd" : "indexPlaceAtStart");
  }
  corners_.resize(std::max(path_.Length() - 2, 0));  // they are made when first asked for
  filer.ListField("corners", 90, corners_, [&](TextPlace& corner) { corner.File(filer, "cornerPlace"); });
}

Acad::ErrorStatus TDbSymbSection::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // Taken before the path changes, since a direction never set is worked out from it.
  const double old[2] = {ViewDirection(0), hasView_[1] ? view_[1] : ViewDirection(1)};
  for (int end = 0; end < 2; end++) {
    // A direction that was never set lies to the right of the cut: after a mirroring no longer.
    if (!hasView_[end] && !m.IsMirroring()) continue;
    const AcGeVector3d view = m * Towards(old[end]);
    // The nearest equal angle to the old one is stored, so the value does not jump by a full turn.
    // From 3.5 turned by 0.1, atan2 gives -2.683; the remainder of the difference is 0.1 and 3.6
    // is stored.
    SetView(end, old[end] + std::remainder(std::atan2(view.y, view.x) - old[end], 2 * kPi));
  }
  layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  path_.TransformBy(m);
  for (TextPlace* place : {&texts_[0], &texts_[1], &drawings_[0], &drawings_[1]}) place->point.transformBy(m);
  // Taken from corners_ directly, because Places() leaves them out while corner numbers are off.
  for (TextPlace& corner : corners_) corner.point.transformBy(m);
  return Acad::eOk;
}

TADSGePoint3d TDbSymbSection::UsualPlace(int index) const {
  const int numbers = 2 + Corners();
  if (index >= numbers) return GetDefaultIndexLocation(index - numbers);
  return index < 2 ? GetDefaultTextLocation(index) : GetDefaultCornerTextLocation(index - 2);
}

TADSGePoint3d TDbSymbSection::PlaceOf(int index) const {
  return const_cast<TDbSymbSection*>(this)->Places()[index]->Or(UsualPlace(index));
}

bool TDbSymbSection::CanBeMoved(int index) const {
  const bool atCorner = index >= 2 && index < 2 + Corners();
  return (style_ != 1 || atCorner) && PlaceText(index);
}

// Corner numbers start at index 2 and inner nodes at 1: index 2 belongs to node 1.
int TDbSymbSection::NodeOf(int index) const {
  const int numbers = 2 + Corners(), end = index < numbers ? index : index - numbers;
  return end == 0 ? 0 : end == 1 ? path_.Length() - 1 : end - 1;
}

Acad::ErrorStatus TDbSymbSection::subGetGripPoints(AcGePoint3dArray& points) const {
  if (path_.IsEmpty()) return Acad::eOk;
  AddVertices(path_, points);
  // Each sub-text gets a point, drawn or not, so that grip nodes + i stands for sub-text i. With 4
  // nodes and corner numbers on there are 4 + 6 grips, and grip 6 is the number at node 1.
  for (int i = 0; i < GetSubTextNum(); i++) points.push_back(CanBeMoved(i) ? PlaceOf(i) : path_[NodeOf(i)]);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbSection::subMoveGripPointsAt(const AcArray<int>& indices,
                                                      const AcGeVector3d& offset) {
  assertWriteEnabled();
  const int nodes = path_.Length();
  const double cuts[2] = {CutDirection(0), CutDirection(1)};
  // Put() asks for Places() again, but the number of nodes is the same throughout, so these
  // pointers hold.
  const std::vector<TextPlace*> places = Places();
  for (int i = 0; i < static_cast<int>(places.size()); i++) {
    // A text picked together with its node moves once, by its own grip.
    if (indices.contains(nodes + i) && CanBeMoved(i))
      Put(i, PlaceOf(i) + TADSGePoint3d(offset));
    else if (indices.contains(NodeOf(i)))  // what was put somewhere goes with its node
      places[i]->point += offset;
  }
  // The nodes move last: PlaceOf and UsualPlace above have to see the old path.
  MoveVertices(path_, indices, offset);
  // Each view turns by as much as its cut did, taken the short way round: from 6.2 to 0.1 counts
  // as 0.18 and not -6.1. A first or last segment without length has no direction, and the views
  // are then left alone.
  for (int end = 0; end < 2 && IsValid(); end++)  // the view stays square to the cut
    view_[end] += std::remainder(CutDirection(end) - cuts[end], 2 * kPi);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbSection::subGetStretchPoints(AcGePoint3dArray& points) const {
  AddVertices(path_, points);
  return Acad::eOk;
}
