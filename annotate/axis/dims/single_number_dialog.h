// Beside TAxisDimp: the numbers of a single axis and how they are shown. Its values outlive it.
#pragma once

#include <vector>

#include "annotate/frame/dialogs.h"

class CManualDimAxisDlg : public PromptDialog {
  DECLARE_DYNAMIC(CManualDimAxisDlg)
 public:
  explicit CManualDimAxisDlg(CWnd* parent) : PromptDialog(6016, parent) {}

  enum Look {
    kOneNumber,
    kTextBeside,  // the first number in a circle, the others as text beside it
    kCircles,     // a circle for each number, one behind the other
    kRange,       // first and last number, "～" between them
  };
  Look GetLook();
  std::vector<CString> GetNumbers();  // at least one; those beside the circle as one text
  double GetLeaderLength();           // ps

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOptionChanged();
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  void ShowFields();
  void PaintPreview();
  int shownNumbers_ = 0;  // whose numbers the field shows: of one number, or of several
};

// Between commas or blanks, of full width too: the first of them that occurs separates. once: only the first
// number is split off.
std::vector<CString> SplitAxisNumbers(CString text, bool once);
