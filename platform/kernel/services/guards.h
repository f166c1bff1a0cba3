// Guards that put things back at the end of their scope.
#pragma once

#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/kernel/services/wide_text.h"

// An opened object, or null; closed at scope end. ObjectGuard<Class> opens objects of one class only.
using TAcDbObjectPtr = ObjectGuard<AcDbObject>;

// Gives a system variable another value.
class ScopedVariable {
 public:
  ScopedVariable(const wchar_t* name, const VariableValue& value);
  ScopedVariable(const ScopedVariable&) = delete;
  ~ScopedVariable();

 private:
  CString name_;
  VariableValue old_;
};
using TPushVarStr = ScopedVariable;

// Everything changed while it lives is one step of undo.
class TPushAcadUndo {
 public:
  TPushAcadUndo();
  TPushAcadUndo(const TPushAcadUndo&) = delete;
  ~TPushAcadUndo();

 private:
  AcDbDatabase* database_;
};
