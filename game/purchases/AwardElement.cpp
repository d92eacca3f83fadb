/*
 * Moves one award picture in three phases: a short wait, a hop with a bounce, and a flight to the
 * counter. Fly only changes height and way through tweens; Place turns them into a position at
 * each update.
 */
#include "game/purchases/AwardElement.h"

#include "engine/base/Chance.h"
#include "game/assets/IconsManager.h"
#include "game/ui/UIController.h"

namespace {

constexpr float waitSeconds = 0.099f;
constexpr float hopHeight = 116, riseSeconds = 0.198f, fallSeconds = 0.429f;
constexpr float flightSeconds = 0.45f;

}  // namespace

void AwardElement::Init(const Resource& resource, Vector2 from, bool fromMap) {
  place = from;
  isOnMap = fromMap;
  IconsManager::SetResourceToIcon(icon.Get(), resource);
  Place();
}

void AwardElement::StartRelease(std::function<Vector2()> to, std::function<void()> onStartFly, std::function<void()> onEndFly) {
  destination = std::move(to);
  Start(Fly(std::move(onStartFly), std::move(onEndFly)));
}

// The callbacks are taken by value so that they live in the coroutine while it is suspended.
Routine AwardElement::Fly(std::function<void()> onStartFly, std::function<void()> onEndFly) {
  co_await Seconds(waitSeconds);
  // Called before the hop, so the next part follows 0.099 seconds later while this one is still in
  // the air.
  onStartFly();
  std::function<void(float)> hop = [this](float to) { height = to; };
  Tween rise = Tween::Value(0.f, hopHeight, riseSeconds, hop).BindTo(this);
  co_await rise;
  Tween fall = Tween::Value(hopHeight, 0.f, fallSeconds, hop).SetEase(Ease::OutBounce).BindTo(this);
  co_await fall;
  std::function<void(float)> move = [this](float to) { way = to; };
  Tween flight = Tween::Value(0.f, 1.f, flightSeconds * Chance::Between(0.7f, 1.3f), move).SetEase(Ease::InQuad).BindTo(this);
  co_await flight;
  onEndFly();
}

Vector2 AwardElement::Origin() const { return isOnMap ? UIController::Instance()->MakeCanvasFromMap(place) : place; }

// Start and end may both move while it flies: the map under the player's finger, the counter with the window.
void AwardElement::Place() {
  Vector2 from = Origin() + Vector2(0, height);
  // Until the flight begins the destination isn't asked for; Init already calls Place before
  // StartRelease has set it.
  Vector2 to = way > 0 ? destination() : from;
  // Halfway, x has covered 50 percent but y only about 29, as the cosine is 0.71; this bends the
  // path.
  float drop = std::cos(way * float(M_PI) / 2);
  Object().transform.SetPosition(Vector2(std::lerp(from.x, to.x, way), to.y + (from.y - to.y) * drop));
}
