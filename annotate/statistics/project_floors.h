// The floors of the open project, one after the other.
#pragma once

#include <functional>
#include <vector>

#include "annotate/statistics/counted_objects.h"

struct ProjectFloor {
  int index = 0;
  CString label;                       // the floors that it stands for: 2-5
  int factor = 1;                      // how many they are
  CString drawing;                     // full path
  std::vector<CountedObject> objects;  // of the types asked for, in the floor's frame
};

// How many floors it has. 0: none, and the user was told; where there is no project its bar opens.
int CountProjectFloors();
// table: what is counted, for the command line. types: as for selections; withBlocks: also in blocks. False:
// a floor cannot be counted, and the user was told why. The objects live only while they are used; the floor
// that is open is taken as it is now.
bool ForProjectFloors(const wchar_t* table, const CString& types, bool withBlocks,
                      const std::function<void(const ProjectFloor& floor)>& use);
