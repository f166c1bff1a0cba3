// Dialog 1289.
#include "annotate/wordlib/notes/notes_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/paragraph.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/special_character_dialog.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "annotate/wordlib/notes/titles.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/base/crt.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/text_file.h"
#include "platform/windows/painting/device_context.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/resources.h"

IMPLEMENT_DYNAMIC(CWriteInsDlg, CTextInsertDlg)

namespace {

enum Control : int {
  kLines = 1015,
  kText = 1023,
  kLineSpace,
  kPageWidth,
  kPickPageWidth,
  kPickHeight,
  kAlign = 1050,
  kStyle,
  kHeight,
  kRotation,
  kAppend = 1084,
  kAddWord = 1087,
  kFold = 1135,
  kTitle = 1187,
  kMoveUp = 1473,
  kMoveDown,
  kInsert,
  kDelete,
  kNumbering = 1478,
  kReplace = 5082
};

}  // namespace

// The buttons round the text. What each does, and its tip, is that of a button of the floating toolbars; its
// picture is that one's, by their place in the two strips.
struct CodeButton {
  int control;
  UINT command;
  int picture;
};
static constexpr int kInStrip = 18;
static constexpr CodeButton kCodeButtons[] = {
    {1472, 32889, 8},  {1106, 32890, 9},  {1107, 32891, 11}, {1108, 32892, 12}, {1109, 32893, 18},
    {1110, 32894, 19}, {1111, 32895, 20}, {1112, 32896, 21}, {1113, 32897, 22}, {1114, 32898, 23},
    {1119, 32899, 24}, {1120, 32900, 25}, {1121, 32901, 26}, {1136, 32837, 27}, {1137, 32867, 28},
    {1138, 32868, 29}, {1139, 32869, 30}, {1140, 32870, 31}, {1141, 32871, 32}, {1142, 32872, 33},
    {1143, 32873, 34}, {1144, 32874, 35}, {1122, 32876, 0},  {1129, 32877, 1},  {1123, 32878, 2},
    {1130, 32879, 3},  {1124, 32880, 4},  {1131, 32881, 5},  {1125, 32882, 6},  {1132, 32883, 7},
    {1127, 32884, 13}, {1134, 32885, 14}, {1126, 32886, 15}, {1133, 32887, 16}};

// Kept while the program runs; all but the lines also for the next time, in a file of eight lines.
static struct Settings {
  int numbering = 0;
  CString lineSpace = L"0.4", pageWidth = L"200";
  int alignIndex = 0;
  CString title, rotation = L"0", height, style;
  NoteLines lines;
  WordPanel::Memory panel;

  static CString Path() { return HistoryFolder() + L"writeins1.his"; }
  void Load() {
    const auto lines = ReadTextLines(Path());
    if (lines.size() != 8) return;
    numbering = std::clamp(_wtoi(lines[0]), 0, static_cast<int>(std::size(kNumberings)) - 1);
    lineSpace = lines[1];
    pageWidth = lines[2];
    alignIndex = std::clamp(_wtoi(lines[3]), 0, 3);
    title = lines[4];
    rotation = lines[5];
    height = lines[6];
    style = lines[7];
  }
  void Save() const {
    WriteTextLines(Path(), {CString(std::to_wstring(numbering)), lineSpace, pageWidth,
                            CString(std::to_wstring(alignIndex)), title, rotation, height, style});
  }
} settings;

