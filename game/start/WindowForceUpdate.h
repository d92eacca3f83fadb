#pragma once
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

// This version of the game is too old to play. The screen leads to the store and stays until the program ends.
class WindowForceUpdate : public Component {
 public:
  static WindowForceUpdate& Show();

  void Init(Callback<> to) { action = std::move(to); }
  void OnButton() { action(); }  // bound to the button by the template

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("preloaderPlaceHolder", preloaderPlaceHolder, Required);
  }

 private:
  Ref<SceneObject> preloaderPlaceHolder;
  Callback<> action;
};
