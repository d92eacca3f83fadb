#pragma once
#include <string>

#include "engine/base/Streams.h"

class Component;

// What the player may do on the map while a step waits for him.
enum class MapStepAbility { None, ClickEntity, LongClickEntity, Zoom, ExpansionClick };

class MapTutorialStep : public Living {
 public:
  MapStepAbility ability = MapStepAbility::ClickEntity;

  virtual ~MapTutorialStep() = default;
  virtual bool CanPassClick(const Component* mapObject) const = 0;
};

// What the game asks of the tutorials. Without any, none runs and none waits.
class ITutorials : public Living {
 public:
  virtual ~ITutorials() = default;

  virtual bool IsActive() const { return false; }
  virtual const MapTutorialStep* CurrentMapStep() const { return nullptr; }  // null also during any other kind of step
  virtual bool IsThisNextWindow(const std::string&) const { return false; }  // whether the running one waits for this window
  virtual bool IsTutorsInQuery() const { return false; }
  virtual bool IsStartTutorFinished() const { return true; }  // the first one, which a new player begins with
  // Once the player has finished the first one; at once if that is so already.
  virtual Stream<Unit> StartTutorFinishedObservable() const { return Stream<Unit>::From({Unit()}); }

  static const ITutorials& Current() {
    static const ITutorials none;
    return current ? *current : none;
  }
  static inline Ref<ITutorials> current;
};
