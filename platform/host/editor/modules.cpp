// Loads modules and hands messages and function calls to them.
#include "platform/host/editor/modules.h"

#include <dlfcn.h>

#include <algorithm>
#include <filesystem>
#include <map>
#include <optional>
#include <utility>

#include "platform/host/editor/documents.h"
#include "platform/windows/files/paths.h"

namespace {
// Loads modules, tells them what happens and calls the functions they define. Every message goes
// through Tell, which notes the module being told, so that acedDefun can tie a name to its
// library. acedInvoke looks a name up, sets the code that acedGetFunCode reads, sends CallFunction
// and takes the answer out of a shared variable. Modules and functions of the program itself are
// registered by name and come before those from files; such a module has no library.
struct Module {
  CString name;  // of the file, without folder
  void* library = nullptr;
  ModuleEntry entry = nullptr;
};
// In the order of loading; CloseEverything unloads from the back.
std::vector<Module> modules;
std::map<CString, ModuleEntry> ownModules;  // names in capitals
// The latest failure to load or unload. Each attempt to load clears it first.
CString error;

// Codes are a module's own numbers, so only library and code together name a function.
struct Function {
  void* library;
  int code;
};
std::map<CString, Function> functions;  // names in capitals
std::map<CString, OwnFunction> ownFunctions;
// Empty while no module's function runs.
std::optional<int> calledCode;
// Owned here until acedInvoke hands it on.
resbuf* returned = nullptr;
void* defining = nullptr;  // the module that is being told something

int Tell(const Module& module, ModuleMessage message) {
  // Calls nest: a module that is being told something may load or invoke another. The former value
  // comes back on every way out, an exception included.
  struct Restore {
    void* before = defining;
    ~Restore() { defining = before; }
  } const restore;
  defining = module.library;
  return module.entry(static_cast<int>(message), module.library);
}

CString Capitals(const wchar_t* name) {
  return CString(name ? name : L"").MakeUpper();
}

CString FileNameOf(const CString& path) {
  // Without a separator ReverseFind gives -1, so Mid starts at 0 and keeps the whole name.
  // L"V:\\vek\\tools" becomes tools.arx, while tools.dll keeps its ending.
  CString name = path.Mid(path.ReverseFind(L'\\') + 1);
  name = name.Mid(name.ReverseFind(L'/') + 1);
  return name.ReverseFind(L'.') < 0 ? name + L".arx" : name;
}

// Beside the program, unless the caller says where.
std::string FindFile(const CString& path) {
  if (path.FindOneOf(L"\\/") >= 0) return HostPath(path);
  std::error_code ignored;
  // If the link cannot be read the folder is empty, and the bare file name is left for dlopen to
  // look up.
  return (std::filesystem::read_symlink("/proc/self/exe", ignored).parent_path() /
          ToUtf8(FileNameOf(path).Std()))
      .string();
}
}  // namespace

const CString& ModuleError() {
  return error;
}

void TellModules(ModuleMessage message) {
  // A copy, because a module may load another while it is told, which would upset a loop over the
  // list itself.
  const auto told = modules;
  for (const auto& module : told) Tell(module, message);
}

bool IsModuleLoaded(const wchar_t* name) {
  // Only the file name counts, without regard to case: the same name in another folder is the same
  // module.
  const CString file = FileNameOf(name);
  return std::any_of(modules.begin(), modules.end(),
                     [&](const Module& module) { return module.name.CompareNoCase(file) == 0; });
}

bool acrxLoadModule(const wchar_t* path, bool, bool) {
  error.Empty();
  // Loading twice is no failure, and the module is not told again.
  if (IsModuleLoaded(path)) return true;
  Module module;
  module.name = FileNameOf(path);
  if (const auto own = ownModules.find(Capitals(module.name)); own != ownModules.end()) {
    module.entry = own->second;
  } else {
    // RTLD_NOW makes missing symbols fail here and not in the middle of a later call. RTLD_LOCAL
    // keeps the symbols of one module out of the others.
    module.library = dlopen(FindFile(path).c_str(), RTLD_NOW | RTLD_LOCAL);
    if (!module.library) {
      error = FromUtf8(dlerror());
      return false;
    }
    module.entry = reinterpret_cast<ModuleEntry>(dlsym(module.library, "acrxEntryPoint"));
    if (!module.entry) {
      error = module.name + L" has no entry point acrxEntryPoint";
      dlclose(module.library);
      return false;
    }
  }
  // It joins the list before it hears Load, since acedInvoke finds a function only if its module
  // is listed.
  modules.push_back(module);
  if (Tell(module, ModuleMessage::Load) != 0) {
    error = module.name + L" refuses to load";
    modules.pop_back();
    if (module.library) dlclose(module.library);
    return false;
  }
  // A module that comes late hears of each open drawing, with that drawing current meanwhile;
  // afterwards the former one is current again.
  auto* const current = acDocManager->curDocument();
  for (const auto& document : acDocManager->Documents()) {
    acDocManager->setCurDocument(document.get());
    Tell(module, ModuleMessage::DrawingOpened);
  }
  acDocManager->setCurDocument(current);
  return true;
}

