// TTextConv, TTextAdjust, TTextAdjTog, TTextMask, TUTextMask: small changes to picked texts.
#include "annotate/frame/selection.h"
#include "annotate/frame/system_variables.h"
#include "annotate/text/tools/commands.h"
#include "platform/host/drawing/block.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/building/space.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/shown_entities.h"

void TTextConv() {
  TPickEntSet texts;
  if (SelectEntities(L"\n请选择ACAD单行文字: ", texts, TRBList(RTDXF0, L"TEXT")) != RTNORM) return;
  for (const AcDbObjectId id : Editable(texts)) {
    const ObjectGuard<AcDbText> text(id, AcDb::kForWrite);
    auto own = std::make_unique<TDbText>();
    if (!text || !own->ConvertFrom(text)) continue;
    if (own->GetAlignment() > ZYGiExplodeDrawBase::kBR) own->SetAlignment(ZYGiExplodeDrawBase::kBL);
    if (VekExport::AddToCurrentSpace(own.get()).isNull()) continue;
    own.release();
    text->erase();
  }
}

// A text turns itself upright whenever it is transformed.
static void Adjust(TDbText& text) {
  const ScopedIntOverride upright(g_bTextAdjust, 1);
  text.transformBy(AcGeMatrix3d::kIdentity);
}

static void AdjustBlockTexts(const AcDbBlockReference& reference) {
  const ObjectGuard<AcDbBlockTableRecord> block(reference.blockTableRecord(), AcDb::kForRead);
  if (!block) return;
  for (const AcDbObjectId id : block->EntityIds()) {
    const AcDbObject* const object = LiveObject(id);
    if (const auto* const nested = AcDbBlockReference::cast(object)) AdjustBlockTexts(*nested);
    if (!object || object->isA() != TDbText::desc()) continue;
    if (const ObjectGuard<TDbText> text(id, AcDb::kForWrite); text) Adjust(*text);
  }
}

void TTextAdjust() {
  TPickEntSet picked;
  if (SelectEntities(L"\n请选择岱衡单行文字或者块参照: ", picked,
                     TRBList(RTDXF0, WithReferences(L"VEK_TEXT"))) != RTNORM)
    return;
  bool hasBlocks = false;
  for (const AcDbObjectId id : Editable(picked)) {
    if (const ObjectGuard<TDbText> text(id, AcDb::kForWrite); text) Adjust(*text);
    if (!AcDbBlockReference::cast(LiveObject(id)) || IsExternalReference(id)) continue;
    hasBlocks = true;
    const ObjectGuard<AcDbBlockReference> reference(id, AcDb::kForWrite);
    if (!reference) continue;
    AdjustBlockTexts(*reference);
    reference->recordGraphicsModified(true);
  }
  if (hasBlocks) acedCommand(RTSTR, L"REGEN", RTNONE);
}

void TTextAdjTog() {
  g_bTextAdjust = VekExport::YesNoQuestion(L"\n是否打开文字自调开关", g_bTextAdjust != 0) == 1;
}

static void TextMaskSet(int on) {
  TPickEntSet picked;
  if (SelectEntities(L"\n选择文字:", picked, TRBList(RTDXF0, L"VEK_SPACE,VEK_TEXT")) != RTNORM) return;
  for (const AcDbObjectId id : Editable(picked)) {
    if (const ObjectGuard<TDbText> text(id, AcDb::kForWrite); text)
      text->SetMaskFlag(static_cast<unsigned char>(on));
    if (const ObjectGuard<TDbSpace> room(id, AcDb::kForWrite); room) room->SetMask(on);
  }
}

void TTextMask() {
  TextMaskSet(1);
}
void TUTextMask() {
  TextMaskSet(0);
}
