#pragma once
#include "app/parts/Measure.h"

// The whole game with a city of 3,000 entities: its start, its frames and its memory.
std::vector<Measure> MeasureCity();
