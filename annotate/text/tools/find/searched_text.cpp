// Lines of paragraphs are searched as they are read; what replaces a hit goes into the contents, codes
// included.
#include "annotate/text/tools/find/searched_text.h"

#include <algorithm>

#include "platform/host/entities/attributes.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/text/glyphs.h"
#include "platform/host/text/paragraph_layout.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/adding.h"

namespace {

TTextPosition Find(const AcDbText& text, const CString& find, TTextPosition& start, TTextRange& outline) {
  TTextPosition hit;
  if (start.subText > 0 ||
      !g_FindParser.Find(text.textString(), find, start.character, hit.character, hit.length))
    return {};
  start = TTextPosition(hit.character + hit.length);
  AddGlyphArea(text, hit.character, hit.length, outline);
  return hit;
}

// The drawn runs follow the written signs; blanks may be missing between them.
void AddAreas(const AcDbMText& paragraph, const std::vector<ParagraphLine>& lines, const TTextPosition& hit,
              TTextRange& outline) {
  std::wstring whole;
  size_t first = 0;
  for (size_t i = 0; i < lines.size(); i++) {
    if (i == static_cast<size_t>(hit.subText)) first = whole.size() + hit.character;
    whole += lines[i].text.Std();
  }
  size_t at = 0;
  for (const auto& piece : ExplodedPieces(paragraph)) {
    const auto* const run = AcDbText::cast(piece.get());
    if (!run) continue;
    const std::wstring drawn = run->textString();
    int from = -1, to = -1;
    // Lines along a paragraph are codes of another kind there.
    size_t begin = 0;
    while (IsLineSwitch(drawn, begin) && !IsLineSwitch(whole, at)) begin += 3;
    for (size_t i = begin; i < drawn.size(); i++, at++) {
      while (at < whole.size() && whole[at] != drawn[i]) at++;
      if (at < first || at >= first + hit.length) continue;
      if (from < 0) from = static_cast<int>(i);
      to = static_cast<int>(i) + 1;
    }
    if (from >= 0) AddGlyphArea(*run, from, to - from, outline);
  }
}

TTextPosition Find(const AcDbMText& paragraph, const CString& find, TTextPosition& start, TTextRange& outline,
                   Measured measured = Measured::kNone) {
  const auto lines = LinesOfParagraph(paragraph.contents());
  for (int i = std::max(start.subText, 0); i < static_cast<int>(lines.size());
       i++, start = TTextPosition(-1, i)) {
    TTextPosition hit(-1, i);
    const auto readCodes = [&] { return WithMeasured(lines[i].text, CodesOf(lines[i].text), measured); };
    if (!g_FindParser.Find(lines[i].text, find, start.character, hit.character, hit.length, readCodes))
      continue;
    start = TTextPosition(hit.character + hit.length, i);
    AddAreas(paragraph, lines, hit, outline);
    return hit;
  }
  return {};
}

bool Replace(AcDbMText& paragraph, const TTextPosition& hit, const CString& by) {
  const auto lines = LinesOfParagraph(paragraph.contents());
  if (hit.subText >= static_cast<int>(lines.size())) return false;
  const auto& places = lines[hit.subText].places;
  const size_t first = hit.character, last = first + hit.length;
  if (first >= last || last > places.size()) return false;
  // A part of a fraction cannot be written by itself.
  if ((first > 0 && places[first - 1] == places[first]) ||
      (last < places.size() && places[last - 1] == places[last]))
    return false;
  std::wstring contents = paragraph.contents();
  for (size_t i = last; i-- > first;)
    if (i == first || !(places[i] == places[i - 1]))
      contents.erase(places[i].first, places[i].last - places[i].first);
  contents.insert(places[first].first, ParagraphCodes(by).Std());
  return paragraph.setContents(contents.c_str()) == Acad::eOk;
}

// The text of a dimension as it is drawn.
std::unique_ptr<AcDbMText> ShownText(const AcDbDimension& dimension) {
  for (auto& piece : ExplodedPieces(dimension))
    if (AcDbMText::cast(piece.get())) return std::unique_ptr<AcDbMText>(AcDbMText::cast(piece.release()));
  return nullptr;
}

CString Line(const CString& contents, int line) {
  const auto lines = LinesOfParagraph(contents);
  return line < static_cast<int>(lines.size()) ? lines[line].text : CString();
}

Measured MeasuredIn(const AcDbDimension& dimension) {
  if (!dimension.IsMeasured()) return Measured::kNone;
  const CString own = dimension.dimensionText();
  return own.IsEmpty() || own == L"<>" ? Measured::kAll : Measured::kNumbers;
}

// The text of a dimension has "<>" where it shows the measured value. It stays there if the dimension shows
// what it should with it: others may have written more beside the value than is known here.
bool Replace(AcDbDimension& dimension, TTextPosition hit, const CString& by) {
  const auto shown = ShownText(dimension);
  if (!shown) return false;
  CString own = dimension.dimensionText();
  if (own.IsEmpty()) own = L"<>";
  const CString line = Line(own, hit.subText);
  const int behindValue = line.GetLength() - Line(shown->contents(), hit.subText).GetLength();
  // Where the replacement measures, too, the style writes its words beside the value again.
  const int value = line.Find(L"<>"), behind = value + 2 - behindValue, end = hit.character + hit.length;
  if (by.Find(L"<>") >= 0 && value >= 0 && hit.character < behind && end > value) {
    hit.character = std::min(hit.character, value);
    hit.length = std::max(end, behind) - hit.character;
  }
  if (!Replace(*shown, hit, by)) return false;
  // Without a text it goes on measuring.
  if (!*shown->contents() && MeasuredIn(dimension) == Measured::kAll) return false;
  for (const int moved : {0, behindValue}) {
    AcDbMText text;
    text.setContents(own);
    if (!Replace(text, {hit.character + moved, hit.subText, hit.length}, by)) continue;
    dimension.setDimensionText(text.contents());
    dimension.recomputeDimBlock();
    if (const auto now = ShownText(dimension); now && now->text() == shown->text()) return true;
  }
  dimension.setDimensionText(shown->contents());
  return dimension.recomputeDimBlock() == Acad::eOk;
}

// Cells that show a block hold its name, which is no text.
bool ShowsBlock(const AcDbEntity& entity) {
  return TDbSheet::cast(&entity) && g_FindParser.GetDestString().Find(L"{BLOCK=") >= 0;
}

}  // namespace

