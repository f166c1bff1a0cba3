// Fields of the dialogs 1010 and 1258.
#include "annotate/text/entry/multi_line_dialog.h"

#include <algorithm>
#include <numbers>
#include <utility>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialog_place.h"
#include "annotate/frame/paragraph.h"
#include "annotate/frame/text_combos.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/window/window_place.h"

namespace {

// Moves the properties of a multi-line text between the entity, the settings kept for the next
// dialog and the controls. The shared template loads them from a text or from the settings, lets
// the exchange fill the controls, and writes them to the entity after OK. Numbers stay as typed
// strings, each beside a ShownNumber that turns it back into a value. The two families differ in
// their layout: the first measures from its template, the second fits the text above a word
// library that can be folded, and also checks numbers as each field is left.
enum Control : int { kPickPageWidth = 1026, kPickHeight = 1027, kAlign = 1050, kStyle = 1051 };

}  // namespace

// Radians in one degree.
static constexpr double degree = std::numbers::pi / 180;

MultiLineSettings::MultiLineSettings()
    : style(GetTextStyleName(kTextPlain)), height(GetTextHeightByTs(kTextPlain)) {}
MultiLineSettings g_multiLine;
MultiLineSettingsNew g_multiLineNew;

static CString Rounded(double number, int decimals) {
  return Formatted(L"%.*f", decimals, number);
}

BEGIN_TEMPLATE_MESSAGE_MAP(MultiLineDialog, Base, Base)
ON_BN_CLICKED(kPickPageWidth, &ThisClass::OnPickPageWidth)
ON_BN_CLICKED(kPickHeight, &ThisClass::OnPickHeight)
ON_WM_DESTROY()
END_MESSAGE_MAP()

template <class Base>
CString& MultiLineDialog<Base>::NumberIn(int field) {
  // The height has a string of its own because the settings keep it as a number; the other three
  // are edited right in the settings.
  return field == kHeight      ? heightText_
         : field == kPageWidth ? settings_.pageWidth
         : field == kLineSpace ? settings_.lineSpace
                               : settings_.rotation;
}

template <class Base>
void MultiLineDialog<Base>::ExchangeNumber(CDataExchange* exchange, int field) {
  DDX_Text(exchange, field, NumberIn(field));
}

template <class Base>
void MultiLineDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  DDX_Text(exchange, kText, this->m_strText);
  for (const int field : {kHeight, kPageWidth, kRotation, kLineSpace}) ExchangeNumber(exchange, field);
}

template <class Base>
BOOL MultiLineDialog<Base>::OnInitDialog() {
  FillAlignments(Combo(kAlign));
  Combo(kAlign).SetCurSel(settings_.alignIndex);
  FillTextHeights(this->GetDlgItem(kHeight));
  // A text loaded from an entity wins over the remembered one. This and the height must be set
  // before the base call, whose exchange copies the members into the controls.
  if (this->m_strText.IsEmpty()) this->m_strText = settings_.text;
  // In editing, LoadFromEntity has already filled the height.
  if (mode_ == kWriting) heightText_ = height_.Show(settings_.height, Rounded(settings_.height, 1));
  Base::OnInitDialog();

  FillTextStyles(Combo(kStyle));
  SelectTextStyle(Combo(kStyle), settings_.style, kTextPlain);
  SetComboDropWidth(this, Combo(kStyle));
  this->m_pActiveCtrl = this->GetDlgItem(kText);
  this->m_pActiveCtrl->SetFocus();
  // FALSE tells Windows that the focus was set here; TRUE would move it to the first control.
  return FALSE;
}

template <class Base>
void MultiLineDialog<Base>::OnDestroy() {
  // While the window still exists and its place can be read.
  SaveDialogPlace(*this);
  Base::OnDestroy();
}

template <class Base>
void MultiLineDialog<Base>::OnOK() {
  // Without a choice GetCurSel gives -1, which becomes the first alignment.
  settings_.alignIndex = std::max(Combo(kAlign).GetCurSel(), 0);
  if (Combo(kStyle).GetCurSel() >= 0) settings_.style = Combo(kStyle).GetWindowTextW();
  // The exchange in this call brings the typed text into m_strText, so the text can be remembered
  // only after it.
  Base::OnOK();
  // At once: a long text must not be lost when the pick of its place is cancelled.
  settings_.text = this->m_strText;
}

template <class Base>
void MultiLineDialog<Base>::SaveToEntity(TDbMText* text) {
  MultiLineSettings& look = settings_;
  double height = height_.Read(heightText_);
  // An empty, unreadable or zero height falls back to the text's own in editing and to the last
  // one used in writing.
  if (height <= 0.001) height = mode_ == kEditing ? text->GetHeight(kPaper) : look.height;
  // The height is remembered only when the text was written; a style that the drawing lacks leaves
  // both as they were.
  if (WriteParagraph(*text, this->m_strText,
                     {look.style, height, pageWidth_.Read(look.pageWidth), lineSpace_.Read(look.lineSpace),
                      rotation_.Read(look.rotation), look.alignIndex}))
    look.height = height;
}

