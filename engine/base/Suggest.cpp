/*
 * Ranks the known names by edit distance to the wrong one and lists the closest for an error text.
 */
#include "engine/base/Suggest.h"

#include <algorithm>
#include <numeric>

namespace {

size_t Distance(std::string_view from, std::string_view to) {
  std::vector<size_t> row(to.size() + 1);
  std::iota(row.begin(), row.end(), size_t(0));
  for (size_t i = 0; i < from.size(); ++i) {
    size_t diagonal = std::exchange(row[0], i + 1);
    for (size_t j = 0; j < to.size(); ++j) {
      // `diagonal` still holds the previous row's value, saved before this row overwrote it, so
      // one row is enough.
      size_t changed = diagonal + (from[i] != to[j]);
      diagonal = row[j + 1];
      row[j + 1] = std::min({changed, row[j] + 1, diagonal + 1});
    }
  }
  return row.back();
}

}  // namespace

std::string Suggest(std::string_view wrong, std::vector<std::string_view> known) {
  constexpr size_t most = 6;
  // Stable, so equally distant names keep the caller's order.
  if (!wrong.empty()) std::ranges::stable_sort(known, {}, [&](auto name) { return Distance(wrong, name); });
  std::string text;
  for (size_t i = 0; i < std::min(most, known.size()); ++i) (text += i ? ", " : "; there are ") += known[i];
  return known.size() > most ? text + " ..." : text;
}
