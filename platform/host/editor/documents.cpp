// The document manager.
#include "platform/host/editor/documents.h"

#include <algorithm>
#include <filesystem>
#include <utility>

#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/dxf/drawing_unit.h"
#include "platform/host/dxf/foreign_objects.h"
#include "platform/host/dxf/references.h"
#include "platform/host/editor/commands.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"
#include "platform/host/editor/modules.h"
#include "platform/host/finding/selection.h"
#include "platform/windows/dialogs/file_dialog.h"
#include "platform/windows/files/file_calls.h"
#include "platform/windows/files/paths.h"
#include "platform/windows/files/replace_file.h"
#include "platform/windows/window/resources.h"

// Opens, saves, switches and closes drawings, and keeps the window's view in step with the current
// one. The manager owns the documents; a document holds its database, one view for each layout
// shown so far, and a watcher that counts changes and asks for repaints. New and Open both end in
// Add, which makes the drawing current and then tells the modules. A lock gathers changes into one
// undo step, and a stamp of the file lets a save notice that somebody else has written it.
static AcApDocManager theManager;
AcApDocManager* const acDocManager = &theManager;

// Counts changes, repaints, and follows the layout.
struct AcApDocument::Watcher : DatabaseListener {
  explicit Watcher(AcApDocument& document) : document(document) { document.database()->AddListener(this); }
  ~Watcher() override { document.database()->RemoveListener(this); }
  void ObjectChanged(AcDbObjectId object, ObjectChange) override {
    changes++;
    // Changes count for every drawing, but only the current one may repaint the window.
    if (acDocManager->curDocument() != &document) return;
    // A change of the header may be a change of layout, so the window has to move on to that
    // layout's view.
    if (object == document.database()->HeaderId()) document.View();
    CurrentView().Changed(true);
  }
  AcApDocument& document;
  long changes = 0;
};

AcApDocument::AcApDocument(std::unique_ptr<AcDbDatabase> database, const CString& path)
    : database_(std::move(database)), path_(path), watcher_(std::make_unique<Watcher>(*this)) {}

AcApDocument::~AcApDocument() {
  // The watcher takes itself off the database's list as it goes, so it must go while the database
  // still lives.
  watcher_.reset();
}

bool AcApDocument::IsChanged() const {
  return watcher_->changes > 0;
}

// Gives the view of the current layout and makes it on first use. If this drawing is the current
// one, the window is moved over to that view as well, so a call may change what is shown.
PlanView& AcApDocument::View() {
  const AcDbObjectId layout = CurrentLayout(*database_);
  const auto [known, isNew] = views_.try_emplace(layout);
  PlanView& view = known->second;
  PlanView& shown = CurrentView();
  if (acDocManager->curDocument() == this && &shown != &view) {
    // The window goes on with this view.
    view.onChange = std::exchange(shown.onChange, {});
    // Moving the callbacks rather than copying them leaves the old view with none, so it can no
    // longer reach the window.
    view.onFlush = std::exchange(shown.onFlush, {});
    SetCurrentView(&view);
    view.SetSize(shown.Size().x, shown.Size().y, shown.DotsPerPixel());
  }
  // Only a view seen for the first time is fitted to the contents; a known one keeps the place
  // where the user left it.
  if (isNew) view.LookAt(ShownExtents(database_->CurrentSpaceId()));
  return view;
}

// A drawing without a folder has no file to compare. The stamp comes first because it is cheap;
// only when it differs are the contents looked at, so a file that was merely touched does not
// count.
bool AcApDocument::IsFileNewer() const {
  const std::string now = Folder().IsEmpty() ? std::string() : FileStamp(HostPath(path_));
  return !now.empty() && now != stamp_ && !database_->IsUnchanged(path_);
}

