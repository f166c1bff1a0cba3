// Guards that put things back at the end of their scope, and table records by name.
#pragma once

#include "platform/host/editor/editor.h"
#include "platform/kernel/services/wide_text.h"

// An opened object, or null; closed at scope end. ObjectGuard<Class> opens objects of one class only.
using TAcDbObjectPtr = ObjectGuard<AcDbObject>;

int SaveShortVariable(const wchar_t* name, int missing);  // its value; `missing` when it is no short
void SetShortVariable(const wchar_t* name, int value);

// Gives a system variable another value. Put back is the old one, or 80 when that could not be read.
template <class T = int, int Value = 0>
class TPushAcadVar {
 public:
  explicit TPushAcadVar(const wchar_t* name) : name_(name), old_(SaveShortVariable(name, 80)) {
    SetShortVariable(name, Value);
  }
  TPushAcadVar(const TPushAcadVar&) = delete;
  ~TPushAcadVar() { SetShortVariable(name_, old_); }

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
  TSymbolTableRecord(const wchar_t* table, const wchar_t* name, int zero = 0);
  bool IsEmpty() const { return id_.isNull(); }
  bool operator!() const { return IsEmpty(); }
  AcDbObjectId Id() const { return id_; }

 private:
  AcDbObjectId id_;
};
