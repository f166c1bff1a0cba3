// The dialogs beside the commands that work on framed axis numbers: one of three modes and an option. Their
// settings outlive them.
#pragma once

#include "annotate/frame/dialogs.h"
#include "platform/kernel/geometry/polygon.h"

class NumberModeDialog : public PromptDialog {
 public:
  // Asks for a window, afresh whenever the user presses a mode button. WCS. False: the user gave up.
  bool AskWindow(ZYGePoly2D& window);
  int GetMode();

 protected:
  struct Settings {
    int mode = 2, option = 0;
  };
  // What differs between the dialogs: controls, and pictures and prompts by mode.
  struct Look {
    UINT templateId;
    int modes, option, preview;
    const wchar_t* slides[3];
    const wchar_t* prompts[3];
    bool needsBothCorners;  // without the opposite one the command ends; else it asks for the first again
  };
  NumberModeDialog(const Look& look, Settings& settings)
      : PromptDialog(look.templateId, MainFrame()), look_(look), settings_(settings) {}
  bool IsOptionOn();

  void DoDataExchange(CDataExchange* exchange) override;
  void OnOption(UINT control);
  void PaintPreview();
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  const Look& look_;
  Settings& settings_;
};

// Beside DEzAxisNo.
class CChangeAxisNoDlg : public NumberModeDialog {
  DECLARE_DYNAMIC(CChangeAxisNoDlg)
 public:
  enum Mode { kToSub = 0, kToMain = 1, kToOtherKind = 2 };
  CChangeAxisNoDlg() : NumberModeDialog(look, settings) {}
  bool GetRenumber() { return IsOptionOn(); }

 private:
  static const Look look;
  static Settings settings;
};

// Beside TShowLabel.
class CAxisNumHideShow : public NumberModeDialog {
  DECLARE_DYNAMIC(CAxisNumHideShow)
 public:
  enum Mode { kHide = 0, kShow = 1, kToggle = 2 };
  CAxisNumHideShow() : NumberModeDialog(look, settings) {}
  bool WorksOnBothSides() { return IsOptionOn(); }

 private:
  static const Look look;
  static Settings settings;
};
