/*
 * Collects the help that friends have given to the player's buildings, with one HelpInfo for each
 * friend. Entries come from the server's answer and from pushed messages, and both ways end in the
 * same AddHelp, which drops those whose building or contact can't be found. A help leaves the list
 * when it is used, declined or deleted, and its key is then remembered, so that a repeated report
 * can't bring it back.
 */
#include "game/features/social/HelpManager.h"

#include "engine/base/DescribeJson.h"
#include "game/city/entities/BuildingRequests.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/features/social/FriendCalls.h"
#include "game/features/social/HelpTooltip.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/net/PushMessenger.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileLoad.h"

namespace {

constexpr int helpsItself = 3013;  // a building whose help isn't kept

Entity* FindEntity(int sceneId) { return Player::City().Entities.TryGetEntityBySceneId(sceneId); }

struct PushedHelp {
  int sceneId = 0, friendId = 0;
  std::string key;

  template <class Fields>
  void Describe(Fields& f) {
    f("scene_id", sceneId, Required);
    f("friend_id", friendId, Required);
    f("assist_key", key, Required);
  }
};

}  // namespace

HelpInfo::HelpInfo(int playerId) : PlayerId(playerId) {
  MapController::Instance()->Map->EntityPlaceManager->OnPlaceEntityToWarehouse.On(this, [this](const Ref<Entity>& stored) {
    // Goes through a copy, because DeleteHelp erases from the list. The key passed on belongs to
    // the copy too and outlives the erased entry.
    for (auto& [key, sceneId] : std::vector(helps)) {
      if (sceneId == stored->SceneId) DeleteHelp(key);
    }
  });
}

bool HelpInfo::HaveHelpsOnLocation(const std::string& location) const {
  return std::ranges::any_of(helps, [&](auto& help) {
    Entity* entity = FindEntity(help.sceneId);
    return entity && entity->Location == location && !entity->HasState(EntityStateType::Disastering);
  });
}

void HelpInfo::AddHelp(int sceneId, const std::string& key) {
  // The same key may come by push and again with the server's answer, so both the waiting and the
  // finished ones are searched.
  bool isKnown = std::ranges::count(used, key) || std::ranges::count(helps, key, &Help::key);
  Entity* entity = FindEntity(sceneId);
  if (!isKnown && entity && entity->Data->buildingData && entity->Data->id != helpsItself) helps.push_back({key, sceneId});
}

std::optional<std::string> HelpInfo::UseHelp(int sceneId) {
  auto help = std::ranges::find(helps, sceneId, &Help::sceneId);
  if (help == helps.end()) return {};
  // Copied before the erase, which destroys the entry and its key.
  std::string key = help->key;
  helps.erase(help);
  used.push_back(key);
  return key;
}

void HelpInfo::DeleteHelp(const std::string& key) {
  // Remembered even if no such help is waiting, so that a later report of it is ignored. Only a
  // help that was in the list is reported to the server and to the listeners.
  if (!std::ranges::count(used, key)) used.push_back(key);
  auto help = std::ranges::find(helps, key, &Help::key);
  if (help == helps.end()) return;
  int sceneId = help->sceneId;
  helps.erase(help);
  auto request = std::make_unique<UseAssistanceRequest>(0, sceneId, FriendHelpType::delete_, key, Callback<bool>());
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
  OnHelpDeleted.Raise(sceneId);
}

void HelpInfo::DeclineHelp() {
  std::map<int, std::vector<std::string>> declined;
  // The list is emptied before the loop, so listeners find nothing left. Keys are grouped by
  // building: a and b for 7 and c for 9 become 7: a, b and 9: c.
  for (auto& [key, sceneId] : std::exchange(helps, {})) {
    declined[sceneId].push_back(key);
    used.push_back(key);
  }
  FriendCalls::DeclineFriendHelp(declined);
  OnDeclineHelp.Raise();
}

HelpManager::HelpManager(const Json* assistance) {
  auto& social = *SocialController::Current();
  social.OnLoggedIn.On(this, [this](Socials, bool) { UpdateData(); });
  social.OnFriendStatusChanged.On(this, [this](const Ref<Friend>& contact, FriendStatus, FriendStatus status) {
    if (status == FriendStatus::Friend) UpdateData();  // his help may have waited since they parted
    // Only a removed contact is looked up; any other status gives the end and returns below.
    auto help = status == FriendStatus::Removed ? Helpers.find(contact->PlayerId) : Helpers.end();
    if (help == Helpers.end()) return;
    // Raised before the erase, while the pointer is still valid.
    OnHelpRemoved.Raise(&help->second);
    Helpers.erase(help);
  });
  if (auto* section = assistance ? assistance->As<Json::Object>() : nullptr) Parse(*section);
  auto messenger = PushMessenger::Instance();
  if (!messenger) return;
  messenger->Subscribe(PushMessenger::MessageType::assist_key, {this, &HelpManager::OnMessage});
  messenger->OnUpdateData.On(this, &HelpManager::UpdateData);
}

void HelpManager::UpdateData() { FriendCalls::GetAssistence({this, &HelpManager::Parse}); }

// What is known already stays as it is.
void HelpManager::Parse(const Json::Object& assistance) {
  auto* available = assistance.Find("available");
  auto* buildings = available ? available->As<Json::Object>() : nullptr;
  if (!buildings) return;
  // Scene ids lead to keys, and keys to the friend's id: "12" with "k" and 7 becomes AddHelp(7,
  // 12, "k"). Entries of another shape are skipped.
  for (auto& [sceneId, helps] : *buildings) {
    auto* byKey = helps.As<Json::Object>();
    if (!byKey) continue;
    for (auto& [key, playerId] : *byKey) {
      int id = 0;
      if (playerId.Get(id)) AddHelp(id, std::atoi(sceneId.c_str()), key);
    }
  }
  OnHelpUpdated.Raise();
}

void HelpManager::OnMessage(const Json::Object& message) {
  PushedHelp help;
  ReadJson(Json(message), help);
  AddHelp(help.friendId, help.sceneId, help.key);
  OnHelpUpdated.Raise();
}

void HelpManager::AddHelp(int playerId, int sceneId, const std::string& key) {
  // Creates the friend's HelpInfo at the first help and finds it again later. Adding to a std::map
  // doesn't move its elements, so tooltips can keep pointers to them.
  if (FindEntity(sceneId) && SocialController::Current()->GetFriendById(playerId))
    Helpers.try_emplace(playerId, playerId).first->second.AddHelp(sceneId, key);
}

static const StepOf<ProfileLoad> load("received help", [](ProfileLoad& load) {
  // Has to be made first, as the tooltip manager's constructor subscribes to
  // HelpManager::Current().
  load.Make<HelpManager>(load.profile->Find("assistance"));
  load.Make<HelpTooltipManager>();
});
