/*
 * Clears obstacles for payment, singly or in a group. Demolish on one obstacle goes blow by blow
 * on an expedition; elsewhere it takes the full price, and OnPaid plays the work and sells the
 * obstacle to the server. The static Demolish asks once and pays once for a whole list, which
 * Under can gather from the ground of planned buildings. Both ways end in DestroyEntity and show
 * the awards when the server answers.
 */
#include "game/city/entities/ObstacleEntity.h"

#include "game/assets/AudioController.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/RemoveObstaclesWindow.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/entities/states/DemolishingState.h"
#include "game/city/hud/AwardController.h"
#include "game/city/map/MapController.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/ui/WindowManager.h"

bool ObstacleEntity::IsBeingDemolished() const { return dynamic_cast<DemolishingState*>(State()); }

// Replaces the configured energy by the Health that is left: energy 10 and 50 coins at Health 6
// become 50 coins and energy 6. Without Health or without energy in the price, the full price is
// returned.
std::vector<Resource> ObstacleEntity::DestroyPrice() const {
  auto price = DestroyPriceFull();
  auto energy = std::ranges::find(price, AwardType::expedition_energy, [](auto& part) { return part.type; });
  if (Health <= 0 || energy == price.end()) return price;
  price.erase(energy);
  price.emplace_back(AwardType::expedition_energy, Health);
  return price;
}

void ObstacleEntity::Demolish() {
  if (isPaying || IsBeingDemolished()) return;
  if (MapController::Instance()->Map->IsExpedition()) return ExpeditionDamage();
  // Holds off a second tap while the payment runs; it is cleared whatever the result. On an
  // expedition DemolishingState does this instead.
  isPaying = true;
  TrackPurchases();
  Player::Currencies().TryToUseResources(DestroyPriceFull(), Callback<PayResult>(this, [this](PayResult result) {
                                           isPaying = false;
                                           purchases.End();
                                           if (result == PayResult::Success) OnPaid();
                                         }));
}

// Has to be called before the payment starts, or purchases made during it would be missed. Only
// gains of items from the price are counted, so spending them isn't taken for a purchase.
void ObstacleEntity::TrackPurchases() {
  purchases = Player::Held().OnItemCountChanged.On(this, [this](int itemId, int, int more) {
    bool isNeeded = std::ranges::any_of(DestroyPriceFull(), [itemId](auto& part) { return part.IsItemWithId(itemId); });
    if (isNeeded && more > 0)
      SpendAnalytics::TrackBuySeaJourneysItemToDemolishObstacle(itemId, CurrencyManager::GetCashPrice(ItemResourceType(itemId), more));
  });
}

void ObstacleEntity::OnPaid() {
  AudioController::Instance()->PlaySound(AudioClipType::Demolishing);
  MakePrepareState(std::make_unique<DemolishingState>(), Callback<>(this, &ObstacleEntity::DestroyEntity), [this](Callback<> onAnswer) {
    // What lay under it appears where it stood, also when it has gone before the answer.
    SellEntity([obstacle = Ref(this), place = MapPixels(), onAnswer](const std::vector<Resource>& awards) {
      // The place was taken while the obstacle stood, because afterwards it can't be asked for it.
      if (obstacle) obstacle->GiveBuildingAwards(awards);
      else if (!awards.empty()) AwardController::GiveAwards(awards, place);
      onAnswer();
    });
  });
  Player::City().OnClearing.Raise(this);
}

std::vector<Ref<ObstacleEntity>> ObstacleEntity::Under(const std::vector<Entity*>& entities) {
  std::vector<Ref<ObstacleEntity>> found;
  for (Entity* entity : entities) {
    for (auto* one : MapController::Instance()->Map->GetObstaclesUnderBuilding(*entity, entity->IsometricData->Position())) {
      auto* obstacle = dynamic_cast<ObstacleEntity*>(one);
      // A big obstacle can lie under several of the entities, but must be listed once, or its
      // price would be counted twice.
      if (obstacle && !obstacle->IsBeingDemolished() && std::ranges::find(found, obstacle) == found.end()) found.emplace_back(obstacle);
    }
  }
  return found;
}

Routine ObstacleEntity::Demolish(std::vector<Ref<ObstacleEntity>> obstacles, RequestResult<bool> answer, std::function<bool()> isWanted) {
  std::vector<Resource> price;
  // The references are used unchecked here, so the caller must pass living obstacles.
  for (auto& obstacle : obstacles) price.insert(price.end(), obstacle->DestroyPriceFull().begin(), obstacle->DestroyPriceFull().end());
  // Two trees at 50 coins each become one amount of 100.
  price = Resource::MergeResources(price);
  // With nothing in the way there is no question and no payment, and the answer is true.
  if (!obstacles.empty()) {
    RequestResult<bool> agreed;
    Windows().Open<RemoveObstaclesWindow>({price, [agreed](bool yes) { agreed.OnResult(yes); }});
    bool isAgreed = co_await agreed;
    if (!isAgreed) co_return answer.OnResult(false);
    PayData how;
    how.isWanted = std::move(isWanted);
    auto payment = Player::Currencies().TryToUseResources(price, how);
    PayResult paid = co_await payment;
    if (paid != PayResult::Success) co_return answer.OnResult(false);
  }
  // Obstacles may have vanished during the question or the payment. They must be dropped before
  // the counting below, because one that sends no request would keep awaited from reaching 0.
  std::erase_if(obstacles, [](auto& obstacle) { return !obstacle; });
  // What lay under them appears together, or a small wood would fill the screen with amounts.
  auto found = std::make_shared<std::vector<Resource>>();
  auto awaited = std::make_shared<size_t>(obstacles.size());
  for (auto& obstacle : obstacles) {
    obstacle->SellEntity([found, awaited, place = obstacle->MapPixels()](const std::vector<Resource>& awards) {
      found->insert(found->end(), awards.begin(), awards.end());
      // With three obstacles awaited goes from 3 to 0, and the last answer shows the merged awards
      // at its own obstacle's place.
      if (--*awaited == 0 && !found->empty()) AwardController::GiveAwards(Resource::MergeResources(*found), place);
    });
    // Follows SellEntity, which reads the SceneId. The answer's callback holds no obstacle, so it
    // can come after this.
    obstacle->DestroyEntity();
  }
  // Says that the ground is free, without waiting for the server's answers.
  answer.OnResult(true);
}

void ObstacleEntity::DestroyEntity() { Player::City().DestroyEntity(*this); }

Vector2 ObstacleEntity::MapPixels() const { return Vector2(MapUtils::MakePixelsFromIsometric(IsometricData->Position())); }

void ObstacleEntity::SellEntity(std::function<void(const std::vector<Resource>&)> onSold) {
  auto request = std::make_unique<SellEntityRequest>(SceneId, SellEntityRequest::OnResponse::OfValues(std::move(onSold)));
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}
