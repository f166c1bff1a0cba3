// The dialog that edits how the note of a check cloud stands; its text is only shown.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/package/modeless_dialog.h"

class CEditCheckModiDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CEditCheckModiDlg)
 public:
  explicit CEditCheckModiDlg(CWnd* parent);
  void LoadFromEntity(const TDbSymbModi* note) { note_ = note; }  // read when the dialog opens
  void SaveToEntity(TDbSymbModi* note) const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnPickPageWidth();
  void OnPickHeight();
  void OnPageWidthLeft();
  DECLARE_MESSAGE_MAP()

 private:
  void Show(const TDbSymbModi& note);
  void Exchange(SettingsWay way);

  const TDbSymbModi* note_ = nullptr;
  int showText_ = 1, alignIndex_ = 0;
  CString style_, height_ = L"3.5", lineSpace_ = L"0.4", pageWidth_ = L"200";
  ShownNumber exactHeight_, exactLineSpace_, exactPageWidth_;
  CButtonEx pickPageWidth_, pickHeight_;
};
