// The time of a review note.
#include "annotate/review/date_stamp.h"

#include "platform/windows/files/surroundings.h"

// Puts the present local time into a format by replacing one token after the other; all other
// characters stay. Case matters: MM is the month, mm the minute. At seven past nine "HH:mm" gives
// "09:07".
CString BuildDateStamp(const CString& format) {
  const __time64_t now = _time64();
  std::tm local = {};
  _localtime64_s(&local, &now);
  const struct {
    const wchar_t *token, *digits;
    // The C library counts years from 1900 and months from 0, hence the additions below.
    int value;
  } parts[] = {{L"yyyy", L"%d", local.tm_year + 1900}, {L"MM", L"%02d", local.tm_mon + 1},
               {L"dd", L"%02d", local.tm_mday},        {L"HH", L"%02d", local.tm_hour},
               {L"mm", L"%02d", local.tm_min},         {L"ss", L"%02d", local.tm_sec}};
  CString stamp = format;
  for (const auto& [token, digits, value] : parts) {
    const CString number = Formatted(digits, value);
    stamp.Replace(token, number);
  }
  return stamp;
}
