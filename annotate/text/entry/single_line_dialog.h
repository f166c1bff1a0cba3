// The dialog of single-line texts: beside the command that places them, and for editing one.
#pragma once

#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "annotate/text/entry/style_combo.h"
#include "platform/kernel/entities/text/text.h"

// What the next dialog begins with; kept while the program runs.
struct SingleLineSettings {
  SingleLineSettings();
  CString style;
  CString height;           // paper millimetres
  CString rotation = L"0";  // degrees, in the current UCS
  int alignIndex = 6;       // in the list of the dialog
  int mask = 0;
  int continuous = 1;  // one text after the other
  CString layer;       // where the package serves several trades
};
extern SingleLineSettings g_singleLine;

class CSingleRowText : public CCharToolbarDlg {
  DECLARE_DYNAMIC(CSingleRowText)
 public:
  enum Mode { kPlacing, kEditing };
  CSingleRowText(int mode, CWnd* parent);

  // A style that the drawing lacks: the text stays as it is.
  virtual void SaveToEntity(TDbText* text);
  virtual void LoadFromEntity(TDbText* text);

  void SaveHistory();
  void PickHeight();
  void PickRotation();
  void RunPendingPick();  // the one that a button left to the command, if any
  // The layer chosen for new texts; "" where the package does not offer a choice.
  CString SpecialLayer() const;

  int m_nCmdWaiting = 0;  // set by the command while its drag listens to the dialog

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnActivate(UINT state, CWnd* other, BOOL minimised);
  void OnClose();
  void OnText();
  void OnStyle();
  void OnLayer();
  void OnPickHeight();
  void OnPickRotation();
  DECLARE_MESSAGE_MAP()

 private:
  enum Pick { kHeightPick, kTextPick, kRotationPick };
  bool IsCommandListening() const { return mode_ == kPlacing && m_nCmdWaiting; }
  CComboBox& Combo(int id) const { return static_cast<CComboBox&>(*GetDlgItem(id)); }
  void Show(int id, bool show) { GetDlgItem(id)->ShowWindow(show ? SW_SHOW : SW_HIDE); }
  void Widen(CWnd* window, int right, int down = 0);
  void FitToToolBar();
  void ShowHistory();
  void ChooseFirstText();
  void ShowLayers();
  CString& Layer() { return mode_ == kEditing ? entityLayer_ : g_singleLine.layer; }

  const int mode_;
  CCustomComboBox layers_;
  CString entityLayer_;
  int specialLayers_ = 1;
  TextHistory history_{L"text.his"};
  ShownNumber height_, rotation_;
};
