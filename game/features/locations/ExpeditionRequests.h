/*
 * Builds four requests to the server, each by naming its kind to the base class and adding its
 * fields in the constructor. Three take a callback for the JSON of the answer; the report of seen
 * ghosts takes none and supplies its ids late.
 */
#pragma once
#include "game/base/MainController.h"
#include "game/net/AnsweredRequests.h"

// What the server hears of expeditions and their ghosts.

class ExpeditionGetFreeEnergy : public AnsweredRequest {
 public:
  explicit ExpeditionGetFreeEnergy(Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestExpedition::GetDailyEnergy, std::move(callback)) {}
};

class GhostShootRequest : public AnsweredRequest {
 public:
  GhostShootRequest(const std::string& locationName, int activeQuestId, Callback<Json::Object> callback, int sceneId)
      : AnsweredRequest(NetworkRequestExpedition::Shoot, std::move(callback)) {
    Add("sceneId", sceneId);
    Add("locationName", locationName);
    Add("activeQuestId", activeQuestId);
  }
};

class GhostRespawnRequest : public AnsweredRequest {
 public:
  GhostRespawnRequest(Callback<Json::Object> callback, int sceneId, const std::string& locationName, Moment respawnTime)
      : AnsweredRequest(NetworkRequestExpedition::Respawn, std::move(callback)) {
    // The moment is on the client's clock, so it is converted to server time in seconds before it
    // is added.
    Add("timestamp", MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(respawnTime));
    Add("sceneId", sceneId);
    Add("locationName", locationName);
  }
};

class GhostWasSeenRequest : public LateRequest {
 public:
  GhostWasSeenRequest(std::function<std::vector<int>()> sceneIds, const std::string& locationName)
      : LateRequest(NetworkRequestExpedition::WasSeen) {
    // Given as a function, so the ids are not read in this constructor; it is moved into the
    // lambda because it has to outlive the constructor.
    AddLate("sceneIds", [sceneIds = std::move(sceneIds)] { return WriteJson(sceneIds()); });
    Add("locationName", locationName);
  }
};
