// Names of records that came with other drawings.
#include "platform/kernel/services/records.h"

#include <cwctype>

CString OwnName(const CString& record) {
  const int bar = record.ReverseFind(L'|');
  for (int end = record.GetLength() - 1; end > bar; end--) {
    int number = end;
    while (record[end] == L'$' && number > 0 && std::iswdigit(record[number - 1])) number--;
    if (number < end && number > 1 && record[number - 1] == L'$') return record.Mid(end + 1);
  }
  return record.Mid(bar + 1);
}
