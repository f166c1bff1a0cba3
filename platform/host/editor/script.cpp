// Works scripts: every step becomes what the same act of a user would be.
#include "platform/host/editor/script.h"

#include <utility>

#include "platform/host/drawing/shown.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/hit_tests.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/files/surroundings.h"
#include "platform/windows/window/drawing_link.h"
#include "platform/windows/window/window.h"

// Turns the lines of a script into mouse messages, key presses, dialog actions and setting
// changes. AddLines queues the steps; whoever waits calls Step, StepModal, TakeBoxAnswer or
// TakeFileAnswer, which take from the front of the same queue. Step hands a line to Work and
// WorkStep, and a text that comes back from there ends the script through Fail. Some steps put
// further lines at the front of the queue or leave keys to be typed, so one line can take several
// calls. The first failure is kept, and nothing is worked after it.
static std::vector<SettingHandler>& SettingHandlers() {
  static std::vector<SettingHandler> handlers;
  return handlers;
}

void AddSettingHandler(SettingHandler handler) {
  SettingHandlers().push_back(handler);
}

// Takes the first word off; one in quotes may hold blanks.
static CString TakeWord(CString& rest) {
  rest.TrimLeft();
  const bool quoted = rest.GetLength() > 0 && rest.GetAt(0) == L'"';
  const int end = quoted ? rest.Find(L'"', 1) : rest.FindOneOf(L" \t");
  // In Mid, quoted counts as 1 and skips the opening quote: for "a b" c the closing quote is at 4,
  // so Mid(1, 3) gives a b and the rest becomes c. Without a closing quote the word is all that is
  // left.
  const CString word = end < 0 ? (quoted ? rest.Mid(1) : rest) : rest.Mid(quoted, end - quoted);
  rest = end < 0 ? CString() : rest.Mid(end + 1).TrimLeft();
  return word;
}

Script::Script(const CString& name, const CString& steps) : name_(name) {
  AddLines(steps);
}

void Script::AddLines(const CString& steps) {
  // Counts on from the step worked last, so steps that FurtherSteps makes up get numbers after it.
  // For a new script number_ is 0 and the first line is 1.
  int number = number_;
  for (int start = 0; start <= steps.GetLength();) {
    int end = steps.Find(L'\n', start);
    if (end < 0) end = steps.GetLength();
    CString line = steps.Mid(start, end - start);
    start = end + 1;
    number++;
    // On the right only the carriage return goes. Blanks at the end stay, since a text step types
    // its rest as it stands.
    line.TrimLeft().TrimRight(L"\r");
    // Skipped lines have been counted already, so messages give the number that an editor shows.
    if (line.IsEmpty() || line.GetAt(0) == L'#') continue;
    const int blank = line.FindOneOf(L" \t");
    lines_.push_back(
        {number, blank < 0 ? line : line.Left(blank), blank < 0 ? CString() : line.Mid(blank + 1)});
  }
}

bool Script::HasStepFor(Asker asker) {
  // Further steps are asked for only when the queue is empty, and they may be empty too; the
  // answer therefore looks at the queue again.
  if (lines_.empty()) AddLines(FurtherSteps(asker));
  return !lines_.empty();
}

CString Script::Place() const {
  return Formatted(L"%s:%d", name_, number_);
}

// What the user reads before the caret: callers often print the question first and ask with an empty prompt.
static CString ShownPrompt() {
  const auto* wait = TheEditor().TopWait();
  if (!wait) return {};
  CString prompt = wait->Prompt();
  // Trim works on the copy, so a prompt of blanks counts as empty and the printed text is searched
  // instead.
  if (!prompt.Trim().IsEmpty()) return prompt;
  const auto& printed = Transcript();
  const size_t end = printed.find_last_not_of(L"\n ");
  if (end == std::wstring::npos) return {};
  const size_t start = printed.find_last_of(L'\n', end);
  // Takes the last printed line that is not blank. Where no line break comes before it, start is
  // npos and end - start wraps round to end + 1, the right length from 0.
  return printed.substr(start == std::wstring::npos ? 0 : start + 1, end - start);
}

