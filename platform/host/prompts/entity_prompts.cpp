// Picks and selections as conversations with the user.
#include <algorithm>
#include <set>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/entity_filter.h"
#include "platform/host/finding/selection.h"
#include "platform/host/prompts/prompt.h"

// Lets the user pick one entity or build up a selection, and returns a code and, through ERRNO,
// the reason for a failure. Where the caller allows it, what was selected beforehand is tried
// first; if nothing of it passes the filter, a question object goes to the editor and answers
// events until one of them calls Done. In a selection, clicks, typed points and option words come
// together in Catch, which adds groups, filters again and highlights. The keyword callback may run
// another selection inside the first, which is why the latest code and result are static.
static constexpr int missed = 7, emptyAnswer = 52;

static KeywordCallback keywordCallback = nullptr;
static int latestCode = RTNORM;  // of the latest selection; a nested one hands it to the outer
static EntityIds previous;       // what the latest one that ended well has found

int acedSSSetKwordCallbackPtr(KeywordCallback callback) {
  keywordCallback = callback;
  return RTNORM;
}

int acedSSGetKwordCallbackPtr(KeywordCallback* callback) {
  if (callback) *callback = keywordCallback;
  return RTNORM;
}

// Every pick begins a line, so that one after the other can be read. Callers that know the host's own marks
// may begin a text with one.
static CString OwnLine(const wchar_t* prompt) {
  CString text(prompt ? prompt : L"选择对象:");
  // The mark is not part of the text: L":$Pick:" becomes L"\nPick:", and L":$" alone leaves an
  // empty prompt, which gets no line break.
  if (text.Left(2) == L":$") text = text.Mid(2);
  return text.IsEmpty() || text[0] == L'\n' ? text : L"\n" + text;
}

// Keeps the order of the input. Ids whose object is gone or is no entity are dropped, even when
// the filter is null.
static EntityIds Filtered(const EntityIds& entities, const resbuf* filter) {
  const EntityFilter compiled(filter);
  EntityIds found;
  for (const auto id : entities)
    if (const auto* entity = AcDbEntity::cast(LiveObject(id)); entity && compiled.Passes(*entity))
      found.push_back(id);
  return found;
}

static EntityIds PreviousOfSpace(const resbuf* filter) {
  const auto space = acdbHostApplicationServices()->workingDatabase()->CurrentSpaceId();
  EntityIds found = Filtered(previous, filter);
  // LiveObject can't give null here, because Filtered has just dropped the ids without a live
  // entity.
  std::erase_if(found, [&](AcDbObjectId id) { return LiveObject(id)->ownerId() != space; });
  return found;
}

// Takes what of the selection made beforehand passes; then it is used up.
static EntityIds TakeFirstSelection(const resbuf* filter) {
  const auto found = Filtered(FirstSelection(), filter);
  // The whole selection goes, not just what passed: of three entities with two passing, two are
  // returned and none stays selected. If none passes, it is left as it was.
  if (!found.empty()) ClearFirstSelection();
  return found;
}

EntityIds WithGroups(const EntityIds& entities) {
  AcDbDictionary* dictionary = nullptr;
  auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  if (!drawing || drawing->getGroupDictionary(dictionary, AcDb::kForRead) != Acad::eOk) return entities;
  const auto groups = dictionary->Entries();
  dictionary->close();
  if (groups.empty()) return entities;
  EntityIds all = entities;
  std::set<AcDbObjectId> known(all.begin(), all.end());
  // Groups are tested against the entities given, not against the growing result, so they don't
  // chain: with groups {A, B} and {B, C}, giving A adds B but not C.
  const std::set<AcDbObjectId> given = known;
  for (const auto& [name, id] : groups) {
    const auto* const group = AcDbGroup::cast(LiveObject(id));
    if (!group || !group->isSelectable()) continue;
    const AcDbObjectIdArray members = group->allEntityIds();
    if (std::none_of(members.begin(), members.end(),
                     [&](AcDbObjectId member) { return given.contains(member); }))
      continue;
    for (const AcDbObjectId member : members)
      if (known.insert(member).second) all.push_back(member);
  }
  return all;
}

namespace {
class EntityPrompt : public Question {
 public:
  EntityPrompt(const wchar_t* text, const resbuf* filter, bool intoBlocks, double aperture)
      : Question(OwnLine(text), TakePromptOptions()),
        filter_(filter),
        intoBlocks_(intoBlocks),
        aperture_(aperture) {}
  EntityPick pick;

  bool Take(const InputEvent& event) override {
    if (event.kind != InputEvent::Entities) return Question::Take(event);
    // Of several entities the first that passes is the pick; its point is not set on this path.
    const auto passing = Filtered(event.entities, filter_);
    if (passing.empty()) return End(missed);
    pick.entity = passing[0];
    return Done(RTNORM);
  }

