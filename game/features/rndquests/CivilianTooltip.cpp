/*
 * Puts a bubble over a citizen and keeps it matched to the quest he carries. The controller
 * creates one bubble per character id and forgets it when it closes. The bubble follows the unit
 * on the map, listens to the quest, the unit and the input mode, and picks which of its states is
 * visible. The quest state in turn steps through the open tasks, one icon at a time, driven by its
 * animation. Unit and quest are held as references that may become empty, hence the checks before
 * use.
 */
#include "game/features/rndquests/CivilianTooltip.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/placement/InputManagerMiddleMan.h"
#include "game/city/tooltips/DecorBonusTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/units/UnitBehaviourBase.h"
#include "game/features/quests/ExerciseWidgets.h"
#include "game/features/quests/exercises/Exercise.h"
#include "game/ui/UIController.h"

// Takes over the current tasks and repairs the position in them, since the list may have become
// shorter since the last icon. One finished task is enough to switch to the look for handing in.
void RandomQuestCivilianTooltipState::UpdateState(std::vector<Exercise*> open) {
  exercises.assign(open.begin(), open.end());
  bool canHandIn = std::ranges::any_of(open, &Exercise::CanRemove);
  completed->SetActive(canHandIn);
  back->SetActive(!canHandIn);
  // With one task or none the animation stands still, so the first image must be the one in use.
  if (exercises.size() < 2) exerciseIndex = imageIndex = 0;
  // If three tasks shrink to two while the third is shown, the index goes from 2 to 1, the last
  // that is left.
  if (!exercises.empty()) exerciseIndex = std::min(exerciseIndex, exercises.size() - 1);
  UpdateExercise();
  animator->SetBool("animationEnabled", exercises.size() > 1);
}

// A quest whose tasks are all done has nothing to show until its bubble closes.
void RandomQuestCivilianTooltipState::UpdateExercise() {
  // With no tasks the index is 0 and the size is 0 too, which gives null and hides icon and
  // checkmark.
  Exercise* shown = exerciseIndex < exercises.size() ? exercises[exerciseIndex].Get() : nullptr;
  iconImages.at(imageIndex)->Object().SetActive(shown);
  checkmarks.at(imageIndex)->SetActive(shown && shown->CanRemove());
  if (shown) SetIconByExerciseDescription(*iconImages[imageIndex], shown->Description());
}

// Images and tasks go round separately. With two images and three tasks the pairs of image and
// task are 0 and 0, 1 and 1, 0 and 2, then 1 and 0, so a new task appears on the other image each
// time.
void RandomQuestCivilianTooltipState::UpdateNextExercise() {
  if (exercises.empty()) return;
  imageIndex = (imageIndex + 1) % iconImages.size();
  exerciseIndex = (exerciseIndex + 1) % exercises.size();
  UpdateExercise();
}

void RandomQuestCivilianTooltip::Init(UnitBehaviourBase& over, ICitizenQuest& carried) {
  AnimatedTooltip::Init();
  civilian = &over;
  quest = &carried;
  button->OnClick.On(this, &RandomQuestCivilianTooltip::OnClick);
  auto close = [this] { Close(!IsOn()); };  // no animation plays while it is hidden
  // Either the citizen or his quest may go first, and both ways close the bubble.
  over.OnDestroyed.On(this, [close](const Ref<UnitBehaviourBase>&) { close(); });
  carried.OnChanged.On(this, &RandomQuestCivilianTooltip::UpdateState);
  carried.OnOver.On(this, close);
  auto& input = *MainController::Instance()->InputManager;
  auto hide = [this, &input] {
    auto& held = MapController::Instance()->EntityActionManager->SelectedEntity;
    // Despite its name this also shows the bubble again, once the player is neither building nor
    // holding an entity.
    Object().SetActive(input.InputMode() != InputMode::Building && !held);
    if (quest) UpdateState();  // while it was hidden its animation has forgotten what it did
  };
  input.OnInputModeChanged.On(this, [hide](InputMode) { hide(); });
  TooltipController::Instance()->DecorBonusTooltipController->OnSignsChanged.On(this, hide);
  // The player may already be building when the bubble is made, so the rule is applied at once.
  // This also draws the first state.
  hide();
}

void RandomQuestCivilianTooltip::OnLateUpdate() {
  if (!civilian || !quest) return;
  Vector2 feet(civilian->Place().Position());
  // The pivot is in map pixels, so it is added before the conversion to the canvas.
  Place().SetPosition(UIController::Instance()->MakeCanvasFromMap(feet + Vector2(0, quest->TooltipPivot())));
}

void RandomQuestCivilianTooltip::UpdateState() {
  using enum RandomQuestCivilianTooltipState::Type;
  // Asking for a quest goes before having one, so the loader wins when both are true.
  auto type = quest->IsActivating() ? Loader : quest->HasQuest() ? Quest : Unknown;
  for (auto& state : states) {
    state->Object().SetActive(state->StateType() == type);
    if (type == Quest && state->StateType() == type) state->UpdateState(quest->OpenExercises());
  }
}

void RandomQuestCivilianTooltip::OnClick() {
  if (!quest) return;
  quest->OnClick();
  // The click may have ended the quest, so the reference is checked anew.
  if (quest) UpdateState();
}

std::string CivilianTooltipController::GetTemplatePath(CivilianTooltipType type) {
  if (type == CivilianTooltipType::RandomQuest) return RandomQuestCivilianTooltip::TEMPLATE_PATH;
  Report::Error(fmt::format("Unsupported civilian tooltip type: {}", int(type)));
  return "";
}

RandomQuestCivilianTooltip* CivilianTooltipController::GetTooltip(int characterId) const {
  auto found = tooltipsByCharacter.find(characterId);
  return found == tooltipsByCharacter.end() ? nullptr : found->second.Get();
}

void CivilianTooltipController::CreateTooltip(CivilianTooltipType type, int characterId, UnitBehaviourBase& civilian,
                                              ICitizenQuest& quest) {
  // A character keeps the bubble he has; a second request is only reported.
  if (GetTooltip(characterId)) return Report::Error(fmt::format("Tooltip for character with id {} already exists", characterId));
  if (quest.IsOnCooldown()) return Report::Error("trying to create civilian tooltip for quest on cooldown");
  std::string path = GetTemplatePath(type);
  if (path.empty()) return;
  auto* layer = &UIController::Instance()->ActionTooltips().Object();
  auto* tooltip = ResourcesManager::Instance()->InstantiateTemplate<RandomQuestCivilianTooltip>(path, layer);
  tooltipsByCharacter[characterId] = tooltip;
  // Entry and removal are both in place before Init subscribes to the events that can close the
  // bubble.
  tooltip->OnClosed.On(this, [this, characterId] { tooltipsByCharacter.erase(characterId); });
  tooltip->Init(civilian, quest);
}
