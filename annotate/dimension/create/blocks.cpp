// TBlockdim: width and height of blocks, along their own axes. Of one block the two dimensions are dragged
// into place; those of several place themselves beside their blocks.
#include <algorithm>

#include "annotate/dimension/create/commands.h"
#include "annotate/dimension/create/dimension_line.h"
#include "annotate/dimension/create/measured_box.h"
#include "annotate/dimension/create/preview_sets.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/point_editing.h"
#include "annotate/frame/selection.h"
#include "annotate/frame/sheets.h"
#include "annotate/frame/system_variables.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/entities/building/block_insert.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/shown_entities.h"
#include "platform/kernel/services/styles.h"
#include "platform/package/symbol_jig.h"

namespace {

// The corners of a block's box, counter-clockwise by its own axes.
struct BlockOutline {
  enum Corner { kLowerRight, kUpperRight, kUpperLeft, kLowerLeft };
  TADSGePoint3d corners[4];
  double rotation = 0;
};

// Of the block's x axis in the plan; one that was flipped over has its angle the other way round.
double RotationOf(const AcDbBlockReference& reference) {
  const auto x = reference.blockTransform() * AcGeVector3d::kXAxis;
  const bool isOpposite = reference.scaleFactors().x * reference.normal().z < 0;
  return isOpposite ? std::atan2(-x.y, -x.x) : std::atan2(x.y, x.x);
}

// The box is taken of a copy turned upright. A dynamic block has a level one round what it shows.
bool OutlineOf(AcDbObjectId id, BlockOutline& outline) {
  const ObjectGuard<AcDbEntity> entity(id, AcDb::kForRead);
  if (!entity) return false;
  const std::unique_ptr<AcDbEntity> copy(AcDbEntity::cast(entity->clone()));
  AcGePoint3d position;
  if (const auto* const reference = AcDbBlockReference::cast(copy.get())) {
    position = reference->position();
    outline.rotation = AcDbDynBlockReference(reference).isDynamicBlock() ? 0 : RotationOf(*reference);
  } else if (const auto* const insert = TDbMultiViewInsert::cast(copy.get())) {
    position = insert->GetPosition();
    outline.rotation = insert->GetRotation();
  } else {
    return false;
  }
  const auto turn = AcGeMatrix3d::rotation(outline.rotation, AcGeVector3d::kZAxis, position);
  AcDbExtents box;
  if (copy->transformBy(turn.inverse()) != Acad::eOk) return false;
  AddToBox(*copy, box);
  if (box.IsEmpty()) return false;
  const auto &low = box.minPoint(), &high = box.maxPoint();
  const AcGePoint3d corners[] = {
      {high.x, low.y, 0}, {high.x, high.y, 0}, {low.x, high.y, 0}, {low.x, low.y, 0}};
  for (int i = 0; i < 4; i++) {
    outline.corners[i] = turn * corners[i];
    outline.corners[i].z = 0;
  }
  return true;
}

// Both dimensions start at the corner nearest to the pointer, and their lines run through it.
class BlcokDimJig : public TSymbEdJig {
 public:
  BlcokDimJig(const BlockOutline& outline, TDbDimension2& across, TDbDimension2& up) : outline_(outline) {
    preview_.first = &across;
    preview_.second = &up;
    SetPrompt(L"\n请点取尺寸标注位置<退出>：");
    setUserInputControls(kAccept3dCoordinates | kNullResponseAccepted);
  }

  bool update() override {
    const auto& corners = outline_.corners;
    const auto* const nearest =
        std::min_element(std::begin(corners), std::end(corners), [&](const auto& a, const auto& b) {
          return a.Distance2d(m_ptCurrent) < b.Distance2d(m_ptCurrent) - VekGeLib::DistanceTolerance;
        });
    const auto index = nearest - corners;
    for (auto* const dimension : {preview_.first, preview_.second}) {
      while (dimension->GetSegmentNum() > 0) dimension->RemoveSegment(0);
      dimension->SetLocation(*nearest);
      dimension->AddSegment(corners[(index + 3) % 4]);
      dimension->AddSegment(corners[(index + 1) % 4]);
      MoveDimLineTo(*dimension, m_ptCurrent);
    }
    return true;
  }
  AcDbEntity* entity() const override { return &preview_; }

