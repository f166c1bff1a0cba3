// Heights and slopes of roads.
#pragma once

void TRoadElev();   // height marks along a road
void TRoadGrade();  // arrows with slope and length
