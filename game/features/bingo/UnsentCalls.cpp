/*
 * Runs through the calls of the bingo with sample arguments and empty callbacks, and hands two
 * requests directly to send. A call whose parameters change must be adapted here as well, or this
 * no longer compiles.
 */
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoRequests.h"
#include "game/net/UnsentCalls.h"

static const UnsentCalls bingo([](const UnsentCalls::Send& send) {
  BingoCalls::GetBingo({});
  BingoCalls::GetBingoTable(false, {}, {});
  BingoCalls::CompleteBingo({});
  BingoCalls::BingoDropTableTimer();
  BingoCalls::GetBingoQuest(1, false, {});
  BingoCalls::BingoQuestComplete(1, {});
  BingoCalls::BingoCollectExcercise(1, 0, 1, 1, {});
  BingoCalls::BingoQuestSkip(1, 5, {}, {});
  BingoCalls::Track(MainTrackType::bingo, "window", 0);
  send(new BingoRemoveQuestRequest(1));
  send(new BingoUnitCostExerciseRequest(1, 0, 2.5f));
});
