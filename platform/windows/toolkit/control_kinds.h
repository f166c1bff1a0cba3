// The makers of all control kinds.
#pragma once

#include <QPainter>

#include "platform/windows/toolkit/native_window.h"

NativeWindow* MakeStatic(const NativeWindow::Making& making);
NativeWindow* MakeButton(const NativeWindow::Making& making);
NativeWindow* MakeEdit(const NativeWindow::Making& making);
NativeWindow* MakeCombo(const NativeWindow::Making& making);
NativeWindow* MakeListBox(const NativeWindow::Making& making);
NativeWindow* MakeListView(const NativeWindow::Making& making);
NativeWindow* MakeTree(const NativeWindow::Making& making);
NativeWindow* MakeTabs(const NativeWindow::Making& making);
NativeWindow* MakeSpin(const NativeWindow::Making& making);
NativeWindow* MakeToolBar(const NativeWindow::Making& making);

// The widget of a control that the layer paints itself: it shows what the window's Paint draws.
template <class Window>
class Painted : public QWidget {
 public:
  Painted(Window* window, QWidget* parent) : QWidget(parent), window_(window) {}

 protected:
  void paintEvent(QPaintEvent*) override {
    QPainter painter(this);
    window_->Paint(painter, rect());
  }

 private:
  Window* window_;
};

// A window of the kind at its place, with an object of the class when nobody brought one.
template <class Window, class Object>
NativeWindow* MakeOf(const NativeWindow::Making& making) {
  auto* window = new Window(making);
  window->widget->setGeometry(ToQt(window->place));
  if (!making.object) {
    window->own = std::make_unique<Object>();
    window->Attach(window->own.get());
  }
  return window;
}

// A picture of the resources; null when there is none (the user has been told).
QImage ResourceImage(const char* kind, UINT id);
// Texts of labels and buttons: "&&" is one sign, a single "&" marks a key and is not shown.
QString PlainLabel(const CString& text);
