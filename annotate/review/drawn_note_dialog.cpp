// Dialog 57101: the text of a drawn review note.
#include "annotate/review/drawn_note_dialog.h"

#include <algorithm>
#include <numbers>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/special_character_dialog.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "annotate/review/date_stamp.h"
#include "annotate/review/drawn_note_settings.h"
#include "annotate/review/entry_lists.h"
#include "annotate/review/note_fields.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/window/window_place.h"

namespace {

// Edits the text of a drawn note together with its style, size, kind and number. OnInitDialog
// gathers the values in layers, later ones winning: those last used, the defaults of the title
// section, then the note to edit, if SetEntity gave one before DoModal. OnOK stores them for the
// next time and leaves the note alone; the caller applies them with SaveToEntity and WriteTitles.
// The history of texts is kept in the drawing, the other values in settings files.
enum Control : int {
  kShowKind = 1479,
  kKind = 1480,
  kNumber = 1481,
  kText = 1482,
  kPickPageWidth = 1483,
  kPageWidth = 1484,
  kPickHeight = 1485,
  kStyle = 1486,
  kHeight = 1487,
  kAlign = 1488,
  kRotation = 1489,
  kToggleHistory = 1490,
  kLineSpace = 1491,
  kReopenFloatBars = 1492,
  kPlace2 = 1493,
  kPlace1 = 1494,
  kShowFloatBars = 1515,
  kShowNumber = 57100,
};

}  // namespace

static constexpr double degree = std::numbers::pi / 180;
// The title section is used in two places: Title looks in AnnotateSettingTitle.ini, while
// OnInitDialog takes style and height from the section without naming a file.
static constexpr wchar_t kSection[] = L"DrawAnnotate", kTitleSection[] = L"Annotesetting",
                         kHistoryField[] = L"CDrawAnnotateHis";
static constexpr int kMostKinds = 10, kMostNotes = 10;

IMPLEMENT_DYNAMIC(CDrawAnnotateDlg, CTextInsertDlg)

BEGIN_MESSAGE_MAP(CDrawAnnotateDlg, CTextInsertDlg)
ON_MESSAGE(WM_FLOATBAR_COMMAND, &CDrawAnnotateDlg::OnFloatBarCommand)
ON_MESSAGE(WM_FLOATBAR_CLOSED, &CDrawAnnotateDlg::OnFloatBarClosed)
ON_BN_CLICKED(kReopenFloatBars, &CDrawAnnotateDlg::OnReopenFloatBars)
ON_BN_CLICKED(kShowKind, &CDrawAnnotateDlg::OnShownFields)
ON_BN_CLICKED(kShowNumber, &CDrawAnnotateDlg::OnShownFields)
ON_BN_CLICKED(kPickPageWidth, &CDrawAnnotateDlg::OnPickPageWidth)
ON_BN_CLICKED(kPickHeight, &CDrawAnnotateDlg::OnPickHeight)
ON_BN_CLICKED(kToggleHistory, &CDrawAnnotateDlg::OnToggleHistory)
ON_NOTIFY(NM_CLICK, kHistory, &CDrawAnnotateDlg::OnHistoryClicked)
ON_NOTIFY(NM_DBLCLK, kHistory, &CDrawAnnotateDlg::OnHistoryChosen)
END_MESSAGE_MAP()

// A text of the title settings; one that is missing is written with its usual value.
static CString Title(const wchar_t* key, const wchar_t* usual) {
  const SettingsSection titles(kTitleSection, FindSysFile(L"AnnotateSettingTitle.ini"));
  // A marker instead of an empty text, so that a title left empty on purpose is told from a
  // missing one and is not overwritten.
  static constexpr wchar_t none[] = L"\x1";
  const CString text = titles.Text(key, none);
  if (text != none) return text;
  titles.Write(key, usual);
  return usual;
}

// Gives each main version a folder of its own: "5.3" leads to a subfolder "5", while a version
// without a point uses the history folder itself. The result is empty when no version is known or
// the folder cannot be made; the user is told of the latter.
CString ReviewDialogFile() {
  const CString version = SettingsSection(L"Product", FindSysFile(L"vek.ini")).Text(L"NewVersion");
  if (version.IsEmpty()) return {};
  CString folder = HistoryFolder();
  if (const int point = version.Find(L'.'); point > 0) folder += version.Left(point) + L"\\";
  if (!PathFileExistsW(folder) && !CreateDirectoryW(folder)) {
    AfxMessageBox(L"创建目录【" + folder + L"】失败！");
    return {};
  }
  return folder + L"DrawAnnotateDlgInfo.ini";
}

