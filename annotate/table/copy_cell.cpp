// TCopyCell: the text of a cell, or one that stands in the drawing, is put into other cells.
#include <optional>

#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// The cell that is copied has red text as long as this lives.
class SourceMark {
 public:
  // Puts one text into cell after cell until the user ends the command. The first picked cell, or
  // a later one picked with Ctrl held down, becomes the source; a text of the drawing can be taken
  // instead by keyword. Every other cell hit is written to. The constructor here turns the source
  // cell's text red and keeps its former style, which the destructor puts back when another source
  // is chosen or the command ends.
  SourceMark(TDbSheet& table, int row, int column)
      : table_(table.objectId()), row_(row), column_(column), style_(table(row, column)->GetGridStyle()) {
    constexpr int kRed = 1;
    TGridStyle marked = style_;
    marked.SetFlagBit(TGridStyle::kTextColor);
    marked.SetTextColor(kRed);
    table.assertWriteEnabled();
    table(row, column)->SetGridStyle(marked);
  }
  ~SourceMark() {
    // Reopened by its ID, since the table is not held open between picks; if it cannot be opened,
    // there is nothing to restore.
    const ObjectGuard<TDbSheet> table(table_, AcDb::kForWrite);
    TGridCell* const cell = table ? (*table)(row_, column_) : nullptr;
    if (!cell) return;
    table->assertWriteEnabled();
    cell->SetGridStyle(style_);
  }
  SourceMark(const SourceMark&) = delete;

 private:
  const AcDbObjectId table_;
  const int row_, column_;
  const TGridStyle style_;
};

class CellCopying {
 public:
  void Run() {
    const wchar_t* prompt = L"\n点取拷贝源单元格或 [选取文字(A)]<退出>:";
    for (;;) {
      const int answer = jig_.Pick(TSheetEdJig::kCell, prompt, L"A");
      if (answer == RTKWORD)
        PickText();
      else if (answer == RTNORM)
        UseCell();
      else
        return;
      // From the first text on, the prompt asks for a target and mentions Ctrl.
      if (text_) prompt = L"\n点取粘贴至单元格（按CTRL键重新选择复制源）或 [选取文字(A)]<退出>: ";
    }
  }

 private:
  void PickText() {
    TEntitySet picked;
    if (SelectEntity(L"\n请选择拷贝源文字<退出>:", picked, TRBList(RTDXF0, L"VEK_TEXT,TEXT")) != RTNORM)
      return;
    const ObjectGuard<AcDbEntity> entity(picked, AcDb::kForRead);
    if (entity) text_ = StringOf(*entity);
  }

  void UseCell() {
    const bool isSource = !text_ || VekExport::IsKeyPressed(VK_CONTROL);
    // Must come before the table is opened below: the mark's destructor opens its own table for
    // writing, which would fail if the guard already held the same one.
    if (isSource) mark_.reset();
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForWrite);
    int row = -1, column = -1;
    if (!table || !table->HitTestOnCell(jig_.GetPickPoint(), row, column)) return;
    if (!isSource) return WriteCell(*table, row, column, *text_);
    text_ = table->ShownCell(row, column).GetText();
    mark_.emplace(*table, row, column);
  }

  TSheetEdJig jig_;
  std::optional<CString> text_;
  std::optional<SourceMark> mark_;
};

}  // namespace

void TCopyCell() {
  const ScopedVariable snaps(L"OSMODE", 0);
  CellCopying().Run();
}
