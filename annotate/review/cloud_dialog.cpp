// Dialog 1083: shape of the clouds, and their note.
#include "annotate/review/cloud_dialog.h"

#include <array>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/option_bar.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/character_toolbar.h"
#include "annotate/review/cloud_settings.h"
#include "annotate/review/note_fields.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/window/window_place.h"

namespace {

// One dialog serves two uses, told apart by IsModeless: beside the drawing command it sets the
// shape and note of new clouds, and as a modal dialog it edits the note of one cloud. Both work on
// the shared g_cloud, where style, height and text are kept apart for each note format. Fields
// must therefore be taken over before the format changes. For an edit, LoadFromEntity has to run
// before the dialog opens, and SaveToEntity after it was confirmed.
enum Control : int {
  kShowNote = 1231,
  kStyle = 1233,
  kPickHeight = 1234,
  kHeight = 1235,
  kBlockText = 6360,
  kAlign = 6361,
  kSettings = 6363,
  kTriangleTextLabel = 6364,
  kTriangleText = 6365,
  kAlignLabel = 6367,
  kLineSpace = 6368,
  kLineSpaceLabel = 6369,
  kPickPageWidth = 6378,
  kPageWidth = 6379,
  kEditOk = 6380,
  kEditCancel = 6381,
};

}  // namespace

// Buttons of the options, and what each sets.
static constexpr struct {
  // The member pointer lets one loop set any option and another show it. Rows that name the same
  // member exclude each other, as it holds one value at a time.
  int button, CloudSettings::*option, value;
} options[] = {{32981, &CloudSettings::shape, kRectangleCloud}, {32982, &CloudSettings::shape, kCircleCloud},
               {32983, &CloudSettings::shape, kPathCloud},      {32984, &CloudSettings::shape, kObjectCloud},
               {6371, &CloudSettings::format, kTriangleNote},   {6372, &CloudSettings::format, kBlockNote},
               {6370, &CloudSettings::oneForSeveral, 0},        {6373, &CloudSettings::oneForSeveral, 1}};
// Indexed by the note format, so the order has to follow the values of kTriangleNote and
// kBlockNote.
static constexpr int styleKinds[] = {kTextReview, kTextReview1};
static constexpr wchar_t kSection[] = L"DrawCloud";

CloudSettings::CloudSettings() {
  // Runs while g_cloud is constructed, that is, when the library is loaded; the style services
  // called here must already work at that time.
  for (const int i : {kTriangleNote, kBlockNote})
    looks[i] = {GetTextStyleName(styleKinds[i]), ShownNumber().Show(GetTextHeightByTs(styleKinds[i]), 1),
                L""};
}
CloudSettings g_cloud;

IMPLEMENT_DYNAMIC(CCloudLineDlg, CCharToolbarDlg)

BEGIN_MESSAGE_MAP(CCloudLineDlg, CCharToolbarDlg)
ON_CHARACTER_TOOLBAR(&CCloudLineDlg::OnCharCommand, &CCloudLineDlg::OnTipText)
ON_COMMAND_RANGE(32981, 32984, &CCloudLineDlg::OnOption)
ON_COMMAND_RANGE(6370, 6373, &CCloudLineDlg::OnOption)
ON_BN_CLICKED(kSettings, &CCloudLineDlg::OnSettings)
ON_BN_CLICKED(kPickHeight, &CCloudLineDlg::OnPickHeight)
ON_BN_CLICKED(kPickPageWidth, &CCloudLineDlg::OnPickPageWidth)
ON_BN_CLICKED(kEditOk, &CCloudLineDlg::OnOK)
ON_BN_CLICKED(kEditCancel, &CCloudLineDlg::OnCancel)
ON_CBN_KILLFOCUS(kHeight, &CCloudLineDlg::OnHeightLeft)
ON_EN_KILLFOCUS(kLineSpace, &CCloudLineDlg::OnLineSpaceLeft)
ON_EN_KILLFOCUS(kPageWidth, &CCloudLineDlg::OnPageWidthLeft)
ON_CBN_SELCHANGE(kTriangleText, &CCloudLineDlg::OnNoteChosen)
ON_WM_CLOSE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

