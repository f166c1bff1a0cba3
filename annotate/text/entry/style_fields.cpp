// Text styles and the fields that show them.
#include "annotate/text/entry/style_fields.h"

#include <algorithm>
#include <memory>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"

// Moves a text style between its table record and the strings of a dialog. Load fills both the
// current and the loaded values; the dialog edits the current ones, and WriteTo compares the two
// to find out which fonts to set. Western ratios and colour have no place in the record itself, so
// they travel as extended data under this application name.
static constexpr const wchar_t* application = L"_VEK";

static CString Shown(const wchar_t* format, double number) {
  return Formatted(format, number);
}

void StyleFields::Load(AcDbObjectId id) {
  const ObjectGuard<AcDbTextStyleTableRecord> style(id, AcDb::kForRead);
  if (!style) return;
  now = {};
  now.height = height_.Show(style->textSize(), Shown(L"%.1f", style->textSize()));
  // Rounds to three places, then drops trailing zeros: 2/3 shows as 0.667, and 0.8 as 0.8 rather
  // than 0.800.
  now.width = width_.Show(style->xScale(), Shown(L"%g", _wtof(Shown(L"%.3f", style->xScale()))));
  now.fonts = FontsOfStyle(id);
  now.kind = now.fonts.face.IsEmpty() ? kShapeFonts : kWindowsFont;

  // Stay 1 where the style carries no such data.
  double ratios[] = {1, 1};  // western height and width
  int read = 0;
  const std::unique_ptr<resbuf, decltype(&acutRelRb)> data(
      now.kind == kShapeFonts ? style->xData(application) : nullptr, acutRelRb);
  for (const resbuf* item = data.get(); item; item = item->rbnext) {
    if (item->restype == 1040 && read < 2) ratios[read++] = item->resval.rreal;
    if (item->restype == 1070) now.colour = item->resval.rint;
  }
  now.westernHeight = westernHeight_.Show(ratios[0], Shown(L"%g", ratios[0]));
  now.westernWidth = westernWidth_.Show(ratios[1], Shown(L"%g", ratios[1]));
  loaded_ = now;
}

void StyleFields::ChangeKind(int kind) {
  now.kind = kind;
  now.fonts = {};
  if (kind == loaded_.kind)
    now.fonts = loaded_.fonts;
  else if (kind == kWindowsFont)
    now.fonts.face = L"宋体";
}

CString StyleFields::FontProblem() const {
  // Fonts the user left alone pass, even when this machine lacks them.
  if (!HasNewFonts()) return {};
  const CString& needed = now.kind == kWindowsFont ? now.fonts.face : now.fonts.shapeFont;
  if (needed.IsEmpty()) return L"必须选一种字体！请重新输入。";
  return now.kind == kWindowsFont && !FindFace(needed) ? L"没有此字体文件！" : L"";
}

void StyleFields::WriteTo(AcDbTextStyleTableRecord& style) const {
  style.setTextSize(height_.Read(now.height));
  style.setXScale(width_.Read(now.width));
  const bool otherKind = now.kind != loaded_.kind;
  if (now.kind == kWindowsFont) {
    const FontFace* const face = FindFace(now.fonts.face);
    if (HasNewFonts() && face) style.setFont(face->name, false, false, face->charset, face->pitchAndFamily);
  } else {
    if (otherKind || now.fonts.shapeFont != loaded_.fonts.shapeFont) style.setFileName(now.fonts.shapeFont);
    if (otherKind || now.fonts.bigFont != loaded_.fonts.bigFont) style.setBigFontFileName(now.fonts.bigFont);
  }
  // Ratios and colour belong to shape fonts.
  const bool plain = now.kind == kWindowsFont;
  // A style that was and stays a Windows font keeps its data untouched. One that has just become
  // such a font gets the bare application name, which removes the old ratios and colour.
  if (plain && !otherKind) return;
  resbuf* const data =
      plain ? acutBuildList(1001, application, RTNONE)
            : acutBuildList(1001, application, 1040, westernHeight_.Read(now.westernHeight), 1040,
                            westernWidth_.Read(now.westernWidth), 1070, now.colour, RTNONE);
  // The drawing must know the name before setXData accepts data under it.
  acdbRegApp(application);
  style.setXData(data);
  acutRelRb(data);
}
