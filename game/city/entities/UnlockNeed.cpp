/*
 * Goes through the conditions of an entity in a fixed order, population, level, building and
 * quest, and words the first unmet one. Conditions that aren't set are skipped, so the order
 * decides which of several lacks the player hears of. StoryBefore answers another question, for a
 * building step: which quest has to be played before it.
 */
#include "game/city/entities/UnlockNeed.h"

#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/placement/IQuests.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/Localization.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

UnlockNeed UnlockNeed::Of(const EntityData& data, bool hint) {
  auto& needs = data.unlockData;
  std::string title = Localization::Loc("#NEED");
  auto& population = *Population::Current();
  if (needs.needPopulation && !population.HavePopulation(*needs.needPopulation)) {
    Json::Object values;
    values["count"] = population.Count();
    values["total"] = *needs.needPopulation;
    return {title, Localization::LocEx("#MOBILE_NEED_POPULATION", values)};
  }
  if (needs.level && Player::Level().Value() < *needs.level) return {title, Localization::LocEx("#NEED_LEVEL", *needs.level)};
  if (needs.needBuilding && !Player::City().HaveEntity(*needs.needBuilding, true, false, 1)) {
    auto* building = DataBaseController::Instance().GetEntityData(*needs.needBuilding);
    // An event building has a text of its own, found by its id, and `hint` makes no difference to
    // it.
    bool isEvent = building && building->buildingData && building->buildingData->type == BuildingType::SpecialEvent;
    if (isEvent) return {title, Localization::Loc(fmt::format("#NEED_BUILDING_{}", building->id))};
    const char* key = hint ? "#NEED_BUILDING_HINT" : "#NEED_BUILDING";
    return {title, Localization::LocEx(key, Localization::GetEntityNameTag(*needs.needBuilding))};
  }
  if (needs.quest && !IQuests::Current().IsQuestFinished(*needs.quest)) {
    return OfQuest(*needs.quest);
  }
  // Nothing is lacking. The empty text says so, as the title is filled in all the same.
  return {title, ""};
}

UnlockNeed UnlockNeed::OfQuest(int id) {
  return {Localization::Loc("#MOBILE_NEED_QUEST_SHORT_HINT"), Localization::Loc(fmt::format("#QUEST_{}_NAME", id))};
}

std::optional<int> UnlockNeed::StoryBefore(const BuildingStep& step) {
  if (step.type != BuildingStepType::Quest || !step.questId) return {};
  int story = IQuests::Current().GetAnyActiveQuestOrParentRecursive({*step.questId});
  if (story == *step.questId) return {};
  // -1 stands for no active quest on the way. For a step with quest 12, an answer of 9 gives 9, -1
  // gives 12, and 12 itself has given nothing above.
  return story == -1 ? step.questId : story;
}
