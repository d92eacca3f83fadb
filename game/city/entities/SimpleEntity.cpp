/*
 * Runs the income of a house: a timer state turns into a loot state when its time is up, and
 * SetFirstState sets up a fresh timer. Beside that it keeps the links to the decor that raises the
 * income, in step with the list of affected houses on the side of the decor. Collecting sends the
 * bonus that is summed from these links.
 */
#include "game/city/entities/SimpleEntity.h"

#include "game/city/entities/DecorEntity.h"
#include "game/city/map/MapController.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"

namespace {

// Without a map the list is empty, which makes the current bonus 0.
std::vector<DecorEntity*> DecorAround(const SimpleEntity& house) {
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  return map ? map->Grid.GetClosestDecorWithBonus(house, SimpleEntity::MAX_DECOR_RAD) : std::vector<DecorEntity*>();
}

// A template, because one caller holds Refs and the other plain pointers. Percents of 10 and 15
// give 25, unless the cap is lower.
template <class List>
int SumOf(const List& list) {
  int sum = 0;
  for (auto& decor : list) sum += decor->Data->decorData->bonusData->percent;
  return std::clamp(sum, 0, SimpleEntity::MAX_PERCENT_BONUS);
}

}  // namespace

void SimpleEntity::Init(const Place& place, const EntityData& data, const Json::Object* adInfo) {
  Entity::Init(place, data, adInfo);
  if (!data.buildingData->populationIncrease) return;
  IsometricData->OnMoveActionFinish.On(this, [this](bool apply, MoveEntityAction, const Ref<::EntityBehaviour>&) {
    // A move that isn't applied leaves the links as they are.
    if (apply) UpdateBonus();
  });
}

void SimpleEntity::InitSimple(Moment endTime) {
  // An end that is exactly now counts as over.
  if (Clock::Now() < endTime) MakeTimerState(endTime);
  else MakeLootState();
}

void SimpleEntity::MakeTimerState(Moment endTime) {
  auto state = std::make_unique<TimerState>(endTime, EntityStateType::Timer);
  state->OnTimer.On(this, &SimpleEntity::MakeLootState);
  SetState(std::move(state));
}

void SimpleEntity::MakeLootState() { SetState(std::make_unique<EntityState>(EntityStateType::Loot)); }

void SimpleEntity::SetFirstState() {
  auto& productions = Data->buildingData->productions;
  // The income is the production with the key 1. A house without it only waits.
  auto income = productions.find(1);
  if (income == productions.end()) return SetState(std::make_unique<EntityState>(EntityStateType::Waiting));
  // Counted from DoneAt(), not from the clock: 10:00 and an income of five minutes end at 10:05.
  MakeTimerState(DoneAt() + std::chrono::duration_cast<Duration>(income->second.time));
}

void SimpleEntity::NetworkSendLoot(Callback<> callback) {
  NetworkController::Instance()->Request().ClickBuilding(SceneId, TotalBonus(), PayOut(std::move(callback)));
}

void SimpleEntity::TellCollected() {
  Player::Events().CollectFromHouse(Data->id);
  BuildingEntity::TellCollected();
}

bool SimpleEntity::CanGetBonusFromDecor() const {
  return Data->buildingData->populationIncrease && !(Data->shopData && Data->shopData->shopPage == ShopPage::wonders);
}

int SimpleEntity::TotalBonus() const { return SumOf(closestDecorWithBonus); }
int SimpleEntity::GetCurrentSimpleEntityBonus() const { return CanGetBonusFromDecor() ? SumOf(DecorAround(*this)) : 0; }

bool SimpleEntity::IsAffectedBy(const DecorEntity& decor) const {
  return std::find(closestDecorWithBonus.begin(), closestDecorWithBonus.end(), &decor) != closestDecorWithBonus.end();
}

void SimpleEntity::UpdateBonus() {
  if (!CanGetBonusFromDecor()) return;
  // Linked with A and B, and now near B and C, the house has A forget it, makes itself known to B
  // and C, and keeps B and C.
  auto around = DecorAround(*this);
  for (auto& decor : closestDecorWithBonus) {
    if (decor && std::find(around.begin(), around.end(), decor.Get()) == around.end()) decor->RemoveFromAffectedList(*this);
  }
  for (auto* decor : around) decor->AddToAffectedList(*this);
  closestDecorWithBonus.assign(around.begin(), around.end());
}

void SimpleEntity::OnDecorAdded(DecorEntity& decor) {
  if (CanGetBonusFromDecor() && !IsAffectedBy(decor)) closestDecorWithBonus.push_back(&decor);
}

void SimpleEntity::OnDecorRemoved(DecorEntity& decor) {
  std::erase_if(closestDecorWithBonus, [&](auto& one) { return one == &decor; });
}

void SimpleEntity::ClearBonus() {
  // The member is emptied first, so the loop runs over a list of its own that OnDecorRemoved can't
  // change.
  for (auto& decor : std::exchange(closestDecorWithBonus, {})) {
    if (decor) decor->RemoveFromAffectedList(*this);
  }
}

void SimpleEntity::Destroy() {
  BuildingEntity::Destroy();
  ClearBonus();
}
