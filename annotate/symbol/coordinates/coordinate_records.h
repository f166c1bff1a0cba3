// What coordinate marks tell, in the order of a table.
#pragma once

#include <vector>

#include "platform/kernel/entities/symbol/coordinate.h"

struct CoordinateRecord {
  explicit CoordinateRecord(const TDbSymbCoord& mark);
  CoordinateRecord(const CString& number, const CString& x, const CString& y) : number(number), x(x), y(y) {}
  CString number, x, y;  // x to the north, y to the east, with the mark's decimals
};
// Numbers that end in digits by these, then those that end in small letters, in capitals, in other signs;
// marks without a number last. Else the order stays.
void OrderCoordRecords(std::vector<CoordinateRecord>& records);
// Numbers that several marks bear, each once.
std::vector<CString> RepeatedNumbers(const std::vector<CoordinateRecord>& ordered);
CString AsText(const std::vector<CoordinateRecord>& records);  // a line each, columns divided by tabs
