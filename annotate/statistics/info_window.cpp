// sjtj: walls and openings in two lists; the row that is chosen lights up in the drawing.
#include "annotate/statistics/info_window.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <tuple>

#include "annotate/frame/dialogs.h"
#include "annotate/statistics/commands.h"
#include "platform/host/dialogs/cad_dialog.h"
#include "platform/kernel/entities/building/opening.h"
#include "platform/kernel/entities/building/wall.h"
#include "platform/kernel/services/scale.h"
#include "platform/package/grid/grid.h"
#include "platform/windows/base/rounded_text.h"

namespace {

// Shows the walls and openings of a selection in a modeless window with one tab and grid for each
// of the two. UpdateInfo reads the entities, gathers those with equal keys into an InfoGroup and
// hands the groups to the sheets, where Show makes a row of each group and child rows where
// several entities share it. A row that stands for one entity carries its id in a CExteralData;
// FollowRow reads it when the current row changes and moves the highlight. The window is made on
// first use, only hidden on cancel, and lives until DestroyDataInfoDlg.
struct CExteralData : WRowData {
  explicit CExteralData(AcDbObjectId entity) : id(entity) {}
  const AcDbObjectId id;
};

class CWDGridInfo : public WDGrid {
 public:
  CWDGridInfo() {
    SetNoAppendButton(true);
    SetDefaultMenu(false);
    SetPaste(false);
    SetColFixPos(true);
    SetColFixLength(true);
    SetRowFixPos(true);
  }
  // Lights up the entity of the current row in place of the one before. A row of several has none.
  void FollowRow() {
    // Tested because lit_ is null at first and after a row of several, and its entity may no
    // longer open.
    if (const ObjectGuard<AcDbEntity> entity(lit_, AcDb::kForRead); entity) entity->unhighlight();
    // The cast relies on Show attaching nothing but CExteralData to rows of this grid.
    const auto* const data =
        GetCur() < 0 ? nullptr : static_cast<const CExteralData*>(GetRow(GetCur()).GetExtendData());
    // Without a single entity behind the row lit_ becomes null, so the next call has nothing to
    // turn off.
    lit_ = data ? data->id : AcDbObjectId();
    if (const ObjectGuard<AcDbEntity> entity(lit_, AcDb::kForRead); entity) entity->highlight();
    DrawingView()->Invalidate();
  }

 protected:
  bool OnBeforeClip() override { return false; }
  void OnCurChanged() override { FollowRow(); }

 private:
  AcDbObjectId lit_;
};

struct InfoGroup {
  // In the order of the sheet's columns; Fill shifts them by one.
  std::vector<CString> texts;  // behind the number of the row
  std::vector<AcDbObjectId> ids;
};
struct InfoColumn {
  const wchar_t* heading;
  int width;
};

class CInfoSheet : public CAcUiTabChildDialog {
 public:
  CInfoSheet(int grid, std::vector<InfoColumn> columns) : gridId_(grid), columns_(std::move(columns)) {}
  void Show(const std::vector<InfoGroup>& groups) {
    grid_.Clear();
    // On the emptied grid this takes the highlight from the entity lit for the old rows, before
    // new rows come.
    grid_.FollowRow();
    int number = 0;
    for (const InfoGroup& group : groups) {
      // The third group reads 3 with one entity and 3[4] with four.
      CString head =
          Formatted(group.ids.size() > 1 ? L"%d[%d]" : L"%d", ++number, static_cast<int>(group.ids.size()));
      WDGridRow& row = grid_.AppendTreeRow();
      Fill(row, head, group);
      // A lone entity belongs to the row itself, which then needs no children.
      if (group.ids.size() == 1) {
        row.SetExtendData(new CExteralData(group.ids[0]));
        continue;
      }
      // Children are numbered (1), (2) and so on, and repeat the texts of the group, since its
      // members differ only in their ids.
      for (size_t i = 0; i < group.ids.size(); i++) {
        WDGridRow& child = grid_.AppendChildRow();
        head.Format(L"(%d)", static_cast<int>(i) + 1);
        Fill(child, head, group);
        child.SetExtendData(new CExteralData(group.ids[i]));
      }
    }
    grid_.RecalcLayout();
  }
  void OnTabActivation(BOOL active) override {
    if (!active) return;
    // Keeps the row that was current, or takes the first one when GetCur is negative.
    grid_.SelectRow(std::max(grid_.GetCur(), 0));
    // Called outright, so that the highlight does not depend on SelectRow reporting a change.
    grid_.FollowRow();
  }

 protected:
  BOOL OnInitDialog() override {
    CAcUiTabChildDialog::OnInitDialog();
    // The number column must come first: Fill writes the head to cell 0 and the texts from cell 1
    // on.
    grid_.AppendCol(L"序号", 60).isReadOnly = true;
    for (const auto& [heading, width] : columns_) grid_.AppendCol(heading, width);
    grid_.TakePlaceOf(*GetDlgItem(gridId_));
    grid_.FitLastCol();
    return TRUE;
  }

