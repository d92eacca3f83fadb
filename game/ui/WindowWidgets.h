#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Label.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// Something that leaves with an animation of its own, which calls Destroy at its end.
class Closable : public Component {
 public:
  void Close() { Object().Find<AnimationStates>()->SetTrigger("close"); }
  void DestroyObject() { Object().Destroy(); }
};

// Lets the back key press the close button of the window on top, if a finger could.
class CloseButtonBehaviour : public Component {
 public:
  void TryClose();

  void OnEnable() override;
  void OnDisable() override { backKey.End(); }

 private:
  Ref<Button> button;
  Subscription backKey;
};

// Opens another window for the one it stands in.
class OpenWindowButton : public ExtButton, public IOwnedWidget {
 public:
  void Init(IOwner& owner) override;

  template <class Fields>
  void Describe(Fields& f) {
    ExtButton::Describe(f);
    f("window", windowToOpenPath, Required);
  }

 private:
  std::string windowToOpenPath;
};

// A toggle with two pictures.
class SwapImageToggle : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("on", OnSprite);
    f("off", OffSprite);
  }

 private:
  void Show(bool isOn);

  SpriteHandle OnSprite, OffSprite;
  Ref<Toggle> toggle;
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

// Its first line, which ends in "..." where it doesn't fit.
class TruncatedText : public Label {
 private:
  const std::string& ShownText() const override;
  std::string Truncate() const;

  mutable std::string whole, shown;
  mutable float width = -1;
};

struct TweenTemplates {
  static Tween CreateSqueeze(SceneObject& object);  // as if poked
};
