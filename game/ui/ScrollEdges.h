#pragma once
#include "engine/animate/Tween.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/ScrollView.h"

// The end at which a strip holds on to its view.
enum class HoldPosition { First, Last };

// A picture that covers the edge of a strip.
class FadeElement : public Component {
 public:
  void DoFade(bool isHidden, bool immediately);

 private:
  std::optional<bool> hidden;
  Tween tweener;
};

// Lets the edges of a strip fade as long as there is more to see there. The first edge is the left or the lower one. It follows the
// scroll view beside it, or whoever calls SetHoldPos().
class FadeContainer : public Component {
 public:
  void Init(HoldPosition holdPosition) { SetHoldPos(holdPosition, true); }
  void SetHoldPos(HoldPosition holdPosition, bool immediately);
  void SetActive(bool to);

  void OnEnable() override;
  void OnDisable() override { moves.End(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("first", FirstFade, Required);
    f("last", LastFade, Required);
  }

 private:
  void Follow(ScrollView& view, Vector2 position);

  Ref<FadeElement> FirstFade, LastFade;
  HoldPosition curHold = HoldPosition::Last;
  Subscription moves;
};
