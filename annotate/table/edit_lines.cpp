// TRowEdit and TColEdit: properties, adding, deleting, copying and exchanging of rows, and the same of
// columns.
#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/table/commands.h"
#include "annotate/table/pages.h"
#include "annotate/table/sheet_jig.h"
#include "platform/host/editor/commands.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// Runs the row command and the column command from one template, LineEditor, whose parameter
// supplies the prompts, the limit text and the calls on the table. Run looks up the words for the
// current action letter, and Do carries out one step: a single pick, a range between two points,
// lines added at the end, or a pair of lines. Each step returns the letter to go on with, which is
// the same one or that of a keyword, or 0 to end. The table is opened anew for each piece of work,
// by the ID from the jig or the selection.
constexpr wchar_t kActions[] = L"SMATECX";
constexpr int kMostLines = 255;  // by inserting

// The second prompt is null for actions that need one pick only.
struct ActionWords {
  const wchar_t *first, *second;  // prompts
};

// Everything that LineEditor needs to know about rows; Columns has to offer the same names with
// the same meaning.
struct Rows {
  using Properties = CRowProp;
  static constexpr TSheetEdJig::Mode one = TSheetEdJig::kRow, several = TSheetEdJig::kRows;
  // Inserting rows also asks whether the new ones take over the picked row.
  static constexpr bool asksForCopy = true;
  // In the order of the letters in kActions, because Run uses a letter's position there as the
  // index here.
  static constexpr ActionWords words[] = {
      {L"\n请点取一表行以编辑属性或 [多行属性(M)/增加行(A)/末尾加行(T)/删除行(E)/复制行(C)/交换行(X)]<退出>:",
       nullptr},
      {L"\n请点取确定多行的第一点以编辑属性或 "
       L"[单行属性(S)/增加行(A)/末尾加行(T)/删除行(E)/复制行(C)/交换行(X)]<退出>:",
       L"\n请点取确定多行的第二点以编辑属性<退出>:"},
      {L"\n请点取一表行以插入新行或 "
       L"[单行属性(S)/多行属性(M)/末尾加行(T)/删除行(E)/复制行(C)/交换行(X)]<退出>:",
       nullptr},
      {L"\n请点取表格以末尾加行或 [单行属性(S)/多行属性(M)/增加行(A)/删除行(E)/复制行(C)/交换行(X)]<退出>:",
       nullptr},
      {L"\n请点取取确定多行的第一点以删除表行或 "
       L"[单行属性(S)/多行属性(M)/增加行(A)/末尾加行(T)/复制行(C)/交换行(X)]<退出>:",
       L"\n请点取确定多行的第二点以删除表行<退出>:"},
      {L"\n请点取参考表行以复制表行或 "
       L"[单行属性(S)/多行属性(M)/增加行(A)/末尾加行(T)/删除行(E)/交换行(X)]<退出>:",
       L"\n请点取待复制表行:"},
      {L"\n请点取用以交换的第一行或 "
       L"[单行属性(S)/多行属性(M)/增加行(A)/末尾加行(T)/删除行(E)/复制行(C)]<退出>:",
       L"\n请点取用于交换的第二行:"}};
  static constexpr const wchar_t *countPrompt = L"\n输入要添加的空行数目<1>:",
                                 *limit = L"\n表格最多允许255行!";

  static int Count(const TDbSheet& table) { return table.GetRowNum(); }
  static int AtCursor(const TSheetEdJig& jig, const TDbSheet& table) { return jig.GetRowAtCursor(table); }
  static void Range(const TSheetEdJig& jig, const TDbSheet& table, int& first, int& last) {
    jig.GetRowRange(table, first, last);
  }
  static void Add(TDbSheet& table, int at) { table.AddRowAt(at); }
  static void Remove(TDbSheet& table, int first, int last) { table.RemoveRows(first, last); }
  static void Copy(TDbSheet& table, int from, int to) { table.CopyRow(from, to); }
  static void Swap(TDbSheet& table, int a, int b) { table.SwapRow(a, b); }
};

