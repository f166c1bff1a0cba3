// The table of system variables.
#include "platform/host/editor/system_variables.h"

#include <algorithm>
#include <functional>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/typed_values.h"
#include "platform/host/view/drawing_view.h"

namespace {
// Keeps one table of named variables for the whole program. Some hold their value in the table;
// others read and change the working drawing or the current view through functions, so they follow
// whichever drawing is current. Reading goes through Find and ValueOf, writing through
// SetVariable, which insists on the type the table gives. The forms for text and for resbuf
// convert their values around these and also refuse what is read-only.
AcDbDatabase* Drawing() {
  return acdbHostApplicationServices()->workingDatabase();
}

// Without get, value is the variable itself. With get, it is only what is answered while no
// drawing is open, yet it still fixes the type that SetVariable accepts.
struct Variable {
  VariableValue value;  // also tells the type
  bool readOnly = false;
  // For what lives elsewhere. get is asked only while a drawing is open.
  std::function<VariableValue(AcDbDatabase&)> get;
  // Answers false for a value it refuses. Empty for variables whose value stays in the table and
  // for those that are only shown.
  std::function<bool(AcDbDatabase&, const VariableValue&)> set;
};
using Variables = std::map<CString, Variable>;

CString NameOfRecord(AcDbObjectId id) {
  const auto* record = AcDbSymbolTableRecord::cast(LiveObject(id));
  return record ? record->Name() : CString();
}
bool IsDone(Acad::ErrorStatus status) {
  return status == Acad::eOk;
}

CString CurrentLayoutName(AcDbDatabase& drawing) {
  const auto* layout = AcDbLayout::cast(LiveObject(CurrentLayout(drawing)));
  // With no layout object to ask, the name of the model tab stands in.
  return layout ? layout->Name() : CString(L"Model");
}
bool SetLayout(AcDbDatabase& drawing, const CString& name) {
  return IsDone(SetCurrentLayout(drawing, name));
}
bool SetTileMode(AcDbDatabase& drawing, bool model) {
  if (model) return SetLayout(drawing, L"Model");
  const auto layouts = LayoutsOf(drawing);
  // A drawing with fewer than two layouts has no sheet to change to, so the change is refused.
  if (layouts.size() < 2) return false;
  // The sheet that was current before comes back.
  const auto* paper = AcDbBlockTableRecord::cast(LiveObject(drawing.PaperSpaceId()));
  const auto* layout = paper ? AcDbLayout::cast(LiveObject(paper->getLayoutId())) : nullptr;
  return layout && SetLayout(drawing, layout->Name());
}

CString FolderOfDrawing() {
  const auto* document = acDocManager->curDocument();
  return document ? document->Folder() : CString();
}

Variables MakeVariables() {
  Variables all;
  // The type of the first value is the type of the variable for good. LTSCALE therefore begins
  // with 1.0: a plain 1 would make it a whole number, and std::get<double> in its setter would
  // throw.
  const auto stored = [&](const wchar_t* name, VariableValue value) { all[name].value = std::move(value); };
  const auto live = [&](const wchar_t* name, VariableValue without, auto get, auto set) {
    all[name] = {std::move(without), false, get, set};
  };
  const auto shown = [&](const wchar_t* name, VariableValue without, auto get) {
    all[name] = {std::move(without), true, get, nullptr};
  };
  stored(L"OSMODE", 33);  // ends and crossings
  stored(L"ORTHOMODE", 0);
  stored(L"LASTPOINT", AcGePoint3d());
  stored(L"ERRNO", 0);
  stored(L"LUPREC", 4);
  stored(L"AUPREC", 0);
  stored(L"DYNMODE", 3);
  stored(L"CMDECHO", 1);
  stored(L"BLIPMODE", 0);
  stored(L"USERS3", CString());
  stored(L"PICKBOX", 3);
  stored(L"PICKADD", 1);
  stored(L"PLINETYPE", 2);
  stored(L"CMDACTIVE", 0);
  stored(L"CMDNAMES", CString());
  stored(L"ACADPREFIX", CString(L"V:\\vek\\bin\\"));
  // Read-only for acedSetVar and SetVariableFromText. SetVariable does not look at the mark, so
  // the program itself can still change them.
  for (const wchar_t* name : {L"CMDACTIVE", L"CMDNAMES", L"ACADPREFIX"}) all[name].readOnly = true;

  live(
      L"TILEMODE", 1, [](AcDbDatabase& drawing) { return VariableValue(drawing.tilemode() ? 1 : 0); },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        return SetTileMode(drawing, std::get<int>(value) != 0);
      });
  live(
      L"CTAB", CString(L"Model"),
      [](AcDbDatabase& drawing) { return VariableValue(CurrentLayoutName(drawing)); },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        return SetLayout(drawing, std::get<CString>(value));
      });
  live(
      L"CVPORT", 2,
      [](AcDbDatabase& drawing) {
        // 2 stands for model space, in the model tab or through a viewport of a sheet; 1 is the
        // sheet itself.
        return VariableValue(drawing.tilemode() || drawing.FloatingModel() ? 2 : 1);
      },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        // The model tab has no sheet to go to: 1 is refused, and a greater number is accepted
        // without changing anything.
        if (drawing.tilemode()) return std::get<int>(value) > 1;
        // Any number above 1 enters the model: after setting 3 on a sheet, the variable reads 2.
        drawing.SetFloatingModel(std::get<int>(value) > 1);
        return true;
      });
  live(
      L"CLAYER", CString(L"0"),
      [](AcDbDatabase& drawing) { return VariableValue(NameOfRecord(drawing.clayer())); },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        const auto id = drawing.FindLayer(std::get<CString>(value));
        // A name that is not found gives a null id and is refused, so the current layer stays.
        return !id.isNull() && IsDone(drawing.setClayer(id));
      });
  live(
      L"TEXTSTYLE", CString(L"STANDARD"),
      [](AcDbDatabase& drawing) { return VariableValue(NameOfRecord(drawing.textstyle())); },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        const auto id = drawing.FindTextStyle(std::get<CString>(value));
        return !id.isNull() && IsDone(drawing.setTextstyle(id));
      });
  live(
      L"LTSCALE", 1.0, [](AcDbDatabase& drawing) { return VariableValue(drawing.ltscale()); },
      [](AcDbDatabase& drawing, const VariableValue& value) {
        // Zero and negative scales are refused before the drawing is touched.
        return std::get<double>(value) > 0 && IsDone(drawing.setLtscale(std::get<double>(value)));
      });

  shown(L"DWGPREFIX", CString(), [](AcDbDatabase&) { return VariableValue(FolderOfDrawing()); });
  shown(L"WORLDUCS", 1,
        [](AcDbDatabase&) { return VariableValue(UcsToWorld() == AcGeMatrix3d::kIdentity ? 1 : 0); });
  shown(L"VIEWCTR", AcGePoint3d(), [](AcDbDatabase&) {
    const auto centre = CurrentView().Centre();
    // The view keeps its centre in world coordinates; callers get it in the current coordinate
    // system.
    return VariableValue(ToUcs({centre.x, centre.y, 0}));
  });
  shown(L"VIEWSIZE", 1.0, [](AcDbDatabase&) { return VariableValue(CurrentView().Height()); });
  shown(L"SCREENSIZE", AcGePoint3d(), [](AcDbDatabase&) {
    const auto size = CurrentView().Size();
    return VariableValue(AcGePoint3d(size.x, size.y));
  });
  return all;
}

