// TRepText: finds and replaces in the package's own texts and symbols, on the command line.
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/find/searched_text.h"
#include "annotate/text/tools/find/show_found.h"
#include "platform/host/drawing/refused_changes.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// Work asks for one of these at a hit. Replace changes it and asks again at the next, All changes
// it and stops asking for the remaining entities too, Next leaves it, and End gives up the command
// without a summary.
enum class Answer { Replace, All, Next, End };

// Shows the hit while the user decides.
Answer AskAbout(const TTextRange& hit) {
  TADSGePoint3d low, high;
  if (hit.GetExtend(low, high)) {
    VekExport::BringIntoView(low, high);
    OutlineGlyphs(hit);
  }
  wchar_t keyword[8] = L"";
  acedInitGet(0, L"R A N");
  const int result = acedGetKword(L"\n替换[R]/全部替换[A]/下一个[N]/<结束>:", keyword);
  acedRedraw(nullptr, 1);
  // Enter and Esc both end up here, as nothing but a keyword returns RTNORM.
  if (result != RTNORM) return Answer::End;
  return *keyword == L'R' ? Answer::Replace : *keyword == L'A' ? Answer::All : Answer::Next;
}

// One object serves all picked entities, so the counts and the answer All carry over from one to
// the next.
class Replacing {
 public:
  Replacing(const CString& find, const CString& by) : find_(find), by_(by) {}
  int Found() const { return found_; }
  int Replaced() const { return replaced_; }

  // False: the user ended the command.
  bool Work(AcDbObjectId id) {
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
    TEntityBase* const texts = TEntityBase::Cast(entity.Get());
    if (!texts) return true;
    TTextPosition start;
    TTextRange range;
    // The loop relies on start moving on: after Next it is all that keeps the same hit from coming
    // back.
    for (TTextPosition hit; !!(hit = texts->FindSubText(find_, start, &range));) {
      found_++;
      const Answer answer = all_ ? Answer::All : AskAbout(range);
      if (answer == Answer::End) return false;
      if (answer == Answer::Next) continue;
      all_ = answer == Answer::All;
      // Open for reading until a hit is to be changed. If writing is refused, the hit stays
      // counted as found and the work goes on with the next entity.
      if (entity->upgradeOpen() != Acad::eOk) {
        TakeRefusedChanges();
        acutPrintf(L"\n无法修改文字对象!");
        return true;
      }
      replaced_ += ReplaceInEntity(*entity, hit, by_, start);
      entity->downgradeOpen();
      // No position left means nothing more to search here; going on would begin at the front
      // again.
      if (!start) return true;
    }
    return true;
  }

 private:
  CString find_, by_;
  int found_ = 0, replaced_ = 0;
  bool all_ = false;
};

}  // namespace

void TRepText() {
  wchar_t find[256] = L"", by[256] = L"";
  if (acedGetString(0, L"\n输入待查找文字:", find) != RTNORM || !*find) return;
  // Unlike the text to find, this may be empty, which removes the hits.
  if (acedGetString(0, L"\n待替换文字:", by) != RTNORM) return;
  TPickEntSet entities;
  if (SelectEntities(L"\n选择文字:", entities, TRBList(RTDXF0, L"VEK_*")) != RTNORM) return;

  // The dialog's options count here too, but for whole words and numbers that count on.
  struct Options {
    unsigned before = g_FindParser.GetFindOption();
    // Puts the shared options back on each way out, also when the user ends early.
    ~Options() { g_FindParser.SetFindOption(before); }
  } const options;
  g_FindParser.SetFindOption(options.before & ~(XFindParser::kWholeWord | XFindParser::kIncrement));
  Replacing replacing(find, by);
  for (const auto& id : entities)
    if (!replacing.Work(id)) return;
  const CString summary = Formatted(L"\n找到%d个; 替换%d个", replacing.Found(), replacing.Replaced());
  acutPrintf(summary);
}