BEGIN_MESSAGE_MAP(CWriteInsDlg, CTextInsertDlg)
ON_COMMAND_RANGE(1106, 1134, &CWriteInsDlg::OnCodeButton)
ON_COMMAND_RANGE(1136, 1144, &CWriteInsDlg::OnCodeButton)
ON_COMMAND_RANGE(1472, 1472, &CWriteInsDlg::OnCodeButton)
ON_EN_CHANGE(kText, &CWriteInsDlg::OnTextChanged)
ON_LBN_SELCHANGE(kLines, &CWriteInsDlg::OnLineSelected)
ON_LBN_DBLCLK(kLines, &CWriteInsDlg::OnLineDoubleClicked)
ON_BN_CLICKED(kInsert, &CWriteInsDlg::OnInsertLine)
ON_BN_CLICKED(kAppend, &CWriteInsDlg::OnAppendLine)
ON_BN_CLICKED(kReplace, &CWriteInsDlg::OnReplaceLine)
ON_BN_CLICKED(kDelete, &CWriteInsDlg::OnDeleteLine)
ON_BN_CLICKED(kMoveUp, &CWriteInsDlg::OnMoveUp)
ON_BN_CLICKED(kMoveDown, &CWriteInsDlg::OnMoveDown)
ON_CBN_SELCHANGE(kNumbering, &CWriteInsDlg::OnNumbering)
ON_CONTROL_RANGE(EN_KILLFOCUS, kLineSpace, kRotation, &CWriteInsDlg::OnFieldLeft)
ON_CONTROL_RANGE(CBN_KILLFOCUS, kHeight, kHeight, &CWriteInsDlg::OnFieldLeft)
ON_BN_CLICKED(kPickHeight, &CWriteInsDlg::OnPickHeight)
ON_BN_CLICKED(kPickPageWidth, &CWriteInsDlg::OnPickPageWidth)
ON_BN_CLICKED(kFold, &CWriteInsDlg::OnFold)
ON_BN_CLICKED(WordPanel::kFold, &CWriteInsDlg::OnFold)
ON_BN_CLICKED(kAddWord, &CWriteInsDlg::OnAddWord)
ON_BN_CLICKED(WordPanel::kImport, &CWriteInsDlg::OnImport)
ON_BN_CLICKED(WordPanel::kExport, &CWriteInsDlg::OnExport)
END_MESSAGE_MAP()

CWriteInsDlg::CWriteInsDlg(CWnd* parent)
    : CTextInsertDlg(1289, parent),
      panel_(settings.panel, [this](const CString& word) { AppendText(word); }) {
  m_nWordOneLine = 0;
}

void CWriteInsDlg::DoDataExchange(CDataExchange* exchange) {
  CTextInsertDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kPickPageWidth, pickPageWidth_);
  DDX_Control(exchange, kFold, fold_);
  DDX_Text(exchange, kText, m_strText);
}

BOOL CWriteInsDlg::OnInitDialog() {
  // Of what the user gave up last time only the lines are still there.
  Settings usual;
  usual.lines = settings.lines;
  usual.panel = settings.panel;
  settings = usual;
  if (settings.height.IsEmpty()) settings.height.Format(L"%.1f", GetTextHeightByTs(kTextPlain));
  if (settings.style.IsEmpty()) settings.style = GetTextStyleName(kTextWritten);
  settings.Load();
  CTextInsertDlg::OnInitDialog();

  auto& titles = Combo(kTitle);
  titles.AddStrings(NoteTitles().Load());
  const int last = titles.FindStringExact(-1, settings.title);
  titles.SetCurSel(std::max(last, 0));
  auto& numberings = Combo(kNumbering);
  for (const wchar_t* const numbering : kNumberings) numberings.InsertString(-1, numbering);
  numberings.SetCurSel(settings.numbering);
  FillAlignments(Combo(kAlign));
  Combo(kAlign).SetCurSel(settings.alignIndex);
  FillTextHeights(GetDlgItem(kHeight));
  auto& styles = Combo(kStyle);
  FillTextStyles(styles);
  SelectTextStyle(styles, settings.style, kTextWritten);
  SetComboDropWidth(this, styles);
  SetDlgItemText(kHeight, settings.height);
  SetDlgItemText(kPageWidth, settings.pageWidth);
  SetDlgItemText(kLineSpace, settings.lineSpace);
  SetDlgItemText(kRotation, settings.rotation);

  TintButtons({&pickHeight_, &pickPageWidth_, &fold_});
  ShowCodeButtons();
  EnlargeLines();
  MakeWordTip(lineTip_, *this, *GetDlgItem(kLines));
  ShowLines({});
  panel_.Open(*this);
  if (panel_.IsShown()) SetDlgItemText(kFold, L"收起∧");
  m_pActiveCtrl = GetDlgItem(kText);
  m_pActiveCtrl->SetFocus();
  return FALSE;
}

CListBox& CWriteInsDlg::Lines() const {
  return dynamic_cast<CListBox&>(*GetDlgItem(kLines));
}

