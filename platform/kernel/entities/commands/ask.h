// What the commands that make building parts ask: one prompt a value. Enter takes the value that the prompt
// shows, Escape leaves the command. Lengths: drawing units; angles are typed in degrees.
#pragma once

#include <optional>

#include "platform/kernel/entities/base/entity_base.h"
#include "platform/kernel/geometry/polygon.h"

struct CommandLeft {};  // thrown by Escape, caught where the command starts

double AskReal(const wchar_t* name, double preset);
double AskAngle(const wchar_t* name, double preset);  // radians; typed against the UCS x axis, given in WCS
int AskInt(const wchar_t* name, int preset);
CString AskText(const wchar_t* name, const wchar_t* preset);
CString AskName(const wchar_t* name);         // of a file, say: it may hold blanks
TADSGePoint3d AskPoint(const wchar_t* name);  // WCS; Enter leaves the command as well
// Nothing: Enter. keywords: "A"; the letter is set instead of a point.
std::optional<TADSGePoint3d> AskNextPoint(const wchar_t* name, const TADSGePoint3d& from,
                                          const wchar_t* keywords = nullptr, wchar_t* letter = nullptr);
ZYGePoly2D AskPath(int closed);  // points until Enter
// UCS; false: Enter.
bool AskWindow(const wchar_t* firstCorner, const wchar_t* secondCorner, AcGePoint3d& a, AcGePoint3d& b);

// Adds it to the current space on its default layer and prints its handle.
AcDbObjectId AddPart(std::unique_ptr<AcDbEntity> part);
