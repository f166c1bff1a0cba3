// TStatVolume and TPrjVolume: how much concrete and masonry a plan or a whole building has.
#include <algorithm>
#include <cmath>
#include <map>
#include <memory>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/statistics/commands.h"
#include "annotate/statistics/project_floors.h"
#include "annotate/table/contents_dialog.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/plan_parts.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// Turns walls and columns into rows of counts and cubic metres and draws them as a table. Both
// commands hand lists of placed objects to CollectVolumeRows, one for the selection or one for
// each floor of the project. While a list is collected, SharedParts and CountedColumns keep
// concrete that overlaps between placements from counting twice. The rows then go to a draw
// function, and the finished table is shown for editing and placed at a picked point.
constexpr wchar_t kTypes[] = L"VEK_WALL,VEK_COLUMN";

struct VolumeRow {
  CString type, material;
  int count = 0;
  double volume = 0;                 // cubic metres
  // Unlike volume, these are not multiplied by the floor's factor. For a single plan the vector
  // stays empty.
  std::vector<double> floorVolumes;  // of a building: on each of its floors
};
using VolumeRows = std::map<std::pair<std::wstring, std::wstring>, VolumeRow>;  // by type and material

// The key holds the material in lower case, so "C30" and "c30" share a row, and the row shows the
// spelling that came first. The map's key order is also the order of the table's rows.
void Add(VolumeRows& rows, const wchar_t* type, const CString& material, int count, double volume) {
  VolumeRow& row = rows[{type, CString(material).MakeLower().Std()}];
  // A count of 0 marks a row that operator[] has just made, so callers have to pass a count of at
  // least 1.
  if (row.count == 0) row.type = type, row.material = material;
  row.count += count;
  row.volume += volume;
}

// What walls and columns of different drawings and blocks share is built once.
class SharedParts {
 public:
  // Keeps the addresses of the objects, so the vector has to outlive this instance, and Of() has
  // to get an element of that vector, not a copy.
  explicit SharedParts(const std::vector<CountedObject>& objects) {
    const auto isElsewhere = [&](const CountedObject& object) { return object.place != objects[0].place; };
    // Also returns for an empty list, where the lambda and its objects[0] are not reached.
    if (std::none_of(objects.begin(), objects.end(), isElsewhere)) return;
    for (const CountedObject& object : objects) {
      const auto* const wall = TDbWall::cast(LiveObject(object.id));
      const auto* const column = TDbColumn::cast(LiveObject(object.id));
      if (!wall && !column) continue;
      Footprint print;
      if (wall) print = wall->GetFootprint();
      if (column)
        column->GetColumnData().GetOutline(print.outline), print.height = column->GetColumnData().height;
      // Outlines are compared in the world, the one system that different placements share. The
      // empty box is filled just below.
      parts_.push_back({&object, column != nullptr, Moved(print, object.toWorld), {}});
      TADSGePoint3d low, high;
      parts_.back().print.outline.GetExtend(low, high);
      parts_.back().box = {low, high};
    }
  }

  // Columns elsewhere, and walls there that were counted before this one; as its own block has them.
  std::vector<Footprint> Of(const CountedObject& wall) const {
    std::vector<Footprint> shared;
    const auto own =
        std::find_if(parts_.begin(), parts_.end(), [&](const Part& part) { return part.object == &wall; });
    // Nothing was gathered, or the object is not among the parts: the wall then gets no foreign
    // footprints.
    if (own == parts_.end()) return shared;
    // The wall's volume is later divided by its own drawing's cubic metre, so the footprints have
    // to return to its coordinates.
    const auto fromWorld = wall.toWorld.inverse();
    // The parts keep the order of the objects, which decides who gives way. If walls A and B of
    // different places overlap and A comes first, A gets nothing and B gets A's footprint, so the
    // overlap is handed over once. Columns are handed over wherever they stand in the list. The
    // boxes sort out distant parts cheaply.
    for (auto part = parts_.begin(); part != parts_.end(); ++part)
      if (part->object->place != wall.place && (part->isColumn || part < own) && Touch(part->box, own->box))
        shared.push_back(Moved(part->print, fromWorld));
    return shared;
  }

 private:
  struct Part {
    // Its address identifies the part when Of() looks for its wall.
    const CountedObject* object;
    bool isColumn;
    Footprint print;  // in the world
    AcDbExtents box;
  };
  // Works on its own copy. The height is a plain number beside the outline and has to be scaled
  // separately: 3000 at a scale of 0.5 becomes 1500.
  static Footprint Moved(Footprint print, const AcGeMatrix3d& m) {
    print.outline.TransformBy(m);
    print.height *= m.scale();
    return print;
  }

  std::vector<Part> parts_;  // empty: all lie together
};