void Script::Fail(const CString& message) {
  // Only the first failure counts; later ones are mostly its consequences.
  if (HasFailed()) return;
  failure_ = Place() + L": " + message;
  // Read before Abort, so that the message names the prompt at which the step failed.
  const CString prompt = ShownPrompt();
  if (!prompt.IsEmpty()) failure_ += L" (waiting: " + prompt + L")";
  lines_.clear();
  keys_.Empty();
  enterKeys_ = false;
  TheEditor().Abort();
}

// Records the failure without Abort. The prompt given by the caller is used only when ShownPrompt
// finds nothing.
void Script::RanOut(const CString& prompt) {
  if (HasFailed()) return;
  const CString shown = ShownPrompt();
  failure_ = Place() + L": out of input at " + (shown.IsEmpty() ? CString(prompt).Trim() : shown);
}

void Script::Refused(const CString& message) {
  // Kept until the next call of Step judges it. A message of blanks only becomes empty and so
  // counts as no refusal.
  refusal_ = CString(message).Trim();
}

void ReportRefusal(const CString& message) {
  PrintText(message.Std());
  if (const auto script = TheEditor().RunningScript()) script->Refused(message);
}

void Script::Note(const CString& note) {
  notes_ += Place() + L": " + note + L"\n";
}

bool Script::Step() {
  if (HasFailed()) return false;
  // Looks only at steps already queued: FurtherSteps is not asked for a refused step here.
  if (!refusal_.IsEmpty() && !NextIs(L"refused")) {
    // The exchange empties refusal_ while it builds the message, so the refusal is not reported a
    // second time.
    Fail(L"refused: " + std::exchange(refusal_, {}));
    // After the Fail of this class the answer is false. Fail is virtual, though, and with an
    // override that records no failure the script goes on.
    return !HasFailed();
  }
  // One key for each call, so whatever waits can handle it before the next one comes.
  if (enterKeys_) {
    const CString error = TypeNextKey();
    if (!error.IsEmpty()) Fail(error);
    return true;
  }
  if (!HasStepFor(Asker::kPrompt)) return false;
  // A copy, taken off the queue before it is worked: Run and WorkControls put lines at the front,
  // and Fail clears the queue.
  const Line line = lines_.front();
  lines_.pop_front();
  return Work(line);
}

bool Script::StepModal() {
  if (HasFailed() || !HasStepFor(Asker::kDialog)) return false;
  const Line line = lines_.front();
  lines_.pop_front();
  // Set before Fail, because Place builds the message from it.
  number_ = line.number;
  if (line.step == L"dlg" || line.step == L"set") return Work(line);
  Fail(L"dialog " + OpenDialogNames() + L" waits, it cannot take the step " + line.step);
  return !HasFailed();
}

bool Script::TakeBoxAnswer(const CString& text, int& buttonId) {
  if (HasFailed()) return false;
  PrintText(L"\n" + text.Std());
  // The answer is not needed: this only fills an empty queue, and NextIs then looks at what is
  // there.
  HasStepFor(Asker::kBox);
  if (!NextIs(L"box")) {
    CString line = text;
    // Brings the text of the box onto one line, as each note is one: A, a line break and B become
    // A B.
    line.Replace(L"\r", L"");
    line.Replace(L"\n", L" ");
    Note(L"a message box took its default answer: " + line);
    // False leaves the box to its default answer. That is noted but does not fail the script, and
    // the waiting step stays in the queue.
    return false;
  }
  number_ = lines_.front().number;
  // Read before pop_front, which destroys the line. A text that is no number fails the script and
  // the box gets no answer from it.
  const bool isNumber = ParseInteger(lines_.front().rest, buttonId);
  lines_.pop_front();
  if (!isNumber) Fail(L"box wants the number of a button");
  return isNumber;
}

bool Script::TakeFileAnswer(CString& path) {
  if (HasFailed()) return false;
  HasStepFor(Asker::kFile);
  if (!NextIs(L"file")) {
    Note(L"a file dialog was cancelled");
    return false;
  }
  number_ = lines_.front().number;
  CString names = lines_.front().rest.Trim();
  lines_.pop_front();
  path.Empty();
  // For a|b the first round adds the path of a and a bar; the second finds no bar, adds the path
  // of b and ends the loop. Each name goes through PathFromStart by itself.
  for (int bar = 0; bar >= 0; names = names.Mid(bar + 1)) {  // stands between several
    bar = names.Find(L'|');
    path += PathFromStart(names.Left(bar < 0 ? names.GetLength() : bar)) + (bar < 0 ? L"" : L"|");
  }
  return true;
}

