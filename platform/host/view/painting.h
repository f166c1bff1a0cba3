// Paints pictures of entities: colours and line types by layer, widths, fills, masks, texts.
#pragma once

#include <QColor>
#include <QPainter>
#include <memory>
#include <unordered_map>

#include "platform/host/drawing/picture.h"

class AcDbDatabase;
class AcDbEntity;
class AcDbViewport;

QTransform PlanTransform(const AcGeMatrix3d& m);  // what it does to the plan

struct PaintLook {
  QColor background = Qt::black;  // masks take it; colour 7 is black on a light one
  double hairline = 1;            // width of lines without width, in dots of the device
  double paperMillimetre = 0;     // in dots; on paper lines have weights, and some layers are not plotted
  double patternScale = 1;        // of line types, in the plan that is painted
};

// An entity of a drawing or block, painted in its turn; or, after all of these, what lies over them in it.
struct PaintStep {
  AcDbObjectId entity;
  std::shared_ptr<const Picture> onTop;
};
std::vector<PaintStep> StepsOf(const std::vector<AcDbObjectId>& inDrawingOrder);

class PicturePainter {
 public:
  PicturePainter(QPainter& painter, const AcDbDatabase& drawing, const PaintLook& look);

  // Of an index, on a black screen.
  static QColor ScreenColour(int index);

  // Plan to dots of the device. What lies outside the area (dots) is left out.
  void SetView(const QTransform& planToDevice, const QRectF& area);
  // The plan that the area shows, grown by one dot.
  const AcDbExtents& Sight() const { return sight_; }

  // chosen: in the look of selected entities.
  void Paint(const Picture& picture, bool chosen = false);
  // One entity of a drawing: not when it is hidden, out of sight or on a layer that does not show.
  void Paint(const AcDbEntity& entity, bool chosen = false);
  // An entity of the drawing; a layout's viewport with what it shows.
  void PaintResident(const PaintStep& step);
  void PaintBlock(AcDbObjectId block);  // all its entities, in drawing order

 private:
  struct LayerLook {
    bool shown = true, hidesBlocks = false;
    int penColour = 7, areaColour = 7, lineweight = -3;
    AcDbObjectId linetype;
  };
  const LayerLook& LayerOf(AcDbObjectId layer);
  bool Hides(const DrawnWhole& whole);
  bool Hides(const AcDbEntity& entity);
  // The parts of a line type, + dash, - gap, and the texts that stand at their ends.
  struct Pattern {
    std::vector<double> parts;
    struct Letters {
      size_t part;     // behind it
      DrawnText text;  // seen from there, along the line
      bool isUpright;  // along the x axis instead
    };
    std::vector<Letters> letters;
  };
  const Pattern& PatternOf(const ShapeLook& shape);
  QColor ColourOf(const DrawnShape& shape);
  double WeightOf(const ShapeLook& shape);  // in dots; 0: as thin as can be
  QPointF ToDevice(const AcGePoint3d& p) const { return toDevice_.map(QPointF(p.x, p.y)); }

  QPainterPath CurvesOf(const DrawnPath& path) const;
  // weight: of lines without width.
  void PaintPath(const DrawnPath& path, const QColor& colour, double weight, const Pattern& pattern,
                 double patternScale);
  void PaintTapered(const std::vector<AcGePoint3d>& points, double startWidth, double endWidth,
                    const QColor& colour);
  void PaintLetters(const Pattern::Letters& letters, const QLineF& from, const QColor& colour, double scale);
  void PaintFullLine(const QPolygonF& dots, bool closed);
  struct TextAxes {  // in dots: x along the baseline, y up the glyphs
    QPointF origin, along, up;
  };
  void PaintText(const DrawnText& text, const QColor& colour);
  void PaintGlyphs(const DrawnText& text, const TextAxes& axes, bool small, const QColor& colour);
  void Fill(QPainterPath outline, const QColor& colour);
  void UsePen(const QColor& colour, double width, bool endsFlat = true);
  void PaintViewport(const AcDbViewport& viewport);

  QPainter& painter_;
  const AcDbDatabase& drawing_;
  PaintLook look_;
  QTransform toDevice_;
  QRectF area_;
  AcDbExtents sight_;
  double dotsPerUnit_ = 1, patternUnit_ = 1;
  bool chosen_ = false;
  bool cutsItself_ = false;                        // the device knows no clipping
  bool hasOutline_ = false;                        // only the painter knows where the view ends
  bool keepsCurves_ = false, keepsFonts_ = false;  // documents do: they stay small, texts can be searched
  QPen pen_;
  std::unordered_map<AcDbObjectId, LayerLook> layers_;
  std::unordered_map<AcDbObjectId, Pattern> patterns_;
};
