// Dialog 6382: the note of a check cloud; and TSetCheckModi, which makes notes such clouds.
#include "annotate/review/check_cloud_dialog.h"

#include <algorithm>

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/text_combos.h"
#include "annotate/review/commands.h"
#include "annotate/review/drawn_note_dialog.h"
#include "annotate/review/drawn_note_settings.h"
#include "annotate/review/note_fields.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/styles.h"

namespace {

// Shows how the note of a check cloud stands, and writes the fields to the settings and to a note.
// OnInitDialog lays its sources over one another: the stored section, then the general defaults,
// then the note, if LoadFromEntity gave one. Only a pointer to that note is kept, so it has to
// live until the dialog has opened. OnOK brings the fields into the members, from which
// SaveToEntity fills a note. The command at the end works without the dialog and marks picked
// clouds as check clouds.
enum Control : int {
  kStyle = 6383,
  kText = 6384,
  kAlign = 6385,
  kPickHeight = 6386,
  kHeight = 6387,
  kLineSpace = 6388,
  kShowText = 6389,
  kPickPageWidth = 6390,
  kPageWidth = 6391,
};

}  // namespace

static constexpr wchar_t kSection[] = L"EditCheckModi", kDefaults[] = L"Annotesetting";
static constexpr int kAlignments = 3;  // both sides are not offered

IMPLEMENT_DYNAMIC(CEditCheckModiDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CEditCheckModiDlg, CModelessDialog)
ON_BN_CLICKED(kPickPageWidth, &CEditCheckModiDlg::OnPickPageWidth)
ON_BN_CLICKED(kPickHeight, &CEditCheckModiDlg::OnPickHeight)
ON_EN_KILLFOCUS(kPageWidth, &CEditCheckModiDlg::OnPageWidthLeft)
END_MESSAGE_MAP()

CEditCheckModiDlg::CEditCheckModiDlg(CWnd* parent)
    : CModelessDialog(6382, parent), style_(g_drawnNote.textStyle) {}

void CEditCheckModiDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Control(exchange, kPickPageWidth, pickPageWidth_);
  DDX_Control(exchange, kPickHeight, pickHeight_);
  ExchangeChosenName(exchange, kStyle, style_);
  DDX_CBIndex(exchange, kAlign, alignIndex_);
  ExchangeNumberText(exchange, kHeight, height_, NumberKind::kPositive);
  ExchangeNumberText(exchange, kLineSpace, lineSpace_, NumberKind::kPositive);
  DDX_Check(exchange, kShowText, showText_);
  // Only shown here. On the way back TypedNumber takes the page width from its field, in
  // OnPageWidthLeft and OnOK.
  if (!exchange->m_bSaveAndValidate) SetDlgItemText(kPageWidth, pageWidth_);
}

// One list of keys serves reading and writing, so the two cannot drift apart.
void CEditCheckModiDlg::Exchange(SettingsWay way) {
  const SettingsExchange stored(SettingsSection(kSection, ReviewDialogFile()), way);
  stored.Value(L"RowDis", lineSpace_);
  stored.Value(L"PageSpace", pageWidth_);
  stored.Value(L"TextStyle", style_);
  stored.Value(L"TextHeight", height_);
  ExchangeAlignment(stored, L"TextAlign", alignIndex_);
}

BOOL CEditCheckModiDlg::OnInitDialog() {
  FillTextHeights(GetDlgItem(kHeight));
  for (int i = 0; i < kAlignments; i++) Combo(kAlign).InsertString(-1, noteAlignments[i].name);
  Exchange(SettingsWay::kRead);
  const SettingsSection defaults(kDefaults);
  defaults.Read(L"TextStyle", style_);
  defaults.Read(L"TextHeight", height_);
  if (note_) Show(*note_);
  FillTextStyles(Combo(kStyle));
  SelectTextStyle(Combo(kStyle), style_, kTextWritten);
  SetComboDropWidth(this, Combo(kStyle));
  // The base class attaches the buttons and moves the members into the fields. The lists therefore
  // have to be filled before it, and the buttons tinted after it.
  CModelessDialog::OnInitDialog();
  TintButtons({&pickPageWidth_, &pickHeight_});
  return TRUE;
}

void CEditCheckModiDlg::Show(const TDbSymbModi& note) {
  // The line distance is shown as a multiple of the text height: 1.4 at a height of 3.5 gives 0.4.
  // SaveToEntity multiplies it again.
  const double height = note.GetTextHeight(), lineSpace = note.GetLineSpace(kPaper) / height;
  if (const CString style = VekExport::GetSymbolName(note.GetTextStyleId()); !style.IsEmpty()) style_ = style;
  height_ = exactHeight_.Show(height, 1);
  // A note aligned to both sides has no entry in the list, so the index from the settings stays.
  if (const int align = IndexOfAlignment(note.GetAlignment(), alignIndex_); align < kAlignments)
    alignIndex_ = align;
  pageWidth_ = exactPageWidth_.Show(note.GetPageWidth(kPaper), 1);
  lineSpace_ = exactLineSpace_.Show(lineSpace, 2);
  showText_ = note.GetIsShowEdition();
  SetDlgItemText(kText, note.GetEditionText());
}

void CEditCheckModiDlg::OnPickPageWidth() {
  PickPaperLength(*this, L"\n定义岱衡多行文字行宽", pageWidth_);
}
void CEditCheckModiDlg::OnPickHeight() {
  PickPaperLength(*this, L"\n字高", height_);
}
void CEditCheckModiDlg::OnPageWidthLeft() {
  TypedNumber(*this, kPageWidth, pageWidth_, NumberKind::kPositive).Left(1);
}

void CEditCheckModiDlg::OnOK() {
  // A width that is not accepted keeps the dialog open, before anything is stored.
  if (!TypedNumber(*this, kPageWidth, pageWidth_, NumberKind::kPositive).Left(1))
    return;  // Enter does not leave the field
  UpdateData(TRUE);
  if (!ReviewDialogFile().IsEmpty()) Exchange(SettingsWay::kWrite);
  EndDialog(IDOK);
}

void CEditCheckModiDlg::SaveToEntity(TDbSymbModi* note) const {
  const double height = exactHeight_.Read(height_);
  note->SetTextStyleId(InitTextStyle(style_));
  note->SetTextHeight(height);
  note->SetPageWidth(exactPageWidth_.Read(pageWidth_), kPaper);
  note->SetLineSpace(height * exactLineSpace_.Read(lineSpace_), kPaper);
  // The index counts in noteAlignments, whose first entries filled the list in the same order.
  note->SetAlignment(noteAlignments[alignIndex_].code);
  note->SetIsShowEdition(showText_);
}

void TSetCheckModi() {
  TPickEntSet clouds;
  if (SelectEntities(L"选择要设置成规范检查云线类型的云线：", clouds, TRBList()) != RTNORM) return;
  for (const TEntitySet cloud : clouds) {
    const ObjectGuard<TDbSymbModi> note(cloud.Id(), AcDb::kForWrite);
    // Picked entities that are no such notes, or that cannot be opened for writing, are passed
    // over.
    if (!note) continue;
    note->SetModiKind(1);
    note->SetCheckBelongModule(L"风系统检查");
  }
}
