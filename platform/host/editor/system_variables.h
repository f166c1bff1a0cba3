// System variables and the two coordinate systems, as code of this layer uses them. Modules call acedGetVar,
// acedSetVar and acedTrans (editor.h).
#pragma once

#include <map>
#include <variant>

#include "platform/host/geometry/geometry_values.h"
#include "platform/windows/base/text.h"

int GetShortVariable(const wchar_t* name);
CString GetTextVariable(const wchar_t* name);
AcGePoint3d GetPointVariable(const wchar_t* name);

// Also for the read-only ones. False for an unknown name, another type or a value that the variable refuses.
using VariableValue = std::variant<int, double, CString, AcGePoint3d>;
bool SetVariable(const wchar_t* name, const VariableValue& value);
VariableValue GetVariable(const wchar_t* name);  // of whatever type

bool HasVariable(const wchar_t* name);
// As a user types it: "16384", "1.5", "Model", "10,20". Read-only ones are refused.
bool SetVariableFromText(const wchar_t* name, const CString& value, CString& error);
CString VariableAsText(const wchar_t* name);

// What can be written, so that an aborted command leaves everything as it was.
using VariableValues = std::map<CString, VariableValue>;
VariableValues SaveVariables();
void RestoreVariables(const VariableValues& values);

// Points between the user's system (UCS) and the world (WCS) of the current drawing.
AcGeMatrix3d UcsToWorld();
AcGePoint3d ToWorld(const AcGePoint3d& ucs);
AcGePoint3d ToUcs(const AcGePoint3d& world);
double UcsAngle();  // of its x axis in the world, radians
