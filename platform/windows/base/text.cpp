// Operations of CString, and UTF-8.
#include "platform/windows/base/text.h"

#include <QChar>
#include <algorithm>
#include <ostream>

#include "platform/windows/base/code_page.h"
#include "platform/windows/base/sorting.h"

namespace {

// The standard string functions must not be given null, so the methods below pass their arguments
// through here.
const wchar_t* OrEmpty(const wchar_t* text) {
  return text ? text : L"";
}
// Unicode decides, so the wide Chinese blank U+3000 counts too.
bool IsBlank(wchar_t character) {
  return QChar::isSpace(static_cast<char32_t>(character));
}
wchar_t Lower(wchar_t character) {
  return static_cast<wchar_t>(QChar::toLower(static_cast<char32_t>(character)));
}

}  // namespace

CString::CString(const char* text) : text_(text ? FromCodePage936(text) : L"") {}

// A start equal to the length is allowed and finds only an empty part. The "not found" value of
// std::wstring turns into -1 when cast to int; the other searches rely on this too.
int CString::Find(const wchar_t* part, int start) const {
  if (!part || start < 0 || start > GetLength()) return -1;
  return static_cast<int>(text_.find(part, start));
}

int CString::Find(wchar_t character, int start) const {
  if (start < 0 || start > GetLength()) return -1;
  return static_cast<int>(text_.find(character, start));
}

int CString::ReverseFind(wchar_t character) const {
  return static_cast<int>(text_.rfind(character));
}

int CString::FindOneOf(const wchar_t* characters) const {
  return static_cast<int>(text_.find_first_of(OrEmpty(characters)));
}

CString CString::Left(int count) const {
  return text_.substr(0, std::max(count, 0));
}

// A count beyond the length gives the whole text, a negative one an empty text.
CString CString::Right(int count) const {
  return text_.substr(text_.size() - std::clamp(count, 0, GetLength()));
}

// A negative first is moved to 0 without shortening count: Mid(-2, 3) gives the first three
// characters.
CString CString::Mid(int first, int count) const {
  first = std::max(first, 0);
  if (first >= GetLength()) return CString();
  return text_.substr(first, count < 0 ? std::wstring::npos : count);
}

// When every character belongs to the set, the search finds no end and substr takes the whole
// text.
CString CString::SpanIncluding(const wchar_t* characters) const {
  return text_.substr(0, text_.find_first_not_of(OrEmpty(characters)));
}

CString CString::SpanExcluding(const wchar_t* characters) const {
  return text_.substr(0, text_.find_first_of(OrEmpty(characters)));
}

// Start with position 0 and pass it back unchanged. "a,b,,c" gives a, b and c with positions 2, 4
// and 7, and the next call sets -1. Empty parts are skipped. The last part does not yet set -1, so
// test position after each call, before using the part.
CString CString::Tokenize(const wchar_t* separators, int& position) const {
  const size_t first =
      position < 0 ? std::wstring::npos : text_.find_first_not_of(OrEmpty(separators), position);
  if (first == std::wstring::npos) {
    position = -1;
    return CString();
  }
  const size_t end = std::min(text_.find_first_of(OrEmpty(separators), first), text_.size());
  position = static_cast<int>(end) + 1;
  return text_.substr(first, end - first);
}

// Only the old text is searched, so a replacement that contains the sought part is not replaced
// again. Matches do not overlap: "aa" is found once in "aaa".
int CString::Replace(const wchar_t* from, const wchar_t* to) {
  const std::wstring old = OrEmpty(from), fresh = OrEmpty(to);
  if (old.empty()) return 0;
  int count = 0;
  std::wstring result;
  size_t start = 0;
  for (size_t found; (found = text_.find(old, start)) != std::wstring::npos; start = found + old.size()) {
    result.append(text_, start, found - start).append(fresh);
    ++count;
  }
  // Adds what follows the last match; without a match the text stays untouched.
  if (count) text_ = result.append(text_, start);
  return count;
}

int CString::Replace(wchar_t from, wchar_t to) {
  const auto count = std::count(text_.begin(), text_.end(), from);
  std::replace(text_.begin(), text_.end(), from, to);
  return static_cast<int>(count);
}

int CString::Remove(wchar_t character) {
  return static_cast<int>(std::erase(text_, character));
}

// An index outside the text changes nothing, and a count beyond the end stops there. The result is
// the new length, not the number deleted.
int CString::Delete(int index, int count) {
  if (index >= 0 && index < GetLength() && count > 0) text_.erase(index, count);
  return GetLength();
}

// An index outside the text is moved to the nearer end, so a large one appends.
int CString::Insert(int index, const wchar_t* text) {
  text_.insert(std::clamp(index, 0, GetLength()), OrEmpty(text));
  return GetLength();
}

CString& CString::Trim() {
  return TrimRight().TrimLeft();
}
CString& CString::Trim(const wchar_t* characters) {
  return TrimRight(characters).TrimLeft(characters);
}

