/*
 * Finds the words for a quest and the links between quests that those words need. A citizen's
 * quest takes its texts from the character's messages; others are named after their location,
 * their building or a tag made from the id. The chain of a location is gathered from the quest
 * table by eventId, with its holder found by climbing first parents. The same table tells which
 * quests belong to the current expedition, and which offered holder begins when a location has
 * loaded.
 */
#include <set>

#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/QuestsDB.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestUtils.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbRegularRndQuest.h"

namespace {

const QuestsDB& Table() { return *DataBaseController::Instance().questsDB; }

// Just the first parent counts as the way up; further ones are ignored here.
const QuestDescription* FirstParent(const QuestDescription& quest) {
  return quest.parents.empty() ? nullptr : Table().GetQuestDescription(quest.parents.front());
}

// Up the story as long as it tells of the same place.
const QuestDescription* HolderAbove(const QuestDescription& quest) {
  // Parents that form a circle would keep the loop going for ever; an id met twice ends it.
  std::set<int> seen;
  // The holder is looked for one step ahead, so its own eventId need not match. If 12 and 11 have
  // eventId 7 and 11's first parent is holder 10, then 12 finds 11, which is no holder, steps to
  // it and returns 10. Were 11 of another place, the result would be null.
  for (auto* next = &quest; next && next->eventId == quest.eventId && seen.insert(next->id).second; next = FirstParent(*next)) {
    if (auto* holder = GlobalQuestManager::GetParentQuestHolder(*next)) return holder;
  }
  return nullptr;
}

// "The Quiet Valley (2/5)"
std::string NameOfLocationQuest(const QuestDescription& quest) {
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto location = std::ranges::find(locations, quest.eventId.value_or(0), &DbLocation::idNum);
  if (location == locations.end()) return Localization::Loc(QuestUtils::GetNameTag(quest.id));
  bool isRegular = IExpeditions::Current().IsRegularExpedition(location->id);
  // A regular expedition is known by its finishing quest, another location by the first of its
  // list. Either one leads to the same chain, as the chain is gathered by eventId.
  int first = isRegular ? location->finishQuest.value_or(0) : location->quests.empty() ? 0 : location->quests.front();
  auto chain = GlobalQuestManager::GetExpeditionQuestHolderChildren(first, false);
  auto place = std::ranges::find(chain, quest.id);
  // Places count from 1 in table order: the quest at index 1 of five gives (2/5). A quest outside
  // the chain gets 0.
  return fmt::format("{} ({}/{})", Localization::Loc(location->locKeyName), place == chain.end() ? 0 : place - chain.begin() + 1,
                     chain.size());
}

// What a citizen says; null if it is no quest of theirs.
const DbRegularRndQuest::Character::Message* MessageOf(int id) {
  auto* quest = RegularRNDQuestManager::Current()->GetQuestDescription(id);
  auto* character = quest ? DataBaseController::Instance().regularRNDQuestsDB->db.GetCharacter(quest->personage) : nullptr;
  // A negative messageId turns into a huge size_t, so this one comparison rejects both ends of the
  // range.
  return character && size_t(quest->messageId) < character->messages.size() ? &character->messages[quest->messageId] : nullptr;
}

}  // namespace

// The citizen's message is asked first, so its header wins over the event type. A Special quest
// without an eventId falls through to the tag.
std::string GlobalQuestManager::GetQuestName(int id) const {
  if (auto* message = MessageOf(id)) return Localization::Loc(message->header);
  auto* quest = GetQuestDescription(id);
  if (quest && quest->eventType == QuestEventType::OpenLocation) return NameOfLocationQuest(*quest);
  if (quest && quest->eventType == QuestEventType::Special && quest->eventId) return GetBuildingQuestName(*quest->eventId);
  return Localization::Loc(QuestUtils::GetNameTag(id));
}

// "Post office (3/4)", or only its name if it is up after one step
std::string GlobalQuestManager::GetBuildingQuestName(int entityId) {
  std::string name = Localization::GetEntityName(entityId);
  auto* entity = Player::City().GetEntityByEntityId(entityId, false);
  auto* building = dynamic_cast<BuildingEntity*>(entity);
  if (!building) return name;
  int steps = int(building->BuildingSteps().size());
  if (steps <= 1) return name;
  // The step number counts from 0 and is capped: of 4 steps, number 2 gives (3/4), and number 4
  // gives (4/4) rather than (5/4).
  return fmt::format("{} ({}/{})", name, std::min(building->CurrentBuildStepNumber() + 1, steps), steps);
}

