// The height of a place on a site: absolute, and counted from the ground floor.
#pragma once

#include "platform/windows/base/text.h"

// Three fields as the user types them, metres. While they follow each other, absolute = relative + offset.
struct SiteHeight {
  CString absolute = L"50", relative, offset = L"50";
  CString exact = absolute;  // as marks keep it: what was added up is rounded only where it is shown
  int isFollowing = 0;

  // The user has typed in one of them, and the others follow. false: it is no height, and nothing changes.
  // The relative one may be words; they count as 0.
  bool Type(CString SiteHeight::*field, const CString& text, bool threeDecimals);
  // A mark has this offset; the absolute height follows. What was typed stays where only rounding parts them.
  void CountFrom(double zero, bool threeDecimals);
  void AddUp(bool threeDecimals);          // the absolute height follows the others
  void FillEmptyOnes(bool threeDecimals);  // with 0, when their fields are left
};
