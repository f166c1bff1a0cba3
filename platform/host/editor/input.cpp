// The queue of all input, the stack of waits, and the idle loop.
#include "platform/host/editor/input.h"

#include <algorithm>
#include <utility>

#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/finding/selection.h"
#include "platform/host/finding/snaps.h"
#include "platform/host/view/drawing_view.h"
#include "platform/windows/window/drawing_link.h"
#include "platform/windows/window/window.h"

// Who holds the button and moves so far, in pixels, means two places.
static constexpr int dragDistance = 5;

// Two presses nearer to each other than this, in pixels, mean one place.
static constexpr double restDistance = 2.5;

// So often a command is told that its input has ended or its dialog is gone before it is aborted.
static constexpr int maxForcedAnswers = 12;

Editor& TheEditor() {
  static Editor* const editor = new Editor;  // outlives every static object that still prints or posts
  return *editor;
}

// False sends Ask on to fetch events; a Start that returns true ends the wait at once with its
// code.
bool Wait::Start(bool) {
  PrintText(Prompt().Std());
  return false;
}

// Runs one prompt: puts the wait on the stack, then fetches events until Take accepts one, and
// returns the wait's code. Waits nest, because a window pumped in here may ask something itself.
// An abort leaves as a CommandAbort exception, checked at each turn of the loop, so whatever sets
// aborting_ need only return to it.
int Editor::Ask(Wait& wait) {
  if (aborting_) throw CommandAbort();
  if (IsCommandActive()) TellRefusedChanges();
  Cover();
  waits_.push_back(&wait);
  wait.number_ = ++waitsSoFar_;
  // Takes the wait off the stack on every way out, the exception included; otherwise the stack
  // would keep a pointer to a wait that is gone.
  struct Removal {
    std::vector<Wait*>& waits;
    ~Removal() { waits.pop_back(); }
  } const removal{waits_};

  lastKey_ = 0;
  SetTypedText({});
  // A command that asks again after its dialog was closed gets the same closing input again,
  // unless one of that kind is still queued.
  if (closedDialog_ && !IsAnsweredByCode() && !IsQueued(closedDialog_->kind)) RepeatClosing();
  bool started = false;
  for (bool paused = false;;) {
    if (aborting_) throw CommandAbort();
    if (!started || wait.covered_) {
      if (overDrawing_) ActivateDrawing(false);  // may open a message box
      // Cleared only after ActivateDrawing, since the Start that follows also makes good what
      // covered the prompt during that call.
      wait.covered_ = false;
      // Start hears false the first time and true whenever it runs again because something had
      // covered the wait.
      if (wait.Start(std::exchange(started, true))) return wait.code;
      continue;
    }
    InputEvent event;
    if (!NextEvent(wait, event, paused)) continue;
    const CString prompt = wait.Prompt();
    // The second press of a double click is dropped if the first has just answered the same prompt
    // here. At a different prompt it counts.
    if (event.isDouble && IsAnswered(prompt, event.point)) continue;
    if (event.kind == InputEvent::Move || event.kind == InputEvent::Click) {
      // Comes before Take, so that monitors and the noted pointer are up to date when the wait
      // works with the point. For a click it also forgets the previous answer, which is set again
      // below if this one is taken.
      NotePointer(event);
      Monitor(event.point);
    }
    if (wait.Take(event)) {
      const bool isMissed = wait.code == RTERROR;
      // A press that ended in RTERROR is not remembered, so the second press of a double click
      // gets another try.
      if (event.kind == InputEvent::Click && !isMissed) answer_.emplace(event).text = prompt;
      lastKey_ = event.posted || event.kind == InputEvent::Line ? 0 : event.key;
      if (!answers_.empty() && event.kind == InputEvent::Escape) answers_.back()->cancelled = true;
      return wait.code;
    }
    if (onWaiting) onWaiting();
  }
}

// By the latest press, at this place: a double click puts no two marks on each other.
bool Editor::IsAnswered(const CString& prompt, const AcGePoint3d& point) const {
  // The distance is in drawing units: with 0.1 units to a pixel, presses less than 0.25 units
  // apart are one place.
  return answer_ && answer_->text == prompt &&
         answer_->point.distanceTo(point) < restDistance * CurrentView().PixelSize();
}

