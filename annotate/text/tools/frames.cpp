// TTextAddFrame: frames round texts.
#include <algorithm>
#include <cmath>

#include "annotate/frame/dialogs.h"
#include "annotate/frame/selection.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/frame_dialog.h"
#include "annotate/text/tools/turned_box.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/windows/base/crt.h"

// Draws a closed polyline round each selected text, with the settings of a dialog that stays open
// beside the prompt. The command selects, frames and asks again until the selection is ended or
// the dialog is left. A frame is worked out in the level box of its text and turned into world
// coordinates vertex by vertex, so it follows a rotated text. The gap grows with the text's
// height, while radius and line width are plain drawing units.
static double HeightOf(const AcDbEntity& text) {
  if (const auto* const line = AcDbText::cast(&text)) return line->height();
  if (const auto* const paragraph = AcDbMText::cast(&text)) return paragraph->textHeight();
  const auto* const own = TDbText::cast(&text);
  return own ? own->GetHeight(kDrawn) : 0;
}

// Closed, counter-clockwise.
static std::unique_ptr<AcDbPolyline> FrameOf(const TurnedBox& box, int type, double gap, double radius) {
  auto frame = std::make_unique<AcDbPolyline>();
  const auto add = [&](double x, double y, double bulge) {
    const AcGePoint3d place = box.ToWorld({x, y, 0});
    frame->addVertexAt(frame->numVerts(), AcGePoint2d(place.x, place.y), bulge);
  };
  const AcGePoint3d middle = box.low + (box.high - box.low) * 0.5;
  if (type == kCircleFrame) {
    // Half the diagonal reaches the corners of the box: 40 by 30 has a diagonal of 50, so with a
    // gap of 5 the radius is 30.
    const double reach = (box.high - box.low).length() / 2 + gap;
    // A bulge of 1 is a half circle, so two opposite vertices make the whole one.
    add(middle.x - reach, middle.y, 1);
    add(middle.x + reach, middle.y, 1);
  } else {
    const double left = box.low.x - gap, bottom = box.low.y - gap, right = box.high.x + gap,
                 top = box.high.y + gap;
    // Limited to half of the shorter side, so that neighbouring arcs cannot overlap: a frame of
    // 100 by 40 with a radius of 50 gets 20.
    const double corner =
        type == kRoundedFrame ? std::min({radius, (right - left) / 2, (top - bottom) / 2}) : 0;
    // A bulge is the tangent of a quarter of the arc's angle; for 90 degrees that is tan(22.5°),
    // about 0.414.
    const double round = corner > 0 ? std::tan(M_PI / 8) : 0;
    const struct {
      double x, y, dx, dy;  // a corner, and the way to the next one
    } corners[] = {{left, bottom, 1, 0}, {right, bottom, 0, 1}, {right, top, -1, 0}, {left, top, 0, -1}};
    // Each pass draws one side: it starts past the arc of its own corner and stops short of the
    // next, where the bulge starts the arc round that corner. That makes eight vertices, or four
    // with sharp corners, where the first of each pair is left out.
    for (int i = 0; i < 4; i++) {
      const auto &from = corners[i], &to = corners[(i + 1) % 4];
      if (corner > 0) add(from.x + from.dx * corner, from.y + from.dy * corner, 0);
      add(to.x - from.dx * corner, to.y - from.dy * corner, round);
    }
  }
  frame->setClosed(true);
  return frame;
}

static void AddFrameToText(const AcDbEntity& text, const CTextAddFrameDlg& dialog) {
  const TurnedBox box = TextBoxOf(text);
  // Blank texts get no frame.
  if (box.IsEmpty() || StringOf(text).Trim().IsEmpty()) return;
  // A height of 300 and a ratio of 0.2 give a gap of 60.
  auto frame = FrameOf(box, dialog.GetFrameType(), HeightOf(text) * _wtof(dialog.GetTextDistRatio()),
                       _wtof(dialog.GetChamferRadius()));
  frame->setConstantWidth(_wtof(dialog.GetLineWidth()));
  frame->setLinetype(dialog.GetLineType());
  frame->setLayer(text.layerId());
  // Goes into the block that holds the text, not simply into the current space.
  AddToBlock(text.ownerId(), std::move(frame));
}

void TTextAddFrame() {
  CTextAddFrameDlg dialog(MainFrame());
  if (!OpenBesidePrompts(dialog, 33016)) return;
  // The dialog is read anew for each text, so what is changed while the prompt waits applies to
  // the texts picked there.
  while (!dialog.IsLeft()) {
    TPickEntSet texts;
    if (SelectLoopWithCount(
            L"请选择要加边框的文字(ACAD文字,岱衡文字)<退出>:", L"请选择要加边框的文字(ACAD文字,岱衡文字):",
            TRBList(RTDXF0, L"VEK_TEXT,VEK_MTEXT,TEXT,MTEXT"), texts, L"", nullptr, 0) != RTNORM)
      break;
    texts.Unhighlight();
    for (const AcDbObjectId id : texts.AsIdArray())
      if (const auto* const text = AcDbEntity::cast(LiveObject(id))) AddFrameToText(*text, dialog);
  }
  dialog.SaveSettings();
  // Leaving the dialog only hid it; the window is destroyed here, after its settings have been
  // saved.
  dialog.DestroyWindow();
}
