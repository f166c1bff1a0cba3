// Fills templates with openings.
#include "annotate/statistics/openings/fill_table.h"

#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/statistics/templates/place_sheets.h"
#include "annotate/statistics/templates/sheet_templates.h"
#include "annotate/table/pieces.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

namespace {

void Warn(const wchar_t* message) {
  MainFrame()->MessageBox(message, L"岱衡软件", MB_ICONEXCLAMATION);
}

struct Column {
  int index = -1;
  CString head;
};

class Filling {
 public:
  Filling(TDbSheet& table, const OpeningFields& fields)
      : table_(table), fields_(fields), columns_(fields.size()), first_(table.GetRowNum() - 1) {
    for (int column = 0; column < table.GetColumnNum(); column++) Match(column);
  }
  bool HasColumns() const {
    return std::count_if(columns_.begin(), columns_.end(), [](const Column& c) { return c.index >= 0; }) > 1;
  }

  void Fill(const OpeningRows& rows) {
    int row = first_;
    for (const TOpeningTableItem& item : rows) {
      table_.GetRow(row)->SetRowHeightStyle(TSheetRow::kAutomatic);
      table_.AddRowAt(row + 1);
      table_.CopyRow(row, row + 1);
      for (size_t i = 0; i < fields_.size(); i++)
        if (columns_[i].index >= 0) WriteCell(row, columns_[i], fields_[i].text(item, columns_[i].head));
      row++;
    }
    table_.RemoveRow(row);
    for (size_t i = 0; i < fields_.size(); i++)
      if (fields_[i].isFitted) FitColumnWidth(columns_[i].index);
    table_.CalculateRowHeight(0, table_.GetRowNum() - 1);
    MergeEqualColumnCells(columns_[0].index);
  }

 private:
  // The marker of a field that has its column already still speaks for that field.
  void Match(int column) {
    const CString head = table_.ShownCell(first_ - 1, column).GetText();
    const auto hasMarker = [&](const OpeningField& field) {
      return std::any_of(field.markers.begin(), field.markers.end(), [&](const wchar_t* marker) {
        return head.Find(L"(" + CString(marker) + L")") >= 0 ||
               head.Find(L"（" + CString(marker) + L"）") >= 0;
      });
    };
    const auto hasCharacters = [&](const OpeningField& field) {
      const CString wanted = field.characters;
      for (int i = 0; i < wanted.GetLength(); i++)
        if (head.Find(wanted[i]) < 0) return false;
      return !wanted.IsEmpty();
    };
    auto field = std::find_if(fields_.begin(), fields_.end(), hasMarker);
    if (field == fields_.end()) field = std::find_if(fields_.begin(), fields_.end(), hasCharacters);
    if (field == fields_.end()) return;
    if (Column& found = columns_[field - fields_.begin()]; found.index < 0) found = {column, head};
  }

  void WriteCell(int row, const Column& column, const CString& text) {
    if (!text.IsEmpty()) table_(row, column.index)->SetText(text);
  }

  double TextWidth(int row, int column) const {
    TDbMText text;
    text.SetPScale(table_.GetPScale());
    const AcDbObjectId style = table_.GetCellTextStyle(row, column);
    text.SetStyleId(style.isNull() ? InitTextStyle(kTextTable) : style);
    text.SetHeight(table_.GetCellTextHeight(row, column, 1), 1);
    text.SetText(table_(row, column)->GetText());
    return text.GetShowWidth() / table_.GetPScale();
  }

  // Texts over several columns do not count.
  void FitColumnWidth(int column) {
    if (column < 0) return;
    double width = table_.GetColumn(column)->GetWidth();
    constexpr double kMargins = 0.6;
    for (int row = 0; row < table_.GetRowNum(); row++) {
      const TGridRange* const range = table_(row, column)->GetRange();
      if (!range || range->Count(TGridRange::kColumn) == 1)
        width = std::max(width, std::ceil(TextWidth(row, column) + kMargins));
    }
    table_.GetColumn(column)->SetWidth(width);
  }

  void MergeEqualColumnCells(int column) {
    if (column < 0) return;
    for (int begin = first_; begin < table_.GetRowNum();) {
      int end = begin + 1;
      while (end < table_.GetRowNum() && table_(end, column)->GetText() == table_(begin, column)->GetText())
        end++;
      if (end - begin > 1) table_.MergeCells(begin, column, end - 1, column);
      begin = end;
    }
  }

  TDbSheet& table_;
  const OpeningFields& fields_;
  std::vector<Column> columns_;
  const int first_;  // row of openings
};

}  // namespace

bool DrawOpeningTable(CSheetSettingsDlg& settings, const OpeningFields& fields, const OpeningRows& rows,
                      const OpeningTableWords& words) {
  std::unique_ptr<TDbSheet> table;
  while (!(table = LoadSheetTemplate(settings.GetTemplate()))) {
    Warn(words.noTemplate);
    if (settings.DoModal() != IDOK) return false;
  }
  if (table->GetRowNum() < 2) {
    AfxMessageBox(L"表格错误,先设置表格!");
    return false;
  }
  Filling filling(*table, fields);
  if (!filling.HasColumns()) {
    Warn(L"表格错误,至少匹配两个字段!");
    return false;
  }
  settings.TemplateServes();
  const int headerRows = table->GetRowNum() - 1;
  TakeOutMarkers(*table);
  filling.Fill(rows);
  if (!table->IsValid()) return false;

  table->SetLocation(UcsToWcs({}));
  table->SetRotation(UcsAngleToWcs(0));
  SheetPieces pieces;
  if (settings.m_settings.bSplit) pieces = CutByRows(*table, headerRows, settings.m_settings.iNumber, true);
  pieces.insert(pieces.begin(), std::move(table));
  return PlaceSheets(std::move(pieces), words.prompt) == RTNORM;
}
