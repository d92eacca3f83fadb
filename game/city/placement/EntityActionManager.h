#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Streams.h"
#include "game/base/Vector2i.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/placement/MoveEntityAction.h"
#include "game/ui/WindowManager.h"

class Entity;
class EntityBehaviour;

struct EntityMoveData {
  Ref<::EntityBehaviour> EntityBehaviour;
  MoveEntityAction MoveAction = MoveEntityAction::None;
  bool IsContinuousSelecting = false;

  std::string ToString() const;
};

struct EntityFinishMoveData {
  Ref<::EntityBehaviour> EntityBehaviour;
  MoveEntityAction MoveAction = MoveEntityAction::None;
  bool IsApplied = false;
  bool IsContinuousSelecting = false;

  std::string ToString() const;
};

// Knows the one entity that the player is placing or moving, and ends that when something else begins: a tap elsewhere, a window,
// another mode, another location. What is done with the entity lives in its IsometricData.
class EntityActionManager : public Living {
 public:
  Ref<EntityBehaviour> SelectedEntity;
  MoveEntityAction EntityAction = MoveEntityAction::None;  // the first piece of a row reads ContinuousPlacingCore from the start

  EntityActionManager();  // the map and the windows are there

  Stream<EntityMoveData> EntityStartMoveObservable() const { return entityStartMoveSubject; }
  Stream<EntityFinishMoveData> EntityEndMoveObservable() const { return entityEndMoveSubject; }

  void StartAction(EntityBehaviour& entity, MoveEntityAction action, bool isContinuousSelecting);
  void FinishAction(Ref<EntityBehaviour> entity, MoveEntityAction action, bool applied, bool isContinuousSelecting);
  void FinishCurrentAction(bool applied, bool isContinuousSelecting);
  void CancelCurrentAction();
  // Lets what the player has moved stay where he has brought it. If that is no place for it, it goes back, and he is told. False while he
  // is asked what happens to the trees there.
  bool SetDownMoved();
  void LetGo();  // what the player holds, since he turns to something else

  // For windows that open by themselves: they would take from the player what he holds, or cover a GreatMoment.
  static void WhenHandIsFree(Callback<> open);
  // For an answer that comes late: it may also open over another window, which may be a question about what he holds.
  static void OverWindowOrWhenHandIsFree(Callback<> open);
  static void Tell(const std::string& answer);  // by a message that does the same
  // For what comes into his hand by itself: a window over the map would hide it.
  static void IntoFreeHand(Callback<> take);
  static bool MayAnswer();  // now

  // Pieces that join show whether one of them is on the move.
  void UpdateNearestView(const Ref<EntityBehaviour>& underAction);

 private:
  void OnMapClick(const Ref<Component>& mapObject, Vector2i cell);
  WindowManager::Hand PlayersHand() const;
  void OnWindowOpened(BaseWindow* window);
  void OnInputModeChanged(InputMode inputMode);
  void UpdateView(Entity* entity);

  InputMode curInputMode = InputMode::Standard;
  Subject<EntityMoveData> entityStartMoveSubject;
  Subject<EntityFinishMoveData> entityEndMoveSubject;
  Subscription clicks;
  std::vector<std::pair<Ref<EntityBehaviour>, Subscription>> finishes;  // of all whose action runs
};
