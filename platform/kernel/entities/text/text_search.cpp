// Matching find texts, and the walk through the texts of an entity.
#include "platform/kernel/entities/text/text_search.h"

#include <algorithm>
#include <cwctype>

#include "platform/host/drawing/ads.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/entities/texts.h"
#include "platform/host/finding/wildcards.h"
#include "platform/host/text/glyphs.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/adding.h"

// Finds texts by plain, wildcard or counting search and walks through the sub-texts of an entity
// to find, mark and replace hits. Along with a stored text goes a list of marks, one for each
// character: the place of the code it belongs to, -1 for an ordinary character, or lower values
// around measured numbers. Find uses the marks to keep hits from cutting codes and numbers apart.
// FindSubText moves its start behind a hit, so repeated calls run through the entity, and
// ReplaceSubText returns the place from which to go on.
XFindParser g_FindParser;

namespace {

bool HasCode(const CString& find) {
  char32_t sign;
  int length;
  for (int i = 0; i < find.GetLength(); i++) {
    if (FindCode(find.Std(), i, sign, length)) return true;
    if (find[i] == L'^' && find[i + 1] && std::wcschr(L"123456USLXC", find[i + 1])) return true;
  }
  return false;
}

wchar_t Folded(wchar_t c, unsigned options) {
  if (!(options & XFindParser::kMatchWidth)) c = HalfWidth(c);
  return options & XFindParser::kMatchCase ? c : static_cast<wchar_t>(std::towupper(c));
}

// Works character by character and keeps the length, so places found in a folded text are valid in
// the stored one.
CString Folded(const CString& text, unsigned options) {
  std::wstring folded = text.Std();
  for (wchar_t& c : folded) c = Folded(c, options);
  return folded;
}

// Full-width letters are folded first and count. Chinese characters do not, so a Latin word
// directly beside them is still whole.
bool IsWordCharacter(wchar_t c) {
  c = Folded(c, 0);
  return c < 0x2E80 && std::iswalnum(c);
}

// Length of the number (digits with at most one point) that begins at a place.
int NumberLength(const CString& text, int place) {
  int end = place;
  while (std::iswdigit(text[end])) end++;
  // A point belongs to the number only with a digit behind it: 3.25 has length 4, "3." has length
  // 1, and 1.2.3 ends after 1.2.
  if (end > place && text[end] == L'.' && std::iswdigit(text[end + 1]))
    for (end++; std::iswdigit(text[end]);) end++;
  return end - place;
}

}  // namespace

static std::vector<int> WithSignCodes(const CString& text, std::vector<int> places) {
  for (size_t i = 0; i < places.size(); i++) {
    char32_t sign;
    int length;
    if (places[i] >= 0 || !FindCode(text.Std(), i, sign, length)) continue;
    // With a code %%c at its start, %%c20 gives 0, 0, 0, -1, -1. Equal neighbours thus mean one
    // code, which Find tests for. Places already taken by ^ codes are left alone.
    std::fill_n(places.begin() + i, length, static_cast<int>(i));
    i += length - 1;
  }
  return places;
}
std::vector<int> CodesOf(const CString& text) {
  return WithSignCodes(text, CodePlaces(text));
}
std::vector<int> HostCodesOf(const CString& text) {
  return WithSignCodes(text, std::vector<int>(text.GetLength(), -1));
}

// Marks: signs beside the numbers of a measured text, the raised digit of square and cubic metres, which
// belongs to their sign, and the first sign of a measured number.
static constexpr int kBesideMeasured = -2, kExponent = -3, kFirstMeasured = -4;

// 1:100 is one number.
static int MeasuredLength(const CString& text, int place) {
  int end = place + (text[place] == L'-');
  if (!std::iswdigit(text[end])) return 0;
  while (text[end] && std::wcschr(L".:0123456789", text[end])) end++;
  return end - place;
}

