// The same look on every machine, so that dialogs keep their layout.
#include "platform/windows/painting/system_look.h"

#include <algorithm>

#include <QFontDatabase>
#include <QGuiApplication>
#include <QScreen>
#include <QStringList>

#include "platform/windows/painting/conversions.h"
#include "platform/windows/toolkit/input.h"

// Answers queries for colours, sizes and fonts from fixed values; only the screens' geometry and
// the list of installed fonts come from the toolkit. Nothing is kept between calls. An index
// without a case gives 0, which as a colour is black, and the text colours rely on that. OnScreen
// takes the caption height from GetSystemMetrics to find the screen of a title, so a change there
// can also move windows.
COLORREF GetSysColor(int index) {
  switch (index) {
    case COLOR_WINDOW:
      return RGB(255, 255, 255);
    case COLOR_HIGHLIGHT:
      return RGB(0, 120, 215);
    case COLOR_HIGHLIGHTTEXT:
      return RGB(255, 255, 255);
    case COLOR_SCROLLBAR:
      return RGB(200, 200, 200);
    case COLOR_BTNFACE:
      return RGB(240, 240, 240);
    case COLOR_BTNSHADOW:
      return RGB(160, 160, 160);
    case COLOR_GRAYTEXT:
      return RGB(109, 109, 109);
    case COLOR_INFOBK:
      return RGB(255, 255, 225);
    default:
      return 0;
  }
}

// Null: of the primary one.
static QRect ScreenPlace(const QScreen* screen = nullptr) {
  if (!HasScreen()) return {0, 0, 1920, 1080};
  return (screen ? screen : qApp->primaryScreen())->geometry();
}

int GetSystemMetrics(int index) {
  switch (index) {
    case SM_CXSCREEN:
      return ScreenPlace().width();
    case SM_CYSCREEN:
      return ScreenPlace().height();
    case SM_CXVSCROLL:
    case SM_CYHSCROLL:
    case SM_CXHSCROLL:
      return 17;
    case SM_CYCAPTION:
      return 23;
    case SM_CXEDGE:
    case SM_CYEDGE:
      return 2;
    default:
      return 0;
  }
}

CRect OnScreen(CRect window) {
  const QPoint title(window.CenterPoint().x, window.top + GetSystemMetrics(SM_CYCAPTION) / 2);
  // A title outside all screens finds none, and ScreenPlace then takes the primary one.
  const CRect screen = FromQt(ScreenPlace(qApp->screenAt(title)));
  // Left and up first, then right and down, so the upper left corner wins. On a screen of 0 to
  // 1920, a window from 100 to 2200 moves by -280 to -180, then by 180 to 0.
  window.OffsetRect(std::min(screen.right - window.right, 0), std::min(screen.bottom - window.bottom, 0));
  window.OffsetRect(std::max(screen.left - window.left, 0), std::max(screen.top - window.top, 0));
  return window;
}

BOOL SystemParametersInfo(UINT action, UINT, void* data, UINT) {
  if (action != SPI_GETNONCLIENTMETRICS || !data) return FALSE;
  LOGFONT font;
  // Negative means the height of the characters: 12 pixels are 9 points at 96 dots per inch.
  font.lfHeight = -12;
  font.lfCharSet = GB2312_CHARSET;
  wcscpy(font.lfFaceName, L"宋体");
  auto* metrics = static_cast<NONCLIENTMETRICS*>(data);
  metrics->lfCaptionFont = metrics->lfMenuFont = metrics->lfStatusFont = metrics->lfMessageFont = font;
  return TRUE;
}

int EnumFontFamiliesEx(HDC, LOGFONT* filter, FontCallback callback, LPARAM data, DWORD) {
  // The names that drawings and dialogs use first, whatever draws them; then what the system has.
  std::vector<std::pair<std::wstring, BYTE>> faces = {
      {L"宋体", GB2312_CHARSET}, {L"Arial", 0}, {L"zygj", GB2312_CHARSET}};
  for (const auto& family : QFontDatabase::families()) {
    const bool chinese = QFontDatabase::writingSystems(family).contains(QFontDatabase::SimplifiedChinese);
    // A face name has room for 32 characters with its closing zero; a longer one would overrun the
    // copy below.
    if (family.size() < 32) faces.emplace_back(family.toStdWString(), chinese ? GB2312_CHARSET : 0);
  }
  // Without a filter or with an empty name all faces are offered. The filter's character set is
  // not looked at.
  const CString wanted(filter ? filter->lfFaceName : L"");
  // Remains the answer when no face matches and the callback is not called.
  int answer = 1;
  for (const auto& [name, charset] : faces) {
    if (!wanted.IsEmpty() && wanted.CompareNoCase(name.c_str()) != 0) continue;
    LOGFONT font;
    font.lfCharSet = charset;
    font.lfPitchAndFamily = 2;
    wcscpy(font.lfFaceName, name.c_str());
    const TEXTMETRIC metrics;
    answer = callback(&font, &metrics, TRUETYPE_FONTTYPE, data);
    if (answer == 0) break;
  }
  return answer;
}
