#pragma once
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

class Button : public Selectable, public ClickHandler {
 public:
  BoundEvent<> OnClick;

  void Click();  // as if tapped, if it can be used
  bool TakesEnter() const { return takesEnter; }

  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("onClick", OnClick);
    f("takesEnter", takesEnter);
  }

 private:
  bool takesEnter = false;  // the key presses it, if it is the only such button of the window on top
};
