// Fields of dialogs 1006 and 1004.
#include "annotate/text/entry/text_style_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "platform/host/drawing/tables.h"
#include "platform/kernel/entities/table/sheet.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/painting/device_context.h"

namespace {

// Runs the manager of text styles and the small dialog that asks for a name. The style on show is
// held by name in style_, and its values in fields_. Load fills both, the font lists and the
// sample; the handlers first take the typed values with UpdateData and then call Apply, which
// writes them to the drawing and loads them afresh. A handler that turns to another style must
// settle the changes of the old one first, because Load overwrites them.
enum Control : int {
  kKind = 1014,
  kSample = 1015,
  kShowSample = 1016,
  kWidth = 1017,
  kColour = 1018,
  kHeight = 1019,
  kChineseFont = 1020,
  kWindowsFonts = 1021,
  kWesternWidth = 1022,
  kWesternHeight = 1023,
  kPreview = 1024,
  kWesternFont = 1025,
  kStyle = 1039,
  kNew = 1040,
  kRename = 1041,
  kDelete = 1042,
  kName = 1043
};

}  // namespace

static constexpr const wchar_t* badName = L"文字样式名称不合法！请重新输入。";

IMPLEMENT_DYNAMIC(CTextStyleDlg, LumCAcUiDialog)
BEGIN_MESSAGE_MAP(CTextStyleDlg, LumCAcUiDialog)
ON_CBN_SELCHANGE(kStyle, &CTextStyleDlg::OnStyle)
ON_BN_CLICKED(kNew, &CTextStyleDlg::OnNew)
ON_BN_CLICKED(kRename, &CTextStyleDlg::OnRename)
ON_BN_CLICKED(kDelete, &CTextStyleDlg::OnDelete)
ON_BN_CLICKED(kKind, &CTextStyleDlg::OnKind)
ON_BN_CLICKED(kWindowsFonts, &CTextStyleDlg::OnKind)
ON_BN_CLICKED(kShowSample, &CTextStyleDlg::OnPreview)
ON_CBN_SELCHANGE(kChineseFont, &CTextStyleDlg::OnPreview)
ON_CBN_SELCHANGE(kWesternFont, &CTextStyleDlg::OnPreview)
END_MESSAGE_MAP()

static bool IsStandard(const CString& style) {
  return style.CompareNoCase(L"STANDARD") == 0;
}

void CTextStyleDlg::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  StyleFields::Values& now = fields_.now;
  ExchangeNumberText(exchange, kHeight, now.height, NumberKind::kUnsigned);  // 0: each text has its own
  ExchangeNumberText(exchange, kWidth, now.width, NumberKind::kPositive);
  ExchangeNumberText(exchange, kWesternHeight, now.westernHeight, NumberKind::kPositive);
  ExchangeNumberText(exchange, kWesternWidth, now.westernWidth, NumberKind::kPositive);
  DDX_Text(exchange, kSample, sample_);
  ExchangeColour(exchange, kColour, colours_, now.colour);
  const bool isWindows = now.kind == StyleFields::kWindowsFont;
  // One list serves both kinds: typefaces for Windows fonts, big fonts for shape fonts.
  ExchangeChosenName(exchange, kChineseFont, isWindows ? now.fonts.face : now.fonts.bigFont);
  if (!isWindows) ExchangeChosenName(exchange, kWesternFont, now.fonts.shapeFont);
  // Kind and style are shown here but never read back. OnKind and OnStyle need the old value next
  // to the new one, and style_ must go on naming the record that the fields belong to.
  if (exchange->m_bSaveAndValidate) return;
  DDX_Radio(exchange, kKind, now.kind);
  DDX_CBString(exchange, kStyle, style_);
  EnableItems({kRename}, !IsStandard(style_));
  EnableItems({kDelete}, !IsStandard(style_) && !used_.contains(style_.Std()));
  EnableItems({kWesternWidth, kWesternHeight, kWesternFont, 1030, 1031, 1032, 1033}, !isWindows);
  colours_.EnableWindow(!isWindows);
}

BOOL CTextStyleDlg::OnInitDialog() {
  styles_.SubclassDlgItem(kStyle, this);
  chineseFonts_.SubclassDlgItem(kChineseFont, this);
  westernFonts_.SubclassDlgItem(kWesternFont, this);
  if (!preview_.SubclassDlgItem(kPreview, this) || !preview_.init(TRUE)) return FALSE;
  // The base class fills the fields in its OnInitDialog, so the lists are set up before that call.
  Combo(kHeight).AddStrings({L"2.5", L"3", L"3.5", L"5", L"7", L"10", L"14", L"20"});
  CClientDC dc(&chineseFonts_);
  installed_ = ScanFonts(&dc);
  FindUsedStyles();
  FillStyles();
  LumCAcUiDialog::OnInitDialog();
  wchar_t current[256] = L"";
  GetSysVarString(L"TEXTSTYLE", current);
  Load(current);
  return TRUE;
}

AcDbObjectId CTextStyleDlg::Style() const {
  return VekExport::GetTextStyleId(style_);
}

