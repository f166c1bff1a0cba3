// The system registry: services of the host under their names. Modules look up "ClassDictionary",
// "DynamicLinker" and "ACAD_REGISTERED_COMMANDS" (platform/host/editor/commands.h puts that one in).
#pragma once

#include "platform/host/drawing/runtime_class.h"

class AcRxDictionary : public AcRxObject {
 public:
  VEK_CLASS(AcRxDictionary)
  virtual AcRxObject* at(const wchar_t* name) const = 0;            // null when missing
  virtual void atPut(const wchar_t* name, AcRxObject* object) = 0;  // not owned; null removes
};
AcRxDictionary* acrxSysRegistry();

class AcRxDynamicLinker : public AcRxObject {
 public:
  VEK_CLASS(AcRxDynamicLinker)
  bool registerAppMDIAware(const void* application);
};
bool acrxUnlockApplication(const void* application);  // the module may be unloaded
