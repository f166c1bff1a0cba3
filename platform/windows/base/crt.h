// The C run-time calls of the system that this machine's library lacks or answers otherwise.
#pragma once

#include <algorithm>
#include <clocale>
#include <cstdint>
#include <ctime>
#include <cwchar>

#include "platform/windows/base/text.h"

// Leading blanks are skipped, then the longest number counts; a text without one gives 0.
int _wtoi(const wchar_t* text);  // beyond the range of int: the nearest int
double _wtof(const wchar_t* text);

int _wcsicmp(const wchar_t* a, const wchar_t* b);
int _wcsnicmp(const wchar_t* a, const wchar_t* b, size_t count);
wchar_t* _wcsupr(wchar_t* text);

// Formats as FormatText does; a longer text is cut to the buffer. Returns the length written.
template <class... Values>
int swprintf_s(wchar_t* buffer, size_t size, const wchar_t* format, const Values&... values) {
  if (!buffer || size == 0) return -1;
  const std::wstring text = FormatText(format, {FormatValue(values)...}).substr(0, size - 1);
  *std::copy(text.begin(), text.end(), buffer) = 0;
  return static_cast<int>(text.size());
}
template <size_t size, class... Values>
int swprintf_s(wchar_t (&buffer)[size], const wchar_t* format, const Values&... values) {
  return swprintf_s(static_cast<wchar_t*>(buffer), size, format, values...);
}

// Where a scanned word or number goes.
class ScanTarget {
 public:
  template <size_t size>
  ScanTarget(wchar_t (&buffer)[size]) : kind(Buffer), target(buffer), room(size) {}
  ScanTarget(CString& text) : kind(Text), target(&text) {}
  ScanTarget(float& value) : kind(Float), target(&value) {}
  ScanTarget(double& value) : kind(Double), target(&value) {}
  ScanTarget(int& value) : kind(Int), target(&value) {}

  enum Kind { Buffer, Text, Float, Double, Int } kind;
  void* target;
  size_t room = 0;
};

// Reads words and numbers separated by blanks, one for each target: what "%s%f%d" does in scanf.
// A word that is longer than its buffer is cut. Returns how many targets were filled.
int ScanWords(const wchar_t* text, std::initializer_list<ScanTarget> targets);
