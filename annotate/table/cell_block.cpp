// TCellInsertBlock: blocks in the cells of tables.
#include "annotate/table/cell_block.h"

#include "annotate/table/commands.h"
#include "annotate/table/sheet_jig.h"
#include "annotate/table/templates/sheet_templates.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/services/files.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/library_blocks.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"

namespace {

// Lets the user choose a block for table cells, in a dialog that runs either modally or beside the
// prompts of a command. The choice gathers in block_: name and attributes come from a library or
// from a reference picked in the drawing, flags from the check boxes, and ShowBlock draws the
// result in the preview. EditCellBlock passes a block in and, on OK, back out. TCellInsertBlock
// instead keeps the dialog open and writes its current block, as a description text, into one
// picked cell after another.
enum Control : int {
  kPreview = 1024,
  kFirstOption = 1088,
  kLastOption = 1092,
  kLibrary = 1094,
  kPick = 6238
};

}  // namespace

// DoDataExchange walks these pairs in both directions; the boxes' IDs must also lie between
// kFirstOption and kLastOption, or a click would not reach OnOption.
static constexpr struct {
  int control;
  unsigned flag;
} options[] = {{1091, TCellBlockInsert::kAutoSize},
               {1088, TCellBlockInsert::kUniform},
               {1090, TCellBlockInsert::kAttributes},
               {1092, TCellBlockInsert::kSquare}};

// Outlives the dialogs, so a new one starts with these flags unless SetBlock replaces them first.
static unsigned lastFlags = TCellBlockInsert::kAutoSize | TCellBlockInsert::kUniform;  // of the latest choice

IMPLEMENT_DYNAMIC(CCellBlockDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CCellBlockDlg, PromptDialog)
ON_COMMAND_RANGE(kFirstOption, kLastOption, &CCellBlockDlg::OnOption)
ON_BN_CLICKED(kLibrary, &CCellBlockDlg::OnLibrary)
ON_STN_CLICKED(kPreview, &CCellBlockDlg::OnLibrary)
ON_BN_CLICKED(kPick, &CCellBlockDlg::OnPick)
END_MESSAGE_MAP()

void CCellBlockDlg::SetBlock(const TCellBlockInsert& block) {
  block_ = block;
  // The check boxes are filled from lastFlags and not from block_; without this line the first
  // data exchange would overwrite the block's own flags with those of an earlier dialog.
  lastFlags = block.m_nFlag;
}

void CCellBlockDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPick, pick_);
  DDX_Control(exchange, kLibrary, library_);
  for (const auto& [control, flag] : options) {
    int on = (lastFlags & flag) != 0;
    DDX_Check(exchange, control, on);
    // When loading, this puts back the same bit; when saving, DDX_Check has replaced the value by
    // the box's state, and only this bit changes.
    lastFlags = on ? lastFlags | flag : lastFlags & ~flag;
  }
  block_.m_nFlag = lastFlags;
}

BOOL CCellBlockDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  TintButtons({&pick_, &library_});
  // Beside the prompts there is nothing to confirm: the command reads the block while the dialog
  // stays open.
  ShowItems({IDOK, IDCANCEL}, !besidePrompts_);
  preview_.SubclassDlgItem(kPreview, this);
  preview_.init(TRUE);
  ShowBlock();
  return TRUE;
}

void CCellBlockDlg::ShowBlock() {
  constexpr double kField = 1.3;  // of the block's size
  FreeEntities shown;
  if (const AcDbObjectId block = VekExport::GetBlockIdFromString(block_.m_sBlockName); !block.isNull()) {
    // A temporary reference at the origin, owned by the list and not added to the drawing. If no
    // block has the name, the list stays empty.
    auto reference = std::make_unique<AcDbBlockReference>(AcGePoint3d(), block);
    block_.AddAttributes(*reference);
    shown.push_back(std::move(reference));
  }
  preview_.Show(std::move(shown), kField);
}

void CCellBlockDlg::OnOption(UINT) {
  UpdateData(TRUE);
  ShowBlock();
}

