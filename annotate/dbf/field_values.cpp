// Stored bytes and values, type by type.

#include <algorithm>
#include <charconv>
#include <cmath>
#include <cstring>

#include "annotate/dbf/table_definition.h"
#include "platform/windows/base/code_page.h"

namespace {

constexpr int julianOfDayZero = 2415019;  // 30 December 1899
// 1 January of the year 1. Days before it, such as the 0 of a zeroed field, give no date.
constexpr int julianOfYearOne = 1721426;

// Fills the low bytes and leaves the rest zero, so a short field is not sign-extended: FF FF read
// as an int32_t gives 65535. A length below 1 gives 0.
template <class Number>
Number Load(const BYTE* bytes, int length) {
  Number number = 0;
  std::memcpy(&number, bytes, std::min<size_t>(std::max(length, 0), sizeof number));
  return number;
}

// Compares characters itself because isspace is undefined for the negative char values that bytes
// above 0x7F may have.
const char* SkipBlanks(const char* at, const char* end) {
  while (at < end && (*at == ' ' || (*at >= '\t' && *at <= '\r'))) ++at;
  return at;
}

// The decimal number at the beginning; 0 when there is none.
template <class Number>
Number LeadingNumber(const BYTE* bytes, int length) {
  const char* end = reinterpret_cast<const char*>(bytes) + length;
  const char* at = SkipBlanks(reinterpret_cast<const char*>(bytes), end);
  // std::from_chars takes neither leading blanks nor a plus sign, so both are skipped here; a
  // minus is left for it to read.
  if (at < end && *at == '+') ++at;
  const char* digit = at + (at < end && *at == '-');
  Number number = 0;
  // The test for a digit or point keeps out "inf" and "nan", which from_chars would accept for a
  // double. " +42 " gives 42, "-inf" gives 0, and so does a number out of range.
  if (digit < end && (*digit == '.' || (*digit >= '0' && *digit <= '9'))) std::from_chars(at, end, number);
  return number;
}

void DecodeText(const BYTE* bytes, int length, bool trim, VARIANT& value) {
  const auto* text = reinterpret_cast<const char*>(bytes);
  // Text ends at the first zero byte or at the field's end. The byte count is also room enough for
  // the wide text, as code page 936 uses at least one byte for each character.
  size_t count = strnlen(text, length);
  while (trim && count > 0 && text[count - 1] == ' ') --count;  // no second byte of a character is a blank
  wchar_t* wide = value.bstrVal.GetBuffer(static_cast<int>(count));
  count = FromCodePage936(text, count, wide);
  value.bstrVal.ReleaseBuffer(static_cast<int>(count));
  if (trim) value.bstrVal.TrimRight();
  value.vt = VT_BSTR;
}

// Each part has its own length limit, so "20240229" splits into 2024, 2 and 29. When the date is
// refused, vt stays as the caller's Clear left it.
void DecodeDate(const BYTE* bytes, int length, VARIANT& value) {
  if (length < 8) return;
  const int year = LeadingNumber<int>(bytes, 4);
  const int month = LeadingNumber<int>(bytes + 4, 2), day = LeadingNumber<int>(bytes + 6, 2);
  if (DateFromCalendar(year, month, day, value.date)) value.vt = VT_DATE;
}

// Two 32-bit numbers: the Julian day, then the milliseconds since midnight.
void DecodeDateTime(const BYTE* bytes, int length, VARIANT& value) {
  if (length < 8) return;
  const auto day = Load<int32_t>(bytes, 4);
  const auto milliseconds = Load<int32_t>(bytes + 4, 4);
  if (day < julianOfYearOne) return;
  // Stored times may lack a millisecond to the full second.
  const auto seconds = (static_cast<int64_t>(milliseconds) + 1) / 1000;
  // 25688999 ms became 25689 seconds above, which is 7:08:09. In a date before day zero the
  // fraction still counts forward in time but is subtracted: Julian day 2415018 at 6:00 is -1.25.
  const double days = static_cast<double>(day) - julianOfDayZero, time = static_cast<double>(seconds) / 86400;
  value.date = days < 0 ? days - time : days + time;
  value.vt = VT_DATE;
}

void DecodeMemo(const BYTE* bytes, int length, char type, VARIANT& value) {
  // The ten-byte binary form is told from ten digits by its zero second byte. 08 00 05 00 00 00 02
  // 00 00 00 is a memo of length 5 at block 2.
  if (length == 10 && type == 'M' && static_cast<signed char>(bytes[0]) <= 8 && bytes[1] == 0) {
    value.memo = {Load<DWORD>(bytes + 2, 4), Load<DWORD>(bytes + 6, 4)};
    value.vt = VT_DECIMAL;
    return;
  }
  // Four bytes are a binary block number, ten are its digits, padded with blanks. Blanks or
  // another length give 0, which means no memo.
  value.ulVal = length == 4 ? Load<DWORD>(bytes, 4) : length == 10 ? LeadingNumber<DWORD>(bytes, 10) : 0;
  value.vt = VT_UI4;
}

// The value as that kind; none for a null, which stands for no value.
bool Convert(const VARIANT& value, VARTYPE kind, VARIANT& converted) {
  if (value.vt == VT_NULL) return false;
  converted = value;
  converted.ChangeType(kind);
  return true;
}

void EncodeText(BYTE* bytes, int length, const VARIANT& value) {
  VARIANT text;
  const std::string narrow = Convert(value, VT_BSTR, text) ? ToCodePage936(text.bstrVal.Std()) : "";
  size_t count = 0;
  while (count < narrow.size()) {
    // Steps by whole characters: of two double-byte ones, a field of 3 bytes takes the first and
    // then one blank.
    const size_t next = count + (IsLeadByte936(static_cast<unsigned char>(narrow[count])) ? 2 : 1);
    if (next > static_cast<size_t>(length)) break;  // half a character would be read as another one
    count = next;
  }
  std::memset(std::copy_n(narrow.begin(), count, bytes), ' ', length - count);
}

void EncodeNumber(BYTE* bytes, int length, int decimals, const VARIANT& value) {
  VARIANT number;
  std::string text;
  if (Convert(value, VT_R8, number)) {
    // The checks that throw come before the field is touched, so a refused number leaves the old
    // bytes.
    if (!std::isfinite(number.dblVal)) throw COleException(DISP_E_OVERFLOW);
    const std::wstring wide = FormatText(L"%.*f", {decimals, number.dblVal});
    text.assign(wide.begin(), wide.end());
    if (std::min(text.find('.'), text.size()) > static_cast<size_t>(length))
      throw COleException(DISP_E_OVERFLOW);
    // Decimals that do not fit are cut, not rounded: 1234.56 becomes "1234.5" in 6 bytes and
    // "1234" in 5, where the bare point is dropped. A minus sign counts among the characters
    // before the point.
    text.resize(std::min<size_t>(text.size(), length));
    if (text.ends_with('.')) text.pop_back();
  }
  std::memset(bytes, ' ', length);
  std::copy(text.begin(), text.end(), bytes + length - text.size());
}

// A date as it is; anything else is read as the text of a date.
bool ToCalendar(const VARIANT& value, DateParts& parts) {
  VARIANT date = value;
  if (value.vt != VT_DATE) {
    // The detour through text keeps a number such as 45000 from being taken for a count of days,
    // as a direct conversion to VT_DATE would do.
    date.ChangeType(VT_BSTR);
    if (VariantChangeType(&date, &date, 0, VT_DATE) != 0) return false;
  }
  return CalendarFromDate(date.date, parts);
}

void EncodeDate(BYTE* bytes, int length, const VARIANT& value) {
  DateParts parts;
  if (!ToCalendar(value, parts)) {
    std::memset(bytes, ' ', length);
    return;
  }
  const std::wstring digits = FormatText(L"%04d%02d%02d", {parts.year, parts.month, parts.day});
  // Zeros fill what a field longer than 8 bytes has left; a shorter one gets only the first
  // digits.
  std::memset(bytes, '0', length);
  std::copy_n(digits.begin(), std::min<size_t>(digits.size(), length), bytes);
}

void EncodeDateTime(BYTE* bytes, int length, const VARIANT& value) {
  DateParts parts;
  double day;
  // Going back from the calendar parts gives the day without its time, which is stored separately.
  if (!ToCalendar(value, parts) || !DateFromCalendar(parts.year, parts.month, parts.day, day)) {
    std::memset(bytes, ' ', length);
    return;
  }
  // 29 February 2024 at 7:08:09 is day 45351, so 2460370 and 25689000 are stored.
  const int32_t stored[] = {static_cast<int32_t>(day) + julianOfDayZero,
                            ((parts.hour * 60 + parts.minute) * 60 + parts.second) * 1000};
  std::memset(bytes, 0, length);
  std::memcpy(bytes, stored, std::min<size_t>(length, sizeof stored));
}

// Stores the bytes of a number, zeros for no value.
template <class Number>
void Store(BYTE* bytes, int length, Number number) {
  // A number longer than the field loses its high bytes: 300 in one byte is stored as 44.
  std::memset(bytes, 0, length);
  std::memcpy(bytes, &number, std::min<size_t>(length, sizeof number));
}

// The value must have the kind that DecodeMemo gives for this field; any other combination of kind
// and length leaves the bytes alone.
void EncodeMemo(BYTE* bytes, int length, const VARIANT& value) {
  if (value.vt == VT_UI4 && length == 4) {
    Store(bytes, length, value.ulVal);
  } else if (value.vt == VT_UI4 && length == 10) {
    // Block 7 is written as nine blanks and "7", block 0 as ten blanks. The largest DWORD has
    // exactly ten digits.
    const std::string block = value.ulVal ? std::to_string(value.ulVal) : "";
    std::memset(bytes, ' ', 10);
    std::copy(block.begin(), block.end(), bytes + 10 - block.size());
  } else if (value.vt == VT_DECIMAL && length == 10) {
    const bool holdsMemo = value.memo.block != 0;
    // Both first bytes pass the test in DecodeMemo, so a field without a memo also reads back as
    // VT_DECIMAL.
    bytes[0] = holdsMemo ? 8 : 0;
    bytes[1] = 0;
    Store(bytes + 2, 4, holdsMemo ? value.memo.length : 0);
    Store(bytes + 6, 4, value.memo.block);
  }
}

}  // namespace

