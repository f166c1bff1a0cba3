// How long a picture of a drawing takes.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QDir>

#include "bench/mixed_drawing.h"
#include "platform/host/view/plot.h"

static void Plot(benchmark::State& state, const char* kind) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  const CString path((QDir::tempPath() + "/vek-bench-plot." + kind).toStdWString());
  for (auto _ : state)
    if (const auto error = PlotDrawing(*drawing, path, 100); !error.IsEmpty())
      state.SkipWithError(ToUtf8(error.Std()).c_str());
  state.SetItemsProcessed(state.iterations() * state.range(0));
  QFile::remove(QString::fromStdWString(path.Std()));
}
BENCHMARK_CAPTURE(Plot, png, "png")->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Plot, pdf, "pdf")->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
