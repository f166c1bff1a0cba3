// Settings of drawn review notes, and dialog 1288, which edits them.
#include "annotate/review/drawn_note_settings.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/settings_file.h"
#include "annotate/frame/text_combos.h"
#include "annotate/review/commands.h"
#include "annotate/review/entry_lists.h"
#include "platform/kernel/services/styles.h"

namespace {

// Keeps the look of drawn review notes in g_drawnNote and exchanges it with the settings file and
// a dialog. The controls write straight into g_drawnNote, long before OK, so the dialog keeps a
// copy that OnCancel puts back; the file is written in OnOK. Annotators are stored apart from the
// other values, as a list whose last entry is the present one. ReadAnnotatorSettings loads the
// settings without the dialog.
enum Control : int {
  kRectangles = 1339,
  kShortest = 1461,
  kLongest = 1462,
  kWidth = 1463,
  kShowAnnotator = 1464,
  kShowTime = 1465,
  kStyle = 1466,
  kHeight = 1467,
  kAnnotator = 1468,
};

}  // namespace

static constexpr wchar_t kSection[] = L"Annotesetting";
static constexpr int kMostAnnotators = 5;

// Runs for g_drawnNote during static initialization, so GetTextStyleName has to work that early.
DrawnNoteSettings::DrawnNoteSettings() : textStyle(GetTextStyleName(kTextWritten)) {}
DrawnNoteSettings g_drawnNote;

static CString Stored(const wchar_t* key) {
  return SettingsSection(kSection).Text(key);
}

// One list serves both directions, so reading and writing cannot drift apart. showAnnotator and
// showTime are not in it and last only while the program runs.
static void Exchange(SettingsWay way) {
  const SettingsExchange stored(kSection, way);
  stored.Switch(L"LineStyle", g_drawnNote.circles);
  stored.Value(L"MaxArc", g_drawnNote.longestArc);
  stored.Value(L"MinArc", g_drawnNote.shortestArc);
  stored.Value(L"LineWidth", g_drawnNote.lineWidth);
  stored.Value(L"TextStyle", g_drawnNote.textStyle);
  stored.Value(L"TextHeight", g_drawnNote.textHeight);
}

void ReadAnnotatorSettings() {
  const auto annotators = SplitEntries(Stored(L"Annotator"));
  g_drawnNote.annotator = annotators.empty() ? CurrentUser() : annotators.back();
  // Exchange writes LineStyle with the rest, so an empty one means that no settings were saved and
  // the present values stay.
  if (!Stored(L"LineStyle").IsEmpty()) Exchange(SettingsWay::kRead);
}

IMPLEMENT_DYNAMIC(CAnnotsettingDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CAnnotsettingDlg, CModelessDialog)
ON_BN_CLICKED(kShowAnnotator, &CAnnotsettingDlg::OnShowAnnotator)
ON_CBN_KILLFOCUS(kAnnotator, &CAnnotsettingDlg::OnAnnotatorLeft)
ON_CBN_KILLFOCUS(kShortest, &CAnnotsettingDlg::OnFieldLeft)
ON_CBN_KILLFOCUS(kLongest, &CAnnotsettingDlg::OnFieldLeft)
ON_CBN_KILLFOCUS(kHeight, &CAnnotsettingDlg::OnFieldLeft)
END_MESSAGE_MAP()

// A field that holds no length shows the last one again.
void CAnnotsettingDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kRectangles, g_drawnNote.circles);
  ExchangeNumberText(exchange, kShortest, g_drawnNote.shortestArc, NumberKind::kPositive);
  ExchangeNumberText(exchange, kLongest, g_drawnNote.longestArc, NumberKind::kPositive);
  DDX_CBString(exchange, kWidth, g_drawnNote.lineWidth);
  ExchangeChosenName(exchange, kStyle, g_drawnNote.textStyle);
  ExchangeNumberText(exchange, kHeight, g_drawnNote.textHeight, NumberKind::kPositive);
  DDX_CBString(exchange, kAnnotator, g_drawnNote.annotator);
  DDX_Check(exchange, kShowAnnotator, g_drawnNote.showAnnotator);
  DDX_Check(exchange, kShowTime, g_drawnNote.showTime);
}

BOOL CAnnotsettingDlg::OnInitDialog() {
  for (const int id : {kShortest, kLongest})
    FillEntries(Combo(id), {L"5", L"10", L"15", L"20", L"25", L"30", L"35", L"40"});
  FillEntries(Combo(kWidth), {L"0.20", L"0.25", L"0.30", L"0.35", L"0.40", L"0.50"});
  FillTextHeights(GetDlgItem(kHeight));
  Exchange(SettingsWay::kRead);

  const CString stored = Stored(L"Annotator");
  auto annotators = stored.Find(L'|') >= 0 ? SplitEntries(stored) : std::vector<CString>();
  if (annotators.empty()) annotators = {CurrentUser()};
  FillEntries(Combo(kAnnotator), annotators);
  g_drawnNote.annotator = annotators.back();

  FillTextStyles(Combo(kStyle));
  SelectTextStyle(Combo(kStyle), g_drawnNote.textStyle, kTextWritten);
  SetComboDropWidth(this, Combo(kStyle));
  // Taken after the stored values were read, so Cancel goes back to those and not to what
  // g_drawnNote held before the dialog opened.
  before_ = g_drawnNote;
  // Moves the settings into the controls, so the lists must be filled by now: FillEntries clears a
  // combo box.
  CModelessDialog::OnInitDialog();
  EnableItems({kAnnotator}, g_drawnNote.showAnnotator);
  return TRUE;
}

void CAnnotsettingDlg::OnShowAnnotator() {
  UpdateData(TRUE);
  EnableItems({kAnnotator}, g_drawnNote.showAnnotator);
}

// A new name joins the list before its last one; the oldest goes when there are too many.
void CAnnotsettingDlg::OnAnnotatorLeft() {
  UpdateData(TRUE);
  CComboBox& names = Combo(kAnnotator);
  if (g_drawnNote.annotator.IsEmpty() || names.FindStringExact(-1, g_drawnNote.annotator) >= 0) return;
  // The last place stays with the annotator stored before, until OnOK. From a, b, c, d, e the new
  // name f gives a, b, c, d, f, e, and then a goes.
  names.InsertString(names.GetCount() ? names.GetCount() - 1 : -1, g_drawnNote.annotator);
  if (names.GetCount() > kMostAnnotators) names.DeleteString(0);
  UpdateData(FALSE);
}

void CAnnotsettingDlg::OnOK() {
  // Also fetches all fields from the controls, as the OnOK of the base class is not called here.
  OnAnnotatorLeft();
  auto annotators = ItemsOf(Combo(kAnnotator));
  // Taken out before it is added at the end, so a name is listed once, in the spelling typed last:
  // Li, Wang and a typed li give Wang, li.
  std::erase_if(annotators,
                [](const CString& name) { return name.CompareNoCase(g_drawnNote.annotator) == 0; });
  annotators.push_back(g_drawnNote.annotator);
  SettingsSection(kSection).Write(L"Annotator", JoinEntries(annotators));
  Exchange(SettingsWay::kWrite);
  EndDialog(IDOK);
}

void CAnnotsettingDlg::OnCancel() {
  g_drawnNote = before_;
  CModelessDialog::OnCancel();
}

void TAnnotSetting() {
  const ModuleResources resources;
  CAnnotsettingDlg().DoModal();
}