// The column side of the same set of names; a member that LineEditor starts to use must be added
// to both.
struct Columns {
  using Properties = CColumnProp;
  static constexpr TSheetEdJig::Mode one = TSheetEdJig::kColumn, several = TSheetEdJig::kColumns;
  static constexpr bool asksForCopy = false;
  // The same order as in Rows: S, M, A, T, E, C, X.
  static constexpr ActionWords words[] = {
      {L"\n请点取一表列以编辑属性或 [多列属性(M)/插入列(A)/加末列(T)/删除列(E)/复制列(C)/交换列(X)]<退出>:",
       nullptr},
      {L"\n请点取确定多列的第一点以编辑属性或 "
       L"[单列属性(S)/插入列(A)/加末列(T)/删除列(E)/复制列(C)/交换列(X)]<退出>:",
       L"\n请点取确定多列的第二点以编辑属性<退出>:"},
      {L"\n请点取一表列以插入新列或 [单列属性(S)/多列属性(M)/加末列(T)/删除列(E)/复制列(C)/交换列(X)]<退出>:",
       nullptr},
      {L"\n请点取表格以加末列或 [单列属性(S)/多列属性(M)/插入列(A)/删除列(E)复制列(C)//交换列(X)]<退出>:",
       nullptr},
      {L"\n请点取确定多列的第一点以删除表列或 "
       L"[单列属性(S)/多列属性(M)/插入列(A)/加末列(T)/复制列(C)/交换列(X)]<退出>:",
       L"\n请点取确定多列的第二点以删除表列<退出>:"},
      {L"\n请点取参考表列以复制表列或 "
       L"[单列属性(S)/多列属性(M)/插入列(A)/加末列(T)/删除列(E)/交换列(X)]<退出>:",
       L"\n请点取待复制表列:"},
      {L"\n请点取用于交换的第一列或 [单列属性(S)/多列属性(M)/插入列(A)/加末列(T)/删除列(E)/复制列(C)]<退出>:",
       L"\n请点取用于交换的第二列:"}};
  static constexpr const wchar_t *countPrompt = L"\n输入要添加的空列的数目<1>:",
                                 *limit = L"\n表格最多允许255列!";

  static int Count(const TDbSheet& table) { return table.GetColumnNum(); }
  static int AtCursor(const TSheetEdJig& jig, const TDbSheet& table) { return jig.GetColumnAtCursor(table); }
  static void Range(const TSheetEdJig& jig, const TDbSheet& table, int& first, int& last) {
    jig.GetColumnRange(table, first, last);
  }
  static void Add(TDbSheet& table, int at) { table.AddColumnAt(at); }
  static void Remove(TDbSheet& table, int first, int last) { table.RemoveColumns(first, last); }
  static void Copy(TDbSheet& table, int from, int to) { table.CopySheetColumn(from, to); }
  static void Swap(TDbSheet& table, int a, int b) { table.SwapColumn(a, b); }
};

int copiesInsertedRows = 1;  // the last answer

// Lines: Rows or Columns. An action goes on until the user chooses another one or ends it.
template <class Lines>
class LineEditor {
 public:
  void Run() {
    const ScopedVariable snaps(L"OSMODE", 0);
    for (wchar_t action = L'S'; action;) {
      // E stands at index 4, which is the entry for deleting. The search has to succeed, so a step
      // must return a letter of kActions or 0.
      const int index = static_cast<int>(std::wcschr(kActions, action) - kActions);
      words_ = Lines::words[index];
      keywords_.Empty();
      // Offers all actions but the current one: for S this gives "M A T E C X".
      for (const wchar_t* other = kActions; *other; other++)
        if (*other != action) keywords_ += CString(keywords_.IsEmpty() ? L"" : L" ") + *other;
      action = Do(action);
    }
  }

 private:
  // The next action; 0: the command ends.
  wchar_t Do(wchar_t action) {
    if (action == L'M' || action == L'E') return DoSeveral(action);
    if (action == L'T') return DoAppend();
    int keyword = 0;
    const int answer = jig_.Pick(Lines::one, words_.first, keywords_, &keyword);
    // Letters sit at even positions with blanks between: in "M A T E C X" keyword 3 is at position
    // 6, the E.
    if (answer == RTKWORD) return keywords_[2 * keyword];
    if (answer != RTNORM) return 0;
    const int line = PickedLine();
    // No line under the cursor: the same action asks again.
    if (line < 0) return action;
    if (action == L'S') EditProperties(line, line);
    if (action == L'A') Insert(line);
    // Copying and exchanging have only their first line so far; DoSecond asks for the other.
    if (action == L'C' || action == L'X') return DoSecond(action, line);
    return action;
  }

