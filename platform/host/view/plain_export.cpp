// Rebuilds a drawing from what its entities draw, with nothing but lines, arcs, circles, polylines and texts.
#include <filesystem>
#include <map>
#include <numbers>
#include <optional>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/colours.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/layout.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/dxf/drawing_unit.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/host/entities/texts.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/text/glyphs.h"
#include "platform/host/view/area_pieces.h"
#include "platform/host/view/plot.h"
#include "platform/windows/files/paths.h"

namespace {

class PlainCopy {
 public:
  explicit PlainCopy(AcDbDatabase& source) : source_(source) {
    CopyRecords<AcDbLinetypeTable, AcDbLinetypeTableRecord>();
    CopyRecords<AcDbLayerTable, AcDbLayerTableRecord>();
    target_.setLtscale(source.ltscale());
    target_.setPsltscale(source.psltscale());
    target_.setInsunits(source.insunits());
    KeepUnit(target_);
    CopySpace(source.ModelSpaceId(), target_.ModelSpaceId());
    CopyLayouts();
  }
  AcDbDatabase& Result() { return target_; }

 private:
  template <class Table, class Record>
  void CopyRecords() {
    Table *from = nullptr, *to = nullptr;
    if (source_.getSymbolTable(from, AcDb::kForRead) != Acad::eOk) return;
    target_.getSymbolTable(to, AcDb::kForWrite);
    for (const auto id : from->RecordIds()) {
      const auto* record = Record::cast(LiveObject(id));
      if (!record) continue;
      auto& copied = records_[id];
      CString name = record->Name();
      name.Replace(L"|", L"$0$");  // the layers of other drawings belong to this one now
      if (to->getAt(name, copied) == Acad::eOk) {
        ObjectGuard<Record> standing(copied, AcDb::kForWrite);
        Take(*standing, *record);
      } else {
        auto* made = new Record;
        made->setName(name);
        Take(*made, *record);
        to->add(copied, made);
        made->close();
      }
    }
    to->close();
    from->close();
  }
  void Take(AcDbLinetypeTableRecord& to, const AcDbLinetypeTableRecord& from) {
    auto dashes = from.Dashes();
    for (auto& dash : dashes) {
      if (!(dash.type & AcDbLinetypeTableRecord::Dash::Text)) dash.type = 0;  // signs of a font file
      if (dash.type == 0) continue;
      dash.scale = dash.Height();
      dash.style = StyleOf(LookOfStyle(dash.style, 1));
    }
    to.SetDashes(from.Description(), dashes);
  }
  void Take(AcDbLayerTableRecord& to, const AcDbLayerTableRecord& from) {
    const int colour = from.PenColour();
    to.setColorIndex(colour < 0x1000000 ? colour : IndexOfColour(colour & 0xFFFFFF));
    to.setLinetypeObjectId(records_[from.linetypeObjectId()]);
    to.setLineweight(from.lineweight());
    to.setIsOff(from.isOff());
    // The current layer cannot be frozen.
    if (to.setIsFrozen(from.isFrozen()) != Acad::eOk) to.setIsOff(true);
    to.setIsPlottable(from.isPlottable());
  }

  void CopyLayouts() {
    const auto own = LayoutsOf(target_);
    for (const auto id : LayoutsOf(source_)) {
      const auto* layout = AcDbLayout::cast(LiveObject(id));
      if (!layout || layout->getBlockTableRecordId() == source_.ModelSpaceId()) continue;
      auto copied = FindLayout(target_, layout->Name());
      if (copied.isNull()) AddLayout(target_, layout->Name(), copied);
      ObjectGuard<AcDbLayout> sheet(copied, AcDb::kForWrite);
      if (!sheet) continue;
      sheet->SetPaperSize(layout->PaperWidth(), layout->PaperHeight());
      CopySpace(layout->getBlockTableRecordId(), sheet->getBlockTableRecordId());
      sheet.Close();
      SetCurrentLayout(target_, layout->Name());
    }
    // What a new drawing has of its own goes, unless it took the place of a sheet.
    for (const auto id : own)
      if (const CString name = AcDbLayout::cast(LiveObject(id))->Name(); FindLayout(source_, name).isNull())
        EraseLayout(target_, name);
    const auto* current = AcDbLayout::cast(LiveObject(CurrentLayout(source_)));
    if (current) SetCurrentLayout(target_, current->Name());
  }

  void CopySpace(AcDbObjectId from, AcDbObjectId to) {
    const auto* space = AcDbBlockTableRecord::cast(LiveObject(from));
    ObjectGuard<AcDbBlockTableRecord> open(to, AcDb::kForWrite);
    if (!space || !open) return;
    space_ = open.Get();
    for (const auto id : space->InDrawingOrder()) {
      const auto* entity = AcDbEntity::cast(LiveObject(id));
      if (!entity || entity->visibility() == AcDb::kInvisible) continue;
      if (const auto* viewport = AcDbViewport::cast(entity)) {
        if (viewport->number() != 1) CopyViewport(*viewport);
        continue;
      }
      Picture room;
      for (const auto& shape : PartByLayers(*entity, room).shapes) CopyShape(shape);
    }
  }

  void CopyViewport(const AcDbViewport& viewport) {
    auto copy = std::make_unique<AcDbViewport>();
    copy->setNumber(viewport.number());
    copy->setCenterPoint(viewport.centerPoint());
    copy->setWidth(viewport.width());
    copy->setHeight(viewport.height());
    copy->setCustomScale(viewport.customScale());
    copy->setViewCenter(viewport.viewCenter());
    copy->setTwistAngle(viewport.twistAngle());
    std::vector<AcDbObjectId> frozen;
    for (const auto layer : viewport.FrozenLayers()) frozen.push_back(records_[layer]);
    copy->SetFrozenLayers(frozen);
    ShapeLook look;
    look.layer = viewport.layerId();
    look.colour = viewport.DrawnColour();
    look.lineweight = viewport.lineweight();
    Add(std::move(copy), look);
  }

