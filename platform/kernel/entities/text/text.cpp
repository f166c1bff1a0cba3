// VEK_TEXT: a line of text.
#include "platform/kernel/entities/text/text.h"

#include <algorithm>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/editor/system_variables.h"
#include "platform/host/entities/attributes.h"
#include "platform/kernel/entities/text/text_search.h"
#include "platform/kernel/entities/text/text_style.h"
#include "platform/kernel/services/layers.h"
#include "platform/kernel/services/options.h"
#include "platform/kernel/services/styles.h"

// Measures, draws, explodes, transforms and edits a text on the basis of one layout. PlaceLines
// gives lines with offsets from the location at rotation 0, and ToWorld turns these by Angle and
// adds the location; as PlaceLines is virtual, the code that walks its result also serves texts of
// several lines. A transformation takes two steps: subTransformBy moves and turns the text and
// notes in keepsMiddle_ whether the centre of its box was the fixed point, and ScaleLook, which
// has to come after it, reads that note.
VEK_CLASS_BODY(TDbText, TDbEntity, L"VEK_TEXT")
VEK_EDIT_METHOD_BODY(TDbText)

namespace {

constexpr double kPi = std::numbers::pi;
constexpr double kMaskMargin = 0.2;  // of the text height

// Anticlockwise about the z axis, z unchanged: (1, 0) at 90 degrees becomes (0, 1).
TADSGePoint3d Turned(const TADSGePoint3d& offset, double angle) {
  const double c = std::cos(angle), s = std::sin(angle);
  return {offset.x * c - offset.y * s, offset.x * s + offset.y * c, offset.z};
}

int AlignmentOf(const AcDbText& text) {
  // The nine alignments count row by row from the top left, three to a row: right and middle give
  // kTL + 3 + 2. Modes not tested here, such as baseline, aligned and fit, fall to the left column
  // or the bottom row. kTextMid is settled first because it fixes both directions.
  int column = 0, row = 6;
  if (text.horizontalMode() == AcDb::kTextMid) return ZYGiExplodeDrawBase::kMC;
  if (text.horizontalMode() == AcDb::kTextCenter) column = 1;
  if (text.horizontalMode() == AcDb::kTextRight) column = 2;
  if (text.verticalMode() == AcDb::kTextVertMid) row = 3;
  if (text.verticalMode() == AcDb::kTextTop) row = 0;
  return ZYGiExplodeDrawBase::kTL + row + column;
}

CString GlyphsOf(const TTextPart& part) {
  return part.run.kind == TextToken::GradeSign ? WithoutCodes(part.text) : part.text;
}

// How paragraphs say what is raised or lowered.
CString LevelCodes(const CString& signs, bool isRaised) {
  // A raised "2" becomes ^U2^U, with the same code before and behind.
  const CString code = isRaised ? L"^U" : L"^L";
  return code + signs + code;
}
CString LevelSigns(const CString& signs, bool isRaised) {
  // Goes by way of the codes so that a host text gets the same signs for raised and lowered text
  // as WithoutCodes gives for an own text.
  return WithoutCodes(LevelCodes(signs, isRaised));
}

bool IsBlank(const CString& text) {
  CString rest = text;
  return rest.Trim().IsEmpty();
}

}  // namespace

CString StringOf(const AcDbEntity& entity, TextTarget target) {
  const bool toHost = target == kHostText;
  if (const auto* const own = TDbText::cast(&entity))
    return toHost ? WithoutCodes(own->GetText()) : own->GetText();
  const auto* const attribute = AttributeText::cast(&entity);
  // An attribute with a paragraph is read from that; one without is left to the cast to AcDbText
  // below.
  const auto* const paragraph = attribute ? attribute->Paragraph() : AcDbMText::cast(&entity);
  CString string;
  if (paragraph)
    string = paragraph->text(toHost ? LevelSigns : LevelCodes);
  else if (const auto* const line = AcDbText::cast(&entity))
    string = line->textString();
  return toHost ? string : WithPowers(string);
}

TextBox TextBox::With(const TextBox& other) const {
  return {std::min(left, other.left), std::min(bottom, other.bottom), std::max(right, other.right),
          std::max(top, other.top)};
}

TDbText::TDbText() = default;

void TDbText::SetHeight(double height, LengthUnit unit) {
  if (height > 0) Store(height_, ToPaper(height, unit));
}

TextLook TDbText::Look() const {
  return LookOfPackageText(style_, GetHeight(kDrawn), widthFactor_, oblique_);
}

