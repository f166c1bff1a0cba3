// System variables, as code of this layer reads and writes them. Modules use acedGetVar and acedSetVar
// (editor.h).
#pragma once

#include "platform/host/geometry_values.h"
#include "platform/windows/text.h"

int GetShortVariable(const wchar_t* name);
double GetRealVariable(const wchar_t* name);
CString GetTextVariable(const wchar_t* name);
AcGePoint3d GetPointVariable(const wchar_t* name);

// Also set the read-only ones. They return false for an unknown name or a value that the variable refuses.
bool SetVariable(const wchar_t* name, int value);
bool SetVariable(const wchar_t* name, double value);
bool SetVariable(const wchar_t* name, const CString& value);
bool SetVariable(const wchar_t* name, const AcGePoint3d& value);
// The text form, as a user types it: "16384", "1.5", "Model", "10,20". Read-only ones are refused.
bool SetVariableFromText(const wchar_t* name, const CString& value, CString& error);
CString VariableAsText(const wchar_t* name);  // "" for an unknown name
bool HasVariable(const wchar_t* name);

// After an aborted command everything stands as it did before.
class SavedVariables {
 public:
  SavedVariables();
  ~SavedVariables();
  void Restore();

 private:
  struct Values;
  Values* values_;
};

// Coordinates: UCS to WCS and back, in place of acedTrans.
const AcGeMatrix3d& UcsToWorld();
AcGePoint3d ToWorld(const AcGePoint3d& ucs);
AcGePoint3d ToUcs(const AcGePoint3d& world);
