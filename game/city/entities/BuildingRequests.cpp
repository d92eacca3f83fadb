/*
 * Puts what the player does with buildings and other things of the city into messages for the
 * server. Each constructor names the kind of message and fills in its fields, and reads all it
 * needs from its arguments at once. Sending is up to whoever made the request. Where the answer
 * matters, ProcessResponse reads the awards or stickers from it and hands them to the callback
 * kept since the constructor. It returns null, as it finds no error of its own.
 */
#include "game/city/entities/BuildingRequests.h"

#include "game/base/KnownRecords.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/hud/AwardController.h"

BuildBuildingRequest::BuildBuildingRequest(int sceneId, bool isCooldownCompletion, OnResponse callback)
    : Request(NetworkRequestBuilding::BuildBuilding), callback(std::move(callback)) {
  Add("sceneId", sceneId);
  Add("isCooldownCompletion", isCooldownCompletion);
}

NetworkErrorPtr BuildBuildingRequest::ProcessResponse(const Json::Object& answer) {
  callback(Awards::Read(answer));
  return nullptr;
}

FinishBuildingRequest::FinishBuildingRequest(int sceneId, OnResponse callback)
    : Request(NetworkRequestBuilding::FinishBuilding), callback(std::move(callback)) {
  Add("sceneId", sceneId);
}

NetworkErrorPtr FinishBuildingRequest::ProcessResponse(const Json::Object& answer) {
  // Without a callback the answer isn't read at all, so its awards and stickers are passed over.
  if (!callback) return nullptr;
  std::vector<int> stickers;
  // Stickers may be absent: if the field is missing or isn't an array, the list stays empty and
  // the callback still gets the awards.
  const Json* json = answer.Find("stickers");
  if (json && json->As<Json::Array>()) ReadJson(*json, stickers, Path{nullptr, "stickers"});
  callback(Awards::Read(answer), stickers);
  return nullptr;
}

UpgradeBuildingRequest::UpgradeBuildingRequest(int sceneId, int entityId) : Request(NetworkRequestBuilding::UpgradeBuilding) {
  Add("sceneId", sceneId);
  Add("entityId", entityId);
}

BuyProductionSlotRequest::BuyProductionSlotRequest(int sceneId) : Request(NetworkRequestBuilding::BuyProductionSlot) {
  Add("sceneId", sceneId);
}

// The scene id is copied, as the answer comes when the entity may be gone; the reference to it
// isn't kept. Place, direction and the rest are those of this moment, so a later move needs a
// SaveEntityRequest.
BuyEntityRequest::BuyEntityRequest(const Entity& entity, OnResponse callback, std::optional<int> promotionId)
    : Request(NetworkRequestEntity::BuyEntity), sceneId(entity.SceneId), callback(std::move(callback)) {
  Vector2i position = entity.IsometricData->Position();
  Add("entityId", entity.Data->id);
  Add("sceneId", sceneId);
  Add("x", position.x);
  Add("y", position.y);
  Add("dir", DirectionExt::ToStr(entity.Direction()));
  Add("stored", entity.Stored());
  Add("enable", entity.Enabled());
  Add("location", entity.Location);
  if (promotionId) Add("promotion_id", *promotionId);
}

NetworkErrorPtr BuyEntityRequest::ProcessResponse(const Json::Object& answer) {
  // An answer without awards reaches the callback as an empty optional, which is not the same as
  // an empty list.
  if (callback) callback(sceneId, Awards::ReadOptional(answer));
  return nullptr;
}

SaveEntityRequest::SaveEntityRequest(const Entity& entity) : Request(NetworkRequestEntity::SaveEntity) {
  Vector2i position = entity.IsometricData->Position();
  Add("x", position.x);
  Add("y", position.y);
  Add("stored", entity.Stored());
  Add("dir", DirectionExt::ToStr(entity.Direction()));
  Add("entityId", entity.Data->id);
  Add("location", entity.Location);
  Add("sceneId", entity.SceneId);
}

SellEntityRequest::SellEntityRequest(int sceneId, OnResponse callback)
    : Request(NetworkRequestEntity::SellEntity), callback(std::move(callback)) {
  Add("sceneId", sceneId);
}

NetworkErrorPtr SellEntityRequest::ProcessResponse(const Json::Object& answer) {
  if (callback) callback(Awards::Read(answer));
  return nullptr;
}

