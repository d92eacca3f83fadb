#pragma once
#include <string>

struct EntityData;

// The first thing that the player lacks before something can be built: "Needed:" and "Level 7". The text is empty if that's all there is.
struct UnlockNeed {
  std::string title, text;

  // `hint` names a building alone, under a title that says the rest.
  static UnlockNeed Of(const EntityData& data, bool hint);
};
