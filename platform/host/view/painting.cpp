// Brings shapes from the plan to dots: resolves layers, cuts away what is out of sight, lays line types along
// paths.
#include "platform/host/view/painting.h"

#include <QGlyphRun>
#include <QPaintEngine>
#include <QPainterPath>
#include <algorithm>
#include <numbers>

#include "platform/host/drawing/block.h"
#include "platform/host/drawing/blocks_with.h"
#include "platform/host/drawing/colours.h"
#include "platform/host/drawing/database.h"
#include "platform/host/drawing/on_top.h"
#include "platform/host/drawing/shown.h"
#include "platform/host/entities/block_reference.h"
#include "platform/host/entities/viewport.h"
#include "platform/host/view/glyph_masks.h"

namespace {

constexpr double deviation = 0.2;         // dots by which chords and curves may miss an arc
constexpr double smallestPattern = 3;     // dots: a finer line type is a full line
constexpr double smallestText = 1.2;      // dots: a lower text is a grey line
constexpr double highestMaskedText = 40;  // dots: higher glyphs are filled afresh
constexpr double highestMask = 400;       // dots: glyphs may be far higher than their text

// The part of a segment that lies in the area, as fractions of its length. False: none.
bool Clip(const QPointF& a, const QPointF& b, const QRectF& area, double& from, double& to) {
  from = 0, to = 1;
  const double dx = b.x() - a.x(), dy = b.y() - a.y();
  // How far the segment runs towards each side of the area, and how much room its start has there.
  // From (-10,5) to (30,5) in an area from x = 0 to 20: -10 / -40 = 0.25 on the left, 30 / 40 =
  // 0.75 on the right.
  const double steps[] = {-dx, dx, -dy, dy};
  const double rooms[] = {a.x() - area.left(), area.right() - a.x(), a.y() - area.top(),
                          area.bottom() - a.y()};
  for (int i = 0; i < 4; i++) {
    if (steps[i] == 0) {
      if (rooms[i] < 0) return false;
      continue;
    }
    const double at = rooms[i] / steps[i];
    if (steps[i] < 0)
      from = std::max(from, at);
    else
      to = std::min(to, at);
  }
  return from < to;
}

// Where in the pattern a single line begins, so that both its ends show a dash.
double StartInPattern(const std::vector<double>& pattern, double period, double length) {
  if (pattern[0] <= 0) return 0;
  // Half of what the whole periods and a last dash exceed the line by is cut off at each end. For
  // dash 10, gap 5 and length 37: 2 periods, start (30 + 10 - 37) / 2 = 1.5, and both end dashes
  // are 8.5 long. A start past the first dash would show a gap, so 0 is taken.
  const double periods = std::ceil((length - pattern[0]) / period);
  const double start = (periods * period + pattern[0] - length) / 2;
  return start < pattern[0] ? start : 0;
}

// The dashes of a pattern (in dots, gaps negative) along a line, as far as they lie in the area. atStart is
// told of each part that begins there: its number, and a line from that point on.
template <class AtStart>
QVector<QLineF> DashesAlong(const QPolygonF& dots, const std::vector<double>& pattern, const QRectF& area,
                            AtStart atStart) {
  QVector<QLineF> dashes;
  double period = 0;
  for (const double part : pattern) period += std::abs(part);
  // Only a single line is centred; a path with corners starts the pattern at its first point and
  // carries it round them in place.
  double place = dots.size() == 2 ? StartInPattern(pattern, period, QLineF(dots[0], dots[1]).length()) : 0;
  for (qsizetype i = 0; i + 1 < dots.size(); i++) {
    const QLineF segment(dots[i], dots[i + 1]);
    const double length = segment.length();
    double from, to;
    if (length > 0 && Clip(segment.p1(), segment.p2(), area, from, to)) {
      // Walks the pattern from the part that covers the first visible dot.
      double at = from * length;
      double inPeriod = std::fmod(place + at, period);
      size_t part = 0;
      while (part + 1 < pattern.size() && inPeriod >= std::abs(pattern[part]))
        inPeriod -= std::abs(pattern[part++]);
      // A dot in the pattern has length 0 and does not move at on. The walk still ends, because
      // the caller draws patterns with a period below smallestPattern as full lines.
      while (at < to * length) {
        const double rest = std::max(0.0, std::abs(pattern[part]) - inPeriod);
        const double end = std::min(at + rest, to * length);
        if (inPeriod == 0) atStart(part, QLineF(segment.pointAt(at / length), segment.p2()));
        if (pattern[part] >= 0) {
          // Half a dot at least, so that dots in the pattern show, but not past the end of the
          // line.
          const double dot = std::max(end, std::min(at + 0.5, length));
          dashes << QLineF(segment.pointAt(at / length), segment.pointAt(dot / length));
        }
        at += rest;
        inPeriod = 0;
        part = (part + 1) % pattern.size();
      }
    }
    place = std::fmod(place + length, period);
  }
  return dashes;
}

struct FontSign {
  const Glyph* glyph;
  QTransform toDots;  // from the field of its font
};

// Signs of one font and size that follow each other are one run: a file states their font and place once.
void DrawRuns(QPainter& painter, const std::vector<FontSign>& signs) {
  const auto isAlike = [](const FontSign& a, const FontSign& b) {
    return a.glyph->face == b.glyph->face && a.toDots.m11() == b.toDots.m11() &&
           a.toDots.m12() == b.toDots.m12() && a.toDots.m21() == b.toDots.m21() &&
           a.toDots.m22() == b.toDots.m22();
  };
  for (size_t i = 0; i < signs.size();) {
    const FontSign& first = signs[i];
    // The painter is set to the field of the first sign, so the places of the others are brought
    // back into it.
    const QTransform toFont = first.toDots.inverted();
    QList<quint32> indices;
    QList<QPointF> places;
    for (; i < signs.size() && isAlike(first, signs[i]); i++) {
      indices << signs[i].glyph->index;
      places << toFont.map(signs[i].toDots.map(QPointF()));
    }
    QGlyphRun run;
    run.setRawFont(FontOf(*first.glyph));
    run.setGlyphIndexes(indices);
    run.setPositions(places);
    painter.setTransform(first.toDots);
    painter.drawGlyphRun(QPointF(), run);
  }
  painter.resetTransform();
}

GlyphMasks& Masks() {
  static auto& masks = *new GlyphMasks;
  return masks;
}

}  // namespace

