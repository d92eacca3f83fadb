#pragma once
#include <algorithm>
#include <string_view>

// Without the blanks around it, also the wide ones of a Japanese keyboard.
inline std::string_view Trimmed(std::string_view text) {
  constexpr std::string_view blanks[] = {" ", "\t", "\r", "\n", "\u00a0", "\u2003", "\u3000"};
  auto cut = [&text](std::string_view blank) {
    if (text.starts_with(blank)) text.remove_prefix(blank.size());
    else if (text.ends_with(blank)) text.remove_suffix(blank.size());
    else return false;
    return true;
  };
  while (std::ranges::any_of(blanks, cut)) continue;
  return text;
}
