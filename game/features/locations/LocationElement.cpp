/*
 * Shows one location on the world map and answers taps on it. Init picks the lock model, a
 * temporary one for a friend or the player's own, and follows its changes. UpdateState draws the
 * present look; TryAnimate may then put back the former look and play the change, which OnUpdate
 * brings to its end. OnClick chooses a panel by the state and afterwards reports the tap through
 * clickSubject, on which PointOut builds its tutorial step. Looks and taps go by State() rather
 * than by the model's state, because it can hold an expedition closed.
 */
#include "game/features/locations/LocationElement.h"

#include "game/assets/ResourcesManager.h"
#include "game/city/entities/EntityController.h"
#include "game/city/loading/FriendProfileController.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/config/DataBaseController.h"
#include "game/features/locations/LocationTooltips.h"
#include "game/features/social/HelpManager.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ColorEffects.h"
#include "game/ui/ITutorials.h"
#include "game/ui/PlainText.h"
#include "game/ui/SmallWidgets.h"

namespace {

using enum LocationState;

const char* AnimationOf(LocationState state) {
  // Null means that the state has no animation of its own, and a change to it is shown at once.
  return state == OpenedForUnlock ? "UnlockLocation2" : state == CanBeVisited ? "OpenLocation" : nullptr;
}

bool HaveFriendsHelped(const std::string& location) {
  auto manager = HelpManager::Current();
  return manager && std::ranges::any_of(manager->Helpers, [&](auto& helper) { return helper.second.HaveHelpsOnLocation(location); });
}

}  // namespace

void LocationElement::Init(bool isFriends) {
  if (isFriends) {
    auto& city = FriendProfileController::Instance()->EntityController;
    // A friend's location is either open or locked, with nothing between. "def" is open even when
    // the friend's city is not there; any other needs at least one entity standing in it.
    bool hasIt = location == "def" || (city && !city->EntitiesIn(location).empty());
    friendsModel =
        std::make_unique<FriendLocationModel>(DataBaseController::Instance().GetLocationData(location), hasIt ? CanBeVisited : Locked);
    // From here on a filled friendsModel marks the whole element as a friend's. The element owns
    // this model, while the player's own model is only referred to.
    locationModel = friendsModel.get();
  } else {
    locationModel = &Player::Locations().GetLocationModel(location);
  }
  ShowLevel();
  if (cityName)
    SetPlainText(*cityName, isFriends ? FriendProfileController::Instance()->CityName : ProfileController::Instance()->CityName());
  button->OnClick.On(this, &LocationElement::OnClick);
  UpdateState();
  // The state passed along is ignored, since UpdateState asks State(), which may differ from it.
  locationModel->OnStateChanged.On(this, [this](LocationState) { UpdateState(); });
}

// Whoever has reached the level still lacks a story, or has had his time there. Nothing is known of a friend's way.
void LocationElement::ShowLevel() {
  if (!levelField) return;
  // A template that has the level field needs the level sign as well, for only the field is
  // tested.
  levelSign->SetActive(!friendsModel);
  // A location without a level counts as level 0. If 12 is needed, a player at 9 reads the demand
  // for 12, and a player at 12 gets one of the two texts below.
  int level = locationModel->Data.level.value_or(0);
  if (Player::Level().Value() < level) levelField->Set({"#NEED_LEVEL", level});
  else levelField->SetAsLangKey(locationModel->State() == CanBeVisited ? "#WORLD_MAP_CLOSED" : "#WORLD_MAP_SOON");
}

// An expedition without maps before it is open as long as a promotion leads there.
LocationState LocationElement::State() const {
  auto state = locationModel->State();
  // The expedition the player is in right now stays open even after its promotion has gone.
  bool isClosed =
      state == CanBeVisited && locationModel->Data.isExpedition && !IsHere() && !TutorialLibraryHelper::DoesPromotionLeadTo(location);
  return isClosed ? Locked : state;
}

// The id alone is not enough: the same location exists in the player's city and in a friend's.
bool LocationElement::IsHere() const {
  auto& map = *MapController::Instance()->Map;
  return map.CurrentLocation->id == location && map.IsFriend == bool(friendsModel);
}

// Other states give null, and Show then turns off all three objects. MakeBlinking uses the result
// untested, so it may be called only in one of these three states.
SceneObject* LocationElement::ObjectOf(LocationState state) const {
  switch (state) {
    case Locked: return lockedState.Get();
    case OpenedForUnlock: return questState.Get();
    case CanBeVisited: return openedState.Get();
    default: return nullptr;
  }
}

void LocationElement::Show(LocationState state) {
  for (auto* object : {lockedState.Get(), questState.Get(), openedState.Get()}) object->SetActive(object == ObjectOf(state));
}

void LocationElement::UpdateState() {
  // Drops an animation still under way and halts the animator before the look is set. TryAnimate
  // has to follow Show, as it may replace the new look with the former one.
  showing.reset();
  if (locationAnimator) locationAnimator->SetEnabled(false);
  Show(State());
  TryAnimate();
  herePanel->Object().SetActive(IsHere());
  avatar->SetAvatar(friendsModel ? FriendProfileController::Instance()->Avatar : ProfileController::Instance()->Avatar());
}