QTransform PlanTransform(const AcGeMatrix3d& m) {
  // QTransform reckons x' = m11 x + m21 y + dx, so the matrix goes in column by column. Height is
  // dropped.
  return {m(0, 0), m(1, 0), m(0, 1), m(1, 1), m(0, 3), m(1, 3)};
}

PicturePainter::PicturePainter(QPainter& painter, const AcDbDatabase& drawing, const PaintLook& look)
    : painter_(painter), drawing_(drawing), look_(look), pen_(Qt::NoPen) {
  painter_.setRenderHint(QPainter::Antialiasing);
  painter_.setPen(pen_);
  painter_.setBrush(Qt::NoBrush);
  // A PDF gets text in its fonts as glyph runs and arcs as curves; an SVG gets curves but text as
  // outlines; others get chords.
  const auto kind = painter.paintEngine()->type();
  keepsFonts_ = kind == QPaintEngine::Pdf;
  keepsCurves_ = keepsFonts_ || kind == QPaintEngine::SVG;
  patternUnit_ = drawing.ltscale() * look.patternScale;
}

QColor PicturePainter::ScreenColour(int index) {
  return QColor::fromRgb(ColourOfIndex(index));
}

void PicturePainter::SetView(const QTransform& planToDevice, const QRectF& area) {
  toDevice_ = planToDevice;
  area_ = area;
  // Dots per drawing unit; the determinant is negative where y is turned over. Widths, tolerances
  // and patterns rest on it, so SetView must come before painting.
  dotsPerUnit_ = std::sqrt(std::abs(planToDevice.determinant()));
  const QRectF seen = planToDevice.inverted().mapRect(area.adjusted(-1, -1, 1, 1));
  sight_ = AcDbExtents({seen.left(), seen.top(), 0}, {seen.right(), seen.bottom(), 0});
}

