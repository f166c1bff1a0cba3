// How long a picture of a drawing takes.
#include <benchmark/benchmark.h>

#include <QApplication>
#include <QDir>

#include "bench/mixed_drawing.h"
#include "platform/host/view/plot.h"
#include "platform/windows/files/paths.h"

// Times the way from a drawing to a picture file: Plot repeats only the plotting of a drawing held
// in memory, while OpenAndPlot also reads it from a DXF file in each pass. Both prepare their
// drawing before the timed loop and remove their temporary files after it. An empty string from
// PlotDrawing means success; any text marks the run as failed.
static void Plot(benchmark::State& state, const char* kind) {
  const auto drawing = MakeMixedDrawing(static_cast<int>(state.range(0)));
  const CString path((QDir::tempPath() + "/vek-bench-plot." + kind).toStdWString());
  for (auto _ : state)
    if (const auto error = PlotDrawing(*drawing, path, 100); !error.IsEmpty())
      state.SkipWithError(ToUtf8(error.Std()).c_str());
  // Items are entities times passes, so the report shows entities per second.
  state.SetItemsProcessed(state.iterations() * state.range(0));
  QFile::remove(QString::fromStdWString(path.Std()));
}
BENCHMARK_CAPTURE(Plot, png, "png")->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(Plot, pdf, "pdf")->Arg(10000)->Arg(100000)->Unit(benchmark::kMillisecond);

// What a user waits for who wants a drawing on paper.
static void OpenAndPlot(benchmark::State& state) {
  const QString name = QDir::tempPath() + "/vek-bench-plot";
  const CString drawingPath = SystemPath(ToUtf8((name + ".dxf").toStdWString()));
  MakeMixedDrawing(static_cast<int>(state.range(0)))->saveAs(drawingPath);
  for (auto _ : state) {
    // A new database for each pass, so that entities of earlier reads do not pile up; false asks
    // for one without default contents, to be filled by the read.
    AcDbDatabase drawing(false);
    if (drawing.readDwgFile(drawingPath) != Acad::eOk ||
        !PlotDrawing(drawing, CString((name + ".pdf").toStdWString()), 100).IsEmpty())
      state.SkipWithError("not plotted");
  }
  state.SetItemsProcessed(state.iterations() * state.range(0));
  QFile::remove(name + ".dxf");
  QFile::remove(name + ".pdf");
}
BENCHMARK(OpenAndPlot)->Arg(100000)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
