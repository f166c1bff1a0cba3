// BEAM, STRIPFOOTING, FOOTING, SLABHOLE and FLOORSLAB.
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/building/structure.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/styles.h"

// Builds the structural parts in two ways: beams and strip footings as bars between two points,
// footings, holes and floor slabs as rectangles about a centre. MakeBar and AskRectangle hold the
// shared prompts, and the commands add the class and, where there is one, the type. Each finished
// part goes to AddPart.
template <class Part>
static void MakeBar() {
  VekExport::InitLineType(L"DASH");
  auto part = std::make_unique<Part>();
  const TADSGePoint3d start = AskPoint(L"起点"), end = AskPoint(L"终点");
  part->SetStrip(start, end, AskReal(L"宽度", FromMillimetres(250)));
  AddPart(std::move(part));
}

void MakeBeam() {
  MakeBar<TDbStruBeam>();
}
void MakeStripFooting() {
  MakeBar<TDbStruBarBase>();
}

// A rectangle about its centre, along the axes of the UCS.
static void AskRectangle(TDbStruSelfBase& part) {
  const TADSGePoint3d centre = AskPoint(L"中心");
  // Halved at once, because the corners are measured from the centre: 1000 by 600 gives 500 and
  // 300 to each side.
  const double width = AskReal(L"宽度", FromMillimetres(1000)) / 2;
  const double depth = AskReal(L"深度", FromMillimetres(1000)) / 2;
  AcGeMatrix3d toWorld;
  acedGetCurrentUCS(toWorld);
  const AcGeVector3d x = toWorld * AcGeVector3d::kXAxis * width, y = toWorld * AcGeVector3d::kYAxis * depth;
  ZYGePoly2D outline(1);
  // The corners must go round in turn; two of them exchanged would make the outline cross itself.
  for (const auto& corner : {-x - y, x - y, x + y, y - x}) outline.AppendNode(centre + TADSGePoint3d(corner));
  part.SetOutline(centre, outline);
}

void MakeFooting() {
  auto part = std::make_unique<TDbStruSelfBase>();
  AskRectangle(*part);
  AddPart(std::move(part));
}

void MakeSlabHole() {
  auto part = std::make_unique<TDbStruHole>();
  AskRectangle(*part);
  part->SetHoleType(AskInt(L"类型", 0));
  AddPart(std::move(part));
}

void MakeFloorSlab() {
  auto part = std::make_unique<TDbStruFloorSlab>();
  AskRectangle(*part);
  part->SetKind(AskInt(L"类型", 1));
  AddPart(std::move(part));
}
