/*
 * Declares the one call that registers the shell's components by name.
 */
#pragma once

void RegisterShellComponents();
