// Takes outlines from the system's fonts and brings them to one size: fonts leave different room round their
// signs.
#include "platform/host/text/glyphs.h"

#include <QFont>
#include <QPainterPath>
#include <QRawFont>
#include <map>
#include <unordered_map>

#include "platform/windows/painting/fonts.h"

// Where the signs of one kind stand in their font, in units of its em.
struct Band {
  // Both count upward, so low is negative for signs that reach below the baseline. height must not
  // be 0, as the scaling divides by it.
  double low = 0, height = 0.7;
};

// Keeps the glyphs it has made. They point back to their face, so a face must stay where it was
// built.
class GlyphFace {
 public:
  GlyphFace(const QString& family, bool bold, bool italic) : italic_(italic) {
    QFont font(family);
    // One em is 1000 pixels, so outlines and advances divided by em are fractions of an em.
    font.setPixelSize(em);
    font.setBold(bold);
    font.setHintingPreference(QFont::PreferNoHinting);
    // Without this Qt could fill gaps from other fonts. A missing sign has to show as missing, so
    // that GlyphOf can choose what stands for it.
    font.setStyleStrategy(QFont::NoFontMerging);
    font_ = QRawFont::fromFont(font);
    // The family may have no bold cut; Make then thickens the outlines itself.
    embolden_ = bold && font_.weight() < QFont::DemiBold;
    narrow_ = BandOf(U'H', {0, 0.7});
    wide_ = BandOf(U'国', {-0.09, 0.9});
    if (const QFont whole = FontFor(family); whole.families().size() > 1) {
      fullStops_ = std::make_unique<GlyphFace>(whole.families()[0], bold, italic);
      // Signs from the other font are scaled by the bands of this one, to match their neighbours.
      // The bands must be copied before the first Find, since glyphs are kept as first made.
      fullStops_->narrow_ = narrow_;
      fullStops_->wide_ = wide_;
    }
  }

  const Glyph* Find(char32_t sign) {
    const auto known = glyphs_.find(sign);
    if (known != glyphs_.end()) return &known->second;
    // The other font goes first, before this one's own sign. Glyph index 0 means that a font lacks
    // the sign; that result is not kept here but by GlyphOf.
    if (const auto* const fullStop = fullStops_ ? fullStops_->Find(sign) : nullptr)
      return &glyphs_.emplace(sign, *fullStop).first->second;
    const auto index = IndexOf(sign);
    return index ? &glyphs_.emplace(sign, Make(index)).first->second : nullptr;
  }
  const QRawFont& Font() const { return font_; }
  QTransform SignToUnit(quint32 index) const { return ToUnit(AdvanceOf(index)); }
  // References stay valid as the map grows, so placed glyphs may point to them.
  const Glyph& Keep(char32_t sign, Glyph glyph) { return glyphs_[sign] = std::move(glyph); }

 private:
  static constexpr int em = 1000;

  quint32 IndexOf(char32_t sign) const {
    const auto indices = font_.glyphIndexesForString(QString::fromUcs4(&sign, 1));
    return indices.isEmpty() ? 0 : indices[0];
  }

  Band BandOf(char32_t sign, Band otherwise) const {
    const auto index = IndexOf(sign);
    // Qt counts y downward from the baseline: a box from -810 to 90 gives low -0.09 and height
    // 0.9.
    const auto box = index ? font_.pathForGlyph(index).boundingRect() : QRectF();
    return box.height() > 0 ? Band{-box.bottom() / em, box.height() / em} : otherwise;
  }

  Glyph Make(quint32 index) const {
    const double advance = AdvanceOf(index);
    auto outline = font_.pathForGlyph(index);
    if (embolden_) {
      QPainterPathStroker pen;
      // Half of the stroke lies outside, so the sign grows by 0.025 em on each side. Winding fill
      // joins stroke and outline, where odd-even would cut holes at overlaps.
      pen.setWidth(em * 0.05);
      outline.addPath(pen.createStroke(outline));
      outline.setFillRule(Qt::WindingFill);
    }
    // The advance is scaled like the outline: 0.7 em in a band 0.7 high becomes 1. A thickened
    // sign gets no face, because its outline is no longer the font's.
    return {advance / BandFor(advance).height,
            FlattenOutline(ToUnit(advance).map(outline)),
            {},
            embolden_ ? nullptr : this,
            index};
  }

