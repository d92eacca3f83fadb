#pragma once
#include "engine/draw/DrawList.h"
#include "engine/ui/Canvas.h"

// What can be seen of an element, or only be touched: the plain Graphic draws nothing.
//
// How it is recoloured is data of the graphic, so a window with grey and bright parts stays a few draw calls.
class Graphic : public Component {
 public:
  virtual void Draw(DrawList&) {}

  virtual Color GetColor() const { return color; }
  virtual void SetColor(Color to) { color = to; }
  const std::optional<ColorEffect>& Effect() const { return effect; }
  void SetEffect(std::optional<ColorEffect> to) { effect = to; }
  Color StateColor() const { return stateColor; }  // of the control that it is the face of; multiplies the colour
  void SetStateColor(Color to) { stateColor = to; }
  bool IsRaycastTarget() const { return raycastTarget; }
  void SetRaycastTarget(bool to) { raycastTarget = to; }

  const std::shared_ptr<Material>& GetMaterial() const { return material; }  // null: drawn like all others
  void SetMaterial(std::shared_ptr<Material> to) { material = std::move(to); }

  RectTransform& Frame() const;
  Rect LocalRect() const { return Frame().LocalRect(); }
  Canvas* GetCanvas() const { return Canvas::Of(Frame()); }
  float PixelsPerUnit() const { return pixelsPerUnit; }  // of the screen, about, when it was drawn last

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("color", color);
    f("raycastTarget", raycastTarget);
  }

 protected:
  void WishesChanged();  // what the layout should know

  Color color;
  std::shared_ptr<Material> material;
  bool raycastTarget = true;

 private:
  friend Canvas;

  std::optional<ColorEffect> effect;
  Color stateColor;
  float pixelsPerUnit = 1;
  mutable RectTransform* frame = nullptr;
};
