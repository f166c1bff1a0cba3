// A click into a room of a large plan: the area round it is traced, alone and by the command that labels it.
#include <benchmark/benchmark.h>

#include "annotate/symbol/area/measured_area.h"
#include "bench/module_main.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/script.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/finding/regions.h"
#include "platform/kernel/services/adding.h"

static const AcGePoint3d kInARoom(252000, 2000, 0);

// Rooms of four lines that overrun each other, a chair in each, bent a little before and behind.
static std::vector<PlanCurve> Rooms(int lines) {
  std::vector<PlanCurve> curves;
  for (int i = 0; i < lines / 8; i++) {
    const double x = i % 100 * 5000.0, y = i / 100 * 4000.0;
    const auto line = [&](double x1, double y1, double x2, double y2) {
      curves.push_back(PlanCurve::Line({x + x1, y + y1, 0}, {x + x2, y + y2, 0}));
    };
    line(-100, 0, 4700, 0), line(4600, -100, 4600, 3700), line(4700, 3600, -100, 3600),
        line(0, 3700, 0, -100);
    line(1400, 1000, 1400, 1400), line(1000, 1400, 1000, 1000);
    for (const double side : {1000, 1400})  // a radius of 40 m
      curves.push_back(PlanCurve::Bulge({x + 1000, y + side, 0}, {x + 1400, y + side, 0}, 0.0025));
  }
  return curves;
}

static void TraceARoom(benchmark::State& state) {
  const auto curves = Rooms(static_cast<int>(state.range(0)));
  size_t found = 0;
  for (auto _ : state) found = TraceRegion(curves, kInARoom).size();
  if (found != 2) state.SkipWithError("the room and its chair are expected");
}
BENCHMARK(TraceARoom)->Arg(20000)->Arg(100000)->Unit(benchmark::kMillisecond);

static void MeasureARoom(benchmark::State& state) {
  acDocManager->New();
  for (const PlanCurve& curve : Rooms(static_cast<int>(state.range(0))))
    if (curve.sweep == 0)
      VekExport::AddToModelSpace(new AcDbLine(curve.from, curve.to));
    else
      VekExport::AddToModelSpace(
          new AcDbArc(curve.centre, curve.radius, curve.startAngle, curve.startAngle + curve.sweep));
  RunScript(L"run ZOOM A");
  for (auto _ : state)
    if (!MeasureRegion(kInARoom, L"*")) state.SkipWithError("there is no area");
  acDocManager->Close(acDocManager->curDocument());
}
BENCHMARK(MeasureARoom)->Arg(20000)->Arg(100000)->Unit(benchmark::kMillisecond);
