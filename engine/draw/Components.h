/*
 * Declares the one call that registers the components for drawing.
 */
#pragma once

void RegisterDrawComponents();
