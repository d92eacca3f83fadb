#pragma once
#include <string>
#include <string_view>

// Names travel to the server with HTML's special signs written as entities.
struct HtmlText {
  static std::string Encode(std::string_view text);
  static std::string Decode(std::string_view text);
};
