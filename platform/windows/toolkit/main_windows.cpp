// The program's main window and its drawing view as windows of the layer.
#include <QApplication>
#include <memory>

#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/native_window.h"

namespace {

class MainWindow : public NativeWindow {
 public:
  using NativeWindow::NativeWindow;
  bool TakesFocus() const override { return true; }
  LRESULT Default(UINT message, WPARAM wParam, LPARAM lParam) override {
    if (message == WM_CLOSE) return 0;  // ends with the program
    return NativeWindow::Default(message, wParam, lParam);
  }
};

struct MainWindows {
  CWnd frame, view;
  MainWindow *frameWindow = nullptr, *viewWindow = nullptr;
  // Until the program shows its window. It stays: dialogs that were opened before belong to it.
  QWidget* standIn = nullptr;
};
MainWindows& Mains() {
  static auto* windows = new MainWindows;  // windows that outlive main() may still ask for it
  return *windows;
}

void Make() {
  auto& mains = Mains();
  if (mains.frameWindow) return;
  auto* frame = mains.standIn = new QWidget;
  auto* view = new QWidget(frame);
  mains.frameWindow =
      new MainWindow({&mains.frame, nullptr, WS_VISIBLE, -1, L"", CRect(0, 0, 1280, 800)}, frame);
  mains.viewWindow = new MainWindow(
      {&mains.view, mains.frameWindow, WS_CHILD | WS_VISIBLE, -1, L"", CRect(0, 60, 1280, 740)}, view);
  frame->setGeometry(0, 0, 1280, 800);
  view->setGeometry(0, 60, 1280, 680);
  Layer().active = mains.frameWindow;
  Layer().focus = mains.viewWindow;
}

}  // namespace

CWnd* MainFrame() {
  Make();
  return &Mains().frame;
}
CWnd* DrawingView() {
  Make();
  return &Mains().view;
}

void SetMainWindows(QWidget* frame, QWidget* view) {
  Make();
  auto& mains = Mains();
  mains.frameWindow->Replace(frame);
  mains.viewWindow->Replace(view);
  FollowMainWindows();
}

// The user moves and sizes the main window; the records follow.
void FollowMainWindows() {
  auto& mains = Mains();
  if (!mains.frameWindow || !mains.frameWindow->widget || !mains.viewWindow->widget) return;
  QWidget *frame = mains.frameWindow->widget, *view = mains.viewWindow->widget;
  const QPoint corner = frame->mapToGlobal(QPoint(0, 0)), inside = view->mapTo(frame, QPoint(0, 0));
  mains.frameWindow->place = CRect({corner.x(), corner.y()}, {frame->width(), frame->height()});
  mains.viewWindow->place = CRect({inside.x(), inside.y()}, {view->width(), view->height()});
}

bool IsMainWindow(const NativeWindow* window) {
  return window && (window == Mains().frameWindow || window == Mains().viewWindow);
}
