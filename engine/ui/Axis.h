/*
 * Numbers the two directions to match the x and y components of a vector.
 */
#pragma once

enum class Axis { Horizontal = 0, Vertical = 1 };
