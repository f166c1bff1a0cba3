// The lists of the browser: what they show, in which order, and which rows the drawing has left behind.
#include <algorithm>
#include <tuple>

#include "annotate/review/note_browser.h"
#include "annotate/review/note_fields.h"
#include "platform/windows/base/code_page.h"

// Reads notes into two snapshots, sorts and filters them into list rows, and colours the rows that
// no longer match the drawing. m_shownNotes is what the lists display, m_freshNotes what the
// drawing held when it was last read. FillList takes its order from OrderNotes and its choice from
// Lists(), and keeps the ids in form.rows, where the index equals the list row. Colours are stored
// by row number too, so MarkStaleRows has to follow a FillList before OnListCustomDraw can paint
// them rightly.
static constexpr COLORREF kVanishedGround = RGB(147, 149, 152), kVanishedText = RGB(99, 100, 102),
                          kChangedText = RGB(231, 27, 100), kHiddenGround = RGB(192, 192, 192);

// Splits at the first and the last sign: 2024-05-06 gives 2024, 05 and 06. With a single sign, as
// in 2024-05, the month is empty and 05 becomes the day. Text with neither sign is cut by
// position, so 20240506 gives the same parts as the first example.
NoteDate SplitDate(const CString& text) {
  for (const wchar_t sign : {L'-', L'.'}) {
    const int first = text.Find(sign), last = text.ReverseFind(sign);
    if (first >= 0)
      return {text.Left(first), last > first ? text.Mid(first + 1, last - first - 1) : CString(),
              text.Mid(last + 1)};
  }
  return {text.Left(4), text.Mid(4, 2), text.Mid(6, 2)};
}

void CAnnotationSearchDlg::LoadNotes(const TPickEntSet& notes, Snapshot snapshot) {
  auto& target = snapshot == kShown ? m_shownNotes : m_freshNotes;
  target.clear();
  // There is one load order for both snapshots; FillList passes over ids that m_shownNotes does
  // not hold.
  m_loadOrder.clear();
  for (const AcDbObjectId id : notes.AsIdArray()) {
    const ObjectGuard<TDbSymbModi> note(id, AcDb::kForRead);
    // What is left out here has no entry in the snapshot, and MarkStaleRows takes a row without a
    // fresh entry for a vanished note.
    if (!note || note->GetModiKind() == 1) continue;
    NoteFields& fields = target[id];
    fields.texts[kContent] = note->GetEditionText();
    // Cuts the time off at the first space: "2024-05-06 07:08:09" becomes "2024-05-06".
    fields.texts[kDate] = note->GetTimeText().SpanExcluding(L" ");
    fields.texts[kSpecialty] = note->GetSubjectText();
    fields.texts[kAnnotator] = note->GetNameText();
    fields.kind = note->GetCommentKind();
    fields.hidden = note->visibility() == AcDb::kInvisible;
    m_loadOrder.push_back(id);
  }
}

void CAnnotationSearchDlg::InitColumns(FormIndex index, const std::vector<Heading>& headings) {
  Form& form = m_forms[index];
  const CListCtrl& like = m_forms[kRectangle].list;
  CRect area;
  like.GetWindowRect(area);
  const double room = area.Width() - 4;  // inside the border
  // The rectangle list comes with the dialog; the others are created over it, with its style and
  // font, and with ids that run on from its own by the form index.
  if (index != kRectangle) {
    ScreenToClient(area);
    form.list.Create(like.GetStyle(), area, this, like.GetDlgCtrlID() + index);
    form.list.SetFont(like.GetFont());
  }
  form.list.SetExtendedStyle(form.list.GetExtendedStyle() | LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT);
  for (const Heading& heading : headings) {
    ColumnInfo& column = form.columns[heading.key];
    // The line above has already added the entry, so the size less one counts from 0. The map is
    // ordered by field, which is why the place on the screen is kept separately.
    column.index = static_cast<int>(form.columns.size()) - 1;
    column.width = static_cast<int>(room / 100 * heading.percent);
    form.list.InsertColumn(column.index, heading.title, LVCFMT_LEFT, column.width);
  }
  FillList(index);
}

