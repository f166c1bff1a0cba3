// TTextCut: a line of text becomes two, each sign of which stays where it is.
#include "annotate/text/tools/text_cut.h"

#include <algorithm>
#include <vector>

#include "annotate/frame/coordinates.h"
#include "annotate/text/tools/commands.h"
#include "annotate/text/tools/justify.h"
#include "platform/host/editor/commands.h"
#include "platform/host/entities/texts.h"
#include "platform/host/text/glyphs.h"
#include "platform/host/text/text_shape.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/picks.h"

// The code that begins there, when a second one like it ends what it begins; else nothing.
static CString PairCode(const CString& text, const std::vector<int>& codes, int at) {
  // Place may be the end of the text, where nothing can begin. Otherwise only a sign whose entry
  // in codes is its own index can start a code.
  if (at >= text.GetLength() || codes[at] != at) return {};
  // In lower case, so that a code begun in capitals is paired with the same one in small letters.
  if (IsLineSwitch(text.Std(), at)) return text.Mid(at, 3).MakeLower();
  return text[at] == L'^' && CString(L"ULSXC").Find(text[at + 1]) >= 0 ? text.Mid(at, 2) : CString();
}

// Closes in the left half what is open at the cut and opens it again in the right half. Cutting
// a^Ubc^Ud at 4 gives a^Ub^U and ^Uc^Ud. When the cut falls just before a code that ends an open
// one, it moves behind it: a^Ub^Uc at 4 gives a^Ub^U and c.
std::pair<CString, CString> SplitStoredText(const CString& text, int place, const std::vector<int>& codes) {
  std::vector<CString> open;
  // The first time a code opens, the second time it closes, so open holds what is in force, in the
  // order in which it began.
  const auto pass = [&](const CString& code) {
    const auto same = std::find(open.begin(), open.end(), code);
    if (same == open.end()) return open.push_back(code);
    open.erase(same);
  };
  for (int i = 0; i < place; i++)
    if (const CString code = PairCode(text, codes, i); !code.IsEmpty()) pass(code);
  // What ends here belongs to the left half.
  for (CString code; std::find(open.begin(), open.end(), code = PairCode(text, codes, place)) != open.end();
       place += code.GetLength())
    pass(code);
  CString left = text.Left(place), right;
  for (const CString& code : open) right += code;
  // Closed in reverse, the last one opened first, so that the pairs stay nested.
  std::reverse(open.begin(), open.end());
  for (const CString& code : open) left += code;
  return {left, right + text.Mid(place)};
}

