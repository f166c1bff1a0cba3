// The settings that are kept in each drawing, and what follows from the unit it is made in.
#include "platform/kernel/services/scale.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <unordered_map>
#include <unordered_set>
#include <utility>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/editor/documents.h"
#include "platform/kernel/services/options.h"

// Keeps one settings object in each drawing's named dictionary and derives from it the unit, the
// print scale and the kernel's global tolerances. Reading goes through LiveConfig, which finds the
// object without opening it, while GetDwgGlobal makes it where there is none. The globals belong
// to the working drawing: FollowDrawing sets them when the drawing is switched or its unit
// changes. FollowSettings, called by two of the setters and by a database listener, decides after
// a change of settings which of them need renewing.
VEK_CLASS_BODY(TDbConfig, AcDbObject, L"VEK_CONFIG")

static constexpr wchar_t kConfigName[] = L"VEK_CONFIG";

static AcDbDatabase* CurrentDatabase() {
  return acdbHostApplicationServices()->workingDatabase();
}

// The drawing's settings as they are now, without opening or making them.
static const TDbConfig* LiveConfig(AcDbDatabase* database) {
  if (!database) return nullptr;
  static std::unordered_map<uint32_t, AcDbObjectId> known;
  // A reference into the cache, so the getAt below fills the entry itself. An id whose object is
  // gone fails the next test and is looked up again.
  AcDbObjectId& id = known[database->Number()];
  if (const auto* const config = LiveObject(id)) return static_cast<const TDbConfig*>(config);
  AcDbDictionary* names = nullptr;
  if (database->getNamedObjectsDictionary(names, AcDb::kForRead) != Acad::eOk) return nullptr;
  names->getAt(kConfigName, id);
  names->close();
  return TDbConfig::cast(LiveObject(id));
}

// A drawing without settings of ours is made in what its file says.
static bool IsInMetres(AcDbDatabase* database) {
  const auto* const config = LiveConfig(database);
  return config ? config->GetFlag(TDbConfig::kMetres) != 0
                : database && database->insunits() == AcDbDatabase::kMetres;
}

static double UnitOf(AcDbDatabase* database) {
  return IsInMetres(database) ? 0.001 : 1;
}

// On paper axes reach far enough for a row of dimensions between the wall and those of the axes.
static double ReachOfAxes(AcDbDatabase* database) {
  const auto* const config = LiveConfig(database);
  // Ten millimetres on paper, but at least 1000 on the building: 1:150 gives 1500, 1:50 stays at
  // 1000. In metres these are 1.5 and 1.
  return UnitOf(database) * std::max(1000.0, config ? 10 * config->GetScale() : 0);
}

// Tolerance and lengths that depend on the unit and the scale of the working drawing.
static double followedUnit = 1, followedReach = 1000;
static void FollowSettings(AcDbDatabase* database);

// The settings may change by a command, and by undo, which can take them away altogether. Many entities draw
// themselves by them.
class SettingsListener : public DatabaseListener {
  void ObjectChanged(AcDbObjectId object, ObjectChange) override {
    if (object.objectClass() != TDbConfig::desc()) return;
    FollowSettings(object.database());
    AcDbDatabase::RenewDefinitions();
  }
};

static void FollowDrawing(AcDbDatabase* database) {
  static auto& listener = *new SettingsListener;  // drawings outlive static objects
  static std::unordered_set<uint32_t> known;
  // insert tells whether the number is new, so a drawing that is switched to again does not get
  // the listener twice.
  if (database && known.insert(database->Number()).second) database->AddListener(&listener);
  VekGeLib::g_pCurrentDb = database;
  // Only a drawing with settings has its insunits written; for the others insunits is itself the
  // source of the unit.
  if (LiveConfig(database))
    database->setInsunits(IsInMetres(database) ? AcDbDatabase::kMetres : AcDbDatabase::kMillimetres);
  // The unit and the reach are remembered as they were applied, since FollowSettings compares with
  // them to see what has changed.
  const double unit = followedUnit = UnitOf(database);
  VekGeLib::DistanceTolerance = unit * VekGeLib::_distSnap;
  g_dBaseDist = followedReach = ReachOfAxes(database);
  // Set here and not in FollowSettings, so that a value set by a command lasts until the unit or
  // the drawing changes.
  g_dRuptureLenLimit = 1000 * unit;
}
// Other settings change without touching what commands have set meanwhile.
static void FollowSettings(AcDbDatabase* database) {
  // The globals describe the working drawing alone, so changes in another one must not reach them.
  // Settings that are not yet in a drawing have nothing to follow either.
  if (!database || database != CurrentDatabase()) return;
  // This must come first: FollowDrawing renews the reach as well, and the next line then finds it
  // up to date.
  if (UnitOf(database) != followedUnit) FollowDrawing(database);
  if (ReachOfAxes(database) != followedReach) g_dBaseDist = followedReach = ReachOfAxes(database);
}
// The comma expression makes the registration the initializer of a constant, so it runs when the
// module is loaded and needs no call from elsewhere.
[[maybe_unused]] static const bool isFollowing =
    (acdbHostApplicationServices()->WhenSwitched(FollowDrawing), true);

TDbConfig::TDbConfig()
    : triangleSize_(g_dEleTriangleSize), dotSize_(g_dEleDoteSize / 2), secondTextRatio_(g_nText2BaseRatio) {
  // The texts need their way back to the settings, because SFD checks there that these are open
  // for writing.
  fields_.owner_ = this;
}

