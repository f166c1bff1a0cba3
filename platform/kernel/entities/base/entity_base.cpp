// The operations that all entities of the package share. FindSubText and ReplaceSubText stand in
// text_search.cpp.
#include "platform/kernel/entities/base/entity_base.h"

#include <cmath>

#include "platform/host/drawing/filer.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/hatch.h"
#include "platform/host/entities/lines.h"
#include "platform/host/entities/polyline.h"
#include "platform/kernel/services/adding.h"
#include "platform/kernel/services/entity_sets.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/records.h"
#include "platform/kernel/services/scale.h"
#include "platform/kernel/services/wide_text.h"

VEK_ABSTRACT_CLASS_BODY(TDbEntity, AcDbEntity)
VEK_ABSTRACT_CLASS_BODY(TDbCurveEntity, AcDbCurve)

double PlanScale(const AcGeMatrix3d& m) {
  // The length of the transformed x axis in plan. Rounding in a turn can leave it a hair off 1,
  // which would defeat the exact comparison in GrowWithLook.
  const double scale = std::hypot(m(0, 0), m(1, 0));
  return std::abs(scale - 1) < 1e-12 ? 1 : scale;
}

void ZYGiExplodeDrawBase::Piece(std::unique_ptr<AcDbEntity> piece, int colour) {
  // Without a layer or colour set here, the piece keeps a null layer or gets colour 0, and Explode
  // later fills in those of the whole entity.
  if (!layer_.isNull()) piece->setLayer(layer_);
  piece->setColorIndex(colour ? colour : colour_);
  Take(std::move(piece));
}

void ZYGiExplodeDrawBase::Line(const TADSGePoint3d& from, const TADSGePoint3d& to) {
  // Only a target that shows widths gets a polyline; exploding yields a plain LINE.
  if (width_ > 0 && ShowsWidth()) return Polyline({from, to}, {}, false, width_);
  Piece(std::make_unique<AcDbLine>(from, to));
}

void ZYGiExplodeDrawBase::Leader(const TADSGePoint3d& from, const TADSGePoint3d& to) {
  // The aim holds until this method returns, when the destructor of Aiming restores the earlier
  // one.
  const Aiming aiming(*this, Aim::Start);
  Line(from, to);
}

void ZYGiExplodeDrawBase::Arc(const TADSGePoint3d& centre, double radius, double startAngle,
                              double endAngle) {
  auto arc = std::make_unique<AcDbArc>(centre, radius, startAngle, endAngle);
  if (width_ <= 0 || !ShowsWidth()) return Piece(std::move(arc));
  AcGePoint3d start, end;
  arc->getStartPoint(start), arc->getEndPoint(end);
  // A quarter circle has the bulge tan(22.5 degrees), about 0.414.
  Polyline({start, end}, {std::tan(arc->totalAngle() / 4)}, false, width_);
}

void ZYGiExplodeDrawBase::Circle(const TADSGePoint3d& centre, double radius) {
  const AcGeVector3d side(radius, 0, 0);
  // Two half circles, each of bulge 1, close into the full circle.
  if (width_ > 0 && ShowsWidth()) return Polyline({centre - side, centre + side}, {1, 1}, true, width_);
  Piece(std::make_unique<AcDbCircle>(centre, AcGeVector3d::kZAxis, radius));
}

void ZYGiExplodeDrawBase::Polyline(const std::vector<AcGePoint3d>& vertices,
                                   const std::vector<double>& bulges, bool closed, double width) {
  auto path = std::make_unique<AcDbPolyline>();
  for (size_t i = 0; i < vertices.size(); i++)
    path->addVertexAt(static_cast<unsigned>(i), {vertices[i].x, vertices[i].y},
                      i < bulges.size() ? bulges[i] : 0);
  path->setClosed(closed);
  path->setConstantWidth(width);
  // The vertices are stored in plan, so the height of the first one serves for the whole path.
  if (!vertices.empty()) path->setElevation(vertices[0].z);
  Piece(std::move(path));
}

