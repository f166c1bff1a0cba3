// The one way of all texts to the command line.
#include "platform/host/editor/transcript.h"

#include "platform/host/editor/editor.h"

static std::wstring& Text() {
  static std::wstring text;
  return text;
}
static std::function<void(const std::wstring&)>& Callback() {
  static std::function<void(const std::wstring&)> callback;
  return callback;
}

const std::wstring& Transcript() {
  return Text();
}

void ClearTranscript() {
  Text().clear();
}

void SetTranscriptCallback(std::function<void(const std::wstring&)> printed) {
  Callback() = std::move(printed);
}

void PrintText(const std::wstring& text) {
  if (text.empty()) return;
  Text() += text;
  if (Callback()) Callback()(text);
}

int acedPrompt(const wchar_t* text) {
  if (text) PrintText(text);
  return RTNORM;
}