void CCloudLineDlg::DoDataExchange(CDataExchange* exchange) {
  CCharToolbarDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Check(exchange, kShowNote, g_cloud.showNote);
  ExchangeChosenName(exchange, kStyle, g_cloud.look().style);
  ExchangeNumberText(exchange, kHeight, g_cloud.look().height, NumberKind::kPositive);
  DDX_CBIndex(exchange, kAlign, g_cloud.alignIndex);
  // One string serves two controls, and the format decides which. If the format changed between
  // showing and reading, the text would come from the hidden control.
  if (g_cloud.format == kTriangleNote)
    DDX_CBString(exchange, kTriangleText, m_strText);
  else
    DDX_Text(exchange, kBlockText, m_strText);
  // Both are only shown here. TypedNumber reads them when their fields are left, and the page
  // width once more in OnOK.
  if (!exchange->m_bSaveAndValidate) {
    SetDlgItemText(kLineSpace, g_cloud.lineSpace);
    SetDlgItemText(kPageWidth, pageWidth_);
  }
}

static void Exchange(SettingsWay way) {
  const SettingsExchange stored(kSection, way);
  stored.Switch(L"AnnotFormat", g_cloud.format);
  stored.Switch(L"ShowAnnot", g_cloud.showNote);
  // The format is exchanged first, because on reading it decides whether the rest follows. On
  // writing, a triangle note leaves the stored alignment and line distance of block notes
  // untouched.
  if (g_cloud.format == kTriangleNote) return;
  ExchangeAlignment(stored, L"RectAlignType", g_cloud.alignIndex);
  stored.Value(L"RectLineSpace", g_cloud.lineSpace);
}

BOOL CCloudLineDlg::OnInitDialog() {
  CCharToolbarDlg::OnInitDialog();
  TintButtons({&pickHeight_});
  FillTextHeights(GetDlgItem(kHeight));
  for (const auto& alignment : noteAlignments) Combo(kAlign).InsertString(-1, alignment.name);
  ShowItems({kPickPageWidth, kPageWidth, kEditOk, kEditCancel}, !IsModeless());
  ShowItems({kSettings}, IsModeless());
  if (IsModeless()) {
    g_cloud.format = kBlockNote;  // not that of a note edited before
    g_cloud.showNote = 1;
    // Exchange does not read the alignment for a triangle note, so that of a note edited before
    // would remain.
    g_cloud.alignIndex = 0;
    Exchange(SettingsWay::kRead);
    MakeOptionBar(options_, this, 1087, std::array{32981, 32982, 32983, 32984, 0, 6371, 6372, 0, 6370, 6373});
    options_.ShowWindow(SW_SHOW);
    ShowOptions();
  } else {
    SetWindowTextW(L"编辑云线");
  }
  FillTextStyles(Combo(kStyle));
  SetComboDropWidth(this, Combo(kStyle));
  ShowFormat();
  // Has to follow the calls above, since it hides fields of the page width that were shown for
  // every modal edit.
  CloseGaps();
  // FALSE tells Windows that the focus is already set, which ShowFormat has done.
  return FALSE;
}

void CCloudLineDlg::ShowOptions() {
  for (const auto& [button, option, value] : options)
    if (g_cloud.*option == value) options_.CheckButton(button);
}

// Fills the fields from the look of the current format and overwrites m_strText, so text that was
// typed for the other format has to be saved by TakeFields first.
void CCloudLineDlg::ShowFormat() {
  const bool block = g_cloud.format == kBlockNote;
  ShowItems({kTriangleText, kTriangleTextLabel}, !block);
  ShowItems({kBlockText}, block);
  EnableItems({kAlign, kAlignLabel, kLineSpace, kLineSpaceLabel}, block);
  SelectTextStyle(Combo(kStyle), g_cloud.look().style, styleKinds[g_cloud.format]);
  m_strText = g_cloud.look().text;
  if (!block) {
    // The list comes before UpdateData, because emptying it also clears the field of the combo
    // box. New notes start empty if there is no history, while an edited note keeps its text.
    LoadNoteHistory();
    if (IsModeless() && Combo(kTriangleText).GetCount() == 0) m_strText = L"";
  }
  m_pActiveCtrl = GetDlgItem(block ? kBlockText : kTriangleText);
  UpdateData(FALSE);
  m_pActiveCtrl->SetFocus();
}

