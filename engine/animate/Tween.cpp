/*
 * Builds tweens and steers them through handles. A factory adds a TweenMotion with a function that
 * is run only when the tween begins; it reads the starting value and returns the step that is then
 * called with the eased share of the change. The setters and controls write to that motion, and do
 * nothing if the handle has none. A sequence takes the motions of its members out of the common
 * list and plays them itself, so they have to be set up before they are added.
 */
#include "engine/animate/Tween.h"

#include "engine/animate/TweenMotion.h"
#include "engine/base/Chance.h"
#include "engine/draw/Renderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Graphic.h"

namespace {

Vector2 PlaceOf(const SceneObject& object) { return RectTransform::PlaceOf(object); }
void Put(SceneObject& object, Vector2 place) { RectTransform::Put(object, place); }

// The bound object lives as long as its tween is asked for steps.
template <class Target, class T>
Tween Towards(Target& target, T (*get)(const Target&), void (*set)(Target&, T), T to, float seconds) {
  // Both functions hold the target by reference. The binding makes AdvanceAll finish the motion,
  // rather than advance it, once the target is dead.
  return Tween::To<T>([&target, get] { return get(target); }, [&target, set](T value) { set(target, value); }, to, seconds).BindTo(&target);
}

template <class Target>
Tween FadeTo(Target& target, float to, float seconds) {
  // The colour is read afresh at each step and only its alpha replaced, so a change of the other
  // parts in the meantime is kept.
  return Towards<Target, float>(
      target, [](const Target& on) { return on.GetColor().a; },
      [](Target& on, float alpha) { on.SetColor(on.GetColor().WithAlpha(alpha)); }, to, seconds);
}

// Sets the whole colour with its alpha. If a fade runs on the same target, the one that steps
// later in the frame decides the alpha.
template <class Target>
Tween TintTo(Target& target, Color to, float seconds) {
  return Towards<Target, Color>(
      target, [](const Target& on) { return on.GetColor(); }, [](Target& on, Color color) { on.SetColor(color); }, to, seconds);
}

// A curve through its points, walked at an even speed.
class Curve {
 public:
  // Needs at least one point. Each stretch between two points is sampled in `resolution` places; a
  // straight one needs only its end, because the formula gives exactly `to` when t is 1.
  Curve(const std::vector<Vector2>& points, Tween::PathKind kind, int resolution) {
    Add(points.front());
    for (size_t i = 0; i + 1 < points.size(); ++i) {
      Vector2 from = points[i], to = points[i + 1];
      // The first and last stretch lack a neighbour, so one is mirrored: from (0, 0) to (10, 0)
      // they are (-10, 0) and (20, 0), which makes a lone stretch straight.
      Vector2 before = i > 0 ? points[i - 1] : from * 2.f - to, after = i + 2 < points.size() ? points[i + 2] : to * 2.f - from;
      int steps = kind == Tween::PathKind::Straight ? 1 : resolution;
      for (int step = 1; step <= steps; ++step) {
        float t = float(step) / float(steps);
        Add(0.5f * (2.f * from + (to - before) * t + (2.f * before - 5.f * from + 4.f * to - after) * (t * t) +
                    (3.f * from - before - 3.f * to + after) * (t * t * t)));
      }
    }
  }

  // Looks for the first place at or beyond the wanted distance and mixes it with the one before.
  // With lengths 0, 10 and 40, a part of 0.5 is a distance of 20, a third of the way from the
  // second place to the last.
  Vector2 At(float part) const {
    float way = part * lengths.back();
    size_t next = size_t(std::ranges::lower_bound(lengths, way) - lengths.begin());
    // An ease such as InBack or OutBack goes below 0 or above 1; the walk then waits at the first
    // or last place.
    if (next == 0) return places.front();
    if (next == places.size()) return places.back();
    float step = lengths[next] - lengths[next - 1];
    return glm::mix(places[next - 1], places[next], step > 0 ? (way - lengths[next - 1]) / step : 1);
  }

 private:
  void Add(Vector2 place) {
    // Has to be measured before the place is added, or it would be the distance of the place to
    // itself. The lengths never fall, as the binary search in At requires.
    lengths.push_back(places.empty() ? 0 : lengths.back() + glm::distance(places.back(), place));
    places.push_back(place);
  }

