// Entry point of the module: registers its commands and edit callbacks and takes all of it back.
#include "annotate/module/module.h"

#include <algorithm>
#include <vector>

#include "annotate/module/commands.h"
#include "annotate/review/commands.h"
#include "annotate/statistics/info_window.h"
#include "annotate/symbol/marks/in_sight_group.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/modules.h"
#include "platform/host/editor/registry.h"
#include "platform/kernel/services/guards.h"

static constexpr const wchar_t* commandGroup = L"VEK_ANNOTATE";
static constexpr int kNotLoaded = 3;  // answer to the host
static constexpr const wchar_t* moduleName = L"Vek_annotate";

// What stood in each class before this module came, in the order of EditHooks.
static std::vector<AcDbEntity::EditMethod> formerCallbacks;

static void InstallEditHooks() {
  formerCallbacks.clear();
  for (const auto& hook : EditHooks()) formerCallbacks.push_back(hook.setEditMethod(hook.callback));
}

static void RestoreEditHooks() {
  const auto hooks = EditHooks();
  std::vector<size_t> order(formerCallbacks.size());
  for (size_t i = 0; i < order.size(); i++) order[i] = i;
  std::sort(order.begin(), order.end(),
            [&](size_t a, size_t b) { return hooks[a].restoreOrder < hooks[b].restoreOrder; });
  for (const size_t i : order) hooks[i].setEditMethod(formerCallbacks[i]);
  formerCallbacks.clear();
}

bool InitModule() {
  if (!TDbTempIndexInSight::rxInit()) {
    acutPrintf(L"\nClass mismatch");
    return false;
  }
  const auto commands = CommandTable();
  const auto demandLoad = DemandLoadTable();
  VekAddCommand(commandGroup, commands.data(), static_cast<int>(commands.size()));
  if (!(GetCustomFlag() & 8)) {
    InitDLRegistry(moduleName);
    UpdateDLRegistry(moduleName, demandLoad.data(), static_cast<int>(demandLoad.size()));
    UpdateDLRegistry(moduleName, commands.data(), static_cast<int>(commands.size()));
  }
  InstallEditHooks();
  return true;
}

void UnloadModule() {
  if (auto* const stack = AcEdCommandStack::cast(acrxSysRegistry()->at(L"ACAD_REGISTERED_COMMANDS")))
    stack->removeGroup(commandGroup);
  RestoreEditHooks();
  DestroyDataInfoDlg();
  TDbTempIndexInSight::Unregister();
}

int DefineLispFunctions() {
  acedDefun(L"C:" + GetFullCmdName(DemandLoadTable()[0].name), 0);
  return RTNORM;
}

void UnloadDwg() {
  CloseAnnotationSearchDlg();
}

int DispatchLispFunction() {
  const ScopedVariable echo(L"CMDECHO", 0);
  const ScopedVariable blips(L"BLIPMODE", 0);
  const auto functions = DemandLoadTable();
  const int code = acedGetFunCode();
  if (code < 0 || code >= static_cast<int>(functions.size())) return RTERROR;
  const TPushAcadUndo undo;
  functions[code].handler();
  acedRetVoid();
  return RTNORM;
}

extern "C" int acrxGetApiVersion() {
  return 1;
}

extern "C" int acrxEntryPoint(int message, void* application) {
  switch (static_cast<ModuleMessage>(message)) {
    case ModuleMessage::Load:
      acrxUnlockApplication(application);
      if (auto* const linker = AcRxDynamicLinker::cast(acrxSysRegistry()->at(L"DynamicLinker")))
        linker->registerAppMDIAware(application);
      if (!InitModule()) return kNotLoaded;
      break;
    case ModuleMessage::Unload:
      UnloadModule();
      break;
    case ModuleMessage::DrawingOpened:
      DefineLispFunctions();
      break;
    case ModuleMessage::DrawingCloses:
      UnloadDwg();
      break;
    case ModuleMessage::CallFunction:
      DispatchLispFunction();
      break;
  }
  return 0;
}