const PicturePainter::LayerLook& PicturePainter::LayerOf(AcDbObjectId layer) {
  // Each layer is read once and kept, so a painter does not notice later changes to it. An id
  // without a record keeps the defaults of the look.
  const auto [entry, isNew] = layers_.try_emplace(layer);
  auto& look = entry->second;
  if (isNew) {
    if (const auto* record = AcDbLayerTableRecord::cast(LiveObject(layer))) {
      // A frozen layer hides block references with their parts, one that is merely off only hides
      // what lies on it. Layers that are not plotted count as hidden only on paper, where
      // paperMillimetre is set.
      look.hidesBlocks = record->isFrozen() || (!record->isPlottable() && look_.paperMillimetre > 0);
      look.shown = !record->isOff() && !look.hidesBlocks;
      look.penColour = record->PenColour();
      look.areaColour = record->DrawnColour();
      look.linetype = record->linetypeObjectId();
      look.lineweight = record->lineweight();
    }
  }
  return look;
}

bool PicturePainter::Hides(const DrawnWhole& whole) {
  const auto& layer = LayerOf(whole.layer);
  return whole.isReference ? layer.hidesBlocks : !layer.shown;
}

const PicturePainter::Pattern& PicturePainter::PatternOf(const ShapeLook& shape) {
  static const Pattern full;
  const auto byLayer = LayerOf(shape.linetypeLayer).linetype;
  const auto linetype = shape.linetype.isNull() ? byLayer : shape.linetype;
  if (linetype.isNull()) return full;
  const auto [entry, isNew] = patterns_.try_emplace(linetype);
  if (isNew) {
    if (const auto* record = AcDbLinetypeTableRecord::cast(LiveObject(linetype))) {
      // A line type called ByLayer is resolved again through the layer. Its entry has to go first,
      // or the next shape would find an empty pattern there, a full line. The comparison with
      // byLayer stops the recursion where the layer itself names this type.
      if (record->Name().CompareNoCase(L"ByLayer") == 0 && linetype != byLayer) {
        patterns_.erase(entry);
        ShapeLook open = shape;
        open.linetype.setNull();
        return PatternOf(open);
      }
      entry->second.parts = record->Pattern();
      for (size_t i = 0; i < record->Dashes().size(); i++) {
        const auto& dash = record->Dashes()[i];
        if (!(dash.type & AcDbLinetypeTableRecord::Dash::Text)) continue;
        DrawnText text;
        text.text = dash.text;
        text.look = LookOfStyle(dash.style, dash.Height());
        text.origin = {dash.offset.x, dash.offset.y};
        text.along = {std::cos(dash.rotation), std::sin(dash.rotation)};
        text.width = TextWidth(text.text, text.look);
        const bool isUpright = dash.type & AcDbLinetypeTableRecord::Dash::Upright;
        // Letters follow their dash, and DashesAlong reports where parts begin, hence the next
        // part; after the last dash that is part 0 of the next repeat.
        entry->second.letters.push_back({(i + 1) % record->Dashes().size(), std::move(text), isUpright});
      }
    }
  }
  return entry->second;
}

QColor PicturePainter::ColourOf(const DrawnShape& shape) {
  if (shape.colour == -1) return look_.background;
  const auto* const path = std::get_if<DrawnPath>(&shape.shape);
  const auto& layer = LayerOf(shape.colourLayer);
  int colour = shape.colour != 256 ? shape.colour : path && path->filled ? layer.areaColour : layer.penColour;
  if (colour == 0) colour = 7;
  // From 0x1000000 on the lower 24 bits are red, green and blue: 0x1FF8000 gives 0xFF8000. Smaller
  // numbers are indices.
  QColor result = QColor::fromRgb(colour >= 0x1000000 ? colour & 0xFFFFFF : ColourOfIndex(colour));
  if (look_.background.lightness() > 127) {
    // Bright lines are hard to see on paper; greys, which often fill areas, stay as they are.
    const double brightness = 0.3 * result.redF() + 0.59 * result.greenF() + 0.11 * result.blueF();
    // Yellow has a brightness of 0.3 + 0.59 = 0.89 and is darkened with a factor of 161 percent,
    // which takes its 255 down to about 158.
    if (colour == 7)
      result = Qt::black;
    else if (brightness > 0.55 && result.hsvSaturationF() > 0.5)
      result = result.darker(static_cast<int>(100 * brightness / 0.55));
  }
  result.setAlpha(std::clamp(shape.alpha, 0, 255));
  return result;
}

