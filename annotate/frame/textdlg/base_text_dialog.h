// Base of the symbol dialogs with a character toolbar at their top.
#pragma once

#include "annotate/frame/system_variables.h"
#include "annotate/frame/textdlg/styled_text_dialog.h"

// Shared by all dialogs on CBaseTextDlg; commands read them too.
extern double g_dBaseTextHeight;
extern CString g_strBaseTextStyle;

// For edits: what these dialogs begin with is the same again at the end of the scope.
struct NextTextLook {
  ScopedOverride<double> height{g_dBaseTextHeight};
  ScopedOverride<CString> style{g_strBaseTextStyle};
};

// A template holds the text style 1051 and the text height 1052 with its button 1027, OK and Cancel, 1091
// (hidden here), and room for the toolbar above them.
class CBaseTextDlg : public CStyledTextDlg {
  DECLARE_DYNAMIC(CBaseTextDlg)
 public:
  // look: what the dialog begins with and keeps the choice in.
  CBaseTextDlg(UINT templateId, CWnd* parent, TextDefaults look = CommonDefaults())
      : CStyledTextDlg(templateId, parent, look) {}
  static TextDefaults CommonDefaults() { return {g_dBaseTextHeight, g_strBaseTextStyle}; }

 protected:
  BOOL OnInitDialog() override;
  std::optional<CString> AskForText() override;
  void OnCharCommand(UINT id);
  BOOL OnToolTipText(UINT id, NMHDR* question, LRESULT* result);
  DECLARE_MESSAGE_MAP()

  CToolBar m_wndCharBar;
};
