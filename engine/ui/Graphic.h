#pragma once
#include "engine/draw/DrawList.h"
#include "engine/ui/Canvas.h"

// What can be seen of an element, or only be touched: the plain Graphic draws nothing.
//
// How it is recoloured is data of the graphic, so a window with grey and bright parts stays a few draw calls.
class Graphic : public Component {
 public:
  virtual void Draw(DrawList&) {}
  virtual bool HasContent() const { return true; }

  Color GetColor() const { return color; }
  virtual void SetColor(Color to) { color = to; }
  const std::optional<ColorEffect>& Effect() const { return effect; }
  void SetEffect(std::optional<ColorEffect> to) { effect = std::move(to); }
  bool IsRaycastTarget() const { return raycastTarget; }
  void SetRaycastTarget(bool to) { raycastTarget = to; }

  // Its own copy from here on. Null draws it like all others.
  const std::shared_ptr<Material>& GetMaterial() const { return material; }
  void SetMaterial(std::shared_ptr<Material> to) { material = std::move(to); }

  RectTransform& Frame() const;
  Rect LocalRect() const { return Frame().LocalRect(); }
  Canvas* GetCanvas() const;

  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("color", color);
    f("raycastTarget", raycastTarget);
  }

 protected:
  Color color;
  std::shared_ptr<Material> material;

 private:
  std::optional<ColorEffect> effect;
  bool raycastTarget = true;
  mutable RectTransform* frame = nullptr;
};
