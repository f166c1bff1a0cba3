// The notes of revision clouds as a list that the user sorts and orders, and from there as a table on the
// plan.
#pragma once

#include <vector>

#include "annotate/frame/settings_file.h"
#include "annotate/review/note_rows.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/package/modeless_dialog.h"

enum NoteForm { kTriangleForm, kBlockForm, kHintForm };

struct AnnoOutputRecord {
  CString content, date, author, specialty, upperText, lowerText;
  int kind = kHintForm;
  AcDbObjectId id;
};

// Column headings that look like buttons.
class CCustomHeader : public CHeaderCtrl {
  DECLARE_DYNAMIC(CCustomHeader)
 public:
  void DrawItem(DRAWITEMSTRUCT* item) override;
};

class CAnnotateOutputEx : public CModelessDialog {
  DECLARE_DYNAMIC(CAnnotateOutputEx)
 public:
  explicit CAnnotateOutputEx(const TPickEntSet& notes, CWnd* parent = nullptr)
      : CModelessDialog(57239, parent), notes_(notes) {}
  ~CAnnotateOutputEx() override { Exchange(SettingsWay::kWrite); }
  // In place of the notes, before DoModal: the dialog then offers neither forms nor columns.
  void SetRecords(const std::vector<AnnoOutputRecord>& records);

  // After DoModal: the user places the table when he asked for it.
  void PlaceTable() const;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL OnNotify(WPARAM wParam, LPARAM lParam, LRESULT* result) override;
  void OnCancel() override;
  void OnClose();
  void OnTypeTriangleOrTip() { ChangeForm(); }
  void OnTypeRect() { ChangeForm(); }
  void MoveItemToTop() { MoveItem(RowMove::kToTop); }
  void MoveItemUp() { MoveItem(RowMove::kUp); }
  void MoveItemDown() { MoveItem(RowMove::kDown); }
  void DeleteItem();
  void OnListClick(NMHDR*, LRESULT*);
  void PickAnnotateTableStyle();
  DECLARE_MESSAGE_MAP()

 private:
  enum Control : int {
    kList = 57240,
    kTriangleButton = 57241,
    kBlockButton = 57242,
    kHintButton = 57243,
    kWithDate = 57244,
    kWithSpecialty = 57245,
    kWithAuthor = 57246,
    kToTop = 57247,
    kUp = 57248,
    kDown = 57249,
    kDelete = 57250,
    kOutput = 57251,
    kSettings = 57252,
  };
  struct Column;
  void Exchange(SettingsWay way);
  void CollectRecords();
  void ChooseOutputType();
  void ChangeForm();
  void NarrowToList();
  std::vector<Column> Columns();
  void FillAnnotateOutputList();
  void FillRows();
  void StoreColumnWidths();
  void MoveItem(RowMove move);
  void SortByColumn(int column);

  const TPickEntSet notes_;
  CListCtrlAnno list_;
  CCustomHeader header_;
  std::vector<AnnoOutputRecord> collected_, shown_;  // all forms; the rows
  std::vector<int> sorted_;                          // of each column: -1 not, 0 ascending, 1 descending
  int outputType_ = kTriangleForm;
  bool fedByCaller_ = false;
  int withDate_ = 1, withSpecialty_ = 1, withAuthor_ = 1;
  struct Widths {
    int number1 = 48, content = 144, date = 80, specialty = 64, author = 64, number2 = 48, triangle = 352;
  } widths_;  // pixels

  bool wantsTable_ = false;
  std::vector<std::vector<CString>> table_;  // the texts that go into it
};