// What has changed since the player saw it last begins with its old look.
void LocationElement::TryAnimate() {
  // A friend's map is left out, because the states seen are saved among the player's own
  // variables.
  if (!locationAnimator || friendsModel) return;
  auto& vars = Player::Vars();
  std::string key = LAST_STATE_SEEN_KEY + location, state(NameOf(State()));
  auto lastStateSeen = vars.GetVar<std::string>(key);
  if (lastStateSeen == state) return;
  // Saved before the animation starts, so the change is not played again if the map is closed
  // halfway. A location with nothing saved counts as changed. If Locked was saved and the state is
  // now OpenedForUnlock, the new name is stored, the look before it is shown and "UnlockLocation2"
  // plays.
  vars.SaveVar(key, Json(state));
  auto* animation = AnimationOf(State());
  auto before = animation ? LocationHelper::GetPreviousState(State()) : std::nullopt;
  if (!before) return;
  Show(*before);
  locationAnimator->SetEnabled(true);
  locationAnimator->Play(animation);
  showing = animation;
}

void LocationElement::OnUpdate() {
  // Goes on only when the animation has run past its end, at a normalized time above 1, or when
  // the animator has left that state. Then the present look is set, which TryAnimate had put off.
  if (!showing || (locationAnimator->IsInState(*showing) && locationAnimator->NormalizedTime() <= 1)) return;
  showing.reset();
  locationAnimator->SetEnabled(false);
  Show(State());
}

// The element must sit somewhere below a BaseWindow, which becomes the parent of the panel.
// Arguments beyond the button and the location are passed on to the Init of the panel's type.
template <class Tooltip, class... Args>
Tooltip& LocationElement::OpenTooltip(Args&&... args) {
  auto* window = Object().FindInParents<BaseWindow>();
  auto& tooltip = *ResourcesManager::Instance()->InstantiateTemplate<Tooltip>(Tooltip::TEMPLATE_PATH, &window->Object());
  tooltip.Object().transform.SetPosition(Vector2(signpost->transform.Position()));
  tooltip.Init(*button, location, std::forward<Args>(args)...);
  return tooltip;
}

// The panel names the place, too.
void LocationElement::OpenWayThere() {
  bool isFriends = bool(friendsModel);
  openedTooltip = &OpenTooltip<OpenedTooltip>(isFriends, !isFriends && HaveFriendsHelped(location));
  if (cityName) openedTooltip->ShowName(cityName->GetText());
  if (!plate) return;
  plate->SetActive(false);
  // The handler remembers its own panel. When a second tap replaces the panel, the destruction of
  // the first finds another one in openedTooltip and leaves the plate hidden.
  openedTooltip->OnDestroyed.On(this, [this, panel = openedTooltip] {
    if (!openedTooltip || openedTooltip == panel) plate->SetActive(true);  // another tap has opened the next one before
  });
}

void LocationElement::OnClick() {
  TweenTemplates::CreateSqueeze(Object());
  bool isFriends = bool(friendsModel);
  // A locked expedition and a friend's closed location give no panel, only the squeeze.
  if (State() == Locked && !isFriends && !locationModel->Data.isExpedition) OpenTooltip<UnlockTooltip>();
  if (State() == OpenedForUnlock && !isFriends) OpenTooltip<QuestTooltip>();
  if (State() == CanBeVisited) {
    if (IsHere()) TriggerMapMarkerJump();
    else OpenWayThere();
  }
  // Comes last, so that a listener such as PointOut already finds the panel opened by this tap.
  clickSubject.Next({});
}

void LocationElement::Invite() {
  OpenWayThere();
  button->Object().Find<CanvasGroup>()->SetBlocksRaycasts(true);  // the island itself leads there, too
  TooltipPanelController::Instance().SetActiveTooltip(nullptr);   // the back key closes the map
}

void LocationElement::CloseInvitation() {
  if (openedTooltip) openedTooltip->Close();
}

Tween LocationElement::MakeBlinking() {
  auto& colors = ObjectOf(State())->GetOrAdd<ColorMatrixHelper>();
  // The brightness found now is the middle of the blinking and is restored when the tween is
  // killed: from 1.0 it swings between 0.95 and 1.15, half a second each way. An earlier blinking
  // has to be ended first, or its passing value would be taken for the normal one.
  float brightness = colors.Brightness;
  auto set = [&colors](float to) { colors.SetBrightness(to); };
  auto blinking = Tween::Value<float>(brightness - 0.05f, brightness + 0.15f, 0.5f, set);
  return blinking.SetLoops(Tween::endless, Tween::Loop::Yoyo).BindTo(&colors).OnKill([set, brightness] { set(brightness); });
}

// The player taps the location, and then the button that leads there.
void LocationElement::PointOut(IWindowStep& step) {
  step.PointAt(button->Object());
  step.UnlockChildren({&button->Object()});
  clickSubject.On(step.UntilEnd(), [this, &step] {
    // A tap that opened no way there, for instance on the location where the player already is,
    // ends the tutorial instead of leaving it to point at nothing.
    if (State() != CanBeVisited || !openedTooltip) return step.EndCurrentTutorial();
    step.UnlockChildren({&openedTooltip->Object()});
    step.PointAt(openedTooltip->Object());
  });
}

// Leads nowhere; the text is animated only if the template has an animator for it.
void ComingSoonElement::OnClick() {
  TweenTemplates::CreateSqueeze(Object());
  if (comingSoonTextAnimator) comingSoonTextAnimator->SetTrigger("click");
}