// A note in a triangle has one line of text and no page.
void CCloudLineDlg::CloseGaps() {
  if (IsModeless() || g_cloud.format == kBlockNote) return;
  ShowItems({kAlign, kAlignLabel, kLineSpace, kLineSpaceLabel, kPickPageWidth, kPageWidth}, false);
  // With row, the text moves up to where the alignment stood; lines is the height that a single
  // line saves against the block text. If the tops are 60 and 35 and the heights 80 and 20, the
  // text moves up by 25, the buttons move by 25 + 60 = 85, and the window gets 85 shorter.
  const int row = PlaceInParent(*GetDlgItem(kTriangleText)).top - PlaceInParent(*GetDlgItem(kAlign)).top;
  const int lines =
      PlaceInParent(*GetDlgItem(kBlockText)).Height() - PlaceInParent(*GetDlgItem(kTriangleText)).Height();
  for (const int id : {kTriangleText, kTriangleTextLabel}) MoveDlgItemBy(id, 0, -row);
  for (const int id : {kEditOk, kEditCancel}) MoveDlgItemBy(id, 0, -row - lines);
  CRect window;
  GetWindowRect(window);
  window.bottom -= row + lines;
  MoveWindow(window);
}

void CCloudLineDlg::LoadNoteHistory() {
  Combo(kTriangleText).ResetContent();
  for (const CString& text : history_.Load()) Combo(kTriangleText).InsertString(-1, text);
}

void CCloudLineDlg::SaveNoteHistory() {
  // Brings the typed text into m_strText before it is saved. Reloading the list clears the field,
  // so the last UpdateData puts the text back.
  TakeFields();
  if (g_cloud.format != kTriangleNote) return;
  history_.Save(m_strText);
  if (!IsOpen()) return;
  LoadNoteHistory();
  UpdateData(FALSE);
}

void CCloudLineDlg::TakeFields() {
  // Without a window there are no fields to read, and g_cloud keeps what was taken last.
  if (!IsOpen()) return;
  UpdateData(TRUE);
  g_cloud.look().text = m_strText;
}

void CCloudLineDlg::OnOption(UINT button) {
  // Must come before the loop: look() still belongs to the old format here, and afterwards the
  // text would go to the other one.
  TakeFields();
  for (const auto& [id, option, value] : options)
    if (id == static_cast<int>(button)) g_cloud.*option = value;
  ShowOptions();
  if (button == 6371 || button == 6372) ShowFormat();
  restart.Set();
}

void CCloudLineDlg::OnSettings() {
  const ModuleResources resources;
  CAnnotationSetDlg(this).DoModal();
}

// The command beside it does not know these picks: they are made at once.
void CCloudLineDlg::OnCharCommand(UINT id) {
  Insert(InsertionOfToolBar(id), false);
}

BOOL CCloudLineDlg::OnTipText(UINT, NMHDR* question, LRESULT* result) {
  for (const auto& option : options)
    if (option.button == static_cast<int>(question->idFrom)) return GiveTipText(question, result);
  return GiveCharacterTip(question, result);
}

void CCloudLineDlg::OnPickHeight() {
  PickPaperLength(L"\n字高", g_cloud.look().height);
}
void CCloudLineDlg::OnPickPageWidth() {
  PickPaperLength(L"\n定义标注文字页宽", pageWidth_, true);
}
void CCloudLineDlg::OnLineSpaceLeft() {
  TypedNumber(*this, kLineSpace, g_cloud.lineSpace, NumberKind::kPositive).Left(2);
}
void CCloudLineDlg::OnPageWidthLeft() {
  TypedNumber(*this, kPageWidth, pageWidth_, NumberKind::kPositive).Left(1);
}

