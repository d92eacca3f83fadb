#pragma once
#include <map>
#include <string>

// Reads what the game shows, as a player does.
struct Reader {
  // The words of the window on top, or without one of the HUD, that have no room, by their place in the tree: they leave their box, their
  // button or the screen, or stand on others.
  static std::map<std::string, std::string> FindCrampedTexts();
};
