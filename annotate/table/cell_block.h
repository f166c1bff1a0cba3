// Dialog 1057: the block that a cell shows in place of a text.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/preview.h"
#include "platform/kernel/entities/table/cell_block.h"

// Beside the prompts of a command, or modal.
class CCellBlockDlg : public PromptDialog {
  DECLARE_DYNAMIC(CCellBlockDlg)
 public:
  CCellBlockDlg(bool besidePrompts, CWnd* parent)
      : PromptDialog(1057, parent), besidePrompts_(besidePrompts) {}
  void SetBlock(const TCellBlockInsert& block);
  const TCellBlockInsert& GetBlock() const { return block_; }  // without a name: none is chosen yet
  bool PickBlock(const wchar_t* prompt);                       // a reference in the drawing

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOption(UINT);
  void OnLibrary();
  void OnPick();
  DECLARE_MESSAGE_MAP()

 private:
  void ShowBlock();

  const bool besidePrompts_;
  TCellBlockInsert block_;
  EntityPreview preview_;
  CButtonEx pick_, library_;
};

bool EditCellBlock(TCellBlockInsert& block);  // false: the user cancelled
