// Starts and ends commands, and puts right what an aborted one leaves behind.
#include "platform/host/editor/commands.h"

#include <algorithm>
#include <functional>

#include "platform/host/drawing/refused_changes.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/command_balance.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/modules.h"
#include "platform/host/editor/registry.h"
#include "platform/host/editor/script.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/editor/transcript.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/finding/selection.h"

// Keeps the list of commands and runs them by name, by the edit method of an entity, or from code
// with prepared answers. Each way ends in Execute, which saves the state of the editor, opens an
// undo step, runs the handler and then either puts back what an aborted one left or notes what a
// finished one did not return. A command inside another one skips all this but the undo step, and
// the count in running tells the two apart. RunCommandWith feeds a queue of answers to the prompts
// and takes the next command name from what is left.
VEK_CLASS_BODY(AcEdCommandStack, AcRxObject, nullptr)

AcEdCommandStack* CommandStack() {
  // Made at the first call, so that commands can be added during static initialisation in whatever
  // order the files come.
  static AcEdCommandStack* const stack = [] {
    auto* made = new AcEdCommandStack;
    acrxSysRegistry()->atPut(L"ACAD_REGISTERED_COMMANDS", made);
    return made;
  }();
  return stack;
}
// Makes the stack at program start, so that the registry has its entry even before a command is
// added.
[[maybe_unused]] static AcEdCommandStack* const registeredStack = CommandStack();

Acad::ErrorStatus AcEdCommandStack::addCommand(const wchar_t* group, const wchar_t* globalName,
                                               const wchar_t* localName, int flags, CommandHandler handler) {
  if (!globalName || !*globalName || !handler) return Acad::eInvalidInput;
  // Only the pair of group and name must be new. Two groups may share a name, and Find then takes
  // the one added last.
  for (const auto& command : commands_)
    if (command.group.CompareNoCase(group) == 0 && command.name.CompareNoCase(globalName) == 0)
      return Acad::eDuplicateKey;
  commands_.push_back({group, globalName, localName ? localName : globalName, flags, handler});
  return Acad::eOk;
}

Acad::ErrorStatus AcEdCommandStack::removeGroup(const wchar_t* group) {
  const auto removed = std::erase_if(
      commands_, [&](const Command& command) { return command.group.CompareNoCase(group) == 0; });
  return removed > 0 ? Acad::eOk : Acad::eKeyNotFound;
}

const AcEdCommandStack::Command* AcEdCommandStack::Find(const wchar_t* given) const {
  CString name(given);
  // Takes off all leading dots and underscores, so "_.LINE" finds LINE.
  name.TrimLeft(L"._");
  const auto found = std::find_if(commands_.rbegin(), commands_.rend(), [&](const Command& command) {
    return command.name.CompareNoCase(name) == 0 || command.localName.CompareNoCase(name) == 0;
  });
  // The pointer leads into the vector and is good only until a command is added or a group is
  // removed.
  return found == commands_.rend() ? nullptr : &*found;
}

namespace {
int running = 0;  // commands that run inside each other

// Everything that changes until its end is one step of the drawing that was current at the start.
class UndoStep {
 public:
  explicit UndoStep(const CString& command, bool wanted = true)
      : document_(wanted ? acDocManager->curDocument() : nullptr) {
    if (document_) document_->database()->undoBegin(command);
  }
  ~UndoStep() {
    // The command may have closed the drawing, and then there is no step left to end.
    if (document_ && acDocManager->Has(document_)) document_->database()->undoEnd();
  }

