#pragma once
#include "engine/animate/Ease.h"
#include "engine/base/Waits.h"
#include "engine/draw/Color.h"
#include "engine/scene/SceneObject.h"

class CanvasGroup;
class Graphic;
class RectTransform;
class Renderer;
class TweenMotion;

// A change that takes time, and the handle to it. The change itself lives until it is complete or killed.
//
//   Tween::Move(panel, {0, 40}, 0.3f).SetEase(Ease::OutBack).SetDelay(0.1f).OnComplete([this] { ShowPrice(); });
//   Tween::Sequence().Append(Tween::Scale(coin, 1.2f, 0.1f)).Append(Tween::Scale(coin, 1, 0.1f)).SetLoops(Tween::endless);
//
// It begins in the next frame, from the value that it finds then. Tweens of an object or component are bound to it: they end
// with it, without completing, but go on while it is inactive.
class Tween {
 public:
  static constexpr int endless = -1;
  enum class Loop { Restart, Yoyo };
  enum class PathKind { Straight, CatmullRom };

  Tween() = default;

  // Anything that has a value.
  template <class T>
  static Tween Value(T from, T to, float seconds, std::function<void(T)> set) {
    return Make(seconds, [from, to, set](float part) { set(Mix(from, to, part)); });
  }
  template <class T>
  static Tween To(std::function<T()> get, std::function<void(T)> set, T to, float seconds) {
    return MakeFromHere(seconds, [get, set, to]() -> Step {
      T from = get();
      return [from, to, set](float part) { set(Mix(from, to, part)); };
    });
  }

  static Tween Move(SceneObject& object, Vector2 to, float seconds);  // within its parent; an element's anchored position
  static Tween MoveX(SceneObject& object, float to, float seconds);
  static Tween MoveY(SceneObject& object, float to, float seconds);
  static Tween MoveInWorld(SceneObject& object, Vector2 to, float seconds);
  static Tween Scale(SceneObject& object, Vector2 to, float seconds);
  static Tween Scale(SceneObject& object, float to, float seconds) { return Scale(object, Vector2(to), seconds); }
  static Tween Rotate(SceneObject& object, float toDegrees, float seconds);  // 720 turns twice
  static Tween Resize(RectTransform& element, Vector2 toSizeDelta, float seconds);
  static Tween Fade(CanvasGroup& group, float toAlpha, float seconds);
  static Tween Fade(Graphic& graphic, float toAlpha, float seconds);
  static Tween Fade(Renderer& renderer, float toAlpha, float seconds);
  static Tween Tint(Graphic& graphic, Color to, float seconds);
  static Tween Tint(Renderer& renderer, Color to, float seconds);
  // Through the points in the world, at an even speed.
  static Tween Path(SceneObject& object, std::vector<Vector2> points, float seconds, PathKind kind = PathKind::CatmullRom,
                    int resolution = 10);
  // Back where it was at the end. `vibrations` are swings in all; `elasticity` is how far a punch swings to the other side.
  static Tween Shake(SceneObject& object, Vector2 strength, float seconds, int vibrations = 10);
  static Tween ShakeAngle(SceneObject& object, float degrees, float seconds, int vibrations = 10);
  static Tween PunchScale(SceneObject& object, Vector2 by, float seconds, int vibrations = 10, float elasticity = 1);

  static Tween Sequence();
  static Tween Wait(float seconds);

  // Members of a sequence, before it has begun.
  Tween& Append(Tween next);  // after all others
  Tween& Join(Tween beside);  // beside the one appended last
  Tween& Insert(float at, Tween member);
  Tween& AppendInterval(float seconds);
  Tween& AppendCallback(std::function<void()> call);

  Tween& SetEase(Ease to);
  Tween& SetDelay(float seconds);
  Tween& SetLoops(int times, Loop kind = Loop::Restart);
  Tween& SetUnscaled(bool to = true);         // goes on in a paused game
  Tween& BindTo(const Living* owner);         // ends with it, too; null ends it at once
  Tween& OnStep(std::function<void()> call);  // replaces the one before, like the others
  Tween& OnComplete(std::function<void()> call);
  Tween& OnKill(std::function<void()> call);  // at any end but the death of an owner
  template <class Owner, class Call>
  Tween& OnComplete(Owner* owner, Call call) {
    return OnComplete([owner = Ref<Owner>(owner), call] {
      if (owner) std::invoke(call, owner.Get());
    });
  }

  void Pause();
  void Resume();
  void Complete();  // at once, with its events; an endless one is only killed
  void Kill(bool complete = false);

  bool operator==(const Tween&) const = default;  // the same change
  bool IsActive() const;                          // neither complete nor killed
  bool IsPlaying() const;
  float Elapsed() const;  // without the delay

  static void KillAll(bool complete = false);
  static void KillAllOf(const Living* owner, bool complete = false);
  static void KillUnbound();  // those that end with nobody

  // Can be awaited. A killed one is over, too.
  bool IsOver() const { return !IsActive(); }
  void WakeWhenOver(RunWake wake) const;
  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  void await_resume() const {}

 private:
  friend TweenMotion;
  using Step = std::function<void(float)>;

  static Tween Make(float seconds, Step step);
  static Tween MakeFromHere(float seconds, std::function<Step()> begin);
  template <class T>
  static T Mix(const T& from, const T& to, float part) {
    if (part == 1) return to;
    if constexpr (std::is_integral_v<T>) return T(std::llround(from + (double(to) - double(from)) * part));
    else return from + (to + from * -1.f) * part;
  }

  explicit Tween(TweenMotion* motion);

  Ref<TweenMotion> motion;
};
