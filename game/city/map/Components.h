/*
 * Declares one function, without parameters or result, for the map's components.
 */
#pragma once

void RegisterMapComponents();