// Gives a key still to be translated, unlike GetQuestName, which returns the finished text.
std::string GlobalQuestManager::GetDialogTag(int id) const {
  auto* message = MessageOf(id);
  return message ? message->start : QuestUtils::GetDialogTag(id);
}

std::string GlobalQuestManager::GetCompleteTag(int id) const {
  auto* message = MessageOf(id);
  return message ? message->finish : QuestUtils::GetCompleteTag(id);
}

// Takes the first match in table order and, unlike FirstParent, accepts the holder at any place
// among the parents.
const QuestDescription* GlobalQuestManager::GetFirstChildQuestEventTypeOpenLocationOrPromotion(int questHolderId) {
  for (auto& quest : Table().AllQuests()) {
    bool isOfPlace = quest.eventType == QuestEventType::OpenLocation || quest.eventType == QuestEventType::Promotion;
    if (isOfPlace && quest.eventId && !quest.isQuestHolder && std::ranges::count(quest.parents, questHolderId)) return &quest;
  }
  return nullptr;
}

const QuestDescription* GlobalQuestManager::GetParentQuestHolder(const QuestDescription& child) {
  auto* parent = FirstParent(child);
  return parent && parent->isQuestHolder ? parent : nullptr;
}

// An unknown id gives an empty chain, and a plain quest without eventId gives itself alone. A
// holder stands for the place of its first child; any other quest stands for its own.
std::vector<int> GlobalQuestManager::GetExpeditionQuestHolderChildren(int questId, bool addQuestHolder) {
  auto* quest = Table().GetQuestDescription(questId);
  if (!quest) return {};
  if (!quest->eventId && !quest->isQuestHolder) return {questId};
  auto* holder = quest->isQuestHolder ? quest : HolderAbove(*quest);
  auto* ofChain = quest->isQuestHolder ? GetFirstChildQuestEventTypeOpenLocationOrPromotion(questId) : quest;
  std::vector<int> chain;
  if (addQuestHolder && holder) chain.push_back(holder->id);
  if (!ofChain) return chain;
  for (auto& other : Table().AllQuests()) {
    // ofChain has an eventId in both cases, so quests without one don't slip in by being equally
    // empty.
    if (other.eventId == ofChain->eventId) chain.push_back(other.id);
  }
  return chain;
}

// Needs a current location, which the caller must have made sure of. The result keeps the order of
// quests, not that of ids.
std::vector<GlobalQuestManager::QuestInfo> GlobalQuestManager::GetCurrentExpeditionQuests() const {
  auto& location = MapController::Instance()->Map->CurrentLocation->id;
  auto& expeditions = IExpeditions::Current();
  auto ids =
      expeditions.IsRegularExpedition(location) ? expeditions.GetExpeditionsQuests(location) : IQuestPromotions::Current().GetQuestsHere();
  std::vector<QuestInfo> found;
  std::ranges::copy_if(quests, std::back_inserter(found), [&](auto& quest) { return std::ranges::count(ids, quest.id); });
  return found;
}

bool GlobalQuestManager::IsInExpeditionLocationAndNonExpeditionQuest(int questId) const {
  auto location = MapController::Instance()->Map->CurrentLocation;
  if (!location || !location->isExpedition) return false;
  return std::ranges::count(GetCurrentExpeditionQuests(), questId, &QuestInfo::id) == 0;
}

// Who comes to a location for the first time begins the quest that is about it.
void GlobalQuestManager::OnLocationLoaded(const std::string& locationId, bool isFriend) {
  if (isFriend) return;
  auto& stories = *QuestManager::Current();
  // QuestHolders() returns the manager's own list, and beginning with a holder may change it, so
  // the loop walks over a copy.
  for (int id : std::vector<int>(stories.QuestHolders())) {
    auto* quest = Table().GetQuestDescription(id);
    if (!quest || quest->exercises.empty()) continue;
    auto& first = *quest->exercises[0];
    if (first.type == ExerciseType::CompleteQuest && first.locationId == locationId) stories.StartLocationQuestHolder(first);
  }
}
