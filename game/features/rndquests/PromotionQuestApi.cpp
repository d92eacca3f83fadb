/*
 * Turns the calls of quests into requests that carry the promotion's id. QuestApi sends slot
 * numbers as it gets them, while RandomQuestPromoApi adds its own offset, since its requests don't
 * pass through the wrapped quest api.
 */
#include "game/features/rndquests/PromotionQuestApi.h"

#include "game/features/promotions/PromotionRequests.h"
#include "game/features/promotions/SlotQuestRequests.h"
#include "game/net/Call.h"

using namespace PromotionRequests;

void QuestApi::UnitCostExercise(int slotId, int exerciseId, float itemPrice) {
  Send<UnitCostExerciseRequest>(promotionId, slotId, exerciseId, itemPrice);
}
void QuestApi::RemoveQuest(int slotId) { Send<PromotionRemoveQuestRequest>(promotionId, slotId); }
void QuestApi::CollectExercise(int slotId, int exerciseIndex, int collected, int total) {
  Send<PromotionCollectExerciseRequest>(promotionId, slotId, exerciseIndex, collected, total);
}
void QuestApi::CompleteQuest(int slotId) { Send<PromotionCompleteQuestRequest>(promotionId, slotId); }
void QuestApi::SkipExercise(int slotId, int exerciseInd, int skipCost, std::optional<int> boosterId) {
  Send<PromotionSkipExerciseRequest>(promotionId, slotId, exerciseInd, skipCost, boosterId);
}

void RandomQuestPromoApi::SpeedUpQuest(int slotId, int) { Send<PromotionSpeedUpQuestRequest>(promotionId, slotId + slotOffset); }

void RandomQuestPromoApi::GiveQuest(int slotId, int stage, bool speedUp, OnQuest callback) {
  auto onAnswer = Callback<Json::Object>::OfValues([callback, slotId, api = questApi](const Json::Object& answer) {
    GiveReadQuest(callback, api, [&] {
      auto quest = RandomPromotionQuestData::PromoParse(answer);
      // The quest gets the slot as the row knows it, without the offset: with an offset of 3, slot
      // 1 is requested as 4, but the quest that comes back is put in slot 1.
      quest.slotId = slotId;
      return quest;
    });
  });
  Send<GiveQuestRequest>(promotionId, slotId + slotOffset, stage, speedUp, onAnswer);
}

void RandomQuestPromoApi::SetCharacters(const std::string& characters) {
  Send<SetPromotionVarRequest>(promotionId, charactersVar, characters);
}
