// The review note: clouds and text.
#include "platform/kernel/entities/symbol/review_note.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/base/file_geometry.h"
#include "platform/kernel/entities/base/path_grips.h"
#include "platform/kernel/services/layers.h"

// Draws revision clouds round one main outline and further frames, with a text beside them. The
// kind decides the text's form: 0 is a number in a triangle, 1 a framed block of titled fields
// ending with the edition text, and others show the edition text without a frame. PlaceText builds
// the text for both drawing and glyph lookup, and it stands at a place of its own or at a default
// derived from the main outline. Grips count the text first, then the nodes of the main outline,
// then those of the frames.
VEK_CLASS_BODY(TDbSymbModi, TDbSymbWithText, L"VEK_MODI")
VEK_EDIT_METHOD_BODY(TDbSymbModi)

namespace {

// Paper millimetres.
constexpr double kTriangle = 8, kFrameMargin = 1, kTextGap = 2;

// A title that ends with a colon stands directly before its text, others with a blank between.
CString Titled(const CString& title, const CString& text) {
  if (title.IsEmpty()) return text;
  const int last = title.GetLength() - 1;
  const bool colon = last >= 0 && (title.ReverseFind(L':') == last || title.Find(L'：') == last);
  return title + (colon ? L"" : L" ") + text;
}

}  // namespace

// A paper length worked out once from the initial text height and from then on kept and filed as a
// value of its own.
TDbSymbModi::TDbSymbModi() : lineSpace_(0.4 * GetTextHeight()) {}

const wchar_t* TDbSymbModi::GetDefaultLayer() const {
  return LAY_MODI_DIM;
}

void TDbSymbModi::AddPoly(const ZYGePoly2D& frame) {
  assertWriteEnabled();
  frames_.push_back(frame);
}

void TDbSymbModi::RemovePoly(int index) {
  // A wrong index returns before the entity is asked for write access. After a removal the later
  // frames move down by one.
  if (index < 0 || index >= static_cast<int>(frames_.size())) return;
  assertWriteEnabled();
  frames_.erase(frames_.begin() + index);
}

void TDbSymbModi::GetPolys(TDPtrList<ZYGePoly2D>& frames) const {
  frames.Free();
  // The list gets copies, so changing them leaves the note as it is.
  for (const ZYGePoly2D& frame : frames_) frames.Append(new ZYGePoly2D(frame));
}

void TDbSymbModi::SetEditLocal(const TADSGePoint3d& point) {
  assertWriteEnabled();
  textPlace_.Put(point, GetDefaultTextLocation());
}

// Distance from the middle of the triangle to its corners, the largest of three needs: a side of
// at least kTriangle, room below the text, and room for its upper corners between the slanting
// sides. On paper, a text 6 wide and 3 high needs 4.62, 5 and 8.43, so 8.43 wins.
double TDbSymbModi::TriangleReach() const {
  const double width = WidthOf(editionText_), height = Paper(GetTextHeight()), margin = Paper(kFrameMargin);
  return std::max({Paper(kTriangle) / std::numbers::sqrt3, height + 2 * margin,
                   std::numbers::sqrt3 * (width / 2 + margin) + height / 2});
}

TADSGePoint3d TDbSymbModi::GetDefaultTextLocation() const {
  // Without a node the maxima below would stay at minus infinity.
  if (main_.Length() == 0) return {};
  // An arc stands out from its edge by no more than this.
  double arcs = 0, right = -HUGE_VAL, top = -HUGE_VAL;
  ZYGeCurveSegment edge;
  for (int i = 0; main_.Nth(i, edge) == RTNORM; i++)
    arcs = std::max(arcs, edge.GetLength() / 2 * std::fabs(arc_));
  // Right and top are measured along the layout axes, so the place is the upper right corner of
  // the outline as the reader sees it, even in a turned layout.
  const TADSGePoint3d along = Along(1), up = Up(1);
  for (const TADSGePoint3d& node : main_) {
    right = std::max(right, node.x * along.x + node.y * along.y);
    top = std::max(top, node.x * up.x + node.y * up.y);
  }
  right += arcs + Paper(kTextGap);
  // NewText centres the number on this point, so half the triangle's width has to fit in as well;
  // its lower corners lie at 30 degrees below the axis, hence the cosine.
  if (kind_ == 0) right += TriangleReach() * std::numbers::sqrt3 / 2;
  if (kind_ == 1) right += Paper(kFrameMargin);
  return along * right + up * top;
}

