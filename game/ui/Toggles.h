#pragma once
#include "engine/draw/Sprite.h"
#include "engine/ui/Toggle.h"

// Switches what a template has listed.
void SetActive(const std::vector<Ref<SceneObject>>& objects, bool isActive);

// Shows some objects while the toggle beside it is on, and others while it is off.
class ToggleHider : public Component {
 public:
  ::Toggle* Toggle() const { return toggle.Get(); }

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("active", activeElements);
    f("inactive", inactiveElements);
  }

 protected:
  virtual ::Toggle* FindToggle() const { return Object().Find<::Toggle>(); }
  void Show(bool isOn);

  Ref<::Toggle> toggle;

 private:
  std::vector<Ref<SceneObject>> activeElements, inactiveElements;
};

// The same, once the player has touched it: at first all is as the template has it.
class ToggleChildrenHider : public ToggleHider {
 public:
  void OnCreate() override;
};

// The same for a toggle somewhere inside.
class Tab : public ToggleHider {
 protected:
  ::Toggle* FindToggle() const override { return Object().FindInChildren<::Toggle>(); }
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

// Stands for one of several values; tells it whenever its toggle is turned on.
class ToggleEnum : public Component {
 public:
  void SetListener(std::function<void(int)> listener) { callBack = std::move(listener); }

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("value", value, Required);
  }

 private:
  int value = 0;
  std::function<void(int)> callBack;
};

// Hears all values below it: the one that the player chooses.
class ToggleGroupAssister : public Component {
 public:
  void SetCallback(std::function<void(int)> to) { callback = std::move(to); }

  void OnCreate() override;

 private:
  std::function<void(int)> callback;
};
