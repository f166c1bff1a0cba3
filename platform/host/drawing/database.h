// The drawing: owns all its objects, their tables and header values, keeps the steps that undo takes back,
// and tells listeners what changed.
#pragma once

#include <memory>

#include "platform/host/drawing/ads.h"
#include "platform/host/drawing/entity.h"

class AcDbBlockTable;
class AcDbBlockTableRecord;
class AcDbDictionary;
class AcDbDimStyleTable;
class AcDbLayerTable;
class AcDbLinetypeTable;
class AcDbRegAppTable;
class AcDbTextStyleTable;
class DrawingHeader;

// Hears of changes in one drawing. Add it with AcDbDatabase::AddListener; it must outlive its entry there.
class DatabaseListener {
 public:
  virtual ~DatabaseListener() = default;
  // An entity came into a block or space: at once, in order, while the entity is still open for writing.
  virtual void EntityAppended(AcDbObjectId entity) { (void)entity; }
  // After the last writer closed the object, and when undo put an old state back.
  virtual void ObjectChanged(AcDbObjectId object, ObjectChange change) { (void)object, (void)change; }
  // The drawing goes away now; forget it.
  virtual void DatabaseClosing(AcDbDatabase* database) { (void)database; }
};

class AcDbDatabase {
 public:
  // buildDefault: with layer 0, the standard styles and the two spaces. Without it every table refuses to
  // open until a drawing was read.
  explicit AcDbDatabase(bool buildDefault = true, bool noDocument = false);
  ~AcDbDatabase();
  AcDbDatabase(const AcDbDatabase&) = delete;

