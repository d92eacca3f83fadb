#pragma once
#include "engine/draw/Screen.h"
#include "engine/scene/ComponentClass.h"

// Looks at the flat world from its object's position. Screen points are pixels from the lower left corner, viewport points
// go from 0, 0 to 1, 1.
class Camera : public Component, Transform::Follower {
 public:
  Event<> OnChanged;  // moved, zoomed, or its screen has another size

  float OrthographicSize() const { return orthographicSize; }  // half the height that it shows, in world units
  void SetOrthographicSize(float size);

  Vector2 WorldToScreen(Vector2 world) const;
  Vector2 ScreenToWorld(Vector2 screen) const;
  Vector2 WorldToViewport(Vector2 world) const;
  Vector2 ViewportToWorld(Vector2 viewport) const;
  Rect View() const;  // in the world
  float PixelsPerUnit() const { return PixelSize().y / (2 * orthographicSize); }

  // Draws into this texture each frame instead of the screen.
  void SetTarget(std::shared_ptr<Texture> texture);
  void RenderOnce(Texture& into) const;

  Color background{0, 0, 0, 1};
  int depth = 0;  // cameras with a lower one draw first, later ones over them without a background

  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("orthographicSize", orthographicSize);
    f("background", background);
    f("depth", depth);
  }

 private:
  friend Screen;
  static bool DrawAll(Texture* into);  // whether any has drawn on the screen
  void OnMoved() override;
  void Draw(Texture* into, bool withBackground) const;
  Vector2 PixelSize() const;

  float orthographicSize = 450;
  std::shared_ptr<Texture> target;
};
