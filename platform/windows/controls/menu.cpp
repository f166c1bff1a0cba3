// Popup menus.
#include <QApplication>
#include <QMenu>

#include "platform/windows/controls/toolbars.h"
#include "platform/windows/toolkit/input.h"
#include "platform/windows/toolkit/menus.h"
#include "platform/windows/toolkit/native_window.h"

// Builds a popup menu as a plain list of items and shows it through QMenu while a modal loop
// waits. During that time theMenu points to the open menu's state, which CurrentMenu hands to
// other code. The loop ends once an item is chosen or the menu is closed.
IMPLEMENT_DYNAMIC(CMenu, CObject)

struct CMenu::Items {
  std::vector<MenuItem> all;
};

static OpenMenu* theMenu = nullptr;
OpenMenu* CurrentMenu() {
  return theMenu;
}

CMenu::CMenu() = default;
CMenu::~CMenu() = default;
BOOL CMenu::CreatePopupMenu() {
  items_ = std::make_unique<Items>();
  return TRUE;
}
BOOL CMenu::AppendMenu(UINT flags, uintptr_t id, const wchar_t* text) {
  if (!items_) return FALSE;
  items_->all.push_back({flags, static_cast<int>(id), CString(text)});
  return TRUE;
}

BOOL CMenu::TrackPopupMenu(UINT flags, int x, int y, CWnd* owner, const RECT*) {
  // Only one menu can be open at a time; a second call while one is tracked fails.
  if (!items_ || theMenu) return FALSE;
  // The items are copied, so changes to the CMenu during the loop do not reach the open menu.
  OpenMenu menu{items_->all, 0, false};
  struct Scope {
    // Clears the pointer to this local state even if an exception leaves the function.
    ~Scope() { theMenu = nullptr; }
  } scope;
  theMenu = &menu;
  QMenu shown;
  shown.setFont(DefaultFont());
  for (const MenuItem& item : menu.items) {
    if (item.flags & MF_SEPARATOR) {
      shown.addSeparator();
      continue;
    }
    QAction* action = shown.addAction(ToQt(item.text));
    action->setEnabled(!(item.flags & (MF_GRAYED | MF_DISABLED)));
    action->setCheckable(item.flags & MF_CHECKED);
    action->setChecked(item.flags & MF_CHECKED);
    QObject::connect(action, &QAction::triggered, [&menu, id = item.id] { menu.chosen = id; });
  }
  // A chosen item is told just after the menu closed.
  QObject::connect(
      &shown, &QMenu::aboutToHide, &shown, [&menu] { menu.closed = true; }, Qt::QueuedConnection);
  if (HasScreen()) shown.popup(QPoint(x, y));
  RunModal([&menu] { return menu.closed || menu.chosen; }, [&menu] { menu.closed = true; });
  shown.hide();
  theMenu = nullptr;
  // The id goes straight to the caller, with 0 for no choice, and no WM_COMMAND is posted.
  if (flags & TPM_RETURNCMD) return menu.chosen;
  if (menu.chosen && IsAlive(owner)) owner->PostMessage(WM_COMMAND, static_cast<WPARAM>(menu.chosen));
  return TRUE;
}
