#pragma once
#include <string_view>

// Whether a name from outside may become that of a file: nothing that leads into another folder, no control characters, and short
// enough for every disk.
bool IsPlainFileName(std::string_view name);
