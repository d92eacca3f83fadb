#pragma once
#include "engine/ui/Image.h"
#include "game/assets/LoadableSprite.h"

// Shows a picture as soon as it is there, and a wait sign until then.
class CachedImage : public Component {
 public:
  void Init(std::shared_ptr<LoadableSprite> picture);
  void OnEnable() override { Start(Show()); }

  template <class Fields>
  void Describe(Fields& f) {
    f("image", image, Required);
    f("loader", loaderContainer);
  }

 private:
  Routine Show();
  void ShowLoader(bool isLoading);

  Ref<Image> image;
  Ref<SceneObject> loaderContainer;
  std::shared_ptr<LoadableSprite> cachedSprite;
};
