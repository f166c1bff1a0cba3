// The dialogs that stay open while index symbols are placed; the one for editing derives from the first of
// them.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/frame/textdlg/base_text_dialog_new.h"
#include "annotate/symbol/index/index_jig.h"
#include "annotate/symbol/index/index_settings.h"

// What all of them share. Base: CBaseTextDlg or CBaseTextDlgNew.
template <class Base>
class IndexDialog : public Base, public IndexTexts {
 public:
  // The kind of a symbol is only written while the dialog runs beside a command.
  virtual void SaveToEntity(TDbSymbIndexPointer* index);
  virtual void LoadFromEntity(TDbSymbIndexPointer* index);

  const IndexSettings& Settings() const { return settings_; }
  bool HasBothKinds() const { return kinds_ == kBothKinds; }
  virtual const wchar_t* FirstPrompt() const { return L"\n请给出索引节点的位置<退出>: "; }
  virtual int RangeStyle() const { return TDbSymbIndexPointer::kNoRange; }  // of pointing indexes

  RestartMark restart;  // the user changed the outline

  // What is settled once a symbol is begun is hidden until the next one, in a dialog with both kinds.
  void SettleKind(bool settled);
  void SettleRange();

  virtual void KeepFixedAngle();  // for the next dialog
  int HasFixedAngle() const { return fixedAngle_; }
  const CString& FixedAngle() const { return angle_; }

  // Widths of the texts, drawing units.
  bool StandBehindCircle() override { return settings_.behindCircle != 0; }
  double LongestWidth() override;
  bool IsSectionKind() override { return settings_.isSection != 0; }

 protected:
  enum Mode { kPlacing, kEditing };
  enum Kinds { kBothKinds, kSections, kPointings };
  IndexDialog(Mode mode, Kinds kinds, UINT templateId, CWnd* parent, IndexSettings& settings,
              const TextHistoryFiles& histories, TextDefaults look);

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  DECLARE_MESSAGE_MAP()

  void FillLists();
  using Base::Combo;

  IndexSettings& settings_;

 private:
  void OnKindChanged();
  void OnFixedAngle();
  void ShowChoicesOfKind();
  double CalcLength(const CString& text) const;

  const Mode mode_;
  const Kinds kinds_;
  CString angle_;
  int fixedAngle_;
};

class CIndexDimDlg : public IndexDialog<CBaseTextDlg> {
  DECLARE_DYNAMIC(CIndexDimDlg)
 public:
  explicit CIndexDimDlg(CWnd* parent) : CIndexDimDlg(kPlacing, 1023, parent) {}
  const wchar_t* FirstPrompt() const override { return L"\n请给出标注第一点<退出>: "; }
  int RangeStyle() const override {
    return settings_.withRange ? TDbSymbIndexPointer::kCircleRange : TDbSymbIndexPointer::kNoRange;
  }

 protected:
  CIndexDimDlg(Mode mode, UINT templateId, CWnd* parent)
      : IndexDialog(mode, kBothKinds, templateId, parent, g_index, {L"index.his", L"index1.his"},
                    CommonDefaults()) {}
};
