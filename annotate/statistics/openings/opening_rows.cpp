// Counts openings.
#include "annotate/statistics/openings/opening_rows.h"

#include <algorithm>
#include <climits>
#include <cmath>
#include <map>
#include <tuple>

#include "platform/host/editor/editor.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/building/band_window.h"
#include "platform/kernel/entities/building/corner_window.h"
#include "platform/kernel/entities/building/dormer.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/opening_labels.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/base/rounded_text.h"
#include "platform/windows/files/paths.h"

// Turns entities into table rows, one for each distinct opening, with a count. CollectOpeningRows
// has MakeRow read every object by its class, or parse it as a number text, and a RowFinder joins
// rows with equal keys. AddFloorRows sums such rows of single floors into those of a building, and
// SortOpeningRows orders them by kind and number. Lengths are divided by the unit of their
// drawing, so sizes are whole millimetres; they travel as text such as 900X2100, which the two
// getters take apart again.
static constexpr double kTolerance = 1e-6;

static CString Whole(double length) {
  return RoundedText(length, 0);
}

CString TOpeningTableItem::GetSizeWidthText() const {
  // (900+2400)X1500 gives 900+2400. Without an X, Find returns -1 and max turns it into 0, so the
  // width is empty.
  CString width = size.Left(std::max(size.Find(L'X'), 0));
  width.TrimLeft(L"(");
  width.TrimRight(L")");
  return width;
}
CString TOpeningTableItem::GetSizeHeightText() const {
  // Without an X this starts at 0 and returns the whole text.
  return size.Mid(size.Find(L'X') + 1);
}

static const wchar_t* KindKey(int kind) {
  // Indexed by the kind of TOpeningData, so the order must follow its values. Index 4 and values
  // outside the table give an empty key.
  constexpr const wchar_t* kKeys[] = {L"Door",      L"Window",  L"Hole",    L"ArcWin",      L"",
                                      L"CornerWin", L"DoorWin", L"TwoDoor", L"GroupOpening"};
  return kind >= 0 && kind < static_cast<int>(std::size(kKeys)) ? kKeys[kind] : L"";
}

// unit: drawing units for a millimetre, of the drawing that holds the opening.
static void ReadHole(const TDbOpening& hole, double unit, TOpeningTableItem& row) {
  const TOpeningData& data = hole.GetOpeningData();
  // Without a depth of its own the hole goes right through, and the thickness of the wall is noted
  // instead.
  if (data.m_wFlags & TOpeningData::kHasDepth) {
    row.depth = Whole(data.depth / unit);
  } else {
    row.depth = L"贯穿";
    row.wallThickness = Whole(data.GetWallThickness() / unit);
  }
  // Guards the index into the names; other values leave elevationKind as it was.
  if (data.elevationBase >= 0 && data.elevationBase < 3)
    row.elevationKind = TOpeningData::kElevationBases[data.elevationBase];
  // Only values within 0.001 of a whole number are rounded, the others lose their fraction:
  // 899.9996 becomes 900, but 899.9 becomes 899. Plain truncation would turn tiny errors of
  // calculation into a missing millimetre.
  const double elevation = data.NamedElevation() / unit, nearest = std::round(elevation);
  row.elevation = static_cast<int>(std::abs(elevation - nearest) < 1e-3 ? nearest : std::trunc(elevation));
  constexpr int kSpecial = 2;
  if (data.m_wFlags & TOpeningData::kSpecialShape) row.holeType = kSpecial;
  // Read after the flag, so that a stored holeType has the last word.
  if (const TDbXDataMap* const more = hole.GetSpecialtyData()) more->GetAt(L"holeType", row.holeType);
}

static std::optional<TOpeningTableItem> MakeOpeningRow(const TDbOpening& opening, double unit) {
  const TOpeningData& data = opening.GetOpeningData();
  TOpeningTableItem row;
  row.kindName = opening.GetSubKind();
  // Openings without height, those flagged as not counted and these two kinds of doors give no row
  // at all.
  if (data.height <= kTolerance || data.m_wFlags & (TOpeningData::kNotCounted | TOpeningData::kNotCounted2) ||
      row.kindName == L"隔断门" || row.kindName == L"电梯门")
    return std::nullopt;
  // Both get one name, so a combined door and a combined window of the same number and size share
  // a row.
  if (row.kindName == L"组合门" || row.kindName == L"组合窗") row.kindName = L"组合门窗";
  row.number = data.number;
  row.kindKey = KindKey(data.kind);
  row.size = Whole(data.width / unit) + L"X" + Whole(data.height / unit);
  if (data.kind == TOpeningData::kHole) ReadHole(opening, unit, row);
  // Only a message: the opening is still counted, under an empty number.
  if (row.number.IsEmpty()) acutPrintf(L"\n发现没有编号的门窗!");
  return row;
}

