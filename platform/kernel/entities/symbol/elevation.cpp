// The height mark.
#include "platform/kernel/entities/symbol/elevation.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/filer.h"
#include "platform/host/dxf/references.h"
#include "platform/kernel/entities/symbol/symbol_marks.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/rounded_text.h"

// Draws a height mark and keeps its rows of values and notes, which are stored in one string.
// Rows() splits that string and derives the shown form; widths, single texts and drawing all start
// from it, so a change there reaches everything. Places build on each other: the location gives
// the foot, the foot the start of the text line, and that the default text points, which hold
// until a text is moved. The signs along_ and up_ turn the whole layout towards its quadrant, and
// mirroring and grips change them instead of the rotation.
VEK_CLASS_BODY(TDbSymbElevation, TDbSymbWithText, L"VEK_ELEVATION")
VEK_EDIT_METHOD_BODY(TDbSymbElevation)

namespace {

constexpr double kTextGap = 0.3;   // of the text height: above lines, before notes
constexpr double kLineMargin = 1;  // ps that the text line is longer than its texts
// PlaceText and ExplodeOrDraw both stack rows by this step; they must keep to the same one or
// notes leave the height of their values.
constexpr double kRowStep = 1.4;   // of the text height

// A value without the code for "plus or minus" that may stand before it; a number without the sign, too.
CString WithoutSign(const CString& value) {
  if (value.Left(3).CompareNoCase(L"%%P") == 0) return value.Mid(3);
  // The sign goes only when a number follows: "±0.000" becomes "0.000", while "±" before words
  // stays.
  return value[0] == L'±' && IsDecimalNumber(value.Mid(1)) ? value.Mid(1) : WithPlainMinus(value);
}

double DotRadius(const TDbConfig* settings) {  // ps
  return settings ? settings->GetEleDoteSize() : g_dEleDoteSize / 2;
}

// Sign of an offset. One too small to tell, such as a drag square to the axis, keeps the old
// sense, so the result stays +1 or -1.
int SenseOf(double offset, int old) {
  return std::abs(offset) <= VekGeLib::DistanceTolerance ? old : offset < 0 ? -1 : 1;
}

}  // namespace

CString WithPlainMinus(const CString& height) {
  const bool isNumber = height.FindOneOf(L"−–－") == 0 && IsDecimalNumber(height.Mid(1));
  return isNumber ? L"-" + height.Mid(1) : height;
}

CString BareHeight(const CString& height) {
  const CString number = WithoutSign(height), end = number.Right(1);
  const bool isBracketed = number.FindOneOf(L"(（") == 0 && (end == L")" || end == L"）");
  // The sign may stand outside or inside the brackets, hence the second pass: "(%%P0.000)" loses
  // its brackets first and then gives "0.000". A bracket without its partner stays.
  return isBracketed ? WithoutSign(number.Mid(1, number.GetLength() - 2)) : number;
}

TDbSymbElevation::TDbSymbElevation() {
  const TDbConfig* settings = FindDwgGlobal();
  twoDecimals_ = settings && settings->GetFlag(TDbConfig::kElevationWith2Decimals);
  // The least length that GetDefaultTextBaseLen allows, so that a new mark with short texts counts
  // as fitted in SetSubText.
  textLength_ = 3 * GetTextHeight();
}

CString TDbSymbElevation::ShownNumber(const CString& value) const {
  const CString number = WithoutSign(value);
  return IsDecimalNumber(number) ? RoundedText(std::wcstod(number, nullptr), twoDecimals_ ? 2 : 3) : number;
}

std::vector<TDbSymbElevation::Row> TDbSymbElevation::Rows() const {
  std::vector<Row> rows;
  // "<=" lets an empty text give one empty row, so Rows()[0] exists for each caller.
  // "0.000$3.000&2F" gives two rows, the second with the note "2F".
  for (int start = 0; start <= text_.GetLength();) {
    const int found = text_.Find(L'$', start), end = found < 0 ? text_.GetLength() : found;
    const CString row = text_.Mid(start, end - start);
    // The search starts at the second character: a "&" at the very front belongs to the value.
    const int split = row.Find(L'&', 1);
    Row parts;
    parts.value = split < 0 ? row : row.Left(split);
    if (split >= 0) parts.note = row.Mid(split + 1);
    const CString shown = ShownNumber(parts.value);
    // Only numbers are split at the point; a word with a point in it stays whole in the integer
    // part.
    const int point = IsDecimalNumber(shown) ? shown.Find(L'.') : -1;
    parts.integer = point < 0 ? shown : shown.Left(point);
    if (point >= 0) parts.fraction = shown.Mid(point);
    // The lowest row never gets brackets. In the others the closing one goes to whichever part
    // comes last: "3.000" becomes "(3" and ".000)".
    const bool bracketed = floorBrackets_ && !rows.empty() && !shown.IsEmpty();
    if (bracketed) {
      parts.integer = L"(" + parts.integer;
      (point < 0 ? parts.integer : parts.fraction) += L")";
    }
    // Tests the rounded number, so 0.0004 shown with three decimals also gets the sign. Coming
    // after the brackets, it stands before them.
    if (IsDecimalNumber(shown) && std::wcstod(shown, nullptr) == 0) parts.integer = L"%%P" + parts.integer;
    parts.shownNote =
        parts.note.IsEmpty() || floorBrackets_ || !noteBrackets_ ? parts.note : L"(" + parts.note + L")";
    rows.push_back(parts);
    start = end + 1;
  }
  return rows;
}

