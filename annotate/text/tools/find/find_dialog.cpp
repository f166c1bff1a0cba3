// Dialog 5028, and TRepFind, which opens it.
#include "annotate/text/tools/find/find_dialog.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "annotate/frame/text_combos.h"
#include "annotate/frame/textdlg/text_pick.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/find/show_found.h"
#include "annotate/text/tools/find/wildcard_help.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/windows/window/window_place.h"

// Finds texts in the drawing one by one or all at once and changes them by replacement, prefix and
// suffix, or increment. A button press reads the controls, sets the parser's options, starts
// search_ unless one already runs for this text and drawing, and takes the next hit into current_,
// which replacing then works on. Changes that affect what is found go through Restart, which drops
// the hit and the counts. The settings are in g_findSettings and outlive the dialog, and the
// virtual hit methods let a derived dialog walk the hits in its own way.
IMPLEMENT_DYNAMIC(CFindAndReplaceDlg, WGroupDlg)

FindSettings g_findSettings;

namespace {

enum Control : int {
  kFind = 1000,
  kReplace = 1001,
  kRange = 1002,
  kMatchCase = 1099,
  kWholeWords = 1100,
  kWildcards = 1101,
  kOtherDrawings = 1102,
  kBlocks = 1103,
  kMatchWidth = 1104,
  kIgnoreHidden = 1105,
  kStatus = 1146,
  kUseReplace = 1166,
  kUsePrefix = 1167,
  kPrefix = 1168,
  kUseSuffix = 1169,
  kSuffix = 1170,
  kUseIncrement = 1171,
  kIncrement = 1172,
  kZoom = 1173,
  kKinds = 1174,
  kUseFind = 1175,
  kSettings = 1176,
  kAllKinds = 1177,
  kNoKinds = 1178,
  kHelp = 1179,
  kModes = 1188,
  kCountMode = 1190,
  kPickRange = 5075,
  kFindNext = 5076,
  kReplaceOne = 5077,
  kReplaceAll = 5078,
  kPickFind = 5081,
  kPickReplace = 5082,
  kGroups = 6286,
  kResultFrame = 52069,
  kListResults = 52072,
  kResults = 52074,
  kSelectOne = 52075,
  kSelectAll = 52076,
};

}  // namespace

// resultsPlaces_ has a place for each of these in this order, so its size has to follow a change
// here.
static constexpr int kInResults[] = {kResults, kSelectOne, kSelectAll};

// The fields that keep what was typed, and their files.
static constexpr std::pair<int, const wchar_t*> kHistories[] = {{kFind, L"findtext.his"},
                                                                {kReplace, L"replacetext.his"},
                                                                {kPrefix, L"prefixtext.his"},
                                                                {kSuffix, L"suffixtext.his"},
                                                                {kIncrement, L"incrementtext.his"}};
static constexpr int kShownTexts = 20, kKeptTexts = 19;

