// Marks the entity under the pointer while a prompt waits.
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/services/picks.h"

// Moves a highlight along with the pointer while switched on. The setters store the caller's
// entity and the type filter in the shared state, and each mouse move then picks under the pointer
// and updates that entity through Mark. Only the address is kept, so the entity must outlive the
// tracking.
static struct {
  TEntitySet* entity = nullptr;
  CString types;
  bool isOn = false;
} hand;

static void Mark(AcDbObjectId under) {
  // Nothing is redrawn while the pointer stays on the same entity.
  if (!hand.entity || *hand.entity == under) return;
  hand.entity->Unhighlight();
  *hand.entity = TEntitySet(under);
  hand.entity->Highlight();
}

void SetHandCursorSelectEntity(TEntitySet& entity) {
  hand.entity = &entity;
}
void SetHandCursorSelectType(const wchar_t* dxfNames) {
  hand.types = dxfNames;
}
void StartChangeCursor() {
  hand.isOn = true;
}

void EndChangeCursor() {
  // Only the highlight goes; the caller's entity keeps the last one marked.
  if (hand.isOn && hand.entity) hand.entity->Unhighlight();
  hand.isOn = false;
}

BOOL MouseMoveMonitorByHandCursor(MSG* message) {
  constexpr UINT mouseMove = 0x0200;
  if (hand.isOn && message->message == mouseMove) {
    // The casts to short keep the sign: 0xFFFF is -1, not 65535.
    const auto x = static_cast<short>(message->lParam & 0xFFFF),
               y = static_cast<short>(message->lParam >> 16 & 0xFFFF);
    Mark(PickAt(ToUcs(CurrentView().ToWorld(x, y)), TRBList(RTDXF0, hand.types)).entity);
  }
  // FALSE leaves the message to be handled further.
  return FALSE;
}
