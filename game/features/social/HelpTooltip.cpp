/*
 * Shows a sign for each friend whose help is waiting in the current location, and carries out the
 * acceptance building by building. HelpTooltipManager creates the signs at home and clears them
 * when another location starts to load. A sign then looks after itself: it asks HelpedBuildings
 * for its next target and destroys itself when there is none. While help is being accepted, a
 * routine chooses the targets instead, and isAccepting and isMoving keep the regular update from
 * interfering.
 */
#include "game/features/social/HelpTooltip.h"

#include "engine/input/EventSystem.h"
#include "engine/scene/Template.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/BuyExpansionTooltip.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityView.h"
#include "game/config/ConstantsDB.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/social/HelpManager.h"
#include "game/features/social/SocialController.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/HudBase.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"
#include "game/ui/WindowManager.h"
#include "game/ui/WindowPlace.h"

namespace {

bool IsBurning(const BuildingEntity& building) { return building.HasState(EntityStateType::Disastering); }

void TellTimeSaved(const BuildingEntity& helped) {
  // The message is shown by a callback, and the building may have lost its view by then.
  if (!helped.EntityBehaviour) return;
  Duration saved = DataBaseController::Instance().constantsDB->FriendHelpTime();
  std::string text = "-" + TimeFormatter::StaticTimeToString(saved, StaticTimeFormat::NORMAL);
  SimpleMessage::Create(helped.EntityBehaviour->Object().transform, text, Color::White);
}

}  // namespace

void HelpTooltip::Init(HelpInfo& help) {
  playerId = help.PlayerId;
  helpInfo = &help;
  Json::Object values;
  if (auto* contact = SocialController::Current()->GetFriendById(playerId)) {
    values["name"] = Localization::Typed(contact->Name());
    label->Set({"#ACCEPT_FRIEND_HELP", values});
    avatar->SetAvatar(contact->Avatar);
  }
  buttonsPanel->SetActive(false);
  HelpManager::Current()->OnHelpRemoved.On(this, [this](const Ref<HelpInfo>& removed) {
    // The event is raised for any friend, so the sign goes only if its own HelpInfo is removed.
    if (removed == helpInfo) Object().Destroy();
  });
  help.OnDeclineHelp.On(this, [this] { Object().Destroy(); });
  MainController::Instance()->InputManager->OnMapClick.On(this, [this](const Ref<Component>&, Vector2i) { Close(); });
  FindNextEntity();
}

// Here and now. What has left the city takes its help along, and what burns keeps it for later.
std::vector<BuildingEntity*> HelpTooltip::HelpedBuildings() {
  std::vector<BuildingEntity*> here;
  if (!helpInfo) return here;
  auto& map = *MapController::Instance()->Map;
  // Goes through a copy, as DeleteHelp changes the list. Asking for the buildings is therefore not
  // a mere query: a help whose building is gone or stored is deleted, and the server is told.
  for (auto& [key, sceneId] : std::vector(helpInfo->Helps())) {
    auto* building = dynamic_cast<BuildingEntity*>(Player::City().Entities.TryGetEntityBySceneId(sceneId));
    if (!building || building->Stored()) helpInfo->DeleteHelp(key);
    else if (building->Location == map.CurrentLocation->id && building->EntityBehaviour && !IsBurning(*building)) here.push_back(building);
  }
  return here;
}

void HelpTooltip::FindNextEntity() {
  auto buildings = HelpedBuildings();
  over = buildings.empty() ? nullptr : buildings.front();
  if (!over) return Object().Destroy();
  Object().SetAsLastSibling();
  // Puts the sign in place at once. The building has just passed the same conditions that the
  // update checks, so this doesn't lead back here.
  OnLateUpdate();
}

// While the friend is at work, or the player himself, the bar that says so stands on the roof.
Vector2 HelpTooltip::RoofOf(const BuildingEntity& building) const {
  auto& behaviour = *building.EntityBehaviour;
  float bar = isAccepting || behaviour.Slider ? 50 : 0;
  auto* outline = behaviour.EntityView->Collider();
  Vector2 ground(behaviour.Place().Position());
  // The top of the outline, or the ground if there is none. With a top at 300 and a bar, the point
  // is at 350.
  return UIController::Instance()->MakeCanvasFromMap({ground.x, (outline ? outline->Bounds().Max().y : ground.y) + bar});
}

