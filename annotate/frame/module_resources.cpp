// Finds the module's resources when its library is loaded.
#include "annotate/frame/module_resources.h"

#include <dlfcn.h>

#include <string>

ArxExtensionModule g_ArxModule;
HINSTANCE g_hModuleInstance = nullptr;

// The module's resources lie in a folder beside its library.
static HINSTANCE OwnResources() {
  Dl_info library;
  if (!dladdr(&g_ArxModule, &library)) return nullptr;
  const std::string file = library.dli_fname;
  return OpenResourceFolder(file.substr(0, file.rfind('.')) + ".resources");
}

namespace {
// Joins the chain of extension modules when the library comes into the process, and leaves it with the
// library.
struct Attachment {
  Attachment() {
    g_hModuleInstance = OwnResources();
    g_ArxModule.attached = AfxInitExtensionModule(g_ArxModule.state, g_hModuleInstance);
    if (!g_ArxModule.attached) return;
    g_ArxModule.defaultResources = AfxGetResourceHandle();
    g_ArxModule.moduleResources = g_hModuleInstance;
    CDynLinkLibrary chain(g_ArxModule.state);
  }
  ~Attachment() {
    if (g_ArxModule.attached) AfxTermExtensionModule(g_ArxModule.state);
    g_ArxModule.attached = 0;
  }
} const attachment;
}  // namespace