 protected:
  bool TakeEnter() override { return End(emptyAnswer); }
  bool TakePointer(const InputEvent& event, bool pressed) override {
    return pressed && PickThere(ToUcs(event.point), event.entity);
  }
  bool TakeText(const CString& text) override {
    TypedPoint typed;
    // Anything that parses as a point is a pick, even where free text is allowed. Only the rest
    // can be returned as RTKWORD, for the caller to fetch as the last input.
    if (ParsePoint(text, GetPointVariable(L"LASTPOINT"), typed))
      return PickThere(typed.isWorld ? ToUcs(typed.point) : typed.point, {});
    if (!options_.anyText) return Refuse(L"\n请选择对象或输入关键字。");
    SetLastInput(text);
    return Done(RTKWORD);
  }

 private:
  // A miss and an empty answer both return RTERROR; callers tell them apart by ERRNO, 7 or 52.
  bool End(int reason) {
    SetVariable(L"ERRNO", reason);
    return Done(RTERROR);
  }
  bool PickThere(const AcGePoint3d& point, AcDbObjectId meant) {
    // Set before the search, so a pick that misses also moves the point that relative input starts
    // from.
    SetVariable(L"LASTPOINT", point);
    pick = PickAt(point, filter_, intoBlocks_, aperture_, meant);
    return pick.entity.isNull() ? End(missed) : Done(RTNORM);
  }

  const resbuf* filter_;
  bool intoBlocks_;
  double aperture_;
};

class SelectionPrompt : public Question {
 public:
  SelectionPrompt(const SelectionRequest& request, PromptOptions options)
      : Question(OwnLine(request.addPrompt), options), request_(request) {}
  // Highlights belong to the prompt and go with it, whether it ends well, is cancelled or is left
  // by an exception.
  ~SelectionPrompt() override {
    for (const auto id : found) CurrentView().Highlight(id, false);
  }
  EntityIds found;

  // A release matters only while a window is open.
  bool TakesRelease() const override { return corner_.has_value(); }
  bool Take(const InputEvent& event) override {
    if (event.kind == InputEvent::Entities) return Catch(Filtered(event.entities, request_.filter));
    // A letter that stands for one of the caller's keywords is resolved before the base class sees
    // the line, so it wins over the option words in TakeText, such as L or P.
    if (event.kind == InputEvent::Line && options_.keywords.Find(event.text) < 0)
      if (const CString letter = options_.keywords.FindLetter(event.text); !letter.IsEmpty())
        return TakeKeyword(letter);
    return Question::Take(event);
  }

 protected:
  bool TakeEnter() override {
    if (!found.empty()) return Done(RTNORM);
    SetVariable(L"ERRNO", emptyAnswer);
    return Done(RTERROR);
  }

  bool TakePointer(const InputEvent& event, bool pressed) override {
    const AcGePoint3d point = ToUcs(event.point);
    if (corner_) {
      // Copies, since corner_ is reset before the window is searched. The flag is true for a
      // window drawn from right to left: from x = 100 to x = 40.
      const AcGePoint3d a = *corner_, b = point;
      if (pressed) {
        corner_.reset();
        CurrentView().Show({});
        return Catch(EntitiesInWindow(a, b, b.x < a.x, request_.filter), event.withShift);
      }
      CurrentView().Show(WindowGuide(a, b));
      return false;
    }
    if (!pressed) return false;
    if (!event.corner) {
      const auto pick = PickAt(point, request_.filter, false, 0, event.entity);
      if (!pick.entity.isNull()) return Catch({pick.entity}, event.withShift);
      // Something is there but the filter rejects it: the click does nothing, rather than opening
      // a window.
      if (!PickAt(point, nullptr).entity.isNull()) return Catch({});
    }
    corner_ = point;
    return false;
  }

  bool TakeKeyword(const CString& keyword) override {
    SetLastInput(keyword);
    if (request_.endAtKeyword || !keywordCallback) return Done(RTKWORD);
    // The callback may run a selection of its own, which overwrites this through AskEntities. If
    // the answer then brings no entities, the code of that selection ends this one, or RTERROR if
    // there was none.
    latestCode = RTERROR;
    const std::unique_ptr<resbuf, void (*)(resbuf*)> answer(keywordCallback(keyword), acutRelRb);
    // The callback's answer decides: null stays in the prompt, a string is shown and the prompt
    // repeated, and a filled set replaces what was found and ends the selection.
    if (!answer) return false;
    if (answer->restype == RTSTR) {
      acedPrompt(answer->resval.rstring);
      Start(true);
      return false;
    }
    const EntityIds* nested = answer->restype == RTPICKS ? SetOf(answer->resval.rlname) : nullptr;
    if (!nested || nested->empty()) return Done(latestCode);
    Replace(*nested);
    return Done(RTNORM);
  }