double TDbSymbElevation::GetElev1() const {
  // Reads the stored value, with decimals that are not shown. A value that does not begin with a
  // number gives 0.
  return std::wcstod(BareHeight(Rows()[0].value), nullptr);
}

void TDbSymbElevation::GetTexts(TWCStringList& integers, TWCStringList& fractions,
                                TWCStringList& notes) const {
  integers.Free(), fractions.Free(), notes.Free();
  for (const Row& row : Rows()) {
    integers.Append(row.integer);
    fractions.Append(row.fraction);
    notes.Append(row.shownNote);
  }
}

CString TDbSymbElevation::GetStoredText(int index) const {
  const std::vector<Row> rows = Rows();
  const int count = static_cast<int>(rows.size());
  if (index < 0 || index > 2 * count) return L"";
  // With two rows, 0 to 3 are value, note, value, note, and 4 is the low text.
  if (index == 2 * count) return lowText_;
  return index % 2 ? rows[index / 2].note : ShownNumber(rows[index / 2].value);
}

bool TDbSymbElevation::IsMeasured(int index) const {
  // The second test leaves out the low text, whose index is even too: with one row there are three
  // texts, and 2 + 1 < 3 fails.
  return index % 2 == 0 && index + 1 < GetSubTextNum() && IsDecimalNumber(GetStoredText(index));
}

void TDbSymbElevation::SetSubText(int index, const wchar_t* text) {
  std::vector<Row> rows = Rows();
  const int count = static_cast<int>(rows.size());
  if (index < 0 || index > 2 * count) return;
  // Has to be asked before the text changes, since the default length follows from the texts.
  const bool fitted =
      std::abs(GetTextBaseLen(kPaper) - GetDefaultTextBaseLen(kPaper)) < VekGeLib::NumberTolerance;
  if (index == 2 * count) {
    SetLowText(text);
  } else {
    (index % 2 ? rows[index / 2].note : rows[index / 2].value) = text;
    // Joined from the stored values, not the shown ones, so the other rows keep their hidden
    // decimals. An empty note loses its "&".
    CString joined;
    for (int i = 0; i < count; i++) {
      if (i > 0) joined += L"$";
      joined += rows[i].value;
      if (!rows[i].note.IsEmpty()) joined += L"&" + rows[i].note;
    }
    SetText(joined);
  }
  // Longer texts would run into the symbol. One made longer by hand stays so.
  const double fitting = GetDefaultTextBaseLen(kPaper);
  // A fitted line follows the text both ways. Any other only grows: set to 30 ps, it stays 30 when
  // 20 would do and becomes 40 when 40 is needed.
  if (HasTextLine()) SetTextBaseLen(fitted ? fitting : std::max(GetTextBaseLen(kPaper), fitting), kPaper);
}

double TDbSymbElevation::ValueWidth() const {
  double width = 0;
  for (const Row& row : Rows()) width = std::max(width, WidthOf(row.integer + row.fraction));
  return width;
}

double TDbSymbElevation::NoteWidth() const {
  double width = 0;
  // The gap counts only in rows that have a note; a mark without notes gets 0 and no empty strip.
  for (const Row& row : Rows())
    if (!row.note.IsEmpty())
      width = std::max(width, WidthOf(row.shownNote) + kTextGap * Paper(GetTextHeight()));
  return width;
}

double TDbSymbElevation::GetDefaultTextBaseLen(LengthUnit unit) const {
  const double texts = std::max(ValueWidth() + NoteWidth(), HasLowText() ? WidthOf(lowText_) : 0);
  // With texts 3.5 ps high the least is 10.5 ps: a text 9 ps wide needs 10 and gets 10.5, one of
  // 12 gets 13.
  return FromDrawn(std::max(texts + Paper(kLineMargin), 3 * Paper(GetTextHeight())), unit);
}