double TDbText::GetXScale() const {
  return widthFactor_ > 0 ? widthFactor_ : Look().widthFactor;
}

std::vector<PlacedLine> TDbText::PlaceLines() const {
  TTextLine line = LayOutLine(text_, Look());
  const TADSGePoint3d offset = ZYGiExplodeDrawBase::Base2Align(alignment_, {}, line.GetExtents());
  return {{std::move(line), -offset.x, -offset.y}};
}

TextBox TDbText::GetLocalBox() const {
  TextBox box;
  // Joining the first line to the empty starting box would draw the location into the result, even
  // where no glyph comes near it.
  bool first = true;
  for (const PlacedLine& placed : PlaceLines()) {
    const TADSGePoint3d size = placed.line.GetExtents();
    const TextBox one = {placed.x, placed.y, placed.x + size.x, placed.y + size.y};
    box = first ? one : box.With(one);
    first = false;
  }
  return box;
}

TADSGePoint3d TDbText::ToWorld(double x, double y) const {
  // With the location at (10, 0) and an angle of 90 degrees, the offset (5, 0) lands at (10, 5).
  // ToLocal undoes this in reverse order: first the location is taken off, then the turn.
  return GetLocation() + Turned({x, y}, Angle());
}

TADSGePoint3d TDbText::ToLocal(const TADSGePoint3d& point) const {
  return Turned(point - GetLocation(), -Angle());
}

TADSGePoint3d TDbText::GetExtents(LengthUnit unit) const {
  const TextBox box = GetLocalBox();
  return {FromDrawn(box.right - box.left, unit), FromDrawn(box.top - box.bottom, unit)};
}

int TDbText::GetTextPartsEx(const wchar_t* text, TTextLine& parts) const {
  parts = LayOutLine(text, Look());
  return !parts.empty();
}

TADSGePoint3d TDbText::Align2Base(const TADSGePoint3d& location, const TADSGePoint3d& size) const {
  return location - Turned(ZYGiExplodeDrawBase::Base2Align(alignment_, {}, size), Angle());
}

std::vector<TADSGePoint3d> TDbText::GetBox() const {
  const TextBox box = GetLocalBox();
  return {ToWorld(box.left, box.bottom), ToWorld(box.right, box.bottom), ToWorld(box.right, box.top),
          ToWorld(box.left, box.top)};
}

int TDbText::ConvertFrom(const AcDbText* text) {
  if (!text) return 0;
  assertWriteEnabled();
  setPropertiesFrom(text);
  text_ = StringOf(*text);
  style_ = text->textStyle();
  SetHeight(text->height(), kDrawn);
  widthFactor_ = text->widthFactor();
  oblique_ = text->oblique();
  rotation_ = text->rotation();
  // The drawn angle is the sum of both rotations, so a layout rotation left over would turn the
  // text away from the host's.
  layoutRotation_ = 0;
  alignment_ = AlignmentOf(*text);
  // A text that reads backwards or stands on its head runs the other way from its position.
  const TADSGePoint3d size = GetExtents(kDrawn);
  // Lower left corner of the glyphs as seen from the host's position: for a backwards text 40 wide
  // it is (-40, 0). The step below goes from there to the aligned point, since location_ holds
  // that and not the start of the line.
  const TADSGePoint3d corner(text->isMirroredInX() ? -size.x : 0, text->isMirroredInY() ? -size.y : 0);
  location_ = text->position();
  location_ =
      TADSGePoint3d(location_) + Turned(ZYGiExplodeDrawBase::Base2Align(alignment_, corner, size), rotation_);
  return 1;
}

// Colour that the style gives to texts without one of their own; else 0.
int TDbText::StyleColour() const {
  return colorIndex() == 256 ? GetTextStyleColor(style_) : 0;
}

