/*
 * Moves the saucer over the city and lets the player catch, drag and throw it. Left alone, it
 * follows one curve after another: at the end of each, Fly calls what the flight was started for,
 * or else ChooseTask picks the next. A flight to a building ends in a scan, which OnUpdate ends by
 * the saucer's own clock. Down drops the flight and hands the movement to FollowFinger, until the
 * saucer has come to rest and goes back to flying. FlyAway is the way out, and its flight ends by
 * destroying the object.
 */
#include "game/features/events/Saucer.h"

#include "engine/animate/Tween.h"
#include "engine/base/Chance.h"
#include "engine/input/Input.h"
#include "game/assets/AudioController.h"
#include "game/assets/AudioEmitter.h"
#include "game/base/AtStart.h"
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/features/events/SaucerController.h"
#include "game/features/events/SaucerSign.h"
#include "game/features/events/SaucerTutorials.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr float step = 1.f / 60;  // of what a finger does with it
constexpr float indent = 360;     // from the edge of the land, in map pixels
constexpr float reach = 60;       // it doesn't move for a finger that is nearer
constexpr float lowestSpeed = 0.1f;
constexpr Vector2 aboveRoof{-6, -6};  // cells

class SaucerInputHandler : public BaseInputHandler {
 public:
  explicit SaucerInputHandler(Saucer& saucer) : saucer(saucer) {}

  void Down() override { saucer.Down(); }
  void Up(bool) override { saucer.Up(); }
  void OnClick() override { saucer.Tap(); }
  bool OnDragBegin() override { return true; }
  // The handler passes on no position, because FollowFinger reads the pointer itself at each step.
  void OnDrag(Vector2) override { saucer.Pull(); }

 private:
  Saucer& saucer;
};

// It bends to a random side, by a quarter to the whole of its length.
Vector2 ControlPoint(Vector2 start, Vector2 end) {
  Vector2 way = end - start;
  bool isStraight = way.x == 0 || way.y == 0;
  // A way of (4, 2) gives the direction of (1, -2), which is at right angles to it. Along an axis
  // a diagonal is taken instead, which also avoids dividing by a y of zero.
  Vector2 aside = glm::normalize(isStraight ? Vector2(1, 1) : Vector2(1, -way.x / way.y));
  float side = Chance::Fraction() < 0.5 ? -1.f : 1.f;
  return (start + end) / 2.f + aside * side * glm::length(way) * Chance::Between(0.25f, 1.f);
}

bool IsWorthALook(const Entity& entity) {
  auto& building = entity.Data->buildingData;
  return building && (building->type == BuildingType::Factory || building->type == BuildingType::Business);
}

}  // namespace

void Saucer::OnCreate() {
  handler = std::make_unique<SaucerInputHandler>(*this);
  auto& windows = Windows();
  windows.OnCameraStop.On(this, [this] { isPaused = true; });
  windows.OnCameraStart.On(this, [this] { isPaused = false; });
  ShowBeam(0);
  AudioEmitter::CreateAndAttach(Object()).LoopWithInterval(AudioClipType::UfoIdleLoop, 30, 15);
  Start(Blink());
}

// Up to three times, then they burn for a while.
Routine Saucer::Blink() {
  constexpr float half = 0.15f;
  while (true) {
    for (int blinks = Chance::Below(4); blinks > 0; --blinks) {
      Tween::Fade(*lampsOff, 1, half);
      co_await Seconds(half);
      Tween::Fade(*lampsOff, 0, half);
      co_await Seconds(half);
    }
    co_await Seconds(Chance::Between(0.f, 5.f));
  }
}

void Saucer::SetState(State to) {
  // Only a change of state goes on to the sounds, so setting the same state again is silent.
  if (std::exchange(state, to) == to) return;
  if (state == State::flying) AudioController::TryPlaySound(AudioClipType::UfoMove);
  if (state == State::controllingByUser) AudioController::TryPlaySound(AudioClipType::UfoIdleLoop);
}

Vector2 Saucer::Place() const { return MapUtils::MakeFloatIsometricFromPixels(Vector2(Object().transform.LocalPosition())); }

Vector2 Saucer::Clamped(Vector2 cell) const {
  Rect land = MapController::Instance()->Map->Background().Rect;
  // The land is an upright rectangle in pixels but not in cells, so the limits are applied there.
  // Land from 0 to 4000 leaves 360 to 3640.
  Vector2 place(MapUtils::MakePixelsFromFloatIsometric(cell));
  return MapUtils::MakeFloatIsometricFromPixels(glm::clamp(place, land.Min() + indent, land.Max() - indent));
}

