#include "game/city/entities/ObstacleEntity.h"

#include "game/assets/AudioController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/DemolishingState.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"

bool ObstacleEntity::IsBeingDemolished() const { return dynamic_cast<DemolishingState*>(State()); }

void ObstacleEntity::Demolish() {
  if (isPaying || IsBeingDemolished()) return;
  isPaying = true;
  ProfileController::Instance()->currencyManager->TryToUseResources(DestroyPrice(), Callback<PayResult>(this, [this](PayResult result) {
    isPaying = false;
    if (result == PayResult::Success) OnPaid();
  }));
}

void ObstacleEntity::OnPaid() {
  AudioController::Instance()->PlaySound(AudioClipType::Demolishing);
  auto destroy = [this] { ProfileController::Instance()->entityController->DestroyEntity(*this); };
  MakePrepareState(std::make_unique<DemolishingState>(), Callback<>(this, destroy),
                   [this](Callback<> onAnswer) { SellEntity(std::move(onAnswer)); });
}

void ObstacleEntity::SellEntity(Callback<> callback) {
  auto onSold = [this, callback](const std::vector<Resource>& awards) {
    GiveBuildingAwards(awards);
    callback();
  };
  auto request = std::make_unique<SellEntityRequest>(SceneId, SellEntityRequest::OnResponse(this, onSold));
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}
