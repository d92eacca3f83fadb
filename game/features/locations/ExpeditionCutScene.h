#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "game/base/TimerManager.h"
#include "game/city/tooltips/AnimatedTooltip.h"
#include "game/features/locations/ExpeditionCharacterAction.h"
#include "game/features/tutorials/scenes/CutScene.h"

class ExpeditionCharacter;

// What the explorer says. The bubble follows him and stays on the screen.
class ExpeditionCharacterTooltip : public AnimatedTooltip {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/Tooltips/ExpeditionCutSceneTooltip";
  static constexpr float ONE_LETTER_TIME = 0.005f, DEF_DURATION = 4;  // seconds

  void Init(ExpeditionCharacter& character, const std::string& localizationText, std::function<void()> onEndPrint);
  std::chrono::duration<double> GetDuration() const;  // that it takes to read it
  void OnLateUpdate() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("text", text, Required);
    f("pointer", pointer, Required);
    f("closeButton", closeButton, Required);
  }

 private:
  Ref<Label> text;
  Ref<SceneObject> pointer;
  Ref<Button> closeButton;
  Ref<ExpeditionCharacter> character;
  std::string localizationText;
};

// A scene on the map of an expedition. It closes by a tap, or by itself once the player has had time to read.
class ExpeditionCharacterCutScene : public CutScene {
 public:
  ExpeditionCharacterCutScene(const CutSceneData& data, int dialogue, ExpeditionCharacter& character)
      : CutScene(data, dialogue), character(&character) {}

  void Init() override;
  void Close() override;

 private:
  void LookAtHim();
  void AwaitReader();

  Ref<ExpeditionCharacter> character;
  Ref<ExpeditionCharacterTooltip> tooltip;
  TimerPtr timer;
};
