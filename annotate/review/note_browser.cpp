// TAnnotationSearch: the window of the browser, its layout and its table.
#include "annotate/review/note_browser.h"

#include <algorithm>
#include <memory>

#include "annotate/frame/dialog_place.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/review/cloud_note_list.h"
#include "annotate/review/commands.h"
#include "annotate/review/note_fields.h"
#include "platform/host/editor/documents.h"
#include "platform/windows/painting/device_context.h"

namespace {

// Runs one modeless window with three lists of review notes, of which the radio buttons show one
// at a time. TAnnotationSearch reads the notes and then creates the window; OnInitDialog sets up
// the columns and the saved layout and calls OnFormChanged, which fits list, buttons and filter
// panel to m_form. A press of the left button reads the notes again into a second snapshot,
// against which the lists mark stale rows. LayoutControls follows the size of the window, and
// OnOutput hands the shown notes to the table dialog.
enum Control : int {
  kOutput = 6394,
  kFirstForm = 6395,
  kTree = 6403,
  kFilter = 6404,
  kPrevious = 6406,
  kNext = 6407,
  kAutoZoom = 6408,
  kPick = 6409,
  kRefresh = 6411,
  kHintLine = 6413,
  kRefreshHint = 6414,
  // The lists have the ids 6415 to 6417 in the order of FormIndex, and FormOf relies on it: 6416
  // gives 1, kTriangle.
  kFirstList = 6415,
};

}  // namespace

IMPLEMENT_DYNAMIC(CAnnotationSearchDlg, CModelessDialog)
BEGIN_MESSAGE_MAP(CAnnotationSearchDlg, CModelessDialog)
ON_WM_DESTROY()
ON_WM_SIZE()
ON_WM_CTLCOLOR()
ON_BN_CLICKED(kFirstForm, &CAnnotationSearchDlg::OnFormChanged)
ON_BN_CLICKED(kFirstForm + 1, &CAnnotationSearchDlg::OnFormChanged)
ON_BN_CLICKED(kFirstForm + 2, &CAnnotationSearchDlg::OnFormChanged)
ON_NOTIFY_EX_RANGE(NM_CUSTOMDRAW, kFirstList, kFirstList + 2, &CAnnotationSearchDlg::OnListCustomDraw)
ON_NOTIFY_EX_RANGE(NM_CLICK, kFirstList, kFirstList + 2, &CAnnotationSearchDlg::OnListClick)
ON_NOTIFY_EX_RANGE(LVN_ITEMCHANGED, kFirstList, kFirstList + 2, &CAnnotationSearchDlg::OnListItemChanged)
ON_NOTIFY_EX_RANGE(LVN_COLUMNCLICK, kFirstList, kFirstList + 2, &CAnnotationSearchDlg::OnColumnClick)
ON_NOTIFY(NM_CLICK, kTree, &CAnnotationSearchDlg::OnTreeClick)
ON_BN_CLICKED(kFilter, &CAnnotationSearchDlg::OnFilterButton)
ON_BN_CLICKED(kAutoZoom, &CAnnotationSearchDlg::OnAutoZoom)
ON_BN_CLICKED(kPrevious, &CAnnotationSearchDlg::OnPrevious)
ON_BN_CLICKED(kNext, &CAnnotationSearchDlg::OnNext)
ON_BN_CLICKED(kPick, &CAnnotationSearchDlg::OnPickRange)
ON_BN_CLICKED(kRefresh, &CAnnotationSearchDlg::OnRefresh)
ON_BN_CLICKED(kOutput, &CAnnotationSearchDlg::OnOutput)
END_MESSAGE_MAP()

static std::unique_ptr<CAnnotationSearchDlg> browser;

void TAnnotationSearch() {
  if (browser) return;
  const ModuleResources resources;
  browser = std::make_unique<CAnnotationSearchDlg>();
  // Comes before Create, which runs OnInitDialog: the date tree and the choice of the first form
  // need the notes.
  browser->LoadNotes(AllReviewNotes(), CAnnotationSearchDlg::kShown);
  if (browser->Create(6393, acedGetAcadFrame()))
    browser->ShowWindow(SW_SHOW);
  else
    CloseAnnotationSearchDlg();
}

void CloseAnnotationSearchDlg() {
  // The window goes first, while the object is whole, so that WM_DESTROY still reaches OnDestroy;
  // from the base destructor it would not.
  if (browser) browser->DestroyWindow();
  browser.reset();
}

