#pragma once
#include "engine/draw/Bitmap.h"

// As the game reads a picture fastest: a line "PIXELS width height", then the pixels as they are, compressed by zstd.
// `Bitmap::Decode` reads it again.
std::string PackBitmap(const Bitmap& bitmap);
// Width and height without the pixels; empty if the file isn't packed so.
Bitmap MeasurePacked(std::string_view file);
