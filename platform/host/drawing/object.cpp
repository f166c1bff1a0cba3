// Objects: their fields, XData, copies and open state.
#include "platform/host/drawing/object.h"

#include <algorithm>
#include <iterator>
#include <stdexcept>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/object_extras.h"

// Passes an object's fields and XData through one visitor, so that writing, reading and cloning
// share a single list of fields. FileAll is the common path: clone runs it twice over one filer in
// memory, dwgOutFields and dwgInFields put the checks of the open state before it, and FilePart
// adds the groups kept from other programs. Extras are allocated only when there is something to
// put in them, so code here must expect a null extras_.
VEK_ABSTRACT_CLASS_BODY(AcDbObject, AcRxObject)

const AcDbObjectId AcDbObjectId::kNull;

AcDbObject::AcDbObject() = default;
AcDbObject::~AcDbObject() = default;

bool AcDbObject::isErased() const {
  return erased_;
}
bool AcDbObject::isReadEnabled() const {
  // An object without an id is in no drawing yet and needs no opening. One open for writing may
  // also be read.
  return id_.isNull() || writing_ || readers_ > 0;
}
bool AcDbObject::isWriteEnabled() const {
  return id_.isNull() || writing_;
}

[[noreturn]] static void FailAccess(const AcDbObject& object, const char* access) {
  throw std::logic_error(ToUtf8(object.isA()->name()) + " is used while it is not open for " + access);
}

void AcDbObject::assertReadEnabled() const {
  if (!isReadEnabled()) FailAccess(*this, "reading");
}

// A clone copies what it can of the groups that other programs gave: not those that lead to objects, nor the
// lists that belong to the original alone.
static std::unique_ptr<ObjectExtras> CopyRest(const ObjectExtras& from) {
  auto copy = std::make_unique<ObjectExtras>();
  copy->restDrawing = from.restDrawing;
  bool inList = false;
  for (const auto& group : from.rest) {
    // Group 102 opens a list with a brace and ends it with another value. Of 70, 102 "{X", 330,
    // 102 "}", 71 only 70 and 71 are copied.
    if (group.group == 102) {
      inList = group.value.starts_with('{');
      continue;
    }
    if (!inList) copy->rest.push_back(group);
  }
  return copy;
}

AcRxObject* AcDbObject::clone() const {
  auto* const copy = static_cast<AcDbObject*>(isA()->create());
  if (!copy) return nullptr;
  AcDbDeepCloneFiler filer;
  const_cast<AcDbObject*>(this)->FileAll(filer);
  filer.seek(0, AcDb::kSeekFromStart);
  // Must come before the copy reads its fields: FileAll then puts the XData into these extras. Set
  // afterwards, they would replace the ones holding the XData.
  if (extras_ && !extras_->rest.empty()) copy->extras_ = CopyRest(*extras_);
  copy->FileAll(filer);
  if (filer.filerStatus() == Acad::eOk) return copy;
  delete copy;
  throw std::logic_error(ToUtf8(isA()->name()) + " does not read the fields that it writes");
}

void AcDbObject::FileFields(AcDbDwgFiler& filer) {
  filer.OwnFields();
}

void AcDbObject::FileAll(AcDbDwgFiler& filer) {
  FileFields(filer);
  if (filer.IsDrawingFile()) return;  // those keep XData in groups of its own
  FileBeside(filer);
  std::vector<std::vector<XDataItem>> none;
  // Reads into a local list first, so an object without XData gets no extras.
  if (filer.IsReading() && !extras_) {
    FileXData(filer, none);
    if (none.empty()) return;
    extras_ = std::make_unique<ObjectExtras>();
    extras_->xdata = std::move(none);
  } else {
    // Without extras an empty list is still written, because the reading side expects its length.
    FileXData(filer, extras_ ? extras_->xdata : none);
  }
}

void AcDbObject::FilePart(AcDbDwgFiler& filer) {
  FileAll(filer);
  std::vector<FileGroup> rest;
  // Groups that hold handles are left out of what is written.
  if (!filer.IsReading() && extras_)
    std::copy_if(extras_->rest.begin(), extras_->rest.end(), std::back_inserter(rest),
                 [](const FileGroup& group) { return !IsHandleGroup(group.group); });
  FileGroups(filer, rest);
  // An empty list leaves the groups that the object already has.
  if (!filer.IsReading() || rest.empty()) return;
  if (!extras_) extras_ = std::make_unique<ObjectExtras>();
  extras_->rest = std::move(rest);
}

