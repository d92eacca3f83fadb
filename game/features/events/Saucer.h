#pragma once
#include "engine/animate/Ease.h"
#include "engine/base/Callback.h"
#include "engine/draw/Renderer.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/placement/IMapObject.h"
#include "game/city/placement/InputHandlers.h"

// The visitors' saucer. It hops over the city, now and then it looks at a building that works, and the player can catch and throw it.
class Saucer : public Component, public IMapObject {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Map/Visitors/Saucer";
  static constexpr double SCAN_COOLDOWN = 20;  // seconds between two looks

  enum class State { flying, beam, controllingByUser, flyAway };

  State Doing() const { return state; }
  void FlyTo(Vector2 cell, float seconds = 0, Callback<> onArrival = {});  // in its own time; then it goes on by itself
  void ChooseTask();
  void FlyAway();  // for good
  void Scan();     // what is below, for some seconds
  void Hold(bool still);
  Vector2 Top() const { return Vector2(antenna->transform.Position()); }

  void Down();
  void Pull() { isPulled = state == State::controllingByUser; }  // to the finger
  void Up();
  void Tap();

  BaseInputHandler* InputHandler() const override { return handler.get(); }
  SortingLayer SortingLayerName() const override { return SortingLayer::UFO; }
  int SortingOrder() const override { return 1; }

  void OnCreate() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("body", body, Required);
    f("beam", beam, Required);
    f("antenna", antenna, Required);
    f("lampsOff", lampsOff, Required);
  }

 private:
  // A curve, in cells.
  struct Flight {
    Vector2 start, control, target;
    float seconds = 0, flown = 0;
    Ease ease = Ease::InOutQuad;
    Callback<> onArrival;
  };

  void SetState(State to);
  Vector2 Place() const;  // in cells
  Vector2 Clamped(Vector2 cell) const;
  void FlyNear();
  void FlyToBuilding();
  void StartFlight(Vector2 target, float slowness, Callback<> onArrival);
  void Fly(float seconds);
  void FollowFinger();
  float Wobble(float seconds);
  void ShowBeam(float share);
  Routine Blink();

  State state = State::flying;
  std::optional<Flight> flight;
  std::unique_ptr<BaseInputHandler> handler;
  Ref<SceneObject> body, beam, antenna;
  Ref<Renderer> lampsOff;  // over the burning ones
  Ref<Entity> lastScanBuilding;
  double lastScanTime = 0, scanEnd = 0, age = 0;
  Vector2 speed{0};  // map pixels a step
  float stepTime = 0, tilt = 0, beamShare = 0, wobbleShare = 0;
  bool isPaused = false;  // a window hides the city
  bool isHeld = false;    // somebody reads what it says
  bool isPulled = false;
};