// Fetches an event for the wait, or does one piece of work that may bring one.
bool Editor::NextEvent(Wait& wait, InputEvent& event, bool& paused) {
  // After a Pause this wait takes its input from the queue until it ends; paused belongs to one
  // Ask, so the next prompt reads the prepared answers again.
  if (!paused && IsAnsweredByCode()) {
    auto& events = answers_.back()->events;
    // Prepared answers that have run out count as Escape, so the prompt doesn't take input the
    // user meant for something else.
    if (events.empty()) {
      event.kind = InputEvent::Escape;
      event.posted = true;
      return true;
    }
    event = events.front();
    events.pop_front();
    paused = event.kind == InputEvent::Pause;
    return !paused;
  }
  if (queue_.empty()) PumpWindows(false);
  if (!queue_.empty()) {
    event = queue_.front();
    queue_.pop_front();
    // Keys typed ahead are turned into text only now, because the waiting prompt decides what they
    // mean, for instance whether a blank ends the line.
    if (event.kind == InputEvent::Key) {
      if (TypeOverDrawing(event.key, event.text)) return false;  // a box has opened there since
      const auto typed = Type(event.key, event.text);
      if (typed) event = *typed;
      return typed.has_value();
    }
    // Letting go after a drag serves as a second click, but only for waits that want it; for the
    // others it is swallowed.
    if (event.kind != InputEvent::Release) return true;
    event.kind = InputEvent::Click;
    return wait.TakesRelease();
  }
  // Pumping may have covered the prompt. It must be started again before anything is answered or a
  // script goes on.
  if (wait.covered_) return false;
  if (closedDialog_) {
    RepeatClosing();
  } else if (const auto script = RunningScript(); script && script->Step()) {
    return false;
  } else if (headless_) {
    AnswerOutOfInput(wait);
  } else {
    if (script) scripts_.pop_front();  // the user goes on by hand
    PumpWindows(true);
  }
  return false;
}

// The dialog of the command is gone: what its closing posted comes before all that the user does meanwhile.
void Editor::RepeatClosing() {
  // The count is shared with the other forced answers and starts again only when a command ends or
  // the editor is idle. The thirteenth sets the abort, and Ask throws at its next turn.
  if (++forcedAnswers_ > maxForcedAnswers)
    aborting_ = true;
  else
    queue_.push_front(*closedDialog_);
}

// Nobody is there to answer: some prompts repeat on Escape, others on all but Escape.
void Editor::AnswerOutOfInput(const Wait& wait) {
  if (const auto script = RunningScript()) script->RanOut(wait.Prompt());
  if (++forcedAnswers_ > maxForcedAnswers) {
    aborting_ = true;
    return;
  }
  InputEvent event;
  // Answers 1 and 2 are Escape, 3 is Enter, 4 and 5 Escape, 6 Enter, and so on up to 12.
  event.kind = forcedAnswers_ % 3 == 0 ? InputEvent::Enter : InputEvent::Escape;
  event.key = event.kind == InputEvent::Enter ? VK_RETURN : VK_ESCAPE;
  Push(event);
}

// Queues no answer, as a dialog doesn't read the queue; it only reports to the script and counts
// towards the abort.
void Editor::ModalRanOut() {
  if (const auto script = RunningScript()) script->RanOut(L"dialog " + OpenDialogNames());
  if (++forcedAnswers_ > maxForcedAnswers) aborting_ = true;
}

// Without a user it returns as soon as nothing is left to do; otherwise it sleeps in PumpWindows
// until a message comes.
void Editor::Run() {
  while (!quitting_) {
    if (IdleStep()) continue;
    if (headless_) return;
    PumpWindows(true);
  }
}

// A running command is left through the exception at its next or current prompt; quitting_ stays
// set and then ends Run, though idling clears aborting_.
void Editor::Quit() {
  quitting_ = true;
  if (IsCommandActive()) aborting_ = true;
}

