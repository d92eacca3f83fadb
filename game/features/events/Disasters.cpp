/*
 * Plans, starts and ends fires and floods. The controller picks a record for each kind and hands
 * it to that kind's container, which goes from waiting through a timer to a burning building. From
 * there either a payment in Deactivate or the end of its time in RunOut brings it back to waiting,
 * and PlanNext sets the next timer. The status is what keeps these paths apart: a timer is planned
 * from wait alone, and payment and RunOut count only while it is active. An open fire quest
 * shortens the delay and lifts the daily limit.
 */
#include "game/features/events/Disasters.h"

#include "engine/base/Chance.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/features/quests/QuestManager.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum DisasterStatus;

namespace {

constexpr int bakery = 20;  // where the first one breaks out

// Somebody has promised the player a fire, which then comes at once, however many there were.
bool IsAwaited(DisasterType type) {
  auto quests = QuestManager::Current();
  auto isOpen = [](auto& task) { return task->Description().type == ExerciseType::FireExtinguish && !task->IsFinished(); };
  return type == DisasterType::fire && quests &&
         std::ranges::any_of(quests->ActiveQuests(), [&](auto& quest) { return std::ranges::any_of(quest->Exercises(), isOpen); });
}

// Somebody takes its money or fills it, which is over in a moment.
bool IsPreparing(int buildingId) {
  auto* building = dynamic_cast<BuildingEntity*>(Player::City().GetEntityByEntityId(buildingId, false));
  return building && building->HasState(EntityStateType::Preparing);
}

// The last one whose building stands.
const DbDisaster* AvailableOf(DisasterType type) {
  auto& all = DataBaseController::Instance().disasterDB->db.differentDisasters;
  const DbDisaster* best = nullptr;
  for (auto& disaster : type == DisasterType::fire ? all.fires.disasters : all.flooding.disasters) {
    // A record without a needed building is never chosen. Of several possible ones the highest id
    // wins, whatever their order: with 1, 3 and 2 in the table and the buildings for 1 and 2, it
    // is 2.
    auto* needed = disaster.conditions && disaster.conditions->haveBuilding ? &*disaster.conditions->haveBuilding : nullptr;
    bool isPossible = needed && Player::City().HaveEntity(needed->buildingId, true, false, 1);
    if (isPossible && (!best || disaster.id > best->id)) best = &disaster;
  }
  return best;
}

}  // namespace

int DisasterContainer::Id() const { return data->id; }
Duration DisasterContainer::ProgressBarTime() const { return std::chrono::seconds(data->options.progressTime); }

void DisasterContainer::SetData(const DbDisaster* to) {
  // Remembered even while something burns, so that PlanNext can take it up afterwards. A record
  // that is already in force changes nothing else, and its running timer isn't set back. Null
  // stops the timer and leaves the container waiting, which keeps Activate from running without a
  // record.
  next = to;
  if (IsActive() || data == to) return;
  data = to;
  if (timerWait) timerWait->Stop();
  timerWait.reset();
  status = wait;
  StartPreActivation();
}

void DisasterContainer::StartPreActivation() {
  if (status != wait || !data) return;
  constexpr int soon = 20;
  auto& options = data->options;
  // The upper bound is lifted to the lower one where the record leaves no room between them: with
  // 30 and 30 it would otherwise be 29.
  int drawn = Chance::Between(options.minDelayTime, std::max(options.minDelayTime, options.maxDelayTime - 1));
  // The short delay is for the first one in the count, which is why a new fire quest clears that
  // count beforehand.
  int seconds = IsAwaited(type) && activationsToday == 0 ? soon : options.minDelayTime + drawn;
  status = preActivation;
  timerWait = Player::Timers().MakeTimer(std::chrono::seconds(seconds), Callback<>(this, &DisasterContainer::Activate));
}

void DisasterContainer::Activate() {
  if (timerWait) timerWait->Stop();
  timerWait.reset();
  bool isAwaited = IsAwaited(type);
  // The status stays preActivation here, so StartPreActivation plans nothing more until SetData
  // brings another record.
  if (activationsToday >= data->options.dayLimit && !isAwaited) return;
  // Behind a window nobody would see it, and what is done there may replace the very building that burns. The promised one doesn't take
  // another building because of a tap on the bakery.
  if ((UIController::Instance() && Windows().IsAnyWindowOpen()) || (isAwaited && IsPreparing(bakery))) {
    timerWait = Player::Timers().MakeTimer(std::chrono::seconds(2), Callback<>(this, &DisasterContainer::Activate));
    return;
  }
  auto candidates = Candidates();
  // Back to wait, so that Init can plan anew when the next location has come.
  if (candidates.empty()) return void(status = wait);
  auto promised = std::ranges::find(candidates, bakery, [](auto* building) { return building->Data->id; });
  bool isThere = isAwaited && promised != candidates.end();
  // Both bounds can be drawn: three candidates give an index from 0 to 2.
  BreakOut(isThere ? **promised : *candidates[size_t(Chance::Between(0, int(candidates.size()) - 1))]);
}