TTextPosition FindInEntity(const AcDbEntity& entity, const CString& find, TTextPosition& start,
                           TTextRange& outline) {
  outline.Free();
  if (const TEntityBase* const own = TEntityBase::Cast(&entity)) {
    TTextPosition hit;
    do hit = own->FindSubText(find, start, &outline);
    while (!!hit && ShowsBlock(entity));
    return hit;
  }
  const auto* const attribute = AttributeText::cast(&entity);
  if (attribute && attribute->Paragraph()) return Find(*attribute->Paragraph(), find, start, outline);
  if (const auto* const text = AcDbText::cast(&entity)) return Find(*text, find, start, outline);
  if (const auto* const paragraph = AcDbMText::cast(&entity)) return Find(*paragraph, find, start, outline);
  const auto* const dimension = AcDbDimension::cast(&entity);
  const auto shown = dimension ? ShownText(*dimension) : nullptr;
  return shown ? Find(*shown, find, start, outline, MeasuredIn(*dimension)) : TTextPosition();
}

// A replacement that was picked from a text of this system has its pairs of codes. A single ^ is a sign that
// others write, as in m^2.
static CString ForHost(const CString& by) {
  const auto tokens = SplitText(by, 0, by.GetLength());
  const bool hasPairs = std::any_of(tokens.begin(), tokens.end(),
                                    [](const TextToken& token) { return token.kind > TextToken::LineBreak; });
  return hasPairs ? WithoutCodes(by) : by;
}

static bool ReplaceInHostEntity(AcDbEntity& entity, const TTextPosition& hit, const CString& by) {
  auto* const attribute = AcDbAttribute::cast(&entity);
  if (attribute && attribute->Paragraph()) {
    const std::unique_ptr<AcDbMText> paragraph(attribute->getMTextAttribute());
    return Replace(*paragraph, hit, by) && attribute->setMTextAttribute(paragraph.get()) == Acad::eOk;
  }
  if (auto* const text = AcDbText::cast(&entity)) {
    const CString old = text->textString();
    const CString changed = old.Left(hit.character) + by + old.Mid(hit.character + hit.length);
    return changed != old && text->setTextString(changed) == Acad::eOk;
  }
  if (auto* const paragraph = AcDbMText::cast(&entity)) return Replace(*paragraph, hit, by);
  auto* const dimension = AcDbDimension::cast(&entity);
  return dimension && Replace(*dimension, hit, by);
}

bool ReplaceInEntity(AcDbEntity& entity, const TTextPosition& hit, const CString& by, TTextPosition& next) {
  if (TEntityBase* const own = TEntityBase::Cast(&entity)) {
    const int text = own->TextOfHit(hit);
    const CString before = own->GetStoredText(text);
    next = own->ReplaceSubText(hit, by, nullptr);
    return own->GetStoredText(text) != before;  // measured values refuse
  }
  const CString plain = ForHost(by);
  const bool isReplaced = ReplaceInHostEntity(entity, hit, plain);
  next = TTextPosition(hit.character + (isReplaced ? plain.GetLength() : hit.length), hit.subText);
  // What measures anew shows another text than was written.
  const auto* const dimension = isReplaced ? AcDbDimension::cast(&entity) : nullptr;
  if (dimension && (plain.Find(L"<>") >= 0 || MeasuredIn(*dimension) == Measured::kAll)) next = {};
  return isReplaced;
}
