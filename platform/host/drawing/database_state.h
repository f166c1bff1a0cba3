// The inside of a drawing; for the sources of AcDbDatabase and for drawing files only.
#pragma once

#include <unordered_map>
#include <unordered_set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/dictionary.h"
#include "platform/host/drawing/drawing_header.h"
#include "platform/host/drawing/shown_drawings.h"

// Objects with greater handles in a file get new ones.
inline constexpr uint64_t kLastHandle = uint64_t{1} << 39;

struct AcDbDatabase::State {
  // What an object was before the step; when that is taken back, what it was after it.
  struct UndoRecord {
    AcDbObjectId id;
    bool existed = true, erased = false;         // one that the step made counts as erased before it
    std::unique_ptr<AcDbDeepCloneFiler> fields;  // null: it did not exist
  };
  struct UndoStep : std::vector<UndoRecord> {
    CString command;
    bool keeps = false;  // something that it made stays when it is taken back
    // The plan shows instead of the sheet, or the other way round, and nothing else was written.
    bool onlySwitchesSpace = false;
  };

  AcDbDatabase* drawing = nullptr;
  std::unordered_map<uint64_t, std::unique_ptr<AcDbObject>> objects;  // by handle
  uint64_t nextHandle = 1;
  ShownDrawings shownDrawings;
  CString shownAs;  // of a shown one: stands before the names of its records there
  // Tables and dictionaries, null as long as there is no content.
  AcDbObjectId header, layers, textStyles, linetypes, dimStyles, blocks, applications, names, groups, layouts;
  AcDbObjectId modelSpace;
  // Parts of the file it came from that nothing here uses; they are written back.
  std::vector<FileGroup> classes;
  std::map<std::string, std::vector<FileGroup>> otherTables, otherSections;
  bool floatingModel = false;

  std::vector<AcDbObjectId> writing;
  std::vector<DatabaseListener*> listeners;
  std::vector<UndoStep> steps, undone;  // the latest of each leads on
  int undoDepth = 0;
  uint32_t stepNumber = 0;
  bool inHook = false;
  // Handles of what the running command itself has made or opened for writing; hooks write others, too.
  std::unordered_set<uint64_t> own;
  CString message;
  size_t fileHash = 0;  // of the bytes that were read or saved last
  std::vector<CString> referenceFaults;

  AcDbObject* Find(uint64_t handle) const {
    const auto found = objects.find(handle);
    return found == objects.end() ? nullptr : found->second.get();
  }
  // Closed, unrecorded.
  AcDbObjectId Adopt(std::unique_ptr<AcDbObject> object, uint64_t handle, AcDbObjectId owner);
  void Record(AcDbObject& object, bool existed);
  void NoteOwn(AcDbObjectId id);
  void EndWriting(AcDbObject& object);
  void CallHook(AcDbObject& object, ObjectChange change);
  void Tell(AcDbObject& object, ObjectChange change);  // listeners, and what draws the object
  void Purge(const std::vector<AcDbObject*>& made);    // the entities of these, for good
  void TellStepEnds();
  bool MoveStep(std::vector<UndoStep>& from, std::vector<UndoStep>& to);  // false: there is none
  void ForgetUndone();
  // A text that was changed in this step stands for itself: its field would bring the old one back elsewhere.
  void DropOldFields();
  void CutRings();  // takes away references by which blocks show themselves
  void Complete();  // makes what every drawing has and this one lacks
};
