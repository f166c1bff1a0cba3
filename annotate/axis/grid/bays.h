// Bays: how far neighbouring axes stand apart. Sizes are drawing units, between the rays of an arc grid
// degrees.
#pragma once

#include <vector>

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
inline constexpr const wchar_t* kUsualSpacings[] = {L"1500", L"1800", L"2100", L"2400", L"2700", L"3000",
                                                    L"3300", L"3600", L"3900", L"4200", L"4500", L"4800",
                                                    L"5400", L"6000", L"6600", L"7500", L"8000", L"9000"};
inline constexpr const wchar_t* kUsualAngles[] = {L"10", L"15", L"20", L"25", L"30",  L"35",
                                                  L"40", L"45", L"60", L"90", L"120", L"150"};
