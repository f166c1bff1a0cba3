// Services of the host under their names.
#include "platform/host/editor/registry.h"

#include <map>

// Answers lookups of host services by name from one registry object, built on the first call of
// acrxSysRegistry and shared by all callers. It holds the class dictionary and the linker as
// members and keeps plain pointers in its map, to these two and to what atPut adds.
VEK_ABSTRACT_CLASS_BODY(AcRxDictionary, AcRxObject)
VEK_ABSTRACT_CLASS_BODY(AcRxDynamicLinker, AcRxObject)

namespace {

class ClassDictionary : public AcRxDictionary {
 public:
  // Asks FindClass on each call and keeps no list of its own, which is why atPut has nothing to
  // store.
  AcRxObject* at(const wchar_t* name) const override { return FindClass(name); }
  void atPut(const wchar_t*, AcRxObject*) override {}
};

class SystemRegistry : public AcRxDictionary {
 public:
  SystemRegistry() : entries_{{L"ClassDictionary", &classes_}, {L"DynamicLinker", &linker_}} {}
  AcRxObject* at(const wchar_t* name) const override {
    const auto found = entries_.find(name ? name : L"");
    return found == entries_.end() ? nullptr : found->second;
  }
  // Replaces an earlier entry of that name. A null is stored as an entry, and at then answers null
  // just as for a missing name.
  void atPut(const wchar_t* name, AcRxObject* object) override { entries_[name] = object; }

 private:
  ClassDictionary classes_;
  AcRxDynamicLinker linker_;
  std::map<std::wstring, AcRxObject*> entries_;
};

}  // namespace

AcRxDictionary* acrxSysRegistry() {
  static SystemRegistry registry;
  return &registry;
}

// Modules run beside several drawings and may always be unloaded: there is nothing to remember.
bool AcRxDynamicLinker::registerAppMDIAware(const void* application) {
  return application != nullptr;
}
bool acrxUnlockApplication(const void* application) {
  return application != nullptr;
}
