/*
 * Leads the player over the map: to land for sale, to land that is still locked, through a zoom
 * gesture, to a given place, or along the explorer's way. Most of these steps attach their
 * handlers first and then scroll, and the hole or the finish follows when the camera arrives.
 * Conditions that are already met finish a step at once, while those that can't be met end the
 * whole tutorial. What a step puts on the map or screen is removed in its OnEndStep, except for
 * the explorer's arrow, which waits for the end of the tutorial.
 */
#include "game/features/tutorials/steps/LandSteps.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/input/Input.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/map/MapUtils.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/BuyExpansionTooltip.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/Quest.h"
#include "game/features/quests/exercises/CityExercises.h"
#include "game/features/tutorials/Hole.h"
#include "game/features/tutorials/IExplorer.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/profile/CurrencyManager.h"
#include "game/ui/UIController.h"

namespace {

constexpr int side = ExpansionIds::EXPANSION_SIZE;

ExpansionsManager& Land() { return *ExpansionsManager::Current(); }

}  // namespace

void UnlockExpansionStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  // Land that is already the player's counts as done. Land that can't be unlocked now would leave
  // him with nothing to do.
  if (Land().IsExpansionUnlocked(Id)) return Finish();
  if (!Land().CanUnlock(Id)) return EndCurrentTutorial();
  SetBlockInput(true);
  Land().OnExpansionUnlocked.On(Life(), [this](int id) {
    if (id == Id && !IsFinished()) Finish();
  });
  auto& tooltips = TooltipController::Instance()->ActionTooltipController->Expansions;
  // Attached before the first Offer, so that its opening can be heard too. Each later opening
  // scrolls and points anew, since the old hole belonged to a panel that has closed.
  tooltips.OnTooltipOpened.On(Life(), [this](ActionTooltip* tooltip) {
    Vector2 above = Vector2(tooltip->Place().Position()) + Vector2(0, 6);
    // The panel may close while the camera is still moving, so it is held by a Ref and tested on
    // arrival.
    auto point = [this, tooltip = Ref(tooltip)] {
      if (tooltip) CreateHole().SetTo(tooltip->Object(), {.canPass = CanPass});
    };
    ScrollTo(UIController::Instance()->MakeMapFromCanvas(above), {this, point});
  });
  Offer();
}

// The end of a sale takes its price away. Then the player sees today's.
void UnlockExpansionStep::Offer() {
  BuyExpansionTooltip::Open(Id);
  auto* price = TooltipController::Instance()->ActionTooltipController->Expansions.Tooltip();
  if (!price) return EndCurrentTutorial();
  UILock->UnlockChild(price->Object());
  // Closing the panel without buying brings it back, because the step ends only with the unlocking
  // of the land.
  price->OnClosed.On(Life(), [this] {
    if (!IsFinished()) Offer();
  });
}

void ClickLockedExpansionStep::OnStartStep() {
  if (Land().IsExpansionUnlocked(expansionId)) return Finish();
  MapTutorialStep::OnStartStep();
  // Attached before the scroll starts, so a tap during the camera's way already finishes the step.
  MainController::Instance()->InputManager->OnAnyClick.On(Life(), [this] {
    if (!IsFinished()) Finish();
  });
  Vector2i corner = ExpansionIds::GetExpansionPosition(expansionId);
  auto point = [this, corner] {
    CreateHole().SetToCells(corner, {side, side}, true);
    // Remembers whether there is a border to destroy. If the step ends before the camera arrives,
    // this stays false and OnEndStep leaves the borders alone.
    isBorderShown = MapController::Instance()->Map->Expansions->GetExpansionBorder(expansionId);
  };
  ScrollTo(ExpansionIds::GetMiddle(expansionId), {this, point});
}

void ClickLockedExpansionStep::OnEndStep() {
  if (std::exchange(isBorderShown, false)) MapController::Instance()->Map->Expansions->DestroyExpansionBorder(expansionId);
  MapTutorialStep::OnEndStep();
}

ZoomStep::ZoomStep(bool upScale, SwitchZoom& switchZoom, Quest& zoomQuest)
    : upScale(upScale), switchZoom(&switchZoom), zoomQuest(&zoomQuest) {
  CanPass = false;
  canDrag = true;
  ability = MapStepAbility::Zoom;
}

// Both ways count from the middle of what the camera can do.
void ZoomStep::OnStartStep() {
  if (!switchZoom || !zoomQuest) return EndCurrentTutorial();
  auto& camera = *MapController::Instance()->CameraBehaviour;
  // Tracking rests while the size jumps to the middle, and starts again after Init, so the jump
  // happens outside the tracked time. With limits of 4 and 10 the camera starts at 7 and has 3 to
  // go either way.
  switchZoom->StopTracking();
  camera.SetOrthographicSize((camera.CameraSizeMin + camera.CameraSizeMax) / 2);
  switchZoom->Init();
  switchZoom->StartTracking();
  MapTutorialStep::OnStartStep();
  auto finish = [this] {
    if (!IsFinished()) Finish();
  };
  // Either the gesture itself or the finished quest completes the step. Both may happen, so finish
  // tests IsFinished() first.
  switchZoom->OnZoomDone.On(Life(), finish);
  switchZoom->OnChanged.On(Life(), [](bool isFinished) {
    if (isFinished) EndCurrentTutorial();
  });
  zoomQuest->OnChanged.On(Life(), [finish](QuestState state) {
    if (state == QuestState::Finished) finish();
  });
  if (Input::Hover()) return;  // two fingers would contradict the words about the mouse wheel
  handAnimation =
      &ResourcesManager::Instance()->InstantiateTemplate("Prefabs/Tutorial/ZoomAnimation", &UIController::Instance()->UI().Object());
  handAnimation->transform.SetLocalPosition({0, -200, 0});
  if (auto* hands = handAnimation->Find<AnimationStates>()) hands->SetTrigger(upScale ? "ZoomIn" : "ZoomOut");
}

