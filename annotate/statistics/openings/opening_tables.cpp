// TStatOp and TStaticHole: the doors and windows, or the holes, of a plan in a table.
#include <algorithm>

#include "annotate/frame/config_mode.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/statistics/commands.h"
#include "annotate/statistics/counted_objects.h"
#include "annotate/statistics/openings/fill_table.h"
#include "annotate/statistics/project_floors.h"
#include "annotate/text/entry/text_style_dialog.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// The cell functions below turn one row into the text of a column; the second parameter is part of
// their common signature and is ignored unless the text depends on it, as in HoleSize. Capitals
// are applied here, to the shown text alone: row.number keeps its spelling, so c1 reads C1 in the
// table while the row stays as it was counted. Without drawing settings the number is shown as it
// is.
CString Number(const TOpeningTableItem& row, const CString&) {
  const TDbConfig* const drawing = FindDwgGlobal();
  CString number = row.number;
  if (drawing && drawing->GetFlag(TDbConfig::kCapitalNumbers)) number.MakeUpper();
  return number;
}
CString Count(const TOpeningTableItem& row, const CString&) {
  return Formatted(L"%d", row.count);
}
CString Kind(const TOpeningTableItem& row, const CString&) {
  return row.kindName;
}

// PickObjects and CollectOpeningRows play no part here: the list only ties the names of a column
// to the function that fills it. Holes use FieldsOfHoles instead.
OpeningFields FieldsOfOpenings() {
  return {{{L"类别"}, L"类别", Kind},
          {{L"设计编号"}, L"设计编号", Number, true},
          {{L"洞口尺寸"}, L"洞口尺寸", [](const auto& row, const CString&) { return row.size; }, true},
          {{L"宽"}, L"宽", [](const auto& row, const CString&) { return row.GetSizeWidthText(); }, true},
          {{L"高"}, L"高", [](const auto& row, const CString&) { return row.GetSizeHeightText(); }},
          {{L"总计"}, L"总计", Count}};
}

// Round holes have a diameter.
CString Length(const TOpeningTableItem& row, const CString& length) {
  // The diameter sign %%c goes before a text that is there; an empty length stays empty, so that
  // no sign stands alone. A round 300 gives %%c300.
  constexpr int kRound = 1;
  return row.holeType == kRound && !length.IsEmpty() ? L"%%c" + length : length;
}

// The depth is added only where the head of the column asks for it and a depth is known. A hole of
// 600X400 with depth 150 gives 600X400X150 under such a head, and a round one of 300 gives
// %%c300X150. For a hole that goes through, the wall's thickness takes the place of the word 贯穿,
// which is no length.
CString HoleSize(const TOpeningTableItem& row, const CString& head) {
  constexpr int kRound = 1;
  const CString size = row.holeType == kRound ? Length(row, row.GetSizeWidthText()) : row.size;
  const CString depth = row.depth == L"贯穿" ? row.wallThickness : row.depth;
  return head.Find(L"深度") < 0 || depth.IsEmpty() ? size : size + L"X" + depth;
}

// An elevation of 300 mm gives 0.300 in metres with iPrecision 1 and 0.30 with 0; in millimetres
// it is the plain 300. With datum and unit around it the first becomes 洞底标高0.300M. An elevation
// that is not known leaves the cell empty, without datum or unit.
CString Elevation(const TOpeningTableItem& row, const HoleElevationLook& look) {
  if (!row.elevation) return CString();
  CString text;
  if (look.iElevationUnit == 1)
    text.Format(L"%d", *row.elevation);
  else
    text = RoundedText(*row.elevation / 1000.0, look.iPrecision == 1 ? 3 : 2);
  if (look.bElevationDatum) text = row.elevationKind + text;
  if (look.bElevationUnit) text += look.iElevationUnit == 0 ? L"M" : L"mm";
  return text;
}

// The look is captured by value, so the fields stay valid after the reference has gone. They also
// keep the look of the moment: after a change in the dialog the list has to be built anew.
OpeningFields FieldsOfHoles(const HoleElevationLook& look) {
  return {{{L"类别", L"类型"}, L"类别", Kind},
          {{L"设计编号"}, L"设计编号", Number, true},
          {{L"洞口尺寸"}, L"洞口尺寸", HoleSize, true},
          {{L"宽度"},
           L"宽",
           [](const auto& row, const CString&) { return Length(row, row.GetSizeWidthText()); },
           true},
          {{L"高度"},
           L"高",
           [](const auto& row, const CString&) { return Length(row, row.GetSizeHeightText()); }},
          {{L"深度"}, L"深", [](const auto& row, const CString&) { return row.depth; }},
          {{L"标高"}, L"", [look](const auto& row, const CString&) { return Elevation(row, look); }, true},
          {{L"总计"}, L"总计", Count}};
}

struct Words {
  const wchar_t *first, *later;  // prompts of the selection
  OpeningTableWords table;
};

