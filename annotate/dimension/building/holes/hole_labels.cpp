// THoleDim: notes with the size and elevation of holes in walls, one by one, for many at once, and brought up
// to date.
#include <algorithm>
#include <cmath>
#include <map>
#include <numbers>

#include "annotate/dimension/building/holes/commands.h"
#include "annotate/dimension/building/holes/hole_label_dialog.h"
#include "annotate/dimension/building/holes/selected_holes.h"
#include "annotate/dimension/building/picked_part.h"
#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "annotate/frame/layers/layer_list.h"
#include "annotate/frame/selection.h"
#include "annotate/symbol/leader/leader_jigs.h"
#include "annotate/symbol/leader/leader_settings.h"
#include "platform/host/drawing/database.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/styles.h"

namespace {

constexpr double kPi = std::numbers::pi;

class HoleLabelling {
 public:
  void Run() {
    if (!OpenBesidePrompts(dialog_, 6322)) return;
    while (dialog_.Take() != PromptDialog::Event::Closed && (Label(dialog_.GetMode()) || dialog_.HasEvent()))
      continue;
    dialog_.DestroyWindow();
  }

 private:
  static TRBList Holes() {
    TRBList filter(RTDXF0, L"VEK_OPENING");
    filter.Append(71, TOpeningData::kHole);
    return filter;
  }

  // Its length follows the texts.
  static void SetBaseLine(TDbSymbMultiLeader& label, bool toTheRight) {
    constexpr double kSpare = 1.15;
    const double length = kSpare * label.GetDefaultTextBaseLen(kPaper);
    label.SetTextBaseLen(toTheRight ? length : -length, kPaper);
  }

  void WriteLabel(TDbSymbMultiLeader& label, const CString& upper, const CString& lower) {
    label.SetText1(upper);
    label.SetText2(lower);
    const bool hasDot = dialog_.Settings().StrArrorStyle == L"点";
    label.SetArrow(hasDot ? TDbSymbMultiLeader::kDot : TDbSymbMultiLeader::kNone);
  }

  // Null: there is no text style for notes.
  std::unique_ptr<TDbSymbMultiLeader> MakeLabel(const TDbOpening& hole, const TADSGePointList& centres) {
    const AcDbObjectId style = InitTextStyle(kTextNote);
    if (style.isNull()) return nullptr;
    auto label = std::make_unique<TDbSymbMultiLeader>();
    label->SetLayoutRotation(UcsAngleToWcs(0));
    label->SetTextHeight(GetTextHeightByTs(kTextNote));
    label->SetArrowSize(g_nMultiLeaderArrowLen, kPaper);
    label->SetTextAlign(g_nMultiLeaderTextAlign + 1);
    label->SetTextLayerId(InitLayer(label->GetDefaultLayer(), 1));
    label->SetTextColor(g_nSymbTextColor);
    label->SetText2BaseRatio(g_nText2BaseRatio);
    label->SetTextStyleId(style);
    CString upper, lower;
    BuildHoleLabelText(dialog_.Settings(), hole, upper, lower);
    WriteLabel(*label, upper, lower);
    label->SetLeaderVertexes(centres, 1);
    SetBaseLine(*label, true);
    return label;
  }

  void Add(std::unique_ptr<TDbSymbMultiLeader> label, const TDbOpening& hole) {
    const AcDbObjectId id = AddToSpaceOnDefaultLayer(std::move(label));
    if (id.isNull()) return;
    dialog_.ForgetNewTexts();
    if (!dialog_.LayerFollowsHole() || !g_bTextDefaultLayer) return;
    const AcDbObjectId holeLayer = InitLayer(WithoutReference(hole.layer()), 1);
    if (const ObjectGuard<TDbSymbMultiLeader> added(id, AcDb::kForWrite); added) {
      added->setLayer(holeLayer);
      added->SetTextLayerId(holeLayer);
    }
  }

  // Further holes of the same kind, to which the note will point, too. false: the user gave up.
  bool AskForOthers(const TDbOpening& hole, TPickEntSet& holes, TADSGePointList& centres) {
    constexpr wchar_t kPrompt[] = L"请选择其它需标注的洞口:";
    const auto add = [&](const AcDbObject* object) {
      const auto* const other = TDbOpening::cast(object);
      if (!other || !IsSameHoleParams(hole, *other, dialog_.Settings().ShowsElevation())) return false;
      const TADSGePoint3d centre = other->GetHoleCenterPoint();
      for (const TADSGePoint3d& known : centres)
        if (known.Distance2d(centre) < VekGeLib::DistanceTolerance) return false;
      centres.Append(centre);
      return true;
    };
    const AcDbObject& first = *LiveObject(holes[0]);
    const bool isInReference = first.ownerId() != first.database()->CurrentSpaceId();
    if (!isInReference) {
      TPickEntSet others;
      if (others.Get(L":$-I", kPrompt, L":", Holes()) == RTCAN) return false;
      for (const AcDbObjectId id : others.AsIdArray())
        if (add(LiveObject(id))) holes.Add(id);
      return true;
    }
    // Of a reference only the whole can be selected: its holes are picked one by one.
    for (;;) {
      PickedPart other;
      const int answer = PickPart(CString(L"\n") + kPrompt, L"VEK_OPENING", other);
      if (answer == RTCAN) return false;
      if (answer == RTNORM)
        add(other.copy.get());
      else if (!PickMissed())
        return true;
    }
  }