CAnnotationSearchDlg::CAnnotationSearchDlg() : CModelessDialog(6393) {}

void CAnnotationSearchDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kTree, m_tree);
  DDX_Control(exchange, kFirstList, m_forms[0].list);
  DDX_Control(exchange, kFilter, m_btnFilter);
  DDX_Control(exchange, kPrevious, m_btnPrev);
  DDX_Control(exchange, kNext, m_btnNext);
  DDX_Control(exchange, kPick, m_btnPick);
  DDX_Control(exchange, kRefresh, m_btnRefresh);
  DDX_Control(exchange, kOutput, m_btnOutput);
  DDX_Radio(exchange, kFirstForm, m_form);
  DDX_Check(exchange, kAutoZoom, m_autoZoom);
}

BOOL CAnnotationSearchDlg::OnInitDialog() {
  SetPersistency(FALSE);  // it keeps its place itself
  // Binds the controls to their members, so the tree and the lists cannot be used before it.
  CModelessDialog::OnInitDialog();
  CRect window;
  GetWindowRect(window);
  m_initialSize = m_laidOutSize = window.Size();
  BuildAnnotationDateTree();
  // The shares of the columns add up to 100 in each form, here 10 + 40 + 20 + 10 + 20.
  InitColumns(kRectangle, {{kRowNumber, L"序号", 10},
                           {kContent, L"批注内容", 40},
                           {kDate, L"日期", 20},
                           {kSpecialty, L"专业", 10},
                           {kAnnotator, L"批注人", 20}});
  InitColumns(kTriangle, {{kRowNumber, L"序号", 10}, {kContent, L"批注内容", 90}});
  InitColumns(kHint,
              {{kRowNumber, L"序号", 10}, {kUpperText, L"上标内容", 45}, {kLowerText, L"下标内容", 45}});
  // Leaves the first form only when it is empty, for the first one that has notes: if there are
  // only hints, m_form becomes 2. Without any notes it stays 0.
  for (int form = 0; form < kForms && Current().rows.empty(); form++)
    if (!m_forms[form].rows.empty()) m_form = form;
  // OnFormChanged reads the radio buttons back into m_form, so the choice has to reach them first.
  UpdateData(FALSE);
  LoadAnnotationSearchLayout();
  OnFormChanged();
  m_btnPrev.LoadBitmaps(2542, 2542, 2541, 2540, 2543);
  m_btnNext.LoadBitmaps(2538, 2538, 2537, 2536, 2539);
  m_btnPick.LoadBitmaps(2527, 2527, 2527, 2526, 2528);
  m_btnRefresh.LoadBitmaps(2534, 2534, 2534, 2533, 2535);
  m_btnOutput.LoadBitmaps(2530, 2530, 2532, 2529, 2531);
  return TRUE;
}

void CAnnotationSearchDlg::OnCancel() {
  // Needs the window for its place and column widths. The call after it deletes this object, so no
  // member may be touched from then on.
  SaveAnnotationSearchLayout();
  CloseAnnotationSearchDlg();
}

void CAnnotationSearchDlg::OnDestroy() {
  acedRedraw(nullptr, 1);  // the marks of notes that were found go
  CModelessDialog::OnDestroy();
}

void CAnnotationSearchDlg::ShowWhatIsFound() {
  const bool any = !Current().rows.empty();
  for (CWnd* const button :
       {static_cast<CWnd*>(&m_btnNext), static_cast<CWnd*>(&m_btnPrev), static_cast<CWnd*>(&m_btnOutput)})
    button->EnableWindow(any);
  SetDlgItemText(kHintLine, any ? L"单击列表可定位到图中批注位置。" : L"未找到云线！");
  // OnCtlColor chooses the colour while the line is painted, so it has to be painted again.
  GetDlgItem(kHintLine)->Invalidate();
}

void CAnnotationSearchDlg::OnFormChanged() {
  UpdateData(TRUE);
  ShowWhatIsFound();
  for (int form = 0; form < kForms; form++)
    m_forms[form].list.ShowWindow(form == m_form ? SW_SHOWNORMAL : SW_HIDE);
  // Only the first form has the panel. m_panelWanted is not changed here, so the panel can come
  // back with that form.
  const bool canFilter = m_form == kRectangle && !m_days.empty();
  m_btnFilter.EnableWindow(canFilter);
  ShowFilterPanel(canFilter && m_panelWanted);
}