// Those of the drawing that it was made in, also where another one shows it.
const TDbConfig* TDbSymbElevation::Settings() const {
  return FindDwgGlobal(SourceDrawing(*this));
}

// Serves as the height of the triangle and as half its upper or lower side, so its flanks slope at
// 45 degrees.
double TDbSymbElevation::TriangleSize() const {
  const TDbConfig* settings = Settings();
  return Paper(settings ? settings->GetEleTriangleSize() : g_dEleTriangleSize);
}

void TDbSymbElevation::SetLocation(const TADSGePoint3d& location) {
  assertWriteEnabled();
  // Taken before location_ changes; afterwards the difference would be zero and moved texts would
  // stay behind.
  const AcGeVector3d way = location - GetLocation();
  textPlace_.point += way;
  lowTextPlace_.point += way;
  location_ = location;
}

void TDbSymbElevation::SetTextPoint(const TADSGePoint3d& point) {
  assertWriteEnabled();
  textPlace_.Put(point, GetDefaultTextLocation());
}

void TDbSymbElevation::SetLowTextPt(const TADSGePoint3d& point) {
  assertWriteEnabled();
  lowTextPlace_.Put(point, GetDefaultTextLocation2());
}

TADSGePoint3d TDbSymbElevation::TextLineStart() const {
  if (leader_) return Foot() + Up(up_ * GetLeaderLen(kDrawn));
  // Without a leader the line begins at the corner of the triangle on the opening side: for along_
  // -1, up_ 1 and size 3, that is 3 left of the foot and 3 above it.
  return Foot() + Offset(along_ * TriangleSize(), up_ * TriangleSize());
}

TADSGePoint3d TDbSymbElevation::GetDefaultTextLocation() const {
  const double gap = kTextGap * Paper(GetTextHeight()), size = TriangleSize();
  if (HasTextLine()) return TextLineStart() + Offset(atLineEnd_ ? along_ * GetTextBaseLen(kDrawn) : 0, gap);
  // Triangles stand on their point or hang from it; dots and crosses lie round it.
  const double middle = dot_ || cross_ ? 0 : up_ * size / 2,
               top = middle + (dot_ ? Paper(DotRadius(Settings())) : size / 2);
  if (upDown_) return Foot() + Up(top + gap);
  if (upperRight_) return Foot() + Offset(along_ * (size + gap), top);
  // Half a text height below the middle, which centres the lowest row on the symbol.
  return Foot() + Offset(along_ * (size + gap), middle - Paper(GetTextHeight()) / 2);
}

TADSGePoint3d TDbSymbElevation::GetDefaultTextLocation2() const {
  return TextLineStart() +
         Offset(atLineEnd_ ? along_ * GetTextBaseLen(kDrawn) : 0, -kTextGap * Paper(GetTextHeight()));
}

// Turns the anchor of the texts into the left end of the rows. The anchor is the right end when
// flush right on a line, the middle for texts above the symbol, and the right end again beside a
// symbol that opens to the left.
TADSGePoint3d TDbSymbElevation::RowsStart() const {
  const TADSGePoint3d place = textPlace_.Or(GetDefaultTextLocation());
  const double width = ValueWidth() + NoteWidth();
  if (HasTextLine()) return place - Along(IsFlushRight() ? width : 0);
  if (upDown_) return place - Along(width / 2);
  return place - Along(along_ < 0 ? width : 0);
}

std::unique_ptr<TDbText> TDbSymbElevation::PlaceText(int index) const {
  const std::vector<Row> rows = Rows();
  const int count = static_cast<int>(rows.size()), row = index / 2;
  if (index < 0 || index > 2 * count) return nullptr;
  if (index == 2 * count) {
    if (!HasLowText()) return nullptr;
    const int column = IsFlushRight() ? ZYGiExplodeDrawBase::kTR : ZYGiExplodeDrawBase::kTL;
    // Anchored at its top, since the low text hangs below the line; the rows stand on their feet.
    return NewText(lowText_, lowTextPlace_.Or(GetDefaultTextLocation2()), column);
  }
  // Row 2 of texts 3.5 ps high stands 2 * 1.4 * 3.5 = 9.8 ps above the lowest.
  const TADSGePoint3d foot = RowsStart() + Up(row * kRowStep * Paper(GetTextHeight()));
  if (index % 2) {
    if (rows[row].note.IsEmpty()) return nullptr;
    const double gap = kTextGap * Paper(GetTextHeight());
    // Set off by the widest value, not by that of its own row, so all notes begin in one column.
    return NewText(rows[row].shownNote, foot + Along(ValueWidth() + gap), ZYGiExplodeDrawBase::kBL);
  }
  const CString value = rows[row].integer + rows[row].fraction;
  if (value.IsEmpty()) return nullptr;
  const bool right = IsFlushRight();
  return NewText(value, foot + Along(right ? ValueWidth() : 0),
                 right ? ZYGiExplodeDrawBase::kBR : ZYGiExplodeDrawBase::kBL);
}

