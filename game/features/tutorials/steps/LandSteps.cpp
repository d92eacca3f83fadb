#include "game/features/tutorials/steps/LandSteps.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/city/map/Expansions.h"
#include "game/city/map/ExpansionsManager.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/BuyExpansionTooltip.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/features/quests/Quest.h"
#include "game/features/quests/exercises/CityExercises.h"
#include "game/features/tutorials/Hole.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/UIController.h"

namespace {

constexpr int side = ExpansionIds::EXPANSION_SIZE;

ExpansionsManager& Land() { return *ExpansionsManager::Current(); }

}  // namespace

void UnlockExpansionStep::OnStartStep() {
  MapTutorialStep::OnStartStep();
  if (Land().IsExpansionUnlocked(Id)) return Finish();
  if (!Land().CanUnlock(Id)) return EndCurrentTutorial();
  SetBlockInput(true);
  Land().OnExpansionUnlocked.On(Life(), [this](int id) {
    if (id == Id && !IsFinished()) Finish();
  });
  Player::Currencies().OnNotEnoughToBuy.On(Life(), [] { EndCurrentTutorial(); });
  auto& tooltips = TooltipController::Instance()->ActionTooltipController->Expansions;
  tooltips.OnTooltipOpened.On(Life(), [this](ActionTooltip* tooltip) {
    Vector2 above = Vector2(tooltip->Place().Position()) + Vector2(0, 6);
    ScrollTo(UIController::Instance()->MakeMapFromCanvas(above), [this, tooltip = Ref(tooltip)] {
      if (tooltip) CreateHole().SetTo(tooltip->Object(), {.canPass = CanPass});
    });
  });
  BuyExpansionTooltip::Open(Id);
  if (tooltips.Tooltip()) UILock->UnlockChild(tooltips.Tooltip()->Object());
}

void ClickLockedExpansionStep::OnStartStep() {
  if (Land().IsExpansionUnlocked(expansionId)) return Finish();
  MapTutorialStep::OnStartStep();
  blockAll = true;
  MainController::Instance()->InputManager->OnAnyClick.On(Life(), [this] {
    if (!IsFinished()) Finish();
  });
  Vector2i corner = ExpansionIds::GetExpansionPosition(expansionId);
  ScrollTo(ExpansionIds::GetMiddle(expansionId), [this, corner] {
    CreateHole().SetToCells(corner, {side, side}, true);
    isBorderShown = MapController::Instance()->Map->Expansions->GetExpansionBorder(expansionId);
  });
}

void ClickLockedExpansionStep::OnEndStep() {
  if (std::exchange(isBorderShown, false)) MapController::Instance()->Map->Expansions->DestroyExpansionBorder(expansionId);
  MapTutorialStep::OnEndStep();
}

ZoomStep::ZoomStep(bool upScale, SwitchZoom& switchZoom, Quest& zoomQuest) : upScale(upScale), switchZoom(&switchZoom), zoomQuest(&zoomQuest) {
  CanPass = false;
  canDrag = true;
  ability = MapStepAbility::Zoom;
}

// Both ways count from the middle of what the camera can do.
void ZoomStep::OnStartStep() {
  if (!switchZoom || !zoomQuest) return EndCurrentTutorial();
  auto& camera = *MapController::Instance()->CameraBehaviour;
  switchZoom->StopTracking();
  camera.SetOrthographicSize((camera.CameraSizeMin + camera.CameraSizeMax) / 2);
  switchZoom->Init();
  switchZoom->StartTracking();
  MapTutorialStep::OnStartStep();
  auto finish = [this] {
    if (!IsFinished()) Finish();
  };
  switchZoom->OnZoomDone.On(Life(), finish);
  switchZoom->OnChanged.On(Life(), [](bool isFinished) {
    if (isFinished) EndCurrentTutorial();
  });
  zoomQuest->OnChanged.On(Life(), [finish](QuestState state) {
    if (state == QuestState::Finished) finish();
  });
  handAnimation = &ResourcesManager::Instance()->InstantiateTemplate("Prefabs/Tutorial/ZoomAnimation", &UIController::Instance()->UI().Object());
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
  ScrollTo(position, [this] { Finish(); });
}
