// The browser of review notes: a window beside the drawing with a list for each form of note, a panel that
// filters the first of them, and buttons that find a note on the plan.
#pragma once

#include <map>
#include <set>
#include <vector>

#include "annotate/frame/controls/bitmap_button.h"
#include "annotate/review/note_rows.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/package/modeless_dialog.h"

// What a note showed when it was listed.
enum NoteFieldKey { kRowNumber, kContent, kDate, kSpecialty, kAnnotator, kUpperText, kLowerText };
struct NoteFields {
  CString texts[kLowerText + 1];
  int kind = 0;  // TDbSymbModi::GetCommentKind
  bool hidden = false;
};

struct NoteDate {
  CString year, month, day;
  CString Digits() const { return year + month + day; }
};
NoteDate SplitDate(const CString& text);  // with hyphens, dots or nothing between the parts

class CAnnotationSearchDlg : public CModelessDialog {
  DECLARE_DYNAMIC(CAnnotationSearchDlg)
 public:
  CAnnotationSearchDlg();
  // Reads the notes that the lists show, or their present state.
  enum Snapshot { kShown, kFresh };
  void LoadNotes(const TPickEntSet& notes, Snapshot snapshot);

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL PreTranslateMessage(MSG* message) override;
  BOOL OnInitDialog() override;
  void OnOK() override {}  // Enter has nothing to close here
  void OnCancel() override;
  void OnDestroy();
  void OnSize(UINT type, int width, int height);
  HBRUSH OnCtlColor(CDC* dc, CWnd* control, UINT kind);
  void OnFormChanged();
  BOOL OnListCustomDraw(UINT id, NMHDR* question, LRESULT* result);
  BOOL OnListClick(UINT id, NMHDR* news, LRESULT* result);
  BOOL OnListItemChanged(UINT id, NMHDR* news, LRESULT* result);
  BOOL OnColumnClick(UINT id, NMHDR* news, LRESULT* result);
  void OnFilterButton();
  void OnTreeClick(NMHDR* news, LRESULT* result);
  void OnAutoZoom() { UpdateData(TRUE); }
  void OnPrevious();
  void OnNext();
  void OnPickRange();
  void OnRefresh();
  void OnOutput();
  DECLARE_MESSAGE_MAP()

 private:
  enum FormIndex { kRectangle, kTriangle, kHint, kForms };
  struct ColumnInfo {
    int index = 0, width = 0;  // pixels; what the user does to a width does not count here
    bool descending = false;
  };
  struct Form {
    CListCtrlAnno list;
    std::map<int, ColumnInfo> columns;  // by field
    std::vector<AcDbObjectId> rows;
    std::map<int, std::map<int, COLORREF>> cellColours;  // texts of changed and vanished notes
    std::map<int, COLORREF> rowColours;                  // grounds of vanished notes
    int sortKey = kLoadOrder;                            // a field, or as the notes were read
  };
  static constexpr int kLoadOrder = 9;

  // The lists (note_browser_lists.cpp).
  struct Heading {
    int key;
    const wchar_t* title;
    int percent;
  };
  void InitColumns(FormIndex form, const std::vector<Heading>& headings);
  std::vector<AcDbObjectId> OrderNotes(const Form& form) const;
  bool Lists(int form, const NoteFields& note) const;
  void FillList(int form, bool keepOrder = false);
  void MarkStaleRows(int form);
  TPickEntSet NotesNow() const;
  int FormOf(UINT listId) const { return static_cast<int>(listId) - 6415; }

  // The filter panel (note_browser_filter.cpp).
  struct Leaf {
    std::set<CString>* filter;
    CString value;
  };
  void BuildAnnotationDateTree();
  HTREEITEM AddLeaf(const CString& text, HTREEITEM parent, std::set<CString>& filter, const CString& value);
  void ApplyTreeCheck(HTREEITEM item, bool check);
  void UpdateParentChecks(HTREEITEM item);
  void ShowFilterPanel(bool show);
  void ShiftControls(int distance);

  // Finding notes on the plan (note_browser_locate.cpp).
  void LocateRow(int row);
  void UpdateArrows(int row);

  void ShowWhatIsFound();  // hint line and buttons
  void LoadAnnotationSearchLayout();
  void SaveAnnotationSearchLayout();
  void LayoutControls();
  template <class Use>
  void ForColumns(const Use& use);  // use(key, form, field)
  Form& Current() { return m_forms[m_form]; }

  std::vector<AcDbObjectId> m_loadOrder;  // of the latest reading, of whichever snapshot
  std::map<AcDbObjectId, NoteFields> m_shownNotes, m_freshNotes;
  std::set<CString> m_days;  // on which there are notes of the first form
  std::set<CString> m_dateFilter, m_specialtyFilter, m_annotatorFilter;  // empty: lets all through
  std::map<HTREEITEM, Leaf> m_leaves;
  CTreeCtrl m_tree;
  Form m_forms[kForms];
  CButton m_btnFilter;
  CCustomBmpBtn m_btnPrev, m_btnNext, m_btnPick, m_btnRefresh, m_btnOutput;
  int m_form = kRectangle;
  bool m_panelShown = true, m_panelWanted = true;
  int m_autoZoom = 1;
  bool m_rangeMode = false;  // the lists hold what was picked in the drawing
  CSize m_initialSize;       // the window never gets smaller
  CSize m_laidOutSize;       // for which the controls stand where they are
};
