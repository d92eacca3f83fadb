#pragma once
#include "engine/ui/Label.h"
#include "game/ui/TooltipPanel.h"

// A tooltip that explains in several pages. The button on the last one closes it.
class PagedTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  void Init(Button& openButton);
  void OnNextClick();
  bool IsLastPage() const { return currentPage + 1 == Pages.size(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("pages", Pages, Required);
    f("buttonText", ButtonMsg, Required);
  }

 private:
  std::vector<Ref<SceneObject>> Pages;
  size_t currentPage = 0;
  Ref<Label> ButtonMsg;
};
