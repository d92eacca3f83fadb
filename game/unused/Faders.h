#pragma once
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/HudAnimElement.h"

// Lets the shadows of texts fade with their group: on its own a shadow would show through the letters.
class TextEffectFader : public Component {
 public:
  void OnStart() override;
  void UpdateEffectAlpha();

  template <class Fields>
  void Describe(Fields& f) {
    f("fadeColor", FadeColor);
  }

 private:
  struct Faded {
    Ref<Label> label;
    std::vector<TextShadow> shadows;  // as they were at the start
  };

  Color FadeColor;
  Ref<CanvasGroup> canvasGroup;
  std::vector<Faded> texts;
};

// Lets the elements of a layout vanish as they leave the view. Only those with a canvas group take part.
class LayoutElementsFader : public Component {
 public:
  void Init();  // again when other elements have come
  void UpdateElementsAlpha();

  template <class Fields>
  void Describe(Fields& f) {
    f("scrollView", scrollRect, Required);
    f("left", FadeDistanceLeft);
    f("right", FadeDistanceRight);
    f("top", FadeDistanceTop);
    f("bottom", FadeDistanceBottom);
  }

 private:
  Ref<ScrollView> scrollRect;
  float FadeDistanceLeft = 10, FadeDistanceRight = 10, FadeDistanceTop = 10, FadeDistanceBottom = 10;
  std::vector<Ref<CanvasGroup>> canvasGroups;
  Subscription moves;
};

// Lets a picture dissolve while `Range` goes from 0 to 1. An animation usually moves it.
class DissolveHelper : public Component {
 public:
  Ref<Image> MapElementImage;
  std::shared_ptr<::Material> Material;
  float Range = 0;

  void OnEnable() override;
  void OnUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("mapElementImage", MapElementImage);
    f("material", Material);
    f("range", Range);
  }

 private:
  float range = 0;  // as the picture shows it
};

// One that pops up and shrinks where it is.
class HUDAnimElementScale : public HUDAnimElement {
 public:
  void Show() override;
  void Hide(bool immediately = false) override;

 private:
  void ScaleTo(float from, float to);
};
