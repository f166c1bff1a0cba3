// Texts that other programs compute, such as areas and names of sheets: a field that belongs to them says
// how.
#include "platform/host/drawing/database_state.h"
#include "platform/host/dxf/extensions.h"
#include "platform/host/entities/dimensions.h"

// Finds objects whose written text differs from the one recorded when the current step first
// touched them, and erases the ACAD_FIELD entry that belongs to them. An object that is neither
// text, paragraph nor dimension gives an empty text both times, so its field stays.
static CString WrittenText(const AcDbObject& object) {
  if (const auto* const line = AcDbText::cast(&object)) return line->textString();
  if (const auto* const paragraph = AcDbMText::cast(&object)) return paragraph->contents();
  const auto* const dimension = AcDbDimension::cast(&object);
  return dimension ? dimension->dimensionText() : L"";
}

void AcDbDatabase::State::DropOldFields() {
  std::vector<AcDbObjectId> old;
  for (const auto& record : steps.back()) {
    const auto* const object = drawing->FindObject(record.id);
    if (!object || !object->extras_ || !record.fields) continue;
    const auto* const field = EntryOf(ExtensionOf(object->extras_.get(), drawing->Number()), L"ACAD_FIELD");
    if (!field) continue;
    // The recorded fields are read into a blank object of the same class, so the live one stays
    // untouched.
    const std::unique_ptr<AcDbObject> before(static_cast<AcDbObject*>(object->isA()->create()));
    record.fields->seek(0, AcDb::kSeekFromStart);
    before->FileAll(*record.fields);
    if (WrittenText(*before) != WrittenText(*object)) old.push_back(field->objectId());
  }
  // Erased only after the loop, as erasing may add records to the step that the loop walks
  // through.
  for (const auto field : old) drawing->EraseOwned(field, true);
}
