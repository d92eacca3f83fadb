#pragma once
#include "engine/animate/Tween.h"
#include "engine/base/Callback.h"
#include "engine/ui/CanvasGroup.h"

enum class Side2Move { no, right, left, up, down };
constexpr auto NamesOf(Side2Move) {
  using enum Side2Move;
  return Names<Side2Move>({{"no", no}, {"right", right}, {"left", left}, {"up", up}, {"down", down}});
}
enum class AnimHudType { both, move, alpha };
constexpr auto NamesOf(AnimHudType) {
  using enum AnimHudType;
  return Names<AnimHudType>({{"both", both}, {"move", move}, {"alpha", alpha}});
}

// A part of the HUD that slides out to its side when building mode begins or ends, and back.
class HUDAnimElement : public Component {
 public:
  virtual void Show();
  virtual void Hide(bool immediately = false);
  float EndsAfter() const { return delaySec + durationSec; }
  void SetCallback(Callback<> callback);  // once its movement is over

  void OnCreate() override { group = Object().Find<CanvasGroup>(); }
  void OnStart() override { Home(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("side", side);
    f("distance", distancePixels);
    f("delay", delaySec);
    f("duration", durationSec);
    f("type", type);
  }

 protected:
  void Begin(bool leaves);
  void FadeTo(float alpha);
  void EndWith(Tween& last) { last.OnComplete(this, &HUDAnimElement::Finish); }

  float distancePixels = 100, delaySec = 0, durationSec = 1;
  Tween slide, fade;  // or whatever moves it

 private:
  void SlideTo(Vector2 place, Ease ease);
  void Finish();
  void SetTouchable(bool to);
  Vector2 Home();

  Side2Move side = Side2Move::no;
  AnimHudType type = AnimHudType::both;
  Ref<CanvasGroup> group;
  std::optional<Vector2> startPosition;  // taken before anything can move it
  bool isLeaving = false;
  Callback<> whenOver;
};
