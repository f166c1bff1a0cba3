// The root of windows, dialogs and collections: an object that can tell its class by name.
#pragma once

#include "platform/windows/text.h"

class CObject;

struct CRuntimeClass {
  const char* m_lpszClassName;
  const CRuntimeClass* m_pBaseClass;
  CObject* (*m_pfnCreateObject)() = nullptr;

  bool IsDerivedFrom(const CRuntimeClass* other) const {
    for (auto* at = this; at; at = at->m_pBaseClass)
      if (at == other) return true;
    return false;
  }
  CObject* CreateObject() const { return m_pfnCreateObject ? m_pfnCreateObject() : nullptr; }
};

class CObject {
 public:
  CObject() = default;
  virtual ~CObject() = default;
  CObject(const CObject&) = delete;
  CObject& operator=(const CObject&) = delete;

  static inline const CRuntimeClass classCObject{"CObject", nullptr};
  virtual const CRuntimeClass* GetRuntimeClass() const { return &classCObject; }
  BOOL IsKindOf(const CRuntimeClass* other) const { return GetRuntimeClass()->IsDerivedFrom(other); }
};

#define RUNTIME_CLASS(Class) (&Class::class##Class)

// In a class: its name, and its base through the base's own runtime class.
#define DECLARE_DYNAMIC(Class)             \
 public:                                   \
  static const CRuntimeClass class##Class; \
  const CRuntimeClass* GetRuntimeClass() const override;
#define DECLARE_DYNCREATE(Class) DECLARE_DYNAMIC(Class)

#define IMPLEMENT_DYNAMIC(Class, Base)                                     \
  const CRuntimeClass Class::class##Class { #Class, RUNTIME_CLASS(Base) }; \
  const CRuntimeClass* Class::GetRuntimeClass() const {                    \
    return &class##Class;                                                  \
  }
#define IMPLEMENT_DYNCREATE(Class, Base)                                \
  const CRuntimeClass Class::class##Class {                             \
#Class, RUNTIME_CLASS(Base), []() -> CObject* { return new Class; } \
  };                                                                    \
  const CRuntimeClass* Class::GetRuntimeClass() const {                 \
    return &class##Class;                                               \
  }