HBRUSH CAnnotationSearchDlg::OnCtlColor(CDC* dc, CWnd* control, UINT kind) {
  const HBRUSH brush = CModelessDialog::OnCtlColor(dc, control, kind);
  if (control->GetDlgCtrlID() == kHintLine && Current().rows.empty()) dc->SetTextColor(RGB(237, 31, 36));
  return brush;
}

BOOL CAnnotationSearchDlg::PreTranslateMessage(MSG* message) {
  if (message->message == WM_MOUSEMOVE) {
    AddTip(kPrevious, L"上一条");
    AddTip(kNext, L"下一条");
    AddTip(kPick, L"手工框选需提取云线批注信息的图形范围");
    AddTip(kRefresh,
           L"1.如果上方列表中为手工框选范围内的云线批注，点此按钮后，仅对列表内已有的云线批注信息进行刷新；\n"
           L"2.如果上方列表中为全图的云线批注，点此按钮后，将重新提取全图的云线批注信息。");
    AddTip(kOutput, L"将列表中的云线批注信息(不包括隐藏云线)以表格形式输出到图上");
  }
  if (message->message == WM_LBUTTONDOWN && message->hwnd != &m_btnRefresh) {
    // Done before the click is passed on, so that its handlers find a fresh snapshot and current
    // marks.
    LoadNotes(NotesNow(), kFresh);
    for (int form = 0; form < kForms; form++) MarkStaleRows(form);
    // Rows of notes that are gone cannot be chosen.
    Form& form = Current();
    if (message->hwnd == &form.list) {
      CPoint point(GET_X_LPARAM(GetMessagePos()), GET_Y_LPARAM(GetMessagePos()));
      form.list.ScreenToClient(&point);
      if (form.rowColours.contains(form.list.HitTest(point))) return TRUE;
    }
  }
  return CModelessDialog::PreTranslateMessage(message);
}

static constexpr wchar_t kSection[] = L"AnnotationSearchDlg";

template <class Use>
void CAnnotationSearchDlg::ForColumns(const Use& use) {
  // Loading and saving share this table, so a new column needs one entry for both. The fields must
  // already be in columns, as operator[] would add a missing one with index 0.
  static constexpr struct {
    const wchar_t* key;
    int form, field;
  } columns[] = {{L"RectNumber", kRectangle, kRowNumber},   {L"RectContent", kRectangle, kContent},
                 {L"RectTime", kRectangle, kDate},          {L"RectSpecialty", kRectangle, kSpecialty},
                 {L"RectNameText", kRectangle, kAnnotator}, {L"TriangleNumber", kTriangle, kRowNumber},
                 {L"TriangleContent", kTriangle, kContent}, {L"TextNumber", kHint, kRowNumber},
                 {L"TextTContent", kHint, kUpperText},      {L"TextBContent", kHint, kLowerText}};
  for (const auto& column : columns)
    use(column.key, m_forms[column.form].list, m_forms[column.form].columns[column.field].index);
}

void CAnnotationSearchDlg::LoadAnnotationSearchLayout() {
  const SettingsSection stored(kSection);
  // The state in which the window was saved, put back before the window gets its rectangle.
  // OnFormChanged then decides anew from m_panelWanted.
  ShowFilterPanel(stored.Number(L"TreeShow") != 0);
  m_panelWanted = stored.Number(L"TreeShowRect") != 0;
  m_autoZoom = stored.Number(L"AutoScaling", 1);
  const CRect window(stored.Number(L"RectMainL"), stored.Number(L"RectMainT"), stored.Number(L"RectMainR"),
                     stored.Number(L"RectMainB"));
  // A left edge of 0 counts as nothing saved.
  if (window.left != 0) MoveWindow(CRect(ShownPlace(window.TopLeft()), window.Size()));
  // Comes after MoveWindow: a change of size runs LayoutControls, which sets the text columns to
  // its own widths and would undo these.
  ForColumns([&](const wchar_t* key, CListCtrl& list, int column) {
    if (const int width = stored.Number(key); width > 0) list.SetColumnWidth(column, width);
  });
  // Puts m_autoZoom into its box before OnFormChanged reads the box back.
  UpdateData(FALSE);
}