void ZoomStep::OnEndStep() {
  if (handAnimation) handAnimation->Destroy();
  MapTutorialStep::OnEndStep();
}

void MoveCameraStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  blockAll = true;
  SetBlockInput(true);
  ScrollTo(position, {this, [this] { Finish(); }});
}

void ShowEntityDirectionStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  EntityBeh = entityBehaviourGetter();
  auto& explorer = IExplorer::Current();
  if (!EntityBeh || !explorer.Object()) return Finish();
  Vector2i cell = explorer.Cell(), way = explorer.NextCellTo(*EntityBeh->Entity) - cell;
  // The explorer has no next cell to go to. This also keeps a zero vector from normalize below,
  // which would divide by its length.
  if (way == Vector2i()) return Finish();

  auto [degrees, picture, isMirrored] = ArrowFor(way);
  // Normalizing puts the arrow one cell's length away from the explorer, whatever the distance to
  // the next cell. A way of (3, 4) becomes (0.6, 0.8).
  Vector2 place(MapUtils::MakePixelsFromFloatIsometric(cell.ToVector2() + glm::normalize(way.ToVector2())));
  SceneObject& arrow = explorer.Object()->AddChild("arrow");
  arrow.transform.SetPosition(place);
  arrow.transform.SetLocalScale({isMirrored ? -1 : 1, 1, 1});
  auto& renderer = arrow.Add<SpriteRenderer>();
  renderer.SetSprite(SpriteHandle(fmt::format("Sprite/Map/Characters/arrows/arrow_{}", picture)));
  renderer.SetSortingLayer(SortingLayer::ActionLayer);
  float angle = float(degrees) * float(M_PI) / 180;
  // The arrow swings between its place and a point half a tile's height further along its angle,
  // half a second each way.
  Vector2 ahead = place + MapUtils::TileHalfSizeY * Vector2(std::cos(angle), std::sin(angle));
  Tween::Sequence().Append(Tween::MoveInWorld(arrow, ahead, 0.5f)).Append(Tween::MoveInWorld(arrow, place, 0.5f)).SetLoops(Tween::endless);
  // Bound to the renderer and not to Life(), since the arrow has to outlast this step. If the
  // arrow goes earlier, the handler goes with it.
  TutorialController::Instance()->OnTutorialFinished.On(&renderer, [&renderer] { renderer.Object().Destroy(); });
  ScrollTo(cell, {this, [this] { Finish(); }});
}

// Five pictures serve all eight ways. A step of (1, -1) cells leads to the right on the screen.
ShowEntityDirectionStep::Arrow ShowEntityDirectionStep::ArrowFor(Vector2i way) {
  // Left stands at both ends, because an angle near 180 degrees may come out with either sign.
  constexpr Arrow arrows[] = {{180, "Right", true}, {-135, "RightD", true}, {-90, "Down"},
                              {-45, "RightD"},      {0, "Right"},           {45, "RightU"},
                              {90, "Up"},           {135, "RightU", true},  {180, "Right", true}};
  // On the screen x - y leads to the right and x + y leads down, so the sign is turned to make up
  // positive. A way of (1, 1) gives -90.
  double degrees = -std::atan2(way.x + way.y, way.x - way.y) * 180 / M_PI;
  // Each entry covers the 45 degrees around its own angle, and adding 4 turns -4 to 4 into an
  // index from 0 to 8. For (1, 0) the angle is -45, (-45 - 22.5) / 45 is -1.5, ceil makes it -1,
  // and entry 3 is RightD.
  return arrows[4 + int(std::ceil((degrees - 22.5) / 45))];
}

void ShowEntityDirectionStep::AddShowEntityDirection(std::vector<std::shared_ptr<TutorialStep>>& steps, Entity& target) {
  auto words = TutorialAssistData::Says("#MOBILE_EXPLORER_DIRECTION_HINT", AssistDataPosition::TopRight, HoleType::Arrow);
  words->Portrait = IExplorer::Current().CharacterId();
  auto view = [target = Ref(&target)]() -> EntityBehaviour* { return target ? target->EntityBehaviour.Get() : nullptr; };
  // The first step finishes by itself when the camera arrives, and the second waits for the tap.
  // Both carry the same words, so the hint doesn't change between them.
  for (auto& step : {std::shared_ptr<TutorialStep>(std::make_shared<ShowEntityDirectionStep>(view)),
                     std::shared_ptr<TutorialStep>(std::make_shared<ClickToContinueStep>())}) {
    step->AssitData = words;
    steps.push_back(step);
  }
}
