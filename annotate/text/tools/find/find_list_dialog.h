// Finding and replacing in a modal dialog that lists the hits: the search goes along the rows.
#pragma once

#include "annotate/frame/controls/bitmap_button.h"
#include "annotate/frame/controls/report_list.h"
#include "annotate/text/tools/find/find_dialog.h"

class FindListDialog : public CFindAndReplaceDlg {
  DECLARE_DYNAMIC(FindListDialog)
 public:
  using CFindAndReplaceDlg::CFindAndReplaceDlg;

 protected:
  void DoDataExchange(CDataExchange* exchange) override;
  BOOL OnInitDialog() override;
  BOOL PreTranslateMessage(MSG* message) override;
  void OnRestarted(bool whileChanging) override;
  std::optional<FoundText> NextHit() override;
  bool ReplaceHit(const CString& by) override;
  void GoToHit() override;
  void AfterFind() override;
  DECLARE_MESSAGE_MAP()

 private:
  struct Row {
    FoundText found;
    TextSearch::Mark behind;
  };
  void OnListing();
  void OnSizing(UINT edge, RECT* window);
  void GrowList(int wider, int higher);  // after the dialog
  void OnDoubleClick(NMHDR* header, LRESULT* result);
  void OnSelectOne();
  void OnSelectAll();
  LRESULT OnMoreWanted(WPARAM, LPARAM);
  void List(size_t count);  // that many more rows, or as many as there are
  void RemoveRow(size_t index);
  void MarkRow();
  void EnableSelecting();

  CListCtrlCl list_;
  int leastWidth_ = 0;  // of the dialog
  CString tip_;         // of the cell below the cursor
  CCustomBmpBtn selectOne_, selectAll_;
  std::vector<Row> rows_;  // search_ stands behind the last one
  bool hasColumns_ = false, isComplete_ = false;
  std::optional<size_t> shown_;  // the row of the hit that is shown
  size_t next_ = 0;              // the row that the next find shows
};
