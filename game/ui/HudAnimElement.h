#pragma once
#include "engine/animate/Tween.h"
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
  void Show();
  void Hide();
  float EndsAfter() const { return delaySec + durationSec; }
  void SetCallback(std::function<void()> callback);  // once its movement is over

  void OnCreate() override { group = Object().Find<CanvasGroup>(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("side", side);
    f("distance", distancePixels);
    f("delay", delaySec);
    f("duration", durationSec);
    f("type", type);
  }

 private:
  void SlideTo(Vector2 place, Ease ease);
  void FadeTo(float alpha);
  void Begin(bool leaves);
  void Finish();
  Vector2 Home();

  Side2Move side = Side2Move::no;
  float distancePixels = 100, delaySec = 0, durationSec = 1;
  AnimHudType type = AnimHudType::both;
  Ref<CanvasGroup> group;
  std::optional<Vector2> startPosition;  // taken at the first slide
  Tween slide, fade;
  bool isLeaving = false;
  std::function<void()> whenOver;
};
