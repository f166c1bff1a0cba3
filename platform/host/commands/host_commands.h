// The host's own commands: enough to make, change, keep and look at a drawing. Handlers stand in the files
// named here; host_commands.cpp has the table of names.
#pragma once

#include <memory>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/script.h"

// draw.cpp
void DrawLine();
void DrawPolyline();
void DrawCircle();
void DrawArc();
void DrawRectangle();
void DrawPoint();
void DrawTextLine();
void DrawParagraph();

// boundary.cpp
void DrawBoundary();

// blocks.cpp
void DefineBlock();
void InsertBlock();
void ClipReference();  // shows only a part of a block
void AttachDrawing();  // shows another drawing as a block

// change.cpp
void EraseEntities();
void CopyEntities();
void MoveEntities();
void RotateEntities();
void ExplodeEntities();
void JustifyText();
void Undo();
void Redo();

// settings.cpp
void EditLayers();
void SetUcs();
void EditLayouts();
void EditSettings();

// look.cpp
void Zoom();
void Pan();
void Redraw();
void Regenerate();

// files.cpp
void NewDrawing();
void OpenDrawing();
void CloseDrawing();
void SaveDrawing();
void SaveDrawingByKey();  // for a new one it opens a dialog: what is typed next may be meant for a command
void SaveDrawingAs();
void EditModules();

// Answers of prompts as values. false: the user gave none (Enter, Escape, a keyword).
bool AskPoint(const wchar_t* prompt, AcGePoint3d& ucs, const AcGePoint3d* base = nullptr);
// The answer, a keyword, or the default after Enter. false after Escape.
bool AskText(const wchar_t* prompt, CString& text, bool blanks = false);
// A name, in which blanks may stand. False: none was given.
bool AskName(const wchar_t* prompt, CString& name);

// Adds an entity to the current space. Null, and the entity gone: it was not taken.
AcDbObjectId Add(std::unique_ptr<AcDbEntity> entity);
AcDbDatabase& CurrentDrawing();  // commands run only with one

// Tells the user what cannot be done; a script fails by it.
template <class... Values>
void Complain(const wchar_t* format, const Values&... values) {
  ReportRefusal(L"\n" + CString(FormatText(format, {FormatValue(values)...})));
}
