// The makers of all control kinds.
#pragma once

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

// A window of the kind, with an object of the class when nobody brought one.
template <class Window, class Object>
NativeWindow* MakeOf(const NativeWindow::Making& making) {
  auto* window = new Window(making);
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
