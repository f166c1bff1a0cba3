// Code page 936, the 8-bit texts of the system: its table, the euro sign at 0x80 and the user areas.
#pragma once

#include <string>

#include "platform/windows/base/types.h"

std::string ToCodePage936(const std::wstring& text);    // a character that it lacks becomes "?"
std::wstring FromCodePage936(const std::string& text);  // a byte that starts no character becomes "?"
bool FitsCodePage936(const std::wstring& text);         // the page has all its characters

// The same for page 950, in which drawings with traditional characters are written.
std::string ToCodePage950(const std::wstring& text);
std::wstring FromCodePage950(const std::string& text);

// From any page that the system knows, by its number; a byte that starts no character stays what it is.
std::wstring FromCodePage(int page, const std::string& text);

// Page 936 into a buffer with room for as many characters as there are bytes. Returns how many it became.
size_t FromCodePage936(const char* bytes, size_t count, wchar_t* characters);

// True for the first byte of a two-byte character.
inline bool IsLeadByte936(unsigned char byte) {
  return byte >= 0x81 && byte <= 0xFE;
}

enum CodePage : UINT { CP_ACP = 0, CP_OEMCP = 1, CP_THREAD_ACP = 3, CP_936 = 936, CP_UTF8 = 65001 };

// The pair of conversions into buffers. A length of -1 takes the text up to and with its terminator; a target
// size of 0 asks for the size that is needed. Both return the number of units written, 0 when the target is
// too small.
int MultiByteToWideChar(UINT codePage, DWORD flags, const char* text, int length, wchar_t* target,
                        int targetSize);
int WideCharToMultiByte(UINT codePage, DWORD flags, const wchar_t* text, int length, char* target,
                        int targetSize, const char* unknown = nullptr, BOOL* usedUnknown = nullptr);