// What waits for an answer can't burn, who is away sees nothing of it, and nobody gets at what is still locked. Alice carries no water.
std::vector<BuildingEntity*> DisasterContainer::Candidates() const {
  std::vector<BuildingEntity*> candidates;
  auto& map = *MapController::Instance()->Map;
  if (map.IsFriend || !map.CurrentLocation || map.IsExpedition()) return candidates;
  for (Entity* entity : Player::City().EntitiesIn(map.CurrentLocation->id)) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    // A building without a state is left out here because its state type is read below.
    if (!building || !building->Data->buildingData->canFire || building->Stored() || !building->State()) continue;
    if (map.IsLockedByLockController(building->Data->id)) continue;
    constexpr EntityStateType busy[] = {EntityStateType::Building, EntityStateType::Disastering, EntityStateType::ProductionQueue,
                                        EntityStateType::Preparing};
    if (!std::ranges::count(busy, building->State()->StateType())) candidates.push_back(building);
  }
  return candidates;
}

void DisasterContainer::BreakOut(BuildingEntity& building) {
  if (timerWait) timerWait->Stop();
  lastTarget = &building;
  building.SetBurning(Clock::Now() + std::chrono::seconds(data->options.activeTime), *this);
  // Status and count are set before the event, since listeners such as the fire button ask at once
  // whether something burns.
  status = active;
  ++activationsToday;
  DisasterController::Current()->OnDisasterStart.Raise(type, building.SceneId);
}

void DisasterContainer::Deactivate(Callback<bool> onAnswer) {
  if (!IsActive()) return onAnswer(false);
  PayData payment;
  // RunOut raises this event, so the payment hears of it when the fire ends by itself while the
  // player still decides.
  payment.cancelObservable = StreamOf(this, &DisasterContainer::OnDisasterEnd);
  auto onPaid = [this, onAnswer](PayResult result) {
    // The answer may come later than the question, so the fire has to be burning still.
    bool isPaid = result == PayResult::Success && IsActive();
    onAnswer(isPaid);
    if (!isPaid) return;
    // From here on RunOut does nothing, and the fire can't be reported as burnt out while the fire
    // fighters are at work.
    status = wait;
    rescue.emplace();
    Player::Timers().MakeTimer(ProgressBarTime(), Callback<>(this, &DisasterContainer::PutOut));
    // It counts for whoever leaves before the fire fighters have done their work. Thanks for the tap itself would open over them.
    Player::Timers().MakeTimer(Duration::zero(), Callback<>(this, [this] { DisasterController::Current()->OnDisasterCure.Raise(type); }));
  };
  Player::Currencies().TryToUseResources(Resource::CreateAll(data->needResources), Callback<PayResult>(this, onPaid), payment);
}

// The player shall see the fire fighters before anybody thanks him.
void DisasterContainer::PutOut() {
  rescue.reset();
  DisasterController::Current()->OnPutOut.Raise(type);
  PlanNext();
}

void DisasterContainer::RunOut() {
  if (!IsActive()) return;
  // The status goes first, so whoever hears of the end finds nothing burning. The container's own
  // event reaches an open payment before the controller tells the others. The scene id is 0 if the
  // building is gone.
  status = wait;
  OnDisasterEnd.Raise();
  DisasterController::Current()->OnDisasterEnd.Raise(type, lastTarget ? lastTarget->SceneId : 0);
  PlanNext();
}

void DisasterContainer::PlanNext() {
  // If record 1 burned while a new building made record 2 possible, SetData has left 2 in next,
  // and it comes into force here.
  data = next;
  StartPreActivation();
}

void DisasterController::Init() {
  // Init runs for each location, but the subscriptions must be made once, or each event would be
  // handled several times.
  if (!std::exchange(isInited, true)) {
    Player::Events().OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>&) { CheckAvailableDisasters(); });
    QuestManager::Current()->OnQuestStarted.On(this, [this](int) {
      if (!IsAwaited(DisasterType::fire) || fire.IsActive()) return;
      fire.ClearTimer();
      // Taking the record away first stops the timer. Otherwise SetData would find the same record
      // again and leave the long delay running, where the promised fire should come after the
      // short one.
      fire.SetData(nullptr);
      CheckAvailableDisasters();
    });
  }
  CheckAvailableDisasters();
  // SetData plans nothing for an unchanged record, so a container that found no building in the
  // last location is started here. One that already has a timer ignores the call.
  fire.StartPreActivation();
  flood.StartPreActivation();
}

void DisasterController::CheckAvailableDisasters() {
  fire.SetData(AvailableOf(DisasterType::fire));
  flood.SetData(AvailableOf(DisasterType::flood));
}

DisasterContainer* DisasterController::GetActiveDisaster(DisasterType type) {
  auto& container = type == DisasterType::fire ? fire : flood;
  // Not null means that the kind is possible, not that something burns. For that, ask IsActive or
  // IsDisastering.
  return container.Data() ? &container : nullptr;
}

bool DisasterController::IsDisastering(DisasterType type) {
  auto* container = GetActiveDisaster(type);
  return container && container->IsActive();
}

static const AtStart commands([] {
  DeveloperConsole::Register("fire", "a building burns at once, or this one: fire 101", [](const std::string& sceneId) {
    auto* fire = DisasterController::Current()->GetActiveDisaster(DisasterType::fire);
    if (!fire || fire->IsActive()) throw std::invalid_argument("nobody could put it out, or it burns already");
    // With the count at zero the daily limit doesn't hold Activate back at once. It can still wait
    // for an open window to close.
    fire->ClearTimer();
    auto* building = dynamic_cast<BuildingEntity*>(Player::City().Entities.TryGetEntityBySceneId(std::atoi(sceneId.c_str())));
    if (building) fire->BreakOut(*building);
    else fire->Activate();
    return std::string();
  });
});