void CTextStyleDlg::FindUsedStyles() {
  AcDbObjectIdArray ids;
  std::vector<CString> names;
  for (const CString& name : TSymbolStringList(L"STYLE")) {
    // Ids and names grow together, so counts[i] below belongs to names[i].
    ids.append(VekExport::GetTextStyleId(name));
    names.push_back(name);
  }
  std::vector<unsigned> counts(names.size());
  if (VekGeLib::g_pCurrentDb->countHardReferences(ids, counts.data()) != Acad::eOk) return;
  for (size_t i = 0; i < names.size(); i++)
    if (counts[i]) used_.insert(names[i].Std());
}

void CTextStyleDlg::FillStyles() {
  styles_.ResetContent();
  FillTextStyles(styles_);
  SetComboDropWidth(this, styles_);
}

void CTextStyleDlg::FillFonts() {
  chineseFonts_.ResetContent();
  westernFonts_.ResetContent();
  if (fields_.now.kind == StyleFields::kWindowsFont) {
    for (const FontFace& face : installed_.faces) chineseFonts_.InsertString(-1, face.name);
  } else {
    for (const CString& font : installed_.bigFonts) chineseFonts_.InsertString(-1, font);
    for (const CString& font : installed_.shapeFonts) westernFonts_.InsertString(-1, font);
  }
  SetComboDropWidth(this, chineseFonts_);
}

void CTextStyleDlg::Load(const CString& style) {
  style_ = style;
  // The order matters: the kind just loaded decides which fonts are listed, and UpdateData can
  // only select names that are in the lists already.
  fields_.Load(Style());
  FillFonts();
  UpdateData(FALSE);
  ShowSample();
}

bool CTextStyleDlg::AreFontsGood() {
  const CString problem = fields_.FontProblem();
  if (!problem.IsEmpty()) AfxMessageBox(problem);
  return problem.IsEmpty();
}

// Rows of tables grow with their texts, and the numbers of dimensions step aside; in blocks, too.
static void MakeRoomForTexts(AcDbObjectId style) {
  TPickEntSet users;
  users.Get(L"X", {}, {}, TRBList(RTDXF0, L"VEK_SHEET,VEK_DIMENSION2"));
  // The selection finds tables and dimensions of the drawing itself; those inside blocks are added
  // here.
  users += ContentsOfBlocks();
  for (const auto id : users) {
    // The guard is empty for an entity of another class, so each id passes through both branches
    // and takes effect in one.
    if (const ObjectGuard<TDbSheet> table(id, AcDb::kForWrite); table)
      table->CalculateRowHeight(0, table->GetRowNum() - 1);
    const ObjectGuard<TDbDimension2> dimension(id, AcDb::kForWrite);
    const auto* const look =
        dimension ? AcDbDimStyleTableRecord::cast(LiveObject(dimension->GetStyleId())) : nullptr;
    // Only dimensions whose own style writes with this text style are adjusted, whereas the rows
    // of every table are measured again.
    if (look && look->dimtxsty() == style) AdjustTexts(*dimension);
  }
}

bool CTextStyleDlg::Apply() {
  if (!fields_.IsChanged()) return true;
  if (!AreFontsGood()) return false;
  {
    // The block closes the record before the tables and dimensions are measured with it.
    const ObjectGuard<AcDbTextStyleTableRecord> style(Style(), AcDb::kForWrite);
    if (!style) return false;
    fields_.WriteTo(*style);
  }
  MakeRoomForTexts(Style());
  // Makes the written values the loaded ones: IsChanged is false again, and a second Apply does
  // nothing.
  fields_.Load(Style());
  return true;
}

// While the fonts are not chosen yet, the old sample stays.
void CTextStyleDlg::ShowSample() {
  const ObjectGuard<AcDbTextStyleTableRecord> style(Style(), AcDb::kForRead);
  if (!style || !fields_.FontProblem().IsEmpty()) return;
  // The sample is drawn with the values on show, saved or not, so a copy of the style in a
  // database of its own takes them and the drawing stays as it is.
  auto scratch = std::make_unique<AcDbDatabase>(true, true);
  std::unique_ptr<AcDbTextStyleTableRecord> shown(AcDbTextStyleTableRecord::cast(style->clone()));
  fields_.WriteTo(*shown);
  // A new database already has a STANDARD style, which the copy of that style would collide with.
  shown->setName(L"FONTSETTMP");
  const AcDbObjectId id = AddRecord<AcDbTextStyleTable>(scratch.get(), shown.get());
  if (id.isNull()) return;
  // From here the table of the scratch database owns the record.
  shown.release();
  auto text = std::make_unique<TDbText>();
  text->SetPScale(1);
  text->SetHeight(6, kPaper);
  text->SetStyleId(id);
  text->SetText(sample_);
  text->SetAlignment(ZYGiExplodeDrawBase::kMC);
  FreeEntities sample;
  sample.push_back(std::move(text));
  // The text refers to a style in the scratch database, so both are handed over together.
  preview_.Show(std::move(sample), 1.15, std::move(scratch));
}

