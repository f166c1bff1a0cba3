// What the two pages of the axis grid dialog have in common: a list of bays that is edited in a table, typed
// as a line such as "3*3000 3600", clicked together from usual sizes or picked in the drawing; totals and a
// preview.
#pragma once

#include <utility>

#include "annotate/axis/grid/pieces.h"
#include "annotate/axis/grid/table.h"
#include "annotate/axis/grid/word_edit.h"
#include "annotate/frame/preview.h"
#include "platform/host/dialogs/cad_dialog.h"

class CAxisBasePage : public CAcUiTabChildDialog {
  DECLARE_DYNAMIC(CAxisBasePage)
 public:
  void UpdateTotals();  // in the dialog around the page
  void TypeOn();        // the caret goes into the line, behind what it holds
  // Draws the grid and lets the user place it. RTNORM: it stands, and is remembered for the next run. Else
  // nothing is left of it; RTNONE: the user wants the dialog back.
  int DrawToDrawing();
  virtual void Restore();  // the grid that was placed last

 protected:
  CAxisBasePage(int previewId, int sizeColumn) : previewId_(previewId), sizeColumn_(sizeColumn) {}

  virtual BayList& GetCurList() = 0;                  // the one being edited
  virtual bool EditsAngles() const { return false; }  // in that list
  virtual std::pair<CString, CString> TotalTexts() const = 0;
  virtual CString AngleText() const = 0;
  virtual void TakeAngle(double degrees) = 0;  // a useless one changes nothing
  virtual TADSGePoint3d BasePoint() const = 0;
  // The grid in the colours of previews, or ready for the drawing, after asking for what the bays leave open.
  virtual GridPieces BuildGrid(bool isPreview) = 0;
  virtual int Place(TPickEntSet& axes) = 0;  // result of the drag
  virtual void LoadFromFile() = 0;
  virtual void SaveToFile() const = 0;

  void ListChanged();  // shows it everywhere
  void ShowList();     // in table and line
  void ShowPreview();
  void ShowAngle();
  void FillPresetList();

  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  DECLARE_MESSAGE_MAP()

  TAxisGrid table_;
  CSpinButtonCtrl spin_;

 private:
  bool AddBay(const TCountAndSize& bay);  // false: it does not fit, and the user was told
  void InitGrid();
  void FillGridFromList();
  void FillTextFromGrid();
  void ReadLine();
  void OnLineLeft();
  void OnAngleChanged();
  void OnAngleLeft();
  void OnPreset();
  void OnClearList();
  void OnPick();
  LRESULT OnTableChanged(WPARAM, LPARAM);

  int previewId_, sizeColumn_;
  EntityPreview preview_;
  CListBox presets_;
  CEditEx line_, angle_;
  CString knownLine_;  // the line as it was written last
};
