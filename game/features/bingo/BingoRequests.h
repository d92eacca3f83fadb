#pragma once
#include "game/net/Request.h"

// What the server hears of bingo quests beside the calls of NetworkRequest.

class BingoRemoveQuestRequest : public Request {
 public:
  explicit BingoRemoveQuestRequest(int questId) : Request(NetworkRequestBingo::RemoveQuest) { Add("quest_id", questId); }
};

class BingoUnitCostExerciseRequest : public Request {
 public:
  BingoUnitCostExerciseRequest(int questId, int exerciseId, float itemPrice) : Request(NetworkRequestBingo::UnitCostExercise) {
    Add("quest_id", questId);
    Add("exercise_id", exerciseId);
    Add("unit_cost", itemPrice);
  }
};
