// Fields of construction notes in dialogs 1291 and 1279.
#include "annotate/symbol/leader/composing_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/settings_file.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/leader/note_points.h"
#include "platform/windows/window/window_place.h"

ComposingSettings g_composing, g_composingNew;

namespace {

enum Control : int {
  kText = 1023,
  kPickHeight = 1027,
  kOnLines = 1037,
  kStyle = 1051,
  kContinuous = 1091,
  kWithDots = 1164,
  kDotSize = 1165,
  kAddPoints = 1181,
  kDotSizeLabel = 1182,
  kDeletePoints = 6257,
};

}  // namespace

static constexpr wchar_t kIniSection[] = L"Practice", kIniDotSize[] = L"CircleDiam",
                         kIniWithDots[] = L"HasCirPoint";
static constexpr int kLeastTextHeight = 20;  // pixels

BEGIN_TEMPLATE_MESSAGE_MAP(ComposingDialog, Base, Base)
ON_BN_CLICKED(kWithDots, &ThisClass::OnWithDots)
ON_CBN_KILLFOCUS(kDotSize, &ThisClass::OnDotSizeLeft)
ON_BN_CLICKED(kAddPoints, &ThisClass::OnAddPoints)
ON_BN_CLICKED(kDeletePoints, &ThisClass::OnDeletePoints)
ON_WM_SIZE()
END_MESSAGE_MAP()

template <class Base>
ComposingDialog<Base>::ComposingDialog(UINT templateId, CWnd* parent, ComposingSettings& settings)
    : Base(templateId, parent), settings_(settings) {
  this->m_nWordOneLine = 0;
  const SettingsSection stored(kIniSection);
  dotSize_ = stored.Text(kIniDotSize, L"0.8");
  settings_.withDots = stored.Number(kIniWithDots) != 0;
}

template <class Base>
ComposingDialog<Base>::~ComposingDialog() {
  if (isForNew_) SettingsSection(kIniSection).Write(kIniWithDots, settings_.withDots);
}

template <class Base>
void ComposingDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  DDX_Text(exchange, kText, this->m_strText);
  DDX_Radio(exchange, kOnLines, settings_.sideIndex);
  DDX_Check(exchange, kContinuous, settings_.continuous);
  DDX_Check(exchange, kWithDots, settings_.withDots);
  if (!exchange->m_bSaveAndValidate) DDX_CBString(exchange, kDotSize, dotSize_);
}

template <class Base>
BOOL ComposingDialog<Base>::OnInitDialog() {
  auto& sizes = this->Combo(kDotSize);
  sizes.AddStrings({L"0.8", L"1.0", L"1.5", L"2.0", L"2.5", L"3.0", L"3.5", L"5.0", L"7.0", L"10.0"});
  if (this->m_strText.IsEmpty()) this->m_strText = settings_.text;
  Base::OnInitDialog();
  isForNew_ = this->IsModeless();
  if (this->IsModeless()) {
    this->ShowItems({kAddPoints, kDeletePoints, kDotSizeLabel}, false);
    sizes.EnableWindow(settings_.withDots);
  } else {
    this->ShowItems({kWithDots}, false);
    ShowDots();
  }
  if (IsEditedInBlock()) this->EnableItems({kAddPoints, kDeletePoints}, false);

  CRect client;
  this->GetClientRect(client);
  const CRect text = PlaceInParent(*this->GetDlgItem(kText));
  margins_ = {client.right - text.right, client.bottom - text.bottom};
  auto& field = static_cast<CEdit&>(*this->GetDlgItem(kText));
  field.SetFocus();
  field.SetSel(0, -1);
  return FALSE;
}

// The size of dots that an edited note has.
template <class Base>
void ComposingDialog<Base>::ShowDots() {
  this->ShowItems({kDotSizeLabel, kDotSize}, note_ && note_->HasOtherPoint());
}

template <class Base>
void ComposingDialog<Base>::EnableDots(int enable) {
  this->EnableItems({kWithDots}, enable);
}