// Points stand in names, too: "1.总平面图", "A-01 v1.2".
bool CompleteDrawingName(CString& name) {
  static constexpr const wchar_t* kOthers[] = {L".dwg", L".dwt", L".dws", L".dwf", L".dgn", L".pdf",
                                               L".png", L".jpg", L".svg", L".bak", L".zip", L".txt"};
  // ReverseFind gives -1 when nothing is found, so a plain name starts at 0.
  const CString file = name.Mid(std::max(name.ReverseFind(L'\\'), name.ReverseFind(L'/')) + 1);
  // Without a point the whole name is taken as the ending. It matches nothing in the list, so plan
  // becomes plan.dxf, and so does any name whose ending is unknown.
  const CString ending = file.Mid(std::max(file.ReverseFind(L'.'), 0));
  const auto is = [&](const wchar_t* other) { return ending.CompareNoCase(other) == 0; };
  if (is(L".dxf")) return true;
  if (std::any_of(std::begin(kOthers), std::end(kOthers), is)) return false;
  name += L".dxf";
  return true;
}

static CString AskForDrawing(BOOL open, const CString& name, DWORD flags) {
  CFileDialog dialog(open, L"dxf", acDocManager->WholePath(name), flags, L"DXF (*.dxf)|*.dxf||", MainFrame());
  return dialog.DoModal() == IDOK ? dialog.GetPathName() : CString();
}

CString AcApDocument::AskForFile() const {
  return AskForDrawing(FALSE, path_, OFN_OVERWRITEPROMPT);
}

CString AcApDocManager::AskForFile() const {
  return AskForDrawing(TRUE, L"", OFN_FILEMUSTEXIST);
}

// Gives an empty string when the file is written, otherwise the message for the user. Path, stamp
// and count of changes are set only after success, so after a failure the drawing still belongs to
// its old file.
CString AcApDocument::Save(const CString& path, bool overNewer) {
  CString whole = FullPath(path);
  if (!CompleteDrawingName(whole)) return ShownPath(whole) + L": 只支持DXF";
  if (const auto* const open = acDocManager->Find(whole); open && open != this)
    return ShownPath(whole) + L": 该图形已打开，不能覆盖";
  const FileLock lock(HostPath(whole));  // nobody else saves it before its new stamp is known
  // errno has to be read before another call changes it. Only a lock held by somebody else stops
  // the save; where locking fails for another reason it goes on.
  if (!lock && errno == EWOULDBLOCK) return ShownPath(whole) + L": 文件夹被其他程序锁定，未保存，请稍后再试";
  // What others saved matters only when writing over the drawing's own file.
  if (!overNewer && IsFileNewer() && IsSameFile(path_, whole))
    return ShownPath(whole) + L": 打开后已被他人保存，未覆盖";
  ReferencePaths paths;
  if (!IsSameFile(path_, whole)) paths = KeepReferences(*database_, whole);
  KeepUnit(*database_);
  if (database_->saveAs(whole) != Acad::eOk) {
    // Puts back the paths that were changed for the new place, since the drawing stays where it
    // was.
    ExchangePaths(paths);
    return database_->LastMessage();
  }
  path_ = whole;
  stamp_ = FileStamp(HostPath(whole));
  watcher_->changes = 0;
  return {};
}

void AcApDocument::RenewReferences() {
  for (const auto& message : ::RenewReferences(*database_, path_)) acutPrintf(L"\n%s", message.GetString());
}

Acad::ErrorStatus AcEdInputPointManager::addPointMonitor(AcEdInputPointMonitor* monitor) {
  if (!monitor || std::find(monitors_.begin(), monitors_.end(), monitor) != monitors_.end())
    return Acad::eInvalidInput;
  monitors_.push_back(monitor);
  return Acad::eOk;
}

Acad::ErrorStatus AcEdInputPointManager::removePointMonitor(AcEdInputPointMonitor* monitor) {
  return std::erase(monitors_, monitor) > 0 ? Acad::eOk : Acad::eInvalidInput;
}

// Compares pointers and never looks inside, so it may be asked about a document that is already
// closed.
bool AcApDocManager::Has(const AcApDocument* document) const {
  return std::any_of(documents_.begin(), documents_.end(),
                     [&](const auto& open) { return open.get() == document; });
}

