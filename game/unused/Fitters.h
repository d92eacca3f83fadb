#pragma once
#include "engine/ui/Label.h"

// Follows the height of another element with its own scale.
class ScaleFitter : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("parent", parent, Required);
    f("scale", scale);
  }

 private:
  void Fit();

  Ref<RectTransform> parent;
  Vector2 scale{1};
};

// The same for bubbles, which shrink less than the screen does. It fits when it is asked to.
class BubleFitter : public Component {
 public:
  void MyUpdate();

  template <class Fields>
  void Describe(Fields& f) {
    f("parent", parent, Required);
    f("scaledParent", scaledParent, Required);
    f("scale", scale);
    f("ipad", ipad);
    f("iphoneX", iphoneX);
  }

 private:
  Ref<RectTransform> parent;
  Ref<RectTransform> scaledParent;  // its own scale is taken back
  Vector2 scale{1};
  Vector2 ipad{1536, 100}, iphoneX{1125, 90};  // a height, and the percentage there
};

// Its first line, which ends in "..." where it doesn't fit.
class TruncatedText : public Label {
 private:
  const std::string& ShownText() const override;
  std::string Truncate() const;

  mutable std::string whole, shown;
  mutable float width = -1;
};
