#pragma once
#include "engine/ui/Label.h"

// For what players have typed: no mark in a name changes how it is shown.
inline void SetPlainText(Label& label, std::string text) {
  TextStyle style = label.Style();
  style.hasMarks = false;
  label.SetStyle(std::move(style));
  label.SetText(std::move(text));
}
