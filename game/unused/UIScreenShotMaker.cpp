/*
 * Takes a still of the screen at the end of a frame and lays it into the interface as an image.
 * DoScreenshot removes the former picture and starts Capture, which answers all who asked
 * meanwhile through one shared result.
 */
#include "game/unused/UIScreenShotMaker.h"

#include "engine/base/Waits.h"
#include "engine/draw/Screen.h"

RequestResult<> UIScreenShotMaker::DoScreenshot(RectTransform& holder, int index) {
  if (result) return *result;
  auto taken = result.emplace();
  DestroyScreenshot();
  Start(Capture(&holder, index));
  return taken;
}

Routine UIScreenShotMaker::Capture(Ref<RectTransform> holder, int index) {
  co_await EndOfFrame();
  // If the holder is gone no picture is made, but the result is still answered.
  if (holder) {
    auto still = Screen::Still();  // before the image is there
    auto& object = holder->Object().AddChild("UIScreenShot");
    object.SetSiblingIndex(index);
    auto& image = object.Add<Image>();
    image.SetSprite(Sprite::Whole(still));
    image.SetRaycastTarget(false);
    image.Frame().SetSize(Canvas::Of(image.Frame())->Object().Find<RectTransform>()->Size());
    object.transform.SetPosition(Vector2(0));  // over the whole screen, wherever the holder stands and however large it is drawn
    // Undoes the holder's scale: drawn at 2, it gives the picture 0.5.
    object.transform.SetLocalScale(1 / glm::length(Vector2(holder->Place().ToWorld()[0])));
    screenshot = &image;
  }
  // Cleared before it is told, so that a listener can ask for a new picture at once.
  auto taken = std::exchange(result, std::nullopt);
  taken->OnResult();
}

void UIScreenShotMaker::DestroyScreenshot() {
  if (screenshot) screenshot->Object().Destroy();
  screenshot = nullptr;
}
