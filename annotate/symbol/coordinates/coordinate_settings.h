// What the dialogs of coordinate marks remember while the program runs, and the coordinates of a place.
#pragma once

#include <memory>

#include "platform/kernel/entities/symbol/coordinate.h"
#include "platform/kernel/entities/symbol/red_line.h"

enum CoordinateSource : int { kWorldCoordinates, kUserCoordinates, kSiteCoordinates };

struct CoordinateSettings {
  CoordinateSettings();
  int source = kWorldCoordinates;
  int fixedAngle = 0;  // leaders run at `angle` degrees
  CString angle = L"45";
  CString startNumber;  // of the next mark
  CString textStyle;
  double textHeight;  // paper millimetres
  int showMode = TDbSymbCoord::kCoordinates;
};
extern CoordinateSettings g_coordinates;

// World direction of north, radians: that of the first north arrow of model space, else up.
double ModelNorth();

// The coordinates that the user chose. Places WCS; values in metres, x to the east, y to the north.
class CoordinateFrame {
 public:
  // north counts for world coordinates. Without a site outline the world's are taken, with a message.
  explicit CoordinateFrame(double north);
  TADSGePoint3d ValueOf(const TADSGePoint3d& place) const;
  TADSGePoint3d PlaceOf(const TADSGePoint3d& value) const;

 private:
  int source_;
  double turn_;  // of the world, so that north is up
  std::unique_ptr<TDbAreaRedLine> site_;
};
