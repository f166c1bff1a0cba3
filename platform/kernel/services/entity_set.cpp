// One entity of the drawing, by its id.
#include "platform/host/drawing/database.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/services/entity_sets.h"

// Ties one entity to both its object id and its ads_name, since the object calls want the first
// and the aced and acdbEnt calls the second. Queries reach the entity through Live and report
// failure when that gives null. Values passed to SetData gather in changes_ until Modify merges
// them into the entity's group list and writes it. GetLast and the picking methods replace the
// whole object, but only after they have succeeded.
TEntitySet::TEntitySet(AcDbObjectId id) : id_(id), name_{0, 0} {
  if (!id.isNull()) acdbGetAdsName(name_, id);
}

TEntitySet::TEntitySet(const ads_name name) : name_{name[0], name[1]} {
  acdbGetObjectId(id_, name);
}

static const AcDbEntity* Live(AcDbObjectId id) {
  return AcDbEntity::cast(LiveObject(id));
}

int TEntitySet::Is(const wchar_t* dxfName) const {
  const auto* const entity = Live(id_);
  const wchar_t* const name = entity ? entity->DxfName() : nullptr;
  return name && CString(name) == dxfName;
}

int TEntitySet::MatchBase(const TRBList& filter) const {
  const auto* const entity = Live(id_);
  return entity && PassesFilter(*entity, filter);
}

int TEntitySet::GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const {
  AcDbExtents extents;
  const auto* const entity = Live(id_);
  // The corners are written only after this test, so on RTERROR the caller's points keep their
  // values.
  if (!entity || entity->getGeomExtents(extents) != Acad::eOk) return RTERROR;
  low = extents.minPoint(), high = extents.maxPoint();
  return RTNORM;
}

void TEntitySet::Redraw(int mode) const {
  if (Live(id_)) acedRedraw(name_, mode);
}

void TEntitySet::Erase() {
  ObjectGuard<AcDbEntity> entity(id_, AcDb::kForWrite);
  if (entity) entity->erase();
}

int TEntitySet::GetData(TRBList& data) const {
  // The list takes over the chain that acdbEntGet allocates, and frees it later.
  data = TRBList(acdbEntGet(name_));
  return data.IsEmpty() ? RTERROR : RTNORM;
}

// Merges by group code, one change at a time. With 10, 40, 40 in the data, a change for 40
// replaces the first 40 and the second is copied as it is. A later change for 40 hits that same
// first place again, so the last value set wins.
int TEntitySet::Modify() {
  TRBList list(acdbEntGet(name_));
  if (list.IsEmpty()) return RTERROR;
  // Each change takes the place of the first item of its group.
  for (const resbuf* change = changes_; change; change = change->rbnext) {
    TRBList one;
    for (const resbuf* item = list; item; item = item->rbnext) {
      // Finding the code in the new list means that its first place is already filled; further
      // items of that code are copied.
      const bool isReplaced = item->restype == change->restype && !one.Find(change->restype);
      one.AppendCopy(isReplaced ? change : item);
    }
    // A code that the entity's data lack goes to the end.
    if (!one.Find(change->restype)) one.AppendCopy(change);
    list = std::move(one);
  }
  // The changes are spent here even if acdbEntMod refuses the list; only the early return for
  // empty data keeps them for another call.
  changes_.Free();
  return acdbEntMod(list);
}

void TEntitySet::Update() const {
  if (const auto* const entity = Live(id_)) entity->recordGraphicsModified();
  CurrentView().Changed(true);
}

// The assignment from a fresh TEntitySet also drops changes that Modify has not written yet.
int TEntitySet::GetLast() {
  const AcDbDatabase* const database = acdbHostApplicationServices()->workingDatabase();
  if (!database) return RTERROR;
  const AcDbObjectId last = LastEntity(*database);
  if (last.isNull()) return RTERROR;
  *this = TEntitySet(last);
  return RTNORM;
}

int TEntitySet::FilterSelect(const wchar_t* prompt, const TRBList& filter) {
  TADSGePoint3d point;
  return FilterSelect1(0, prompt, filter, point);
}

int TEntitySet::FilterSelect1(double aperture, const wchar_t* prompt, const TRBList& filter,
                              TADSGePoint3d& point) {
  EntityPick pick;
  const int result = AskEntity(prompt, filter, pick, false, aperture);
  // Without a pick, both the entity held so far and the caller's point stay as they were.
  if (result != RTNORM) return result;
  *this = TEntitySet(pick.entity);
  point = pick.point;
  return result;
}
