/*
 * Gives other code the one call that registers the UI components.
 */
#pragma once

void RegisterUiComponents();
