// Dialogs driven and read by a script or a test, through the same input path as by hand.
#pragma once

#include <vector>

#include "platform/windows/window/drawing_link.h"
#include "platform/windows/window/window.h"

// Open dialogs and boxes, the active one first.
struct OpenDialog {
  CWnd* window = nullptr;
  int id = 0;  // template; 0: a message box or a file dialog
  CString caption;
  bool modal = false, visible = false;
};
std::vector<OpenDialog> OpenDialogs();
CWnd* FindDialog(int id);  // the newest open one of that template; null when there is none

// What a user sees of a control.
struct ControlState {
  bool exists = false, visible = false, enabled = false;
  CString text;                    // of a check or radio without a caption too
  int checked = 0, selected = -1;  // check state; selected item
  std::vector<CString> items;      // items of combos and lists, rows of trees; columns divided by tabs
  CString tip;
};
ControlState ReadControl(CWnd* dialog, int id);
std::vector<int> UsableControls(CWnd* dialog);  // and buttons of its tool bars
// Text colour and ground, of a list's cell or of the control itself.
std::pair<COLORREF, COLORREF> ReadColours(CWnd* dialog, int id, int row = 0, int column = 0);

// How a window looks now, as a PNG file. Empty, or what went wrong.
CString SavePicture(CWnd* window, const CString& path);

// Boxes that were shown, oldest first: for tests and reports of a run without a user.
struct ShownBox {
  CString caption, text;
  UINT type = 0;
  int answer = 0;
};
const std::vector<ShownBox>& ShownBoxes();
void ForgetShownBoxes();

// Actions of WorkDialog(id, action), one a call. id: template id of the dialog or of its page in front, "box"
// for a message box, "menu" for a popup menu. ID is a control or a tool bar command, in the dialog or on its
// page in front; texts stand in quotes.
//   click ID [x,y]     also double, right, hover, and press: held until the next action
//   drag ID x,y x,y
//   type ID "text"     in place of what is there
//   keys "text"        to what has the focus
//   key VK [ctrl] [shift]
//   choose ID "item"   or #index: combos, lists, trees, tabs, menus; check boxes: on or off, and the
//                      box of a tree's item with on or off behind it
//   expect ID "text"   or checked, unchecked, enabled, disabled, visible, hidden
//   picture FILE       how it looks now
//   list               what can be seen
//   close