// Boxes that alter only what is written go to OnEnabling and keep the hit. The increment box goes
// to OnUsesFind, since counting also alters whole words and wildcards, and with them the hits.
BEGIN_MESSAGE_MAP(CFindAndReplaceDlg, WGroupDlg)
ON_WM_CLOSE()
ON_CONTROL_RANGE(BN_CLICKED, kModes, kCountMode, &CFindAndReplaceDlg::OnModeButton)
ON_BN_CLICKED(kUseFind, &CFindAndReplaceDlg::OnUsesFind)
ON_BN_CLICKED(kUseReplace, &CFindAndReplaceDlg::OnEnabling)
ON_BN_CLICKED(kUsePrefix, &CFindAndReplaceDlg::OnEnabling)
ON_BN_CLICKED(kUseSuffix, &CFindAndReplaceDlg::OnEnabling)
ON_BN_CLICKED(kUseIncrement, &CFindAndReplaceDlg::OnUsesFind)
ON_BN_CLICKED(kWholeWords, &CFindAndReplaceDlg::OnWholeWords)
ON_BN_CLICKED(kWildcards, &CFindAndReplaceDlg::OnWildcards)
ON_BN_CLICKED(kMatchCase, &CFindAndReplaceDlg::ResetSearch)
ON_BN_CLICKED(kMatchWidth, &CFindAndReplaceDlg::ResetSearch)
ON_BN_CLICKED(kOtherDrawings, &CFindAndReplaceDlg::ResetSearch)
ON_BN_CLICKED(kBlocks, &CFindAndReplaceDlg::ResetSearch)
ON_BN_CLICKED(kGroups, &CFindAndReplaceDlg::ResetSearch)
ON_BN_CLICKED(kIgnoreHidden, &CFindAndReplaceDlg::ResetSearch)
ON_CBN_SELCHANGE(kRange, &CFindAndReplaceDlg::ResetSearch)
ON_CBN_SELCHANGE(kFind, &CFindAndReplaceDlg::ResetSearch)
ON_CBN_EDITCHANGE(kFind, &CFindAndReplaceDlg::OnFindTyped)
ON_CONTROL_RANGE(CBN_KILLFOCUS, kFind, kReplace, &CFindAndReplaceDlg::OnFieldLeft)
ON_CONTROL_RANGE(CBN_KILLFOCUS, kPrefix, kIncrement, &CFindAndReplaceDlg::OnFieldLeft)
ON_NOTIFY(LVN_ITEMCHANGED, kKinds, &CFindAndReplaceDlg::OnTicked)
ON_CONTROL_RANGE(BN_CLICKED, kAllKinds, kNoKinds, &CFindAndReplaceDlg::OnTickAll)
ON_BN_CLICKED(kHelp, &CFindAndReplaceDlg::OnHelp)
ON_CONTROL_RANGE(BN_CLICKED, kPickFind, kPickReplace, &CFindAndReplaceDlg::OnPickText)
ON_BN_CLICKED(kPickRange, &CFindAndReplaceDlg::OnPickRange)
ON_BN_CLICKED(kFindNext, &CFindAndReplaceDlg::OnFind)
ON_BN_CLICKED(kReplaceOne, &CFindAndReplaceDlg::OnReplace)
ON_BN_CLICKED(kReplaceAll, &CFindAndReplaceDlg::OnReplaceAll)
END_MESSAGE_MAP()

namespace {

// What a press of a button changes is one step of undo.
class WritingInDrawing {
 public:
  // The document is kept, so that the destructor unlocks the one that was locked, whichever is
  // current by then.
  WritingInDrawing() : document_(acDocManager->curDocument()) { acDocManager->lockDocument(document_); }
  ~WritingInDrawing() { acDocManager->unlockDocument(document_); }
  WritingInDrawing(const WritingInDrawing&) = delete;

 private:
  AcApDocument* document_;
};

// Members of all groups of the drawing.
TPickEntSet GroupedEntities() {
  TPickEntSet grouped;
  AcDbDictionary* groups = nullptr;
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  // Without the dictionary the set stays empty, and CollectEntities takes nothing away.
  if (drawing->getGroupDictionary(groups, AcDb::kForRead) != Acad::eOk) return grouped;
  for (const auto& [name, id] : groups->Entries())
    if (const auto* const group = AcDbGroup::cast(LiveObject(id)))
      for (const auto member : group->allEntityIds()) grouped.Add(member);
  // An object opened for reading stays open until it is closed, and would block a later opening
  // for writing.
  groups->close();
  return grouped;
}

}  // namespace

void CFindAndReplaceDlg::DoDataExchange(CDataExchange* exchange) {
  WGroupDlg::DoDataExchange(exchange);
  DDX_Control(exchange, kKinds, kinds_);
  DDX_Control(exchange, kSettings, settings_);
  FindSettings& settings = g_findSettings;
  // The index of the radio button is used as the mode, so the buttons have to follow the order of
  // the mode values.
  DDX_Radio(exchange, kModes, settings.mode);
  for (const auto& [id, value] : {std::pair(kUseFind, &settings.usesFind),
                                  {kUseReplace, &settings.usesReplace},
                                  {kUsePrefix, &settings.usesPrefix},
                                  {kUseSuffix, &settings.usesSuffix},
                                  {kUseIncrement, &settings.usesIncrement},
                                  {kZoom, &settings.zooms},
                                  {kMatchCase, &settings.matchesCase},
                                  {kWholeWords, &settings.wholeWords},
                                  {kWildcards, &settings.wildcards},
                                  {kMatchWidth, &settings.matchesWidth},
                                  {kOtherDrawings, &settings.references},
                                  {kBlocks, &settings.blocks},
                                  {kGroups, &settings.groups},
                                  {kIgnoreHidden, &settings.ignoresHidden}})
    DDX_Check(exchange, id, *value);
  DDX_Text(exchange, kFind, find_);
  DDX_Text(exchange, kReplace, texts_.replace);
  DDX_Text(exchange, kPrefix, texts_.prefix);
  DDX_Text(exchange, kSuffix, texts_.suffix);
  DDX_Text(exchange, kIncrement, texts_.increment);
  // The index is read as a Range, so the strings added in OnInitDialog must keep the order of that
  // enum.
  DDX_CBIndex(exchange, kRange, range_);
}

