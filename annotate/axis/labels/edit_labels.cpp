// The user's edit of a set of axis numbers, by keywords.
#include "annotate/axis/labels/changed_axes.h"
#include "annotate/axis/labels/commands.h"
#include "annotate/frame/coordinates.h"
#include "platform/host/editor/editor.h"
#include "platform/kernel/services/prompts.h"

namespace {

// Lets the user change one label set in a loop of keywords until Enter or a cancel. The set stays
// open for reading throughout, and its own edits go through Change, which opens it for writing
// just for the moment of the edit. Work picks the edit for a keyword; a false result means that
// the set could not be written and ends the loop with RTERROR, whereas a missed point or a
// cancelled question only leads back to the keywords.
class LabelSetEditor {
 public:
  explicit LabelSetEditor(TDbAxisLabelSet& set) : set_(set) {}

  int Run() {
    if (!Change([&] { set_.m_nEditing = 1; })) return RTERROR;
    wchar_t keyword[256];
    // Validity is asked before each prompt because the last edit may have taken axes away. All
    // keywords are single letters, so the first character is enough.
    while (set_.IsValid() && AskKeyword(keyword) == RTNORM)
      if (!Work(keyword[0])) return RTERROR;
    return Change([&] { set_.m_nEditing = 0; }) ? RTNORM : RTERROR;
  }

 private:
  static int AskKeyword(wchar_t (&keyword)[256]) {
    // It holds for the next input only, so it is repeated for each prompt. With 0, a bare Enter is
    // accepted; it does not return RTNORM and so ends the loop.
    acedInitGet(0, L"S M A D R N Z");
    const int result = acedGetKword(
        L"\n选择 "
        L"[变标注侧(M)/单轴变标注侧(S)/添补轴号(A)/删除轴号(D)/单轴变号(N)/重排轴号(R)/轴圈半径(Z)]<退出>:",
        keyword, std::size(keyword));
    return result;
  }

  // Writes the set, which is open for reading all the time. False: it cannot be written now.
  template <class Write>
  bool Change(Write write) {
    if (set_.upgradeOpen() != Acad::eOk) return false;
    // Some edits assign a member directly, as with m_nEditing; this call has to come first, so
    // that undo records the state before.
    set_.assertWriteEnabled();
    write();
    set_.downgradeOpen();
    return true;
  }
  // The same for what may bring circles onto each other.
  template <class Write>
  bool ChangeCircles(Write write) {
    return Change([&] { ChangeLabels(set_, kKeepOthers, write); });
  }

  // False ends the edit with an error.
  bool Work(wchar_t keyword) {
    switch (keyword) {
      case L'M':
        // The sides go 1, 2, 3 and back to 1: start, end, both. The set as a whole never gets 0
        // here.
        return ChangeCircles([&] { set_.SetVisSides(set_.GetVisSides() % 3 + 1); });
      case L'S':
        return ChangeSidesOfAxes();
      case L'D':
        return DeleteLabel();
      case L'N':
        return ChangeNumber(kKeepOthers), true;
      case L'R':
        return ChangeNumber(kAllZones), true;
      case L'Z':
        return ChangeRadius(), true;
      case L'A':
        return AddLabel(), true;
      default:
        return true;
    }
  }

  bool ChangeSidesOfAxes() {
    TADSGePoint3d point;
    while (acedGetPoint(nullptr, L"\n在需要改变标注侧的轴号附近取一点:", point) == RTNORM) {
      const int axis = set_.HitTestOnLabel0(UcsToWcs(point));
      if (axis < 0 || ShowsInOtherSet(set_, axis)) continue;
      // Unlike the whole set, a single axis also passes through 0, with no number on either side:
      // 1, 2, 3, 0.
      if (!ChangeCircles([&] { set_.SetAxisVisSides(axis, (set_.GetAxisVisSides(axis) + 1) % 4); }))
        return false;
    }
    return true;
  }