UseAssistanceRequest::UseAssistanceRequest(int entityId, int sceneId, FriendHelpType type, const std::string& assistKey,
                                           OnResponse callback)
    : Request(NetworkRequestAssistance::UseAssistance), sceneId(sceneId), callback(std::move(callback)) {
  Add("sceneId", sceneId);
  Add("entity_id", entityId);
  // The type goes out under its name from NamesOf, so delete_ is sent as "delete", a word that C++
  // doesn't allow as an enumerator.
  Add("type", NameOf(type));
  Add("assistKey", assistKey);
}

NetworkErrorPtr UseAssistanceRequest::ProcessResponse(const Json::Object& answer) {
  // There are three cases. No awards at all: the callback gets false. An empty list: it gets true,
  // though there is nothing to hand out. A filled list: the awards are given at the building
  // first, and then it gets true.
  auto awards = Awards::ReadOptional(answer);
  if (awards && !awards->empty()) AwardController::GiveBuildingAwards(*awards, sceneId, false);
  callback(awards.has_value());
  return nullptr;
}

DamageEntityRequest::DamageEntityRequest(int sceneId, const std::optional<Resource>& energy, const std::string& locationName,
                                         int activeQuestId, OnResponse callback)
    : Request(NetworkRequestEntity::DamageEntity), callback(std::move(callback)) {
  Add("sceneId", sceneId);
  // The field is sent in any case; a blow without energy counts as 0.
  Add("energyCount", energy ? energy->count : 0);
  Add("locationName", locationName);
  Add("activeQuestId", activeQuestId);
}

NetworkErrorPtr DamageEntityRequest::ProcessResponse(const Json::Object& answer) {
  if (!callback) return nullptr;
  // The braces fill Response in the order of its fields. Both lists have the same type, so if they
  // changed places it would still compile, and awards would be taken for those left.
  callback({KnownRecords<Resource>(answer, "awards"), KnownRecords<Resource>(answer, "awards_left")});
  return nullptr;
}

CraftItemRequest::CraftItemRequest(int sceneId, int craftId) : Request(NetworkRequestCraft::CraftItem) {
  Add("id", craftId);
  Add("sceneId", sceneId);
}

CraftAwardRequest::CraftAwardRequest(int sceneId, int slotIndex) : Request(NetworkRequestCraft::CraftAward) {
  Add("sceneId", sceneId);
  Add("slotIndex", slotIndex);
}

FlushTimerRequest::FlushTimerRequest(FlushTimerType type, int sceneId, int cash, std::optional<int> eventId, bool isFree)
    : Request(NetworkRequetsSimple::FlushTimer) {
  if (type == FlushTimerType::Craft) Add("type", "craft");
  if (type == FlushTimerType::Event) Add("type", "flushEvent");
  if (type == FlushTimerType::BuildStep) Add("type", "flushStepCd");
  // The id is left out if there is none: a party passes its own, a workshop passes nullopt.
  if (eventId) Add("eventId", *eventId);
  Add("sceneId", sceneId);
  Add("cash", cash);
  Add("free_tutor", isFree);
}

SaveNeedItemsRequest::SaveNeedItemsRequest(Category category, const std::vector<Resource>& items)
    : Request(NetworkRequetsSimple::SaveNeedItems) {
  Add("category", category == Category::quest ? "quest" : "entity");
  // The list becomes an object from item id to count: 2 of item 5 and 1 of item 7 give {"5": 2,
  // "7": 1}. An item without an id makes value() throw.
  Json::Object counts;
  for (auto& item : items) {
    std::string id = std::to_string(item.id.value());
    // A key can stand in the object once, so 2 and then 3 of item 5 would leave 3 instead of 5.
    // Callers must add up equal items first, as ConsumersManager::MergeResources does.
    if (counts.Find(id)) throw std::invalid_argument("item " + id + " is needed twice");
    counts[id] = item.count;
  }
  Add("items", std::move(counts));
}

BuySkinRequest::BuySkinRequest(int skinId, int promotionId) : Request(NetworkRequestSkins::BuySkin) {
  Add("skin_id", skinId);
  Add("promotion_id", promotionId);
}

RemoveFlagNewRequest::RemoveFlagNewRequest(int skinId) : Request(NetworkRequestSkins::RemoveFlagNew) { Add("skin_id", skinId); }

SetSkinRequest::SetSkinRequest(int sceneId, std::optional<int> skinId) : Request(NetworkRequestSkins::ChangeForSceneObject) {
  Add("scene_id", sceneId);
  // No skin is told by the missing field, not by a zero.
  if (skinId) Add("skin_id", *skinId);
}
