#include "game/features/locations/ExpeditionStage.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/Report.h"
#include "game/city/loading/LocationLoad.h"
#include "game/features/locations/ExpeditionCharacter.h"
#include "game/net/Call.h"
#include "game/net/StatisticsRequests.h"

namespace {

// Nobody touches what lies behind a closed zone or under clouds.
class ZoneInputManager : public InputManager {
 protected:
  bool CanClickOnMapObject(const Entity& entity) const override {
    auto zones = ZoneManager::Current();
    return !zones || zones->CanClickOnMapObject(entity);
  }
};

}  // namespace

static const StepOf<LocationLoad> stage("zones and explorer of an expedition", &ExpeditionStage::Show);

Routine ExpeditionStage::Show(Ref<LocationLoad> load) {
  if (!load->location.isExpedition) co_return;
  Ref<ExpeditionStage> stage = &load->map.Object().Add<ExpeditionStage>();
  stage->Begin(*load);
  Routine explorer = stage->BringExplorer();
  co_await std::move(explorer);
}

void ExpeditionStage::Begin(LocationLoad& load) {
  load.map.OnLocationStartLoad.On(this, [this](const std::string&, bool) { DestroyNow(); });
  zones = std::make_unique<ZoneManager>(*load.map.expeditionData);
  load.UseInput<ZoneInputManager>();
  zones->Init();
  zones->OnZoneUnlocked().On(this, [id = load.location.id](int zoneId) { Send<TrackZoneUnlockedRequest>(id, zoneId); });
}

Routine ExpeditionStage::BringExplorer() {
  auto& map = *Object().Find<Map>();
  auto& character = map.expeditionData->character;
  if (!character) {
    Report::Error("ExpeditionCharacter: Init: missing 'character' section in location config");
    co_return;
  }
  auto request = ResourcesManager::Instance()->LoadAssetAsync<SceneObject>(character->name);
  Asset<SceneObject> look = co_await request;
  if (!look) {
    Report::Error("there is no explorer " + character->name);
    co_return;
  }
  explorer = &look->CloneInto(map.Object().Child("Buildings"));
  explorer->Find<ExpeditionCharacter>()->Init(ExpeditionCharacter::GetStartPosition(*map.expeditionData, *zones), *zones, *character);
}

void ExpeditionStage::OnDestroy() {
  if (explorer) explorer->DestroyNow();
  zones = nullptr;
}
