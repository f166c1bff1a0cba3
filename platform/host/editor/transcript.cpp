// The one way of all texts to the command line.
#include "platform/host/editor/transcript.h"

#include <utility>

#include "platform/host/editor/editor.h"

// Collects printed text in one string and passes each piece on to a callback if one is set. Typed
// input and EndLine do not print a line break themselves; they set a flag that the next PrintText
// turns into one.
static std::wstring& Text() {
  static std::wstring text;
  return text;
}
// Built on first use, so it can be set even while other static objects are being constructed.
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

static bool lineHasEnded = false;

static void Add(const std::wstring& text) {
  Text() += text;
  if (Callback()) Callback()(text);
}

void EndLine() {
  lineHasEnded = true;
}

void PrintTyped(const std::wstring& text) {
  if (!text.empty()) Add(text);
  EndLine();
}

void PrintText(const std::wstring& text) {
  if (text.empty()) return;
  // The exchange stands first so that the flag is used up even when the text brings its own line
  // break. Otherwise a second break would follow later.
  const bool breaks = std::exchange(lineHasEnded, false) && text.front() != L'\n';
  Add(breaks ? L'\n' + text : text);
}

int acedPrompt(const wchar_t* text) {
  if (text) PrintText(text);
  return RTNORM;
}