// Columns between copied units lie on each other, and one of them is built.
class CountedColumns {
 public:
  // Remembers a new column as it answers, so a second call for the same column returns false. Ask
  // once for each column.
  bool IsNew(const CountedObject& object, const TColumnData& column) {
    const AcGePoint3d centre = object.toWorld * AcGePoint3d(column.GetLocation());
    // A volume grows with the cube of the scale: at scale 2 it is 8 times as large.
    const double scale = object.toWorld.scale(), volume = column.GetVolume() * std::pow(scale, 3);
    const double near = object.unit * scale;  // a millimetre
    const bool isKnown = std::any_of(columns_.begin(), columns_.end(), [&](const auto& other) {
      // Both have to agree: centres less than a millimetre apart and volumes within a thousandth.
      // A column of clearly different size on the same centre still counts.
      return centre.distanceTo(other.first) < near && std::abs(volume - other.second) < volume * 1e-3;
    });
    if (!isKnown) columns_.emplace_back(centre, volume);
    return !isKnown;
  }

 private:
  std::vector<std::pair<AcGePoint3d, double>> columns_;  // their centres and volumes in the world
};

VolumeRows CollectVolumeRows(const std::vector<CountedObject>& objects) {
  VolumeRows rows;
  // Needs the whole list before the loop, because a wall may overlap a column that comes later.
  const SharedParts shared(objects);
  CountedColumns columns;
  for (const CountedObject& object : objects) {
    const auto* const entity = AcDbEntity::cast(LiveObject(object.id));
    if (!entity) continue;
    // Object.unit is a millimetre in the units of the object's drawing. With a unit of 1, a cubic
    // metre is 1e9 cubic units; with 0.001 it is 1.
    const double metre = 1000 * object.unit, unit = metre * metre * metre;
    const auto* const wall = TDbWall::cast(entity);
    // Has3D() comes before IsNew(), so a flat column is not remembered and cannot hide a solid one
    // on the same spot. A repeated column falls through to the wall branch, where wall is null,
    // and adds nothing.
    if (const auto* const column = TDbColumn::cast(entity);
        column && column->GetColumnData().Has3D() && columns.IsNew(object, column->GetColumnData()))
      Add(rows, L"柱", column->GetMaterialText(), 1, column->GetColumnData().GetVolume() / unit);
    else if (wall && wall->GetWallData().Has3D() && wall->GetWallData().GetUsageFlag() == 0)
      Add(rows, L"墙", wall->GetWallData().GetStyleText(), 1, wall->GetVolume(shared.Of(object)) / unit);
  }
  return rows;
}

CString Volume(double volume) {
  return RoundedText(volume, 3);
}
CString Count(int count) {
  return Formatted(L"%d", count);
}

// Centred texts, large heads and a title outside the border. Null: there is no text style.
std::unique_ptr<TDbSheet> NewTable(const wchar_t* title, int rows, int columns, int headerRows) {
  const AcDbObjectId textStyle = InitTextStyle(kTextStatistics);
  if (textStyle.isNull()) return nullptr;
  auto table = std::make_unique<TDbSheet>();
  table->SetPScale(DocGetPScale());
  table->SetRotation(UcsAngleToWcs(0));
  table->InitSheet(rows, columns, 7, 14);
  TGridStyle& style = table->GetGridStyle();
  style.SetOverrideAll(1);
  style.SetTextWrap(0);
  style.SetTextHeight(3.5);
  style.SetHorMode(1);
  style.SetVerMode(2);
  style.SetTextStyleId(textStyle);
  style.SetTextColor(g_nGridSheetTextColor);
  TGridStyle& titleStyle = table->GetTitle().GetCell().GetGridStyle();
  titleStyle.SetTextStyleId(InitTextStyle(kTextTableTitle));
  titleStyle.SetTextColor(g_nGridSheetTextColor);
  // The flag goes with the height on the cell itself. Heads get 4 and the title 8, against 3.5 in
  // the table's own style.
  const auto setHeight = [](TGridCell& cell, double height) {
    cell.GetGridStyle().SetFlagBit(TGridStyle::kTextHeight);
    cell.GetGridStyle().SetTextHeight(height);
  };
  table->SetTitleText(title);
  table->SetTitleHeight(16, kPaper);
  setHeight(table->GetTitle().GetCell(), 8);
  table->GetTitle().GetDividerStyle().SetDividerFlag(TDividerStyle::kNone);
  for (int row = 0; row < headerRows; row++)
    for (int column = 0; column < columns; column++) setHeight(*(*table)(row, column), 4);
  return table;
}

// Writes to row 0 only; a second head row is left to the caller.
void SetColumn(TDbSheet& table, int column, double width, const wchar_t* head) {
  table.GetColumn(column)->SetWidth(width);
  table(0, column)->SetText(head);
}

// The user sees its texts first and may change them.
void PlaceTable(std::unique_ptr<TDbSheet> table, const wchar_t* prompt) {
  // At each early return the unique_ptr deletes the table, so nothing stays behind in the drawing.
  if (!table->IsValid()) return;
  for (int column = 0; column < table->GetColumnNum(); column++) FitColumnWidth(*table, column);
  {
    // The block ends the resource switch before the prompt for the corner.
    const ModuleResources resources;
    if (CGridSheetDlg(table.get(), MainFrame()).DoModal() != IDOK) return;
  }
  TADSGePoint3d corner;
  if (VekExport::GetPickPoint(nullptr, prompt, corner) != RTNORM) return;
  // The point is picked in the user's coordinate system, while the table is located in the world.
  table->SetLocation(UcsToWcs(corner));
  // With a valid id the drawing owns the table, and deleting it here as well would destroy it
  // twice. With a null id the unique_ptr still deletes it.
  if (!table->AddToCSpace(1).IsNull()) (void)table.release();
}

