/*
 * Declares the one call that registers the map's component classes.
 */
#pragma once

void RegisterMapComponents();
