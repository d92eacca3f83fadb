/*
 * Declares the component that speaks to the player during a script. Create makes it from a
 * template and hands it the data; after that TutorialController keeps it across steps that share
 * the same data and tells it when to step aside or ask for a tap. What a film takes from the rest
 * of the UI is returned by Dispose, at the latest when the object is destroyed.
 */
#pragma once
#include "engine/animate/AnimationStates.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/tutorials/TutorialAssistData.h"

// Somebody who tells the player what to do. There is a template for each place where he can stand.
class TutorialAssistElement : public Component {
 public:
  // Create appends the name of the position, as in "TutorialAssistElementTopLeft", and "Upright"
  // where such a template exists.
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/Tutorial/TutorialAssistElement";
  static constexpr const char* TEMPLATE_PATH_STICKERBOOK = "Prefabs/UI/Windows/StickerbookWindow/Tutorial/TutorialAssistElement";

  static TutorialAssistElement& Create(const std::shared_ptr<TutorialAssistData>& data);

  void Init(std::shared_ptr<TutorialAssistData> assistData);
  void Show(bool show);  // or steps aside
  void ShowTapToContinue(bool show) { tapToContinueText->SetActive(show); }
  void OnSkipClick();
  void Dispose();  // gives back what it has hidden

  void OnLateUpdate() override;  // stays above windows that open
  void OnDestroy() override { Dispose(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("skipStep", SkipStepButton, Required);
    f("skipTutorial", SkipTutorialButton, Required);
    f("portrait", image, Required);
    f("name", capture, Required);
    f("text", desc, Required);
    f("gradient", gradient, Required);
    f("topShutter", topShutter, Required);
    f("bottomShutter", bottomShutter, Required);
    f("shutterSkip", shutterSkipTutorialButton, Required);
    f("popup", popup, Required);
    f("tapToContinue", tapToContinueText, Required);
  }

 private:
  void ShowPopup();
  void BeginFilm();
  void SetHudActive(bool to);

  std::shared_ptr<TutorialAssistData> data;
  Ref<Button> SkipStepButton, SkipTutorialButton, shutterSkipTutorialButton;
  Ref<Image> image;
  Ref<LocalizationComponent> capture, desc;
  Ref<SceneObject> gradient, topShutter, bottomShutter, popup, tapToContinueText;
  Ref<SceneObject> shutterParent;  // before the film
  Ref<AnimationStates> animator;
  // Never reset, so an element that has been disposed of can't give back a second film.
  bool disposed = false;
};
