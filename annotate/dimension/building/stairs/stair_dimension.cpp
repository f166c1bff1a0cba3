// TDimStair: stairs picked one after the other, each dimension dragged to its place and divided further.
#include <algorithm>

#include "annotate/dimension/building/chain_record.h"
#include "annotate/dimension/building/picked_part.h"
#include "annotate/dimension/building/stairs/commands.h"
#include "annotate/dimension/building/stairs/stair_measure.h"
#include "annotate/dimension/building/stairs/step_text.h"
#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/further_points.h"
#include "annotate/frame/dialogs.h"
#include "annotate/frame/system_variables.h"
#include "platform/kernel/entities/building/stair_kinds.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/prompts.h"
#include "platform/package/symbol_jig.h"

namespace {

// Runs a loop that picks a stair, measures it at the picked point, builds a dimension from the
// result and lets the user drag it before it is stored and divided further. The measurement
// supplies the edge, the further points, the texts and the reference curves from which extension
// lines may start. A cancelled drag ends the command, and the dimension, still owned by the loop,
// is dropped without reaching the drawing.
constexpr double kLongestExtension = 15;  // ps

// Borrows the dimension and the references, so both must outlive the drag.
class StairDimJig : public TSymbEdJig {
 public:
  StairDimJig(TDbDimension2& dimension, const TADSGePoint3d& picked,
              const std::vector<ZYGeCurveSegment>& references)
      : dimension_(dimension), references_(references) {
    m_ptCurrent = picked;
    setUserInputControls(kNullResponseAccepted | kAccept3dCoordinates);
    SetPrompt(L"\n请点取尺寸线位置<退出>:");
  }

  // The line moves first because the extension lines are worked out from its new middle; the texts
  // are adjusted last, on the final geometry.
  bool update() override {
    MoveDimLineTo(dimension_, m_ptCurrent);
    StartExtensionLines();
    dimension_.AdjustDim(0);
    return true;
  }
  AcDbEntity* entity() const override { return &dimension_; }

 private:
  // On the nearer reference, but never far from the dimension line.
  void StartExtensionLines() {
    const ZYGeCurveSegment line = dimension_.GetDimCurve();
    const TADSGePoint3d middle = line.MidPoint();
    std::optional<TADSGePoint3d> nearest;
    for (const ZYGeCurveSegment& reference : references_) {
      TADSGePoint3d foot;
      if (!RunAlike(reference, line) || reference.ProjectToMe(middle, foot) != RTNORM) continue;
      if (!nearest || foot.Distance2d(middle) < nearest->Distance2d(middle)) nearest = foot;
    }
    if (!nearest) return;
    // The limit is in plotted units: at a scale of 100 it is 1500. A foot 4000 away is then pulled
    // in by 1500 / 4000 to a point 1500 from the line, in the same direction.
    const double length = nearest->Distance2d(middle), longest = kLongestExtension * dimension_.GetPScale();
    dimension_.SetFixLinePos(length > longest ? middle + (*nearest - middle) * (longest / length) : *nearest);
  }

  TDbDimension2& dimension_;
  const std::vector<ZYGeCurveSegment>& references_;
};

std::unique_ptr<TDbDimension2> BuildDimension(const StairMeasure& measure) {
  auto dimension = CreateDimEntityFromVertexList(XThirdDimData(measure.edge));
  if (!dimension) return nullptr;
  for (const TADSGePoint3d& point : measure.further) dimension->AddSegment(point);
  // Texts come after all points, since adding a point can split or renumber intervals. A middle
  // that hits no interval gives a negative index, and its text is left out.
  for (const auto& [middle, text] : measure.texts)
    if (const int interval = dimension->HitTestOnDimSeg(middle); interval >= 0)
      dimension->SetTextContent(interval, text);
  return dimension;
}

}  // namespace

void TDimStair() {
  static constexpr wchar_t kinds[] =
      L"VEK_LINESTAIR,VEK_RECTSTAIR,VEK_ARCSTAIR,VEK_CURVESTAIR,VEK_MULTISTAIR,VEK_PARALLELSTAIR,"
      L"VEK_CORNERSTAIR,VEK_DOUBLEMULSTAIR,VEK_SCISSORSSTAIR,VEK_RECTCORNERSTAIR,VEK_TRIANGLESTAIR,"
      L"VEK_CROSSSTAIR";
  const ScopedIntOverride still(g_bDynDim, 0);
  for (;;) {
    PickedPart picked;
    // Keywords hold only for the next prompt, so they are set again in each round.
    acedInitGet(0, L"S");
    const int answer = PickPart(
        L"\n请点取待标注的楼梯(注: "
        L"双跑、双分平行、交叉、剪刀楼梯点取其不同位置可标注不同尺寸)或[设置精度(S)]<退出>: ",
        kinds, picked);
    if (answer == RTKWORD) {
      const ModuleResources resources;
      CStairDimensionDlg().DoModal();
      continue;
    }
    if (answer != RTNORM) return;
    const auto* const stair = TDbStair::cast(picked.copy.get());
    // Also catches a null copy, which PickPart leaves when the stair could not be transformed.
    if (!stair) {
      acutPrintf(L"\n选择无效，请重新选择！");
      continue;
    }
    const auto measure = MeasureStair(*stair, picked.point);
    if (!measure && stair->isKindOf(TDbMultiStair::desc())) return;
    if (!measure) continue;
    auto dimension = BuildDimension(*measure);
    if (!dimension) return;
    StairDimJig jig(*dimension, picked.point, measure->references);
    if (jig.DoIt() != RTNORM) return;
    // Ownership passes on only after the drag was accepted; the further points need the stored
    // dimension's id.
    const AcDbObjectId id = AddDim(std::move(dimension));
    if (id.isNull()) return;
    AddOtherDimPoints(id, jig.GetPickPoint());
  }
}