// The table is built on the first call and gains no entries later, so the pointer stays valid.
// Names are looked up in capitals, and entries must be written so; null is treated as an empty
// name and found nowhere.
Variable* Find(const wchar_t* name) {
  static Variables variables = MakeVariables();
  const auto found = variables.find(CString(name ? name : L"").MakeUpper());
  return found == variables.end() ? nullptr : &found->second;
}

VariableValue ValueOf(const Variable& variable) {
  return variable.get && Drawing() ? variable.get(*Drawing()) : variable.value;
}

// An unknown name gives an empty value of the type. For a known one the type must match the table,
// else std::get throws: LTSCALE cannot be read as int.
template <class Type>
Type Get(const wchar_t* name) {
  const auto* variable = Find(name);
  return variable ? std::get<Type>(ValueOf(*variable)) : Type();
}
}  // namespace

VariableValue GetVariable(const wchar_t* name) {
  const auto* variable = Find(name);
  return variable ? ValueOf(*variable) : VariableValue();
}
int GetShortVariable(const wchar_t* name) {
  return Get<int>(name);
}
CString GetTextVariable(const wchar_t* name) {
  return Get<CString>(name);
}
AcGePoint3d GetPointVariable(const wchar_t* name) {
  return Get<AcGePoint3d>(name);
}

bool HasVariable(const wchar_t* name) {
  return Find(name);
}

bool SetVariable(const wchar_t* name, const VariableValue& value) {
  auto* variable = Find(name);
  // No conversion between types: the int 1 is refused for LTSCALE, which wants a double.
  if (!variable || variable->value.index() != value.index()) return false;
  // What lives in a drawing cannot be set while none is open.
  if (variable->set) return Drawing() && variable->set(*Drawing(), value);
  variable->value = value;
  return true;
}

