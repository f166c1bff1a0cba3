// Modules: shared libraries that add commands, and the functions that LISP calls in them.
#pragma once

#include "platform/host/drawing/ads.h"

// What a module's entry point is told:
//   extern "C" int acrxEntryPoint(int message, void* application)
enum class ModuleMessage {
  Load = 1,    // register commands and classes; an answer other than 0 refuses
  Unload = 2,  // take them back
  DrawingOpened =
      3,  // for every drawing, also those that are open when the module comes; it is the current one
  DrawingCloses = 4,
  CallFunction = 5,  // acedGetFunCode says which
};
void TellModules(ModuleMessage message);

// Loads a file; one without a folder is looked for beside the program. False: ModuleError says why.
bool acrxLoadModule(const wchar_t* path, bool printIt = false, bool asCommand = false);
bool acrxUnloadModule(const wchar_t* path, bool asCommand = false);
bool IsModuleLoaded(const wchar_t* name);  // file name, with or without .arx
const CString& ModuleError();
// Before the program ends: closes all drawings and unloads all modules.
void CloseEverything();

// Functions by name. A module defines them when a drawing is opened and runs them when it is told to.
int acedDefun(const wchar_t* name, int code);
int acedGetFunCode();
int acedRetVoid();
int acedRetNil();
bool HasFunction(const wchar_t* name);
// Calls a function by the text that begins the list. RTNORM and a list to free with acutRelRb, or another
// code and null.
int acedInvoke(const resbuf* arguments, resbuf** result);

// Functions that this program itself offers, such as those of the block library. Returns a code like
// acedInvoke.
using OwnFunction = int (*)(const resbuf* arguments, resbuf** result);
void DefineOwnFunction(const wchar_t* name, OwnFunction function);
// A module that is part of this program: it is loaded by the name of its file, as any other.
using ModuleEntry = int (*)(int message, void* application);
void DefineOwnModule(const wchar_t* file, ModuleEntry entry);
