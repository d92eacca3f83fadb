#pragma once
#include "engine/ui/Bar.h"
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

// A value that the finger sets. It spans the fill and places the handle within their parents.
class Slider : public Selectable, public DragHandler {
 public:
  BoundEvent<float> OnValueChanged;

  float Value() const { return value; }
  void SetValue(float to) { Set(to, true); }
  void SetWithoutEvent(float to) { Set(to, false); }
  float NormalizedValue() const { return max > min ? (value - min) / (max - min) : 0; }
  void SetNormalizedValue(float to) { Set(std::lerp(min, max, to), true); }
  float Min() const { return min; }
  float Max() const { return max; }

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

  float min = 0, max = 1, value = 0;
  bool wholeNumbers = false;
  BarDirection direction = BarDirection::LeftToRight;
  Ref<RectTransform> fill, handle;
  float grip = 0;  // how far from the handle's middle the finger holds it
};