static bool IsSize(const CString& text, int first, int last) {
  if (text.Mid(first, last - first).Find(L'.') >= 0) return true;
  if (first > 0 && std::wcschr(L"*×Φ", text[first - 1])) return true;
  int end = last;
  while (std::iswalpha(text[end]) && text[end] < 0x80) end++;
  const CString unit = text.Mid(last, end - last);
  // wcschr also finds the terminator, hence the test for 0: a number at the end of the text is not
  // taken for one with × behind it. In 900×2100 the first number is a size by what follows it, the
  // second by what precedes it.
  return std::wcschr(L"*×㎡", text[last]) ? text[last] != 0
                                          : unit == L"mm" || unit == L"m" || unit == L"M" || unit == L"km";
}

static void MarkExponents(const CString& text, std::vector<int>& codes) {
  // The mark at at + 1 shows whether ^U is a code with a partner or just two characters. In
  // 5m^U2^U the digit at place 4 becomes the exponent.
  for (int at = text.Find(L"m^U"); at >= 0; at = text.Find(L"m^U", at + 1))
    if (codes[at + 1] >= 0 && std::iswdigit(text[at + 3]) && text.Mid(at + 4, 2) == L"^U")
      codes[at + 3] = kExponent;
}

std::vector<int> WithMeasured(const CString& text, std::vector<int> codes, Measured what) {
  if (what == Measured::kNone) return codes;
  MarkExponents(text, codes);
  for (int i = 0, length; i < text.GetLength(); i += length) {
    // With kAll, 3×5 becomes -4, -2, -6. The place goes into the mark, so two numbers have
    // different marks and Find can tell where one ends.
    length = codes[i] == -1 ? MeasuredLength(text, i) : 0;
    if (length > 0 && (what != Measured::kSizes || IsSize(text, i, i + length)))
      std::fill_n(codes.begin() + i, length, kFirstMeasured - i);
    else if (what == Measured::kAll && codes[i] == -1)
      codes[i] = kBesideMeasured;
    // A number that is no size is still stepped over as a whole, so its tail is not tested as a
    // number of its own.
    length = std::max(length, 1);
  }
  return codes;
}

int TTextRange::GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const {
  AcDbExtents extents;
  for (const ZYGePoly2D& area : *this)
    for (const TADSGePoint3d& corner : area) extents.addPoint(corner);
  if (extents.IsEmpty()) return 0;
  low = extents.minPoint();
  high = extents.maxPoint();
  return 1;
}

void AddGlyphArea(const AcDbText& text, int first, int length, TTextRange& range) {
  const TextLook look = LookOfStyle(text.textStyle(), text.height(), text.widthFactor(), text.oblique());
  double from = 1e300, to = -1e300;
  for (const TextSign& sign : PlaceSigns(text.textString(), look)) {
    // A sign counts as soon as one of its characters lies in the piece, so a hit on part of a code
    // covers the whole sign.
    if (sign.first + sign.length <= first || sign.first >= first + length) continue;
    from = std::min(from, sign.x);
    to = std::max(to, sign.x + sign.width);
  }
  if (from > to) return;
  const AcGeVector3d reading = Towards(text.rotation());
  const AcGeVector3d along = text.isMirroredInX() ? -reading : reading;
  const AcGeVector3d up = reading.perpVector() * (text.isMirroredInY() ? -text.height() : text.height());
  auto area = std::make_unique<ZYGePoly2D>(1);
  for (const auto& [x, high] : {std::pair(from, 0), {to, 0}, {to, 1}, {from, 1}})
    area->AppendNode(text.position() + along * x + up * high);
  range.Append(area.release());
}

void XFindParser::DivideString(const wchar_t* text, CString& lead, CString& number) const {
  const CString whole(text);
  int start = 0;
  // Steps over whole numbers or single characters until a number reaches the end: A1.5-08 gives
  // A1.5- and 08. A text without a number at its end goes to lead and leaves number empty.
  while (start < whole.GetLength() && start + NumberLength(whole, start) < whole.GetLength())
    start += std::max(NumberLength(whole, start), 1);
  lead = whole.Left(start);
  number = whole.Mid(start);
}