double PicturePainter::WeightOf(const ShapeLook& shape) {
  // Without paper, lines have no weight and end up as hairlines. On paper a weight counts
  // hundredths of a millimetre: 50 at 12 dots per millimetre is 6 dots. Negative weights that
  // remain after -1 is resolved count as 0.
  if (look_.paperMillimetre == 0) return 0;
  const int weight = shape.lineweight == -1 ? LayerOf(shape.lineweightLayer).lineweight : shape.lineweight;
  return std::max(0, weight) * look_.paperMillimetre / 100;
}

void PicturePainter::UsePen(const QColor& colour, double width, bool endsFlat) {
  const auto cap = endsFlat && width > look_.hairline ? Qt::FlatCap : Qt::SquareCap;
  // After the constructor, pens are set here only, so that pen_ matches the painter; a pen set
  // past it would not be noticed.
  if (pen_.style() != Qt::NoPen && pen_.color() == colour && pen_.widthF() == width && pen_.capStyle() == cap)
    return;
  pen_ = QPen(colour, width, Qt::SolidLine, cap, Qt::MiterJoin);
  painter_.setPen(pen_);
}

// The path in dots, its arcs as cubic curves.
QPainterPath PicturePainter::CurvesOf(const DrawnPath& path) const {
  // There must be at least one vertex; PaintViewport checks this before it calls.
  QPainterPath curves(ToDevice(path.vertices[0]));
  const size_t count = path.vertices.size();
  for (size_t i = 0; i < count - (path.closed ? 0 : 1); i++) {
    const auto &from = path.vertices[i], &to = path.vertices[(i + 1) % count];
    const double bulge = i < path.bulges.size() ? path.bulges[i] : 0;
    if (bulge == 0 || from.isEqualTo(to)) {
      curves.lineTo(ToDevice(to));
      continue;
    }
    const auto arc = ArcOfBulge(from, to, bulge);
    // A curve misses a quarter of a circle by 0.00027 of the radius, half as long an arc by a 64th of that.
    const double miss = 0.00027 * arc.radius * dotsPerUnit_ / deviation;
    const double longest = std::numbers::pi / 2 / std::max(1.0, std::pow(miss, 1 / 6.0));
    const int pieces = std::max(1, static_cast<int>(std::ceil(std::abs(arc.sweep) / longest - 1e-6)));
    // reach is the length of the handles, 0.5523 of the radius for a quarter. It turns negative
    // with the sweep, so that the handles point the right way on clockwise arcs.
    const double step = arc.sweep / pieces, reach = arc.radius * std::tan(step / 4) * 4 / 3;
    for (int k = 0; k < pieces; k++) {
      const double start = arc.startAngle + step * k, end = start + step;
      const AcGeVector3d first(std::cos(start), std::sin(start), 0), last(std::cos(end), std::sin(end), 0);
      // The last piece ends on the vertex itself, so rounding leaves no gap before the next side.
      const auto next = k + 1 < pieces ? arc.centre + last * arc.radius : to;
      curves.cubicTo(ToDevice(arc.centre + first * arc.radius + first.perpVector() * reach),
                     ToDevice(next - last.perpVector() * reach), ToDevice(next));
    }
  }
  if (path.closed) curves.closeSubpath();
  return curves;
}

