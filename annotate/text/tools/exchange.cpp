// TTextExchange: two texts exchange what they say; a line and a paragraph exchange their places.
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/turned_box.h"
#include "platform/host/editor/commands.h"
#include "platform/host/entities/texts.h"
#include "platform/host/text/paragraph_layout.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/picks.h"

namespace {

bool IsParagraph(const AcDbEntity& text) {
  return text.isKindOf(AcDbMText::desc()) || text.isKindOf(TDbMText::desc());
}

// As the other text writes it.
CString Read(const AcDbEntity& text, const AcDbEntity& other) {
  CString string = StringOf(text, TDbText::cast(&other) ? kOwnText : kHostText);
  if (string.Find(L"\r\n") < 0) string.Replace(L"\r", L"\r\n");
  return string;
}

void Write(AcDbEntity& text, const CString& string) {
  if (auto* const line = AcDbText::cast(&text)) line->setTextString(string);
  if (auto* const paragraph = AcDbMText::cast(&text)) paragraph->setContents(ParagraphCodes(string));
  if (auto* const own = TDbText::cast(&text)) own->SetText(string);
}

void ExchangeTexts(const TPickEntSet& texts) {
  if (texts.Length() != 2 || IsLockedForEdits(texts[0]) || IsLockedForEdits(texts[1])) return;
  const ObjectGuard<AcDbEntity> first(texts[0], AcDb::kForWrite), second(texts[1], AcDb::kForWrite);
  if (!first || !second) return;
  if (IsParagraph(*first) != IsParagraph(*second)) {
    const AcGeVector3d way = TextBoxOf(*second).Centre() - TextBoxOf(*first).Centre();
    first->transformBy(AcGeMatrix3d::translation(way));
    second->transformBy(AcGeMatrix3d::translation(-way));
    return;
  }
  const CString string = Read(*first, *second);
  Write(*first, Read(*second, *first));
  Write(*second, string);
}

}  // namespace

void TTextExchange() {
  static constexpr wchar_t tooMany[] = L"\n选择的文字太多，请重新选择！";
  const TRBList filter(RTDXF0, L"VEK_TEXT,VEK_MTEXT,TEXT,MTEXT");
  for (;;) {
    TPickEntSet texts;
    if (SelectEntities(L"请选择要互换内容的两个文字<退出>:", texts, filter) != RTNORM) return;
    if (texts.Length() == 1) {
      TPickEntSet other;
      if (SelectEntities(L"请选择第二个文字<退出>:", other, filter) != RTNORM) return;
      if (other.Length() > 1) {
        acutPrintf(tooMany);
        continue;
      }
      texts += other;
    }
    if (texts.Length() > 2)
      acutPrintf(tooMany);
    else
      ExchangeTexts(texts);
  }
}
