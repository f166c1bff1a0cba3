// Open drawings, their locks, and the stack of resource folders.
#pragma once

#include <memory>

#include "platform/host/database.h"

class AcApDocument;

namespace AcAp {
enum DocLockMode { kNone = 0, kAutoWrite = 1, kNotLocked = 2, kWrite = 4, kRead = 0x14, kXWrite = 0x20 };
}

// Hears of every pointer move and press of any wait before it is sampled.
class AcEdInputPoint {
 public:
  AcApDocument* document() const { return document_; }
  const AcGePoint3d& rawPoint() const { return rawPoint_; }  // WCS, not snapped
  AcApDocument* document_ = nullptr;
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
  void flushGraphics();  // paints only; takes no input
};

class AcApDocument {
 public:
  explicit AcApDocument(std::unique_ptr<AcDbDatabase> database);
  ~AcApDocument();
  const wchar_t* fileName() const {
    return path_;
  }  // full path with backslashes; a new drawing: its name alone
  const CString& Path() const { return path_; }
  void SetPath(const CString& path) { path_ = path; }
  AcDbDatabase* database() const { return database_.get(); }
  AcEdInputPointManager* inputPointManager() { return &monitors_; }
  AcTransactionManager* transactionManager() { return &transactions_; }
  int Locks() const { return locks_; }
  bool IsChanged() const;  // since it was read or saved
  void MarkSaved();

 private:
  friend class AcApDocManager;
  std::unique_ptr<AcDbDatabase> database_;
  CString path_;
  AcEdInputPointManager monitors_;
  AcTransactionManager transactions_;
  int locks_ = 0;
  struct ChangeCounter;
  std::unique_ptr<ChangeCounter> changes_;
};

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
  AcApDocument* mdiActiveDocument() const { return current_; }
  Acad::ErrorStatus setCurDocument(AcApDocument* document, AcAp::DocLockMode lock = AcAp::kNone,
                                   bool activate = false);
  AcApDocumentIterator* newAcApDocumentIterator() const;  // the caller deletes it
  const std::vector<std::unique_ptr<AcApDocument>>& Documents() const { return documents_; }

  // Locks count and nest and are always granted; writing without one works.
  Acad::ErrorStatus lockDocument(AcApDocument* document, AcAp::DocLockMode mode = AcAp::kWrite,
                                 const wchar_t* globalName = nullptr, const wchar_t* localName = nullptr,
                                 bool prompt = true);
  Acad::ErrorStatus unlockDocument(AcApDocument* document);
  bool isApplicationContext() const;              // no command runs
  Acad::ErrorStatus disableDocumentActivation();  // counted
  Acad::ErrorStatus enableDocumentActivation();
  bool isDocumentActivationEnabled() const { return activationLocks_ == 0; }
  Acad::ErrorStatus sendStringToExecute(AcApDocument* document, const wchar_t* text, bool activate = true,
                                        bool wrapUpInactive = false, bool echo = true);

  // The folder from which dialogs and texts are loaded: the top of a stack.
  void pushResourceHandle(HINSTANCE folder) { resources_.push_back(folder); }
  void popResourceHandle();
  HINSTANCE ResourceHandle() const { return resources_.empty() ? nullptr : resources_.back(); }

  // Opening and closing; an opened drawing becomes the current one. Open returns null and says why in
  // message.
  AcApDocument* New();
  AcApDocument* Open(const CString& path, CString& message);
  void Close(AcApDocument* document);

 private:
  friend class CommandRun;
  std::vector<std::unique_ptr<AcApDocument>> documents_;
  AcApDocument* current_ = nullptr;
  std::vector<HINSTANCE> resources_;
  int activationLocks_ = 0, newDrawings_ = 0;
};
extern AcApDocManager* const acDocManager;

// Locks a drawing for its scope.
class AcAxDocLock {
 public:
  explicit AcAxDocLock(AcDbDatabase* database = nullptr, AcAp::DocLockMode mode = AcAp::kWrite);
  ~AcAxDocLock();
  AcAxDocLock(const AcAxDocLock&) = delete;
  Acad::ErrorStatus lockStatus() const { return Acad::eOk; }

 private:
  AcApDocument* document_;
};

HINSTANCE acedGetAcadResourceInstance();