void TDbConfig::SetFlag(int bit, int on) {
  assertWriteEnabled();
  flags_ = on ? flags_ | bit : flags_ & ~bit;
  FollowSettings(database());
}

void TDbConfig::SetScale(double scale) {
  // Written as a negation so that NaN is refused along with zero and negative scales.
  if (!(scale > 0)) return;
  assertWriteEnabled();
  scale_ = scale;
  FollowSettings(database());
}

void TDbConfig::SetMode(int mode) {
  assertWriteEnabled();
  // Keeps the low 16 bits, so 65537 is stored as 1.
  mode_ = mode & 0xFFFF;
}

void TDbConfig::SetWallArc(int value) {
  assertWriteEnabled();
  wallArc_ = value & 0xFF;
}

// The same calls read and write, so their order and group codes are the format of the file.
void TDbConfig::FileFields(AcDbDwgFiler& filer) {
  AcDbObject::FileFields(filer);
  filer.Field("flags", 90, flags_);
  filer.Field("scale", 40, scale_);
  if (!(scale_ > 0)) scale_ = 100;  // a damaged file; all sizes depend on it
  filer.Field("mode", 70, mode_);
  filer.Field("wallArc", 71, wallArc_);
  filer.Field("floorHeight", 41, floorHeight_);
  filer.Field("triangleSize", 42, triangleSize_);
  filer.Field("dotSize", 43, dotSize_);
  filer.Field("secondTextRatio", 44, secondTextRatio_);
  // The keys of a map cannot be changed in place, so the texts pass through a vector of pairs, and
  // the map is built anew after reading.
  std::vector<std::pair<CString, CString>> texts(fields_.texts_.begin(), fields_.texts_.end());
  filer.ListField("fields", 91, texts, [&filer](auto& text) {
    filer.Field("fieldName", 1, text.first);
    filer.Field("fieldText", 2, text.second);
  });
  if (filer.IsReading()) fields_.texts_ = {texts.begin(), texts.end()};
}

void TEntityFields::SFD(const wchar_t* name, const wchar_t* text) {
  owner_->assertWriteEnabled();
  texts_[name] = text;
}

bool TEntityFields::GFD(const wchar_t* name, CString& text) const {
  const auto found = texts_.find(name);
  if (found == texts_.end()) return false;
  text = found->second;
  return true;
}

TDbConfig* GetDwgGlobal(AcDbDatabase* database, AcDb::OpenMode mode) {
  if (!database) database = CurrentDatabase();
  if (!database) return nullptr;
  TDbConfig* config = nullptr;
  if (const auto* const live = LiveConfig(database)) {
    acdbOpenObject(config, live->objectId(), mode);
    return config;
  }
  AcDbDictionary* names = nullptr;
  if (database->getNamedObjectsDictionary(names, AcDb::kForWrite) != Acad::eOk) return nullptr;
  auto made = std::make_unique<TDbConfig>();
  // Carries over the unit that insunits gave until now. IsInMetres asks only the settings once
  // they exist, and the drawing would otherwise turn to millimetres.
  made->SetFlag(TDbConfig::kMetres, IsInMetres(database));
  AcDbObjectId id;
  // Once the dictionary has accepted the object it is released and closed; if it is refused, the
  // unique_ptr deletes it.
  if (names->setAt(kConfigName, made.get(), id) == Acad::eOk) made.release()->close();
  database->KeepAtUndo(id);  // a command that only reads them has changed nothing
  names->close();
  acdbOpenObject(config, id, mode);
  return config;
}

const TDbConfig* FindDwgGlobal(AcDbDatabase* database) {
  return LiveConfig(database ? database : CurrentDatabase());
}

int VekExport::IsPaperSpace() {
  const auto* const drawing = CurrentDatabase();
  return drawing && drawing->CurrentSpaceId() != drawing->ModelSpaceId();
}

static double scopedScale = 0;  // 0: none

double DocGetPScale() {
  if (scopedScale > 0) return scopedScale;
  return VekExport::IsPaperSpace() ? 1 : ModelPScale();
}

// Keeps the scale that was in force, so nested scopes restore each other in reverse order. A scale
// of 0 suspends an outer one.
ScopedPScale::ScopedPScale(double scale) : before_(std::exchange(scopedScale, scale)) {}
ScopedPScale::~ScopedPScale() {
  scopedScale = before_;
}

double ModelPScale() {
  const auto* const config = LiveConfig(CurrentDatabase());
  return (config ? config->GetScale() : 100) * UnitOf(CurrentDatabase());
}

double FromMillimetres(double length, AcDbDatabase* database) {
  return length * UnitOf(database ? database : CurrentDatabase());
}

double PatternScale(double printScale, AcDbDatabase* database) {
  // The divisor is the scale of 1:100 in the drawing's unit, so the unit cancels out: 1:50 gives
  // 50 / 100 or 0.05 / 0.1, both 0.5.
  return printScale / FromMillimetres(100, database);
}

int DocGetCurMeterUnitDraw() {
  return IsInMetres(CurrentDatabase());
}

bool DimensionsShowMetres() {
  const auto* const config = LiveConfig(CurrentDatabase());
  return config && config->GetFlag(TDbConfig::kDimensionsInMetres);
}

KivraPerDocData* GetCurDocData() {
  // An entry appears with two zeros on the first request for a document. Its address holds while
  // others are added, as an unordered_map does not move its elements.
  static std::unordered_map<const AcApDocument*, KivraPerDocData> documents;
  return &documents[acDocManager->curDocument()];
}
