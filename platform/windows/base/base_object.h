// CObject: the base of windows, collections and exceptions, which knows the name of its class.
#pragma once

struct CRuntimeClass {
  const char* m_lpszClassName;
  const CRuntimeClass* m_pBaseClass;

  bool IsDerivedFrom(const CRuntimeClass* other) const {
    for (const CRuntimeClass* c = this; c; c = c->m_pBaseClass)
      if (c == other) return true;
    return false;
  }
};

class CObject {
 public:
  static const CRuntimeClass classCObject;
  virtual ~CObject() = default;
  virtual const CRuntimeClass* GetRuntimeClass() const { return &classCObject; }
  bool IsKindOf(const CRuntimeClass* other) const { return GetRuntimeClass()->IsDerivedFrom(other); }
};

#define RUNTIME_CLASS(name) (&name::class##name)

// Inside a class: gives it a name of its own.
#define DECLARE_DYNAMIC(name)                             \
 public:                                                  \
  static const CRuntimeClass class##name;                 \
  const CRuntimeClass* GetRuntimeClass() const override { \
    return &class##name;                                  \
  }

#define IMPLEMENT_DYNAMIC(name, base) const CRuntimeClass name::class##name = {#name, RUNTIME_CLASS(base)};
