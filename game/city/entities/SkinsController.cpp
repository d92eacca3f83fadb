/*
 * Keeps which skins the player owns, how many copies there are of each and which buildings wear
 * them. Loading reads these records and dresses the buildings; later SetSkin and RemoveSkin change
 * the record, the building and the server together. A record marked as new puts an offer on the
 * finished buildings of its kind until SetSkinViewed takes it back. Both ways into the owned list
 * admit only skins that the database knows, and the code that looks them up again with Find relies
 * on this.
 */
#include "game/city/entities/SkinsController.h"

#include "engine/base/DescribeJson.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"
#include "game/rules/records/DbSkins.h"

namespace {

using Player::City;
const std::vector<DbSkin>& Table() { return DataBaseController::Instance().skinsDB->db.skins; }

}  // namespace

const DbSkin* SkinsController::Find(int skinId) {
  if (auto* skin = DataBaseController::Instance().GetSkinDataBySkinId(skinId)) return skin;
  Report::Error(fmt::format("nobody knows the skin {}", skinId));
  return nullptr;
}

std::vector<SkinsController::SkinItemData> SkinsController::ApplySkinsToEntities(const Json* skins, EntityController& city) {
  std::vector<SkinItemData> records;
  // Null or anything but an array leaves the player with no skins.
  if (skins && skins->As<Json::Array>()) ReadJson(*skins, records, Path{nullptr, "skins"});
  // Unknown skins go before the loop, so each record that is left has data to dress a building
  // with.
  std::erase_if(records, [](auto& record) { return !Find(record.skinId); });
  for (auto& record : records) {
    for (int sceneId : record.sceneIds) {
      // A scene id without an entity in the city is passed over.
      if (auto* entity = city.Entities.TryGetEntityBySceneId(sceneId)) entity->SetSkinData(Find(record.skinId));
    }
  }
  return records;
}

// The buildings are dressed while the member is initialised, so the entities must be in the city
// before this object is made.
SkinsController::SkinsController(const Json* skins) : owned(ApplySkinsToEntities(skins, City())) {
  IWardrobe::current = this;
  Player::Events().OnBuildingFinished.On(this, [this](const Ref<BuildingEntity>& building) { OfferNewSkins(*building); });
  City().OnEntityAdd.On(this, [this](const Ref<Entity>& entity) {  // some come finished
    if (auto* building = dynamic_cast<BuildingEntity*>(entity.Get())) OfferNewSkins(*building);
  });
  // Buildings that stood in the city before the subscriptions above get their offers here.
  for (auto& skin : owned) {
    if (skin.isNew) OfferNewSkins(Find(skin.skinId)->entityId);
  }
}

void SkinsController::AddNewSkin(int skinId, int count) {
  auto* skin = Find(skinId);
  if (!skin) return;
  auto known = std::ranges::find(owned, skinId, &SkinItemData::skinId);
  // More copies of an owned skin only raise the count, 2 and 1 to 3. It isn't marked as new again
  // and no event is raised.
  if (known != owned.end()) {
    known->count += count;
    return;
  }
  // Must come before the offers, which look for new skins in this list.
  owned.push_back({skinId, count, {}, true});
  auto* kind = DataBaseController::Instance().GetEntityData(skin->entityId);
  if (kind && !City().IsEntityUnlocked(*kind)) City().ForceEntityUnlock(kind->id);
  OfferNewSkins(skin->entityId);
  OnNewSkin.Raise(skin->entityId);
}

// Three copies with two wearers leave 1; a skin that isn't owned gives 0.
int SkinsController::GetAvailableSkinsCount(int skinId) const {
  auto skin = std::ranges::find(owned, skinId, &SkinItemData::skinId);
  return skin == owned.end() ? 0 : skin->count - int(skin->sceneIds.size());
}

std::vector<const DbSkin*> SkinsController::GetAvailableSkins() const {
  std::vector<const DbSkin*> free;
  for (auto& skin : Table()) {
    if (GetAvailableSkinsCount(skin.id) > 0) free.push_back(&skin);
  }
  return free;
}

std::vector<const DbSkin*> SkinsController::GetAvailableSkinsByEntityId(int entityId) const {
  auto free = DataBaseController::Instance().GetSkinsByEntityId(entityId);
  std::erase_if(free, [this](auto* skin) { return GetAvailableSkinsCount(skin->id) <= 0; });
  return free;
}

bool SkinsController::HaveSkins(int entityId) const {
  return std::ranges::any_of(owned, [entityId](auto& skin) { return Find(skin.skinId)->entityId == entityId; });
}

bool SkinsController::HaveNewSkins(int entityId) const {
  return std::ranges::any_of(owned, [entityId](auto& skin) { return skin.isNew && Find(skin.skinId)->entityId == entityId; });
}

// A building that wears a skin passes even when no copy is free, since it can still take its own
// off.
bool SkinsController::CanReskin(const Entity& entity) const {
  return entity.SkinData() || !GetAvailableSkinsByEntityId(entity.Data->id).empty();
}

void SkinsController::SetSkin(Entity& entity, const DbSkin& skin) {
  // Taking the building out of each record first keeps it to one skin at most and frees the copy
  // that it wore. The new skin must be an owned one, as its record receives the scene id.
  for (auto& one : owned) std::erase(one.sceneIds, entity.SceneId);
  std::ranges::find(owned, skin.id, &SkinItemData::skinId)->sceneIds.push_back(entity.SceneId);
  entity.SetSkinData(&skin);
  Send<SetSkinRequest>(entity.SceneId, skin.id);
}

void SkinsController::RemoveSkin(Entity& entity) {
  if (!entity.SkinData()) return;
  for (auto& one : owned) std::erase(one.sceneIds, entity.SceneId);
  entity.SetSkinData(nullptr);
  // No skin id means that the building goes back to its usual look.
  Send<SetSkinRequest>(entity.SceneId, std::nullopt);
}

void SkinsController::SetSkinViewed(const Entity& entity) {
  int entityId = entity.Data->id;
  for (auto& skin : owned) {
    if (Find(skin.skinId)->entityId != entityId) continue;
    skin.isNew = false;
    Send<RemoveFlagNewRequest>(skin.skinId);
  }
  // Within this class the flag is raised only by Offer, which takes buildings, and the cast to a
  // reference depends on that.
  for (auto* one : City().Entities.GetEntitiesById(entityId)) {
    if (one->HaveNewSkinOffer) Offer(dynamic_cast<BuildingEntity&>(*one), false);
  }
}

void SkinsController::Offer(BuildingEntity& building, bool isOffered) {
  // Set before the tooltip is updated, so that the update finds the new value.
  building.HaveNewSkinOffer = isOffered;
  auto tooltips = TooltipController::Instance();
  if (tooltips && building.EntityBehaviour) tooltips->UpdateTooltip(*building.EntityBehaviour);
}

// An unfinished building is left out here and gets its turn when OnBuildingFinished is raised.
void SkinsController::OfferNewSkins(BuildingEntity& building) {
  if (building.IsBuildingFinished() && HaveNewSkins(building.Data->id)) Offer(building, true);
}

void SkinsController::OfferNewSkins(int entityId) {
  for (auto* one : City().Entities.GetEntitiesById(entityId)) {
    if (auto* building = dynamic_cast<BuildingEntity*>(one)) OfferNewSkins(*building);
  }
}

// Makes the controller as a step of loading the profile, from its section of the same name.
static const StepOf<ProfileLoad> skins("skins", [](ProfileLoad& load) { load.Make<SkinsController>(load.profile->Find("skins")); });
