/*
 * Quest exercises about buildings, each driven by a profile event. StartTracking() puts a watch on
 * one event, the watch compares the ids it gets with ItemId(), and a match goes to the base class
 * through CountOne() or, for a party that is simply to be had, through Changed(true). The help
 * button takes the same ids and turns them into a Guide::Way(). What ItemId() stands for differs
 * by class: a building and production in one number, a recipe, a building or a party.
 */
#include "game/features/quests/exercises/WorkExercises.h"

#include "game/city/placement/Guide.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/features/quests/exercises/SkipCosts.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbEvents.h"

namespace {

using Player::Events;

// Can be null for an id that isn't in the tables, so the result is checked before use.
const DbEventItem* PartyOf(int eventId) { return DataBaseController::Instance().GetEventDataById(eventId); }

}  // namespace

// ItemId() holds building and production in one number; these two take it apart again, and
// tracking, price and help all go through them.
int MakeProduction::EntityId() const { return Production::GetBuildingIdFromProductionId(ItemId()); }
int MakeProduction::ProductionId() const { return Production::GetItemIdFromProductionId(ItemId()); }

void MakeProduction::StartTracking() {
  // Both halves must match: the same production number in another building doesn't count.
  Watch(Events().OnProductionEnd, [this](int entityId, int productionId) {
    if (entityId == EntityId() && productionId == ProductionId()) CountOne();
  });
}

void MakeProduction::Remove() {
  // Ends the exercise through Changed(true) alone; CanRemove() has to agree first.
  if (CanRemove()) Changed(true);
}

std::optional<float> MakeProduction::CalculateItemPrice() const {
  // The full Target() goes into the price, however many have been made already.
  return CollectItemsSkipCost::GetProductionPrice(EntityId(), ProductionId(), Target());
}

std::function<void()> MakeProduction::GetHelpButtonAction() const {
  return Guide::Way({HelpTopic::Production, EntityId(), ProductionId()});
}

void StartProduction::StartTracking() {
  Watch(Events().OnProductionStart, [this](int entityId, int productionId) {
    // Puts the event's ids together the way ItemId() is built: building 12 with production 3 gives
    // 1203.
    if (entityId * 100 + productionId == ItemId()) CountOne();
  });
}

std::function<void()> StartProduction::GetHelpButtonAction() const {
  return Guide::Way(
      {HelpTopic::StartProduction, Production::GetBuildingIdFromProductionId(ItemId()), Production::GetItemIdFromProductionId(ItemId())});
}

// Any recipe will do that makes the same thing: the player sees planks, not recipes.
void CraftStart::StartTracking() {
  Watch(Events().OnCraftStart, [this](int craftId) {
    auto& tables = DataBaseController::Instance();
    auto *started = tables.GetCraftData(craftId), *asked = tables.GetCraftData(ItemId());
    // Both recipes must be in the tables to be compared by what they make. The plain comparison of
    // ids below still counts the asked recipe if its record can't be found.
    bool isSameThing = started && asked && started->production.Kind() == asked->production.Kind();
    if (craftId == ItemId() || isSameThing) CountOne();
  });
}

std::function<void()> CraftStart::GetHelpButtonAction() const {
  auto* craft = DataBaseController::Instance().GetCraftData(ItemId());
  // Without a record there is no building to lead to, so the action is empty.
  return craft ? Guide::Way({HelpTopic::StartProduction, craft->entityId, craft->id}) : nullptr;
}

void FillShop::StartTracking() {
  Watch(Events().OnFillShop, [this](int entityId) {
    // An ItemId() of 0 asks for no shop in particular, so a fill anywhere counts.
    if (ItemId() == 0 || entityId == ItemId()) CountOne();
  });
}

std::function<void()> FillShop::GetHelpButtonAction() const {
  // Keeps to the same rule as the tracking: with 0 the player is led to any business, otherwise to
  // the one building.
  return Guide::Way({ItemId() ? HelpTopic::Building : HelpTopic::AnyBusiness, ItemId()});
}

void CollectFromBuilding::StartTracking() {
  Watch(Events().OnCollectFromBuilding, [this](int entityId) {
    if (ItemId() == 0 || entityId == ItemId()) CountOne();
  });
}

std::function<void()> CollectFromBuilding::GetHelpButtonAction() const { return Guide::Way({HelpTopic::CollectFromBuilding, ItemId()}); }

void CollectFromHouse::StartTracking() {
  // The house's id is ignored: collecting from whichever house counts.
  Watch(Events().OnCollectFromHouse, [this](int) { CountOne(); });
}

std::function<void()> CollectFromHouse::GetHelpButtonAction() const { return Guide::Way({HelpTopic::CollectFromHouse, ItemId()}); }

int HaveParty::Count() const {
  // Launching parties adds up one by one. Otherwise it is all or nothing: with a target of 3 the
  // count goes from 0 straight to 3 on finishing.
  if (IsLaunchParty()) return Exercise::Count();
  return IsFinished() ? Target() : 0;
}

void HaveParty::StartTracking() {
  Watch(Events().OnStartEvent, [this](int eventId) {
    if (!IsAsked(eventId)) return;
    if (IsLaunchParty()) CountOne();
    else Changed(true);
  });
}

bool HaveParty::IsAsked(int eventId) const {
  // The asked party passes by id alone, without the tables. Another one passes if its building is
  // an upgrade of the asked party's building, and not the other way round.
  if (eventId == ItemId()) return true;
  auto *started = PartyOf(eventId), *asked = PartyOf(ItemId());
  auto* club = started ? DataBaseController::Instance().GetEntityData(started->buildingId) : nullptr;
  return club && asked && club->IsUpgradeOf(asked->buildingId);
}

std::function<void()> HaveParty::GetHelpButtonAction() const {
  auto* party = PartyOf(ItemId());
  return party ? Guide::Way({HelpTopic::Building, party->buildingId}) : nullptr;
}
