#pragma once
#include "engine/input/Collider.h"
#include "engine/ui/Button.h"
#include "game/assets/AudioClipType.h"
#include "game/ui/Toggles.h"

// The game's button: its colours show what state it is in, and it can tell the server of every click. One that is given a text shows it
// on its face in every language, and can be heard:
//
//   {"name": "Ok", "from": "Parts/GreenButton", "components": {"Button": {"text": "#OK", "onClick": ["Close"]}}}
class ExtButton : public Button {
 public:
  std::string AnalyticsPayload;  // joins the reported name if it is there when the button starts

  bool GreyOnDisabled() const { return greyOnDisabled; }
  void SetGreyOnDisabled(bool to);

  void OnCreate() override;
  void OnStart() override;
  void DoStateTransition(State state, bool instant) override;

  template <class Fields>
  void Describe(Fields& f) {
    Button::Describe(f);
    f("text", textKey);
    f("greyOnDisabled", greyOnDisabled);
    f("analyticsEnabled", analyticsEnabled);
    f("parentForAnalytics", parentForAnalytics);
  }

 private:
  void StartAnalytics();

  std::string textKey;
  bool greyOnDisabled = true, analyticsEnabled = false;
  Ref<RectTransform> parentForAnalytics;
};

class ButtonSound : public Component {
 public:
  AudioClipType ClickSound = AudioClipType::GenericClick;

  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("sound", ClickSound);
  }
};

// Can be heard whatever the player's sound setting says.
class ToggleSound : public Component {
 public:
  AudioClipType CheckSound = AudioClipType::SettingsCheck, UncheckSound = AudioClipType::SettingsUncheck;

  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("checkSound", CheckSound);
    f("uncheckSound", UncheckSound);
  }
};

// Lets an element be touched only within the collider on its object.
class ColliderButtonBehaviour : public Component, public PointerFilter {
 public:
  bool IsRaycastLocationValid(Vector2 screenPoint) const override;
};

class ColliderDownAndUpBehaviour : public ColliderButtonBehaviour, public PressHandler {
 public:
  Event<> OnDown, OnUp;

  void OnPointerDown(const PointerEvent&) override { OnDown.Raise(); }
  void OnPointerUp(const PointerEvent&) override { OnUp.Raise(); }
};

// Takes the place of a button's content while an answer is awaited.
class WaitingSpinner : public Component {
 public:
  void SetWaiting(bool isWaiting);
  void OnCreate() override { SetWaiting(false); }

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("content", buttonContent);
    f("spinner", spinner, Required);
  }

 private:
  Ref<Button> button;
  std::vector<Ref<SceneObject>> buttonContent;
  Ref<SceneObject> spinner;
};
