#pragma once
#include "engine/ui/BoundEvent.h"
#include "engine/ui/Selectable.h"

class Button : public Selectable, public ClickHandler {
 public:
  BoundEvent<> OnClick;

  void Click();  // as if tapped, if it can be used

  void OnPointerClick(const PointerEvent& event) override;

  template <class Fields>
  void Describe(Fields& f) {
    Selectable::Describe(f);
    f("onClick", OnClick);
  }
};
