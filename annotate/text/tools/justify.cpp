// TTextChangeAlign: another justification for many texts, each of which stays where it is.
#include "annotate/text/tools/justify.h"

#include "annotate/frame/selection.h"
#include "annotate/text/tools/commands.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/entities/text/text.h"

// Asks for one of nine justifications and gives it to the selected texts. Single lines are moved
// back after the change so that their glyphs stay put; paragraphs take only the column. The answer
// is kept for the next run as its default, and is stored only once a valid one has been given.
static int g_nTextJustify = ZYGiExplodeDrawBase::kBL;  // the last one chosen

void ReAlignKeepingPlace(TDbText& text, int alignment) {
  const TextBox before = text.GetLocalBox();
  // The lower left corner of the box serves as the mark. If a box from 0 to 100 runs from -100 to
  // 0 after the change, the location moves by 100 along the text, and the corner is back where it
  // was.
  const TADSGePoint3d corner = text.ToWorld(before.left, before.bottom);
  text.SetAlignment(alignment);
  const TextBox after = text.GetLocalBox();
  text.SetLocation(text.GetLocation() + (corner - text.ToWorld(after.left, after.bottom)));
}

// By the first two letters: the row, then the column. 0: none.
static int ParseJustifyKeyword(CString answer) {
  answer.MakeUpper();
  if (answer.GetLength() < 2) return 0;
  const int row = CString(L"TMB").Find(answer[0]), column = CString(L"LCR").Find(answer[1]);
  // Numbers the nine places row by row: TL is 1, MC is 3 + 1 + 1 = 5 and BR is 9. The names in the
  // prompt stand in this order.
  return row < 0 || column < 0 ? 0 : 3 * row + column + 1;
}

static bool AskForJustification(int& alignment) {
  static constexpr const wchar_t* names[] = {L"左上", L"中上", L"右上", L"左中", L"正中",
                                             L"右中", L"左下", L"中下", L"右下"};
  const CString prompt = CString(
                             L"\n请输入对正选项[左上(TL)/中上(TC)/右上(TR)/左中(ML)/正中(MC)/右中(MR)/"
                             L"左下(BL)/中下(BC)/右下(BR)]<") +
                         names[g_nTextJustify - 1] + L">：";
  for (;;) {
    wchar_t answer[256] = L"";
    if (acedGetString(0, prompt, answer) != RTNORM) return false;
    // Enter alone takes the last choice; an unknown answer gives 0, and the prompt comes again.
    alignment = *answer ? ParseJustifyKeyword(PlainSigns(answer)) : g_nTextJustify;
    if (alignment) return true;
    acutPrintf(L"\n无效的选项关键字。");
  }
}

void TTextChangeAlign() {
  TPickEntSet texts;
  if (SelectLoopWithCount(L"\n请选择岱衡文字<退出>：", L"\n请选择岱衡文字：",
                          TRBList(RTDXF0, L"VEK_TEXT,VEK_MTEXT"), texts, L"", nullptr, 0) != RTNORM)
    return;
  int alignment = 0;
  const bool chosen = AskForJustification(alignment);
  // Before the return, so that the highlight goes after a cancelled prompt too.
  texts.Unhighlight();
  if (!chosen) return;
  g_nTextJustify = alignment;
  for (const AcDbObjectId id : texts.AsIdArray()) {
    const ObjectGuard<TDbText> text(id, AcDb::kForWrite);
    if (!text) continue;
    if (text->isKindOf(TDbMText::desc()))
      text->SetAlignment(ZYGiExplodeDrawBase::kLeft + (alignment - 1) % 3);
    else
      ReAlignKeepingPlace(*text, alignment);
  }
}