template <class Base>
void MultiLineDialog<Base>::LoadFromEntity(TDbMText* text) {
  // This overwrites the settings for new texts as well; EditMText holds an override around the
  // dialog for that reason.
  MultiLineSettings& look = settings_;
  const double height = text->GetHeight(kPaper), rotation = WcsAngleToUcs(text->GetRotation()) / degree;
  // The field holds the gap as a share of the height: 2 mm at a height of 5 mm shows as 0.40.
  const double lineSpace = text->GetLineSpace(kPaper) / height, pageWidth = text->GetPageWidth(kPaper);
  heightText_ = height_.Show(height, Rounded(height, 1));
  look.rotation = rotation_.Show(rotation, FormatAngleByAuprec(rotation));
  look.lineSpace = lineSpace_.Show(lineSpace, Rounded(lineSpace, 2));
  look.pageWidth = pageWidth_.Show(pageWidth, Rounded(pageWidth, 1));
  const CString style = VekExport::GetSymbolName(text->GetStyleId());
  // The style from the settings then stays chosen.
  if (style.IsEmpty())
    AfxMessageBox(L"文字风格已删除！");
  else
    look.style = style;
  this->m_strText = text->GetText();
  look.alignIndex = AlignIndexOf(text->GetAlignment(), look.alignIndex);
}

template <class Base>
void MultiLineDialog<Base>::OnPickPageWidth() {
  this->PickPaperLength(L"\n定义岱衡多行文字行宽", settings_.pageWidth, true);
}
template <class Base>
void MultiLineDialog<Base>::OnPickHeight() {
  this->PickPaperLength(L"\n字高", heightText_, true);
}

// The member functions are defined in this source file, so each base in use must be named here; a
// further one would fail to link without its own line.
template class MultiLineDialog<CCharToolbarDlg>;
template class MultiLineDialog<CPanelTextDlg>;

// The first family.

IMPLEMENT_DYNAMIC(CMutiRowTextDlg, CCharToolbarDlg)

BEGIN_MESSAGE_MAP(CMutiRowTextDlg, MultiLineDialog<CCharToolbarDlg>)
ON_WM_SIZE()
END_MESSAGE_MAP()

BOOL CMutiRowTextDlg::OnInitDialog() {
  MultiLineDialog::OnInitDialog();
  CRect client;
  GetClientRect(client);
  // Measured before the saved place is restored, because that may resize the window, and OnSize
  // counts from these sizes.
  layout_ = {client.Size(), PlaceInParent(*GetDlgItem(kText)), PlaceInParent(*GetDlgItem(IDOK)),
             PlaceInParent(*GetDlgItem(IDCANCEL))};
  RestoreDialogPlace(*this);
  return FALSE;
}

// The text field grows with the window, and the buttons stay at its right edge.
void CMutiRowTextDlg::OnSize(UINT type, int width, int height) {
  MultiLineDialog::OnSize(type, width, height);
  // Sizes also arrive while the window is being created, before there is a layout to count from.
  if (type != SIZE_RESTORED || !layout_) return;
  // Counted from the template and not from the last size, so repeated resizing adds up no error. A
  // client area 460 wide against 400 moves the right edges by 60.
  const int wider = width - layout_->client.cx, higher = height - layout_->client.cy;
  CRect text = layout_->text;
  // In a very small window the field shrinks to nothing but never turns inside out.
  text.right = std::max(text.right + wider, text.left);
  text.bottom = std::max(text.bottom + higher, text.top);
  GetDlgItem(kText)->MoveWindow(text);
  // The pairs are copies, so shifting a button leaves the layout as it was measured.
  for (auto [id, button] : {std::pair{IDOK, layout_->ok}, {IDCANCEL, layout_->cancel}}) {
    button.OffsetRect(wider, 0);
    GetDlgItem(id)->MoveWindow(button);
  }
}

// The second family, with toolbars and the word library.

IMPLEMENT_DYNAMIC(CMutiRowTextNewDlg, CPanelTextDlg)

BEGIN_MESSAGE_MAP(CMutiRowTextNewDlg, MultiLineDialog<CPanelTextDlg>)
ON_CONTROL_RANGE(EN_KILLFOCUS, kLineSpace, kPageWidth, &CMutiRowTextNewDlg::OnFieldLeft)
ON_CONTROL_RANGE(EN_KILLFOCUS, kRotation, kRotation, &CMutiRowTextNewDlg::OnFieldLeft)
ON_CONTROL_RANGE(CBN_KILLFOCUS, kHeight, kHeight, &CMutiRowTextNewDlg::OnFieldLeft)
ON_WM_SIZE()
ON_WM_DESTROY()
END_MESSAGE_MAP()

