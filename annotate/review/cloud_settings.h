// What the notes of revision clouds show, and how their clouds look. Read afresh for each note, since the
// user may have changed it meanwhile.
#pragma once

#include <vector>

#include "annotate/frame/settings_file.h"
#include "annotate/review/cloud_outline.h"
#include "platform/package/modeless_dialog.h"

struct CloudNoteSettings {
  CloudNoteSettings();  // from the settings files
  void Exchange(SettingsWay way);

  ArcLengths Arcs(double printScale = DocGetPScale()) const { return {longestArc, shortestArc, printScale}; }
  double EndWidth() const;    // of each arc, paper millimetres
  CString DateStamp() const;  // of now
  CString Specialty() const { return specialties.empty() ? CString() : specialties.front(); }
  CString Annotator() const;       // the user, while no name was given
  CString SpecialtyLayer() const;  // kind of layer for the notes of the specialty; "": the usual one

  int handDrawn = 1;                               // arcs swell to their ends
  CString longestArc = L"15", shortestArc = L"5";  // paper millimetres
  int showDate = 0, showTime = 0, showSpecialty = 0, showAnnotator = 0, oneLine = 0;
  int dateFormat = 0;                            // index in the dialog's list
  int timePrecision = 0;                         // 0 seconds, 1 minutes
  std::vector<CString> specialties, annotators;  // the current one first
  CString editionTitle, nameTitle, timeTitle, specialtyTitle;
};

class CAnnotationSetDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CAnnotationSetDlg)
 public:
  explicit CAnnotationSetDlg(CWnd* parent = nullptr) : CModelessDialog(6345, parent) {}

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnOK() override;
  void OnDate();
  void OnAnnotatorLeft();
  void OnSpecialtyLeft();
  void OnLongestLeft() { TakeArc(kLongest, settings_.longestArc); }
  void OnShortestLeft() { TakeArc(kShortest, settings_.shortestArc); }
  DECLARE_MESSAGE_MAP()

 private:
  enum Arc : int { kShortest = 6358, kLongest = 6359 };
  bool TakeArc(int id, CString& length);  // false: the field holds no whole number above 0

  CloudNoteSettings settings_;
  bool cancelling_ = false;  // what the fields hold does not matter any more
};
