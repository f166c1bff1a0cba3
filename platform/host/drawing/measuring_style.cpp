// Text styles of the drawing as the looks of texts.
#include "platform/host/drawing/measuring_style.h"

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"

// Turns text styles into looks and measures texts with them. For a style id without a live record,
// LookOfStyle uses the current text style of the id's drawing, or of the working drawing when the
// id has none; fromAcDbTextStyle refuses such an id instead.
static const AcDbTextStyleTableRecord* LiveStyle(AcDbObjectId style) {
  if (const auto* record = AcDbTextStyleTableRecord::cast(LiveObject(style))) return record;
  const auto* database = style.isNull() ? nullptr : style.database();
  if (!database) database = acdbHostApplicationServices()->workingDatabase();
  return database ? AcDbTextStyleTableRecord::cast(LiveObject(database->textstyle())) : nullptr;
}

TextLook LookOfStyle(AcDbObjectId style, double height, double widthFactor, double oblique) {
  TextLook look;
  look.height = height;
  look.widthFactor = widthFactor > 0 ? widthFactor : 1;
  look.oblique = oblique;
  if (const auto* record = LiveStyle(style)) {
    look.typeface = record->Typeface();
    look.bold = record->IsBold();
    look.italic = record->IsItalic();
    // A width factor of 0 or less means that the caller leaves it to the style; without a record
    // it stays 1.
    if (widthFactor <= 0) look.widthFactor = record->xScale();
  }
  return look;
}

Acad::ErrorStatus AcGiTextStyle::fromAcDbTextStyle(AcDbObjectId style) {
  const auto* record = AcDbTextStyleTableRecord::cast(LiveObject(style));
  if (!record) return Acad::eNullObjectId;
  // A style with text size 0 fixes no height, so the height set before stays.
  look_ = LookOfStyle(style, record->textSize() > 0 ? record->textSize() : look_.height);
  return Acad::eOk;
}

AcGePoint2d AcGiTextStyle::extents(const wchar_t* text, int, int length, int raw, void*) const {
  const CString whole(text);
  return {TextWidth(length < 0 ? whole : whole.Left(length), look_, raw != 0), look_.height};
}
