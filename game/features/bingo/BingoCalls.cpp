/*
 * Packs the arguments of the bingo requests into named Json fields and sends them with the
 * caller's callback through SendCall. The field names are what the server receives, so they can't
 * be changed on this side alone. Nothing is kept here; TrackFirst alone uses stored state, a
 * variable of the player.
 */
#include "game/features/bingo/BingoCalls.h"

#include "game/net/Call.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"

void BingoCalls::GetBingo(OnAnswer callback) { SendCall(NetworkRequestBingo::GetBingo, {}, std::move(callback), true); }

void BingoCalls::GetBingoTable(bool speedUp, Json::Object card, OnAnswer callback) {
  SendCall(NetworkRequestBingo::GiveCard, {{"speed_up", speedUp}, {"card", std::move(card)}}, std::move(callback), false);
}

void BingoCalls::CompleteBingo(OnAnswer callback) { SendCall(NetworkRequestBingo::CompleteCard, {}, std::move(callback), false); }
// Sent with an empty callback, so the caller learns nothing of the answer.
void BingoCalls::BingoDropTableTimer() { SendCall(NetworkRequestBingo::SpeedUpCard, {}, {}, false); }

void BingoCalls::GetBingoQuest(int questId, bool speedUp, OnAnswer callback) {
  SendCall(NetworkRequestBingo::GiveQuest, {{"quest_id", questId}, {"speed_up", speedUp}}, std::move(callback), false);
}

void BingoCalls::BingoQuestComplete(int id, OnAnswer callback) {
  SendCall(NetworkRequestBingo::CompleteQuest, {{"quest_id", id}}, std::move(callback), true);
}

void BingoCalls::BingoCollectExcercise(int questId, int exerciseId, int collect, int total, OnAnswer callback) {
  SendCall(NetworkRequestBingo::CollectExercise,
           {{"quest_id", questId}, {"exercise_id", exerciseId}, {"collect", collect}, {"total", total}}, std::move(callback), false);
}

void BingoCalls::BingoQuestSkip(int questId, int skipCost, std::optional<int> boosterId, OnAnswer callback) {
  // The booster's field is added only if there is one; the cash price goes along in both cases.
  if (boosterId) {
    return SendCall(NetworkRequestBingo::SkipQuest, {{"quest_id", questId}, {"skip_cash", skipCost}, {"skip_booster_id", *boosterId}},
                    std::move(callback), true);
  }
  SendCall(NetworkRequestBingo::SkipQuest, {{"quest_id", questId}, {"skip_cash", skipCost}}, std::move(callback), true);
}

void BingoCalls::Track(MainTrackType, const std::string& code, int id) {
  SendCall(NetworkRequestStatistics::LogEvent, {{"type", "bingo"}, {"source", code}, {"event", id}}, {}, false);
}

// Sends an event once per variable: a value of 1 means it has been sent. The mark is set right
// after sending, without waiting for an answer.
void BingoCalls::TrackFirst(const std::string& code, const std::string& variable) {
  if (Player::Vars().GetVar<int>(variable) == 1) return;
  Track(MainTrackType::bingo, code, 0);
  Player::Vars().SaveVar(variable, 1);
}
