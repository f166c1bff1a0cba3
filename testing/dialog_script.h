// For tests of dialogs: resources from a text, and steps that modal loops take as they take those of a
// script.
#pragma once

#include <QCoreApplication>
#include <QInputMethodEvent>
#include <QWidget>
#include <cstdlib>
#include <deque>
#include <filesystem>
#include <fstream>
#include <functional>
#include <string>

#include "platform/windows/toolkit/native_window.h"
#include "platform/windows/window/drawing_link.h"
#include "platform/windows/window/resources.h"

// Makes a resource script the current resources for the scope.
class TestResources {
 public:
  explicit TestResources(const std::string& script) {
    char name[] = "/tmp/vek_resources_XXXXXX";
    folder_ = mkdtemp(name);
    std::ofstream(folder_ + "/test.rc") << script;
    PushResources(handle = OpenResourceFolder(folder_));
    handle->Errors();
  }
  ~TestResources() {
    PopResources();
    std::filesystem::remove_all(folder_);
  }
  HINSTANCE handle;

 private:
  std::string folder_;
};

// Stands in for the drawing editor.
class TestEditor : public DrawingLink {
 public:
  TestEditor() : previous_(GetDrawingLink()) { SetDrawingLink(this); }
  ~TestEditor() override { SetDrawingLink(previous_); }

  bool IsWaiting() const override { return waiting; }
  void Post(const wchar_t* text) override {
    posted += text;
    NotePosted(text);
  }
  bool IsHeadless() const override { return true; }
  bool StepModal() override {
    if (steps.empty()) return false;
    const auto step = steps.front();
    steps.pop_front();
    step();
    return true;
  }
  bool IsAborting() const override { return aborting; }
  bool TakeBoxAnswer(const CString&, int& id) override {
    if (answers.empty()) return false;
    id = answers.front();
    answers.pop_front();
    return true;
  }
  bool TakeFileAnswer(CString& path) override {
    if (files.empty()) return false;
    path = files.front();
    files.pop_front();
    return true;
  }
  void DialogClosed(const CString& text) override { closed += text; }
  bool FilterMessage(MSG&) override { return false; }
  void Print(const wchar_t* text) override { printed += text; }

  bool waiting = false, aborting = false;
  std::deque<std::function<void()>> steps;
  std::deque<int> answers;
  std::deque<CString> files;
  CString posted, closed, printed;

 private:
  DrawingLink* const previous_;
};

// As an input method hands over what the user has composed in a window.
inline void Compose(CWnd& window, const QString& text) {
  QInputMethodQueryEvent query(Qt::ImEnabled);
  QCoreApplication::sendEvent(window.Native()->widget, &query);
  if (!query.value(Qt::ImEnabled).toBool()) return;
  QInputMethodEvent method;
  method.setCommitString(text);
  QCoreApplication::sendEvent(window.Native()->widget, &method);
}

// A step that must succeed.
#define WORK(id, action) EXPECT_EQ(WorkDialog(id, action), L"")
