#pragma once
#include "engine/animate/AnimationStates.h"
#include "game/city/loading/OpenedTooltip.h"
#include "game/city/map/LocationLockModel.h"
#include "game/ui/AvatarBehaviour.h"

class IWindowStep;

// A location on the map of the world. It looks as its lock is, and shows each change once.
class LocationElement : public Component {
 public:
  Stream<Unit> ClickObservable() const { return clickSubject; }

  void Init(bool isFriends);
  const std::string& Location() const { return location; }
  LocationState State() const;
  bool IsHere() const;
  bool IsAnimating() const { return bool(showing); }
  void OnClick();
  void Invite();  // opens the way there by itself, until the player touches anything else
  void CloseInvitation();
  Vector2 Place() const { return Vector2(button->Object().transform.Position()); }
  void TriggerMapMarkerJump() { herePanel->SetTrigger("click"); }
  Tween MakeBlinking();
  void PointOut(IWindowStep& step);  // the way there, for a tutorial

  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("location", location, Required);
    f("locked", lockedState, Required);
    f("quest", questState, Required);
    f("opened", openedState, Required);
    f("here", herePanel, Required);
    f("avatar", avatar, Required);
    f("button", button, Required);
    f("animator", locationAnimator);
    f("level", levelField);
    f("levelSign", levelSign);
    f("name", cityName);
    f("plate", plate);
    f("signpost", signpost, Required);
  }

 private:
  static constexpr const char* LAST_STATE_SEEN_KEY = "LAST_STATE_SEEN_KEY.";

  SceneObject* ObjectOf(LocationState state) const;
  void Show(LocationState state);
  void ShowLevel();
  void UpdateState();
  void TryAnimate();
  template <class Tooltip, class... Args>
  Tooltip& OpenTooltip(Args&&... args);
  void OpenWayThere();

  std::string location;
  Ref<SceneObject> lockedState, questState, openedState;  // none for a location that closes
  Ref<AnimationStates> herePanel, locationAnimator;
  Ref<AvatarBehaviour> avatar;  // at the mark
  Ref<Button> button;
  Ref<LocalizationComponent> levelField;
  Ref<SceneObject> levelSign;
  Ref<Label> cityName;        // of the place that the player has named himself
  Ref<SceneObject> plate;     // with the name of an open place
  Ref<SceneObject> signpost;  // above the island, where its panels stand
  Ref<ILocationLockModel> locationModel;
  std::unique_ptr<FriendLocationModel> friendsModel;
  Ref<OpenedTooltip> openedTooltip;
  Subject<Unit> clickSubject;
  std::optional<std::string> showing;  // the animation that shows a change
};

// A place on the map that has yet to be discovered.
class ComingSoonElement : public Component {
 public:
  void OnClick();

  template <class Fields>
  void Describe(Fields& f) {
    f("text", comingSoonTextAnimator);
  }

 private:
  Ref<AnimationStates> comingSoonTextAnimator;
};