  // false: the user is done.
  bool Label(CDrawHoleLeaderDlg::Mode mode) {
    return mode == CDrawHoleLeaderDlg::kOneByOne ? LabelOne()
           : mode == CDrawHoleLeaderDlg::kBatch  ? LabelBatch()
                                                 : Refresh();
  }

  bool LabelOne() {
    PickedPart picked;
    const int answer = PickPart(L"\n请选择需标注的洞口<退出>:", L"VEK_OPENING", picked, true);
    if (answer != RTNORM && (answer != RTERROR || PickEndedByEnter())) return false;
    const auto* const hole = TDbOpening::cast(picked.copy.get());
    if (answer != RTNORM || !hole || hole->GetOpeningData().kind != TOpeningData::kHole) {
      acutPrintf(L"选择无效，重新选择！");
      return true;
    }
    TPickEntSet holes;
    holes.Add(picked.id);
    struct Highlighted {
      const TPickEntSet& holes;
      ~Highlighted() { holes.Unhighlight(); }
    } const highlighted{holes};
    holes.Highlight();
    TADSGePointList centres;
    centres.Append(hole->GetHoleCenterPoint());
    if (!AskForOthers(*hole, holes, centres)) return false;
    holes.Highlight();

    auto label = MakeLabel(*hole, centres);
    if (!label) return false;
    label->SetLeaderPoint(hole->GetHoleCenterPoint());
    TLeaderEdJig jig(label.get(), g_leader);
    jig.m_nStage = TLeaderEdJig::kLeaderPoint;
    jig.SetPrompt(L"\n请点取标注位置<退出>: ");
    if (jig.DoIt() != RTNORM) return false;
    Add(std::move(label), *hole);
    return true;
  }

  bool LabelBatch() {
    SelectedHoles selected;
    if (SelectHoles(L"\n请选择需标注的洞口:", selected) != RTNORM) return false;
    for (const auto* const hole : selected.holes) {
      const HoleLabelSettings& settings = dialog_.Settings();
      if (settings.IsSignFixSize && !IsHoleOfSize(*hole, settings.StrSignOper, settings.StrSignFixSize))
        continue;
      TADSGePointList centre;
      centre.Append(hole->GetHoleCenterPoint());
      auto label = MakeLabel(*hole, centre);
      if (!label) return false;
      PlaceClear(*label, *hole);
      Add(std::move(label), *hole);
    }
    return true;
  }

  static bool HitsObjects(const TDbSymbMultiLeader& label) {
    const double height = label.GetTextHeight() * DocGetPScale();
    TADSGePoint3d end = WcsToUcs(label.GetTextBasePoint()), begin = WcsToUcs(label.GetLeaderPoint());
    end.y += height;
    begin.y -= height;
    TPickEntSet hit;
    return hit.Get(L"CP", MakeRectPolygon(begin, end).Polygon(30), nullptr,
                   TRBList(RTDXF0, L"VEK_WALL,VEK_CURTAIN_WALL,VEK_COLUMN,VEK_MULTILEADER")) == RTNORM;
  }

  // The leader rises at 60 degrees to the wall. Of the four places that mirror each other at the hole, and of
  // those at twice the distance, the first one off walls, columns and other labels; else the one where it
  // began.
  static void PlaceClear(TDbSymbMultiLeader& label, const TDbOpening& hole) {
    constexpr double kLength = 12, kUsualHeight = 3.5;
    const double length = kLength * DocGetPScale() * GetTextHeightByTs(kTextNote) / kUsualHeight;
    // Walls point to the right, or up.
    double along = std::remainder(hole.GetOpeningData().rotation - UcsAngleToWcs(0), kPi);
    if (along < -kPi / 2 + 1e-6) along += kPi;
    const TADSGePoint3d centre = WcsToUcs(hole.GetHoleCenterPoint());
    TADSGePoint3d begin = PointAt({}, along + kPi / 3, length);
    begin.x = std::abs(begin.x);
    const auto place = [&](const TADSGePoint3d& beside) {
      label.SetLeaderPoint(UcsToWcs(centre + beside));
      SetBaseLine(label, beside.x >= 0);
      return !HitsObjects(label);
    };
    for (const double distance : {1, 2}) {
      TADSGePoint3d beside = begin * distance;
      for (int i = 0; i < 4; i++) {
        if (place(beside)) return;
        (i % 2 == (begin.y < 0) ? beside.x : beside.y) *= -1;  // from below first to the place above
      }
    }
    place(begin);
  }

  // Nor blanks: the settings lose those at the end of a prefix.
  static CString WithoutNumbers(CString text) {
    for (const wchar_t sign : std::wstring_view(L"0123456789-± ")) text.Remove(sign);
    return text;
  }