// The pointer and the keys of the script are those that handlers read.
static void PlacePointer(const AcGePoint3d& world) {
  const auto pixel = CurrentView().ToPixel(world);
  POINT point{static_cast<LONG>(std::lround(pixel.x)), static_cast<LONG>(std::lround(pixel.y))};
  // Without a window the position stays in pixels of the view.
  if (const auto* view = DrawingView()) view->ClientToScreen(&point);
  SetPointer(point.x, point.y);
}

// Hands the message straight to the editor, not to the queue of Windows. The event goes along
// because lParam holds whole pixels only, while event.point keeps the exact world point.
static void SendMouse(UINT kind, const InputEvent& event, WPARAM wParam = 0) {
  const auto pixel = CurrentView().ToPixel(event.point);
  MSG message;
  message.hwnd = DrawingView();
  message.message = kind;
  // For buttons this is the mask of those held down: 1 for left, 2 for right, 0 when the button
  // comes up.
  message.wParam = wParam;
  message.lParam = MAKELPARAM(static_cast<int>(std::lround(pixel.x)), static_cast<int>(std::lround(pixel.y)));
  TheEditor().HandleMessage(message, L"", &event);
}

// A key for the drawing: an edit box laid over the view has it, else the prompt.
static void PressKey(int key, const wchar_t* characters) {
  // The key counts as down only while it is handled, so handlers that ask for its state see it
  // pressed.
  SetKeyState(key, true);
  if (!TypeOverDrawing(key, characters)) {
    MSG message;
    message.hwnd = DrawingView();
    message.message = WM_KEYDOWN;
    message.wParam = key;
    TheEditor().HandleMessage(message, characters);
  }
  SetKeyState(key, false);
}

CString Script::TypeNextKey() {
  // Fixed when the first key is typed, not when the step is read. All further keys must find the
  // same wait.
  if (!typedInto_) typedInto_ = TheEditor().WaitNumber();
  if (TheEditor().WaitNumber() != typedInto_) {  // something ended the prompt before the text was whole
    // Drops the other characters and the Enter without an error, so that they do not answer a
    // prompt they were not meant for.
    keys_.Empty();
    enterKeys_ = false;
  } else if (keys_.IsEmpty()) {
    // Cleared before the key goes out: if handling Enter pulls the next step, this text already
    // counts as typed.
    enterKeys_ = false;
    PressKey(VK_RETURN, L"");
  } else {
    const wchar_t character[] = {keys_.GetAt(0), 0};
    // Taken off before it is pressed, for the same reason. The text ab thus needs three calls: a,
    // b and Enter.
    keys_.Delete(0);
    PressKey(VirtualKeyOf(*character), character);
  }
  return {};
}

static bool ReadPoint(const CString& text, AcGePoint3d& world) {
  TypedPoint typed;
  // Relative points count from LASTPOINT as it is now. On failure world stays untouched.
  if (!ParsePoint(text, GetPointVariable(L"LASTPOINT"), typed)) return false;
  world = typed.isWorld ? typed.point : ToWorld(typed.point);
  return true;
}

CString Script::Point(const CString& step, const CString& rest) {
  InputEvent event;
  if (!ReadPoint(rest, event.point)) return L"this is no point: " + rest;
  PlacePointer(event.point);
  if (step == L"pt") {
    // Only pt needs a waiting prompt; click and move go out as mouse messages in any case.
    if (!TheEditor().IsWaiting()) return L"nothing waits for a point";
    event.exact = true;
    TheEditor().PressPointer(event);
    return {};
  }
  // The move comes first, so a click happens where the pointer already is.
  SendMouse(WM_MOUSEMOVE, event);
  if (step == L"click") {
    SendMouse(WM_LBUTTONDOWN, event, 1);
    SendMouse(WM_LBUTTONUP, event);
  }
  return {};
}