void ZYGiExplodeDrawBase::Fill(const std::vector<AcGePoint3d>& outline) {
  if (outline.size() == 3) return Piece(std::make_unique<AcDbSolid>(outline[0], outline[1], outline[2]));
  // A SOLID takes its last two corners crosswise; handed over in outline order, the quadrilateral
  // would be drawn as a bow tie.
  if (outline.size() == 4)
    return Piece(std::make_unique<AcDbSolid>(outline[0], outline[1], outline[3], outline[2]));
  auto area = std::make_unique<AcDbHatch>();
  DrawnPath loop;
  loop.vertices = outline;
  loop.closed = loop.filled = true;
  area->AppendLoop(loop);
  Piece(std::move(area));
}

TADSGePoint3d ZYGiExplodeDrawBase::Base2Align(int alignment, const TADSGePoint3d& base,
                                              const TADSGePoint3d& size) {
  if (alignment < kTL || alignment > kBR) return base;
  // The nine places run row by row from the top left. For a size of 100 by 20, kTL adds (0, 20),
  // kMC (50, 10) and kBR (100, 0); other alignments return the base as it is.
  const int column = (alignment - 1) % 3, row = (alignment - 1) / 3;
  return {base.x + size.x * column / 2, base.y + size.y * (2 - row) / 2, base.z};
}

TEntityBase::TEntityBase() : printScale_(DocGetPScale()) {}

TEntityBase* TEntityBase::Cast(const AcRxObject* object) {
  // The cast goes across to a sibling base of the same object, which needs dynamic_cast. It also
  // drops const, so the caller must respect how the object was opened.
  return const_cast<TEntityBase*>(dynamic_cast<const TEntityBase*>(object));
}

AcDbEntity* TEntityBase::AsEntity() {
  // The methods below use the result unchecked, so a class derived from TEntityBase must also be
  // an AcDbEntity, as TDbEntity and TDbCurveEntity are.
  return dynamic_cast<AcDbEntity*>(this);
}
const AcDbEntity* TEntityBase::AsEntity() const {
  return dynamic_cast<const AcDbEntity*>(this);
}

void TEntityBase::SetLayoutRotation(double angle) {
  AsEntity()->assertWriteEnabled();
  layoutRotation_ = angle;
}

void TEntityBase::SetPScale(double scale) {
  AsEntity()->assertWriteEnabled();
  printScale_ = scale;
}

double TEntityBase::Millimetres(double length) const {
  // A size kept by the entity itself goes before that of its drawing.
  return millimetre_ > 0 ? length * millimetre_ : FromMillimetres(length, SourceDrawing(*AsEntity()));
}

void TEntityBase::GrowWithLook(const AcGeMatrix3d& m) {
  const double scale = PlanScale(m);
  printScale_ *= scale;
  // From millimetres to metres or back: then it is as large as its new drawing has it.
  const bool followsDrawing = millimetre_ <= 0 && ChangeOfUnit(scale) != 1;
  // Millimetres(1) gives the size in force so far, be it the drawing's or an own one. If that is
  // 1, scaling by 2 stores 2, and from then on the entity no longer follows its drawing.
  if (scale != 1 && !followsDrawing) millimetre_ = Millimetres(1) * scale;
}

AcDbObjectId TEntityBase::TextStyleOr(AcDbObjectId style) const {
  return style.isNull() ? FindRecordFor<AcDbTextStyleTable>(*AsEntity(), L"STANDARD") : style;
}

void TEntityBase::FileBaseFields(AcDbDwgFiler& filer) {
  filer.Angle("layoutRotation", 51, layoutRotation_);
  filer.Field("printScale", 49, printScale_);
  // Written as a negation so that NaN is caught along with zero and negative values; ToPaper
  // divides by this scale.
  if (!(printScale_ > 0)) printScale_ = 1;  // of a damaged file
  filer.Optional("millimetre", 40, millimetre_, 0.0);
}

void TEntityBase::TurnLayout(const AcGeMatrix3d& m) {
  // The first column of the matrix is the image of the x axis, so a turn by 30 degrees adds 30
  // degrees. The sum is not brought back into one turn.
  if (!m.IsMirroring()) layoutRotation_ += std::atan2(m(1, 0), m(0, 0));
}

