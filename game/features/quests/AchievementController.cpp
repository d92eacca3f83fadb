/*
 * Counts the player's progress towards lasting goals, saves it in the player's variables and tells
 * a platform about it in percent. The controller makes an Achievement for each database row; Init
 * catches up with what has already been reached and then listens to game events until the target
 * is met. Every step goes through UpdateProgress, which saves first and reports afterwards.
 * Reports need both a platform and its own last known percentage, which arrive together once the
 * platform has answered.
 */
#include "game/features/quests/AchievementController.h"

#include "engine/base/EndAll.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/features/quests/Neighbours.h"
#include "game/features/quests/QuestManager.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"

namespace {

using Type = DbAchievements::DbAchievementType;

constexpr int casino = 174;

// Empty for goals that aren't counted by shop page; GetRealCount relies on that to go on to its
// other cases.
std::optional<ShopPage> PageOf(Type type) {
  switch (type) {
    case Type::BuiltHouses: return ShopPage::houses;
    case Type::BuiltInfrastructures: return ShopPage::administrative;
    case Type::BuiltBusinesses: return ShopPage::business;
    case Type::BuiltFactories: return ShopPage::productions;
    default: return {};
  }
}

// Empty if the valley is missing or has no quests. A finished quest's id never equals an empty
// optional, so nothing is counted then.
std::optional<int> LastQuestOfValley() {
  auto& locations = DataBaseController::Instance().locationsDB->db.locations;
  auto valley = std::ranges::find(locations, "valley", &DbLocation::id);
  return valley == locations.end() || valley->quests.empty() ? std::nullopt : std::optional(valley->quests.back());
}

}  // namespace

Achievement::Achievement(const DbAchievements::DbAchievement& data) : data(data), count(Player::Vars().GetVar(VarName(), 0)) {}

// What was reached before anybody counted it counts, too.
void Achievement::Init() {
  // The difference may be negative, which UpdateProgress ignores: with 7 houses saved and 5
  // standing, the count stays 7. The same holds for goals whose real count is given as 0.
  UpdateProgress(GetRealCount() - count);
  if (count < data.count) StartTracking();
}

int Achievement::GetRealCount() const {
  auto& city = Player::City();
  if (auto page = PageOf(data.type)) return city.GetEntityCount(*page, true);
  if (data.type == Type::BuiltCasino) return city.GetEntityCount(casino, true, false);
  if (data.type != Type::OpenLocationValley) return 0;
  auto last = LastQuestOfValley();
  // The truth value becomes a count of 1 or 0.
  return last && QuestManager::Current()->IsQuestFinished(*last);
}

void Achievement::StartTracking() {
  auto& events = Player::Events();
  auto one = [this] { UpdateProgress(1); };
  auto earned = [this](AwardType currency) {
    Watch(Player::Currencies().OnCurrencyCountChanged, [this, currency](AwardType type, int, int diff) {
      // Spending raises this event as well, but its negative diff is dropped by UpdateProgress.
      if (type == currency) UpdateProgress(diff);
    });
  };
  switch (data.type) {
    case Type::CollectMoney: return earned(AwardType::money);
    case Type::CollectGoods: return earned(AwardType::material);
    case Type::HelpFriends: return Watch(events.OnHelpFriend, [one](int) { one(); });
    case Type::BingoCards: return Watch(IBingoCards::Current().OnCompleted, one);
    case Type::FortuneWheelPlay: return Watch(IWheelOfFortune::Current().OnSpinFinished, [one](bool) { one(); });
    case Type::FortuneWheelGetCash:
      return Watch(IWheelOfFortune::Current().OnSpinFinished, [one](bool wonCash) {
        if (wonCash) one();
      });
    case Type::BuiltHouses:
    case Type::BuiltInfrastructures:
    case Type::BuiltBusinesses:
    case Type::BuiltFactories:
      return Watch(events.OnBuildingFinished, [this, one](const Ref<BuildingEntity>& building) {
        if (building && building->Data->shopData && building->Data->shopData->shopPage == PageOf(data.type)) one();
      });
    case Type::OpenLocationValley:
      return Watch(QuestManager::Current()->OnQuestFinished, [one](int questId) {
        if (questId == LastQuestOfValley()) one();
      });
    case Type::BuiltCasino: {
      // Generic because the two events below hand over different kinds of entity.
      auto isIt = [one](const auto& entity) {
        if (entity && entity->Data->id == casino) one();
      };
      auto* record = DataBaseController::Instance().GetEntityData(casino);
      // The casino's own record decides which event announces it: as decor it counts when added to
      // the city, otherwise when its building is finished.
      if (record && record->type == EntityType::Decor) return Watch(Player::City().OnEntityAdd, isIt);
      return Watch(events.OnBuildingFinished, isIt);
    }
    case Type::Undefined: return;
  }
}

