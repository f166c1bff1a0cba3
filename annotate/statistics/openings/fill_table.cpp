// Fills templates with openings.
#include "annotate/statistics/openings/fill_table.h"

#include <algorithm>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/table/pieces.h"
#include "annotate/table/templates/place_sheets.h"
#include "annotate/table/templates/sheet_templates.h"

namespace {

// Turns a template sheet into a table of openings and lets the user place it. DrawOpeningTable
// loads the template and builds a Filling, which matches header cells to fields; then come the
// floor columns, the removal of the markers, the rows and at last PlaceSheets, with further pieces
// if the settings ask for a split. The order matters, since both the matching and the search for
// the floor column read markers that TakeOutMarkers takes away. The last row of the template is
// the pattern for openings, the one above it the header.
void Warn(const wchar_t* message) {
  Tell(*MainFrame(), message, MB_ICONEXCLAMATION);
}

struct Column {
  // Negative as long as no column of the template shows the field.
  int index = -1;
  // The header text as it was when matched, markers included; the field's text function gets it.
  CString head;
};

class Filling {
 public:
  Filling(TDbSheet& table, const OpeningFields& fields, const FloorColumns& floors)
      : table_(table),
        fields_(fields),
        floors_(floors),
        columns_(fields.size()),
        first_(table.GetRowNum() - 1) {
    // The table needs two rows by now, because Match reads the one above first_. Going from left
    // to right, the leftmost fitting column gets the field.
    for (int column = 0; column < table.GetColumnNum(); column++) Match(column);
  }
  bool HasColumns() const {
    return std::count_if(columns_.begin(), columns_.end(), [](const Column& c) { return c.index >= 0; }) > 1;
  }

  // Before the markers go.
  void MakeFloorColumns() {
    for (int column = 0; column < table_.GetColumnNum() && floorColumn_ < 0; column++)
      if (table_.ShownCell(first_ - 1, column).GetText().Find(L"楼层名") >= 0) floorColumn_ = column;
    if (floorColumn_ < 0) return;
    // room is the number of columns from the marker up to the column of the last field. With the
    // marker in 4, the last field in 6 and five floors, room is 2, three columns are added and the
    // last field moves to 9. If the last field has no column, room is negative and none are added.
    const int floors = static_cast<int>(floors_.labels.size()), room = columns_.back().index - floorColumn_;
    const int added = room > 0 ? std::max(floors - room, 0) : 0;
    for (int i = 0; i < added; i++) table_.AddColumnAt(floorColumn_ + 1);
    // Columns behind the inserted ones have moved, so their stored indices must follow before Fill
    // uses them.
    for (Column& column : columns_)
      if (column.index > floorColumn_) column.index += added;
    for (int i = 0; i < floors && HasFloorColumn(i); i++)
      table_.ShownCell(first_ - 1, floorColumn_ + i).SetText(floors_.labels[i]);
  }

  void Fill(const OpeningRows& rows) {
    int row = first_;
    for (const TOpeningTableItem& item : rows) {
      table_.GetRow(row)->SetRowHeightStyle(TSheetRow::kAutomatic);
      // The pattern row is copied below before anything is written to it, so each opening starts
      // from the template's own cells.
      table_.AddRowAt(row + 1);
      table_.CopyRow(row, row + 1);
      for (size_t i = 0; i < fields_.size(); i++)
        if (columns_[i].index >= 0)
          WriteCell(row, columns_[i].index, fields_[i].text(item, columns_[i].head));
      for (size_t i = 0; i < item.floorCounts.size() && floorColumn_ >= 0 && HasFloorColumn(i); i++)
        WriteCell(row, floorColumn_ + static_cast<int>(i),
                  FloorText(item.floorCounts[i], floors_.factors[i]));
      row++;
    }
    // One unused copy of the pattern is left below the last opening; without any openings it is
    // the pattern itself.
    table_.RemoveRow(row);
    for (size_t i = 0; i < fields_.size(); i++)
      if (fields_[i].isFitted) FitColumnWidth(table_, columns_[i].index);
    for (size_t i = 0; i < floors_.labels.size() && floorColumn_ >= 0 && HasFloorColumn(i); i++)
      FitColumnWidth(table_, floorColumn_ + static_cast<int>(i));
    // After the widths, since automatic heights depend on how the texts wrap.
    table_.CalculateRowHeight(0, table_.GetRowNum() - 1);
    MergeEqualColumnCells(columns_[0].index);
  }

