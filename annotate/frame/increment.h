// Counting labels up and down: "A09" to "A10", "第三" to "第四". Copies that count and the cells of tables
// share this one rule.
#pragma once

#include "platform/windows/base/text.h"

// The text `step` further up or down. Steps the number that ends it, by units of its last decimal, never
// below 0. Where there is none, or it cannot change: the last character if it is one of a row of numerals
// (一, 壹, Ⅰ; only `withNumerals`) or a letter, else the first if it is a letter; rows begin anew at their
// end. Codes stay. A text without anything to step comes back as it is.
CString IncrementText(const CString& text, int step, bool up, bool withNumerals);

struct TextNumber {
  CString prefix;
  CString number;  // digits with at most one point among them; empty: the text does not end with a number
  CString suffix;  // codes that close the text, as in "m^U2^U"
};
TextNumber SplitTextNumber(const CString& text);

// The exact sum of two decimal numbers, however long they are; the second may have a minus. Leading zeros of
// the first are kept: "09" and "1" give "10", "009" and "-1" give "008".
CString AddToNumber(const CString& number, const CString& change);
