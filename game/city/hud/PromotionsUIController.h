#pragma once
#include "engine/base/Clock.h"
#include "game/ui/SmoothScroller.h"

// The strip at the side of the HUD that carries the buttons of promotions and leaderboards, the newest on top. With more than fit, two
// arrows step through it; a short one stands in the middle. It glides to whatever has something to say out of sight, and then back to the newest.
class PromotionsUIController : public Component {
 public:
  Event<> OnClearTooltips;  // the buttons take their speech bubbles back
  Event<> OnBeginDrag;

  bool IsScrollEnabled() const;
  // The player has just moved it himself, and goes on looking.
  bool IsBrowsed() const { return FrameTime::Now() < browsedUntil; }
  bool SmoothScrollTo(const RectTransform& button);  // false if it is in view anyway
  void ClearTooltips() { OnClearTooltips.Raise(); }
  void OnPromotionStatusChanged(bool isOver);
  void OnButtonUpClick() { Step(TwoDirectionsSmoothScroller::ScrollDirection::Forward); }
  void OnButtonDownClick() { Step(TwoDirectionsSmoothScroller::ScrollDirection::Backward); }

  void OnCreate() override;
  void OnStart() override { Refresh(); }
  void OnUpdate() override;
  void OnChildrenChanged() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("scrollView", scrollRect, Required);
    f("up", buttonUp, Required);
    f("down", buttonDown, Required);
    f("background", background, Required);
    f("duration", duration);
  }

 private:
  void Browse();
  void Step(TwoDirectionsSmoothScroller::ScrollDirection direction);
  void Refresh();
  Routine GoBackToNewest();

  Ref<ScrollView> scrollRect;
  Ref<SceneObject> buttonUp, buttonDown, background;
  float duration = 0.1f;
  Vector2 scrollRectLocalOriginPosition{0};
  Ref<TwoDirectionsSmoothScroller> scrollController;
  bool wasDragging = false, isSpeaking = false;
  bool hasGlided = false;  // to one that speaks, and not back yet
  double browsedUntil = 0;
};
