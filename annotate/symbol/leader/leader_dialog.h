// The dialogs of leader notes: a modeless one of each family for the commands, and one for editing.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/frame/textdlg/base_text_dialog_new.h"
#include "annotate/frame/textdlg/float_bar_dialog.h"
#include "annotate/symbol/leader/leader_settings.h"
#include "platform/kernel/entities/symbol/leader.h"

// What all of them share. Base: CBaseTextDlg or CBaseTextDlgNew.
template <class Base>
class LeaderDialog : public Base {
 public:
  ~LeaderDialog() override;  // keeps the arrow style for new notes
  virtual void SaveToEntity(TDbSymbMultiLeader* note);
  virtual void LoadFromEntity(TDbSymbMultiLeader* note);
  // While further points are given, how their leaders run is settled.
  void EnableLeaderOptions(int enable);
  // The layer chosen for new notes; "" where the package does not offer a choice.
  CString SpecialLayer() const;
  const LeaderSettings& Settings() const { return settings_; }

 protected:
  enum Mode { kPlacing, kEditing };
  LeaderDialog(Mode mode, UINT templateId, CWnd* parent, LeaderSettings& settings,
               const TextHistoryFiles& histories)
      : Base(templateId, parent), mode_(mode), settings_(settings) {
    this->texts.Use(settings.upperText, settings.lowerText, histories);
  }

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  DECLARE_MESSAGE_MAP()

  const Mode mode_;
  LeaderSettings& settings_;

 private:
  using Base::Combo, Base::Button;
  void OnFixedAngle();
  void OnCollinear();
  void OnParallel();
  void OnMask();
  void OnEqualLength();
  void OnArrowStyle() { this->UpdateData(TRUE); }
  void OnLayer();
  void OfferLayers();
  void Shorten(int pixels);
  bool IsChecked(int id) const { return Button(id).GetCheck() != 0; }

  CString& Layer() { return mode_ == kEditing ? settings_.editLayer : settings_.layer; }
  ShownNumber arrowSize_;
  int specialLayers_ = 0;
  bool isForNew_ = false;  // open beside the command
};

class CLeaderDlg : public LeaderDialog<CBaseTextDlg> {
 public:
  explicit CLeaderDlg(CWnd* parent) : CLeaderDlg(kPlacing, 1022, parent) {}

 protected:
  CLeaderDlg(Mode mode, UINT templateId, CWnd* parent)
      : LeaderDialog(mode, templateId, parent, g_leader, {L"leader.his", L"leader1.his"}) {}
};

class CEditLeaderDlg : public CLeaderDlg {
 public:
  // Results of DoModal besides IDOK and IDCANCEL.
  enum { kAddPoints = 1000, kDeletePoints = 1001 };
  explicit CEditLeaderDlg(CWnd* parent) : CLeaderDlg(kEditing, 1040, parent) {}
  void SaveToEntity(TDbSymbMultiLeader* note) override;
  void LoadFromEntity(TDbSymbMultiLeader* note) override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnAddPoints() { EndWith(kAddPoints); }
  void OnDeletePoints() { EndWith(kDeletePoints); }
  DECLARE_MESSAGE_MAP()

 private:
  void EndWith(int result);
  CButtonEx pickHeight_, addPoints_, deletePoints_;
};

class CLeaderTextNewDlg : public FloatBarDialog<LeaderDialog<CBaseTextDlgNew>> {
 public:
  explicit CLeaderTextNewDlg(CWnd* parent)
      : FloatBarDialog(30, 36, kPlacing, 0, parent, g_leaderNew,
                       TextHistoryFiles{L"leadernew.his", L"leader1new.his"}) {}
};
