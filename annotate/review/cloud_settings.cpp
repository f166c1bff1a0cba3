// Settings of cloud notes, and dialog 6345, which edits them.
#include "annotate/review/cloud_settings.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/textdlg/text_field.h"
#include "annotate/review/commands.h"
#include "annotate/review/date_stamp.h"
#include "annotate/review/entry_lists.h"
#include "platform/windows/base/crt.h"

namespace {

// Keeps the settings of cloud notes in step between the settings files, a CloudNoteSettings object
// and the dialog. The constructor fills the object, and Exchange goes through the same keys for
// reading and for writing, so the two directions share one list. The dialog works on its own copy:
// DoDataExchange moves the switches and choices, TakeArc the arc lengths, and OnOK gathers the two
// name lists before it writes everything. Nothing reaches the files before OnOK.
enum Control : int {
  kPlainClouds = 6356,
  kDate = 5360,
  kDateFormat = 6351,
  kTime = 6346,
  kTimePrecision = 6352,
  kSpecialty = 6347,
  kSpecialties = 6353,
  kAnnotator = 6349,
  kAnnotators = 6355,
  kOneLine = 6350,
};

}  // namespace

// The position in these tables is what dateFormat and timePrecision hold, and the order of the
// dialog's lists. Exchange relies on each date pattern ending in "dd". The time patterns begin
// with a blank, so that they can be joined directly to a date.
static constexpr struct {
  const wchar_t *name, *pattern;
} dateFormats[] = {{L"年-月-日", L"yyyy-MM-dd"}, {L"年.月.日", L"yyyy.MM.dd"}, {L"年月日", L"yyyyMMdd"}},
  timeFormats[] = {{L"标注到秒", L" HH:mm:ss"}, {L"标注到分", L" HH:mm"}};

static SettingsSection StoredNote() {
  return SettingsSection(L"Annotesetting", FindSysFile(L"AnnotateSettingTitle.ini"));
}
static SettingsSection StoredCloud() {
  return SettingsSection(L"AnnotationSet");
}

CloudNoteSettings::CloudNoteSettings() {
  Exchange(SettingsWay::kRead);
  const SettingsSection note = StoredNote();
  // The titles are read here only; Exchange leaves them out, so saving the dialog does not write
  // them.
  editionTitle = note.Text(L"sEditionTitle");
  nameTitle = note.Text(L"NameTitle");
  timeTitle = note.Text(L"TimeTitle");
  specialtyTitle = note.Text(L"sSpecialtyTitle");
}

void CloudNoteSettings::Exchange(SettingsWay way) {
  const SettingsExchange note(StoredNote(), way), cloud(StoredCloud(), way);
  note.Switch(L"bDate", showDate);
  note.Switch(L"bTime", showTime);
  note.Switch(L"bSpecialty", showSpecialty);
  note.Switch(L"bAnnotator", showAnnotator);
  note.Switch(L"bRow", oneLine);
  // Composed before the exchange, so that a write stores the current choice: dateFormat 1 with
  // timePrecision 1 gives "yyyy.MM.dd HH:mm".
  CString format = CString(dateFormats[dateFormat].pattern) + timeFormats[timePrecision].pattern;
  note.Value(L"TimeFormat", format);
  // The date part ends with the first "dd": in "yyyy.MM.dd HH:mm" that is found at 8, and the
  // first 10 characters match entry 1. Without "dd" a single character is left, which matches no
  // pattern, and dateFormat keeps its value.
  const CString date = format.Left(format.Find(L"dd") + 2);
  for (int i = 0; i < static_cast<int>(std::size(dateFormats)); i++)
    if (date == dateFormats[i].pattern) dateFormat = i;
  // Any ending other than "HH:mm" counts as seconds: "yyyy-MM-dd HH:mm:ss" ends in "mm:ss" and
  // gives 0.
  timePrecision = format.Right(5) == L"HH:mm";

  const auto list = [](const SettingsExchange& stored, const wchar_t* key, std::vector<CString>& entries) {
    CString text = JoinEntries(entries).TrimLeft(L"|");
    stored.Value(key, text);
    entries = SplitEntries(text);
  };
  list(note, L"sSpecialty", specialties);
  list(cloud, L"Annotator", annotators);
  cloud.Value(L"AnnotType", handDrawn);
  // Works on a copy, so that an empty stored text leaves the length as it was.
  const auto length = [&](const wchar_t* key, CString& value) {
    CString text = value;
    cloud.Value(key, text);
    if (!text.IsEmpty()) value = text;
  };
  length(L"MaxArc", longestArc);
  length(L"MinArc", shortestArc);
}

// A tenth of the longest arc: "15" gives 1.5. Plain clouds have 0, and so does a text that does
// not begin with a number.
double CloudNoteSettings::EndWidth() const {
  return handDrawn == 1 ? _wtof(longestArc) / 10 : 0;
}

CString CloudNoteSettings::DateStamp() const {
  // The date is part of every stamp. The time is left out only when showDate is on and showTime is
  // off; with showDate off it goes in whatever showTime holds.
  const bool withTime = !showDate || showTime;
  return BuildDateStamp(CString(dateFormats[dateFormat].pattern) +
                        (withTime ? timeFormats[timePrecision].pattern : L""));
}

CString CloudNoteSettings::Annotator() const {
  return annotators.empty() ? CurrentUser() : annotators.front();
}

CString CloudNoteSettings::SpecialtyLayer() const {
  // Asked from the file at each call, since no member holds this switch. The name of the current
  // specialty is itself the key under which its layer is stored.
  const bool ownLayers = StoredNote().Number(L"bSpecialtyLay") != 0;
  return ownLayers && !specialties.empty() ? StoredNote().Text(Specialty()) : CString();
}

