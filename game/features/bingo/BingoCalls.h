#pragma once
#include <optional>
#include <string>

#include "engine/base/Callback.h"
#include "engine/base/Json.h"

enum class MainTrackType { bingo };

// The server's calls about the bingo event. Callbacks only hear of success.
struct BingoCalls {
  using OnAnswer = Callback<Json::Object>;

  static void GetBingo(OnAnswer callback);
  static void GetBingoTable(bool speedUp, Json::Object card, OnAnswer callback);  // a new card
  static void CompleteBingo(OnAnswer callback);
  static void BingoDropTableTimer();
  static void GetBingoQuest(int questId, bool speedUp, OnAnswer callback);
  static void BingoQuestComplete(int id, OnAnswer callback);
  static void BingoCollectExcercise(int questId, int exerciseId, int collect, int total, OnAnswer callback);
  static void BingoQuestSkip(int questId, int skipCost, std::optional<int> boosterId, OnAnswer callback);
  static void Track(MainTrackType key, const std::string& code, int id);
  static void TrackFirst(const std::string& code, const std::string& variable);  // the player's variable remembers it
};
