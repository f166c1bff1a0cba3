// Entities as lists of groups: read, changed and written back. Angles are radians here, points WCS.
#include <algorithm>
#include <stdexcept>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/polyline.h"

namespace {

// All fields of an object in their order. Those without a group belong to lists and other parts that a data
// list does not show; they go back as they came.
class FieldList : public AcDbDwgFiler {
 public:
  // One field value: kind tells which member holds it, and the other members keep their defaults.
  // Group 0 marks a field that no data list shows.
  struct Item {
    int group = 0;
    enum Kind { IsReal, IsInteger, IsText, IsPoint, IsReference } kind = IsReal;
    double real = 0;
    long long integer = 0;
    CString text;
    AcGePoint3d point;
    AcDbObjectId id;
  };
  std::vector<Item> items;
  bool reading = false, failed = false;

  bool IsReading() const override { return reading; }
  // Each class part starts with its groups in force; OwnFields switches them off until the next
  // part begins.
  void Subclass(const char*) override { byName_ = false; }
  void OwnFields() override { byName_ = true; }

 protected:
  void Real(const char*, int group, double& value) override { File(group, Item::IsReal, &Item::real, value); }
  void Integer(const char*, int group, long long& value) override {
    File(group, Item::IsInteger, &Item::integer, value);
  }
  void Text(const char*, int group, CString& value) override {
    File(group, Item::IsText, &Item::text, value);
  }
  void Point(const char*, int group, AcGePoint3d& value) override {
    File(group, Item::IsPoint, &Item::point, value);
  }
  void Reference(const char*, int group, AcDbObjectId& value) override {
    File(group, Item::IsReference, &Item::id, value);
  }

