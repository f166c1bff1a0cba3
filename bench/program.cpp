// How long `vek --headless` takes with an empty script, from its start to its end.
#include <benchmark/benchmark.h>

#include <QCoreApplication>
#include <QProcess>

static void StartAndEnd(benchmark::State& state) {
  const QString program = QCoreApplication::applicationDirPath() + "/vek";
  for (auto _ : state)
    if (QProcess::execute(program, {"--headless", "--script", "/dev/null"}) != 0)
      state.SkipWithError("vek failed");
}
BENCHMARK(StartAndEnd)->Unit(benchmark::kMillisecond);

int main(int argc, char** argv) {
  QCoreApplication application(argc, argv);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
