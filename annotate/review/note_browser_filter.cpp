// The filter panel of the browser: a tree of days, specialties and annotators to tick.
#include "annotate/review/note_browser.h"

// Turns the shown notes of kind 1 into a tree of ticks, and the ticks into the value sets by which
// Lists() picks rows. AddLeaf ties a tree item to one set and one value. A click runs down through
// ApplyTreeCheck, up through UpdateParentChecks, and then refills the rectangle list. m_shownNotes
// has to be loaded before the tree is built, and building it anew empties the sets, so that
// nothing is filtered.
void CAnnotationSearchDlg::BuildAnnotationDateTree() {
  m_tree.DeleteAllItems();
  for (auto* const values : {&m_days, &m_dateFilter, &m_specialtyFilter, &m_annotatorFilter}) values->clear();
  m_leaves.clear();
  std::map<CString, std::map<CString, std::map<CString, CString>>> years;  // months, days, their digits
  std::set<CString> specialties, annotators;
  for (const auto& [id, note] : m_shownNotes) {
    if (note.kind != 1) continue;
    const NoteDate date = SplitDate(note.texts[kDate]);
    // The leaf keeps the digits, the form that Lists() compares, so 2024-05-06 and 2024.05.06
    // share one leaf.
    years[date.year + L"年"][date.month + L"月"][date.day + L"日"] = date.Digits();
    m_days.insert(date.Digits());
    // Notes without a specialty get no leaf, so they drop out of the list as soon as a specialty
    // is ticked.
    if (!note.texts[kSpecialty].IsEmpty()) specialties.insert(note.texts[kSpecialty]);
    if (!note.texts[kAnnotator].IsEmpty()) annotators.insert(note.texts[kAnnotator]);
  }

  const HTREEITEM dates = m_tree.InsertItem(L"日期");
  for (const auto& [year, months] : years) {
    const HTREEITEM yearItem = m_tree.InsertItem(year, dates);
    for (const auto& [month, days] : months) {
      const HTREEITEM monthItem = m_tree.InsertItem(month, yearItem);
      for (const auto& [day, digits] : days) AddLeaf(day, monthItem, m_dateFilter, digits);
      m_tree.Expand(monthItem, TVE_EXPAND);
    }
    m_tree.Expand(yearItem, TVE_EXPAND);
  }
  m_tree.Expand(dates, TVE_EXPAND);
  const auto addAll = [&](const wchar_t* root, const std::set<CString>& values, std::set<CString>& filter) {
    const HTREEITEM parent = m_tree.InsertItem(root);
    for (const CString& value : values) AddLeaf(value, parent, filter, value);
    m_tree.Expand(parent, TVE_EXPAND);
  };
  addAll(L"专业", specialties, m_specialtyFilter);
  addAll(L"批注人", annotators, m_annotatorFilter);
}

HTREEITEM CAnnotationSearchDlg::AddLeaf(const CString& text, HTREEITEM parent, std::set<CString>& filter,
                                        const CString& value) {
  const HTREEITEM item = m_tree.InsertItem(text, parent);
  // The address of the set is kept, so the set must outlive the tree item; the callers pass
  // members of the dialog.
  m_leaves[item] = {&filter, value};
  return item;
}

void CAnnotationSearchDlg::ApplyTreeCheck(HTREEITEM item, bool check) {
  m_tree.SetCheck(item, check);
  if (const auto leaf = m_leaves.find(item); leaf != m_leaves.end()) {
    const auto& [filter, value] = leaf->second;
    if (check)
      filter->insert(value);
    else
      filter->erase(value);
  }
  for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child))
    ApplyTreeCheck(child, check);
}

void CAnnotationSearchDlg::UpdateParentChecks(HTREEITEM item) {
  // Goes from the bottom up, because each level reads the boxes just set below it. With 2024年
  // ticked and 2023年 not, 日期 stays empty.
  while ((item = m_tree.GetParentItem(item))) {
    bool all = true;
    for (HTREEITEM child = m_tree.GetChildItem(item); child; child = m_tree.GetNextSiblingItem(child))
      all = all && m_tree.GetCheck(child);
    m_tree.SetCheck(item, all);
  }
}

void CAnnotationSearchDlg::OnTreeClick(NMHDR*, LRESULT* result) {
  POINT cursor;
  GetCursorPos(&cursor);
  m_tree.ScreenToClient(&cursor);
  UINT flags = 0;
  const HTREEITEM item = m_tree.HitTest(cursor, &flags);
  *result = 0;
  if (!item || flags != TVHT_ONITEMSTATEICON) return;
  m_tree.SelectItem(item);
  // The notice comes before the control flips the box itself, so the state wanted is the opposite
  // of the one read.
  ApplyTreeCheck(item, !m_tree.GetCheck(item));
  UpdateParentChecks(item);
  FillList(kRectangle);
  MarkStaleRows(kRectangle);
  ShowWhatIsFound();
  *result = 1;  // the box is ticked already
}

// The window grows and shrinks at its left edge, so that the lists stay where they are on the screen.
void CAnnotationSearchDlg::ShowFilterPanel(bool show) {
  if (m_panelShown == show) return;
  m_panelShown = show;
  m_tree.ShowWindow(show ? SW_SHOW : SW_HIDE);
  m_btnFilter.SetWindowText(show ? L">>过滤设置" : L"<<过滤设置");
  CRect tree, list, window;
  m_tree.GetWindowRect(tree);
  m_forms[kRectangle].list.GetWindowRect(list);
  // Tree and list change places. With the hidden tree at 210 and the list at 10, the distance is
  // 200: the list goes to 210, the tree to 10, and the left edge of the window moves out by 200.
  // Hiding gives -200 and undoes it.
  const int distance = tree.left - list.left;
  ShiftControls(distance);
  GetWindowRect(window);
  window.left -= distance;
  // Stored first, since MoveWindow sends its size message before it returns.
  m_laidOutSize = window.Size();
  MoveWindow(window);
}

void CAnnotationSearchDlg::ShiftControls(int distance) {
  for (CWnd* control = GetWindow(GW_CHILD); control; control = control->GetWindow(GW_HWNDNEXT))
    MoveDlgItemBy(control->GetDlgCtrlID(), control == &m_tree ? -distance : distance, 0);
  Invalidate();
}

void CAnnotationSearchDlg::OnFilterButton() {
  m_panelWanted = !m_panelShown;
  ShowFilterPanel(m_panelWanted);
}
