// Prompts of the commands that make building parts.
#include "platform/kernel/entities/commands/ask.h"

#include <cmath>

#include "platform/host/editor/editor.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/wide_text.h"

namespace {

// Asks the user for one value at a time and gives it back ready for use. Each prompt passes its
// result through LeaveAt or checks it itself, and a cancelled one throws CommandLeft, so that
// callers need no error codes. Points are typed in the UCS and turned to WCS on return, except
// those of AskWindow. AskPath strings point prompts together into an outline, and AddPart is the
// last step of a command, where the finished part goes into the drawing.
CString Prompt(const wchar_t* name, const CString& preset) {
  return Formatted(L"\n%s<%s>: ", name, preset);
}

CString Short(double value) {
  TWCString text;
  text << value;
  return text;
}

// A keyword counts as leaving too, so a prompt that offers keywords has to deal with RTKWORD
// before it calls this.
void LeaveAt(int result) {
  if (result != RTNORM && result != RTNONE) throw CommandLeft();
}

}  // namespace

double AskReal(const wchar_t* name, double preset) {
  // Enter leaves the value untouched, so it has to start as the preset.
  double value = preset;
  LeaveAt(acedGetReal(Prompt(name, Short(preset)), &value));
  return value;
}

double AskAngle(const wchar_t* name, double preset) {
  // The preset is measured from the UCS x axis, the result from that of the WCS: with the UCS
  // turned by 30 degrees, 45 typed gives 75, in radians.
  return AskReal(name, preset * 180 / M_PI) * M_PI / 180 + UcsAngle();
}

int AskInt(const wchar_t* name, int preset) {
  int value = preset;
  const CString shown = Formatted(L"%d", preset);
  LeaveAt(acedGetInt(Prompt(name, shown), &value));
  return value;
}

CString AskText(const wchar_t* name, const wchar_t* preset) {
  wchar_t text[512] = L"";
  // With 0 a blank ends the input; AskName passes 1 so that blanks can be typed.
  LeaveAt(acedGetString(0, Prompt(name, preset), text));
  return *text ? text : preset;
}

CString AskName(const wchar_t* name) {
  wchar_t text[512] = L"";
  LeaveAt(acedGetString(1, Prompt(name, L""), text));
  return CString(text).Trim();
}

TADSGePoint3d AskPoint(const wchar_t* name) {
  TADSGePoint3d point;
  if (acedGetPoint(nullptr, CString(L"\n") + name + L": ", point) != RTNORM) throw CommandLeft();
  VekPrivate::UCS2WCS(point);
  return point;
}

std::optional<TADSGePoint3d> AskNextPoint(const wchar_t* name, const TADSGePoint3d& from,
                                          const wchar_t* keywords, wchar_t* letter) {
  TADSGePoint3d base = from, point;
  // The rubber band starts in UCS, so a copy is turned; from stays in WCS for the return below.
  VekPrivate::WCS2UCS(base);
  // Holds for the next input call only, so nothing may ask in between.
  if (keywords) acedInitGet(0, keywords);
  const int result = acedGetPoint(base, CString(L"\n") + name + L": ", point);
  if (result == RTNONE) return std::nullopt;
  if (result == RTKWORD && letter) {
    wchar_t keyword[64] = L"";
    acedGetInput(keyword, 64);
    *letter = keyword[0];
    // Only a filler, since an empty result would mean Enter. Callers look at the letter before
    // they use the point.
    return from;
  }
  LeaveAt(result);
  VekPrivate::UCS2WCS(point);
  return point;
}

ZYGePoly2D AskPath(int closed) {
  ZYGePoly2D path(closed);
  path.AppendNode(AskPoint(L"起点"));
  const OutlineInSight drawn;
  for (;;) {
    wchar_t letter = 0;
    // U takes back the last point but never the start: three points become two, and a lone start
    // stays, so the path is not empty here.
    const auto point = AskNextPoint(L"下一点或[回退(U)]<结束>", path[path.Length() - 1], L"U", &letter);
    if (!point) return path;
    if (!letter)
      path.AppendNode(*point);
    else if (path.Length() > 1)
      path.RemoveNode(path.Length() - 1);
    // Built anew from the whole path each time, so that a step back shortens the drawn line as
    // well.
    DrawnPath line;
    for (int i = 0; i < path.Length(); i++) line.vertices.push_back(path[i]);
    drawn.Show({{{{}, line}}, {}, {}});
  }
}

bool AskWindow(const wchar_t* firstCorner, const wchar_t* secondCorner, AcGePoint3d& a, AcGePoint3d& b) {
  int result = acedGetPoint(nullptr, CString(L"\n") + firstCorner + L": ", &a.x);
  // Enter at the first corner skips the second prompt and ends in false.
  if (result == RTNORM) result = acedGetCorner(&a.x, CString(L"\n") + secondCorner + L": ", &b.x);
  LeaveAt(result);
  return result == RTNORM;
}

AcDbObjectId AddPart(std::unique_ptr<AcDbEntity> part) {
  TEntityBase* const base = TEntityBase::Cast(part.get());  // none: a reference to a block
  if (base && !base->IsValid()) {
    acutPrintf(L"\n尺寸无效!");
    return {};
  }
  // Texts carry their whole angle as rotation.
  if (base && !TDbText::cast(part.get())) base->SetLayoutRotation(UcsAngle());
  const AcDbObjectId id = base ? base->AddToCSpace(1).Id() : VekExport::AddToCurrentSpace(part.get());
  if (id.isNull()) return id;
  // The drawing owns the part from here on. On the earlier returns the pointer still holds it and
  // deletes it.
  part.release();
  const CString handle = Formatted(L"\n%s: %llX", id.objectClass()->dxfName(), id.Handle());
  acedPrompt(handle);
  return id;
}