  // But for its numbers it says what a label of the hole says now.
  bool ReadsAsLabel(const TDbSymbMultiLeader& note, const TDbOpening& hole) {
    CString upper = note.GetText1(), lower = note.GetText2();
    BuildHoleLabelText(dialog_.Settings(), hole, upper, lower);
    return WithoutNumbers(upper) == WithoutNumbers(WithSize(note.GetText1(), hole)) &&
           WithoutNumbers(lower) == WithoutNumbers(note.GetText2());
  }

  // In which its leaders end. Attached plans may show the same hole as it was before.
  static std::vector<const TDbOpening*> HolesAtEnds(const TDbSymbMultiLeader& label) {
    std::vector<const TDbOpening*> holes;
    TADSGePointList ends;
    label.GetLeaderVertexes(ends);
    for (const TADSGePoint3d& end : ends)
      for (const auto* const part : PlanParts().Around({end, end})) {
        const auto* const hole = TDbOpening::cast(part);
        ZYGePoly2D outline;
        if (hole && hole->GetOpeningData().kind == TOpeningData::kHole &&
            hole->GetOpeningData().GetOutlinePoly(0, outline) && outline.Has(end))
          holes.push_back(hole);
      }
    return holes;
  }

  // With the holes that each crosses.
  static std::map<AcDbObjectId, std::vector<const TDbOpening*>> NotesAcross(const TPickEntSet& holes) {
    std::map<AcDbObjectId, std::vector<const TDbOpening*>> notes;
    for (const AcDbObjectId id : holes.AsIdArray()) {
      const auto* const hole = TDbOpening::cast(LiveObject(id));
      ZYGePoly2D outline;
      if (!hole || !hole->GetOpeningData().GetOutlinePoly(0, outline)) continue;
      TADSGePointList corners;
      for (const TADSGePoint3d& corner : outline) corners.Append(WcsToUcs(corner));
      corners.Append(WcsToUcs(outline[0]));
      TPickEntSet found;
      if (found.Get(L"F", corners, nullptr, TRBList(RTDXF0, L"VEK_MULTILEADER")) != RTNORM) continue;
      for (const AcDbObjectId note : found.AsIdArray()) notes[note].push_back(hole);
    }
    return notes;
  }

  // Labels belong to the holes in which their leaders end, whether the user chose all of these or not. Where
  // a moved wall left them behind, those worded as the dialog has it now belong to the holes that they
  // cross. All others are the user's own notes.
  std::map<AcDbObjectId, std::vector<const TDbOpening*>> FindLabels(const TPickEntSet& holes) {
    std::map<AcDbObjectId, std::vector<const TDbOpening*>> labels;
    for (const auto& [id, crossed] : NotesAcross(holes)) {
      const auto& note = *TDbSymbMultiLeader::cast(LiveObject(id));
      const auto atEnds = HolesAtEnds(note);
      const auto& own = atEnds.empty() ? crossed : atEnds;
      const auto isCrossed = [&](const TDbOpening* hole) {
        return std::count(crossed.begin(), crossed.end(), hole);
      };
      const auto reads = [&](const TDbOpening* hole) { return ReadsAsLabel(note, *hole); };
      const bool isLabel = (!atEnds.empty() && NamesHole(note.GetText1(), note.GetText2())) ||
                           std::any_of(own.begin(), own.end(), reads);
      if (isLabel && std::any_of(own.begin(), own.end(), isCrossed)) labels[id] = own;
    }
    return labels;
  }

  bool Refresh() {
    TPickEntSet picked;
    if (SelectEntities(L"\n请选择需更新标注的洞口:", picked, Holes()) != RTNORM) return false;
    bool differ = false;
    for (const auto& [id, holes] : FindLabels(picked)) {
      const TDbOpening& first = *holes[0];
      const ObjectGuard<TDbSymbMultiLeader> label(id, AcDb::kForWrite);
      if (!label) continue;
      CString upper = label->GetText1(), lower = label->GetText2();
      UpdateHoleLabelText(dialog_.Settings(), first, upper, lower);
      const bool same = std::all_of(holes.begin(), holes.end(), [&](const TDbOpening* hole) {
        return IsSameHoleParams(first, *hole, HasElevation(lower));
      });
      // Its lines may be red by their layer; the texts show it.
      constexpr int kRed = 1, kByLayer = 256;
      label->setColorIndex(same ? kByLayer : kRed);
      label->SetTextColor(same ? g_nSymbTextColor : kRed);
      differ = differ || !same;
      if (!same) continue;
      WriteLabel(*label, upper, lower);
      SetBaseLine(*label, label->GetTextBaseLen(kPaper) >= 0);
    }
    if (differ) acutPrintf(L"\n有同一标注对应的多个洞口参数不统一，请检查！");
    return true;
  }

  CDrawHoleLeaderDlg dialog_{MainFrame()};
};

}  // namespace

void THoleDim() {
  HoleLabelling().Run();
}