void CWriteInsDlg::EnlargeLines() {
  const auto enlarged = [](auto size) { return size * 6 / 5; };
  auto& lines = Lines();
  LOGFONT font{};
  lines.GetFont()->GetLogFont(&font);
  font.lfHeight = enlarged(font.lfHeight);
  font.lfWidth = enlarged(font.lfWidth);
  linesFont_.CreateFontIndirect(&font);
  lines.SetFont(&linesFont_);
  lines.SetItemHeight(0, enlarged(lines.GetItemHeight(0)));
}

void CWriteInsDlg::ShowCodeButtons() {
  const ModuleResources resources;
  const std::unique_ptr<Gdiplus::Image> strips[] = {
      std::unique_ptr<Gdiplus::Image>(Gdiplus::Image::FromResource(1268, L"PNG")),
      std::unique_ptr<Gdiplus::Image>(Gdiplus::Image::FromResource(1269, L"PNG"))};
  CClientDC dc(this);
  for (size_t i = 0; i < std::size(kCodeButtons); i++) {
    const auto& button = kCodeButtons[i];
    CRect area;
    GetDlgItem(button.control)->GetClientRect(area);
    const int size = std::min<int>(area.Width(), area.Height()) - 4;
    pictures_[i].CreateCompatibleBitmap(&dc, size, size);
    CDC canvas;
    canvas.CreateCompatibleDC(&dc);
    CBitmap* const before = canvas.SelectObject(&pictures_[i]);
    canvas.FillSolidRect(CRect(0, 0, size, size), GetSysColor(COLOR_BTNFACE));
    Gdiplus::Graphics(&canvas).DrawImage(strips[button.picture / kInStrip].get(),
                                         -button.picture % kInStrip * size, 0, kInStrip * size, size);
    canvas.SelectObject(before);
    Button(button.control).SetBitmap(&pictures_[i]);
    AddTip(button.control, LoadResourceText(button.command));
  }
  AddTip(kAddWord, L"请先打开词库，选择相应目录后，单击“入库”");
  AddTip(kFold, L"打开词库");
}

void CWriteInsDlg::OnCodeButton(UINT control) {
  const auto* const button =
      std::find_if(std::begin(kCodeButtons), std::end(kCodeButtons),
                   [&](const auto& each) { return each.control == static_cast<int>(control); });
  if (button == std::end(kCodeButtons)) return;
  // The text has its selection still.
  m_pActiveCtrl->SetFocus();
  Insert(InsertionOfFloatBar(button->command), false);
  EnableLineButtons();
}

std::optional<CString> CWriteInsDlg::AskForText() {
  return PickDrawingOrReferenceText();
}
CString CWriteInsDlg::ChooseSpecialCharacter() {
  return ChooseCharacter<CCharDlgNew>(this);
}

bool CWriteInsDlg::TakeField(int field) {
  CString& stored = field == kHeight      ? settings.height
                    : field == kPageWidth ? settings.pageWidth
                    : field == kLineSpace ? settings.lineSpace
                                          : settings.rotation;
  return TypedNumber(*this, field, stored,
                     field == kRotation ? NumberKind::kPlainSigned : NumberKind::kPlainPositive)
      .Left();
}

void CWriteInsDlg::OnFieldLeft(UINT field) {
  TakeField(static_cast<int>(field));
}

void CWriteInsDlg::OnPickHeight() {
  if (PickPaperLength(L"\n字高", settings.height) == RTNORM) SetDlgItemText(kHeight, settings.height);
}
void CWriteInsDlg::OnPickPageWidth() {
  if (PickPaperLength(L"\n定义岱衡多行文字行宽", settings.pageWidth) == RTNORM)
    SetDlgItemText(kPageWidth, settings.pageWidth);
}

void CWriteInsDlg::OnOK() {
  for (const int field : {kRotation, kHeight, kPageWidth, kLineSpace})
    if (!TakeField(field)) return;
  if (const CString text = GetDlgItem(kText)->GetWindowTextW(); text != read_)
    AddTypedLine(settings.lines, text);
  settings.alignIndex = std::max(Combo(kAlign).GetCurSel(), 0);
  settings.style = Combo(kStyle).GetWindowTextW();
  GetDlgItemText(kTitle, settings.title);
  NoteTitles titles;
  titles.Load();
  titles.Save(settings.title);
  settings.Save();
  note_ = ComposeNote(settings.title, settings.lines, settings.numbering);
  CTextInsertDlg::OnOK();
}

