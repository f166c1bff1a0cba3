// What the leader dialogs remember while the program runs. The two families of dialogs keep a set each.
#pragma once

#include "platform/kernel/geometry/point.h"
#include "platform/windows/base/text.h"

struct LeaderSettings {
  LeaderSettings();
  CString upperText, lowerText;
  int arrowIndex = 1;  // in the list of the dialogs; also kept in the settings file
  CString arrowSize;   // paper millimetres
  int alignIndex;      // start, centre, end of the base line
  int parallel = 0;    // leaders run parallel to the first one
  int mask = 0;
  int fixedAngle = 0;  // leaders run at `angle` degrees
  CString angle = L"45";
  int continuous = 1;        // one note after the other
  int collinear = 0;         // further points lie on the first leader
  int equalLength = 1;       // parallel leaders are as long as the first one
  CString layer, editLayer;  // where the package serves several trades
};
extern LeaderSettings g_leader, g_leaderNew;
extern TADSGePoint3d g_ptLeaderFirst;  // first point of the note being placed, UCS
