// Resources of modules: dialog templates, tool bars, texts and pictures, read from resource scripts (*.rc,
// UTF-8) in a folder and found by kind and id. Which folder counts is a stack: dialogs are made from the one
// on top.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "platform/windows/base/text.h"
#include "platform/windows/window/messages.h"

// One control as the script gives it, in dialog units.
struct ControlTemplate {
  std::string
      kind;  // Static, Button, Edit, ComboBox, ListBox, SysListView32, SysTreeView32, SysTabControl32 ...
  CString text;
  int id = -1;
  int imageId = 0;  // a text given as a number: the id of its picture
  DWORD style = 0;
  RECT place;  // x, y, width, height in left, top, right, bottom
};
struct DialogTemplate {
  int id = 0;
  CString caption, font = L"宋体";
  int fontSize = 9;
  DWORD style = 0;
  RECT size;  // x, y, width, height of the client area in dialog units
  std::vector<ControlTemplate> controls;
};
struct ToolBarTemplate {
  SIZE image;                // pixels
  std::vector<int> buttons;  // command ids; 0: separator
};

// What the scripts of one folder and the folders below it hold. Read once, at the first question; a line that
// cannot be read is reported on the command line and skipped, the rest stays usable.
struct ResourceFolder {
  explicit ResourceFolder(std::string path) : path(std::move(path)) {}

  const DialogTemplate* Dialog(int id) const;
  const ToolBarTemplate* ToolBar(int id) const;
  const CString* Text(int id) const;
  // File of a picture: kind is BITMAP, ICON, PNG or CURSOR. Empty when there is none.
  std::string Picture(const std::string& kind, int id) const;
  const std::vector<std::string>& Errors() const;  // "file:line: what is wrong"

  const std::string path;

  struct Content;

 private:
  const Content& Read() const;
  mutable std::shared_ptr<Content> content_;
};

// The folder's resources, the same object for the same folder; they live as long as the program.
HINSTANCE OpenResourceFolder(const std::string& path);

// The stack of current resources. With nothing pushed the default counts: the one set last, else the first
// opened.
void PushResources(HINSTANCE resources);
void PopResources();
HINSTANCE AfxGetResourceHandle();
// The current resources when they hold the id, else the first folder that does; kind: RT_BITMAP ... or
// L"PNG".
HINSTANCE AfxFindResourceHandle(UINT id, const wchar_t* kind);
const DialogTemplate* FindDialogTemplate(UINT id);  // by the same search; null when there is none
const DialogTemplate* NeedDialogTemplate(UINT id);  // also tells the user when there is none
inline constexpr const wchar_t *RT_BITMAP = L"BITMAP", *RT_ICON = L"ICON", *RT_CURSOR = L"CURSOR",
                               *RT_DIALOG = L"DIALOG", *RT_STRING = L"STRING", *RT_TOOLBAR = L"TOOLBAR";

// Tells the user about a resource that is missing or damaged: on the command line.
void ReportResource(const std::wstring& text);

// Text of the string table, from the resources given or the current ones; empty when there is none.
CString LoadResourceText(UINT id, HINSTANCE resources = nullptr);
// File of a picture in the current resources, else in any; reports a missing one.
std::string FindPicture(const char* kind, UINT id);

// An extension module's record of its own resources.
struct AFX_EXTENSION_MODULE {
  BOOL bInitialized = FALSE;
  HINSTANCE hModule = nullptr, hResource = nullptr;
};
BOOL AfxInitExtensionModule(AFX_EXTENSION_MODULE& state, HINSTANCE module);
void AfxTermExtensionModule(AFX_EXTENSION_MODULE& state, BOOL all = FALSE);
class CDynLinkLibrary {  // joins the chain that AfxFindResourceHandle searches
 public:
  explicit CDynLinkLibrary(AFX_EXTENSION_MODULE& state, BOOL system = FALSE);
};
