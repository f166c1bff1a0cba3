// Start values of tolerances, options and paths. All are constants, so that they stand before any code runs.
#include "platform/kernel/services/options.h"

namespace VekGeLib {
constinit double Tasd3A11hshd1djsh234 = 0.01;
constinit double Tasd3A1h2shdd0jsh234 = 1e-6;
constinit double Tasd3A1hsh2dd3jsh234 = 20.1;
// Above 0.0004: a thousandth of it must still tell sums of lengths of 1e10 apart.
constinit double _distSnap = 0.01;
constinit double _angSnap = 0.001;
constinit double g_distZero = 1e-6;
constinit double g_angleZero = 1e-6;
constinit int g_bQuickCalWallExtent = 0;
constinit int g_bGetExtents = 0;
constinit AcDbDatabase* g_pCurrentDb = nullptr;
}  // namespace VekGeLib

constinit int g_nProductId = 7;
constinit int g_bSpecialtyVer = 0;
constinit int g_bTextDefaultLayer = 1;
constinit int g_nRunMode = 0;
constinit int g_nRefState = 1;
constinit int g_bAutoFocus = 1;
constinit int g_bTextStyleEx = 0;
constinit int g_bTextAdjust = 0;

constinit int g_nDimAdjust = 1;
constinit int g_bDynDim = 0;
constinit double g_dMultDimDist = 8;
constinit double g_dBaseDist = 1000;
constinit int g_bDimWallInsulate = 0;
constinit double g_dShowAxisLabelDiaRatio = 0.02;
constinit int g_nShowAxisLabelColor = 1;
constinit int g_bIgnoreAttach = 0;

constinit short g_nSymbTextColor = 7;
constinit short g_nGridSheetTextColor = 7;
constinit double g_nArrowLen = 3;
constinit double g_nMultiLeaderArrowLen = 3;
constinit int g_nMultiLeaderTextAlign = 0;
constinit int g_nIndexPointerTextAlign = 0;
constinit int g_nOutCircleTextAlignmen = 0;
constinit int g_nNumberDrawingIndexTextAlignmen = 1;
constinit double g_nText2BaseRatio = 0.3;
constinit double g_dIndexPointerBaseLen = 10;
constinit double g_dSectionBaseLen = 10;
constinit double g_dInSightDia = 8;
constinit double g_dEleTriangleSize = 3;
constinit double g_dEleDoteSize = 1;
constinit double g_dRuptureLenLimit = 1000;
constinit double g_dLessRuptureLimit = 2;
constinit double g_dMoreRuptureLimit = 5;

constinit int g_bABCoord = 0;
constinit int g_nCoordPrec = 3;
constinit int g_nCoordArrowStyle = 3;

constinit const wchar_t* g_strLinName = L"vek.lin";