void CWriteInsDlg::OnCancel() {
  panel_.TakeName();
  CTextInsertDlg::OnCancel();
}

void CWriteInsDlg::SaveToEntity(TDbMText* text) {
  WriteParagraph(*text, note_,
                 {settings.style, _wtof(settings.height), _wtof(settings.pageWidth),
                  _wtof(settings.lineSpace), _wtof(settings.rotation), settings.alignIndex});
}

// The lines.

LineSelection CWriteInsDlg::Selected() const {
  auto& list = Lines();
  LineSelection selected(std::max(list.GetSelCount(), 0));
  list.GetSelItems(static_cast<int>(selected.size()), selected.data());
  return selected;
}

void CWriteInsDlg::ShowLines(const LineSelection& selected) {
  auto& list = Lines();
  list.ResetContent();
  for (int i = 0; i < static_cast<int>(settings.lines.size()); i++)
    list.InsertString(-1, NumberOfLine(settings.numbering, i) + settings.lines[i]);
  for (const int index : selected) list.SetSel(index);
  if (!selected.empty()) list.SetCaretIndex(selected.back());
  EnableLineButtons();
}

void CWriteInsDlg::EnableLineButtons() {
  const auto selected = Selected();
  const int count = static_cast<int>(settings.lines.size());
  const bool isSelected = !selected.empty(), hasText = GetDlgItem(kText)->GetWindowTextLength() > 0;
  if (!hasText) read_.Empty();
  EnableItems({kInsert, kAppend}, hasText);
  EnableItems({kReplace}, hasText && isSelected);
  EnableItems({kDelete}, isSelected);
  EnableItems({kMoveUp}, isSelected && selected.front() > 0);
  EnableItems({kMoveDown}, isSelected && selected.back() < count - 1);
  const int caret = Lines().GetCaretIndex();
  lineTip_.UpdateTipText(isSelected && caret < count ? settings.lines[caret] : CString(), GetDlgItem(kLines));
}

void CWriteInsDlg::TakeText(bool behind) {
  UpdateData(TRUE);
  TextTaken(InsertLines(settings.lines, Selected(), m_strText, behind));
}

void CWriteInsDlg::OnReplaceLine() {
  UpdateData(TRUE);
  const auto selected = Selected();
  for (const int index : selected) settings.lines[index] = m_strText;
  TextTaken(selected);
}

void CWriteInsDlg::TextTaken(const LineSelection& lines) {
  SetDlgItemText(kText, L"");
  ShowLines(lines);
  m_pActiveCtrl->SetFocus();
}

void CWriteInsDlg::OnDeleteLine() {
  ShowLines(DeleteLines(settings.lines, Selected()));
}

void CWriteInsDlg::MoveSelected(bool up) {
  ShowLines(MoveLines(settings.lines, Selected(), up));
}

void CWriteInsDlg::OnNumbering() {
  settings.numbering = std::max(Combo(kNumbering).GetCurSel(), 0);
  ShowLines(Selected());
}

void CWriteInsDlg::OnLineDoubleClicked() {
  const int caret = Lines().GetCaretIndex();
  if (caret >= static_cast<int>(settings.lines.size())) return;
  const auto& text = *GetDlgItem(kText);
  const bool isOnlyRead = text.GetWindowTextW() == read_;
  AppendText(settings.lines[caret]);
  if (isOnlyRead) read_ = text.GetWindowTextW();
}

void CWriteInsDlg::AppendText(const CString& text) {
  CTextInsertDlg::AppendText(text);
  EnableLineButtons();
}

// The panel.

void CWriteInsDlg::OnFold() {
  panel_.Show(!panel_.IsShown());
  SetDlgItemText(kFold, panel_.IsShown() ? L"收起∧" : L"展开∨");
  m_pActiveCtrl->SetFocus();
}

void CWriteInsDlg::OnAddWord() {
  if (!panel_.IsShown()) {
    Tell(*this, L"请先打开词库!");
    return;
  }
  CString word;
  GetDlgItemText(kText, word);
  if (panel_.AddWord(word)) SetDlgItemText(kText, L"");
  EnableLineButtons();
}
