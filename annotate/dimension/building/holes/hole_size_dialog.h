// Dialog 6307: from where holes are measured, and whether their edges or their centres are. It stays open
// beside the selection.
#pragma once

#include "annotate/dimension/building/holes/hole_dialog.h"
#include "annotate/dimension/building/holes/hole_label_text.h"

class CDrawHoleDimDlg : public HoleDialog {
  DECLARE_DYNAMIC(CDrawHoleDimDlg)
 public:
  explicit CDrawHoleDimDlg(CWnd* parent) : HoleDialog(6307, parent) {}
  bool StartsAtAxes() const { return AxiPos == 0; }
  bool IsHoleDimByEdge(const TDbOpening& hole) const;
  BOOL DestroyWindow() override;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnChoice();
  void OnSizeLeft();
  DECLARE_MESSAGE_MAP()

 private:
  int AxiPos = 1;    // 0 axes, 1 walls and columns
  int HoleType = 1;  // edges or centres by 0 the shape, 1 the size
  CString RectHole = L"洞边", CirHole = L"洞中心", SizeSign = L"≥", SizeValue = L"300";
  const KeptSettings kept_{L"CDrawHoleDimDlg",
                           {{L"AxiPos", &AxiPos},
                            {L"HoleType", &HoleType},
                            {L"RectHole", &RectHole},
                            {L"CirHole", &CirHole},
                            {L"SizeSign", &SizeSign},
                            {L"SizeValue", &SizeValue}}};
};
