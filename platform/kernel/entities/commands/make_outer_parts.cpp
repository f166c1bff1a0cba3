// BALCONY, STEP, APRON, VERTSLAB, ASCENT and REDLINE.
#include "platform/kernel/entities/building/outer_parts.h"
#include "platform/kernel/entities/building/space.h"
#include "platform/kernel/entities/commands/ask.h"
#include "platform/kernel/entities/commands/commands.h"
#include "platform/kernel/entities/symbol/red_line.h"
#include "platform/kernel/services/scale.h"

// Builds outer parts, the red line of a site and rooms from a drawn path or from two points.
// MakeOutlined and MakeStrip hold the shared prompts, so a command names only its class, the text
// for the width and, for strips, a preset in millimetres. Each part goes to AddPart after its last
// answer.
template <class Part>
static void MakeOutlined(const wchar_t* width) {
  auto part = std::make_unique<Part>();
  // Asked in a statement of its own: C++ leaves the order of arguments open, and the path must
  // come before the width.
  const ZYGePoly2D outline = AskPath(1);
  part->SetOutline(outline, AskReal(width, FromMillimetres(300)));
  AddPart(std::move(part));
}

void MakeBalcony() {
  MakeOutlined<TDbBalcony>(L"栏板厚度");
}
void MakeStep() {
  MakeOutlined<TDbStep>(L"踏步宽");
}
void MakeApron() {
  MakeOutlined<TDbApron>(L"宽度");
}

template <class Part>
static void MakeStrip(const wchar_t* width, double preset) {
  auto part = std::make_unique<Part>();
  const TADSGePoint3d start = AskPoint(L"起点"), end = AskPoint(L"终点");
  part->SetStrip(start, end, AskReal(width, FromMillimetres(preset)));
  AddPart(std::move(part));
}

void MakeVertSlab() {
  MakeStrip<TDbVertSlab>(L"厚度", 100);
}
void MakeAscent() {
  MakeStrip<TDbAscent>(L"宽度", 1500);
}

void MakeRedLine() {
  auto site = std::make_unique<TDbAreaRedLine>();
  site->SetRedLine(AskPath(1));
  const TADSGePoint3d origin = AskPoint(L"场地坐标原点"), onAxis = AskPoint(L"X轴上的点");
  site->SetSiteAxes(origin, acutAngle(origin, onAxis));
  AddPart(std::move(site));
}

void MakeSpace() {
  auto room = std::make_unique<TDbSpace>();
  room->SetOutline(AskPath(1));
  room->SetName(AskText(L"房间名称", L"房间"));
  AddPart(std::move(room));
}