// By the field that was clicked, then by content, date, specialty and annotator. Only the first of them may
// descend.
std::vector<AcDbObjectId> CAnnotationSearchDlg::OrderNotes(const Form& form) const {
  // This order covers the notes of all forms; FillList leaves out the foreign ones through
  // Lists().
  if (form.sortKey == kLoadOrder) return m_loadOrder;
  using Keys = std::tuple<std::string, std::string, std::string, std::string, AcDbObjectId>;
  std::vector<std::pair<std::string, Keys>> notes;
  for (const auto& [id, note] : m_shownNotes) {
    const auto key = [&note = note](int field) {
      const CString& text = note.texts[field];
      // Dates are compared by their digits, so that the signs between them do not matter. Code
      // page 936 holds the common Chinese characters in the order of their pinyin, which Unicode
      // does not.
      return ToCodePage936((field == kDate ? SplitDate(text).Digits() : text).GetString());
    };
    // The id comes last, so that notes with equal texts still have a fixed order.
    notes.push_back({key(form.sortKey), {key(kContent), key(kDate), key(kSpecialty), key(kAnnotator), id}});
  }
  // at() throws for a field without a column, so sortKey must be kLoadOrder or the key of a
  // column.
  const bool descending = form.columns.at(form.sortKey).descending;
  std::sort(notes.begin(), notes.end(), [&](const auto& a, const auto& b) {
    // Descending swaps the operands instead of negating the result, since std::sort needs equal
    // elements to compare false both ways.
    if (a.first != b.first) return descending ? b.first < a.first : a.first < b.first;
    return a.second < b.second;
  });
  std::vector<AcDbObjectId> order;
  for (const auto& note : notes) order.push_back(std::get<AcDbObjectId>(note.second));
  return order;
}

// Kind 1 belongs to the rectangle form, 0 to the triangle form and the rest to the hint form.
// Filters apply to rectangles alone: one ticked value of a set is enough, but all three sets must
// agree. An empty set lets everything pass.
bool CAnnotationSearchDlg::Lists(int form, const NoteFields& note) const {
  if (form != (note.kind == 1 ? kRectangle : note.kind == 0 ? kTriangle : kHint)) return false;
  if (form != kRectangle) return true;
  const auto passes = [](const std::set<CString>& filter, const CString& value) {
    return filter.empty() || filter.contains(value);
  };
  return passes(m_specialtyFilter, note.texts[kSpecialty]) &&
         passes(m_annotatorFilter, note.texts[kAnnotator]) &&
         passes(m_dateFilter, SplitDate(note.texts[kDate]).Digits());
}

void CAnnotationSearchDlg::FillList(int index, bool keepOrder) {
  Form& form = m_forms[index];
  // Has to be a copy, because form.rows is cleared on the next line.
  const std::vector<AcDbObjectId> order = keepOrder ? form.rows : OrderNotes(form);
  form.rows.clear();
  form.list.DeleteAllItems();
  for (const AcDbObjectId id : order) {
    const auto found = m_shownNotes.find(id);
    if (found == m_shownNotes.end() || !Lists(index, found->second)) continue;
    const int row = static_cast<int>(form.rows.size());
    const CString number = Formatted(L"%d", row + 1);
    form.list.InsertItem(row, number);
    for (const auto& [field, column] : form.columns)
      if (field != kRowNumber) form.list.SetItemText(row, column.index, found->second.texts[field]);
    form.rows.push_back(id);
  }
}

BOOL CAnnotationSearchDlg::OnColumnClick(UINT id, NMHDR* news, LRESULT* result) {
  *result = 0;
  const int clicked = reinterpret_cast<NMLISTVIEW*>(news)->iSubItem;
  Form& form = m_forms[FormOf(id)];
  for (auto& [field, column] : form.columns) {
    if (field == kRowNumber || column.index != clicked) continue;
    form.sortKey = field;
    // Each column remembers its own direction, so coming back to a column turns it round from
    // where it was left.
    column.descending = !column.descending;
    FillList(FormOf(id));
    MarkStaleRows(FormOf(id));
  }
  return TRUE;
}

