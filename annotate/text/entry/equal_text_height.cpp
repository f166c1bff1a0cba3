// TEqualTextHeight: texts, labels and numbers of a plan get one height on paper.
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/selection.h"
#include "annotate/text/entry/commands.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/editor.h"
#include "platform/host/entities/block_reference.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/entities/symbol/trade_label.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/window/window.h"

namespace {

// Attributes lie on layer 0 as a rule, which may be locked.
class UnlockedLayer0 {
 public:
  // The layer is opened for reading first and for writing only if it is locked. locked_ is set
  // after the unlock, so a layer that was open from the start is not locked at the end.
  explicit UnlockedLayer0(AcDbDatabase* database) {
    const AcDbObjectId id = FindRecord<AcDbLayerTable>(database, L"0");
    const ObjectGuard<AcDbLayerTableRecord> layer(id, AcDb::kForRead);
    if (!layer || !layer->isLocked() || layer->upgradeOpen() != Acad::eOk) return;
    layer->setIsLocked(false);
    locked_ = id;
  }
  ~UnlockedLayer0() {
    if (const ObjectGuard<AcDbLayerTableRecord> layer(locked_, AcDb::kForWrite); layer)
      layer->setIsLocked(true);
  }
  // A copy would hold the same id and lock the layer again while the first object still needs it
  // open.
  UnlockedLayer0(const UnlockedLayer0&) = delete;

 private:
  AcDbObjectId locked_;
};

// Height: drawing units, so the caller multiplies by the scale; 7 mm at 1:100 comes in as 700.
// Only the attribute with the tag N changes, in capitals or not.
void SetNumberHeight(const AcDbBlockReference& reference, double height) {
  const UnlockedLayer0 unlocked(reference.database());
  for (const AcDbObjectId id : reference.AttributeIds()) {
    const ObjectGuard<AcDbAttribute> attribute(id, AcDb::kForWrite);
    if (attribute && CString(attribute->tag()).CompareNoCase(L"N") == 0) attribute->setHeight(height);
  }
}

// Texts that were copied for a detail have one scale, which the drawing's takes the place of. A plan with its
// details has several, and they keep them.
bool HaveOneScale(const AcDbObjectIdArray& texts) {
  double common = 0;
  for (const AcDbObjectId id : texts) {
    const auto* const text = TEntityBase::Cast(LiveObject(id));
    if (!text) continue;
    // Each text is compared with the one before it, as a ratio, so the tolerance fits small and
    // large scales alike: 50 after 100 gives 0.5 and ends the search. An empty list counts as one
    // scale.
    if (common > 0 && std::fabs(text->GetPScale() / common - 1) > 1e-9) return false;
    common = text->GetPScale();
  }
  return true;
}

// Height: paper millimetres.
void SetHeight(AcDbEntity& entity, double height) {
  if (auto* const lines = TDbMText::cast(&entity)) {
    // Read before the height changes, so that the gap keeps its share of it: 2 at height 5 is 0.4,
    // which makes 2.8 at height 7.
    const double gap = lines->GetLineSpace(kPaper) / lines->GetHeight(kPaper);
    lines->SetHeight(height, kPaper);
    lines->SetLineSpace(gap * height, kPaper);
  } else if (auto* const own = TDbText::cast(&entity)) {
    own->SetHeight(height, kPaper);
  } else if (auto* const arrow = TDbSymbArrow::cast(&entity)) {
    arrow->SetTextHeight(height);
  } else if (auto* const label = TradeLabel::cast(&entity)) {
    label->SetTextHeight(height);
  } else if (entity.isA() == AcDbText::desc()) {
    // This height is in drawing units. The test by isA leaves out derived classes such as
    // attribute definitions, which a cast would let in.
    AcDbText::cast(&entity)->setHeight(height * DocGetPScale());
  }
}

TRBList TextsAndLabels() {
  TRBList filter(-4, L"<or");
  // Within the or group one match is enough, so other entities on a layer that begins with DIM
  // pass too; SetHeight has no branch for them.
  filter.Append(RTDXF0, L"VEK_TEXT,VEK_MTEXT,VEK_PIPEMULTDIM,TEXT,INSERT").Append(8, L"DIM*");
  filter.Append(RTDXF0, L"VEK_PIPE,VEK_ARROW,VEK_PIPETEXT,VEK_EQUIPDIM,VEK_WIREDIM2,VEK_WIREDIM");
  filter.Append(-4, L"or>");
  return filter;
}

}  // namespace

void TEqualTextHeight() {
  TPickEntSet chosen;
  if (SelectEntities(L"\n请选择要修改的文字（ACAD文字，岱衡文字）<退出>", chosen, TextsAndLabels()) != RTNORM)
    return;
  // Enter alone answers RTNONE, and then this value counts.
  double height = 3.5;
  acedInitGet(kAboveZero, nullptr);
  const int answer = acedGetReal(L"\n字高() <3.5mm>", &height);
  if (answer != RTNORM && answer != RTNONE) return;
  if (height > 20) {
    AfxMessageBox(L"输入字高太大了！应为实际出图字高");
    return;
  }
  TPickEntSet texts;
  for (const AcDbObjectId id : chosen.AsIdArray()) {
    if (const auto* const reference = AcDbBlockReference::cast(LiveObject(id)))
      SetNumberHeight(*reference, height * DocGetPScale());
    else
      texts.Add(id);
  }
  // Asked before the loop below, which overwrites the very scales that are compared.
  const bool haveOneScale = HaveOneScale(texts.AsIdArray());
  for (const AcDbObjectId id : Editable(texts)) {
    const ObjectGuard<AcDbEntity> text(id, AcDb::kForWrite);
    auto* const own = TEntityBase::Cast(text.Get());
    // With one scale the texts take over the drawing's: 7 mm at 1:50 is drawn 350 high. With
    // several, each text keeps its own.
    if (own && haveOneScale) own->SetPScale(DocGetPScale());
    if (text) SetHeight(*text, height);
  }
}