// Null is allowed and leaves no drawing current. The choice of objects is cleared first, while the
// drawing it belongs to is still current.
Acad::ErrorStatus AcApDocManager::setCurDocument(AcApDocument* document, AcAp::DocLockMode, bool) {
  if (document && !Has(document)) return Acad::eNoDocument;
  if (document == current_) return Acad::eOk;
  ClearFirstSelection();
  current_ = document;
  acdbHostApplicationServices()->setWorkingDatabase(document ? document->database() : nullptr);
  if (document) {
    document->RenewReferences();
    document->View();
  }
  CurrentView().Changed(true);
  return Acad::eOk;
}

// The iterator gets its own list, so drawings opened later do not appear in it. The caller owns
// it.
AcApDocumentIterator* AcApDocManager::newAcApDocumentIterator() const {
  std::vector<AcApDocument*> open;
  for (const auto& document : documents_) open.push_back(document.get());
  return new AcApDocumentIterator(std::move(open));
}

Acad::ErrorStatus AcApDocManager::lockDocument(AcApDocument* document, AcAp::DocLockMode, const wchar_t*,
                                               const wchar_t*, bool) {
  if (!Has(document)) return Acad::eNoDocument;
  // Only the first lock opens an undo group, and only if none is open: inside a command the
  // changes belong to the command's step. lockIsStep_ remembers this, so that the last unlock ends
  // just the group that a lock began.
  if (document->locks_++ == 0 && !document->database()->InUndoGroup()) {
    document->lockIsStep_ = true;
    document->database()->undoBegin();
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcApDocManager::unlockDocument(AcApDocument* document) {
  if (!Has(document) || document->locks_ == 0) return Acad::eNoDocument;
  if (--document->locks_ == 0 && std::exchange(document->lockIsStep_, false)) document->database()->undoEnd();
  return Acad::eOk;
}

bool AcApDocManager::isApplicationContext() const {
  return !IsCommandActive();
}

Acad::ErrorStatus AcApDocManager::disableDocumentActivation() {
  activationLocks_++;
  return Acad::eOk;
}

Acad::ErrorStatus AcApDocManager::enableDocumentActivation() {
  if (activationLocks_ == 0) return Acad::eInvalidInput;
  activationLocks_--;
  return Acad::eOk;
}

Acad::ErrorStatus AcApDocManager::sendStringToExecute(AcApDocument* document, const wchar_t* text, bool, bool,
                                                      bool) {
  if (!Has(document)) return Acad::eNoDocument;
  TheEditor().Post(text);
  return Acad::eOk;
}

void AcApDocManager::pushResourceHandle(HINSTANCE folder) {
  PushResources(folder);
  resourceDepth_++;
}

void AcApDocManager::popResourceHandle() {
  // Takes away no more than was pushed here.
  if (resourceDepth_ == 0) return;
  PopResources();
  resourceDepth_--;
}

AcApDocument* AcApDocManager::Add(std::unique_ptr<AcApDocument> document) {
  // The pointer is taken before the move, which leaves document empty.
  auto* added = document.get();
  documents_.push_back(std::move(document));
  setCurDocument(added);
  // Told last, so that modules find the new drawing current.
  TellModules(ModuleMessage::DrawingOpened);
  return added;
}

AcApDocument* AcApDocManager::New() {
  // The name has no folder, which marks a drawing that was never saved.
  const CString name = Formatted(L"Drawing%d.dxf", ++newDrawings_);
  return Add(std::make_unique<AcApDocument>(std::make_unique<AcDbDatabase>(), name));
}

AcApDocument* AcApDocManager::Find(const CString& path) const {
  for (const auto& open : documents_)
    if (!open->Folder().IsEmpty() && IsSameFile(open->Path(), path)) return open.get();
  return nullptr;
}

// The file that is meant: the ending may be left out, and the name be written in another case.
static CString DrawingToRead(const CString& path) {
  // The name is tried as given first, then with the ending. If neither is found, the completed
  // name goes back, so that the message of the failed reading can show it.
  CString whole = FullPath(path);
  if (const CString found = FindPath(whole); !found.IsEmpty()) return found;
  CompleteDrawingName(whole);
  const CString found = FindPath(whole);
  return found.IsEmpty() ? whole : found;
}

AcApDocument* AcApDocManager::Open(const CString& path, CString& message) {
  const CString whole = DrawingToRead(path);
  if (AcApDocument* const open = Find(whole)) {
    setCurDocument(open);
    return open;
  }
  // Taken before reading: if somebody saves during the reading, the file then counts as newer
  // instead of going unnoticed.
  const std::string stamp = FileStamp(HostPath(whole));
  auto database = std::make_unique<AcDbDatabase>(false);
  if (database->readDwgFile(whole) != Acad::eOk) {
    message = database->LastMessage();
    return nullptr;
  }
  auto document = std::make_unique<AcApDocument>(std::move(database), whole);
  document->stamp_ = stamp;
  // Both need the database before Add, which takes the document away; their messages wait until
  // the drawing is current.
  const CString undrawn = UndrawnKinds(*document->database()), unit = SettleUnit(*document->database());
  AcApDocument* const added = Add(std::move(document));
  for (const auto& fault : added->database()->ReferenceFaults()) acutPrintf(L"\n%s", fault.GetString());
  if (!unit.IsEmpty()) acutPrintf(L"\n%s", unit.GetString());
  if (!undrawn.IsEmpty()) acutPrintf(L"\n图中有不显示的对象: %s", undrawn.GetString());
  return added;
}

static bool IsWholePath(const CString& name) {
  // A drive such as C: has its colon at 1; otherwise a leading slash of either kind makes the path
  // whole.
  return name.Find(L':') == 1 || name.FindOneOf(L"\\/") == 0;
}

CString PathFromStart(const CString& name) {
  return IsWholePath(name) ? name : SystemPath(std::filesystem::current_path().string()) + L"\\" + name;
}

CString AcApDocManager::WholePath(const CString& name) const {
  const CString folder = current_ ? current_->Folder() : CString();
  // Plain names are taken beside the current drawing, or from the working folder while that
  // drawing has none.
  return folder.IsEmpty() || IsWholePath(name) ? PathFromStart(name) : folder + name;
}

void AcApDocManager::Close(AcApDocument* document) {
  if (!Has(document)) return;
  // Modules hear of it while the document is still there and current state is unchanged.
  TellModules(ModuleMessage::DrawingCloses);
  if (document == current_) {
    // Searched from the end, so the drawing opened last among the others becomes current.
    const auto other = std::find_if(documents_.rbegin(), documents_.rend(),
                                    [&](const auto& open) { return open.get() != document; });
    if (other != documents_.rend()) {
      setCurDocument(other->get());
    } else {
      // The window keeps a view although there is no drawing.
      PlanView& last = CurrentView();
      setCurDocument(nullptr);
      SetCurrentView(nullptr);
      // last belongs to the closing document, so its callbacks have to move to the empty view
      // before the document goes.
      CurrentView().onChange = std::exchange(last.onChange, {});
      CurrentView().onFlush = std::exchange(last.onFlush, {});
      CurrentView().Changed(true);
    }
  }
  // Destroyed only now, after the window has left its view.
  std::erase_if(documents_, [&](const auto& open) { return open.get() == document; });
}

// Without a database the current drawing is meant. If none fits, nothing is locked, and the
// destructor does nothing either.
AcAxDocLock::AcAxDocLock(AcDbDatabase* database, AcAp::DocLockMode mode) {
  for (const auto& open : acDocManager->Documents())
    if (database ? open->database() == database : open.get() == acDocManager->curDocument())
      document_ = open.get();
  if (document_) acDocManager->lockDocument(document_, mode);
}

AcAxDocLock::~AcAxDocLock() {
  // If the drawing was closed meanwhile, unlockDocument no longer finds it and leaves the pointer
  // alone.
  if (document_) acDocManager->unlockDocument(document_);
}

HINSTANCE acedGetAcadResourceInstance() {
  return nullptr;
}
