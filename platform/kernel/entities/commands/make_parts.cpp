// COLUMN, SLAB, RAIL and STAIR.
#include "platform/host/editor/editor.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/entities/building/column.h"
#include "platform/kernel/entities/building/slab.h"
#include "platform/kernel/entities/building/stair_kinds.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/services/scale.h"

// Builds columns, slabs, hand rails and stairs from a fixed row of prompts and gives each to
// AddPart once all is answered. Scripts answer in the same order, so a prompt moved or added
// shifts every later answer. MakeStair alone refuses some answers; a refused stair is deleted with
// its unique_ptr and does not reach the drawing.
void MakeColumn() {
  auto column = std::make_unique<TDbColumn>();
  TColumnData& data = column->EditColumnData();
  data.shape = AskInt(L"截面(1矩形 2圆形 3正多边形 10角形)", 1);
  data.location = AskPoint(L"中心");
  // The values the new column already holds are the presets. For a circle this is the diameter,
  // and the depth is asked all the same.
  data.width = AskReal(L"宽度或直径", data.width);
  data.depth = AskReal(L"深度", data.depth);
  data.rotation = AskAngle(L"转角", 0);
  AddPart(std::move(column));
}

void MakeSlab() {
  auto slab = std::make_unique<TDbSlab>();
  slab->SetOutline(AskPath(1));
  AddPart(std::move(slab));
}

void MakeRail() {
  auto rail = std::make_unique<TDbHandRail>();
  const ZYGePoly2D path = AskPath(0);
  rail->SetPath(path, AskReal(L"宽度", FromMillimetres(60)));
  AddPart(std::move(rail));
}

// Gives all kinds one function type, so the table in MakeStair can hold plain pointers and make
// only the stair that was chosen.
template <class Stair>
static std::unique_ptr<TDbStair> NewStair() {
  return std::make_unique<Stair>();
}

void MakeStair() {
  const CString kind = AskText(L"类型", L"RECT");
  static constexpr struct {
    const wchar_t* kind;
    std::unique_ptr<TDbStair> (*make)();
  } kinds[] = {{L"LINE", NewStair<TDbLineStair>},           {L"RECT", NewStair<TDbRectStair>},
               {L"CROSS", NewStair<TDbCrossStair>},         {L"MULTI", NewStair<TDbMultiStair>},
               {L"PARALLEL", NewStair<TDbParallelStair>},   {L"CORNER", NewStair<TDbCornerStair>},
               {L"DOUBLEMUL", NewStair<TDbDoubleMulStair>}, {L"SCISSORS", NewStair<TDbScissorsStair>},
               {L"TRIANGLE", NewStair<TDbTriangleStair>},   {L"RECTCORNER", NewStair<TDbRectCornerStair>}};
  std::unique_ptr<TDbStair> stair;
  for (const auto& entry : kinds)
    if (kind.CompareNoCase(entry.kind) == 0) stair = entry.make();
  if (!stair) {
    acutPrintf(L"\n没有此类楼梯: %s", kind);
    return;
  }
  stair->SetLocation(AskPoint(L"插入点"));
  stair->SetRotation(AskAngle(L"转角", 0));
  StairSizes sizes;
  sizes.flightWidth = AskReal(L"梯段宽", sizes.flightWidth);
  sizes.stepWidth = AskReal(L"踏步宽", sizes.stepWidth);
  const CString counts = PlainSigns(AskText(L"各梯段踏步数", L"9,9"));
  sizes.well = AskReal(L"梯井宽", sizes.well);
  sizes.landingDepth = AskReal(L"平台深", sizes.landingDepth);
  sizes.startSide = AskInt(L"起始边(0左 1右)", 0);
  sizes.floor = AskInt(L"层类型(0首层 1中间层 2顶层)", 0);
  sizes.cutStep = AskReal(L"剖断步数", 5);
  sizes.steps.clear();
  int at = 0;
  // An empty token ends the list. "9,12" gives 9 and 12; "9,x" gives 9 and 0, and the check below
  // refuses the 0.
  for (CString count = counts.Tokenize(L",", at); !count.IsEmpty(); count = counts.Tokenize(L",", at))
    sizes.steps.push_back(static_cast<int>(wcstol(count, nullptr, 10)));
  for (const int steps : sizes.steps) {
    if (steps >= 2) continue;
    acutPrintf(L"\n踏步数无效!");
    return;
  }
  stair->SetSizes(sizes);
  // Asked after SetSizes because it judges kind and flights together. An empty list of steps
  // passes the loop above and meets only this check.
  if (!stair->IsValid()) {
    acutPrintf(L"\n这些梯段组不成此类楼梯!");
    return;
  }
  AddPart(std::move(stair));
}
