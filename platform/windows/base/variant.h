// VARIANT: a value that carries its kind, as automation objects and database fields hand it over.
#pragma once

#include "platform/windows/base/exception.h"

using VARTYPE = WORD;
enum VariantKind : VARTYPE {
  VT_EMPTY = 0,
  VT_NULL = 1,
  VT_I2 = 2,
  VT_I4 = 3,
  VT_R4 = 4,
  VT_R8 = 5,
  VT_CY = 6,
  VT_DATE = 7,
  VT_BSTR = 8,
  VT_BOOL = 11,
  VT_DECIMAL = 14,
  VT_UI1 = 17,
  VT_UI2 = 18,
  VT_UI4 = 19,
  VT_INT = 22,
  VT_UINT = 23,
  VT_BYTE_REFERENCE = 0x4000 | VT_UI1
};

using VARIANT_BOOL = int16_t;
inline constexpr VARIANT_BOOL VARIANT_TRUE = -1, VARIANT_FALSE = 0;

// Copying copies the text; the bytes of a byte reference belong to whoever made it.
struct VARIANT {
  VARIANT() = default;
  VARIANT(int value) : vt(VT_I4), lVal(value) {}
  VARIANT(DWORD value) : vt(VT_UI4), ulVal(value) {}
  VARIANT(double value) : vt(VT_R8), dblVal(value) {}
  VARIANT(bool value) : vt(VT_BOOL), boolVal(value ? VARIANT_TRUE : VARIANT_FALSE) {}
  VARIANT(const wchar_t* text) : vt(VT_BSTR), bstrVal(text) {}
  VARIANT(const CString& text) : vt(VT_BSTR), bstrVal(text) {}

  void Clear() { vt = VT_EMPTY; }
  // Converts by the rules of automation; throws COleException when they refuse, and stays as it was.
  void ChangeType(VARTYPE kind);

  VARTYPE vt = VT_EMPTY;
  union {
    int64_t cyVal = 0;  // VT_CY: 1/10000 units
    int16_t iVal;
    int32_t lVal;  // also VT_INT
    BYTE bVal;
    WORD uiVal;
    DWORD ulVal;  // also VT_UINT
    float fltVal;
    double dblVal;
    double date;  // days since 30 December 1899; the fraction is the time of day
    VARIANT_BOOL boolVal;
    const BYTE* pbVal;
    struct {
      DWORD length, block;
    } memo;  // VT_DECIMAL: where the text of a memo lies
  };
  CString bstrVal;  // VT_BSTR
};

VARIANT DateVariant(double date);
VARIANT NullVariant();

// 0, or the error that ChangeType throws; the target then stays as it was.
HRESULT VariantChangeType(VARIANT* target, const VARIANT* source, WORD flags, VARTYPE kind);

// A calendar day as the days since 30 December 1899; false when there is no such day between the years 100
// and 9999.
bool DateFromCalendar(int year, int month, int day, double& date);
// The way back, with the time rounded to seconds; false outside those years.
struct DateParts {
  int year, month, day, hour, minute, second;
};
bool CalendarFromDate(double date, DateParts& parts);
