// TTextMerge: lines of text become one line, or one paragraph, in the order in which they are read.
#include <algorithm>
#include <cmath>

#include "annotate/frame/coordinates.h"
#include "annotate/text/tools/commands.h"
#include "platform/host/editor/commands.h"
#include "platform/host/entities/texts.h"
#include "platform/kernel/entities/text/text.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/picks.h"
#include "platform/kernel/services/prompts.h"

namespace {

// Also decides the present run: AskForKind changes it only for a typed keyword, so Enter keeps the
// earlier choice.
bool g_mergeIntoParagraph = false;  // the answer given last

// The text is a copy that the piece owns, so the drawing stays untouched while things are
// measured. The four numbers can be compared only among pieces of one Collect, which turns them
// all by the same angle.
struct Piece {
  std::unique_ptr<TDbText> text;
  double x, y;  // where its signs begin, foot of its line; in the frame in which the texts are level
  double right, top;
};

// Whether they overlap by a fifth of the smaller one's height.
bool ShareRow(const Piece& a, const Piece& b) {
  // Lines from 0 to 10 and from 7 to 17 overlap by 3, at least a fifth of 10, and share a row;
  // with 9 to 19 the overlap is 1, and they do not. Lines apart give a negative overlap.
  return std::min(a.top, b.top) - std::max(a.y, b.y) >= 0.2 * std::min(a.top - a.y, b.top - b.y);
}

// Rows from the top, each from the left.
std::vector<std::vector<const Piece*>> RowsOf(const std::vector<Piece>& pieces) {
  // Points into pieces, which must not grow or move while the rows are in use.
  std::vector<const Piece*> all;
  for (const Piece& piece : pieces) all.push_back(&piece);
  std::stable_sort(all.begin(), all.end(), [](const Piece* a, const Piece* b) { return a->y > b->y; });
  std::vector<std::vector<const Piece*>> rows;
  for (const Piece* const piece : all) {
    // Compared with the first piece of the row, the one with the highest foot, and not with the
    // last one added. Otherwise texts placed like stairs would link up into a single row.
    if (rows.empty() || !ShareRow(*rows.back().front(), *piece)) rows.emplace_back();
    rows.back().push_back(piece);
  }
  for (auto& row : rows)
    std::stable_sort(row.begin(), row.end(), [](const Piece* a, const Piece* b) { return a->x < b->x; });
  return rows;
}

// False: one of them cannot be read, or they do not all run the same way.
bool Collect(const TPickEntSet& texts, std::vector<Piece>& pieces) {
  for (const AcDbObjectId id : texts.AsIdArray()) {
    const AcDbObject* const object = LiveObject(id);
    std::unique_ptr<TDbText> text;
    if (const auto* const own = TDbText::cast(object)) text.reset(static_cast<TDbText*>(own->clone()));
    if (const auto* const host = AcDbText::cast(object)) {
      // Texts of the host are converted, so that everything after this deals with one class only.
      text = std::make_unique<TDbText>();
      if (!text->ConvertFrom(host)) {
        acutPrintf(L"\n发现不能转换的文字: %s", host->textString());
        return false;
      }
    }
    if (text) pieces.push_back({std::move(text), 0, 0, 0, 0});
  }
  // With a single text there is nothing to merge.
  if (pieces.size() < 2) return false;
  const auto angle = [](const Piece& piece) { return piece.text->Layout2Wcs(piece.text->GetRotation()); };
  // The first text sets the direction that the others must have.
  const double along = angle(pieces[0]);
  for (Piece& piece : pieces) {
    // The remainder drops full turns: 359.9 and 0.1 degrees differ by 0.2, not by 359.8.
    if (std::abs(std::remainder(angle(piece) - along, 2 * M_PI)) >= VekGeLib::_angSnap) {
      acutPrintf(L"\n旋转角度不一致, 无法合并!");
      return false;
    }
    // A second copy is turned level for measuring, so that its extents run along the text; the
    // copy in the piece keeps its real place and angle.
    const std::unique_ptr<TDbText> level(static_cast<TDbText*>(piece.text->clone()));
    level->transformBy(AcGeMatrix3d::rotation(-along, AcGeVector3d::kZAxis));
    AcDbExtents drawn, row;
    level->getGeomExtents(drawn);
    for (const auto& corner : level->GetBox()) row.addPoint(corner);  // blanks draw nothing, but stand there
    piece.x = drawn.minPoint().x, piece.right = drawn.maxPoint().x;
    piece.y = row.minPoint().y, piece.top = row.maxPoint().y;
  }
  return true;
}

bool AskForKind() {
  // Without flags an empty answer is allowed and comes back as RTNONE, which counts as agreeing to
  // the default.
  acedInitGet(0, L"D M");
  wchar_t answer[16] = L"";
  const int result = acedGetKword(g_mergeIntoParagraph ? L"\n[合并为单行文字(D)/合并为多行文字(M)]<M>:"
                                                       : L"\n[合并为单行文字(D)/合并为多行文字(M)]<D>:",
                                  answer);
  if (result == RTNORM) g_mergeIntoParagraph = *answer == L'M';
  return result != RTCAN;
}

}  // namespace

