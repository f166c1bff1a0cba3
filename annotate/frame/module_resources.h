// The module's own resources, made current around every dialog (ModuleResources in dialogs.h).
#pragma once

#include "platform/windows/window/resources.h"

struct ArxExtensionModule {
  int attached = 0;
  HINSTANCE defaultResources = nullptr;  // those that were current when the module came
  HINSTANCE moduleResources = nullptr;
  AFX_EXTENSION_MODULE state;
  HINSTANCE GetModuleResourceInstance() const { return moduleResources; }
};
extern ArxExtensionModule g_ArxModule;
extern HINSTANCE g_hModuleInstance;
