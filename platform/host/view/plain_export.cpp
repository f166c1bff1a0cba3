// Copies drawings for other programs: lines, arcs, circles, polylines, solids and texts stand for what those
// don't know.
#include <filesystem>
#include <map>
#include <numbers>
#include <optional>
#include <set>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/dxf/drawing_file.h"
#include "platform/host/dxf/drawing_unit.h"
#include "platform/host/dxf/references.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/text/glyphs.h"
#include "platform/host/view/area_pieces.h"
#include "platform/host/view/plot.h"
#include "platform/windows/files/paths.h"

namespace {

// The ids are copied out and the table is closed before the return, so callers can open, change or
// erase records while they go through the list.
template <class Table>
std::vector<AcDbObjectId> RecordsOf(AcDbDatabase& drawing) {
  Table* table = nullptr;
  drawing.getSymbolTable(table, AcDb::kForRead);
  auto ids = table->RecordIds();
  table->close();
  return ids;
}

// The constructor does the whole job: it copies the drawing, then goes through its blocks and
// swaps entities for plain ones. What to draw is read from the source, which stays as it is;
// changes go to the target. CopyPlainly sets space_ and inOrder_ for one block, and Add fills
// them.
class PlainCopy {
 public:
  // whole: everything becomes plain, not only what other programs don't know.
  PlainCopy(const AcDbDatabase& source, bool whole) : source_(source), whole_(whole) {
    // This has to come first: InTarget and SourceBlock rely on the handles that the copy shares
    // with its source. The references must be known before the loop, which decides by them what is
    // erased.
    CopyDrawing(source, target_);
    blocks_ = RecordsOf<AcDbBlockTable>(target_);
    FindReferences();
    for (const auto id : blocks_)
      if (const auto* const block = SourceBlock(id)) {
        // When everything becomes plain, only layouts are needed, since the contents of other
        // blocks are drawn out where they are inserted. Otherwise just the blocks in references_
        // go, because their insertions are replaced by shapes.
        const bool isNeeded = whole_ ? block->isLayout() : !references_.contains(block->objectId());
        isNeeded ? CopyPlainly(*block) : target_.EraseOwned(id, true);
      }
    TakeOverRecords(target_);
    ReplaceFonts();
    KeepUnit(target_);
  }
  AcDbDatabase& Result() { return target_; }

 private:
  // All objects have the same handles in both drawings.
  AcDbObjectId InTarget(AcDbObjectId id) const {
    // Null stays null, so that an unset line type is still unset in the target.
    return id.isNull() ? id : AcDbObjectId(target_.Number(), id.Handle());
  }
  // Only the handle counts, so ids of either drawing will do: blocks_ holds those of the target,
  // block references give those of the source. Callers check for null.
  const AcDbBlockTableRecord* SourceBlock(AcDbObjectId id) const {
    return AcDbBlockTableRecord::cast(LiveObject({source_.Number(), id.Handle()}));
  }
  // Those that show nothing here stay: whoever gets the drawing may have their files.
  void FindReferences() {
    for (const auto id : blocks_) {
      const auto* const block = SourceBlock(id);
      if (!block || block->isFromExternalReference()) continue;
      for (const auto entity : block->EntityIds()) {
        const auto* const reference = AcDbBlockReference::cast(LiveObject(entity));
        const auto* const shown = reference ? SourceBlock(reference->blockTableRecord()) : nullptr;
        // One visible reference is enough to list a block. As the block is then erased,
        // BecomesPlain answers yes for its hidden references too, and Replace removes them without
        // drawing anything.
        if (shown && shown->isFromExternalReference() && !shown->EntityIds().empty() && IsShown(*reference))
          references_.insert(shown->objectId());
      }
    }
  }
  bool BecomesPlain(const AcDbEntity& entity) const {
    // Viewports stay even in a wholly plain copy.
    if (whole_) return !AcDbViewport::cast(&entity);
    const auto* const reference = AcDbBlockReference::cast(&entity);
    return CString(entity.DxfName()).Left(4) == L"VEK_" ||
           (reference && references_.contains(reference->blockTableRecord()));
  }

