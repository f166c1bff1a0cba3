// Commands that put the texts of dimensions and symbols right.
#include "annotate/dimension/edit/commands.h"
#include "annotate/dimension/edit/converting.h"
#include "annotate/dimension/edit/interval_mark.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/selection.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/dimension/radius_dimension.h"
#include "platform/kernel/entities/symbol/arrow.h"
#include "platform/kernel/entities/symbol/drawing_index.h"
#include "platform/kernel/entities/symbol/elevation.h"
#include "platform/kernel/entities/symbol/north_arrow.h"
#include "platform/kernel/entities/symbol/section.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"

// Lets the user select, and changes each entity that can be written.
template <class Change>
static void ForSelected(const wchar_t* prompt, const wchar_t* kinds, Change change) {
  // The change gets an entity open for writing, which is closed again before the next one is
  // opened. Cancelling the selection changes nothing.
  TPickEntSet selected;
  if (SelectEntities(prompt, selected, TRBList(RTDXF0, kinds)) != RTNORM) return;
  for (const TEntitySet entity : Editable(selected))
    if (const ObjectGuard<AcDbEntity> opened(entity.Id(), AcDb::kForWrite); opened) change(*opened);
}

static void ResetSection(TDbSymbSection& section) {
  for (const int end : {0, 1}) {
    section.SetTextLocation(end, section.GetDefaultTextLocation(end));
    section.SetIndexLocation(end, section.GetDefaultIndexLocation(end));
  }
  // Corners are the points between the two ends: a section line of four points has corners 0 and
  // 1, one of two points has none.
  for (int corner = 0; corner + 2 < section.GetPoly2D().Length(); corner++)
    section.SetCornerTextLocation(corner, section.GetDefaultCornerTextLocation(corner));
}

// Their layout turns nothing but the texts: those read upright in the user's system then, also when the plan
// was turned since.
static constexpr wchar_t kTurnedByTheirTexts[] =
    L"VEK_DIMENSION2,VEK_RADIUSDIM,VEK_AXIS_LABEL,VEK_OPENING,VEK_CORNER_WINDOW,VEK_SPACE";

static void ResetPlaces(AcDbEntity& entity) {
  // The list with commas serves as a pattern of alternatives here and as a selection filter in
  // TResetDimP, so a kind added to it is both selectable and turned. The turn comes before the
  // default places are asked for below.
  if (acutWcMatch(entity.DxfName(), kTurnedByTheirTexts) == RTNORM)
    TEntityBase::Cast(&entity)->SetLayoutRotation(UcsAngleToWcs(0));
  // At most one branch applies. Kinds without one, such as the axis labels, get only the new
  // layout.
  if (auto* const chain = TDbDimension2::cast(&entity)) {
    chain->ResetTextPos();
  } else if (auto* const radius = TDbRadiusDim::cast(&entity)) {
    radius->SetTextPos(radius->GetDefaultTextPos());
  } else if (auto* const arrow = TDbSymbArrow::cast(&entity)) {
    arrow->SetTextLocation(arrow->GetDefaultTextLocation());
    arrow->SetText2Location(arrow->GetDefaultText2Location());
  } else if (auto* const elevation = TDbSymbElevation::cast(&entity)) {
    elevation->SetTextPoint(elevation->GetDefaultTextLocation());
    elevation->SetLowTextPt(elevation->GetDefaultTextLocation2());
  } else if (auto* const section = TDbSymbSection::cast(&entity)) {
    ResetSection(*section);
  } else if (auto* const north = TDbSymbNorthThumb::cast(&entity)) {
    north->SetTextPoint(north->GetDefaultTextLocation());
  } else if (auto* const index = TDbSymbDrawingIndex::cast(&entity)) {
    index->SetScaleTextPt(index->GetDefaultScaleTextLocation());
    index->SetDrawingNameTextPt(index->GetDefaultDrawingNameTextLocation());
  }
}

void TResetDimP() {
  // The symbols are added for this command alone, because their layout must not be turned.
  ForSelected(L"\n请选择需复位文字的对象: ",
              CString(kTurnedByTheirTexts) +
                  L",VEK_ARROW,VEK_ELEVATION,VEK_SYMB_SECTION,VEK_NORTHTHUMB,VEK_DRAWINGINDEX",
              ResetPlaces);
}

