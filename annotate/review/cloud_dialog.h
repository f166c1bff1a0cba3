// The dialog of revision clouds: beside the command that draws them, and for editing their notes.
#pragma once

#include "annotate/frame/controls/flat_button.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_history.h"
#include "annotate/frame/textdlg/character_toolbar_dialog.h"
#include "annotate/frame/textdlg/shown_number.h"
#include "platform/kernel/entities/symbol/review_note.h"
#include "platform/windows/controls/toolbars.h"

enum CloudShape { kCircleCloud, kRectangleCloud, kPathCloud, kObjectCloud };
enum NoteFormat { kTriangleNote, kBlockNote };

// What the next dialog begins with; kept while the program runs. Lengths in paper millimetres.
struct CloudSettings {
  CloudSettings();
  int shape = kRectangleCloud, format = kBlockNote;
  int showNote = 1;
  int oneForSeveral = 0;        // one note for several clouds
  CString lineSpace = L"0.40";  // gap between two lines / height
  int alignIndex = 0;           // in the list of the dialog
  struct Look {
    CString style, height, text;
  } looks[2];  // by format
  Look& look() { return looks[format]; }
};
extern CloudSettings g_cloud;

class CCloudLineDlg : public CCharToolbarDlg {
  DECLARE_DYNAMIC(CCloudLineDlg)
 public:
  explicit CCloudLineDlg(CWnd* parent) : CCharToolbarDlg(1083, parent) {}
  bool IsOpen() const { return GetSafeHwnd() != nullptr; }

  RestartMark restart;  // the user chose another option
  void TakeFields();    // those of the open dialog, into the settings
  // Look, text and format of a note, but for its page width.
  void WriteTo(TDbSymbModi& note);
  void SaveNoteHistory();

  void LoadFromEntity(const TDbSymbModi* note);  // before DoModal
  void SaveToEntity(TDbSymbModi* note);          // its format stays

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnOK() override;
  void OnClose();
  void OnDestroy();
  void OnCharCommand(UINT id);
  BOOL OnTipText(UINT id, NMHDR* question, LRESULT* result);
  void OnOption(UINT button);
  void OnSettings();
  void OnPickHeight();
  void OnPickPageWidth();
  void OnHeightLeft() { UpdateData(TRUE); }
  void OnLineSpaceLeft();
  void OnPageWidthLeft();
  void OnNoteChosen();
  DECLARE_MESSAGE_MAP()

 private:
  void ShowFormat();   // controls, look and text of the chosen format
  void ShowOptions();  // pressed buttons
  void LoadNoteHistory();
  void CloseGaps();

  CToolBarCtrl options_;
  CButtonEx pickHeight_;
  TextHistory history_{L"annottext.his"};
  CString pageWidth_;  // only of a note that is edited
  ShownNumber exactHeight_, exactLineSpace_, exactPageWidth_;
};
