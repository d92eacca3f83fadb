#include "game/features/quests/exercises/CityExercises.h"

#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/ExpansionIds.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/Guide.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/config/DataBaseController.h"
#include "game/config/ExpansionsDB.h"
#include "game/config/MapDB.h"
#include "game/features/quests/Neighbours.h"
#include "game/net/NetworkRequest.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/EventManager.h"
#include "game/profile/Inventory.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

using Player::City;
using Player::Events;

// Three pieces of land stand for all those around them.
std::optional<ExpansionType> GroupOf(int expansionId) {
  switch (expansionId) {
    case 71: return ExpansionType::Railway;
    case 195: return ExpansionType::Airport;
    case 129: return ExpansionType::Bridge;
    default: return {};
  }
}

// Without what was open from the start.
int CountLand(std::optional<ExpansionType> group) {
  auto& tables = DataBaseController::Instance();
  return ExpansionsManager::Current()->GetUnlockedExpansionsCount([&](int id) {
    auto* land = tables.mapDB->GetExpansionData(id);
    return !tables.expansionsDB->IsExceptionExpansion(id) && (!group || (land && land->group == int(*group)));
  });
}

}  // namespace

void HaveExpansion::StartTracking() {
  auto count = [this](int) { SetCount(CountLand(GroupOf(ItemId()))); };
  Watch(ExpansionsManager::Current()->OnExpansionUnlocked, count);
  count(0);
}

std::function<void()> HaveExpansion::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Land, ItemId()}); }

int MakePopulation::Count() const { return Population::Current()->Count(); }

void MakePopulation::StartTracking() {
  auto check = [this](int count) {
    if (count >= Target()) Changed(true);
    else OnCountVusialChanged.Raise();
  };
  Watch(Population::Current()->OnCurrentPopulationChange, check);
  check(Count());
}

std::function<void()> MakePopulation::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Population}); }

void SwitchZoom::StartTracking() {
  auto& input = *MainController::Instance()->InputManager;
  Watch(input.OnZoomStart, [this] { OnZoomStart(); });
  Watch(input.OnZoomFinish, [this] {
    Check();
    isZooming = false;
  });
}

void SwitchZoom::OnZoomStart() {
  auto& camera = *MapController::Instance()->CameraBehaviour;
  if (!isZooming)
    Watch(camera.OnZoomChanged, [this](float zoom) {
      if (isZooming) OnZoomChanged(zoom);
    });
  isZooming = true;
  startZoom = camera.GetCurrentZoom();
}

void SwitchZoom::OnZoomChanged(float zoom) {
  float away = zoom - startZoom;  // the further, the more map pixels stand on one of the screen
  bool* step = away >= ZOOM_COEF && !zoomIn ? &zoomIn : away <= -ZOOM_COEF && zoomIn && !zoomOut ? &zoomOut : nullptr;
  if (step) {
    *step = true;
    startZoom = MapController::Instance()->CameraBehaviour->GetCurrentZoom();
    OnZoomDone.Raise();
  }
  Check();
}

void SwitchZoom::Check() {
  if (zoomIn && zoomOut && !IsFinished()) Changed(true);
}

std::function<void()> SwitchZoom::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Zoom}); }

bool ClearJunk::IsAsked(const Entity& entity) const {
  auto& decor = entity.Data->decorData;
  return decor && decor->type == DecorType::Obstacle && (ItemId() == 0 || decor->id == ItemId());
}

// The tap counts, for whoever leaves before its answer. What a house takes the place of goes at once.
void ClearJunk::StartTracking() {
  auto countOnce = [this](const Ref<Entity>& entity) {
    if (entity && IsAsked(*entity) && counted.insert(entity->SceneId).second) CountOne();
  };
  Watch(City().OnClearing, countOnce);
  Watch(City().OnEntityRemoved, [this, countOnce](const Ref<Entity>& entity) {
    countOnce(entity);
    CheckLeft();
  });
  CheckLeft();
}

void ClearJunk::CheckLeft() {
  if (!IsFinished() && !City().Entities.HaveEntity([this](Entity& entity) { return IsAsked(entity); })) SetCount(Target());
}

std::function<void()> ClearJunk::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Obstacle, ItemId()}); }

void FireExtinguish::StartTracking() {
  Watch(IDisasters::Current().OnDisasterCure, [this](DisasterType type) {
    if (type == DisasterType::fire) CountOne();
  });
}

void SwitchMusic::StartTracking() {
  Watch(Player::Settings().OnMusicChange, [this](bool) { Changed(true); });
}

std::function<void()> SwitchMusic::GetHelpButtonAction() const { return Guide::Way({HelpTopic::Music}); }

void Fullscreen::StartTracking() {
  Watch(Events().OnFullscreenChanged, [this](bool) { Changed(true); });
}

void LevelReached::StartTracking() {
  if (Player::Level().Value() >= ItemId()) return SetCount(1);
  Watch(Player::Level().OnLevelChanged, [this](int level, int) {
    if (level == ItemId()) CountOne();
  });
}

// Energy also fills up while the player is away, and then nobody tells. So the server keeps that he has used some.
void EnergyMaxReached::StartTracking() {
  auto name = fmt::format("ENERGY_USED_{}", ItemId());
  auto count = [this](AwardType energyType) {
    if (int(energyType) == ItemId()) CountOne();
  };
  for (auto* energy : {&Player::Energy(), &Player::ExpeditionEnergy()}) {
    if (int(energy->EnergyType()) != ItemId()) continue;
    auto note = [energy, name] {
      bool isMissing = energy->Value() < energy->MaxEnergy();
      if (isMissing && !Player::Vars().GetVar(name, false)) Player::Vars().SaveVar(name, Json(true));
      return isMissing;
    };
    if (!note() && Player::Vars().GetVar(name, false)) return count(energy->EnergyType());
    Watch(Player::Currencies().OnCurrencyCountChanged, [note](AwardType, int, int) { note(); });
  }
  Watch(Player::Energy().OnEnergyLimitReached, count);
  Watch(Player::ExpeditionEnergy().OnEnergyLimitReached, count);
}

void ItemLimitReached::StartTracking() {
  Watch(Player::Held().OnLimitReached, [this](int itemId) {
    if (itemId == ItemId()) CountOne();
  });
}

void VisitFriends::StartTracking() {
  if (auto visits = FriendProfileController::Instance()) Watch(visits->OnFriendProfileLoaded, [this](int) { CountOne(); });
}

std::function<void()> VisitFriends::GetHelpButtonAction() const { return Guide::Way({HelpTopic::VisitFriends}); }

void HelpFriends::StartTracking() {
  Watch(Events().OnHelpFriend, [this](int entityId) {
    if (ItemId() == 0 || entityId == ItemId()) CountOne();
  });
}

std::function<void()> HelpFriends::GetHelpButtonAction() const { return Guide::Way({HelpTopic::HelpFriends, ItemId()}); }

void AddRandomFriend::StartTracking() {
  auto& requests = IFriendRequests::Current();
  if (requests.RecommendedCount() < Target() - Count()) return SetCount(Target());
  Watch(requests.OnSentToRecommended, [this] { CountOne(); });
}

std::function<void()> AddRandomFriend::GetHelpButtonAction() const {
  if (IFriendRequests::Current().RecommendedCount() == 0) return nullptr;
  return Guide::Way({HelpTopic::AddFriend});
}

void CompleteOrder::StartTracking() {
  Watch(ISeaOrders::Current().OnFinished, [this] { CountOne(); });
}

std::function<void()> CompleteOrder::GetHelpButtonAction() const { return Guide::Way({HelpTopic::SeaOrders}); }
