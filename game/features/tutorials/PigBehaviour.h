#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/config/LocalizationComponent.h"
#include "game/rules/Resource.h"
#include "game/ui/BaseWindow.h"

// The piggy bank at the end of the first tutorial. It takes two cracks, and at the third tap it breaks and shows what was in it.
class PigBehaviour : public Component {
 public:
  static constexpr int TAPS = 3;

  Event<int> OnCracked;  // how often by now

  void HandlePigTap();
  void SetGifts(std::vector<Resource> inside);  // the server may be slow to tell

  void OnCreate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("pictures", pictures, Required);
    f("left", left, Required);
    f("right", right, Required);
    f("rays", rays, Required);
    f("hint", hint, Required);
    f("words", words, Required);
    f("tile", tileTemplate, Required);
    f("ok", okButton, Required);
  }

 private:
  Routine Crack();
  Routine Break();
  Routine Bring(Resource gift, size_t place);
  void BringAll();

  Ref<AnimationStates> animator;
  std::vector<std::string> pictures;  // after each crack
  Ref<SceneObject> left, right, okButton;
  Ref<Image> rays;
  Ref<LocalizationComponent> hint;
  std::vector<Ref<SceneObject>> words;  // with which somebody says goodbye
  std::string tileTemplate;
  std::vector<Resource> gifts;
  int taps = 0;
  bool isShaking = false, isOpen = false;
};
