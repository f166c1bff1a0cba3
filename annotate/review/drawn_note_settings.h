// How drawn review notes look: their frames, their texts, and who wrote them.
#pragma once

#include "annotate/review/cloud_outline.h"
#include "platform/package/modeless_dialog.h"

// Kept while the program runs. Lengths in paper millimetres.
struct DrawnNoteSettings {
  DrawnNoteSettings();
  ArcLengths Arcs() const { return {longestArc, shortestArc}; }

  int circles = 0;  // frames are rectangles, else circles
  CString shortestArc = L"5", longestArc = L"15", lineWidth = L"0.20";
  CString textStyle, textHeight = L"3.0";
  CString annotator;  // the user, until another one was stored
  int showAnnotator = 1, showTime = 1;
};
extern DrawnNoteSettings g_drawnNote;

void ReadAnnotatorSettings();  // what the user stored, into the settings above

class CAnnotsettingDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CAnnotsettingDlg)
 public:
  explicit CAnnotsettingDlg(CWnd* parent = nullptr) : CModelessDialog(1288, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  void OnOK() override;
  void OnCancel() override;
  void OnShowAnnotator();
  void OnAnnotatorLeft();
  void OnFieldLeft() { UpdateData(TRUE); }
  DECLARE_MESSAGE_MAP()

 private:
  DrawnNoteSettings before_;
};
