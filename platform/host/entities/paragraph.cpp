// MTEXT.
#include <map>

#include "platform/host/drawing/database.h"
#include "platform/host/drawing/filer.h"
#include "platform/host/drawing/tables.h"
#include "platform/host/entities/texts.h"
#include "platform/host/text/paragraph_layout.h"

// Keeps a paragraph as coded contents with a place, a direction, a normal and measures, and works
// out its lines anew whenever they are needed. Layout breaks the contents into runs in a flat
// system of their own, and LayoutToWorld sets that system into the drawing; drawing, exploding and
// finding the line at a point all combine the two. No layout is kept, so setters need only store
// their value. The same filing functions read and write, and afterwards replace values the layout
// could not work with.
VEK_CLASS_BODY(AcDbMText, AcDbEntity, L"MTEXT")

template <class T>
static Acad::ErrorStatus Set(AcDbMText& text, T& member, const std::type_identity_t<T>& value) {
  // Write access must be claimed before the member changes, and the setters come through here for
  // that. T is deduced from the member alone, which lets setContents pass a plain character
  // pointer for a string.
  text.assertWriteEnabled();
  member = value;
  return Acad::eOk;
}

Acad::ErrorStatus AcDbMText::setContents(const wchar_t* contents) {
  return Set(*this, contents_, contents);
}
Acad::ErrorStatus AcDbMText::setLocation(const AcGePoint3d& location) {
  return Set(*this, location_, location);
}
Acad::ErrorStatus AcDbMText::setWidth(double width) {
  // Zero is accepted. A NaN fails the comparison and is refused like a negative width.
  return width >= 0 ? Set(*this, width_, width) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbMText::setHeight(double height) {
  return height >= 0 ? Set(*this, height_, height) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbMText::setTextHeight(double height) {
  return height > 0 ? Set(*this, textHeight_, height) : Acad::eInvalidInput;
}
Acad::ErrorStatus AcDbMText::setTextStyle(AcDbObjectId style) {
  return Set(*this, style_, style);
}
Acad::ErrorStatus AcDbMText::setAttachment(int attachment) {
  return attachment < 1 || attachment > 9 ? Acad::eInvalidInput : Set(*this, attachment_, attachment);
}
Acad::ErrorStatus AcDbMText::setLineSpacingFactor(double factor) {
  return factor > 0 ? Set(*this, lineSpacing_, factor) : Acad::eInvalidInput;
}

bool AcDbMText::IsMirrored() const {
  return LooksDown(normal_);
}
double AcDbMText::rotation() const {
  // For a normal that looks down, the angle is that of the reversed direction, without going
  // through the plane's axes: direction (-1,0,0) reads as 0.
  const auto along = IsMirrored() ? -direction_ : PlaneToWorld(normal_).inverse() * direction_;
  return AcGeVector2d(along.x, along.y).angle();
}
Acad::ErrorStatus AcDbMText::setRotation(double rotation) {
  const AcGeVector3d along(std::cos(rotation), std::sin(rotation));
  // The exact reverse of rotation(), and both must treat mirrored text alike: with a downward
  // normal an angle of 0 is stored as (-1,0,0), which rotation() reads back as 0.
  return Set(*this, direction_, IsMirrored() ? -along : PlaneToWorld(normal_) * along);
}

CString AcDbMText::text(LevelWriter writeLevel) const {
  return PlainParagraph(contents_, writeLevel);
}

ParagraphLayout AcDbMText::Layout() const {
  // Attachments run in rows of three, so the remainder gives the column: 1, 4 and 7 yield 0, while
  // 6 yields (6 - 1) % 3 = 2. The cast relies on LineAlignment being numbered in that order.
  return LayOutParagraph(contents_, LookOfStyle(style_, textHeight_), width_, lineSpacing_,
                         static_cast<LineAlignment>((attachment_ - 1) % 3), columns_);
}
double AcDbMText::actualWidth() const {
  // Lays out the whole paragraph on each call. Code that needs both width and height does better
  // with one Layout().
  return Layout().width;
}
double AcDbMText::actualHeight() const {
  return Layout().height;
}

void AcDbMText::subSetDefaults(AcDbDatabase& database) {
  // The style is settled first because the height may come from it. A height above zero stays; a
  // style that is not found or has no size of its own gives 2.5.
  if (style_.isNull()) style_ = database.textstyle();
  if (textHeight_ > 0) return;
  const auto* const style = AcDbTextStyleTableRecord::cast(LiveObject(style_));
  textHeight_ = style && style->textSize() > 0 ? style->textSize() : 2.5;
}

void AcDbMText::FileFields(AcDbDwgFiler& filer) {
  AcDbEntity::FileFields(filer);
  filer.Subclass("AcDbMText");
  FileParagraph(filer);
  FileColumns(filer);
}

// Newer files tell the place of the paragraph again beside its columns.
void AcDbMText::FileColumns(AcDbDwgFiler& filer) {
  const bool toFile = filer.IsDrawingFile() && !filer.IsReading();
  // The kind decides whether anything else is filed, so it is asked for at once, except when
  // writing a drawing file, where it follows the extents.
  const auto fileKind = [&] { filer.Field("columns", 71, columns_.kind); };
  if (!toFile) filer.Subclass("Embedded Object"), fileKind();
  // Nothing has been written to a drawing file by now, so a paragraph without stated columns
  // leaves no empty embedded object there.
  if (columns_.kind == ParagraphColumns::Unsaid) return;
  if (toFile) filer.Subclass("Embedded Object");
  if (filer.IsDrawingFile()) {
    int isParagraph = 1;
    // Filed from copies: on reading, the repeated place must not replace what FileParagraph has
    // set.
    auto direction = direction_;
    auto location = location_;
    double width = width_;
    filer.Field("paragraph", 70, isParagraph);
    filer.Field("direction", 10, direction);
    filer.Field("location", 11, location);
    filer.Field("width", 40, width);
  }
  filer.Field("columnHeight", 41, columns_.height);
  filer.Field("extentWidth", 42, columns_.extent.x);
  filer.Field("extentHeight", 43, columns_.extent.y);
  if (toFile) fileKind();
  filer.Field("columnCount", 72, columns_.count);
  filer.Field("columnWidth", 44, columns_.width);
  filer.Field("columnGap", 45, columns_.gap);
  filer.Field("sameHeight", 73, columns_.sameHeight);
  filer.Field("fromRight", 74, columns_.fromRight);
  filer.OpenList("heights", 46, columns_.heights, [&](double& height) { filer.Field("height", 46, height); });
}

void ParagraphMask::FileFields(AcDbDwgFiler& filer) {
  filer.Optional("mask", 90, kind, static_cast<int>(None));
  // Without a mask the remaining fields are neither written nor read, and keep the values they
  // had.
  if (kind == None) return;
  filer.Field("maskColour", 63, colour);
  filer.Optional("maskTrueColour", 421, trueColour, -1);
  filer.Field("maskSize", 45, size);
  filer.Field("maskTransparency", 441, transparency);
}

void AcDbMText::FileParagraph(AcDbDwgFiler& filer) {
  filer.Field("location", 10, location_);
  filer.Field("textHeight", 40, textHeight_);
  filer.Field("width", 41, width_);
  filer.Optional("height", 46, height_, 0.0);
  filer.Field("attachment", 71, attachment_);
  filer.Field("flow", 72, flow_);
  filer.LongText("contents", 1, 3, contents_);
  filer.Field("style", 7, style_);
  filer.Optional("normal", 210, normal_, AcGeVector3d::kZAxis);
  // Must come after the normal, in whose plane the angle counts, and before the direction field,
  // so that a direction given in the file can replace the one made from the angle.
  if (filer.IsDrawingFile() && filer.IsReading()) {
    double rotation = 0;  // the older way to tell the direction
    filer.Angle("rotation", 50, rotation);
    direction_ = PlaneToWorld(normal_) * AcGeVector3d(std::cos(rotation), std::sin(rotation));
  }
  filer.Field("direction", 11, direction_);
  filer.Field("lineSpacingStyle", 73, lineSpacingStyle_);
  filer.Field("lineSpacing", 44, lineSpacing_);
  mask_.FileFields(filer);
  // Brings values into the range the layout needs: an attachment outside 1 to 9 would give a wrong
  // row or column, and a direction without length cannot be made a unit axis. The negated test for
  // the spacing catches NaN as well as zero and less.
  if (attachment_ < 1 || attachment_ > 9) attachment_ = 1;
  if (!(lineSpacing_ > 0)) lineSpacing_ = 1;
  if (direction_.isZeroLength()) direction_ = AcGeVector3d::kXAxis;
}

// Origin and axes of the layout: the upper end of the first line, where the lines are aligned.
AcGeMatrix3d AcDbMText::LayoutToWorld(const ParagraphLayout& layout) const {
  // The lines' upward axis follows from normal and direction. A downward normal (0,0,-1) with
  // direction (-1,0,0) still gives (0,1,0), so mirrored text stands upright but runs to the left.
  const auto x = direction_.normal(), y = normal_.crossProduct(x).normal();
  // The division by 3 must stay in whole numbers, as it picks the row. With a height of 10,
  // attachment 5 gives 4 / 3 = 1 and a raise of 5, attachment 7 gives 2 and a raise of 10.
  const double raise = (attachment_ - 1) / 3 * layout.height / 2;
  AcGeMatrix3d m;
  return m.setCoordSystem(location_ + y * raise, x, y, normal_);
}

// Finds which laid out line holds the point and returns the same line of text. The text must be
// broken by "\r\n" at the places where the layout breaks, or the count of lines goes wrong. A
// point outside the boxes gives an empty string.
CString AcDbMText::LineAt(const AcGePoint3d& point, CString text) const {
  const auto layout = Layout();
  // The point is taken into the layout's system, where upright boxes suffice however the paragraph
  // is turned.
  const auto at = LayoutToWorld(layout).inverse() * point;
  std::map<int, AcDbExtents> lines;
  for (const auto& run : layout.runs) {
    lines[run.line].addPoint({run.x, run.y});
    lines[run.line].addPoint({run.x + run.width, run.y + run.look.height});
  }
  for (const auto& [line, box] : lines) {
    const auto low = box.minPoint(), high = box.maxPoint();
    if (at.x < low.x || at.x > high.x || at.y < low.y || at.y > high.y) continue;
    for (int i = 0; i < line; i++) text = text.Mid(text.Find(L"\r\n") + 2);
    const int end = text.Find(L"\r\n");
    return end < 0 ? text : text.Left(end);
  }
  return {};
}

void AcDbMText::DrawMask(const ParagraphLayout& layout, AcGiWorldDraw& draw) const {
  const auto toWorld = LayoutToWorld(layout);
  // A size of 1.5 with text 2.5 high gives a margin of 1.25; sizes below 1 give none. The box
  // takes the wider of the set width and the laid out one, placed by the attachment's column:
  // centred, with width 10 and margin 1, it runs from -6 to 6.
  const double margin = std::max(mask_.size - 1, 0.0) * textHeight_, width = std::max(width_, layout.width),
               left = -((attachment_ - 1) % 3) * width / 2 - margin, right = left + width + 2 * margin,
               low = -layout.height - margin;
  DrawnPath box;
  box.closed = true;
  for (const auto& corner : {AcGePoint3d(left, low), {right, low}, {right, margin}, {left, margin}})
    box.vertices.push_back(toWorld * corner);
  auto& traits = draw.subEntityTraits();
  // A copy, not a reference: the fill changes colour and perhaps alpha, and the frame below must
  // be drawn with the entity's own traits again.
  const auto own = traits;
  if (mask_.kind & (ParagraphMask::Coloured | ParagraphMask::Background)) {
    // The background wins over a colour. A negative true colour means the indexed one counts;
    // otherwise 255, say, becomes 0x10000FF.
    traits.colour = mask_.kind & ParagraphMask::Background ? -1
                    : mask_.trueColour < 0                 ? mask_.colour
                                                           : 0x1000000 + mask_.trueColour;
    // The low eight bits count just when the flag bit is set: 0x2000080 gives an alpha of 128.
    if (mask_.transparency & 0x2000000) traits.alpha = mask_.transparency & 255;
    box.filled = true;
    draw.geometry().Draw(box);
    traits = own;
  }
  box.filled = false;
  if (mask_.kind & ParagraphMask::Framed) draw.geometry().Draw(std::move(box));
}

bool AcDbMText::subWorldDraw(AcGiWorldDraw* draw) const {
  const auto layout = Layout();
  const auto toWorld = LayoutToWorld(layout);
  auto& traits = draw->subEntityTraits();
  const int ownColour = traits.colour;
  // Drawn before the runs so that the fill lies beneath the text. A paragraph without runs gets no
  // mask.
  if (mask_.kind != ParagraphMask::None && !layout.runs.empty()) DrawMask(layout, *draw);
  for (const auto& run : layout.runs) {
    // A run with 256 keeps the entity's colour. The colour is put back after each run, so that it
    // does not carry over to the next.
    if (run.colour != 256) traits.setColor(run.colour);
    DrawnText drawn;
    drawn.text = run.text;
    drawn.look = run.look;
    drawn.width = run.width;
    drawn.origin = toWorld * AcGePoint3d(run.x, run.y);
    drawn.along = toWorld * AcGeVector3d::kXAxis;
    drawn.up = toWorld * AcGeVector3d::kYAxis;
    draw->geometry().Draw(std::move(drawn));
    traits.setColor(ownColour);
  }
  return true;
}

Acad::ErrorStatus AcDbMText::subExplode(AcArray<void*>& pieces) const {
  const auto layout = Layout();
  const auto toWorld = LayoutToWorld(layout);
  for (const auto& run : layout.runs) {
    // Each run becomes a text of its own, with its line switches put before the words as codes.
    // The new objects pass to the caller through pieces.
    auto* const piece =
        new AcDbText(toWorld * AcGePoint3d(run.x, run.y), SwitchCodes(run.look.lines) + run.text, style_,
                     run.look.height, rotation());
    // Goes before the run's colour is set, which would otherwise be overwritten.
    piece->setPropertiesFrom(this);
    piece->setWidthFactor(run.look.widthFactor);
    piece->setOblique(run.look.oblique);
    // A mirrored piece carries a flag instead of the downward normal; rotation() already gives the
    // angle that fits this.
    piece->mirrorInX(IsMirrored());
    if (!IsMirrored()) piece->setNormal(normal_);
    if (run.colour < 256) piece->setColorIndex(run.colour);
    pieces.append(piece);
  }
  return Acad::eOk;
}

Acad::ErrorStatus AcDbMText::subTransformBy(const AcGeMatrix3d& m) {
  double factor = 1;
  // Tested before any member changes, so a refused transform leaves the paragraph as it was. It
  // also supplies the factor for all sizes below.
  if (!KeepsCircles(m, normal_, factor)) return Acad::eCannotScaleNonUniformly;
  location_ = m * location_;
  direction_ = (m * direction_).normal();
  normal_ = TransformedNormal(normal_, m);
  if (m.det() < 0) normal_ = -normal_;  // else its lines would follow each other upwards
  // The contents can hold sizes of their own, which must grow with the rest. A mere move or turn
  // has factor 1 and leaves the string untouched.
  if (std::fabs(factor - 1) > 1e-9) contents_ = ScaledParagraph(contents_, factor);
  textHeight_ *= factor;
  width_ *= factor;
  height_ *= factor;
  columns_.Scale(factor);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbMText::subGetGripPoints(AcGePoint3dArray& points) const {
  points.push_back(location_);
  return Acad::eOk;
}

Acad::ErrorStatus AcDbMText::subMoveGripPointsAt(const AcArray<int>& indices, const AcGeVector3d& offset) {
  // There is one grip, so the paragraph moves once, however many indices are given.
  if (!indices.isEmpty()) location_ += offset;
  return Acad::eOk;
}
