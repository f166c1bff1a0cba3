// Scoped changes of the host's state.
#include "platform/kernel/services/guards.h"

#include "platform/host/drawing/database.h"
#include "platform/host/editor/system_variables.h"

ScopedVariable::ScopedVariable(const wchar_t* name, int value) : name_(name), old_(GetShortVariable(name)) {
  SetVariable(name, value);
}
ScopedVariable::~ScopedVariable() {
  SetVariable(name_, old_);
}

TPushVarStr::TPushVarStr(const wchar_t* name, const wchar_t* text)
    : name_(name), old_(GetTextVariable(name)) {
  SetVariable(name, CString(text));
}
TPushVarStr::~TPushVarStr() {
  SetVariable(name_, old_);
}

TPushAcadUndo::TPushAcadUndo() : database_(acdbHostApplicationServices()->workingDatabase()) {
  if (database_) database_->undoBegin();
}
TPushAcadUndo::~TPushAcadUndo() {
  if (database_) database_->undoEnd();
}