  void ChangeNumber(Renumbering renumber) {
    TADSGePoint3d point;
    if (acedGetPoint(nullptr, L"\n请在要更改的轴号附近取一点:", point) != RTNORM) return;
    const int axis = set_.HitTestOnLabel(UcsToWcs(point));
    if (axis < 0) return;
    CString number = set_.GetLabel(axis);
    if (!AskAxisNumber(L"\n请输入新的轴号", number)) return;
    // ChangeCircles always keeps the other numbers, so the chosen renumbering has to be passed to
    // ChangeLabels directly.
    Change([&] { ChangeLabels(set_, renumber, [&] { set_.SetLabel(axis, number, renumber); }); });
  }

  bool DeleteLabel() {
    TADSGePoint3d point;
    if (VekExport::GetPickPoint(nullptr, L"\n在需要删除的轴号附近取一点", point) != RTNORM) return true;
    const int renumber = VekExport::YesNoQuestion(L"\n是否重排轴号", 1);
    if (renumber == RTCAN) return true;
    const int axis = set_.HitTestOnAxis(UcsToWcs(point));
    // A point that hits no axis counts as success; only a failed opening gives false.
    return axis < 0 || Change([&] { RemoveAxes(set_, {axis}, RenumberIf(renumber)); });
  }

  void ChangeRadius() {
    double radius = set_.GetCirRadius(kPaper);
    VekGeLib::adsout << L"\n轴圈在纸面上的半径" << L"<" << radius << L">:";
    // Zero and negative values are refused at the prompt; a bare Enter leaves the radius as it is.
    acedInitGet(kAboveZero, nullptr);
    if (acedGetReal(L"", &radius) == RTNORM) ChangeCircles([&] { set_.SetCirRadius(radius, kPaper); });
  }

  void AddLabel() {
    TADSGePoint3d position;
    if (VekExport::GetPickPoint(nullptr, L"\n请点取新轴号的位置", position) != RTNORM) return;
    position = UcsToWcs(position);
    CString number;
    const bool numbersItself = set_.IsSortAuto();
    if (!numbersItself && !AskNewAxisNumber(number)) return;
    const int bothSides = VekExport::YesNoQuestion(L"\n新增轴号是否双侧标注", 1);
    // RTCAN is not zero and would pass for a yes, so it is tested before the answer is used.
    if (bothSides == RTCAN) return;
    int flags = 0;
    if (!bothSides)
      flags =
          set_.OnWhichSide(position) == 0 ? TDbAxisLabelSet::kNoLabelAtEnd : TDbAxisLabelSet::kNoLabelAtStart;
    // A typed number tells by itself whether it is a sub-number. A set that numbers itself has
    // none to look at, so the user is asked.
    int isSub = IsSubAxisNumber(number);
    if (numbersItself) isSub = VekExport::YesNoQuestion(L"\n新增轴号是否为附加轴号", 0);
    if (isSub == RTCAN) return;
    if (isSub) flags |= TDbAxisLabelSet::kSubNumber;
    const auto places =
        FindPlacesFor({{set_.objectId(), set_.NearestAxis(position)}},
                      [&](const auto& set, const auto& like) { return AxisThrough(set, like, position); });
    const auto add = [&](TDbAxisLabelSet& set, int like) {
      AddAxisThrough(set, set.GetAxis(like), position, flags, numbersItself ? nullptr : number.GetString(),
                     kSameZone);
    };
    for (const auto& [id, index] : places) {
      // The edited set is open already and is used as it is; the others are opened one at a time.
      if (id == set_.objectId())
        add(set_, index);
      else if (const ObjectGuard<TDbAxisLabelSet> part(id, AcDb::kForRead); part)
        add(*part, index);
    }
  }

  // Not owned: the guard in EditAxisLabelSet keeps it open and must outlive the editor.
  TDbAxisLabelSet& set_;
};

}  // namespace

int EditAxisLabelSet(AcDbObjectId labelSet) {
  const ObjectGuard<TDbAxisLabelSet> set(labelSet, AcDb::kForRead);
  return set ? LabelSetEditor(*set).Run() : RTERROR;
}