  // Shapes come to the places of the entities that drew them.
  void CopyPlainly(const AcDbBlockTableRecord& shown) {
    if (shown.isFromExternalReference()) return;
    std::vector<const AcDbEntity*> entities;
    for (const auto entity : shown.InDrawingOrder())
      if (const auto* const live = AcDbEntity::cast(LiveObject(entity))) entities.push_back(live);
    const auto becomesPlain = [this](const AcDbEntity* entity) { return BecomesPlain(*entity); };
    // A block with nothing to replace keeps its entities and their order just as they were copied.
    if (std::none_of(entities.begin(), entities.end(), becomesPlain)) return;
    // space_ points to what this guard holds open, so Add may only be called until this method
    // returns.
    const ObjectGuard<AcDbBlockTableRecord> block(InTarget(shown.objectId()), AcDb::kForWrite);
    space_ = block;
    inOrder_.clear();
    // Entities that stay are listed by their id in the target, and new pieces are listed by Add as
    // they come. If B of A, B, C turns into two lines, the order becomes A, line, line, C,
    // although the lines were appended to the block after C.
    for (const auto* const entity : entities)
      becomesPlain(entity) ? Replace(*entity) : inOrder_.push_back(InTarget(entity->objectId()));
    block->SetDrawingOrder(std::move(inOrder_));
  }

  void Replace(const AcDbEntity& entity) {
    // Erased before the test of visibility: a hidden entity must not remain in the copy either.
    target_.EraseOwned(InTarget(entity.objectId()), true);  // whatever layer it is on
    if (entity.visibility() == AcDb::kInvisible) return;
    Picture room;
    for (const auto& shape : PartByLayers(entity, room).shapes) CopyShape(shape);
  }

  // Nobody else has the file of this program's letters.
  void ReplaceFonts() {
    // The style keeps its id and only its font changes, so texts that use it need no change.
    for (const auto id : RecordsOf<AcDbTextStyleTable>(target_))
      if (const ObjectGuard<AcDbTextStyleTableRecord> style(id, AcDb::kForWrite);
          style && style->FileName().CompareNoCase(L"VEK.SHX") == 0)
        style->setFont(L"宋体", false, false, 134, 2);
  }

  // Looks that a piece has from the layer of another entity become its own.
  void Add(std::unique_ptr<AcDbEntity> entity, const ShapeLook& look) {
    entity->setLayer(InTarget(look.layer));
    const auto otherLayer = [&](AcDbObjectId id) {
      // Null when the look comes from the piece's own layer: it then stays "by layer" and follows
      // later changes of that layer.
      return id == look.layer ? nullptr : AcDbLayerTableRecord::cast(LiveObject(id));
    };
    // 256 means by layer. A piece on layer A that takes its colour from layer B, whose pen colour
    // is 3, gets 3 itself; if it takes it from A, it keeps 256.
    const auto* const colours = look.colour == 256 ? otherLayer(look.colourLayer) : nullptr;
    entity->SetDrawnColour(colours ? colours->PenColour() : look.colour);
    const auto* const linetypes = look.linetype.isNull() ? otherLayer(look.linetypeLayer) : nullptr;
    entity->setLinetype(InTarget(linetypes ? linetypes->linetypeObjectId() : look.linetype));
    entity->setLinetypeScale(look.linetypeScale);
    const auto* const weights = look.lineweight == -1 ? otherLayer(look.lineweightLayer) : nullptr;
    entity->setLineweight(weights ? weights->lineweight() : look.lineweight);
    AcCmTransparency transparency;
    transparency.setAlpha(look.alpha);
    entity->setTransparency(transparency);
    AcDbObjectId id;
    // Until the block has taken the entity, the unique_ptr owns it and deletes it on failure, and
    // it doesn't get into the order. Afterwards it is only closed, not deleted.
    if (space_->appendAcDbEntity(id, entity.get()) != Acad::eOk) return;
    entity.release()->close();
    inOrder_.push_back(id);
  }

  void CopyShape(const DrawnShape& shape) {
    if (shape.colour == -1 || shape.alpha == 0) return;  // plain entities neither hide others nor stay unseen
    // Whatever isn't a path is taken for a text, and std::get throws for anything else: a new kind
    // of shape needs its own branch here.
    if (const auto* path = std::get_if<DrawnPath>(&shape.shape))
      path->filled ? CopyArea(*path, shape) : CopyPath(*path, shape);
    else
      CopyText(std::get<DrawnText>(shape.shape), shape);
  }

