// Holds the one link between dialogs and the drawing editor, and what a closing dialog posts to it.
#include "platform/windows/window/drawing_link.h"

#include "platform/windows/toolkit/dialog_window.h"

static DrawingLink* theLink = nullptr;
static CString* thePosted = nullptr;  // while a dialog closes

void SetDrawingLink(DrawingLink* link) {
  theLink = link;
}
DrawingLink* GetDrawingLink() {
  return theLink;
}

void NotePosted(const wchar_t* text) {
  if (thePosted) *thePosted += text;
}

void CloseByBox(NativeWindow* dialog) {
  CString posted;
  const bool waited = theLink && !dialog->modal && theLink->IsWaiting();
  struct Scope {
    explicit Scope(CString* posted) : outer(thePosted) { thePosted = posted; }
    ~Scope() { thePosted = outer; }
    CString* outer;
  };
  {
    Scope scope(&posted);
    dialog->Send(WM_CLOSE);  // may delete the dialog
  }
  if (waited && !posted.IsEmpty()) theLink->DialogClosed(posted);
}
