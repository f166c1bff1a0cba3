// Result buffers.
#include <algorithm>
#include <cstdarg>
#include <cstdlib>
#include <cwchar>

#include "platform/host/drawing/ads.h"

namespace {

// Builds, copies and frees chains of result buffers, and turns object ids into entity names and
// back. The type code of a buffer decides which member of its value counts, and building, copying
// and freeing all ask the same function for it, so they agree on who owns what. Texts and binary
// data belong to their buffer and come from malloc; points, names and numbers lie within it. A
// change to the kind of a code therefore changes what gets freed.
enum class Kind { None, Text, Real, Point, Name, Short, Long, Binary };

// What a buffer of that type holds: a result type of the host, or a group of drawing files.
Kind KindOf(int type) {
  // The order of the tests matters: named and negative codes go first, and each range below relies
  // on the smaller ones having returned. So 62 passes the tests for 37 and 59 and ends as Short,
  // and 10 is a Point only because codes up to 9 are already gone.
  switch (type) {
    case RTREAL:
    case RTANG:
    case RTORINT:
      return Kind::Real;
    case RTPOINT:
    case RT3DPOINT:
      return Kind::Point;
    case RTSHORT:
      return Kind::Short;
    case RTLONG:
      return Kind::Long;
    case RTSTR:
    case RTDXF0:
    case RTKWORD:
      return Kind::Text;
    case RTENAME:
    case RTPICKS:
    case -1:
    case -2:
      return Kind::Name;
    case -4:
    case -3:
      return Kind::Text;
    case 1004:
      return Kind::Binary;
  }
  if (type < 0) return Kind::None;
  if (type <= 9 || type == 100 || type == 102 || type == 105) return Kind::Text;
  if (type <= 37 || type == 210) return Kind::Point;
  if (type <= 59 || (type >= 140 && type < 150)) return Kind::Real;
  if (type <= 79) return Kind::Short;
  if (type <= 99) return Kind::Long;
  if (type >= 170 && type < 180) return Kind::Short;
  if (type >= 270 && type < 300) return Kind::Short;
  if (type >= 300 && type < 320) return Kind::Text;
  if (type >= 320 && type < 370) return Kind::Name;
  if (type >= 370 && type < 390) return Kind::Short;
  if (type >= 410 && type < 420) return Kind::Text;
  if (type >= 420 && type < 460) return Kind::Long;
  if (type >= 1000 && type < 1010) return Kind::Text;
  if (type >= 1010 && type < 1040) return Kind::Point;
  if (type >= 1040 && type < 1070) return Kind::Real;
  if (type == 1070) return Kind::Short;
  if (type == 1071) return Kind::Long;
  return Kind::None;
}

}  // namespace

// True for 80 to 99, 420 to 459, 1071 and RTLONG.
bool IsLongGroup(int group) {
  return KindOf(group) == Kind::Long;
}

resbuf* acutNewRb(int type) {
  // The braces clear the value and the link, so a buffer that was never filled can be released:
  // free accepts null.
  auto* const buffer = new resbuf{};
  buffer->restype = static_cast<short>(type);
  return buffer;
}

// Frees the given buffer and all that follow it; null does nothing. Texts must come from malloc,
// as those of acutNewString do.
void acutRelRb(resbuf* chain) {
  while (chain) {
    // The link must be read before the buffer that holds it is deleted.
    resbuf* const next = chain->rbnext;
    const auto kind = KindOf(chain->restype);
    if (kind == Kind::Text) std::free(chain->resval.rstring);
    if (kind == Kind::Binary) std::free(chain->resval.rbinary.buf);
    delete chain;
    chain = next;
  }
}

// Copies a single buffer, not its chain: the link of the copy stays null.
resbuf* CopyBuffer(const resbuf* item) {
  resbuf* const copy = acutNewRb(item->restype);
  // This also copies the pointers of texts and binary data. They are replaced below, as otherwise
  // both buffers would free the same memory.
  copy->resval = item->resval;
  const auto kind = KindOf(item->restype);
  if (kind == Kind::Text) copy->resval.rstring = acutNewString(item->resval.rstring);
  if (kind == Kind::Binary) {
    const auto size = static_cast<size_t>(item->resval.rbinary.clen);
    copy->resval.rbinary.buf = static_cast<char*>(std::malloc(size));
    std::copy_n(item->resval.rbinary.buf, size, copy->resval.rbinary.buf);
  }
  return copy;
}

resbuf* BuildList(int type, va_list values) {
  resbuf* first = nullptr;
  // Points at the link to fill next: first the head, then the rbnext of the newest buffer. So an
  // empty list needs no case of its own, and null comes back when the first type already ends it.
  resbuf** next = &first;
  // Zero ends the list, so group 0 cannot be given as such; RTDXF0 holds a text in its place.
  while (type != 0 && type != RTNONE) {
    auto* const buffer = *next = acutNewRb(type);
    next = &buffer->rbnext;
    auto& value = buffer->resval;
    switch (KindOf(type)) {
      case Kind::Text:
        value.rstring = acutNewString(va_arg(values, const wchar_t*));
        break;
      case Kind::Real:
        value.rreal = va_arg(values, double);
        break;
      case Kind::Point: {
        const auto* const point = va_arg(values, const double*);
        for (int i = 0; i < 3; i++) value.rpoint[i] = point[i];
        break;
      }
      case Kind::Name: {
        const auto* const name = va_arg(values, const int64_t*);
        value.rlname[0] = name[0], value.rlname[1] = name[1];
        break;
      }
      case Kind::Short:
        // Variable arguments widen a short to int, so it has to be read as one.
        value.rint = static_cast<short>(va_arg(values, int));
        break;
      case Kind::Long:
        value.rlong = va_arg(values, int);
        break;
      // No argument is taken for these, so the one after the code is read as the next type.
      case Kind::Binary:
      case Kind::None:
        break;
    }
    type = va_arg(values, int);
  }
  return first;
}

resbuf* acutBuildList(int type, ...) {
  va_list values;
  va_start(values, type);
  resbuf* const list = BuildList(type, values);
  va_end(values);
  return list;
}

// Null gives an empty text, so the result can be read without a test. The caller frees it by
// acutDelString.
wchar_t* acutNewString(const wchar_t* text) {
  if (!text) text = L"";
  const size_t size = std::wcslen(text) + 1;
  auto* const copy = static_cast<wchar_t*>(std::malloc(size * sizeof(wchar_t)));
  return std::wmemcpy(copy, text, size);
}
void acutDelString(wchar_t* text) {
  std::free(text);
}

// The name is written even for a null id; only the status tells them apart.
Acad::ErrorStatus acdbGetAdsName(ads_name name, AcDbObjectId id) {
  name[0] = static_cast<int64_t>(id.Value());
  name[1] = 0;
  return id.isNull() ? Acad::eNullObjectId : Acad::eOk;
}

Acad::ErrorStatus acdbGetObjectId(AcDbObjectId& id, const ads_name name) {
  const auto value = static_cast<uint64_t>(name[0]);
  // The upper 24 bits and the lower 40 are the two parts of an id: 0x30000000025 gives 3 and 0x25.
  id = {static_cast<uint32_t>(value >> 40), value & ((uint64_t{1} << 40) - 1)};
  return id.isNull() ? Acad::eNullObjectId : Acad::eOk;
}