void TTextMerge() {
  TPickEntSet texts;
  if (SelectEntities(L"\n请选择要合并的文字段落<退出>: ", texts, TRBList(RTDXF0, L"TEXT,VEK_TEXT")) != RTNORM)
    return;
  std::vector<Piece> pieces;
  if (!Collect(texts, pieces)) return;
  // Reading order: the pieces of a row are joined from left to right, and the rows from top to
  // bottom.
  const auto rows = RowsOf(pieces);
  if (!AskForKind()) return;

  CString merged;
  for (const auto& row : rows) {
    CString line;
    for (const Piece* const piece : row) line += piece->text->GetText();
    // An empty row leaves no blank line in the paragraph. Rows that become a single line are
    // joined with nothing between them.
    if (line.IsEmpty()) continue;
    if (!merged.IsEmpty() && g_mergeIntoParagraph) merged += L"\r\n";
    merged += line;
  }

  // The leftmost piece of the top row lends its properties to the result.
  const TDbText& first = *rows.front().front()->text;
  // Upper left corner and width of all the pieces together, still in the level frame, and the
  // greatest height among them.
  double left = pieces[0].x, top = pieces[0].top, right = pieces[0].right, height = 0;
  for (const Piece& piece : pieces) {
    height = std::max(height, piece.text->GetHeight(kDrawn));
    left = std::min(left, piece.x);
    right = std::max(right, piece.right);
    top = std::max(top, piece.top);
  }
  const double angle = first.Layout2Wcs(first.GetRotation());
  // Undoes the turn made for measuring, so the corner comes back to its place in the drawing.
  const AcGeMatrix3d toWorld = AcGeMatrix3d::rotation(angle, AcGeVector3d::kZAxis);
  const AcGePoint3d corner = toWorld * AcGePoint3d(left, top, 0);
  std::unique_ptr<TDbText> text;
  if (g_mergeIntoParagraph) {
    auto paragraph = std::make_unique<TDbMText>();
    paragraph->CopyPropertiesFrom(&first);
    paragraph->SetText(merged);
    // For a greatest height of 300 the line space is 120.
    paragraph->SetLineSpace(0.4 * height, kDrawn);
    // As wide as the pieces were together, or wider if the merged text needs it. It comes after
    // the text has been set, because the shown width is that of the new contents.
    paragraph->SetPageWidth(std::max(right - left, paragraph->GetShowWidth()), kDrawn);
    text = std::move(paragraph);
  } else {
    text.reset(static_cast<TDbText*>(first.clone()));
    text->SetText(merged);
  }
  text->SetLocation(corner);

  TPickEntSet placed;
  // Whatever is added between begin and end is collected in placed, for dragging or for erasing it
  // again.
  placed.IncludeBegin();
  const AcDbObjectId id = VekExport::AddToCurrentSpace(text.get());
  // Once added, the text belongs to the drawing; if adding failed, the pointer keeps it and frees
  // it.
  if (!id.isNull()) text.release();
  placed.IncludeEnd();
  const int answer =
      VekExport::DragMovePickSet(placed, WcsToUcs(corner), L"\n移动到目标位置<替换原文字>:", nullptr, false);
  // A picked point leaves the merged text there, next to the untouched originals.
  if (answer == RTNORM) return;
  // Only Enter asks for the originals to be replaced. Any other answer, or a single locked
  // original, removes the new text and leaves the old ones as they were.
  if (answer != RTNONE ||
      std::any_of(texts.begin(), texts.end(), [](AcDbObjectId text) { return IsLockedForEdits(text); }))
    return placed.Erase();
  // In the place of the first text: a paragraph by the upper left corner, a line by its location,
  // since as a clone it has the same justification. The guard ends with this block, before the
  // originals are erased.
  if (const ObjectGuard<TDbText> replacing(id, AcDb::kForWrite); replacing) {
    const TextBox box = first.GetLocalBox();
    replacing->SetLocation(g_mergeIntoParagraph ? first.ToWorld(box.left, box.top) : first.GetLocation());
  }
  texts.Erase();
}