  // Looks that a piece has from the layer of another entity become its own.
  void Add(std::unique_ptr<AcDbEntity> entity, const ShapeLook& look) {
    const auto layer = records_.find(look.layer);
    entity->setLayer(layer == records_.end() ? target_.FindLayer(L"0") : layer->second);
    const auto otherLayer = [&](AcDbObjectId id) {
      return id == look.layer ? nullptr : AcDbLayerTableRecord::cast(LiveObject(id));
    };
    const auto* const colours = look.colour == 256 ? otherLayer(look.colourLayer) : nullptr;
    const int colour = colours ? colours->PenColour() : look.colour;
    entity->setColorIndex(colour < 0x1000000 ? colour : IndexOfColour(colour & 0xFFFFFF));
    const auto* const linetypes = look.linetype.isNull() ? otherLayer(look.linetypeLayer) : nullptr;
    const auto linetype = records_.find(linetypes ? linetypes->linetypeObjectId() : look.linetype);
    if (linetype != records_.end()) entity->setLinetype(linetype->second);
    entity->setLinetypeScale(look.linetypeScale);
    const auto* const weights = look.lineweight == -1 ? otherLayer(look.lineweightLayer) : nullptr;
    entity->setLineweight(weights ? weights->lineweight() : look.lineweight);
    AcCmTransparency transparency;
    transparency.setAlpha(look.alpha);
    entity->setTransparency(transparency);
    if (space_->appendAcDbEntity(entity.get()) == Acad::eOk) entity.release()->close();
  }

  void CopyShape(const DrawnShape& shape) {
    if (shape.colour == -1 || shape.alpha == 0) return;  // plain entities neither hide others nor stay unseen
    if (const auto* path = std::get_if<DrawnPath>(&shape.shape))
      path->filled ? CopyArea(*path, shape) : CopyPath(*path, shape);
    else
      CopyText(std::get<DrawnText>(shape.shape), shape);
  }

  // The arc or circle that a path runs along from end to end.
  static std::optional<BulgeArc> RoundPath(const DrawnPath& path) {
    const auto& points = path.vertices;
    const size_t segments = path.closed ? points.size() : points.size() - 1;
    if (path.bulges.size() < segments) return {};
    std::optional<BulgeArc> whole;
    for (size_t i = 0; i < segments; i++) {
      const auto& to = points[(i + 1) % points.size()];
      if (path.bulges[i] == 0 || points[i].isEqualTo(to)) return {};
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
    const double end = arc.startAngle + arc.sweep;
    Add(std::make_unique<AcDbArc>(arc.centre, arc.radius, std::min(arc.startAngle, end),
                                  std::max(arc.startAngle, end)),
        look);
  }

  void CopyPath(const DrawnPath& path, const ShapeLook& look) {
    const auto& points = path.vertices;
    const bool isThin = path.startWidth == 0 && path.endWidth == 0;
    if (points.size() == 1) return Add(std::make_unique<AcDbLine>(points[0], points[0]), look);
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
      size_t end = i + 1;
      while (end < glyphs.size() && glyphs[end].length != 5 && glyphs[end].wide == first.wide &&
             glyphs[end].high == first.high)
        end++;
      const int length = glyphs[end - 1].first + glyphs[end - 1].length - first.first;
      CopyRun(text, text.text.Mid(first.first, length), first, look);
      i = end;
    }
  }

  void CopyRun(const DrawnText& text, const CString& characters, const PlacedGlyph& first,
               const ShapeLook& look) {
    if (first.lines == TextLines() && CString(characters).Trim().IsEmpty()) return;
    const auto& along = text.along;
    auto copy =
        std::make_unique<AcDbText>(text.origin + along * first.x, SwitchCodes(first.lines) + characters,
                                   StyleOf(text.look), first.high, std::atan2(along.y, along.x));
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

  // Every program finds a font for these names, and with it Chinese characters.
  AcDbObjectId StyleOf(const TextLook& look) {
    const CString typeface = look.typeface.IsEmpty() ? CString(L"宋体") : look.typeface;
    auto& style = styles_[{typeface, look.bold, look.italic}];
    if (!style.isNull()) return style;
    AcDbTextStyleTable* table = nullptr;
    target_.getSymbolTable(table, AcDb::kForWrite);
    auto* record = new AcDbTextStyleTableRecord;
    const CString name = Formatted(L"TEXT%d", static_cast<int>(styles_.size()));
    record->setName(name);
    record->setFont(typeface, look.bold, look.italic, 134, 2);
    table->add(style, record);
    record->close();
    table->close();
    return style;
  }

  AcDbDatabase& source_;
  AcDbDatabase target_;
  AcDbBlockTableRecord* space_ = nullptr;
  std::map<AcDbObjectId, AcDbObjectId> records_;  // layers and line types
  std::map<std::tuple<CString, bool, bool>, AcDbObjectId> styles_;
};

}  // namespace

CString ExportPlainDrawing(AcDbDatabase& drawing, const CString& path) {
  PlainCopy copy(drawing);
  const auto file = SystemPath(std::filesystem::absolute(ToUtf8(path.Std())).string());
  if (copy.Result().saveAs(file) == Acad::eOk) return CString();
  const auto& reason = copy.Result().LastMessage();
  return reason.IsEmpty() ? L"Cannot write " + path : reason;
}
