// Asking for points and answers, and output on the command line.
#include "platform/kernel/services/prompts.h"

#include "platform/host/editor/input.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/finding/selection.h"
#include "platform/host/view/drawing_view.h"
#include "platform/kernel/geometry/point_list.h"
#include "platform/kernel/services/wide_text.h"
#include "platform/windows/base/rounded_text.h"

namespace VekExport {

int GetPickPoint(const double* base, const wchar_t* prompt, TADSGePoint3d& point) {
  return acedGetPoint(base, CString(prompt) + L"<退出>:", point);
}

int YesNoQuestion(const wchar_t* prompt, int defaultAnswer) {
  acedInitGet(0, L"Y N");
  wchar_t answer[512] = L"";
  const int result =
      acedGetKword(CString(prompt) + (defaultAnswer ? L" [是(Y)/否(N)]<Y>:" : L" [是(Y)/否(N)]<N>:"), answer);
  if (result == RTNORM) return *answer == L'Y';
  return result == RTNONE ? defaultAnswer != 0 : RTCAN;
}

bool PostCommand(const wchar_t* text) {
  return acedPostCommand(text);
}

namespace {
// Has entities shown under the pointer only: they have just been made and belong nowhere yet.
class OnTheWay {
 public:
  explicit OnTheWay(const TPickEntSet& entities) : entities_(entities.begin(), entities.end()) {
    Blank(true);
  }
  ~OnTheWay() { Blank(false); }
  OnTheWay(const OnTheWay&) = delete;

 private:
  void Blank(bool on) {
    for (const auto id : entities_) CurrentView().Blank(id, on);
  }
  EntityIds entities_;
};
}  // namespace

int DragMovePickSet(TPickEntSet& entities, const TADSGePoint3d& base, const wchar_t* prompt,
                    const wchar_t* keywords, bool areNew) {
  const OnTheWay onTheWay(entities);
  return DragEntities({entities.begin(), entities.end()}, base, prompt, keywords, areNew);
}
int DragPickSet(TPickEntSet& entities, const TADSGePoint3d& base) {
  return DragMovePickSet(entities, base, L"\n请点取插入位置<退出>:");
}
int DragPickSet1(TPickEntSet& entities, const TADSGePoint3d& base) {
  return DragPickSet(entities, base);
}

}  // namespace VekExport

int VekExport2::GetCornerPoint(const TADSGePoint3d& first, TADSGePoint3d& corner) {
  return GetCornerPoint(first, nullptr, corner);
}
int VekExport2::GetCornerPoint(const TADSGePoint3d& first, const wchar_t* prompt, TADSGePoint3d& corner) {
  return acedGetCorner(first, prompt ? prompt : L"", corner);
}

void VekPrivate::UCS2WCS(TADSGePoint3d& point) {
  point = ToWorld(point);
}
void VekPrivate::WCS2UCS(TADSGePoint3d& point) {
  point = ToUcs(point);
}

void TADSGePointList::TransUCS(TGroups from, TGroups to) {
  if (from == to) return;
  for (auto& point : *this) to ? VekPrivate::WCS2UCS(point) : VekPrivate::UCS2WCS(point);
}

namespace VekGeLib {

const TADSPrintf& TADSPrintf::operator<<(const wchar_t* text) const {
  return PrintText(text ? text : L""), *this;
}
const TADSPrintf& TADSPrintf::operator<<(int number) const {
  return *this << std::to_wstring(number).c_str();
}

const TADSPrintf& TADSPrintf::operator<<(double number) const {
  return *this << WithoutLastZeros(RoundedText(number, 6)).GetString();
}

}  // namespace VekGeLib
