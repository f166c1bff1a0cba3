// Heights of sites that follow each other.
#include "annotate/symbol/elevation/site_height.h"

#include <cmath>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/symbol/elevation/floor_texts.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/windows/base/crt.h"

// Keeps three heights in step: while isFollowing is set, absolute is offset plus relative. Type
// takes each change; a new offset or relative goes through AddUp, and a new absolute gives a new
// relative.
static bool IsHeight(const CString& text) {
  return MayBecomeNumber(text, NumberKind::kPlainSigned);
}

bool SiteHeight::Type(CString SiteHeight::*field, const CString& text, bool threeDecimals) {
  const bool mayBeWords = field == &SiteHeight::relative || (field == &SiteHeight::absolute && !isFollowing);
  CString typed = text;
  if (field != &SiteHeight::relative && text != this->*field) typed = TypedHeight(text);
  if (!mayBeWords) typed = WithPlainMinus(typed);
  // Unchanged text stops here, so nothing is counted anew.
  if (typed == this->*field) return true;
  if (!mayBeWords && !IsHeight(typed)) return false;
  this->*field = typed;
  if (field != &SiteHeight::absolute) return AddUp(threeDecimals), true;
  exact = absolute;
  if (isFollowing) relative = HeightText(_wtof(absolute) - _wtof(offset), threeDecimals);
  return true;
}

void SiteHeight::CountFrom(double zero, bool threeDecimals) {
  // Half of the last shown decimal, and a little more. With three decimals, an offset of 3.123
  // stays when zero is 3.1234.
  const double rounding = (threeDecimals ? 0.0005 : 0.005) + 1e-6;
  if (std::fabs(zero - _wtof(offset)) > rounding)
    Type(&SiteHeight::offset, WithoutLastZeros(HeightText(zero, true)), threeDecimals);
}

void SiteHeight::AddUp(bool threeDecimals) {
  if (!isFollowing) return;
  CString height = WithPlainMinus(CString(relative).Trim());
  // Words in relative count as 0, so absolute then equals the offset; relative itself keeps them.
  if (!IsHeight(height)) height.Empty();
  exact = MeasuredText(_wtof(offset) + _wtof(height));
  absolute = HeightText(_wtof(exact), threeDecimals);
}

void SiteHeight::FillEmptyOnes(bool threeDecimals) {
  // Filling absolute sets relative as well: with an offset of 3 it becomes -3.000, and the second
  // pass finds it filled.
  for (const auto field : {&SiteHeight::absolute, &SiteHeight::relative})
    if (isFollowing && (this->*field).IsEmpty()) Type(field, HeightText(0, threeDecimals), threeDecimals);
}