bool TDbSymbModi::HasFields() const {
  return kind_ == 1 && std::any_of(std::begin(fields_), std::end(fields_), [](const NoteField& field) {
           return field.shown && !field.text.IsEmpty();
         });
}

CString TDbSymbModi::BlockText() const {
  const wchar_t* const separator = oneLine_ ? L" " : L"\n";
  CString text;
  // A shown field without text still contributes its title. Two fields on one line give "A:1 B:2 "
  // and a line break, then the edition text.
  for (const NoteField& field : fields_)
    if (field.shown) text += Titled(field.title, field.text) + separator;
  if (oneLine_) text += L"\n";
  // The edition text has to stay last, as AddGlyphAreas finds it by counting from the end.
  return text + Titled(editionTitle_, editionText_);
}

std::unique_ptr<TDbText> TDbSymbModi::PlaceText(int index) const {
  if (index != 0 || !showText_) return nullptr;
  // Kind 0 needs only one centred line; the other kinds go through a multiline text with a page
  // width.
  if (kind_ == 0) return NewText(editionText_, GetEditLocal(), ZYGiExplodeDrawBase::kMC);
  auto text = std::make_unique<TDbMText>();
  text->SetPScale(GetPScale());
  text->SetRotation(GetLayoutRotation());
  text->SetText(kind_ == 1 ? BlockText() : editionText_);
  text->SetStyleId(GetTextStyleId());
  text->SetHeight(GetTextHeight(), kPaper);
  text->SetLineSpace(lineSpace_, kPaper);
  text->SetPageWidth(pageWidth_, kPaper);
  text->SetAlignment(alignment_ == 13 ? ZYGiExplodeDrawBase::kBothSides : alignment_);
  text->SetMaskFlag(IsMask() != 0);
  text->SetLocation(GetEditLocal());
  // The box depends on the text, its sizes and its alignment, so this comes after they are set. If
  // the lines begin 4 to the right of the location, the location moves 4 to the left.
  text->SetLocation(text->ToWorld(-text->GetLocalBox().left, 0));  // the lines stand there, not their page
  return text;
}

// The edition text ends the text of a block.
void TDbSymbModi::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  // The index counts within the edition text and is shifted by all that precedes it: in a block of
  // 20 characters with an edition text of 6, character 2 is number 16. For the other kinds the
  // shift is 0.
  const auto text = PlaceText(index);
  if (text)
    text->TDbText::AddGlyphAreas(0, text->GetText().GetLength() - editionText_.GetLength() + first, length,
                                 range);
}

void TDbSymbModi::DrawCloud(ZYGiExplodeDrawBase& target, const ZYGePoly2D& outline) const {
  for (int i = 0; i < outline.TotalSegments(); i++) {
    ZYGeCurveSegment edge;
    outline.Nth(i, edge);
    // Each edge becomes a polyline of its own with arc_ as its bulge, its width growing from 0 to
    // endWidth_, so the stroke swells along every arc.
    auto arc = std::make_unique<AcDbPolyline>();
    arc->addVertexAt(0, {edge.StartPoint().x, edge.StartPoint().y}, arc_, 0, Paper(endWidth_));
    arc->addVertexAt(1, {edge.EndPoint().x, edge.EndPoint().y});
    target.Piece(std::move(arc));
  }
}