bool acrxUnloadModule(const wchar_t* path, bool) {
  const CString file = FileNameOf(path);
  const auto found = std::find_if(modules.begin(), modules.end(),
                                  [&](const Module& module) { return module.name.CompareNoCase(file) == 0; });
  if (found == modules.end()) {
    error = file + L" is not loaded";
    return false;
  }
  // A copy, because the entry is erased below while its name and library are still needed.
  const Module module = *found;
  Tell(module, ModuleMessage::Unload);
  std::erase_if(modules, [&](const Module& loaded) { return loaded.name == module.name; });
  if (!module.library) return true;
  // The names must go with the library: a later one may get the same handle and would then be
  // called with codes it never defined.
  std::erase_if(functions, [&](const auto& function) { return function.second.library == module.library; });
  dlclose(module.library);
  return true;
}

// Drawings go first, while the modules are still there to hear of it, then the modules, the latest
// first.
void CloseEverything() {
  while (!acDocManager->Documents().empty()) acDocManager->Close(acDocManager->Documents().back().get());
  while (!modules.empty()) acrxUnloadModule(modules.back().name);
}

int acedDefun(const wchar_t* name, int code) {
  // A name can be defined only while a module from a library is being told something; for the
  // program's own modules there is no library to tie it to.
  if (!name || !*name || !defining) return RTERROR;
  // A name that exists already is taken over by the latest definition.
  functions[Capitals(name)] = {defining, code};
  return RTNORM;
}

int acedGetFunCode() {
  return calledCode.value_or(RTERROR);
}

int acedRetVoid() {
  return acedRetNil();
}

int acedRetNil() {
  acutRelRb(returned);
  returned = nullptr;
  return RTNORM;
}

void DefineOwnModule(const wchar_t* file, ModuleEntry entry) {
  ownModules[Capitals(file)] = entry;
}

void DefineOwnFunction(const wchar_t* name, OwnFunction function) {
  ownFunctions[Capitals(name)] = function;
}

bool HasFunction(const wchar_t* name) {
  return functions.count(Capitals(name)) || ownFunctions.count(Capitals(name));
}

int acedInvoke(const resbuf* arguments, resbuf** result) {
  // Cleared first, so the caller finds null on every failure below.
  if (result) *result = nullptr;
  if (!arguments || arguments->restype != RTSTR) return RTERROR;
  const CString name = Capitals(arguments->resval.rstring);
  if (const auto own = ownFunctions.find(name); own != ownFunctions.end()) {
    resbuf* answer = nullptr;
    const int code = own->second(arguments, &answer);
    // The caller owns the answer; one that nobody asked for is released here.
    if (result)
      *result = answer;
    else
      acutRelRb(answer);
    return code;
  }
  const auto found = functions.find(name);
  if (found == functions.end()) return RTERROR;
  const auto module = std::find_if(modules.begin(), modules.end(), [&](const Module& loaded) {
    return loaded.library == found->second.library;
  });
  if (module == modules.end()) return RTERROR;
  // A function may invoke another one. When the inner call ends, acedGetFunCode gives the outer
  // function its own code again.
  struct Restore {
    std::optional<int> before = calledCode;
    ~Restore() { calledCode = before; }
  } const restore;
  calledCode = found->second.code;
  const int code = Tell(*module, ModuleMessage::CallFunction);
  // Taken out and emptied in one step, so the next call cannot find this answer and release it a
  // second time.
  resbuf* const answer = std::exchange(returned, nullptr);
  if (result)
    *result = answer;
  else
    acutRelRb(answer);
  // Only RTERROR passes as a failure; whatever else the module returns counts as RTNORM.
  return code == RTERROR ? RTERROR : RTNORM;
}