void Achievement::StopTracking() { EndAll(watched); }

void Achievement::UpdateProgress(int diff) {
  if (diff < 1 || count >= data.count) return;
  // Added in 64 bits, so a large gain can't overflow, and capped at the target: 8 of 10 plus 5
  // gives 10.
  count = int(std::min(int64_t(data.count), int64_t(count) + diff));
  Player::Vars().SaveVar(VarName(), count);
  UpdatePlatformProgress();
  if (count == data.count) StopTracking();
}

// Only what the platform doesn't know yet.
void Achievement::UpdatePlatformProgress() {
  if (!platform || !platformProgress) return;
  // Rounds down, so 299 of 300 is 99 and 100 appears only at the full target. A target of 0 gives
  // 0 instead of a division by zero.
  int percent = data.count > 0 ? int(std::min<int64_t>(100, int64_t(count) * 100 / data.count)) : 0;
  if (percent <= *platformProgress) return;
  int before = *platformProgress;
  // Raised before the answer comes, so that further steps within the same percent don't send the
  // report again.
  platformProgress = percent;
  platform->ReportProgress(PlatformId(), percent).Then(this, [this, before](bool isAccepted) {
    if (isAccepted) return;
    platformProgress = before;  // it is told again with the next step, or after the next sign-in
    Report::Error("the progress of achievement " + PlatformId() + " was refused");
  });
}

void Achievement::ReportProgressToPlatform(bool completed, int percentCompleted) {
  // With 100 on record nothing more is sent, because no percentage can exceed it.
  platformProgress = completed ? 100 : percentCompleted;
  UpdatePlatformProgress();
}

// Keeps a percentage that is already known. Without one it assumes 0, which lets an achievement
// that the platform merely describes make its first report.
void Achievement::ReportProgressToPlatformIfNotReported() { ReportProgressToPlatform(false, platformProgress.value_or(0)); }

AchievementController::AchievementController() {
  for (auto& data : DataBaseController::Instance().achievementsDB->db.achievements) {
    // The achievement keeps a reference to its row, so the database has to outlive it.
    achievementsList.emplace_back(std::make_unique<Achievement>(data))->Init();
  }
}

// Only achievements that the platform has named receive it; the rest keep null and report nothing.
// Several rows may share an id, and then each is called.
template <class Call>
void AchievementController::ForEachWithId(const std::string& platformId, Call call) {
  for (auto& achievement : achievementsList) {
    if (achievement->PlatformId() != platformId) continue;
    achievement->SetPlatform(achievementPlatform);
    call(*achievement);
  }
}

void AchievementController::SetPlatform(IAchievementPlatform* to) {
  achievementPlatform = to;
  // All are cut off first and joined again one by one as the answers name them. An answer that
  // arrives after signing out finds achievementPlatform null and so sends nothing.
  for (auto& achievement : achievementsList) achievement->SetPlatform(nullptr);
  if (!to) return;
  to->Achievements().Then(this, [this](const std::vector<IAchievementPlatform::Progress>& list) {
    for (auto& known : list) {
      ForEachWithId(known.id, [&known](Achievement& own) { own.ReportProgressToPlatform(known.completed, int(known.percentCompleted)); });
    }
  });
  to->AchievementsDescriptions().Then(this, [this](const std::vector<std::string>& ids) {
    for (auto& id : ids) ForEachWithId(id, [](Achievement& own) { own.ReportProgressToPlatformIfNotReported(); });
  });
}
