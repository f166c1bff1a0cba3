// What all dimensions share: their data, the text, and the look that follows from them.
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/entities/arcs.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/dimension_look.h"
#include "platform/host/entities/dimensions.h"
#include "platform/host/entities/lines.h"
#include "platform/windows/base/rounded_text.h"

// Turns the fields that dimensions share into drawable entities on demand. Questions about the
// look, from the measured value to the explosion, go through Renewed, which rebuilds a cache once
// the dimension or a definition has changed: it settles the style, has the kind's Compute add
// lines and arrows to a DimensionPicture, and puts the text last. A look brought from elsewhere
// takes the place of the computed pieces while LookSource still matches keptFor_. Setters call
// assertWriteEnabled before they change a field, and code that reads the look straight from cache_
// must have called Renewed first.
VEK_ABSTRACT_CLASS_BODY(AcDbDimension, AcDbEntity)

using std::numbers::pi;

// One finished answer of Renewed, good as long as both counters below still equal the present
// ones.
struct AcDbDimension::Cache {
  DimensionPicture look;
  uint32_t changes;
  uint64_t definitions;
  AcDbObjectId block;                                 // shows the look; null until somebody asked for it
  std::unique_ptr<AcDbDimStyleTableRecord> settings;  // when it has some of its own
  // The answer of KeepsLook at the time of renewal, so that drawing need not summarise all fields
  // again.
  bool keepsLook = false;
};

