// 1 to 9 are fixed, 10 to 249 walk round the colour wheel, 250 to 255 are greys.
#include "platform/host/drawing/colours.h"

#include <algorithm>
#include <cmath>

uint32_t ColourOfIndex(int index) {
  static constexpr uint32_t fixed[] = {0x000000, 0xFF0000, 0xFFFF00, 0x00FF00, 0x00FFFF,
                                       0x0000FF, 0xFF00FF, 0xFFFFFF, 0x808080, 0xC0C0C0};
  static constexpr uint32_t greys[] = {0x333333, 0x505050, 0x696969, 0x828282, 0xBEBEBE, 0xFFFFFF};
  if (index < 0 || index > 255) return 0xFFFFFF;
  if (index < 10) return fixed[index];
  if (index >= 250) return greys[index - 250];
  // Ten shades of each hue: five degrees of brightness, each full and pale.
  static constexpr double brightness[] = {1, 0.65, 0.5, 0.3, 0.15};
  const double hue = (index / 10 - 1) / 4.0;  // 0 to 6: red, yellow, green, cyan, blue, magenta
  const double value = brightness[index % 10 / 2], pale = index % 2 ? 0.5 : 0;
  const auto channel = [&](double distance) {
    distance = std::abs(std::remainder(hue - distance, 6));
    const double full = std::clamp(2 - distance, 0.0, 1.0);
    return static_cast<uint32_t>(255 * value * (full + (1 - full) * pale));
  };
  return channel(0) << 16 | channel(2) << 8 | channel(4);
}

int IndexOfColour(uint32_t colour) {
  const auto distance = [&](int index) {
    int sum = 0;
    for (const int shift : {0, 8, 16}) {
      const int difference =
          static_cast<int>(ColourOfIndex(index) >> shift & 0xFF) - static_cast<int>(colour >> shift & 0xFF);
      sum += difference * difference;
    }
    return sum;
  };
  int nearest = 1;
  for (int index = 2; index <= 255; index++)
    if (distance(index) < distance(nearest)) nearest = index;
  return nearest;
}
