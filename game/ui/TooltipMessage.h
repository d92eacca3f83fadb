#pragma once
#include <deque>

#include "engine/animate/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"

// A speech bubble beside a button of the HUD, with news that a tap leads to.
class TooltipMessage : public Component {
 public:
  enum class Type { RightQuest, LeftQuest, DoubleTap, Expedition };
  struct Data {
    std::string Key;                   // of its text
    std::function<void()> Callback{};  // the player has tapped it
    bool DestroyOnDisable = false;
    bool HideAfterDelay = true;
    bool VibrationEnabled = false;
    Ref<SceneObject> Parent{};    // else its controller
    Ref<RectTransform> Target{};  // what it points at; else it stands as its template says
    bool Jumping = false;
    bool AllowWindowAndTutor = false;  // shows over windows and tutorials, too
    std::optional<float> Duration{};
    std::function<void()> OnDestroyCallback{};  // however it ends
  };

  Event<> OnDestroyed;

  void Show(Data data);
  void Click();

  void OnCreate() override;
  void OnUpdate() override;
  void OnDisable() override {
    if (destroyOnDisable) Object().Destroy();
  }
  void OnDestroy() override { OnDestroyed.Raise(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("text", Field, Required);
  }

 private:
  Ref<Label> Field;
  Ref<Button> button;
  Ref<CanvasGroup> canvasGroup;
  Ref<RectTransform> target;
  Tween tween;
  bool destroyOnDisable = false;
  std::function<void()> callback;
};
constexpr auto NamesOf(TooltipMessage::Type) {
  using enum TooltipMessage::Type;
  return Names<TooltipMessage::Type>(
      {{"rightQuest", RightQuest}, {"leftQuest", LeftQuest}, {"doubleTap", DoubleTap}, {"expedition", Expedition}});
}

// The news of one button: one bubble at a time, in their order. They wait for tutorials and windows.
class TooltipMessageController : public Component {
 public:
  static void CreateDoubleTapController(SceneObject& object, bool allowWindowAndTutor);

  void Show(TooltipMessage::Data data);
  virtual void ClearActive(bool showNext);
  void ClearAll();

  void OnUpdate() override { TryShowNext(); }
  void OnDisable() override;
  void OnDestroy() override { ClearAll(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("type", Type);
  }

 protected:
  virtual bool CanShow() const { return !activeTooltipMessage; }
  virtual void ShowNext(TooltipMessage::Data data);

 private:
  void TryShowNext();

  TooltipMessage::Type Type = TooltipMessage::Type::RightQuest;
  std::deque<TooltipMessage::Data> tooltipMessagesQueue;
  Ref<TooltipMessage> activeTooltipMessage;
};
