/*
 * Fills the basic settings page and carries out what its switches ask. Init first shows the stored
 * values and then attaches the listeners. Four of the switches go through OnChanged, which stores
 * or applies the choice and plays a sound; the animations switch has a handler of its own, because
 * the views on the map must be restarted too. The support button and the unread sign are tied to
 * ISupport.
 */
#include "game/features/settings/BasicSettings.h"

#include "game/assets/AssetDestroyer.h"
#include "game/assets/AudioController.h"
#include "game/base/BuildConfig.h"
#include "game/base/ISupport.h"
#include "game/base/Pref.h"
#include "game/city/entities/Entity.h"
#include "game/city/map/MapController.h"
#include "game/city/map/SnowfallController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"

namespace {

constexpr const char* animations = "animations";

// Needs winter in the profile and a current location whose id is "def". Without a location the
// answer is false, so the season row stays hidden.
bool IsWinterAtHome() {
  auto here = MapController::Instance()->Map->CurrentLocation;
  return ProfileController::Instance()->IsWinter() && here && here->id == "def";
}

}  // namespace

void BasicSettings::Init() {
  SetValues();
  using enum ToggleType;
  for (auto type : {Music, Sounds, Brimbucks, Season}) Listen(*GetToggle(type), type);
  hideAnimation->OnValueChanged.On(this, &BasicSettings::OnAnimationsChanged);
  helpCenterButton->OnClick.On(this, [] { ISupport::Current().OnShowFAQsClick(); });
  // SetValues has shown the present state; this keeps the sign up to date while the page lives.
  ISupport::Current().OnHaveNotification.On(this, [this](bool isUnread) { supportNotifier->SetActive(isUnread); });
}

void BasicSettings::SetValues() {
  auto playerId = ProfileController::Instance()->PlayerId();
  userIdTextField->SetSubstitution(playerId ? std::to_string(*playerId) : "");
  versionTextField->SetSubstitution(BuildConfig::Version);
  supportNotifier->SetActive(ISupport::Current().HaveUnreadMessages());
  // The switches are set without an event, since otherwise filling the page would run OnChanged,
  // which could flip the snowfall and play sounds.
  musicToggle->SetWithoutEvent(Player::Settings().Music());
  soundsToggle->SetWithoutEvent(Player::Settings().Sound());
  brimbucksToggle->SetWithoutEvent(Player::Settings().BrimbucksConfirmation());
  // Where nothing has been stored the value is 1, so the switch starts on.
  hideAnimation->SetWithoutEvent(Pref<int>(animations, 1) == 1);
  seasonRow->SetActive(IsWinterAtHome());
  seasonToggle->SetWithoutEvent(SnowfallController::IsSnowOn());
}

// Init dereferences the result, so a type added to its list needs a case here, and one in
// OnChanged to have an effect.
Toggle* BasicSettings::GetToggle(ToggleType type) const {
  switch (type) {
    case ToggleType::Music: return musicToggle.Get();
    case ToggleType::Sounds: return soundsToggle.Get();
    case ToggleType::Brimbucks: return brimbucksToggle.Get();
    case ToggleType::Season: return seasonToggle.Get();
  }
  Report::Error(fmt::format("Unsupported toggle type: {}", int(type)));
  return nullptr;
}

void BasicSettings::Listen(Toggle& toggle, ToggleType type) {
  toggle.OnValueChanged.On(this, [this, type](bool isOn) { OnChanged(type, isOn); });
}

// The switch itself is heard if sounds were on before: so turning them off can be heard, and turning them on can't.
void BasicSettings::OnChanged(ToggleType type, bool isOn) {
  // Read before the switch below, which may change this very setting.
  bool isHeard = Player::Settings().Sound();
  switch (type) {
    case ToggleType::Music: Player::Settings().SetMusic(isOn); break;
    case ToggleType::Sounds: Player::Settings().SetSound(isOn); break;
    case ToggleType::Brimbucks: Player::Settings().SetBrimbucksConfirmation(isOn); break;
    // This flips the snowfall and doesn't pass isOn, so the switch must have started from
    // IsSnowOn, as SetValues sees to.
    case ToggleType::Season: SnowfallController::ToggleSnowfall(); break;
  }
  auto sound = isOn ? AudioClipType::SettingsCheck : AudioClipType::SettingsUncheck;
  if (auto audio = AudioController::Instance(); audio && isHeard) audio->PlaySoundForced(sound);
}

// Whoever has a still picture shows that instead of moving.
void BasicSettings::OnAnimationsChanged(bool isOn) {
  Pref<int>(animations, 1).Set(isOn ? 1 : 0);
  Preferences::Save();
  for (auto& entity : MapController::Instance()->Map->Entities()) {
    // An entity may have no behaviour or no view yet; those are passed over.
    auto* view = entity && entity->EntityBehaviour ? entity->EntityBehaviour->EntityView.get() : nullptr;
    if (view && view->Renderer().HasFirstFrameAnim()) view->RestartAnimation();
  }
  // Comes after the restarts, when the views may have let go of pictures they used before.
  AssetDestroyer::UnloadUnusedAssets();
}
