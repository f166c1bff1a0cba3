// Selection sets as numbers, and the calls that take them.
#include <algorithm>
#include <unordered_map>

#include "platform/host/drawing/database.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"

// Keeps lists of entities in a map under running numbers and gives them out as names made of the
// number and a fixed mark. acedSSGet chooses a search by its mode, or asks the user, and stores
// what was found; the other set calls get back to the list through SetOf. The two entity picks at
// the end use no sets: they return one entity with its point, and the nested pick adds a matrix
// and the blocks around it.
static constexpr int64_t setMark = -0x5e7;  // second half of the name: this is no entity

static std::unordered_map<int64_t, EntityIds>& Sets() {
  static std::unordered_map<int64_t, EntityIds> sets;
  return sets;
}

// Numbers start at 1 and aren't used again, so the name of a freed set can't come to mean a newer
// one.
void NewSet(EntityIds entities, ads_name set) {
  static int64_t last = 0;
  Sets()[++last] = std::move(entities);
  set[0] = last;
  set[1] = setMark;
}

// Gives null for a null name, for one without the mark and for a freed set. The pointer leads into
// the map: it survives the adding of other sets but not the freeing of this one.
EntityIds* SetOf(const ads_name set) {
  if (!set || set[1] != setMark) return nullptr;
  const auto found = Sets().find(set[0]);
  return found == Sets().end() ? nullptr : &found->second;
}

static AcGePoint3d PointOf(const void* point) {
  const auto* values = static_cast<const double*>(point);
  return {values[0], values[1], values[2]};
}

// Items of other types in the list are passed over.
static AcGePoint3dArray PointsOf(const void* list) {
  AcGePoint3dArray points;
  for (const auto* item = static_cast<const resbuf*>(list); item; item = item->rbnext)
    if (item->restype == RTPOINT || item->restype == RT3DPOINT)
      points.push_back(PointOf(item->resval.rpoint));
  return points;
}

static int Ask(const CString& mode, const void* prompts, const void* keywords, const resbuf* filter,
               EntityIds& found) {
  SelectionRequest request;
  const auto* texts = static_cast<const wchar_t* const*>(prompts);
  // With :$ the first argument is a pair of texts, for adding and for removing, and a null one
  // becomes empty. With :K the second argument is the keyword list, so what the untyped pointers
  // mean depends on the mode.
  if (mode.Find(L":$") >= 0 && texts) {
    request.addPrompt = texts[0] ? texts[0] : L"";
    request.removePrompt = texts[1] ? texts[1] : L"";
  }
  request.oneAction = mode.Find(L":S") >= 0;
  request.ignoreFirst = mode.Find(L"-I") >= 0;
  if (mode.Find(L":K") >= 0) request.keywords = static_cast<const wchar_t*>(keywords);
  request.filter = filter;
  return AskEntities(request, found);
}

int acedSSGet(const wchar_t* mode, const void* first, const void* second, const resbuf* filter,
              ads_name set) {
  auto* database = acdbHostApplicationServices()->workingDatabase();
  if (!database) return RTERROR;
  // Case and leading marks don't count: _x becomes X.
  CString kind = CString(mode ? mode : L"").MakeUpper();
  kind.TrimLeft(L"_.");
  EntityIds found;
  int code = RTNORM;
  // The order matters: an empty mode with a point searches there, and without one it falls through
  // to asking the user, as do modes with a colon or a leading minus. C or W without both corners
  // matches no branch and ends in RTERROR.
  if (kind.IsEmpty() && first)
    found = EntitiesAt(PointOf(first), filter);
  else if (kind == L"X")
    found = AllEntities(*database, filter);
  else if (kind == L"A")
    found = EntitiesOfSpace(filter);
  else if ((kind == L"C" || kind == L"W") && first && second)
    found = EntitiesInWindow(PointOf(first), PointOf(second), kind == L"C", filter);
  else if (kind == L"CP" || kind == L"WP")
    found = EntitiesInPolygon(PointsOf(first), kind == L"CP", filter);
  else if (kind == L"F")
    found = EntitiesAlongFence(PointsOf(first), filter);
  else if (kind.IsEmpty() || kind.Find(L':') >= 0 || kind.GetAt(0) == L'-')
    code = Ask(kind, first, second, filter, found);
  else
    return RTERROR;
  // An empty result is an error and makes no set, so the caller's name stays unwritten. Codes from
  // asking, such as a cancel, pass through as they are.
  if (code == RTNORM && found.empty()) return RTERROR;
  if (code == RTNORM) NewSet(std::move(found), set);
  return code;
}

int acedSSLength(const ads_name set, int* length) {
  const auto* entities = SetOf(set);
  if (!entities) return RTERROR;
  *length = static_cast<int>(entities->size());
  return RTNORM;
}

int acedSSName(const ads_name set, int index, ads_name entity) {
  const auto* entities = SetOf(set);
  // The null test comes first because the size is read from the list. Valid indexes run from 0 to
  // the length less one.
  if (!entities || index < 0 || index >= static_cast<int>(entities->size())) return RTERROR;
  return acdbGetAdsName(entity, (*entities)[index]) == Acad::eOk ? RTNORM : RTERROR;
}

int acedSSFree(const ads_name set) {
  // Freeing a set twice gives RTERROR the second time, as its number is gone from the map.
  return SetOf(set) && Sets().erase(set[0]) > 0 ? RTNORM : RTERROR;
}

int acedSSSetFirst(const ads_name set, const ads_name) {
  const auto* entities = SetOf(set);
  // A null or freed set isn't an error here: it hands over an empty selection.
  SetFirstSelection(entities ? *entities : EntityIds{});
  return RTNORM;
}

int acedEntSel(const wchar_t* prompt, ads_name name, ads_point point) {
  EntityPick pick;
  const int code = AskEntity(prompt, nullptr, pick);
  if (code != RTNORM) return code;
  acdbGetAdsName(name, pick.entity);
  std::copy_n(&pick.point.x, 3, point);
  return RTNORM;
}

// With pointGiven the point is input and the pick is made there without asking. On success it is
// overwritten by the point of the pick; on failure the outputs are left alone.
int acedNEntSelP(const wchar_t* prompt, ads_name name, ads_point point, int pointGiven, ads_matrix toWorld,
                 resbuf** containers) {
  EntityPick pick;
  if (pointGiven) {
    // ERRNO is cleared first so that an old value can't be taken for this pick's; 7 then says that
    // nothing lies at the point.
    SetVariable(L"ERRNO", 0);
    pick = PickAt(PointOf(point), nullptr, true);
    if (pick.entity.isNull()) SetVariable(L"ERRNO", 7);
  }
  const int code = !pointGiven            ? AskEntity(prompt, nullptr, pick, true)
                   : pick.entity.isNull() ? RTERROR
                                          : RTNORM;
  if (code != RTNORM) return code;
  acdbGetAdsName(name, pick.entity);
  std::copy_n(&pick.point.x, 3, point);
  for (int row = 0; row < 4; row++) std::copy_n(pick.toWorld.entry[row], 4, toWorld[row]);
  if (!containers) return RTNORM;
  *containers = nullptr;
  // next is the link to be filled: first the caller's pointer, then the rbnext of the item just
  // made. This keeps the order of the containers without a special case for the first. The list
  // passes to the caller.
  for (auto next = containers; const auto id : pick.containers) {
    *next = acutNewRb(RTENAME);
    acdbGetAdsName((*next)->resval.rlname, id);
    next = &(*next)->rbnext;
  }
  return RTNORM;
}