// In range mode the notes already listed are read again, so that notes drawn since then do not
// join them.
TPickEntSet CAnnotationSearchDlg::NotesNow() const {
  if (!m_rangeMode) return AllReviewNotes();
  std::vector<AcDbObjectId> listed;
  for (const auto& note : m_shownNotes) listed.push_back(note.first);
  TPickEntSet notes;
  notes += listed;
  return notes;
}

void CAnnotationSearchDlg::MarkStaleRows(int index) {
  Form& form = m_forms[index];
  // A list that loses its last colour needs a redraw as well, though there is nothing left to
  // mark.
  const bool hadColours = !form.cellColours.empty();
  form.cellColours.clear();
  form.rowColours.clear();
  for (int row = 0; row < static_cast<int>(form.rows.size()); row++) {
    const auto fresh = m_freshNotes.find(form.rows[row]);
    if (fresh == m_freshNotes.end()) form.rowColours[row] = kVanishedGround;
    for (const auto& [field, column] : form.columns) {
      if (fresh == m_freshNotes.end())
        form.cellColours[row][column.index] = kVanishedText;
      else if (field != kRowNumber && form.list.GetItemText(row, column.index) != fresh->second.texts[field])
        form.cellColours[row][column.index] = kChangedText;
    }
  }
  if (hadColours || !form.cellColours.empty()) form.list.Invalidate();
}

void CAnnotationSearchDlg::OnRefresh() {
  LoadNotes(NotesNow(), kFresh);
  m_shownNotes = m_freshNotes;
  // Comes before the lists are filled, since it clears the filters they use. In range mode the
  // tree, its ticks and the row order stay.
  if (!m_rangeMode) BuildAnnotationDateTree();
  for (int form = 0; form < kForms; form++) {
    FillList(form, m_rangeMode);
    MarkStaleRows(form);
  }
  OnFormChanged();
}

BOOL CAnnotationSearchDlg::OnListCustomDraw(UINT id, NMHDR* question, LRESULT* result) {
  // The same value asks for notices by item and, at the item stage, by subitem; colours are set
  // only at the latter.
  auto& draw = *reinterpret_cast<NMLVCUSTOMDRAW*>(question);
  *result = CDRF_NOTIFYITEMDRAW;
  if (!(draw.nmcd.dwDrawStage & CDDS_SUBITEM)) return TRUE;
  *result = CDRF_DODEFAULT;
  const Form& form = m_forms[FormOf(id)];
  const int row = static_cast<int>(draw.nmcd.dwItemSpec);
  if (const auto ground = form.rowColours.find(row); ground != form.rowColours.end())
    draw.clrTextBk = ground->second;
  if (const auto cells = form.cellColours.find(row); cells != form.cellColours.end()) {
    const auto cell = cells->second.find(draw.iSubItem);
    // An unmarked cell in a marked row is set back to black, as the colour of the cell before it
    // could carry over.
    draw.clrText = cell == cells->second.end() ? 0 : cell->second;
  }
  // FillList inserts the list item before it adds the id, so a row can be drawn that form.rows
  // does not have yet.
  if (row >= static_cast<int>(form.rows.size())) return TRUE;
  if (const auto note = m_shownNotes.find(form.rows[row]); note != m_shownNotes.end() && note->second.hidden)
    draw.clrTextBk = kHiddenGround;
  return TRUE;
}

BOOL CAnnotationSearchDlg::OnListClick(UINT id, NMHDR*, LRESULT* result) {
  *result = 0;
  const CListCtrl& list = m_forms[FormOf(id)].list;
  const int row = GetSelectedItem(list);
  AddTip(static_cast<int>(id), row >= 0 ? list.GetItemText(row, 1) : CString());
  return TRUE;
}
