// Character by character with the Chinese collation of the toolkit, which needs no locale of the machine.
// Whole texts cannot be left to it, since it puts Chinese before Latin letters.
#include "platform/windows/base/sorting.h"

#include <QCollator>

static int CompareCharacters(wchar_t a, wchar_t b) {
  static const QCollator collator = [] {
    QCollator pinyin(QLocale(QLocale::Chinese, QLocale::China));
    pinyin.setCaseSensitivity(Qt::CaseInsensitive);
    return pinyin;
  }();
  const auto isChinese = [](wchar_t c) {
    return QChar::script(static_cast<char32_t>(c)) == QChar::Script_Han;
  };
  if (isChinese(a) != isChinese(b)) return isChinese(a) ? 1 : -1;
  return collator.compare(QString::fromWCharArray(&a, 1), QString::fromWCharArray(&b, 1));
}

int CollateNoCase(const wchar_t* a, const wchar_t* b) {
  if (!a) a = L"";
  if (!b) b = L"";
  for (; *a && *b; ++a, ++b) {
    const int order = *a == *b ? 0 : CompareCharacters(*a, *b);
    if (order != 0) return order;
  }
  return *a ? 1 : *b ? -1 : 0;
}
