// The prompts of commands: points, distances, angles, numbers, texts, keywords.
#include <numbers>

#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

// Runs the prompts of commands: a request function builds a question object, the editor asks it,
// and an answer is copied out when the code is RTNORM. PointQuestion handles clicks, typed points
// and lengths typed towards the pointer; MeasurePrompt builds on it and turns the same input into
// a distance or an angle. Input that fits ends in Done with a code, input that doesn't goes to
// Refuse with a message. Prompt options are taken when a question is built, so they serve one
// call. The variable LASTPOINT links the prompts, as relative input counts from it.
static AcGePoint3d PointOf(const ads_point point) {
  return {point[0], point[1], point[2]};
}
static void CopyPoint(const AcGePoint3d& point, ads_point out) {
  out[0] = point.x;
  out[1] = point.y;
  out[2] = point.z;
}

// The base is copied, so the caller's point need not outlive the call. A null base leaves base_
// empty, and lengths then count from LASTPOINT.
PointQuestion::PointQuestion(const wchar_t* text, const PromptOptions& options, const AcGePoint3d* base,
                             bool rectangle)
    : Question(text, options), rectangle_(rectangle) {
  if (base) base_ = *base;
}

bool PointQuestion::Start(bool again) {
  // TakeText reads LASTPOINT for relative input, so the base has to be stored there before the
  // first answer. With base 200,0,30 a typed @5,5 gives 205,5,30.
  if (base_) SetVariable(L"LASTPOINT", *base_);
  return Question::Start(again);
}

bool PointQuestion::TakePointer(const InputEvent& event, bool pressed) {
  // A window's first corner is held back from FindPoint, since a base would bind the pointer to
  // its axes under ortho and flatten the window. WindowGuide draws the outline from that corner
  // instead.
  auto found = FindPoint(event, rectangle_ || !base_ ? nullptr : &*base_, along);
  if (rectangle_ && base_) found.guide.rubberOutline = WindowGuide(*base_, found.ucs).rubberOutline;
  Preview(found);
  // Show takes the guide by move, so anything that needs it must come before; found.ucs stays
  // usable for Accept.
  CurrentView().Show(std::move(found.guide));
  return pressed && Accept(found.ucs);
}

bool PointQuestion::TakeText(const CString& text) {
  const AcGePoint3d last = GetPointVariable(L"LASTPOINT");
  TypedPoint typed;
  // Points are tried before plain numbers, and free text comes last. Answers are in the user's
  // system, so a point typed with a star in world coordinates is converted first.
  if (ParsePoint(text, last, typed)) return Accept(typed.isWorld ? ToUcs(typed.point) : typed.point);
  double number;
  if (ParseNumber(text, number)) return TakeNumber(number, last);
  if (!options_.anyText) return Refuse(L"\n请输入点或关键字。");
  // Free text is kept as the last input, where the command finds it after RTKWORD.
  SetLastInput(text);
  return Done(RTKWORD);
}

// A lone number is a length from the base, or from the last point without one, towards the
// pointer. From 1,2 with the pointer at 1,100 a typed 10 gives 1,12. When no direction can be had
// the answer is refused.
bool PointQuestion::TakeNumber(double number, const AcGePoint3d& last) {
  const AcGePoint3d from = base_ ? *base_ : last;
  const auto picked = PointAtDistance(number, &from, FindPoint(pointer_, &from, along), along);
  return picked ? Accept(*picked) : Refuse(kNoDirection);
}

// Clicked and typed points both end here, which makes it the one place for a derived prompt to
// change what a point means.
bool PointQuestion::Accept(const AcGePoint3d& picked) {
  point = picked;
  SetVariable(L"LASTPOINT", picked);
  return Done(RTNORM);
}

