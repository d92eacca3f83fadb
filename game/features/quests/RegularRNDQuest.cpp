#include "game/features/quests/RegularRNDQuest.h"

#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/features/quests/exercises/ItemExercises.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbRegularRndQuest.h"

namespace {

// What has to be earned stays so when the quest comes back from the server.
ExerciseRecord RecordOf(const Exercise& exercise) {
  auto* currency = dynamic_cast<const CollectCurrency*>(&exercise);
  if (!currency || !currency->Earn()) return exercise.Record();
  auto earned = exercise.Description();
  bool isMoney = earned.type == ExerciseType::CollectMoney;
  earned.type = isMoney ? ExerciseType::EarnMoney : ExerciseType::EarnGoods;
  earned.icon = isMoney ? "quest_coins" : "quest_goods";
  return std::make_shared<const ExerciseDescription>(std::move(earned));
}

}  // namespace

RegularRNDQuestDescription RegularRNDQuest::CreateDescription(const Json::Object& quest) {
  RegularRNDQuestDescription description;
  int uniqueId = 0, id = 0;
  Path path{nullptr, "regular quest"};
  JsonReader fields(quest, path);
  fields("unique_id", uniqueId, Required);
  fields("id", id, Required);
  fields("phrases_id", description.messageId, Required);
  fields("character", description.personage, Required);
  description.id = -uniqueId;
  description.regularId = -id;
  const Json* awards = quest.Find("awards");
  if (awards && awards->As<Json::Array>()) description.awards = Resource::DeserializeFromJsonArray(*awards);
  for (auto& exercise : ExerciseFactory::ParseExercises(quest, false)) description.exercises.push_back(RecordOf(*exercise));
  description.level = Player::Level().Value();
  description.ignoreEvent = true;
  if (auto endTime = ExpiryOf(&quest)) description.time = std::chrono::duration_cast<std::chrono::seconds>(*endTime - Clock::Now());
  auto* character = DataBaseController::Instance().regularRNDQuestsDB->db.GetCharacter(description.personage);
  if (character) description.icon = character->questIcon;
  return description;
}

void RegularRNDQuest::InitTimer(std::optional<Moment> endTime) {
  if (endTime) SetTimer(Player::Timers().MakeTimer(*endTime));
}