CString& CString::TrimLeft() {
  text_.erase(text_.begin(), std::find_if_not(text_.begin(), text_.end(), IsBlank));
  return *this;
}

CString& CString::TrimLeft(const wchar_t* characters) {
  // If only such characters are there, the search finds nothing and erase removes everything. An
  // empty set removes nothing.
  text_.erase(0, text_.find_first_not_of(OrEmpty(characters)));
  return *this;
}

CString& CString::TrimRight() {
  // base() points just behind the last character that is not blank, or to the beginning when all
  // are blank.
  text_.erase(std::find_if_not(text_.rbegin(), text_.rend(), IsBlank).base(), text_.end());
  return *this;
}

CString& CString::TrimRight(const wchar_t* characters) {
  // "Not found" plus 1 wraps to 0, so a text made only of these characters is erased whole.
  text_.erase(text_.find_last_not_of(OrEmpty(characters)) + 1);
  return *this;
}

CString& CString::MakeUpper() {
  for (wchar_t& character : text_)
    character = static_cast<wchar_t>(QChar::toUpper(static_cast<char32_t>(character)));
  return *this;
}

CString& CString::MakeLower() {
  std::transform(text_.begin(), text_.end(), text_.begin(), Lower);
  return *this;
}

int CString::Compare(const wchar_t* other) const {
  return text_.compare(OrEmpty(other));
}

// Compares lowered copies by character value; both texts stay as they are. For the order of lists
// use CollateNoCase.
int CString::CompareNoCase(const wchar_t* other) const {
  return CString(*this).MakeLower().text_.compare(CString(other).MakeLower().text_);
}

int CString::CollateNoCase(const wchar_t* other) const {
  // Without the colons the name would mean this method. The text is passed as a pointer, so
  // comparing ends at the first terminator.
  return ::CollateNoCase(*this, other);
}

// The text only grows here, filled with zeros. After writing, call ReleaseBuffer to set the length
// again: GetBuffer(100), five characters and a terminator, then ReleaseBuffer() gives length 5.
// The pointer is good until the text changes its storage.
wchar_t* CString::GetBuffer(int length) {
  if (length > GetLength()) text_.resize(length);
  return text_.data();
}

void CString::ReleaseBuffer(int length) {
  text_.resize(length < 0 ? std::wcslen(text_.c_str()) : static_cast<size_t>(length));
}

void PrintTo(const CString& text, std::ostream* stream) {
  *stream << '"' << ToUtf8(text.Std()) << '"';
}

std::string ToUtf8(const std::wstring& text) {
  std::string bytes;
  bytes.reserve(text.size() * 3);
  for (const wchar_t character : text) {
    auto value = static_cast<uint32_t>(character);
    // Surrogates and values beyond Unicode have no UTF-8 form and become U+FFFD.
    if (value > 0x10FFFF || (value >= 0xD800 && value < 0xE000)) value = 0xFFFD;
    if (value < 0x80) {
      bytes += static_cast<char>(value);
      continue;
    }
    const int following = value < 0x800 ? 1 : value < 0x10000 ? 2 : 3;
    // The lead byte has one high bit set for each byte of the sequence, then the top bits of the
    // value. U+5C42 has two following bytes: 0xE0 | 5 gives E5, then six bits each give B1 and 82.
    bytes += static_cast<char>((0xFF00 >> (following + 1) & 0xFF) | value >> 6 * following);
    for (int i = following - 1; i >= 0; --i) bytes += static_cast<char>(0x80 | (value >> 6 * i & 0x3F));
  }
  return bytes;
}

std::wstring FromUtf8(const std::string& text) {
  std::wstring characters;
  characters.reserve(text.size());
  for (size_t i = 0; i < text.size();) {
    const auto lead = static_cast<unsigned char>(text[i++]);
    if (lead < 0x80) {
      characters += static_cast<wchar_t>(lead);
      continue;
    }
    // Bytes from 0x80 to 0xC1 cannot begin a character: they get no following bytes and end as one
    // U+FFFD each.
    const int following = lead >= 0xF0 ? 3 : lead >= 0xE0 ? 2 : lead >= 0xC2 ? 1 : 0;
    uint32_t value = following ? lead & (0x3F >> following) : 0;
    int found = 0;
    // A byte that does not continue the sequence is left for the next round, so damage does not
    // swallow the character after it.
    for (; found < following && i < text.size() && (text[i] & 0xC0) == 0x80; ++found)
      value = value << 6 | (text[i++] & 0x3F);
    // The smallest value for each number of following bytes. A longer form than needed is refused:
    // E0 80 AF would give 0x2F, below 0x800.
    constexpr uint32_t least[] = {0, 0x80, 0x800, 0x10000};
    const bool good = following && found == following && value >= least[following] && value <= 0x10FFFF &&
                      (value < 0xD800 || value >= 0xE000);
    characters += good ? static_cast<wchar_t>(value) : L'\xFFFD';
  }
  return characters;
}