void CTextStyleDlg::OnPreview() {
  UpdateData(TRUE);
  ShowSample();
}

void CTextStyleDlg::OnKind() {
  // Keeps what was typed under the old kind before the fields change their meaning.
  UpdateData(TRUE);
  int kind = fields_.now.kind;
  // Reads the radio buttons into a local copy. Written straight into the fields, the new kind
  // would equal the old one and ChangeKind would never run.
  CDataExchange taking(this, TRUE);
  DDX_Radio(&taking, kKind, kind);
  if (kind == fields_.now.kind) return;
  fields_.ChangeKind(kind);
  FillFonts();
  UpdateData(FALSE);
  ShowSample();
}

void CTextStyleDlg::OnStyle() {
  SetFocus();
  UpdateData(TRUE);
  CString chosen;
  styles_.GetLBText(styles_.GetCurSel(), chosen);
  // Three ways lead on to the chosen style: nothing changed, the user declines to save, or saving
  // succeeds. If Apply refuses, the old style is loaded again and the list goes back to it.
  const bool isSaved =
      !fields_.IsChanged() || MessageBoxW(L"参数已修改，是否保存？", L"提示", MB_OKCANCEL) != IDOK || Apply();
  Load(isSaved ? chosen : style_);
}

void CTextStyleDlg::OnNew() {
  UpdateData(TRUE);
  // The new style is a copy of the record, so changes on show must be in it first.
  if (!Apply()) return;
  CTextStyleNew question(this);
  {
    const ModuleResources resources;
    if (question.DoModal() != IDOK) return;
  }
  std::unique_ptr<AcDbTextStyleTableRecord> made;
  {
    const ObjectGuard<AcDbTextStyleTableRecord> style(Style(), AcDb::kForRead);
    if (style) made.reset(AcDbTextStyleTableRecord::cast(style->clone()));
  }
  // A refused name or a failed entry leaves the copy with its unique_ptr, which deletes it.
  if (!made || made->setName(question.m_strName) != Acad::eOk ||
      AddRecord<AcDbTextStyleTable>(nullptr, made.get()).isNull()) {
    AfxMessageBox(badName);
    return;
  }
  made.release();
  FillStyles();
  Load(question.m_strName);
}

void CTextStyleDlg::OnRename() {
  UpdateData(TRUE);
  CTextStyleNew question(this);
  question.m_bNew = 0;
  question.m_strName = style_;
  {
    const ModuleResources resources;
    if (question.DoModal() != IDOK) return;
  }
  // Checked before the name changes, so that Apply cannot refuse the fonts of a style already
  // renamed.
  if (!AreFontsGood()) return;
  {
    const ObjectGuard<AcDbTextStyleTableRecord> style(Style(), AcDb::kForWrite);
    if (!style) return;
    if (style->setName(question.m_strName) != Acad::eOk) {
      AfxMessageBox(badName);
      return;
    }
  }
  // The set goes by name: a style in use must stay barred from deletion under its new one.
  if (used_.erase(style_.Std())) used_.insert(question.m_strName.Std());
  // Must come before Apply, which finds the record by this name.
  style_ = question.m_strName;
  Apply();
  FillStyles();
  Load(style_);
}

void CTextStyleDlg::OnDelete() {
  if (MessageBoxW(L"您是否真的删除此样式？", L"警告", MB_OKCANCEL) != IDOK) return;
  {
    const ObjectGuard<AcDbTextStyleTableRecord> style(Style(), AcDb::kForWrite);
    if (!style || style->erase() != Acad::eOk) return;
  }
  FillStyles();
  // Looks the name up again to get it in the drawing's own spelling.
  Load(VekExport::GetSymbolName(VekExport::GetTextStyleId(L"STANDARD")));
}

void CTextStyleDlg::OnOK() {
  UpdateData(TRUE);
  // Refused fonts keep the dialog open, and the current style is not switched.
  if (!Apply()) return;
  SetSysVarCString(L"TEXTSTYLE", style_);
  LumCAcUiDialog::OnOK();
}

IMPLEMENT_DYNAMIC(CTextStyleNew, LumCAcUiDialog)
BEGIN_MESSAGE_MAP(CTextStyleNew, LumCAcUiDialog)
ON_EN_CHANGE(kName, &CTextStyleNew::OnName)
END_MESSAGE_MAP()

void CTextStyleNew::DoDataExchange(CDataExchange* exchange) {
  LumCAcUiDialog::DoDataExchange(exchange);
  DDX_Text(exchange, kName, m_strName);
}

BOOL CTextStyleNew::OnInitDialog() {
  LumCAcUiDialog::OnInitDialog();
  SetWindowText(m_bNew ? L"新建文字样式" : L"重命名文字样式");
  // Filling the field for a renaming sends a change message that enables OK, so this has to follow
  // the base call. OK then waits until the user types.
  EnableItems({IDOK}, false);
  GetDlgItem(kName)->SetFocus();
  // FALSE keeps the focus set above; after TRUE the dialog would move it to its first control.
  return FALSE;
}