Acad::ErrorStatus AcDbDimension::setDimensionStyle(AcDbObjectId style) {
  assertWriteEnabled();
  style_ = style;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbDimension::setDimensionText(const wchar_t* text) {
  assertWriteEnabled();
  text_ = text;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbDimension::setTextPosition(const AcGePoint3d& position) {
  assertWriteEnabled();
  textPosition_ = position;
  // From here on Renewed puts the stored position over the one that Compute finds.
  textMoved_ = true;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbDimension::SetPoint(AcGePoint3d& point, const AcGePoint3d& value) {
  assertWriteEnabled();
  point = value;
  // Runs after the assignment, because a kind may derive other points from the one just set.
  PointsChanged();
  return Acad::eOk;
}

double AcDbDimension::measurement() const {
  return Renewed().look.measurement;
}
AcGePoint3d AcDbDimension::textPosition() const {
  return Renewed().look.textPosition;
}
const std::vector<std::unique_ptr<AcDbEntity>>& AcDbDimension::Pieces() const {
  // The condition calls Renewed before cache_ is read; turned round, cache_ could be null or old.
  return Renewed().keepsLook ? keptLook_ : cache_->look.pieces;
}
const AcDbDimStyleTableRecord& AcDbDimension::Settings() const {
  return *Renewed().look.style;
}

// The look.

void DimensionPicture::Line(const AcGePoint3d& from, const AcGePoint3d& to, int colour) {
  auto line = std::make_unique<AcDbLine>(from, to);
  line->setColorIndex(colour);
  pieces.push_back(std::move(line));
}

void DimensionPicture::Arc(const AcGePoint3d& centre, double radius, double startAngle, double sweep) {
  // An arc runs counter-clockwise from its start to its end, so a negative sweep swaps the two:
  // start 1.0 with sweep -0.5 becomes the arc from 0.5 to 1.0.
  auto arc = sweep < 0 ? std::make_unique<AcDbArc>(centre, radius, startAngle + sweep, startAngle)
                       : std::make_unique<AcDbArc>(centre, radius, startAngle, startAngle + sweep);
  arc->setColorIndex(style->dimclrd());
  pieces.push_back(std::move(arc));
}

void DimensionPicture::Arrow(const AcGePoint3d& at, const AcGeVector3d& direction, bool isSecond) {
  if (style->dimtsz() > 0) {
    // With direction (1, 0) and DIMTSZ 2.5 at scale 1 the tick runs from (-2.5, -2.5) to (2.5,
    // 2.5) about its point. AimOf knows ticks by this length, 2 * sqrt(2) * 2.5 = 7.07, so both
    // must change together.
    const auto stroke = (direction + direction.perpVector()) * (style->dimtsz() * scale);
    return Line(at - stroke, at + stroke, style->dimclrd());
  }
  const double size = style->dimasz() * scale;
  const auto shown = !style->dimsah() ? style->dimblk() : isSecond ? style->dimblk2() : style->dimblk1();
  // Without a live block the arrow falls through to the filled triangle below.
  if (const auto* const block = AcDbBlockTableRecord::cast(LiveObject(shown))) {
    auto arrow = std::make_unique<AcDbBlockReference>(at, block->objectId());
    arrow->setScaleFactors({size, size, size});
    arrow->setRotation(AcGeVector2d(direction.x, direction.y).angle());
    arrow->setColorIndex(style->dimclrd());
    pieces.push_back(std::move(arrow));
    return;
  }
  // The tip is at the point and the base lies one size behind it, a third as wide as the arrow is
  // long: size 3 gives a base of 0.5 to either side.
  const auto back = at - direction * size, aside = AcGePoint3d() + direction.perpVector() * (size / 6);
  auto arrow = std::make_unique<AcDbSolid>(back + aside.asVector(), back - aside.asVector(), at);
  arrow->setColorIndex(style->dimclrd());
  pieces.push_back(std::move(arrow));
}

void DimensionPicture::ExtensionLine(const AcGePoint3d& from, const AcGePoint3d& onLine) {
  const auto direction = (onLine - from).normal();
  const double offset = style->dimexo() * scale;
  // Leaves out a line that the gap would swallow, and with it coinciding points, which have no
  // direction. Otherwise, with 10 units between the points, DIMEXO 0.6, DIMEXE 1.25 and scale 2,
  // the line runs from 1.2 to 12.5.
  if (from.distanceTo(onLine) <= offset) return;
  Line(from + direction * offset, onLine + direction * (style->dimexe() * scale), style->dimclre());
}

void DimensionPicture::PlaceText(const AcGePoint3d& on, const AcGeVector3d& along) {
  textRotation = AcGeVector2d(along.x, along.y).angle();
  // Turned before the rise is applied, so that the text lands above the line as one reads it. A
  // line running towards (-1, 0) has angle pi, which becomes 0; with DIMGAP 0.5, DIMTXT 2.5 and
  // scale 1 the text then stands 1.75 higher.
  if (!IsReadable(textRotation)) textRotation -= pi;
  const double rise = style->dimtad() == 0 ? 0 : (style->dimgap() + style->dimtxt() / 2) * scale;
  textPosition = on + AcGeVector3d(-std::sin(textRotation), std::cos(textRotation)) * rise;
}

// The measured value as the style shows it.
static CString MeasuredText(const DimensionPicture& look) {
  const auto& style = *look.style;
  CString text = look.isAngle
                     ? RoundedText(look.measurement * (style.dimaunit() == 3 ? 1 : 180 / pi), style.dimadec())
                     : RoundedText(look.measurement * style.LengthFactor(), style.dimdec(), style.dimrnd());
  const bool noTail = look.isAngle ? style.dimazin() & 2 : style.dimzin() & 8;
  // Without a decimal point the zeros count: 100 must not become 1. With one, 12.500 becomes 12.5,
  // and 12.000 loses its zeros first and then the point.
  if (noTail && text.Find(L'.') >= 0) {
    text.TrimRight(L"0");
    text.TrimRight(L".");
  }
  // Angles return here and get neither the prefix nor DIMPOST.
  if (look.isAngle) return text + (style.dimaunit() == 3 ? L"r" : L"%%d");
  text = look.prefix + text;
  CString post = style.dimpost();
  // A DIMPOST with <> is a pattern around the value, any other a suffix: "<> mm" gives "12.5 mm",
  // and "mm" gives "12.5mm".
  return post.Find(L"<>") < 0 ? text + post : (post.Replace(L"<>", text), post);
}

const AcDbDimension::Cache& AcDbDimension::Renewed() const {
  const auto definitions = AcDbDatabase::DefinitionsVersion();
  // Write access raises the change count, and DefinitionsVersion covers what the look takes from
  // outside the dimension, so no setter has to drop the cache itself.
  if (cache_ && cache_->changes == ChangeCount() && cache_->definitions == definitions) return *cache_;
  auto renewed = std::make_shared<Cache>();
  renewed->changes = ChangeCount();
  renewed->definitions = definitions;
  auto& look = renewed->look;

  // A style that was erased, or none: the current one.
  static const AcDbDimStyleTableRecord plain;
  auto* const drawing =
      style_.database() ? style_.database() : acdbHostApplicationServices()->workingDatabase();
  look.style = AcDbDimStyleTableRecord::cast(LiveObject(style_));
  if (!look.style && drawing) look.style = AcDbDimStyleTableRecord::cast(LiveObject(drawing->dimstyle()));
  if (!look.style) look.style = &plain;
  // The changed copy belongs to the cache, since look.style points into it for as long as the
  // cache lives.
  renewed->settings = WithOwnSettings(*this, *look.style);
  if (renewed->settings) look.style = renewed->settings.get();
  // A fixed height of the text style goes before DIMTXT, and programs differ in whether DIMSCALE enlarges it;
  // at 0 that follows the scale of the plan. The number stays as high as it was shown.
  const auto* const letters = AcDbTextStyleTableRecord::cast(LiveObject(look.style->dimtxsty()));
  const bool isFixed = letters && letters->textSize() > 0;
  if (numberHeight_ > 0 && (isFixed || (look.style->dimscale() == 0 && look.style->dimtxt() > 0))) {
    // Works on a copy, because the style serves other dimensions too.
    if (!renewed->settings) renewed->settings.reset(AcDbDimStyleTableRecord::cast(look.style->clone()));
    auto& own = *renewed->settings;
    // Either way DIMTXT times the scale gives the kept height again: for height 5, a scale of 2
    // leads to DIMTXT 2.5, and a DIMTXT of 2.5 leads to DIMSCALE 2. The condition above keeps a
    // DIMTXT of 0 out of the second division.
    isFixed ? own.setDimtxt(numberHeight_ / own.Scale()) : own.setDimscale(numberHeight_ / own.dimtxt());
    look.style = &own;
  }
  // Read after the corrections above, so that Compute and the text height use the same scale.
  look.scale = look.style->Scale();
  Compute(look);
  if (textMoved_) look.textPosition = textPosition_;
  renewed->keepsLook = KeepsLook();
  if (renewed->keepsLook) {
    // The text of a kept look stands where its entity is, whatever the fields say.
    if (const auto* const text = TextAmong(keptLook_)) look.textPosition = text->location();
    // Just the pieces go; measurement, style and ends from Compute still serve the kept look, for
    // instance when DrawPiece splits its lines.
    look.pieces.clear();
    cache_ = std::move(renewed);
    return *cache_;
  }

  CString shown = text_.IsEmpty() ? CString(L"<>") : text_;
  // Each <> gives way to the value, so "2x <>" reads "2x 12.5"; a text without one stays as
  // written.
  shown.Replace(L"<>", MeasuredText(look));
  auto text = std::make_unique<AcDbMText>();
  text->setContents(shown);
  text->setAttachment(5);
  text->setLocation(look.textPosition);
  text->setRotation(look.textRotation);
  text->setTextHeight(look.style->dimtxt() * look.scale);
  text->setTextStyle(look.style->dimtxsty());
  text->setColorIndex(look.style->dimclrt());
  look.pieces.push_back(std::move(text));
  for (auto& piece : look.pieces) {
    // Noted first, because setPropertiesFrom overwrites it. Colour 0 means by block, so such a
    // piece keeps the colour of the dimension.
    const int colour = piece->colorIndex();
    piece->setPropertiesFrom(this);
    if (colour != 0) piece->setColorIndex(colour);
  }
  cache_ = std::move(renewed);
  return *cache_;
}

AcDbObjectId AcDbDimension::dimBlockId() const {
  if (objectId().isNull()) return {};
  // Taken before Renewed, which may replace the cache and with it the only note of the block that
  // showed the last look.
  const auto old = cache_ ? cache_->block : AcDbObjectId();
  if (Renewed().block.isNull()) cache_->block = database()->ShowAsBlock(Pieces(), old);
  return cache_->block;
}

Acad::ErrorStatus AcDbDimension::recomputeDimBlock(bool) {
  // Computes nothing: the write access makes the look old, and the next question renews it.
  assertWriteEnabled();
  return Acad::eOk;
}

const char* AcDbDimension::FileName() const {
  return Kind() == 8 ? "ARC_DIMENSION" : Kind() == 7 ? "LARGE_RADIAL_DIMENSION" : "DIMENSION";
}

std::unique_ptr<AcDbDimension> NewDimension(std::string_view fileName, int kind) {
  // These two names settle the class without the kind. Among the rest, 0 and unknown kinds become
  // rotated dimensions.
  if (fileName == "ARC_DIMENSION") return std::make_unique<AcDbArcDimension>();
  if (fileName == "LARGE_RADIAL_DIMENSION") return std::make_unique<AcDbRadialDimensionLarge>();
  switch (kind) {
    case 1:
      return std::make_unique<AcDbAlignedDimension>();
    case 2:
      return std::make_unique<AcDb2LineAngularDimension>();
    case 3:
      return std::make_unique<AcDbDiametricDimension>();
    case 4:
      return std::make_unique<AcDbRadialDimension>();
    case 5:
      return std::make_unique<AcDb3PointAngularDimension>();
    case 6:
      return std::make_unique<AcDbOrdinateDimension>();
    default:
      return std::make_unique<AcDbRotatedDimension>();
  }
}

void AcDbDimension::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbDimension");
  filer.Field("style", 3, style_);
  filer.Field("first", 10, FirstPoint());
  // The shown position goes just to drawing files being written. Asking for it elsewhere could run
  // in a circle, since Renewed may call LookSource, which calls this method.
  AcGePoint3d textPoint = filer.IsReading() || !filer.IsDrawingFile() ? textPosition_ : textPosition();
  filer.Field("textPosition", 11, textPoint);
  if (filer.IsReading()) textPosition_ = textPoint;
  // The kind, a mark that its block is its own, and whether the text was moved.
  int flags = (filer.IsDrawingFile() ? Kind() | 32 : 0) | KindFlags() | textMoved_ << 7;
  filer.Field("kind", 70, flags);
  // An ordinate dimension that shows x and has a moved text writes 6 + 32 + 64 + 128 = 230; this
  // line takes back the 128 and TakeKindFlags the 64. When writing, both set what was there
  // already.
  textMoved_ = flags & 128;
  TakeKindFlags(flags);
  filer.Optional("text", 1, text_, CString());
  filer.Field("attachment", 71, attachment_);
  filer.OptionalAngle("horizontal", 51, horizontal_);
  if (!filer.IsDrawingFile()) return;
  // Written for other readers of the file; when reading, the number is dropped, as it follows from
  // the points.
  double measured = filer.IsReading() ? 0 : measurement();
  filer.Field("measurement", 42, measured);
}

// Arrows and ticks are as long as the style has them; a tick leans by 45 degrees to either side of its point.
static Aim AimOf(const AcDbEntity& piece, const DimensionPicture& look) {
  const auto* const line = AcDbLine::cast(&piece);
  if (!line) return AcDbArc::cast(&piece) || AcDbPoint::cast(&piece) ? Aim::Points : Aim::Nothing;
  const double tick = 2 * std::numbers::sqrt2 * look.style->dimtsz() * look.scale;
  // The tolerance is relative, and with DIMTSZ 0 the comparison with 0 fails, so no line passes
  // for a tick.
  const bool isTick = std::fabs(line->startPoint().distanceTo(line->endPoint()) - tick) < 1e-3 * tick;
  return isTick ? Aim::Middle : Aim::Points;
}

// The ends of a line, and between them those of the dimension line where it runs on past them.
static std::vector<AcGePoint3d> PlacesAlong(const AcDbLine& line, const DimensionPicture& look) {
  std::vector<AcGePoint3d> places{line.startPoint(), line.endPoint()};
  if (!look.ends) return places;
  const auto along = look.ends->second - look.ends->first, way = places[1] - places[0];
  const double length = way.length(), near = 1e-6 * length;
  // Lines that do not run parallel to the dimension line, such as extension lines, keep their two
  // ends.
  if (way.crossProduct(along).length() > near * along.length()) return places;
  // The ends are taken in the order in which this line meets them, because each is inserted before
  // the last place: a line from 0 to 12 with ends at 1 and 11 gives 0, 1, 11, 12.
  const bool runsBack = way.dotProduct(along) < 0;
  for (const auto& end :
       {runsBack ? look.ends->second : look.ends->first, runsBack ? look.ends->first : look.ends->second}) {
    const auto before = end - line.startPoint();
    const double place = before.dotProduct(way) / length;
    // Strictly between the line's own ends and on it, not merely beside it.
    if (place > near && place < length - near && before.crossProduct(way).length() < near * length)
      places.insert(places.end() - 1, end);
  }
  return places;
}

static void DrawPiece(const AcDbEntity& piece, const DimensionPicture& look, AcGiWorldDraw& draw) {
  const Aim aim = AimOf(piece, look);
  const auto* const line = aim == Aim::Points ? AcDbLine::cast(&piece) : nullptr;
  const auto places = line ? PlacesAlong(*line, look) : std::vector<AcGePoint3d>();
  draw.subEntityTraits().aim = aim;
  if (places.size() <= 2) return draw.geometry().draw(&piece);
  const std::unique_ptr<AcDbLine> part(AcDbLine::cast(line->clone()));
  for (size_t i = 1; i < places.size(); i++) {
    part->setStartPoint(places[i - 1]), part->setEndPoint(places[i]);
    const auto middle = places[i - 1] + (places[i] - places[i - 1]) / 2;
    // Seen from a middle outside both ends, these lie on the same side and the product is
    // positive. With ends at 1 and 11, the part from 0 to 1 gives -0.5 * -10.5 = 5.25, the part
    // from 1 to 11 gives 5 * -5 = -25.
    const bool isTip = (middle - look.ends->first).dotProduct(middle - look.ends->second) > 0;
    draw.subEntityTraits().aim = isTip ? Aim::Nothing : aim;  // nobody aims at what runs past a tick
    draw.geometry().draw(part.get());
  }
}

bool AcDbDimension::subWorldDraw(AcGiWorldDraw* draw) const {
  const auto& pieces = Pieces();
  if (cache_->keepsLook) draw->geometry().PushTransform(AcGeMatrix3d::kIdentity);  // drawn as a block is
  for (const auto& piece : pieces) DrawPiece(*piece, cache_->look, *draw);
  if (cache_->keepsLook) draw->geometry().PopTransform();
  return true;
}

Acad::ErrorStatus AcDbDimension::subExplode(AcArray<void*>& pieces) const {
  for (const auto& piece : Pieces()) {
    // The caller takes over the copies. Layer 0 and colour 0 would lose their meaning outside the
    // dimension, so its own are filled in.
    auto* const copy = AcDbEntity::cast(piece->clone());
    if (copy->layer() == L"0") copy->setLayer(layerId());
    if (copy->colorIndex() == 0) copy->setColorIndex(colorIndex());
    pieces.append(copy);
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbDimension::subTransformBy(const AcGeMatrix3d& m) {
  // Decided before the points move, because that changes LookSource. A look that comes along gets
  // a new keptFor_ below; one that does not no longer matches, and the computed look takes over.
  const bool takesLook = KeepsLook() && LeavesReadable(m, TextAmong(keptLook_));
  TransformData(m);
  if (!takesLook) return Acad::eOk;
  for (const auto& piece : keptLook_) piece->transformBy(m);
  keptFor_ = LookSource();
  return Acad::eOk;
}

void AcDbDimension::TurnHorizontal(const AcGeMatrix3d& m) {
  // The field counts clockwise, so a counter-clockwise turn is subtracted: a quarter turn makes
  // -0.5 into -2.07. 0 stands for no direction and stays 0.
  if (horizontal_ != 0 && !m.IsMirroring()) horizontal_ -= std::atan2(m(1, 0), m(0, 0));
}

void AcDbDimension::TransformData(const AcGeMatrix3d& m) {
  TurnHorizontal(m);
  for (auto* const point : Points()) *point = m * *point;
  textPosition_ = m * textPosition_;
  PointsChanged();
}

Acad::ErrorStatus AcDbDimension::subGetGripPoints(AcGePoint3dArray& points) const {
  for (const auto* const point : const_cast<AcDbDimension*>(this)->Points()) points.push_back(*point);
  // The text comes last, and subMoveGripPointsAt counts on that: its index equals the number of
  // points.
  points.push_back(textPosition());
  return Acad::eOk;
}

Acad::ErrorStatus AcDbDimension::subMoveGripPointsAt(const AcArray<int>& indices,
                                                     const AcGeVector3d& offset) {
  const auto points = Points();
  // Read before any point moves, so that the offset applies to the place where the text was seen.
  const auto text = textPosition();
  assertWriteEnabled();  // the look that textPosition has just renewed is old again
  for (const int index : indices) {
    if (index < 0 || index > static_cast<int>(points.size())) return Acad::eInvalidIndex;
    if (index < static_cast<int>(points.size()))
      *points[index] += offset;
    else
      setTextPosition(text + offset);
  }
  // Once after all the moves, so that points dragged together are not put right halfway.
  PointsChanged();
  return Acad::eOk;
}

Acad::ErrorStatus AcDbDimension::subGetStretchPoints(AcGePoint3dArray& points) const {
  for (const auto* const point : const_cast<AcDbDimension*>(this)->Points()) points.push_back(*point);
  return Acad::eOk;
}

void AcDbDimension::subSetDefaults(AcDbDatabase& database) {
  if (style_.isNull()) style_ = database.dimstyle();
}
