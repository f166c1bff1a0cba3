// Asking for points and answers, the visible view, and drags of real entities. Points UCS where the user
// gives them, WCS for views.
#pragma once

#include "platform/kernel/services/entity_sets.h"

class CWnd;

namespace VekExport {
// Adds "<退出>:" to the prompt.
int GetPickPoint(const double* base, const wchar_t* prompt, TADSGePoint3d& point);
int YesNoQuestion(const wchar_t* prompt, int defaultAnswer);  // 1, 0 or RTCAN
bool PostCommand(const wchar_t* text);                        // queued, never run inside the call
int GetFileDia(const wchar_t* extension, const wchar_t* title, CString& path);  // RTNORM: chosen
bool IsKeyPressed(int virtualKey);                                              // the live key; 16 = Shift

void ArxZoom(const TADSGePoint3d& low, const TADSGePoint3d& high);  // shows at least that window
void ArxZoomTo(const TADSGePoint3d& centre, double width, double height);
void AssureOnScreen(const TADSGePoint3d& p1, const TADSGePoint3d& p2);  // pans or zooms out only when needed
void BringIntoView(const TADSGePoint3d& low, const TADSGePoint3d& high);  // likewise
inline void Tasd3A13h1s2hddjsh12(const TADSGePoint3d& low, const TADSGePoint3d& high) {
  BringIntoView(low, high);
}
void GetScreenCorner(TADSGePoint3d& low, TADSGePoint3d& high);
void GetScreenSize(double& width, double& height);  // drawing units
double PixelToWcs(double pixels);
double GetPickBoxWcs();  // drawing units, at the present zoom
void GetWcsCursor(TADSGePoint3d& point);
CWnd* GetCurDwgView();

// Drag entities that have just been made and hang from the base point. RTNORM: moved to the picked point.
// RTNONE (Enter), RTKWORD, RTCAN: back at their old place. areNew: they had none that the user knows.
int DragMovePickSet(TPickEntSet& entities, const TADSGePoint3d& base, const wchar_t* prompt,
                    const wchar_t* keywords = nullptr, bool areNew = true);
int DragPickSet(TPickEntSet& entities, const TADSGePoint3d& base);  // with a prompt of its own
int DragPickSet1(TPickEntSet& entities, const TADSGePoint3d& base);
}  // namespace VekExport

namespace VekExport2 {
int GetCornerPoint(const TADSGePoint3d& first, TADSGePoint3d& corner);  // rubber rectangle
int GetCornerPoint(const TADSGePoint3d& first, const wchar_t* prompt, TADSGePoint3d& corner);
}  // namespace VekExport2

namespace VekPrivate {
void UCS2WCS(TADSGePoint3d& point);  // in place
void WCS2UCS(TADSGePoint3d& point);
}  // namespace VekPrivate

namespace VekGeLib {
// Texts and numbers on the command line; reals with at most 6 decimals and no trailing zeros.
class TADSPrintf {
 public:
  const TADSPrintf& operator<<(const wchar_t* text) const;
  const TADSPrintf& operator<<(const CString& text) const { return *this << text.GetString(); }
  const TADSPrintf& operator<<(int number) const;
  const TADSPrintf& operator<<(double number) const;
};
inline constexpr TADSPrintf adsout;
}  // namespace VekGeLib
using VekGeLib::TADSPrintf;
