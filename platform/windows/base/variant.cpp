// Conversions between the kinds of a VARIANT, as automation makes them for a Chinese user.
#include "platform/windows/base/variant.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <limits>

#include "platform/windows/base/crt.h"

namespace {

constexpr HRESULT done = 0;

using namespace std::chrono;
// Day counts are differences from this day, so 1 January 2000 is 36526 and earlier days are
// negative.
constexpr sys_days dayZero = sys_days(year(1899) / December / 30);

// Halves go to the even number.
template <class Integer>
HRESULT Rounded(double value, Integer& result) {
  // nearbyint follows the current rounding mode, by default to even: 2.5 gives 2 and 3.5 gives 4.
  const double whole = std::nearbyint(value);
  // The range is checked after rounding and before the cast, since casting a double that doesn't
  // fit is undefined. Written as a negation, the test also refuses NaN, for which both comparisons
  // are false. 70000 for a 16-bit result ends here, as its limit is 32767.
  if (!(whole >= static_cast<double>(std::numeric_limits<Integer>::min()) &&
        whole <= static_cast<double>(std::numeric_limits<Integer>::max())))
    return DISP_E_OVERFLOW;
  result = static_cast<Integer>(whole);
  return done;
}

// "12", " -1,234.5 ", "1e3"; nothing else may stand beside the number.
HRESULT NumberFromText(CString text, double& value) {
  // Commas go wherever they stand; their grouping isn't checked, so "1,2,3" reads as 123.
  text.Remove(L',');
  CString more;
  // The second word is there to catch leftovers: exactly one word may be read, so text after the
  // number or an empty text is a type mismatch.
  return ScanWords(text, {value, more}) == 1 ? done : DISP_E_TYPEMISMATCH;
}

// "2024-05-06", "2024/5/6", each also with a time "7:08" or "7:08:09".
HRESULT DateFromText(CString text, double& date) {
  text.Trim();
  // Without a space Find gives -1 and Mid(0) would take the whole text as the time; the next line
  // empties it for that case.
  CString clock = text.Mid(text.Find(L' ') + 1);
  if (text.Find(L' ') < 0) clock.Empty();
  CString day = text.SpanExcluding(L" ");
  day.Replace(L'/', L'-');
  // Splits a part into at most three numbers and returns how many it found. A piece that is longer
  // than four characters or not all digits, or a fourth piece, makes the result 0, which both
  // callers refuse.
  const auto numbers = [](CString part, const wchar_t* separator, int(&values)[3]) {
    int count = 0;
    for (int at = 0; count < 4;) {
      const CString number = part.Tokenize(separator, at);
      if (at < 0) break;
      const bool isPlain = number.GetLength() <= 4 && number.SpanIncluding(L"0123456789") == number;
      if (!isPlain || count == 3) return 0;
      values[count++] = _wtoi(number);
    }
    return count;
  };
  int days[3] = {}, times[3] = {};
  // Year, month and day must all be there, so "2024-2" fails; DateFromCalendar then refuses days
  // the calendar lacks.
  if (numbers(day, L"-", days) != 3 || !DateFromCalendar(days[0], days[1], days[2], date))
    return DISP_E_TYPEMISMATCH;
  if (clock.IsEmpty()) return done;
  // Seconds may be left out and then stay 0 from the initialisation.
  if (numbers(clock.Trim(), L":", times) < 2 || times[0] > 23 || times[1] > 59 || times[2] > 59)
    return DISP_E_TYPEMISMATCH;
  const double time = ((times[0] * 60 + times[1]) * 60 + times[2]) / 86400.0;
  // The time is a fraction counted away from zero, so before day zero it is subtracted: noon on
  // day -2 is -2.5, while -1.5 would be noon of the following day. CalendarFromDate reads it back
  // the same way.
  date += date < 0 ? -time : time;
  return done;
}

// The common step for numeric conversions. Empty counts as 0, but VT_NULL falls to the default and
// is refused. True comes out as -1, because that is how VARIANT_TRUE is stored.
HRESULT ToDouble(const VARIANT& source, double& value) {
  switch (source.vt) {
    case VT_EMPTY:
      value = 0;
      return done;
    case VT_I2:
      value = source.iVal;
      return done;
    case VT_I4:
    case VT_INT:
      value = source.lVal;
      return done;
    case VT_UI1:
      value = source.bVal;
      return done;
    case VT_UI2:
      value = source.uiVal;
      return done;
    case VT_UI4:
    case VT_UINT:
      value = source.ulVal;
      return done;
    case VT_R4:
      value = source.fltVal;
      return done;
    case VT_R8:
    case VT_DATE:
      value = source.dblVal;
      return done;
    case VT_CY:
      // Currency is held as a whole number of ten-thousandths: 12346 becomes 1.2346.
      value = static_cast<double>(source.cyVal) / 10000;
      return done;
    case VT_BOOL:
      value = source.boolVal;
      return done;
    case VT_BSTR:
      return NumberFromText(source.bstrVal, value);
    default:
      return DISP_E_TYPEMISMATCH;
  }
}

HRESULT ToText(const VARIANT& source, CString& text) {
  switch (source.vt) {
    case VT_EMPTY:
      text.Empty();
      return done;
    case VT_BSTR:
      text = source.bstrVal;
      return done;
    case VT_R4:
      // A float holds about seven decimal digits; more would show the noise of its binary form.
      text.Format(L"%.7G", source.fltVal);
      return done;
    case VT_DATE: {
      DateParts parts;
      if (!CalendarFromDate(source.date, parts)) return DISP_E_OVERFLOW;
      text.Format(L"%d/%d/%d", parts.year, parts.month, parts.day);
      // A time of exactly midnight is left out, so a date without a time comes back as the day
      // alone.
      if (parts.hour || parts.minute || parts.second)
        text.AppendFormat(L" %d:%02d:%02d", parts.hour, parts.minute, parts.second);
      return done;
    }
    default: {
      double value;
      const HRESULT result = ToDouble(source, value);
      // Fifteen digits hide the last bits of a double: 0.1 + 0.2 prints as 0.3. Truth values come
      // this way too and print as -1 or 0.
      if (result == done) text.Format(L"%.15G", value);
      return result;
    }
  }
}

HRESULT ToBool(const VARIANT& source, VARIANT_BOOL& value) {
  // The words True and False are tried first, in either case; other text must be a number, so "0"
  // is false and an empty text is a type mismatch.
  if (source.vt == VT_BSTR) {
    const CString text = CString(source.bstrVal).Trim();
    const bool isTrue = text.CompareNoCase(L"True") == 0;
    if (isTrue || text.CompareNoCase(L"False") == 0) {
      value = isTrue ? VARIANT_TRUE : VARIANT_FALSE;
      return done;
    }
  }
  double number;
  const HRESULT result = ToDouble(source, number);
  if (result == done) value = number != 0 ? VARIANT_TRUE : VARIANT_FALSE;
  return result;
}

}  // namespace

