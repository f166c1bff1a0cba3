// Message filters, and the editor as the dialogs see it.
#include <algorithm>

#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/script.h"
#include "platform/windows/window/drawing_link.h"

// Keeps the list of message filters and connects the dialogs with the editor. EditorLink passes
// what a dialog asks or reports on to the editor, or to the script that is running, and offers
// each message to the filters. The editor's constructor installs the link, and a static reference
// at the end of the file makes that happen at the start of the program.
static std::vector<MessageFilter>& Filters() {
  static std::vector<MessageFilter> filters;
  return filters;
}

const std::vector<MessageFilter>& MessageFilters() {
  return Filters();
}

int acedRegisterFilterWinMsg(MessageFilter filter) {
  auto& filters = Filters();
  // Null and a filter that is in already are refused, so no filter is called twice for one
  // message.
  if (!filter || std::find(filters.begin(), filters.end(), filter) != filters.end()) return 0;
  filters.push_back(filter);
  return 1;
}

int acedRemoveFilterWinMsg(MessageFilter filter) {
  return std::erase(Filters(), filter) > 0;
}

namespace {
class EditorLink : public DrawingLink {
 public:
  bool IsWaiting() const override { return TheEditor().IsWaiting(); }
  void Post(const wchar_t* text) override { TheEditor().Post(text); }
  bool IsHeadless() const override { return TheEditor().IsHeadless(); }
  bool IsAborting() const override { return TheEditor().IsAborting(); }
  void DialogClosed(const CString& posted) override { TheEditor().DialogClosed(posted); }
  void Print(const wchar_t* text) override { acedPrompt(text); }

  void ModalBegins() override { TheEditor().Cover(); }

  // True means that the script has worked a step for the open dialog. Without a user nobody else
  // could close it, so when the script has nothing to offer the editor is told to cancel.
  bool StepModal() override {
    if (IsAborting()) return false;
    TheEditor().Cover();
    // The copied pointer keeps the script alive through its step, even if the editor drops it
    // meanwhile.
    const auto script = TheEditor().RunningScript();
    try {
      if (script && script->StepModal()) return true;
    } catch (const CommandAbort&) {
      return false;  // the next wait throws it again
    }
    if (IsHeadless() && !IsAborting()) TheEditor().ModalRanOut();
    return false;
  }
  bool TakeBoxAnswer(const CString& text, int& buttonId) override {
    // Even a box that the script answers covers the prompt, which is then printed again.
    TheEditor().Cover();
    const auto script = TheEditor().RunningScript();
    return script && script->TakeBoxAnswer(text, buttonId);
  }
  bool TakeFileAnswer(CString& path) override {
    TheEditor().Cover();
    const auto script = TheEditor().RunningScript();
    return script && script->TakeFileAnswer(path);
  }
  bool FilterMessage(MSG& message) override {
    const auto filters = Filters();  // one may remove itself
    // The first filter that returns TRUE ends the round. Those behind it see what earlier ones
    // have changed.
    return std::any_of(filters.begin(), filters.end(),
                       [&](MessageFilter filter) { return filter(&message); });
  }
};
}  // namespace

Editor::Editor() {
  // Static, because only its address is handed over and it must stay valid.
  static EditorLink link;
  SetDrawingLink(&link);
}

// Dialogs find the editor from the start of the program.
[[maybe_unused]] static Editor& startedEditor = TheEditor();
