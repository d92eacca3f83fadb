#pragma once
#include "engine/base/Callback.h"
#include "engine/ui/Label.h"
#include "game/ui/SmoothScroller.h"
#include "game/ui/TooltipPanel.h"

// Above all that is around its opener, still beside it, and whole on the screen. If that turns, it goes.
void StandAbove(TooltipPanel& panel, const SceneObject& opener);

// A few words beside the button that has asked for them: what a task wants, where something can stand, what a page of the shop sells.
// A button below them can lead there.
class HintPanel : public TooltipPanel {
 public:
  static constexpr const char* EXERCISE_TEMPLATE_PATH = "Prefabs/UI/Windows/QuestsWindow/ExerciseHintPanel";
  static constexpr const char* LOCATION_TEMPLATE_PATH = "Prefabs/UI/Windows/ShopWindow/LocationHintPanel";

  static HintPanel* CreateHint(Button& hintButton, const std::string& text, const char* templatePath, Callback<> action = {});
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("text", HintText, Required);
    f("button", button, Required);
  }

 private:
  Ref<Button> openButton, button;
  Ref<Label> HintText;
};

// The dot below a page of a hint.
class PagedHintTooltipPage : public Component {
 public:
  Event<int> OnClickDot;

  void Init(int index);
  void SetAsCurrent(bool isCurrent);

  template <class Fields>
  void Describe(Fields& f) {
    f("on", dotOn, Required);
    f("off", dotOff, Required);
    f("button", dotButton, Required);
  }

 private:
  Ref<SceneObject> dotOn, dotOff;
  Ref<Button> dotButton;
};

// A hint of several pages, which the player turns by a swipe, by arrows or by their dots.
class PagedHintTooltip : public TooltipPanel {
 public:
  using TooltipPanel::Init;
  void Init(const std::vector<Button*>& openButtons) override;

  void OnClickPrev();
  void OnClickNext();
  void ScrollToPage(int index);

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("swipe", swipeRect, Required);
    f("previous", prevPageButton, Required);
    f("next", nextPageButton, Required);
    f("pages", pages, Required);
  }

 private:
  void SetCurrentPage(int index);

  Ref<HorizontalSwipeRect> swipeRect;
  Ref<Button> prevPageButton, nextPageButton;
  std::vector<Ref<PagedHintTooltipPage>> pages;
  int pageIndex = 0;
  Subscription turning;
};
