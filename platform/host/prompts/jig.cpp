// The drag: one wait that asks the jig at every event and shows what it draws.
#include "platform/host/prompts/jig.h"

#include <numbers>
#include <utility>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/prompts/prompt.h"

struct AcEdJig::State {
  enum Answer { Pointer, Keyword, Nothing, Text };

  // What sampler() is to find out about.
  bool sampling = false;
  Answer answer = Pointer;
  InputEvent pointer;
  int keyword = 0;
  CString text;                  // a typed line
  std::optional<double> number;  // its value
  bool textIsReadable = false;
  // What it did.
  bool textWasRead = false;
  bool lacksDirection = false;       // for a typed distance: the pointer rests on the base
  std::optional<AcGePoint3d> point;  // UCS, the latest that it got
  PlanView::Guide guide;
  bool onBase = false, byEye = false;

  bool restart = false;   // the drag before ended with cancel or a keyword
  bool updating = false;  // a new prompt text is printed at once
  CString lastText;       // keyword or text that ended the drag

  // Base and line: UCS.
  FoundPoint Find(const AcGePoint3d* base, const AcGeVector3d& along = {}) {
    if (base) SetVariable(L"LASTPOINT", *base);  // only the jig knows it, and a typed @ is read outside
    auto found = FindPoint(pointer, base, along);
    guide = found.guide;
    onBase = base && !number && found.ucs.isEqualTo(*base);
    byEye = !number && !found.isExact && !GetShortVariable(L"ORTHOMODE");
    return found;
  }
  // Hands over the point, WCS: the one found, or the typed distance from there.
  DragStatus Take(const FoundPoint& found, const AcGePoint3d* base, const AcGeVector3d& along,
                  AcGePoint3d& p) {
    p = found.world;
    point = found.ucs;
    if (answer != Text || !number) return Status();
    const auto typed = PointAtDistance(*number, base, found, along);
    if (!typed) return lacksDirection = true, kNoChange;
    point = typed;
    p = ToWorld(*typed);
    return kNormal;
  }
  DragStatus Status() const {
    if (answer == Nothing) return kNull;
    return answer == Keyword ? static_cast<DragStatus>(keyword) : kNormal;
  }
};

AcEdJig::AcEdJig() : state_(new State) {}
AcEdJig::~AcEdJig() {
  delete state_;
}

AcEdJig::DragStatus AcEdJig::sampler() {
  AcGePoint3d point;
  return acquirePoint(point);
}

bool AcEdJig::update() {
  return true;
}

AcDbEntity* AcEdJig::entity() const {
  return nullptr;
}

void AcEdJig::SetPromptText(const std::wstring& text) {
  const bool isNew = prompt_.Std() != text;
  prompt_ = text;
  if (isNew && state_->updating) PrintText(text);
}

// A drag as the editor sees it.
class DragWait : public Wait {
 public:
  DragWait(AcEdJig& jig, AcEdJig::State& state) : jig_(jig), state_(state) {}
  ~DragWait() override { CurrentView().Show({}); }
  AcEdJig::DragStatus status = AcEdJig::kCancel;

  CString Prompt() const override { return jig_.dispPrompt(); }

  bool Start(bool again) override {
    Wait::Start(again);
    // The dialog that an Escape tells of may be gone already: then nothing may ask the jig.
    if (TheEditor().IsQueued(InputEvent::Escape)) return false;
    const auto rest = TheEditor().RestingPointer();
    TheEditor().Monitor(rest.point);
    const bool force = again || std::exchange(state_.restart, false);
    const auto sampled = Sample(rest);
    if (Ends(sampled)) return End(sampled);
    if (sampled == AcEdJig::kNormal || force) Update();
    Draw(true);
    return false;
  }

  bool Take(const InputEvent& event) override {
    switch (event.kind) {
      case InputEvent::Escape:
        return End(AcEdJig::kCancel);
      case InputEvent::Move:
        return TakeMove(event);
      case InputEvent::Click:
        return TakeClick(event);
      case InputEvent::Enter:
        return TakeAnswer(State::Nothing);
      case InputEvent::Line:
        return TakeLine(event);
      default:
        return false;
    }
  }

 private:
  using Status = AcEdJig::DragStatus;
  using State = AcEdJig::State;
  static bool Ends(Status sampled) {
    return sampled != AcEdJig::kNormal && sampled != AcEdJig::kNoChange && sampled != AcEdJig::kOther;
  }
  bool End(Status result) {
    status = result;
    return true;
  }

  Status Sample(const InputEvent& pointer, State::Answer answer = State::Pointer) {
    state_.pointer = pointer;
    state_.answer = answer;
    state_.textWasRead = state_.lacksDirection = false;
    state_.point.reset();
    state_.guide = {};
    sampledAt_ = pointer.point;
    state_.sampling = true;
    struct Ending {
      bool& sampling;
      ~Ending() { sampling = false; }
    } const ending{state_.sampling};
    return jig_.sampler();
  }

  bool Update() {
    state_.updating = true;
    struct Ending {
      bool& updating;
      ~Ending() { updating = false; }
    } const ending{state_.updating};
    return jig_.update();
  }

  // renew: what the jig shows has changed; else the old picture stays.
  void Draw(bool renew) {
    const auto* entity = renew ? jig_.entity() : nullptr;
    if (renew) preview_ = entity ? RecordPicture(*entity) : Picture();
    state_.guide.preview = preview_;
    CurrentView().Show(state_.guide);
  }

  bool TakeMove(const InputEvent& event) {
    const auto sampled = Sample(event);
    if (Ends(sampled)) return End(sampled);
    Draw(sampled == AcEdJig::kNormal && Update());
    return false;
  }

