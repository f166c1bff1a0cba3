// The module's boundary with the CAD host: what happens when it is loaded, when drawings come and go, and
// when it is unloaded.
#pragma once

extern "C" int acrxEntryPoint(int message, void* application);  // not 0: it does not load
extern "C" int acrxGetApiVersion();

bool InitModule();  // false, after a message: a class of another module stands in the way
void UnloadModule();
int DefineLispFunctions();
void UnloadDwg();
int DispatchLispFunction();
