#pragma once
#include "engine/base/Callback.h"
#include "game/features/rndquests/RandomQuest.h"
#include "game/rules/BingoLetter.h"

// A quest with one task. Whoever finishes it wins a number of its letter.
class BingoQuest : public RandomQuest {
 public:
  Event<int> OnFinished;  // the number
  Event<> OnGetAward;     // the player has handed it in, or paid for it

  explicit BingoQuest(const Json::Object& quest);

  const BingoLetter Letter;
  ::Exercise& Exercise() const { return *Exercises().at(0); }
  bool GettingAward() const { return gettingAward; }  // one free cell of its column is as good as taken

  void FinishQuest() override;
  Stream<PayResult> ObserveSkipQuest(std::optional<int> boosterId);

 protected:
  void ExerciseChanged(::Exercise& exercise, bool finished) override;
  void HandleOnDropped(bool manually) override;

 private:
  void OnSkipped(const Exercise::OnSkipEventArgs& skip);
  void TakeAward();
  Callback<Json::Object> AwaitNumber();

  bool gettingAward = false;
};
