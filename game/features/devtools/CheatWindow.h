#pragma once
#include <string>

#include "game/rules/records/DbItems.h"

enum class CheatTypeWindow { Items, Buildings, Decor };

// A shop for developers: every item of a source, every building or all decor, found by name and bought in the ordinary way.
struct CheatWindow {
  static void Open(CheatTypeWindow type, ItemSource source = ItemSource::Ask);
  static void OpenItems(ItemSource source) { Open(CheatTypeWindow::Items, source); }
  static void Show();  // in each frame
};
