// Bays: how far neighbouring axes stand apart. Sizes are drawing units, between the rays of an arc grid
// degrees.
#pragma once

#include <vector>

#include "platform/windows/base/text.h"

struct TCountAndSize {
  double size = 0;
  int count = 1;  // that many equal bays follow each other
};
using BayList = std::vector<TCountAndSize>;

double TotalOf(const BayList& bays);
// Where the axes behind the bays stand, counted from the first axis, which is left out itself.
std::vector<double> AxisPositions(const BayList& bays);

// False for slips of the keyboard such as two thousand million bays, which would only fill the memory.
bool IsSensible(const TCountAndSize& bay);

// Usual sizes, as lists offer them.
std::vector<CString> UsualSpacings();
inline constexpr std::initializer_list<const wchar_t*> kUsualAngles = {
    L"10", L"15", L"20", L"25", L"30", L"35", L"40", L"45", L"60", L"90", L"120", L"150"};

// Without the zeros that the format leaves behind its decimal point.
CString ShortNumber(const wchar_t* format, double value);
// A length with that many decimals; in a drawing made in metres with three more.
CString ShortLength(int decimals, double value);