Acad::ErrorStatus TDbSymbModi::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  DrawCloud(target, main_);
  for (const ZYGePoly2D& frame : frames_) DrawCloud(target, frame);
  auto text = PlaceText(0);
  const bool isForHand = kind_ == 0;  // a number is written into an empty triangle
  // A hidden text leaves just the clouds. Blank text of the other kinds also suppresses the frame,
  // which would otherwise surround nothing.
  if (!text || (!isForHand && CString(text->GetText()).Trim().IsEmpty())) return Acad::eOk;
  std::vector<AcGePoint3d> corners;
  if (kind_ == 0) {
    const double reach = TriangleReach();
    // The angles are 90, 330 and 210 degrees from the layout axis, so one corner points up and the
    // opposite side lies level under the number.
    for (int i = 0; i < 3; i++)
      corners.push_back(
          PointAt(GetEditLocal(), GetLayoutRotation() + (0.5 + i * 4 / 3.0) * std::numbers::pi, reach));
  } else if (kind_ == 1) {
    const TextBox box = text->GetLocalBox();
    const double margin = Paper(kFrameMargin);
    // Corners are worked out in the text's own axes and then taken to the world, so the frame
    // turns with the text. This must happen before the text is handed to the target.
    corners = {text->ToWorld(box.left - margin, box.bottom - margin),
               text->ToWorld(box.right + margin, box.bottom - margin),
               text->ToWorld(box.right + margin, box.top + margin),
               text->ToWorld(box.left - margin, box.top + margin)};
  }
  TakeText(target, std::move(text));
  if (!corners.empty()) target.Polyline(corners, {}, true);
  return Acad::eOk;
}

void TDbSymbModi::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  FilePath(filer, "outline", main_);
  filer.ListField("frames", 90, frames_, [&](ZYGePoly2D& frame) { FilePath(filer, "frame", frame); });
  filer.Field("arcAngle", 40, arc_);
  filer.Field("endWidth", 41, endWidth_);
  filer.Field("commentKind", 70, kind_);
  filer.Field("modiKind", 71, checkKind_);
  filer.Field("checkModule", 1, checkModule_);
  filer.Field("editionTitle", 2, editionTitle_);
  filer.Field("editionText", 3, editionText_);
  filer.Field("showEdition", 72, showText_);
  filer.Field("pageWidth", 42, pageWidth_);
  filer.Field("lineSpace", 43, lineSpace_);
  filer.Field("alignment", 73, alignment_);
  filer.Field("oneLine", 74, oneLine_);
  textPlace_.File(filer, "textPoint");
  // The rows follow the order of fields_. The six fields share the groups 4, 5 and 75, so only the
  // names tell them apart.
  const char* const names[kFields][3] = {
      {"timeTitle", "timeText", "showTime"},          {"nameTitle", "nameText", "showName"},
      {"typeTitle", "typeText", "showType"},          {"drawingNoTitle", "drawingNoText", "showDrawingNo"},
      {"subjectTitle", "subjectText", "showSubject"}, {"statusTitle", "statusText", "showStatus"}};
  for (int i = 0; i < kFields; i++) {
    filer.Field(names[i][0], 4, fields_[i].title);
    filer.Field(names[i][1], 5, fields_[i].text);
    filer.Field(names[i][2], 75, fields_[i].shown);
  }
}

Acad::ErrorStatus TDbSymbModi::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // Page width, line space and text height stay as they are on paper, so scaling moves the text
  // but doesn't enlarge it.
  layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  if (m.IsMirroring()) arc_ = -arc_;  // the outlines turn round the other way
  main_.TransformBy(m);
  for (ZYGePoly2D& frame : frames_) frame.TransformBy(m);
  textPlace_.point.transformBy(m);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbModi::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(GetEditLocal());
  return subGetStretchPoints(points);
}

Acad::ErrorStatus TDbSymbModi::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  assertWriteEnabled();
  if (indices.contains(0)) SetEditLocal(GetEditLocal() + TADSGePoint3d(offset));
  // Runs on through all outlines and must go up for every node, moved or not. If the main outline
  // has 4 nodes, the first frame begins at grip 5.
  int grip = 1;
  const auto move = [&](ZYGePoly2D& outline) {
    for (TADSGePoint3d& node : outline)
      if (indices.contains(grip++)) node += offset;
  };
  move(main_);
  for (ZYGePoly2D& frame : frames_) move(frame);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbModi::subGetStretchPoints(AcGePoint3dArray& points) const {
  // The main outline comes before the frames, the same order in which subMoveGripPointsAt counts.
  AddVertices(main_, points);
  for (const ZYGePoly2D& frame : frames_) AddVertices(frame, points);
  return Acad::eOk;
}