void TDbSymbElevation::DrawSymbol(ZYGiExplodeDrawBase& target) const {
  const double size = TriangleSize();
  const TADSGePoint3d foot = Foot(),
                      corners[] = {foot + Offset(-size, up_ * size), foot + Offset(size, up_ * size)};
  // Dot goes before cross, and cross before the filled triangle. With none of them the outline is
  // drawn, also for a mark with a text line, where hollow_ is off.
  if (dot_) return DrawDot(target, foot, Paper(DotRadius(Settings())) * 2);
  if (cross_) return DrawCross(target, foot, GetLayoutRotation(), size);
  const ZYGiExplodeDrawBase::Aiming aiming(target, m_nStyle & kFilledTriangle ? Aim::Start : Aim::Nothing);
  if (m_nStyle & kFilledTriangle) return target.Fill({foot, corners[0], corners[1]});
  target.Line(corners[0], foot);
  target.Leader(foot, corners[1]);
  target.Line(corners[0], corners[1]);
}

Acad::ErrorStatus TDbSymbElevation::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  const std::vector<Row> rows = Rows();
  const int count = static_cast<int>(rows.size());
  // The values are one text, the highest floor on top.
  auto values = std::make_unique<TDbMText>();
  CString lines;
  for (int i = count - 1; i >= 0; i--) lines += rows[i].integer + rows[i].fraction + (i > 0 ? L"\r\n" : L"");
  values->SetPScale(GetPScale());
  values->SetRotation(GetLayoutRotation());
  values->SetText(lines);
  values->SetStyleId(GetTextStyleId());
  values->SetHeight(GetTextHeight(), kPaper);
  // Only the space between lines: 0.4 of the height plus the line itself makes the step of 1.4
  // that the notes use.
  values->SetLineSpace((kRowStep - 1) * GetTextHeight(), kPaper);
  values->SetMaskFlag(IsMask() != 0);
  // The page is as wide as the widest value, which puts the right edge where PlaceText has it.
  if (IsFlushRight())
    values->SetAlignment(ZYGiExplodeDrawBase::kRight), values->SetPageWidth(ValueWidth(), kDrawn);
  // The text is placed by its top: three rows reach (2 * 1.4 + 1) = 3.8 text heights above the
  // foot of the lowest, a single row just 1.
  values->SetLocation(RowsStart() + Up(((count - 1) * kRowStep + 1) * Paper(GetTextHeight())));
  TakeText(target, std::move(values));
  // Odd indices are the notes. The values at the even ones are already in the text above and would
  // be drawn twice.
  for (int i = 1; i < 2 * count; i += 2)
    if (auto note = PlaceText(i)) TakeText(target, std::move(note));
  if (auto low = PlaceText(2 * count)) TakeText(target, std::move(low));

  DrawSymbol(target);
  const TADSGePoint3d foot = Foot(), line = TextLineStart();
  if (HasTextLine()) target.Line(line, line + Along(along_ * GetTextBaseLen(kDrawn)));
  if (baseLine_) target.Leader(location_, foot);
  if (leader_) target.Line(foot, line);
  return Acad::eOk;
}

void TDbSymbElevation::FileFields(AcDbDwgFiler& filer) {
  TDbSymbWithText::FileFields(filer);
  filer.Field("location", 10, location_);
  // Several fields share a code, here 70 and further down 73, so the code alone does not tell them
  // apart.
  filer.Field("along", 70, along_);
  filer.Field("up", 70, up_);
  filer.Field("text", 1, text_);
  filer.Field("lowText", 2, lowText_);
  filer.Field("prec2", 71, twoDecimals_);
  filer.Field("style", 72, m_nStyle);
  filer.Field("archElev", 73, floors_);
  filer.Field("dote", 73, dot_);
  filer.Field("hollowTriangle", 73, hollow_);
  filer.Field("cross", 73, cross_);
  filer.Field("standard", 73, floorBrackets_);
  filer.Field("parentheses", 73, noteBrackets_);
  filer.Field("atLineSide", 73, atLineEnd_);
  filer.Field("upDownText", 73, upDown_);
  filer.Field("newSitePlan", 73, upperRight_);
  filer.Field("baseLine", 73, baseLine_);
  filer.Field("leader", 73, leader_);
  filer.Field("baseLen", 40, baseLength_);
  filer.Field("leaderLen", 41, leaderLength_);
  filer.Field("textBaseLen", 42, textLength_);
  textPlace_.File(filer, "textPoint");
  lowTextPlace_.File(filer, "lowTextPoint");
}

