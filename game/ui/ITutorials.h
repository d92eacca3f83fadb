#pragma once
#include <string>

#include "engine/base/Streams.h"

class Component;
class SceneObject;

// What the player may do on the map while a step waits for him.
enum class MapStepAbility { None, ClickEntity, LongClickEntity, Zoom, ExpansionClick };

class IMapStep {
 public:
  MapStepAbility ability = MapStepAbility::ClickEntity;

  virtual bool CanPassClick(const Component* mapObject) const = 0;

 protected:
  ~IMapStep() = default;
};

// Which of its sides a window shall show to a tutorial.
enum class TutorialStepInfo {
  none,
  alternative,
  shopInsideCategory,
  productionOutcoming,
  showBot,
  showQuest,
  helpFriendWithEnergy,
  bingoRewardQuest,
  bingoShowQuest,
  bingoShowChooseCard,
  showFirstRecommendedFriend,
  use,
  botCity
};

// The step of a tutorial that plays in a window. All of the window is locked but for what the step is told to spare.
class IWindowStep {
 public:
  // The element can be used now. With an angle for the pointer, and what shall be seen around it, if that is more or less than usual.
  virtual void PointAt(SceneObject& element, float side = 0, SceneObject* area = nullptr) = 0;
  virtual void UnlockChildren(const std::vector<SceneObject*>& children) = 0;
  virtual void Finish() = 0;  // the player has done it
  virtual void EndCurrentTutorial() = 0;
  virtual const Living* UntilEnd() const = 0;  // who subscribes with this owner hears nothing once the step has ended

 protected:
  ~IWindowStep() = default;
};

// What the game asks of the tutorials. Without any, none runs and none waits.
class ITutorials {
 public:
  virtual ~ITutorials() {
    if (current == this) current = nullptr;
  }

  virtual void EndCurrentTutorial(bool /*skip*/) {}
  virtual bool IsActive() const { return false; }
  virtual const IMapStep* CurrentMapStep() const { return nullptr; }         // null also during any other kind of step
  virtual bool IsThisNextWindow(const std::string&) const { return false; }  // whether the running one waits for this window
  virtual bool IsTutorsInQuery() const { return false; }
  virtual bool IsStartTutorFinished() const { return true; }  // the first one, which a new player begins with
  // Once the player has finished the first one; at once if that is so already.
  virtual Stream<Unit> StartTutorFinishedObservable() const { return Stream<Unit>::From({Unit()}); }

  static const ITutorials& Current() {
    static const ITutorials none;
    return current ? *current : none;
  }
  static inline ITutorials* current = nullptr;
};