  std::vector<Vector2> places;
  std::vector<float> lengths;
};

// Jumps that get smaller, each in a direction of its own.
std::function<Vector2(float)> Shaking(Vector2 strength, int vibrations) {
  // Begins and ends with no offset, so the object starts and stops where it stood. There are thus
  // two entries at least, which the index below relies on.
  std::vector<Vector2> jumps{{0, 0}};
  for (int i = 0; i < vibrations; ++i) {
    // The strength falls evenly: ten vibrations have 1, 0.9 and so on down to 0.1 of it.
    float angle = Chance::Between(0.f, 6.2832f), left = 1 - float(i) / float(vibrations);
    jumps.push_back(strength * Vector2(std::cos(angle), std::sin(angle)) * left);
  }
  jumps.push_back({0, 0});
  return [jumps](float part) {
    float at = part * float(jumps.size() - 1);
    // At a part of 1 `at` is the last index, which has no successor. Held one lower, the mix gets
    // 1 and yields the last entry.
    size_t i = std::min(size_t(at), jumps.size() - 2);
    return glm::mix(jumps[i], jumps[i + 1], at - float(i));
  };
}

float Punched(float part, int vibrations, float elasticity) {
  float swing = std::sin(part * 3.14159265f * float(vibrations)) * (1 - part);
  return swing < 0 ? swing * elasticity : swing;
}

}  // namespace

Tween::Tween(TweenMotion* motion) : motion(motion) {}

// For changes that need no starting value. The step may be empty, as for a wait or a sequence;
// GoTo checks for that.
Tween Tween::Make(float seconds, Step step) {
  return MakeFromHere(seconds, [step] { return step; });
}

Tween Tween::MakeFromHere(float seconds, std::function<Step()> begin) {
  auto& motion = TweenMotion::Add();
  // A negative time counts as 0, and GoTo shows a tween of no length at its end.
  motion.seconds = std::max(seconds, 0.f);
  motion.begin = std::move(begin);
  return Tween(&motion);
}

Tween Tween::Move(SceneObject& object, Vector2 to, float seconds) {
  return Towards<SceneObject, Vector2>(object, PlaceOf, Put, to, seconds);
}

Tween Tween::MoveX(SceneObject& object, float to, float seconds) {
  return Towards<SceneObject, float>(
      object, [](const SceneObject& on) { return PlaceOf(on).x; },
      [](SceneObject& on, float x) {
        // The other coordinate is read anew at each step, so MoveX and MoveY can run side by side
        // on one object.
        Put(on, {x, PlaceOf(on).y});
      },
      to, seconds);
}

Tween Tween::MoveY(SceneObject& object, float to, float seconds) {
  return Towards<SceneObject, float>(
      object, [](const SceneObject& on) { return PlaceOf(on).y; },
      [](SceneObject& on, float y) {
        Put(on, {PlaceOf(on).x, y});
      },
      to, seconds);
}

Tween Tween::MoveInWorld(SceneObject& object, Vector2 to, float seconds) {
  return Towards<SceneObject, Vector2>(
      object, [](const SceneObject& on) { return Vector2(on.transform.Position()); },
      [](SceneObject& on, Vector2 place) { on.transform.SetPosition(place); }, to, seconds);
}

Tween Tween::Scale(SceneObject& object, Vector2 to, float seconds) {
  return Towards<SceneObject, Vector2>(
      object, [](const SceneObject& on) { return Vector2(on.transform.LocalScale()); },
      [](SceneObject& on, Vector2 scale) { on.transform.SetLocalScale(Vector3(scale, on.transform.LocalScale().z)); }, to, seconds);
}

// Mixes the angles as plain numbers and doesn't look for the shorter way: from 350 to 10 it turns
// back by 340 degrees.
Tween Tween::Rotate(SceneObject& object, float toDegrees, float seconds) {
  return Towards<SceneObject, float>(
      object, [](const SceneObject& on) { return on.transform.LocalAngles().z; },
      [](SceneObject& on, float angle) { on.transform.SetLocalAngle(angle); }, toDegrees, seconds);
}

