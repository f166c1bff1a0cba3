// Commands: their names, how they start and end, user edits, functions that LISP calls.
#pragma once

#include "platform/host/object.h"

inline constexpr int ACRX_CMD_MODAL = 0, ACRX_CMD_USEPICKSET = 2, ACRX_CMD_REDRAW = 4;
using CommandHandler = void (*)();

// All registered commands. Names match without regard to case; a leading "." or "_" is ignored. Flags: 0 the
// selection made beforehand is emptied at the start, 2 it is kept for the first selection that takes it, 6
// and highlighted again at the end.
class AcEdCommandStack : public AcRxObject {
 public:
  VEK_CLASS(AcEdCommandStack)
  Acad::ErrorStatus addCommand(const wchar_t* group, const wchar_t* globalName, const wchar_t* localName,
                               int flags, CommandHandler handler);
  Acad::ErrorStatus removeGroup(const wchar_t* group);
  bool Has(const wchar_t* name) const;
  std::vector<CString> Names() const;  // sorted
};
AcEdCommandStack* CommandStack();  // acrxSysRegistry has it as ACAD_REGISTERED_COMMANDS

// Runs a command line: a command's name, or X for the LISP function C:X. One undo step. False for an unknown
// name, after a message.
bool RunCommand(const wchar_t* name);
// The user edits an entity: runs the callback of its class as an internal command. False when the class has
// none.
bool EditEntity(AcDbObjectId entity);
CString CurrentCommand();  // in capitals; "" when none runs
bool IsCommandActive();

// Modules. The entry point gets 1 load, 3 drawing opened, 5 LISP call, 4 drawing closes, 2 unload.
bool acrxLoadModule(const wchar_t* path, bool printIt = false, bool asCommand = false);
bool acrxUnloadModule(const wchar_t* path, bool asCommand = false);
bool IsModuleLoaded(const wchar_t* name);  // file name, with or without .arx
CString ModuleMessage();                   // why the latest load failed

// LISP functions of the module that is being called.
int acedDefun(const wchar_t* name, int code);
int acedUndef(const wchar_t* name, int code);
int acedGetFunCode();
int acedRetVoid();
// Calls a function by its first string. RTNORM and a list to free with acutRelRb, or another code and null.
int acedInvoke(const resbuf* arguments, resbuf** result);
