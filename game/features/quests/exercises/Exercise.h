#pragma once
#include "engine/base/Streams.h"
#include "game/config/QuestDescription.h"
#include "game/profile/PayData.h"

enum class ExerciseState { None, Started, Finished, Hidden, Suspended };
constexpr auto NamesOf(ExerciseState) {
  using enum ExerciseState;
  return Names<ExerciseState>({{"None", None}, {"Started", Started}, {"Finished", Finished}, {"Hidden", Hidden}, {"Suspended", Suspended}});
}

// With what an exercise begins: nothing, or what the server remembers of it.
struct ExerciseProgress {
  ExerciseState state = ExerciseState::None;
  int collected = 0;
  std::optional<int> count;        // for those that count happenings
  std::optional<float> itemPrice;  // in Brimbucks
};

// A task in the hands of the player. It watches the game by itself and counts towards its target. Its owner says when that begins
// and ends, and tells the server what has come of it.
class Exercise : public Living {
 public:
  struct OnSkipEventArgs {
    int skipCost = 0;  // in Brimbucks, also where a booster has paid
    std::optional<int> boosterId;
  };

  Event<bool> OnChanged;         // whether it is finished now
  Event<bool> OnCanRemove;       // there is enough to hand in, or no longer
  Event<> OnCountVusialChanged;  // for those who show the count
  Event<OnSkipEventArgs> OnSkip;
  Event<Resource> OnFinishedByRemove;  // what the player has handed in
  Event<float> OnItemPriceChanged;

  Exercise(ExerciseRecord description, const ExerciseProgress& progress);
  virtual ~Exercise() = default;

  const ExerciseDescription& Description() const { return *description; }
  const ExerciseRecord& Record() const { return description; }
  ExerciseState State() const { return state; }
  bool IsFinished() const { return state == ExerciseState::Finished; }

  virtual int Count() const { return count.value_or(0); }
  virtual int ActualCount() const { return count.value_or(0); }  // as far as the server is told of it
  int GetStrictCount() const { return IsFinished() ? Target() : std::min(Count(), Target()); }
  int PrevActualCount() const { return prevActualCount; }
  int GetAndResetPrevCount();  // what has come since the last call

  virtual void StartTracking() = 0;
  void StopTracking();
  void Init();  // fixes its price, once and for all

  bool CanRemove() const { return !IsFinished() && description->remove && description->value && Count() >= Target(); }
  virtual void Remove() {}              // the player hands in what was asked for
  virtual void RemoveCurrentCount() {}  // takes what there is of it, for whoever ends it in another way

  virtual bool CanSkip() const { return description->canSkip; }
  virtual std::optional<int> SkipCost() const;
  virtual bool DisableBoosterSkip() const { return false; }
  std::optional<float> ItemPrice() const { return itemPrice; }
  // Pays for it and is done. The payment is off as soon as the exercise changes by itself.
  Stream<PayResult> ObserveSkip(std::optional<int> boosterId);
  void Skip(std::optional<int> boosterId);
  void CheatFinish() { Changed(true); }

  // Where the player is led who asks for help; null if nobody can help.
  virtual std::function<void()> GetHelpButtonAction() const { return nullptr; }
  virtual std::string GetHelpButtonText() const;

  virtual std::optional<Resource> TryGetNeededItem() const { return {}; }  // for which the game should look out
  virtual int AnaliticsItemId() const { return 0; }
  virtual int AnaliticsEntityId() const { return 0; }
  virtual std::string ToString() const;

 protected:
  int Target() const { return description->Target(); }
  int ItemId() const { return description->itemId; }
  void SetCount(int to);
  void CountOne() { SetCount(Count() + 1); }
  void Changed(bool isFinished);
  void CountChanged(int oldValue);
  void HandIn(const Resource& resource);

  // Until tracking stops.
  template <class... Args, class Call>
  void Watch(Event<Args...>& event, Call call) {
    isTracking = true;
    watched.push_back(event.On(this, [this, call](const Args&... args) {
      if (isTracking) call(args...);  // who stops while an event is raised still hears it
    }));
  }

  virtual void ProcessSkip(std::optional<int> boosterId);
  virtual std::optional<float> CalculateItemPrice() const { return {}; }
  std::optional<float> GetDefaultItemPrice() const;  // its share of what the whole costs

 private:
  void FinishSkip(int cost, std::optional<int> boosterId);

  ExerciseRecord description;
  ExerciseState state;
  std::optional<int> count;
  int prevActualCount;
  bool wasFinished;  // before this session: all of it has been told
  std::optional<float> itemPrice;
  std::vector<Subscription> watched;
  bool isTracking = false;
};

// It asks for what stands in the city, however long it has been there. The server hears of it when it is done.
class StandingExercise : public Exercise {
 public:
  using Exercise::Exercise;
  int ActualCount() const override { return IsFinished() ? Target() : 0; }
};

// One that the player may pay for instead: each thing costs its share of the whole.
class PricedExercise : public Exercise {
 public:
  using Exercise::Exercise;

 protected:
  std::optional<float> CalculateItemPrice() const override { return GetDefaultItemPrice(); }
};
