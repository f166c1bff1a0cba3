// The main program of benchmarks that run commands.
#pragma once

#include <benchmark/benchmark.h>

#include <QApplication>

#include "annotate/module/module.h"
#include "platform/host/editor/modules.h"

// Chooses the offscreen platform before QApplication reads it, then loads the module so that its
// commands exist when the benchmarks run.
int main(int argc, char** argv) {
  qputenv("QT_QPA_PLATFORM", "offscreen");
  QApplication application(argc, argv);
  acrxEntryPoint(static_cast<int>(ModuleMessage::Load), nullptr);
  benchmark::Initialize(&argc, argv);
  benchmark::RunSpecifiedBenchmarks();
}
