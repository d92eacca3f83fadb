/*
 * Keeps the player's promotions from the server's data until they are over, and decides which of
 * the waiting ones start and whose window opens. The constructor parses the data and registers the
 * promotions, StartTracking sets them going and then draws on the backlog, and ShowWindows allows
 * windows to open by themselves. Changes of status come back through PromotionStatusChanged, which
 * asks for windows, takes what is over off the list and then tells the listeners. The lookups
 * return plain pointers to promotions that the list owns, or null, so they should not be kept
 * beyond a change of status.
 */
#include "game/features/promotions/PromotionsController.h"

#include "engine/base/JsonMembers.h"
#include "game/base/DebugController.h"
#include "game/base/MainController.h"
#include "game/base/Pref.h"
#include "game/city/entities/ConsumersManager.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/Loot.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

using enum PromotionStatus;

namespace {

// The keys of an object are the ids; one without members may have been written as a list.
struct Ids {
  // Null for a missing section or one that is no object; Find then finds nothing, and callers need
  // no test.
  const Json::Object* object = nullptr;

  const Json* Find(int id) const { return object ? object->Find(std::to_string(id)) : nullptr; }
};
Ids IdsIn(const Json::Object* section, std::string_view name) {
  const Json* json = section ? section->Find(name) : nullptr;
  return {json ? json->As<Json::Object>() : nullptr};
}

struct Backlog {
  struct Limit {
    int64_t delay = 0;
    int active = 0, quests = 0;

    template <class Fields>
    void Describe(Fields& f) {
      f("QUEST_PROMOTION_DELAY", delay, Required);
      f("ACTIVE_PROMOTIONS_LIMIT", active, Required);
      f("QUEST_PROMOTIONS_LIMIT", quests, Required);
    }
  };
  int64_t lastQuestPromotion = 0;
  Limit limit;

  template <class Fields>
  void Describe(Fields& f) {
    f("last_quest_promotion", lastQuestPromotion, Required);
    f("limit", limit, Required);
  }
};

// The order decides when an id stands in several sections: one in both "started" and "finished" is
// finished. canTakeAward has no section of its own here but is a started promotion whose vars hold
// a true "canTakeAward". An id found nowhere is still waiting.
PromotionStatus StatusOf(int id, const Json::Object& states, const Json::Object* vars) {
  for (auto status : {failed, finished, started, showed}) {
    if (!IdsIn(&states, NameOf(status)).Find(id)) continue;
    auto* canTake = vars ? vars->Find("canTakeAward") : nullptr;
    bool isReached = canTake && canTake->AsBool() && *canTake->AsBool();
    return status == started && isReached ? canTakeAward : status;
  }
  return waitToStart;
}

}  // namespace

PromotionsController::PromotionsController(const Json::Object& promotionsData) {
  IPromotions::current = this;
  // The controller is already the current one, so with promotions skipped others still find it,
  // with an empty list.
  if (DebugController::Instance().SkipAllPromo) return;
  ParseAvailablePromotions(promotionsData);
  Backlog backlog;
  Path root;
  JsonReader(promotionsData, root)("backlog", backlog, Required);
  // Turned into client time because the backlog compares it with Clock::Now().
  lastTimeQuestPromotionFinished = MainController::Instance()->TimeManager()->ServerTimestampToClientTime(backlog.lastQuestPromotion);
  questPromotionDelay = std::chrono::seconds(backlog.limit.delay);
  activePromotionsLimit = backlog.limit.active;
  questPromotionsLimit = backlog.limit.quests;
  BundleSet::OnFillForProfile.On(this, [this](BundleSet* set) {
    // Goes through the list as it is when the event comes, so promotions that are over by then add
    // no bundles.
    for (auto& promotion : promotions) promotion->FillBundles(*set);
  });
}

void PromotionsController::ParseAvailablePromotions(const Json::Object& promotionsData) {
  auto& states = NeededObject(promotionsData, "states");
  // Taken from the states alone, so finished ids are known even if their promotions are no longer
  // available.
  if (auto finishedOnes = IdsIn(&states, "finished").object) {
    for (auto& [id, value] : *finishedOnes) finishedPromotions.push_back(std::stoi(id));
  }
  auto* available = IdsIn(&promotionsData, "available").object;
  if (!available) return;
  for (auto& [key, json] : *available) {
    // Each record is tried by itself: a broken one is reported with its key, and the others still
    // load.
    try {
      int id = 0;
      Path root;
      auto* object = json.As<Json::Object>();
      if (!object) throw DataError(key, "is no promotion");
      // A copy, since the data is const and the quests are added to the record below, before the
      // factory reads it.
      Json::Object record = *object;
      JsonReader(record, root)("id", id, Required);
      auto* varsJson = IdsIn(&promotionsData, "vars").Find(id);
      auto* vars = varsJson ? varsJson->As<Json::Object>() : nullptr;
      auto status = StatusOf(id, states, vars);
      EndTimeCalculator endTimes(record, vars, status);
      endTimes.Validate();
      if (auto* quests = IdsIn(&promotionsData, "promotion_quests").Find(id)) record["additional_promotionQuests"] = *quests;
      auto promotion = PromotionFactory::CreatePromotion({record, vars, status, endTimes});
      // A promotion that the factory doesn't make, or whose assets don't pass, is left out without
      // a report.
      if (promotion && promotion->ValidateAssets()) RegisterPromotion(std::move(promotion));
    } catch (const std::exception&) {
      Report::Error(std::current_exception(), "promo " + key);
    }
  }
}