void PicturePainter::PaintLetters(const Pattern::Letters& letters, const QLineF& from, const QColor& colour,
                                  double scale) {
  // PaintText expects plan coordinates, whereas the line comes in dots. The offset of the letters
  // turns with the line and grows with the scale of the pattern; upright letters move with it but
  // keep their own direction.
  const QTransform toPlan = toDevice_.inverted();
  const QPointF start = toPlan.map(from.p1()), end = toPlan.map(from.p2());
  const double angle = std::atan2(end.y() - start.y(), end.x() - start.x());
  DrawnText text = letters.text;
  text.look.height *= scale, text.width *= scale;
  text.origin = AcGePoint3d(start.x(), start.y()) +
                text.origin.asVector().rotateBy(angle, AcGeVector3d::kZAxis) * scale;
  if (!letters.isUpright) text.along.rotateBy(angle, AcGeVector3d::kZAxis);
  text.up = text.along.perpVector();
  PaintText(text, colour);
}

void PicturePainter::PaintPath(const DrawnPath& path, const QColor& colour, double weight,
                               const Pattern& pattern, double patternScale) {
  const bool asCurves = keepsCurves_ && !cutsItself_ && !path.bulges.empty() && path.vertices.size() > 1;
  const auto dotsOf = [&](const std::vector<AcGePoint3d>& points) {
    QPolygonF dots;
    dots.reserve(static_cast<qsizetype>(points.size()));
    for (const auto& p : points) dots << ToDevice(p);
    return dots;
  };
  if (path.filled) {
    // Printers would show the ways between the outlines.
    QPainterPath area;
    // One path for the whole area: its odd-even filling leaves islands open, which separate paths
    // would cover.
    for (const auto& outline : OutlinesIn(path))
      if (keepsCurves_)
        area.addPath(CurvesOf(outline));
      else
        area.addPolygon(dotsOf(Flatten(outline, deviation / dotsPerUnit_)));
    return Fill(area, colour);
  }
  const auto points = Flatten(path, deviation / dotsPerUnit_);
  // A tapered path is filled as an area and takes no line type. When chosen it is drawn like a
  // path of its start width.
  if (path.startWidth != path.endWidth && !chosen_)
    return PaintTapered(points, path.startWidth, path.endWidth, colour);
  const QPolygonF dots = dotsOf(points);
  const bool isWide = path.startWidth > 0;
  double width = std::max(look_.hairline, isWide ? path.startWidth * dotsPerUnit_ : weight);
  if (chosen_) width += 4 * look_.hairline;
  UsePen(colour, width, isWide || chosen_);  // lines with a weight that meet at a corner fill it
  if (dots.size() == 1 || (dots.size() == 2 && QLineF(dots[0], dots[1]).length() < 1)) {
    if (!isWide && weight > look_.hairline)
      painter_.drawPoint(dots[0]);
    else
      painter_.drawEllipse(dots[0], look_.hairline * 0.3, look_.hairline * 0.3);
    return;
  }

  std::vector<double> parts;
  double period = 0;
  for (const double part : pattern.parts) {
    parts.push_back(part * patternScale * dotsPerUnit_);
    period += std::abs(parts.back());
  }
  // This also catches an empty pattern, whose period is 0, and so keeps DashesAlong from dividing
  // by it. Dash 0.5 and gap 0.25 at 2 dots per unit make 1.5 dots: a full line.
  if (period < smallestPattern)
    return asCurves ? painter_.drawPath(CurvesOf(path)) : PaintFullLine(dots, path.closed);
  // A wide line whose middle lies just outside still reaches into the area, so the dashes are
  // sought beyond its edge, except where the cut itself must be exact.
  const QRectF area = cutsItself_ ? area_ : area_.adjusted(-width, -width, width, width);
  // Letters wait until the dashes are drawn: painting them inside the callback could change the
  // pen before drawLines runs.
  std::vector<std::pair<const Pattern::Letters*, QLineF>> letters;
  painter_.drawLines(DashesAlong(dots, parts, area, [&](size_t part, const QLineF& from) {
    for (const auto& text : pattern.letters)
      if (text.part == part) letters.emplace_back(&text, from);
  }));
  for (const auto& [text, from] : letters) PaintLetters(*text, from, colour, patternScale);
}

