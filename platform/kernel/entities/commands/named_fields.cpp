// Fields of any object as texts.
#include "platform/kernel/entities/commands/named_fields.h"

#include <algorithm>
#include <cmath>
#include <cwchar>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/editor/typed_values.h"
#include "platform/kernel/services/styles.h"
#include "platform/kernel/services/wide_text.h"

namespace {

CString Shown(double value) {
  TWCString text;
  text << value;
  return text;
}

// Records of tables: "DOTE" is a layer, not the handle D. Null references tell by their field what they name.
struct RecordKind {
  const wchar_t* field;
  AcRxClass* kind;
  AcDbObjectId (AcDbDatabase::*find)(const wchar_t*) const;
};
// A set reference is judged by the class of its object, a null one by the first entry whose word
// occurs in the field name. The entries for linestyle and dimstyle must therefore stand before
// style, which is part of both words.
const RecordKind* KindOfRecord(const CString& field, AcDbObjectId present) {
  static const RecordKind kinds[] = {
      {L"linetype", AcDbLinetypeTableRecord::desc(), &AcDbDatabase::FindLinetype},
      {L"linestyle", AcDbLinetypeTableRecord::desc(), &AcDbDatabase::FindLinetype},
      {L"dimstyle", AcDbDimStyleTableRecord::desc(), &AcDbDatabase::FindDimStyle},
      {L"style", AcDbTextStyleTableRecord::desc(), &AcDbDatabase::FindTextStyle},
      {L"layer", AcDbLayerTableRecord::desc(), &AcDbDatabase::FindLayer},
      {L"block", AcDbBlockTableRecord::desc(), &AcDbDatabase::FindBlock}};
  const auto* const found = std::find_if(std::begin(kinds), std::end(kinds), [&](const RecordKind& record) {
    return present.isNull() ? CString(field).MakeLower().Find(record.field) >= 0
                            : present.objectClass() == record.kind;
  });
  return found == std::end(kinds) ? nullptr : found;
}

// Tries the text as a record name, then as a text style if it begins with an underscore, and last
// as a hexadecimal handle. On false the id is left as it was.
bool ReadReference(const CString& field, const CString& text, uint32_t drawing, AcDbObjectId& id) {
  const RecordKind* const record = KindOfRecord(field, id);
  if (record) {
    const AcDbObjectId named = (acdbHostApplicationServices()->workingDatabase()->*record->find)(text);
    if (!named.isNull()) return id = named, true;
  }
  if (text[0] == L'_') return id = InitTextStyle(text), true;
  wchar_t* end = nullptr;
  const auto handle = std::wcstoull(text, &end, 16);
  const AcDbObjectId given = handle ? AcDbObjectId(drawing, handle) : AcDbObjectId();
  // The whole text must be hexadecimal: 1A2 is handle 418, while 1A2x stops at the x and fails. 0
  // gives a null reference, even for a record; another handle must lead to a record of the same
  // kind.
  if (text.IsEmpty() || *end || (record && handle && given.objectClass() != record->kind)) return false;
  return id = given, true;
}

}  // namespace

NamedFields::NamedFields(AcDbObject& object) {
  // Handles typed later are looked up in the drawing of this object; without a database the number
  // stays 0.
  if (const auto* database = object.database()) drawing_ = database->Number();
  object.FileFields(*this);
}

void NamedFields::PutBack(AcDbObject& object) {
  object.assertWriteEnabled();
  // The same FileFields call that filled the items now takes its values from them, beginning again
  // at the first.
  reading_ = true;
  next_ = 0;
  object.FileFields(*this);
  reading_ = false;
}

void NamedFields::Angle(const char* name, int, double& value) {
  double degrees = value * 180 / M_PI;
  Pass(name, degrees);
  // Degrees there and back can differ from the radians in the last digits. An angle nobody changed
  // is left alone, so putting back does not alter it.
  if (reading_ && std::abs(degrees * M_PI / 180 - value) > 1e-12) value = degrees * M_PI / 180;
}

// Keeps a count between 0 and 100000, whatever number was typed for it: -3 becomes 0.
size_t NamedFields::BoundedCount(long long count) const {
  constexpr long long kMost = 100000;
  return static_cast<size_t>(std::clamp(count, 0LL, kMost));
}

CString NamedFields::ToText(const Item& item) {
  CString text;
  if (const auto* real = std::get_if<double>(&item.value)) text = Shown(*real);
  if (const auto* number = std::get_if<long long>(&item.value)) text.Format(L"%lld", *number);
  if (const auto* string = std::get_if<CString>(&item.value)) text = *string;
  if (const auto* point = std::get_if<AcGePoint3d>(&item.value))
    text = Shown(point->x) + L"," + Shown(point->y) + L"," + Shown(point->z);
  // Hexadecimal, as ReadReference reads it back.
  if (const auto* id = std::get_if<AcDbObjectId>(&item.value)) text.Format(L"%llX", id->Handle());
  return text;
}

bool NamedFields::Set(const CString& name, const CString& text) {
  const int bracket = name.Find(L'[');
  const CString field = bracket < 0 ? name : name.Left(bracket);
  // Counts from 0: name[2] skips two fields of that name and takes the third.
  long skip = bracket < 0 ? 0 : std::wcstol(name.Mid(bracket + 1), nullptr, 10);
  for (Item& item : items_) {
    if (item.name.CompareNoCase(field) != 0 || skip-- > 0) continue;
    double real = 0;
    if (std::holds_alternative<CString>(item.value)) return item.value = text, true;
    if (std::holds_alternative<AcGePoint3d>(item.value)) {
      AcGePoint3d point;
      const CString coordinates = PlainSigns(text);
      int at = 0;
      for (int i = 0; i < 3; i++) {
        const CString part = coordinates.Tokenize(L",", at);
        // Two coordinates are enough, z is then 0. The item changes only after the whole point was
        // read.
        if (i == 2 && part.IsEmpty()) break;
        if (!ParseNumber(part, point[i])) return false;
      }
      return item.value = point, true;
    }
    if (auto* id = std::get_if<AcDbObjectId>(&item.value)) return ReadReference(field, text, drawing_, *id);
    if (!ParseNumber(text, real)) return false;
    // Counts and flags take the nearest whole number, so 2.6 becomes 3.
    if (std::holds_alternative<long long>(item.value))
      item.value = std::llround(real);
    else
      item.value = real;
    return true;
  }
  return false;
}
