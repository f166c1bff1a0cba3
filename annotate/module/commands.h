// The tables of what the module offers: its commands and the callbacks for user edits of entities.
#pragma once

#include <span>

#include "platform/host/drawing/entity.h"
#include "platform/kernel/services/registration.h"

// Registered in the group VEK_ANNOTATE.
std::span<const STArxCommandTable> CommandTable();
// Commands by which the host finds the module; the first is the module's LISP function.
std::span<const STArxCommandTable> DemandLoadTable();

// A class of entities and the callback that its user edits run. Rows stand in the order of installing;
// restoreOrder is the order in which the former callbacks come back.
struct EditHook {
  AcDbEntity::EditMethod (*setEditMethod)(AcDbEntity::EditMethod);
  AcDbEntity::EditMethod callback;
  int restoreOrder;
};
std::span<const EditHook> EditHooks();

void TAxisline();  // does nothing