void PicturePainter::PaintFullLine(const QPolygonF& dots, bool closed) {
  if (cutsItself_ && !area_.contains(dots.boundingRect())) {
    double from, to;
    for (qsizetype i = 0; i + 1 < dots.size(); i++)
      if (const QLineF line(dots[i], dots[i + 1]); Clip(line.p1(), line.p2(), area_, from, to))
        painter_.drawLine(line.pointAt(from), line.pointAt(to));
  } else if (dots.size() == 2) {
    painter_.drawLine(dots[0], dots[1]);
  } else if (closed) {
    // One point less, since drawPolygon returns to the first one itself and joins the corner
    // there.
    painter_.drawPolygon(dots.constData(), static_cast<int>(dots.size()) - 1);
  } else {
    painter_.drawPolyline(dots);
  }
}

void PicturePainter::Fill(QPainterPath outline, const QColor& colour) {
  if (cutsItself_ && !area_.contains(outline.boundingRect())) {
    QPainterPath area;
    area.addRect(area_);
    outline = outline.intersected(area);
  }
  painter_.fillPath(outline, colour);
}

// A path whose width grows or shrinks evenly along it.
void PicturePainter::PaintTapered(const std::vector<AcGePoint3d>& points, double startWidth, double endWidth,
                                  const QColor& colour) {
  double whole = 0;
  for (size_t i = 1; i < points.size(); i++) whole += points[i].distanceTo(points[i - 1]);
  if (whole == 0) return;
  QPolygonF left, right;
  double run = 0;
  for (size_t i = 0; i < points.size(); i++) {
    if (i > 0) run += points[i].distanceTo(points[i - 1]);
    const auto& before = points[i > 0 ? i - 1 : i];
    const auto& after = points[std::min(i + 1, points.size() - 1)];
    // By the share of the length run so far: from 2 to 6 along 10, the width at 2.5 is 3. Both
    // widths are in drawing units, so the hairline is converted from dots.
    const double width =
        std::max(startWidth + (endWidth - startWidth) * run / whole, look_.hairline / dotsPerUnit_);
    const auto side = (after - before).normal().perpVector() * (width / 2);
    left << ToDevice(points[i] + side);
    right.prepend(ToDevice(points[i] - side));
  }
  QPainterPath outline;
  // At sharp bends the ring may overlap itself; odd-even filling would leave holes there.
  outline.setFillRule(Qt::WindingFill);
  outline.addPolygon(left + right);
  Fill(outline, colour);
}

void PicturePainter::PaintText(const DrawnText& text, const QColor& colour) {
  const QPointF origin = ToDevice(text.origin);
  const QPointF along = ToDevice(text.origin + text.along) - origin,
                up = ToDevice(text.origin + text.up) - origin;
  const double height = text.look.height * std::hypot(up.x(), up.y());
  const QPointF end = along * text.width, top = up * text.look.height;
  if (chosen_) {
    QPainterPath box;
    box.addPolygon(QPolygonF({origin, origin + end, origin + end + top, origin + top}));
    painter_.fillPath(box, colour);
  } else if (height >= smallestText) {
    PaintGlyphs(text, {origin, along, up}, height < highestMaskedText, colour);
  } else if (std::hypot(end.x(), end.y()) > 0.5) {
    QColor pale = colour;
    // The lower the text, the paler its line: a height of 0.6 dots gives 0.3 of the opacity, and
    // from 1 dot on it is half.
    pale.setAlphaF(static_cast<float>(colour.alphaF() * std::min(0.5, height / 2)));
    UsePen(pale, look_.hairline);
    painter_.drawLine(origin + top / 2, origin + top / 2 + end);
  }
}

