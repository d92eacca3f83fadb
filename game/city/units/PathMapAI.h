#pragma once
#include "engine/base/Callback.h"
#include "game/city/units/PathMap.h"
#include "game/city/units/UnitTask.h"

class UnitBehaviourBase;

// The mind of one unit: where it is, how fast it goes, and what it does next. It goes from cell to cell of the path map.
class PathMapAI : public Living {
 public:
  static constexpr int NOWHERE_TO_GO = -1, MOVE_FORWARD = 0, TURN_RIGHT = 1, TURN_BACK = 2, TURN_LEFT = 3;  // added to a direction
  static constexpr Vector2i DeltaPos[] = {{1, 0}, {0, 1}, {-1, 0}, {0, -1}};

  // Takes the cells that a unit needs for a move.
  class ICellLocker {
   public:
    virtual bool Lock(Vector2i cell) = 0;  // true also if it holds them already

   protected:
    ~ICellLocker() = default;
  };

  Vector2i prevPosition, position, nextPosition;  // it is on the way from the second to the third
  int moveDirection = 0;
  int wantedTurn = 0;
  float maxSpeed = 1, curSpeed = 0;  // in cells per second
  float moveProgress = 0;            // of this way, from 0 to 1
  bool initialSpawn = false;         // it was there before the player came
  int interactionCooldown = 0;       // decisions until it may be disturbed again

  explicit PathMapAI(std::shared_ptr<PathMap> paths) : map(*paths), paths(std::move(paths)) {}
  virtual ~PathMapAI();
  void Init(UnitBehaviourBase& shownBy);
  void Leave();  // it has no body any more
  static const std::vector<PathMapAI*>& All() { return all; }

  void Update(float seconds);
  bool IsFree() const { return !customBehaviour && !isOnCustomBehaviour && interactionCooldown < 1; }
  void StartCustomBehaviour(UnitTask behaviour);  // instead of its next decision; one that runs is not disturbed
  UnitTask MoveFasterFor(int decisions, float speedModifier);

  // Plays what the body can do, and waits until its animation says that it is over.
  enum class AnimType { Anim, Condition, Trigger };
  UnitTask PlayCustomAnim(std::string anim, AnimType type, Callback<> middleAction = {});
  void OnAnimationMiddle();
  void OnAnimationComplete() { animInProgress = false; }
  void TryTurnToDirection(int direction) { wantedTurn = (direction - moveDirection) & 3; }  // as soon as it can
  static int CalcDirectionFromVector(Vector2i way);
  void SetPosition(Vector2i logicalCell, int direction);
  UnitTask Respawn();  // elsewhere
  UnitTask Despawn();
  void SendAway() { isSentAway = true; }  // with its next decision, whatever it was up to

  struct Precise {
    Vector2 place;   // in logical cells
    float progress;  // of what it is drawn with
  };
  virtual Precise GetPrecisePosition() const;

 protected:
  virtual bool Spawn(bool initial) = 0;             // false if there is no place for it
  virtual UnitTask Decide(UnitTask stop = {}) = 0;  // its next way, with a stop on it

  UnitTask Move(int direction, ICellLocker* locker = nullptr, UnitTask stop = {});  // on the way it stops for that
  int GetTurnDirection(int allowed);
  void SpawnAtPos(Vector2i logicalCell, int direction);
  void Break();  // what waits is given up, and the next decision comes

  PathMap& map;
  Ref<UnitBehaviourBase> behaviour;

 private:
  UnitTask Live();
  UnitTask Fade(float from, float to);
  void Take(UnitTask task) { tasks.push_back(std::move(task)); }

  static inline std::vector<PathMapAI*> all;
  std::shared_ptr<PathMap> paths;  // may outlive the city by a moment, as units do
  std::vector<UnitTask> tasks;     // each waits for the next one; the last runs
  UnitTask customBehaviour;
  bool isOnCustomBehaviour = false;
  bool isSentAway = false;
  bool animInProgress = false;
  Callback<> currentMiddleAction;
  float frameTime = 0;  // what is left of this frame
};