// H: a handle, L for the entity made last, or a point on it.
static AcDbObjectId FindEntity(const CString& name, std::optional<AcGePoint3d>& at) {
  AcGePoint3d point;
  // A point is tried first, then L, then a handle. Only a point fills at, and what lies there
  // decides the entity.
  if (ReadPoint(name, point)) {
    at = point;
    return PickAt(ToUcs(point), nullptr).entity;
  }
  auto* database = acdbHostApplicationServices()->workingDatabase();
  if (!database) return {};
  if (name.CompareNoCase(L"L") == 0) return LastEntity(*database);
  // Handles are hexadecimal: 2F is 2 * 16 + 15 = 47. An id without a live entity is answered as
  // null, like a point with nothing under it.
  const AcDbObjectId id(database->Number(), std::wcstoull(name, nullptr, 16));
  return AcDbEntity::cast(LiveObject(id)) ? id : AcDbObjectId();
}

// Some point on what the entity draws.
static AcGePoint3d PointOn(AcDbObjectId id) {
  const auto* entity = AcDbEntity::cast(LiveObject(id));
  if (!entity) return {};
  Picture room;
  for (const auto& drawn : ShownPart(*entity, room).shapes) {
    // For a text this is its middle: half its width along it and half its height up.
    if (const auto* text = std::get_if<DrawnText>(&drawn.shape))
      return text->origin + text->along * (text->width / 2) + text->up * (text->look.height / 2);
    const auto curves = CurvesOf(std::get<DrawnPath>(drawn.shape));
    // The first path with curves decides. Paths without any are passed over, and an entity that
    // draws nothing gives a default point.
    if (!curves.empty()) return curves[0].PointAt(0.5);
  }
  return {};
}

CString Script::Pick(const CString& rest) {
  CString words = rest;
  const CString name = TakeWord(words);
  std::optional<AcGePoint3d> at;
  InputEvent event;
  event.entity = FindEntity(name, at);
  if (event.entity.isNull()) return L"there is no entity " + name;
  // A point given after the entity wins over the one that found it. With neither, PointOn chooses
  // one.
  if (!words.IsEmpty()) {
    AcGePoint3d point;
    if (!ReadPoint(words, point)) return L"this is no point: " + words;
    at = point;
  }
  event.point = at ? *at : PointOn(event.entity);
  PlacePointer(event.point);
  SendMouse(WM_MOUSEMOVE, event);
  SendMouse(WM_LBUTTONDOWN, event, 1);
  SendMouse(WM_LBUTTONUP, event);
  return {};
}

CString Script::Window(const CString& rest) {
  CString words = rest;
  InputEvent corners[2];
  // Both corners are read before anything is sent, so a mistake in the second does not leave a
  // window half drawn.
  for (auto& corner : corners) {
    const CString word = TakeWord(words);
    if (!ReadPoint(word, corner.point)) return L"this is no point: " + word;
    corner.corner = true;
  }
  for (const auto& corner : corners) {
    PlacePointer(corner.point);
    SendMouse(WM_MOUSEMOVE, corner);
    SendMouse(WM_LBUTTONDOWN, corner, 1);
    SendMouse(WM_LBUTTONUP, corner);
  }
  return {};
}

CString Script::Run(const CString& words) {
  if (IsCommandActive()) return L"a command is still running";
  CString rest = words;
  const CString name = TakeWord(rest);
  // The answers go before the steps already queued and keep the number of this line, so a failure
  // names the run step. For example, run NAME 1,2 . "a b" queues pt 1,2, then enter, then text a
  // b.
  std::vector<Line> answers;
  while (!rest.IsEmpty()) {
    // Looked at before TakeWord removes the quotes: a quoted point or dot is typed as text.
    const bool quoted = rest.GetAt(0) == L'"';
    const CString word = TakeWord(rest);
    TypedPoint point;
    // Only tests whether the word has the form of a point. The pt step reads it again when it is
    // worked, so @1,0 counts from the last point of that moment.
    if (quoted || !ParsePoint(word, {}, point))
      answers.push_back({number_, word == L"." && !quoted ? L"enter" : L"text", word});
    else
      answers.push_back({number_, L"pt", word});
  }
  lines_.insert(lines_.begin(), answers.begin(), answers.end());
  // Posted, not run at once: the answers are already queued when the command asks for them.
  TheEditor().PostCommandLine(name, true);
  return {};
}

