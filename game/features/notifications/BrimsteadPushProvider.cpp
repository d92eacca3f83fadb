/*
 * Decides which local notifications have something to say at a future moment. Each function in the
 * timetable gets a Reminder with a delay, judges from the player's present state what will hold
 * when that delay is over, and sets the text only if there is a reason to; otherwise it leaves the
 * reminder as it was. The reminders about products share RemindOfItem, which joins a set of wanted
 * items with DoneBy, a way to find the item and a way to word the message. A separate fixed list
 * holds the texts for players who come back after days.
 */
#include "game/features/notifications/BrimsteadPushProvider.h"

#include <set>

#include "engine/base/JsonMembers.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/ProductionLootState.h"
#include "game/city/entities/states/ProductionQueueState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/city/map/LocationsController.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/ItemsDB.h"
#include "game/config/Localization.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/purchases/PeriodAwardController.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "game/features/rewards/DailyBonusWindow.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/rules/Ids.h"

namespace {

using Items = std::set<int>;

bool IsUfoLocation(const std::string& id) { return id == "UFO01" || id == "UFO02" || id == "UFO03"; }

void RemindOfPeriodAward(Reminder& reminder) {
  auto awards = PeriodAwardController::Current();
  if (!awards) return;
  // An award that is overdue already counts too, since only the upper limit is tested.
  bool isDue = std::ranges::any_of(awards->BoughtOffers(), [then = Clock::Now() + reminder.delay](auto& bought) {
    return bought.second.NextAwardTime && *bought.second.NextAwardTime <= then;
  });
  if (isDue) reminder.text = Localization::Loc("#MOBILE_GIFT_PERIOD");
}

void RemindAboutOpenLocation(Reminder& reminder) {
  constexpr std::chrono::days idleTime{3};
  for (auto& [id, location] : Player::Locations().OpenedVisitedLocations()) {
    if (!IsUfoLocation(id) || !location.IsOpen || !location.LastVisitTime.HasValue()) continue;
    if (Player::Locations().GetLocationModel(id).RemoveAt()) continue;  // he has left it behind, perhaps only just now
    // The three days must be over when the message arrives, not now. After a visit two days ago, a
    // delay of one day is just too short, and one of two days is enough. The first location that
    // fits is told.
    if (location.LastVisitTime.Get() + idleTime >= Clock::Now() + reminder.delay) continue;
    reminder.text = Localization::LocEx("#UFO_EXPEDITION_PUSH_NOTIF_FIND_ALIENS", Localization::GetLocationNameTag(id));
    return;
  }
}

void RemindOfWelcomePresent(Reminder& reminder) {
  auto promotions = PromotionsController::Current();
  auto* present = promotions ? promotions->GetPromotionWithType(PromotionType::come_back) : nullptr;
  if (!present) return;
  // Two cases are worth a message: the promotion is running but its timer ends before the delay
  // does, or its award is waiting to be taken.
  bool endsByThen = present->Status() == PromotionStatus::started && present->Timer() && present->Timer()->TimeLeft() < reminder.delay;
  if (endsByThen || present->Status() == PromotionStatus::canTakeAward) reminder.text = Localization::Loc("#MOBILE_NOTIF_COME_BACK_GIFT");
}

// Tomorrow is the day with the choice, and then it would begin anew.
void RemindOfDailyBonus(Reminder& reminder) {
  auto roll = DailyRoll::Current();
  // Goes on only when the session began on the last day but one of the roll.
  if (!roll || DailyRoll::DaysTotal - roll->DaySessionStarted != 1) return;
  Moment then = Clock::Now() + reminder.delay;
  // The message must fall within the one day that starts at EndRollDateTime. If that is 10:00
  // tomorrow, 10:00 itself still fits, but 10:00 on the day after doesn't.
  if (then < roll->EndRollDateTime || then >= roll->EndRollDateTime + std::chrono::days(1)) return;
  reminder.text = Localization::Loc(DailyRoll::CanHaveMoreCasino() ? "#MOBILE_NOTIF_DAILY_GIFT" : "#MOBILE_NOTIF_DAILY_GIFT_1");
}

void RemindOfCasino(Reminder& reminder) {
  bool isDue = Player::City().Entities.HaveEntity([&](const Entity& entity) {
    if (entity.Data->id != EntityID::CASINO || !entity.State()) return false;
    auto* work = entity.HasState(EntityStateType::Timer) ? dynamic_cast<const TimerState*>(entity.State()) : nullptr;
    // Loot that waits already counts, and so does a timer that ends before the delay is over. The
    // timer is looked at only in a state that has one, so work may be null here.
    return entity.HasState(EntityStateType::Loot) || (work && work->Timer() && work->Timer()->TimeLeft() < reminder.delay);
  });
  if (isDue) reminder.text = Localization::Loc("#MOBILE_NOTIF_CASINO");
}

std::string FullEnergyText(const Energy& energy) {
  // An open UFO location settles the text before the kind of energy is considered.
  bool isOnExpedition = std::ranges::any_of(Player::Locations().Locations(),
                                            [](auto& location) { return location->IsOpened() && IsUfoLocation(location->Data.id); });
  if (isOnExpedition) return Localization::Loc("#UFO_EXPEDITION_PUSH_NOTIF_FULL_ENERGY");
  return Localization::Loc(energy.EnergyType() == AwardType::energy ? "#MOBILE_NOTIF_ENERGY" : "#VR_DESERT_EXPEDITION_PUSH_NOTIF_1");
}

// Who has nearly all of it needn't be told.
void RemindOfFullEnergy(Reminder& reminder, const Energy& energy) {
  constexpr std::chrono::minutes least{10};
  // Missing points times the seconds for one point. With 180 seconds and 25 of 30 points that is
  // 900 seconds, or 15 minutes: above the least of 10, so it is told if the delay is longer than
  // that. Full energy gives 0 and stays silent. The 64-bit factor keeps the product from
  // overflowing an int.
  auto untilFull = std::chrono::seconds(int64_t(energy.Data().recoveryTime) * (energy.MaxEnergy() - energy.Value()));
  if (untilFull >= least && untilFull < reminder.delay) reminder.text = FullEnergyText(energy);
}

void RemindOfFilm(Reminder& reminder) {
  auto next = Player::ExpeditionEnergy().NextAdTimer();
  if (next && next->IsActive() && next->TimeLeft() <= reminder.delay)
    reminder.text = Localization::Loc("#VR_DESERT_EXPEDITION_PUSH_NOTIF_3");
}

// One that the player can still make. Of several the last one is told.
void RemindOfTimedQuest(Reminder& reminder) {
  constexpr int mostHours = 3;
  auto look = [&reminder](const Quest& quest) {
    // A quest that runs out before the message arrives, or just then, is passed over.
    if (!quest.Timer() || quest.Timer()->TimeLeft() <= reminder.delay) return;
    // Hours are counted from the arrival of the message and rounded down, then one is added for
    // the text. With 5 h 30 min left and a delay of 3 h, 2 h 30 min remain, which gives 2 and is
    // told as 3. From 3 full hours on nothing is said, so the text names 1 to 3.
    auto hours = std::chrono::floor<std::chrono::hours>(quest.Timer()->TimeLeft() - reminder.delay).count();
    if (hours >= mostHours) return;
    Json::Object values = MakeObject({{"hours", hours + 1}, {"name", GlobalQuestManager::Current()->GetQuestName(quest.Id())}});
    reminder.text = Localization::LocEx("#MOBILE_NOTIF_HURRY_UP_1", values);
  };
  for (auto& quest : QuestManager::Current()->ActiveQuests()) look(*quest);
  // Looked at second, so a quest from here replaces the text of one from QuestManager.
  for (auto& quest : RegularRNDQuestManager::Current()->ActiveQuests()) look(*quest);
}

// What open tasks of quests ask for, of these sources.
Items AskedFor(std::initializer_list<ItemSource> sources) {
  Items items;
  for (auto& quest : QuestManager::Current()->ActiveQuests()) {
    for (auto& exercise : quest->Exercises()) {
      // Tasks that are finished or can be removed no longer need their item.
      if (exercise->IsFinished() || exercise->CanRemove()) continue;
      auto* item = DataBaseController::Instance().GetItemData(exercise->Description().itemId);
      if (item && std::ranges::find(sources, item->source) != sources.end()) items.insert(item->id);
    }
  }
  return items;
}

// The production that will be done by then; 0 for a house, which has only one.
std::optional<int> DoneBy(Duration delay, EntityState& state) {
  constexpr int onlyOne = 0;
  if (state.StateType() == EntityStateType::Loot) {
    auto* loot = dynamic_cast<ProductionLootState*>(&state);
    return loot ? loot->ProductionId() : onlyOne;
  }
  auto* work = dynamic_cast<TimerState*>(&state);
  // Stays false for a state without a timer, so the queue below can use it as well.
  bool endsByThen = work && work->Timer() && work->Timer()->TimeLeft() <= delay;
  if (state.StateType() == EntityStateType::Timer && endsByThen) {
    auto* production = dynamic_cast<ProductionState*>(work);
    return production ? production->CurrentProductionId() : onlyOne;
  }
  auto* queue = dynamic_cast<ProductionQueueState*>(&state);
  if (!queue) return {};
  // The running production goes before those that are complete. With 4 and 7 complete and 9 ending
  // in 20 minutes, a delay of 30 minutes gives 9, and one of 10 minutes gives 7, the last in the
  // list.
  if (endsByThen && queue->Running()) return queue->CurrentProductionId();
  auto complete = queue->CompleteProductionIds();
  return complete.empty() ? std::nullopt : std::optional(complete.back());
}

std::optional<int> DroppedItem(const Items& wanted, const Entity& building, int productionId) {
  auto& productions = building.Data->buildingData->productions;
  // Id 0 is what DoneBy gives for a building with a single production, so the first entry is
  // taken. If there are no productions, begin equals end and the next line ends the search.
  auto production = productionId ? productions.find(productionId) : productions.begin();
  if (production == productions.end()) return {};
  for (auto& loot : production->second.Outcoming()) {
    if (loot.resource.IsItem() && wanted.contains(*loot.resource.id)) return *loot.resource.id;
  }
  return {};
}

// Here the id is that of a craft. The signature matches DroppedItem, so that RemindOfItem can take
// either.
std::optional<int> CraftedItem(const Items& wanted, const Entity& workshop, int craftId) {
  for (auto* craft : DataBaseController::Instance().GetEntityCrafts(workshop.Data->id)) {
    if (craft->id == craftId && wanted.contains(*craft->production.id)) return *craft->production.id;
  }
  return {};
}

using Find = std::optional<int> (*)(const Items&, const Entity&, int productionId);
using Tell = std::function<std::string(const Entity& building, int itemId)>;
using Filter = std::function<bool(const Entity&)>;

// Tells of the first building that will have a wanted item and then stops, so the order of the
// entities decides between several. An empty isMeant lets every building through.
void RemindOfItem(Reminder& reminder, const Items& wanted, Find find, const Tell& tell, const Filter& isMeant = {}) {
  if (wanted.empty()) return;
  for (Entity* entity : Player::City().Entities.Values()) {
    // The order of the tests matters: IsFactory reads buildingData without a check, so the filter
    // may run only after it is known to be there.
    if (!entity->State() || !entity->Data->buildingData || (isMeant && !isMeant(*entity))) continue;
    auto done = DoneBy(reminder.delay, *entity->State());
    auto item = done ? find(wanted, *entity, *done) : std::nullopt;
    if (!item) continue;
    reminder.text = tell(*entity, *item);
    return;
  }
}

bool IsFactory(const Entity& entity) { return entity.Data->buildingData->type == BuildingType::Factory; }

// The function keeps only the pointer to the key, so the key must outlive it, as a string literal
// does.
Tell WithBuilding(const char* key) {
  return [key](const Entity& building, int) { return Localization::LocEx(key, Localization::GetEntityNameTag(building.Data->id)); };
}

void RemindOfFactory(Reminder& reminder) {
  RemindOfItem(reminder, AskedFor({ItemSource::Drop, ItemSource::FriendDrop}), DroppedItem, WithBuilding("#MOBILE_NOTIF_PRODUCTION_READY"),
               IsFactory);
}

void RemindOfBusiness(Reminder& reminder) {
  // The exact opposite of IsFactory, so a building falls under one of the two reminders and never
  // under both.
  auto isOther = [](const Entity& entity) { return !IsFactory(entity); };
  RemindOfItem(reminder, AskedFor({ItemSource::Drop, ItemSource::FriendDrop}), DroppedItem, WithBuilding("#MOBILE_NOTIF_BUSINESS_READY"),
               isOther);
}

void RemindOfCraftedEnergy(Reminder& reminder) {
  // What is wanted comes from the items' own bonuses here, not from quests, so this reminder works
  // without an open task.
  Items givingEnergy;
  for (auto& item : DataBaseController::Instance().itemsDB->Items()) {
    if (std::ranges::count(item.bonus, AwardType::expedition_energy, &Resource::type)) givingEnergy.insert(item.id);
  }
  RemindOfItem(reminder, givingEnergy, CraftedItem, WithBuilding("#UFO_EXPEDITION_PUSH_NOTIF_CRAFTED_ENERGY"),
               [](const Entity& entity) { return IsUfoLocation(entity.Location); });
}

void RemindOfGraduate(Reminder& reminder) {
  // Names the item that was made instead of the building, which is why it doesn't use
  // WithBuilding.
  RemindOfItem(reminder, AskedFor({ItemSource::Colledge, ItemSource::University}), CraftedItem,
               [](const Entity&, int item) { return Localization::LocEx("#MOBILE_NOTIF_COLLEGE_READY", Localization::GetItem(item)); });
}

void RemindOfCraft(Reminder& reminder) {
  RemindOfItem(reminder, AskedFor({ItemSource::Craft}), CraftedItem, WithBuilding("#MOBILE_NOTIF_CARGO_PORT_READY"));
}

}  // namespace

