// Talking with the user: prompts, selections, system variables, posted input, output. Points are UCS unless
// said. How input reaches a waiting call, and scripts, stand in platform/host/editor/input.h.
#pragma once

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/entity.h"

class AcDbDatabase;

// Prompts. The caller's variable changes only on RTNORM. A base, where a rubber band begins, becomes the last
// point (LASTPOINT): relative input counts from there.
int acedInitGet(int flags, const wchar_t* keywords);                           // for the next call only
int acedGetPoint(const ads_point base, const wchar_t* prompt, ads_point out);  // base may be null
// Likewise, how far along a line through the base, given as a unit vector: a number alone is as long that
// way, to the pointer's side, and ORTHOMODE leads clicks onto the line instead of the axes. 0: as without.
int GetPointAlong(const ads_point base, const AcGeVector3d& along, const wchar_t* prompt, ads_point out);
int acedGetCorner(const ads_point base, const wchar_t* prompt, ads_point out);
int acedGetDist(const ads_point base, const wchar_t* prompt, double* out);
int acedGetAngle(const ads_point base, const wchar_t* prompt, double* out);
int acedGetReal(const wchar_t* prompt, double* out);
int acedGetInt(const wchar_t* prompt, int* out);
int acedGetString(int blanks, const wchar_t* prompt, wchar_t* out, size_t size = 512);
int acedGetKword(const wchar_t* prompt, wchar_t* out, size_t size = 512);
int acedGetInput(wchar_t* out, size_t size = 512);  // last keyword or free text
int acedEntSel(const wchar_t* prompt, ads_name name, ads_point point);
int acedNEntSelP(const wchar_t* prompt, ads_name name, ads_point point, int pointGiven, ads_matrix toWorld,
                 resbuf** containers);
int acedGrRead(int track, int* type, resbuf* result);

// Selection sets.
int acedSSGet(const wchar_t* mode, const void* first, const void* second, const resbuf* filter, ads_name set);
int acedSSLength(const ads_name set, int* length);
int acedSSName(const ads_name set, int index, ads_name entity);
int acedSSFree(const ads_name set);
int acedSSSetFirst(const ads_name set, const ads_name same);
using KeywordCallback = resbuf* (*)(const wchar_t*);
int acedSSSetKwordCallbackPtr(KeywordCallback callback);
int acedSSGetKwordCallbackPtr(KeywordCallback* callback);

// System variables: RTNORM, or RTERROR for an unknown name, a read-only one or the wrong type.
int acedGetVar(const wchar_t* name, resbuf* value);
int acedSetVar(const wchar_t* name, const resbuf* value);

// Coordinates. Codes in the buffers: 0 WCS, 1 UCS, or a normal as RT3DPOINT.
int acedTrans(const ads_point point, const resbuf* from, const resbuf* to, int isVector, ads_point result);
bool acedGetCurrentUCS(AcGeMatrix3d& toWorld);
// WCS, and pixels of the view's client area. The viewport number changes nothing.
bool acedCoordFromPixelToWorld(int viewport, const POINT& pixel, ads_point world);
bool acedCoordFromWorldToPixel(int viewport, const ads_point world, POINT& pixel);

// Screen.
int acedRedraw(const ads_name entity, int mode);  // 1 draw, 2 blank, 3 highlight, 4 unhighlight
int acedGrDraw(const ads_point from, const ads_point to, int colour, int highlight);
void acedUpdateDisplay();

// Output: one transcript, shown in the command line, read by tests. Texts are printed as data.
int acedPrompt(const wchar_t* text);
void PrintText(const std::wstring& text);
template <class... Values>
int acutPrintf(const wchar_t* format, const Values&... values) {
  PrintText(FormatText(format, {FormatValue(values)...}));
  return RTNORM;
}
void acedPostCommandPrompt();

// Posted input: queued, never run inside the call.
bool acedPostCommand(const wchar_t* text);
// A command run from code, synchronously: (type, value)..., RTNONE.
int acedCommand(int type, ...);

// Ask for a file. Flag 1: one to create. RTNORM, or RTCAN and nothing. The text of the first, the list of the
// second belong to the caller; the list holds one file.
int acedGetFileD(const wchar_t* title, const wchar_t* name, const wchar_t* extension, int flags,
                 resbuf* file);
int acedGetFileNavDialog(const wchar_t* title, const wchar_t* name, const wchar_t* extension,
                         const wchar_t* dialogName, int flags, resbuf** files);
int acedFindFile(const wchar_t* name, wchar_t* result, size_t size = 512);
