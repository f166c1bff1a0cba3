// Ordered sets of entities.
#include <algorithm>
#include <unordered_set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/entity_sets.h"

SelectionArgument::SelectionArgument(const TADSGePointList& list) : points(list.begin(), list.end()) {}

SelectionArgument::SelectionArgument(const TRBList& list) {
  for (const resbuf* item = list; item; item = item->rbnext)
    if (item->restype == RTPOINT || item->restype == RT3DPOINT) points.emplace_back(item->resval.rpoint);
}

static const AcDbEntity* Live(AcDbObjectId id) {
  return AcDbEntity::cast(LiveObject(id));
}

// Collects what comes into a space of the drawing.
struct Collector : DatabaseListener {
  explicit Collector(AcDbDatabase* database) : database(database) {
    if (database) database->AddListener(this);
  }
  ~Collector() override {
    if (database) database->RemoveListener(this);
  }
  void EntityAppended(AcDbObjectId entity) override {
    const auto* const appended = LiveObject(entity);
    const auto* const space =
        appended ? AcDbBlockTableRecord::cast(LiveObject(appended->ownerId())) : nullptr;
    if (space && space->isLayout()) entities.push_back(entity);
  }
  void DatabaseClosing(AcDbDatabase*) override { database = nullptr; }

  AcDbDatabase* database;
  std::vector<AcDbObjectId> entities;
};

TPickEntSet::TPickEntSet() {}
TPickEntSet::TPickEntSet(const TPickEntSet& other) : entities_(other.entities_) {}
TPickEntSet::~TPickEntSet() = default;

void TPickEntSet::IncludeBegin() {
  collector_ = std::make_unique<Collector>(acdbHostApplicationServices()->workingDatabase());
}

void TPickEntSet::IncludeEnd() {
  if (!collector_) return;
  std::erase_if(collector_->entities, [](AcDbObjectId id) { return !Live(id); });
  *this += collector_->entities;
  collector_.reset();
}

AcDbObjectIdArray TPickEntSet::AsIdArray() const {
  AcDbObjectIdArray ids;
  for (const auto id : entities_) ids.append(id);
  return ids;
}

bool TPickEntSet::Has(AcDbObjectId id) const {
  return std::find(begin(), end(), id) != end();
}

void TPickEntSet::Add(AcDbObjectId id) {
  if (!id.isNull() && !Has(id)) entities_.push_back(id);
}

void TPickEntSet::Remove(int index) {
  if (index >= 0 && index < Length()) entities_.erase(entities_.begin() + index);
}

TPickEntSet& TPickEntSet::operator+=(const TPickEntSet& other) {
  return this == &other ? *this : *this += other.entities_;
}

TPickEntSet& TPickEntSet::operator+=(const std::vector<AcDbObjectId>& entities) {
  std::unordered_set<AcDbObjectId> known(begin(), end());
  for (const auto id : entities)
    if (!id.isNull() && known.insert(id).second) entities_.push_back(id);
  return *this;
}

TPickEntSet& TPickEntSet::operator-=(const TPickEntSet& other) {
  const std::unordered_set<AcDbObjectId> removed(other.begin(), other.end());
  std::erase_if(entities_, [&](AcDbObjectId id) { return removed.count(id) > 0; });
  return *this;
}

TPickEntSet& TPickEntSet::operator-=(const TEntitySet& entity) {
  std::erase(entities_, entity.Id());
  return *this;
}

void TPickEntSet::Append(const TPickEntSet& other) {
  const auto added = other.entities_;
  entities_.insert(entities_.end(), added.begin(), added.end());
}

void TPickEntSet::Erase() {
  for (const auto id : entities_) TEntitySet(id).Erase();
  Free();
}

void TPickEntSet::BaseFilter(const TRBList& filter) {
  std::erase_if(entities_, [&](AcDbObjectId id) { return !TEntitySet(id).MatchBase(filter); });
}

void TPickEntSet::BaseExclude(const TRBList& filter) {
  std::erase_if(entities_, [&](AcDbObjectId id) { return TEntitySet(id).MatchBase(filter) != 0; });
}

void TPickEntSet::Redraw(int mode) const {
  for (const auto id : entities_) TEntitySet(id).Redraw(mode);
}

void TPickEntSet::Transform(const AcGeMatrix3d& m) {
  for (const auto id : entities_) {
    ObjectGuard<AcDbEntity> entity(id, AcDb::kForWrite);
    if (entity) entity->transformBy(m);
  }
}

