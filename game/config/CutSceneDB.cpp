/*
 * Builds cut scenes from their table records: what sets a scene off, what is said and what it
 * awards. The constructor copies the plain fields, refuses a scene without a trigger or words,
 * then converts both; DbInitialized files the results by id.
 */
#include "game/config/CutSceneDB.h"

#include "game/config/ConfigsException.h"

CutSceneData::CutSceneData(const DbScene& record)
    : Id(record.id),
      Award(Resource::CreateAll(record.awardResources)),
      Camera(record.camera.value_or(false)),
      Repitable(record.repitable.value_or(false)),
      ExpeditionStyle(record.expeditionStyle.value_or(false)),
      Welcome(record.welcome.value_or(false)),
      Probability(record.probability),
      Animation(record.animation),
      Tutorial(record.tutorial),
      Location(record.location) {
  // none_of is true for an empty list, so that case is tested apart. One dialogue without phrases
  // is enough to refuse the whole scene.
  bool hasWords = !record.dialog.empty() && std::ranges::none_of(record.dialog, [](auto& dialog) { return dialog.phrases.empty(); });
  if (!record.exercise || !hasWords) throw ConfigsException(fmt::format("cutScenes.xml: scene {} has no exercise or no dialogue", Id));
  ExerciseDescription = GetExerciseDescription(*record.exercise);
  for (auto& dialog : record.dialog) {
    auto& phrases = Dialog.emplace_back().Phrases;
    // LeftSide is true only for the exact word "left"; anything else gives false.
    for (auto& phrase : dialog.phrases) phrases.push_back({phrase.personage, phrase.side == "left", phrase.locKey});
  }
}

ExerciseRecord CutSceneData::GetExerciseDescription(const DbQuest::DbExercise& record) {
  ::ExerciseDescription trigger;
  trigger.type = record.type;
  trigger.value = record.value;
  trigger.itemId = record.itemId;
  trigger.locKey = record.locKey;
  trigger.icon = record.icon;
  trigger.locationId = record.locationId;
  // These two are fixed for every scene rather than read from the record.
  trigger.canSkip = false;
  trigger.isTrigger = true;
  return std::make_shared<const ::ExerciseDescription>(std::move(trigger));
}

void CutSceneDB::DbInitialized() {
  for (auto& record : db.scenes) sceneById.Add(record.id, CutSceneData(record));
}
