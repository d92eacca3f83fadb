/*
 * Decides when promotion triggers fire. StartTracking looks at what is already so, subscribes to a
 * game event through Watch, or does both, and a match ends in Trigger, which raises OnTriggered. A
 * listener may stop or destroy the trigger during that call, so Trigger comes last and no member
 * is touched after it. MakeTrigger builds the kinds that are described in data, and their
 * constructors throw DataError when a member they need is missing.
 */
#include "game/features/promotions/Triggers.h"

#include "engine/base/DescribeJson.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/features/promotions/Conditions.h"
#include "game/features/purchases/BillingController.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/social/SocialController.h"
#include "game/net/TrackCode.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

// Reads one required member by wrapping the object in a reader of its own. Throws DataError if the
// JSON is not an object.
template <class T>
T ReadMember(const Json& object, std::string_view name) {
  T value{};
  Path root;
  auto* members = object.As<Json::Object>();
  if (!members) throw DataError(std::string(name), "has no object around it");
  JsonReader(*members, root)(name, value, Required);
  return value;
}

struct Bound {
  int value = 0;
  std::string compare;

  template <class Fields>
  void Describe(Fields& f) {
    f("value", value, Required);
    f("compare", compare);
  }
};

struct Range {
  std::optional<Bound> from, to;

  template <class Fields>
  void Describe(Fields& f) {
    f("from", from);
    f("to", to);
  }

  // A comparison that isn't known lets every level pass.
  bool Holds(int level) const {
    // A missing bound leaves its side open. With from 3 ">=" and to 5 "<", levels 3 and 4 pass: 2
    // is too low and 5 is too high.
    bool isTooLow = from && ((from->compare == ">" && level <= from->value) || (from->compare == ">=" && level < from->value));
    bool isTooHigh = to && ((to->compare == "<" && level >= to->value) || (to->compare == "<=" && level > to->value));
    return !isTooLow && !isTooHigh;
  }
};

// An unknown state is none that a quest ever enters.
QuestState StateNamed(const std::string& name) {
  if (name == "active") return QuestState::InProgress;
  if (name == "completed") return QuestState::Finished;
  return name == "failed" ? QuestState::Failed : QuestState::NotStarted;
}

}  // namespace

void TimeTrigger::StartTracking() {
  // A moment already past fires at once and makes no timer, which is why StopTracking has to check
  // for one.
  if (Clock::Now() >= endTime) return Trigger();
  timer = Player::Timers().MakeTimer(endTime, Callback<>(this, &TimeTrigger::Trigger));
}

void TimeTrigger::StopTracking() {
  if (timer) timer->Stop();
  timer.reset();
}

// The range is read once and kept by value in the lambda, so the JSON need not outlive the
// constructor.
InitializeTrigger::InitializeTrigger(const Json& event)
    : compareFunc([range = ReadMember<Range>(event, "level")](int level) { return range.Holds(level); }) {}

void InitializeTrigger::StartTracking() {
  // Tested only at the moment of arming: a level reached later doesn't count until tracking starts
  // again.
  if (compareFunc(Player::Level().Value())) Trigger();
}

LevelUpTrigger::LevelUpTrigger(const Json& event) : levels(ReadMember<std::vector<int>>(event, "levels")) {}

void LevelUpTrigger::StartTracking() {
  // Levels reached before tracking started don't count, and the new level must equal a listed one.
  Watch(Player::Level().OnLevelChanged, [this](int level, int) { return std::ranges::count(levels, level) > 0; });
}

TutorStepEndTrigger::TutorStepEndTrigger(const Json& event) : tutorStep(TrackCode(ReadMember<int>(event, "tutorStep"))) {}

void TutorStepEndTrigger::StartTracking() {
  Watch(Player::Events().OnTutorStepEnd, [this](TrackCode code) { return code == tutorStep; });
}

// The event must be a JSON object, which MakeTrigger checks beforehand. A missing status becomes
// NotStarted, just as an unknown one does.
QuestStatusTrigger::QuestStatusTrigger(const Json& event)
    : state(event.As<Json::Object>()->Find("status") ? StateNamed(ReadMember<std::string>(event, "status")) : QuestState::NotStarted),
      quests(ReadMember<std::vector<int>>(event, "quests")) {}