// The question can be seen whole.
Vector2 HelpTooltip::PlaceOver(const BuildingEntity& building) const {
  Vector2 roof = RoofOf(building);
  auto* hud = UIController::Instance()->Hud();
  if (!buttonsPanel->IsActive() || !hud) return roof;
  Rect frame = RectTransform::Of(Object()).LocalRect(), buttons = RectTransform::Of(*buttonsPanel).LocalRect();
  // Joins the sign and its buttons into one rectangle: with the panel at y 80 and its top 40 above
  // that, the corner is at 120. It is scaled afterwards, since the sizes above are local ones.
  Vector2 corner(frame.Max().x, buttonsPanel->transform.LocalPosition().y + buttons.Max().y);
  float scale = WindowPlace::ScaleOfPanels();
  return hud->PlaceForSign(roof, Rect::Between(frame.Min() * scale, corner * scale));
}

void HelpTooltip::OnLateUpdate() {
  // The glide in AcceptAll sets the position meanwhile.
  if (isMoving) return;
  bool isThere = over && over->EntityBehaviour && !over->Stored() && !IsBurning(*over);
  auto& hand = MapController::Instance()->EntityActionManager;
  bool isArranging = MainController::Instance()->InputManager->InputMode() == InputMode::Building;
  bool isInTheWay = isArranging || (hand && hand->SelectedEntity);  // of whoever looks for a place
  // A scale of 0 hides the sign without destroying it, so a later update can show it again.
  Object().transform.SetLocalScale(isInTheWay ? 0 : 1);
  if (isThere) {
    Object().transform.SetPosition(PlaceOver(*over));
    // Aims at the roof itself, even when the open question has been moved aside to fit the screen.
    Utils::PointTail(*tail, RoofOf(*over));
  } else if (!isAccepting) {
    FindNextEntity();
  }
}

void HelpTooltip::Toggle() {
  if (isAccepting) return;
  if (buttonsPanel->IsActive()) return Close();
  EventSystem::IgnoreSecondTap();  // it would close the question again
  // Raised before this question opens; the manager closes the others in answer.
  OnSelectedTooltip.Raise(this);
  Object().SetAsLastSibling();
  for (auto* part : {askingRing.Get(), buttonsPanel.Get()}) part->SetActive(true);
  buttonsPanel->transform.SetLocalScale(0.6f);
  Tween::Scale(*buttonsPanel, 1, 0.2f).SetEase(Ease::OutBack);
  Highlight(true);
}

void HelpTooltip::Close() {
  for (auto* part : {askingRing.Get(), buttonsPanel.Get()}) part->SetActive(false);
  Highlight(false);
}

void HelpTooltip::Highlight(bool isOn) {
  // The old marks go first, so switching on twice leaves none behind, and closing a closed
  // question does nothing. Buildings that have gone or lost their view are skipped.
  for (auto& building : std::exchange(highlighted, {})) {
    if (!building || !building->EntityBehaviour) continue;
    building->EntityBehaviour->EntityView->SetOutLine(false);
    building->EntityBehaviour->EntityView->StopBlinking();
  }
  if (!isOn) return;
  for (auto* building : HelpedBuildings()) {
    building->EntityBehaviour->EntityView->SetOutLine(true);
    building->EntityBehaviour->EntityView->MakeBlinking();
    highlighted.push_back(building);
  }
}

// The sign isn't destroyed here but by OnDeclineHelp, to which Init has subscribed.
void HelpTooltip::Decline() { helpInfo->DeclineHelp(); }

void HelpTooltip::Accept() {
  // The exchange returns the old value, so a second tap doesn't start a second routine.
  if (std::exchange(isAccepting, true)) return;
  Close();
  Start(AcceptAll());
}

