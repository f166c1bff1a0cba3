// What tables of doors, windows and holes say: a row for all openings that are alike.
#pragma once

#include <optional>
#include <vector>

#include "annotate/statistics/counted_objects.h"

// Lengths in millimetres.
struct TOpeningTableItem {
  CString kindKey;   // "Door", "Window", "Hole" ...
  CString number;    // as it is written: C1515
  CString kindName;  // as the table says it: 门, 窗, 圆洞
  CString size;      // 1500X1800; empty: it cannot be told
  // Holes.
  CString depth, wallThickness;  // the latter of those that go through the wall, whose depth is "贯穿"
  std::optional<int> elevation;  // none: a number text does not tell
  CString elevationKind;         // what the elevation names: 洞底标高
  int holeType = 0;              // 1: round
  int count = 1;
  std::vector<int> floorCounts;  // of a building: on each of its floors

  bool IsHole() const { return kindKey == L"Hole"; }
  CString GetSizeWidthText() const;   // before the "X", without brackets
  CString GetSizeHeightText() const;  // behind it
};
using OpeningRows = std::vector<TOpeningTableItem>;

// Adds openings, corner windows, dormers, and texts that are the number of an opening; others are passed
// over. split: corner windows tell their legs one by one.
void CollectOpeningRows(const std::vector<CountedObject>& objects, bool split, OpeningRows& rows);
// By kind, then by number.
void SortOpeningRows(OpeningRows& rows);
// Adds those of a building's floor, which stands for so many; floors: of the building. drawing: named when a
// number means something else on another floor.
void AddFloorRows(const OpeningRows& floorRows, int floor, int floors, int factor, const CString& drawing,
                  OpeningRows& rows);

// A text such as C1518 on a layer of opening numbers; none for all others.
std::optional<TOpeningTableItem> ParseOpeningNumberText(CString text, const CString& layer);
// The letters behind the digits of a number: C1515a is C1515 and a, M1021-1b is M1021 and b.
void SplitDesignNumber(const CString& number, CString& main, CString& suffix);
