#pragma once
#include "engine/scene/Component.h"

// The HUD's way to the settings. Its mark says that somebody has written: the support, or the news.
class SettingsButton : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("badge", notifierContainer, Required);
  }

 private:
  void UpdateNotifier();

  Ref<SceneObject> notifierContainer;
};
