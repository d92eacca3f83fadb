#pragma once
#include <deque>

#include "engine/animate/AnimationStates.h"
#include "engine/base/Clock.h"
#include "engine/draw/Renderer.h"
#include "game/city/map/ExpeditionData.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/features/locations/ExpeditionCharacterAction.h"

// The explorer of an expedition. He walks to what the player has paid to clear, works until it is gone, and remembers where he stood.
class ExpeditionCharacter : public Component, public IObstacleWorker {
 public:
  static constexpr const char *defaultWork = "dig", *stand = "stand";

  static Present<ExpeditionCharacter> Current() { return current.Get(); }                  // null where nobody explores
  static Vector2i GetStartPosition(const ExpeditionData& data, const ZoneManager& zones);  // a cell

  void Init(Vector2i cell, ZoneManager& zones, const ExpeditionCharacterData& data);
  const std::string& CharacterId() const { return data.characterId; }
  Vector2i GetPosition() const { return Vector2i(place); }  // in the grid
  Vector2i Cell() const;
  Vector2i NextCellTo(const Entity& entity);           // for an arrow; he may wait for it in another place
  Entity* NextOnTheWayTo(const Entity& entity) const;  // what can be cleared now: mostly it lies in the way; null if there is nothing
  void SavePosition(const std::string& location) const;

  Rect Figure() const override;
  void AddObstacleInQueue(Entity& obstacle, OnWork onWork) override;
  bool IsObstacleInQueue(const Entity& obstacle) const override;
  // At once, whatever he is doing. `onStart` gets what ends it.
  void ShowTalkingAnimation(const std::string& animationName, OnWork onStart);

  void OnCreate() override { animator = Object().Find<AnimationStates>(); }
  void OnUpdate() override;
  void OnApplicationPause(bool paused) override;
  void OnDestroy() override;
  Living::Handle GetHandle() const override { return Component::GetHandle(); }

  // What his actions do with him.
  const ExpeditionCharacterPathFinder& PathFinder() const { return *pathFinder; }
  Direction Facing() const { return direction; }
  void TurnTo(Direction to);
  void Play(const std::string& animation);  // he stands still if he can't do it
  float TimesPlayed() const { return animator->NormalizedTime(); }
  void MoveTo(Vector2 placeInGrid);

  template <class Fields>
  void Describe(Fields& f) {
    f("parts", parts, Required);
    f("front", front, Required);
    f("back", back, Required);
    f("idles", idles);
  }

 private:
  using Action = std::shared_ptr<ExpeditionCharacterAction>;

  Action MakeAction(const std::string& animationName) { return std::make_shared<ExpeditionCharacterAction>(*this, animationName); }
  void Add(Action action);
  void StartHead();
  void OnHeadFinished();
  void TryIdle();
  void FinishAll();

  static constexpr std::chrono::seconds idleDelay{10};
  static inline Ref<ExpeditionCharacter> current;

  Ref<AnimationStates> animator;              // its states are what he can do
  std::vector<Ref<Renderer>> parts;           // the hindmost comes first
  std::vector<Ref<SceneObject>> front, back;  // what is only seen from that side
  std::vector<std::string> idles;             // what he does while he waits

  ExpeditionCharacterData data;
  Ref<ZoneManager> zoneManager;
  std::optional<ExpeditionCharacterPathFinder> pathFinder;
  Vector2 place{0};  // in the grid, and on his way between two of its tiles
  Direction direction = Direction::sw;
  Moment lastIdle;
  std::deque<Action> queue;  // the first one is running
  std::vector<Ref<Entity>> entitiesInActionQueue;
};