  bool TakeClick(const InputEvent& event) {
    const bool wasThere = sampledAt_ && *sampledAt_ == event.point;
    if (!wasThere && TakeMove(event)) return true;
    return Accept(Sample(event));
  }

  // The user wants what stands there now, also when nothing changed since the last look.
  bool Accept(Status sampled) {
    if (Ends(sampled)) return End(sampled);
    if (state_.point) SetVariable(L"LASTPOINT", *state_.point);
    Update();
    return End(AcEdJig::kNormal);
  }

  // Enter or a keyword. A jig that makes a point of it means what stands there now.
  bool TakeAnswer(State::Answer answer) {
    const auto sampled = Sample(TheEditor().RestingPointer(), answer);
    if (sampled != AcEdJig::kNormal && sampled != AcEdJig::kNoChange) return End(sampled);
    Update();
    return End(AcEdJig::kNormal);
  }

  bool TakeLine(const InputEvent& event) {
    const KeywordList keywords{CString(jig_.keywordList())};
    if (const int keyword = keywords.Find(event.text); keyword >= 0) {
      state_.keyword = keyword + 1;
      state_.lastText = keywords.Reported(keyword);
      SetLastInput(state_.lastText);
      return TakeAnswer(State::Keyword);
    }
    if (event.posted) return false;
    TypedPoint typed;
    if (!ParsePoint(event.text, GetPointVariable(L"LASTPOINT"), typed)) return TakeText(event.text);
    InputEvent click;
    click.point = typed.isWorld ? typed.point : ToWorld(typed.point);
    click.exact = true;
    return TakeMove(click) || Accept(Sample(click));
  }

  // A number is a point, an angle or a distance, as the jig asks. Its text shows in the last look only, so
  // that a jig which reads it applies it once.
  bool TakeText(const CString& text) {
    struct Typed {
      State& state;
      ~Typed() {
        state.text.Empty();
        state.number.reset();
        state.textIsReadable = false;
      }
    } const typed{state_};
    state_.text = text;
    double number;
    if (ParseNumber(text, number)) {
      state_.number = number;
      const auto sampled = Sample(TheEditor().RestingPointer(), State::Text);
      if (Ends(sampled)) return End(sampled);
      if (sampled == AcEdJig::kNormal) Draw(Update());
    }
    state_.textIsReadable = true;
    const auto sampled = Sample(TheEditor().RestingPointer(), State::Text);
    if (state_.lacksDirection && sampled == AcEdJig::kNoChange) return Refuse(*this, kNoDirection), false;
    if (state_.number || state_.textWasRead) {
      state_.lastText = text;
      SetLastInput(text);
      return Accept(sampled);
    }
    Refuse(*this, L"\n请取点或输入关键字。");
    return false;
  }

  AcEdJig& jig_;
  AcEdJig::State& state_;
  std::optional<AcGePoint3d> sampledAt_;
  Picture preview_;
};

AcEdJig::DragStatus AcEdJig::drag() {
  state_->lastText.Empty();
  DragWait wait(*this, *state_);
  TheEditor().Ask(wait);
  state_->restart = wait.status == kCancel || wait.status > kNormal;
  return wait.status;
}

AcDbObjectId AcEdJig::append() {
  auto* drawing = acdbHostApplicationServices()->workingDatabase();
  auto* shown = entity();
  AcDbObjectId id;
  if (!drawing || !shown) return id;
  ObjectGuard<AcDbBlockTableRecord> space(drawing->CurrentSpaceId(), AcDb::kForWrite);
  if (space && space->appendAcDbEntity(id, shown) == Acad::eOk) shown->close();
  return id;
}

AcEdJig::DragStatus AcEdJig::acquirePoint(AcGePoint3d& p) {
  return state_->Take(state_->Find(nullptr), nullptr, {}, p);
}

AcEdJig::DragStatus AcEdJig::acquirePoint(AcGePoint3d& p, const AcGePoint3d& base,
                                          const AcGeVector3d& along) {
  const auto from = ToUcs(base);
  const auto way = UcsToWorld().inverse() * along;
  return state_->Take(state_->Find(&from, way), &from, way, p);
}

AcEdJig::DragStatus AcEdJig::acquireAngle(double& angle) {
  return acquireAngle(angle, ToWorld(GetPointVariable(L"LASTPOINT")));
}

AcEdJig::DragStatus AcEdJig::acquireAngle(double& angle, const AcGePoint3d& base) {
  static constexpr double fullTurn = 2 * std::numbers::pi;
  const AcGePoint3d from = ToUcs(base), to = state_->Find(&from).ucs;
  angle = acutAngle(&from.x, &to.x);
  if (state_->answer == State::Text && state_->number) {
    angle = std::fmod(*state_->number * std::numbers::pi / 180, fullTurn);
    if (angle < 0) angle += fullTurn;
  } else {
    state_->point = to;
  }
  return state_->Status();
}

bool AcEdJig::IsOnBase() const {
  return state_->onBase;
}

bool AcEdJig::IsByEye() const {
  return state_->byEye;
}

bool AcEdJig::IsTypedDistance() const {
  return state_->number.has_value();
}

AcEdJig::DragStatus AcEdJig::acquireString(wchar_t* text, size_t size) {
  if (!state_->sampling) {
    CopyText(state_->lastText, text, size);
    return kNormal;
  }
  const bool readable = state_->answer == State::Text && state_->textIsReadable;
  CopyText(readable ? state_->text : CString(), text, size);
  state_->textWasRead |= readable;
  return state_->Status();
}
