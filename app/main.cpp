// vek: works in a drawing, in a window or without one from scripts.
#include <QApplication>
#include <QLibraryInfo>
#include <QTranslator>
#include <clocale>
#include <cstdio>
#include <filesystem>

#include "app/main_window.h"
#include "app/options.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/modules.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/view/plot.h"
#include "platform/kernel/services/scale.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"

static void Say(const CString& text) {
  std::fprintf(stderr, "vek: %s\n", ToUtf8(text.Std()).c_str());
}

// Paths of the command line are those of the operating system.
static CString DrawingPath(const std::string& file) {
  return SystemPath(std::filesystem::absolute(file).string());
}

static bool HasScreen() {
  const QString platform = qEnvironmentVariable("QT_QPA_PLATFORM");
  if (!platform.isEmpty()) return platform != "offscreen" && platform != "minimal";
  return !qEnvironmentVariableIsEmpty("DISPLAY") || !qEnvironmentVariableIsEmpty("WAYLAND_DISPLAY");
}

// Wayland lets no program place its windows: dialogs would open over the plan, and nobody could move them.
static void PreferX() {
  if (qEnvironmentVariableIsEmpty("QT_QPA_PLATFORM") && !qEnvironmentVariableIsEmpty("DISPLAY"))
    qputenv("QT_QPA_PLATFORM", "xcb;wayland");
}

static bool OpenDrawing(const std::string& file) {
  if (file.empty()) return acDocManager->New() != nullptr;
  CString message;
  if (acDocManager->Open(DrawingPath(file), message)) return true;
  Say(message);
  return false;
}

// Works the scripts one after the other; the first that fails ends them all.
static bool WorkScripts(const std::vector<std::string>& files) {
  for (const auto& file : files) {
    CString message;
    const auto script = ReadScript(file, message);
    if (!script) return Say(message), false;
    TheEditor().AddScript(script);
    while (TheEditor().IdleStep()) continue;
    if (!script->Notes().IsEmpty()) Say(script->Notes());
    if (script->HasFailed()) return Say(script->Failure()), false;
  }
  return true;
}

static bool WriteDrawing(const Options& options) {
  if ((options.save + options.exported + options.plain + options.plot).empty()) return true;
  auto* const document = acDocManager->curDocument();
  if (!document) return Say(L"there is no drawing to write: the scripts closed it"), false;
  bool written = true;
  const auto report = [&](const CString& error) {
    if (error.IsEmpty()) return;
    Say(error);
    written = false;
  };
  auto& drawing = *document->database();
  if (!options.save.empty()) report(document->Save(DrawingPath(options.save)));
  for (const auto* const file : {&options.exported, &options.plain})
    if (!file->empty())
      report(acDocManager->Find(DrawingPath(*file))
                 ? FromUtf8(*file) + CString(L": 该图形已打开，不能覆盖")
                 : ExportDrawing(drawing, FromUtf8(*file), file == &options.plain));
  if (!options.plot.empty()) report(PlotDrawing(drawing, FromUtf8(options.plot), DocGetPScale()));
  return written;
}

static bool WriteTranscript(const std::string& file) {
  if (file.empty() || WriteWholeFile(file, ToUtf8(Transcript()))) return true;
  Say(FromUtf8(file) + CString(L": the transcript cannot be written"));
  return false;
}

static int Work(const Options& options) {
  if (!acrxLoadModule(L"Vek_annotate.arx")) Say(L"works without the annotation module: " + ModuleError());
  bool good = OpenDrawing(options.drawing);
  if (good) {
    good = WorkScripts(options.scripts);
    if (good && !options.headless) good = RunMainWindow() == 0;
    good = good && WriteDrawing(options);
  }
  good = WriteTranscript(options.transcript) && good;
  CloseEverything();
  return good ? 0 : 1;
}

// The toolkit warns of a missing folder of the desktop session that nothing here uses, and of a locale that
// is not set, which nothing here needs.
static void ShowToolkitMessage(QtMsgType, const QMessageLogContext&, const QString& text) {
  if (!text.startsWith("QStandardPaths: XDG_RUNTIME_DIR") && !text.startsWith("Detected locale \"C\""))
    std::fprintf(stderr, "%s\n", qPrintable(text));
}

int main(int argc, char** argv) {
  Options options;
  const auto error = ReadOptions({argv + 1, argv + argc}, options);
  if (!error.empty()) {
    std::fprintf(stderr, "vek: %s\nvek --help tells what there is.\n", error.c_str());
    return 2;
  }
  if (options.help) {
    std::printf("%s%s", kUsage, ToUtf8(ScriptHelp()).c_str());
    return 0;
  }
  if (!options.headless && !HasScreen()) {
    options.headless = true;
    if ((options.save + options.exported + options.plain + options.plot + options.transcript).empty())
      Say(L"there is no screen; --plot FILE writes a picture");
  }
  if (options.headless)
    qputenv("QT_QPA_PLATFORM", "offscreen");
  else
    PreferX();
  qInstallMessageHandler(ShowToolkitMessage);
  QApplication application(argc, argv);
  // Typed lengths go to the pointer: its moves count also when the computer stood still meanwhile.
  QApplication::setAttribute(Qt::AA_CompressHighFrequencyEvents, false);
  QTranslator words;  // of the toolkit's own dialogs
  if (words.load("qtbase_zh_CN", QLibraryInfo::path(QLibraryInfo::TranslationsPath)))
    QApplication::installTranslator(&words);
  std::setlocale(LC_CTYPE, "C.UTF-8");  // letters of all languages are letters, whatever the user's is
  std::setlocale(LC_NUMERIC, "C");  // the toolkit took over the user's, who may write numbers with a comma
  return Work(options);
}