CString Script::Modifier(const CString& rest) {
  CString words = rest;
  const CString key = TakeWord(words);
  const CString state = TakeWord(words);
  const bool control = key == L"ctrl";
  if ((!control && key != L"shift") || (state != L"on" && state != L"off"))
    return L"mod wants ctrl or shift, on or off";
  // The key keeps this state for the steps that follow, until a step turns it off. PressInDrawing
  // reads it for letters typed with Ctrl.
  SetKeyState(control ? VK_CONTROL : VK_SHIFT, state == L"on");
  return {};
}

// Works the first action and leaves the others for the next steps, so that what it posts is delivered in
// between.
CString Script::WorkControls(const CString& rest) {
  CString words = rest;
  const CString dialog = TakeWord(words);
  // Finds where the second action begins: a word after a blank, outside quotes, that names an
  // action. In click 5 type 7 "a b" that is type at 8, so click 5 is worked now and the rest waits
  // as a dlg step of its own.
  int next = -1;
  bool quoted = false;
  for (int i = 1; i < words.GetLength() && next < 0; i++) {
    if (words[i] == L'"') quoted = !quoted;
    // The name of a key may be that of an action: right.
    if (quoted || words[i - 1] != L' ' || words.Left(i).Right(4) == L"key ") continue;
    const int end = words.Find(L' ', i);
    if (IsDialogAction(words.Mid(i, end < 0 ? -1 : end - i))) next = i;
  }
  // Repeats the dialog's name and the line number, so the remainder is a complete step and its
  // failures name the same line.
  if (next > 0) lines_.push_front({number_, L"dlg", dialog + L" " + words.Mid(next)});
  CString action = next > 0 ? words.Left(next) : words;
  TheEditor().PointerLeft();
  return WorkDialog(dialog, action.Trim());
}

CString Script::Expect(const CString& rest) {
  if (!TheEditor().IsWaiting()) return L"nothing waits, expected " + rest;
  // Both are searched, since the wait may have an empty prompt while the question was printed
  // before. The line break keeps a match from running across the two.
  const CString whole = TheEditor().TopWait()->Prompt() + L"\n" + ShownPrompt();
  return whole.Find(CString(rest).Trim()) >= 0 ? CString() : L"expected " + rest;
}

CString Script::Set(const CString& rest) {
  CString value = rest;
  const CString name = TakeWord(value);
  value.TrimRight();
  return ChangeSetting(name, value);
}

CString ChangeSetting(const CString& name, const CString& value) {
  bool isKnown = true;
  // Names are tried in a fixed order: ApplySetting, then the handlers in the order they were
  // added, then the system variables. The first that knows the name decides, also when it refuses
  // the value.
  CString error = ApplySetting(name, value, isKnown);
  if (isKnown) return error;
  // Emptied because a handler that takes the value may leave error as it is, and any text left
  // there would count as a refusal.
  error.Empty();
  for (const auto handler : SettingHandlers())
    if (handler(name, value, error)) return error;
  if (!HasVariable(name)) return L"there is no setting " + name;
  return SetVariableFromText(name, value, error) ? CString() : error;
}

CString Script::Edit(const CString& rest) {
  if (IsCommandActive()) return L"a command is still running";
  std::optional<AcGePoint3d> at;
  const AcDbObjectId entity = FindEntity(CString(rest).Trim(), at);
  if (entity.isNull()) return L"there is no entity " + rest;
  PlacePointer(at ? *at : PointOn(entity));
  // Only posted here, so the step ends before the edit begins.
  TheEditor().PostEdit(entity);
  return {};
}

CString Script::Text(const CString& rest) {
  // With nothing waiting, a text goes to the command line, where one word can start a command but
  // answers after it cannot follow.
  if (!TheEditor().IsWaiting() && CString(rest).Trim().Find(L' ') >= 0)
    return L"no command runs: run starts one with answers";
  ActivateDrawing(true);
  // Nothing is typed yet: Step sends these keys one by one and then Enter. An empty text is Enter
  // alone.
  keys_ = rest;
  enterKeys_ = true;
  typedInto_.reset();
  return {};
}

