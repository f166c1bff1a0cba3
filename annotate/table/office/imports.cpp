// Excel2Sheet, WPS2Sheet, Word2Sheet: cells that the user has copied in an office program become a new table,
// or fill one of the drawing.
#include <numbers>
#include <optional>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/entities.h"
#include "annotate/table/commands.h"
#include "annotate/table/office/imported_sheet.h"
#include "annotate/table/pieces.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/text/text_codes.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

namespace {

// Brings the first table found among the copied blocks into the drawing, as a new table or over
// the contents of a picked one. The commands differ only in the words and settings section they
// pass to ImportSheet. For a new table, MakeEntities builds the sheet, its pieces and the texts
// beside it, TDragMultiSheet drags them as one, and PlaceNewTable takes them out again once a
// point is given. For an update, UpdateTable drops a copied title row, checks the fit and leaves
// the writing to UpdateSheet.
struct ImportWords {
  const wchar_t* nothingCopied;
  const wchar_t* doesNotFit;
  const wchar_t* section;  // of the settings
};

using Entities = std::vector<std::unique_ptr<TDbEntity>>;

// Lets a jig, which handles a single entity, move several at once by passing drawing and
// transformation on to each of them. It owns them until TakeEntities moves them out.
class Dragged : public AcDbEntity {
 public:
  Entities entities;

 protected:
  bool subWorldDraw(AcGiWorldDraw* draw) const override {
    assertReadEnabled();
    for (const auto& entity : entities) entity->worldDraw(draw);
    return true;
  }
  Acad::ErrorStatus subTransformBy(const AcGeMatrix3d& m) override {
    assertWriteEnabled();
    for (const auto& entity : entities) entity->transformBy(m);
    return Acad::eOk;
  }
};

// Drags new entities by the corner of the first, which is a table. reference: where a rubber band begins.
class TDragMultiSheet : public TSymbEdJig {
 public:
  TDragMultiSheet(Entities entities, const std::optional<TADSGePoint3d>& reference) : reference_(reference) {
    // Must run before the entities are moved away in the next step. The first one has to be a
    // sheet, which MakeEntities sees to by adding the table first.
    m_ptCurrent = last_ = static_cast<const TDbSheet&>(*entities[0]).GetLocation();
    preview_.entities = std::move(entities);
  }
  DragStatus GetPoint(TADSGePoint3d& point) override {
    if (!reference_) return TSymbEdJig::GetPoint(point);
    AcGePoint3d acquired = point;
    const auto status = acquirePoint(acquired, *reference_);
    point = acquired;
    return status;
  }
  bool update() override {
    // The entities keep each shift, so only the step since the last update is applied: from x = 10
    // to x = 15 they move by 5. Without the new last_ below, the steps would add up wrongly.
    preview_.transformBy(AcGeMatrix3d::translation(m_ptCurrent - last_));
    last_ = m_ptCurrent;
    return true;
  }
  AcDbEntity* entity() const override { return &preview_; }
  // Leaves the jig with nothing to draw, so it belongs after the drag.
  Entities TakeEntities() { return std::move(preview_.entities); }

 private:
  const std::optional<TADSGePoint3d> reference_;
  TADSGePoint3d last_;
  // Mutable because entity() is const, yet returns a pointer through which the preview can be
  // changed.
  mutable Dragged preview_;
};

// The texts that were copied with a table stand above and below its first piece.
std::unique_ptr<TDbMText> TextBeside(const TDbSheet& table, const CString& text, bool above) {
  constexpr double kHeight = 3.5, kPageWidth = 100, kLineSpace = 1.5, kGap = 3;  // ps
  auto paragraph = std::make_unique<TDbMText>();
  paragraph->SetPScale(table.GetPScale());
  paragraph->SetStyleId(InitTextStyle(kTextTableTitle));
  paragraph->SetHeight(kHeight, kPaper);
  paragraph->SetPageWidth(kPageWidth, kPaper);
  paragraph->SetLineSpace(kLineSpace, kPaper);
  paragraph->SetRotation(table.GetAngle());
  paragraph->SetText(text);
  // Paper size times drawing scale: at a scale of 100, the gap of 3 is 300 drawn units.
  const double gap = kGap * table.GetPScale();
  // Measured from the table's corner at a right angle to its rows, upwards positive, and only
  // after the text is set, since its height counts. With scale 1, a text 10 high starts 13 above
  // the corner; the text below a table 50 high starts 53 under it.
  paragraph->SetLocation(
      PointAt(table.GetLocation(), table.GetAngle() + std::numbers::pi / 2,
              above ? gap + paragraph->GetExtents(kDrawn).y : -table.GetSheetHeight(1, kDrawn) - gap));
  return paragraph;
}

// As texts of the drawing write it.
OfficeDocument Copied() {
  OfficeDocument copied = ReadCopied();
  for (OfficeBlock& block : copied) {
    block.paragraph.text = WithPowers(block.paragraph.text);
    for (OfficeCell& cell : block.table.cells) cell.text = WithPowers(cell.text);
  }
  return copied;
}

class Import {
 public:
  // If no table was copied, table_ ends up equal to the number of blocks. Run tests for that
  // before anything calls Table().
  explicit Import(const ImportWords& words) : words_(words), copied_(Copied()) {
    while (table_ < copied_.size() && !copied_[table_].IsTable()) table_++;
  }

  void Run() {
    if (table_ == copied_.size()) {
      AfxMessageBox(words_.nothingCopied, MB_ICONEXCLAMATION);
      return;
    }
    if (AfxMessageBox(L"是否在图中新建一表格？Y-新建，N-更新(注意行列匹配)。", MB_YESNO) == IDYES)
      PlaceNewTable();
    else
      UpdateTable();
  }

