// Layers by kind. A function that takes a database works on the current one when it gets null.
#pragma once

#include "platform/host/drawing/ads.h"
#include "platform/kernel/services/pointer_list.h"

inline constexpr wchar_t LAY_AXIS[] = L"DOTE",  // axis lines, and nothing else
    LAY_TEXT[] = L"PUB_TEXT",
                         LAY_OPENING_DIM[] = L"WINDOW_TEXT",  // numbers of doors, windows and holes
    LAY_FILEOPENING_DIM[] = L"FIRE_WINDOW_TEXT", LAY_RF_DOOR_DIM[] = L"ROLL_DOOR_TEXT",
                         LAY_DIM[] = L"ANNO_DIM",
                         LAY_DIMAX[] = L"AXIS_DIM",  // dimensions of axes
    LAY_DIMAXS[] = L"AXIS_DIM",
                         LAY_AXIS_TEXT[] = L"AXIS_TEXT",  // axis numbers
    LAY_OTHER_DIM[] = L"SYMB_OTHER",                      // symbols without a layer of their own
    LAY_S_MARK[] = L"SYMB_MARK", LAY_ARROW_DIM[] = L"SYMB_ARROW", LAY_INSIGHT_DIM[] = L"SYMB_INSIGHT",
                         LAY_SHEET[] = L"ANNO_TABLE", LAY_MODI_DIM[] = L"SYMB_REVIEW",
                         LAY_S_ANNO_DIM[] = L"SYMB_ANNO";

// Finds or makes a layer; one that exists stays as it is. Colour 0 = 7. Null for an empty or illegal name.
AcDbObjectId InitLayer(const wchar_t* name, int colour, AcDbDatabase* database = nullptr);

// Layer names by kind, from the layer list of the package; the list is filled anew. Their number comes back.
int GetSpecialLayersName(const wchar_t* kind, TDPtrList<CString>& names);
int GetSpecialAxisLayersName(TDPtrList<CString>& names);
int GetSpecialAxisLayersNameNum();
int GetSpecialTextLayersName(TDPtrList<CString>& names);
int GetSpecialLeaderDimLayersName(TDPtrList<CString>& names);
int GetSpecialFurnitureLayersName(TDPtrList<CString>& names);
// Not 0: the package serves several trades, and dialogs offer a choice of layers.
int IsSpecialtyVer();
// One filter item for all axis layers, also those of attached and bound drawings. The TRBList that takes it
// frees it.
resbuf* GetAxisLayerRBMask();

namespace VekExport {
AcDbObjectId GetLayerIdFromString(const wchar_t* name, AcDbDatabase* database = nullptr);  // only finds
}
