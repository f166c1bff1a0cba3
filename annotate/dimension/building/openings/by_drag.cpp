// TDIMINDOORJIG: doors and windows picked one after the other. The dimension follows the pointer to either
// side of the wall; the jamb nearer to it is the one that is located.
#include <array>

#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/building/openings/commands.h"
#include "annotate/dimension/building/openings/opening_chain.h"
#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/crossed/crossed_objects.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/guards.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/package/symbol_jig.h"

namespace {

constexpr double kReach = 750;  // mm, to either side of the wall, where blocks are looked for
constexpr int kNearest = 512;   // object snap

class TInDoorDimEdJig : public TSymbEdJig {
 public:
  explicit TInDoorDimEdJig(const TDbOpening& opening) : chord_(ChordOf(opening)) {
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
    SetPrompt(L"\n请点取尺寸线位置<退出>:");
    m_ptCurrent = chord_.MidPoint();
  }

  // All that the drag can show. False: the opening cannot be measured.
  bool Measure(const PlanParts& parts, const TDbOpening& opening, LocateMode mode) {
    const auto middle = chord_.MidPoint();
    for (const int jamb : {0, 1})
      for (const int side : {0, 1}) {
        const auto across = (middle + (jamb ? chord_.EndPoint() : chord_.StartPoint())) / 2;
        const double towards = chord_.Direction() + (side ? -M_PI / 2 : M_PI / 2);
        const double reach = FromMillimetres(kReach) / 2;
        auto& dimension = dimensions_[2 * jamb + side];
        dimension =
            MeasureOpening(parts, opening,
                           ZYGeLine(PointAt(across, towards, -reach), PointAt(across, towards, reach)), mode);
        if (!dimension) return false;
      }
    return true;
  }

  DragStatus GetPoint(TADSGePoint3d& point) override {
    AcGePoint3d given = point;
    const auto status = acquirePoint(given, chord_.MidPoint());
    point = given;
    return status;
  }

  bool update() override {
    const int jamb = chord_.NearPoint(m_ptCurrent) == chord_.EndPoint();
    shown_ = 2 * jamb + chord_.OnWhichSide(m_ptCurrent);
    MoveDimLineTo(*dimensions_[shown_], m_ptCurrent);
    AdjustTexts(*dimensions_[shown_]);
    return true;
  }
  AcDbEntity* entity() const override { return dimensions_[shown_].get(); }
  std::unique_ptr<TDbDimension2> Take() { return std::move(dimensions_[shown_]); }

 private:
  ZYGeCurveSegment chord_;
  // By jamb, start and end, and by side of the chord, left and right.
  std::array<std::unique_ptr<TDbDimension2>, 4> dimensions_;
  int shown_ = 0;
};

class OpeningPicks {
 public:
  void Run() {
    const ScopedVariable ortho(L"ORTHOMODE", 0);
    const ScopedVariable snaps(L"OSMODE", MergeOsmode(kNearest));
    OpenBesidePrompts(dialog_, dialog_.GetTemplateId());
    InitLayer(LAY_DIM, 1);
    while (dialog_.Take() != PromptDialog::Event::Closed && (PickAndPlace() || dialog_.HasEvent())) continue;
    dialog_.DestroyWindow();
  }

 private:
  static bool Again(const wchar_t* message) { return VekGeLib::adsout << message, true; }

  // False: the user ends the command.
  bool PickAndPlace() {
    TEntitySet picked;
    AcGeMatrix3d toWorld;
    TADSGePoint3d point;
    // Nearly every wall has an axis, which runs through the middle of its openings.
    const TRBList openings(RTDXF0, WithReferences(L"VEK_OPENING"));
    const int result =
        SelectNestedEntity(L"\n请点取待标注的门窗<退出>:", picked, toWorld, point, true, openings);
    if (result == RTCAN) return false;
    if (result == RTERROR) return PickMissed() && Again(L"\n选择无效，请重新选择！");
    if (result != RTNORM) return true;
    const auto* const opening = TDbOpening::cast(LiveObject(picked));
    const bool isNested = opening && opening->blockId() != opening->database()->CurrentSpaceId();
    if (isNested && g_nRefState <= 0) return Again(L"\n没有正确选中一个门窗!");
    if (!opening) return Again(L"\n选择无效，请重新选择！");

    const std::unique_ptr<TDbOpening> seen(TDbOpening::cast(opening->clone()));
    seen->transformBy(toWorld);
    const PlanParts parts = PartsAround(seen->GetOpeningData());
    const auto* const measured = isNested ? FindIn(parts, *seen) : opening;
    if (!measured) return Again(L"\n没有正确选中一个门窗!");
    dialog_.UpdateData(TRUE);
    TInDoorDimEdJig jig(*measured);
    if (!jig.Measure(parts, *measured, dialog_.GetLocateMode())) return Again(L"\n没有正确选中一个门窗!");
    const int answer = jig.DoIt();
    if (answer == RTNORM) AddDim(jig.Take());
    return answer != RTCAN;
  }

  static PlanParts PartsAround(const TOpeningData& opening) {
    const double across = opening.rotation + M_PI / 2, reach = FromMillimetres(kReach);
    return PartsAlong(PointAt(opening.insertion, across, -reach), PointAt(opening.insertion, across, reach));
  }

  // The opening as a reference shows it there; null: none does.
  static const TDbOpening* FindIn(const PlanParts& parts, const TDbOpening& seen) {
    const auto middle = ChordOf(seen).MidPoint();
    for (const auto* const part : parts.OfReferences())
      if (const auto* const opening = TDbOpening::cast(part);
          opening && ChordOf(*opening).MidPoint().Distance2d(middle) <= VekGeLib::DistanceTolerance)
        return opening;
    return nullptr;
  }

  CInsideDoorTagDlg dialog_{nullptr};
};

}  // namespace

void TDIMINDOORJIG() {
  OpeningPicks().Run();
}
