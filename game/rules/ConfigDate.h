#pragma once
#include <optional>
#include <string_view>

#include "engine/base/Clock.h"

// Reads "2024-12-31 18:00:00", with "T" for the blank if one likes, or the day alone. A text that ends in "Z" or an offset such as
// "+02:00" names its zone; any other is local time of the device. An empty text is no date, and one that can't be read throws.
std::optional<Moment> ParseConfigDate(std::string_view text);