// side 0: right of its running direction; else left.
static double GetBandWindowSideLine(const TDbBandWin& window, ZYGePoly2D& line, int side) {
  line = window.GetRow().Line(side ? -1 : 1);
  return line.GetLength();
}

// Such as 2400, or (900+2400+900): a width for each wall.
static CString BandWindowWidth(const TDbBandWin& window, double unit, bool split) {
  const int rule = TOpeningLabelData::GetCalWidthRule();
  if (!split)
    return Whole((rule == 0   ? window.GetGeomInsideWidth()
                  : rule == 2 ? window.GetGeomOutsideWidth()
                              : window.GetGeomCenterWidth()) /
                 unit);
  // Rule 1 measures along the centre line; the others replace it by one of the side lines.
  ZYGePoly2D line = window.GetRow().centre;
  if (rule != 1) {
    ZYGePoly2D left;
    const double width = GetBandWindowSideLine(window, line, 0),
                 other = GetBandWindowSideLine(window, left, 1);
    // Inside and outside are told apart by length: the outer line is the longer one. With 5000 on
    // the right and 5800 on the left, rule 2 takes the left line and rule 0 keeps the right one.
    if (rule == 2 ? other > width : other < width) line = left;
  }
  CString widths;
  // A line of n points has n - 1 widths; with just two points there is one width and no brackets.
  for (int i = 0; i + 1 < line.Length(); i++)
    widths += (i ? L"+" : L"") + Whole(line[i].Distance2d(line[i + 1]) / unit);
  return line.Length() > 2 ? L"(" + widths + L")" : widths;
}

static std::optional<TOpeningTableItem> MakeCornerWindowRow(const TDbCornerWin& window, double unit,
                                                            bool split) {
  if (window.GetHeight() <= kTolerance) return std::nullopt;
  // Inside, in the middle or outside of the walls: each leg grows by the thickness of the other's wall.
  const double part = TOpeningLabelData::GetCalWidthRule() / 2.0;
  // Rules 0, 1 and 2 add none, half or all of the other leg's depth: 1200 beside a depth of 200
  // becomes 1200, 1300 or 1400.
  const CString a = Whole((window.GetLeg(0) + part * std::abs(window.GetDepth(1))) / unit),
                b = Whole((window.GetLeg(1) + part * std::abs(window.GetDepth(0))) / unit);
  TOpeningTableItem row;
  row.number = window.GetNumber();
  row.kindName = window.GetSubKind();
  // Sums the rounded legs, so the total agrees with the split form: 1200.4 and 900.4 give 2100,
  // not 2101.
  row.size = split ? L"(" + a + L"+" + b + L")" : Whole(_wtof(a) + _wtof(b));
  // A band window is also a TDbCornerWin, but its width follows its whole line instead of two
  // legs.
  if (const auto* const band = TDbBandWin::cast(&window)) row.size = BandWindowWidth(*band, unit, split);
  row.size += L"X" + Whole(window.GetHeight() / unit);
  if (row.number.IsEmpty()) acutPrintf(L"\n发现没有编号的转角窗!");
  return row;
}

static TOpeningTableItem MakeDormerRow(const TDbDormer& dormer, double unit) {
  const TDormerPar& par = dormer.GetDormerPar();
  TOpeningTableItem row;
  row.number = dormer.GetNumber();
  row.kindName = L"老虎窗";
  row.size = Whole(par.GetWindowWidth() / unit) + L"X" + Whole(par.GetWindowHeight() / unit);
  if (row.number.IsEmpty()) acutPrintf(L"\n发现没有编号的老虎窗!");
  return row;
}

static bool IsNumberLayer(const CString& layer) {
  const CString own = OwnName(layer);
  // The whole name has to agree, apart from case.
  for (const wchar_t* const name : {LAY_OPENING_DIM, LAY_FILEOPENING_DIM, LAY_RF_DOOR_DIM})
    if (own.CompareNoCase(name) == 0) return true;
  return false;
}

static bool IsDigit(wchar_t character) {
  return character >= L'0' && character <= L'9';
}

