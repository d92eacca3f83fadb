/*
 * Plays the saucer's first arrival as a scripted film and holds two short lessons about the
 * visitors. The film's constructor only queues steps: the camera goes to the city sign, the saucer
 * flies in, and then it visits the landmarks the player has. At each stop a bubble opens over the
 * saucer, and two taps lead through the text until it closes. Flights are coroutines that move the
 * camera along, and End restores camera and saucer wherever the film stops.
 */
#include "game/features/events/SaucerTutorials.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/city/entities/EntityController.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/features/tutorials/scripts/Pieces.h"
#include "game/net/NetworkController.h"
#include "game/net/StatisticsRequests.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/Ids.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"

namespace {

constexpr Vector2i aboveRoof{-6, -6};  // cells

CameraBehaviour& View() { return *MapController::Instance()->CameraBehaviour; }

// Null if the player has none, or has put it away.
Entity* Landmark(int id) {
  auto* found = Player::City().GetEntityByEntityId(id, false);
  return found && !found->Stored() && found->Location == MapController::Instance()->Map->CurrentLocation->id ? found : nullptr;
}

Routine LookAtSign() {
  View().ZoomCameraTo(View().CameraSizeMid, 0.5f);
  auto* sign = Landmark(EntityID::CITY_NAME_BOARD);
  // Without a sign the step ends here and the film goes on from where the camera is.
  if (!sign) co_return;
  Vector2 place(MapUtils::MakePixelsFromIsometric(sign->IsometricData->Position()));
  // The second value grows with the distance, so 1500 pixels give 1.5 and a near sign isn't
  // approached as slowly as a far one.
  Routine way = View().ScrollCameraToRoutine(place, glm::distance(place, View().LocalPosition()) * 0.001f);
  co_await std::move(way);
}

// The camera goes along, until the flight is over or forgotten.
Routine Fly(Ref<Saucer> saucer, Vector2 cell) {
  // The callback gets the only strong pointer, hence the move: a copy kept here would never let
  // the loop end. The wait is over as soon as the callback is dropped, whether or not it was
  // called.
  auto flight = std::make_shared<char>();
  std::weak_ptr underway = flight;
  View().SetAttachmentObject(&saucer->Object());
  saucer->FlyTo(cell, 2.5f, Callback<>::OfValues([flight = std::move(flight)] {}));
  while (!underway.expired()) co_await NextFrame();
  View().SetAttachmentObject(nullptr);
}

void Send(ClientEvent event) {
  auto request = std::make_unique<ClientEventRequest>(*NetworkController::Instance()->PlayerId(), Player::Level().Value(), event, "");
  NetworkController::Instance()->SendRequest(std::move(request), true, false);
}

}  // namespace

void SaucerBubble::Init(Saucer& over) {
  AnimatedTooltip::Init();
  saucer = &over;
  OnLateUpdate();
}

void SaucerBubble::OnLateUpdate() {
  if (saucer) Place().SetPosition(UIController::Instance()->MakeCanvasFromMap(saucer->Top()));
}

std::shared_ptr<TutorialAssistData> UfoFirstComeTutorial::Film(const char* words) const {
  // Without words there are only the shutters, for the steps in which nobody explains anything.
  auto film = words ? Pieces::Words(words, AssistDataPosition::Bottom, HoleType::Arrow, "alice") : std::make_shared<TutorialAssistData>();
  film->ShowShutters = true;
  film->ShowShuttersSkipTutorial = ProfileController::Instance()->IsInTestGroup(TestGroup::UfoCutSceneSkip);
  return film;
}