// The record must reach to the end of the field. Clearing first matters because the date decoders
// set vt only when they succeed.
int CDBFTableDef::GetFieldValue(const BYTE* record, const DbfField& field, VARIANT& value) {
  const int length = FieldLength(field);
  const BYTE* bytes = record + field.offset;
  value.Clear();
  switch (field.type) {
    case 'C':
      DecodeText(bytes, length, field.flags != 4, value);
      break;
    case 'N':
    case 'F':
      value.dblVal = LeadingNumber<double>(bytes, length);
      value.vt = VT_R8;
      break;
    case 'D':
      DecodeDate(bytes, length, value);
      break;
    case 'L':
      // strchr also finds the zero that ends its list, so a zero byte needs the second test to
      // count as false.
      value.boolVal = length > 0 && std::strchr("TtYy", bytes[0]) && bytes[0] ? VARIANT_TRUE : VARIANT_FALSE;
      value.vt = VT_BOOL;
      break;
    case 'I':
      value.lVal = Load<int32_t>(bytes, length);
      value.vt = VT_I4;
      break;
    case 'Y':
      value.cyVal = Load<int64_t>(bytes, length);
      value.vt = VT_CY;
      break;
    case 'T':
      DecodeDateTime(bytes, length, value);
      break;
    case 'B':
      // Eight bytes hold a double; at any other length the field names a memo block and is read
      // like 'M'.
      if (length == 8) {
        std::memcpy(&value.dblVal, bytes, sizeof value.dblVal);
        value.vt = VT_R8;
        break;
      }
      [[fallthrough]];
    case 'M':
    case 'G':
    case 'P':
      DecodeMemo(bytes, length, field.type, value);
      break;
    case '0':
      value.ulVal = Load<DWORD>(bytes, length);
      value.vt = VT_UI4;
      break;
    default:
      DecodeText(bytes, length, false, value);
  }
  return length;
}

