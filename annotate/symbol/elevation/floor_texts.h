// The text of a height mark: a value and a note for each floor, the lowest first.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

struct FloorText {
  CString value, note;
};

// "3.000$6.000&2F": floors are divided by "$", a note follows "&". Without any text one empty floor.
std::vector<FloorText> SplitFloors(const CString& text);
// withEmpty: floors without a value keep their place; else they are left out.
CString JoinFloors(const std::vector<FloorText>& floors, bool withEmpty);

// As it was typed, without blanks but for those that part numbers.
CString TypedHeight(const CString& text);
CString HeightText(double metres, bool threeDecimals);  // else two
// What a mark keeps of a height that was measured. It shows less of it, but others count on from it.
CString MeasuredText(double metres);
