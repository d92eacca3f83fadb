#pragma once
#include "engine/ui/Button.h"
#include "game/city/tooltips/AnimatedTooltip.h"
#include "game/features/events/Saucer.h"

// What the visitors say to whoever has waved to them, with a button to say goodbye. Their saucer holds still while he reads.
class SaucerSign : public AnimatedTooltip {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/ActionTooltips/SuperEvent";

  static void Open(Saucer& over);
  void OnLateUpdate() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("byeButton", byeButton, Required);
    f("tail", tail, Required);
  }

 protected:
  void OnClose() override;

 private:
  void Init(Saucer& over);
  void SayGoodbye();

  Ref<Saucer> saucer;
  Ref<Button> byeButton;
  Ref<SceneObject> tail;
};