BOOL CFindAndReplaceDlg::OnInitDialog() {
  // The boxes are filled before the base class runs, since its data exchange carries the first
  // stored text and the range into them.
  for (const auto& [id, file] : kHistories) {
    const auto& texts = histories_.emplace(id, TextHistory(file, 0)).first->second.Load();
    for (size_t i = 0; i < texts.size() && i < kShownTexts; i++) Combo(id).AddString(texts[i]);
    if (!texts.empty())
      (id == kFind      ? find_
       : id == kReplace ? texts_.replace
       : id == kPrefix  ? texts_.prefix
       : id == kSuffix  ? texts_.suffix
                        : texts_.increment) = texts[0];
  }
  Combo(kRange).AddStrings({L"整个图形", L"当前空间", L"当前选择"});
  WGroupDlg::OnInitDialog();

  // kinds_ is attached to its control by the exchange in the base class, so it cannot be used
  // above that call.
  kinds_.SetExtendedStyle(LVS_EX_CHECKBOXES | LVS_EX_FULLROWSELECT);
  kindFile_.SetPath(VekGeLib::g_strSysPath + L"TFindRepFilter.xml");
  kindFile_.SetList(&kinds_);
  kindFile_.Load();
  AddTip(kPickRange, L"选取对象");
  AddTip(kPickFind, L"屏幕取词");
  AddTip(kPickReplace, L"屏幕取词");
  AddTip(kZoom, L"勾选此项后，对于当前查找到的文字内容，程序自动放大到屏幕中心位置显示。");
  // The modal dialog shows or hides its list itself, once its size is restored.
  if (!IsModal()) {
    ShowItems({kListResults}, false);
    ShowResults(false);
  }
  picked_ = DocGetPickFirst();
  // A trial with what was selected beforehand. CollectEntities reads the ticks of the kinds, so
  // this has to come after kindFile_ has loaded them.
  range_ = kPicked;
  if (CollectEntities().Length() == 0) range_ = kDrawing;  // nothing with texts was selected
  ShowMode();
  // This also writes range_ into its box, which must happen before ResetSearch reads the controls
  // back.
  EnableControls();
  isReady_ = true;
  ResetSearch();
  // TRUE leaves the focus to Windows; FALSE tells it that the focus is set already.
  if (!Combo(kFind).IsWindowEnabled()) return TRUE;
  Combo(kFind).SetFocus();  // what is sought can be typed at once
  return FALSE;
}

void CFindAndReplaceDlg::Show() {
  // A dialog that is already visible keeps its settings folded or open as they are.
  const bool isNew = !IsWindowVisible();
  ShowWindow(SW_SHOW);
  if (isNew && !g_findSettings.isOpen) settings_.Fold(true);  // only what shows folds
}

// What stands below moves up into their place, and down again.
void CFindAndReplaceDlg::ShowResults(bool show) {
  ModifyStyle(show ? 0 : WS_THICKFRAME, show ? WS_THICKFRAME : 0);  // only the list can grow
  CWnd& frame = *GetDlgItem(kResultFrame);
  CRect place = PlaceInParent(frame);
  // The height of the frame is the state: zero means hidden. A second call to hide must end here,
  // or it would store a height of zero.
  if (show == (place.Height() > 0)) return;
  if (!show) {
    resultsHeight_ = place.Height();
    for (size_t i = 0; i < std::size(kInResults); i++)
      resultsPlaces_[i] = PlaceInParent(*GetDlgItem(kInResults[i])).top - place.top;
  }
  // A frame 200 high shrinks by 200 to nothing, and later grows by the same 200.
  const int growth = show ? resultsHeight_ : -resultsHeight_;
  place.bottom += growth;
  frame.MoveWindow(place);
  SendMessage(WM_GROUPSIZED, kResultFrame, growth);
  // While they are hidden, other groups that fold move them.
  for (size_t i = 0; i < std::size(kInResults); i++) {
    const int id = kInResults[i];
    // With the frame's top at 300, a stored offset of 10 and a control now at 280, the control
    // moves down by 30.
    if (show) MoveDlgItemBy(id, 0, place.top + resultsPlaces_[i] - PlaceInParent(*GetDlgItem(id)).top);
    ShowItems({id}, show);
  }
}