namespace {
// A distance or an angle: a number, or where a second point lies from the first.
class MeasurePrompt : public PointQuestion {
 public:
  MeasurePrompt(const wchar_t* text, const ads_point base, bool isAngle)
      : PointQuestion(text, TakePromptOptions(), nullptr), isAngle_(isAngle) {
    // An ads_point parameter is really a pointer, so a missing base arrives as null. base_ then
    // stays empty until Accept fills it with the first point.
    if (base) base_ = PointOf(base);
  }
  double value = 0;

 protected:
  // Here a typed number is the answer itself and not a length towards the pointer. Angles are
  // typed in degrees and returned in radians: 30 becomes pi / 6.
  bool TakeNumber(double number, const AcGePoint3d&) override {
    if (options_.noZero && number == 0) return Refuse(L"\n数值不能为零。");
    if (options_.noNegative && number < 0) return Refuse(L"\n数值不能为负数。");
    value = isAngle_ ? number * std::numbers::pi / 180 : number;
    return Done(RTNORM);
  }
  bool Accept(const AcGePoint3d& picked) override {
    SetVariable(L"LASTPOINT", picked);
    // Without a base the first point becomes one and the question starts again with a new text;
    // returning false keeps the wait open. Points 1,1 and 1,3 then give a distance of 2.
    if (!base_) {
      base_ = picked;
      text_ = L"\n第二点:";
      Start(true);
      return false;
    }
    value = isAngle_ ? acutAngle(&base_->x, &picked.x) : base_->distanceTo(picked);
    // Picking the base again gives distance zero. base_ is kept on refusal, so just the second
    // point is asked again.
    if (options_.noZero && !isAngle_ && value == 0) return Refuse(L"\n数值不能为零。");
    return Done(RTNORM);
  }

 private:
  bool isAngle_;
};

class NumberPrompt : public Question {
 public:
  NumberPrompt(const wchar_t* text, bool wholeOnly)
      : Question(text, TakePromptOptions()), wholeOnly_(wholeOnly) {}
  double value = 0;

 protected:
  bool TakeText(const CString& text) override {
    int whole = 0;
    double number = 0;
    if (!(wholeOnly_ ? ParseInteger(text, whole) : ParseNumber(text, number)))
      return Refuse(wholeOnly_ ? L"\n请输入整数。" : L"\n请输入数字。");
    // The whole number moves into the double so that the checks below serve both kinds. A double
    // holds any int exactly, so the cast back in acedGetInt loses nothing.
    if (wholeOnly_) number = whole;
    if (options_.noZero && number == 0) return Refuse(L"\n数值不能为零。");
    if (options_.noNegative && number < 0) return Refuse(L"\n数值不能为负数。");
    value = number;
    return Done(RTNORM);
  }

 private:
  bool wholeOnly_;
};

class TextPrompt : public Question {
 public:
  // The options are taken and dropped: they don't apply to text, but left in place they would
  // reach the next prompt.
  TextPrompt(const wchar_t* text, bool blanks) : Question(text, {}), blanks_(blanks) { TakePromptOptions(); }
  bool BlankBelongsToText() const override { return blanks_; }
  CString value;

 protected:
  // Enter is a valid empty text here, so it gives RTNORM where other prompts give RTNONE.
  bool TakeEnter() override { return Done(RTNORM); }
  bool TakeText(const CString& text) override {
    value = text;
    return Done(RTNORM);
  }

 private:
  bool blanks_;
};

class KeywordPrompt : public Question {
 public:
  explicit KeywordPrompt(const wchar_t* text) : Question(text, TakePromptOptions()) {}

 protected:
  // The keyword travels through the last input, which acedGetKword reads once the wait is over.
  bool TakeKeyword(const CString& keyword) override {
    SetLastInput(keyword);
    return Done(RTNORM);
  }
  bool TakeText(const CString& text) override {
    if (!options_.anyText) return Refuse(L"\n请输入关键字。");
    return TakeKeyword(text);
  }
};

// Hands over the next event, whatever it is.
class RawPrompt : public Wait {
 public:
  CString Prompt() const override { return {}; }
  bool Take(const InputEvent& next) override {
    // A posted line is passed over before event is set, so the wait goes on for input from the
    // user.
    if (next.kind == InputEvent::Line && next.posted) return false;
    event = next;
    code = event.kind == InputEvent::Escape ? RTCAN : RTNORM;
    return event.kind != InputEvent::Entities;
  }
  InputEvent event;
};
}  // namespace