// Does one piece of work and returns true, or false if there was none. Command lines and input are
// merged by their numbers, then windows are pumped, and scripts step only when both queues are
// empty.
bool Editor::IdleStep() {
  // What a dialog asked beside any command is over too.
  aborting_ = false;
  forcedAnswers_ = 0;
  // A line numbered 7 runs before event 8, which then is there for its prompts; a line numbered 9
  // waits until 8 has been taken.
  closedDialog_.reset();
  // Input that came after the one that began a command belongs to its prompts.
  if (!commandLines_.empty() && (queue_.empty() || commandLines_.front().number < queue_.front().number)) {
    // Copied and removed before it runs, since the command may itself post lines and change the
    // queue.
    const CommandLine line = commandLines_.front();
    commandLines_.pop_front();
    Work(line);
    return true;
  }
  if (!queue_.empty()) {
    const InputEvent event = queue_.front();
    queue_.pop_front();
    // While this is set, a command line posted by TakeIdle gets the number of the event that
    // caused it.
    taken_ = event.number;
    TakeIdle(event);
    taken_ = 0;
    return true;
  }
  PumpWindows(false);
  if (!queue_.empty() || !commandLines_.empty()) return true;
  while (!scripts_.empty()) {
    try {
      if (scripts_.front()->Step()) return true;
    } catch (const CommandAbort&) {  // it failed while a dialog beside no command asked for something
    }
    // A script that failed takes those queued behind it along; one that merely ended makes way for
    // the next.
    const bool failed = scripts_.front()->HasFailed();
    scripts_.pop_front();
    if (failed) scripts_.clear();
  }
  return false;
}

// Shift is read here, when the input arrives, because it may be released before the event is
// taken. The number fixes the event's place among command lines.
void Editor::Push(InputEvent event) {
  event.number = ++inputSoFar_;
  event.withShift = GetKeyState(VK_SHIFT) < 0;
  queue_.push_back(std::move(event));
}

// A line that comes from event 5 is also numbered 5 and so runs before event 6 is taken; without
// such an event it goes behind all input so far. Lines with equal numbers keep the order in which
// they were posted.
void Editor::PostCommandLine(CommandLine line) {
  line.number = taken_ ? taken_ : ++inputSoFar_;
  const auto later = std::find_if(commandLines_.begin(), commandLines_.end(),
                                  [&](const CommandLine& other) { return other.number > line.number; });
  commandLines_.insert(later, std::move(line));
}

void Editor::Work(const CommandLine& line) {
  const auto script = RunningScript();
  if (!line.entity.isNull()) {
    if (!EditEntity(line.entity) && script) script->Fail(L"this entity has no edit command");
    return;
  }
  const bool known = RunCommand(line.text);
  // Enter repeats typed commands that exist; a mistyped name or a line posted by code leaves the
  // earlier one in place.
  if (known && line.typed) lastCommand_ = line.text;
  if (!known && line.typed && script) script->Fail(L"there is no command " + line.text);
}

void Editor::EditAt(const AcGePoint3d& point) {
  if (const auto hit = PickAt(ToUcs(point), nullptr); !hit.entity.isNull()) PostEdit(hit.entity);
}

// Input while no command runs: lines start commands, clicks choose entities for the next one.
void Editor::TakeIdle(const InputEvent& event) {
  if (event.kind == InputEvent::Move || event.kind == InputEvent::Click) NotePointer(event);
  switch (event.kind) {
    case InputEvent::Key:
      // Type never returns another Key, so this goes one level deep.
      if (const auto typed = Type(event.key, event.text)) TakeIdle(*typed);
      break;
    case InputEvent::Line:
      // Posted words were meant for a prompt and are dropped here. A key of 0, as for Ctrl+Z,
      // marks a line that Enter won't repeat.
      if (!event.posted) PostCommandLine(event.text, event.key != 0);
      break;
    case InputEvent::Enter:
      if (event.key && !RunningScript() && !lastCommand_.IsEmpty()) PostCommandLine(lastCommand_, true);
      break;
    case InputEvent::Escape:
      if (!event.posted) ClearFirstSelection();
      break;
    case InputEvent::Move:
    case InputEvent::Click:  // an exact point was meant for a prompt that is over
    case InputEvent::Release:
      if (!acDocManager->curDocument() || event.exact) break;
      event.isDouble ? EditAt(event.point) : ChooseFirstSelection(event);
      break;
    default:
      break;
  }
}

