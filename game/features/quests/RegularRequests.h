/*
 * Defines the messages about quests that the server makes up. GiveQuest asks for a new one and
 * passes on a callback for the answer. The others build on OfQuest, which names the quest by the
 * server's unique_id, the quest's own id with its sign turned.
 */
#pragma once
#include "game/net/Request.h"

// What the server hears of the quests that it makes up. It counts by itself what is earned and produced for them.
namespace RegularRequests {

class GiveQuest : public Request {
 public:
  GiveQuest(bool timed, const std::string& character, int messageId, std::optional<int> uniqueIdReplace, Callback<NetResponse> callback)
      : Request(NetworkRequestRegularQuest::GiveQuest, {}, std::move(callback)) {
    Add("get_timed", timed);
    Add("character", character);
    Add("phrases_id", messageId);
    // The key is left out altogether when there is no earlier quest to replace.
    if (uniqueIdReplace) Add("unique_id_replace", *uniqueIdReplace);
  }
};

class OfQuest : public Request {
 public:
  OfQuest(NetworkRequestRegularQuest method, int uniqueId) : Request(method) { Add("unique_id", uniqueId); }
};

class CollectExercise : public OfQuest {
 public:
  // exerciseId is the exercise's index in the quest, counted from 0. collect is what was added
  // last and total the sum including it.
  CollectExercise(int uniqueId, int exerciseId, int collect, int total) : OfQuest(NetworkRequestRegularQuest::CollectExercise, uniqueId) {
    Add("exercise_id", exerciseId);
    Add("collect", collect);
    Add("total", total);
  }
};

class SkipExercise : public OfQuest {
 public:
  SkipExercise(int uniqueId, int exerciseId, int skipCost, std::optional<int> boosterId)
      : OfQuest(NetworkRequestRegularQuest::SkipExercise, uniqueId) {
    Add("exercise_id", exerciseId);
    Add("skip_cash", skipCost);
    // The cost is sent in either case, the booster's id only if there is one.
    if (boosterId) Add("skip_booster_id", *boosterId);
  }
};

class UnitCostExercise : public OfQuest {
 public:
  UnitCostExercise(int uniqueId, int exerciseId, float itemPrice) : OfQuest(NetworkRequestRegularQuest::UnitCostExercise, uniqueId) {
    Add("exercise_id", exerciseId);
    Add("unit_cost", itemPrice);
  }
};

}  // namespace RegularRequests
