// The outline round a detail: its settings, and their controls in dialogs.
#pragma once

#include "annotate/frame/textdlg/shown_number.h"
#include "platform/host/dialogs/cad_combos.h"
#include "platform/kernel/entities/symbol/index_pointer.h"

struct IndexFrame {
  int style = TDbSymbIndexPointer::kCircleRange;
  CString lineType = L"ByLayer";
  CString lineWidth = L"0", cornerRadius = L"1000";  // millimetres on paper, of the building
};

// Line type 52008, line width 52009 and corner radius 52010 of a dialog.
class IndexFrameFields {
 public:
  enum Control : int { kLineType = 52008, kLineWidth, kCornerRadius };
  IndexFrameFields(CWnd* dialog, IndexFrame& frame) : dialog_(dialog), frame_(frame) {}

  void Exchange(CDataExchange* exchange);  // the line type; the numbers are taken one by one
  void Fill();                             // lists and values
  void EnableForStyle();                   // as far as the outline has them
  // What is typed or chosen must be a plain number; otherwise the field shows the old one again.
  void TakeLineWidth();
  void TakeCornerRadius();

  void SaveTo(TDbSymbIndexPointer& index) const;  // loads a line type that the drawing lacks
  void LoadFrom(const TDbSymbIndexPointer& index);

 private:
  CWnd* dialog_;
  IndexFrame& frame_;
  CAcUiLineTypeComboBox lineTypes_;
  ShownNumber lineWidth_, cornerRadius_;
};
