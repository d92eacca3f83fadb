#pragma once
#include "engine/ui/RectTransform.h"

// A place in the row of buttons at the lower edge. As long as nothing behind its button is new, it is smaller than the others.
class HudPlace : public Component {
 public:
  void Count(int marks) { news += marks; }

  void OnUpdate() override {
    constexpr Vector2 loud{102}, quiet{82};
    auto& frame = RectTransform::Of(Object());
    Vector2 wanted = news > 0 ? loud : quiet;
    if (frame.Size() != wanted) frame.SetSize(wanted);
  }

 private:
  int news = 0;
};

// A mark on such a button.
class NewsMark : public Component {
 public:
  void OnEnable() override {
    place = Object().FindInParents<HudPlace>();
    if (place) place->Count(1);
  }
  void OnDisable() override {
    if (place) place->Count(-1);
    place = nullptr;
  }

 private:
  Ref<HudPlace> place;
};
