// Numbers of doors and windows.
#include "platform/kernel/entities/building/opening_number.h"

#include <cmath>

constexpr double kHeight = 3, kGap = 1;  // ps; the gap lies between the face and the number

CString SizeInNumber(double width, double height, double decimetre) {
  // Widths may come from points of a slanted wall: 2049.9999 is 2050, and that is 21.
  const auto rounded = [&](double length) {
    return static_cast<int>(std::lround(std::round(length / decimetre * 100) / 100));
  };
  return Formatted(L"%02d%02d", rounded(width), rounded(height));
}

void FollowSize(CString& number, const CString& old, const CString& size) {
  const int rest = number.GetLength() - old.GetLength();
  if (rest >= 0 && number.Mid(rest) == old) number = number.Left(rest) + size;
}

DimensionSizes LookOfOpeningNumber(AcDbObjectId textStyle) {
  DimensionSizes look;
  look.textHeight = kHeight;
  look.textStyle = textStyle;
  return look;
}

CentredText PlaceOpeningNumber(const CString& number, const TADSGePoint3d& face, double outwards,
                               double angle, AcDbObjectId textStyle, double printScale) {
  const TADSGePoint3d away = Towards(outwards);
  return PlaceDimensionText(number, face + away * ((kGap + kHeight / 2) * printScale), angle,
                            LookOfOpeningNumber(textStyle), printScale);
}

TSubText* SubTextOf(const CentredText& text) {
  const TADSGePoint3d half(text.width / 2, text.height / 2);
  return new TSubText(0, text.text, text.centre - half, text.centre + half);
}
