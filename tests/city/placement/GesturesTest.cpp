/*
 * Feeds touches and mouse moves into the game and checks what the city makes of them. One test
 * writes the events of a press into a story and compares their exact order, another follows the
 * camera after a swipe, and the last asks which object a tap reaches while lessons, locks, the
 * plan or a carried thing interfere. Screen points depend on the camera, so the view has to be set
 * before a point is computed or used.
 */
#include "engine/input/Collider.h"
#include "engine/ui/RectTransform.h"
#include "game/city/hud/DefHud.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityEditModeController.h"
#include "game/city/placement/IPlacementActions.h"
#include "game/city/placement/InputManager.h"
#include "game/city/units/UnitsManager.h"
#include "game/city/views/EntityView.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/ITutorials.h"
#include "game/ui/UIController.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

class GesturesTest : public StatesCity {
 protected:
  // Notes what happens from now on, in order.
  void Listen(EntityBehaviour& object) {
    // The inner lambda takes any arguments, so one helper fits events of different signatures. It
    // keeps only the pointer to the text, which is fine for literals.
    auto note = [this](const char* what) { return [this, what](auto&&...) { story += what + std::string(" "); }; };
    auto& handler = *object.InputHandler();
    auto& manager = *Maps().Map->Object().Find<InputManager>();
    handler.OnDown.On(this, note("down"));
    handler.OnUp.On(this, note("up"));
    handler.OnLongClickSuccess.On(this, note("held"));
    manager.OnMouseUp.On(this, note("released"));
    Player::Events().OnInteract.On(this, note("click"));
    MapInput().OnMapClick.On(this, note("map"));
    MapInput().OnAnyClick.On(this, note("any"));
    MapInput().OnLongClickBeginEvent.On(this, note("hold"));
    MapInput().OnLongClickCancelEvent.On(this, note("cancel"));
    MapInput().OnZoomStart.On(this, note("zoom"));
    MapInput().OnZoomFinish.On(this, note("zoomed"));
    Maps().EntityActionManager->EntityStartMoveObservable().On(this, note("lifted"));
  }

  std::string story;
};

TEST_F(GesturesTest, APressBecomesWhatTheFingerMakesOfIt) {
  LookAt(Flowerbed);
  auto& flowers = Find(Flowerbed);
  // Computed once for all cases; it stays right because the loop looks at the flowerbed again
  // before each gesture.
  Vector2 point = OnScreen(flowers.EntityView->Collider()->Bounds().Center());
  Listen(flowers);
  auto* frame = dynamic_cast<DefHud*>(UIController::Instance()->Hud())
                    ->Object()
                    .Child("BottomPanel/RightBottomPanel/ShopButton")
                    ->Find<RectTransform>();
  Vector2 button = frame->ToScreen(frame->LocalRect().Center());

  struct Case {
    const char* name;
    std::function<void()> gesture;
    const char* story;
  };
  // The times close in on the limits from both sides: 0.23 s is still a tap and 0.27 s no longer,
  // at 0.3 s a hold has begun, and between 0.55 s and 0.6 s it becomes a long press that lifts the
  // flowerbed. Movement cancels the press, early enough even before the hold begins.
  for (auto& [name, gesture, expected] : std::vector<Case>{
           {"a tap", [&] { Press(point, 0.23); }, "down cancel click map any released up "},
           {"too long for a tap", [&] { Press(point, 0.27); }, "down cancel released up "},
           {"a hold", [&] { Press(point, 0.3); }, "down hold cancel released up "},
           {"not quite a long press", [&] { Press(point, 0.55); }, "down hold cancel released up "},
           {"a long press", [&] { Press(point, 0.6); }, "down hold lifted held map released up "},
           {"a drag",
            [&] {
              Press(point, 0.4, {10, 0});
            },
            "down cancel released up "},
           {"a slow creep",
            [&] {
              Press(point, 0.6, {0.2f, 0});
            },
            "down hold lifted held map released up "},
           {"a slow way",
            [&] {
              Press(point, 0.6, {1.4f, 0});
            },
            "down hold cancel released up "},
           {"a slow drag of the mouse",
            [&] {
              Input::MouseMove(point), Press(point, 0.6, {4, 0});
            },
            "down cancel released up "},
           {"a slide from a button",
            [&] {
              // The finger rests on the button for 30 frames, far too long for a tap, yet only its
              // short time over the map counts, so the flowerbed is clicked.
              Input::TouchDown(0, button);
              for (int i = 0; i < 30; ++i) Step();
              Input::TouchMove(0, point);
              Step();
              Step();
              Input::TouchUp(0, point);
              Step();
            },
            "down cancel click map any released up "},
           {"a pinch whose second finger is lost",
            [&] {
              // Once two fingers have zoomed, the one that remains may neither click nor drag: its
              // release leaves no trace in the story.
              for (int finger : {0, 1}) Input::TouchDown(finger, point + Vector2(200 * finger, 0));
              Step();
              Input::TouchCancel(1);
              Step();
              Step();
              Input::TouchUp(0, point);
              Step();
            },
            "zoom zoomed "},
       }) {
    LookAt(Flowerbed);
    // Cleared after the camera was placed, so that only the gesture itself is told.
    story.clear();
    gesture();
    // Long presses leave the flowerbed lifted, which would spoil the next case. Ends of moves
    // aren't noted, so cancelling here doesn't touch the story.
    Maps().EntityActionManager->CancelCurrentAction();
    EXPECT_EQ(story, expected) << name;
  }
}

