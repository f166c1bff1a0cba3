// The dialogs beside the commands that add an axis: on which sides its number shows, whether it is a sub
// number, whether the others are renumbered. Their settings outlive them.
#pragma once

#include "annotate/frame/dialogs.h"

class NewAxisDialog : public PromptDialog {
 public:
  enum SideMode { kBothSides = 0, kPickedSide = 1, kOppositeSide = 2 };
  void SaveAndClose();

  int m_bSub = 0;  // a sub number
  int m_bRenumber = 1;

 protected:
  struct Settings {
    int sideMode = kBothSides, sub = 0, renumber = 1;
  };
  // What differs between the dialogs: controls, and the pictures by side mode.
  struct Look {
    UINT templateId;
    int sides, sub, preview;
    const wchar_t* slides[3];
  };
  NewAxisDialog(const Look& look, Settings& settings)
      : PromptDialog(look.templateId, nullptr), look_(look), settings_(settings) {}

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOptionChanged(UINT) { PaintPreview(); }
  void PaintPreview();
  void OnPaint();
  DECLARE_MESSAGE_MAP()

 private:
  const Look& look_;
  Settings& settings_;
};

// Beside TAddLabel.
class CAddAxisNumDlg : public NewAxisDialog {
  DECLARE_DYNAMIC(CAddAxisNumDlg)
 public:
  CAddAxisNumDlg() : NewAxisDialog(look, settings) {}
  static int GetSideMode() { return settings.sideMode; }

 private:
  static const Look look;
  static Settings settings;
};

// Beside TInsAxis.
class CAddAxixDlg : public NewAxisDialog {
  DECLARE_DYNAMIC(CAddAxixDlg)
 public:
  CAddAxixDlg() : NewAxisDialog(look, settings) {}
  static int GetSideMode() { return settings.sideMode; }  // never kOppositeSide

 private:
  static const Look look;
  static Settings settings;
};
