// Drawing files written by hand, for tests.
#pragma once

#include <string>

// "0 LINE|8 0" as the lines of a file.
inline std::string Dxf(std::string text) {
  for (bool inCode = true; char& sign : text)
    if (sign == '|' || (sign == ' ' && inCode)) {
      inCode = sign == '|';
      sign = '\n';
    }
  return text + "\n0\nEOF\n";
}
