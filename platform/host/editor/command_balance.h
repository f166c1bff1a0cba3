// What a command must leave as it found it: locks, monitors, message filters, dialogs and the like.
#pragma once

#include "platform/host/editor/documents.h"
#include "platform/host/editor/editor.h"
#include "platform/host/editor/input.h"

// Holds how things stood when it was made.
class CommandBalance {
 public:
  CommandBalance();
  CString Differences() const;  // names of what is otherwise now; empty: nothing
  void Restore() const;         // after a command that was aborted

 private:
  struct Drawing {
    AcApDocument* document;
    int locks;
    std::vector<AcEdInputPointMonitor*> monitors;
  };
  std::vector<Drawing> drawings_;
  int resourceDepth_ = acDocManager->ResourceDepth();
  std::vector<MessageFilter> filters_ = MessageFilters();
  KeywordCallback callback_ = nullptr;
  std::vector<CWnd*> dialogs_;
};
