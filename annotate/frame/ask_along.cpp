// The host's question, in the world.
#include "annotate/frame/ask_along.h"

#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/guards.h"

// Takes base and direction into the UCS for GetPointAlong and converts the answer back only on
// RTNORM; ORTHOMODE is 1 for led clicks and 0 otherwise.
int AskAlong(const TADSGePoint3d& base, const AcGeVector3d& direction, const wchar_t* prompt,
             TADSGePoint3d& point, Clicks clicks) {
  const ScopedVariable ortho(L"ORTHOMODE", clicks == Clicks::Led);
  const int result = GetPointAlong(WcsToUcs(base), WcsToUcs(direction, 1), prompt, point);
  if (result == RTNORM) point = UcsToWcs(point);
  return result;
}
