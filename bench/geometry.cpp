// How fast points, lines, arcs and outlines answer.
#include <benchmark/benchmark.h>

#include <numbers>

#include "annotate/frame/point_relations.h"
#include "platform/kernel/geometry/polygon.h"

namespace {

using std::numbers::pi;

// Times the kernel's basic geometric questions: where two curve segments cross, where the foot of
// a point lies on one, and whether a point is inside an outline. The fixed line and arc are shared
// by the crossing and projection runs, while the outline runs build a polygon with the asked
// number of corners before timing starts. Results go to DoNotOptimize, or the compiler could drop
// the calls.
const ZYGeCurveSegment kLine({0, 0}, {10000, 300}, 0);
const ZYGeCurveSegment kArc({5000, 0}, {0, 5000}, pi / 2);

void Crossing(benchmark::State& state, const ZYGeCurveSegment& a, const ZYGeCurveSegment& b) {
  TADSGePoint3d p1, p2;
  for (auto _ : state) benchmark::DoNotOptimize(a.Intersection(b, p1, p2));
}
BENCHMARK_CAPTURE(Crossing, LineWithLine, kLine, ZYGeCurveSegment({3000, -900}, {3500, 900}, 0));
BENCHMARK_CAPTURE(Crossing, LineWithRay, kLine, ZYGeCurveSegment({3000, -900}, {1e10, 1e10}, 0));
BENCHMARK_CAPTURE(Crossing, LineWithArc, kLine, kArc);
BENCHMARK_CAPTURE(Crossing, ArcWithArc, kArc, ZYGeCurveSegment({0, 0}, {8000, 100}, -pi / 2));

void Projection(benchmark::State& state, const ZYGeCurveSegment& curve) {
  TADSGePoint3d foot;
  for (auto _ : state) benchmark::DoNotOptimize(curve.ProjectToMe({1200, 3400}, foot));
}
BENCHMARK_CAPTURE(Projection, OnLine, kLine);
BENCHMARK_CAPTURE(Projection, OnArc, kArc);

// A room with that many corners.
ZYGePoly2D Outline(int corners) {
  ZYGePoly2D outline(1);
  for (int i = 0; i < corners; i++) {
    // Even corners stand at 10000 and odd ones at 9000: 4 corners give a rhombus, while 40 or 400
    // give an outline with dents. The tested point, about 3606 from the centre, is inside at each
    // size.
    const double angle = 2 * pi * i / corners, radius = i % 2 ? 9000 : 10000;
    outline.AppendNode(TADSGePoint3d(radius * std::cos(angle), radius * std::sin(angle)));
  }
  return outline;
}

void InsideTest(benchmark::State& state) {
  const ZYGePoly2D outline = Outline(static_cast<int>(state.range(0)));
  for (auto _ : state) benchmark::DoNotOptimize(outline.Has({1200, 3400}));
}
BENCHMARK(InsideTest)->Arg(4)->Arg(40)->Arg(400);

// The test that commands use; it also tells the edge from the inside.
void PolygonRelation(benchmark::State& state) {
  const ZYGePoly2D outline = Outline(static_cast<int>(state.range(0)));
  for (auto _ : state) benchmark::DoNotOptimize(GetPtPolyRelation({1200, 3400}, outline));
}
BENCHMARK(PolygonRelation)->Arg(4)->Arg(40)->Arg(400);

}  // namespace

BENCHMARK_MAIN();
