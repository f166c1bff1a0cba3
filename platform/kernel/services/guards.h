// Guards that put things back at the end of their scope, and table records by name.
#pragma once

#include "platform/host/editor/editor.h"
#include "platform/kernel/services/wide_text.h"

// An opened object, or null; closed at scope end. ObjectGuard<Class> opens objects of one class only.
using TAcDbObjectPtr = ObjectGuard<AcDbObject>;

// Gives a system variable that is a whole number another value.
class ScopedVariable {
 public:
  ScopedVariable(const wchar_t* name, int value);
  ScopedVariable(const ScopedVariable&) = delete;
  ~ScopedVariable();

 private:
  CString name_;
  int old_;
};

class TPushVarStr {
 public:
  TPushVarStr(const wchar_t* name, const wchar_t* text);
  TPushVarStr(const TPushVarStr&) = delete;
  ~TPushVarStr();

 private:
  CString name_, old_;
};

// Everything changed while it lives is one step of undo.
class TPushAcadUndo {
 public:
  TPushAcadUndo();
  TPushAcadUndo(const TPushAcadUndo&) = delete;
  ~TPushAcadUndo();

 private:
  AcDbDatabase* database_;
};

// Names of a table ("STYLE", "LAYER" ...) of the current drawing in table order, those of references
// included.
class TSymbolStringList : public TWCStringList {
 public:
  explicit TSymbolStringList(const wchar_t* table);
};

// One record of a table by name; empty when there is none.
class TSymbolTableRecord {
 public:
  TSymbolTableRecord(const wchar_t* table, const wchar_t* name);
  bool IsEmpty() const { return id_.isNull(); }
  bool operator!() const { return IsEmpty(); }
  AcDbObjectId Id() const { return id_; }

 private:
  AcDbObjectId id_;
};
