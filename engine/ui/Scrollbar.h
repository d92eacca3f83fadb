#pragma once
#include "engine/ui/Bar.h"
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

// Where a view stands in its content, and how much of it shows.
class Scrollbar : public Selectable, public DragHandler {
 public:
  BoundEvent<float> OnValueChanged;

  float Value() const { return value; }  // 0 .. 1
  void SetValue(float to) { Set(to, true); }
  void SetWithoutEvent(float to) { Set(to, false); }
  float HandleSize() const { return size; }  // as a part of the bar
  void SetHandleSize(float to);

  void OnCreate() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("value", value);
    f("handleSize", size);
    f("direction", direction);
    f("handle", handle);
    f("onValueChanged", OnValueChanged);
  }

 private:
  void Set(float to, bool withEvent);
  void ShowValue();
  void Follow(const PointerEvent& event);

  float value = 0, size = 0.2f;
  BarDirection direction = BarDirection::LeftToRight;
  Ref<RectTransform> handle;
  float grip = 0;  // where on the handle the finger holds it, as a part of the bar
};