VARIANT DateVariant(double date) {
  VARIANT value(date);
  // The constructor stored the number as VT_R8. Changing the kind is enough, because date and
  // dblVal are both doubles in the same place of the union.
  value.vt = VT_DATE;
  return value;
}

// Null differs from empty: empty converts to 0 or to an empty text, while null converts to nothing
// but null.
VARIANT NullVariant() {
  VARIANT value;
  value.vt = VT_NULL;
  return value;
}

HRESULT VariantChangeType(VARIANT* target, const VARIANT* source, WORD, VARTYPE kind) {
  VARIANT value;
  double number = 0;
  const auto convert = [&]() -> HRESULT {
    if (kind == source->vt) {
      value = *source;
      return done;
    }
    if (kind == VT_BSTR) return ToText(*source, value.bstrVal);
    if (kind == VT_BOOL) return ToBool(*source, value.boolVal);
    if (kind == VT_DATE && source->vt == VT_BSTR) return DateFromText(source->bstrVal, value.date);
    const HRESULT result = ToDouble(*source, number);
    if (result != done) return result;
    switch (kind) {
      case VT_I2:
        return Rounded(number, value.iVal);
      case VT_I4:
      case VT_INT:
        return Rounded(number, value.lVal);
      case VT_UI1:
        return Rounded(number, value.bVal);
      case VT_UI2:
        return Rounded(number, value.uiVal);
      case VT_UI4:
      case VT_UINT:
        return Rounded(number, value.ulVal);
      case VT_CY:
        // Scaling comes before rounding, so four decimals remain: 1.23456 becomes 12345.6, then
        // 12346.
        return Rounded(number * 10000, value.cyVal);
      case VT_R4:
        value.fltVal = static_cast<float>(number);
        return done;
      case VT_R8:
      case VT_DATE:
        value.dblVal = number;
        return done;
      default:
        return DISP_E_TYPEMISMATCH;
    }
  };
  const HRESULT result = convert();
  if (result != done) return result;
  // The kind is set last, for all paths at once. Source and target may be the same object, so
  // nothing is written to the target before the source has been read.
  value.vt = kind;
  *target = value;
  return done;
}

void VARIANT::ChangeType(VARTYPE kind) {
  const HRESULT result = VariantChangeType(this, this, 0, kind);
  if (result != done) throw COleException(result);
}

bool DateFromCalendar(int yearNumber, int monthNumber, int dayNumber, double& date) {
  if (yearNumber < 100 || yearNumber > 9999 || monthNumber < 1 || monthNumber > 12 || dayNumber < 1)
    return false;
  const year_month_day calendar{year(yearNumber), month(monthNumber), day(dayNumber)};
  // Catches days that the month lacks, such as 29 February 2023. On false the date is left
  // untouched.
  if (!calendar.ok()) return false;
  date = static_cast<double>((sys_days(calendar) - dayZero).count());
  return true;
}

bool CalendarFromDate(double date, DateParts& parts) {
  constexpr double first = -657434, beyond = 2958466;  // 1 January 100, 1 January 10000
  // A day before the first is the open limit, because -657434.5 is still noon of 1 January 100.
  // NaN fails the test as well.
  if (!(date > first - 1 && date < beyond)) return false;
  // Before day zero the whole part still counts days, and the fraction runs on from that midnight.
  const double whole = std::trunc(date);
  // Rounding can reach 86400, a full day. The next lines then move on to the following day and
  // bring the seconds back to 0, so that no time reads 24:00:00.
  auto seconds = std::lround(std::fabs(date - whole) * 86400);
  const sys_days at = dayZero + days(static_cast<int>(whole) + (seconds == 86400 ? 1 : 0));
  seconds %= 86400;
  const year_month_day calendar(at);
  parts = {int(calendar.year()),
           static_cast<int>(unsigned(calendar.month())),
           static_cast<int>(unsigned(calendar.day())),
           static_cast<int>(seconds / 3600),
           static_cast<int>(seconds / 60 % 60),
           static_cast<int>(seconds % 60)};
  // The carry into the next day can step out of the last year: the final half second of 9999 lands
  // in the year 10000 and is refused.
  return parts.year >= 100 && parts.year <= 9999;
}