void PicturePainter::PaintGlyphs(const DrawnText& text, const TextAxes& axes, bool small,
                                 const QColor& colour) {
  const auto& [origin, along, up] = axes;
  const double slant = std::tan(text.look.oblique);
  auto* image =
      painter_.device()->devType() == QInternal::Image ? static_cast<QImage*>(painter_.device()) : nullptr;
  // Masks are written straight into the pixels, past the painter and its clipping. Draw keeps to
  // the rectangle area_, but not to a viewport outline, so with one the glyphs are filled as
  // paths.
  const bool masked = image && small && !hasOutline_ && GlyphMasks::Fits(*image);
  if (keepsFonts_) UsePen(colour, look_.hairline);
  std::vector<FontSign> fontSigns;
  QPainterPath outlines;
  const auto glyphs = PlaceGlyphs(text.text, text.look, text.raw);
  for (const auto& placed : glyphs) {
    const QPointF foot = origin + along * placed.x;
    // The oblique angle leans the height axis along the line: at 15 degrees the tangent is 0.268,
    // so a sign 10 high leans by 2.68.
    const QPointF x = along * placed.wide, y = up * placed.high + along * (placed.high * slant);
    const QTransform toDots(x.x(), x.y(), y.x(), y.y(), foot.x(), foot.y());
    if (keepsFonts_ && placed.glyph->face) {
      fontSigns.push_back({placed.glyph, FontToUnit(*placed.glyph) * toDots});
      continue;
    }
    if (masked && std::hypot(y.x(), y.y()) < highestMask) {
      Masks().Draw(*image, area_.toAlignedRect(), *placed.glyph, toDots, colour.rgba());
      continue;
    }
    for (const auto& contour : placed.glyph->contours) {
      QPolygonF polygon;
      polygon.reserve(static_cast<qsizetype>(contour.size()));
      for (const auto& p : contour) polygon << toDots.map(QPointF(p.x, p.y));
      outlines.addPolygon(polygon);
    }
  }
  if (!fontSigns.empty()) DrawRuns(painter_, fontSigns);
  if (!outlines.isEmpty()) Fill(outlines, colour);
  for (const auto& line : LinesAlong(glyphs, text.look.height)) {
    UsePen(colour, look_.hairline);
    PaintFullLine({origin + along * line.from + up * line.y, origin + along * line.to + up * line.y}, false);
  }
}

void PicturePainter::Paint(const Picture& picture, bool chosen) {
  // PaintPath and PaintText read this instead of a parameter; it goes back to false below, so
  // nothing else is painted as chosen.
  chosen_ = chosen;
  const auto isPartOfHidden = picture.PartsOfHidden([this](const DrawnWhole& whole) { return Hides(whole); });
  for (const auto& shape : picture.shapes) {
    if (!LayerOf(shape.layer).shown || isPartOfHidden(shape) || shape.alpha == 0) continue;
    // In the background colour a shape covers what lies under it; tinted, it would show as an area
    // of its own.
    if (chosen && shape.colour == -1) continue;
    const QColor colour = chosen ? QColor(70, 150, 255, 130) : ColourOf(shape);
    if (const auto* path = std::get_if<DrawnPath>(&shape.shape))
      PaintPath(*path, colour, WeightOf(shape), chosen ? Pattern() : PatternOf(shape),
                patternUnit_ * shape.linetypeScale);
    else
      PaintText(std::get<DrawnText>(shape.shape), colour);
  }
  chosen_ = false;
}

bool PicturePainter::Hides(const AcDbEntity& entity) {
  return entity.visibility() == AcDb::kInvisible ||
         Hides({entity.layerId(), AcDbBlockReference::cast(&entity) != nullptr});
}

void PicturePainter::Paint(const AcDbEntity& entity, bool chosen) {
  if (Hides(entity)) return;
  const auto& picture = entity.GetPicture();
  // An entity without extent, or one wholly outside the view, is left out before its shapes are
  // looked at.
  const auto extents = picture.Extents();
  if (extents.IsEmpty() || extents.maxPoint().x < sight_.minPoint().x ||
      extents.minPoint().x > sight_.maxPoint().x || extents.maxPoint().y < sight_.minPoint().y ||
      extents.minPoint().y > sight_.maxPoint().y)
    return;
  Paint(picture, chosen);
}

