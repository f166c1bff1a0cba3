// TPassText: copies of a text or symbol in which one number goes up, or with Ctrl down, from copy to copy.
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/increment.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/counting_dialog.h"
#include "annotate/text/tools/find/show_found.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/entities/symbol/drawing_name.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/leader.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/text_hits.h"
#include "platform/package/symbol_jig.h"
#include "platform/windows/base/crt.h"

namespace {

// The picked text, cut right behind the picked sign: what steps stands at the end of the first half.
struct CountedText {
  int subText = 0;
  CString left, right;

  void WriteTo(AcDbEntity& entity) const {
    if (auto* const text = AcDbText::cast(&entity)) text->setTextString(left + right);
    if (TEntityBase* const own = TEntityBase::Cast(&entity)) own->SetSubText(subText, left + right);
  }
  CountedText Next() const {
    CountedText next = *this;
    next.left = IncrementText(left, _wtoi(g_counting.step), !VekExport::IsKeyPressed(VK_CONTROL), true);
    return next;
  }
};

// area: what the picked sign covers.
std::optional<CountedText> Cut(const AcDbEntity& entity, const TADSGePoint3d& point, TTextRange& area) {
  // Of heights only single ones on elevations and sections are counted.
  if (const auto* const height = TDbSymbElevation::cast(&entity); height && !height->IsArchElev())
    return std::nullopt;
  const auto sign = SignUnder(entity, point, area);
  if (!sign) return std::nullopt;
  const TEntityBase* const own = TEntityBase::Cast(&entity);
  const CString stored =
      own ? own->GetStoredText(sign->subText) : CString(AcDbText::cast(&entity)->textString());
  const int place = sign->character + sign->length;
  return CountedText{sign->subText, stored.Left(place), stored.Mid(place)};
}

// Where the rubber band to the base point begins.
TADSGePoint3d PlaceOf(const AcDbEntity& entity, const TADSGePoint3d& picked) {
  if (const auto* const text = AcDbText::cast(&entity)) return text->position();
  if (const auto* const text = TDbText::cast(&entity)) return text->GetLocation();
  if (const auto* const height = TDbSymbElevation::cast(&entity)) return height->GetLocation();
  if (const auto* const note = TDbSymbMultiLeader::cast(&entity)) return note->GetLeaderPoint();
  if (const auto* const index = TDbSymbDrawingIndex::cast(&entity)) return index->GetCenter();
  if (const auto* const name = TDbDrawingName::cast(&entity)) return name->GetNameLocation();
  return picked;
}

// Shows the next copy at the pointer; its number follows Ctrl.
class CountingJig : public TSymbEdJig {
 public:
  CountingJig(const AcDbEntity& former, const CountedText& text, const TADSGePoint3d& base)
      : copy_(AcDbEntity::cast(former.clone())), text_(text), base_(base) {
    m_ptCurrent = base;
    setUserInputControls(kNullResponseAccepted | kAccept3dCoordinates);
    SetPrompt(L"\n请点取插入位置<退出>:");
  }
  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d given = point;
    const auto status = acquirePoint(given, base_);
    point = given;
    return status;
  }
  bool update() override {
    next_ = text_.Next();
    next_.WriteTo(*copy_);
    copy_->transformBy(AcGeMatrix3d::translation(AcGePoint3d(m_ptCurrent) - at_));
    at_ = m_ptCurrent;
    return true;
  }
  AcDbEntity* entity() const override { return copy_.get(); }
  std::unique_ptr<AcDbEntity> Take() { return std::move(copy_); }
  const CountedText& Text() const { return next_; }

 private:
  std::unique_ptr<AcDbEntity> copy_;
  const CountedText text_;
  const TADSGePoint3d base_;
  AcGePoint3d at_ = base_;
  CountedText next_ = text_;
};

class CountingCopies {
 public:
  ~CountingCopies() { dialog_.DestroyWindow(); }

