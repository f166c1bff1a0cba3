// The module's boundary with the CAD host: what happens when it is loaded, when drawings come and go, and
// when it is unloaded.
#pragma once

#include "platform/windows/window/resources.h"

// The module's own resources, made current around every dialog (ModuleResources in annotate/frame/dialogs.h).
struct ArxExtensionModule {
  int attached = 0;
  HINSTANCE defaultResources = nullptr;  // those that were current when the module came
  HINSTANCE moduleResources = nullptr;
  AFX_EXTENSION_MODULE state;
  HINSTANCE GetModuleResourceInstance() const { return moduleResources; }
};
extern ArxExtensionModule g_ArxModule;
extern HINSTANCE g_hModuleInstance;

extern "C" int acrxEntryPoint(int message, void* application);  // not 0: it does not load
extern "C" int acrxGetApiVersion();

bool InitModule();  // false, after a message: a class of another module stands in the way
void UnloadModule();
int DefineLispFunctions();
void UnloadDwg();
int DispatchLispFunction();
