// The Chinese collation of the toolkit, which needs no locale of the machine.
#include "platform/windows/sorting.h"

#include <QCollator>

int CollateNoCase(const wchar_t* a, const wchar_t* b) {
  static const QCollator collator = [] {
    QCollator pinyin(QLocale(QLocale::Chinese, QLocale::China));
    pinyin.setCaseSensitivity(Qt::CaseInsensitive);
    return pinyin;
  }();
  return collator.compare(QString::fromWCharArray(a ? a : L""), QString::fromWCharArray(b ? b : L""));
}