// What stands below the text field keeps its distance from it and from the bottom.
template <class Base>
void ComposingDialog<Base>::OnSize(UINT type, int width, int height) {
  Base::OnSize(type, width, height);
  if (type != SIZE_RESTORED || !margins_) return;
  CWnd* const field = this->GetDlgItem(kText);
  CRect text = PlaceInParent(*field);
  const int bottom = std::max<int>(height - margins_->below, text.top + kLeastTextHeight);
  const int lower = bottom - text.bottom;
  for (CWnd* control = this->GetWindow(GW_CHILD); control && lower;
       control = control->GetWindow(GW_HWNDNEXT)) {
    CRect place = PlaceInParent(*control);
    if (place.top < text.bottom) continue;
    place.OffsetRect(0, lower);
    control->MoveWindow(place);
  }
  text.bottom = bottom;
  text.right = std::max<int>(width - margins_->right, text.left + kLeastTextHeight);
  field->MoveWindow(text);
}

template <class Base>
void ComposingDialog<Base>::OnOK() {
  this->GetDlgItem(IDOK)->SetFocus();  // a size just typed is taken, though Enter closes the dialog
  Base::OnOK();
}

template <class Base>
CWnd* ComposingDialog<Base>::GetActiveTextCtrl() {
  return this->GetDlgItem(kText);
}

template <class Base>
void ComposingDialog<Base>::OnWithDots() {
  this->UpdateData(TRUE);
  this->EnableItems({kDotSize}, settings_.withDots);
}

template <class Base>
void ComposingDialog<Base>::OnDotSizeLeft() {
  TypedNumber(*this, kDotSize, dotSize_, NumberKind::kUnsigned, L"请输入不小于0的数值。").Left();
  if (const int point = dotSize_.Find(L'.'); point >= 0) dotSize_ = dotSize_.Left(point + 2);
  this->SetDlgItemText(kDotSize, dotSize_);
  SettingsSection(kIniSection).Write(kIniDotSize, dotSize_);
}

template <class Base>
void ComposingDialog<Base>::WriteNote() {
  this->UpdateData(TRUE);
  if (note_->upgradeOpen() != Acad::eOk) return;
  SaveToEntity(note_);
  note_->downgradeOpen();
}

template <class Base>
void ComposingDialog<Base>::OnAddPoints() {
  WriteNote();
  this->BeginEditorCommand();
  AddDots(*note_);
  this->CompleteEditorCommand(TRUE);
  ShowDots();
}

template <class Base>
void ComposingDialog<Base>::OnDeletePoints() {
  WriteNote();
  this->BeginEditorCommand();
  DeletePointsByRectangles(*note_);
  this->CompleteEditorCommand(TRUE);
  ShowDots();
}

// Blanks at the ends of lines go, but for the last one, at which the user may still be typing.
static CString WithoutTrailingBlanks(const CString& text) {
  CString clean;
  int start = 0;
  for (int end; (end = text.Find(L"\r\n", start)) >= 0; start = end + 2)
    clean += text.Mid(start, end - start).TrimRight() + L"\r\n";
  return clean + text.Mid(start);
}

template <class Base>
void ComposingDialog<Base>::SaveToEntity(TDbSymbComposing* note) {
  this->SaveTextParams(note);
  this->m_strText = settings_.text = WithoutTrailingBlanks(this->m_strText);
  // Copied cells end with a line break, after which no layer follows.
  note->SetText(CString(settings_.text).TrimRight(L"\r\n"));
  note->SetSideText(settings_.sideIndex);
  note->SetCirPointSize(exactDotSize_.Read(dotSize_));
}

template <class Base>
void ComposingDialog<Base>::LoadFromEntity(TDbSymbComposing* note) {
  this->LoadTextParams(note);
  note_ = note;
  this->m_strText = note->GetText();
  settings_.sideIndex = note->IsSideText() != 0;
  dotSize_ = exactDotSize_.Show(note->GetCirPointSize(), 1);
}

template class ComposingDialog<CBaseTextDlg>;
template class ComposingDialog<CBaseTextDlgNew>;

void CComposingDlg::DoDataExchange(CDataExchange* exchange) {
  ComposingDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kAddPoints, addPoints_);
  DDX_Control(exchange, kDeletePoints, deletePoints_);
}

BOOL CComposingDlg::OnInitDialog() {
  ComposingDialog::OnInitDialog();
  TintButtons({&pickHeight_, &addPoints_, &deletePoints_});
  return FALSE;
}
