#pragma once
#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Dropdown.h"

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

// As many icons as there are things left.
class ElementNumberField : public Component {
 public:
  void Init(int count);
  void Add(int count);
  void Remove(int count);
  SceneObject* GetNext() const { return list.empty() ? nullptr : list.front().Get(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("item", ItemTemplate, Required);
  }

 private:
  std::string ItemTemplate;
  std::vector<Ref<SceneObject>> list;  // the oldest first
};

// An arrow on the map with a plus or a minus.
class PlusMinusArrow : public Component {
 public:
  void SetPlus(bool isPlus);
  void Hide();  // both signs
  void SetVisible(bool isVisible);

  template <class Fields>
  void Describe(Fields& f) {
    f("plus", Plus, Required);
    f("minus", Minus, Required);
    f("arrow", Arrow, Required);
  }

 private:
  Ref<SpriteRenderer> Plus, Minus, Arrow;
};

// Switches on what its template keeps off while it is being edited.
class ActivateWidget : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("targets", targets);
  }

 private:
  std::vector<Ref<SceneObject>> targets;
};

// Lets one template serve several versions of the program.
class SimpleRuntimeMigrator : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("modifications", modifications);
  }

 private:
  struct Modification {
    std::string version;
    std::vector<Ref<SceneObject>> activate, deactivate;

    template <class Fields>
    void Describe(Fields& f) {
      f("version", version, Required);
      f("activate", activate);
      f("deactivate", deactivate);
    }
  };

  std::vector<Modification> modifications;
};

// Keeps a component for screens with a cut-out.
class IPhoneXEnabler : public Component {
 public:
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("component", component, Required);
  }

 private:
  Ref<Component> component;
  bool prevValue = false;
};

// Its list is drawn with the window that it belongs to, whatever order its template asks for.
class ImprovedDropdown : public Dropdown {
 protected:
  SceneObject& CreateList(SceneObject& of) override;
};

struct TweenTemplates {
  static Tween CreateSqueeze(SceneObject& object);  // as if poked
};