  // Tables; each open needs its own close().
  Acad::ErrorStatus getSymbolTable(AcDbLayerTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getSymbolTable(AcDbTextStyleTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getSymbolTable(AcDbLinetypeTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getSymbolTable(AcDbDimStyleTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getSymbolTable(AcDbBlockTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getSymbolTable(AcDbRegAppTable*& table, AcDb::OpenMode mode);
  Acad::ErrorStatus getGroupDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode);
  Acad::ErrorStatus getLayoutDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode);
  // Named objects of other makers: each under its own name.
  Acad::ErrorStatus getNamedObjectsDictionary(AcDbDictionary*& dictionary, AcDb::OpenMode mode);

  // Records by name, without regard to case; null when there is none.
  AcDbObjectId FindLayer(const wchar_t* name) const;
  AcDbObjectId FindTextStyle(const wchar_t* name) const;
  AcDbObjectId FindLinetype(const wchar_t* name) const;
  AcDbObjectId FindDimStyle(const wchar_t* name) const;
  AcDbObjectId FindBlock(const wchar_t* name) const;

  // Spaces. Paper space is that of the current layout.
  AcDbObjectId ModelSpaceId() const;
  AcDbObjectId PaperSpaceId() const;
  AcDbObjectId CurrentSpaceId() const;  // model space when TILEMODE is on or a floating viewport is active

  // Header values; the setters are part of the running undo step.
  AcDbObjectId clayer() const;
  Acad::ErrorStatus setClayer(AcDbObjectId layer);
  AcDbObjectId textstyle() const;
  Acad::ErrorStatus setTextstyle(AcDbObjectId style);
  AcDbObjectId dimstyle() const;
  // The user's coordinate system of the space that the user works in: the plan has one, the sheets another.
  AcGePoint3d ucsorg() const;
  AcGeVector3d ucsxdir() const;
  AcGeVector3d ucsydir() const;
  Acad::ErrorStatus SetUcs(const AcGePoint3d& origin, const AcGeVector3d& x, const AcGeVector3d& y);
  AcGeMatrix3d ModelUcs() const;  // that of the plan, also on a sheet; to the world
  bool tilemode() const;
  Acad::ErrorStatus setTilemode(bool modelSpace);
  bool FloatingModel() const;  // a floating viewport is active; not kept in the file
  void SetFloatingModel(bool active);
  double ltscale() const;
  Acad::ErrorStatus setLtscale(double scale);
  bool psltscale() const;  // the views of sheets show line types as large as the sheet itself does
  Acad::ErrorStatus setPsltscale(bool onPaper);
  // What a drawing unit is: kMillimetres, kMetres, others as files have them; 0: nobody says. Follows what
  // the drawing says elsewhere: setting it is no change of the drawing, and no part of undo.
  enum Units { kMillimetres = 4, kMetres = 6 };
  int insunits() const;
  void setInsunits(int units);
  // All header values: open like any object (platform/host/drawing/drawing_header.h).
  AcDbObjectId HeaderId() const;

  // Drawing files. Either everything is read or nothing: then the drawing stays as it was, and LastMessage
  // says why. The three last arguments of readDwgFile change nothing.
  Acad::ErrorStatus readDwgFile(const wchar_t* path, int shareMode = 0x40, bool convertCodePage = false,
                                const wchar_t* password = nullptr);
  // backup: the old file stays beside the new one as .bak.
  Acad::ErrorStatus saveAs(const wchar_t* path, bool backup = false, int version = 31);
  const CString& LastMessage() const;
  // The file holds, byte for byte, what was read or saved last.
  bool IsUnchanged(const wchar_t* path) const;
  // After reading: why external references show nothing, a line for each.
  const std::vector<CString>& ReferenceFaults() const;

  // How many objects refer to each of the ids.
  Acad::ErrorStatus countHardReferences(const AcDbObjectIdArray& ids, unsigned* counts) const;

  // Undo. Groups nest; the outermost is one step, unless it leaves everything as it was. undoBack takes the
  // last step back, redo brings it again as long as nothing else has changed: false when there is none.
  void undoBegin(const CString& command = {});
  void undoEnd();
  bool undoBack();
  bool redo();
  CString LatestStep() const;  // the command that undoBack takes back; empty: none
  bool InUndoGroup() const;
  uint64_t UndoStep() const;  // grows with each outermost group
  // What the running step has just made stays when the step is taken back: layers and styles that a command
  // makes ready for later use.
  void KeepAtUndo(AcDbObjectId made);

  void AddListener(DatabaseListener* listener);
  void RemoveListener(DatabaseListener* listener);
  // Objects that somebody writes at this moment: they change without notice until they are closed.
  const std::vector<AcDbObjectId>& OpenForWriting() const;
  // Closes whatever is still open, as after an aborted command. Returns how many objects that were.
  int CloseAll();
  // Grows when styles or block definitions changed in any drawing, so that what depends on them must be drawn
  // afresh.
  static uint64_t DefinitionsVersion();
  static void RenewDefinitions();

  // Takes a free object over and gives it an id; it stays open for writing. Tables, dictionaries and blocks
  // call this.
  Acad::ErrorStatus AddObject(AcDbObjectId& id, AcDbObject* object, AcDbObjectId owner);
  uint32_t Number() const { return number_; }  // the first part of its ids

  // For the classes of objects only.
  AcDbObject* FindObject(AcDbObjectId id) const;  // erased ones too; null when there is none
  void EraseOwned(AcDbObjectId part, bool erasing);
  void TellAppended(AcDbObjectId entity);
  // A block with copies of the pieces that shows a dimension; no part of undo or files. It takes the place of
  // old.
  AcDbObjectId ShowAsBlock(const std::vector<std::unique_ptr<AcDbEntity>>& pieces, AcDbObjectId old);
  AcDbObjectId AddLayoutWithBlock(const wchar_t* blockName, const wchar_t* layoutName, int tabOrder);

 private:
  friend class AcDbObject;
  friend Acad::ErrorStatus acdbOpenAcDbObject(AcDbObject*&, AcDbObjectId, AcDb::OpenMode, bool);
  friend class DrawingReader;
  friend class ReferenceLoader;
  friend class DrawingWriter;
  struct State;
  void Register();  // under its number
  Acad::ErrorStatus Open(AcDbObject*& object, AcDbObjectId id, AcDb::OpenMode mode, bool erasedToo);
  uint32_t number_;
  std::unique_ptr<State> state_;
};

// The drawing that commands work on.
class AcDbHostApplicationServices {
 public:
  AcDbDatabase* workingDatabase() const { return working_; }  // may be null
  void setWorkingDatabase(AcDbDatabase* database) {
    working_ = database;
    for (auto* const watcher : watchers_) watcher(database);
  }
  // Told after every switch.
  void WhenSwitched(void (*watcher)(AcDbDatabase*)) { watchers_.push_back(watcher); }

 private:
  AcDbDatabase* working_ = nullptr;
  std::vector<void (*)(AcDbDatabase*)> watchers_;
};
AcDbHostApplicationServices* acdbHostApplicationServices();

// Registers an application name for XData in the working drawing. RTNORM or RTERROR.
int acdbRegApp(const wchar_t* application);
