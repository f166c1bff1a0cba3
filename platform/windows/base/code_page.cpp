// Code page 936 by two tables, which the system's own converter fills at the first use.
#include "platform/windows/base/code_page.h"

#include <iconv.h>

#include <algorithm>
#include <array>
#include <cstring>
#include <map>
#include <stdexcept>

#include "platform/windows/base/text.h"

namespace {

// A rectangle of codes that the table leaves to the user: its characters follow each other in the private
// area.
struct UserArea {
  int firstLead, lastLead, firstTrail, lastTrail, firstCharacter;
};
// Each area goes on where the one before ends: 6 leads of 94 trails from 0xE000 reach 0xE233, 7 of
// 94 from 0xE234 reach 0xE4C5, and 7 of 96 from 0xE4C6 reach 0xE765, the trail 0x7F being left
// out.
constexpr UserArea userAreas[] = {
    {0xAA, 0xAF, 0xA1, 0xFE, 0xE000}, {0xF8, 0xFE, 0xA1, 0xFE, 0xE234}, {0xA1, 0xA7, 0x40, 0xA0, 0xE4C6}};

struct Tables {
  std::array<char16_t, 0x10000> characterOf{};  // by code; 0: no character
  std::array<uint16_t, 0x10000> codeOf{};       // by character; 0: no code

  // A character with several codes is written as the one set first, while a code is read as the
  // character set last, so the order of the calls matters. Set(0, 0) leaves 0 in both tables,
  // which Encode has to tell from a missing code.
  void Set(int code, int character) {
    characterOf[code] = static_cast<char16_t>(character);
    if (!codeOf[character]) codeOf[character] = static_cast<uint16_t>(code);
  }

  explicit Tables(const char* page) {
    for (int code = 0; code < 0x80; ++code) Set(code, code);
    const iconv_t converter = iconv_open("UTF-16LE", page);
    if (converter == reinterpret_cast<iconv_t>(-1))
      throw std::runtime_error(std::string("iconv knows no code page ") + page);
    for (int lead = 0x81; lead <= 0xFE; ++lead) {
      for (int trail = 0x40; trail <= 0xFE; ++trail) {
        char bytes[] = {static_cast<char>(lead), static_cast<char>(trail)};
        char16_t character = 0;
        char *from = bytes, *to = reinterpret_cast<char*>(&character);
        size_t fromSize = 2, toSize = 2;
        // Clears what a refused pair may have left in the converter, so that the next one starts
        // afresh.
        iconv(converter, nullptr, nullptr, nullptr, nullptr);
        // Takes only pairs that are used up whole and give exactly one UTF-16 unit; the others
        // keep 0.
        if (iconv(converter, &from, &fromSize, &to, &toSize) == 0 && fromSize == 0 && toSize == 0)
          Set(lead << 8 | trail, character);
      }
    }
    iconv_close(converter);
  }

  // Runs after the converter's pairs and so has the last word on how these codes are read. The
  // trail 0x7F is skipped without using up a character.
  void AddUserAreas() {
    Set(0x80, 0x20AC);
    for (const UserArea& area : userAreas) {
      int character = area.firstCharacter;
      for (int lead = area.firstLead; lead <= area.lastLead; ++lead)
        for (int trail = area.firstTrail; trail <= area.lastTrail; ++trail)
          if (trail != 0x7F) Set(lead << 8 | trail, character++);
    }
  }
};

// Built at the first call, with some 24,000 conversions, and kept from then on.
const Tables& TheTables() {
  static const Tables tables = [] {
    Tables made("CP936");
    made.AddUserAreas();
    return made;
  }();
  return tables;
}
const Tables& TraditionalTables() {
  static const Tables tables("CP950");
  return tables;
}

// Any page but UTF-8 counts as 936 here, CP_ACP included.
std::string ToBytes(UINT codePage, const std::wstring& text) {
  return codePage == CP_UTF8 ? ToUtf8(text) : ToCodePage936(text);
}

}  // namespace

static std::string Encode(const Tables& tables, const std::wstring& text) {
  std::string bytes;
  bytes.reserve(text.size() * 2);
  for (const wchar_t character : text) {
    const auto value = static_cast<uint32_t>(character);
    const int code = value < 0x10000 ? tables.codeOf[value] : 0;
    // A code of 0 means that there is none, except for the character 0 itself. Characters above
    // 0xFFFF lie outside the table and become "?" too.
    if (code == 0 && value != 0) {
      bytes += '?';
    } else {
      if (code > 0xFF) bytes += static_cast<char>(code >> 8);
      bytes += static_cast<char>(code);
    }
  }
  return bytes;
}