 private:
  // One body for both directions, so that an entity files its fields through the same calls.
  // Writing out appends an item; reading hands the items back by position and checks only the
  // kind. On a mismatch the value stays as it is and failed is set.
  template <class T>
  void File(int group, Item::Kind kind, T Item::*member, T& value) {
    if (!reading) {
      Item item;
      item.group = byName_ ? 0 : group;
      item.kind = kind;
      item.*member = value;
      items.push_back(std::move(item));
    } else if (next_ < items.size() && items[next_].kind == kind) {
      value = items[next_++].*member;
    } else {
      failed = true;
    }
  }
  // Starts at the first item and is not set back, so a list can be played back once.
  size_t next_ = 0;
  bool byName_ = false;
};

// Polylines and dimensions hold more in group 70 than a data list tells.
int ShownFlags(const AcDbEntity& entity, long long flags) {
  if (PlanePolyline::cast(&entity)) return flags & 1;
  if (const auto* const dimension = AcDbDimension::cast(&entity))
    return static_cast<int>(flags) | dimension->Kind() | 32;
  return static_cast<int>(flags);
}

resbuf* ShowItem(const AcDbEntity& entity, const FieldList::Item& item) {
  resbuf* const shown = acutNewRb(item.group);
  auto& value = shown->resval;
  switch (item.kind) {
    case FieldList::Item::IsReal:
      value.rreal = item.real;
      break;
    case FieldList::Item::IsText:
      // The list needs its own copy, since acutRelRb frees the strings along with the items.
      value.rstring = acutNewString(item.text);
      break;
    case FieldList::Item::IsPoint:
      for (int i = 0; i < 3; i++) value.rpoint[i] = item.point[i];
      break;
    case FieldList::Item::IsInteger: {
      const int number = item.group == 70 ? ShownFlags(entity, item.integer) : static_cast<int>(item.integer);
      if (IsLongGroup(item.group))
        value.rlong = number;
      else
        value.rint = static_cast<short>(number);
      break;
    }
    case FieldList::Item::IsReference:
      // References from group 10 on are shown as entity names, lower ones by the name of their
      // table record. A linetype without a record means ByLayer.
      if (item.group >= 10) {
        acdbGetAdsName(value.rlname, item.id);
        break;
      }
      const auto* const record = AcDbSymbolTableRecord::cast(LiveObject(item.id));
      value.rstring = acutNewString(record ? record->Name().GetString() : item.group == 6 ? L"ByLayer" : L"");
  }
  return shown;
}

// Takes a value of the list; false when it names something that the drawing lacks.
bool TakeValue(const AcDbEntity& entity, const resbuf& given, FieldList::Item& item) {
  const auto& value = given.resval;
  switch (item.kind) {
    case FieldList::Item::IsReal:
      item.real = value.rreal;
      return true;
    case FieldList::Item::IsText:
      item.text = value.rstring;
      return true;
    case FieldList::Item::IsPoint:
      item.point.set(value.rpoint[0], value.rpoint[1], value.rpoint[2]);
      return true;
    case FieldList::Item::IsInteger: {
      const long long number = IsLongGroup(item.group) ? value.rlong : value.rint;
      // Replaces the closed bit and keeps the hidden ones: 129 with a given 0 becomes 128. For
      // dimensions the given flags are passed over, because the shown ones contain bits that are
      // derived.
      if (item.group == 70 && PlanePolyline::cast(&entity))
        item.integer = (item.integer & ~1LL) | (number & 1);
      else if (item.group != 70 || !AcDbDimension::cast(&entity))
        item.integer = number;
      return true;
    }
    case FieldList::Item::IsReference:
      break;
  }
  // A name whose first half is 0 stands for no object and is accepted; any other has to resolve.
  if (item.group >= 10) return acdbGetObjectId(item.id, value.rlname) == Acad::eOk || value.rlname[0] == 0;
  const auto& drawing = *entity.database();
  const CString name(value.rstring);
  const bool byLayer = item.group == 6 && name.CompareNoCase(L"ByLayer") == 0;
  // The group decides which table the name is looked up in; whatever is not listed here is taken
  // for a block.
  const auto found = item.group == 8   ? drawing.FindLayer(name)
                     : item.group == 7 ? drawing.FindTextStyle(name)
                     : item.group == 6 ? drawing.FindLinetype(name)
                     : item.group == 3 ? drawing.FindDimStyle(name)
                                       : drawing.FindBlock(name);
  // ByLayer is kept as a null id, the counterpart of what ShowItem shows for one.
  item.id = byLayer ? AcDbObjectId() : found;
  return byLayer || !found.isNull();
}

// Groups that classes of modules answer by themselves.
constexpr int kFirstOwnGroup = 1, kLastOwnGroup = 79;

// The group number fixes the type: text below 10, points below 40, reals below 60, short integers
// above. Points are written as three numbers with commas, as TextOf writes them.
resbuf* ShowText(int group, const CString& text) {
  resbuf* const shown = acutNewRb(group);
  auto& value = shown->resval;
  if (group < 10) {
    value.rstring = acutNewString(text);
  } else if (group < 40) {
    int at = 0;
    for (double& part : value.rpoint) part = std::wcstod(text.Tokenize(L",", at), nullptr);
  } else if (group < 60) {
    value.rreal = std::wcstod(text, nullptr);
  } else {
    value.rint = static_cast<short>(std::wcstol(text, nullptr, 10));
  }
  return shown;
}

// The reverse of ShowText. Seventeen digits are enough to bring a double back unchanged.
CString TextOf(const resbuf& item) {
  const auto& value = item.resval;
  CString text;
  if (item.restype < 10)
    text = value.rstring;
  else if (item.restype < 40)
    text.Format(L"%.17g,%.17g,%.17g", value.rpoint[0], value.rpoint[1], value.rpoint[2]);
  else if (item.restype < 60)
    text.Format(L"%.17g", value.rreal);
  else
    text.Format(L"%d", value.rint);
  return text;
}

// The end mark has no entity behind it: its name is that of the reference with this value in place
// of the usual 0.
constexpr int64_t kEndMark =
    1;  // second half of the name that stands for the end of a reference's attributes

const AcDbBlockTableRecord* SpaceOf(const AcDbEntity& entity) {
  return AcDbBlockTableRecord::cast(LiveObject(entity.blockId()));
}

}  // namespace

// Builds the list from the name, the type and handle, the space, the filed fields and last the
// groups that the entity answers itself. The caller frees it with acutRelRb; null means that the
// name leads to no entity.
resbuf* acdbEntGet(const ads_name name) {
  AcDbObjectId id;
  acdbGetObjectId(id, name);
  const auto* const entity = AcDbEntity::cast(LiveObject(id));
  if (!entity) return nullptr;
  resbuf* first = acutNewRb(-1);
  // Both halves are copied, so that a list for an end mark still names the mark and not the
  // reference.
  first->resval.rlname[0] = name[0], first->resval.rlname[1] = name[1];
  resbuf** next = &first->rbnext;
  // next points at the link to be filled, so items are added at the end without walking the list.
  const auto append = [&next](resbuf* item) {
    *next = item;
    next = &item->rbnext;
  };
  const auto appendText = [&](int group, const wchar_t* text) {
    resbuf* const item = acutNewRb(group);
    item->resval.rstring = acutNewString(text);
    append(item);
  };
  // The id of an end mark resolves to the reference, so this must come before the type is read, or
  // the reference would be listed twice.
  if (name[1] == kEndMark) {
    appendText(0, L"SEQEND");
    return first;
  }
  appendText(0, entity->DxfName());
  const CString handle = Formatted(L"%llX", id.Handle());
  appendText(5, handle);
  // Entities inside ordinary blocks get neither the paper space mark nor a layout name.
  if (const auto* const space = SpaceOf(*entity); space && space->isLayout()) {
    if (space->objectId() != entity->database()->ModelSpaceId()) {
      resbuf* const paper = acutNewRb(67);
      paper->resval.rint = 1;
      append(paper);
    }
    if (const auto* const layout = AcDbLayout::cast(LiveObject(space->getLayoutId())))
      appendText(410, layout->Name());
  }
  FieldList fields;
  const_cast<AcDbEntity*>(entity)->FileFields(fields);  // it only looks
  // What the entity answers for itself stands once, at the end.
  CString own;
  for (const auto& item : fields.items)
    if (item.group > 0 && !entity->FilterGroup(item.group, own)) append(ShowItem(*entity, item));
  for (int group = kFirstOwnGroup; group <= kLastOwnGroup; group++)
    if (CString text; entity->FilterGroup(group, text)) append(ShowText(group, text));
  return first;
}