// Selects until Enter. False: nothing is to be counted.
bool PickObjects(CSheetSettingsDlg& settings, HoleFilter holes, const Words& words, TPickEntSet& all) {
  for (;;) {
    const bool isFirst = all.Length() == 0;
    TPickEntSet picked;
    wchar_t letter = 0;
    const int answer =
        SelectOpenings(isFirst ? words.first : words.later, picked,
                       CountedTypes(settings.m_settings.StatObjectPos, holes == HoleFilter::kOnly),
                       settings.m_settings.Block != 0, holes, isFirst ? L"S" : L"", letter);
    if (answer == RTKWORD) {
      settings.DoModal();
    } else if (answer == RTNORM) {
      TakeRound(all, picked);
    } else {
      return answer == RTNONE && all.Length() > 0;
    }
  }
}

template <class FieldsOf>
void MakeTable(CSheetSettingsDlg& settings, HoleFilter holes, const Words& words, const FieldsOf& fieldsOf) {
  // Counting and drawing repeat as long as DrawOpeningTable answers RTKWORD. The rows are built
  // from nothing in each round, or the counts would add up, and fieldsOf is called again so that a
  // changed look shows.
  TPickEntSet picked;
  if (PickObjects(settings, holes, words, picked)) {
    const AcDbObjectIdArray ids = picked.AsIdArray();
    // As they were picked; the settings may change before the next round.
    const CString types = CountedTypes(settings.m_settings.StatObjectPos, holes == HoleFilter::kOnly);
    for (int answer = RTKWORD; answer == RTKWORD;) {
      OpeningRows rows;
      CollectOpeningRows(FindCounted({ids.begin(), ids.end()}, types), settings.m_settings.bSection != 0,
                         rows);
      // One condition serves both commands: kOnly drops the rows that are no holes, kNone those
      // that are.
      std::erase_if(rows, [&](const auto& row) { return row.IsHole() != (holes == HoleFilter::kOnly); });
      SortOpeningRows(rows);
      answer = DrawOpeningTable(settings, fieldsOf(), rows, words.table);
    }
  }
  // Reached also when the selection was given up, so nothing stays lit.
  picked.Unhighlight();
}

}  // namespace

void TStatOp() {
  const ModuleResources resources;
  CSelectSheetDlg settings(L"DoorWindowSheet", L"Sheet(00000002)");
  MakeTable(settings, HoleFilter::kNone,
            {L"\n请选择门窗或[设置(S)]<退出>:",
             L"\n请选择门窗:",
             {L"此门窗表表头已删除!请重新选择表头!", L"\n请点取门窗表位置(左上角点)<退出>: "}},
            FieldsOfOpenings);
}

// Counts again whenever the settings change.
void TPrjOp() {
  // Each round reads all floors again, since the settings decide which types count and whether
  // blocks are searched.
  const ModuleResources resources;
  CSelectSheetDlg settings(L"DoorWindowSheetSum", L"Sheet(00000003)");
  for (int answer = RTKWORD; answer == RTKWORD;) {
    const int count = CountProjectFloors();
    if (count == 0) return;
    const CString types = CountedTypes(settings.m_settings.StatObjectPos, false);
    OpeningRows rows;
    FloorColumns floors;
    // Labels and factors are pushed once per floor in the order of floor.index, also for a floor
    // without openings, so columns and counts keep in step. With factor 3, two windows of a floor
    // are told as 2X3=6.
    const bool isWhole =
        ForProjectFloors(L"门窗表", types, settings.m_settings.Block != 0, [&](const ProjectFloor& floor) {
          floors.labels.push_back(floor.label);
          floors.factors.push_back(floor.factor);
          OpeningRows floorRows;
          CollectOpeningRows(floor.objects, settings.m_settings.bSection != 0, floorRows);
          AddFloorRows(floorRows, floor.index, count, floor.factor, floor.drawing, rows);
        });
    // A floor that failed leaves rows of those before it; they are dropped rather than drawn as if
    // they were the whole building.
    if (!isWhole) return;
    std::erase_if(rows, [](const auto& row) { return row.IsHole(); });
    SortOpeningRows(rows);
    answer = DrawOpeningTable(
        settings, FieldsOfOpenings(), rows,
        {L"此门窗总表表头已删除!请重新选择表头!", L"\n请点取门窗表位置(左上角点)或[设置(S)]<退出>: ", L"S"},
        floors);
  }
}

void TWDTabStyle() {
  const AcDbObjectId style = InitTextStyle(kTextStatistics);
  // Leaves before TEXTSTYLE is touched when there is no style to edit.
  if (style.isNull()) return;
  const TPushVarStr current(L"TEXTSTYLE", VekExport::GetSymbolName(style));
  const ModuleResources resources;
  const DwgConfigModeScope mode(1);
  CTextStyleDlg(MainFrame()).DoModal();
}

void TStaticHole() {
  const ModuleResources resources;
  CSelectSheetHoleDlg settings;
  // The lambda reads settings.m_look at each call, so a look changed between two rounds of
  // MakeTable is used in the next.
  MakeTable(settings, HoleFilter::kOnly,
            {L"\n请选择洞口或[设置(S)]<退出>:",
             L"\n请选择洞口:",
             {L"此留洞表表头已删除!请重新选择表头!", L"\n请点取留洞表位置(左上角点)<退出>:"}},
            [&] { return FieldsOfHoles(settings.m_look); });
}