Acad::ErrorStatus TDbSymbElevation::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  if (m.IsMirroring()) {
    // The layout stays; the mark opens towards another quadrant.
    const AcGeVector3d along = m * AcGeVector3d(Along(along_)), up = m * AcGeVector3d(Up(up_));
    // Mirrored at a vertical axis, an unturned mark gets along_ reversed and keeps up_. A mirror
    // that swaps both axes gives 0 here, and the old sense stays.
    along_ = SenseOf(along.dotProduct(Along(1)) * Paper(1), along_);
    up_ = SenseOf(up.dotProduct(Up(1)) * Paper(1), up_);
  } else {
    layoutRotation_ = LayoutTurn(layoutRotation_, m).rotation;
  }
  location_.transformBy(m);
  textPlace_.point.transformBy(m);
  lowTextPlace_.point.transformBy(m);
  return Acad::eOk;
}

void TDbSymbElevation::GetVertexes(TADSGePoint3d vertexes[7]) const {
  const TADSGePoint3d foot = Foot(), line = TextLineStart();
  // Vertex 4 is not set again: the foot is the end of the base line, and without one it falls on
  // the location.
  std::fill_n(vertexes, 7, foot);
  vertexes[0] = location_;
  if (HasTextLine()) vertexes[1] = line + Along(along_ * GetTextBaseLen(kDrawn));
  vertexes[2] = foot + Offset(along_ * TriangleSize(), up_ * TriangleSize());
  if (leader_) vertexes[6] = line;
}

void TDbSymbElevation::GetVertexes(TArray<TADSGePoint3d>& vertexes) const {
  TADSGePoint3d points[7];
  GetVertexes(points);
  vertexes.Free();
  for (const TADSGePoint3d& point : points) vertexes.Append(point);
}

Acad::ErrorStatus TDbSymbElevation::subGetGripPoints(AcGePoint3dArray& points) const {
  TADSGePoint3d vertexes[7];
  GetVertexes(vertexes);
  // These three come first whatever the mark has. The leader's grip follows as 4 after a base line
  // and as 3 without one.
  points.insert(points.end(), {vertexes[0], vertexes[2], textPlace_.Or(GetDefaultTextLocation())});
  if (baseLine_) points.push_back(vertexes[4]);
  if (leader_) points.push_back(vertexes[6]);
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbElevation::subMoveGripPointsAt(const AcArray<int>& indices,
                                                        const AcGeVector3d& offset) {
  // Moves the whole mark and ends there; other grips picked with it would otherwise shift their
  // parts a second time.
  if (indices.contains(0)) {
    SetLocation(GetLocation() + TADSGePoint3d(offset));
    return Acad::eOk;
  }
  assertWriteEnabled();
  const double along = offset.dotProduct(Along(1)), up = offset.dotProduct(Up(1));
  if (indices.contains(1)) {
    // Only the direction of the drag counts, not its length: pulled straight to the left, an
    // unturned mark opens left and keeps up_.
    along_ = SenseOf(along, along_);
    up_ = SenseOf(up, up_);
  }
  if (indices.contains(2)) SetTextPoint(textPlace_.Or(GetDefaultTextLocation()) + TADSGePoint3d(offset));
  // The ends stay on their axis; across the start they change the side.
  if (baseLine_ && indices.contains(3)) {
    // A signed length: 7 to the right, pulled 10 to the left, gives -3, hence along_ -1 and length
    // 3.
    const double length = along_ * GetBaseLen(kDrawn) + along;
    along_ = SenseOf(length, along_);
    SetBaseLen(std::abs(length), kDrawn);
  }
  if (leader_ && indices.contains(baseLine_ ? 4 : 3)) {
    const double length = up_ * GetLeaderLen(kDrawn) + up;
    up_ = SenseOf(length, up_);
    SetLeaderLen(std::abs(length), kDrawn);
  }
  return Acad::eOk;
}

Acad::ErrorStatus TDbSymbElevation::subGetStretchPoints(AcGePoint3dArray& points) const {
  // Without a leader its end falls on the foot, so the list has five points either way and their
  // numbers hold.
  const AcGePoint3d leaderEnd = leader_ ? TextLineStart() : Foot();
  points.insert(points.end(), {location_, Foot(), location_, leaderEnd, Foot()});
  return Acad::eOk;
}