void DrawVolumes(const VolumeRows& rows) {
  auto table = NewTable(L"体积表", static_cast<int>(rows.size()) + 1, 5, 1);
  if (!table) return;
  SetColumn(*table, 0, 14, L"类型");
  SetColumn(*table, 1, 22, L"材料");
  SetColumn(*table, 2, 10, L"数量");
  SetColumn(*table, 3, 30, L"体积");
  SetColumn(*table, 4, 50, L"备注");
  int row = 1;
  for (const auto& [key, item] : rows) {
    int column = 0;
    // Fills columns 0 to 3; the remarks in column 4 stay blank.
    for (const CString& text : {item.type, item.material, Count(item.count), Volume(item.volume)})
      (*table)(row, column++)->SetText(text);
    row++;
  }
  PlaceTable(std::move(table), L"\n体积表位置(左上角点)");
}

// Column 3 + i belongs to floors[i] and floorVolumes[i], so both have to follow the same order.
// With 3 floors there are 8 columns: floors in 3 to 5, the total in 6 and remarks in 7.
void DrawProjectVolumes(const VolumeRows& rows, const std::vector<ProjectFloor>& floors) {
  const int count = static_cast<int>(floors.size());
  auto table = NewTable(L"体积总表", static_cast<int>(rows.size()) + 2, count + 5, 2);
  if (!table) return;
  SetColumn(*table, 0, 14, L"类型");
  SetColumn(*table, 1, 22, L"材料");
  SetColumn(*table, 2, 10, L"总数");
  for (int i = 0; i < count; i++) {
    // Only the first floor column carries the head, since the cells above the floors are merged
    // into one.
    SetColumn(*table, 3 + i, 15, i == 0 ? L"体积" : L"");
    (*table)(1, 3 + i)->SetText(floors[i].label + L"层");
  }
  SetColumn(*table, 3 + count, 15, L"总体积");
  SetColumn(*table, 4 + count, 50, L"备注");
  // These columns have no floor label in row 1, so their head spans both rows.
  for (const int column : {0, 1, 2, 3 + count, 4 + count}) table->MergeCells(0, column, 1, column);
  if (count > 1) table->MergeCells(0, 3, 0, 2 + count);
  int row = 2;
  for (const auto& [key, item] : rows) {
    std::vector<CString> texts{item.type, item.material, Count(item.count)};
    for (int i = 0; i < count; i++) {
      // A floor that stands for several shows one floor's volume and the factor, as in 12.345X3. A
      // zero stays plain.
      const bool standsForMore = floors[i].factor > 1 && item.floorVolumes[i] > 0;
      texts.push_back(Volume(item.floorVolumes[i]) +
                      (standsForMore ? L"X" + Count(floors[i].factor) : CString()));
    }
    texts.push_back(Volume(item.volume));
    for (size_t column = 0; column < texts.size(); column++)
      (*table)(row, static_cast<int>(column))->SetText(texts[column]);
    row++;
  }
  PlaceTable(std::move(table), L"\n体积表位置(左上角点)");
}

}  // namespace

void TStatVolume() {
  TPickEntSet picked;
  // A cancelled or empty selection ends the command without a table.
  if (SelectEntities(L"\n请选择墙和柱:", picked, TRBList(RTDXF0, WithReferences(kTypes))) != RTNORM) return;
  const AcDbObjectIdArray ids = picked.AsIdArray();
  DrawVolumes(CollectVolumeRows(FindCounted({ids.begin(), ids.end()}, kTypes)));
}

void TPrjVolume() {
  const int count = CountProjectFloors();
  if (count == 0) return;
  VolumeRows rows;
  std::vector<ProjectFloor> floors;
  // Floors are gathered as they are visited, and the table is drawn only if the run reports
  // success, so a broken run leaves no partial totals.
  const bool isWhole = ForProjectFloors(L"体积表", kTypes, true, [&](const ProjectFloor& floor) {
    floors.push_back(floor);
    for (const auto& [key, item] : CollectVolumeRows(floor.objects)) {
      // Totals cover all floors that this one stands for: 4 walls of 10 cubic metres in all, at
      // factor 3, add 12 and 30.
      Add(rows, item.type, item.material, item.count * floor.factor, item.volume * floor.factor);
      // The key matches the one Add() has just used, so this finds the same row. Resizing keeps
      // the volumes of earlier floors and gives 0 to floors without this material.
      rows[key].floorVolumes.resize(count);
      rows[key].floorVolumes[floor.index] = item.volume;
    }
  });
  if (isWhole) DrawProjectVolumes(rows, floors);
}