CDrawAnnotateDlg::CDrawAnnotateDlg(CWnd* parent)
    : CTextInsertDlg(57101, parent), style_(g_drawnNote.textStyle) {
  m_nWordOneLine = 0;
}

void CDrawAnnotateDlg::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kPickPageWidth, pickPageWidth_);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kToggleHistory, toggleHistory_);
  DDX_Check(exchange, kShowKind, showKind_);
  DDX_CBString(exchange, kKind, kind_);
  DDX_Check(exchange, kShowNumber, showNumber_);
  DDX_Text(exchange, kNumber, number_);
  DDX_Text(exchange, kText, m_strText);
  ExchangeChosenName(exchange, kStyle, style_);
  DDX_CBIndex(exchange, kAlign, alignIndex_);
  ExchangeNumberText(exchange, kLineSpace, lineSpace_, NumberKind::kPositive);
  ExchangeNumberText(exchange, kPageWidth, pageWidth_, NumberKind::kPositive);
  ExchangeNumberText(exchange, kHeight, height_, NumberKind::kPositive);
  ExchangeNumberText(exchange, kRotation, rotation_, NumberKind::kSigned);
}

BOOL CDrawAnnotateDlg::OnInitDialog() {
  CTextInsertDlg::OnInitDialog();
  TintButtons({&pickPageWidth_, &pickHeight_, &toggleHistory_});
  FillTextHeights(GetDlgItem(kHeight));
  for (const auto& alignment : noteAlignments) Combo(kAlign).InsertString(-1, alignment.name);
  // Must come before Exchange, which takes the items of this box as its starting value and
  // replaces them only if a stored list has entries.
  FillEntries(Combo(kKind), SplitEntries(Title(L"Kind", L"总说明|基础|墙柱|梁板")));
  ShowItems({kShowFloatBars}, false);
  OpenFloatBars();

  History().SetExtendedStyle(LVS_EX_GRIDLINES | LVS_EX_FULLROWSELECT);
  History().InsertColumn(0, L"历史记录列表", LVCFMT_LEFT, 200);
  LoadHistory();
  // historyShown_ starts as true, so this call really folds the list away and narrows the window.
  ShowHistory(false);

  Exchange(SettingsWay::kRead);
  // Read after the last used values, so that style and height from here take precedence over them.
  const SettingsSection defaults(kTitleSection);
  defaults.Read(L"TextStyle", style_);
  defaults.Read(L"TextHeight", height_);
  if (note_) LoadFromEntity(*note_);
  FillTextStyles(Combo(kStyle), true);
  SelectTextStyle(Combo(kStyle), style_, kTextWritten);
  SetComboDropWidth(this, Combo(kStyle));
  // The members must be in the controls before OnShownFields, which reads all controls back.
  UpdateData(FALSE);
  OnShownFields();
  m_pActiveCtrl = GetDlgItem(kText);
  m_pActiveCtrl->SetFocus();
  // FALSE keeps the focus set above; with TRUE Windows would move it to the first control.
  return FALSE;
}

void CDrawAnnotateDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(SettingsSection(kSection, ReviewDialogFile()), way);
  stored.Value(L"RowDis", lineSpace_);
  stored.Value(L"PageSpace", pageWidth_);
  stored.Value(L"TextStyle", style_);
  stored.Value(L"TextHeight", height_);
  stored.Value(L"TextRotation", rotation_);
  stored.Value(L"AnnotateNum", number_);
  ExchangeAlignment(stored, L"TextAlign", alignIndex_);
  CString kinds = JoinEntries(ItemsOf(Combo(kKind)));
  stored.Value(L"AnnotateKind", kinds);
  // Only a read with entries refills the box, and its first entry becomes the chosen kind. On a
  // write the items stay as they are.
  if (const auto offered = SplitEntries(kinds); stored.IsReading() && !offered.empty()) {
    FillEntries(Combo(kKind), offered);
    kind_ = offered.front();
  }
  stored.Switch(L"ShowKind", showKind_);
  stored.Switch(L"ShowNum", showNumber_);
}