 private:
  static void Fill(WDGridRow& row, const CString& head, const InfoGroup& group) {
    row[0].SetText(head);
    for (size_t i = 0; i < group.texts.size(); i++) row[static_cast<int>(i) + 1].SetText(group.texts[i]);
  }
  const int gridId_;
  const std::vector<InfoColumn> columns_;
  CWDGridInfo grid_;
};

CString Whole(double length) {
  return RoundedText(length, 0);
}

// Puts an entity to its like, or begins a group.
template <class Key>
void AddTo(std::vector<std::pair<Key, InfoGroup>>& groups, const Key& key, std::vector<CString> texts,
           AcDbObjectId id) {
  // A linear search over a vector keeps the groups in the order in which their first entities
  // appear, and asks of a key only that it can be compared for equality.
  auto group =
      std::find_if(groups.begin(), groups.end(), [&](const auto& each) { return each.first == key; });
  // The texts come from the first entity of the group; those of later ones are dropped. insert
  // returns the new element, so the id is added the same way in both cases.
  if (group == groups.end()) group = groups.insert(group, {key, {std::move(texts), {}}});
  group->second.ids.push_back(id);
}
template <class Key>
std::vector<InfoGroup> Groups(const std::vector<std::pair<Key, InfoGroup>>& groups) {
  std::vector<InfoGroup> result;
  for (const auto& [key, group] : groups) result.push_back(group);
  return result;
}

class CDataInfoDlg : public CAcUiTabMainDialog {
 public:
  CDataInfoDlg() {
    // Has a name so that it lives until Create has returned.
    const ModuleResources resources;
    Create(1141, MainFrame());
  }
  void UpdateInfo(const TPickEntSet& entities) {
    // Sizes that differ by less than a thousandth are the same.
    using Sizes = std::pair<long, long>;
    // Compared as whole thousandths of a millimetre: 240.0004 and 240 both give 240000. The lists
    // show whole millimetres, so 240 and 240.3 look the same yet stay in separate rows.
    const auto sizes = [](double a, double b) { return Sizes(std::lround(a * 1000), std::lround(b * 1000)); };
    std::vector<std::pair<std::tuple<Sizes, std::wstring>, InfoGroup>> walls;
    std::vector<std::pair<std::tuple<int, Sizes, std::wstring>, InfoGroup>> openings;
    for (const AcDbObjectId id : entities.AsIdArray()) {
      const auto* const entity = AcDbEntity::cast(LiveObject(id));
      if (!entity) continue;
      // Drawing units for one millimetre, so dividing by it gives millimetres.
      const double unit = FromMillimetres(1, entity->database());
      if (const auto* const wall = TDbWall::cast(entity)) {
        const double width = wall->GetWallData().GetWidth() / unit,
                     height = wall->GetWallData().GetHeight() / unit;
        const CString material = wall->GetWallData().GetStyleText();
        // The material is compared without regard to case but shown as the first wall has it.
        AddTo(walls, {sizes(width, height), CString(material).MakeLower().Std()},
              {Whole(width), Whole(height), material}, id);
      } else if (const auto* const opening = TDbOpening::cast(entity)) {
        const TOpeningData& data = opening->GetOpeningData();
        const double width = data.width / unit, height = data.height / unit;
        // The kind is part of the key but has no column, so a door and a window of the same number
        // and size make two rows that read alike.
        AddTo(openings, {data.kind, sizes(width, height), CString(data.number).MakeLower().Std()},
              {data.number, Whole(width), Whole(height)}, id);
      }
    }
    // Both sheets are filled even from empty groups, which clears what they showed before.
    walls_.Show(Groups(walls));
    openings_.Show(Groups(openings));
  }

 protected:
  void DoDataExchange(CDataExchange* exchange) override {
    CAcUiTabMainDialog::DoDataExchange(exchange);
    DDX_Control(exchange, 1307, tabs_);
  }
  BOOL OnInitDialog() override {
    // The base comes first because its data exchange binds tabs_ to its control, which the calls
    // below use.
    CAcUiTabMainDialog::OnInitDialog();
    SetAcadTabPointer(&tabs_);
    AddTab(0, L"墙信息", 1143, &walls_);
    AddTab(1, L"门窗信息", 1145, &openings_);
    tabs_.SetCurSel(0);
    ShowItems({IDOK, IDCANCEL}, false);
    return TRUE;
  }
  // Hiding keeps the window and its lists for the next call.
  void OnCancel() override { ShowWindow(SW_HIDE); }

 private:
  CAcUiTab tabs_;
  CInfoSheet walls_{1308, {{L"墙宽", 60}, {L"墙高", 60}, {L"材料", 100}}};
  CInfoSheet openings_{1309, {{L"编号", 80}, {L"宽度", 60}, {L"高度", 60}}};
};

std::unique_ptr<CDataInfoDlg> infoWindow;

CDataInfoDlg& InfoWindow() {
  if (!infoWindow) infoWindow = std::make_unique<CDataInfoDlg>();
  return *infoWindow;
}

}  // namespace

void ShowDataInfo(const TPickEntSet& entities) {
  InfoWindow().UpdateInfo(entities);
  InfoWindow().ShowWindow(SW_SHOWNORMAL);
}

void DestroyDataInfoDlg() {
  // The window has to go while its object still exists.
  if (infoWindow) infoWindow->DestroyWindow();
  infoWindow.reset();
}

void sjtj() {
  // With nothing picked the window opens with the lists it had before.
  if (const TPickEntSet& chosen = DocGetPickFirst(); chosen.Length() > 0) InfoWindow().UpdateInfo(chosen);
  InfoWindow().ShowWindow(SW_SHOWNORMAL);
}