Tween Tween::Resize(RectTransform& element, Vector2 toSizeDelta, float seconds) {
  return Towards<RectTransform, Vector2>(
      element, [](const RectTransform& on) { return on.SizeDelta(); }, [](RectTransform& on, Vector2 size) { on.SetSizeDelta(size); },
      toSizeDelta, seconds);
}

Tween Tween::Fade(CanvasGroup& group, float toAlpha, float seconds) {
  return Towards<CanvasGroup, float>(
      group, [](const CanvasGroup& on) { return on.Alpha(); }, [](CanvasGroup& on, float alpha) { on.SetAlpha(alpha); }, toAlpha, seconds);
}

Tween Tween::Fade(Graphic& graphic, float toAlpha, float seconds) { return FadeTo(graphic, toAlpha, seconds); }
Tween Tween::Fade(Renderer& renderer, float toAlpha, float seconds) { return FadeTo(renderer, toAlpha, seconds); }
Tween Tween::Tint(Graphic& graphic, Color to, float seconds) { return TintTo(graphic, to, seconds); }
Tween Tween::Tint(Renderer& renderer, Color to, float seconds) { return TintTo(renderer, to, seconds); }

Tween Tween::Path(SceneObject& object, std::vector<Vector2> points, float seconds, PathKind kind, int resolution) {
  return MakeFromHere(seconds,
                      [&object, points, kind, resolution]() mutable -> Step {
                        // The path starts where the object is when the tween begins, not when it
                        // is made. This also gives the curve its first point if the caller passed
                        // none.
                        points.insert(points.begin(), Vector2(object.transform.Position()));
                        // The curve is sampled once, here, and kept by the step. Its even speed is
                        // still reshaped by the ease, which is OutQuad unless another is set.
                        return [&object, curve = Curve(points, kind, resolution)](float part) {
                          object.transform.SetPosition(curve.At(part));
                        };
                      })
      .BindTo(&object);
}

Tween Tween::Shake(SceneObject& object, Vector2 strength, float seconds, int vibrations) {
  // The jumps fade by themselves, so the ease is linear; the usual OutQuad would hurry through the
  // first ones.
  return MakeFromHere(seconds,
                      [&object, strength, vibrations]() -> Step {
                        // Offsets are added to the place found at the beginning, never to the
                        // current one, so no error builds up, but other moves of the object are
                        // overwritten. The jumps are drawn once; further loops repeat them.
                        return [&object, from = PlaceOf(object), shaking = Shaking(strength, vibrations)](float part) {
                          Put(object, from + shaking(part));
                        };
                      })
      .SetEase(Ease::Linear)
      .BindTo(&object);
}

Tween Tween::ShakeAngle(SceneObject& object, float degrees, float seconds, int vibrations) {
  return MakeFromHere(seconds,
                      [&object, degrees, vibrations]() -> Step {
                        float from = object.transform.LocalAngles().z;
                        // Only x is used, so each jump is the cosine of a random angle times the
                        // falling strength, to either side.
                        return [&object, from, shaking = Shaking({degrees, 0}, vibrations)](float part) {
                          object.transform.SetLocalAngle(from + shaking(part).x);
                        };
                      })
      .SetEase(Ease::Linear)
      .BindTo(&object);
}

Tween Tween::PunchScale(SceneObject& object, Vector2 by, float seconds, int vibrations, float elasticity) {
  return MakeFromHere(seconds,
                      [&object, by, vibrations, elasticity]() -> Step {
                        Vector3 from = object.transform.LocalScale();
                        return [&object, from, by, vibrations, elasticity](float part) {
                          Vector2 more = part == 1 ? Vector2(0) : by * Punched(part, vibrations, elasticity);
                          object.transform.SetLocalScale(from + Vector3(more, 0));
                        };
                      })
      .SetEase(Ease::Linear)
      .BindTo(&object);
}

// Has no length of its own; each insertion extends it as needed.
Tween Tween::Sequence() { return Make(0, nullptr).SetEase(Ease::Linear); }

Tween Tween::Wait(float seconds) { return Make(seconds, nullptr); }

// Starts at the present end of the whole. After a member of 0.3 seconds joined by one of 0.5, the
// next begins at 0.5.
Tween& Tween::Append(Tween next) { return Insert(motion ? motion->seconds : 0, next); }

