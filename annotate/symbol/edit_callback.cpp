// Chooses who edits a symbol.
#include "annotate/symbol/edit_callback.h"

#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/entities/symbol/in_sight.h"
#include "platform/kernel/services/options.h"

// Decides by the product whether a symbol's edit is posted as a command or left to the caller's
// dialog, and tells a dialog whether it was opened by the edit inside a block.
static bool EditsItself(int product) {
  for (const int own : {2, 7, 14, 15, 16, 17})
    if (product == own) return true;
  return false;
}

int PostSymbolEditCommand(AcDbObjectId symbol, CString command) {
  if (EditsItself(g_nProductId)) {
    // In these products only a TDbInSight goes on to the posted command.
    const ObjectGuard<AcDbObject> object(symbol, AcDb::kForRead);
    if (!object || !object->isKindOf(TDbInSight::desc())) return RTERROR;
  }
  SetSysVarCString(L"USERS3", L"EditObj");
  acedPostCommand(command);
  return RTNORM;
}

bool IsEditedInBlock() {
  wchar_t commands[256] = L"";
  GetSysVarString(L"CMDNAMES", commands);
  return CString(commands).CompareNoCase(L"TTextEditInBlock") == 0;
}
