// What takes the place of a hit, in each way of replacing.
#pragma once

#include <optional>

#include "annotate/text/tools/find/find_settings.h"
#include "platform/windows/base/text.h"

struct ReplacementTexts {
  CString replace, prefix, suffix, increment;
};
// No value: this way of replacing is not switched on, or has nothing to write.
std::optional<CString> ReplacementFor(const CString& hit, const FindSettings& settings,
                                      const ReplacementTexts& texts);
