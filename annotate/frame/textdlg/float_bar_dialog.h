// What the dialogs on CBaseTextDlgNew do about their floating toolbars: the controls move up when one is
// closed, and a button opens the toolbars again.
#pragma once

#include <utility>

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/textdlg/float_bar_gap.h"

// Dialog: derived from CBaseTextDlgNew. The template holds the controls of FloatBarControls and 1515.
template <class Dialog>
class FloatBarDialog : public Dialog {
 protected:
  // oneClosed, bothClosed: as FloatBarGap takes them; then what Dialog is made from.
  template <class... Arguments>
  FloatBarDialog(int oneClosed, int bothClosed, Arguments&&... arguments)
      : Dialog(std::forward<Arguments>(arguments)...), gap_(this, oneClosed, bothClosed) {}

  void DoDataExchange(CDataExchange* exchange) override {
    Dialog::DoDataExchange(exchange);
    DDX_Control(exchange, kPickHeight, pickHeight_);
  }
  BOOL OnInitDialog() override {
    Dialog::OnInitDialog();
    TintButtons({&pickHeight_});
    this->ShowItems({kShowFloatBars}, false);
    FitToFloatBars();
    return FALSE;
  }
  DECLARE_MESSAGE_MAP()

 private:
  static constexpr int kPickHeight = 1027, kReopenFloatBars = 1441, kShowFloatBars = 1515;
  void FitToFloatBars() { gap_.Fit(this->m_pFloatBar1.get(), this->m_pFloatBar2.get()); }
  LRESULT OnFloatBarClosed(WPARAM, LPARAM) {
    FitToFloatBars();
    return 0;
  }
  void OnReopenFloatBars() {
    this->ReopenFloatBars();
    FitToFloatBars();
  }

  CButtonEx pickHeight_;
  FloatBarGap gap_;
};

BEGIN_TEMPLATE_MESSAGE_MAP(FloatBarDialog, Dialog, Dialog)
ON_MESSAGE(WM_FLOATBAR_CLOSED, &ThisClass::OnFloatBarClosed)
ON_BN_CLICKED(ThisClass::kReopenFloatBars, &ThisClass::OnReopenFloatBars)
END_MESSAGE_MAP()
