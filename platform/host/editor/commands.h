// Commands: their names, how they start and end, and edits of entities by the user. One command is one undo
// step.
#pragma once

#include <vector>

#include "platform/host/drawing/ads.h"

inline constexpr int ACRX_CMD_MODAL = 0, ACRX_CMD_USEPICKSET = 2, ACRX_CMD_REDRAW = 4;
// No undo step of its own: each lock of the drawing makes one. Runs without an open drawing.
inline constexpr int noUndoStep = 0x1000000, worksWithoutDrawing = 0x2000000;
using CommandHandler = void (*)();

// All commands. Names match without regard to case; a leading "." or "_" is ignored. Flags: 0 the selection
// made beforehand is emptied at the start, 2 it is kept for the first selection that takes it and emptied at
// the end, 6 and shown again there.
class AcEdCommandStack : public AcRxObject {
 public:
  VEK_CLASS(AcEdCommandStack)
  // eDuplicateKey when the group has the name already.
  Acad::ErrorStatus addCommand(const wchar_t* group, const wchar_t* globalName, const wchar_t* localName,
                               int flags, CommandHandler handler);
  Acad::ErrorStatus removeGroup(const wchar_t* group);
  struct Command {
    CString group, name, localName;
    int flags = 0;
    CommandHandler handler = nullptr;
  };
  const Command* Find(const wchar_t* name) const;  // the one added last; null when there is none
  const std::vector<Command>& Commands() const { return commands_; }

 private:
  std::vector<Command> commands_;
};
AcEdCommandStack* CommandStack();  // in the system registry as ACAD_REGISTERED_COMMANDS

// Runs a command, or for an unknown name X the function C:X. False after a message when there is neither.
bool RunCommand(const CString& name);
// Runs the edit callback of the entity's class as an internal command; on a locked layer the user is told so
// instead. False when it has none.
bool EditEntity(AcDbObjectId entity);
// It stands on a locked layer, and the user is told: before anything is asked about it.
bool IsLockedForEdits(AcDbObjectId entity, const wchar_t* message = nullptr);
// Tells of locked entities that the running command tried to change, unless it did so itself: before its next
// question, and at its end.
void TellRefusedChanges();
bool IsCommandActive();
CString CurrentCommand();  // in capitals; "" when none runs

// Makes a line type that the current drawing lacks; null when nobody knows its name. LAYER asks for it.
using LinetypeSource = AcDbObjectId (*)(const wchar_t* name);
void SetLinetypeSource(LinetypeSource source);
// Drawing units for a millimetre of the building in the current drawing; 1 until somebody knows better.
// LAYOUT asks for it.
using UnitSource = double (*)();
void SetUnitSource(UnitSource source);

// A command run by code, with answers for its prompts: acedCommand takes the same as a list. What the user
// has chosen is none of them, and stays chosen.
int RunCommandWith(const resbuf* arguments);
