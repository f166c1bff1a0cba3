// The symbols that new ones go by, wherever they stand: coordinate marks, north arrows, outlines of sites,
// heights. One question for all commands: which of them count here?
#pragma once

#include <functional>
#include <vector>

#include "platform/kernel/services/entity_sets.h"

struct StandingSymbol {
  const AcDbEntity* symbol;  // where it lies
  AcDbObjectId reference;    // that shows it, or null: it stands in the drawing itself
  AcGeMatrix3d toWorld;      // from the block that holds it
  bool isOnSheet;            // on the current one; else in the plan
  double metre;              // drawing units there
};

// Those of the drawing itself, oldest first: on a sheet those of the plan, then its own. Where none of them
// shows, those that it hides. Behind them what references show; only where there is nothing at all, what
// boundaries cut off from these. counts: whether an entity is one.
std::vector<StandingSymbol> StandingSymbols(const std::function<bool(const AcDbEntity&)>& counts);

// The user picks a symbol of that type, also within references. Results as in picks.h; of anything else
// RTERROR, with a message.
int PickSymbol(const wchar_t* prompt, const wchar_t* type, TEntitySet& symbol, AcGeMatrix3d& toWorld);
