// Beside TAxisDim2p: the first number and how the others follow, and the sides that get numbers and
// dimensions.
#pragma once

#include "annotate/frame/dialogs.h"

class CAxisDim : public PromptDialog {
  DECLARE_DYNAMIC(CAxisDim)
 public:
  explicit CAxisDim(CWnd* parent) : PromptDialog(6100, parent) {}
  void SetFirstNumber(const wchar_t* number);
  const CString& GetFirstNumber() const { return first_; }
  bool GoesOnFromPrevious() const {
    return goesOn_ != 0;
  }  // with the numbers of a set that has the first axis

  // These outlive the dialog.
  static bool HasBothSides() { return settings.bothSides != 0; }
  static bool HasDimensionsOpposite() { return settings.dimensionsOpposite != 0; }
  static bool ChangesFirstItem() { return settings.changesFirstItem != 0; }  // of compound numbers

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOptionChanged();
  DECLARE_MESSAGE_MAP()

 private:
  void EnableFields();

  struct Settings {
    int bothSides = 1, dimensionsOpposite = 0, changesFirstItem = 0;
  };
  static Settings settings;
  CString first_;
  int goesOn_ = 0;
};
