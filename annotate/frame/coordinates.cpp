// Conversions between UCS and world, and distances asked with a default.
#include "annotate/frame/coordinates.h"

#include <numbers>

#include "annotate/frame/system_variables.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/prompts.h"
#include "platform/windows/base/rounded_text.h"

static constexpr short kWorld = 0, kUcs = 1;

static TADSGePoint3d Convert(const TADSGePoint3d& point, short from, short to, int displacement) {
  resbuf source{}, target{};
  source.restype = target.restype = RTSHORT;
  source.resval.rint = from;
  target.resval.rint = to;
  TADSGePoint3d result;
  if (acedTrans(point, &source, &target, displacement, result) != RTNORM) return {};
  return result;
}

static double ConvertAngle(double angle, short from, short to) {
  const auto direction = Convert(Towards(angle), from, to, 1);
  return acutAngle(TADSGePoint3d(), direction);
}

TADSGePoint3d UcsToWcs(TADSGePoint3d point, int displacement) {
  return Convert(point, kUcs, kWorld, displacement);
}
TADSGePoint3d WcsToUcs(TADSGePoint3d point, int displacement) {
  return Convert(point, kWorld, kUcs, displacement);
}
double UcsAngleToWcs(double angle) {
  return ConvertAngle(angle, kUcs, kWorld);
}
double WcsAngleToUcs(double angle) {
  return ConvertAngle(angle, kWorld, kUcs);
}

bool IsInWindow(const TADSGePoint3d& point, const TADSGePoint3d& corner, const TADSGePoint3d& opposite) {
  const TADSGePoint3d at = WcsToUcs(point);
  return (at.x - corner.x) * (at.x - opposite.x) < 0 && (at.y - corner.y) * (at.y - opposite.y) < 0;
}

double NormalizeAngle(double angle) {
  constexpr double fullTurn = 2 * std::numbers::pi, margin = 1e-9;
  if (!std::isfinite(angle) || std::fabs(angle - fullTurn) < margin) return 0;
  // Whole turns at once: a huge angle would never come down by single ones.
  if (angle > fullTurn + margin) angle -= std::ceil((angle - fullTurn - margin) / fullTurn) * fullTurn;
  if (angle < -margin) angle += std::ceil((-margin - angle) / fullTurn) * fullTurn;
  return angle;
}

double DirectionAngle(const TADSGePoint3d& from, const TADSGePoint3d& to) {
  return acutAngle(from, to);
}

TADSGePoint3d CrossProduct(const TADSGePoint3d& a, const TADSGePoint3d& b) {
  return AcGeVector3d(a).crossProduct(b);
}

TWCString FormatDistByLuprec(double value) {
  return RoundedText(value, GetSysVarInt(L"LUPREC", 4));
}
TWCString FormatAngleByAuprec(double degrees) {
  return RoundedText(degrees, GetSysVarInt(L"AUPREC", 0));
}

int GetDistWithDefault(const wchar_t* prompt, double& value, int flags) {
  VekGeLib::adsout << prompt << L"<" << FormatDistByLuprec(value) << L">:";
  acedInitGet(flags, nullptr);
  return acedGetDist(nullptr, L"", &value);
}
