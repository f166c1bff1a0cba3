// The dialogs of construction notes: a modeless one of each family for the commands; the first one edits too.
#pragma once

#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/frame/textdlg/base_text_dialog_new.h"
#include "annotate/frame/textdlg/float_bar_dialog.h"
#include "platform/kernel/entities/symbol/composing.h"

// What the dialogs remember while the program runs. The two families keep a set each.
struct ComposingSettings {
  CString text;       // of the note written last
  int sideIndex = 1;  // texts 0 on the lines, 1 behind their ends
  int continuous = 1;
  int withDots = 0;  // further points follow; also kept in the settings file
};
extern ComposingSettings g_composing, g_composingNew;

// Base: CBaseTextDlg or CBaseTextDlgNew. The text field grows with the window.
template <class Base>
class ComposingDialog : public Base {
 public:
  ~ComposingDialog() override;  // keeps for new notes whether points follow
  void SaveToEntity(TDbSymbComposing* note);
  void LoadFromEntity(TDbSymbComposing* note);  // which stays the edited one, open for read
  // While a note is placed, whether points follow is settled.
  void EnableDots(int enable);
  const ComposingSettings& Settings() const { return settings_; }

 protected:
  ComposingDialog(UINT templateId, CWnd* parent, ComposingSettings& settings);
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  CWnd* GetActiveTextCtrl() override;
  void OnSize(UINT type, int width, int height);
  void OnWithDots();
  void OnDotSizeLeft();
  void OnAddPoints();
  void OnDeletePoints();
  DECLARE_MESSAGE_MAP()

  TDbSymbComposing* note_ = nullptr;  // the edited one

 private:
  void ShowDots();
  void WriteNote();

  ComposingSettings& settings_;
  CString dotSize_;  // paper millimetres
  ShownNumber exactDotSize_;
  struct Margins {
    int right, below;  // of the text field: to the edge of the window, to the bottom
  };
  std::optional<Margins> margins_;  // none before the dialog is laid out
  bool isForNew_ = false;           // open beside the command
};

class CComposingDlg : public ComposingDialog<CBaseTextDlg> {
 public:
  explicit CComposingDlg(CWnd* parent) : ComposingDialog(1291, parent, g_composing) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;

 private:
  CButtonEx pickHeight_, addPoints_, deletePoints_;
};

class CComposingNewDlg : public FloatBarDialog<ComposingDialog<CBaseTextDlgNew>> {
 public:
  explicit CComposingNewDlg(CWnd* parent) : FloatBarDialog(30, 38, 0, parent, g_composingNew) {}
};
