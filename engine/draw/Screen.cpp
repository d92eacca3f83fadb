/*
 * Holds the screen's size and draws a frame in two steps, the cameras' view and then the interface
 * over it, on the screen or into a texture.
 */
#include "engine/draw/Screen.h"

#include "engine/draw/Camera.h"
#include "engine/draw/DrawOrder.h"
#include "engine/draw/Graphics.h"

Event<>& Screen::OnResized() {
  // Never deleted, so it still stands when other statics are destroyed at exit.
  static auto& event = *new Event<>;
  return event;
}

void Screen::SetSize(int toWidth, int toHeight) {
  if (width == toWidth && height == toHeight) return;
  width = toWidth;
  height = toHeight;
  OnResized().Raise();
}

void Screen::Draw(Texture* into) {
  static auto& interface = *new DrawList;
  interface.Begin(Area());
  constexpr Color sky{0.55f, 0.79f, 0.89f, 1};  // there is nothing else before the first scene and between two
  // Nothing has been added to the list yet, so this call brings only the sky.
  if (!Camera::DrawAll(into)) Graphics::Draw(interface, into, sky);
  DrawOrder::Of(Drawable::Space::Screen).Draw(interface);
  Graphics::Draw(interface, into);
}

std::shared_ptr<Texture> Screen::Still(float blurRadius) {
  auto still = Texture::MakeTarget(width, height);
  Draw(still.get());
  return blurRadius > 0 ? Graphics::Blurred(*still, blurRadius) : still;
}

Bitmap Screen::Picture() { return Still()->Read(); }