// Files the fields into a list, puts the given values over them and files the list back. Values
// are all checked before the entity is touched, so an unknown name leaves it as it was.
int acdbEntMod(const resbuf* data) {
  if (!data || data->restype != -1) return RTERROR;
  AcDbObjectId id;
  acdbGetObjectId(id, data->resval.rlname);
  // Fails as well where the entity may not be opened for writing, for instance on a locked layer.
  ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
  if (!entity) return RTERROR;
  FieldList fields;
  entity->FileFields(fields);
  std::vector<bool> taken(fields.items.size());
  std::vector<std::pair<int, CString>> own;
  for (const resbuf* given = data->rbnext; given; given = given->rbnext) {
    // The nth value of a group is that of its nth field.
    CString present;
    // A group that the entity answers itself skips the search among the fields and goes to the own
    // groups below, just as acdbEntGet leaves its field out.
    size_t at = entity->FilterGroup(given->restype, present) ? taken.size() : 0;
    while (at < taken.size() && (taken[at] || fields.items[at].group != given->restype)) at++;
    if (at < taken.size() && given->restype > 0) {
      // Marks the field as used, so that a second value of the same group, such as the next vertex
      // of a polyline, goes to the next field.
      taken[at] = true;
      // Handle and paper space mark are derived, so they are passed over without an error, as are
      // groups above the own range that match no field.
      if (!TakeValue(*entity, *given, fields.items[at])) return RTERROR;
    } else if (given->restype >= kFirstOwnGroup && given->restype <= kLastOwnGroup && given->restype != 5 &&
               given->restype != 67) {
      own.emplace_back(given->restype, TextOf(*given));
    }
  }
  // Has to come before the fields change, so that the state before them can be recorded for undo.
  entity->assertWriteEnabled();
  // The same list now plays back from its start, because the first pass only appended. The entity
  // must ask for the same kinds in the same order.
  fields.reading = true;
  entity->FileFields(fields);
  if (fields.failed) throw std::logic_error("an entity does not read the fields that it writes");
  for (const auto& [group, text] : own) entity->SetFilterGroup(group, text);
  return RTNORM;
}

// Without a name the walk starts at the first entity of model space; otherwise it goes on after
// the given one. next is written only on success, and name is read before that, so both may be the
// same array.
int acdbEntNext(const ads_name name, ads_name next) {
  const auto* const drawing = acdbHostApplicationServices()->workingDatabase();
  if (!drawing) return RTERROR;
  const auto give = [&](AcDbObjectId id, int64_t mark = 0) {
    acdbGetAdsName(next, id);
    next[1] = mark;
    return RTNORM;
  };
  AcDbObjectId id;
  if (name) acdbGetObjectId(id, name);
  const auto* const entity = AcDbEntity::cast(LiveObject(id));
  if (name && !entity) return RTERROR;
  // The attributes of a reference follow it, then a mark for their end.
  const auto* const attribute = AcDbAttribute::cast(entity);
  // An attribute leads back to the reference that owns it, so both continue in the same list of
  // attributes.
  const auto* const reference =
      AcDbBlockReference::cast(attribute ? LiveObject(attribute->ownerId()) : entity);
  if (reference && name[1] != kEndMark) {
    const auto attributes = reference->AttributeIds();
    const auto after =
        attribute ? std::find(attributes.begin(), attributes.end(), id) + 1 : attributes.begin();
    if (after != attributes.end()) return give(*after);
    // After the last attribute comes the end mark. A reference without attributes has none and
    // goes straight on to its neighbour.
    if (!attributes.empty()) return give(reference->objectId(), kEndMark);
  }
  // The walk stays in the block of the given entity, so from paper space it does not cross into
  // model space.
  const auto* const space =
      entity ? SpaceOf(*entity) : AcDbBlockTableRecord::cast(LiveObject(drawing->ModelSpaceId()));
  if (!space) return RTERROR;
  AcDbBlockTableRecordIterator walk(*space);
  if (entity) {
    // For an end mark the id is that of the reference, so the step leads to the entity behind it.
    walk.seek(id);
    walk.step();
  }
  return walk.done() ? RTERROR : give(walk.Id());
}