 private:
  AcApDocument* document_;
};

// Runs the handler; false when it was aborted.
bool RunGuarded(const std::function<void()>& handler) {
  try {
    handler();
  } catch (const CommandAbort&) {
    // An abort is no fault and gives no message, unlike the exceptions below, which are printed
    // and fail a running script.
    return false;
  } catch (const std::exception& fault) {
    const CString message = L"\n命令出错: " + CString(FromUtf8(fault.what()));
    PrintText(message.Std());
    if (const auto script = TheEditor().RunningScript()) script->Fail(CString(message).Trim());
    return false;
  }
  // A handler can also return normally while an abort is under way, and that counts as aborted
  // too.
  return !TheEditor().IsAborting();
}

// A layer that is off to hide somebody else's dimensions hides new ones, too. last: the entity made last
// before.
void TellHiddenEntity(const AcApDocument* document, AcDbObjectId last) {
  // Ids of two drawings can't be compared, so nothing is told when the command changed the current
  // one.
  if (!document || document != acDocManager->curDocument()) return;
  const AcDbObjectId added = LastEntity(*document->database());
  // A greater id means that the command made an entity. Only the last one is looked at.
  const auto* const entity = added > last ? AcDbEntity::cast(LiveObject(added)) : nullptr;
  const auto* const layer = entity ? AcDbLayerTableRecord::cast(LiveObject(entity->layerId())) : nullptr;
  if (layer && (layer->isOff() || layer->isFrozen()))
    acutPrintf(L"\n图层 %s 已关闭或冻结，新画的对象不显示。", layer->Name());
}

void Execute(const CString& name, int flags, const std::function<void()>& handler) {
  // There is no guard here: an abort passes through to the outermost command, which puts
  // everything back for both.
  if (running > 0) {  // inside another command: its step, its names
    const UndoStep step(name);
    handler();
    return;
  }
  // Read before the selection may be emptied, so that the end can show it again.
  const EntityIds first = FirstSelection();
  if (!(flags & ACRX_CMD_USEPICKSET)) ClearFirstSelection();
  const CommandBalance balance;
  const auto variables = SaveVariables();
  SetVariable(L"ERRNO", 0);
  SetVariable(L"CMDNAMES", name);
  SetVariable(L"CMDACTIVE", 1);
  running++;
  EndLine();
  // Drops refusals from before the command, so that it tells only of its own.
  TakeRefusedChanges();
  const auto* const document = acDocManager->curDocument();
  const AcDbObjectId last = document ? LastEntity(*document->database()) : AcDbObjectId();
  {
    // The braces end the undo step before the messages, but what an abort puts back still falls
    // within it.
    const UndoStep step(name, !(flags & noUndoStep));
    if (!RunGuarded(handler)) {
      balance.Restore();
      RestoreVariables(variables);
      // An aborted handler may have left objects open in other drawings too, not just the current
      // one.
      for (const auto& document : acDocManager->Documents()) document->database()->CloseAll();
    } else if (const CString left = balance.Differences(); !left.IsEmpty()) {
      // A command that ended well is not corrected, only noted in the script.
      if (const auto script = TheEditor().RunningScript()) script->Note(name + L" did not put back " + left);
    }
  }
  TellRefusedChanges();
  TellHiddenEntity(document, last);
  running--;
  SetVariable(L"CMDNAMES", CString());
  SetVariable(L"CMDACTIVE", 0);
  // With flags 6 the selection survives the start because of the 2, and because of the 4 it is not
  // emptied here. If the command has used it up, the one from the start comes back; if it left
  // another, that one stays.
  if (!(flags & ACRX_CMD_REDRAW))
    ClearFirstSelection();
  else if (FirstSelection().empty())
    SetFirstSelection(first);
  TheEditor().CommandEnded();
}
}  // namespace

bool IsCommandActive() {
  return running > 0;
}

CString CurrentCommand() {
  return GetTextVariable(L"CMDNAMES").MakeUpper();
}

bool RunCommand(const CString& given) {
  const CString name = PlainSigns(given).Trim();
  if (const auto* command = CommandStack()->Find(name)) {
    if (!acDocManager->curDocument() && !(command->flags & worksWithoutDrawing)) {
      PrintText(L"\n没有打开的图形。");
      // True although nothing ran: the name is known, and the user has been told why.
      return true;
    }
    // Handler, name and flags are copied, since the command may change the list and leave the
    // pointer dangling.
    const auto handler = command->handler;
    Execute(CString(command->name), command->flags, handler);
    return true;
  }
  const CString function = L"C:" + name;
  if (HasFunction(function)) {
    Execute(name, ACRX_CMD_MODAL, [&] {
      // The list is freed even when an abort is thrown out of the call.
      const std::unique_ptr<resbuf, void (*)(resbuf*)> call(
          acutBuildList(RTSTR, function.GetString(), RTNONE), acutRelRb);
      acedInvoke(call.get(), nullptr);
    });
    return true;
  }
  PrintText(L"\n未知命令: " + name.Std() + L"，命令见 commands.md");
  return false;
}

static constexpr wchar_t kLocked[] = L"\n该对象所在的图层已锁定，不能编辑。";