// References whose blocks hold parts that belong on top get a second step with those parts only.
// These steps go behind the last entity that is not itself on top: a reference A with such parts,
// a plain B and an on-top C yield A, B, the parts of A, C.
std::vector<PaintStep> StepsOf(const std::vector<AcDbObjectId>& inDrawingOrder) {
  std::vector<PaintStep> steps, onTop;
  BlocksWith onTopBlocks([](const AcDbEntity& part) { return part.GetDrawnPlace() == DrawnPlace::OnTop; });
  size_t inTurn = 0;
  for (const auto id : inDrawingOrder) {
    steps.push_back({id, nullptr});
    const auto* const entity = AcDbEntity::cast(LiveObject(id));
    if (!entity || entity->GetDrawnPlace() == DrawnPlace::OnTop) continue;
    inTurn = steps.size();
    const auto reference = entity->AsReference();
    if (reference && onTopBlocks.Has(reference->blockTableRecord()))
      onTop.push_back({id, std::make_shared<Picture>(RecordOnTop(*entity))});
  }
  steps.insert(steps.begin() + static_cast<ptrdiff_t>(inTurn), onTop.begin(), onTop.end());
  return steps;
}

void PicturePainter::PaintResident(const PaintStep& step) {
  const auto* entity = AcDbEntity::cast(LiveObject(step.entity));
  if (!entity) return;
  if (step.onTop) {
    if (!Hides(*entity)) Paint(*step.onTop);
    return;
  }
  const auto* viewport = AcDbViewport::cast(entity);
  if (viewport && viewport->number() == 1) return;
  // Another outline stands on the sheet as an entity of its own.
  if (!viewport || !LiveObject(viewport->Outline())) Paint(*entity);
  // Not in model space: PaintViewport paints that block, so a viewport in it would call itself
  // without end.
  if (viewport && viewport->isOn() && entity->ownerId() != drawing_.ModelSpaceId()) PaintViewport(*viewport);
}

void PicturePainter::PaintBlock(AcDbObjectId block) {
  if (const auto* record = AcDbBlockTableRecord::cast(LiveObject(block)))
    for (const auto& step : StepsOf(record->InDrawingOrder())) PaintResident(step);
}

void PicturePainter::PaintViewport(const AcDbViewport& viewport) {
  const AcGeVector3d half(viewport.width() / 2, viewport.height() / 2, 0);
  const QRectF window =
      QRectF(ToDevice(viewport.centerPoint() - half), ToDevice(viewport.centerPoint() + half)).normalized();
  // The painter inside sets a pen and clipping of its own; restoring brings back what pen_ of this
  // painter describes.
  painter_.save();
  painter_.setClipRect(window & area_);
  if (const auto* const outline = AcDbEntity::cast(LiveObject(viewport.Outline()))) {
    Picture room;
    for (const auto& piece : ShownPart(*outline, room).shapes)
      if (const auto* const path = std::get_if<DrawnPath>(&piece.shape); path && !path->vertices.empty())
        painter_.setClipPath(CurvesOf(*path), Qt::IntersectClip);
  }
  PaintLook look = look_;
  // Makes dashes equally long on the sheet in each viewport: at a scale of 0.01 the pattern grows
  // 100 times and is then shown a hundredth as large.
  if (drawing_.psltscale()) look.patternScale /= viewport.customScale();
  // A painter of its own, since layers frozen in this viewport must not vanish from the sheet.
  PicturePainter model(painter_, drawing_, look);
  for (const auto layer : viewport.FrozenLayers()) {
    model.LayerOf(layer);  // pieces on other layers may have its colour
    // LayerOf has to run first: it reads the record only for an entry that is new, so colours
    // would be missing otherwise.
    model.layers_[layer].shown = false, model.layers_[layer].hidesBlocks = true;
  }
  model.hasOutline_ = LiveObject(viewport.Outline()) != nullptr;
  model.cutsItself_ = painter_.paintEngine()->type() == QPaintEngine::SVG;
  // First from model to sheet, then from sheet to dots: QTransform applies the left factor first.
  model.SetView(PlanTransform(viewport.ModelToPaper()) * toDevice_, window & area_);
  model.PaintBlock(drawing_.ModelSpaceId());
  painter_.restore();
}
