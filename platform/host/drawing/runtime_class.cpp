// The tree of runtime classes.
#include "platform/host/drawing/runtime_class.h"

#include <cstdio>
#include <cstdlib>
#include <unordered_map>

namespace {

// Keeps the tree of runtime classes and finds them by program name or by file name. A class enters
// the registry in its constructor and leaves it in its destructor, so lookups see just those that
// exist. The desc functions make their class at the first call and ask for the parent's first,
// which puts parents before children whatever the order of static initialisation. Modules add
// classes under a parent that they name.
struct ClassRegistry {
  std::unordered_map<std::wstring, AcRxClass*> byName, byDxfName;
};

// Classes register while libraries load and may leave while they unload, so the registry outlives them all.
ClassRegistry& Registry() {
  static ClassRegistry* const registry = new ClassRegistry;
  return *registry;
}

AcRxClass* Find(const std::unordered_map<std::wstring, AcRxClass*>& classes, const wchar_t* name) {
  const auto found = classes.find(name ? name : L"");
  return found == classes.end() ? nullptr : found->second;
}

}  // namespace

AcRxClass::AcRxClass(const wchar_t* name, AcRxClass* parent, const wchar_t* dxfName, Factory factory)
    : name_(name), dxfName_(dxfName), parent_(parent), factory_(factory) {
  // A later class of the same name takes the place of the earlier one.
  Registry().byName[name_.Std()] = this;
  // Subclasses may share the name of their parent in files; the first class with a factory reads it.
  if (dxfName_.IsEmpty() || !factory_) return;
  // Here the first one stays, unlike above, and is marked when another comes with the same file
  // name.
  const auto [first, isFirst] = Registry().byDxfName.try_emplace(dxfName_.Std(), this);
  if (!isFirst) first->second->hasNamesakes_ = true;
}

AcRxClass::~AcRxClass() {
  auto& registry = Registry();
  // The entry may by now belong to another class of that name, which must stay findable.
  if (Find(registry.byName, name_) == this) registry.byName.erase(name_.Std());
  if (Find(registry.byDxfName, dxfName_) == this) registry.byDxfName.erase(dxfName_.Std());
}

// The walk starts at the class itself, so each class counts as derived from itself; null gives
// false.
bool AcRxClass::isDerivedFrom(const AcRxClass* other) const {
  for (const AcRxClass* node = this; node; node = node->parent_)
    if (node == other) return true;
  return false;
}

AcRxClass* AcRxObject::desc() {
  static AcRxClass* const theClass = new AcRxClass(L"AcRxObject", nullptr, nullptr, nullptr);
  return theClass;
}
AcRxClass* AcRxObject::isA() const {
  return desc();
}

AcRxClass* AcRxClass::desc() {
  static AcRxClass* const theClass = new AcRxClass(L"AcRxClass", AcRxObject::desc(), nullptr, nullptr);
  return theClass;
}
AcRxClass* AcRxClass::isA() const {
  return desc();
}
AcRxClass* AcRxClass::cast(const AcRxObject* object) {
  return object && object->isKindOf(desc()) ? const_cast<AcRxClass*>(static_cast<const AcRxClass*>(object))
                                            : nullptr;
}

AcRxClass* FindClass(const wchar_t* name) {
  return Find(Registry().byName, name);
}
AcRxClass* FindClassByDxfName(const wchar_t* dxfName) {
  return Find(Registry().byDxfName, dxfName);
}

AcRxClass* newAcRxClass(const wchar_t* name, const wchar_t* parent, int, int, int, AcRxClass::Factory factory,
                        const wchar_t* dxfName, const wchar_t* application) {
  AcRxClass* const parentClass = FindClass(parent);
  if (!parentClass) return nullptr;
  auto* const made = new AcRxClass(name, parentClass, dxfName, factory);
  // The constructor does not take this text, so it is set afterwards.
  made->application_ = application;
  return made;
}

// Classes derived from it must go first, since they keep a plain pointer to their parent.
void deleteAcRxClass(AcRxClass* theClass) {
  delete theClass;
}

void acrx_abort(const wchar_t* text) {
  std::fprintf(stderr, "%s\n", ToUtf8(text ? text : L"").c_str());
  std::abort();
}
