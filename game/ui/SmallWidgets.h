#pragma once
#include "engine/animate/Tween.h"
#include "engine/draw/SpriteRenderer.h"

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

struct TweenTemplates {
  static Tween CreateSqueeze(SceneObject& object);  // as if poked
};