Acad::ErrorStatus TDbText::ExplodeOrDraw(ZYGiExplodeDrawBase& target) const {
  for (const PlacedLine& placed : PlaceLines()) {
    for (const TTextPart& part : placed.line) {
      for (const TextStroke& stroke : StrokesOf(part, placed.line.textHeight)) {
        const TADSGePoint3d from = ToWorld(placed.x + stroke.from.x, placed.y + stroke.from.y);
        // For a ring, from is the centre and the distance to the other point the radius. It is
        // taken from the unturned offsets, as turning does not change it.
        if (stroke.ring) target.Circle(from, stroke.from.Distance2d(stroke.to));
        if (!stroke.ring) target.Line(from, ToWorld(placed.x + stroke.to.x, placed.y + stroke.to.y));
      }
      const double x = placed.x + part.glyphStart.x, y = placed.y + part.glyphStart.y;
      if (part.run.kind == TextToken::GradeSign) {
        // Grade signs go out as closed outlines instead of characters, so the result does not
        // depend on a host font that has them.
        for (const auto& contour : TextContours(GlyphsOf(part), part.look)) {
          std::vector<AcGePoint3d> outline;
          for (const AcGePoint2d& p : contour) outline.push_back(ToWorld(x + p.x, y + p.y));
          target.Polyline(outline, {}, true);
        }
      } else if (!part.HasNoText()) {
        // One host text for each part, because an AcDbText has a single height and width factor
        // while parts may differ in both.
        auto piece = std::make_unique<AcDbText>(ToWorld(x, y), part.text, style_, part.look.height, Angle());
        piece->setAlignmentPoint(piece->position());
        piece->setWidthFactor(part.look.widthFactor);
        piece->setOblique(oblique_);
        target.Piece(std::move(piece), StyleColour());
      }
    }
  }
  return Acad::eOk;
}

// Draws the glyphs themselves rather than the pieces: only so western characters get the ratios of the style.
bool TDbText::subWorldDraw(AcGiWorldDraw* draw) const {
  AcGiWorldGeometry& geometry = draw->geometry();
  AcGiSubEntityTraits& traits = draw->subEntityTraits();
  traits.aim = Aim::Nothing;
  // Laid out once for both passes: all masks come first, so that the mask of one line cannot cover
  // the glyphs of another.
  const std::vector<PlacedLine> lines = PlaceLines();
  if (mask_ && !IsBlank(text_)) {
    const int colour = std::exchange(traits.colour, -1);
    for (const PlacedLine& placed : lines) {
      const TADSGePoint3d size = placed.line.GetExtents();
      // The mask reaches beyond the line by a fifth of its height on every side: 0.7 for a height
      // of 3.5.
      const double margin = kMaskMargin * size.y, right = placed.x + size.x + margin,
                   top = placed.y + size.y + margin;
      DrawnPath box;
      box.closed = box.filled = true;
      box.vertices = {ToWorld(placed.x - margin, placed.y - margin), ToWorld(right, placed.y - margin),
                      ToWorld(right, top), ToWorld(placed.x - margin, top)};
      geometry.Draw(std::move(box));
    }
    traits.colour = colour;
  }
  // Has to follow the mask, which puts the former colour back and would undo this one.
  if (const int colour = StyleColour()) traits.colour = colour;
  for (const PlacedLine& placed : lines) {
    for (const TTextPart& part : placed.line) {
      for (const TextStroke& stroke : StrokesOf(part, placed.line.textHeight)) {
        const TADSGePoint3d from = ToWorld(placed.x + stroke.from.x, placed.y + stroke.from.y);
        if (stroke.ring) geometry.Circle(from, stroke.from.Distance2d(stroke.to));
        if (!stroke.ring) geometry.Line(from, ToWorld(placed.x + stroke.to.x, placed.y + stroke.to.y));
      }
      // Grade signs are drawn even if the part reports no text; their glyphs come from GlyphsOf.
      if (part.HasNoText() && part.run.kind != TextToken::GradeSign) continue;
      DrawnText glyphs;
      glyphs.text = GlyphsOf(part);
      glyphs.look = part.look;
      glyphs.origin = ToWorld(placed.x + part.glyphStart.x, placed.y + part.glyphStart.y);
      glyphs.along = Towards(Angle());
      glyphs.up = Towards(Angle() + kPi / 2);
      glyphs.width = TextWidth(glyphs.text, glyphs.look);
      geometry.Draw(std::move(glyphs));
    }
  }
  return true;
}

// The box of the glyphs: neither the mask nor the blanks at the ends belong to it.
Acad::ErrorStatus TDbText::subGetGeomExtents(AcDbExtents& extents) const {
  extents = AcDbExtents();
  for (const PlacedLine& placed : PlaceLines()) {
    const auto add = [&](double x, double y) { extents.addPoint(ToWorld(placed.x + x, placed.y + y)); };
    for (const TTextPart& part : placed.line) {
      for (const TextStroke& stroke : StrokesOf(part, placed.line.textHeight)) {
        // A ring counts with the square around it. For a line the reach is 0, so both points below
        // fall on its start, and its end is added separately.
        const double reach = stroke.ring ? stroke.from.Distance2d(stroke.to) : 0;
        const AcGePoint3d from = ToWorld(placed.x + stroke.from.x, placed.y + stroke.from.y);
        extents.addPoint(from - AcGeVector3d(reach, reach));
        extents.addPoint(from + AcGeVector3d(reach, reach));
        if (!stroke.ring) add(stroke.to.x, stroke.to.y);
      }
      // A part with a format adds no box of its own; its strokes were counted above.
      if (part.format || IsBlank(part.text)) continue;
      CString trimmed = part.text;
      trimmed.TrimRight(L" ");
      // Measured again only if blanks were cut off; otherwise the width from the layout holds.
      const double width = trimmed == part.text ? part.width : TextWidth(trimmed, part.look);
      for (const double x : {part.start.x, part.start.x + width})
        for (const double y : {part.start.y, part.start.y + part.height}) add(x, y);
    }
  }
  // A text with nothing to see, such as one of blanks, still gets its location as extents instead
  // of an empty box.
  if (extents.IsEmpty()) extents.addPoint(location_);
  return Acad::eOk;
}