  double AdvanceOf(quint32 index) const { return font_.advancesForGlyphIndexes({index})[0].x() / em; }
  const Band& BandFor(double advance) const { return advance > 0.9 ? wide_ : narrow_; }
  QTransform ToUnit(double advance) const {
    const Band& band = BandFor(advance);
    // The calls apply to a point in reverse order: flip and divide by em, lift the band to the
    // baseline, stretch it to 1, then slant. With a band from 0 to 0.7, y = -700 becomes 0.7 and
    // then 1.
    QTransform toUnit;
    if (italic_) toUnit.shear(0.2, 0);
    toUnit.scale(1 / band.height, 1 / band.height);
    toUnit.translate(0, -band.low);
    toUnit.scale(1.0 / em, -1.0 / em);
    return toUnit;
  }

  QRawFont font_;
  bool italic_ = false, embolden_ = false;
  Band narrow_, wide_;
  std::unique_ptr<GlyphFace> fullStops_;  // it has these better
  std::unordered_map<char32_t, Glyph> glyphs_;
};

GlyphContours FlattenCurves(const QPainterPath& path) {
  // The toolkit measures its chords in pixels, so they are cut on a larger field.
  constexpr double field = 100;
  GlyphContours contours;
  for (const auto& polygon : path.toSubpathPolygons(QTransform::fromScale(field, field))) {
    auto& contour = contours.emplace_back();
    for (const auto& p : polygon) contour.emplace_back(p.x() / field, p.y() / field);
  }
  return contours;
}

GlyphContours FlattenOutline(const QPainterPath& path) {
  // Resolves overlaps first, so that odd-even filling leaves no wrong holes.
  return FlattenCurves(path.simplified());
}

GlyphFace& FaceOf(const CString& typeface, bool bold, bool italic) {
  struct Key {
    CString typeface;
    bool bold, italic;
    auto operator<=>(const Key&) const = default;
  };
  // Never taken down: fonts must not outlive the application object, nor be freed after it.
  static auto& byName = *new std::map<Key, GlyphFace*>;
  // The reference stays valid while the other map is filled, and a null in it means that the name
  // is new.
  auto& face = byName[{typeface, bold, italic}];
  if (!face) {
    // Names that the same font draws share its outlines.
    static auto& byFamily = *new std::map<Key, std::unique_ptr<GlyphFace>>;
    const auto family = FontFamily(QString::fromStdWString(typeface.Std()));
    auto& made = byFamily[{CString(family.toStdWString()), bold, italic}];
    if (!made) made = std::make_unique<GlyphFace>(family, bold, italic);
    face = made.get();
  }
  return *face;
}

const QRawFont& FontOf(const Glyph& glyph) {
  // The glyph must have a face: not one drawn by hand, nor one thickened for bold.
  return glyph.face->Font();
}

QTransform FontToUnit(const Glyph& glyph) {
  return glyph.face->SignToUnit(glyph.index);
}

// A sign that no font has: an empty box, so that the reader sees that something is missing.
static Glyph MissingGlyph() {
  // The first point is repeated to close the contour. Two boxes, one 0.05 inside the other, leave
  // a frame under odd-even filling.
  const auto box = [](double d) {
    return std::vector<AcGePoint2d>{
        {0.1 + d, d}, {0.7 - d, d}, {0.7 - d, 1 - d}, {0.1 + d, 1 - d}, {0.1 + d, d}};
  };
  Glyph glyph;
  glyph.width = 0.8;
  glyph.contours = {box(0), box(0.05)};
  return glyph;
}

// What is found is kept in the face that was asked, so the search below runs once for each sign. A
// borrowed glyph still points to the font it came from.
const Glyph& GlyphOf(GlyphFace& face, char32_t sign) {
  if (const auto* glyph = face.Find(sign)) return *glyph;
  Glyph made;
  // Control characters become empty glyphs without width and never reach the missing box.
  if (sign < U' ' || DrawCodeSign(sign, made)) return face.Keep(sign, std::move(made));
  for (const auto* other : {L"", L"DejaVu Sans"})
    if (const auto* glyph = FaceOf(other, false, false).Find(sign)) return face.Keep(sign, *glyph);
  return face.Keep(sign, MissingGlyph());
}