bool XFindParser::Find(const CString& text, const CString& find, int from, int& first, int& length,
                       const CodeReader& readCodes) {
  from = std::max(from, 0);
  const int end = text.GetLength();
  const auto found = [&](int place, int count) {
    first = place;
    length = count;
    result_ = text.Mid(place, count);
    whole_ = text;
    return true;
  };
  // An empty find text hits the whole text once: a further search begins behind that hit and
  // fails.
  if (find.IsEmpty()) return from == 0 && end > 0 && found(0, end);

  const CString where = Folded(text, options_), what = Folded(find, options_);
  const bool isPlain = !(options_ & (kIncrement | kWildcards));
  int at = isPlain ? where.Find(what, from) : from;
  if (at < 0) return false;  // most texts
  std::vector<int> codes = readCodes ? readCodes() : CodesOf(text);
  if (options_ & kIncrement) MarkExponents(text, codes);
  const bool mayHoldCodes = HasCode(find), wholeWord = (options_ & kWholeWord) != 0;
  const auto cuts = [&](int i) {
    // Two neighbours with the same mark belong to one code or one measured number, so a hit may
    // not begin or end between them: 20 is not found within a measured 1200.
    return i > 0 && i < end && codes[i] == codes[i - 1] && codes[i] != -1 && codes[i] != kBesideMeasured;
  };
  // Characters of codes are no word characters: in %%c20 the c does not keep 20 from being a whole
  // word.
  const auto isInWord = [&](int i) { return wholeWord && codes[i] < 0 && IsWordCharacter(text[i]); };
  const auto mayBegin = [&](int i) { return !cuts(i) && !(i > 0 && isInWord(i - 1)); };
  const auto mayEnd = [&](int i) { return !cuts(i) && !(i < end && isInWord(i)); };
  const auto mayHold = [&](int i) { return mayHoldCodes || (codes[i] < 0 && codes[i] != kExponent); };
  const auto holdsMeasured = [&](int a, int b) {
    return std::any_of(&codes[a], &codes[b], [](int code) { return code <= kFirstMeasured; });
  };
  // In a text marked with kAll, a hit that touches signs beside a number must also hold a number,
  // so a unit alone is not found.
  const auto holdsEnough = [&](int a, int b) {
    return std::find(&codes[a], &codes[b], kBesideMeasured) == &codes[b] || holdsMeasured(a, b);
  };
  const auto fits = [&](int a, int b) {
    for (int i = a; i < b; i++)
      if (!mayHold(i)) return false;
    return mayBegin(a) && mayEnd(b) && holdsEnough(a, b);
  };

  if (options_ & kIncrement) {
    CString lead, number;
    DivideString(what, lead, number);
    // The number in the find text is a lower limit: K3 finds K3 and K12 but not K2.
    const double least = std::wcstod(number, nullptr);
    for (; (at = where.Find(lead, at)) >= 0 && at < end; at++) {
      const int start = at + lead.GetLength(), digits = NumberLength(where, start);
      if (digits == 0) continue;
      if (std::wcstod(where.Mid(start, digits), nullptr) >= least && fits(at, start + digits) &&
          !holdsMeasured(at, start + digits))
        return found(at, lead.GetLength() + digits);
      // Without this, 234 would be tried again as 34 and 4.
      if (lead.IsEmpty()) at += digits - 1;  // no number begins within another
    }
    return false;
  }
  if (options_ & kWildcards) {
    const auto part = FindWildcards(where.Std(), what.Std(), from, {mayBegin, mayEnd, mayHold});
    if (!part) return false;
    const int start = static_cast<int>(part->first), shortest = static_cast<int>(part->last) - start;
    int rest = 0;
    while (start + rest < end && mayHold(start + rest)) rest++;
    // If the pattern also fits everything up to the next character that a hit may not hold, the
    // hit is extended that far.
    const bool fitsRest = rest > shortest && acutWcMatch(where.Mid(start, rest), what) == RTNORM;
    const int count = fitsRest ? rest : shortest;
    return holdsEnough(start, start + count) && found(start, count);
  }
  for (; at >= 0; at = where.Find(what, at + 1))
    if (fits(at, at + what.GetLength())) return found(at, what.GetLength());
  return false;
}

