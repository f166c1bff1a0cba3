// The block library: lets the user choose one item of a library file. It is a module of its own: callers load
// "vek_blklib.arx" and call it through acedInvoke with the library's list, T and the item chosen so far:
//   "IGKW"      answers "Sheet(00000026)"
//   "Itkwman"   answers the path as well: "V:\vek\ddbl\二维图库.tk(00000001)"
// OK without a choice answers nil, Cancel RTCAN.
#pragma once

inline constexpr int kLibraryDialog = 254;  // its window, for scripts: 10 the list, 11 the picture