const std::vector<BrimsteadPushProvider::ComeBack>& BrimsteadPushProvider::GetPushes() {
  using std::chrono::days;
  // Built on the first call and kept until the program ends, so the returned reference stays
  // valid.
  static const std::vector<ComeBack> pushes = {{days(3), "#MOBILE_NOTIF_BACK_3"},
                                               {days(7), "#MOBILE_NOTIF_BACK_7"},
                                               {days(14), "#MOBILE_NOTIF_BACK_14"},
                                               {days(21), "#MOBILE_NOTIF_BACK_21"},
                                               {days(30), "#MOBILE_NOTIF_BACK_30"}};
  return pushes;
}

const std::vector<Step<Reminder>>& BrimsteadPushProvider::GetPushesForTimetable() {
  // Rows hold functions, not results: the player's state is read when a row is run. The two energy
  // rows use lambdas to choose which energy RemindOfFullEnergy gets.
  static const auto rows = StepOf<Reminder>::FillIn({
      {"PeriodAwardPush", RemindOfPeriodAward},
      {"RemindAboutOpenLocation", RemindAboutOpenLocation},
      {"ComeBackLocalNotification", RemindOfWelcomePresent},
      {"DailyBonusLocalNotification", RemindOfDailyBonus},
      {"CasinoLocalNotification", RemindOfCasino},
      {"EnergyRechargedLocalNotification: expedition",
       [](Reminder& reminder) { RemindOfFullEnergy(reminder, Player::ExpeditionEnergy()); }},
      {"EnergyAdAvailableLocalNotification", RemindOfFilm},
      {"EnergyDailyBonusLocalNotification"},
      {"EnergyRechargedLocalNotification", [](Reminder& reminder) { RemindOfFullEnergy(reminder, Player::Energy()); }},
      {"NewBingoCardReadyLocalNotification"},
      {"QuestTimeLimitEndLocalNotification", RemindOfTimedQuest},
      {"ProductionLocalNotification: factory", RemindOfFactory},
      {"ClubLocalNotification: stars"},
      {"ClubLocalNotification: cups"},
      {"ClubLocalNotification: hearts"},
      {"ProductionLocalNotification: business", RemindOfBusiness},
      {"ProductionLocalNotification: energy", RemindOfCraftedEnergy},
      {"ProductionLocalNotification: college", RemindOfGraduate},
      {"ProductionLocalNotification: craft", RemindOfCraft},
  });
  return rows;
}
