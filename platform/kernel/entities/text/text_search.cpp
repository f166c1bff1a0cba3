// Matching find texts, and the walk through the texts of an entity.
#include "platform/kernel/entities/text/text_search.h"

#include <algorithm>
#include <cwctype>

#include "platform/host/text/glyphs.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/text/text_codes.h"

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
  if (!(options & XFindParser::kMatchWidth)) {
    if (c >= 0xFF01 && c <= 0xFF5E) c -= 0xFEE0;
    if (c == 0x3000) c = L' ';
  }
  return options & XFindParser::kMatchCase ? c : static_cast<wchar_t>(std::towupper(c));
}

CString Folded(const CString& text, unsigned options) {
  std::wstring folded = text.Std();
  for (wchar_t& c : folded) c = Folded(c, options);
  return folded;
}

bool IsWordCharacter(wchar_t c) {
  c = Folded(c, 0);
  return c < 0x2E80 && std::iswalnum(c);
}

// Length of the number (digits with at most one point) that begins at a place.
int NumberLength(const CString& text, int place) {
  int end = place;
  while (std::iswdigit(text[end])) end++;
  if (end > place && text[end] == L'.' && std::iswdigit(text[end + 1]))
    for (end++; std::iswdigit(text[end]);) end++;
  return end - place;
}

}  // namespace

std::vector<int> CodesOf(const CString& text) {
  std::vector<int> places = CodePlaces(text);
  for (size_t i = 0; i < places.size(); i++) {
    char32_t sign;
    int length;
    if (places[i] >= 0 || !FindCode(text.Std(), i, sign, length)) continue;
    std::fill_n(places.begin() + i, length, static_cast<int>(i));
    i += length - 1;
  }
  return places;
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

void XFindParser::DivideString(const wchar_t* text, CString& lead, CString& number) const {
  const CString whole(text);
  int start = 0;
  while (start < whole.GetLength() && start + NumberLength(whole, start) < whole.GetLength())
    start += std::max(NumberLength(whole, start), 1);
  lead = whole.Left(start);
  number = whole.Mid(start);
}

bool XFindParser::Find(const CString& text, const CString& find, int from, int& first, int& length) {
  from = std::max(from, 0);
  const int end = text.GetLength();
  const auto found = [&](int place, int count) {
    first = place;
    length = count;
    result_ = text.Mid(place, count);
    whole_ = text;
    return true;
  };
  if (find.IsEmpty()) return from == 0 && end > 0 && found(0, end);

  const std::vector<int> codes = CodesOf(text);
  const bool mayHoldCodes = HasCode(find);
  const auto fits = [&](int a, int b) {
    const auto cuts = [&](int i) { return i > 0 && i < end && codes[i] >= 0 && codes[i] == codes[i - 1]; };
    if (cuts(a) || cuts(b)) return false;
    if (!mayHoldCodes &&
        std::any_of(codes.begin() + a, codes.begin() + b, [](int code) { return code >= 0; }))
      return false;
    if (!(options_ & kWholeWord)) return true;
    return !(a > 0 && codes[a - 1] < 0 && IsWordCharacter(text[a - 1])) &&
           !(b < end && codes[b] < 0 && IsWordCharacter(text[b]));
  };

  const CString where = Folded(text, options_), what = Folded(find, options_);
  if (options_ & kIncrement) {
    CString lead, number;
    DivideString(what, lead, number);
    const double least = std::wcstod(number, nullptr);
    for (int i = from; i + lead.GetLength() < end; i++) {
      const int start = i + lead.GetLength(), digits = NumberLength(where, start);
      if (where.Mid(i, lead.GetLength()) != lead || digits == 0) continue;
      if (lead.IsEmpty() && i > 0 && std::iswdigit(where[i - 1])) continue;
      if (std::wcstod(where.Mid(start, digits), nullptr) >= least && fits(i, start + digits))
        return found(i, lead.GetLength() + digits);
    }
    return false;
  }
  if (options_ & kWildcards) {
    // What a text must not hold can only be told of all of it.
    if (what[0] == L'~') return from == 0 && acutWcMatch(where, what) == RTNORM && found(0, end);
    for (int a = from; a < end; a++)
      for (int b = a + 1; b <= end; b++)
        if (acutWcMatch(where.Mid(a, b - a), what) == RTNORM && fits(a, b)) return found(a, b - a);
    return false;
  }
  for (int at = where.Find(what, from); at >= 0; at = where.Find(what, at + 1))
    if (fits(at, at + what.GetLength())) return found(at, what.GetLength());
  return false;
}

TTextPosition TEntityBase::FindSubText(const wchar_t* find, TTextPosition& start, TTextRange* range) const {
  for (int i = std::max(start.subText, 0); i < GetSubTextNum(); i++, start = TTextPosition(-1, i)) {
    const std::unique_ptr<TSubText> drawn(IsRepeated(i) ? nullptr : GetSubText(i));
    TTextPosition hit(-1, i);
    if (!drawn || !g_FindParser.Find(GetStoredText(i), find, start.character, hit.character, hit.length))
      continue;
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
  const CString old = GetStoredText(hit.subText), added(text);
  if (!hit || hit.character + hit.length > old.GetLength()) return {};
  const int count = GetSubTextNum();
  SetSubText(hit.subText, old.Left(hit.character) + added + old.Mid(hit.character + hit.length));
  if (range) {
    range->Free();
    AddGlyphAreas(hit.subText, hit.character, added.GetLength(), *range);
  }
  // Behind the new text, wherever it ends: with line breaks it falls into several sub-texts.
  const int rest = old.GetLength() - hit.character - hit.length;
  const int last = hit.subText + std::max(GetSubTextNum() - count, 0);
  const TTextPosition next(std::max(GetStoredText(last).GetLength() - rest, 0), last);
  if (rest > 0) return next;
  for (int i = last + 1; i < GetSubTextNum(); i++)
    if (!IsRepeated(i) && !GetStoredText(i).IsEmpty()) return next;
  return {};
}

// Without knowledge of the glyphs: the box of the whole sub-text.
void TEntityBase::AddGlyphAreas(int index, int, int, TTextRange& range) const {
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
  range.Append(area.release());
}