TEST_F(GesturesTest, AFingerHoldsTheCityThatGlidesOnAfterASwipe) {
  LookAt(Flowerbed);
  auto& camera = *Maps().CameraBehaviour;
  Vector2 middle(Screen::Size() / 2.f);
  Press(middle, 0.1, {30, 0});
  Vector2 released = camera.LocalPosition();
  Step();
  // One frame after the release the camera is still moving, which proves that there is a glide for
  // the next finger to stop.
  EXPECT_NE(camera.LocalPosition(), released);
  Input::TouchDown(0, middle);
  Step();
  Vector2 held = camera.LocalPosition();
  Step();
  EXPECT_EQ(camera.LocalPosition(), held);
  Input::TouchUp(0, middle);
  // Lifting the finger that stopped the glide must not set it going again, hence two more frames
  // before the last look.
  Step();
  Step();
  EXPECT_EQ(camera.LocalPosition(), held);
}

// Plays both the tutorial and its map step. Without an allowed component it is active but has no
// step on the map; with one, clicks pass for that component alone.
class Lesson : public ITutorials, public IMapStep {
 public:
  const Component* allowed = nullptr;

  bool IsActive() const override { return true; }
  const IMapStep* CurrentMapStep() const override { return allowed ? this : nullptr; }
  bool CanPassClick(const Component* object) const override { return object == allowed; }
};

// Locks whatever id it is asked about.
class Curse : public ILockController {
 public:
  bool IsLocked(int) const override { return true; }
};

TEST_F(GesturesTest, WhatATapHitsDependsOnWhatIsGoingOn) {
  LookAt(EarningHouse);
  auto& house = Find(EarningHouse);
  auto& map = *Maps().Map;
  Rect walls = house.EntityView->Collider()->Bounds();
  // Two points of the same house: the middle of its ground, and a spot 20 below the upper edge of
  // its collider.
  Vector2 ground = OnScreen(house.Entity->IsometricData->GetBounds().Center()), roof = OnScreen({walls.Center().x, walls.Max().y - 20});
  std::string hit;
  MapInput().OnMapClick.On(this, [&](const Ref<Component>& object, Vector2i) { hit = object ? object->Object().name : "nothing"; });

  Lesson lesson;
  // The lesson lives on the stack, so the global pointer has to be cleared before the test ends.
  // The same goes for the curse below.
  ITutorials::current = &lesson;
  Tap(roof);
  EXPECT_EQ(hit, "nothing") << "a lesson without a step on the map";
  lesson.allowed = &Find(Flowerbed);
  Tap(roof);
  EXPECT_EQ(hit, "nothing") << "a lesson about something else";
  ITutorials::current = nullptr;

  Curse curse;
  map.lockController = &curse;
  // A marker that the handler never writes itself, so that no event at all can be told from a
  // click on nothing.
  hit = "no tap";
  Tap(roof);
  EXPECT_EQ(hit, "no tap") << "under a curse";
  map.lockController = nullptr;

  map.EntityEditModeController->ActivateAlphaMode(true);
  Tap(roof);
  EXPECT_EQ(hit, "nothing") << "the house is hidden";
  map.EntityEditModeController->ActivateAlphaMode(false);

  auto& flowers = Find(Flowerbed);
  flowers.Entity->IsometricData->StartMoving();
  // Puts the flowerbed where the house stands, so that both could claim the tap.
  flowers.Entity->IsometricData->Move(house.Entity->IsometricData->Position(), true);
  Step();
  Tap(OnScreen(flowers.EntityView->Collider()->Bounds().Center()));
  EXPECT_EQ(hit, flowers.Object().name) << "what is carried comes first";
  Maps().EntityActionManager->CancelCurrentAction();

  Tap(ground);
  EXPECT_EQ(hit, house.Object().name);

  auto& car = *UnitsManager::Instance()->CreateUnit("car_1", true);
  car.SetEnabled(false);
  Vector2 bonnet = car.Object().FindInChildren<Collider>()->Bounds().Center();
  // The camera takes cells, so the pixel position is converted first; the screen point is worked
  // out only after the scroll.
  Maps().CameraBehaviour->ScrollCameraTo(MapUtils::MakeIsometricFromPixels(bonnet), 0);
  Step();
  Tap(OnScreen(bonnet));
  EXPECT_EQ(hit, car.Object().name);
  flowers.Entity->IsometricData->StartMoving();
  Tap(OnScreen(bonnet));
  EXPECT_NE(hit, car.Object().name) << "traffic is air for what is carried";
  Maps().EntityActionManager->CancelCurrentAction();
}

}  // namespace
