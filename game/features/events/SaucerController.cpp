/*
 * Keeps the big saucer over the home city in step with two facts: whether its expedition is
 * running, and a saved flag that the player has invited it. Expedition, warehouse, map and lab
 * window handlers change or report those facts, and Check compares them with the saucer to create
 * it, send it off or destroy it. A first arrival is held back by isNew until Arrive finds the
 * player at home with no window or tutorial waiting. A farewell takes its own path, so that the
 * camera gets there before the saucer leaves.
 */
#include "game/features/events/SaucerController.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/units/UnitsManager.h"
#include "game/features/events/SaucerSign.h"
#include "game/features/events/SaucerTutorials.h"
#include "game/features/tutorials/InTimeTutorialController.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

bool SaucerController::IsExpeditionRunning() {
  auto expeditions = ExpeditionsController::Instance();
  // Before the controller exists, this counts as not running.
  return expeditions && expeditions->GetExpeditionState(ExpeditionsID::UFO) == ExpeditionState::Started;
}

void SaucerController::Init() {
  // A second call returns here, so the handlers below are subscribed once.
  if (std::exchange(isInited, true)) return;
  auto arrive = [this](bool isFree) {
    if (isFree) ArriveWhenHandIsFree();
  };
  auto& map = *MapController::Instance()->Map;
  map.OnLocationLoaded.On(this, [this](const std::string&, bool) {
    Check();
    ArriveWhenHandIsFree();
  });
  // The guest came for the lab, and only there could the player wave to it again. Nobody looks after it while the city is arranged.
  map.EntityPlaceManager->OnPlaceEntityToWarehouse.On(this, [this](const Ref<Entity>& stored) {
    // While the expedition runs the flag stays as it is, since the saucer would remain for the
    // expedition's sake anyway.
    if (stored->Data->id != EntityID::CORALINES_LAB || !IsInvited() || IsExpeditionRunning()) return;
    Player::Vars().SaveVar(CLIENTVAR_UFO_NAME, Json(false));
    Check();
  });
  Windows().NoWindowsInQueueOrOpenRxProperty().On(this, arrive);
  TutorialController::Instance()->NoTutorialInQueueOrOpenRxProperty().On(this, arrive);
  // What follows serves only the lesson about inviting. A subscription that players who have
  // finished it also need belongs above this line.
  if (InTimeTutorialController::IsCompleted(InTimeTutorialController::UFO_CAN_INVITE)) return;
  auto teach = [] {
    InTimeTutorialController::TryStartOneShotTutorial(
        InTimeTutorialController::UFO_CAN_INVITE, [] { return std::make_shared<UfoInviteTutorial>(EntityID::CORALINES_LAB); }, true);
  };
  // One try may come too early, because the tutorial gets its step only if the lab is enabled and
  // in its Timer state. So it is tried at once and again at each change of either.
  auto teachAt = [this, teach](Entity& lab) {
    lab.OnEnableChange.On(this, [teach](const Ref<Entity>&) { teach(); });
    lab.OnEntityStateChanged.On(this, [teach](const Ref<EntityState>&) { teach(); });
    teach();
  };
  Player::Events().OnBuildingFinished.On(this, [teachAt](const Ref<BuildingEntity>& building) {
    if (building && building->Data->id == EntityID::CORALINES_LAB) teachAt(*building);
  });
  // The game may have ended before its quiet moment came.
  auto& city = Player::City();
  if (city.HaveEntity(EntityID::CORALINES_LAB, true, false, 1)) teachAt(*city.GetEntityByEntityId(EntityID::CORALINES_LAB, false));
}

bool SaucerController::IsInvited() const { return Player::Vars().GetVar<bool>(CLIENTVAR_UFO_NAME); }

bool SaucerController::IsHome() const {
  auto maps = MapController::Instance();
  // A friend's city doesn't count as home, even if its location has the same id.
  return maps && maps->Map && maps->Map->CurrentLocation && !maps->Map->IsFriend && maps->Map->CurrentLocation->id == "def";
}

void SaucerController::Introduce() {
  // Until Arrive clears this, Check treats the expedition as not running, so it can't bring the
  // saucer in early.
  isNew = true;
  ArriveWhenHandIsFree();
}

void SaucerController::ArriveWhenHandIsFree() {
  if (isNew) EntityActionManager::WhenHandIsFree({this, &SaucerController::Arrive});
}

// As in a film, unless the player doesn't want any.
void SaucerController::Arrive() {
  auto& tutorials = *TutorialController::Instance();
  bool isBusy = Windows().IsAnyWindowInQueueOrOpen() || tutorials.IsAnyTutorOpenOrInQueue();
  // Things may have changed since the call was arranged, so all is tested again. On a refusal
  // isNew stays set, and the next signal from a window, a tutorial or a loaded location makes
  // another try.
  if (!isNew || isBusy || !IsHome()) return;
  // This has to come before Check, which would otherwise still ignore the expedition and create no
  // saucer for the film.
  isNew = false;
  Check();
  bool isShown = !TutorialController::AreLessonsOff() && !ProfileController::Instance()->IsInTestGroup(TestGroup::NoUfoCutScene);
  if (saucer && isShown) tutorials.StartTutorial(std::make_shared<UfoFirstComeTutorial>(*saucer), true);
}