void CFindAndReplaceDlg::OnCancel() {
  // Closing is also the time of saving, so the settings are read from the controls first.
  UpdateData(TRUE);
  g_findSettings.isOpen = !settings_.IsFolded();
  CRect window;
  GetWindowRect(window);
  for (const auto& [name, value] : {std::pair(L"X", window.left), {L"Y", window.top}}) {
    const CString text = Formatted(L"%d", static_cast<int>(value));
    SetDialogData(name, text);  // also where it moved by itself
  }
  for (const auto& [id, file] : kHistories) {
    std::vector<CString> texts;
    // The text in the box is remembered before the list is read, so it is saved even if the focus
    // never left the box.
    RememberText(Combo(id), kShownTexts);
    for (int i = 0; i < Combo(id).GetCount() && i < kKeptTexts; i++)
      Combo(id).GetLBText(i, texts.emplace_back());
    histories_.at(id).Save(texts);
  }
  kindFile_.Save();
  // The base class ends a modal loop. A modeless window has to be destroyed instead, and TRepFind
  // then sees that it is gone.
  if (IsModal())
    WGroupDlg::OnCancel();
  else
    DestroyWindow();
}

void CFindAndReplaceDlg::OnFieldLeft(UINT field) {
  const int id = static_cast<int>(field);
  // The range of ids from 1168 to 1172 in the message map also covers these two check boxes, which
  // hold no text to remember.
  if (id != kUseSuffix && id != kUseIncrement) RememberText(Combo(id), kShownTexts);
}

void CFindAndReplaceDlg::ShowMode() {
  const int mode = g_findSettings.mode;
  ShowItems({kUseReplace, kReplace, kPickReplace}, mode == FindSettings::kReplace);
  ShowItems({kUsePrefix, kPrefix, kUseSuffix, kSuffix}, mode == FindSettings::kAround);
  ShowItems({kUseIncrement, kIncrement}, mode == FindSettings::kCount);
}

// The members are written to the controls at the end, so handlers must read the controls before
// they call this, or typed text would be lost. While counting forces whole words on and wildcards
// off, the former values hold the user's own choice and bring it back afterwards.
void CFindAndReplaceDlg::EnableControls() {
  FindSettings& settings = g_findSettings;
  EnableItems({kFind, kPickFind, kUseIncrement, kMatchCase, kWholeWords, kWildcards, kHelp, kOtherDrawings,
               kBlocks, kIgnoreHidden, kMatchWidth},
              settings.usesFind);
  EnableItems({kReplace, kPickReplace}, settings.usesReplace);
  EnableItems({kPrefix}, settings.usesPrefix);
  EnableItems({kSuffix}, settings.usesSuffix);
  EnableItems({kIncrement}, settings.usesFind && settings.usesIncrement);
  // Numbers count on as whole words.
  if (settings.CountsOn()) EnableItems({kWholeWords, kWildcards, kHelp}, false);
  settings.wholeWords = settings.CountsOn() ? 1 : settings.formerWholeWords;
  settings.wildcards = settings.CountsOn() ? 0 : settings.formerWildcards;
  SetDlgItemText(kUseFind, settings.CountsOn() ? L"起始编号：" : L"查找内容：");
  UpdateData(FALSE);
  EnableReplacing();
}

void CFindAndReplaceDlg::EnableReplacing() {
  const FindSettings& settings = g_findSettings;
  // Replacing all needs only something to write in the present mode; replacing one also needs a
  // hit in current_.
  const bool isOn = settings.mode == FindSettings::kReplace  ? settings.usesReplace
                    : settings.mode == FindSettings::kAround ? settings.usesPrefix || settings.usesSuffix
                                                             : settings.usesIncrement && settings.usesFind;
  EnableItems({kReplaceAll}, isOn);
  EnableItems({kReplaceOne}, isOn && current_);
}

