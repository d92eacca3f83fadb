#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "game/base/Singleton.h"
#include "game/base/TimerManager.h"
#include "game/city/units/MovingObject.h"

class EntityController;

// One kind of traffic, as it drives, sails or skis through a location.
class Traffic : public Living {
 public:
  struct Kind {
    DbMap::VectorType type;
    std::vector<int> buildings;  // all of them have to be finished
    bool needsWork;              // and this one at work
    size_t most;
    Duration period;  // from one to the next
    // What they look like: rows of pictures that turn once around, with so many pixels from one carriage to the next.
    std::vector<std::vector<const char*>> looks;
    float carriage = 0;
  };

  Traffic(const Kind& kind, SceneObject& parent) : kind(kind), parent(&parent) {}
  ~Traffic() { Stop(); }

  void Update(const EntityController& city, float seconds);
  void PassBy(Vector2 place);
  size_t Count() const { return rides.size(); }
  const Kind& Of() const { return kind; }

 private:
  struct Carriage {
    const char* look;
    Ref<SpriteRenderer> renderer;
    Vector2 course{0};  // as it is shown
  };
  struct Ride {
    std::unique_ptr<MovingObject> object;
    std::vector<Carriage> carriages;
  };

  bool MayRun(const EntityController& city) const;
  void Stop();
  void AddOne();
  void Show(Ride& ride) const;
  static void Remove(const Ride& ride);

  const Kind& kind;
  Ref<SceneObject> parent;
  std::vector<Ride> rides;
  std::optional<Moment> next;  // none while nothing runs
  bool isPassingBy = false;
};

// All that follows fixed ways through the location on show.
class MovingObjectsManager : public SingletonBehaviour<MovingObjectsManager> {
 public:
  static const std::vector<Traffic::Kind> KINDS;

  void CheckCurrentListOfAvalableWays(const std::string& locationId);  // nothing is left of what ran before
  const std::vector<std::unique_ptr<Traffic>>& Ways() const { return waysOpen; }
  // One of that kind is just there, whatever has been built.
  void PassBy(DbMap::VectorType type, Vector2 place);

  void OnUpdate() override;

 private:
  std::vector<std::unique_ptr<Traffic>> waysOpen;
};