void CMutiRowTextNewDlg::DoDataExchange(CDataExchange* exchange) {
  MultiLineDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickPageWidth, pickPageWidth_);
}

BOOL CMutiRowTextNewDlg::OnInitDialog() {
  // exchange returns the old flag, so the style is set only by the first dialog of a run. It must
  // happen before the base call, which selects the style from the settings.
  if (g_nProductId == 2 && !std::exchange(g_multiLineNew.hasStyleOfProduct2, true))
    g_multiLineNew.style = GetTextStyleName(kTextWritten);
  MultiLineDialog::OnInitDialog();
  CRect client;
  GetClientRect(client);
  // From here on OnSize moves controls. With a client area of 500 and the library ending at 490
  // the margin is 10.
  margin_ = client.bottom - PlaceInParent(*GetDlgItem(WordPanel::kFrame)).bottom;
  templateHeight_ = client.Height();
  textHeight_ = PlaceInParent(*GetDlgItem(kText)).Height();
  {
    // The template has the word library.
    bool& isShown = g_multiLineNew.panels.words.isShown;
    // Restoring the size calls OnSize, which asks this flag where the lowest control ends. The
    // library is still open as in the template, so the flag must say so; OpenPanels then gets the
    // real value back.
    const bool isShownNext = std::exchange(isShown, true);
    RestoreDialogPlace(*this);
    isShown = isShownNext;
  }
  TintButtons({&pickPageWidth_});
  OpenPanels();
  return FALSE;
}

// Its size is kept as with both toolbars and the word library, whichever of them are open next time.
void CMutiRowTextNewDlg::OnDestroy() {
  CRect window, client;
  GetWindowRect(window);
  GetClientRect(client);
  // What the user added to the text field, apart from any panels that are folded.
  const int higher = PlaceInParent(*GetDlgItem(kText)).Height() - textHeight_;
  // Switches OnSize off, so that the resize below moves no controls.
  margin_ = 0;
  // With a template of 500, a text grown by 40 and a client area of 420 now, the window gets 120
  // more. The base call then saves this size.
  window.bottom += templateHeight_ + higher - client.Height();
  MoveWindow(window);
  MultiLineDialog::OnDestroy();
}

// The text takes what height the window has; the word library stays below it.
void CMutiRowTextNewDlg::OnSize(UINT type, int width, int height) {
  MultiLineDialog::OnSize(type, width, height);
  if (type != SIZE_RESTORED || !margin_) return;
  CRect text = PlaceInParent(*GetDlgItem(kText));
  const int lowest = g_multiLineNew.panels.words.isShown
                         ? PlaceInParent(*GetDlgItem(WordPanel::kFrame)).bottom
                         : text.bottom;
  // In a height of 600 with a margin of 10 and the lowest control ending at 490, the text grows by
  // 100. When shrinking, it stops at its height in the template.
  const int higher = std::max<int>(height - margin_ - lowest, textHeight_ - text.Height());
  if (!higher) return;
  text.bottom += higher;
  GetDlgItem(kText)->MoveWindow(text);
  // The library moves even while it is hidden, so it is in the right place when it is opened.
  for (const int id : {WordPanel::kFrame, WordPanel::kFolders, WordPanel::kWords, WordPanel::kSortedWords,
                       WordPanel::kImport, WordPanel::kExport, WordPanel::kFold})
    MoveDlgItemBy(id, 0, higher);
}

void CMutiRowTextNewDlg::ExchangeNumber(CDataExchange* exchange, int field) {
  CString typed = NumberIn(field);
  DDX_Text(exchange, field, typed);
  // Only a readable number reaches the settings; otherwise the last good one stays. When the
  // controls are being filled, the string is written back unchanged.
  if (ReadNumber(typed, KindOf(field))) NumberIn(field) = typed;
}

bool CMutiRowTextNewDlg::TakeField(int field) {
  return TypedNumber(*this, field, NumberIn(field), KindOf(field)).Left();
}

void CMutiRowTextNewDlg::OnFieldLeft(UINT field) {
  // The result is dropped: leaving a field holds nothing up, while OnOK asks again.
  TakeField(static_cast<int>(field));
}

void CMutiRowTextNewDlg::OnOK() {
  // Enter can close the dialog without the focus leaving a field, so all four are taken once more;
  // the first bad one keeps the dialog open.
  for (const int field : {kRotation, kHeight, kPageWidth, kLineSpace})
    if (!TakeField(field)) return;
  MultiLineDialog::OnOK();
}

// Nothing of what was typed counts.
void CMutiRowTextNewDlg::OnCancel() {
  // Fields write to the settings as soon as they are left, so the copy made at construction is put
  // back. The cast limits this to the shared part, and the panels stay as the user left them.
  static_cast<MultiLineSettings&>(g_multiLineNew) = before_;
  MultiLineDialog::OnCancel();
}
