// Runtime classes: every object of the drawing knows its class, and classes form one tree.
#pragma once

#include "platform/windows/base/text.h"

namespace Acad {
enum ErrorStatus {
  eOk = 0,
  eNotImplementedYet,
  eInvalidInput,
  eNotOpenForRead,
  eNotOpenForWrite,
  eWasOpenForRead,
  eWasOpenForWrite,
  eWasOpenForNotify,
  eOnLockedLayer,
  eFromExternalReference,
  eWasErased,
  eNullObjectId,
  eNullObjectPointer,
  eUnknownHandle,
  eKeyNotFound,
  eDuplicateKey,
  eNotAnEntity,
  eNotApplicable,
  eCannotExplodeEntity,
  eCannotScaleNonUniformly,
  eInvalidKey,
  eNoDatabase,
  eNoDocument,
  eFileNotFound,
  eFileAccessErr,
  eBadDwgFile,
  eInvalidIndex,
  eInvalidExtents,
  eAlreadyInDb,
  eOutOfRange,
  eFilerError,
  eNotInDatabase,
  eDegenerateGeometry,
  eWrongObjectType,
};
}

class AcRxClass;

class AcRxObject {
 public:
  virtual ~AcRxObject() = default;
  static AcRxClass* desc();
  virtual AcRxClass* isA() const;
  bool isKindOf(const AcRxClass* other) const;
  virtual AcRxObject* clone() const { return nullptr; }
  virtual Acad::ErrorStatus copyFrom(const AcRxObject*) { return Acad::eNotImplementedYet; }
  virtual bool isEqualTo(const AcRxObject* other) const { return this == other; }
  virtual int comparedTo(const AcRxObject*) const { return 0; }
  virtual AcRxObject* subQueryX(const AcRxClass*) const { return nullptr; }
};

// One node of the class tree. Classes of this program are static objects made by VEK_CLASS_BODY; a module may
// add its own by newAcRxClass and takes it back by deleteAcRxClass.
class AcRxClass : public AcRxObject {
 public:
  using Factory = AcRxObject* (*)();
  AcRxClass(const wchar_t* name, AcRxClass* parent, const wchar_t* dxfName, Factory factory);
  ~AcRxClass() override;
  AcRxClass(const AcRxClass&) = delete;
  static AcRxClass* desc();
  AcRxClass* isA() const override;
  static AcRxClass* cast(const AcRxObject* object);

  const wchar_t* name() const { return name_; }
  const wchar_t* dxfName() const { return dxfName_.IsEmpty() ? nullptr : dxfName_.GetString(); }
  bool HasNamesakes() const { return hasNamesakes_; }  // subclasses that go by the same name in files
  bool isDerivedFrom(const AcRxClass* other) const;
  // The caller owns it; null for abstract ones.
  AcRxObject* create() const { return factory_ ? factory_() : nullptr; }
  const CString& ApplicationText() const { return application_; }  // says who makes such objects

 private:
  friend AcRxClass* newAcRxClass(const wchar_t*, const wchar_t*, int, int, int, Factory, const wchar_t*,
                                 const wchar_t*);
  CString name_, dxfName_, application_;
  AcRxClass* parent_;
  Factory factory_;
  bool hasNamesakes_ = false;
};

inline bool AcRxObject::isKindOf(const AcRxClass* other) const {
  return isA()->isDerivedFrom(other);
}

// Classes by name or by the name that drawing files use; null when there is none.
AcRxClass* FindClass(const wchar_t* name);
AcRxClass* FindClassByDxfName(const wchar_t* dxfName);

// A class of a module; null when the parent is unknown. The versions and flags are kept by nobody.
AcRxClass* newAcRxClass(const wchar_t* name, const wchar_t* parent, int version, int maintenance,
                        int proxyFlags, AcRxClass::Factory factory, const wchar_t* dxfName = nullptr,
                        const wchar_t* application = nullptr);
void deleteAcRxClass(AcRxClass* theClass);
[[noreturn]] void acrx_abort(const wchar_t* text);

// Raw memory that pairs with new and delete of every class here.
struct AcHeapOperators {
  static void* allocRawMem(size_t size) { return ::operator new(size); }
  static void freeRawMem(void* memory) { ::operator delete(memory); }
};

// In a class that takes part: `VEK_CLASS(TDbText)` among its public members, and in its source file
// `VEK_CLASS_BODY(TDbText, TDbEntity, L"VEK_TEXT")` (null for a class that never stands in a file),
// or `VEK_ABSTRACT_CLASS_BODY(TDbEntity, AcDbEntity)`.
#define VEK_CLASS(Class)                                                                              \
  static AcRxClass* desc();                                                                           \
  AcRxClass* isA() const override;                                                                    \
  static Class* cast(const AcRxObject* object) {                                                      \
    return object && object->isKindOf(desc()) ? const_cast<Class*>(static_cast<const Class*>(object)) \
                                              : nullptr;                                              \
  }
#define VEK_CLASS_BODY_WITH(Class, Base, dxfName, factory)                                        \
  AcRxClass* Class::desc() {                                                                      \
    static AcRxClass* const theClass = new AcRxClass(L"" #Class, Base::desc(), dxfName, factory); \
    return theClass;                                                                              \
  }                                                                                               \
  AcRxClass* Class::isA() const {                                                                 \
    return desc();                                                                                \
  }                                                                                               \
  [[maybe_unused]] static AcRxClass* const registered##Class = Class::desc();
#define VEK_CLASS_BODY(Class, Base, dxfName) \
  VEK_CLASS_BODY_WITH(Class, Base, dxfName, []() -> AcRxObject* { return new Class; })
#define VEK_ABSTRACT_CLASS_BODY(Class, Base) VEK_CLASS_BODY_WITH(Class, Base, nullptr, nullptr)
