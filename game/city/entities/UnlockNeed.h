#pragma once
#include <optional>
#include <string>

struct BuildingStep;
struct EntityData;

// The first thing that the player lacks before something can be built: "Needed:" and "Level 7". The text is empty if that's all there is.
struct UnlockNeed {
  std::string title, text;

  // `hint` names a building alone, under a title that says the rest.
  static UnlockNeed Of(const EntityData& data, bool hint);
  // As long as the quest of a building step hasn't come yet: the story that leads there, or else that quest.
  static std::optional<int> StoryBefore(const BuildingStep& step);
  static UnlockNeed OfQuest(int id);
};