void CFindAndReplaceDlg::OnModeButton(UINT) {
  UpdateData(TRUE);
  ShowMode();
  EnableControls();
  ResetSearch();
}
void CFindAndReplaceDlg::OnUsesFind() {
  UpdateData(TRUE);
  EnableControls();
  ResetSearch();
}
// There is no reset here: what is written changes, what is found does not, so the current hit can
// still be replaced.
void CFindAndReplaceDlg::OnEnabling() {
  UpdateData(TRUE);
  EnableControls();
}
void CFindAndReplaceDlg::OnWholeWords() {
  UpdateData(TRUE);
  g_findSettings.formerWholeWords = g_findSettings.wholeWords;
  // The two exclude each other. With wildcards on, ticking whole words leaves formerWholeWords at
  // 1 and formerWildcards at 0, and EnableControls carries both into the settings and the boxes.
  if (g_findSettings.wholeWords) g_findSettings.formerWildcards = 0;
  EnableControls();
  ResetSearch();
}
void CFindAndReplaceDlg::OnWildcards() {
  UpdateData(TRUE);
  g_findSettings.formerWildcards = g_findSettings.wildcards;
  if (g_findSettings.wildcards) g_findSettings.formerWholeWords = 0;
  EnableControls();
  ResetSearch();
}

void CFindAndReplaceDlg::OnTicked(NMHDR*, LRESULT*) {
  // With true the list dialog empties its rows but does not search again at each tick.
  Restart(true);
}
void CFindAndReplaceDlg::OnTickAll(UINT button) {
  // Each SetCheck can send a change notice. Restart ignores them while isReady_ is false, and a
  // single reset follows.
  isReady_ = false;
  for (int i = 0; i < kinds_.GetItemCount(); i++) kinds_.SetCheck(i, button == kAllKinds);
  isReady_ = true;
  ResetSearch();
}
void CFindAndReplaceDlg::OnHelp() {
  const ModuleResources resources;
  CSymDefDlg().DoModal();
}

bool CFindAndReplaceDlg::IsFreeToPick() const {
  // A modeless dialog can be used during another command, and picking begins an editor command of
  // its own, so it has to wait. A modal one passes at once.
  if (IsModal() || !IsCommandActive()) return true;
  acutPrintf(L"\n请先结束正在进行的命令！");
  return false;
}

// The text takes the place of what is selected in the field.
void CFindAndReplaceDlg::OnPickText(UINT button) {
  if (!IsFreeToPick()) return;
  CComboBox& combo = Combo(button == kPickFind ? kFind : kReplace);
  // The low word is the start and the high word the end: with 2 and 4 in "abcdef", a picked "X"
  // gives "abXef".
  const DWORD selection = combo.GetEditSel();
  BeginEditorCommand();
  const auto text = PickDrawingText(L"VEK_*,TEXT", true);
  CompleteEditorCommand();
  if (!text || text->IsEmpty()) return;
  const CString old = combo.GetWindowTextW();
  combo.SetWindowText(old.Left(LOWORD(selection)) + *text + old.Mid(HIWORD(selection)));
  RememberText(combo, kShownTexts);
  UpdateData(TRUE);
  // A new replacement text leaves the hits valid, so only the search text resets them.
  if (button == kPickFind) ResetSearch();
}

void CFindAndReplaceDlg::OnPickRange() {
  if (!IsFreeToPick()) return;
  // Typed text is read now, because UpdateData(FALSE) below would overwrite it with the old
  // members.
  UpdateData(TRUE);
  BeginEditorCommand();
  TPickEntSet picked;
  const int result = picked.Get(L":$-I", L"请选择需要查找和替换的字符串的范围:", L"移除物体");
  CompleteEditorCommand();
  // A cancelled selection leaves the former range and picked_ as they were.
  if (result != RTNORM) return;
  picked_ = picked;
  range_ = kPicked;
  UpdateData(FALSE);
  ResetSearch();
}

