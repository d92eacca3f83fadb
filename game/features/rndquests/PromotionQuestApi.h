/*
 * Gives a promotion's quests their way to the server, for one row of slots or for a second one
 * behind it. RandomQuestPromoApi hands out an IQuestApi for calls on running quests and itself
 * sends those that give or speed up a quest or store the characters. For the second row the quest
 * api is wrapped so that slot numbers are shifted on their way out, and callers go on counting
 * from 0.
 */
#pragma once
#include "game/features/rndquests/RandomQuestManager.h"

// Where the faces beside a row of slots are kept, as one JSON text.
class ICharactersApi {
 public:
  virtual ~ICharactersApi() = default;
  virtual void SetCharacters(const std::string& characters) = 0;
};

// The calls of a promotion's quests.
class QuestApi : public IQuestApi {
 public:
  explicit QuestApi(int promotionId) : promotionId(promotionId) {}

  void UnitCostExercise(int slotId, int exerciseId, float itemPrice) override;
  void RemoveQuest(int slotId) override;
  void CollectExercise(int slotId, int exerciseIndex, int collected, int total) override;
  void CompleteQuest(int slotId) override;
  void SkipExercise(int slotId, int exerciseInd, int skipCost, std::optional<int> boosterId) override;

 private:
  int promotionId;
};

// The same for a second row, whose slots come after those of the first for the server, and begin at 0 here.
class QuestApiWithSlotOffset : public IQuestApi {
 public:
  // With an offset of 3, slot 0 here is sent as slot 3.
  QuestApiWithSlotOffset(std::shared_ptr<IQuestApi> api, int slotOffset) : api(std::move(api)), slotOffset(slotOffset) {}

  void UnitCostExercise(int slotId, int exerciseId, float itemPrice) override {
    api->UnitCostExercise(slotId + slotOffset, exerciseId, itemPrice);
  }
  void RemoveQuest(int slotId) override { api->RemoveQuest(slotId + slotOffset); }
  void CollectExercise(int slotId, int exerciseIndex, int collected, int total) override {
    api->CollectExercise(slotId + slotOffset, exerciseIndex, collected, total);
  }
  void CompleteQuest(int slotId) override { api->CompleteQuest(slotId + slotOffset); }
  void SkipExercise(int slotId, int exerciseInd, int skipCost, std::optional<int> boosterId) override {
    // Only the slot is shifted; the index of the exercise counts within its quest and passes
    // unchanged.
    api->SkipExercise(slotId + slotOffset, exerciseInd, skipCost, boosterId);
  }

 private:
  std::shared_ptr<IQuestApi> api;
  int slotOffset;
};

class RandomQuestPromoApi : public IRandomQuestsApi, public ICharactersApi {
 public:
  // The leading colons are needed because the method QuestApi hides the class of that name in
  // here.
  explicit RandomQuestPromoApi(int promotionId)
      : RandomQuestPromoApi(promotionId, std::make_shared<::QuestApi>(promotionId), 0, "characters") {}

  std::shared_ptr<IQuestApi> QuestApi() const override { return questApi; }
  void SpeedUpQuest(int slotId, int cashCount) override;
  void GiveQuest(int slotId, int stage, bool speedUp, OnQuest callback) override;
  void SetCharacters(const std::string& characters) override;

 protected:
  // The offset given here has to match the one inside questApi, or the calls of one row would
  // reach different slots.
  RandomQuestPromoApi(int promotionId, std::shared_ptr<IQuestApi> questApi, int slotOffset, const char* charactersVar)
      : promotionId(promotionId), questApi(std::move(questApi)), slotOffset(slotOffset), charactersVar(charactersVar) {}

 private:
  int promotionId;
  std::shared_ptr<IQuestApi> questApi;
  int slotOffset;
  // Only the pointer is kept, so the text has to outlive this object, as the string literals
  // passed here do.
  const char* charactersVar;
};

class RandomQuestsApiWithSlotOffset : public RandomQuestPromoApi {
 public:
  static constexpr const char* ORDERBOARD_CHARACTERS_VAR = "ORDERBOARD_CHARACTERS_VAR";

  // The offset is passed twice on purpose: the wrapper shifts the calls on running quests, and the
  // base class shifts those it sends itself. No call goes through both, so each slot is shifted
  // once.
  RandomQuestsApiWithSlotOffset(int promotionId, int slotOffset)
      : RandomQuestPromoApi(promotionId, std::make_shared<QuestApiWithSlotOffset>(std::make_shared<::QuestApi>(promotionId), slotOffset),
                            slotOffset, ORDERBOARD_CHARACTERS_VAR) {}
};