// Turns a window message into queued input. False means that the drawing link's filter has claimed
// it. The filter works on the copy and may change it, hence the comparisons with the original.
bool Editor::HandleMessage(MSG message, const wchar_t* characters, const InputEvent* exactClick) {
  const MSG original = message;
  if (GetDrawingLink()->FilterMessage(message)) return false;
  const auto point = [&] {
    // The exact point holds only while the position is unchanged; otherwise the pixels of the
    // changed message count.
    if (exactClick && message.lParam == original.lParam) return exactClick->point;
    return CurrentView().ToWorld(GET_X_LPARAM(message.lParam), GET_Y_LPARAM(message.lParam));
  };
  switch (message.message) {
    case WM_MOUSEMOVE:
      MovePointer(point());
      break;
    case WM_LBUTTONDBLCLK:  // also a click: who answers fast presses twice
    case WM_LBUTTONDOWN: {
      InputEvent click = exactClick ? *exactClick : InputEvent();
      click.point = point();
      click.isDouble = message.message == WM_LBUTTONDBLCLK;
      pressed_ = {GET_X_LPARAM(message.lParam), GET_Y_LPARAM(message.lParam)};
      PressPointer(click);
      break;
    }
    case WM_LBUTTONUP: {
      InputEvent release;
      release.kind = InputEvent::Release;
      release.point = point();
      const int x = GET_X_LPARAM(message.lParam) - pressed_.x, y = GET_Y_LPARAM(message.lParam) - pressed_.y;
      // Moved by 3 and 4 pixels, the distance is 5 and this is a plain click; by 4 and 4 it is
      // about 5.7 and the release is queued.
      if (std::hypot(x, y) > dragDistance) Push(release);
      break;
    }
    case WM_RBUTTONUP:
      TypeKey(VK_RBUTTON, L"");
      break;
    case WM_KEYDOWN: {
      const bool changed = message.message != original.message || message.wParam != original.wParam;
      const wchar_t typed[] = {static_cast<wchar_t>(message.wParam), 0};
      TypeKey(static_cast<int>(message.wParam), changed ? typed : characters);
      break;
    }
    case WM_MOUSEWHEEL: {
      // One notch of 120 shrinks the height to 0.8 of itself. The centre nears the pointer by the
      // same factor, so the point under it stays put: pointer at 10, centre at 20, new centre at
      // 18.
      const double factor = std::pow(0.8, static_cast<int16_t>(HIWORD(message.wParam)) / 120.0);
      const AcGePoint3d fixed = point();
      auto& view = CurrentView();
      view.Look(
          {fixed.x + (view.Centre().x - fixed.x) * factor, fixed.y + (view.Centre().y - fixed.y) * factor},
          view.Height() * factor);
      break;
    }
    default:
      break;
  }
  return true;
}

// Moves don't count: they answer nothing, and a resting hand would otherwise look like pending
// input.
bool Editor::HasInput() const {
  return std::any_of(queue_.begin(), queue_.end(),
                     [](const InputEvent& event) { return event.kind != InputEvent::Move; });
}

bool Editor::IsTypingAhead() const {
  return (IsCommandActive() && !IsWaiting()) || !commandLines_.empty() || HasInput();
}

bool Editor::IsCatchingUp() const {
  return IsWaiting() ? HasInput() : !IsCommandActive() && IsTypingAhead();
}

// F3 and F8 work at any time; the user is told.
static bool SwitchByKey(int key) {
  static constexpr struct {
    int key;
    const wchar_t* variable;
    int bit;
    const wchar_t *set, *cleared;
  } switches[] = {{VK_F3, L"OSMODE", snapsOff, L" <捕捉关>", L" <捕捉开>"},
                  {VK_F8, L"ORTHOMODE", 1, L" <正交开>", L" <正交关>"}};
  for (const auto& each : switches) {
    if (each.key != key) continue;
    // Flips one bit and keeps the others, so the chosen snap modes in OSMODE survive switching off
    // and on.
    const int value = GetShortVariable(each.variable) ^ each.bit;
    SetVariable(each.variable, value);
    PrintText(value & each.bit ? each.set : each.cleared);
    return true;
  }
  return false;
}

// While a command is busy or input is pending, the key is queued raw, behind what came before it;
// otherwise it edits the typed line at once, and only a finished line, Enter or Escape goes into
// the queue.
void Editor::TypeKey(int key, const wchar_t* characters) {
  if (SwitchByKey(key)) return;
  if (IsTypingAhead()) {
    InputEvent ahead;
    ahead.kind = InputEvent::Key;
    ahead.key = key;
    ahead.text = characters;
    Push(ahead);
  } else if (const auto event = Type(key, characters)) {
    Push(*event);
  }
}

