// Alignments, look and place of multi-line texts.
#include "annotate/frame/paragraph.h"

#include <algorithm>
#include <numbers>

#include "annotate/frame/coordinates.h"
#include "annotate/frame/entities.h"
#include "platform/kernel/services/prompts.h"
#include "platform/kernel/services/styles.h"
#include "platform/windows/controls/controls.h"

// Offers the alignments of multi-line texts as a list, applies a chosen look to a text, and places
// a new text at a picked corner. The order of this table is the order in the combo box, and
// ParagraphLook keeps an index into it, so the entries must match what FillAlignments showed.
// AlignIndexOf leads back from a code to the index.
static constexpr struct {
  const wchar_t* name;
  int code;
} alignments[] = {{L"左对齐", ZYGiExplodeDrawBase::kLeft},
                  {L"右对齐", ZYGiExplodeDrawBase::kRight},
                  {L"中心对齐", ZYGiExplodeDrawBase::kCentre},
                  {L"两端对齐", ZYGiExplodeDrawBase::kBothSides}};

void FillAlignments(CComboBox& combo) {
  for (const auto& alignment : alignments) combo.AddString(alignment.name);
}

int AlignIndexOf(int alignment, int otherwise) {
  const auto* const found = std::find_if(std::begin(alignments), std::end(alignments),
                                         [&](const auto& each) { return each.code == alignment; });
  return found == std::end(alignments) ? otherwise : static_cast<int>(found - alignments);
}

bool WriteParagraph(TDbMText& text, const CString& string, const ParagraphLook& look) {
  const AcDbObjectId style = VekExport::GetTextStyleId(look.style);
  // Tested before the first setter, so a failure leaves the text untouched.
  if (style.isNull()) return false;
  text.SetStyleId(style);
  text.SetHeight(look.height, kPaper);
  constexpr double degree = std::numbers::pi / 180;
  text.SetRotation(UcsAngleToWcs(look.rotation * degree));
  text.SetText(string);
  // The index is used unchecked and must lie between 0 and 3.
  text.SetAlignment(alignments[look.alignIndex].code);
  // The look holds a ratio, the text a length: 0.5 at height 3 gives 1.5.
  text.SetLineSpace(look.lineSpace * look.height, kPaper);
  text.SetPageWidth(look.pageWidth, kPaper);
  return true;
}

void PlaceParagraph(const std::function<void(TDbMText*)>& write) {
  TADSGePoint3d corner;
  // Nothing has been created yet, so a cancelled prompt leaves no text behind.
  if (VekExport::GetPickPoint(nullptr, L"\n左上角", corner) != RTNORM) return;
  auto text = std::make_unique<TDbMText>();
  write(text.get());
  text->SetLocation(UcsToWcs(corner));
  AddToSpaceOnDefaultLayer(std::move(text));
}