IMPLEMENT_DYNAMIC(CAnnotationSetDlg, CModelessDialog)

BEGIN_MESSAGE_MAP(CAnnotationSetDlg, CModelessDialog)
ON_BN_CLICKED(kDate, &CAnnotationSetDlg::OnDate)
ON_CBN_KILLFOCUS(kAnnotators, &CAnnotationSetDlg::OnAnnotatorLeft)
ON_CBN_KILLFOCUS(kSpecialties, &CAnnotationSetDlg::OnSpecialtyLeft)
ON_CBN_KILLFOCUS(kLongest, &CAnnotationSetDlg::OnLongestLeft)
ON_CBN_KILLFOCUS(kShortest, &CAnnotationSetDlg::OnShortestLeft)
END_MESSAGE_MAP()

void CAnnotationSetDlg::DoDataExchange(CDataExchange* exchange) {
  CModelessDialog::DoDataExchange(exchange);
  // The value is the position within the radio group that begins at this button: 0 for plain
  // clouds, 1 for hand-drawn ones, which is what EndWidth tests.
  DDX_Radio(exchange, kPlainClouds, settings_.handDrawn);
  DDX_Check(exchange, kDate, settings_.showDate);
  DDX_Check(exchange, kTime, settings_.showTime);
  DDX_Check(exchange, kSpecialty, settings_.showSpecialty);
  DDX_Check(exchange, kAnnotator, settings_.showAnnotator);
  DDX_Check(exchange, kOneLine, settings_.oneLine);
  DDX_CBIndex(exchange, kDateFormat, settings_.dateFormat);
  DDX_CBIndex(exchange, kTimePrecision, settings_.timePrecision);
}

BOOL CAnnotationSetDlg::OnInitDialog() {
  for (const int id : {kShortest, kLongest})
    FillEntries(Combo(id), {L"5", L"10", L"15", L"20", L"25", L"30", L"35", L"40"});
  for (const auto& format : dateFormats) Combo(kDateFormat).InsertString(-1, format.name);
  for (const auto& format : timeFormats) Combo(kTimePrecision).InsertString(-1, format.name);
  FillEntries(Combo(kSpecialties), settings_.specialties);
  FillEntries(Combo(kAnnotators), settings_.annotators);
  // The current specialty is the first entry. With an empty list this selects nothing.
  Combo(kSpecialties).SetCurSel(0);
  // Set as text and not by position, because the user's name that stands in for an empty list is
  // no item of it.
  SetDlgItemText(kAnnotators, settings_.Annotator());
  SetDlgItemText(kLongest, settings_.longestArc);
  SetDlgItemText(kShortest, settings_.shortestArc);
  // Comes after the lists are filled, since a position can only be selected among existing items.
  // OnDate then reads the controls back into settings_, so they must show the settings by that
  // time.
  CModelessDialog::OnInitDialog();
  OnDate();
  return TRUE;
}

// A press on Cancel takes the focus from a field, which must not complain then.
BOOL CAnnotationSetDlg::PreTranslateMessage(MSG* message) {
  // The press passes here before it is dispatched and moves the focus, so the flag is already set
  // when TakeArc runs. A later press elsewhere clears it again.
  if (message->message == WM_LBUTTONDOWN) cancelling_ = message->hwnd == GetDlgItem(IDCANCEL);
  return CModelessDialog::PreTranslateMessage(message);
}

// The time stands behind the date only.
void CAnnotationSetDlg::OnDate() {
  UpdateData(TRUE);
  EnableItems({kTime, kTimePrecision}, settings_.showDate);
}

void CAnnotationSetDlg::OnAnnotatorLeft() {
  // The name goes to the front because Annotator() takes the first entry as the current one.
  PutFirst(Combo(kAnnotators), Combo(kAnnotators).GetWindowTextW(), 10);
}
void CAnnotationSetDlg::OnSpecialtyLeft() {
  PutFirst(Combo(kSpecialties), Combo(kSpecialties).GetWindowTextW(), INT_MAX);
}

// Accepts a field into length, or refuses it and leaves length alone. Dropping leading zeros turns
// "007" into "7" and "0" into an empty text. While the dialog is being cancelled it reports
// success without looking at the field.
bool CAnnotationSetDlg::TakeArc(int id, CString& length) {
  if (cancelling_) return true;
  const CString text = CString(Combo(id).GetWindowTextW()).TrimLeft(L"0");
  const bool whole = ReadNumber(text, NumberKind::kCount).has_value();
  if (whole)
    length = text;
  else
    Tell(*this, L"请输入大于0的整数！", MB_ICONEXCLAMATION);
  // Shows the trimmed number after success and brings back the last accepted one after a refusal.
  Combo(id).SetWindowTextW(length);
  if (!whole) Combo(id).SetFocus();
  return whole;
}

void CAnnotationSetDlg::OnOK() {
  // Enter closes the dialog without leaving the field.
  if (!TakeArc(kShortest, settings_.shortestArc) || !TakeArc(kLongest, settings_.longestArc)) return;
  // The handler for leaving the field has not run for the one that still has the focus, so its
  // entry is moved to the front here, before the lists are collected.
  if (HasFocus(GetDlgItem(kAnnotators))) OnAnnotatorLeft();
  if (HasFocus(GetDlgItem(kSpecialties))) OnSpecialtyLeft();
  UpdateData(TRUE);
  // The lists are not part of DoDataExchange. Their order matters, as the first item becomes the
  // current one.
  settings_.specialties = ItemsOf(Combo(kSpecialties));
  settings_.annotators = ItemsOf(Combo(kAnnotators));
  settings_.Exchange(SettingsWay::kWrite);
  EndDialog(IDOK);
}

void TAnnotationSet() {
  const ModuleResources resources;
  CAnnotationSetDlg().DoModal();
}
