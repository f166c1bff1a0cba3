// Tolerances, options and paths of the package: plain variables, so that a command may override one for a
// scope. All of them hold their start values before any code runs. Lengths: ps = paper millimetres, du =
// drawing units.
#pragma once

#include "platform/windows/files/paths.h"

class AcDbDatabase;

namespace VekGeLib {
// Names of the other modules of the package; here they are called by the readable ones.
extern double Tasd3A11hshd1djsh234, Tasd3A1h2shdd0jsh234, Tasd3A1hsh2dd3jsh234;

inline double& DistanceTolerance =
    Tasd3A11hshd1djsh234;  // du: points nearer than this are one. Follows the drawing's unit
inline double& NumberTolerance = Tasd3A1h2shdd0jsh234;  // numbers that differ by no more are equal
inline double& HostRelease = Tasd3A1hsh2dd3jsh234;      // release of the CAD host

extern double _distSnap;    // DistanceTolerance in a drawing made in millimetres; metres: a thousandth
extern double _angSnap;     // radians: directions are parallel when the sine between them is below it
extern double g_distZero;   // du
extern double g_angleZero;  // radians: an included angle above it is an arc
extern int g_bQuickCalWallExtent;
extern int g_bGetExtents;
extern AcDbDatabase* g_pCurrentDb;  // the working database; follows every switch of document
}  // namespace VekGeLib

extern int g_nProductId;     // variant: 2, 7 and 14 to 17 edit by the module's own dialogs
extern int g_bSpecialtyVer;  // 1: serves several trades, and offers a layer where a kind has more than one
extern int g_bTextDefaultLayer;  // 1: new entities go to the layer of their class or kind
extern int g_nRunMode;
extern int g_nRefState;  // above 0: entities inside references take part
extern int g_bAutoFocus;
extern int g_bTextStyleEx;
extern int g_bTextAdjust;  // TDbText::transformBy turns texts readable

// Dimensions and axes.
extern int g_nDimAdjust;  // numbers: 0 stay, 2 leave their row at once, else they first move along it
extern int g_bDynDim;
extern double g_dMultDimDist;  // ps between neighbouring dimension lines
extern double g_dBaseDist;     // du, how far axes reach past the outermost ones; follows the drawing
extern int g_bDimWallInsulate;
extern double g_dShowAxisLabelDiaRatio;  // radius of drifting labels / view height
extern int g_nShowAxisLabelColor;
extern int g_bIgnoreAttach;

// Symbols and texts.
extern short g_nSymbTextColor;
extern short g_nGridSheetTextColor;
extern double g_nArrowLen;                     // ps
extern double g_nMultiLeaderArrowLen;          // ps
extern int g_nMultiLeaderTextAlign;            // index in a list from 0; entities take index + 1
extern int g_nIndexPointerTextAlign;           // likewise
extern int g_nOutCircleTextAlignmen;           // 0 centre, 1 bottom
extern int g_nNumberDrawingIndexTextAlignmen;  // 0 start, 1 centre, 2 end
extern double g_nText2BaseRatio;               // gap between base line and second text / text height
extern double g_dIndexPointerBaseLen;          // ps
extern double g_dSectionBaseLen;               // ps
extern double g_dInSightDia;                   // ps
extern double g_dEleTriangleSize;              // ps; start value of the drawing's own
extern double g_dEleDoteSize;                  // ps; likewise
extern double g_dRuptureLenLimit;   // du: longer break lines get the More extension, others the Less one
extern double g_dLessRuptureLimit;  // ps
extern double g_dMoreRuptureLimit;  // ps

// Coordinate labels.
extern int g_bABCoord;          // 0 X and Y, 1 A and B
extern int g_nCoordPrec;        // decimals
extern int g_nCoordArrowStyle;  // 0 none, 1 dot, 2 arrow, 3 cross

extern const wchar_t* g_strLinName;  // line type file in SYS
