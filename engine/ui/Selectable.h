#pragma once
#include "engine/animate/Tween.h"
#include "engine/draw/Sprite.h"
#include "engine/input/PointerHandlers.h"
#include "engine/ui/Graphic.h"

// The base of what can be used: it knows whether it can be, and looks accordingly.
class Selectable : public Component, public PressHandler, public HoverHandler, public SelectionHandler {
 public:
  enum class State { Normal, Highlighted, Pressed, Selected, Disabled };
  enum class Transition { None, Color, Sprite };

  Event<State> OnStateChanged;

  bool Interactable() const { return interactable; }  // its own switch
  void SetInteractable(bool to);
  bool IsInteractable() const;  // with the groups above
  void Select();                // makes it the interface's current selection

  Graphic* TargetGraphic() const;  // the one on its own object, if none is named
  void SetTransition(Transition to) { transition = to; }
  State GetState() const { return state; }
  void RefreshState(bool instant = false);

  // What the element does to look its state. Derived controls can do it their own way.
  virtual void DoStateTransition(State state, bool instant);

  void OnEnable() override;
  void OnDisable() override;
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent& event) override;
  void OnSelected() override;
  void OnDeselected() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("interactable", interactable);
    f("targetGraphic", targetGraphic);
    f("transition", transition);
    f("colors", colors);
    f("sprites", sprites);
  }

 protected:
  // Multiplied with the graphic's own colour.
  struct Colors {
    Color normal, highlighted, pressed{0.85f, 0.85f, 0.85f, 1}, selected, disabled{0.8f, 0.8f, 0.8f, 0.5f};
    float fade = 0.1f;  // seconds

    template <class Fields>
    void Describe(Fields& f) {
      f("normal", normal);
      f("highlighted", highlighted);
      f("pressed", pressed);
      f("selected", selected);
      f("disabled", disabled);
      f("fade", fade);
    }
  };
  // What isn't named looks like the normal one.
  struct Sprites {
    SpriteHandle normal, highlighted, pressed, selected, disabled;

    template <class Fields>
    void Describe(Fields& f) {
      f("normal", normal);
      f("highlighted", highlighted);
      f("pressed", pressed);
      f("selected", selected);
      f("disabled", disabled);
    }
  };

 private:
  State StateNow() const;

  Ref<Graphic> targetGraphic;
  Colors colors;
  Sprites sprites;
  Transition transition = Transition::Color;
  State state = State::Normal;
  Tween fading;
  bool interactable = true;
  bool isPressed = false, isPointerInside = false, isSelected = false;
};
constexpr auto NamesOf(Selectable::Transition) {
  using enum Selectable::Transition;
  return Names<Selectable::Transition>({{"none", None}, {"color", Color}, {"sprite", Sprite}});
}

// The face of a control that sinks while it is pressed, down to its lower edge.
class SinkingFace : public Component {
 public:
  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("control", control);
    f("depth", depth);
  }

 private:
  void Follow(Selectable::State state);

  Ref<Selectable> control;  // the nearest above, if none is named
  float depth = 4;
  bool isDown = false;
};
