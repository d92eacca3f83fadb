/*
 * Builds the messages that tell the server about quests, and one about stickers. Each class picks
 * a method and adds its fields in the constructor, so a request is complete once made. Those about
 * a quest get its id from OfQuest.
 */
#pragma once
#include "game/net/Request.h"

// SetQuestState sends the number, counted from 0, so Failed goes out as 3. A new state put in the
// middle would change the meaning of those after it.
enum class QuestState { NotStarted, InProgress, Finished, Failed, Dropped };

// What the server hears of the player's story quests. A task is named by its place in the quest.
namespace QuestRequests {

class OfQuest : public Request {
 protected:
  // Protected, so that a quest request is made through a class that names its method.
  OfQuest(NetworkRequestQuest method, int questId) : Request(method) { Add("quest_id", questId); }
};

class GiveQuest : public OfQuest {
 public:
  GiveQuest(int questId, bool setStateInProgress) : OfQuest(NetworkRequestQuest::GiveQuest, questId) {
    Add("in_progress", setStateInProgress);
  }
};

class SetQuestState : public OfQuest {
 public:
  SetQuestState(int questId, QuestState state) : OfQuest(NetworkRequestQuest::SetQuestState, questId) { Add("state", int(state)); }
};

class CollectExercise : public OfQuest {
 public:
  CollectExercise(int questId, int exerciseId, int collect, int total) : OfQuest(NetworkRequestQuest::CollectExercise, questId) {
    Add("exercise_id", exerciseId);
    Add("collect", collect);
    Add("total", total);
  }
};

class SkipExercise : public OfQuest {
 public:
  SkipExercise(int questId, int exerciseId, int skipCost, std::optional<int> boosterId)
      : OfQuest(NetworkRequestQuest::SkipExercise, questId) {
    Add("exercise_id", exerciseId);
    Add("skip_cash", skipCost);
    // Left out when no booster was used, while the cash is sent even if it is 0.
    if (boosterId) Add("skip_booster_id", *boosterId);
  }
};

class UnitCostExercise : public OfQuest {
 public:
  UnitCostExercise(int questId, int exerciseId, float itemPrice) : OfQuest(NetworkRequestQuest::UnitCostExercise, questId) {
    Add("exercise_id", exerciseId);
    Add("unit_cost", itemPrice);
  }
};

class CompleteQuest : public OfQuest {
 public:
  CompleteQuest(int questId, std::optional<int> cashSkipCost) : OfQuest(NetworkRequestQuest::CompleteQuest, questId) {
    // Presence counts, not the amount: a cost of 0 is still sent, and an empty one leaves the
    // field out.
    if (cashSkipCost) Add("skip", *cashSkipCost);
  }
};

class FailQuest : public OfQuest {
 public:
  explicit FailQuest(int questId) : OfQuest(NetworkRequestQuest::FailQuest, questId) {}
};

// Has no quest behind it, so it derives from Request directly and carries no quest_id.
class AchieveSticker : public Request {
 public:
  explicit AchieveSticker(int stickerId) : Request(NetworkRequestStickerbook::AchieveSticker) { Add("stickerId", stickerId); }
};

}  // namespace QuestRequests