TADSGePoint3d TDbText::BoxCentre() const {
  const TextBox box = GetLocalBox();
  return ToWorld((box.left + box.right) / 2, (box.bottom + box.top) / 2);
}

void TDbText::StandAt(const TADSGePoint3d& centre, double angle) {
  // Adds the shorter turn: from 350 to 10 degrees the rotation grows by 20 rather than falling by
  // 340. The turn has to come first, because BoxCentre in the next step must already see the new
  // angle to give the right shift.
  rotation_ += std::remainder(angle - Angle(), 2 * kPi);
  location_ = GetLocation() + (centre - BoxCentre());
}

// Beyond 91 degrees up to 271 a text reads upside down: against the user's x axis, but in a block, which is
// turned with its references, against its own.
bool TDbText::IsUpsideDown(double angle) const {
  const auto* const owner = AcDbBlockTableRecord::cast(LiveObject(ownerId()));
  const double upright = owner && !owner->isLayout() ? 0 : UcsAngle();
  // Measured from the direction opposite to upright and brought into -180 to 180, so that whole
  // turns do not matter: 90 degrees gives -90 and passes as upright, 180 gives 0 and 271 gives 91,
  // both upside down. The 1e-9 absorbs rounding at the two limits.
  const double fromLeft = std::remainder(angle - upright - kPi, 2 * kPi) * 180 / kPi;
  return fromLeft > -89 + 1e-9 && fromLeft <= 91 + 1e-9;
}

Acad::ErrorStatus TDbText::subTransformBy(const AcGeMatrix3d& m) {
  assertWriteEnabled();
  // The new angle is read off the transformed baseline direction.
  const AcGeVector3d along = m * Towards(Angle());
  const double angle = std::atan2(along.y, along.x);
  // Without mirroring, a text is turned upright only if g_bTextAdjust is set; a mirrored one is
  // checked in any case.
  const bool isMirrored = m.IsMirroring(), isTurned = (isMirrored || g_bTextAdjust) && IsUpsideDown(angle);
  keepsMiddle_ = isMirrored || isTurned;
  if (keepsMiddle_) {
    // Glyphs are not drawn mirrored, so the centre of the box is carried over instead of the
    // location. Mirrored at a vertical axis, a text at 0 degrees gets the direction 180, counts as
    // upside down and is turned by another 180: it reads from left to right again, round the
    // mirrored centre.
    StandAt(m * AcGePoint3d(BoxCentre()), isTurned ? angle + kPi : angle);
  } else {
    rotation_ += std::remainder(angle - Angle(), 2 * kPi);
    location_.transformBy(m);
  }
  return Acad::eOk;
}

void TDbText::ScaleLook(const AcGeMatrix3d& m) {
  // Taken before the base class changes the look and restored afterwards, so that a change of size
  // spreads evenly about the centre and not from the aligned point.
  const TADSGePoint3d middle = keepsMiddle_ ? BoxCentre() : TADSGePoint3d();
  TDbEntity::ScaleLook(m);
  if (keepsMiddle_) StandAt(middle, Angle());
}

Acad::ErrorStatus TDbText::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}

Acad::ErrorStatus TDbText::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.contains(0)) Store(location_, location_ + offset);
  return Acad::eOk;
}

Acad::ErrorStatus TDbText::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}

void TDbText::subSetDefaults(AcDbDatabase& database) {
  // A style that was already chosen is kept.
  if (style_.isNull()) style_ = database.textstyle();
}

const wchar_t* TDbText::GetDefaultLayer() const {
  return LAY_TEXT;
}

