/*
 * Declares the dialogue window and the speaker at each of its sides. The window keeps the order of
 * the phrases and the request that ends the current one; a character knows only his own
 * animations, text and picture. Animations run through Play, which goes on when the matching end
 * method has been called.
 */
#pragma once
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/base/RequestResult.h"
#include "game/features/tutorials/scenes/CutScene.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

// A friend who speaks, at one side of the window. His animations say when they are over.
class CutSceneCharacter : public Component {
 public:
  enum class AnimationsEvents { BubbleShow, BubbleHide, CharacterShow, CharacterHide };

  void SetPersonage(const std::string& personage);
  void StandBack();  // he listens from the beginning
  Routine ShowCharacterPhrase(CutSceneData::CutScenePhrase phrase, bool showBubble, bool showCharacter, RequestResult<> request,
                              std::function<void()> onShown);
  Routine HidePersonage() { return Play(AnimationsEvents::CharacterHide); }
  Routine Hide() { return Play(AnimationsEvents::BubbleHide); }
  // Counts what is laid out in the label now, so ShowPhrase asks only once the typing routine is
  // over.
  size_t Letters() const { return text->GetLayout().Characters().size(); }  // of what he says

  // Play waits for one particular end among these four; the end of another animation leaves it
  // waiting.
  void OnBubbleShowEnd() { lastEnd = AnimationsEvents::BubbleShow; }
  void OnBubbleHideEnd() { lastEnd = AnimationsEvents::BubbleHide; }
  void OnCharacterShowEnd() { lastEnd = AnimationsEvents::CharacterShow; }
  void OnCharacterHideEnd() { lastEnd = AnimationsEvents::CharacterHide; }

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
    f("name", nameText, Required);
    f("character", character, Required);
  }

 private:
  // The object has to carry AnimationStates, since the result is dereferenced.
  AnimationStates& Animator() const { return *Object().Find<AnimationStates>(); }
  Routine Play(AnimationsEvents animation);

  Ref<Label> text, nameText;
  Ref<Image> character;
  // Holds one end only, so two Play calls on one character must not overlap: the second would wipe
  // what the first waits for.
  std::optional<AnimationsEvents> lastEnd;
  std::string CurrentPersonage;
};

// Friends talk, one phrase after the other. A tap brings the next one, and so does a pause.
class GeneralCutSceneWindow : public DataWindow<CutScene*> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/CutScene/CutScene";
  static constexpr const char* WELCOME_TEMPLATE_PATH = "Prefabs/UI/Windows/CutScene/Welcome";  // leaves the place in sight
  static constexpr float ONE_LETTER_TIME = 0.005f, DEF_DURATION = 4;                           // seconds

  void Init(CutScene* scene) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("left", characterLeft, Required);
    f("right", characterRight, Required);
    f("next", NextButton, Required);
    f("skip", SkipButton, Required);
  }

 protected:
  // Depends on onlyOneSide, which Init works out from the phrases, so that has to be settled
  // before the opening animation is chosen.
  const char* TriggerOpen() const override { return onlyOneSide ? "StartForOne" : "StartForTwo"; }
  const char* TriggerClose() const override { return onlyOneSide ? "EndForOne" : "EndForTwo"; }

 private:
  using Phrase = CutSceneData::CutScenePhrase;

  Routine StartDialog();
  Routine ShowPhrase(size_t number, RequestResult<> request);
  CutSceneCharacter& SpeakerOf(const Phrase& phrase) const { return phrase.LeftSide ? *characterLeft : *characterRight; }
  void Next();

  Ref<CutSceneCharacter> characterLeft, characterRight;
  Ref<Button> NextButton, SkipButton;
  // Belongs to the phrase on show: StartDialog replaces it for each one, and Next answers it.
  RequestResult<> currentRoutineResult;
  std::vector<Phrase> phrases;
  bool onlyOneSide = true;
};
