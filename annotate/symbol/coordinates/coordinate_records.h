// What coordinate marks tell, in the order of a table.
#pragma once

#include <vector>

#include "platform/kernel/entities/symbol/coordinate.h"

struct CoordinateRecord {
  explicit CoordinateRecord(const TDbSymbCoord& mark);
  CoordinateRecord(const CString& number, const CString& x, const CString& y) : number(number), x(x), y(y) {}
  CString number, x, y;  // x to the north, y to the east, with the mark's decimals
  bool isAB = false;     // construction coordinates: A and B rather than X and Y
};
// Numbers that end in digits by these, then those that end in small letters, in capitals, in other signs;
// marks without a number last. Else the order stays.
void OrderCoordRecords(std::vector<CoordinateRecord>& records);
// Numbers that several marks bear, each once.
std::vector<CString> RepeatedNumbers(const std::vector<CoordinateRecord>& ordered);
// A table has the headings X and Y, or A and B where all records do. Where only some do, each value gets its
// own letter in front.
bool HaveHeadingsAB(const std::vector<CoordinateRecord>& records);
void LabelMixedAxes(std::vector<CoordinateRecord>& records);
CString AsText(const std::vector<CoordinateRecord>& records);  // a line each, columns divided by tabs
