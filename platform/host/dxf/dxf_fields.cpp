// Fields of objects as groups of drawing files: by their group for host classes, by name for those of
// modules.
#include "platform/host/dxf/dxf_fields.h"

#include <algorithm>
#include <numbers>
#include <set>
#include <utility>

#include "platform/host/drawing/tables.h"

using std::numbers::pi;

// Multiplies before it divides, and DegreesOf tests its candidates through this very function. A
// change in the order of operations shifts the last bits, so both directions must keep using the
// same expression.
static double RadiansOf(double degrees) {
  return degrees * pi / 180;
}

// The degrees that read as exactly this angle: a round number where there is one. Some angles have none; they
// become the neighbour that has, and what was read is always written as it stood.
static double DegreesOf(double radians) {
  const double degrees = radians * 180 / pi, rounded = std::round(degrees * 1e9) / 1e9,
               step = std::nextafter(std::abs(degrees), HUGE_VAL) - std::abs(degrees);
  // The first pass wants degrees that read back as the angle itself; the second settles for the
  // angle that the plain quotient reads back as. In both, the value rounded to nine decimals goes
  // first, so 29.999999999999996 is tried as 30, then the quotient and up to three steps of its
  // last bit to either side.
  for (const double angle : {radians, RadiansOf(degrees)}) {
    if (RadiansOf(rounded) == angle) return rounded;
    for (int i = -3; i <= 3; i++)
      if (RadiansOf(degrees + i * step) == angle) return degrees + i * step;
  }
  // A NaN compares equal to nothing, so it passes through both rounds and ends up here.
  return degrees;
}

// Reading.

void DxfFieldReader::Start(size_t first, size_t last) {
  // Until Subclass narrows it, the range is the whole record. The marks in taken_ count from
  // first_, so a place in the text needs first_ subtracted before it is looked up there.
  first_ = first, last_ = last;
  range_ = {first, last};
  behind_ = first;
  taken_.assign(last - first, 0);
  lists_.clear();
  byName_ = false;
  const auto begin = text_.Groups().begin();
  hasSubclasses_ =
      std::any_of(begin + first, begin + last, [](const DxfGroup& group) { return group.code == 100; });
}

void DxfFieldReader::Fail(long place) const {
  const CString message = Formatted(L"图形文件已损坏: 第 %d 行的值无效", text_.LineOf(place));
  throw BadDrawing{message};
}

// Searches forward from the end of the last subclass found, so subclasses must be asked for in the
// order of the file. Unknown ones in between are skipped and stay unmarked, which is how Rest
// recognises them.
void DxfFieldReader::Subclass(const char* name) {
  byName_ = false;
  if (!hasSubclasses_) return;  // older files: all groups of a record stand together
  const auto& groups = text_.Groups();
  const auto isBegin = [&](size_t i) { return NamesSubclass(groups[i].code); };
  size_t at = behind_;
  while (at < last_ && !(isBegin(at) && groups[at].value == name)) at++;
  // A missing subclass gets an empty range, so its fields find no group. behind_ stays where it
  // was, and the next subclass can still be found.
  if (at == last_) {
    range_ = {last_, last_};
    return;
  }
  // The name is marked as well as the fields: Rest takes a subclass with an unmarked name and no
  // marked groups for an unknown one.
  taken_[at - first_] = 1;
  size_t end = ++at;
  while (end < last_ && !isBegin(end)) end++;
  range_ = {at, end};
  behind_ = end;
  // The block that shows a dimension, and how far it is moved, stand in the file only.
  if (std::string_view(name) == "AcDbDimension")
    for (const int group : {2, 12, 22, 32})
      if (const long place = FindFree(group, {at, last_}); place >= 0) taken_[place - first_] = 1;
  // Some programs write the common groups above this name or below the next one.
  if (std::string_view(name) != "AcDbEntity" || FindFree(8, range_) >= 0) return;
  // Steps over the next name and the common groups right below it. With 8, 100 AcDbEntity, 100
  // AcDbLine, 62, 10 the range becomes the first four groups. behind_ still points at AcDbLine, so
  // that subclass is found afterwards, and the marks keep the 62 from being read twice.
  if (end < last_) end++;
  while (end < last_ && IsCommon(groups[end].code)) end++;
  range_ = {first_, end};
}

// The search by name begins behind the last subclass found, but FindNamed also goes back to the
// start of the record.
void DxfFieldReader::OwnFields() {
  byName_ = true;
  nextByName_ = behind_;
}