// The parser is global, so callers set its options before they search. They are built from zero,
// so that an option no longer ticked goes out again.
void CFindAndReplaceDlg::ApplyOptions() const {
  const FindSettings& settings = g_findSettings;
  unsigned options = 0;
  if (settings.CountsOn()) options |= XFindParser::kIncrement;
  if (settings.matchesCase) options |= XFindParser::kMatchCase;
  if (settings.wholeWords) options |= XFindParser::kWholeWord;
  if (settings.wildcards) options |= XFindParser::kWildcards;
  if (settings.matchesWidth) options |= XFindParser::kMatchWidth;
  g_FindParser.SetFindOption(options);
}

// Besides returning the filter this sets attributes_, which is current only after the call.
CString CFindAndReplaceDlg::KindFilter() {
  CString filter;
  if (g_findSettings.references || g_findSettings.blocks) filter = WithReferences(filter) + L",";
  attributes_ = 0;
  for (int i = 0; i < kinds_.GetItemCount(); i++) {
    if (!kinds_.GetCheck(i)) continue;
    // The row is recognised by its label in the list, so a changed label would switch the
    // attributes off.
    attributes_ |= kinds_.GetItemText(i, 0) == L"块属性值";
    filter += kinds_.GetItemText(i, 1);
  }
  return filter;
}

TPickEntSet CFindAndReplaceDlg::CollectEntities() {
  TRBList kinds(RTDXF0, KindFilter());
  TPickEntSet entities = picked_;
  if (range_ == kPicked) {
    entities.BaseFilter(kinds);
  } else {
    wchar_t layout[256] = L"";
    // Group 410 is the name of the layout. If CTAB cannot be read, the condition is left out and
    // the whole drawing is taken.
    if (range_ == kLayout && GetSysVarString(L"CTAB", layout) == RTNORM) kinds.Append(410, layout);
    entities.Get(L"X", nullptr, nullptr, kinds);
  }
  // Subtracting comes after both branches, so picked entities lose their group members as well.
  if (!g_findSettings.groups) entities -= GroupedEntities();
  return entities;
}

void CFindAndReplaceDlg::Restart(bool whileChanging) {
  // Notices also arrive while the dialog fills its controls. Reading the controls then would
  // overwrite members that are not shown yet.
  if (!isReady_) return;
  UpdateData(TRUE);
  current_.reset();
  found_ = replaced_ = 0;
  // Without a document ContinueSearch starts afresh.
  searched_ = nullptr;
  SetDlgItemText(kFindNext, L"查找");
  EnableReplacing();
  // The hook comes last, since the list dialog may start a new search in it, which sets searched_
  // again.
  OnRestarted(whileChanging);
}

void CFindAndReplaceDlg::StartSearch() {
  // Document and text are noted for IsSearchFor, which tells whether this search still fits.
  searched_ = acDocManager->curDocument();
  lastFind_ = g_findSettings.usesFind ? find_ : CString();
  TextScope scope;
  // KindFilter has to run before attributes_ is read below.
  scope.kinds = KindFilter();
  if (kinds_.GetItemCount() == 0) scope.kinds.Empty();  // the file of kinds is damaged: all that blocks hold
  scope.attributes = attributes_ != 0;
  scope.blocks = g_findSettings.blocks != 0;
  scope.references = g_findSettings.references != 0;
  scope.ignoresHidden = g_findSettings.ignoresHidden != 0;
  search_.Start(CollectEntities(), lastFind_, scope);
}

// An empty text is refused only while a text is sought; with that box off the result is true and
// the text empty. The controls are read here, so callers can rely on the members afterwards.
bool CFindAndReplaceDlg::GetFindText(CString& text, const wchar_t* complaint) {
  UpdateData(TRUE);
  text = g_findSettings.usesFind ? find_ : CString();
  if (!g_findSettings.usesFind || !text.IsEmpty()) return true;
  Tell(*this, complaint, MB_ICONEXCLAMATION);
  GetDlgItem(kFind)->SetFocus();
  return false;
}

// Other changes in the dialog reset the search through their handlers. A switch of the drawing has
// no handler here, so it is noticed by this comparison.
bool CFindAndReplaceDlg::IsSearchFor(const CString& text) const {
  return text == lastFind_ && searched_ == acDocManager->curDocument();
}

// Texts are collected no sooner than a button needs them, since the user draws on beside the dialog.
void CFindAndReplaceDlg::ContinueSearch(const CString& text) {
  if (!IsSearchFor(text)) ResetSearch();
  // The reset may already have started a search through OnRestarted, so searched_ is tested again
  // instead of starting twice.
  if (!searched_) StartSearch();
}

