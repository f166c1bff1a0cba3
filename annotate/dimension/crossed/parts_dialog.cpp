// Dialog 6285.
#include "annotate/dimension/crossed/parts_dialog.h"

#include "annotate/frame/dialogs.h"

#include <algorithm>

// Keeps one module-wide set of options in step with the boxes of the dialog. A click reads the
// boxes into that set and then calls Restart, while a caller gets a reference to the same set
// through Options(), so it sees later clicks too. Clearing the last kind is undone instead.
IMPLEMENT_DYNAMIC(CDimTwoPointDlg, CModelessDialog)

namespace {

enum Control : int {
  kWalls = 6265,
  kBeams = 6267,
  kTotal = 6272,
  kWallMiddle = 6275,
  kWallFaces = 6276,
  kBeamMiddle = 6277,
  kBeamEdges = 6279,
  kLines = 6282,
  kWallGroup = 6283,
  kBeamGroup = 6284,
};

}  // namespace

static PartOptions g_options;
static constexpr struct {
  int box;
  PartKind kind;
} kKinds[] = {{kLines, kLinePart},  {kWalls, kWallPart},   {6266, kColumnPart},    {kBeams, kBeamPart},
              {6268, kFootingPart}, {6269, kSlabHolePart}, {6270, kFloorSlabPart}, {6271, kPolylinePart}};

// The range handler receives the id of the clicked box, which OnKind needs to find the kind again.
// kLines lies outside the run 6265 to 6271 and so has a range of its own.
BEGIN_MESSAGE_MAP(CDimTwoPointDlg, PromptDialog)
ON_CONTROL_RANGE(BN_CLICKED, kWalls, 6271, &CDimTwoPointDlg::OnKind)
ON_CONTROL_RANGE(BN_CLICKED, kLines, kLines, &CDimTwoPointDlg::OnKind)
ON_BN_CLICKED(kTotal, &CDimTwoPointDlg::OnOptionChanged)
ON_BN_CLICKED(kWallMiddle, &CDimTwoPointDlg::OnOptionChanged)
ON_BN_CLICKED(kWallFaces, &CDimTwoPointDlg::OnOptionChanged)
ON_BN_CLICKED(kBeamMiddle, &CDimTwoPointDlg::OnOptionChanged)
ON_BN_CLICKED(kBeamEdges, &CDimTwoPointDlg::OnOptionChanged)
END_MESSAGE_MAP()

const PartOptions& CDimTwoPointDlg::Options() {
  return g_options;
}

void CDimTwoPointDlg::DoDataExchange(CDataExchange* exchange) {
  PromptDialog::DoDataExchange(exchange);
  DDX_Radio(exchange, kWallMiddle, g_options.wallFaces);
  DDX_Radio(exchange, kBeamMiddle, g_options.beamEdges);
  DDX_Check(exchange, kTotal, g_options.total);
  for (const auto& [box, kind] : kKinds) DDX_Check(exchange, box, g_options.counts[kind]);
}

BOOL CDimTwoPointDlg::OnInitDialog() {
  PromptDialog::OnInitDialog();
  EnablePositions();
  return TRUE;
}

void CDimTwoPointDlg::EnablePositions() {
  EnableItems({kWallMiddle, kWallFaces, kWallGroup}, g_options.counts[kWallPart]);
  EnableItems({kBeamMiddle, kBeamEdges, kBeamGroup}, g_options.counts[kBeamPart]);
}

// One kind is always ticked.
void CDimTwoPointDlg::OnKind(UINT box) {
  UpdateData(TRUE);
  if (std::none_of(std::begin(kKinds), std::end(kKinds),
                   [](const auto& known) { return g_options.counts[known.kind] != 0; })) {
    // With walls alone ticked, a click on 6265 leaves all counts 0. The loop sets that of
    // kWallPart back to 1 and UpdateData(FALSE) ticks the box again. The options are then as
    // before the click, so there is no Restart.
    for (const auto& known : kKinds)
      if (known.box == static_cast<int>(box)) g_options.counts[known.kind] = 1;
    UpdateData(FALSE);
    Tell(*this, L"减少的选中对象数目太少!");
    return;
  }
  EnablePositions();
  Restart();
}

void CDimTwoPointDlg::OnOptionChanged() {
  UpdateData(TRUE);
  Restart();
}