Routine HelpTooltip::AcceptAll() {
  // The list is made anew for each round, because buildings can burn, move or disappear during the
  // waits. A building with two helps comes up twice, the second time without a glide if the sign
  // is still over it.
  for (auto left = HelpedBuildings(); !left.empty(); left = HelpedBuildings()) {
    Ref<BuildingEntity> helped = left.front();
    if (over != helped) {
      over = helped;
      isMoving = true;
      Tween glide = Tween::MoveInWorld(Object(), PlaceOver(*over), 0.5f);
      co_await glide;
      isMoving = false;
    }
    // A building that is gone counts as free, otherwise the wait would never end. The check after
    // the wait then skips it.
    auto isFree = [helped] { return !helped || !helped->HasState(EntityStateType::Preparing); };
    // Another friend, or the player himself, may be at work there. And what he reads in a window shall stay true while he decides.
    Routine othersReady = Until([isFree] { return isFree() && !Windows().IsAnyWindowOpen(); });
    co_await std::move(othersReady);
    if (!helped || IsBurning(*helped)) continue;
    auto key = helpInfo->UseHelp(helped->SceneId);
    // The help may have been taken back during the wait; without a key nothing is accepted and the
    // next round looks again.
    if (key) helped->AcceptHelp(*key, Callback<>(this, [helped] { TellTimeSaved(*helped); }));
    // Waits for this building's preparation to end before the sign moves on.
    Routine prepared = Until(isFree);
    co_await std::move(prepared);
  }
  Object().Destroy();
}

HelpTooltipManager::HelpTooltipManager() {
  auto& map = *MapController::Instance()->Map;
  map.OnLocationStartLoad.On(this, [this](const std::string&, bool) { Clear(); });
  map.OnLocationLoaded.On(this, [this](const std::string&, bool isFriend) {
    isAtHome = !isFriend;
    UpdateTooltips();
  });
  HelpManager::Current()->OnHelpUpdated.On(this, &HelpTooltipManager::UpdateTooltips);
  Player::Events().OnEntityStateChanged.On(this,
                                           [this](const Ref<Entity>&, const Ref<EntityState>&) { UpdateTooltips(); });  // a fire may be out
}

void HelpTooltipManager::CloseQuestion() {
  for (auto& tooltip : helpTooltips) {
    if (tooltip) tooltip->Close();
  }
}

void HelpTooltipManager::Clear() {
  // Keeps UpdateTooltips from making new signs until a location of the player's own has loaded.
  isAtHome = false;
  for (auto& tooltip : std::exchange(helpTooltips, {})) {
    if (tooltip) tooltip->Object().Destroy();
  }
}

void HelpTooltipManager::UpdateTooltips() {
  if (!isAtHome) return;
  // Signs destroy themselves, so the empty references have to go before the loop below, which uses
  // them unchecked.
  std::erase_if(helpTooltips, [](auto& tooltip) { return !tooltip; });
  for (auto& [playerId, help] : HelpManager::Current()->Helpers) {
    // One sign for each friend, however many buildings have been helped.
    bool isShown = std::ranges::any_of(helpTooltips, [id = playerId](auto& tooltip) { return tooltip->PlayerId() == id; });
    if (isShown || !help.HaveHelpsOnLocation(MapController::Instance()->Map->CurrentLocation->id)) continue;
    auto* layer = &UIController::Instance()->ActionTooltips().Object();
    auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<HelpTooltip>(HelpTooltip::TEMPLATE_PATH, layer);
    if (!tooltip) return;
    helpTooltips.push_back(tooltip);
    tooltip->OnSelectedTooltip.On(this, [this](HelpTooltip* selected) {
      BuyExpansionTooltip::CloseOpen();
      for (auto& other : helpTooltips) {
        if (other && other != selected) other->Close();
      }
    });
    // Comes last, because it may destroy the sign at once: HaveHelpsOnLocation doesn't ask for a
    // view, but HelpedBuildings does.
    tooltip->Init(help);
  }
}

static const AtStart components([] {
  ComponentClass::Register<HelpTooltip>("HelpTooltip")
      .Operation("Toggle", &HelpTooltip::Toggle)
      .Operation("Accept", &HelpTooltip::Accept)
      .Operation("Decline", &HelpTooltip::Decline);
});