  // The arc or circle that a path runs along from end to end.
  static std::optional<BulgeArc> RoundPath(const DrawnPath& path) {
    const auto& points = path.vertices;
    // A closed path has one more segment, back to its first vertex. Without a bulge for each
    // segment the path isn't round.
    const size_t segments = path.closed ? points.size() : points.size() - 1;
    if (path.bulges.size() < segments) return {};
    std::optional<BulgeArc> whole;
    for (size_t i = 0; i < segments; i++) {
      const auto& to = points[(i + 1) % points.size()];
      if (path.bulges[i] == 0 || points[i].isEqualTo(to)) return {};
      // A closed path over (0,0) and (2,0) with bulges 1 and 1 gives two half circles around
      // (1,0). Their sweeps add up to 2π, and AddRound makes a circle of them.
      const auto arc = ArcOfBulge(points[i], to, path.bulges[i]);
      if (!whole)
        whole = arc;
      else if (arc.centre.distanceTo(whole->centre) > 1e-6 * arc.radius || arc.sweep * whole->sweep < 0)
        return {};
      else
        whole->sweep += arc.sweep;
    }
    return whole;
  }

  void AddRound(const BulgeArc& arc, const ShapeLook& look) {
    if (std::abs(arc.sweep) > 2 * std::numbers::pi - 1e-9)
      return Add(std::make_unique<AcDbCircle>(arc.centre, AcGeVector3d::kZAxis, arc.radius), look);
    // Arcs run counterclockwise from start to end, so a clockwise one has its ends swapped: start
    // π/2 with sweep -π/2 becomes 0 to π/2.
    const double end = arc.startAngle + arc.sweep;
    Add(std::make_unique<AcDbArc>(arc.centre, arc.radius, std::min(arc.startAngle, end),
                                  std::max(arc.startAngle, end)),
        look);
  }

  void CopyPath(const DrawnPath& path, const ShapeLook& look) {
    const auto& points = path.vertices;
    const bool isThin = path.startWidth == 0 && path.endWidth == 0;
    if (points.size() == 1) return Add(std::make_unique<AcDbLine>(points[0], points[0]), look);
    // Asked before the straight line below, which would flatten an arc of two vertices. Arcs,
    // circles and lines can't carry a width, so wide paths become polylines.
    if (const auto round = isThin ? RoundPath(path) : std::nullopt) return AddRound(*round, look);
    if (points.size() == 2 && !path.closed && isThin)
      return Add(std::make_unique<AcDbLine>(points[0], points[1]), look);
    Add(PolylineAlong(path), look);
  }

  void CopyArea(const DrawnPath& path, const ShapeLook& look) {
    for (const auto& [a, b, c, d] : PiecesOf(path)) Add(std::make_unique<AcDbSolid>(a, b, c, d), look);
  }

  // Characters of one height and width stay together. Signs that only this program knows become lines.
  void CopyText(const DrawnText& text, const ShapeLook& look) {
    const auto glyphs = PlaceGlyphs(text.text, text.look, text.raw);
    for (size_t i = 0; i < glyphs.size();) {
      const auto& first = glyphs[i];
      if (first.length == 5) {
        CopySign(text, first, look);
        for (const auto& line : LinesAlong({first}, text.look.height)) {
          DrawnPath path;
          path.vertices = {text.origin + text.along * line.from + text.up * line.y,
                           text.origin + text.along * line.to + text.up * line.y};
          CopyPath(path, look);
        }
        i++;
        continue;
      }
      // The run ends at a sign or where the height or width of the glyphs changes, since one text
      // entity has a single height and width factor.
      size_t end = i + 1;
      while (end < glyphs.size() && glyphs[end].length != 5 && glyphs[end].wide == first.wide &&
             glyphs[end].high == first.high)
        end++;
      // Counted in characters, not glyphs, so those between two glyphs come along: from a glyph at
      // 2 to one at 9 of length 1 it is 9 + 1 - 2 = 8.
      const int length = glyphs[end - 1].first + glyphs[end - 1].length - first.first;
      CopyRun(text, text.text.Mid(first.first, length), first, look);
      i = end;
    }
  }