bool IsLockedForEdits(AcDbObjectId entity, const wchar_t* message) {
  const auto* const object = LiveObject(entity);
  if (!object || !IsOnLockedLayer(*object)) return false;
  // The message below stands for these refusals, so they are not told a second time at the end.
  TakeRefusedChanges();
  PrintText(message ? message : kLocked);
  return true;
}

void TellRefusedChanges() {
  const int count = TakeRefusedChanges();
  if (count == 1) PrintText(kLocked);
  if (count > 1) acutPrintf(L"\n%d 个对象所在的图层已锁定，不能编辑。", count);
}

bool EditEntity(AcDbObjectId entity) {
  const auto* edited = AcDbEntity::cast(LiveObject(entity));
  const auto method = edited ? edited->GetEditMethod() : nullptr;
  if (!method) return false;
  // True, since the user has had an answer and no other way of editing should be tried.
  if (IsLockedForEdits(entity)) return true;
  Execute(L"EDIT", ACRX_CMD_USEPICKSET, [&] { method(entity); });
  return true;
}

// The arguments as input of the prompts. A text that holds nothing is Enter, a backslash lets the user
// answer.
static std::deque<InputEvent> AnswersOf(const resbuf* item) {
  std::deque<InputEvent> events;
  for (; item; item = item->rbnext) {
    InputEvent event;
    event.kind = InputEvent::Line;
    const auto& value = item->resval;
    switch (item->restype) {
      case RTSTR:
        event.text = value.rstring;
        if (event.text == L"\\") event.kind = InputEvent::Pause;
        if (event.text.IsEmpty()) event.kind = InputEvent::Enter;
        break;
      case RTREAL:
      case RTANG:
      case RTORINT:
        event.text = ShortestText(value.rreal);
        break;
      case RTSHORT:
        event.text = ShortestText(value.rint);
        break;
      case RTLONG:
        event.text = ShortestText(value.rlong);
        break;
      case RTPOINT:
      case RT3DPOINT:
        event.kind = InputEvent::Click;
        event.exact = true;
        // A point with two numbers gets height 0, and both kinds are turned into world
        // coordinates.
        event.point =
            ToWorld({value.rpoint[0], value.rpoint[1], item->restype == RTPOINT ? 0 : value.rpoint[2]});
        break;
      case RTENAME:
      case RTPICKS:
        event.kind = InputEvent::Entities;
        // A name stands for a whole selection set or for a single entity. If it is neither, the
        // answer holds no entities.
        if (const auto* set = SetOf(value.rlname))
          event.entities = *set;
        else if (AcDbObjectId id; acdbGetObjectId(id, value.rlname) == Acad::eOk)
          event.entities = {id};
        break;
      default:
        // Items of other types are left out and take up no prompt.
        continue;
    }
    events.push_back(event);
  }
  return events;
}

int RunCommandWith(const resbuf* arguments) {
  Editor::Answers answers;
  answers.events = AnswersOf(arguments);
  TheEditor().BeginAnswers(answers);
  struct Ending {
    Editor::Answers& answers;
    // Taken before the selection is emptied below, and put back by the destructor on each way out,
    // an exception included.
    const EntityIds chosen = FirstSelection();  // by the user, for his own commands
    ~Ending() {
      TheEditor().EndAnswers(answers);
      SetFirstSelection(chosen);
    }
  } const ending{answers};
  SetFirstSelection({});
  // The prompts of a command take their answers from the front, so the next line left over is a
  // command name. With "LINE", two points, "" and "REGEN", LINE uses up the points and the Enter,
  // and REGEN runs next. An empty list runs nothing and gives RTNORM.
  while (!answers.events.empty()) {
    const InputEvent name = answers.events.front();
    answers.events.pop_front();
    // Points, Enters and pauses that no prompt took can't name a command and are dropped.
    if (name.kind != InputEvent::Line) continue;
    if (!RunCommand(name.text)) return RTERROR;
    if (answers.cancelled) return RTCAN;
  }
  return RTNORM;
}

int acedCommand(int type, ...) {
  va_list values;
  va_start(values, type);
  // The list belongs to this function, as RunCommandWith only reads it, and is freed after the
  // run.
  resbuf* const arguments = BuildList(type, values);
  va_end(values);
  const int code = RunCommandWith(arguments);
  acutRelRb(arguments);
  return code;
}
