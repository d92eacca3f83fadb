/*
 * Declares the call that registers the component class for animation.
 */
#pragma once

void RegisterAnimateComponents();
