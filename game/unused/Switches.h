#pragma once
#include "engine/ui/Dropdown.h"
#include "game/base/Pref.h"
#include "game/ui/Toggles.h"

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

// The same, once the player has touched it: at first all is as the template has it.
class ToggleChildrenHider : public ToggleHider {
 public:
  void OnCreate() override;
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

// A badge that is there while a preference says so.
class Notificator : public Component {
 public:
  void SetData(const ObservablePref<bool>& preference);
  void ShowNotification(bool show);

  template <class Fields>
  void Describe(Fields& f) {
    f("template", badgeTemplate);
  }

 private:
  std::string badgeTemplate;  // its first child, without one
  Ref<SceneObject> badge;
};