  bool TakeText(const CString& text) override {
    const CString word = PlainSigns(text).MakeUpper();
    if (word == L"AU") return false;
    if (word == L"ALL") return Catch(EntitiesOfSpace(request_.filter));
    if (word == L"P") return Catch(PreviousOfSpace(request_.filter));
    if (word == L"L")
      return Catch(
          Filtered({LastEntity(*acdbHostApplicationServices()->workingDatabase())}, request_.filter));
    if (word == L"R" || word == L"A") {
      removing_ = word == L"R";
      text_ = OwnLine(removing_ ? request_.removePrompt : request_.addPrompt);
      Start(true);
      return false;
    }
    TypedPoint typed;
    // While a window is open, its first corner is the reference for relative input, not LASTPOINT.
    const AcGePoint3d last = corner_.value_or(GetPointVariable(L"LASTPOINT"));
    if (!ParsePoint(text, last, typed)) return Refuse(L"\n请选择对象。");
    InputEvent click;
    click.kind = InputEvent::Click;
    // TakePointer converts event points from world to UCS, so a typed UCS point is converted to
    // world first. After that it acts like a click and can open or close a window.
    click.point = typed.isWorld ? typed.point : ToWorld(typed.point);
    return TakePointer(click, true);
  }

 private:
  void Replace(const EntityIds& entities) {
    for (const auto id : found) CurrentView().Highlight(id, false);
    found.clear();
    for (const auto id : entities) Add(id);
  }
  void Add(AcDbObjectId id) {
    if (std::find(found.begin(), found.end(), id) != found.end()) return;
    found.push_back(id);
    CurrentView().Highlight(id, true);
  }

  // An action that catches nothing stays in the prompt. Where one is all, Shift has nothing to take out.
  bool Catch(const EntityIds& hit, bool withShift = false) {
    if (hit.empty()) return false;
    // Filtered again because groups bring in members that the filter hasn't seen.
    const EntityIds caught = Filtered(WithGroups(hit), request_.filter);
    if (removing_ || (withShift && !request_.oneAction)) {
      for (const auto id : caught) {
        std::erase(found, id);
        CurrentView().Highlight(id, false);
      }
    } else {
      // With PICKADD at 0 each catch starts afresh; removing never gets here.
      if (GetShortVariable(L"PICKADD") == 0) Replace({});
      if (caught.size() > 64) {  // a search in the list for each would grow with the square
        // A sorted copy serves the search, so that found itself keeps the order of picking.
        auto known = found;
        std::sort(known.begin(), known.end());
        for (const auto id : caught)
          if (!std::binary_search(known.begin(), known.end(), id)) {
            found.push_back(id);
            CurrentView().Highlight(id, true);
          }
      } else {
        for (const auto id : caught) Add(id);
      }
      if (request_.oneAction) return Done(RTNORM);
    }
    Start(true);
    return false;
  }

  // A reference: the caller's request must outlive the prompt.
  const SelectionRequest& request_;
  std::optional<AcGePoint3d> corner_;
  bool removing_ = false;
};
}  // namespace

int AskEntity(const wchar_t* prompt, const resbuf* filter, EntityPick& pick, bool intoBlocks, double aperture,
              bool takeFirst) {
  SetVariable(L"ERRNO", 0);
  if (takeFirst) {
    if (const auto first = TakeFirstSelection(filter); !first.empty()) {
      // The constructor of EntityPrompt, which otherwise takes the options set for this prompt,
      // isn't reached on this path.
      TakePromptOptions();
      pick = {};
      pick.entity = first[0];
      // Nobody has pointed at anything, so the last point stands in for the pick.
      pick.point = GetPointVariable(L"LASTPOINT");
      return RTNORM;
    }
  }
  EntityPrompt question(prompt, filter, intoBlocks, aperture);
  const int code = TheEditor().Ask(question);
  if (code == RTNORM) pick = question.pick;
  return code;
}

int AskEntities(const SelectionRequest& request, EntityIds& found) {
  SetVariable(L"ERRNO", 0);
  PromptOptions options = TakePromptOptions();
  // Keywords in the request replace those that were set beforehand.
  if (!request.keywords.IsEmpty()) options.keywords = KeywordList(request.keywords);
  if (!request.oneAction && !request.ignoreFirst) {
    if (const auto first = TakeFirstSelection(request.filter); !first.empty()) {
      // This counts as a selection too, so the option P finds it later.
      previous = found = first;
      return latestCode = RTNORM;
    }
  }
  SelectionPrompt question(request, options);
  latestCode = RTCAN;  // also when an exception ends it
  const int code = TheEditor().Ask(question);
  if (code == RTNORM) previous = found = question.found;
  return latestCode = code;
}