// The library of plane symbols, or else the one that the drawing's folder has.
static CString BlockLibrary() {
  // For "C:\App\Dwb\", 11 characters, Left(6) keeps "C:\App", so the first candidate lies in the
  // ddbl folder beside Dwb.
  constexpr int kFolder = 5;  // letters of "\Dwb\"
  const CString dwb = VekGeLib::g_sDwbPath;
  for (const CString& name :
       {dwb.Left(dwb.GetLength() - kFolder) + L"\\ddbl\\二维图库.TKW", CString(L"EWDLib.TKW")}) {
    wchar_t path[512] = L"";
    if (VekExport::FindFile(name, path)) return path;
  }
  return CString();
}

void CCellBlockDlg::OnLibrary() {
  UpdateData(TRUE);
  CString item;
  if (!InvokeCellBlockPicker(BlockLibrary(), true, item) || item.IsEmpty()) return;
  // Replace is case-sensitive and returns how many it replaced, so the second spelling is tried
  // only if the first does not occur.
  for (const wchar_t* const list : {L".tk", L".TK"})
    if (item.Replace(list, L".dwb")) break;
  wchar_t name[256] = L"";
  if (VekExport::LoadLibraryBlock(item, name) != RTNORM) return;
  block_.m_sBlockName = name;
  // The old values belong to the tags of the previous block.
  block_.m_attributes.clear();
  ShowBlock();
}

void CCellBlockDlg::OnPick() {
  UpdateData(TRUE);
  if (besidePrompts_) {
    // The command is waiting in its own pick, so the keyword is typed for it, the blank ending the
    // input; TCellInsertBlock then gets RTKWORD and calls PickBlock itself.
    acedPostCommand(L"B ");
    return;
  }
  BeginEditorCommand();
  PickBlock(L"\n请选择拷贝源图块<退出>:");
  CompleteEditorCommand();
}

// Returning false leaves the chosen block as it was, since nothing is assigned before the
// reference is known.
bool CCellBlockDlg::PickBlock(const wchar_t* prompt) {
  TEntitySet picked;
  if (SelectEntity(prompt, picked, TRBList(RTDXF0, kReferences)) != RTNORM) return false;
  const auto reference = ReferenceOf(AcDbEntity::cast(LiveObject(picked)));
  if (!reference) return false;
  block_.m_sBlockName = VekExport::GetSymbolName(reference->blockTableRecord());
  block_.m_attributes.clear();
  for (const AcDbAttribute* const attribute : reference->Attributes())
    if (!attribute->isInvisible())
      block_.m_attributes.emplace_back(attribute->tag(), attribute->textString());
  ShowBlock();
  return true;
}

bool EditCellBlock(TCellBlockInsert& block) {
  CCellBlockDlg dialog(false, MainFrame());
  dialog.SetBlock(block);
  if (dialog.DoModal() != IDOK) return false;
  block = dialog.GetBlock();
  return true;
}

void TCellInsertBlock() {
  const ScopedVariable snaps(L"OSMODE", 0);
  CCellBlockDlg dialog(true, MainFrame());
  if (!OpenBesidePrompts(dialog, 1057)) return;
  TSheetEdJig jig;
  while (dialog.Take() != PromptDialog::Event::Closed) {
    const int answer = jig.Pick(TSheetEdJig::kCell, L"\n点取插入单元格或 [选取图块(B)]<退出>:", L"B");
    if (answer == RTKWORD) {
      dialog.ShowWindow(SW_HIDE);
      dialog.PickBlock(L"\n请选择插入图块<退出>:");
      dialog.ShowWindow(SW_SHOW);
      continue;
    }
    if (answer != RTNORM) return;
    // Opened anew for each pick and closed at the end of the pass, so the table is not held open
    // while the user picks again.
    const ObjectGuard<TDbSheet> table(jig.GetTable(), AcDb::kForWrite);
    int row = 0, column = 0;
    // With no block chosen yet, or a click outside the cells, nothing is written and the loop asks
    // again.
    if (table && !dialog.GetBlock().m_sBlockName.IsEmpty() &&
        table->HitTestOnCell(jig.GetPickPoint(), row, column))
      WriteCell(*table, row, column, dialog.GetBlock().OutputDesc());
  }
}
