// The dialog that stays open while section symbols are placed.
#pragma once

#include "annotate/symbol/section/section_fields.h"
#include "annotate/symbol/section/section_jig.h"

class CSectionDlg : public SectionFields<PlacingSectionIds>, public SectionValues {
  DECLARE_DYNAMIC(CSectionDlg)
 public:
  explicit CSectionDlg(CWnd* parent) : SectionFields(1079, parent, g_section) {}
  ~CSectionDlg() override;  // keeps the kind of marks for the user, when the dialog was open

  void WriteTo(TDbSymbSection& section) override;
  int GetShape() const;  // SectionShape

 protected:
  BOOL OnInitDialog() override;
  void ShowMarks() override;
  void OnShape(UINT button);
  BOOL OnTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

 private:
  CToolBarCtrl shapes_[2];  // common and international marks
  bool wasOpen_ = false;
};