void TResetDimT() {
  ForSelected(L"\n请选择岱衡尺寸标注: ", L"VEK_DIMENSION2,VEK_RADIUSDIM", [](AcDbEntity& entity) {
    // The texts are adjusted afterwards, since a measured number may be wider or narrower than
    // what was written over it.
    if (auto* const chain = TDbDimension2::cast(&entity)) chain->ResetTextContent(), AdjustTexts(*chain);
    if (auto* const radius = TDbRadiusDim::cast(&entity)) radius->SetText(nullptr);
  });
}

void TDimTog() {
  ForSelected(L"\n请选择岱衡角度标注: ", L"VEK_DIMENSION2", [](AcDbEntity& entity) {
    auto* const chain = TDbDimension2::cast(&entity);
    // The filter lets straight dimensions through as well; they are passed over here.
    if (chain && chain->IsAngular()) chain->SwitchDimChord();
  });
}

void TDimAdjust() {
  TPickEntSet selected;
  if (SelectEntities(L"\n请选择岱衡尺寸标注: ", selected, TRBList(RTDXF0, L"VEK_DIMENSION2")) != RTNORM)
    return;
  // Narrowed once, so that both steps below work on the same entities.
  selected = Editable(selected);
  // All go back first: where the texts of one come to stand must not depend on where those of others have
  // been.
  for (const TEntitySet entity : selected)
    if (const ObjectGuard<TDbDimension2> chain(entity.Id(), AcDb::kForWrite); chain) chain->ResetTextPos();
  // The user may have switched adjusting off, but this command asks for it: 0 becomes 1 for its
  // duration, while a setting of 2 stays 2.
  const ScopedIntOverride always(g_nDimAdjust, g_nDimAdjust ? g_nDimAdjust : 1);
  // By now the loop has closed its dimensions again, so they can be opened anew.
  AdjustTexts({selected.begin(), selected.end()});
}

// Offers the present text; false: it stays.
static bool AskText(const CString& present, wchar_t (&typed)[512]) {
  // The present text is an argument and not part of the format, so a percent sign in it is printed
  // as it stands.
  acutPrintf(L"\n输入标注文字<%s>: ", present);
  // The 1 lets the text contain spaces. Enter alone leaves the buffer empty and counts as no
  // change, just like cancelling, so an empty text cannot be set this way.
  return acedGetString(1, L"", typed) == RTNORM && *typed;
}

void DEzDimText() {
  const TRBList filter(RTDXF0, L"DIMENSION,VEK_DIMENSION2,VEK_RADIUSDIM");
  for (;;) {
    TEntitySet picked, converted;
    TADSGePoint3d point;
    if (SelectEntity(L"\n请选择尺寸区间<退出>: ", picked, point, filter) != RTNORM) return;
    // A locked one only brings the prompt back, while a dimension that cannot be taken over ends
    // the command.
    if (IsLocked(picked)) continue;
    if (!TakeDimension(picked, converted, false)) return;
    wchar_t typed[512] = L"";
    // Open for reading while the user types, and upgraded only when there is a new text. After a
    // cancelled input the entity has not been touched.
    const ObjectGuard<AcDbEntity> entity(converted.Id(), AcDb::kForRead);
    if (auto* const radius = TDbRadiusDim::cast(entity.Get())) {
      if (AskText(radius->GetText(), typed) && radius->upgradeOpen() == Acad::eOk) radius->SetText(typed);
    } else if (auto* const chain = TDbDimension2::cast(entity.Get())) {
      // The pick comes in the user's system, the dimension lies in that of the world; without the
      // conversion a turned UCS would find the wrong interval.
      const int index = IntervalAt(*chain, UcsToWcs(point));
      if (index < 0)
        acutPrintf(L"\n请正确点取在尺寸线上!");
      else if (AskText(chain->GetText(index), typed) && chain->upgradeOpen() == Acad::eOk)
        chain->SetTextContent(index, typed), AdjustTexts(*chain);
    }
  }
}

void TDimTxtMir() {
  TEntitySet picked;
  TADSGePoint3d point;
  if (SelectEntity(L"\n请选择岱衡尺寸标注<退出>: ", picked, point, TRBList(RTDXF0, L"VEK_DIMENSION2")) !=
          RTNORM ||
      IsLocked(picked))
    return;
  const ObjectGuard<TDbDimension2> chain(picked.Id(), AcDb::kForWrite);
  // -1 stands both for a dimension that could not be opened and for a click beside the intervals,
  // so one test guards the use of the pointer below.
  const int index = chain ? IntervalAt(*chain, UcsToWcs(point)) : -1;
  if (index < 0) return;
  chain->SetTextPos(index, AcrossLine(*chain, index));
}
