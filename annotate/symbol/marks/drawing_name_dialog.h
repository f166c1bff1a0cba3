// The dialogs of drawing names: beside the commands that place them, and for editing one.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/preview.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/dialog_beside_drag.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/symbol/drawing_name.h"

// What the next dialog begins with; kept while the program runs. Heights in paper millimetres.
struct DrawingNameLook {
  DrawingNameLook();
  CString nameStyle, scaleStyle;
  CString nameHeight, scaleHeight;
};
extern DrawingNameLook g_drawingName;

class CDrawingNameDlg : public DialogBesideDrag<CCharToolbarDlg> {
 public:
  explicit CDrawingNameDlg(CWnd* parent) : CDrawingNameDlg(kPlacing, parent) {}
  ~CDrawingNameDlg() override;  // keeps layout, scale and choices for new names, when the dialog was open

  // A style that the drawing lacks: its text stays as it is.
  void SaveToEntity(TDbDrawingName* name);
  void LoadFromEntity(TDbDrawingName* name);
  void SaveHistory();
  void RunPendingPick();  // the one that a button left to the command, if any
  bool IsContinuous() const { return continuous_; }

 protected:
  enum Mode { kPlacing, kEditing };
  CDrawingNameDlg(Mode mode, CWnd* parent);
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnChanged() { UpdateData(TRUE); }
  void OnNoScale();
  void OnPickNameHeight() { PickHeight(kNameHeightPick); }
  void OnPickScaleHeight() { PickHeight(kScaleHeightPick); }
  DECLARE_MESSAGE_MAP()

 private:
  enum Pick { kNameHeightPick, kTextPick, kScaleHeightPick };
  void Exchange(SettingsWay way);
  void PickHeight(Pick pick);
  void PickHeightNow(Pick pick);
  void ShowHistory();
  void ShowPreview();

  const Mode mode_;
  CString scale_;
  int layout_ = 1, noScale_ = 0, continuous_ = 1;
  TextHistory history_{L"drawingname.his"};
  ShownNumber nameHeight_, scaleHeight_;
  CButtonEx pickNameHeight_, pickScaleHeight_;
  EntityPreview preview_;
  bool wasOpen_ = false;
};

class CEditDrawingNameDlg : public CDrawingNameDlg {
 public:
  explicit CEditDrawingNameDlg(CWnd* parent) : CDrawingNameDlg(kEditing, parent) {}
};