int TPickEntSet::GetExtend(TADSGePoint3d& low, TADSGePoint3d& high) const {
  AcDbExtents all;
  for (const auto id : entities_) {
    AcDbExtents extents;
    const auto* const entity = Live(id);
    if (entity && entity->getGeomExtents(extents) == Acad::eOk) all.addExt(extents);
  }
  if (all.IsEmpty()) return RTERROR;
  low = all.minPoint(), high = all.maxPoint();
  return RTNORM;
}

int TPickEntSet::GetExtend(TADSGePoint3d& centre, double& width, double& height) const {
  TADSGePoint3d low, high;
  if (GetExtend(low, high) != RTNORM) return RTERROR;
  centre = (low + high) / 2;
  width = high.x - low.x, height = high.y - low.y;
  return RTNORM;
}

int TPickEntSet::Get(const wchar_t* mode, const SelectionArgument& a, const SelectionArgument& b,
                     const TRBList& filter) {
  const CString letters = mode;
  entities_.clear();
  const AcGePoint3dArray points(a.points.begin(), a.points.end());
  EntityIds found;
  if (letters.Find(L':') >= 0 || (letters.IsEmpty() && points.empty())) {
    SelectionRequest request;
    if (a.prompt) request.addPrompt = a.prompt;
    if (b.prompt) request.removePrompt = b.prompt;
    request.oneAction = letters.Find(L":S") >= 0;
    request.ignoreFirst = letters.Find(L"-I") >= 0;
    request.filter = filter;
    const int result = AskEntities(request, found);
    if (result != RTNORM) return result;
  } else if (letters.IsEmpty()) {
    found = EntitiesAt(points[0], filter);
  } else if (letters == L"F") {
    found = EntitiesAlongFence(points, filter);
  } else if (letters == L"CP" || letters == L"WP") {
    found = EntitiesInPolygon(points, letters == L"CP", filter);
  } else if (letters == L"C" || letters == L"W") {
    if (points.empty() || b.points.empty()) return RTERROR;
    found = EntitiesInWindow(points[0], b.points[0], letters == L"C", filter);
  } else if (letters == L"A") {
    found = EntitiesOfSpace(filter);
  } else if (const auto* const database = acdbHostApplicationServices()->workingDatabase();
             database && letters == L"X") {
    found = AllEntities(*database, filter);
  }
  if (found.empty()) return RTERROR;
  entities_ = std::move(found);
  return RTNORM;
}

int TPickEntSet::GetEx(const wchar_t* mode, const wchar_t* const prompts[2], const wchar_t* keywords,
                       const TRBList& filter) {
  SelectionRequest request;
  request.addPrompt = prompts[0], request.removePrompt = prompts[1];
  request.oneAction = CString(mode).Find(L":S") >= 0;
  request.keywords = keywords;
  request.filter = filter;
  entities_.clear();
  return AskEntities(request, entities_);
}

// Shows what the editor holds; emptying it empties that too.
class FirstSelectionSet : public TPickEntSet {
 public:
  void Free() override {
    TPickEntSet::Free();
    acedSSSetFirst(nullptr, nullptr);
  }
  void Read() { entities_ = FirstSelection(); }
};

TPickEntSet& DocGetPickFirst() {
  static FirstSelectionSet set;
  set.Read();
  return set;
}

void UpdateGraphic(const TPickEntSet& entities) {
  for (const auto id : entities)
    if (const auto* const entity = Live(id)) entity->recordGraphicsModified();
  CurrentView().Changed(true);
}
void UpdateGraphic(const TEntitySet& entity) {
  entity.Update();
}

TDragPickEntSet::TDragPickEntSet() {}
TDragPickEntSet::~TDragPickEntSet() {
  acedSSFree(name_);
}
TDragPickEntSet::operator const int64_t*() {
  acedSSFree(name_);
  NewSet(entities_, name_);
  return name_;
}

std::vector<AcDbObjectId> ContentsOfBlocks() {
  std::vector<AcDbObjectId> found;
  AcDbBlockTable* table = nullptr;
  auto* const database = acdbHostApplicationServices()->workingDatabase();
  if (!database || database->getSymbolTable(table, AcDb::kForRead) != Acad::eOk) return found;
  for (const auto id : table->RecordIds()) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
    if (block && !block->isLayout() && block->IsSaved() && !block->isFromExternalReference())
      found.insert(found.end(), block->EntityIds().begin(), block->EntityIds().end());
  }
  table->close();
  return found;
}
