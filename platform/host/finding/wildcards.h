// Wildcard patterns on parts of a text; acutWcMatch tries them on all of it.
#pragma once

#include <functional>
#include <optional>
#include <string_view>

struct TextPart {
  size_t first, last;  // last: behind its end
};
// Where a part may begin and end, and which signs it may hold.
struct PartLimits {
  std::function<bool(size_t)> mayBegin, mayEnd, mayHold;
};
// The leftmost part that matches, and there the shortest; never an empty one. Alternatives that begin with ~
// are tried on the whole text, without limits. The time grows with the text as its length.
std::optional<TextPart> FindWildcards(std::wstring_view text, std::wstring_view patterns, size_t from,
                                      const PartLimits& limits);
