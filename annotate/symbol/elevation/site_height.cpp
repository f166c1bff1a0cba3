// Heights of sites that follow each other.
#include "annotate/symbol/elevation/site_height.h"

#include "annotate/symbol/elevation/floor_texts.h"
#include "platform/package/utility.h"
#include "platform/windows/base/crt.h"

// Digits and points, a minus in front; an empty text too.
static bool IsHeight(const CString& text) {
  return text.IsEmpty() || text == L"-" || (text[0] != L'+' && LumUtility::IsDigital(text));
}

bool SiteHeight::Type(CString SiteHeight::*field, const CString& text, bool threeDecimals) {
  CString typed = text;
  if (field != &SiteHeight::relative) typed.Remove(L' ');
  if (typed == this->*field) return true;
  const bool mayBeWords = field == &SiteHeight::relative || (field == &SiteHeight::absolute && !isFollowing);
  if (!mayBeWords && !IsHeight(typed)) return false;
  this->*field = typed;
  if (field != &SiteHeight::absolute)
    AddUp(threeDecimals);
  else if (isFollowing)
    relative = HeightText(_wtof(absolute) - _wtof(offset), threeDecimals);
  return true;
}

void SiteHeight::AddUp(bool threeDecimals) {
  CString height = relative;
  if (!IsHeight(height.Trim())) height.Empty();
  if (isFollowing) absolute = HeightText(_wtof(offset) + _wtof(height), threeDecimals);
}

void SiteHeight::FillEmptyOnes(bool threeDecimals) {
  for (const auto field : {&SiteHeight::absolute, &SiteHeight::relative})
    if (isFollowing && (this->*field).IsEmpty()) Type(field, HeightText(0, threeDecimals), threeDecimals);
}
