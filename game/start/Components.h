/*
 * Declares RegisterShellComponents, with no arguments and no result.
 */
#pragma once

void RegisterShellComponents();