// Conversions run before the first byte is written, so one that throws leaves the field unchanged.
void CDBFTableDef::SetFieldValue(BYTE* record, const DbfField& field, const VARIANT& value) {
  const int length = FieldLength(field);
  BYTE* bytes = record + field.offset;
  VARIANT converted;
  // Without this return, 'L' would write its letter into the byte behind an empty field.
  if (length == 0) return;
  switch (field.type) {
    case 'C':
      EncodeText(bytes, length, value);
      break;
    case 'N':
    case 'F':
      EncodeNumber(bytes, length, field.decimals, value);
      break;
    case 'D':
      EncodeDate(bytes, length, value);
      break;
    case 'T':
      EncodeDateTime(bytes, length, value);
      break;
    case 'L': {
      const bool isBool = Convert(value, VT_BOOL, converted);
      // A null is stored as blanks, which GetFieldValue reads as false.
      std::memset(bytes, isBool ? 0 : ' ', length);
      if (isBool) bytes[0] = converted.boolVal ? 'T' : 'F';
      break;
    }
    case 'I':
      Store(bytes, length, Convert(value, VT_I4, converted) ? converted.lVal : 0);
      break;
    case 'Y':
      Store(bytes, length, Convert(value, VT_CY, converted) ? converted.cyVal : 0);
      break;
    case 'B':
      // At other lengths the field names a picture's block, which must not be overwritten with a
      // number.
      if (length == 8) Store(bytes, length, Convert(value, VT_R8, converted) ? converted.dblVal : 0.0);
      break;
    case '0':
      Store(bytes, length, value.vt == VT_UI4 ? value.ulVal : 0);
      break;
    case 'M':
      EncodeMemo(bytes, length, value);
      break;
    default:
      break;
  }
}