TSubText* TEntityBase::GetSubTextAt(const TADSGePoint3d& point) const {
  for (int i = 0; i < GetSubTextNum(); i++) {
    // Texts that are not hit are freed at the end of their round; release hands just the one found
    // to the caller. Where texts overlap, the lowest index wins.
    std::unique_ptr<TSubText> text(GetSubText(i));
    if (!text) continue;
    TADSGePoint3d low, high;
    text->GetExtent2d(low, high);
    const AcGePoint3d centre = (low + high) / 2;
    AcGePoint3d turned = point;
    // Instead of turning the box, the point is turned back about the box's centre, so that plain
    // comparisons with the upright box will do.
    turned.rotateBy(-GetSubTextRotation(i), AcGeVector3d::kZAxis, centre);
    if (turned.x >= low.x && turned.x <= high.x && turned.y >= low.y && turned.y <= high.y)
      return text.release();
  }
  return nullptr;
}

CString TEntityBase::GetStoredText(int index) const {
  const std::unique_ptr<TSubText> text(GetSubText(index));
  return text ? text->GetText() : CString();
}

void TEntityBase::ApplyTextConverter(TextConverter convert, void* context) {
  for (int i = 0; i < GetSubTextNum(); i++) {
    TWCString converted;
    // The earlier sub-text with the same stored string has been converted already; a second pass
    // would convert the result again.
    if (IsRepeated(i)) continue;
    // What stays as it is stays measured, and as exact as it was.
    const CString stored = GetStoredText(i);
    if (convert(stored, converted, context) == RTNORM && converted != stored) SetSubText(i, converted);
  }
}

// A piece without a lineweight or a line type has that of the whole.
static void TakeLineLook(AcDbEntity& piece, int weight, AcDbObjectId linetype, double scale) {
  if (piece.lineweight() == -1) piece.setLineweight(weight);
  // A piece with its own line type also keeps its own scale; otherwise the two scales multiply,
  // even when the whole has no line type to give.
  if (!piece.linetypeId().isNull()) return;
  if (!linetype.isNull()) piece.setLinetype(linetype);
  piece.setLinetypeScale(piece.linetypeScale() * scale);
}

Acad::ErrorStatus TEntityBase::Explode(AcArray<void*>& pieces) const {
  // The array may already hold entities of the caller; those before this index must not be
  // touched.
  const int first = pieces.length();
  ZYGiExplodeDraw target(pieces);
  const auto status = ExplodeOrDraw(target);
  const AcDbEntity* whole = AsEntity();
  for (int i = first; i < pieces.length(); i++) {
    auto* piece = static_cast<AcDbEntity*>(pieces[i]);
    if (piece->layerId().isNull() && !whole->layerId().isNull()) piece->setLayer(whole->layerId());
    // Colour 0 means that of the whole, and it must be settled here because the pieces go on
    // without the entity.
    if (piece->colorIndex() == 0) piece->setColorIndex(whole->colorIndex());
    TakeLineLook(*piece, whole->lineweight(), whole->linetypeId(), whole->linetypeScale());
    piece->setVisibility(whole->visibility());
  }
  // The status comes last, so pieces collected before a failure are also completed and stay in the
  // array for the caller to free.
  return status;
}

int TEntityBase::GetExtents2d(TADSGePoint3d& low, TADSGePoint3d& high) const {
  AcDbExtents extents;
  // On failure low and high keep what the caller had in them.
  if (AsEntity()->getGeomExtents(extents) != Acad::eOk) return RTERROR;
  low = extents.minPoint();
  high = extents.maxPoint();
  return RTNORM;
}

TADSGePoint3d TEntityBase::GetGripPoint(int index) const {
  AcGePoint3dArray grips;
  AsEntity()->getGripPoints(grips);
  // An index outside the grips gives a default point and no error.
  return index >= 0 && index < static_cast<int>(grips.size()) ? TADSGePoint3d(grips[index]) : TADSGePoint3d();
}

void TEntityBase::CopyPropertiesFrom(const TEntityBase* source, int) {
  // Copying from itself or from null changes nothing. The mask is not looked at here.
  if (!source || source == this) return;
  AsEntity()->setPropertiesFrom(source->AsEntity());
  SetLayoutRotation(source->layoutRotation_);
  SetPScale(source->printScale_);
}

