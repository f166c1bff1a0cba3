// The dialog that stays open while index symbols are placed; the one for editing derives from it.
#pragma once

#include "annotate/frame/textdlg/base_text_dialog.h"
#include "annotate/frame/textdlg/two_text_dialog.h"
#include "annotate/symbol/index/index_jig.h"
#include "annotate/symbol/index/index_settings.h"

class CIndexDimDlg : public TwoTextDialog<CBaseTextDlg>, public IndexTexts {
  DECLARE_DYNAMIC(CIndexDimDlg)
 public:
  explicit CIndexDimDlg(CWnd* parent) : CIndexDimDlg(kPlacing, 1023, parent) {}

  // The kind of a symbol is only written while the dialog runs beside a command.
  virtual void SaveToEntity(TDbSymbIndexPointer* index);
  virtual void LoadFromEntity(TDbSymbIndexPointer* index);

  // Choices that are settled once the symbol is begun. Those of the other kind stay hidden.
  void ShowKindRadios(int show);
  void ShowRangeCheck(int show);
  void ShowSectionChecks(int show);

  void KeepFixedAngle();  // for the next dialog
  int HasFixedAngle() const { return fixedAngle_; }
  const CString& FixedAngle() const { return angle_; }

  // Widths of the texts, drawing units.
  double CalcUpperTextLen() const { return CalcLength(g_index.upperText); }
  double CalcLowerTextLen() const { return CalcLength(g_index.lowerText); }
  bool StandBehindCircle() override { return g_index.behindCircle != 0; }
  double LongestWidth() override;
  bool IsSectionKind() override { return g_index.isSection != 0; }

 protected:
  enum Mode { kPlacing, kEditing };
  CIndexDimDlg(Mode mode, UINT templateId, CWnd* parent);

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  DECLARE_MESSAGE_MAP()

  void FillLists();
  void ShowControls(std::initializer_list<int> controls, bool show);

 private:
  void OnKindChanged();
  void OnFixedAngle();
  void ShowChoicesOfKind();
  double CalcLength(const CString& text) const;

  const Mode mode_;
  CString angle_;
  int fixedAngle_;
};