// Four digits or more in one run: width and height in decimetres.
static CString SizeOf(const CString& number) {
  for (int begin = 0; begin < number.GetLength(); begin++) {
    int end = begin;
    while (end < number.GetLength() && IsDigit(number[end])) end++;
    // The last two digits are the height, those before them the width: M0921 gives 900X2100, and
    // 12018 gives 12000X1800.
    if (end - begin >= 4) {
      const int width = _wtoi(number.Mid(begin, end - begin - 2)), height = _wtoi(number.Mid(end - 2, 2));
      // The first long run decides; if either part is zero the size stays empty and later runs are
      // not tried.
      return width && height ? Whole(width * 100.0) + L"X" + Whole(height * 100.0) : CString();
    }
    // Short runs are passed over, so in M1-0921 the 1 is skipped and 0921 is read.
    begin = end;
  }
  return CString();
}

std::optional<TOpeningTableItem> ParseOpeningNumberText(CString text, const CString& layer) {
  text.Trim();
  // Texts on other layers are no opening numbers and give no row.
  if (text.IsEmpty() || !IsNumberLayer(layer)) return std::nullopt;
  TOpeningTableItem row;
  row.number = text;
  int first = 0;
  while (first < text.GetLength() && !IsDigit(text[first])) first++;
  // Without a sign before the first digit, or without digits, there is no prefix to look up: 1021
  // is counted by its number alone, with no kind or size.
  if (first == 0 || first == text.GetLength()) return row;
  CString prefix = text.Left(first);
  // FM-1021 is looked up as FM.
  if (prefix.Right(1) == L"-") prefix = prefix.Left(first - 1);
  TWCStringList names, keys;
  TOpeningLabelData::GetTypeByLabel(prefix, names, keys);
  // Only the first name counts; an empty list leaves kindName unset. The keys below are treated
  // alike.
  for (const CString& name : names) {
    row.kindName = name;
    break;
  }
  for (const CString& key : keys) {
    row.kindKey = key;
    break;
  }
  row.size = SizeOf(text);
  if (row.IsHole() && row.kindName == L"圆洞") row.holeType = 1;
  return row;
}

static std::optional<TOpeningTableItem> MakeRow(const CountedObject& object, bool split) {
  const auto* const entity = AcDbEntity::cast(LiveObject(object.id));
  if (!entity) return std::nullopt;
  const double unit = object.unit;
  // Catches band windows too, which MakeCornerWindowRow tells apart by a cast of its own.
  if (const auto* const window = TDbCornerWin::cast(entity)) return MakeCornerWindowRow(*window, unit, split);
  if (const auto* const dormer = TDbDormer::cast(entity)) return MakeDormerRow(*dormer, unit);
  if (const auto* const opening = TDbOpening::cast(entity)) return MakeOpeningRow(*opening, unit);
  const CString layer = VekExport::GetSymbolName(entity->layerId());
  if (const auto* const text = TDbText::cast(entity)) return ParseOpeningNumberText(text->GetText(), layer);
  if (const auto* const text = AcDbText::cast(entity))
    return ParseOpeningNumberText(text->textString(), layer);
  return std::nullopt;
}

namespace {

// Finds rows again: openings are alike when all of this is.
class RowFinder {
 public:
  explicit RowFinder(OpeningRows& rows) : rows_(rows) {
    // Starts from the rows that are already there, so counting can go on over several calls. Of
    // rows with equal keys emplace keeps the first.
    for (size_t i = 0; i < rows.size(); i++) places_.emplace(KeyOf(rows[i]), i);
  }
  // The pointer leads into rows_ and holds only until the next Add, which may move the rows.
  TOpeningTableItem* Find(const TOpeningTableItem& row) {
    const auto found = places_.find(KeyOf(row));
    return found == places_.end() ? nullptr : &rows_[found->second];
  }
  // Tells whether the number was there before.
  bool Add(const TOpeningTableItem& row) {
    const Key key = KeyOf(row);
    // The smallest key this number can have, as empty strings, nullopt and INT_MIN sort first.
    // lower_bound thus lands on the first row of the number, if there is one.
    const auto near = places_.lower_bound({std::get<0>(key), L"", L"", L"", std::nullopt, L"", INT_MIN});
    const bool isKnown = near != places_.end() && std::get<0>(near->first) == std::get<0>(key);
    // Only after the search, or the new row would be found as its own predecessor.
    places_.emplace(key, rows_.size());
    rows_.push_back(row);
    return isKnown;
  }

 private:
  using Key = std::tuple<std::wstring, std::wstring, std::wstring, std::wstring, std::optional<int>,
                         std::wstring, int>;
  static Key KeyOf(const TOpeningTableItem& row) {
    // M0921 and m0921 count as the same number.
    const std::wstring number = CString(row.number).MakeLower().Std();
    // What describes holes is left out for other openings, so it cannot split their rows.
    if (!row.IsHole()) return {number, row.kindName.Std(), row.size.Std(), L"", std::nullopt, L"", 0};
    return {number,        row.kindName.Std(),      row.size.Std(), row.depth.Std(),
            row.elevation, row.elevationKind.Std(), row.holeType};
  }
  OpeningRows& rows_;
  // Holds indices, not pointers, because push_back may move the rows.
  std::map<Key, size_t> places_;
};

}  // namespace