void Saucer::StartFlight(Vector2 target, float slowness, Callback<> onArrival) {
  Vector2 start = Place(), control = ControlPoint(start, target);
  // Half the way round this triangle stands for the length of the curve. With sides of 3, 3 and 4
  // cells and a slowness of 0.5 the flight takes 10.1 * 0.5 * 0.5 = 2.525 seconds. The added 0.1
  // keeps the time above zero when start and target are the same, since Fly divides by it.
  float length = glm::distance(start, control) + glm::distance(control, target) + glm::distance(target, start);
  // A flight that was still under way is replaced, and its onArrival is never called.
  flight = Flight{start, control, target, (length + 0.1f) * slowness * 0.5f};
  flight->onArrival = std::move(onArrival);
}

void Saucer::FlyTo(Vector2 cell, float seconds, Callback<> onArrival) {
  if (state == State::flyAway) return;
  SetState(State::flying);
  StartFlight(Clamped(cell), 0.2f, std::move(onArrival));
  // A given time replaces the one derived from the length.
  if (seconds > 0) flight->seconds = seconds, flight->ease = Ease::OutBack;
}

// Mostly it hops. Sometimes it wants to know what people are doing, and once in a while it sees the other end of the city.
void Saucer::ChooseTask() {
  if (state == State::flyAway || state == State::controllingByUser) return;
  SetState(State::flying);
  if (Chance::Fraction() < 0.01) {
    Rect land = MapController::Instance()->Map->Background().Rect;
    Vector2 place = land.Min() + land.Size() * Vector2(Chance::Fraction(), Chance::Fraction());
    return StartFlight(Clamped(MapUtils::MakeFloatIsometricFromPixels(place)), 1, {});
  }
  // The cooldown runs from the start of the last look, and lastScanTime begins at 0, so a new
  // saucer hops for its first 20 seconds before it can choose a building.
  if (Chance::Fraction() < 0.5 && age > lastScanTime + SCAN_COOLDOWN) return FlyToBuilding();
  FlyNear();
}

void Saucer::FlyNear() { StartFlight(Clamped(Place() + Vector2(Chance::Between(-6.f, 6.f), Chance::Between(-6.f, 6.f))), 0.5f, {}); }

void Saucer::FlyToBuilding() {
  std::vector<Entity*> candidates;
  for (auto& entity : MapController::Instance()->Map->Entities()) {
    if (entity && IsWorthALook(*entity)) candidates.push_back(entity.Get());
  }
  if (candidates.empty()) return FlyNear();
  auto draw = [&] { return candidates[size_t(Chance::Below(int(candidates.size())))]; };
  Entity* building = draw();
  // One more draw makes a repeat rarer: with four candidates 1 in 16 instead of 1 in 4. Drawing
  // until it differs would never end with a single candidate.
  if (building == lastScanBuilding.Get()) building = draw();
  lastScanBuilding = building;
  StartFlight(building->IsometricData->Position().ToVector2() + aboveRoof, 0.4f, {this, &Saucer::Scan});
}

void Saucer::Scan() {
  lastScanTime = age;
  scanEnd = age + Chance::Between(5.f, 7.f);
  SetState(State::beam);
}

// Upwards, and out of sight.
void Saucer::FlyAway() {
  SetState(State::flyAway);
  isPulled = false;
  auto& camera = *MapController::Instance()->CameraBehaviour;
  Vector2 target = Vector2(Object().transform.LocalPosition()) + Vector2(0, camera.View().height * 2);
  // A control point halfway makes the curve a straight line. The target isn't clamped, because the
  // saucer has to leave the land.
  Vector2 start = Place(), end = MapUtils::MakeFloatIsometricFromPixels(target);
  flight = Flight{start, (start + end) / 2.f, end, 2, 0, Ease::InBack, {this, [this] { Object().Destroy(); }}};
}

void Saucer::OnUpdate() {
  // The age stands still too, so a scan and its cooldown wait until the city is shown again.
  if (isPaused) return;
  float time = FrameTime::Delta();
  age += time;
  // Holding it still stops its flights and the end of a scan, but not its departure.
  bool isBusy = isHeld && state != State::flyAway;
  if (state == State::beam && age > scanEnd && !isBusy) ChooseTask();
  if (flight && !isBusy) Fly(time);
  // Fixed steps make the finger's pull independent of the frame rate: a frame of 0.04 seconds
  // makes two steps and leaves about 0.007 for the next.
  for (stepTime += time; stepTime >= step; stepTime -= step) FollowFinger();
  // The beam opens or closes by 2 a second, so fully in half a second.
  ShowBeam(beamShare + std::clamp((state == State::beam ? 1.f : 0.f) - beamShare, -time * 2, time * 2));
  // Only the body bobs and tilts. The object keeps its place, from which the flights start.
  body->transform.SetLocalPosition(Vector2(0, 8 * std::sin(float(age) * 2)));
  body->transform.SetLocalAngle(tilt + Wobble(time));
}