 private:
  BlockOutline outline_;
  mutable TMulDimEntity1 preview_;
};

void Prepare(TDbDimension2& dimension, const TADSGePoint3d& location, double rotation) {
  dimension.SetLayoutRotation(UcsAngleToWcs(0));
  dimension.SetLocation(location);
  dimension.SetRotation(rotation);
  dimension.SetStyleId(DimStyleAt(location, InitDimStyle(kDimLinear)));
}

// Puts the numbers beside blocks, over whose lines others may be written.
void KeepOffBlocks(const std::vector<AcDbObjectId>& dimensions, const std::vector<BlockOutline>& blocks) {
  const auto space = acdbHostApplicationServices()->workingDatabase()->CurrentSpaceId();
  std::vector<TemporaryEntity> edges;
  for (const auto& block : blocks) {
    auto edge = std::make_unique<AcDbPolyline>();
    for (const auto& corner : block.corners) edge->addVertexAt(edge->numVerts(), {corner.x, corner.y});
    edge->setClosed(true);
    edges.emplace_back(space, std::move(edge));
  }
  AdjustTexts(dimensions);
}

void DragBeside(const TEntitySet& block, const BlockOutline& outline) {
  TDbDimension2 across, up;
  Prepare(across, outline.corners[BlockOutline::kUpperRight], outline.rotation);
  Prepare(up, outline.corners[BlockOutline::kLowerLeft], outline.rotation + M_PI / 2);
  block.Highlight();
  BlcokDimJig jig(outline, across, up);
  const int result = jig.DoIt();
  block.Unhighlight();
  if (result != RTNORM) return;
  std::vector<AcDbObjectId> added;
  for (const auto* const dimension : {&across, &up})
    if (dimension->IsValid()) added.push_back(AddDimCopy(*dimension));  // not the width of a pole
  KeepOffBlocks(added, {outline});
}

// Anything but the block lies where the dimension would stand.
bool MeetsObjects(const TDbDimension2& dimension, AcDbObjectId block) {
  AcGePoint3dArray grips;
  dimension.getGripPoints(grips);
  TADSGePointList area;
  for (const int i : {0, 1, 3, 2}) area.Append(WcsToUcs(grips[i]));
  TPickEntSet met;
  met.Get(L"CP", area);
  return std::any_of(met.begin(), met.end(), [&](AcDbObjectId id) { return id != block; });
}

double DistanceFor(const TDbDimension2& dimension) {
  const ObjectGuard<AcDbDimStyleTableRecord> style(dimension.GetStyleId(), AcDb::kForRead);
  return 3 * (style ? style->dimtxt() : 3.5) / 1.75;
}

// To the left of its direction, from one corner to the next; where something stands there on the opposite
// side. null: the block has no width there.
AcDbObjectId AddBeside(AcDbObjectId block, const BlockOutline& outline, double rotation,
                       BlockOutline::Corner first, BlockOutline::Corner opposite) {
  TDbDimension2 dimension;
  Prepare(dimension, outline.corners[first], rotation);
  for (const auto& corner : outline.corners) dimension.AddSegment(corner);
  if (!dimension.IsValid()) return {};
  const double distance = DistanceFor(dimension);
  dimension.SetDist2DimLine(distance, kPaper);
  if (MeetsObjects(dimension, block)) {
    dimension.SetLocation(outline.corners[opposite]);
    dimension.SetDist2DimLine(-distance, kPaper);
  }
  return AddDimCopy(dimension);
}

}  // namespace

void TBlockdim() {
  const ScopedIntOverride dynamic(g_bDynDim, 0);
  TPickEntSet blocks;
  if (SelectLoopWithCount(L"\n请选择需标注尺寸的图块<退出>：", L"\n请选择需标注尺寸的图块：",
                          TRBList(RTDXF0, kReferences), blocks, nullptr, nullptr, 0) != RTNORM)
    return;
  if (BlockOutline outline; blocks.Length() == 1) {
    if (OutlineOf(blocks[0], outline)) DragBeside(blocks[0], outline);
    blocks.Unhighlight();
    return;
  }
  std::vector<AcDbObjectId> added;
  std::vector<BlockOutline> outlines;
  for (const auto id : blocks) {
    BlockOutline outline;
    if (!OutlineOf(id, outline)) continue;
    added.push_back(
        AddBeside(id, outline, outline.rotation, BlockOutline::kUpperLeft, BlockOutline::kLowerLeft));
    added.push_back(AddBeside(id, outline, outline.rotation + M_PI / 2, BlockOutline::kLowerLeft,
                              BlockOutline::kLowerRight));
    outlines.push_back(outline);
  }
  KeepOffBlocks(added, outlines);
  blocks.Unhighlight();
}
