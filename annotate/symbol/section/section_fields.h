// The fields of a section symbol, which two dialogs hold under numbers of their own.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/symbol/section.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/controls/toolbars.h"

// What a dialog remembers while the program runs. Heights in paper millimetres.
struct SectionSettings {
  CString number = L"1", height = L"5.0";
  CString style = GetTextStyleName(kTextSection);
  int hasDrawing = 0;  // the number of the drawing that shows the section
  CString drawing = L"A01", drawingHeight = L"3.5";
  CString drawingStyle = GetTextStyleName(kTextNote);
  int drawingEnds = 0;   // 0 at both ends, 1 at the start, 2 at the far end
  int drawingAlong = 0;  // it reads 0 along the cut, 1 along the view
  int international = 0;
  int cornerText = 0;  // the number at inner corners too
};
extern SectionSettings g_section, g_editedSection;

struct PlacingSectionIds {
  static constexpr int kNumber = 1200, kPickHeight = 1201, kHeight = 1202, kDrawingEnds = 1204,
                       kDrawingAlong = 1205, kPickDrawingHeight = 1206, kDrawingHeight = 1207,
                       kDrawingStyle = 1208, kHasDrawing = 1213, kEndsLabel = 1253, kAlongLabel = 1254,
                       kDrawing = 1255, kCornerText = 1319, kInternational = 1349, kCommon = 1351;
};
struct EditingSectionIds {
  static constexpr int kNumber = 1214, kPickHeight = 1215, kHeight = 1216, kHasDrawing = 1217,
                       kDrawingEnds = 1219, kDrawingAlong = 1220, kPickDrawingHeight = 1221,
                       kDrawingHeight = 1222, kDrawingStyle = 1223, kAlongLabel = 1252, kDrawing = 1256,
                       kEndsLabel = 1320, kCommon = 1346, kCornerText = 1348, kInternational = 1350;
};

template <class Ids>
class SectionFields : public PromptDialog {
 protected:
  SectionFields(UINT templateId, CWnd* parent, SectionSettings& settings)
      : PromptDialog(templateId, parent), settings_(settings) {}
  void SaveFields(TDbSymbSection& section) const;

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  virtual void ShowMarks();  // only the common marks have all fields
  DECLARE_MESSAGE_MAP()

  static constexpr int kStyle = 1187;
  SectionSettings& settings_;
  ShownNumber height_, drawingHeight_;

 private:
  void OnHasDrawing();
  void OnHeightLeft() { UpdateData(TRUE); }
  void OnPickHeight();
  void OnPickDrawingHeight();
  void OnCommon() { ChooseMarks(0); }
  void OnInternational() { ChooseMarks(1); }
  void OnCornerText() { UpdateData(TRUE); }
  void OnPaint();
  void EnableDrawingFields();
  void ChooseMarks(int international);

  CToolTipCtrl tips_;  // of the pictures
  CButtonEx pickHeight_, pickDrawingHeight_;
};
