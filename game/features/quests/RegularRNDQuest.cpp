/*
 * Turns a quest object from the server into a description that the quest classes can work with,
 * and gives a quest its timer if it has an end time.
 */
#include "game/features/quests/RegularRNDQuest.h"

#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/exercises/ExerciseFactory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbRegularRndQuest.h"

RegularRNDQuestDescription RegularRNDQuest::CreateDescription(const Json::Object& quest) {
  RegularRNDQuestDescription description;
  int uniqueId = 0, id = 0;
  Path path{nullptr, "regular quest"};
  JsonReader fields(quest, path);
  fields("unique_id", uniqueId, Required);
  fields("id", id, Required);
  fields("phrases_id", description.messageId, Required);
  fields("character", description.personage, Required);
  // A unique_id of 57 becomes the id -57, and UniqueId() turns it back for the requests.
  description.id = -uniqueId;
  description.regularId = -id;
  const Json* awards = quest.Find("awards");
  if (awards && awards->As<Json::Array>()) description.awards = Resource::DeserializeFromJsonArray(*awards);
  for (auto& exercise : ExerciseFactory::ParseExercises(quest, false)) description.exercises.push_back(exercise->Record());
  description.level = Player::Level().Value();
  description.ignoreEvent = true;
  // The end time is stored as the whole seconds left from now, so 90.7 seconds become 90. Without
  // an end time the field stays empty and IsTimed() is false.
  if (auto endTime = ExpiryOf(&quest)) description.time = std::chrono::duration_cast<std::chrono::seconds>(*endTime - Clock::Now());
  auto* character = DataBaseController::Instance().regularRNDQuestsDB->db.GetCharacter(description.personage);
  // A character missing from the table leaves the icon at its default.
  if (character) description.icon = character->questIcon;
  return description;
}

void RegularRNDQuest::InitTimer(std::optional<Moment> endTime) {
  if (endTime) SetTimer(Player::Timers().MakeTimer(*endTime));
}
