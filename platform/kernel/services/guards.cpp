// Scoped changes of the host's state.
#include "platform/kernel/services/guards.h"

#include "platform/host/drawing/database.h"

// Changes the host's state in a constructor and restores it in the destructor: the variable's old
// value is read before the new one is set, and the undo group is closed on the database where it
// was opened, even if another has become the working one.
ScopedVariable::ScopedVariable(const wchar_t* name, const VariableValue& value)
    : name_(name), old_(GetVariable(name)) {
  SetVariable(name, value);
}
ScopedVariable::~ScopedVariable() {
  SetVariable(name_, old_);
}

TPushAcadUndo::TPushAcadUndo() : database_(acdbHostApplicationServices()->workingDatabase()) {
  if (database_) database_->undoBegin();
}
TPushAcadUndo::~TPushAcadUndo() {
  if (database_) database_->undoEnd();
}