// The notes written in this drawing, the latest first.
void CDrawAnnotateDlg::LoadHistory() {
  TDbConfig* const settings = GetDwgGlobal();
  if (!settings) return;
  CString stored;
  settings->Fields().GFD(kHistoryField, stored);
  // Closed at once, since an object that is still open for reading cannot be opened for writing,
  // as SaveHistory does.
  settings->close();
  for (const CString& text : SplitEntries(stored)) History().InsertItem(History().GetItemCount(), text);
}

void CDrawAnnotateDlg::SaveHistory() {
  CListCtrl& notes = History();
  // An empty text passes as known and so is never recorded. The comparison below ignores case, and
  // a text already listed keeps its place.
  bool known = m_strText.IsEmpty();
  for (int i = 0; i < notes.GetItemCount(); i++)
    known = known || notes.GetItemText(i, 0).CompareNoCase(m_strText) == 0;
  if (!known) {
    // With ten notes the last one, at index 9, makes room, so the list does not grow beyond ten.
    if (notes.GetItemCount() >= kMostNotes) notes.DeleteItem(kMostNotes - 1);
    notes.InsertItem(0, m_strText);
  }
  CString stored;
  // Each text gets the separator in front: A and B are stored as "||A||B".
  for (int i = 0; i < notes.GetItemCount(); i++) stored += L"||" + notes.GetItemText(i, 0);
  TDbConfig* const settings = GetDwgGlobal(nullptr, AcDb::kForWrite);
  if (!settings) return;
  settings->Fields().SFD(kHistoryField, stored);
  settings->close();
}

void CDrawAnnotateDlg::ShowHistory(bool show) {
  // Without this test a repeated call would change the window's width a second time.
  if (show == historyShown_) return;
  historyShown_ = show;
  // The list's width and a margin of 5. The same amount is added on showing and taken off on
  // hiding, so the window returns to its former size.
  const int width = PlaceInParent(History()).Width() + 5;
  History().ShowWindow(show ? SW_SHOW : SW_HIDE);
  toggleHistory_.SetWindowTextW(show ? L"历史记录<<" : L"历史记录>>");
  CRect window;
  GetWindowRect(window);
  window.right += show ? width : -width;
  MoveWindow(window);
}

void CDrawAnnotateDlg::OnToggleHistory() {
  ShowHistory(!historyShown_);
}

void CDrawAnnotateDlg::OnHistoryClicked(NMHDR*, LRESULT* result) {
  // A click beside the rows can leave nothing selected; the result is then -1.
  const int row = History().GetNextItem(-1, LVNI_SELECTED);
  if (row >= 0) AddTip(kHistory, History().GetItemText(row, 0));
  *result = 0;
}

void CDrawAnnotateDlg::OnHistoryChosen(NMHDR*, LRESULT* result) {
  *result = 0;
  const int row = History().GetNextItem(-1, LVNI_SELECTED);
  if (row < 0) return;
  // Fetches what was typed so far, so that the chosen note is appended to it and no other field is
  // reset by the update that follows.
  UpdateData(TRUE);
  m_strText += History().GetItemText(row, 0);
  UpdateData(FALSE);
}

// Also serves for reopening: the new bars replace those held before. The gap is fitted last, as it
// depends on both.
void CDrawAnnotateDlg::OpenFloatBars() {
  bars_[0] = OpenFloatToolBar(this, 1266, kPlace1);
  bars_[1] = OpenFloatToolBar(this, 1270, kPlace2);
  gap_.Fit(bars_[0].get(), bars_[1].get());
}

LRESULT CDrawAnnotateDlg::OnFloatBarCommand(WPARAM id, LPARAM) {
  // The parameter is the address of the command number, not the number itself, so it must stay
  // valid until this handler returns.
  Insert(InsertionOfFloatBar(*reinterpret_cast<const UINT*>(id)), false);
  return 0;
}
LRESULT CDrawAnnotateDlg::OnFloatBarClosed(WPARAM, LPARAM) {
  gap_.Fit(bars_[0].get(), bars_[1].get());
  return 0;
}
void CDrawAnnotateDlg::OnReopenFloatBars() {
  OpenFloatBars();
}
std::optional<CString> CDrawAnnotateDlg::AskForText() {
  return PickDrawingOrReferenceText();
}
CString CDrawAnnotateDlg::ChooseSpecialCharacter() {
  return ChooseCharacter<CCharDlgNew>(this);
}

