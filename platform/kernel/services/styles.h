// Text styles and dimension styles by kind, line types, and names of table records. Functions that make a
// record first look for it; an existing one stays as it is. A null database is the current one.
#pragma once

#include <functional>

#include "platform/host/drawing/object.h"

class AcDbDimStyleTableRecord;

// Kinds of text. Several share a style but differ in height.
enum TextKind {
  kTextPlain = 0,
  kTextAxis = 1,
  kTextSymbol = 3,
  kTextInSight = 4,
  kTextStatistics = 6,
  kTextTable = 10,
  kTextDrawingNumber = 11,
  kTextSection = 12,
  kTextDrawingName = 13,
  kTextNote = 15,  // all symbol notes, elevations, coordinates
  kTextWritten = 17,
  kTextDrawingScale = 20,
  kTextReview = 21,
  kTextTableTitle = 24,
  kTextIndexName = 25,
  kTextIndexNote = 26,
  kTextIndexName1 = 27,
  kTextIndexScale1 = 28,
  kTextReview1 = 30,
};

// These two answer without any drawing; unknown kinds as 0.
const wchar_t* GetTextStyleName(int kind);
double GetTextHeightByTs(int kind);  // paper millimetres
AcDbObjectId InitTextStyle(int kind, AcDbDatabase* database = nullptr);
AcDbObjectId InitTextStyle(const wchar_t* name, AcDbDatabase* database = nullptr);
int GetTextStyleColor(AcDbObjectId style);  // colour index kept with the style, else 0

enum DimensionKind { kDimLinear = 1, kDimAngular = 2, kDimRadius = 3, kDimArcLength = 4 };  // 0 = linear too
// Always the same id for a kind. Its length factor follows the drawing's unit.
AcDbObjectId InitDimStyle(int kind, AcDbDatabase* database = nullptr);
// What all dimension styles of the package share. Height: paper millimetres.
void FillDimStyle(AcDbDimStyleTableRecord& style, AcDbObjectId textStyle, double height, int decimals,
                  double lengthFactor);
// True when a drawing, else that of the style, is made in the unit that plans get by that change (0.001
// metres, 1000 millimetres), and the style shows its lengths as InitDimStyle would have it.
bool FollowsUnit(AcDbObjectId style, double change, AcDbDatabase* drawing = nullptr);
// How a dimension style writes lengths, and how large; all else about it is their look.
struct DimensionNumbers {
  explicit DimensionNumbers(const AcDbDimStyleTableRecord& style);
  double factor;                               // DIMLFAC
  CString around;                              // DIMPOST
  int decimals;                                // DIMDEC
  double rounding;                             // DIMRND: to its multiples; 0: none
  double scale;                                // DIMSCALE
  bool IsPaper() const { return scale == 1; }  // sizes are paper millimetres, not drawing units
  int DecimalsOfMillimetres() const;           // with which lengths are told to the millimetre
};
// The style that looks like another but writes lengths so. Made where there is none, named after the other;
// made tells.
AcDbObjectId InitScaledDimStyle(AcDbObjectId like, const DimensionNumbers& numbers,
                                AcDbDatabase* database = nullptr, bool* made = nullptr);

namespace VekExport {
// Only finds; case ignored.
AcDbObjectId GetTextStyleId(const wchar_t* name, AcDbDatabase* database = nullptr);
AcDbObjectId GetDimStyleId(const wchar_t* name, AcDbDatabase* database = nullptr);
// The first of "NAME", "NAME_2", "NAME_3" ... that fits. Null: none does, and that name is free.
AcDbObjectId FindDimStyle(CString& name, const std::function<bool(const AcDbDimStyleTableRecord&)>& fits,
                          AcDbDatabase* database = nullptr);
// Takes the record over and closes it. Null: not taken, the caller deletes it.
AcDbObjectId AddDimStyle(AcDbDimStyleTableRecord* record, AcDbDatabase* database = nullptr);
AcDbObjectId InitLineType(const wchar_t* name, AcDbDatabase* database = nullptr);  // loaded when missing
AcDbObjectId GetLinetypeIdFromString(const wchar_t* name, AcDbDatabase* database = nullptr);
AcDbObjectId GetBlockIdFromString(const wchar_t* name, AcDbDatabase* database = nullptr);
CString GetSymbolName(AcDbObjectId record);  // of any table record; empty for null
}  // namespace VekExport
AcDbObjectId InitBlock(const wchar_t* name, AcDbDatabase* database = nullptr);  // found, else made empty
