#pragma once
#include "engine/ui/Image.h"
#include "game/base/RequestResult.h"

// Puts a still picture of all that is on the screen into the interface.
class UIScreenShotMaker : public Component {
 public:
  // Among the holder's children at this index. While one picture is being taken, others get that one.
  RequestResult<> DoScreenshot(RectTransform& holder, int index);
  bool HaveScreenshot() const { return bool(screenshot); }
  void DestroyScreenshot();

 private:
  Routine Capture(Ref<RectTransform> holder, int index);

  Ref<Image> screenshot;
  std::optional<RequestResult<>> result;  // of the one being taken
};
