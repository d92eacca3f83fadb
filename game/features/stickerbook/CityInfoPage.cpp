/*
 * Shows the player's avatar, names, greeting, level and population, and stores what he edits.
 * OnInit fills the fields and subscribes to profile, level and population changes, so later
 * changes arrive through the Update methods. An edited text is filtered, stored in the profile and
 * read back into its field. The avatar button opens a tooltip whose toggles set the avatar's name;
 * the profile's event then redraws the picture on the page.
 */
#include "game/features/stickerbook/CityInfoPage.h"

#include "engine/input/EventSystem.h"
#include "engine/scene/Template.h"
#include "game/city/entities/Population.h"
#include "game/config/ChinaStopList.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/TextTemplate.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/ITutorials.h"
#include "game/ui/WindowPlace.h"

namespace {

ProfileController& Profile() { return *ProfileController::Instance(); }

}  // namespace

void AvatarsTooltip::Init(StickerbookWindow& window, Button& openButton) {
  TooltipPanel::Init({&openButton});
  SetClickOutsideClosesTooltip(true);
  pagesSwipeListener = &window.PagesSwipeListener();
  // A swipe over the tooltip must not turn the book's pages; OnDestroy switches swiping on again.
  pagesSwipeListener->SetInteractable(false);
  auto network = SocialController::Current()->GetSocialImpl(Socials::Facebook);
  // The picture from the network comes first and is offered just when there is one; its "Network"
  // child is switched on.
  if (network && network->Avatar()) Add("facebook", network->Avatar()).Child("Network")->SetActive(true);
  for (auto& name : avatarNames) Add(name, std::make_shared<AssetSprite>("Sprite/Avatars/" + name));
}

SceneObject& AvatarsTooltip::Add(const std::string& name, std::shared_ptr<LoadableSprite> picture) {
  auto& item = avatarItemTemplate->Object().CloneInto(avatarsLayout.Get());
  item.SetActive(true);
  item.FindInChildren<AvatarBehaviour>()->SetAvatar(std::move(picture));
  auto& toggle = *item.Find<Toggle>();
  // Marks the current avatar silently; with the event it would be set in the profile once more.
  toggle.SetWithoutEvent(name == Profile().AvatarName());
  toggle.OnValueChanged.On(this, [name](bool isOn) {
    // A toggle that goes off reports too, but just the one that goes on names the new avatar.
    if (isOn) Profile().SetAvatarName(name);
  });
  return item;
}

void AvatarsTooltip::OnDestroy() {
  // The window and its listener may be destroyed before the tooltip.
  if (pagesSwipeListener) pagesSwipeListener->SetInteractable(true);
  TooltipPanel::OnDestroy();
}

void CityInfoPage::OnInit() {
  UpdateAvatar();
  UpdateExperience();
  UpdatePopulation();
  // Filled without events, so that showing the stored texts doesn't count as an edit.
  nameInput->SetWithoutEvent(Profile().Name());
  cityNameInput->SetWithoutEvent(Profile().CityName());
  greetingInput->SetWithoutEvent(Profile().Greeting());
  for (auto* input : {&nameInput, &cityNameInput, &greetingInput}) sounds.push_back(std::make_unique<AudioInputField>(**input));
  using Kept = const std::string& (ProfileController::*)() const;
  // Ties a field to a getter and a setter of the profile. The handler keeps a reference to the
  // input itself, not to the Ref it came from.
  auto onEdited = [this](InputField& input, Kept kept, std::function<void(const std::string&)> keep) {
    input.OnEndEdit.On(this, [&input, kept, keep = std::move(keep)](const std::string& text) {
      if (!ProfileController::Instance()) return;  // a fault has ended the session in the middle of a word
      // The filter runs before the setter, so the profile gets the cleaned text, and the field
      // then shows what was really kept.
      keep(FilterUserInput(text));
      input.SetWithoutEvent((Profile().*kept)());  // the old one, where an empty one doesn't count
    });
  };
  onEdited(*nameInput, &ProfileController::Name, [this](const std::string& name) {
    Profile().SetName(name);
    // Raised after storing and also when the name is unchanged, so leaving the field is enough for
    // a listener.
    OnNameEdited.Raise();
  });
  onEdited(*cityNameInput, &ProfileController::CityName, [](const std::string& name) {
    // Ending an edit without a change must not rename the city.
    if (name != Profile().CityName()) Profile().RenameCity(name);
  });
  onEdited(*greetingInput, &ProfileController::Greeting, [](const std::string& greeting) { Profile().SetGreeting(greeting); });
  NetworkController::Instance()->OnLeaving.On(this, [] { EventSystem::Select(nullptr); });  // what is being typed counts, too
  avatarsTooltipButton->OnClick.On(this, [this] {
    // The path is asked for at each click, as it depends on the window's place; a new tooltip is
    // made each time.
    std::string path = WindowPlace::Of(*window).TemplateFor(AvatarsTooltip::TEMPLATE_PATH);
    Templates::Instantiate<AvatarsTooltip>(path, &Object()).Init(*window, *avatarsTooltipButton);
  });
  Profile().OnAvatarChanged.On(this, &CityInfoPage::UpdateAvatar);
  Player::Level().OnExperienceChanged.On(this, [this](int) { UpdateExperience(); });
  Population::Current()->OnMaxPopulationChange.On(this, [this](int) { UpdatePopulation(); });
  Population::Current()->OnCurrentPopulationChange.On(this, [this](int) { UpdatePopulation(); });
}

void CityInfoPage::PointOut(IWindowStep& step, StickerbookHint hint) {
  if (hint != StickerbookHint::Name) return;
  // Bound to the step's life, so the handler can't reach a step that has ended.
  OnNameEdited.On(step.UntilEnd(), [&step] { step.Finish(); });
  step.PointAt(nameInput->Object(), 0, &nameInput->Object());
}

std::string CityInfoPage::FilterUserInput(const std::string& text) {
  return DataBaseController::Instance().chinaStopList->GetClearString(text);
}

void CityInfoPage::UpdateAvatar() { avatar->SetAvatar(Profile().Avatar()); }

void CityInfoPage::UpdateExperience() {
  auto& level = Player::Level();
  levelTextField->SetText(std::to_string(level.Value()));
  auto missing = level.ExpToNextLevel();
  // No value means there is no next level to fill up to, and the whole panel goes.
  experiencePanel->SetActive(missing.has_value());
  if (!missing) return;
  // The function holds the number, not the level, so it needs no level when the text is made.
  nextLevelTextField->SetAsFunc([next = level.Value() + 1] { return Localization::LocEx("#STICKERBOOK_TO_LEVEL", next); });
  experienceTextField->SetText(GroupDigits(*missing));
  // With 30 points missing of 120 the bar stands at 0.75. The divisor is at least 1, also where
  // the total is absent or 0.
  experienceSlider->SetNormalizedValue(1 - float(*missing) / float(std::max(level.CurrentLevelData().totalExpToNextLevel.value_or(1), 1)));
}

void CityInfoPage::UpdatePopulation() {
  auto& people = *Population::Current();
  // 45 people of 60 give 0.75; a maximum of 0 is divided as 1.
  populationSlider->SetNormalizedValue(float(people.Count()) / float(std::max(people.Max(), 1)));
  populationTextField->SetText(fmt::format("{}/{}", people.Count(), people.Max()));
}