std::vector<int> TEntityBase::GetTextCodes(int index) const {
  return CodesOf(GetStoredText(index));
}

TTextPosition TEntityBase::FindSubText(const wchar_t* find, TTextPosition& start, TTextRange* range) const {
  // Only the first sub-text is searched from the given character. Moving on resets it to -1, which
  // Find raises to 0.
  for (int i = std::max(start.subText, 0); i < GetSubTextNum(); i++, start = TTextPosition(-1, i)) {
    TTextPosition hit(-1, i);
    const CString stored = GetStoredText(i);
    const auto readCodes = [&] {
      return WithMeasured(stored, GetTextCodes(i), IsMeasured(i) ? Measured::kAll : Measured::kNone);
    };
    if (IsRepeated(i) ||
        !g_FindParser.Find(stored, find, start.character, hit.character, hit.length, readCodes))
      continue;
    if (!std::unique_ptr<TSubText>(GetSubText(i))) continue;  // it is not drawn
    start = TTextPosition(hit.character + hit.length, i);
    if (range) {
      range->Free();
      AddGlyphAreas(i, hit.character, hit.length, *range);
    }
    return hit;
  }
  return {};
}

TTextPosition TEntityBase::ReplaceSubText(const TTextPosition& hit, const wchar_t* text, TTextRange* range) {
  const int index = TextOfHit(hit), count = GetSubTextNum();
  const CString old = GetStoredText(index), added(text);
  if (!hit || hit.character + hit.length > old.GetLength()) return {};
  SetSubText(index, old.Left(hit.character) + added + old.Mid(hit.character + hit.length));
  if (range) {
    range->Free();
    AddGlyphAreas(index, hit.character, added.GetLength(), *range);
  }
  // Behind the new text, wherever it ends: with line breaks it falls into several sub-texts.
  const int rest = old.GetLength() - hit.character - hit.length;
  // If 12 in A12B is replaced by two lines, the sub-texts may become A7 and 8B: one more than
  // before, and next is 2 - 1 = 1, just before the B.
  const int more = std::max(GetSubTextNum() - count, 0), last = index + more;
  const TTextPosition next(std::max(GetStoredText(last).GetLength() - rest, 0), hit.subText + more);
  if (rest > 0) return next;
  // With nothing left behind the hit, a later sub-text must still have something to search;
  // otherwise the empty position ends the walk.
  for (int i = last + 1; i < GetSubTextNum(); i++)
    if (!IsRepeated(i) && !GetStoredText(i).IsEmpty()) return next;
  return {};
}

// The piece that draws the text has the glyphs; where there is none, the box of the whole counts.
void TEntityBase::AddGlyphAreas(int index, int first, int length, TTextRange& range) const {
  const std::unique_ptr<TSubText> text(GetSubText(index));
  if (!text) return;
  TADSGePoint3d low, high;
  text->GetExtent2d(low, high);
  auto area = std::make_unique<ZYGePoly2D>(1);
  for (const auto& corner : {low, TADSGePoint3d(high.x, low.y), high, TADSGePoint3d(low.x, high.y)}) {
    AcGePoint3d turned = corner;
    turned.rotateBy(GetSubTextRotation(index), AcGeVector3d::kZAxis, (low + high) / 2);
    area->AppendNode(turned);
  }
  // This turned corner serves to choose below: if several pieces have the same string, the one
  // nearest to it is taken.
  const AcGePoint3d corner = (*area)[0];
  const auto pieces = ExplodedPieces(*AsEntity());
  const AcDbText* drawn = nullptr;
  for (const auto& piece : pieces) {
    const auto* const same = AcDbText::cast(piece.get());
    if (!same || GetStoredText(index) != same->textString()) continue;
    if (!drawn || same->position().distanceTo(corner) < drawn->position().distanceTo(corner)) drawn = same;
  }
  if (drawn)
    AddGlyphArea(*drawn, first, length, range);
  else
    range.Append(area.release());
}