// Gives the first unmarked group of the code. Since Take marks what it finds, repeated calls with
// one code walk through its groups in file order.
long DxfFieldReader::FindFree(int group, Range range) const {
  const auto& groups = text_.Groups();
  for (size_t i = range.first; i < range.last; i++)
    if (groups[i].code == group && !taken_[i - first_]) return static_cast<long>(i);
  return -1;
}

// Values by name mostly come in the order in which they are asked.
long DxfFieldReader::FindNamed(std::string_view name) const {
  const auto& groups = text_.Groups();
  // The size test comes first because it makes the access to value[name.size()] valid. The equals
  // sign must follow at once: "Width" matches "Width=2.5" but not "WidthFactor=1".
  const auto isWanted = [&](size_t i) {
    const auto value = groups[i].value;
    return groups[i].code == 300 && !taken_[i - first_] && value.size() > name.size() &&
           value[name.size()] == '=' && value.starts_with(name);
  };
  // Looks ahead from the last value taken, then wraps round to what stands before it, so values in
  // another order are found too, just more slowly.
  for (const auto& [from, to] : {std::pair(nextByName_, last_), std::pair(first_, nextByName_)})
    for (size_t i = from; i < to; i++)
      if (isWanted(i)) return static_cast<long>(i);
  return -1;
}

// The item reaches from its first group to the next one like that.
void DxfFieldReader::BeginItem(int firstGroup) {
  // With the codes 10, 40, 10, 40 and first group 10, the first item covers places 0 and 1, the
  // second 2 and 3. A further item gets an empty range, so its fields find nothing instead of
  // taking groups from a neighbour.
  auto& list = lists_.back();
  range_ = {list.whole.last, list.whole.last};
  const long first = FindFree(firstGroup, {list.next, list.whole.last});
  if (first < 0) return;
  range_.first = static_cast<size_t>(first);
  const long next = FindFree(firstGroup, {range_.first + 1, list.whole.last});
  if (next >= 0) range_.last = static_cast<size_t>(next);
  list.next = range_.last;
}

long DxfFieldReader::Take(const char* name, int group) {
  // The first field asked for after NextItem fixes the bounds of the item, so it must be the one
  // whose group opens each item in the file. The flag is cleared in the same step, and later
  // fields stay within these bounds. Values by name ignore items and simply follow one another.
  if (!byName_ && !lists_.empty() && std::exchange(lists_.back().itemBegins, false)) BeginItem(group);
  const long place = byName_ ? FindNamed(name) : FindFree(group, range_);
  if (place < 0) return place;
  taken_[place - first_] = 1;
  if (byName_) nextByName_ = place + 1;
  return place;
}

// Cuts at the first equals sign, so a text that holds one itself stays whole: "Label=a=b" gives
// "a=b".
std::string_view DxfFieldReader::ValueAt(long place) const {
  const auto value = text_.Groups()[place].value;
  return byName_ ? value.substr(value.find('=') + 1) : value;
}

// An absent group leaves the value as the caller set it, which is how defaults survive. A group
// that is there but can't be read ends the reading with BadDrawing.
void DxfFieldReader::Real(const char* name, int group, double& value) {
  const long place = Take(name, group);
  if (place >= 0 && !ReadReal(ValueAt(place), value)) Fail(place);
}

void DxfFieldReader::Angle(const char* name, int group, double& value) {
  const long place = Take(name, group);
  if (place < 0) return;
  if (!ReadReal(ValueAt(place), value)) Fail(place);
  // Groups hold degrees, values by name hold radians as the writer put them, so the latter are not
  // converted.
  if (!byName_) value = RadiansOf(value);
}

void DxfFieldReader::Integer(const char* name, int group, long long& value) {
  const long place = Take(name, group);
  if (place >= 0 && !ReadInteger(ValueAt(place), value)) Fail(place);
}

void DxfFieldReader::Text(const char* name, int group, CString& value) {
  const long place = Take(name, group);
  if (place >= 0) value = text_.Decode(ValueAt(place));
}

void DxfFieldReader::LongText(const char* name, int group, int moreGroup, CString& value) {
  if (byName_) return Text(name, group, value);
  // The pieces are joined as raw bytes and decoded once, since decoding them singly would spoil a
  // character split between two. Unlike Text, this sets the value even when no group is found.
  std::string whole;  // some programs cut it within a character
  for (long place; (place = Take(name, moreGroup)) >= 0;) whole += ValueAt(place);
  if (const long place = Take(name, group); place >= 0) whole += ValueAt(place);
  value = text_.Decode(whole);
}