static int AskPoint(const ads_point base, const wchar_t* text, ads_point out, bool rectangle,
                    const AcGeVector3d& along = {}) {
  const AcGePoint3d from = base ? PointOf(base) : AcGePoint3d();
  PointQuestion prompt(text, TakePromptOptions(), base ? &from : nullptr, rectangle);
  prompt.along = along;
  const int code = TheEditor().Ask(prompt);
  // On any other code the caller's point keeps its old value.
  if (code == RTNORM) CopyPoint(prompt.point, out);
  return code;
}

int acedGetPoint(const ads_point base, const wchar_t* text, ads_point out) {
  return AskPoint(base, text, out, false);
}

int GetPointAlong(const ads_point base, const AcGeVector3d& along, const wchar_t* text, ads_point out) {
  return AskPoint(base, text, out, false, along);
}

int acedGetCorner(const ads_point base, const wchar_t* text, ads_point out) {
  return AskPoint(base, text, out, true);
}

static int AskMeasure(const ads_point base, const wchar_t* text, double* out, bool isAngle) {
  MeasurePrompt prompt(text, base, isAngle);
  const int code = TheEditor().Ask(prompt);
  if (code == RTNORM) *out = prompt.value;
  return code;
}

int acedGetDist(const ads_point base, const wchar_t* text, double* out) {
  return AskMeasure(base, text, out, false);
}

int acedGetAngle(const ads_point base, const wchar_t* text, double* out) {
  return AskMeasure(base, text, out, true);
}

int acedGetReal(const wchar_t* text, double* out) {
  NumberPrompt prompt(text, false);
  const int code = TheEditor().Ask(prompt);
  if (code == RTNORM) *out = prompt.value;
  return code;
}

int acedGetInt(const wchar_t* text, int* out) {
  NumberPrompt prompt(text, true);
  const int code = TheEditor().Ask(prompt);
  if (code == RTNORM) *out = static_cast<int>(prompt.value);
  return code;
}

int acedGetString(int blanks, const wchar_t* text, wchar_t* out, size_t size) {
  TextPrompt prompt(text, blanks != 0);
  const int code = TheEditor().Ask(prompt);
  if (code == RTNORM) CopyText(prompt.value, out, size);
  return code;
}

int acedGetKword(const wchar_t* text, wchar_t* out, size_t size) {
  KeywordPrompt prompt(text);
  const int code = TheEditor().Ask(prompt);
  if (code == RTNORM) CopyText(LastInput(), out, size);
  return code;
}

// The result is filled whatever the code, so Escape gives RTCAN together with type 2 and value 13.
// Moves and clicks give a point in the user's system, a line gives its first character.
int acedGrRead(int, int* type, resbuf* result) {
  RawPrompt prompt;
  const int code = TheEditor().Ask(prompt);
  const auto& event = prompt.event;
  result->rbnext = nullptr;
  if (event.kind == InputEvent::Move || event.kind == InputEvent::Click) {
    *type = event.kind == InputEvent::Move ? 5 : 3;
    result->restype = RTPOINT;
    CopyPoint(FindPoint(event, nullptr).ucs, result->resval.rpoint);
  } else {
    *type = 2;
    result->restype = RTSHORT;
    result->resval.rint = static_cast<short>(event.kind == InputEvent::Line ? event.text.GetAt(0) : 13);
  }
  return code;
}

void acedPostCommandPrompt() {
  if (auto* wait = TheEditor().TopWait()) PrintText(wait->Prompt().Std());
}

bool acedPostCommand(const wchar_t* text) {
  TheEditor().Post(text);
  return true;
}
