/*
 * Only declares RegisterDevtoolsComponents, which takes nothing and returns nothing.
 */
#pragma once

void RegisterDevtoolsComponents();
