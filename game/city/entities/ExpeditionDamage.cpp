/*
 * Takes one blow at an expedition obstacle from payment to result. ExpeditionDamage caps the
 * energy part of the price at what the player has, pays, and hands the work to the explorer's
 * queue. When its turn comes, Damage reports the spent energy to the server, and OnDamaged applies
 * the answer. DemolishingState is set before the payment and stays until the payment fails or the
 * answer is applied, and Demolish ignores further taps for as long.
 */
#include "game/base/DebugController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/ObstacleEntity.h"
#include "game/city/entities/states/DemolishingState.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/net/Call.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Energy.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"

// The player spends what energy he has on an obstacle of an expedition. The explorer goes there and works. Whoever can't pay for all of it
// comes back later for the rest.

namespace {

bool IsEnergy(const Resource& part) { return part.type == AwardType::expedition_energy; }

IObstacleWorker* Explorer() { return MapController::Instance()->Map->ExpeditionCharacter.Get(); }

}  // namespace

void ObstacleEntity::ExpeditionDamage() {
  if (Explorer() && Explorer()->IsObstacleInQueue(*this)) return;
  auto& energy = Player::ExpeditionEnergy();
  if (!DestroyPriceFull().empty() && energy.Value() <= 0) {
    if (ITutorials::current) ITutorials::current->EndCurrentTutorial(false);
    return EconomyWindows::Current().OpenEnergyWindow(energy, Health);
  }
  SetState(std::make_unique<DemolishingState>());
  std::vector<Resource> price = DestroyPrice();
  auto part = std::ranges::find_if(price, IsEnergy);
  // With Health 10 and 4 energy, 4 is paid now and 6 is left for a later blow. At Health 0 the
  // price stays as configured.
  if (Health > 0 && part != price.end()) part->count = std::min(Health, energy.Value());
  // Has to be read before price is moved into the payment, because part points into it.
  int spent = part == price.end() ? 0 : part->count;
  TrackPurchases();
  Player::Currencies().TryToUseResources(std::move(price), Callback<PayResult>(this, [this, spent](PayResult result) {
                                           purchases.End();
                                           if (result != PayResult::Success) return SetState(nullptr);
                                           if (!Explorer() || DebugController::Instance().CheckQuickCheat("ExpeditionQuickDemolish"))
                                             return Damage(spent, {});
                                           auto work = [self = Ref(this), spent](const IObstacleWorker::Finish& finish) {
                                             // The obstacle may be gone when its turn comes.
                                             // Finish is called even then, so the worker hears of
                                             // the end either way.
                                             if (self) self->Damage(spent, finish);
                                             else finish();
                                           };
                                           Explorer()->AddObstacleInQueue(*this, IObstacleWorker::OnWork::OfValues(work));
                                         }));
}

// The obstacle stands until the server has answered, so that what lies in it appears where it stood.
void ObstacleEntity::Damage(int energyCount, Callback<> onDone) {
  int quest = Player::Locations().GetLocationModel(Location).GetExpeditionActiveQuestId();
  auto onAnswer = [self = Ref(this), energyCount, onDone](const DamageEntityRequest::Response& answer) {
    if (self) self->OnDamaged(energyCount, answer.awards, answer.awardsLeft);
    onDone();
  };
  Send<DamageEntityRequest>(SceneId, Resource(AwardType::expedition_energy, energyCount), Location, quest,
                            DamageEntityRequest::OnResponse::OfValues(onAnswer));
}

void ObstacleEntity::OnDamaged(int energyCount, const std::vector<Resource>& awards, const std::vector<Resource>& left) {
  GiveBuildingAwards(awards);
  DestroyBonus = left;
  // With Health 10 and 4 spent, 6 remains and the obstacle stands. An obstacle with Health 0 that
  // costs no energy goes at the first answer, since 0 >= 0.
  if (energyCount >= Health) return DestroyEntity();
  Health -= energyCount;
  // Passes Health on to the observers, so it has to follow the subtraction.
  OnEnergyHealthChanged();
  SetState(nullptr);
}
