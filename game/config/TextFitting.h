#pragma once
#include <optional>

#include "engine/draw/TextLayout.h"

// The largest size at which a text fits its box if any character may end a line. Nothing if that is below the size it has now.
std::optional<float> GetMaxFontSizeAllowingNoSpacesWrap(const TextLayout& layout, Vector2 box, float maxSize);
