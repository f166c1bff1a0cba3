// The unit that a drawing is made in, as $INSUNITS counts them.
#pragma once

#include "platform/windows/base/text.h"

class AcDbDatabase;

// How long a drawing unit is; 0: such a drawing does not say it.
double MillimetresIn(int unit);

// Gives a drawing of another program that was just read the unit that its letters tell, or where it has none
// the size of things: some programs name the same unit in every file. Comes back with that unit and how to
// change it, for who draws on in it; empty: nothing is drawn yet, or it is known since the drawing was saved
// here.
CString SettleUnit(AcDbDatabase& drawing);

// Before a drawing is saved: who opens it again knows its unit.
void KeepUnit(AcDbDatabase& drawing);
