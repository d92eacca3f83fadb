/*
 * Declares two functions that take nothing and return nothing.
 */
#pragma once

void RegisterWindowComponents();
void RegisterWindowCommands();