Acad::ErrorStatus AcDbObject::dwgOutFields(AcDbDwgFiler* filer) const {
  if (!filer) return Acad::eInvalidInput;
  assertReadEnabled();
  const_cast<AcDbObject*>(this)->FileAll(*filer);  // a writing filer only looks
  return filer->filerStatus();
}

Acad::ErrorStatus AcDbObject::dwgInFields(AcDbDwgFiler* filer) {
  if (!filer) return Acad::eInvalidInput;
  assertWriteEnabled();
  FileAll(*filer);
  // Counted whatever the status is, as a filer that fails midway may already have changed some
  // fields.
  changes_++;
  return filer->filerStatus();
}

void FileXData(AcDbDwgFiler& filer, std::vector<std::vector<XDataItem>>& xdata) {
  filer.ListField("xdata", 0, xdata, [&](std::vector<XDataItem>& items) {
    filer.ListField("items", 0, items, [&](XDataItem& item) {
      filer.Field("group", 0, item.group);
      filer.Field("text", 0, item.text);
      filer.Field("point", 0, item.point);
      filer.Field("integer", 0, item.integer);
    });
  });
}

void FileGroups(AcDbDwgFiler& filer, std::vector<FileGroup>& groups) {
  filer.ListField("groups", 0, groups, [&](FileGroup& group) {
    // The filer takes texts as CString, so the UTF-8 value is converted on the way out and back
    // again on reading.
    CString value(FromUtf8(group.value));
    filer.Field("group", 0, group.group);
    filer.Field("value", 0, value);
    if (filer.IsReading()) group.value = ToUtf8(value.Std());
  });
}

bool IsHandleGroup(int group) {
  // The upper bounds are exclusive: 369 counts as a handle group, 370 does not.
  return (group >= 320 && group < 370) || (group >= 390 && group < 400) || group == 480 || group == 481 ||
         group == 1005;
}

resbuf* AcDbObject::xData(const wchar_t* application) const {
  if (!extras_) return nullptr;
  for (const auto& items : extras_->xdata) {
    // The first item of a list carries the application's name. A null application matches the
    // first list.
    if (application && items[0].text.CompareNoCase(application) != 0) continue;
    resbuf* first = nullptr;
    // Points at the link to be filled next, so the first node needs no case of its own.
    resbuf** next = &first;
    for (const auto& item : items) {
      *next = acutNewRb(item.group);
      auto& value = (*next)->resval;
      if (item.group < 1010)
        value.rstring = acutNewString(item.text);
      else if (item.group < 1040)
        value.rpoint[0] = item.point.x, value.rpoint[1] = item.point.y, value.rpoint[2] = item.point.z;
      else if (item.group < 1070)
        value.rreal = item.point.x;
      else if (item.group == 1070)
        value.rint = static_cast<short>(item.integer);
      else
        value.rlong = static_cast<int32_t>(item.integer);
      next = &(*next)->rbnext;
    }
    return first;
  }
  return nullptr;
}

Acad::ErrorStatus AcDbObject::setXData(const resbuf* chain) {
  if (!chain || chain->restype != 1001) return Acad::eInvalidInput;
  // The whole chain is gathered before the object is touched, so a bad group near its end leaves
  // the old XData intact.
  std::vector<std::vector<XDataItem>> given;
  for (; chain; chain = chain->rbnext) {
    XDataItem item;
    item.group = chain->restype;
    const auto& value = chain->resval;
    if (item.group < 1000 || item.group > 1071) return Acad::eInvalidInput;
    if (item.group < 1010)
      item.text = value.rstring;
    else if (item.group < 1040)
      item.point.set(value.rpoint[0], value.rpoint[1], value.rpoint[2]);
    else if (item.group < 1070)
      item.point.x = value.rreal;
    else
      item.integer = item.group == 1070 ? value.rint : value.rlong;
    // Each 1001 begins a list. The check at the top ensures that the first group is one, so
    // given.back() exists.
    if (item.group == 1001) given.emplace_back();
    given.back().push_back(item);
  }
  assertWriteEnabled();
  if (!extras_) extras_ = std::make_unique<ObjectExtras>();
  for (auto& items : given) {
    // New data replaces the application's old list as a whole. If the chain names an application
    // twice, the later list wins.
    std::erase_if(extras_->xdata,
                  [&](const auto& old) { return old[0].text.CompareNoCase(items[0].text) == 0; });
    if (items.size() > 1) extras_->xdata.push_back(std::move(items));  // the name alone takes the data away
  }
  return Acad::eOk;
}
