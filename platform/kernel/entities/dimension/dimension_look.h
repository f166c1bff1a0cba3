// What a dimension style says about a dimension's look, and the shown form of measured values.
#pragma once

#include "platform/host/text/text_shape.h"
#include "platform/kernel/geometry/point.h"

class AcDbDimStyleTableRecord;
class AcDbDwgFiler;
class ZYGiExplodeDrawBase;

// Sizes in paper millimetres.
struct DimensionSizes {
  double textHeight = 3.5;
  double gap = 1;                // between text and dimension line
  double extensionOffset = 3;    // between measured point and extension line
  double extensionBeyond = 2.5;  // extension line past the dimension line
  double arrowSize = 2;
  double factor = 1;    // of measured lengths
  double rounding = 0;  // to its multiples; 0: none
  int decimals = 0;
  bool dropsZeros = false;  // at the end
  CString suffix;           // around or after the value: "<>" stands for the value
  AcDbObjectId textStyle;
  int textColour = 0, lineColour = 0, extensionColour = 0;  // 0: that of the entity
  bool operator==(const DimensionSizes&) const = default;
};
// What a style itself says; its sizes may be drawing units.
DimensionSizes SizesIn(const AcDbDimStyleTableRecord& style);

// The style of a dimension. Taken out of a scaled reference, a dimension still tells the lengths that it told
// there: in a drawing by a style for that, before by `times`.
struct DimensionStyle {
  static DimensionStyle FromRecord(AcDbObjectId id);  // with the zeros that the drawing's style drops
  AcDbObjectId id;
  double times = 1;         // lengths are shown so much longer than the style has it
  bool tellsHalves = true;  // of a millimetre, in details; dimensions of older drawings don't
  bool dropsZeros = false;  // at the end of decimals; likewise
  void FileFields(AcDbDwgFiler& filer);
  void Join(AcDbDatabase& drawing);
  // By how much lengths have to be shown shorter in references that turn a plan into the unit of its drawing,
  // which the style follows already. Else 1. drawing: that of the dimension; null: a free copy.
  double Excess(double unitChange, AcDbDatabase* drawing = nullptr) const;
  void TakeOut(double scale);  // of a reference
};

// For a dimension of that print scale. A null, erased or foreign id: the values above.
DimensionSizes LookOfDimStyle(const DimensionStyle& style, double printScale, double excess = 1);

CString ShownLength(double length, const DimensionSizes& look);  // du
double LeastShown(const DimensionSizes& look);                   // du: shorter lengths read 0
CString ShownAngle(double angle, const DimensionSizes& look);    // "45°"; without trailing zeros

// Turned by half a circle where a text along that direction would stand on its head for somebody who looks
// along the layout rotation; upright texts read from the right.
double ReadableAngle(double angle, double layoutRotation);

// One line of text about its centre.
struct CentredText {
  CString text;
  TADSGePoint3d centre;
  double angle = 0;
  double width = 0, height = 0;  // du
  double widthFactor = 1;
  bool Has(const TADSGePoint3d& point) const;
};
CentredText PlaceDimensionText(const CString& text, const TADSGePoint3d& centre, double angle,
                               const DimensionSizes& look, double printScale);
void DrawDimensionText(ZYGiExplodeDrawBase& target, const CentredText& text, const DimensionSizes& look);
// Filled, its point at tip; length du.
void DrawArrowhead(ZYGiExplodeDrawBase& target, const TADSGePoint3d& tip, double direction, double length);