bool CFindAndReplaceDlg::FindNext() {
  CString text;
  if (!GetFindText(text, L"查找内容不能为空!")) return false;
  ContinueSearch(text);
  SetDlgItemText(kFindNext, L"查找下一个");
  acedRedraw(nullptr, 1);
  // An empty current_ means that no hit came. The result is still true then, so callers have to
  // look at current_ as well.
  current_ = NextHit();
  if (current_) {
    // The list dialog's NextHit sets found_ to the number of hits before this one, so adding one
    // is right for both dialogs.
    found_++;
    ShowFoundText(*current_, g_findSettings.zooms != 0, *this);
  }
  EnableReplacing();
  acedUpdateDisplay();
  return true;
}

// An undo or an edit beside the dialog may have taken the hit away. Then it does not count.
void CFindAndReplaceDlg::GoToHit() {
  if (!current_ || search_.StillHolds(*current_)) return;
  current_.reset();
  found_--;
}

bool CFindAndReplaceDlg::ReplaceHit(const CString& by) {
  // GoToHit may empty current_, so it is tested after the call.
  GoToHit();
  return current_ && search_.Replace(*current_, by);
}

void CFindAndReplaceDlg::ShowSummary(int found, int replaced) {
  const CString summary =
      Formatted(L"      搜索完毕!       \n\n      共找到%d个\n\n      共替换%d个", found, replaced);
  MessageBoxW(summary, L"查找替换");
}

void CFindAndReplaceDlg::EndSearch() {
  // ResetSearch sets both counts to zero, so they are copied first.
  const int found = found_, replaced = replaced_;
  ResetSearch();
  ShowSummary(found, replaced);
}

void CFindAndReplaceDlg::AfterFind() {
  if (!current_) EndSearch();
}

void CFindAndReplaceDlg::OnFind() {
  ApplyOptions();
  if (FindNext()) AfterFind();
}

bool CFindAndReplaceDlg::CanReplace() {
  // The number is read from texts_, so GetFindText must have run before to bring it up to date.
  // The other modes need no number.
  if (g_findSettings.mode != FindSettings::kCount || ReadNumber(texts_.increment, NumberKind::kPlainSigned))
    return true;
  Tell(*this, L"请输入数字增量!");
  return false;
}

void CFindAndReplaceDlg::OnReplace() {
  CString text;
  if (!GetFindText(text, L"查找内容不能为空！") || !CanReplace()) return;
  SetDlgItemText(kStatus, L"");
  if (!current_ || !IsSearchFor(text)) return EnableReplacing();  // it needs a fresh find
  ApplyOptions();
  // No replacement means that this text is left as it is, and the search goes on to the next one.
  if (const auto by = ReplacementFor(current_->text, g_findSettings, texts_)) {
    // The lock ends with this block, before the next hit is shown.
    const WritingInDrawing writing;
    replaced_ += ReplaceHit(*by);
  }
  if (FindNext() && !current_) EndSearch();
}

void CFindAndReplaceDlg::OnReplaceAll() {
  CString text;
  if (!GetFindText(text, L"查找内容不能为空!") || !CanReplace()) return;
  ApplyOptions();
  ContinueSearch(text);
  {
    // The lock ends with this block, before EndSearch opens its message box.
    const WritingInDrawing writing;
    GoToHit();
    const auto counts = search_.ReplaceAll(
        current_, [&](const FoundText& found) { return ReplacementFor(found.text, g_findSettings, texts_); });
    // With found_ at 3 and five hits counted from the shown one on, the sum is 3 + 5 - 1 = 7.
    found_ += counts.found - (current_ ? 1 : 0);  // the shown one was counted before
    replaced_ += counts.replaced;
  }
  acedRedraw(nullptr, 1);
  acedUpdateDisplay();
  EndSearch();
}

// One dialog; after it was closed a new one.
void TRepFind() {
  static std::unique_ptr<CFindAndReplaceDlg> dialog;
  const ModuleResources resources;
  // Closing destroys the window but not the object, which stays until it is replaced here.
  if (!dialog || !IsWindow(dialog.get())) {
    dialog = std::make_unique<CFindAndReplaceDlg>(MainFrame());
    dialog->Create(CFindAndReplaceDlg::kTemplate, MainFrame());
  }
  dialog->Show();
}
