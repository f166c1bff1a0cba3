// Fields of leader notes in dialogs 1022, 1040 and 1282.
#include "annotate/symbol/leader/leader_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"
#include "annotate/symbol/edit_callback.h"
#include "annotate/symbol/leader/short_slash.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/utility.h"

namespace {

// Moves values between three places: the controls of a leader dialog, a settings set that outlives
// the dialog, and a note. LoadFromEntity fills the settings from a note, OnInitDialog shows them,
// and the click handlers write them back at once, so a drag that runs beside the dialog reads
// current values. SaveToEntity reads only the settings, not the controls, so an exchange with
// UpdateData(TRUE) has to come before it. The editing dialog adds buttons that end it with a
// result of their own.
enum Control : int {
  kUpperText = 1032,
  kArrowStyle = 1034,
  kArrowSize = 1053,
  kAlign = 1144,
  kFixedAngle = 1115,
  kAngle = 1114,
  kContinuous = 1091,
  kCollinear = 1133,
  kParallel = 1194,
  kMask = 6248,
  kEqualLength = 1404,
  kLayer = 56558,
  kLayerLabel = 56561,
  kEditLayer = 56557,
  kEditLayerLabel = 56559,
  kPickHeight = 1027,
  kAddButton = 1076,
  kDeleteButton = 1403,
};

}  // namespace

// The position here is what arrowIndex means, in the dialog's list and in the settings file: index
// 3 is the short slash. A new order would change the strings in OnInitDialog and the meaning of
// indexes already saved.
static constexpr int kArrowStyles[] = {TDbSymbMultiLeader::kArrow, TDbSymbMultiLeader::kDot,
                                       TDbSymbMultiLeader::kCross, TDbSymbMultiLeader::kShortSlash,
                                       TDbSymbMultiLeader::kNone};
static constexpr wchar_t kIniSection[] = L"MultiLeader", kIniArrowStyle[] = L"ArrowStyle";

BEGIN_TEMPLATE_MESSAGE_MAP(LeaderDialog, Base, Base)
ON_BN_CLICKED(kFixedAngle, &ThisClass::OnFixedAngle)
ON_BN_CLICKED(kCollinear, &ThisClass::OnCollinear)
ON_BN_CLICKED(kParallel, &ThisClass::OnParallel)
ON_BN_CLICKED(kMask, &ThisClass::OnMask)
ON_BN_CLICKED(kEqualLength, &ThisClass::OnEqualLength)
ON_CBN_SELCHANGE(kArrowStyle, &ThisClass::OnArrowStyle)
ON_CBN_SELCHANGE(kLayer, &ThisClass::OnLayer)
ON_CBN_SELCHANGE(kEditLayer, &ThisClass::OnLayer)
END_MESSAGE_MAP()

template <class Base>
LeaderDialog<Base>::~LeaderDialog() {
  // Only a dialog that opened modeless writes its style. An editing dialog changes the same
  // arrowIndex in memory, but the file keeps the style for new notes.
  if (isForNew_) SettingsSection(kIniSection).Write(kIniArrowStyle, settings_.arrowIndex);
}

template <class Base>
void LeaderDialog<Base>::DoDataExchange(CDataExchange* exchange) {
  Base::DoDataExchange(exchange);
  ExchangeNumberText(exchange, kAngle, settings_.angle, NumberKind::kSigned);
  ExchangeNumberText(exchange, kArrowSize, settings_.arrowSize, NumberKind::kPositive);
  DDX_CBIndex(exchange, kArrowStyle, settings_.arrowIndex);
  DDX_CBIndex(exchange, kAlign, settings_.alignIndex);
  // The mask and equal length boxes are not exchanged here: OnInitDialog sets them and their click
  // handlers store them.
  DDX_Check(exchange, kContinuous, settings_.continuous);
  DDX_Check(exchange, kFixedAngle, settings_.fixedAngle);
  DDX_Check(exchange, kCollinear, settings_.collinear);
  DDX_Check(exchange, kParallel, settings_.parallel);
}