void DxfFieldReader::Point(const char* name, int group, AcGePoint3d& value) {
  const long place = Take(name, group);
  if (place < 0) return;
  if (byName_) {
    auto rest = ValueAt(place);
    for (int i = 0; i < 3; i++) {
      // The last number has no comma behind it, so the end is limited to the length of the text.
      // The same limit below keeps remove_prefix from going past the end.
      const size_t end = std::min(rest.find(','), rest.size());
      if (!ReadReal(rest.substr(0, end), value[i])) Fail(place);
      rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return;
  }
  if (!ReadReal(ValueAt(place), value.x)) Fail(place);
  const auto& groups = text_.Groups();
  // The other coordinates must follow directly, as 20 and 30 do after 10. A search by code could
  // pick up the y of a later point. Where one is missing the loop stops, and the remaining
  // coordinates keep their values. Those read are marked, or Rest would see them as left over.
  for (int i = 1; i < 3; i++) {
    const size_t next = place + i;
    if (next >= last_ || groups[next].code != group + 10 * i) break;
    if (!ReadReal(groups[next].value, value[i])) Fail(next);
    taken_[next - first_] = 1;
  }
}

void DxfFieldReader::Reference(const char* name, int group, AcDbObjectId& value) {
  const long place = Take(name, group);
  if (place < 0) return;
  // Groups below 10 refer to table records by name, the others by handle. By name in the file, all
  // references are handles.
  if (!byName_ && group < 10) {
    value = names_.Find(group, ValueAt(place));
    return;
  }
  // Some programs write a name where a handle belongs: it leads to nothing.
  uint64_t handle = 0;
  if (!ReadHandle(ValueAt(place), handle)) handle = 0;
  // The condition covers both tests: zero and a handle of more than 40 bits give an empty id. 1A
  // is accepted, 10000000000 (hexadecimal) is not.
  value = handle == 0 || handle >> 40 ? AcDbObjectId() : AcDbObjectId(drawing_, handle);
}

// Keeps a damaged count from asking for a huge list: in a record of 12 groups, 1000000 becomes 12
// and -5 becomes 0.
size_t DxfFieldReader::BoundedCount(long long count) const {
  const size_t room = last_ - first_;  // every item takes a group at least
  return count < 0 ? 0 : std::min(static_cast<size_t>(count), room);
}

size_t DxfFieldReader::CountGroups(int group) const {
  const auto& groups = text_.Groups();
  size_t count = 0;
  // Counts within the open range and leaves out groups already taken, so the result depends on
  // which fields were read before.
  for (size_t i = range_.first; i < range_.last; i++) count += groups[i].code == group && !taken_[i - first_];
  return count;
}

// Remembers the open range, which for a nested list is that of the outer item. Calls must pair up
// with EndList.
void DxfFieldReader::BeginList() {
  lists_.push_back({range_, range_.first, false});
}
// Merely notes that an item begins; its bounds are set by the next Take, which brings the group to
// look for.
void DxfFieldReader::NextItem() {
  range_ = lists_.back().whole;
  lists_.back().itemBegins = true;
}
// Fields after the list are again looked for in the whole enclosing range. What the items took is
// marked and isn't found twice.
void DxfFieldReader::EndList() {
  range_ = lists_.back().whole;
  lists_.pop_back();
}

std::vector<FileGroup> DxfFieldReader::Rest(bool onlyCommon) const {
  std::vector<FileGroup> rest;
  // Without subclass names there is nothing to tell where a leftover group belongs, so none is
  // kept.
  if (!hasSubclasses_) return rest;
  const auto& groups = text_.Groups();
  const auto keep = [&](size_t i) { rest.push_back({groups[i].code, text_.Utf8(groups[i].value)}); };
  const auto isTaken = [&](size_t i) { return taken_[i - first_] != 0; };
  size_t at = first_;
  for (; at < last_ && !NamesSubclass(groups[at].code); at++) {
    if (groups[at].code == 102) {  // a list, up to the next 102
      size_t end = at + 1;
      while (end < last_ && groups[end].code != 102 && !NamesSubclass(groups[end].code)) end++;
      // The opening group is dropped and what follows is treated as single groups. AppendKept
      // counts on this, since it takes each 102 in turn as a beginning or an end.
      if (end == last_ || groups[end].code != 102) continue;  // it has no end
      for (; at < end; at++) keep(at);
    }
    const int code = groups[at].code;
    // Handles and owner links are left out here, but inside a 102 list the same codes are kept, as
    // they belong to its contents.
    const bool isFrame = code == 2 || code == 5 || code == 105 || code == 330;
    if (!isFrame && !isTaken(at)) keep(at);
  }
  // Names are added late, when a subclass with leftovers turns up, so subclasses read completely
  // at the end of a record add nothing.
  size_t named = at;  // the names of subclasses before it are in the rest, as far as it needs them
  const auto nameUpTo = [&](size_t end) {
    for (; named < end; named++)
      if (NamesSubclass(groups[named].code))
        rest.push_back({kKnownSubclass, std::string(groups[named].value)});
  };
  for (size_t end; at < last_; at = end) {
    bool isWhole = true;
    for (end = at + 1; end < last_ && !NamesSubclass(groups[end].code); end++) isWhole &= isTaken(end);
    if (isWhole) continue;
    const bool isCommon = groups[at].value == "AcDbEntity";
    if (onlyCommon && !isCommon) break;
    std::set<int> known;
    if (isCommon) known = {67, 410};  // the space of an entity follows from its block
    for (size_t i = at; i < end; i++)
      if (isTaken(i)) known.insert(groups[i].code);
    // If something here was taken, the subclass gets a marker for WriteRest to find. If not, it is
    // unknown: the markers stop before it, and its own name is kept as an ordinary group to be
    // written back.
    nameUpTo(known.empty() ? at : end);
    if (known.empty()) keep(at);
    // Another group of a known code is left over by damage, but for fields that stand there by name.
    if (!isTaken(at)) known.clear();
    // Where the name was taken, a second 40 beside one that a field read is dropped, while a 290
    // that no field asked for is kept.
    for (size_t i = at + 1; i < end; i++)
      if (!isTaken(i) && !known.contains(groups[i].code)) keep(i);
    // Moves past this subclass, or the next call of nameUpTo would name it a second time.
    named = end;
  }
  return rest;
}

// Writing.

void AppendKept(std::string& out, std::span<const FileGroup> groups, uint32_t drawing) {
  bool inList = false;
  size_t list = 0, contents = 0;  // where it begins in the file, and what stands in it
  for (const auto& [code, value] : groups) {
    uint64_t handle = 0;
    // Handles are dropped just within 102 lists; elsewhere a group is written even if its object
    // is gone.
    if (inList && IsHandleGroup(code) && ReadHandle(value, handle) && !LiveObject({drawing, handle}))
      continue;
    if (code == 102 && !inList) list = out.size();
    // Nothing was written since the opening 102, so the output is cut back to before it and the
    // closing one is left out too.
    if (code == 102 && inList && out.size() == contents)
      out.resize(list);
    else
      AppendGroup(out, code, value);
    if (code != 102) continue;
    contents = out.size();
    inList = !inList;
  }
}

// The class name and extras are kept as pointers and must stay valid until Finish; the block name
// is copied.
void DxfFieldWriter::Start(const wchar_t* className, const ObjectExtras* extras, bool inPaperSpace,
                           const CString& dimensionBlock) {
  dimensionBlock_ = dimensionBlock;
  className_ = className;
  extras_ = extras && !extras->rest.empty() ? extras : nullptr;
  restAt_ = 0;
  inPaperSpace_ = inPaperSpace;
  subclass_.clear();
  byName_ = namedBegun_ = false;
}

// Writes back what stood below the present subclass, with the unknown ones that followed it.
void DxfFieldWriter::WriteRest() {
  // Nothing can be matched before the first subclass or once the name has been cleared.
  if (!extras_ || subclass_.empty()) return;
  const auto& rest = extras_->rest;
  const auto isNext = [&](const FileGroup& group) {
    return group.group == kKnownSubclass && group.value == subclass_;
  };
  const auto name = std::find_if(rest.begin() + restAt_, rest.end(), isNext);
  // Without leftovers for this subclass restAt_ stays put, so those of later ones can still be
  // found. The search runs forward, so subclasses must be written in the order in which they were
  // read.
  if (name == rest.end()) return;
  const auto end = std::find_if(name + 1, rest.end(),
                                [](const FileGroup& group) { return group.group == kKnownSubclass; });
  AppendKept(out_, {name + 1, end}, extras_->restDrawing);
  restAt_ = end - rest.begin();
}

void DxfFieldWriter::Subclass(const char* name) {
  // Must come before subclass_ changes, because the leftovers are found by the name of the
  // subclass that ends here.
  WriteRest();
  byName_ = false;
  subclass_ = name;
  AppendGroup(out_, subclass_ == "Embedded Object" ? 101 : 100, subclass_);
  // Rest leaves out the 67 that was read, so an entity moved between spaces doesn't carry the old
  // one along.
  if (subclass_ == "AcDbEntity" && inPaperSpace_) AppendGroup(out_, 67, 1LL);
  if (subclass_ == "AcDbDimension") AppendGroup(out_, 2, EncodeDxfText(dimensionBlock_));
}

void DxfFieldWriter::OwnFields() {
  WriteRest();
  // Clearing the name keeps WriteRest from matching the finished subclass again; the first named
  // field sets the new one.
  subclass_.clear();
  byName_ = true;
}

// Needed for the last subclass, as no further call to Subclass follows to write its leftovers.
void DxfFieldWriter::Finish() {
  WriteRest();
  subclass_.clear();
}

// Fields by name stand as "name=value" below the name of their class.
bool DxfFieldWriter::BeginNamed(const char* name) {
  if (!byName_) return false;
  // The class name goes out once, with the first field, so an object without named fields gets
  // none. It also becomes the present subclass, which lets Finish write back what stood below it.
  // The caller adds the value and the line end.
  if (!std::exchange(namedBegun_, true)) AppendGroup(out_, 100, subclass_ = ToUtf8(className_));
  out_ += "300\n";
  out_ += name;
  out_ += '=';
  return true;
}

void DxfFieldWriter::Real(const char* name, int group, double& value) {
  if (!BeginNamed(name)) return AppendGroup(out_, group, value);
  AppendReal(out_, value);
  out_ += '\n';
}

void DxfFieldWriter::Angle(const char* name, int group, double& value) {
  // Radians are written directly, matching the reader, so no precision is lost in a conversion to
  // degrees.
  if (byName_) return Real(name, group, value);
  AppendGroup(out_, group, DegreesOf(value));
}

void DxfFieldWriter::Integer(const char* name, int group, long long& value) {
  if (!BeginNamed(name)) return AppendGroup(out_, group, value);
  out_ += std::to_string(value) + '\n';
}

void DxfFieldWriter::Text(const char* name, int group, CString& value) {
  if (!BeginNamed(name)) return AppendGroup(out_, group, EncodeDxfText(value));
  out_ += EncodeDxfText(value) + '\n';
}

void DxfFieldWriter::LongText(const char* name, int group, int moreGroup, CString& value) {
  if (byName_) return Text(name, group, value);
  constexpr int kPiece = 250;
  int at = 0;
  // A text of 600 units gives pieces of 250, 250 and 100, the last under the main group. With 250
  // or fewer, even none, just the main group is written. Lengths are counted before encoding.
  for (; value.GetLength() - at > kPiece; at += kPiece)
    AppendGroup(out_, moreGroup, EncodeDxfText(value.Mid(at, kPiece)));
  AppendGroup(out_, group, EncodeDxfText(value.Mid(at)));
}

void DxfFieldWriter::Point(const char* name, int group, AcGePoint3d& value) {
  if (!BeginNamed(name)) {
    for (int i = 0; i < 3; i++) AppendGroup(out_, group + 10 * i, value[i]);
    return;
  }
  for (int i = 0; i < 3; i++) {
    if (i) out_ += ',';
    AppendReal(out_, value[i]);
  }
  out_ += '\n';
}

void DxfFieldWriter::PlanPoint(const char* name, int group, AcGePoint2d& value) {
  // By group a plan point has no third coordinate, so it can't go through Point, which would write
  // one.
  if (byName_) return AcDbDwgFiler::PlanPoint(name, group, value);
  AppendGroup(out_, group, value.x);
  AppendGroup(out_, group + 10, value.y);
}

void DxfFieldWriter::Reference(const char* name, int group, AcDbObjectId& value) {
  const auto* const target = LiveObject(value);
  if (byName_ || group >= 10) {
    // A reference whose target is gone is written as handle 0, which the reader turns into an
    // empty id.
    if (!BeginNamed(name)) return AppendHandle(out_, group, target ? value.Handle() : 0);
    out_ += HandleText(target ? value.Handle() : 0);
    out_ += '\n';
    return;
  }
  // A style that was erased: the text is drawn in the current one.
  const auto* const record = AcDbSymbolTableRecord::cast(target);
  // The fallback must be a name that fits the table: layer 0 for group 8, and for the linetype in
  // group 6 ByLayer, except in a layer itself, which has no layer to follow and gets Continuous.
  const wchar_t* const missing = group == 8                            ? L"0"
                                 : group != 6                          ? L"STANDARD"
                                 : subclass_ == "AcDbLayerTableRecord" ? L"Continuous"
                                                                       : L"ByLayer";
  AppendGroup(out_, group, EncodeDxfText(record ? record->Name() : CString(missing)));
}