namespace {

// The default layer holds unless the caller chose one; layer 0 counts as no choice.
void PutOnDefaultLayer(const TEntityBase& base, AcDbEntity& entity) {
  const wchar_t* layer = base.GetDefaultLayer();
  if (!layer || !g_bTextDefaultLayer) return;
  if (!entity.layerId().isNull() && entity.layer() != L"0") return;
  const AcDbObjectId id = InitLayer(layer, base.GetDefaultLayerColour());
  if (!id.isNull()) entity.setLayer(id);
}

}  // namespace

TEntitySet TEntityBase::AddToMSpace(int close) {
  AcDbEntity* entity = AsEntity();
  // An entity with an id is already in a drawing; its id is returned without changing its layer or
  // looking at close.
  if (!entity->objectId().isNull()) return TEntitySet(entity->objectId());
  // The layer is settled while the entity is still free, before it is added.
  PutOnDefaultLayer(*this, *entity);
  return TEntitySet(VekExport::AddToModelSpace(entity, close));
}

TEntitySet TEntityBase::AddToCSpace(int close) {
  AcDbEntity* entity = AsEntity();
  if (!entity->objectId().isNull()) return TEntitySet(entity->objectId());
  PutOnDefaultLayer(*this, *entity);
  return TEntitySet(VekExport::AddToCurrentSpace(entity, close));
}

AcDbObjectId TDbEntity::InitLayer(const wchar_t* name, int colour) {
  // The leading :: picks the free function; without it the method would call itself.
  return ::InitLayer(name, colour);
}
AcDbObjectId TDbCurveEntity::InitLayer(const wchar_t* name, int colour) {
  return ::InitLayer(name, colour);
}

void TDbEntity::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  FileBaseFields(filer);
}

void TDbCurveEntity::FileFields(AcDbDwgFiler& filer) {
  AcDbCurve::FileFields(filer);
  FileBaseFields(filer);
}

bool TDbEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  ZYGiWorldViewportDraw target(draw);
  // Drawing runs the same ExplodeOrDraw as exploding does, just with another target, so a change
  // there shows in both.
  return ExplodeOrDraw(target) == Acad::eOk;
}

bool TDbCurveEntity::subWorldDraw(AcGiWorldDraw* draw) const {
  ZYGiWorldViewportDraw target(draw);
  return ExplodeOrDraw(target) == Acad::eOk;
}

Acad::ErrorStatus TDbEntity::subExplode(AcArray<void*>& pieces) const {
  return Explode(pieces);
}
Acad::ErrorStatus TDbCurveEntity::subExplode(AcArray<void*>& pieces) const {
  return Explode(pieces);
}

void ZYGiExplodeDraw::Take(std::unique_ptr<AcDbEntity> piece) {
  // The array holds bare pointers and frees nothing, so ownership passes to whoever called for the
  // explosion.
  pieces_.append(piece.release());
}

void ZYGiExplodeDraw::DrawEntity(const AcDbEntity* piece) {
  // The caller keeps its piece, so a clone is stored. It must be cast to AcDbEntity before it
  // turns into void*, because Explode casts it back to exactly that type.
  if (piece) pieces_.append(static_cast<AcDbEntity*>(piece->clone()));
}

ZYGiWorldViewportDraw::ZYGiWorldViewportDraw(AcGiWorldDraw* draw) : draw_(draw) {
  // Starts from the aim already in force, so that an entity drawn inside another keeps the outer
  // one until an Aiming changes it.
  aim_ = draw->subEntityTraits().aim;
}

void ZYGiWorldViewportDraw::Take(std::unique_ptr<AcDbEntity> piece) {
  const AcGiSubEntityTraits& whole = draw_->subEntityTraits();
  TakeLineLook(*piece, whole.lineweight, whole.linetype, whole.linetypeScale);
  // The piece is drawn at once and destroyed when this method returns.
  DrawEntity(piece.get());
}

void ZYGiWorldViewportDraw::DrawEntity(const AcDbEntity* piece) {
  // Aiming changes just the field of this target, so the aim is handed to the traits anew before
  // each piece.
  draw_->subEntityTraits().aim = aim_;
  if (piece) draw_->geometry().draw(piece);
}