void QuestStatusTrigger::StartTracking() {
  // NotStarted marks a state that can't be awaited, so such a trigger stays silent.
  if (state == QuestState::NotStarted) return;
  auto& manager = *QuestManager::Current();
  auto watch = [&](Event<int>& event, auto isThere) {
    // Subscribing comes before the check, because Trigger may stop the tracking, and a later Watch
    // would arm it again. One fitting quest is enough, and several that fit at the start still
    // fire it once.
    Watch(event, [this](int id) { return std::ranges::count(quests, id) > 0; });
    if (std::ranges::any_of(quests, isThere)) Trigger();
  };
  if (state == QuestState::Failed) watch(manager.OnQuestFailed, [&](int id) { return manager.IsQuestFailed(id); });
  else if (state == QuestState::Finished) watch(manager.OnQuestFinished, [&](int id) { return manager.IsQuestFinished(id); });
  else watch(manager.OnQuestStarted, [&](int id) { return manager.IsQuestActive(id); });
}

EntityUnlockedTrigger::EntityUnlockedTrigger(const Json& event) : entityId(ReadMember<int>(event, "entityId")) {}

void EntityUnlockedTrigger::StartTracking() {
  Watch(Player::City().OnEntityUnlocked, [this](int id) { return id == entityId; });
}

void QuestFinishedTrigger::StartTracking() {
  // An empty list counts as finished and fires at once. With quests 4 and 7, finishing 4 does
  // nothing while 7 is open; the whole list is checked again at each finish, whichever quest it
  // was.
  auto areFinished = [this] { return std::ranges::all_of(quests, [](int id) { return QuestManager::Current()->IsQuestFinished(id); }); };
  if (areFinished()) return Trigger();
  Watch(QuestManager::Current()->OnQuestFinished, [areFinished](int) { return areFinished(); });
}

void BuildEntityTrigger::StartTracking() {
  // Watches first and fires last, so that a listener that stops the trigger leaves no subscription
  // behind.
  Watch(Player::Events().OnBuildingFinished, [this](const Ref<BuildingEntity>& building) { return building->Data->id == entityId; });
  if (Player::City().HaveEntity(entityId, true, false, 1)) Trigger();
}

void CollectItemsTrigger::StartTracking() {
  // Once fired, it isn't armed again. The handler repeats the test because the subscription may
  // outlast the firing: with 10 needed, reaching 12 fires, but dropping to 8 and returning to 10
  // does not.
  if (Triggered()) return;
  Watch(Player::Held().OnItemCountChanged,
        [this](int itemId, int count, int) { return !Triggered() && itemId == NeedResource.id && count >= NeedResource.count; });
  // The resource must be an item, since its id is dereferenced here.
  if (Player::Held().GetItemCount(*NeedResource.id) >= NeedResource.count) Trigger();
}

void ConnectFBTrigger::StartTracking() {
  auto& accounts = *SocialController::Current();
  // An account that is already connected fires without subscribing.
  if (accounts.IsLoggedIn(Socials::Facebook)) return Trigger();
  Watch(accounts.OnLoggedIn, [](Socials network, bool isIn) { return network == Socials::Facebook && isIn; });
}

void PaymentTrigger::StartTracking() {
  Watch(BillingController::Instance().OnPurchaseResult, [this](const std::string& product, const PurchaseResult& result) {
    // A purchase that exists already counts only while purchases are being restored; otherwise
    // that status is ignored.
    bool isPaidEarlier = result.Status == PurchaseStatus::Exists && result.IsRestoringPurchase;
    return product == productId && (result.Status == PurchaseStatus::Success || isPaidEarlier);
  });
}

void AllExpansionsUnlockedTrigger::StartTracking() {
  // The condition is made once and evaluated at each unlocking. Nothing is checked at the start,
  // so land that was all unlocked before doesn't fire it.
  Watch(ExpansionsManager::Current()->OnExpansionUnlocked, [isAnyLeft = Conditions::CanUnlockAnyExpansion()](int) { return !isAnyLeft(); });
}

TriggerPtr MakeTrigger(const Json& description) {
  auto type = ReadMember<std::string>(description, "type");
  auto* event = description.As<Json::Object>()->Find("event");
  // Turns a type into a constructor call and insists on an event object. An unknown type never
  // gets here, so it yields null even when its event is missing.
  auto make = [event]<class Trigger>(std::type_identity<Trigger>) -> TriggerPtr {
    if (!event || !event->As<Json::Object>()) throw DataError("event", "is missing");
    return std::make_shared<Trigger>(*event);
  };
  if (type == "LevelUp") return make(std::type_identity<LevelUpTrigger>());
  if (type == "Initialize") return make(std::type_identity<InitializeTrigger>());
  if (type == "TutorStepEnd") return make(std::type_identity<TutorStepEndTrigger>());
  if (type == "QuestStatus") return make(std::type_identity<QuestStatusTrigger>());
  if (type == "EntityUnlocked") return make(std::type_identity<EntityUnlockedTrigger>());
  return nullptr;
}
