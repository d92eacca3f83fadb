#pragma once
#include "engine/base/Clock.h"
#include "engine/base/Event.h"
#include "engine/base/Json.h"
#include "game/base/TimerManager.h"
#include "game/rules/Resource.h"

enum class QuestState;
enum class TrackCode;

// Something that moves a promotion on when it happens. It watches only between StartTracking and StopTracking, and may fire while it starts:
// what has happened already counts for most.
class ITrigger : public Living {
 public:
  Event<> OnTriggered;

  virtual ~ITrigger() = default;
  bool Triggered() const { return triggered; }  // ever
  virtual void StartTracking() = 0;
  virtual void StopTracking() { watching.reset(); }

  void Trigger() {
    triggered = true;
    OnTriggered.Raise();  // which may be the end of this trigger
  }

 protected:
  // Fires whenever the event is the awaited one, until tracking stops: then not even the event that is just being raised counts.
  template <class... Args, class Call>
  void Watch(Event<Args...>& event, Call isAwaited) {
    event.On(&watching.emplace(), [this, isAwaited](const Args&... args) {
      if (isAwaited(args...)) Trigger();
    });
  }

 private:
  struct Watching : Living {};
  std::optional<Watching> watching;
  bool triggered = false;
};
using TriggerPtr = std::shared_ptr<ITrigger>;

// Fires when the code says so, whether it is tracked or not.
class CustomTrigger : public ITrigger {
 public:
  void StartTracking() override {}
};

class TimeTrigger : public ITrigger {
 public:
  explicit TimeTrigger(Moment endTime) : endTime(endTime) {}
  void StartTracking() override;
  void StopTracking() override;

 private:
  Moment endTime;
  TimerPtr timer;
};

// Fires when it is armed, if the player's level is in a range.
class InitializeTrigger : public ITrigger {
 public:
  explicit InitializeTrigger(const Json& event);
  void StartTracking() override;

 private:
  std::function<bool(int)> compareFunc;
};

class LevelUpTrigger : public ITrigger {
 public:
  explicit LevelUpTrigger(const Json& event);
  void StartTracking() override;

 private:
  std::vector<int> levels;
};

class TutorStepEndTrigger : public ITrigger {
 public:
  explicit TutorStepEndTrigger(const Json& event);
  void StartTracking() override;

 private:
  TrackCode tutorStep;
};

// One of the quests is in the state, or gets there.
class QuestStatusTrigger : public ITrigger {
 public:
  explicit QuestStatusTrigger(const Json& event);
  void StartTracking() override;

 private:
  QuestState state;
  std::vector<int> quests;
};

class EntityUnlockedTrigger : public ITrigger {
 public:
  explicit EntityUnlockedTrigger(const Json& event);
  void StartTracking() override;

 private:
  int entityId = 0;
};

// All the quests are finished.
class QuestFinishedTrigger : public ITrigger {
 public:
  explicit QuestFinishedTrigger(std::vector<int> quests) : quests(std::move(quests)) {}
  void StartTracking() override;

 private:
  std::vector<int> quests;
};

class BuildEntityTrigger : public ITrigger {
 public:
  explicit BuildEntityTrigger(int entityId) : entityId(entityId) {}
  void StartTracking() override;

 private:
  int entityId;
};

// Fires only once, however often it is armed.
class CollectItemsTrigger : public ITrigger {
 public:
  explicit CollectItemsTrigger(Resource needResource) : NeedResource(needResource) {}
  void StartTracking() override;

  const Resource NeedResource;
};

class ConnectFBTrigger : public ITrigger {
 public:
  void StartTracking() override;
};

class PaymentTrigger : public ITrigger {
 public:
  explicit PaymentTrigger(std::string productId) : productId(std::move(productId)) {}
  void StartTracking() override;

 private:
  std::string productId;
};

// The last piece of land that can be had is bought.
class AllExpansionsUnlockedTrigger : public ITrigger {
 public:
  void StartTracking() override;
};

// The one that a record describes; null for a kind that the game doesn't know.
TriggerPtr MakeTrigger(const Json& description);
