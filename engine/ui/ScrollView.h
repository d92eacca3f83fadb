#pragma once
#include "engine/ui/Scrollbar.h"

// Content that the finger moves behind a window onto it.
class ScrollView : public Component, public DragHandler, public WheelHandler {
 public:
  enum class Movement { Unrestricted, Elastic, Clamped };
  enum class BarVisibility { Permanent, AutoHide, AutoHideAndExpandViewport };

  BoundEvent<Vector2> OnValueChanged;  // the normalised position

  RectTransform* Content() const { return content.Get(); }
  void SetContent(RectTransform* to) { content = to; }
  RectTransform& ViewRect() const;  // the viewport, or its own rectangle without one
  bool Horizontal() const { return horizontal; }
  bool Vertical() const { return vertical; }
  void SetHorizontal(bool to) { horizontal = to; }
  void SetVertical(bool to) { vertical = to; }

  Vector2 NormalizedPosition() const;  // 0 at the left and at the bottom, 1 at the right and at the top
  void SetNormalizedPosition(Vector2 to);
  virtual void SetNormalizedPosition(float to, Axis axis);
  Vector2 Velocity() const { return velocity; }
  void SetVelocity(Vector2 to) { velocity = to; }
  void StopMovement() { velocity = Vector2(0); }
  bool IsDragging() const { return isDragging; }

  virtual void OnScroll(Vector2 delta);  // a step of the wheel

  void OnEnable() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void OnWheel(const PointerEvent& event) override;
  void OnDragPrepared(const PointerEvent& event) override;
  void OnDragBegin(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnDragEnd(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    f("content", content);
    f("viewport", viewport);
    f("horizontal", horizontal);
    f("vertical", vertical);
    f("movement", movement);
    f("elasticity", elasticity);
    f("inertia", inertia);
    f("decelerationRate", decelerationRate);
    f("scrollSensitivity", scrollSensitivity);
    f("horizontalBar", horizontalBar);
    f("verticalBar", verticalBar);
    f("horizontalBarVisibility", horizontalBarVisibility);
    f("verticalBarVisibility", verticalBarVisibility);
    f("onValueChanged", OnValueChanged);
  }

 protected:
  virtual void SetContentPosition(Vector2 anchored);
  virtual void UpdateScrollbars(Vector2 offset);
  void UpdateBounds();
  Vector2 OverscrollOffset(Vector2 delta) const;  // what would bring the content back into the view
  void RememberState();

  Ref<RectTransform> content, viewport;
  Ref<Scrollbar> horizontalBar, verticalBar;
  bool horizontal = true, vertical = true;
  Movement movement = Movement::Elastic;
  float elasticity = 0.1f;
  bool inertia = true;
  float decelerationRate = 0.135f;  // what is left of the speed after a second
  float scrollSensitivity = 1;
  BarVisibility horizontalBarVisibility = BarVisibility::Permanent, verticalBarVisibility = BarVisibility::Permanent;

  Vector2 velocity{0};
  bool isDragging = false, isScrolling = false;
  Vector2 pointerStart{0}, contentStart{0};
  Rect viewBounds, contentBounds;  // both in the view rectangle's space
  Vector2 previousPosition{0};
  Rect previousViewBounds, previousContentBounds;
};
constexpr auto NamesOf(ScrollView::Movement) {
  using enum ScrollView::Movement;
  return Names<ScrollView::Movement>({{"unrestricted", Unrestricted}, {"elastic", Elastic}, {"clamped", Clamped}});
}
constexpr auto NamesOf(ScrollView::BarVisibility) {
  using enum ScrollView::BarVisibility;
  return Names<ScrollView::BarVisibility>({{"permanent", Permanent}, {"autoHide", AutoHide}, {"autoHideAndExpandViewport", AutoHideAndExpandViewport}});
}
