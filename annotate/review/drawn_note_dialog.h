// The dialog of drawn review notes: what is written, and how it stands on the plan.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/textdlg/float_bar_gap.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/frame/textdlg/text_insert_dialog.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/windows/controls/lists.h"

// Where the dialogs of review notes keep their last values; "" when there is no place for it.
CString ReviewDialogFile();

// Always run by DoModal.
class CDrawAnnotateDlg : public CTextInsertDlg {
  DECLARE_DYNAMIC(CDrawAnnotateDlg)
 public:
  explicit CDrawAnnotateDlg(CWnd* parent);
  void SetEntity(const TDbSymbModi* note) { note_ = note; }  // one to edit
  void SaveToEntity(TDbSymbModi* note) const;
  void WriteTitles(TDbSymbModi& note) const;  // those of the settings, and the time of now

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  std::optional<CString> AskForText() override;
  CString ChooseSpecialCharacter() override;
  LRESULT OnFloatBarCommand(WPARAM id, LPARAM);
  LRESULT OnFloatBarClosed(WPARAM, LPARAM);
  void OnReopenFloatBars();
  void OnShownFields();
  void OnPickPageWidth();
  void OnPickHeight();
  void OnToggleHistory();
  void OnHistoryClicked(NMHDR*, LRESULT*);
  void OnHistoryChosen(NMHDR*, LRESULT*);
  DECLARE_MESSAGE_MAP()

 private:
  void LoadFromEntity(const TDbSymbModi& note);
  void Exchange(SettingsWay way);
  void LoadHistory();
  void SaveHistory();
  void ShowHistory(bool show);
  void OpenFloatBars();
  CListCtrl& History() const { return static_cast<CListCtrl&>(*GetDlgItem(kHistory)); }

  static constexpr int kHistory = 52073;
  const TDbSymbModi* note_ = nullptr;
  int showKind_ = 1, showNumber_ = 1, alignIndex_ = 0;
  CString kind_, number_ = L"0", style_;
  CString lineSpace_ = L"0.4", pageWidth_ = L"200", height_ = L"3.5", rotation_ = L"0";
  ShownNumber exactLineSpace_, exactPageWidth_, exactHeight_, exactRotation_;
  bool historyShown_ = true;
  CButtonEx pickPageWidth_, pickHeight_, toggleHistory_;
  std::unique_ptr<CFloatToolBar> bars_[2];
  FloatBarGap gap_{this, 36, 72, {1494, 1493, 1492, kHistory}};
};