// Takes the start of the member added last, however it was added. That start includes the member's
// delay, and the delay of `beside` comes on top.
Tween& Tween::Join(Tween beside) { return Insert(motion && !motion->members.empty() ? motion->members.back().at : 0, beside); }

Tween& Tween::Insert(float at, Tween member) {
  // Take yields null for a tween that already belongs to a sequence, and Insert ignores it. If
  // this handle has no motion, the member isn't taken and plays by itself.
  if (motion && member.motion) motion->Insert(at, TweenMotion::Take(*member.motion));
  return *this;
}

Tween& Tween::AppendInterval(float seconds) { return Append(Wait(seconds)); }
// A member of no length, whose completion is the call.
Tween& Tween::AppendCallback(std::function<void()> call) { return Append(Wait(0).OnComplete(std::move(call))); }

// Shapes the step of a single tween. A sequence passes plain time to its members, and each applies
// its own ease.
Tween& Tween::SetEase(Ease to) {
  if (motion) motion->ease = to;
  return *this;
}

// Waited for once, before the first round, not between rounds.
Tween& Tween::SetDelay(float seconds) {
  if (motion) motion->delay = seconds;
  return *this;
}

Tween& Tween::SetLoops(int times, Loop kind) {
  if (!motion) return *this;
  // With 0 loops Finish wouldn't count the end as reached: no final value and no OnComplete. Any
  // negative number is endless.
  motion->loops = times == 0 ? 1 : times;
  motion->loop = kind;
  return *this;
}

Tween& Tween::SetUnscaled(bool to) {
  if (motion) motion->isUnscaled = to;
  return *this;
}

Tween& Tween::BindTo(const Living* owner) {
  if (!motion) return *this;
  // Owners add up, and the death of any one of them ends the tween.
  if (owner) motion->owners.push_back(owner->GetHandle());
  else motion->Finish(false);
  return *this;
}

Tween& Tween::OnStep(std::function<void()> call) {
  if (motion) motion->onStep = std::move(call);
  return *this;
}

Tween& Tween::OnComplete(std::function<void()> call) {
  if (motion) motion->onComplete = std::move(call);
  return *this;
}

Tween& Tween::OnKill(std::function<void()> call) {
  if (motion) motion->onKill = std::move(call);
  return *this;
}

void Tween::Pause() {
  // Time stands still for the tween, but AdvanceAll still ends it when an owner dies. A sequence
  // doesn't look at this flag in its members.
  if (motion) motion->isPaused = true;
}

void Tween::Resume() {
  if (motion) motion->isPaused = false;
}

void Tween::Complete() { Kill(true); }

void Tween::Kill(bool complete) {
  // Completing runs a last step, which may refer to an owner, so it is only allowed while all
  // owners live.
  if (motion) motion->Finish(complete && motion->IsActive());
}

bool Tween::IsActive() const { return motion && motion->IsActive(); }
// Also true while the delay is running.
bool Tween::IsPlaying() const { return IsActive() && !motion->isPaused; }
float Tween::Elapsed() const { return motion ? motion->Elapsed() : 0; }

void Tween::KillAll(bool complete) {
  // Goes through a copy of the list, because callbacks may end or add tweens. Those added
  // meanwhile are left alone.
  for (auto& motion : TweenMotion::All()) Tween(motion.Get()).Kill(complete);
}

void Tween::KillAllOf(const Living* owner, bool complete) {
  // Unlike in BindTo, the owner must not be null.
  auto handle = owner->GetHandle();
  for (auto& motion : TweenMotion::All()) {
    auto isOwner = [&](auto& one) { return one.place == handle.place && one.generation == handle.generation; };
    // A sequence has the owners of all its members, so it ends as a whole if just one of them
    // belongs to this owner.
    if (motion && std::ranges::any_of(motion->owners, isOwner)) Tween(motion.Get()).Kill(complete);
  }
}

void Tween::KillUnbound() {
  for (auto& motion : TweenMotion::All()) {
    // A sequence counts as unbound only if none of its members brought an owner.
    if (motion && motion->owners.empty()) Tween(motion.Get()).Kill();
  }
}

void Tween::WakeWhenOver(RunWake wake) const {
  // Finish makes the call. Without a motion nothing is kept, so ask IsOver first, as await_ready
  // does.
  if (motion) motion->waiting.push_back(wake);
}