// The controller is the first to hear of each change.
void PromotionsController::RegisterPromotion(PromotionPtr promotion) {
  // The handler holds a plain pointer, because a shared one inside the promotion's own event would
  // keep it alive for good. shared_from_this gives the callee an owner for the length of the call,
  // during which the list may let go of the promotion.
  promotion->OnStatusChanged.On(this, [this, promotion = promotion.get()] { PromotionStatusChanged(promotion->shared_from_this()); });
  // The manager is given a plain pointer, so PromotionStatusChanged must take it back when the
  // promotion is over.
  if (auto* consumer = dynamic_cast<IConsumer*>(promotion.get())) ConsumersManager::Current()->AddConsumers({consumer});
  promotions.push_back(std::move(promotion));
}

void PromotionsController::StartTracking() {
  // Walks a copy: a promotion that ends while it starts tracking is erased from the list, which
  // would upset a loop over the list itself.
  for (auto& promotion : Promotions(promotions)) promotion->StartTracking();
  TryToStartPromotionsFromBacklog();
  isInitialized = true;
}

void PromotionsController::TryToStartPromotionsFromBacklog() {
  // The backlog stays shut at level 29 and opens at level 30.
  constexpr int leastLevel = 30;
  if (Player::Level().Value() < leastLevel) return;
  std::vector<Promotion*> refused;  // their conditions don't hold today
  // Each round either moves a promotion on from waitToStart or adds it to the refused, so none is
  // picked twice and the loop comes to an end. The limits are counted anew each time, as the one
  // just shown takes up a place.
  while (auto* next = GetNextPromotionFromBacklog(refused)) {
    next->Show();
    if (next->Status() == waitToStart) refused.push_back(next);
  }
}

Promotion* PromotionsController::GetNextPromotionFromBacklog(const std::vector<Promotion*>& refused) const {
  auto isOffered = [](auto& promotion) { return promotion->Status() != waitToStart; };
  auto isQuestChain = [](auto& promotion) { return promotion->Type == PromotionType::quest_chain; };
  // Only promotions from the backlog fill these places: with a limit of 3 and 3 of them past
  // waitToStart, nothing more is picked.
  if (std::ranges::count_if(promotions, [&](auto& one) { return one->IsBackLog && isOffered(one); }) >= activePromotionsLimit)
    return nullptr;
  // Quest chains must also wait out the delay since the last one, and their limit counts those
  // from outside the backlog too. If either fails, other types can still be picked.
  bool mayBeQuestChain =
      Clock::Now() - lastTimeQuestPromotionFinished >= questPromotionDelay &&
      std::ranges::count_if(promotions, [&](auto& one) { return isQuestChain(one) && isOffered(one); }) < questPromotionsLimit;
  Promotion* best = nullptr;
  for (auto& promotion : promotions) {
    if (!promotion->IsBackLog || isOffered(promotion) || (isQuestChain(promotion) && !mayBeQuestChain)) continue;
    if (std::ranges::count(refused, promotion.get())) continue;
    // The higher priority wins, then the fewer restarts: priority 5 with no restarts beats 5 with
    // two, and 6 with four beats both. On a tie the earlier in the list stays.
    if (!best || std::pair(promotion->Priority, -promotion->RestartedCount) > std::pair(best->Priority, -best->RestartedCount))
      best = promotion.get();
  }
  return best;
}

void PromotionsController::ShowWindows(bool onlySetFlag) {
  // Set even if no window is to open now, since PromotionStatusChanged opens none before it.
  windowsShowed = true;
  if (onlySetFlag) return;
  // One window at most, for the first match in the list. A ready award brings its window up even
  // if it was shown before; otherwise only a window not yet shown counts.
  auto* first = Find([](Promotion& promotion) {
    return promotion.Status() != waitToStart && (promotion.Status() == canTakeAward || !promotion.WindowShowed) &&
           promotion.IsAutoShowEnabled;
  });
  if (first) first->ShowWindow();
}

