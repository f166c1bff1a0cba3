// TRupture: one break line.
#include "annotate/symbol/section/break_line.h"

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/sheets.h"
#include "annotate/symbol/section/commands.h"
#include "platform/kernel/entities/symbol/break_lines.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/scale.h"

// Draws one break line between two picked points and offers its parts to other commands. TRupture
// loops at the second point, so that the number of breaks and the extension can be changed there;
// both settings last until the program ends. Points stay in the UCS while the user is asked and
// are converted before they are measured, extended and added.
static constexpr int kMostBreaks = 255;
static int g_breaks = 1;
static bool g_isExtended = true;

void ExtendBreakLine(TADSGePoint3d& start, TADSGePoint3d& end) {
  const double limit = PlanFrame(start).Drawn(g_dRuptureLenLimit / FromMillimetres(1));
  // A line that just reaches the limit counts as long and gets the extension for long ones.
  const bool isLong = start.Distance2d(end) > limit - VekGeLib::DistanceTolerance;
  const double extension = DocGetPScale() * (isLong ? g_dMoreRuptureLimit : g_dLessRuptureLimit);
  // Taken before either point moves, as both are shifted along it.
  const double direction = DirectionAngle(start, end);
  start = PointAt(start, direction, -extension);
  end = PointAt(end, direction, extension);
}

void AddBreakLine(const TADSGePoint3d& start, const TADSGePoint3d& end, int breaks) {
  auto line = std::make_unique<TDbSymbRupture>();
  line->SetStartPoint(start);
  line->SetEndPoint(end);
  line->SetRuptureNum(static_cast<unsigned char>(breaks));
  AddToSpaceOnDefaultLayer(std::move(line));
}

int AskForBreaks(int& breaks, int least) {
  for (;;) {
    const CString prompt = Formatted(L"\n折断数目<%d>:", breaks);
    int number = breaks;
    // Set anew in each round, since these flags hold for a single input. Zero is refused unless
    // least is 0; negative numbers are refused either way.
    acedInitGet(least > 0 ? kAboveZero : 4, nullptr);
    const int answer = acedGetInt(prompt, &number);
    // The number is stored in one byte, so 256 would turn into 0.
    if (answer == RTNORM && number > kMostBreaks) {
      acutPrintf(L"\n折断数目不能大于255!");
      continue;
    }
    // On Enter or cancel the caller's number stays as it was.
    if (answer == RTNORM) breaks = number;
    return answer;
  }
}

void TRupture() {
  TADSGePoint3d start, end;
  if (acedGetPoint(nullptr, L"\n点取折断线起点<退出>: ", start) != RTNORM) return;
  for (;;) {
    const CString prompt = Formatted(L"\n点取折断线终点或 [折断数目,当前=%d(N)/自动外延,当前=%s(O)]<退出>: ",
                                     g_breaks, g_isExtended ? L"开" : L"关");
    acedInitGet(0, L"N O");
    const int answer = acedGetPoint(start, prompt, end);
    if (answer == RTNORM) break;
    if (answer != RTKWORD) return;
    if (TypedLetter() != L'N')
      g_isExtended = !g_isExtended;
    else if (AskForBreaks(g_breaks, 1) == RTCAN)
      return;
  }
  start = UcsToWcs(start);
  end = UcsToWcs(end);
  if (start.Distance2d(end) <= VekGeLib::DistanceTolerance) return;
  if (g_isExtended) ExtendBreakLine(start, end);
  AddBreakLine(start, end, g_breaks);
}
