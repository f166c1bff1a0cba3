// TEXT.
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/texts.h"

// Keeps a line of text as two points, a rotation, a height and two modes, and turns these into
// directions for drawing, aligning and transforming. Along and Up give the directions,
// ToAlignmentPoint builds the way between the points from them, and adjustAlignment settles which
// point follows the other. Setters leave that to subComplete, so until then the points may
// disagree with the modes. Drawing starts from position_ alone, so a new alignment point shows
// only after adjustAlignment.
VEK_CLASS_BODY(AcDbText, AcDbEntity, L"TEXT")

// Horizontal and vertical mode of each justification.
static constexpr int kModes[][2] = {{0, 0}, {1, 0}, {2, 0}, {3, 0}, {4, 0}, {5, 0}, {0, 3}, {1, 3},
                                    {2, 3}, {0, 2}, {1, 2}, {2, 2}, {0, 1}, {1, 1}, {2, 1}};

AcDbText::AcDbText(const AcGePoint3d& position, const wchar_t* text, AcDbObjectId style, double height,
                   double rotation)
    : text_(text),
      position_(position),
      alignment_(position),
      height_(height),
      rotation_(rotation),
      style_(style) {}

// T is deduced from the member alone, as type_identity_t keeps the value out of it; setTextString
// can thus pass a wchar_t pointer for a CString.
template <class T>
static Acad::ErrorStatus Set(AcDbText& text, T& member, const std::type_identity_t<T>& value) {
  text.assertWriteEnabled();
  member = value;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbText::setTextString(const wchar_t* text) {
  return Set(*this, text_, text);
}
Acad::ErrorStatus AcDbText::setPosition(const AcGePoint3d& position) {
  assertWriteEnabled();
  // The shift is measured from the old position, so this must come before position_ is
  // overwritten.
  alignment_ += position - position_;
  position_ = position;
  return Acad::eOk;
}
Acad::ErrorStatus AcDbText::setAlignmentPoint(const AcGePoint3d& point) {
  return Set(*this, alignment_, point);
}
Acad::ErrorStatus AcDbText::setRotation(double rotation) {
  return Set(*this, rotation_, rotation);
}
Acad::ErrorStatus AcDbText::setHeight(double height) {
  return height > 0 ? Set(*this, height_, height) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbText::setWidthFactor(double factor) {
  return factor > 0 ? Set(*this, widthFactor_, factor) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbText::setOblique(double angle) {
  return Set(*this, oblique_, angle);
}
Acad::ErrorStatus AcDbText::setThickness(double thickness) {
  return Set(*this, thickness_, thickness);
}
Acad::ErrorStatus AcDbText::setNormal(const AcGeVector3d& normal) {
  return normal.isZeroLength() ? Acad::eInvalidInput : Set(*this, normal_, normal.normal());
}
Acad::ErrorStatus AcDbText::mirrorInX(bool mirrored) {
  return Set(*this, mirroredX_, mirrored);
}
Acad::ErrorStatus AcDbText::mirrorInY(bool mirrored) {
  return Set(*this, mirroredY_, mirrored);
}
Acad::ErrorStatus AcDbText::setTextStyle(AcDbObjectId style) {
  return Set(*this, style_, style);
}
Acad::ErrorStatus AcDbText::setHorizontalMode(int mode) {
  return mode < 0 || mode > 5 ? Acad::eInvalidInput : Set(*this, horizontal_, mode);
}
Acad::ErrorStatus AcDbText::setVerticalMode(int mode) {
  return mode < 0 || mode > 3 ? Acad::eInvalidInput : Set(*this, vertical_, mode);
}

// The index into kModes is the justification. A horizontal mode above 2 decides alone: 4 with
// vertical mode 2 gives 4, whereas 1 with 2 gives 10. Modes that the table lacks count as left.
int AcDbText::justification() const {
  for (int i = 0; i < static_cast<int>(std::size(kModes)); i++)
    if (kModes[i][0] == horizontal_ && (kModes[i][1] == vertical_ || horizontal_ > 2)) return i;
  return 0;
}

Acad::ErrorStatus AcDbText::setJustification(int justification) {
  if (justification < 0 || justification >= static_cast<int>(std::size(kModes))) return Acad::eInvalidInput;
  assertWriteEnabled();
  horizontal_ = kModes[justification][0];
  vertical_ = kModes[justification][1];
  return Acad::eOk;
}

// The way the glyphs run and stand, in the world.
AcGeVector3d AcDbText::Along() const {
  const AcGeVector3d along(std::cos(rotation_), std::sin(rotation_));
  // Mirroring reverses the direction and leaves rotation_ and position_ alone, so the glyphs run
  // backwards from the same start.
  return PlaneToWorld(normal_) * (mirroredX_ ? -along : along);
}
AcGeVector3d AcDbText::Up() const {
  const AcGeVector3d up(-std::sin(rotation_), std::cos(rotation_));
  return PlaneToWorld(normal_) * (mirroredY_ ? -up : up);
}

double AcDbText::Width() const {
  return TextWidth(text_, LookOfStyle(style_, height_, widthFactor_, oblique_));
}

// From the start of the glyphs to the point that the justification names.
AcGeVector3d AcDbText::ToAlignmentPoint() const {
  const double part = horizontal_ == AcDb::kTextCenter || horizontal_ == AcDb::kTextMid ? 0.5
                      : horizontal_ == AcDb::kTextRight                                 ? 1
                                                                                        : 0;
  const double rise = horizontal_ == AcDb::kTextMid || vertical_ == AcDb::kTextVertMid ? 0.5
                      : vertical_ == AcDb::kTextTop                                    ? 1
                                                                                       : 0;
  // Top centre text 10 wide and 2 high gets 5 along and 2 up. Bottom counts like the baseline, and
  // the width is measured only where a share of it is needed.
  return Along() * (part == 0 ? 0 : part * Width()) + Up() * (rise * height_);
}

Acad::ErrorStatus AcDbText::adjustAlignment(const AcDbDatabase*) {
  assertWriteEnabled();
  if (horizontal_ == AcDb::kTextAlign || horizontal_ == AcDb::kTextFit) {
    // Stretched between the two points: by its height, or by its width alone.
    const auto span = PlaneToWorld(normal_).inverse() * (alignment_ - position_);
    const double length = std::hypot(span.x, span.y), width = Width();
    // Empty text or coinciding points give no ratio; the text then stays as it is, which is no
    // error.
    if (length <= 0 || width <= 0) return Acad::eOk;
    // A span of 20 over a measured width of 10 doubles the height of aligned text, or the width
    // factor of fit text. The width has to be measured beforehand, since both members go into it.
    rotation_ = std::atan2(span.y, span.x);
    (horizontal_ == AcDb::kTextAlign ? height_ : widthFactor_) *= length / width;
  } else if (horizontal_ == AcDb::kTextLeft && vertical_ == AcDb::kTextBase) {
    alignment_ = position_;
  } else {
    // Depends on the current rotation, height and text, so those must be final by now.
    position_ = alignment_ - ToAlignmentPoint();
  }
  return Acad::eOk;
}

void AcDbText::subComplete() {
  adjustAlignment();
}

Acad::ErrorStatus AcDbText::SetJustificationInPlace(int justification) {
  const auto status = setJustification(justification);
  if (status != Acad::eOk) return status;
  const bool stretched = horizontal_ == AcDb::kTextAlign || horizontal_ == AcDb::kTextFit;
  // ToAlignmentPoint reads the modes, so the new ones must already be set. Aligned and fit text
  // get the far end of their baseline: the span then equals the width, and the next
  // adjustAlignment scales by 1.
  alignment_ = position_ + (stretched ? Along() * Width() : ToAlignmentPoint());
  return Acad::eOk;
}

void AcDbText::subSetDefaults(AcDbDatabase& database) {
  // The style is settled first because a missing height is taken from it; 2.5 serves where it has
  // no size either.
  if (style_.isNull()) style_ = database.textstyle();
  if (height_ > 0) return;
  const auto* const style = AcDbTextStyleTableRecord::cast(LiveObject(style_));
  height_ = style && style->textSize() > 0 ? style->textSize() : 2.5;
}

void AcDbText::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbText");
  filer.Optional("thickness", 39, thickness_, 0.0);
  // Goes ahead of both points, because PlanePoint needs the normal.
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  filer.PlanePoint("position", 10, position_, normal_);
  filer.Field("height", 40, height_);
  filer.Field("text", 1, text_);
  filer.OptionalAngle("rotation", 50, rotation_);
  filer.Optional("widthFactor", 41, widthFactor_, 1.0);
  filer.OptionalAngle("oblique", 51, oblique_);
  filer.Field("style", 7, style_);
  // Mirrored in x is 2, in y 4, both 6. Packing before and unpacking after the call lets the same
  // lines read and write.
  int generation = mirroredX_ << 1 | mirroredY_ << 2;
  filer.Optional("generation", 71, generation, 0);
  mirroredX_ = generation & 2, mirroredY_ = generation & 4;
  filer.Optional("horizontalMode", 72, horizontal_, 0);
  // Left texts have no alignment point of their own in files.
  if (filer.IsDrawingFile() && filer.IsReading()) alignment_ = position_;
  // Drawing files leave the point out for left/base text alone. Reading asks for it regardless of
  // the modes, as the vertical one is filed later and not yet known.
  if (!filer.IsDrawingFile() || filer.IsReading() || horizontal_ != 0 || vertical_ != 0)
    filer.PlanePoint("alignment", 11, alignment_, normal_);
  FileVerticalMode(filer);
}

void AcDbText::FileVerticalMode(AcDbDwgFiler& filer) {
  filer.Subclass("AcDbText");
  filer.Optional("verticalMode", 73, vertical_, 0);
}

bool AcDbText::subWorldDraw(AcGiWorldDraw* draw) const {
  DrawnText drawn;
  drawn.text = text_;
  drawn.look = LookOfStyle(style_, height_, widthFactor_, oblique_);
  drawn.origin = position_;
  drawn.along = Along();
  drawn.up = Up();
  draw->geometry().Draw(std::move(drawn));
  return true;
}

Acad::ErrorStatus AcDbText::subTransformBy(const AcGeMatrix3d& m) {
  // Both must be taken before members change, as they read the rotation, the normal and the flags.
  // Their lengths are the scales along and across the line: doubling x alone on unrotated text
  // keeps the height and doubles the width factor.
  const auto along = m * Along(), up = m * Up();
  const double wide = along.length(), high = up.length();
  if (wide == 0 || high == 0) return Acad::eCannotScaleNonUniformly;
  position_ = m * position_;
  alignment_ = m * alignment_;
  normal_ = TransformedNormal(normal_, m);
  height_ *= high;
  widthFactor_ *= wide / high;
  // The way up decides the rotation; a mirrored text then reads backwards.
  const auto inPlane = PlaneToWorld(normal_).inverse();
  const auto upright = inPlane * (mirroredY_ ? -up : up), running = inPlane * along;
  // Inverts what Up does: an upright of (-1, 0) gives atan2(1, 0), a quarter turn. Negative angles
  // are then lifted by a full turn.
  rotation_ = std::atan2(-upright.x, upright.y);
  if (rotation_ < 0) rotation_ += 2 * std::acos(-1.0);
  // A negative dot product means that the glyphs run against the new rotation. The flag is derived
  // afresh, so mirroring twice clears it again.
  mirroredX_ = running.x * std::cos(rotation_) + running.y * std::sin(rotation_) < 0;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbText::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  if (horizontal_ != 0 || vertical_ != 0) points.push_back(alignment_);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbText::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  if (indices.isEmpty()) return Acad::eOk;
  const bool stretched = horizontal_ == AcDb::kTextAlign || horizontal_ == AcDb::kTextFit;
  // Checked in full before either point moves, so a bad index changes nothing.
  for (const int index : indices)
    if (index < 0 || index > 1) return Acad::eInvalidIndex;
  // Aligned and fit text move just the gripped ends, which alters the span for adjustAlignment;
  // other text shifts as a whole by either grip. An index given twice still moves its point once.
  if (!stretched || indices.contains(0)) position_ += offset;
  if (!stretched || indices.contains(1)) alignment_ += offset;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbText::subGetStretchPoints(AcGePoint3dArray& points) const {
  points.push_back(position_);
  return Acad::eOk;
}