void SaucerController::Check() {
  auto maps = MapController::Instance();
  if (!maps || !maps->Map || !maps->Map->CurrentLocation) return;
  bool isHome = IsHome(), isRunning = IsExpeditionRunning() && !isNew;
  // The small ones belong to the expedition alone: 3 at home while it runs, 0 when the saucer is
  // merely invited or another map is shown.
  if (auto units = UnitsManager::Instance()) units->SetSpecialUnit(UFO_CAR_UNIT, isHome && isRunning ? UFO_CAR_COUNT : 0);
  if (!isHome && saucer) saucer->Object().Destroy();
  if (!isHome) return;
  bool isWanted = isRunning || IsInvited();
  // One that is flying away counts as gone. If it is wanted again, a new one takes its place in
  // the field and the old one finishes its departure.
  bool isLeaving = saucer && saucer->Doing() == Saucer::State::flyAway;
  if (isWanted && (!saucer || isLeaving)) Appear();
  if (!isWanted && saucer && !isLeaving) saucer->FlyAway();
}

// It comes from above, to where the player looks.
void SaucerController::Appear() {
  auto& maps = *MapController::Instance();
  saucer = ResourcesManager::Instance()->InstantiateTemplate<::Saucer>(::Saucer::TEMPLATE_PATH, &maps.Map->Object());
  if (!saucer) return;
  auto& camera = *maps.CameraBehaviour;
  // It starts one view height above the middle: with the camera at (100, 50) and a view 800 high,
  // at (100, 850). The transform takes pixels but FlyTo takes cells, hence the conversion below.
  saucer->Object().transform.SetLocalPosition(camera.LocalPosition() + Vector2(0, camera.View().height));
  saucer->FlyTo(MapUtils::MakeFloatIsometricFromPixels(camera.LocalPosition()));
}

void SaucerController::Invite(const Entity& lab) {
  InTimeTutorialController::SetCompleted(InTimeTutorialController::UFO_CAN_INVITE);  // nobody needs to show him how any more
  // Check reads this flag through IsInvited, so it has to be saved first.
  Player::Vars().SaveVar(CLIENTVAR_UFO_NAME, Json(true));
  Check();
  if (!saucer) return;
  auto greet = [who = saucer] { SaucerSign::Open(*who); };
  // The goal is six cells less on both axes: for a lab at (20, 30) that is (14, 24). The sign
  // opens by the callback, not before the flight.
  saucer->FlyTo(lab.IsometricData->Position().ToVector2() - Vector2(6), 1.5f, {saucer.Get(), greet});
}

void SaucerController::SayGoodbye() {
  Player::Vars().SaveVar(CLIENTVAR_UFO_NAME, Json(false));
  if (!saucer) return;
  // The player sees it off.
  saucer->Hold(true);
  auto scroll = MapController::Instance()->CameraBehaviour->ScrollCameraTo(Vector2(saucer->Object().transform.LocalPosition()), 0.5f);
  scroll.OnKill([who = saucer] {
    // During the scroll a change of location may have destroyed it, or Check may have sent it off
    // already.
    if (who && who->Doing() != Saucer::State::flyAway) who->FlyAway();
  });
}

void UFOExpedition::Start(bool init) {
  CustomExpedition::Start(init);
  auto saucers = SaucerController::Current();
  if (!saucers) return;
  // With init set the saucer is just brought in line with the state. Otherwise it is a first
  // arrival, which waits for a quiet moment and may be shown as a film.
  if (init) saucers->Check();
  else saucers->Introduce();
}

void UFOExpedition::Finish(bool init) {
  CustomExpedition::Finish(init);
  auto saucers = SaucerController::Current();
  if (!saucers) return;
  // A real end also cancels an invitation, so Check finds no reason left for the saucer to stay.
  // With init set the invitation survives.
  if (!init && saucers->IsInvited()) Player::Vars().SaveVar(SaucerController::CLIENTVAR_UFO_NAME, Json(false));
  saucers->Check();
}

// As long as the expedition runs they don't leave.
void CoralinesLabWindow::Init(Ref<BuildingEntity> lab) {
  BaseWindow::Init();
  auto& saucers = *SaucerController::Current();
  bool isHere = saucers.IsInvited(), isBusy = SaucerController::IsExpeditionRunning();
  message->SetAsLangKey(isBusy ? "#LAB_VISITORS_BUSY" : isHere ? "#MOBILE_RETURN_UFO_DESC_2" : "#MOBILE_RETURN_UFO_DESC");
  // Exactly one of the two buttons shows. A running expedition outweighs an invitation: invited
  // and busy still gives the invite button.
  inviteButton->Object().SetActive(!isHere || isBusy);
  goodbyeButton->Object().SetActive(isHere && !isBusy);
  inviteButton->OnClick.On(this, [this, lab] {
    Close();
    SaucerController::Current()->Invite(*lab);
  });
  goodbyeButton->OnClick.On(this, [this] {
    Close();
    SaucerController::Current()->SayGoodbye();
  });
}

static const CustomExpedition::Kind ufo(ExpeditionsID::UFO, CustomExpedition::Make<UFOExpedition>);
static const AtStart components([] { RegisterWindow<CoralinesLabWindow>("CoralinesLabWindow"); });
