#pragma once
#include <string>
#include <string_view>
#include <vector>

// For errors about a name: "; there are Image, Mask", what comes closest first and not more than a few.
std::string Suggest(std::string_view wrong, std::vector<std::string_view> known);
