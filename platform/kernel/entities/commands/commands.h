// Commands that make building parts and read and write the fields of any entity.
#pragma once

#include "platform/host/drawing/object.h"

void MakeWall();
void MakeCurtainWall();
void MakeOpening();
void EditOpening(AcDbObjectId id);  // asks for its sizes, side and number
void MakeCornerWindow();
void MakeBandWindow();
void MakeDormer();
void MakeColumn();
void MakeSlab();
void MakeRail();
void MakeStair();
void MakeBalcony();
void MakeStep();
void MakeApron();
void MakeVertSlab();
void MakeAscent();
void MakeBeam();
void MakeStripFooting();
void MakeFooting();
void MakeSlabHole();
void MakeFloorSlab();
void MakeInsert();
void MakeSymbol();
void MakeRedLine();
void MakeTradeLabel();
void MakeSpace();
void EditProject();
void SetFields();
void ListFields();