  void CopyRun(const DrawnText& text, const CString& characters, const PlacedGlyph& first,
               const ShapeLook& look) {
    // Blanks show nothing unless a line runs along them. Trim changes its string, hence the copy.
    if (first.lines == TextLines() && CString(characters).Trim().IsEmpty()) return;
    const auto& along = text.along;
    auto copy =
        std::make_unique<AcDbText>(text.origin + along * first.x, SwitchCodes(first.lines) + characters,
                                   StyleOf(text.look, characters), first.high, std::atan2(along.y, along.x));
    // upright is the part of up across the baseline, negative when the text is mirrored; lean is
    // the part along it. With along (1,0), up (1,1) and no oblique of its own, the text gets
    // atan(1) = 45°. If upright is 0, only the text's own oblique counts, which avoids a division
    // by zero.
    const double upright = along.x * text.up.y - along.y * text.up.x, lean = along.dotProduct(text.up);
    copy->setWidthFactor(first.wide / first.high);
    copy->setOblique(std::atan(std::tan(text.look.oblique) + (upright != 0 ? lean / std::abs(upright) : 0)));
    if (upright < 0) copy->mirrorInY(true);
    Add(std::move(copy), look);
  }

  void CopySign(const DrawnText& text, const PlacedGlyph& placed, const ShapeLook& look) {
    const double slant = std::tan(text.look.oblique);
    for (const auto& stroke : placed.glyph->strokes) {
      DrawnPath line;
      line.startWidth = line.endWidth = signPen * placed.high;
      for (const auto& p : stroke)
        line.vertices.push_back(text.origin +
                                text.along * (placed.x + p.x * placed.wide + p.y * placed.high * slant) +
                                text.up * (p.y * placed.high));
      CopyPath(line, look);
    }
  }

  // Every program finds a font for these typefaces, and with it Chinese characters. LibreCAD takes the name
  // of the style for one of its own fonts, up to the #: azomix has most Chinese characters, unicode the best
  // numbers.
  AcDbObjectId StyleOf(const TextLook& look, const CString& text) {
    const CString typeface = look.typeface.IsEmpty() ? CString(L"宋体") : look.typeface;
    const bool isChinese =
        std::any_of(text.Std().begin(), text.Std().end(), [](wchar_t sign) { return sign >= 0x2E80; });
    // A reference into the map: null for a new combination, and filled by table->add below, so the
    // next text with the same look finds the style. One sign from 0x2E80 on makes the whole text
    // count as Chinese.
    auto& style = styles_[{typeface, look.bold, look.italic, isChinese}];
    if (!style.isNull()) return style;
    AcDbTextStyleTable* table = nullptr;
    target_.getSymbolTable(table, AcDb::kForWrite);
    auto* record = new AcDbTextStyleTableRecord;
    // The drawing may already have styles with such names, so the number goes up until one is
    // free.
    do record->setName(Formatted(isChinese ? L"azomix#%d" : L"unicode#%d", ++lastStyle_));
    while (table->has(record->Name()));
    record->setFont(typeface, look.bold, look.italic, 134, 2);
    table->add(style, record);
    record->close();
    table->close();
    return style;
  }

  const AcDbDatabase& source_;
  const bool whole_;
  AcDbDatabase target_{false};
  std::vector<AcDbObjectId> blocks_;
  // Ids of the source, as its block references give them.
  std::set<AcDbObjectId> references_;      // blocks of other drawings that become plain
  AcDbBlockTableRecord* space_ = nullptr;  // that is filled now
  std::vector<AcDbObjectId> inOrder_;      // its entities
  std::map<std::tuple<CString, bool, bool, bool>, AcDbObjectId> styles_;
  int lastStyle_ = 0;
};

}  // namespace

// Saving over an attached drawing would replace what this one shows, so ExportDrawing asks before
// it copies anything.
static bool IsAttached(AcDbDatabase& drawing, const CString& file) {
  const auto ids = RecordsOf<AcDbBlockTable>(drawing);
  return std::any_of(ids.begin(), ids.end(), [&](AcDbObjectId id) {
    const auto* const block = AcDbBlockTableRecord::cast(LiveObject(id));
    return block && IsSameFile(ShownFile(*block), file);
  });
}

// Returns an empty string on success, otherwise a message for the user.
CString ExportDrawing(AcDbDatabase& drawing, const CString& path, bool plain) {
  // Made absolute so that the comparison with attached files and the saving use the same full
  // path.
  const auto file = SystemPath(std::filesystem::absolute(ToUtf8(path.Std())).string());
  if (IsAttached(drawing, file)) return path + L": 该图形已附着，不能覆盖";
  PlainCopy copy(drawing, plain);
  if (copy.Result().saveAs(file) == Acad::eOk) return CString();
  const auto& reason = copy.Result().LastMessage();
  return reason.IsEmpty() ? L"Cannot write " + path : reason;
}