template <class Base>
BOOL LeaderDialog<Base>::OnInitDialog() {
  FillTextHeightCombo(this, kArrowSize);
  if (mode_ == kPlacing) {
    Combo(kAngle).AddStrings({L"0", L"30", L"45", L"60", L"90"});
    const int style = SettingsSection(kIniSection).Number(kIniArrowStyle, 1);
    // The index from the file replaces whatever an edited note left in the shared settings. A
    // stored 9 becomes 4 and a stored -2 becomes 0, so the lookup in kArrowStyles stays within the
    // array.
    settings_.arrowIndex = std::clamp(style, 0, static_cast<int>(std::size(kArrowStyles)) - 1);
  }
  // Same order as kArrowStyles. Both lists are filled before Base::OnInitDialog, because its
  // exchange selects by index and an empty list has nothing to select.
  Combo(kArrowStyle).AddStrings({L"箭头", L"点", L"十字", L"短斜线", L"无"});
  Combo(kAlign).AddStrings({L"始端对齐", L"居中对齐", L"末端对齐"});
  Base::OnInitDialog();
  isForNew_ = this->IsModeless();
  if (g_nProductId == 2) WidenToShow(this, kUpperText);
  this->texts.Offer();
  this->GetDlgItem(kUpperText)->SetFocus();
  if (mode_ == kEditing) {
    this->ShowItems({kFixedAngle, kAngle}, false);
  } else {
    this->EnableItems({kAngle}, settings_.fixedAngle);
  }
  if (IsEditedInBlock()) this->EnableItems({kCollinear, kAddButton}, false);
  Button(kMask).SetCheck(settings_.mask);
  Button(kEqualLength).SetCheck(settings_.equalLength);
  // Equal length has a meaning only for parallel leaders; PlaceFurtherLeader reads it in no other
  // case.
  this->EnableItems({kEqualLength}, settings_.parallel);
  if (this->IsModeless()) {
    CRect button;
    this->GetDlgItem(IDOK)->GetWindowRect(button);
    // A negative argument makes the window taller. With a button 23 pixels high and a zoom of 1
    // the call passes -28, and the bottom edge moves down by 28.
    Shorten(-button.Height() - static_cast<int>(5 * LumUtility::GetXInchZoom()));
  }
  OfferLayers();
  // FALSE tells Windows that the focus is already set; TRUE would move it from the upper text to
  // the first control.
  return FALSE;
}

template <class Base>
void LeaderDialog<Base>::Shorten(int pixels) {
  // Only the bottom edge moves. GetWindowRect gives screen coordinates, which MoveWindow takes as
  // they are for a top-level window.
  CRect window;
  this->GetWindowRect(window);
  window.bottom -= pixels;
  this->MoveWindow(window);
}

// The choice of a layer, where the package serves several trades.
template <class Base>
void LeaderDialog<Base>::OfferLayers() {
  const bool editing = mode_ == kEditing;
  CComboBox& layers = Combo(editing ? kEditLayer : kLayer);
  CWnd* const label = this->GetDlgItem(editing ? kEditLayerLabel : kLayerLabel);
  TDPtrList<CString> names(1);
  // The count is kept because SpecialLayer asks for it again when a note is saved.
  specialLayers_ = GetSpecialLeaderDimLayersName(names);
  if (!IsSpecialtyVer() || specialLayers_ < 2) {
    for (CWnd* const control : {static_cast<CWnd*>(&layers), label}) control->ShowWindow(SW_HIDE);
    CRect place;
    layers.GetWindowRect(place);
    // The row at the bottom is cut off with its gap: a list 20 pixels high takes 26 off a placing
    // dialog and 23 off the editing one.
    return Shorten(place.Height() + (editing ? 3 : 6));
  }
  FillLayers(layers, names, Layer());
  for (CWnd* const control : {static_cast<CWnd*>(&layers), label}) control->EnableWindow(g_bTextDefaultLayer);
}

template <class Base>
void LeaderDialog<Base>::EnableLeaderOptions(int enable) {
  this->EnableItems({kParallel, kEqualLength}, enable);
  // Enabling brings the collinear box back in each case. Disabling greys it only while parallel is
  // on; otherwise it stays as it was and can still be changed between points.
  if (enable || settings_.parallel) this->EnableItems({kCollinear}, enable);
}

template <class Base>
void LeaderDialog<Base>::OnFixedAngle() {
  if (mode_ == kEditing) return;
  settings_.fixedAngle = IsChecked(kFixedAngle);
  this->EnableItems({kAngle}, settings_.fixedAngle);
}

// Leaders either run on the first one or beside it.
template <class Base>
void LeaderDialog<Base>::OnCollinear() {
  if (IsChecked(kCollinear)) {
    // SetCheck sends no click message, so OnParallel does not run and the equal length box must be
    // greyed here.
    Button(kParallel).SetCheck(0);
    this->EnableItems({kEqualLength}, false);
  }
  // Comes after the boxes are set, so that the settings never hold parallel and collinear
  // together.
  this->UpdateData(TRUE);
}

template <class Base>
void LeaderDialog<Base>::OnParallel() {
  if (IsChecked(kParallel)) Button(kCollinear).SetCheck(0);
  this->EnableItems({kEqualLength}, IsChecked(kParallel));
  this->UpdateData(TRUE);
}

template <class Base>
void LeaderDialog<Base>::OnMask() {
  settings_.mask = IsChecked(kMask);
}
template <class Base>
void LeaderDialog<Base>::OnEqualLength() {
  settings_.equalLength = IsChecked(kEqualLength);
}