// As long as somebody holds it, and a moment longer. In degrees.
float Saucer::Wobble(float seconds) {
  // The turn is 300 degrees a second in radians, one swing in 1.2 seconds. The share takes 0.3
  // seconds to grow to the full width or to fade.
  constexpr float width = 5.7f, turn = float(M_PI) * 300 / 180, calmsDown = 0.3f;
  bool isInHand = state == State::controllingByUser && Input::IsPressed();
  wobbleShare = std::clamp(wobbleShare + (isInHand ? seconds : -seconds) / calmsDown, 0.f, 1.f);
  return wobbleShare * width * std::sin(turn * float(age));
}

void Saucer::Fly(float seconds) {
  flight->flown = std::min(flight->flown + seconds, flight->seconds);
  float t = Eased(flight->ease, flight->flown / flight->seconds), left = 1 - t;
  // Halfway along, the start and the target weigh a quarter each and the control point a half. An
  // ease that overshoots takes t past 0 or 1, and the curve simply goes on.
  Vector2 cell = left * left * flight->start + 2 * t * left * flight->control + t * t * flight->target;
  Object().transform.SetLocalPosition(Vector2(MapUtils::MakePixelsFromFloatIsometric(cell)));
  if (flight->flown < flight->seconds) return;
  // The flight is emptied before the callback runs, because that or ChooseTask may start a new
  // one, which clearing it afterwards would wipe out.
  auto onArrival = std::exchange(flight, {})->onArrival;
  if (onArrival) onArrival();
  else ChooseTask();
}

void Saucer::Down() {
  if (state == State::flyAway) return;
  flight.reset();
  isPulled = false;
  // Without this the speed of an earlier throw would carry on under the finger.
  speed = Vector2(0);
  SetState(State::controllingByUser);
}

void Saucer::Up() {
  isPulled = false;
  // After a throw the state is still controllingByUser, and FollowFinger lets the saucer glide.
  // This is for one that was sent flying while the finger was down.
  if (state == State::flying) FlyNear();
}

void Saucer::Hold(bool still) {
  isHeld = still;
  // An interrupted flight is still there and goes on by itself. Only without one does it need a
  // new task.
  if (!still && !flight && state == State::flying) ChooseTask();
}

// Before the player has been to their maps he understands nothing.
void Saucer::Tap() {
  if (state == State::flyAway) return;
  if (!SaucerController::IsExpeditionRunning()) return SaucerSign::Open(*this);
  TutorialController::Instance()->StartTutorial(std::make_shared<UfoUnknownMessageTutorial>(), true, true);
}

// It follows the finger, and brakes when that has let go. At the edge of the land it bounces.
void Saucer::FollowFinger() {
  if (state != State::controllingByUser) {
    tilt *= 0.9f;
    return;
  }
  auto& camera = *MapController::Instance()->CameraBehaviour;
  Vector2 place(Object().transform.Position());
  Vector2 way = camera.Camera().ScreenToWorld(Input::PointerPosition()) - place;
  // It heads for three times the distance a second and takes up a fifth of the difference at each
  // step. A finger 200 pixels away asks for 10 a step, so from rest the speed is 2, then 3.6.
  if (isPulled && glm::length(way) > reach) speed += (way * step * 3.f - speed) / 5.f;
  else speed -= speed / (isPulled ? 10.f : 50.f);
  Rect land = MapController::Instance()->Map->Background().Rect;
  for (int axis : {0, 1}) {
    bool isBefore = place[axis]<land.Min()[axis] + indent, isBehind = place[axis]> land.Max()[axis] - indent;
    // It turns round only while moving outwards. Otherwise a saucer beyond the limit would turn at
    // each step and never get back.
    if ((isBefore && speed[axis] < 0) || (isBehind && speed[axis] > 0)) speed[axis] = -speed[axis];
  }
  Object().transform.SetPosition(place + speed);
  tilt += (std::clamp(-speed.x, -26.f, 26.f) - tilt) / 5;
  bool isAtRest = !isPulled && !Input::IsPressed() && std::abs(speed.x) < lowestSpeed && std::abs(speed.y) < lowestSpeed;
  if (!isAtRest) return;
  // This has to come first, as ChooseTask does nothing while the state is controllingByUser.
  SetState(State::flying);
  ChooseTask();
}

void Saucer::ShowBeam(float share) {
  beamShare = share;
  beam->SetActive(share > 0);
  beam->transform.SetLocalScale({share, 1, 1});
}

static const AtStart component([] { ComponentClass::Register<Saucer>("Saucer"); });
