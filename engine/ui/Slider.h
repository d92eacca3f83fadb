#pragma once
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

enum class Direction2D { LeftToRight, RightToLeft, BottomToTop, TopToBottom };
constexpr auto NamesOf(Direction2D) {
  using enum Direction2D;
  return Names<Direction2D>({{"leftToRight", LeftToRight}, {"rightToLeft", RightToLeft}, {"bottomToTop", BottomToTop}, {"topToBottom", TopToBottom}});
}

// A value that the finger sets. The fill's and the handle's anchors show it within their parents.
class Slider : public Selectable, public DragHandler {
 public:
  BoundEvent<float> OnValueChanged;

  float Value() const { return value; }
  void SetValue(float to) { Set(to, true); }
  void SetWithoutEvent(float to) { Set(to, false); }
  float NormalizedValue() const;
  void SetNormalizedValue(float to);
  float Min() const { return min; }
  float Max() const { return max; }
  void SetRange(float min, float max);

  void OnCreate() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("min", min);
    f("max", max);
    f("value", value);
    f("wholeNumbers", wholeNumbers);
    f("direction", direction);
    f("fill", fill);
    f("handle", handle);
    f("onValueChanged", OnValueChanged);
  }

 private:
  void Set(float to, bool withEvent);
  void ShowValue();
  void FollowPointer(const PointerEvent& event);

  float min = 0, max = 1, value = 0;
  bool wholeNumbers = false;
  Direction2D direction = Direction2D::LeftToRight;
  Ref<RectTransform> fill, handle;
  float grip = 0;  // where on the handle the finger holds it
};
