/*
 * Builds the requests of the sea order board and fills in their parameters. Asking for the state
 * or for a quest expects an object in answer, while completing, removing and skipping a cooldown
 * send the slot id alone and take no callback.
 */
#pragma once
#include "game/net/AnsweredRequests.h"

// What the server hears of the sea order board. Its quests lie in numbered slots.

class SeaJourneysGetStateRequest : public JsonRequest<Json::Object> {
 public:
  SeaJourneysGetStateRequest() : JsonRequest(NetworkRequestSeaJourneys::GetState) {}
};

class SeaJourneysGiveQuestRequest : public AnsweredRequest {
 public:
  SeaJourneysGiveQuestRequest(int slotId, int stage, bool speedUp, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestSeaJourneys::GiveQuest, std::move(callback)) {
    Add("stage_id", stage);
    // Both ids carry the slot number: slot 2 sends 2 twice.
    Add("quest_id", slotId);
    Add("slot_id", slotId);
    // Without a speed-up the parameter is left out, not sent as false.
    if (speedUp) Add("speed_up", true);
  }
};

class SeaJourneysCompleteQuestRequest : public Request {
 public:
  explicit SeaJourneysCompleteQuestRequest(int slotId) : Request(NetworkRequestSeaJourneys::CompleteQuest) { Add("slot_id", slotId); }
};

class SeaJourneysRemoveQuestRequest : public Request {
 public:
  explicit SeaJourneysRemoveQuestRequest(int slotId) : Request(NetworkRequestSeaJourneys::RemoveQuest) { Add("slot_id", slotId); }
};

class SeaJourneysSkipQuestCooldownRequest : public Request {
 public:
  explicit SeaJourneysSkipQuestCooldownRequest(int slotId) : Request(NetworkRequestSeaJourneys::SpeedUpQuest) { Add("slot_id", slotId); }
};
