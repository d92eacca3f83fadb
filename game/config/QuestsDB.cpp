/*
 * Turns quest records into descriptions and indexes them by id, by event and by the building that
 * a holder asks for. On loading, deprecation is first passed down the chains of parents, then each
 * needed record is converted, entered and validated, and last the holders are tied to their
 * buildings. The index by event keeps pointers into the record map, whose elements do not move.
 * Faulty tables throw while loading; later lookups that find nothing give an empty list, null or
 * no value.
 */
#include "game/config/QuestsDB.h"

#include <set>

#include "game/base/BuildConfig.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/config/ItemData.h"

namespace {

// What the player looks for shows its own picture, whatever the quest says.
std::string IconOf(const DbQuest::DbExercise& record) {
  auto& tables = DataBaseController::Instance();
  switch (record.type) {
    case ExerciseType::CollectItems:
    case ExerciseType::FindItems:
    case ExerciseType::FindTickets:
    case ExerciseType::StudyStudent: {
      auto* item = tables.GetItemData(record.itemId);
      return item && !item->model.empty() ? item->model : record.icon;
    }
    case ExerciseType::MakeProduction: {
      // The item id packs two numbers: 1203 means building 12 and production 3, so a production id
      // has to stay below 100.
      auto* building = tables.GetEntityData(Production::GetBuildingIdFromProductionId(record.itemId));
      if (!building || !building->buildingData) return record.icon;
      auto& productions = building->buildingData->productions;
      auto production = productions.find(Production::GetItemIdFromProductionId(record.itemId));
      return production != productions.end() && !production->second.icon.empty() ? production->second.icon : record.icon;
    }
    default: return record.icon;
  }
}

std::vector<ExerciseRecord> GetExercises(const DbQuest& quest) {
  std::vector<ExerciseRecord> exercises;
  for (auto& record : quest.exercises) {
    // A task left out here leaves no gap: those after it move down by one, so indexes count only
    // the tasks that are kept.
    if (record.type == ExerciseType::Deprecated) continue;
    // The values go to the fields by position, so their order has to follow ExerciseDescription.
    // The cash is filled in below, and isTrigger keeps its default.
    ExerciseDescription exercise{record.type,      record.value,  record.itemId,  {},
                                 record.remove,    record.locKey, IconOf(record), record.canSkip.value_or(true),
                                 record.locationId};
    if (record.cash) exercise.cash = float(*record.cash);
    exercises.push_back(std::make_shared<ExerciseDescription>(std::move(exercise)));
  }
  return exercises;
}

QuestDescription Describe(const DbQuest& record) {
  QuestDescription quest;
  quest.id = record.id;
  quest.parents = record.parents;
  quest.awards = Resource::CreateAll(record.awardResources);
  quest.level = record.level;
  quest.exercises = GetExercises(record);
  // Zero or less means that the quest has no time limit.
  if (record.time > 0) quest.time = std::chrono::seconds(record.time);
  quest.eventType = record.event.value_or(QuestEventType::None);
  quest.eventId = record.eventId;
  quest.ignoreEvent = record.ignoreEvent;
  quest.icon = record.icon;
  quest.personage = record.personage;
  quest.restartable = record.mayRestart;
  quest.isQuestHolder = record.questHolder;
  quest.isQuestWindowHidden = record.questWindowHidden;
  quest.completeWindowType = record.questCompleteWindowType;
  return quest;
}

}  // namespace

// Three types stand for one fixed building each and ignore itemId; for the others itemId is the
// answer.
int ExerciseDescription::EntityId() const {
  switch (type) {
    case ExerciseType::HaveColliseum: return 74;
    case ExerciseType::HavePyramid: return 75;
    case ExerciseType::HaveSpas: return 73;
    default: return itemId;
  }
}

bool ExerciseDescription::AsksForDecor() const {
  return type == ExerciseType::HaveEntity || type == ExerciseType::HaveDecoration || type == ExerciseType::BuildDecoration;
}

void QuestDescription::Validate() const {
  auto refuse = [this](const char* why) { throw std::invalid_argument(why + std::to_string(id)); };
  bool hasOwnEnd = completeWindowType != QuestCompleteWindowType::Default;
  if (hasOwnEnd && awards.size() > 1) refuse("Multiple awards not supported in FullScreenAward window for quest ");
  // Hiding the quest window is enough to do without an icon, but a missing personage also needs a
  // completion window other than the default.
  if (personage.empty() && !(isQuestWindowHidden && hasOwnEnd)) refuse("No personage for quest ");
  if (icon.empty() && !isQuestWindowHidden) refuse("No icon for quest ");
}