  void Run() {
    OpenBesidePrompts(dialog_, dialog_.GetTemplateId());
    dialog_.Begin();
    while (!Pick())
      if (dialog_.Take() != PromptDialog::Event::Restart) return;
    if (!AskForBase()) return;
    if (g_counting.mode == kInARow) return CopyInARow();
    while (PlaceOne()) continue;
  }

 private:
  // Asks until a sign that can be counted is hit. False: cancelled, also by another mode.
  bool Pick() {
    static const TRBList carriers(
        RTDXF0,
        L"VEK_SYMB_SECTION,VEK_DRAWINGNAME,VEK_TEXT,TEXT,VEK_DRAWINGINDEX,VEK_MTEXT,"
        L"VEK_MULTILEADER,VEK_ELEVATION,VEK_TDBINSIGHT");
    for (;;) {
      TEntitySet picked;
      TADSGePoint3d point;
      if (SelectEntity(
              L"\n请选择要递增拷贝的文字(注：同时按CTRL键进行递减拷贝,仅对单个选中字符进行操作)<退出>:",
              picked, point, carriers) != RTNORM)
        return false;
      point = UcsToWcs(point);
      const auto* const entity = AcDbEntity::cast(LiveObject(picked));
      TTextRange sign;
      const auto text = entity ? Cut(*entity, point, sign) : std::nullopt;
      if (!text) continue;
      OutlineGlyphs(sign);
      dialog_.DisableModeButtons();
      former_.reset(AcDbEntity::cast(entity->clone()));
      space_ = entity->ownerId();
      text_ = *text;
      place_ = PlaceOf(*entity, point);
      return true;
    }
  }

  bool AskForBase() {
    const TADSGePoint3d from = WcsToUcs(place_);
    TADSGePoint3d base;
    if (acedGetPoint(from, L"\n请指定基点:", base) != RTNORM) return false;
    base_ = UcsToWcs(base);
    return true;
  }

  bool PlaceOne() {
    CountingJig jig(*former_, text_, base_);
    if (jig.DoIt() != RTNORM) return false;
    const TADSGePoint3d place = jig.GetPickPoint();
    const bool hasMoved = place.Distance(base_) >= 1e-6;
    text_ = jig.Text();
    former_ = jig.Take();
    base_ = place;
    return Add() && hasMoved;
  }

  void CopyInARow() {
    TADSGePoint3d towards;
    const TADSGePoint3d base = WcsToUcs(base_);
    if (acedGetPoint(base, L"\n请点取拷贝的方向<退出>:", towards) != RTNORM) return;
    const AcGeVector3d way = AcGePoint3d(UcsToWcs(towards)) - AcGePoint3d(base_);
    const double spacing = FromMillimetres(g_counting.spacing);
    const int count = static_cast<int>(way.length() / spacing + 1e-9);
    if (count > 200) {
      const CString question = Formatted(L"\n\n生成%d个递增文字，确定要生成么", count);
      if (VekExport::YesNoQuestion(question, 0) != 1) return;
    }
    const AcGeMatrix3d step = AcGeMatrix3d::translation(way.normal() * spacing);
    for (int i = 0; i < count; i++) {
      text_ = text_.Next();
      text_.WriteTo(*former_);
      former_->transformBy(step);
      if (!Add()) return;
    }
  }

  bool Add() {
    return !AddToBlock(space_, std::unique_ptr<AcDbEntity>(AcDbEntity::cast(former_->clone()))).isNull();
  }

  CPassTextDlg dialog_{MainFrame()};
  std::unique_ptr<AcDbEntity> former_;  // the latest copy, in no drawing
  AcDbObjectId space_;
  CountedText text_;
  TADSGePoint3d place_, base_;  // WCS
};

}  // namespace

void TPassText() {
  CountingCopies().Run();
  acedRedraw(nullptr, 1);  // the outline goes
}
