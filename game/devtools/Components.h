/*
 * Declares the function that registers the devtools components.
 */
#pragma once

void RegisterDevtoolsComponents();