void TDbText::CopyPropertiesFrom(const TEntityBase* source, int mask) {
  TDbEntity::CopyPropertiesFrom(source, mask);
  const auto* text = dynamic_cast<const TDbText*>(source);
  // String, location and alignment are not taken over. The parameter mask goes to the base class
  // alone; the fields below are copied whatever its bits, and a source of another kind gives none
  // of them.
  if (!text) return;
  style_ = text->style_;
  height_ = text->height_;
  widthFactor_ = text->widthFactor_;
  oblique_ = text->oblique_;
  rotation_ = text->rotation_;
  mask_ = text->mask_;
}

void TDbText::FileFields(AcDbDwgFiler& filer) {
  // The fields of the base class come first, and a derived class adds its own behind these.
  // keepsMiddle_ is left out, as it matters just from subTransformBy to ScaleLook.
  TDbEntity::FileFields(filer);
  filer.Field("text", 1, text_);
  filer.Field("location", 10, location_);
  filer.Field("alignment", 70, alignment_);
  filer.Field("height", 40, height_);
  filer.Field("style", 340, style_);
  filer.Field("widthFactor", 41, widthFactor_);
  filer.Angle("oblique", 51, oblique_);
  filer.Angle("rotation", 50, rotation_);
  filer.Field("mask", 71, mask_);
}

bool TDbText::FilterGroup(int group, CString& value) const {
  // Group 1 is the string, as in FileFields. For other groups the value stays untouched and false
  // is returned.
  if (group != 1) return false;
  value = text_;
  return true;
}

bool TDbText::SetFilterGroup(int group, const CString& value) {
  if (group != 1) return false;
  SetText(value);
  return true;
}

TSubText* TDbText::SubTextIn(const TextBox& box, int index, const CString& text) const {
  // The corners are those of the unturned box set round the turned centre; the angle comes
  // separately from GetSubTextRotation. A box of 40 by 4 from the location (0, 0), at 90 degrees,
  // has its centre at (-2, 20) and the corners (-22, 18) and (18, 22).
  const TADSGePoint3d half((box.right - box.left) / 2, (box.top - box.bottom) / 2);
  const TADSGePoint3d centre = ToWorld(box.left + half.x, box.bottom + half.y);
  return new TSubText(index, text, centre - half, centre + half);
}

TSubText* TDbText::GetSubText(int index) const {
  return index == 0 ? MakeSubText(0, text_) : nullptr;
}

CString TDbText::GetStoredText(int index) const {
  return index == 0 ? text_ : CString();
}

void TDbText::SetSubText(int index, const wchar_t* text) {
  if (index == 0) SetText(text);
}

void TDbText::AddGlyphAreas(int, int first, int length, TTextRange& range) const {
  for (const PlacedLine& placed : PlaceLines()) {
    TextBox box;
    bool found = false;
    for (const TTextPart& part : placed.line) {
      // Cuts the wanted range to the run and counts from the run's start: characters 5 to 15 of a
      // run from 3 to 8 give 2 to 5. Without overlap from is not below to, and the part is
      // skipped.
      const int from = std::max(first, part.run.first) - part.run.first;
      const int to = std::min(first + length, part.run.last) - part.run.first;
      if (from >= to || part.HasNoText()) continue;
      double left = part.start.x, right = left + part.width;
      // Single characters can be measured only if the part shows as many as its run stores. Where
      // codes make the two differ, the whole part is marked.
      const int signs = part.run.last - part.run.first;
      // All of a circled run is its ring, a single sign within it the sign.
      if (part.text.GetLength() == signs && !(part.format && from == 0 && to == signs)) {
        left = part.glyphStart.x + TextWidth(part.text.Left(from), part.look);
        right = part.glyphStart.x + TextWidth(part.text.Left(to), part.look);
      }
      const double low = placed.y + part.start.y;
      const TextBox one = {placed.x + left, low, placed.x + right, low + part.height};
      box = found ? box.With(one) : one;
      found = true;
    }
    // Each drawn line that is touched gets one polygon, so a range across a wrap gives several; a
    // line without a hit gives none.
    if (!found) continue;
    auto area = std::make_unique<ZYGePoly2D>(1);
    area->AppendNode(ToWorld(box.left, box.bottom));
    area->AppendNode(ToWorld(box.right, box.bottom));
    area->AppendNode(ToWorld(box.right, box.top));
    area->AppendNode(ToWorld(box.left, box.top));
    range.Append(area.release());
  }
}

// Closed, with the corners in the order of GetBox, so it turns with the text.
ZYGePoly2D::ZYGePoly2D(const TDbText& text) : closed_(1) {
  for (const TADSGePoint3d& corner : text.GetBox()) AppendNode(corner);
}