static size_t Decode(const Tables& tables, const char* bytes, size_t count, wchar_t* characters) {
  wchar_t* next = characters;
  for (size_t i = 0; i < count; ++i) {
    const auto byte = static_cast<unsigned char>(bytes[i]);
    if (!IsLeadByte936(byte)) {
      *next++ = byte == 0xFF ? L'?' : static_cast<wchar_t>(tables.characterOf[byte]);
      continue;
    }
    // A lead byte at the very end gets the trail 0, for which the tables have no character, so it
    // becomes "?".
    const int trail = i + 1 < count ? static_cast<unsigned char>(bytes[i + 1]) : 0;
    const char16_t character = tables.characterOf[byte << 8 | trail];
    *next++ = character ? static_cast<wchar_t>(character) : L'?';
    // So 0x81 0x0A gives "?" and the line break, while 0x81 0xFF gives a single "?".
    if (trail >= 0x40) ++i;  // a damaged pair counts as one character; a control or digit after it stays
  }
  return next - characters;
}

static std::wstring Decode(const Tables& tables, const std::string& text) {
  // A character takes at least one byte, so the byte count is room enough.
  std::wstring characters(text.size(), 0);
  characters.resize(Decode(tables, text.data(), text.size(), characters.data()));
  return characters;
}

std::wstring FromCodePage(int page, const std::string& text) {
  if (page == 936) return FromCodePage936(text);
  if (page == 950) return FromCodePage950(text);
  static auto& converters = *new std::map<int, iconv_t>;  // as long as the program
  const auto [known, isNew] = converters.try_emplace(page);
  // A failed opening is kept too and not tried again for this page.
  if (isNew) known->second = iconv_open("UTF-32LE", ("CP" + std::to_string(page)).c_str());
  const bool exists = known->second != reinterpret_cast<iconv_t>(-1);
  std::wstring characters;
  std::string bytes = text;
  // The target holds one UTF-32 character, so each round converts one and moves behind it. If none
  // comes out, the byte itself is taken: 0xE9 becomes U+00E9 when the page is unknown.
  for (char *from = bytes.data(), *const end = from + bytes.size(); from < end;) {
    char32_t character = 0;
    char* to = reinterpret_cast<char*>(&character);
    size_t fromSize = end - from, toSize = sizeof character;
    if (exists) iconv(known->second, &from, &fromSize, &to, &toSize);
    characters += static_cast<wchar_t>(toSize == 0 ? character : static_cast<unsigned char>(*from++));
  }
  return characters;
}

std::string ToCodePage936(const std::wstring& text) {
  return Encode(TheTables(), text);
}
std::wstring FromCodePage936(const std::string& text) {
  return Decode(TheTables(), text);
}
bool FitsCodePage936(const std::wstring& text) {
  // A missing character comes back as "?" and differs; a "?" in the text comes back as itself and
  // fits.
  return FromCodePage936(ToCodePage936(text)) == text;
}
size_t FromCodePage936(const char* bytes, size_t count, wchar_t* characters) {
  return Decode(TheTables(), bytes, count, characters);
}
std::string ToCodePage950(const std::wstring& text) {
  return Encode(TraditionalTables(), text);
}
std::wstring FromCodePage950(const std::string& text) {
  return Decode(TraditionalTables(), text);
}

int MultiByteToWideChar(UINT codePage, DWORD, const char* text, int length, wchar_t* target, int targetSize) {
  if (!text || length == 0) return 0;
  // With a length of -1 the terminator is converted and counted as well: "ab" gives 3.
  const std::string bytes(text, length < 0 ? std::strlen(text) + 1 : static_cast<size_t>(length));
  const std::wstring wide = codePage == CP_UTF8 ? FromUtf8(bytes) : FromCodePage936(bytes);
  const int size = static_cast<int>(wide.size());
  // Comes before the test of the target, which may be null when only the size is asked for.
  if (targetSize == 0) return size;
  if (!target || targetSize < size) return 0;
  std::copy(wide.begin(), wide.end(), target);
  return size;
}

int WideCharToMultiByte(UINT codePage, DWORD, const wchar_t* text, int length, char* target, int targetSize,
                        const char* unknown, BOOL* usedUnknown) {
  if (!text || length == 0) return 0;
  const std::wstring wide(text, length < 0 ? std::wcslen(text) + 1 : static_cast<size_t>(length));
  std::string bytes;
  BOOL anyUnknown = FALSE;
  // Goes character by character to see which one is lost, namely one that turns into "?" without
  // having been it. The replacement in unknown may be longer than one byte, or empty.
  for (const wchar_t character : wide) {
    const std::string one = ToBytes(codePage, std::wstring(1, character));
    const bool lost = one == "?" && character != L'?';
    anyUnknown |= lost;
    bytes += lost && unknown ? unknown : one;
  }
  if (usedUnknown) *usedUnknown = anyUnknown;
  const int size = static_cast<int>(bytes.size());
  if (targetSize == 0) return size;
  if (!target || targetSize < size) return 0;
  std::copy(bytes.begin(), bytes.end(), target);
  return size;
}
