// Place and size of dialogs.
#include "annotate/frame/dialog_place.h"

#include <algorithm>

#include "platform/kernel/services/registry.h"
#include "platform/windows/painting/system_look.h"
#include "platform/windows/window/window.h"

static TRegProperty PlaceOf(const CWnd& dialog) {
  return {CString(GetRegLocation()) + L"\\DialogPosition",
          CString(dialog.GetRuntimeClass()->m_lpszClassName)};
}

void SaveDialogPlace(const CWnd& dialog) {
  CRect window, client;
  dialog.GetWindowRect(window);
  dialog.GetClientRect(client);
  auto place = PlaceOf(dialog);
  place.SetValue(L"x", window.left);
  place.SetValue(L"y", window.top);
  place.SetValue(L"nWidth", client.Width());
  place.SetValue(L"nHeight", client.Height());
}

CPoint ShownPlace(const CPoint& place) {
  return OnScreen({place, CSize(1, 1)}).TopLeft() == place ? place : CPoint();
}

void RestoreDialogPlace(CWnd& dialog) {
  const auto place = PlaceOf(dialog);
  int x, y, width, height;
  if (!place.GetValue(L"x", x) || !place.GetValue(L"y", y) || !place.GetValue(L"nWidth", width) ||
      !place.GetValue(L"nHeight", height))
    return;
  const CPoint corner = ShownPlace({x, y});
  CRect window, client;
  dialog.GetWindowRect(window);
  dialog.GetClientRect(client);
  const auto grown = [](int whole, int inner, int wanted, int screen) {
    return std::max<int>(std::min(whole + wanted - inner, screen), whole);
  };
  // All of it stays in reach, also when it comes from a larger screen.
  const CSize screen(GetSystemMetrics(SM_CXSCREEN), GetSystemMetrics(SM_CYSCREEN));
  const CSize size(grown(window.Width(), client.Width(), width, screen.cx),
                   grown(window.Height(), client.Height(), height, screen.cy));
  dialog.MoveWindow(OnScreen(CRect(corner, size)));
}
