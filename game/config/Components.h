#pragma once

// The component classes that templates can name.
void RegisterConfigComponents();