void PromotionsController::PromotionStatusChanged(const PromotionPtr& promotion) {
  auto status = promotion->Status();
  if ((status == showed || status == canTakeAward) && windowsShowed && promotion->IsAutoShowEnabled) {
    // This may run later, so it holds the promotion by a shared pointer and asks again whether it
    // is over. The window is looked for by its template path, so one that is already queued or
    // open is not doubled.
    auto show = [promotion] {
      bool isThere = Windows().IsWindowInQueueOrOpen(promotion->WindowTemplatePath());
      if (!isThere && !PromotionStatusExt::IsOver(promotion->Status())) promotion->ShowWindow();
    };
    EntityActionManager::WhenHandIsFree({this, show});
  }
  // Only finished promotions are remembered; failed ones are not.
  if (status == finished) finishedPromotions.push_back(promotion->Id);
  if (PromotionStatusExt::IsOver(status)) {
    // The argument must not be a reference to an element of this list, which erase would shift or
    // empty. The handler passes a pointer of its own, which also keeps the promotion alive for the
    // lines below.
    std::erase(promotions, promotion);
    if (auto* consumer = dynamic_cast<IConsumer*>(promotion.get())) ConsumersManager::Current()->RemoveConsumers({consumer});
  }
  // Raised last, so listeners that look through the controller no longer find a promotion that is
  // over.
  OnPromotionStatusChanged.Raise(promotion);
}

Promotion* PromotionsController::Find(const std::function<bool(Promotion&)>& isWanted) const {
  auto found = std::ranges::find_if(promotions, [&](auto& promotion) { return isWanted(*promotion); });
  return found == promotions.end() ? nullptr : found->get();
}

PromotionsController::Promotions PromotionsController::ActivePromotions() const {
  Promotions active;
  std::ranges::copy_if(promotions, std::back_inserter(active), [](auto& promotion) { return promotion->IsActive(); });
  return active;
}

bool PromotionsController::HaveActivePromotionWithType(PromotionType type) const {
  // Wider than it sounds: it asks for any status but waitToStart, not for IsActive.
  // GetPromotionWithType also finds those that wait.
  return Find([type](Promotion& promotion) { return promotion.Type == type && promotion.Status() != waitToStart; });
}

Promotion* PromotionsController::GetPromotionWithType(PromotionType type) const {
  return Find([type](Promotion& promotion) { return promotion.Type == type; });
}

Promotion* PromotionsController::GetPromotionById(int id) const {
  return Find([id](Promotion& promotion) { return promotion.Id == id; });
}

Promotion* PromotionsController::GetPromotionByTemplatesPrefix(const std::string& prefix) const {
  return Find([&](Promotion& promotion) { return promotion.TemplatesPrefix == prefix; });
}

PromotionsController::Promotions PromotionsController::GetActivePromotionsFrom(const std::vector<int>& ids) const {
  auto active = ActivePromotions();
  std::erase_if(active, [&](auto& promotion) { return !std::ranges::count(ids, promotion->Id); });
  return active;
}

// Loot that isn't promoted has its own date. Otherwise the last of its active promotions counts:
// with ends at 10:00 and 12:00 and one without an end, the result is 12:00. If none has an end,
// there is no date.
std::optional<Moment> PromotionsController::EndOf(const Loot& loot) const {
  if (!loot.Promoted()) return loot.dateFinishUtc;
  std::optional<Moment> latest;
  for (auto& promotion : GetActivePromotionsFrom(loot.promotionsId)) {
    if (auto end = promotion->EndTime()) latest = std::max(latest.value_or(*end), *end);
  }
  return latest;
}

// Leaves out canTakeAward, so a promotion whose award is ready no longer counts as selling
// anything.
static bool IsOnOffer(const Promotion& promotion) { return promotion.Status() == showed || promotion.Status() == started; }

bool PromotionsController::IsCraftUnlocked(int craftId) const {
  // One promotion that says no is enough to lock the craft, even one that still waits to start.
  // With no promotions it is unlocked.
  return std::ranges::all_of(promotions, [craftId](auto& promotion) { return promotion->IsCraftUnlocked(craftId); });
}

// True only if the window was asked for. A promotion that is unknown, waiting or already started
// opens nothing.
bool PromotionsController::Introduce(int id) const {
  auto* promotion = GetPromotionById(id);
  if (!promotion || promotion->Status() != PromotionStatus::showed) return false;
  promotion->ShowWindow();
  return true;
}

Promotion* PromotionsController::GetActivePromotionWithEntityOffer(int entityId) const {
  return Find([entityId](Promotion& promotion) {
    auto* seller = dynamic_cast<IPromotionWithEntityOffer*>(&promotion);
    // The cast gives null for promotions that sell no entities, so it has to be tested before the
    // offer is asked for.
    return IsOnOffer(promotion) && seller && seller->HasEntityOffer(entityId);
  });
}

IPromotionWithCurrency* PromotionsController::GetActivePromotionWithCurrencyTutorial(const std::vector<int>& itemIds) const {
  // Find may return null, and the cast passes that on as null.
  return dynamic_cast<IPromotionWithCurrency*>(Find([&](Promotion& promotion) {
    auto* seller = dynamic_cast<IPromotionWithCurrency*>(&promotion);
    return IsOnOffer(promotion) && seller && seller->HaveCurrencyTutorial(itemIds);
  }));
}
