// Numbers are counted on as labels are.
#include "annotate/text/tools/find/replacement.h"

#include "annotate/frame/controls/typed_number.h"
#include "annotate/frame/increment.h"

// Chooses by mode what is written for a hit: a fixed text, the hit between two texts, or the hit
// with its number counted on.
std::optional<CString> ReplacementFor(const CString& hit, const FindSettings& settings,
                                      const ReplacementTexts& texts) {
  // An empty replacement is still a value and differs from none, which leaves the hit.
  if (settings.mode == FindSettings::kReplace)
    return settings.usesReplace ? std::optional(texts.replace) : std::nullopt;
  if (settings.mode == FindSettings::kAround) {
    const CString before = settings.usesPrefix ? texts.prefix : CString();
    const CString behind = settings.usesSuffix ? texts.suffix : CString();
    // With both empty the hit would be replaced by itself and counted as changed.
    if (before.IsEmpty() && behind.IsEmpty()) return std::nullopt;
    return before + hit + behind;
  }
  if (!settings.usesIncrement || !ReadNumber(texts.increment, NumberKind::kPlainSigned)) return std::nullopt;
  const TextNumber parts = SplitTextNumber(hit);
  if (parts.number.IsEmpty()) return std::nullopt;  // a text without a number stays
  return parts.prefix + AddToNumber(parts.number, texts.increment) + parts.suffix;
}