namespace {

// Where a text can be cut, and the point on it there.
struct Cut {
  // An index into the stored text, codes included; the right half begins there.
  int place;
  double along;  // from the start of the text
};

const Cut& Nearest(const std::vector<Cut>& cuts, double along) {
  // Needs at least one cut, which both callers ensure by starting their list with place 0. At
  // equal distances the earlier cut is taken.
  return *std::min_element(cuts.begin(), cuts.end(), [=](const Cut& a, const Cut& b) {
    return std::abs(a.along - along) < std::abs(b.along - along);
  });
}

// Between the signs that show; a ring is never cut.
std::vector<Cut> CutsOf(const TDbText& text, double& start) {
  const CString& stored = text.GetText();
  const std::vector<int> codes = CodesOf(stored);
  std::vector<Cut> cuts;
  const TextBox box = text.GetLocalBox();
  start = box.left;
  // A cut before the first sign, which leaves the left half empty.
  cuts.push_back({0, box.left});
  for (const PlacedLine& line : text.PlaceLines())
    for (const TTextPart& part : line.line) {
      const double left = line.x + part.start.x;
      // Here the shown signs do not match the stored ones one to one, so an index among them means
      // nothing in the stored text. The only cut is behind the whole part.
      if (part.format || part.text.GetLength() != part.run.last - part.run.first) {
        cuts.push_back({part.run.last, left + part.width});
        continue;
      }
      // A part stored from 4 on, with a sign at 2 of length 1, can be cut at 4 + 2 + 1 = 7.
      for (const TextSign& sign : PlaceSigns(part.text, part.look))
        cuts.push_back({part.run.first + sign.first + sign.length, left + sign.x + sign.width});
    }
  return cuts;
}

void CutOwnText(TDbText& text, const TADSGePoint3d& point) {
  double start = 0;
  const std::vector<Cut> cuts = CutsOf(text, start);
  // Found before the justification changes, because the cuts are measured in the local coordinates
  // of the text as it stands.
  const Cut& cut = Nearest(cuts, text.ToLocal(point).x);
  const int alignment = text.GetAlignment();
  // From the lower left, a shorter string keeps its beginning in place. The old justification is
  // put back on each half once it has its own string.
  ReAlignKeepingPlace(text, ZYGiExplodeDrawBase::kBL);
  const auto [left, right] = SplitStoredText(text.GetText(), cut.place, CodesOf(text.GetText()));
  std::unique_ptr<TDbText> rest(static_cast<TDbText*>(text.clone()));
  // Measured before the text is shortened. Only the distance from the start counts: if the box
  // began at -50 and the cut was at 20, the rest starts 70 to the right of the new left edge.
  const TextBox box = text.GetLocalBox();
  text.SetText(left);
  ReAlignKeepingPlace(text, alignment);
  rest->SetLocation(rest->ToWorld(box.left + cut.along - start, 0));
  rest->SetText(right);
  ReAlignKeepingPlace(*rest, alignment);
  // The drawing owns the rest once it is added; otherwise the pointer frees it.
  if (!VekExport::AddToCurrentSpace(rest.get()).isNull()) rest.release();
}

void CutHostText(AcDbText& text, const TADSGePoint3d& point) {
  const CString whole = text.textString();
  const AcGeVector3d along = Towards(text.rotation());
  // In a mirrored text the signs run against its direction, so distances along it change sign,
  // both when the point is measured and when the rest is placed.
  const double direction = text.isMirroredInX() ? -1 : 1;
  const TextLook look = LookOfStyle(text.textStyle(), text.height(), text.widthFactor(), text.oblique());
  std::vector<Cut> cuts = {{0, 0}};
  for (const TextSign& sign : PlaceSigns(whole, look))
    cuts.push_back({sign.first + sign.length, sign.x + sign.width});
  // A copy, since the position of the text is set again before the rest is placed from it.
  const AcGePoint3d begin = text.position();
  // The projection on the text's direction, so a point picked above or below the line counts by
  // its place along it.
  const Cut& cut = Nearest(cuts, direction * along.dotProduct(AcGePoint3d(point) - begin));
  const int justification = text.justification();
  std::unique_ptr<AcDbText> rest(static_cast<AcDbText*>(text.clone()));
  const auto place = [&](AcDbText& half, const CString& string, const AcGePoint3d& at) {
    // Set to the left first, so that the position given is where the string begins; the old
    // justification then returns without moving it.
    half.setJustification(AcDb::kJustLeft);
    half.setTextString(string);
    half.setPosition(at);
    half.setAlignmentPoint(at);
    half.SetJustificationInPlace(justification);
  };
  const auto [left, right] = SplitStoredText(whole, cut.place, HostCodesOf(whole));
  place(text, left, begin);
  place(*rest, right, begin + along * (direction * cut.along));
  if (!VekExport::AddToCurrentSpace(rest.get()).isNull()) rest.release();
}

}  // namespace

void TTextCut() {
  for (;;) {
    TEntitySet picked;
    if (SelectEntity(L"\n请选取要打断的单行文字<退出>:", picked, TRBList()) != RTNORM) return;
    if (!picked.Is(L"VEK_TEXT") && !picked.Is(L"TEXT")) {
      acutPrintf(L"\n未选中岱衡或CAD单行文字，请重新选择！");
      continue;
    }
    if (IsLockedForEdits(picked)) continue;
    TADSGePoint3d point;
    if (acedGetPoint(nullptr, L"\n请点取打断位置<退出>:", point) != RTNORM) return;
    // Both ways of cutting reckon in world coordinates, while the prompt answers in those of the
    // user.
    point = UcsToWcs(point);
    // Each guard holds an object only if the picked one is of its class, so just one of the two
    // cuts is made.
    if (const ObjectGuard<TDbText> own(picked, AcDb::kForWrite); own) CutOwnText(*own, point);
    if (const ObjectGuard<AcDbText> host(picked, AcDb::kForWrite); host) CutHostText(*host, point);
  }
}
