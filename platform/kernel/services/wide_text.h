// Texts of the kernel: a wide text that numbers can be streamed into, lists of texts, and texts of code page
// 936.
#pragma once

#include <string>
#include <vector>

#include "platform/windows/base/text.h"

// A CString that grows by streaming. Numbers are written in their shortest decimal form: no exponent, no lost
// digits.
class TWCString : public CString {
 public:
  using CString::CString;
  TWCString() = default;
  TWCString(const CString& text) : CString(text) {}
  explicit TWCString(int capacity) { GetBuffer(capacity), ReleaseBuffer(0); }

  int Length() const { return GetLength(); }
  TWCString& operator<<(const wchar_t* text) { return *this += text, *this; }
  TWCString& operator<<(const CString& text) { return *this += text, *this; }
  TWCString& operator<<(int number);
  TWCString& operator<<(double number);
};

// Narrow text of code page 936 to wide.
class TUString : public CString {
 public:
  TUString() = default;
  TUString(const char* narrow) : CString(narrow) {}
  TUString(const CString& text) : CString(text) {}
  int Length() const { return GetLength(); }
};

// Wide text to code page 936.
class TAString {
 public:
  TAString(const wchar_t* wide);
  operator const char*() const { return text_.c_str(); }
  int Length() const { return static_cast<int>(text_.size()); }  // bytes

 private:
  std::string text_;
};

class TWCStringList {
 public:
  int Length() const { return static_cast<int>(texts_.size()); }
  bool IsEmpty() const { return texts_.empty(); }
  const CString& operator[](int index) const { return texts_[index]; }
  CString& operator[](int index) { return texts_[index]; }
  int Append(const CString& text) { return texts_.push_back(text), Length() - 1; }
  void InsertAt(int index, const CString& text);
  void Remove(int index);  // harmless when there is none
  void Free() { texts_.clear(); }
  void Sort();                                          // by character code
  int Index(const wchar_t* text, int exact = 1) const;  // exact 0: case ignored; -1 = none
  auto begin() const { return texts_.begin(); }
  auto end() const { return texts_.end(); }

 private:
  std::vector<CString> texts_;
};

// "3.50" as "3.5", "3.00" as "3"; a text without a decimal point as it is.
CString WithoutLastZeros(CString number);

// Text helpers.
namespace VekExport {
// The i-th word (from 1) of a text split at blanks; 0 and an empty buffer after the last.
int GetStringAtIndex(const wchar_t* text, int index, wchar_t* buffer, int size = 1024);
bool IsDigital(const wchar_t* text);  // not empty and only 0 to 9
// <0, 0, >0: digit runs count by value, case is ignored: C915 < C1515 < C1515a.
int UCmpLabel(const wchar_t* a, const wchar_t* b);
wchar_t* StrNew(const wchar_t* text);  // a copy made with new[]
}  // namespace VekExport
inline bool IsWholeNumber(const wchar_t* text) {
  return VekExport::IsDigital(text);
}
// An optional sign, digits, at most one point, at least one digit; nothing else.
bool IsDecimalNumber(const wchar_t* text);
// Lists of numbers as floors are written: "1", "2-5", "6,8". false and an empty list when malformed.
bool StrToIntList(const wchar_t* text, std::vector<int>& numbers);
// The mark that stands for a character code 0 to 8 when tables are printed; empty for others.
const wchar_t* StlBTypeToPrint(int type);