void CAnnotationSearchDlg::SaveAnnotationSearchLayout() {
  const SettingsSection stored(kSection);
  CRect window;
  GetWindowRect(window);
  stored.Write(L"RectMainL", window.left);
  stored.Write(L"RectMainR", window.right);
  stored.Write(L"RectMainT", window.top);
  stored.Write(L"RectMainB", window.bottom);
  stored.Write(L"TreeShow", m_panelShown);
  stored.Write(L"TreeShowRect", m_panelWanted);
  stored.Write(L"AutoScaling", m_autoZoom);
  ForColumns([&](const wchar_t* key, CListCtrl& list, int column) {
    stored.Write(key, list.GetColumnWidth(column));
  });
}

void CAnnotationSearchDlg::OnSize(UINT type, int width, int height) {
  CModelessDialog::OnSize(type, width, height);
  // WM_SIZE also arrives while the window is being created; until OnInitDialog has noted a size,
  // there is nothing to measure growth from.
  if (m_laidOutSize.cx > 0) LayoutControls();
}

// Moves and stretches the controls by what the window has grown since they were placed.
void CAnnotationSearchDlg::LayoutControls() {
  CRect window;
  GetWindowRect(window);
  const CSize least(std::max(window.Width(), static_cast<int>(m_initialSize.cx)),
                    std::max(window.Height(), static_cast<int>(m_initialSize.cy)));
  // The WM_SIZE that follows runs this method again and places the controls. If the window began
  // at 600 x 400, a drag to 500 x 450 ends at 600 x 450.
  if (least != window.Size()) return MoveWindow(CRect(window.TopLeft(), least));
  const int dx = window.Width() - m_laidOutSize.cx, dy = window.Height() - m_laidOutSize.cy;
  m_laidOutSize = window.Size();
  if (dx == 0 && dy == 0) return;

  const auto stretch = [&](CWnd& control, int wider) {
    CRect area;
    control.GetWindowRect(area);
    control.SetWindowPos(nullptr, 0, 0, area.Width() + wider, area.Height() + dy, SWP_NOMOVE | SWP_NOZORDER);
  };
  // The tree grows in height alone; the lists take up the whole change in width.
  stretch(m_tree, 0);
  for (Form& form : m_forms) stretch(form.list, dx);
  for (const int id : {kPick, kRefresh, kOutput, kRefreshHint}) MoveDlgItemBy(id, dx, dy);
  for (const int id : {kHintLine, kAutoZoom, kPrevious, kNext}) MoveDlgItemBy(id, 0, dy);
  const auto widen = [&](int form, int field, double share) {
    ColumnInfo& column = m_forms[form].columns[field];
    // Growth is added to the recorded width, not to what the list shows now: with dx 50 a content
    // column gains 50 and the two hint columns 25 each.
    column.width = static_cast<int>(column.width + dx * share);
    m_forms[form].list.SetColumnWidth(column.index, column.width);
  };
  widen(kRectangle, kContent, 1);
  widen(kTriangle, kContent, 1);
  widen(kHint, kUpperText, 0.5);
  widen(kHint, kLowerText, 0.5);
  Invalidate();
}

void CAnnotationSearchDlg::OnOutput() {
  std::vector<AnnoOutputRecord> records;
  for (const AcDbObjectId id : Current().rows) {
    const auto found = m_shownNotes.find(id);
    // The table gets what the lists showed, not the present state of the notes; hidden ones stay
    // out.
    if (found == m_shownNotes.end() || found->second.hidden) continue;
    const NoteFields& note = found->second;
    AnnoOutputRecord& record = records.emplace_back();
    record.content = note.texts[kContent];
    record.date = note.texts[kDate];
    record.author = note.texts[kAnnotator];
    record.specialty = note.texts[kSpecialty];
    record.kind = note.kind == 0 ? kTriangleForm : note.kind == 1 ? kBlockForm : kHintForm;
  }
  const XPushAutoHide aside(this);
  // A modeless window works outside commands, so the document must be locked before the drawing
  // changes. The lock lasts until PlaceTable is done, which runs whatever DoModal returned.
  const AcAxDocLock lock;
  const ModuleResources resources;
  CAnnotateOutputEx dialog{TPickEntSet()};
  dialog.SetRecords(records);
  dialog.DoModal();
  dialog.PlaceTable();
}
