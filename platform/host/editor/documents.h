// Open drawings, their locks and views, and who watches the pointer in them.
#pragma once

#include <map>
#include <memory>

#include "platform/host/drawing/database.h"
#include "platform/host/view/drawing_view.h"

class AcApDocument;

namespace AcAp {
enum DocLockMode { kNone = 0, kAutoWrite = 1, kNotLocked = 2, kWrite = 4, kRead = 0x14, kXWrite = 0x20 };
}

// Point monitors hear of every pointer move and press that a prompt, selection or drag gets, before it is
// sampled.
class AcEdInputPoint {
 public:
  AcEdInputPoint(AcApDocument* document, const AcGePoint3d& rawPoint)
      : document_(document), rawPoint_(rawPoint) {}
  AcApDocument* document() const { return document_; }
  const AcGePoint3d& rawPoint() const { return rawPoint_; }  // WCS, not snapped

 private:
  AcApDocument* document_;
  AcGePoint3d rawPoint_;
};
class AcEdInputPointMonitorResult {
 public:
  void setAppendToTooltipStr(const wchar_t* text) { tooltip_ = text; }
  const CString& additionalTooltipString() const { return tooltip_; }

 private:
  CString tooltip_;
};
class AcEdInputPointMonitor {
 public:
  virtual ~AcEdInputPointMonitor() = default;
  virtual Acad::ErrorStatus monitorInputPoint(const AcEdInputPoint& input,
                                              AcEdInputPointMonitorResult& output) = 0;
};
class AcEdInputPointManager {
 public:
  Acad::ErrorStatus addPointMonitor(AcEdInputPointMonitor* monitor);
  Acad::ErrorStatus removePointMonitor(AcEdInputPointMonitor* monitor);
  const std::vector<AcEdInputPointMonitor*>& Monitors() const { return monitors_; }

 private:
  std::vector<AcEdInputPointMonitor*> monitors_;
};

class AcTransactionManager {
 public:
  void flushGraphics() { CurrentView().Flush(); }  // paints only; takes no input
};

class AcApDocument {
 public:
  AcApDocument(std::unique_ptr<AcDbDatabase> database, const CString& path);
  ~AcApDocument();
  // Whole path with backslashes; a new drawing: its name alone.
  const wchar_t* fileName() const { return path_; }
  const CString& Path() const { return path_; }
  CString Folder() const { return path_.Left(path_.ReverseFind(L'\\') + 1); }  // "" while it has no file
  AcDbDatabase* database() const { return database_.get(); }
  AcEdInputPointManager* inputPointManager() { return &monitors_; }
  AcTransactionManager* transactionManager() { return &transactions_; }
  PlanView& View();  // of its current layout
  int Locks() const { return locks_; }
  bool IsChanged() const;  // since it was read or saved

  // Somebody else has saved its file since it was read or saved here: it has other bytes. Programs that
  // synchronise files, and some shares and sticks, change its stamp alone.
  bool IsFileNewer() const;
  // Empty, or what went wrong; the file that was there then stays. So does a file that is open as another
  // drawing, and unless overNewer one that is newer.
  CString Save(const CString& path, bool overNewer = false);
  // A new drawing has only a name: the user says by a dialog where it goes; empty: nowhere.
  CString AskForFile() const;

  // Shows the drawings that it refers to as they were saved last.
  void RenewReferences();

 private:
  friend class AcApDocManager;
  std::unique_ptr<AcDbDatabase> database_;
  CString path_;
  AcEdInputPointManager monitors_;
  AcTransactionManager transactions_;
  std::string stamp_;  // of the file as it was read or saved
  std::map<AcDbObjectId, PlanView> views_;
  int locks_ = 0;
  bool lockIsStep_ = false;  // the locks that are held make one undo step
  struct Watcher;
  std::unique_ptr<Watcher> watcher_;
};

// A name without a folder as a path from where the program was started.
CString PathFromStart(const CString& name);
// Drawings are DXF files: a name without an ending gets theirs. False: it has another one.
bool CompleteDrawingName(CString& name);

class AcApDocumentIterator {
 public:
  explicit AcApDocumentIterator(std::vector<AcApDocument*> documents) : documents_(std::move(documents)) {}
  bool done() const { return index_ >= documents_.size(); }
  void step() { index_++; }
  AcApDocument* document() const { return done() ? nullptr : documents_[index_]; }

 private:
  std::vector<AcApDocument*> documents_;
  size_t index_ = 0;
};

class AcApDocManager {
 public:
  AcApDocument* curDocument() const { return current_; }  // null without a drawing
  Acad::ErrorStatus setCurDocument(AcApDocument* document, AcAp::DocLockMode lock = AcAp::kNone,
                                   bool activate = false);
  AcApDocumentIterator* newAcApDocumentIterator() const;  // the caller deletes it
  const std::vector<std::unique_ptr<AcApDocument>>& Documents() const { return documents_; }
  bool Has(const AcApDocument* document) const;

  // Locks count and nest and are always granted; writing without one works. What a dialog changes from its
  // first lock to its last unlock is one undo step, unless it belongs to that of a command.
  Acad::ErrorStatus lockDocument(AcApDocument* document, AcAp::DocLockMode mode = AcAp::kWrite,
                                 const wchar_t* globalName = nullptr, const wchar_t* localName = nullptr,
                                 bool prompt = true);
  Acad::ErrorStatus unlockDocument(AcApDocument* document);
  bool isApplicationContext() const;              // no command runs
  Acad::ErrorStatus disableDocumentActivation();  // counted
  Acad::ErrorStatus enableDocumentActivation();
  // Posted text, as acedPostCommand takes it.
  Acad::ErrorStatus sendStringToExecute(AcApDocument* document, const wchar_t* text, bool activate = true,
                                        bool wrapUpInactive = false, bool echo = true);

  // The folder from which dialogs and texts are loaded is the top of a stack.
  void pushResourceHandle(HINSTANCE folder);
  void popResourceHandle();
  int ResourceDepth() const { return resourceDepth_; }

  // Opening and closing. A drawing that was opened is the current one. Open returns null and says why in
  // message; a drawing that is open already becomes current.
  AcApDocument* New();
  AcApDocument* Open(const CString& path, CString& message);
  CString AskForFile() const;                     // the user says by a dialog which one to open; empty: none
  AcApDocument* Find(const CString& path) const;  // the open drawing of that file; null: there is none
  // Of a file as the user names it: without a folder it lies beside the current drawing; while that is new,
  // where the program was started.
  CString WholePath(const CString& name) const;
  void Close(AcApDocument* document);

 private:
  AcApDocument* Add(std::unique_ptr<AcApDocument> document);
  std::vector<std::unique_ptr<AcApDocument>> documents_;
  AcApDocument* current_ = nullptr;
  int resourceDepth_ = 0, activationLocks_ = 0, newDrawings_ = 0;
};
extern AcApDocManager* const acDocManager;

// Locks a drawing for its scope; null: the current one.
class AcAxDocLock {
 public:
  explicit AcAxDocLock(AcDbDatabase* database = nullptr, AcAp::DocLockMode mode = AcAp::kWrite);
  ~AcAxDocLock();
  AcAxDocLock(const AcAxDocLock&) = delete;

 private:
  AcApDocument* document_ = nullptr;
};

HINSTANCE acedGetAcadResourceInstance();  // null: the host's own dialogs come from no folder
