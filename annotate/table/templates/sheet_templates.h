// Table templates: items of the library "sheet.TKW", named as "Sheet(00000002)". Every table that commands
// fill begins as a copy of one.
#pragma once

#include <memory>

#include "platform/host/dialogs/cad_dialog.h"
#include "platform/kernel/entities/table/sheet.h"

CString SheetLibrary();  // its list, for the picker

// Lets the user choose an item of a library. True when that was answered; name is the item chosen so far, and
// the choice when there was one.
bool InvokeBlockLibraryPicker(const CString& library, CString& name);
// The same with the path of the library in the name: for blocks. isFlat: as that picker is told.
bool InvokeCellBlockPicker(const CString& library, bool isFlat, CString& name);
// Lets the user choose a template while a modal dialog steps aside.
bool PickSheetStyle(CAdUiBaseDialog& dialog, CString& name);

// A new table like the template, at the drawing's print scale and in no drawing. Null: there is none.
std::unique_ptr<TDbSheet> LoadSheetTemplate(const CString& name);

// Widens a column to its widest text. Texts over several columns do not count. -1: nothing.
void FitColumnWidth(TDbSheet& table, int column);

// The head cells of templates tell by markers, as "(设计编号)", what a command writes below them. Takes those
// of all commands out of every cell.
void TakeOutMarkers(TDbSheet& table);