void QuestsDB::DbInitialized() {
  // Has to come before the loop, because IsQuestNeeded reads the marks that it sets.
  MarkDeprecatedByParent();
  for (auto& record : db.quests) {
    if (!IsQuestNeeded(record, BuildConfig::IsDebug)) continue;
    auto& quest = quests.Add(record.id, Describe(record));
    quest.Validate();
    questsByEvent[{quest.eventType, quest.eventId}].push_back(&quest);
  }
  // Works on the finished list, so a quest that was left out above can't become a holder.
  PopulateAdditionalData();
}

bool QuestsDB::IsQuestNeeded(const DbQuest& record, bool isDebug) {
  return !record.deprecated && !record.deprecatedByParent && (isDebug || !record.testMode);
}

// A story that has been taken out takes all along that follow it. Only the first parents count.
void QuestsDB::MarkDeprecatedByParent() {
  std::unordered_map<int, DbQuest*> byId;
  for (auto& record : db.quests) byId.try_emplace(record.id, &record);
  for (auto& record : db.quests) {
    std::set<int> seen;
    // If quest 3 follows 2 and 2 follows a deprecated 1, the walk from 3 reaches 1 and marks 3. A
    // parent that isn't in the table ends the walk without a mark, and seen ends it when the
    // parents form a circle.
    for (auto next = byId.find(record.id); next != byId.end() && seen.insert(next->first).second;) {
      auto& quest = *next->second;
      // The walk starts at the record itself, so a deprecated one gets this mark too. A parent
      // that was marked earlier ends the walk sooner.
      record.deprecatedByParent = quest.deprecated || quest.deprecatedByParent;
      if (record.deprecatedByParent || quest.parents.empty()) break;
      next = byId.find(quest.parents.front());
    }
  }
}

void QuestsDB::PopulateAdditionalData() {
  for (auto& quest : quests) {
    // Only the first task decides: a holder that begins with anything but a building gets no entry
    // here.
    if (!quest.isQuestHolder || quest.exercises.empty() || quest.exercises[0]->type != ExerciseType::HaveBuilding) continue;
    int entityId = quest.exercises[0]->itemId;
    if (questHolderIdByEntityId.emplace(entityId, quest.id).second) continue;
    throw std::invalid_argument(fmt::format("quest {} is the second holder for building {}", quest.id, entityId));
  }
}

const QuestsDB::Quests& QuestsDB::GetQuestsByEvent(const QuestEvent& event) const {
  static const Quests none;
  auto found = questsByEvent.find(event);
  return found == questsByEvent.end() ? none : found->second;
}

std::optional<int> QuestsDB::GetQuestHolderIdByEntityId(int entityId) const {
  auto found = questHolderIdByEntityId.find(entityId);
  return found == questHolderIdByEntityId.end() ? std::nullopt : std::optional(found->second);
}

const QuestDescription* QuestsDB::GetQuestHolderDescriptionByEntityId(int entityId) const {
  auto id = GetQuestHolderIdByEntityId(entityId);
  return id ? quests.Find(*id) : nullptr;
}

const QuestDescription* QuestsDB::GetQuestHolderDescriptionByLocation(const ExerciseDescription& exercise) const {
  for (auto& quest : quests) {
    for (auto& own : quest.exercises) {
      // Compares addresses, not contents, so a copy of the task finds nothing.
      if (own.get() == &exercise) return &quest;
    }
  }
  return nullptr;
}

std::optional<int> QuestsDB::GetQuestTargetIdByQuestHolder(int questId) const {
  auto* quest = quests.Find(questId);
  if (!quest || !quest->isQuestHolder || quest->exercises.empty()) return {};
  auto& first = *quest->exercises[0];
  // The type tells what kind of id this is; the result itself doesn't, so the caller has to know.
  switch (first.type) {
    case ExerciseType::HaveBuilding:
    case ExerciseType::CompleteQuest:
    case ExerciseType::OpenLocation:
    case ExerciseType::ExpeditionLocationOpened: return first.itemId;
    default: return {};
  }
}

std::vector<int> QuestsDB::GetQuestsByEntityId(int entityId) const {
  std::vector<int> ids;
  // Finds only quests whose event carries this very id; one without an id is filed under another
  // key.
  for (auto* quest : GetQuestsByEvent({QuestEventType::Special, entityId})) ids.push_back(quest->id);
  return ids;
}
