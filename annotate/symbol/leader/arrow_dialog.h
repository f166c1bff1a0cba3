// The dialogs of arrow notes: a modeless one of each family for the commands; the first one edits too.
#pragma once

#include "annotate/frame/settings_file.h"
#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/frame/textdlg/base_text_dialog_new.h"
#include "annotate/frame/textdlg/float_bar_dialog.h"
#include "annotate/symbol/leader/arrow_settings.h"
#include "platform/kernel/entities/symbol/arrow.h"

// Base: CBaseTextDlg or CBaseTextDlgNew.
template <class Base>
class ArrowDialog : public Base {
 public:
  ~ArrowDialog() override;  // keeps alignment and head for new arrows
  // Texts that were moved by hand go back to their usual places.
  void SaveToEntity(TDbSymbArrow* arrow);
  void LoadFromEntity(TDbSymbArrow* arrow);
  const ArrowSettings& Settings() const { return settings_; }

 protected:
  ArrowDialog(UINT templateId, CWnd* parent, ArrowSettings& settings, const wchar_t* history)
      : Base(templateId, parent), settings_(settings) {
    this->texts.Use(settings.upperText, settings.lowerText, {history, nullptr}, {1048, 1103});
  }
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  DECLARE_MESSAGE_MAP()

 private:
  using Base::Combo;
  void OnText() { this->UpdateData(TRUE); }
  void OnHead() { this->UpdateData(TRUE); }
  void OnAlign();
  void OnMask();
  void Exchange(SettingsWay way);
  bool HasLowerText() const;

  ArrowSettings& settings_;
  ShownNumber size_;
  bool isForNew_ = false;  // open beside the command
};

class CArrowTextDlg : public ArrowDialog<CBaseTextDlg> {
 public:
  explicit CArrowTextDlg(CWnd* parent) : ArrowDialog(1019, parent, g_arrow, L"arrow.his") {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;

 private:
  CButtonEx pickHeight_;
};

class CArrowTextNewDlg : public FloatBarDialog<ArrowDialog<CBaseTextDlgNew>> {
 public:
  explicit CArrowTextNewDlg(CWnd* parent) : FloatBarDialog(30, 33, 0, parent, g_arrowNew, L"arrownew.his") {}
};
