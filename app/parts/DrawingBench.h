#pragma once
#include "app/parts/Measure.h"

// Cities of sprites, idle and dragged, beside a bare loop that draws the same quads, and a window full of texts.
std::vector<Measure> MeasureDrawing();
