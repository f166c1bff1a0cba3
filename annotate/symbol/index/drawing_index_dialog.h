// The dialog of numbered details: beside the command that places them, and for editing one.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/dialog_beside_drag.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/package/modeless_dialog.h"

// What the next dialog begins with; kept while the program runs.
struct DrawingIndexSettings {
  DrawingIndexSettings();
  struct Look {
    explicit Look(int kind);
    CString height, style;  // height: paper millimetres
  };
  CString indexNumber = L"1", drawingNumber = L"-", labelStyle;
  int withScale = 1, withName = 0;
  CString scale, name;               // scale: empty for that of the print
  Look scaleLooks[2], nameLooks[2];  // by layout
  int outsideAlign, onLineAlign;     // of the texts in layout 0, in layout 1
};
extern DrawingIndexSettings g_drawingIndex;

class CDrawingIndexDlg : public DialogBesideDrag<CModelessDialog> {
 public:
  explicit CDrawingIndexDlg(CWnd* parent) : DialogBesideDrag(6239, parent) {}

  // Styles that the drawing lacks are made.
  void SaveToEntity(TDbSymbDrawingIndex* index);
  void LoadFromEntity(TDbSymbDrawingIndex* index);  // whose layout the dialog opens with
  void SaveHistory();
  void RunPendingPick();  // the one that a button left to the command, if any

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnDestroy();
  void OnPaint();
  void OnChanged() { UpdateData(TRUE); }
  void OnWithScale() { OnChanged(), EnableTexts(); }
  void OnWithName() { OnChanged(), EnableTexts(); }
  void OnDetail() { ChooseLayout(0); }
  void OnDrawingName() { ChooseLayout(1); }
  void OnPickNameHeight() { PickHeight(kNameHeightPick); }
  void OnPickScaleHeight() { PickHeight(kScaleHeightPick); }
  DECLARE_MESSAGE_MAP()

 private:
  enum Pick { kNoPick, kNameHeightPick, kScaleHeightPick };
  DrawingIndexSettings::Look& NameLook() const { return g_drawingIndex.nameLooks[layout_]; }
  DrawingIndexSettings::Look& ScaleLook() const { return g_drawingIndex.scaleLooks[layout_]; }
  void ChooseLayout(int layout);
  void ShowLayout();
  void EnableTexts();
  void ShowHistory();
  void PickHeight(Pick pick);
  void PickHeightNow(Pick pick);

  int layout_ = -1;  // 0 detail, 1 drawing name; -1: that of the last dialog
  CString scale_;
  double lineWidths_[2] = {0.5, 0};
  Pick pendingPick_ = kNoPick;
  TextHistory history_{L"drawname.his"};
  ShownNumber nameHeight_, scaleHeight_;  // of the edited symbol
  CButtonEx pickNameHeight_, pickScaleHeight_;
};