// Keys that start a command when none runs.
static CString CommandOfKey(int key, const CString& characters) {
  if (key == VK_DELETE && !FirstSelection().empty()) return L"ERASE";
  return characters == L"\x1a" ? L"U" : characters == L"\x19" ? L"REDO" : L"";  // with Ctrl held Z, Y
}

// Applies a key to the typed line. Nothing is returned while the line is merely edited or
// recalled; an event comes back once the key ends it.
std::optional<InputEvent> Editor::Type(int key, const CString& characters) {
  InputEvent event;
  event.key = key;
  if (key == VK_UP || key == VK_DOWN) {
    const int count = static_cast<int>(typedLines_.size());
    // Counts back from the newest line: with three lines, Up shows the third, Up again the second,
    // and Down twice from there gives an empty line.
    recalled_ = std::clamp(recalled_ + (key == VK_UP ? 1 : -1), 0, count);
    SetTypedText(recalled_ > 0 ? typedLines_[count - recalled_] : CString());
    return std::nullopt;
  }
  if (key) recalled_ = 0;
  const bool blankIsText = IsWaiting() && TopWait()->BlankBelongsToText();
  if (typed_.IsEmpty() && !IsCommandActive()) event.text = CommandOfKey(key, characters);
  if (!event.text.IsEmpty()) {
    event.kind = InputEvent::Line;
    event.key = 0;  // Enter repeats the command before this one
  } else if (key == VK_ESCAPE) {
    SetTypedText({});
    event.kind = InputEvent::Escape;
  } else if (key == VK_RETURN || key == VK_RBUTTON || (key == VK_SPACE && !blankIsText)) {
    event.kind = typed_.IsEmpty() ? InputEvent::Enter : InputEvent::Line;
    event.text = typed_;
    // The same line entered twice running is kept once, and lines entered while a script runs are
    // not kept.
    const bool isNew = typedLines_.empty() || typedLines_.back() != typed_;
    if (isNew && !typed_.IsEmpty() && !RunningScript()) typedLines_.push_back(typed_);
    SetTypedText({});
  } else {
    const int end = typed_.GetLength();
    if (key == VK_HOME || key == VK_END)
      caret_ = key == VK_HOME ? 0 : end;
    else if (key == VK_LEFT || key == VK_RIGHT)
      caret_ = std::clamp(key == VK_LEFT ? caret_ - 1 : caret_ + 1, 0, end);
    else if (key == VK_DELETE)
      typed_.Delete(caret_);
    else if (key == VK_BACK && caret_ > 0)
      typed_.Delete(--caret_);
    else
      for (const wchar_t character : characters.Std())
        if (character >= L' ' && character != 0x7f) typed_.Insert(caret_++, CString(character));
    return std::nullopt;
  }
  PrintTyped(event.text.Std());
  return event;
}

void Editor::MovePointer(const AcGePoint3d& point, bool exact) {
  overDrawing_ = true;
  if (IsWaiting()) ActivateDrawing(false);
  InputEvent move;
  move.point = point;
  move.exact = exact;
  Push(move);
}

void Editor::PressPointer(const InputEvent& press) {
  overDrawing_ = true;
  ActivateDrawing(true);
  InputEvent event = press;
  event.isDouble = false;
  // The pointer's latest place is in the last queued event or, with an empty queue, in pointer_.
  // If it isn't the place of the press, a move goes first, so that the wait sees the pointer
  // arrive before the click.
  const bool isThere = queue_.empty()
                           ? pointer_ && pointer_->point == event.point
                           : queue_.back().kind == InputEvent::Move && queue_.back().point == event.point;
  if (event.exact || !isThere) {
    event.kind = InputEvent::Move;
    Push(event);
  }
  event.kind = InputEvent::Click;
  event.isDouble = press.isDouble;
  Push(event);
}

void Editor::NotePointer(const InputEvent& event) {
  if (event.kind == InputEvent::Click) answer_.reset();
  pointer_.emplace();
  pointer_->point = event.point;
  pointer_->exact = event.exact;
}

InputEvent Editor::RestingPointer() const {
  if (pointer_) return *pointer_;
  InputEvent rest;
  const auto centre = CurrentView().Centre();
  rest.point = {centre.x, centre.y, 0};
  return rest;
}