 private:
  // The marker of a field that has its column already still speaks for that field.
  void Match(int column) {
    const CString head = table_.ShownCell(first_ - 1, column).GetText();
    // Takes the marker in ASCII or full-width brackets.
    const auto hasMarker = [&](const OpeningField& field) {
      return std::any_of(field.markers.begin(), field.markers.end(), [&](const wchar_t* marker) {
        return head.Find(L"(" + CString(marker) + L")") >= 0 ||
               head.Find(L"（" + CString(marker) + L"）") >= 0;
      });
    };
    // The characters may stand in any order and with others between them; an empty string never
    // matches.
    const auto hasCharacters = [&](const OpeningField& field) {
      const CString wanted = field.characters;
      for (int i = 0; i < wanted.GetLength(); i++)
        if (head.Find(wanted[i]) < 0) return false;
      return !wanted.IsEmpty();
    };
    // Markers of all fields are tried before the characters of any, so a marker wins over a looser
    // fit of an earlier field.
    auto field = std::find_if(fields_.begin(), fields_.end(), hasMarker);
    if (field == fields_.end()) field = std::find_if(fields_.begin(), fields_.end(), hasCharacters);
    if (field == fields_.end()) return;
    if (Column& found = columns_[field - fields_.begin()]; found.index < 0) found = {column, head};
  }

  bool HasFloorColumn(size_t floor) const {
    return floorColumn_ + static_cast<int>(floor) < table_.GetColumnNum();
  }
  static CString FloorText(int count, int factor) {
    CString text;
    // Three openings on a floor that stands for four read 3X4=12; a count of 0 gives an empty
    // text.
    if (count > 0) text.Format(factor > 1 ? L"%dX%d=%d" : L"%d", count, factor, count * factor);
    return text;
  }

  void WriteCell(int row, int column, const CString& text) {
    // An empty text leaves what the template has in the cell.
    if (!text.IsEmpty()) table_(row, column)->SetText(text);
  }

  void MergeEqualColumnCells(int column) {
    if (column < 0) return;
    for (int begin = first_; begin < table_.GetRowNum();) {
      int end = begin + 1;
      // Each cell is compared with the first of its run, so kinds A, A, B merge the first two rows
      // only.
      while (end < table_.GetRowNum() && table_(end, column)->GetText() == table_(begin, column)->GetText())
        end++;
      if (end - begin > 1) table_.MergeCells(begin, column, end - 1, column);
      begin = end;
    }
  }

  TDbSheet& table_;
  const OpeningFields& fields_;
  const FloorColumns& floors_;
  // Parallel to fields_: the same index means the same field.
  std::vector<Column> columns_;
  int floorColumn_ = -1;  // of the first floor
  const int first_;       // row of openings
};

}  // namespace

int DrawOpeningTable(CSheetSettingsDlg& settings, const OpeningFields& fields, const OpeningRows& rows,
                     const OpeningTableWords& words, const FloorColumns& floors) {
  // RTKWORD has the caller count again with the new settings; leaving the dialog otherwise ends in
  // RTCAN.
  const auto chooseAnother = [&] { return settings.DoModal() == IDOK ? RTKWORD : RTCAN; };
  std::unique_ptr<TDbSheet> table = LoadSheetTemplate(settings.GetTemplate());
  if (!table) {
    Warn(words.noTemplate);
    return chooseAnother();
  }
  if (table->GetRowNum() < 2) {
    AfxMessageBox(L"表格错误,先设置表格!");
    return chooseAnother();
  }
  Filling filling(*table, fields, floors);
  if (!filling.HasColumns()) {
    Warn(L"表格错误,至少匹配两个字段!");
    return chooseAnother();
  }
  settings.TemplateServes();
  // Taken before Fill, which changes the number of rows.
  const int headerRows = table->GetRowNum() - 1;
  filling.MakeFloorColumns();
  TakeOutMarkers(*table);
  filling.Fill(rows);
  if (!table->IsValid()) return RTERROR;

  table->SetLocation(UcsToWcs({}));
  table->SetRotation(UcsAngleToWcs(0));
  SheetPieces pieces;
  if (settings.m_settings.bSplit) pieces = CutByRows(*table, headerRows, settings.m_settings.iNumber, true);
  // CutByRows still reads the table, so it is moved only now, to the front of the pieces.
  pieces.insert(pieces.begin(), std::move(table));
  const int answer = PlaceSheets(std::move(pieces), words.prompt, words.settings);
  // The answer stays RTKWORD however the dialog is closed.
  if (answer == RTKWORD) settings.DoModal();
  return answer;
}
