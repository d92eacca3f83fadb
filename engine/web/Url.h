#pragma once
#include <string>
#include <string_view>

struct Url {
  static std::string Escape(std::string_view text);  // for a key or a value of a query
};
