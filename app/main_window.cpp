// Puts drawing and command line into one window, and leads keys and closing to the editor.
#include "app/main_window.h"

#include <signal.h>

#include <QApplication>
#include <QCloseEvent>
#include <QFileInfo>
#include <QKeyEvent>
#include <QMainWindow>
#include <QScreen>
#include <QSessionManager>
#include <QSplitter>
#include <QTimer>

#include "app/command_line.h"
#include "app/drawing_area.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"
#include "platform/host/view/painting.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/registry.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/window/window.h"

namespace {

// Snaps and ortho are those that the user set in a window last, whatever scripts do before it opens.
class UserSettings {
 public:
  UserSettings() {
    for (auto& [name, value] : values_) {
      value = GetShortVariable(name);
      if (store_.GetValue(name, value)) SetVariable(name, value);
    }
  }
  void Keep() {
    if (IsCommandActive()) return;  // some change them for a while
    for (auto& [name, value] : values_)
      if (const int set = GetShortVariable(name); set != value) store_.SetValue(name, value = set);
  }

 private:
  TRegProperty store_{kRegistryLocation, L"Window"};
  std::pair<const wchar_t*, int> values_[2]{{L"OSMODE", 0}, {L"ORTHOMODE", 0}};
};

// Ctrl+C in the terminal, its closing or the end of the session wants the window to close.
volatile sig_atomic_t isToldToClose = 0;

// What whoever started the program wants ignored (nohup) stays so.
void HandleClosingSignals(void (*handler)(int)) {
  for (const int number : {SIGINT, SIGTERM, SIGHUP}) {
    struct sigaction present;
    if (sigaction(number, nullptr, &present) == 0 && present.sa_handler != SIG_IGN) signal(number, handler);
  }
}

class MainWindow : public QMainWindow {
 public:
  MainWindow() {
    auto* split = new QSplitter(Qt::Vertical);
    split->addWidget(area_ = new DrawingArea);
    split->addWidget(commands_ = new CommandLine);
    split->setStretchFactor(0, 1);
    split->setSizes({700, 130});
    setCentralWidget(split);
    // With its frame it fits the screen: the command line is at its lower end.
    resize(QSize(1280, 860).boundedTo(screen()->availableSize() - QSize(20, 60)));
    SetMainWindows(this, area_);
    // The latest filter sees keys first: before that of the dialogs, which SetMainWindows has installed.
    qApp->installEventFilter(this);
    area_->setFocusProxy(commands_);  // whatever is typed over the drawing
    area_->setFocus();
    state_.callOnTimeout(this, [this] {
      ShowTitle();
      commands_->ShowTyped();
      settings_.Keep();
      if (isToldToClose && !QApplication::activeModalWidget()) close();
    });
    state_.start(100);
    ShowTitle();
    HandleClosingSignals([](int) { isToldToClose = 1; });
    connect(qApp, &QGuiApplication::commitDataRequest, this, &MainWindow::AskBeforeLogout,
            Qt::DirectConnection);
  }
  ~MainWindow() override {
    HandleClosingSignals(SIG_DFL);
    settings_.Keep();
    SetMainWindows(nullptr, nullptr);
  }

 protected:
  bool eventFilter(QObject* object, QEvent* event) override {
    // Keys of the whole window are typed into the command line. Edits that lie over the drawing and dialogs
    // beside it keep theirs, but for Ctrl+S.
    if (object != area_ && object != commands_ && object != this) {
      const bool saves = event->type() == QEvent::KeyPress && object->isWidgetType() &&
                         !QApplication::activeModalWidget() &&
                         static_cast<QKeyEvent*>(event)->matches(QKeySequence::Save);
      if (saves) commands_->Save();
      return saves;
    }
    if (event->type() == QEvent::KeyPress) return commands_->TakeKey(static_cast<QKeyEvent*>(event));
    if (event->type() == QEvent::InputMethod) {
      const auto& method = *static_cast<QInputMethodEvent*>(event);
      NoteInput(method);
      const QString done = ComposedText(method);
      // The last word also comes when a modal dialog opens.
      if (!done.isEmpty() && MainFrame()->IsWindowEnabled()) ActivateDrawing(true);
      commands_->TakeComposed(done, method.preeditString());
      return true;
    }
    return false;
  }

  void closeEvent(QCloseEvent* event) override {
    event->ignore();
    // What the user did before counts; then the timer closes.
    if (TheEditor().IsCatchingUp()) return void(isToldToClose = 1);
    if (MayClose()) TheEditor().Quit();
    isToldToClose = 0;  // also what came while it asked
  }

 private:
  bool MayClose() {
    for (const auto& document : acDocManager->Documents()) {
      if (!document->IsChanged()) continue;
      const CString question = L"是否将改动保存到 " + ShownPath(document->Path()) + L"？";
      const int answer = ::MessageBox(MainFrame(), question, L"vek", MB_YESNOCANCEL | MB_ICONQUESTION);
      if (answer == IDCANCEL) return false;
      if (answer == IDYES && !Save(*document)) return false;
    }
    return true;
  }

  // When the session closes the windows it is too late to ask.
  void AskBeforeLogout(QSessionManager& session) {
    if (session.allowsInteraction() && !MayClose()) session.cancel();
  }

  static bool Save(AcApDocument& document) {
    CString path = document.Path();
    if (document.Folder().IsEmpty()) path = document.AskForFile();
    if (path.IsEmpty()) return false;
    const CString question = ShownPath(document.Path()) + L" 打开后已被他人保存，覆盖吗？";
    const bool overNewer = document.IsFileNewer() && IsSameFile(path, document.Path());
    if (overNewer &&
        ::MessageBox(MainFrame(), question, L"vek", MB_YESNO | MB_ICONQUESTION | MB_DEFBUTTON2) != IDYES)
      return false;
    const CString error = document.Save(path, overNewer);
    if (!error.IsEmpty()) ::MessageBox(MainFrame(), error, L"vek", MB_OK | MB_ICONERROR);
    return error.IsEmpty();
  }

  void ShowTitle() {
    const auto* document = acDocManager->curDocument();
    const QString path = document ? QString::fromStdWString(document->Path().Std()) : QString();
    const QString title =
        path.isEmpty() ? "vek" : path.section('\\', -1) + (document->IsChanged() ? " *" : "") + " - vek";
    if (title != windowTitle()) setWindowTitle(title);
  }

  DrawingArea* area_;
  CommandLine* commands_;
  UserSettings settings_;
  QTimer state_;  // commands begin and end without a word
};

}  // namespace

int RunMainWindow() {
  // What a script has brought into sight stays so, whatever the shape of the window.
  const auto& before = CurrentView();
  const bool wasChosen = before.IsChosen();
  const AcDbExtents shown(before.ToWorld(0, before.Size().y), before.ToWorld(before.Size().x, 0));
  MainWindow window;
  window.show();
  if (wasChosen) CurrentView().LookAt(shown);
  TheEditor().SetHeadless(false);
  TheEditor().Run();
  return 0;
}
