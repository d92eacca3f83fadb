#pragma once
#include "game/config/LocalizationComponent.h"
#include "game/profile/ResourceElement.h"

// Where a needed resource comes from. If there is a lesson about it, a button starts that.
class NeedResourceTooltip : public ResourceTooltip {
 public:
  using ResourceTooltip::Init;
  void Init(const Resource& needed, const std::vector<Button*>& openButtons) override;
  void OnClickShow();

  template <class Fields>
  void Describe(Fields& f) {
    f("showButton", showButton, Required);
    f("hint", hintTextField, Required);
  }

 private:
  std::function<void()> way;
  Ref<Button> showButton;
  Ref<LocalizationComponent> hintTextField;
};
