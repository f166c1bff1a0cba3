// Wide texts and the one printf-like formatter of the system.
#pragma once

#include <initializer_list>
#include <iosfwd>
#include <string>
#include <type_traits>

#include "platform/windows/base/types.h"

class CString;

// One value handed to a formatted text: integers, reals, wide and narrow texts, pointers.
class FormatValue {
 public:
  enum Kind { Integer, Unsigned, Real, Wide, Narrow, Pointer };

  template <class T, std::enable_if_t<std::is_integral_v<T> || std::is_enum_v<T>, int> = 0>
  FormatValue(T value)
      : kind(std::is_unsigned_v<T> ? Unsigned : Integer),
        integer(static_cast<long long>(value)),
        bytes(sizeof(T)) {}
  FormatValue(double value) : kind(Real), real(value) {}
  FormatValue(const wchar_t* text) : kind(Wide), wide(text) {}
  FormatValue(const char* text) : kind(Narrow), narrow(text) {}
  FormatValue(const void* pointer) : kind(Pointer), integer(reinterpret_cast<intptr_t>(pointer)) {}
  FormatValue(const std::wstring& text) : kind(Wide), wide(text.c_str()) {}
  FormatValue(const CString& text);

  Kind kind;
  long long integer = 0;
  double real = 0;
  const wchar_t* wide = nullptr;
  const char* narrow = nullptr;
  int bytes = 8;
};

// Formats as printf does, with the rules that the whole system relies on: %s takes a wide text, %S a narrow
// one, %ld an int or a long, %lf a double; exact halves round away from zero (262.5 with %.0f gives 263). A
// value that does not fit its place is shown by its own kind; a missing one shows nothing.
std::wstring FormatText(const wchar_t* format, std::initializer_list<FormatValue> values);

class CString {
 public:
  CString() = default;
  CString(const wchar_t* text) : text_(text ? text : L"") {}
  CString(const wchar_t* text, int length) : text_(text, length) {}
  CString(const std::wstring& text) : text_(text) {}
  CString(const char* text);  // code page 936
  explicit CString(wchar_t character, int count = 1) : text_(count, character) {}

  operator const wchar_t*() const { return text_.c_str(); }
  const wchar_t* GetString() const { return text_.c_str(); }
  const std::wstring& Std() const { return text_; }
  int GetLength() const { return static_cast<int>(text_.size()); }
  bool IsEmpty() const { return text_.empty(); }
  void Empty() { text_.clear(); }
  wchar_t GetAt(int index) const { return text_[index]; }
  void SetAt(int index, wchar_t character) { text_[index] = character; }
  wchar_t operator[](int index) const { return text_.c_str()[index]; }

  CString& operator+=(const CString& text) {
    text_ += text.text_;
    return *this;
  }
  CString& operator+=(const wchar_t* text) {
    if (text) text_ += text;
    return *this;
  }
  CString& operator+=(wchar_t character) {
    text_ += character;
    return *this;
  }

  int Find(const wchar_t* part, int start = 0) const;  // -1 when absent
  int Find(wchar_t character, int start = 0) const;
  int ReverseFind(wchar_t character) const;
  int FindOneOf(const wchar_t* characters) const;
  CString Left(int count) const;  // a negative count gives ""
  CString Right(int count) const;
  CString Mid(int first, int count = -1) const;
  CString SpanIncluding(const wchar_t* characters) const;
  CString SpanExcluding(const wchar_t* characters) const;
  CString Tokenize(const wchar_t* separators, int& position) const;
  int Replace(const wchar_t* from, const wchar_t* to);  // number of replacements
  int Replace(wchar_t from, wchar_t to);
  int Remove(wchar_t character);
  int Delete(int index, int count = 1);
  int Insert(int index, const wchar_t* text);
  CString& Trim();
  CString& Trim(const wchar_t* characters);
  CString& TrimLeft();
  CString& TrimLeft(const wchar_t* characters);
  CString& TrimRight();
  CString& TrimRight(const wchar_t* characters);
  CString& MakeUpper();
  CString& MakeLower();
  int Compare(const wchar_t* other) const;
  int CompareNoCase(const wchar_t* other) const;
  int CollateNoCase(const wchar_t* other) const;  // the order of sorting.h

  template <class... Values>
  void Format(const wchar_t* format, const Values&... values) {
    text_ = FormatText(format, {FormatValue(values)...});
  }
  template <class... Values>
  void AppendFormat(const wchar_t* format, const Values&... values) {
    text_ += FormatText(format, {FormatValue(values)...});
  }

  wchar_t* GetBuffer(int length = 0);   // room for at least that many characters
  void ReleaseBuffer(int length = -1);  // -1: up to the first terminator

  friend CString operator+(const CString& a, const CString& b) { return CString(a.text_ + b.text_); }
  friend CString operator+(const CString& a, const wchar_t* b) { return CString(a.text_ + (b ? b : L"")); }
  friend CString operator+(const wchar_t* a, const CString& b) { return CString((a ? a : L"") + b.text_); }
  friend CString operator+(const CString& a, wchar_t b) { return CString(a.text_ + b); }
  friend bool operator==(const CString& a, const CString& b) { return a.text_ == b.text_; }
  friend bool operator==(const CString& a, const wchar_t* b) { return a.text_ == (b ? b : L""); }
  friend auto operator<=>(const CString& a, const CString& b) { return a.text_ <=> b.text_; }

 private:
  std::wstring text_;
};

void PrintTo(const CString& text, std::ostream* stream);  // how a failed test shows it

inline FormatValue::FormatValue(const CString& text) : kind(Wide), wide(text.GetString()) {}

template <class... Values>
CString Formatted(const wchar_t* format, const Values&... values) {
  return CString(FormatText(format, {FormatValue(values)...}));
}

// UTF-8 is what our own files, the terminal and the toolkit speak.
std::string ToUtf8(const std::wstring& text);
std::wstring FromUtf8(const std::string& text);  // damaged bytes become U+FFFD