void CCloudLineDlg::OnNoteChosen() {
  // While this notification is handled, the field still holds the former text, so the chosen one
  // is taken from the list.
  Combo(kTriangleText).GetLBText(Combo(kTriangleText).GetCurSel(), m_strText);
}

// Enter in the field of the line distance only leaves it.
BOOL CCloudLineDlg::PreTranslateMessage(MSG* message) {
  // TRUE ends the message here, so that Enter does not press the default button and close the
  // dialog.
  if (message->message == WM_KEYDOWN && message->wParam == VK_RETURN &&
      message->hwnd == GetDlgItem(kLineSpace))
    return TRUE;
  return CCharToolbarDlg::PreTranslateMessage(message);
}

void CCloudLineDlg::OnOK() {
  // Only a modal edit of a block note shows the page width. Elsewhere its field is hidden, and a
  // number in it must not keep the dialog open.
  if (!IsModeless() && g_cloud.format == kBlockNote &&
      !TypedNumber(*this, kPageWidth, pageWidth_, NumberKind::kPositive).Left(1))
    return;
  TakeFields();
  CCharToolbarDlg::OnOK();
}

void CCloudLineDlg::OnClose() {
  CCharToolbarDlg::OnClose();
  // Posts an Escape, so that the command beside the dialog ends along with it.
  acedPostCommand(L"\x1b");
}

void CCloudLineDlg::OnDestroy() {
  // The fields still exist at this point, so they are read before the base class takes the window
  // down. Values from a modal edit do not become the stored settings for new clouds.
  if (IsModeless()) {
    TakeFields();
    Exchange(SettingsWay::kWrite);
  }
  CCharToolbarDlg::OnDestroy();
}

void CCloudLineDlg::WriteTo(TDbSymbModi& note) {
  const auto& look = g_cloud.look();
  const double height = exactHeight_.Read(look.height);
  note.SetTextStyleId(InitTextStyle(look.style));
  note.SetTextHeight(height);
  note.SetEditionText(look.text);
  note.SetCommentKind(g_cloud.format);
  if (g_cloud.format == kTriangleNote) return;
  // The distance is kept as a multiple of the text height: 0.4 at a height of 3.5 gives 1.4.
  // LoadFromEntity divides by the height in turn.
  note.SetLineSpace(exactLineSpace_.Read(g_cloud.lineSpace) * height, kPaper);
  note.SetAlignment(noteAlignments[g_cloud.alignIndex].code);
}

void CCloudLineDlg::LoadFromEntity(const TDbSymbModi* note) {
  // Every kind other than kBlockNote is shown as a triangle note. The format has to be set before
  // look() is called, or the values would land in the look of the other format.
  g_cloud.format = note->GetCommentKind() == kBlockNote ? kBlockNote : kTriangleNote;
  auto& look = g_cloud.look();
  if (const CString style = VekExport::GetSymbolName(note->GetTextStyleId()); !style.IsEmpty())
    look.style = style;
  const double height = note->GetTextHeight();
  look.height = exactHeight_.Show(height, 1);
  look.text = note->GetEditionText();
  g_cloud.showNote = note->GetIsShowEdition();
  if (g_cloud.format == kTriangleNote) return;
  g_cloud.alignIndex = IndexOfAlignment(note->GetAlignment(), g_cloud.alignIndex);
  pageWidth_ = exactPageWidth_.Show(note->GetPageWidth(kPaper), 1);
  const double lineSpace = note->GetLineSpace(kPaper) / height;
  g_cloud.lineSpace = exactLineSpace_.Show(lineSpace, 2);
}

void CCloudLineDlg::SaveToEntity(TDbSymbModi* note) {
  // WriteTo stores the format of the dialog, which knows just two kinds. The kind that the note
  // had is kept aside and put back, so that an edit does not change it.
  const int kind = note->GetCommentKind();
  WriteTo(*note);
  note->SetCommentKind(kind);
  note->SetIsShowEdition(g_cloud.showNote);
  // WriteTo leaves the page width out, because the modeless dialog has no field for it.
  if (g_cloud.format == kBlockNote) note->SetPageWidth(exactPageWidth_.Read(pageWidth_), kPaper);
}
