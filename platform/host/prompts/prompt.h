// What prompts, picks and selections have in common: keywords of the next call, refusals, points as the
// pointer finds them. For the editor's own files.
#pragma once

#include "platform/host/drawing/ads.h"
#include "platform/host/editor/input.h"
#include "platform/host/prompts/keywords.h"
#include "platform/host/view/drawing_view.h"

struct PromptOptions {
  bool noZero = false, noNegative = false, anyText = false;
  KeywordList keywords;
};
// What acedInitGet has set for the next call; taken once.
PromptOptions TakePromptOptions();

void SetLastInput(const CString& text);  // what acedGetInput answers
const CString& LastInput();

// Copies a text into a caller's buffer, cut to its size.
void CopyText(const CString& text, wchar_t* out, size_t size);

// Where the user means: an exact point as it is, else snapped, else as ORTHOMODE binds it to the line along
// which the question asks, or to the nearer axis through the base.
struct FoundPoint {
  AcGePoint3d world, ucs;
  bool isExact = false;        // snapped, too
  PlanView::Guide guide = {};  // snap mark, tip and rubber line
  // From the base, along an axis: the hand is nearly level or upright, and what it snaps to shows no other
  // way. Else 0.
  AcGeVector3d straight = {};
};
FoundPoint FindPoint(const InputEvent& event, const AcGePoint3d* baseUcs, const AcGeVector3d& along = {});

// What a number alone means: so far from the base, measured in the plan. `along` is a unit vector where a
// question asks how far along a line through its base, else 0: then the way leads to the pointer, but along
// an axis with ORTHOMODE, or where the pointer is meant straight. Prompts without a base count from the last
// point; drags without one lead from it straight to the pointer. All UCS. Null: the pointer shows no way.
std::optional<AcGePoint3d> PointAtDistance(double distance, const AcGePoint3d* base,
                                           const FoundPoint& pointer, const AcGeVector3d& along = {});

// Prints why an answer is refused, and the prompt again. A script fails by it unless it expects the refusal.
void Refuse(Wait& wait, const wchar_t* message);
// Why a typed distance is refused while the pointer rests on the base.
inline constexpr wchar_t kNoDirection[] = L"\n请先用光标指出方向。";

class Question : public Wait {
 public:
  Question(const wchar_t* text, const PromptOptions& options);
  ~Question() override;
  CString Prompt() const override { return text_; }
  bool Take(const InputEvent& event) override;

 protected:
  // Each answers whether the prompt is over.
  virtual bool TakeEnter() { return Done(RTNONE); }
  virtual bool TakePointer(const InputEvent& event, bool pressed);
  virtual bool TakeKeyword(const CString& keyword);
  virtual bool TakeText(const CString& text) = 0;

  bool Done(int result) { return code = result, true; }
  bool Refuse(const wchar_t* message) { return ::Refuse(*this, message), false; }
  CString text_;
  PromptOptions options_;
  InputEvent pointer_;  // where it was last
};

// Asks for a point. The base becomes the last point, so that relative input counts from there, too. A number
// alone is a distance from the base, else from the last point, towards the pointer.
class PointQuestion : public Question {
 public:
  // base: UCS, may be null. rectangle: the base is the other corner of a window.
  PointQuestion(const wchar_t* text, const PromptOptions& options, const AcGePoint3d* base,
                bool rectangle = false);
  AcGeVector3d along;
  AcGePoint3d point;  // UCS
  bool Start(bool again) override;

 protected:
  bool TakePointer(const InputEvent& event, bool pressed) override;
  bool TakeText(const CString& text) override;
  virtual bool TakeNumber(double number, const AcGePoint3d& last);
  virtual bool Accept(const AcGePoint3d& picked);
  virtual void Preview(FoundPoint&) {}  // adds to what is shown at the pointer
  std::optional<AcGePoint3d> base_;

 private:
  bool rectangle_;
};