 private:
  const OfficeTable& Table() const { return copied_[table_].table; }

  // Of further tables each row is a line.
  CString Texts(size_t first, size_t end) const {
    CString texts;
    const auto add = [&](const wchar_t* between, const CString& text) {
      // No separator goes before the first text, so empty paragraphs at the start vanish, while
      // later ones remain as blank lines.
      texts += (texts.IsEmpty() ? L"" : between) + text;
    };
    for (size_t i = first; i < end; i++) {
      if (!copied_[i].IsTable()) add(L"\r\n", copied_[i].paragraph.text);
      // No cell has row -1, so the first text of a further table starts a new line. Cells "a" and
      // "b" in one row and "c" in the next give "a  b" and then "c".
      int row = -1;
      for (const OfficeCell& cell : copied_[i].table.cells) {
        if (cell.text.IsEmpty()) continue;
        CString text = cell.text;
        // A break inside a cell would tear its row over two lines.
        text.Replace(L"\n", L" ");
        add(cell.row == row ? L"  " : L"\r\n", text);
        row = cell.row;
      }
    }
    return texts;
  }

  Entities MakeEntities(const ImportSettings& settings) const {
    Entities entities;
    auto table = MakeImportedSheet(Table(), settings);
    // No entities at all is how PlaceNewTable learns of the failure.
    if (!table) return entities;
    SheetPieces pieces;
    if (settings.IfSplitSheet)
      pieces = CutByRows(*table, settings.TableTitleRowNum, settings.SplitRowNum, false);
    // Still valid after the move below, which hands over the pointer but leaves the sheet itself
    // where it is.
    const TDbSheet& first = *table;
    entities.push_back(std::move(table));
    for (auto& piece : pieces) entities.push_back(std::move(piece));
    const CString before = Texts(0, table_), after = Texts(table_ + 1, copied_.size());
    if (!before.IsEmpty()) entities.push_back(TextBeside(first, before, true));
    if (!after.IsEmpty()) entities.push_back(TextBeside(first, after, false));
    return entities;
  }

  void PlaceNewTable() const {
    // The dialog is not shown here; constructing it is enough to read the stored settings.
    ImportSettings settings = CDlgExcel2Sheet(words_.section, nullptr).GetSettings();
    std::optional<TADSGePoint3d> reference;  // WCS
    // Each round builds the entities afresh, as the earlier ones go with their jig. That way
    // changed settings and a new reference point take effect in the next drag.
    for (;;) {
      Entities entities = MakeEntities(settings);
      if (entities.empty()) return;
      TDragMultiSheet jig(std::move(entities), reference);
      jig.SetPrompt(L"\n左上角点或 [设置(S)/参考点(R)]<退出>:");
      jig.SetKeyword(L"S R");
      int keyword = 0;
      const int answer = jig.DoIt(&keyword);
      if (answer == RTNORM) {
        for (auto& entity : jig.TakeEntities()) AddToSpaceOnDefaultLayer(std::move(entity));
        return;
      }
      if (answer != RTKWORD) return;
      // Keywords count from 0 in the order given to SetKeyword: 0 is S, 1 is R.
      if (keyword == 0) {
        const ModuleResources resources;
        CDlgExcel2Sheet dialog(words_.section, MainFrame());
        // After Cancel the old settings stay and the drag simply begins again.
        if (dialog.DoModal() == IDOK) settings = dialog.GetSettings();
        continue;
      }
      TADSGePoint3d point;
      if (acedGetPoint(nullptr, L"\n参考点:", point) != RTNORM) return;
      reference = UcsToWcs(point);
    }
  }

  void UpdateTable() const {
    ads_name name;
    TADSGePoint3d point;
    if (acedEntSel(L"\n请选择表格<退出>: ", name, point) != RTNORM || IsLockedForEdits(TEntitySet(name)))
      return;
    const ObjectGuard<TDbSheet> table(TEntitySet(name), AcDb::kForWrite);
    // A picked entity of another kind leaves the guard empty.
    if (!table) {
      AfxMessageBox(L"选择失败！ 请正确选择岱衡表格。", MB_ICONEXCLAMATION);
      return;
    }
    // Without this, a table of 5 rows exported with its title would come back as 6 rows and not
    // fit.
    const OfficeTable copied = WithoutTitle(Table(), *table);
    // Merged cells have to agree only for text documents, because UpdateSheet merges the cells of
    // a spreadsheet anew.
    const bool fits = copied.isOfText
                          ? MatchSheetLayout(*table, copied)
                          : table->GetRowNum() == copied.rows && table->GetColumnNum() == copied.columns;
    if (fits)
      UpdateSheet(*table, copied);
    else
      AfxMessageBox(words_.doesNotFit, MB_ICONEXCLAMATION);
  }

  // Only a reference: the words are a temporary of the calling command, which lives until
  // ImportSheet returns.
  const ImportWords& words_;
  const OfficeDocument copied_;
  size_t table_ = 0;  // the first one in what was copied
};

void ImportSheet(const ImportWords& words) {
  const ScopedVariable dynamicInput(L"DYNMODE", 0);
  Import(words).Run();
}

}  // namespace

void Excel2Sheet() {
  ImportSheet({L"请先打开一EXCEL文件，并框选中要复制的单元格!",
               L"表格行数或列数不匹配！ 请正确选择岱衡表格。", L"Excel2Sheet"});
}
void WPS2Sheet() {
  ImportSheet({L"请先打开一WPS文件，并框选中要复制的单元格!", L"表格行数或列数不匹配！ 请正确选择岱衡表格。",
               L"Wps2Sheet"});
}
void Word2Sheet() {
  ImportSheet({L"请在打开Word中框选中要复制的单元格!", L"表格不匹配！ 请正确选择岱衡表格。", L"Word2Sheet"});
}