// What SaveVariables keeps. Each name must be in the table, since the result of Find is used there
// without a test. TILEMODE is not listed; CTAB brings the layout back.
static const wchar_t* const writableNames[] = {
    L"OSMODE",  L"ORTHOMODE", L"LUPREC", L"AUPREC", L"DYNMODE", L"CMDECHO",   L"BLIPMODE", L"PICKBOX",
    L"PICKADD", L"PLINETYPE", L"CTAB",   L"CVPORT", L"CLAYER",  L"TEXTSTYLE", L"LTSCALE",  L"USERS3"};

VariableValues SaveVariables() {
  VariableValues values;
  for (const auto* name : writableNames) values[name] = ValueOf(*Find(name));
  return values;
}

// Expects values from SaveVariables. Only those that differ are set, so an unchanged layout is not
// switched to again. A value that is refused by now, such as a layer that is gone, is passed over.
void RestoreVariables(const VariableValues& values) {
  for (const auto& [name, value] : values)
    if (ValueOf(*Find(name)) != value) SetVariable(name, value);
}

CString VariableAsText(const wchar_t* name) {
  const auto* variable = Find(name);
  if (!variable) return {};
  const auto value = ValueOf(*variable);
  if (const auto* number = std::get_if<int>(&value)) return ShortestText(*number);
  if (const auto* number = std::get_if<double>(&value)) return ShortestText(*number);
  if (const auto* text = std::get_if<CString>(&value)) return *text;
  const auto& point = std::get<AcGePoint3d>(value);
  return ShortestText(point.x) + L"," + ShortestText(point.y) + L"," + ShortestText(point.z);
}

bool SetVariableFromText(const wchar_t* name, const CString& text, CString& error) {
  const auto* variable = Find(name);
  // Written in advance, so that the returns below need no message of their own. Success empties it
  // at the end.
  error = CString(name) + L" does not take " + text;
  if (!variable) return false;
  if (variable->readOnly) {
    error = CString(name) + L" is read-only";
    return false;
  }
  // A copy that tells which type to parse; the table changes only through SetVariable, once the
  // whole text is understood.
  VariableValue value = variable->value;
  if (auto* whole = std::get_if<int>(&value)) {
    if (!ParseInteger(text, *whole)) return false;
  } else if (auto* number = std::get_if<double>(&value)) {
    if (!ParseNumber(text, *number)) return false;
  } else if (auto* point = std::get_if<AcGePoint3d>(&value)) {
    TypedPoint typed;
    // The present value is the base for relative points: with LASTPOINT at 2,3 the text @1,0 gives
    // 3,3.
    if (!ParsePoint(text, *point, typed)) return false;
    *point = typed.point;
  } else {
    value = text;
  }
  if (!SetVariable(name, value)) return false;
  error.Empty();
  return true;
}

int acedGetVar(const wchar_t* name, resbuf* value) {
  const auto* variable = Find(name);
  if (!variable || !value) return RTERROR;
  const auto found = ValueOf(*variable);
  // The answer is one node, not a list.
  value->rbnext = nullptr;
  if (const auto* whole = std::get_if<int>(&found)) {
    value->restype = RTSHORT;
    value->resval.rint = static_cast<short>(*whole);
  } else if (const auto* number = std::get_if<double>(&found)) {
    value->restype = RTREAL;
    value->resval.rreal = *number;
  } else if (const auto* text = std::get_if<CString>(&found)) {
    value->restype = RTSTR;
    // A new string for each call, which the caller has to free.
    value->resval.rstring = acutNewString(*text);
  } else {
    value->restype = RT3DPOINT;
    // Copies x, y and z in one go, which relies on the three doubles lying next to each other in
    // that order.
    std::copy_n(&std::get<AcGePoint3d>(found).x, 3, value->resval.rpoint);
  }
  return RTNORM;
}

int acedSetVar(const wchar_t* name, const resbuf* value) {
  const auto* variable = Find(name);
  if (!variable || !value || variable->readOnly) return RTERROR;
  VariableValue given;
  // The type code decides the type of the value, and SetVariable then compares it with the table:
  // LTSCALE needs RTREAL, so RTSHORT ends in RTERROR.
  switch (value->restype) {
    case RTSHORT:
      given = static_cast<int>(value->resval.rint);
      break;
    case RTREAL:
      given = value->resval.rreal;
      break;
    case RTSTR:
      given = CString(value->resval.rstring);
      break;
    case RTPOINT:
    case RT3DPOINT:
      given = AcGePoint3d(value->resval.rpoint[0], value->resval.rpoint[1], value->resval.rpoint[2]);
      break;
    // Codes without a type in the table are refused, among them lists and entity names.
    default:
      return RTERROR;
  }
  return SetVariable(name, given) ? RTNORM : RTERROR;
}
