/*
 * Carries a bingo quest from its task to the number it wins. It ends by FinishQuest or by a paid
 * skip; both stop tracking, give the award at once, and send a call whose answer raises OnFinished
 * with the number. Progress goes to the server in steps as the exercise changes.
 */
#include "game/features/bingo/BingoQuest.h"

#include "engine/base/JsonMembers.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoController.h"
#include "game/features/bingo/BingoRequests.h"
#include "game/net/Call.h"
#include "game/profile/ProfileController.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"

BingoQuest::BingoQuest(const Json::Object& quest)
    : RandomQuest(RandomQuestData(quest)), Letter(NeededMember<BingoLetter>(quest, "category")) {
  // Checked before the lines below, which use the first exercise.
  if (Exercises().empty()) throw DataError("exercises", "a bingo quest needs a task");
  Exercise().OnItemPriceChanged.On(this, [this](float price) { Send<BingoUnitCostExerciseRequest>(Id(), 0, price); });
  Exercise().OnSkip.On(this, &BingoQuest::OnSkipped);
}

// What is to be handed in must have left the player's hands.
void BingoQuest::FinishQuest() {
  // Keeps a second call from giving the award twice, since TakeAward sets the state to Finished.
  if (IsOver()) return;
  StopTracking();
  Exercise().Remove();
  // Asked again after Remove, as handing in may leave the task unfinished; then there is no award
  // and no call.
  if (!Exercise().IsFinished()) return;
  TakeAward();
  BingoCalls::BingoQuestComplete(Id(), AwaitNumber());
}

Stream<PayResult> BingoQuest::ObserveSkipQuest(std::optional<int> boosterId) { return Exercise().ObserveSkip(boosterId); }

void BingoQuest::OnSkipped(const Exercise::OnSkipEventArgs& skip) {
  StopTracking();
  SpendAnalytics::TrackBuyExercise({.type = QuestCashSpendType::bingoQuestBuyExercise,
                                    .cash = skip.skipCost,
                                    .questType = CashSpendType::RandomBingo,
                                    .questId = Id(),
                                    .itemId = Exercise().AnaliticsItemId(),
                                    .entityId = Exercise().AnaliticsEntityId(),
                                    .boosterId = skip.boosterId});
  TakeAward();
  BingoCalls::BingoQuestSkip(Id(), skip.skipCost, skip.boosterId, AwaitNumber());
}

// It counts at once; the server's answer only brings the number.
void BingoQuest::TakeAward() {
  SetState(RandomQuestsState::Finished);
  gettingAward = true;
  OnGetAward.Raise();
  auto& awards = BingoController::Current()->QuestAwards();
  // Without a UI only the messages are left out; the resources are still added.
  if (UIController::Instance()) {
    for (auto& award : awards) PictureMessage::CreateResourseMsg(award, true);
  }
  ProfileController::Instance()->AddResources(awards);
}

Callback<Json::Object> BingoQuest::AwaitNumber() {
  return {this, [this](const Json::Object& answer) {
            if (IsPassedOver(answer)) return BingoController::Current()->UpdateData();  // the server knows where the game stands
            OnFinished.Raise(NeededMember<int>(answer, "number"));
          }};
}

void BingoQuest::ExerciseChanged(::Exercise& exercise, bool finished) {
  RandomQuest::ExerciseChanged(exercise, finished);
  // Sends just the gain since the last report: a count that went from 3 to 5 sends 2, and no gain
  // sends nothing.
  if (int gained = exercise.GetAndResetPrevCount()) BingoCalls::BingoCollectExcercise(Id(), 0, gained, exercise.Description().Target(), {});
}

void BingoQuest::HandleOnDropped(bool manually) {
  // Only the player's own removal is sent to the server and marks the quest as Deleted.
  if (!manually) return;
  NetworkController::Instance()->SendRequest(std::make_unique<BingoRemoveQuestRequest>(Id()), true, true);
  SetState(RandomQuestsState::Deleted);
}
