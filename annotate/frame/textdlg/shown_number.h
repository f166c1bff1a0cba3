// A number of an entity as a field shows it, rounded. Until the user changes the field the exact number
// counts, so that editing one thing of a text does not turn or resize it a little.
#pragma once

#include "platform/windows/base/crt.h"
#include "platform/windows/base/text.h"

class ShownNumber {
 public:
  CString Show(double exact, const CString& rounded) {
    exact_ = exact;
    return rounded_ = rounded;
  }
  CString Show(double exact, int decimals) {
    const CString rounded = Formatted(L"%.*f", decimals, exact);
    return Show(exact, rounded);
  }
  double Read(const CString& field) const { return field == rounded_ ? exact_ : _wtof(field); }
  bool operator==(const ShownNumber& other) const { return exact_ == other.exact_; }

 private:
  double exact_ = 0;
  CString rounded_;
};