void CDrawAnnotateDlg::OnShownFields() {
  // Brings the two switches up to date. A field that is disabled keeps its text, and SaveToEntity
  // still hands it to the note.
  UpdateData(TRUE);
  EnableItems({kKind}, showKind_);
  EnableItems({kNumber}, showNumber_);
}

void CDrawAnnotateDlg::OnPickPageWidth() {
  PickPaperLength(L"\n定义岱衡多行文字行宽", pageWidth_);
}
void CDrawAnnotateDlg::OnPickHeight() {
  PickPaperLength(L"\n字高", height_);
}

void CDrawAnnotateDlg::OnOK() {
  UpdateData(TRUE);
  // Needs the text that UpdateData has just fetched.
  SaveHistory();
  // Only a kind that is not in the list yet goes to its front; the search ignores case. This comes
  // before Exchange, which stores the items of the box.
  if (Combo(kKind).FindStringExact(-1, kind_) < 0) PutFirst(Combo(kKind), kind_, kMostKinds);
  // Without a file there is nowhere to keep the values; the dialog closes with OK all the same.
  if (!ReviewDialogFile().IsEmpty()) Exchange(SettingsWay::kWrite);
  EndDialog(IDOK);
}

void CDrawAnnotateDlg::LoadFromEntity(const TDbSymbModi& note) {
  // The note holds the line spacing as a length on paper, the dialog as a multiple of the text
  // height: 1.4 at height 3.5 is shown as 0.4. The height must not be 0.
  const double height = note.GetTextHeight(), lineSpace = note.GetLineSpace(kPaper) / height;
  // The note's angle is in WCS radians, the field's in UCS degrees; SaveToEntity converts back in
  // the opposite order.
  const double rotation = WcsAngleToUcs(note.GetTextRotation()) / degree,
               pageWidth = note.GetPageWidth(kPaper);
  // A style whose name cannot be found leaves the one chosen from the settings.
  if (const CString style = VekExport::GetSymbolName(note.GetTextStyleId()); !style.IsEmpty()) style_ = style;
  height_ = exactHeight_.Show(height, 2);
  // The present index is handed over as well, as the fallback for an alignment that is not in the
  // table.
  alignIndex_ = IndexOfAlignment(note.GetAlignment(), alignIndex_);
  rotation_ = exactRotation_.Show(rotation, 2);
  showKind_ = note.IsShowCType();
  kind_ = note.GetTypeText();
  showNumber_ = note.IsShowCDWGNo();
  number_ = note.GetDrawingNoText();
  pageWidth_ = exactPageWidth_.Show(pageWidth, 2);
  lineSpace_ = exactLineSpace_.Show(lineSpace, 2);
  m_strText = note.GetEditionText();
}

void CDrawAnnotateDlg::SaveToEntity(TDbSymbModi* note) const {
  // Read first, because the line spacing below is a multiple of it: 3.5 * 0.4 gives 1.4 on paper.
  const double height = exactHeight_.Read(height_);
  note->SetTextStyleId(InitTextStyle(style_));
  note->SetTextHeight(height);
  note->SetLayoutRotation(UcsAngleToWcs(exactRotation_.Read(rotation_) * degree));
  note->SetEditionText(m_strText);
  note->SetPageWidth(exactPageWidth_.Read(pageWidth_), kPaper);
  note->SetLineSpace(height * exactLineSpace_.Read(lineSpace_), kPaper);
  note->SetAlignment(noteAlignments[alignIndex_].code);
  note->SetShowCType(showKind_);
  note->SetTypeText(kind_);
  note->SetShowCDWGNo(showNumber_);
  note->SetDrawingNoText(number_);
}

void CDrawAnnotateDlg::WriteTitles(TDbSymbModi& note) const {
  note.SetNameTitle(Title(L"NameTitle", L"作者"));
  note.SetTimeTitle(Title(L"TimeTitle", L"时间"));
  note.SetTypeTitle(Title(L"TypeTitle", L"类型"));
  note.SetDrawingNoTitle(Title(L"NumTitle", L"图号"));
  // The time is that of this call, not of the dialog's opening. The format comes from the same
  // file, section and key that CloudNoteSettings writes, so a choice made in the cloud settings
  // holds here too.
  note.SetTimeText(BuildDateStamp(Title(L"TimeFormat", L"yyyy-MM-dd HH:mm:ss")));
}
