#pragma once
#include "engine/ui/Scrollbar.h"

// Content that the finger moves behind a window onto it.
class ScrollView : public Component, public DragHandler, public WheelHandler {
 public:
  enum class Movement { Unrestricted, Elastic, Clamped };
  enum class BarVisibility { Permanent, AutoHide, AutoHideAndExpandViewport };

  BoundEvent<Vector2> OnValueChanged;  // with the normalised position

  RectTransform* Content() const { return content.Get(); }
  void SetContent(RectTransform* to) { content = to; }
  RectTransform& ViewRect() const;  // the viewport, or its own rectangle without one
  bool Horizontal() const { return horizontal; }
  bool Vertical() const { return vertical; }
  void SetHorizontal(bool to) { horizontal = to; }
  void SetVertical(bool to) { vertical = to; }

  // 0 at the left and at the bottom, 1 at the right and at the top.
  virtual Vector2 NormalizedPosition();
  void SetNormalizedPosition(Vector2 to);
  virtual void SetNormalizedPosition(float to, Axis axis);
  Vector2 Velocity() const { return velocity; }  // in units a second
  void StopMovement() { velocity = Vector2(0); }
  bool IsDragging() const { return isDragging; }

  virtual void OnScroll(Vector2 delta);  // in units, to the right and downward

  void OnCreate() override;
  void OnDisable() override;
  void OnLateUpdate() override;
  void OnWheel(const PointerEvent& event) override;
  bool FollowsWay(Vector2 way) const override { return IsFree(std::abs(way.x) > std::abs(way.y) ? 0 : 1); }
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
    f("horizontalBar", bars[0].bar);
    f("verticalBar", bars[1].bar);
    f("horizontalBarVisibility", bars[0].visibility);
    f("verticalBarVisibility", bars[1].visibility);
    f("horizontalBarSpacing", bars[0].spacing);
    f("verticalBarSpacing", bars[1].spacing);
    f("onValueChanged", OnValueChanged);
  }

 protected:
  virtual void SetContentPosition(Vector2 anchored);
  // `offset` is how far the content has been pulled away from the edge of the view.
  virtual void UpdateScrollbars(Vector2 offset);
  void UpdateBounds();
  Vector2 OffsetInto(Vector2 moved) const;  // what would bring the content back into the view, if it moved so
  void RememberState();
  Vector2 Normalized(Rect whole) const;  // where the view stands on this

  bool IsFree(int axis) const { return axis == 0 ? horizontal : vertical; }

  struct Bar {
    Ref<Scrollbar> bar;
    BarVisibility visibility = BarVisibility::Permanent;
    float spacing = 0;
  };

  Ref<RectTransform> content, viewport;
  Bar bars[2];
  bool horizontal = true, vertical = true;
  Movement movement = Movement::Elastic;
  float elasticity = 0.1f;  // about the seconds that it takes to spring back
  bool inertia = true;
  float decelerationRate = 0.135f;  // what is left of the speed after a second
  float scrollSensitivity = 1;

  Vector2 velocity{0};
  bool isDragging = false;
  Vector2 pointerStart{0}, contentStart{0};
  Rect viewBounds, contentBounds;  // both in the space of the view rectangle
  Vector2 previousPosition{0};
  Rect previousViewBounds, previousContentBounds;

 private:
  void Glide(float seconds);
  void ShowBars();
  void FollowBar(Axis axis, float value);
};
constexpr auto NamesOf(ScrollView::Movement) {
  using enum ScrollView::Movement;
  return Names<ScrollView::Movement>({{"unrestricted", Unrestricted}, {"elastic", Elastic}, {"clamped", Clamped}});
}
constexpr auto NamesOf(ScrollView::BarVisibility) {
  using enum ScrollView::BarVisibility;
  return Names<ScrollView::BarVisibility>(
      {{"permanent", Permanent}, {"autoHide", AutoHide}, {"autoHideAndExpandViewport", AutoHideAndExpandViewport}});
}
