/*
 * Declares the page on which the player edits his name, city name, greeting and avatar, and the
 * tooltip that offers the avatars. The page opens the tooltip and hands it the window, because the
 * tooltip holds up page swiping while it exists. Neither passes a chosen avatar to the other: the
 * choice goes into the profile, and the page hears of it from there.
 */
#pragma once
#include "engine/ui/InputField.h"
#include "engine/ui/Slider.h"
#include "game/assets/AudioInputField.h"
#include "game/features/stickerbook/StickerbookWindow.h"
#include "game/ui/TooltipPanel.h"

// The faces from which the player chooses his own.
class AvatarsTooltip : public TooltipPanel {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/StickerbookWindow/AvatarsTooltip";

  // Call it once after instantiating: it adds the items to the layout and stops page swiping.
  void Init(StickerbookWindow& window, Button& openButton);
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("sample", avatarItemTemplate, Required);
    f("layout", avatarsLayout, Required);
    f("avatars", avatarNames, Required);
  }

 private:
  // Clones the sample for one avatar and returns the item, so that the caller can adjust it
  // further.
  SceneObject& Add(const std::string& name, std::shared_ptr<LoadableSprite> picture);

  Ref<Toggle> avatarItemTemplate;
  Ref<SceneObject> avatarsLayout;
  // Comes with the template. A name is both the value stored in the profile and the file name
  // under "Sprite/Avatars/".
  std::vector<std::string> avatarNames;
  // Kept from Init, so that OnDestroy can give swiping back.
  Ref<SwipeListener> pagesSwipeListener;
};

// Who the player is and what his city is called. All of it can be changed here.
class CityInfoPage : public StickerbookPage {
 public:
  // Raised at the end of an edit of the name, after the profile has it.
  Event<> OnNameEdited;

  StickerbookPageType Type() const override { return StickerbookPageType::CityInfo; }
  void OnInit() override;
  // The sound helpers are built on the input fields, so they go when the window closes.
  void OnWindowClose() override { sounds.clear(); }
  void PointOut(IWindowStep& step, StickerbookHint hint) override;
  // Static, so other code can clean a text without having this page.
  static std::string FilterUserInput(const std::string& text);  // without the words that nobody may write

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
    f("avatars", avatarsTooltipButton, Required);
    f("name", nameInput, Required);
    f("cityName", cityNameInput, Required);
    f("greeting", greetingInput, Required);
    f("level", levelTextField, Required);
    f("experience", experiencePanel, Required);
    f("experienceBar", experienceSlider, Required);
    f("experienceText", experienceTextField, Required);
    f("nextLevel", nextLevelTextField, Required);
    f("populationBar", populationSlider, Required);
    f("populationText", populationTextField, Required);
  }

 private:
  void UpdateAvatar();
  void UpdateExperience();
  void UpdatePopulation();

  Ref<AvatarBehaviour> avatar;
  Ref<Button> avatarsTooltipButton;
  Ref<InputField> nameInput, cityNameInput, greetingInput;
  Ref<SceneObject> experiencePanel;
  Ref<Slider> experienceSlider, populationSlider;
  Ref<Label> levelTextField, experienceTextField, populationTextField;
  Ref<LocalizationComponent> nextLevelTextField;
  // One for each of the three input fields, filled in OnInit.
  std::vector<std::unique_ptr<AudioInputField>> sounds;
};
