// VEK_MTEXT: lines of text on a page.
#include <algorithm>

#include "platform/host/drawing/filer.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"

// Lays one stored string out as several lines on a page and relates two kinds of line: stored
// lines, which end at the breaks in the string, and drawn lines, which the page layout yields from
// it. PlaceLines supplies the drawn lines to the width, grip and sub-text code, and the inherited
// drawing code calls it too. The sub-text methods take the index of a stored line and look its
// character range up afresh, so no table has to follow a change of the text.
VEK_CLASS_BODY(TDbMText, TDbText, L"VEK_MTEXT")
VEK_EDIT_METHOD_BODY(TDbMText)

namespace {

// Places of the lines in a stored text: first character, and the one behind the last, without the break.
std::vector<std::pair<int, int>> StoredLines(const CString& text) {
  // "A\r\nB" gives (0, 1) and (3, 4): the pair \r\n counts as one break. An empty text gives (0,
  // 0), so there is at least one line, and a break at the end adds an empty one.
  std::vector<std::pair<int, int>> lines;
  int first = 0;
  const int length = text.GetLength();
  for (int i = 0; i < length; i++) {
    if (text[i] != L'\r' && text[i] != L'\n') continue;
    lines.emplace_back(first, i);
    if (text[i] == L'\r' && text[i + 1] == L'\n') i++;
    first = i + 1;
  }
  lines.emplace_back(first, length);
  return lines;
}

}  // namespace

std::vector<PlacedLine> TDbMText::PlaceLines() const {
  const double page = GetPageWidth(kDrawn), height = GetHeight(kDrawn), step = height + GetLineSpace(kDrawn);
  std::vector<TTextLine> lines =
      LayOutPage(text_, Look(), page, alignment_ == ZYGiExplodeDrawBase::kBothSides);
  // Two or more lines with such an alignment go on below and keep x at 0, since neither branch
  // there matches.
  if (alignment_ <= ZYGiExplodeDrawBase::kBR && lines.size() < 2) return TDbText::PlaceLines();
  double width = page;
  if (page <= 0)
    for (const TTextLine& line : lines) width = std::max(width, line.VisibleWidth());
  std::vector<PlacedLine> placed;
  for (TTextLine& line : lines) {
    double x = 0;
    if (alignment_ == ZYGiExplodeDrawBase::kCentre) x = (width - line.VisibleWidth()) / 2;
    if (alignment_ == ZYGiExplodeDrawBase::kRight) x = width - line.VisibleWidth();
    // The first baseline lies one height below the location, each further one a step lower: height
    // 3.5 and gap 1.4 give -3.5, then -8.4. x is worked out before the line is moved from.
    placed.push_back({std::move(line), x, -height - static_cast<double>(placed.size()) * step});
  }
  return placed;
}

double TDbMText::GetShowWidth() const {
  double width = 0;
  for (const PlacedLine& placed : PlaceLines()) width = std::max(width, placed.line.VisibleWidth());
  return width;
}

void TDbMText::GetTextLines(TArray<TTextLine>& lines) const {
  lines.Free();
  for (PlacedLine& placed : PlaceLines()) lines.Append(placed.line);
}

void TDbMText::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbText::CopyPropertiesFrom(source, mask);
  // The page width stays as it is; a source that is a plain TDbText leaves the gap alone too.
  if (const auto* text = dynamic_cast<const TDbMText*>(source)) lineSpace_ = text->lineSpace_;
}

void TDbMText::FileFields(AcDbDwgFiler& filer) {
  TDbText::FileFields(filer);
  filer.Field("pageWidth", 42, pageWidth_);
  filer.Field("lineSpace", 43, lineSpace_);
}

Acad::ErrorStatus TDbMText::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  // The second grip marks the right edge of the page, or the end of the widest line if there is no
  // page width.
  points.push_back(ToWorld(pageWidth_ > 0 ? GetPageWidth(kDrawn) : GetShowWidth(), 0));
  return Acad::eOk;
}

Acad::ErrorStatus TDbMText::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // The first grip wins: if both are moved, the text shifts and its page width stays.
  if (indices.contains(0)) return TDbText::subMoveGripPointsAt(indices, offset);
  if (!indices.contains(1)) return Acad::eOk;
  // Turned back to rotation 0, just the part of the drag along the lines counts. A result of 0 or
  // less is ignored, as a width of 0 would switch wrapping off.
  const double width = ToLocal(GetGripPoint(1) + TADSGePoint3d(offset)).x;
  if (width > 0) SetPageWidth(width, kDrawn);
  return Acad::eOk;
}

int TDbMText::GetSubTextNum() const {
  return static_cast<int>(StoredLines(text_).size());
}

TSubText* TDbMText::GetSubText(int index) const {
  if (index < 0 || index >= GetSubTextNum()) return nullptr;
  const auto [first, last] = StoredLines(text_)[index];
  TextBox box;
  bool found = false;
  for (const PlacedLine& placed : PlaceLines()) {
    if (placed.line.empty()) continue;  // nothing is drawn
    // A drawn line belongs to the stored line in which its first part starts. A wrapped stored
    // line thus joins the boxes of several drawn ones; an empty one keeps the zero box, a point at
    // the location.
    const int place = placed.line.front().run.first;
    if (place < first || place > last) continue;
    const TADSGePoint3d size = placed.line.GetExtents();
    const TextBox one = {placed.x, placed.y, placed.x + size.x, placed.y + size.y};
    box = found ? box.With(one) : one;
    found = true;
  }
  return SubTextIn(box, index, GetStoredText(index));
}

CString TDbMText::GetStoredText(int index) const {
  if (index < 0 || index >= GetSubTextNum()) return L"";
  const auto [first, last] = StoredLines(text_)[index];
  return text_.Mid(first, last - first);
}

// Pairs of codes go across lines.
std::vector<int> TDbMText::GetTextCodes(int index) const {
  if (index < 0 || index >= GetSubTextNum()) return {};
  const auto [first, last] = StoredLines(text_)[index];
  const std::vector<int> all = CodesOf(text_);
  // Entries from 0 up are places in the whole text and are made relative to the line: in a line
  // that starts at 4, 6 becomes 2. Negative entries are no places and stay.
  std::vector<int> codes(all.begin() + first, all.begin() + last);
  for (int& code : codes)
    if (code >= 0) code -= first;
  return codes;
}

void TDbMText::SetSubText(int index, const wchar_t* text) {
  if (index < 0 || index >= GetSubTextNum()) return;
  const auto [first, last] = StoredLines(text_)[index];
  // The old break survives because Mid(last) begins with it. Breaks within the new text make
  // further stored lines and shift the indices behind them.
  SetText(text_.Left(first) + text + text_.Mid(last));
}

void TDbMText::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  // Runs count characters from the start of the whole text, hence the shift. The base method
  // ignores its index and walks the lines of this class's PlaceLines.
  if (index >= 0 && index < GetSubTextNum())
    TDbText::AddGlyphAreas(0, StoredLines(text_)[index].first + first, length, range);
}