template <class Base>
void LeaderDialog<Base>::OnLayer() {
  const CComboBox& layers = Combo(mode_ == kEditing ? kEditLayer : kLayer);
  // Without a selection GetCurSel gives -1 and the remembered name stays. The list entry is read
  // because the text of the combo box may still be the old one during CBN_SELCHANGE.
  if (layers.GetCurSel() >= 0) layers.GetLBText(layers.GetCurSel(), Layer());
}

template <class Base>
CString LeaderDialog<Base>::SpecialLayer() const {
  return IsSpecialtyVer() && g_bTextDefaultLayer && specialLayers_ >= 2 ? settings_.layer : CString();
}

template <class Base>
void LeaderDialog<Base>::SaveToEntity(TDbSymbMultiLeader* note) {
  this->SaveTextParams(note);
  note->SetText1(settings_.upperText);
  note->SetText2(settings_.lowerText);
  note->SetArrow(kArrowStyles[settings_.arrowIndex]);
  // A size of 0.001 or less is not written, and the note keeps the one it has.
  if (const double size = arrowSize_.Read(settings_.arrowSize); size > 0.001)
    note->SetArrowSize(size, kPaper);
  // The list counts from 0 and the note from 1, so the centre is 1 here and 2 in the note.
  // LoadFromEntity takes the 1 off again.
  note->SetTextAlign(settings_.alignIndex + 1);
  note->SetLeaderParalle(settings_.parallel);
  note->SetMaskFlag(settings_.mask);
  // Must follow SetArrowSize, as the length of the tick comes from the arrow size.
  LayShortSlash(*note);
  if (const CString layer = SpecialLayer(); !layer.IsEmpty()) note->setLayer(InitLayer(layer, 1));
}

template <class Base>
void LeaderDialog<Base>::LoadFromEntity(TDbSymbMultiLeader* note) {
  this->LoadTextParams(note);
  settings_.upperText = note->GetText1();
  settings_.lowerText = note->GetText2();
  const auto* const style = std::find(std::begin(kArrowStyles), std::end(kArrowStyles), note->GetArrow());
  // A style that is not in the table leaves the index as it was, so it never points past the end.
  if (style != std::end(kArrowStyles)) settings_.arrowIndex = static_cast<int>(style - kArrowStyles);
  settings_.arrowSize = arrowSize_.Show(note->GetArrowSize(kPaper), 1);
  settings_.alignIndex = note->GetTextAlign() - 1;
  settings_.parallel = note->IsLeaderParall();
  // The two options exclude each other, and the one read from the note wins over the one
  // remembered.
  if (settings_.parallel) settings_.collinear = 0;
  settings_.mask = note->IsMask();
}

// The bodies of the template stand in this source file, so each base class needs its own line here
// or the program does not link.
template class LeaderDialog<CBaseTextDlg>;
template class LeaderDialog<CBaseTextDlgNew>;

BEGIN_MESSAGE_MAP(CEditLeaderDlg, CLeaderDlg)
ON_BN_CLICKED(kAddButton, &CEditLeaderDlg::OnAddPoints)
ON_BN_CLICKED(kDeleteButton, &CEditLeaderDlg::OnDeletePoints)
END_MESSAGE_MAP()

void CEditLeaderDlg::DoDataExchange(CDataExchange* exchange) {
  CLeaderDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  DDX_Control(exchange, kAddButton, addPoints_);
  DDX_Control(exchange, kDeleteButton, deletePoints_);
}

BOOL CEditLeaderDlg::OnInitDialog() {
  CLeaderDlg::OnInitDialog();
  // The buttons are bound to their members by the exchange inside CLeaderDlg::OnInitDialog, so
  // they can be tinted only after it.
  TintButtons({&pickHeight_, &addPoints_, &deletePoints_});
  return FALSE;
}

void CEditLeaderDlg::EndWith(int result) {
  // The controls are read while the window still exists. Text typed before a click on add or
  // delete is thereby kept, as it is with OK.
  UpdateData(TRUE);
  EndDialog(result);
}

void CEditLeaderDlg::SaveToEntity(TDbSymbMultiLeader* note) {
  CLeaderDlg::SaveToEntity(note);
  // Runs after the shared part, so the layer chosen for this note replaces the one that part may
  // have set for new notes.
  if (IsSpecialtyVer() && g_bTextDefaultLayer && !settings_.editLayer.IsEmpty())
    note->setLayer(InitLayer(settings_.editLayer, 1));
}

void CEditLeaderDlg::LoadFromEntity(TDbSymbMultiLeader* note) {
  CLeaderDlg::LoadFromEntity(note);
  if (g_bTextDefaultLayer) settings_.editLayer = VekExport::GetSymbolName(note->layerId());
}