CString Script::ExpectRefusal(const CString& rest) {
  // The text need only be part of the message. Whether it matches or not, the refusal is used up
  // by this step.
  const bool met = !refusal_.IsEmpty() && refusal_.Find(CString(rest).Trim()) >= 0;
  refusal_.Empty();
  return met ? CString() : L"not refused: " + rest;
}

static CString PressInDrawing(int key) {
  ActivateDrawing(true);
  // With Ctrl held keyboards send a letter's place in the alphabet.
  const bool isControl = GetKeyState(VK_CONTROL) < 0 && key >= L'A' && key <= L'Z';
  // Ctrl with C gives 67 - 65 + 1 = 3. Other keys give 0, which makes the text empty, and only the
  // key code counts.
  const wchar_t typed[] = {static_cast<wchar_t>(isControl ? key - L'A' + 1 : 0), 0};
  PressKey(key, typed);
  return {};
}

static CString PressNumbered(const CString& rest) {
  int key = 0;
  return ParseInteger(rest, key) ? PressInDrawing(key) : CString(L"key wants the number of a key");
}

// Where the pointer is.
static CString RightClick() {
  ActivateDrawing(true);
  const InputEvent event = TheEditor().RestingPointer();
  SendMouse(WM_RBUTTONDOWN, event, 2);
  SendMouse(WM_RBUTTONUP, event);
  return {};
}

static CString TurnWheel() {
  ActivateDrawing(true);
  // 120 in the high word is one notch of the wheel, turned forward.
  SendMouse(WM_MOUSEWHEEL, TheEditor().RestingPointer(), MAKEWPARAM(0, 120));
  return {};
}

CString Script::WorkStep(const CString& step, const CString& rest) {
  if (step == L"run") return Run(rest);
  if (step == L"pt" || step == L"click" || step == L"move") return Point(step, rest);
  if (step == L"text") return Text(rest);
  if (step == L"enter") return PressInDrawing(VK_RETURN);
  if (step == L"esc") return PressInDrawing(VK_ESCAPE);
  if (step == L"key") return PressNumbered(rest);
  if (step == L"rclick") return RightClick();
  if (step == L"wheel") return TurnWheel();
  if (step == L"mod") return Modifier(rest);
  if (step == L"pick") return Pick(rest);
  if (step == L"window") return Window(rest);
  if (step == L"dlg") return WorkControls(rest);
  if (step == L"edit") return Edit(rest);
  if (step == L"set") return Set(rest);
  if (step == L"expect") return Expect(rest);
  if (step == L"refused") return ExpectRefusal(rest);
  // While a box or file dialog is open, TakeBoxAnswer and TakeFileAnswer take these steps off the
  // queue. One that arrives here has nothing to answer.
  if (step == L"box" || step == L"file") return L"no box waits for an answer";
  return L"there is no step " + step;
}

bool Script::Work(const Line& line) {
  number_ = line.number;
  const CString error = WorkStep(line.step, line.rest);
  if (!error.IsEmpty()) Fail(error);
  // True also after a failure, as a step was worked; the next call of Step then answers false.
  return true;
}

ScriptResult RunScript(const CString& steps, const CString& name) {
  const auto script = std::make_shared<Script>(name, steps);
  TheEditor().AddScript(script);
  while (TheEditor().IdleStep()) continue;
  // ok means only that no failure was recorded. Boxes that took their default answer appear in the
  // notes.
  return {!script->HasFailed(), script->Failure(), script->Notes()};
}

std::shared_ptr<Script> ReadScript(const std::string& path, CString& message) {
  std::string bytes;
  if (!ReadWholeFile(path, bytes)) {
    message = FromUtf8(path) + L": this file cannot be read";
    return nullptr;
  }
  // The byte order mark has to go, or it would become part of the first word and that step would
  // be unknown.
  if (bytes.starts_with("\xef\xbb\xbf")) bytes.erase(0, 3);
  const CString steps = FromUtf8(bytes);
  // Bytes that are not valid UTF-8 do not survive the way there and back: an é stored as the
  // single byte E9 comes back different.
  if (ToUtf8(steps.Std()) != bytes) {  // in the code page of older editors, say
    message = FromUtf8(path) + L": this script is not in UTF-8";
    return nullptr;
  }
  return std::make_shared<Script>(FromUtf8(path), steps);
}
