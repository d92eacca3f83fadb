/*
 * Builds the server calls for quests in a promotion's slots, along with two that concern a
 * promotion as a whole. The constructors fill in the parameters, so a request is complete once it
 * is built, apart from one list that is worked out late. OfSlot gives several of the slot calls
 * their two common ids, and the others add their own. The key strings are what goes over the wire,
 * so renaming one changes the protocol.
 */
#pragma once
#include "game/net/AnsweredRequests.h"

// What the server hears of the quests that a promotion keeps in numbered slots. Some calls name the slot twice.
namespace PromotionRequests {

// The callback may be left out: the classes derived from it here pass none, so they handle no
// answer themselves.
class OfSlot : public AnsweredRequest {
 protected:
  OfSlot(NetworkRequestPromotion method, int promotionId, int slotId, Callback<Json::Object> callback = {})
      : AnsweredRequest(method, std::move(callback)) {
    Add("promotion_id", promotionId);
    Add("slot_id", slotId);
  }
};

class GiveQuestRequest : public AnsweredRequest {
 public:
  GiveQuestRequest(int promotionId, int slotId, int stage, bool speedUp, Callback<Json::Object> callback)
      : AnsweredRequest(NetworkRequestPromotion::GiveQuest, std::move(callback)) {
    Add("stage_id", stage);
    Add("promotion_id", promotionId);
    // The slot number doubles as the quest id, so both keys must carry the same value.
    Add("quest_id", slotId);
    Add("slot_id", slotId);
    // Sent only when true; the key never goes out as false.
    if (speedUp) Add("speed_up", true);
  }
};

class PromotionCollectExerciseRequest : public Request {
 public:
  PromotionCollectExerciseRequest(int promotionId, int slotId, int exerciseId, int collect, int total)
      : Request(NetworkRequestPromotion::CollectExercise) {
    Add("quest_id", slotId);
    Add("promotion_id", promotionId);
    Add("slot_id", slotId);
    Add("exercise_id", exerciseId);
    Add("collect", collect);
    Add("total", total);
  }
};

class PromotionSkipExerciseRequest : public Request {
 public:
  PromotionSkipExerciseRequest(int promotionId, int slotId, int exerciseId, int skipCost, std::optional<int> boosterId)
      : Request(NetworkRequestPromotion::SkipExercise) {
    Add("exercise_id", exerciseId);
    Add("promotion_id", promotionId);
    Add("slot_id", slotId);
    Add("skip_cash", skipCost);
    // Without a booster the key is absent, while the cost is sent either way. Only the presence of
    // a value is tested, so an id of 0 would still be sent.
    if (boosterId) Add("skip_booster_id", *boosterId);
  }
};

class UnitCostExerciseRequest : public OfSlot {
 public:
  UnitCostExerciseRequest(int promotionId, int slotId, int exerciseId, float itemPrice)
      : OfSlot(NetworkRequestPromotion::UnitCostExercise, promotionId, slotId) {
    Add("exercise_id", exerciseId);
    Add("unit_cost", itemPrice);
  }
};

class PromotionCompleteQuestRequest : public OfSlot {
 public:
  PromotionCompleteQuestRequest(int promotionId, int slotId) : OfSlot(NetworkRequestPromotion::CompleteQuest, promotionId, slotId) {}
};

class PromotionRemoveQuestRequest : public OfSlot {
 public:
  PromotionRemoveQuestRequest(int promotionId, int slotId) : OfSlot(NetworkRequestPromotion::RemoveQuest, promotionId, slotId) {}
};

class PromotionSpeedUpQuestRequest : public OfSlot {
 public:
  PromotionSpeedUpQuestRequest(int promotionId, int slotId) : OfSlot(NetworkRequestPromotion::SpeedUpQuest, promotionId, slotId) {}
};

class PlaceEntitiesRequest : public LateRequest {
 public:
  PlaceEntitiesRequest(int promotionId, std::function<std::vector<int>()> sceneIds) : LateRequest(NetworkRequestPromotion::PlaceEntities) {
    Add("promotion_id", promotionId);
    // The ids are not gathered here but when this lambda runs, so whatever sceneIds refers to must
    // still be alive then.
    AddLate("scene_ids", [sceneIds = std::move(sceneIds)] { return WriteJson(sceneIds()); });
  }
};

class DistributeToLeaderboardRequest : public Request {
 public:
  explicit DistributeToLeaderboardRequest(int promotionId) : Request(NetworkRequestPromotion::DistributeToLeaderboard) {
    Add("promotion_id", promotionId);
  }
};

}  // namespace PromotionRequests
