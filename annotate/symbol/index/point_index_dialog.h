// The dialogs of pointing indexes: also the outline round the detail.
#pragma once

#include "annotate/frame/settings_file.h"
#include "annotate/frame/textdlg/float_bar_dialog.h"
#include "annotate/symbol/index/index_dialog.h"

// Adds the outline settings to the shared index dialog for pointing indexes. The constructor hands
// settings.frame to the outline fields and the whole settings object to IndexDialog, so
// RangeStyle() answers from the same settings that the base was given. The two concrete dialogs
// differ in their text base, settings object, history files and registry name, so what is
// remembered for one family does not mix with the other.
template <class Base>
class PointIndexDialog : public IndexDialog<Base> {
 public:
  void SaveToEntity(TDbSymbIndexPointer* index) override;
  void KeepFixedAngle() override;  // for both families
  const wchar_t* FirstPrompt() const override;
  int RangeStyle() const override { return this->settings_.frame.style; }

 protected:
  // user: where the registry keeps the outline for the user.
  PointIndexDialog(UINT templateId, CWnd* parent, IndexSettings& settings, const TextHistoryFiles& histories,
                   const wchar_t* user)
      : IndexDialog<Base>(IndexDialog<Base>::kPlacing, IndexDialog<Base>::kPointings, templateId, parent,
                          settings, histories, {settings.noteHeight, settings.noteStyle}),
        fields_(this, settings.frame),
        user_(user) {}
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnDestroy();
  void OnPaint();
  void OnStyle(UINT picture);
  void OnLineType();
  void OnLineWidthChosen();
  void OnCornerRadiusChosen();
  void OnLineWidthLeft() { fields_.TakeLineWidth(); }
  void OnCornerRadiusLeft() { fields_.TakeCornerRadius(); }
  DECLARE_MESSAGE_MAP()

 private:
  // One routine serves both directions, chosen by way, so that reading and writing cannot drift
  // apart in their keys.
  void Exchange(SettingsWay way);
  IndexFrameFields fields_;
  // Just the pointer is kept, so the text must outlive the dialog; both classes below pass
  // literals.
  const wchar_t* const user_;
};

class CPointIndexDimDlg : public PointIndexDialog<CBaseTextDlg> {
 public:
  explicit CPointIndexDimDlg(CWnd* parent)
      : PointIndexDialog(52007, parent, g_pointIndex, {L"pointindex.his", L"pointindex1.his"},
                         L"CPointIndexDimDlg") {}
};

class CPointIndexDimNewDlg : public FloatBarDialog<PointIndexDialog<CBaseTextDlgNew>> {
 public:
  explicit CPointIndexDimNewDlg(CWnd* parent)
      : FloatBarDialog(30, 38, 0, parent, g_pointIndexNew,
                       TextHistoryFiles{L"pointindexnew.his", L"pointindex1new.his"},
                       L"CPointIndexDimNewDlg") {}
};
