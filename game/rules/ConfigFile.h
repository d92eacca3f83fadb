#pragma once
#include <string_view>

// Where the configuration archive keeps a table. The root element is empty for tables that are JSON.
struct ConfigFile {
  std::string_view name;
  std::string_view rootElement;
};