// Splits the text: a blank ends a word for a prompt, a line end makes the word a command line, and
// a blank or line end without a word is Enter. So "A B\n" gives the word A and the command line B.
void Editor::Post(const wchar_t* text) {
  if (!text) return;
  NotePosted(text);
  int escapes = 0;
  CString word;
  const auto push = [&](InputEvent::Kind kind) {
    InputEvent event;
    event.kind = kind;
    event.text = word;
    event.posted = true;
    // A word equal to the posted one that is last in the queue is not queued again. Words also
    // need a prompt or a command to go to, else they are dropped.
    const bool repeated = kind == InputEvent::Line && !queue_.empty() && queue_.back().posted &&
                          queue_.back().kind == kind && queue_.back().text == word;
    if (!repeated && (IsWaiting() || IsCommandActive())) Push(event);
    word.Empty();
  };
  for (const wchar_t* c = text; *c; c++) {
    if (*c == 27) {
      escapes++;
    } else if (*c == L' ') {
      push(word.IsEmpty() ? InputEvent::Enter : InputEvent::Line);
    } else if (*c == L'\n' || *c == L'\r') {
      if (word.IsEmpty())
        push(InputEvent::Enter);
      else
        PostCommandLine(word, false);
      word.Empty();
    } else {
      word += *c;
    }
  }
  if (!word.IsEmpty()) push(InputEvent::Line);

  const auto undelivered = std::count_if(queue_.begin(), queue_.end(), [](const InputEvent& event) {
    return event.posted && event.kind == InputEvent::Escape;
  });
  // No more than two posted Escapes are outstanding: if the text has three and one is still
  // queued, one is added.
  if (IsWaiting())
    for (auto i = undelivered; i < std::min(escapes, 2); i++) push(InputEvent::Escape);
}

bool Editor::IsQueued(InputEvent::Kind kind) const {
  return std::any_of(queue_.begin(), queue_.end(),
                     [&](const InputEvent& event) { return event.kind == kind; });
}

// Code answers only waits begun after BeginAnswers noted the depth; a prompt that was already open
// below stays with the user.
bool Editor::IsAnsweredByCode() const {
  return !answers_.empty() && waits_.size() > answers_.back()->depth;
}

// An Escape anywhere in the text counts as cancelling, blanks alone as Enter. Other text isn't
// remembered, as Post has it in hand.
void Editor::DialogClosed(const CString& posted) {
  if (!IsWaiting() || posted.IsEmpty()) return;
  InputEvent event;
  event.posted = true;
  if (posted.Find(static_cast<wchar_t>(27)) >= 0)
    event.kind = InputEvent::Escape;
  else if (CString(posted).Trim().IsEmpty())
    event.kind = InputEvent::Enter;
  else
    return;
  closedDialog_ = event;
}

void Editor::BeginAnswers(Answers& answers) {
  answers.depth = waits_.size();
  answers_.push_back(&answers);
}

void Editor::EndAnswers(Answers& answers) {
  // Removed by address, so it does no harm if answers end in another order than they began.
  std::erase(answers_, &answers);
}

void Editor::Monitor(const AcGePoint3d& point) {
  tooltip_.Empty();
  auto* document = acDocManager->curDocument();
  if (!document) return;
  const auto monitors = document->inputPointManager()->Monitors();  // one may remove itself
  for (auto* monitor : monitors) {
    AcEdInputPointMonitorResult result;
    monitor->monitorInputPoint(AcEdInputPoint(document, point), result);
    tooltip_ += result.additionalTooltipString();
  }
}

void Editor::CommandEnded() {
  // Posted input was for the prompts of this command and goes with it; what the user typed ahead
  // stays for the next one.
  std::erase_if(queue_, [](const InputEvent& event) { return event.posted; });
  closedDialog_.reset();
  forcedAnswers_ = 0;
  aborting_ = false;
  tooltip_.Empty();
  SetTypedText({});
}

void Editor::AddScript(std::shared_ptr<Script> script) {
  // Finished scripts go first, so that they don't stand in front of the new one.
  std::erase_if(scripts_, [](const auto& earlier) { return earlier->IsDone(); });
  scripts_.push_back(std::move(script));
}