void CollectOpeningRows(const std::vector<CountedObject>& objects, bool split, OpeningRows& rows) {
  RowFinder finder(rows);
  for (const CountedObject& object : objects) {
    const auto row = MakeRow(object, split);
    if (!row) continue;
    // A row with the same key is counted up. Otherwise the row is added, and the message appears
    // if its number is already in use with another kind, size or hole data, such as M0921 with
    // 900X2100 and 900X2400.
    if (TOpeningTableItem* const same = finder.Find(*row))
      same->count++;
    else if (finder.Add(*row))
      acutPrintf(L"\n编号为'%s'的%s参数不一致!", row->number.GetString(), row->IsHole() ? L"洞口" : L"门窗");
  }
}

void AddFloorRows(const OpeningRows& floorRows, int floor, int floors, int factor, const CString& drawing,
                  OpeningRows& rows) {
  RowFinder finder(rows);
  // Copied, because a row new to the building is reset before it is added.
  for (TOpeningTableItem row : floorRows) {
    // Kept before the reset below sets the count to zero.
    const int count = row.count;
    if (!finder.Find(row)) {
      row.count = 0;
      // Every row needs a place for each floor, so floors must be the same in all calls for one
      // building and floor must lie below it.
      row.floorCounts.assign(floors, 0);
      if (finder.Add(row))
        acutPrintf(L"\n标准层%s编号为'%s'的门窗参数与其他楼层不一致!", ShownPath(drawing).GetString(),
                   row.number.GetString());
    }
    // Looked up again, since Add may have moved the rows; it is there by now in either case.
    TOpeningTableItem& total = *finder.Find(row);
    // Three openings on a floor with factor 4 add 12 to the total, while floorCounts keeps the 3.
    total.count += count * factor;
    // Set, not added: a key may appear only once in floorRows, as CollectOpeningRows provides when
    // it starts from an empty list.
    total.floorCounts[floor] = count;
  }
}

void SplitDesignNumber(const CString& number, CString& main, CString& suffix) {
  const auto isLetter = [](wchar_t c) { return (c >= L'A' && c <= L'Z') || (c >= L'a' && c <= L'z'); };
  int other = -1;  // the first sign behind the digits that is neither
  bool hasDigits = false;
  for (int i = 0; i < number.GetLength(); i++) {
    if (IsDigit(number[i])) {
      hasDigits = true;
    } else if (hasDigits && isLetter(number[i])) {
      main = number.Left(other < 0 ? i : other);
      suffix = number.Mid(i);
      return;
    } else if (hasDigits && other < 0) {
      other = i;
    }
  }
  // No letter follows the digits, so the whole number is the main part.
  main = number;
  suffix.Empty();
}

static int PlaceIn(const TWCStringList& list, const CString& text) {
  int place = 0;
  for (const CString& item : list) {
    if (item == text) return place;
    place++;
  }
  // Puts what the list does not know behind everything it does.
  return INT_MAX;
}

void SortOpeningRows(OpeningRows& rows) {
  TWCStringList labels, kinds;
  TOpeningLabelData::GetLabelArray(labels);
  TOpeningLabelData::GetAllOpeningType(kinds);
  const auto places = [&](const TOpeningTableItem& row) {
    // Rows named 洞口 take the place that 墙洞 has in the list of kinds.
    const CString kind = row.kindName == L"洞口" ? L"墙洞" : row.kindName;
    return std::pair(PlaceIn(labels, row.kindKey), PlaceIn(kinds, kind));
  };
  // Compares the place of the key first, then that of the kind, then the numbers. Being stable, it
  // leaves rows that tie in all of these in the order they were collected.
  std::stable_sort(rows.begin(), rows.end(), [&](const TOpeningTableItem& a, const TOpeningTableItem& b) {
    if (const auto placesOfA = places(a), placesOfB = places(b); placesOfA != placesOfB)
      return placesOfA < placesOfB;
    CString mainOfA, suffixOfA, mainOfB, suffixOfB;
    SplitDesignNumber(a.number, mainOfA, suffixOfA);
    SplitDesignNumber(b.number, mainOfB, suffixOfB);
    const int order = VekExport::UCmpLabel(mainOfA, mainOfB);
    // The suffixes decide only between equal main parts.
    return order != 0 ? order < 0 : VekExport::UCmpLabel(suffixOfA, suffixOfB) < 0;
  });
}