  int PickedLine() const {
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForRead);
    return table ? Lines::AtCursor(jig_, *table) : -1;
  }

  wchar_t DoSeveral(wchar_t action) {
    const int answer = jig_.PickFirstPoint(words_.first, keywords_);
    if (answer == RTKWORD) return TypedAction();
    if (answer != RTNORM) return 0;
    if (jig_.GetTable().isNull()) {
      acutPrintf(L"\n请正确点取!");
      return action;
    }
    if (jig_.Pick(Lines::several, words_.second) != RTNORM) return 0;
    // An empty range, in case the table cannot be opened; EditProperties stops at it.
    int first = 0, last = -1;
    // The guard ends with this statement, so the table is closed again before the functions below
    // open it for their own use.
    if (const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForRead); table)
      Lines::Range(jig_, *table, first, last);
    if (action == L'M')
      EditProperties(first, last);
    else
      Delete(first, last);
    return action;
  }

  static wchar_t TypedAction() {
    wchar_t typed[512] = L"";
    // Fetches the keyword that the preceding prompt matched; raising it to upper case makes it
    // comparable with kActions.
    acedGetInput(typed);
    return static_cast<wchar_t>(std::towupper(typed[0]));
  }

  wchar_t DoAppend() {
    TEntitySet entity;
    wchar_t letter = 0;
    const int answer = SelectEntity(words_.first, entity, TRBList(0, L"VEK_SHEET"), keywords_, letter);
    if (answer == RTKWORD) return letter;
    // A click that hit nothing asks again, any other failure ends the command.
    if (answer != RTNORM) return answer == RTERROR && PickMissed() ? L'T' : 0;
    if (IsLockedForEdits(entity)) return L'T';
    int count = 1;
    if (AskCount(count))
      if (const ObjectGuard<TDbSheet> table(entity, AcDb::kForWrite); table)
        for (int i = 0; i < count; i++) Lines::Add(*table, Lines::Count(*table));
    return L'T';
  }

  wchar_t DoSecond(wchar_t action, int first) {
    // Kept before the second pick, which may move the jig to another table.
    const AcDbObjectId id = jig_.GetTable();
    const int answer = jig_.Pick(Lines::one, words_.second);
    // Cancelling ends the command, while any other answer without a pick goes back to the first
    // line.
    if (answer != RTNORM) return answer == RTCAN ? 0 : action;
    const int second = PickedLine();
    // Both lines must lie in the same table and differ, or the pair is dropped and the action
    // starts over.
    if (jig_.GetTable() != id || second < 0 || second == first) return action;
    const ObjectGuard<TDbSheet> table(id, AcDb::kForWrite);
    if (!table) return action;
    (action == L'C' ? Lines::Copy : Lines::Swap)(*table, first, second);
    table->CalculateRowHeight(0, table->GetRowNum() - 1);
    return action;
  }

  static bool AskCount(int& count) {  // Enter keeps it
    acedInitGet(kAboveZero, nullptr);
    acutPrintf(L"%s", Lines::countPrompt);
    // Enter gives RTNONE and leaves count alone, so the caller's 1 is the default that the prompt
    // shows.
    const int answer = acedGetInt(L"", &count);
    return answer == RTNORM || answer == RTNONE;
  }

  void EditProperties(int first, int last) {
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForRead);
    if (!table || first > last) return;
    const ModuleResources resources;
    typename Lines::Properties sheet(MainFrame());
    sheet.LoadFromSheet(*table, first, last);
    // The table is open only for reading during the dialog; if writing is denied afterwards,
    // nothing is applied.
    if (sheet.DoModal() != IDOK || table->upgradeOpen() != Acad::eOk) return;
    sheet.ApplyTo(*table, first, last);
  }

  void Insert(int line) {
    int count = 1, copies = 0;
    if (!AskCount(count)) return;
    if (Lines::asksForCopy) {
      copies = VekExport::YesNoQuestion(L"\n是否同时复制当前行", copiesInsertedRows);
      // Tested before the answer is stored, so that a cancelled question does not become the next
      // default.
      if (copies == RTCAN) return;
      copiesInsertedRows = copies;
    }
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForWrite);
    if (!table) return;
    // With 250 lines, 5 more fit and 6 are refused as a whole. Subtracting avoids the overflow
    // that adding a huge count could cause.
    if (count > kMostLines - Lines::Count(*table)) {
      acutPrintf(L"%s", Lines::limit);
      return;
    }
    for (int i = 0; i < count; i++) {
      Lines::Add(*table, line);
      // The new line took the picked one's index and pushed it to line + 1, which is therefore the
      // source. On later passes line + 1 holds the copy made just before, with the same content.
      if (copies) Lines::Copy(*table, line + 1, line);
    }
  }

  void Delete(int first, int last) {
    const ObjectGuard<TDbSheet> table(jig_.GetTable(), AcDb::kForWrite);
    if (!table) return;
    // Deleting every line would leave a table with none, so the table itself is erased.
    if (last - first + 1 == Lines::Count(*table)) {
      table->erase();
      return;
    }
    Lines::Remove(*table, first, last);
    // Recalculated over all remaining rows, for deleted columns too.
    table->CalculateRowHeight(0, table->GetRowNum() - 1);
  }

  TSheetEdJig jig_;
  ActionWords words_{};
  CString keywords_;  // one letter each, with blanks between
};

}  // namespace

void TRowEdit() {
  LineEditor<Rows>().Run();
}
void TColEdit() {
  LineEditor<Columns>().Run();
}
