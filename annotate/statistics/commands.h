// Tables that are counted from the plan.
#pragma once

void TStatOp();      // doors and windows
void TStaticHole();  // holes
