// Compares and puts back what commands take and must return.
#include "platform/host/editor/command_balance.h"

#include <algorithm>

#include "platform/windows/dialogs/dialog_driver.h"

// Takes down the state that a command may change in the editor, tells what differs later and puts
// it back. The constructor and the member initialisers read everything at once, so the object must
// be made before the command starts. Differences only reports, while Restore undoes what was added
// since: handles, filters, locks, monitors and dialogs. Drawings opened or closed in between are
// left out of both.
CommandBalance::CommandBalance() {
  for (const auto& document : acDocManager->Documents())
    drawings_.push_back({document.get(), document->Locks(), document->inputPointManager()->Monitors()});
  acedSSGetKwordCallbackPtr(&callback_);
  for (const auto& dialog : OpenDialogs()) dialogs_.push_back(dialog.window);
}

CString CommandBalance::Differences() const {
  // A second balance reads the present state in the same way, so a new member needs only one more
  // comparison here.
  const CommandBalance now;
  CString names;
  const auto add = [&](bool differs, const wchar_t* name) {
    if (differs) names += (names.IsEmpty() ? L"" : L", ") + CString(name);
  };
  add(now.resourceDepth_ != resourceDepth_, L"resource handles");
  add(now.filters_ != filters_, L"message filters");
  add(now.callback_ != callback_, L"the keyword callback");
  bool locks = false, monitors = false;
  for (const auto& before : drawings_)
    for (const auto& after : now.drawings_)
      if (before.document == after.document) {
        locks |= before.locks != after.locks;
        monitors |= before.monitors != after.monitors;
      }
  add(locks, L"drawing locks");
  add(monitors, L"point monitors");
  return names;
}

void CommandBalance::Restore() const {
  while (acDocManager->ResourceDepth() > resourceDepth_) acDocManager->popResourceHandle();
  const auto added = MessageFilters();
  for (const auto filter : added)
    if (std::find(filters_.begin(), filters_.end(), filter) == filters_.end()) acedRemoveFilterWinMsg(filter);
  acedSSSetKwordCallbackPtr(callback_);
  for (const auto& before : drawings_) {
    // The command may have closed the drawing, so its pointer is not followed before this check.
    if (!acDocManager->Has(before.document)) continue;
    while (before.document->Locks() > before.locks) acDocManager->unlockDocument(before.document);
    // A copy, since removing monitors changes the list that is walked.
    const auto monitors = before.document->inputPointManager()->Monitors();
    for (auto* monitor : monitors)
      if (std::find(before.monitors.begin(), before.monitors.end(), monitor) == before.monitors.end())
        before.document->inputPointManager()->removePointMonitor(monitor);
  }
  // One dialog may take others along, so each look is a new one.
  const auto isNew = [&](const OpenDialog& dialog) {
    return std::find(dialogs_.begin(), dialogs_.end(), dialog.window) == dialogs_.end();
  };
  // Goes on only while the number of new dialogs falls, so a dialog that refuses to close can't
  // keep it running.
  for (size_t before = SIZE_MAX;;) {
    auto open = OpenDialogs();
    std::erase_if(open, [&](const OpenDialog& dialog) { return !isNew(dialog); });
    if (open.empty() || open.size() >= before) break;
    before = open.size();
    open.front().window->DestroyWindow();
  }
}
