#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/CachedImage.h"

// A window for developers with everything that looks alike all over the game: countdowns, counters, a text that appears letter by
// letter, a list that jumps, a picture that blinks and one that comes from the web. "show Practice/CommonLook" in the console opens it.
class CommonLookWindow : public Component {
 public:
  void OnCreate() override;
  void OnUpdate() override { timerManager.Update(); }

  void RestartTimers();
  void RevealText();
  void JumpInList();

  template <class Fields>
  void Describe(Fields& f) {
    f("timers", timers);
    f("spans", spans);
    f("met", met);
    f("unmet", unmet);
    f("story", story);
    f("list", list);
    f("blinking", blinking);
    f("fetched", fetched);
  }

 private:
  void ShowTexts();

  std::vector<Ref<TimerBehaviour>> timers;
  std::vector<Ref<Label>> spans;  // one in full words, one short
  Ref<Label> met, unmet, story;
  Ref<ScrollView> list;
  Ref<Image> blinking;
  Ref<CachedImage> fetched;

  TimerManager timerManager;
  TimerPtr shortTimer, longTimer;
  Running revealing;
  size_t row = 0;
};
