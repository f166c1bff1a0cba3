// The dialog beside the two-point dimension: what is measured, and how. Its options are kept for the user.
#pragma once

#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"

class CTwoPtDimDlg : public PromptDialog {
  DECLARE_DYNAMIC(CTwoPtDimDlg)
 public:
  explicit CTwoPtDimDlg(CWnd* parent = nullptr);
  int SaveSettingsAndClose();  // 1

  int m_nWallTag = 1;  // walls: 0 at the middle of their thickness, 1 at both faces
  int m_bAllSize = 0;  // an overall dimension beside the chain
  int m_bAxis = 1;     // what gives points: lines,
  int m_bWall = 1;     // walls,
  int m_bColumn = 1;   // columns at the ends of the crossed walls,
  int m_bWindow = 1;   // openings in the walls that meet them there

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnClickAxis() { KeepOneObject(m_bAxis); }
  void OnClickWall() { KeepOneObject(m_bWall); }
  void OnClickColumn() { KeepOneObject(m_bColumn); }
  void OnClickWindow() { KeepOneObject(m_bWindow); }
  DECLARE_MESSAGE_MAP()

 private:
  void Exchange(SettingsWay way);
  void KeepOneObject(int& clicked);
  void EnableWallModes();
};
