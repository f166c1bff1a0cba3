// The common half of all prompts.
#include "platform/host/prompts/prompt.h"

#include <algorithm>
#include <utility>

#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/snaps.h"

// Carries what prompts share: the options for the next call, the last input, and the way from an
// input event to a point. acedInitGet stores options that the next prompt takes away with
// TakePromptOptions. FindPoint turns a pointer event into a point with its guide, and
// PointAtDistance uses that result to give a typed number its direction. Question sorts the events
// and leaves the answers to virtual methods.
static PromptOptions nextOptions;
static CString lastInput;

int acedInitGet(int flags, const wchar_t* keywords) {
  // Replaces all earlier settings, keywords included; nothing is merged.
  nextOptions = {(flags & 2) != 0, (flags & 4) != 0, (flags & 128) != 0, KeywordList(keywords)};
  return RTNORM;
}

PromptOptions TakePromptOptions() {
  // Leaves defaults behind, so that options meant for one prompt cannot reach the one after it.
  return std::exchange(nextOptions, {});
}

void SetLastInput(const CString& text) {
  lastInput = text;
}

const CString& LastInput() {
  return lastInput;
}

void CopyText(const CString& text, wchar_t* out, size_t size) {
  if (!out || size == 0) return;
  // One place is kept for the closing zero: with size 4, "HELLO" becomes "HEL".
  const size_t length = std::min(text.Std().size(), size - 1);
  std::copy_n(text.GetString(), length, out);
  out[length] = 0;
}

int acedGetInput(wchar_t* out, size_t size) {
  CopyText(lastInput, out, size);
  return RTNORM;
}

static AcGeVector3d AlongNearerAxis(AcGeVector3d way) {
  (std::abs(way.x) >= std::abs(way.y) ? way.y : way.x) = 0;
  return way;
}

static AcGePoint3d BoundByOrtho(const AcGePoint3d& point, const AcGePoint3d& base,
                                const AcGeVector3d& along) {
  if (!GetShortVariable(L"ORTHOMODE")) return point;
  const auto offset = point - base;
  // With a line given, the offset is projected onto it, which needs a unit vector; otherwise the
  // smaller of x and y is dropped.
  return base + (along.isZeroLength() ? AlongNearerAxis(offset) : along * offset.dotProduct(along));
}

// No hand holds the pointer quite level. 0: the way is meant aslant.
static AcGeVector3d MeantStraight(AcGeVector3d way) {
  way.z = 0;
  const AcGeVector3d straight = AlongNearerAxis(way);
  const double aside = (way - straight).length();
  // For a way of (60,4) the limit is about 5, so 4 aside still counts as level, unless six pixels
  // allow more. Near the base the pixel limit decides, since a twelfth of a short way is less than
  // a hand can hold.
  return aside < std::max(way.length() / 12, 6 * CurrentView().PixelSize()) ? straight : AcGeVector3d();
}

std::optional<AcGePoint3d> PointAtDistance(double distance, const AcGePoint3d* base,
                                           const FoundPoint& pointer, const AcGeVector3d& along) {
  const AcGePoint3d from = base ? *base : GetPointVariable(L"LASTPOINT");
  auto way = pointer.ucs - from;
  // Direction is taken in the plan only, so the result keeps the height of the base.
  way.z = 0;
  if (!along.isZeroLength())
    way = along * way.dotProduct(along);
  else if (base && GetShortVariable(L"ORTHOMODE"))
    way = AlongNearerAxis(way);
  else if (!pointer.straight.isZeroLength())
    way = pointer.straight;
  // Without this check a way of no length would be normalized, and the number would have no
  // direction.
  if (way.length() <= AcGeContext::gTol.equalPoint()) return {};
  // From base (100,0) with the way (60,80), 20 gives (112,16). A negative number leads away from
  // the pointer.
  return from + way.normal() * distance;
}

FoundPoint FindPoint(const InputEvent& event, const AcGePoint3d* baseUcs, const AcGeVector3d& along) {
  FoundPoint found;
  found.world = event.point;
  found.guide.tip = TheEditor().Tooltip();
  bool showsWay = event.exact;
  if (event.exact) {
    found.isExact = true;
    found.ucs = ToUcs(event.point);
  } else if (const auto snap = FindSnap(event.point, baseUcs)) {
    found.world = snap->point;
    found.ucs = ToUcs(snap->point);
    found.guide.snap = snap->mark;
    found.guide.snapPoint = snap->point;
    found.isExact = true;
    showsWay = snap->showsWay;
  } else {
    found.ucs = ToUcs(event.point);
    // A free pointer is put on the UCS plane before ORTHOMODE binds it; the world point is then
    // derived again so that both agree.
    found.ucs.z = 0;
    if (baseUcs) found.ucs = BoundByOrtho(found.ucs, *baseUcs, along);
    found.world = ToWorld(found.ucs);
  }
  if (!baseUcs) return found;
  found.guide.rubberLine = {ToWorld(*baseUcs), found.world};
  // As the hand is: what it snaps to may lie further aside.
  if (!showsWay && !found.ucs.isEqualTo(*baseUcs))
    found.straight = MeantStraight(ToUcs(event.point) - *baseUcs);
  return found;
}

Question::Question(const wchar_t* text, const PromptOptions& options) : text_(text), options_(options) {
  // Lets a number typed before the first move already find a direction.
  pointer_ = TheEditor().RestingPointer();
}

Question::~Question() {
  // Clears the guide however the prompt ends, also when an exception passes through.
  CurrentView().Show({});
}

bool Question::Take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::Escape:
      return Done(RTCAN);
    case InputEvent::Enter:
      return TakeEnter();
    case InputEvent::Move:
    case InputEvent::Click:
      pointer_ = event;
      return TakePointer(event, event.kind == InputEvent::Click);
    case InputEvent::Line:
      // Keywords come before text, so an answer that fits both is taken as the keyword. A posted
      // line that is no keyword is dropped without a refusal.
      if (const int keyword = options_.keywords.Find(event.text); keyword >= 0)
        return TakeKeyword(options_.keywords.Reported(keyword));
      return !event.posted && TakeText(event.text);
    default:
      return Refuse(L"\n此处不能选择对象。");
  }
}

bool Question::TakePointer(const InputEvent&, bool pressed) {
  // Moves pass silently; a click is refused, and the prompt goes on because Refuse returns false.
  return pressed && Refuse(L"\n此处不能取点。");
}

bool Question::TakeKeyword(const CString& keyword) {
  SetLastInput(keyword);
  return Done(RTKWORD);
}

void Refuse(Wait& wait, const wchar_t* message) {
  ReportRefusal(message);
  PrintText(wait.Prompt().Std());
}
