/*
 * Declares the call that makes the input components known to ComponentClass.
 */
#pragma once

void RegisterInputComponents();