UfoFirstComeTutorial::UfoFirstComeTutorial(Saucer& saucer) : saucer(&saucer) {
  CloseWindowsAutomaticly = false;
  auto silence = Film();
  Step(std::make_shared<RoutineStep>(LookAtSign), silence).OnStart.On(this, [this] {
    Send(ClientEvent::ufo_tutor_start);
    // The controller has already created it and sent it into view, so it is hidden until Enter
    // puts it at its starting point.
    this->saucer->Object().SetActive(false);
  });
  // The goal is worked out when the step runs, not here, because the step before it moves the
  // camera.
  auto& arrival = Step(
      std::make_shared<RoutineStep>([this] { return Fly(this->saucer, MapUtils::MakeFloatIsometricFromPixels(View().LocalPosition())); }),
      silence);
  arrival.OnStart.On(this, &UfoFirstComeTutorial::Enter);
  arrival.OnFinished.On(this, &UfoFirstComeTutorial::Speak);
  // The bubble from Speak stays through two taps, first without a text and then with one, and
  // closes after the second.
  Step(std::make_shared<ClickToContinueStep>(true), silence);
  Step(std::make_shared<ClickToContinueStep>(true), Film("#UFO_REBOOT_FIRST_ARRIVAL_CUTSCENE_1"))
      .OnFinished.On(this, &UfoFirstComeTutorial::BeSilent);
  LookAt(EntityID::BRIDGE, "#UFO_REBOOT_FIRST_ARRIVAL_CUTSCENE_2");
  LookAt(EntityID::LIGHTHOUSE, "#UFO_REBOOT_FIRST_ARRIVAL_CUTSCENE_3");
  // LookAt adds its two tap steps even if the landmark is missing, so the last step is always the
  // lighthouse's text.
  CurrentSteps().back()->OnFinished.On(this, [] { Send(ClientEvent::ufo_tutor_end); });
}

// From beyond the lower right corner of the screen.
void UfoFirstComeTutorial::Enter() {
  Rect seen = View().View();
  Vector2 corner(seen.Max().x, seen.Min().y), beyond(MapUtils::MakePixelsFromIsometric({5, 5}));
  saucer->Object().transform.SetLocalPosition(corner + beyond);
  saucer->Object().SetActive(true);
}

void UfoFirstComeTutorial::LookAt(int landmark, const char* words) {
  auto silence = Film();
  // Without the landmark the flight, the scan and the bubble are left out, but its text is still
  // shown.
  if (auto* target = Landmark(landmark)) {
    // For a landmark at (40, 30) the saucer stops at (34, 24).
    Vector2 cell = (target->IsometricData->Position() + aboveRoof).ToVector2();
    auto& flight = Step(std::make_shared<RoutineStep>([this, cell] { return Fly(saucer, cell); }), silence);
    flight.OnFinished.On(this, [this] {
      saucer->Scan();
      Speak();
    });
  }
  Step(std::make_shared<ClickToContinueStep>(true), silence);
  Step(std::make_shared<ClickToContinueStep>(true), Film(words)).OnFinished.On(this, &UfoFirstComeTutorial::BeSilent);
}

void UfoFirstComeTutorial::Speak() {
  // An earlier bubble has to go first, or its reference would be overwritten and nothing here
  // could close it.
  BeSilent();
  bubble = ResourcesManager::Instance()->InstantiateTemplate<SaucerBubble>(SaucerBubble::TEMPLATE_PATH,
                                                                           &UIController::Instance()->UI().Object());
  if (bubble) bubble->Init(*saucer);
}

void UfoFirstComeTutorial::BeSilent() {
  if (bubble) std::exchange(bubble, nullptr)->Close();
}

void UfoFirstComeTutorial::End() {
  BeSilent();
  // If the film stops in the middle of a flight, Fly doesn't reach its own last line, and the
  // camera would stay tied to the saucer.
  View().SetAttachmentObject(nullptr);
  BaseTutorial::End();
  if (!saucer) return;
  // An end between the first step and Enter would otherwise leave it hidden.
  saucer->Object().SetActive(true);
  saucer->ChooseTask();
}

UfoInviteTutorial::UfoInviteTutorial(int entityId) {
  // Without a road a tap would only ask for one, and what the lab has earned comes first.
  auto* lab = Landmark(entityId);
  // Leaving here gives a tutorial without steps. SaucerController tries again when the lab
  // changes.
  if (!lab || !lab->Enabled() || !lab->HasState(EntityStateType::Timer)) return;
  auto& tap = Step(std::make_shared<TStepToClickBuilding>(entityId),
                   Pieces::Words("#MOBILE_TUTORIAL_RETURN_UFO", AssistDataPosition::Bottom, HoleType::Arrow, "Coraline"));
  tap.changeBuildingStage = true;
}

UfoUnknownMessageTutorial::UfoUnknownMessageTutorial() {
  auto words = Pieces::Words("#UFO_TAP_PHRASE_1", AssistDataPosition::Bottom, HoleType::Arrow, "Coraline");
  words->ShowShutters = true;
  Step(std::make_shared<ClickToContinueStep>(true), words);
}

static const AtStart component([] {
  ComponentClass::Register<SaucerBubble>("SaucerBubble")
      .Operation("OnOpeningEnd", &AnimatedTooltip::OnOpeningEnd)
      .Operation("OnClosingEnd", &AnimatedTooltip::OnClosingEnd);
});
