// Runtime classes: every object of the drawing knows its class, and classes form one tree.
#pragma once

#include "platform/windows/text.h"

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

class AcRxObject;

// One node of the class tree. Classes of this program are static objects made by VEK_CLASS_BODY; a module may add its
// own by newAcRxClass and takes it back by deleteAcRxClass.
class AcRxClass {
 public:
  using Factory = AcRxObject* (*)();
  AcRxClass(const wchar_t* name, AcRxClass* parent, const wchar_t* dxfName, Factory factory);
  ~AcRxClass();
  AcRxClass(const AcRxClass&) = delete;

  const wchar_t* name() const { return name_; }
  const wchar_t* dxfName() const { return dxfName_.IsEmpty() ? nullptr : dxfName_.GetString(); }
  AcRxClass* myParent() const { return parent_; }
  bool isDerivedFrom(const AcRxClass* other) const;
  AcRxObject* create() const { return factory_ ? factory_() : nullptr; }  // the caller owns it; null for abstract ones

 private:
  CString name_, dxfName_;
  AcRxClass* parent_;
  Factory factory_;
};

// Classes by name or by the name that drawing files use; null when there is none.
AcRxClass* FindClass(const wchar_t* name);
AcRxClass* FindClassByDxfName(const wchar_t* dxfName);

class AcRxObject {
 public:
  virtual ~AcRxObject() = default;
  static AcRxClass* desc();
  virtual AcRxClass* isA() const;
  bool isKindOf(const AcRxClass* other) const { return isA()->isDerivedFrom(other); }
  virtual AcRxObject* clone() const { return nullptr; }
  virtual Acad::ErrorStatus copyFrom(const AcRxObject*) { return Acad::eNotImplementedYet; }
  virtual bool isEqualTo(const AcRxObject* other) const { return this == other; }
  virtual int comparedTo(const AcRxObject*) const { return 0; }
  virtual AcRxObject* subQueryX(const AcRxClass*) const { return nullptr; }
};

// In a class that takes part: `VEK_CLASS(TDbText)` among its public members, and in its source file
// `VEK_CLASS_BODY(TDbText, TDbEntity, L"VEK_TEXT")` (null for a class that never stands in a file),
// or `VEK_ABSTRACT_CLASS_BODY(TDbEntity, AcDbEntity)`.
#define VEK_CLASS(Class)                          \
  static AcRxClass* desc();                       \
  AcRxClass* isA() const override;                \
  static Class* cast(const AcRxObject* object) {  \
    return object && object->isKindOf(desc()) ? const_cast<Class*>(static_cast<const Class*>(object)) : nullptr; \
  }
#define VEK_CLASS_BODY_WITH(Class, Base, dxfName, factory)                    \
  AcRxClass* Class::desc() {                                                  \
    static AcRxClass* const theClass = new AcRxClass(L"" #Class, Base::desc(), dxfName, factory); \
    return theClass;                                                          \
  }                                                                           \
  AcRxClass* Class::isA() const { return desc(); }                            \
  [[maybe_unused]] static AcRxClass* const registered##Class = Class::desc();
#define VEK_CLASS_BODY(Class, Base, dxfName) \
  VEK_CLASS_BODY_WITH(Class, Base, dxfName, []() -> AcRxObject* { return new Class; })
#define VEK_ABSTRACT_CLASS_BODY(Class, Base) VEK_CLASS_BODY_WITH(Class, Base, nullptr, nullptr)
