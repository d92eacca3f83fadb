/*
 * Leads a building through its construction steps and, later, its looting. SetBuildStep puts up
 * the state for the current step, TryBuild answers a press according to the step's type, and Build
 * shows a preparing state while SendBuild waits for the server. The answer leads to
 * BuildStepFinished, which moves on to the next step, or to MakeCooldownState. These methods share
 * currentBuildStepNumber and the entity's current state object, whose type decides what a press
 * may do.
 */
#include "game/entities/BuildingEntity.h"

#include "game/entities/EntityController.h"
#include "game/map/MapController.h"
#include "game/net/BuildingRequests.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Energy.h"
#include "game/profile/ProfileController.h"
#include "game/purchases/AwardController.h"
#include "game/shell/EventManager.h"
#include "game/shell/Report.h"

namespace {

EventManager& Events() { return *ProfileController::Instance()->eventManager; }

template <class T, class... Args>
void Send(Args&&... args) {
  NetworkController::Instance()->SendRequest(std::make_unique<T>(std::forward<Args>(args)...), true, false);
}

// Takes the first unfinished building with this id. Without one it throws, so callers needn't
// check the result.
BuildingEntity& UnfinishedBuilding(int entityId) {
  for (Entity* entity : ProfileController::Instance()->entityController->Entities.Values()) {
    auto* building = dynamic_cast<BuildingEntity*>(entity);
    if (building && building->Data->id == entityId && !building->IsBuildingFinished()) return *building;
  }
  throw std::invalid_argument(fmt::format("build failed: can't find non-finished building {}", entityId));
}

}  // namespace

// For a building that starts from nothing: its first step counts as new, so listeners hear of it.
// Without steps no build state is set.
void BuildingEntity::InitBuilding() {
  currentBuildStepNumber = 0;
  if (!BuildingSteps().empty()) SetBuildStep(true);
}

// Restores progress without announcing it. A number beyond the last step is cut down to the count
// of steps.
void BuildingEntity::InitBuilding(int currentBuildStep, std::optional<Moment> endTime, bool isCooldownTime) {
  currentBuildStepNumber = std::min(currentBuildStep, int(BuildingSteps().size()));
  if (!BuildingSteps().empty()) SetBuildStep(false, endTime, isCooldownTime);
}

// One past the last index, the same number BuildStepFinished reaches after the last step.
void BuildingEntity::InitBuildingFinished() { currentBuildStepNumber = int(BuildingSteps().size()); }

bool BuildingEntity::IsBuildStepCooldownEnabled(int step) const {
  if (step >= int(BuildingSteps().size()) || !BuildingSteps()[step].cooldown) return false;
  auto type = BuildingSteps()[step].type;
  return type == BuildingStepType::Click || type == BuildingStepType::Quest;
}

std::string BuildingEntity::CurrentBuildStepFormat() const {
  return fmt::format("{}/{}", currentBuildStepNumber + 1, BuildingSteps().size());
}

void BuildingEntity::SetBuildStep(bool newStep, std::optional<Moment> endTime, bool isCooldownTime) {
  if (IsBuildingFinished()) {
    return Report::Error(fmt::format("Invalid build step. Building id: {}; currentStep: {}; stepsCount: {}", Data->id,
                                     currentBuildStepNumber, BuildingSteps().size()));
  }
  auto& step = BuildStep();
  bool isTimeStep = step.type == BuildingStepType::Time;
  if (endTime && isCooldownTime) {
    // A cooldown that has run out in the meantime goes straight to its completed state.
    if (*endTime <= Clock::Now()) return MakeCooldownCompleteState();
    return SetState(std::make_unique<CooldownState>(step, *endTime, Callback<>(this, &BuildingEntity::MakeCooldownCompleteState)));
  }
  // This is only reported: the time is dropped and the step starts without a timer.
  if (endTime && !isTimeStep) {
    Report::Error(fmt::format("Wrong build step (have time but step not timing). Building id: {}; currentStep: {};", Data->id,
                              currentBuildStepNumber));
  }
  // A given end time wins; otherwise the step's own time starts now, or zero if it has none.
  if (isTimeStep) StartTimeStep(endTime.value_or(Clock::Now() + step.time.value_or(std::chrono::seconds(0))));
  else SetState(std::make_unique<BuildingState>(BuildingStateType::NoCooldown, step));
  // A restored step stops here, since the events below tell of steps that have just begun.
  if (!newStep) return;
  OnBuildStepStarted.Raise();
  Events().BuildingStepStarted(this, currentBuildStepNumber);
}

// Such a step only takes its time, and then finishes by itself.
void BuildingEntity::StartTimeStep(Moment endTime) {
  auto state = std::make_unique<BuildingState>(BuildingStateType::NoCooldown, BuildStep());
  // Timer and handler are set up before SetState takes the state over, since `state` is empty
  // after the move.
  state->MakeTimer(endTime);
  state->OnTimer.On(this, [this] { Build(true, PreparingType::Building); });
  SetState(std::move(state));
}

void BuildingEntity::TryBuild() {
  auto* building = dynamic_cast<BuildingState*>(State());
  // A press counts only on a BuildingState, and not while a payment is under way, or the step
  // could be paid for twice.
  if (!building || isPaying) return;
  auto& step = BuildStep();
  switch (step.type) {
    case BuildingStepType::Price: return PayAndBuild();
    case BuildingStepType::Quest: {
      bool isCooledDown = building->BuildingStateType() == BuildingStateType::CooldownComplete;
      // With a cooldown the first press starts the waiting and finishes nothing. A press in the
      // CooldownComplete state then finishes the step.
      if (step.cooldown && !isCooledDown) return Build(false, PreparingType::Building);
      return Build(true, isCooledDown ? PreparingType::BuildingFinish : PreparingType::Building);
    }
    case BuildingStepType::Click:
      if (ProfileController::Instance()->energy->TryToUse(SceneId, 1)) Build(true, PreparingType::Building);
      return;
    case BuildingStepType::Time: return;
  }
}

void BuildingEntity::PayAndBuild() {
  isPaying = true;
  // Remembers which state the payment is for. If another has taken its place by the time the
  // answer comes, the step isn't built.
  Ref<EntityState> paidFor(State());
  auto onPaid = [this, paidFor](PayResult result) {
    isPaying = false;
    if (result == PayResult::Success && paidFor && paidFor == State()) Build(true, PreparingType::Building);
  };
  ProfileController::Instance()->currencyManager->TryToUseResources(BuildStep().price, Callback<PayResult>(this, onPaid));
}

void BuildingEntity::Build(bool isStepFinished, PreparingType preparingType) {
  auto* building = dynamic_cast<BuildingState*>(State());
  // Read before MakePrepareState replaces the state, since the server is told about it.
  bool isCooldownCompletion = building && building->BuildingStateType() == BuildingStateType::CooldownComplete;
  auto onPrepared = isStepFinished ? &BuildingEntity::BuildStepFinished : &BuildingEntity::MakeCooldownState;
  // The sender captures this call's variables by reference, so MakePrepareState must run it before
  // returning.
  MakePrepareState(preparingType, Callback<>(this, onPrepared),
                   [&](Callback<> onAnswer) { SendBuild(isStepFinished, isCooldownCompletion, std::move(onAnswer)); });
  if (!isStepFinished) return;
  Events().StartBuildNextStep(this, currentBuildStepNumber);
  OnStartBuildNextStep.Raise();
}

void BuildingEntity::SendBuild(bool isStepFinished, bool isCooldownCompletion, Callback<> onAnswer) {
  // With four steps this is number 3. The last step sends a second request, and onAnswer then
  // waits for that one, so the building isn't finished here until FinishBuildingRequest is
  // answered.
  bool isLast = isStepFinished && currentBuildStepNumber == int(BuildingSteps().size()) - 1;
  Send<BuildBuildingRequest>(SceneId, isCooldownCompletion,
                             Callback<std::vector<Resource>>(this, [this, isLast, onAnswer](const std::vector<Resource>& awards) {
                               GiveBuildingAwards(awards);
                               if (!isLast) onAnswer();
                             }));
  if (!isLast) return;
  Send<FinishBuildingRequest>(SceneId, Callback<std::vector<Resource>, std::vector<int>>(
                                           this, [this, onAnswer](const std::vector<Resource>& awards, const std::vector<int>& stickers) {
                                             AwardController::ShowStickers(stickers);
                                             GiveBuildingAwards(awards);
                                             onAnswer();
                                           }));
}

void BuildingEntity::BuildStepFinished() {
  // This event names the step just done, so it comes before the increment. OnBuildStepFinished
  // comes after it, when the number has already moved on.
  Events().BuildingStepFinished(this, currentBuildStepNumber);
  ++currentBuildStepNumber;
  OnBuildStepFinished.Raise();
  if (!IsBuildingFinished()) return SetBuildStep(true);
  Events().BuildingFinished(this);
  SetFirstState();
  auto* map = MapController::Instance() ? MapController::Instance()->Map.Get() : nullptr;
  // A building that needs a road is switched on or off by whether the grid has one; without a map
  // nothing changes.
  if (Data->mapData.needRoad && map) SetEnabled(map->Grid.HaveRoad(*this));
}

void BuildingEntity::MakeCooldownState() {
  SetState(std::make_unique<CooldownState>(BuildStep(), Callback<>(this, &BuildingEntity::MakeCooldownCompleteState)));
}

void BuildingEntity::MakeCooldownCompleteState() {
  SetState(std::make_unique<BuildingState>(BuildingStateType::CooldownComplete, BuildStep()));
}

void BuildingEntity::SetFirstState() {
  // An enabled building rests without a state; a disabled one gets a state that says so.
  SetState(Enabled() ? nullptr : std::make_unique<EntityState>(EntityStateType::Disabled));
}

void BuildingEntity::Loot() {
  MakePrepareState(PreparingType::Looting, Callback<>(this, [this] { Looted(); }),
                   [this](Callback<> onAnswer) { NetworkSendLoot(std::move(onAnswer)); });
}

void BuildingEntity::NetworkSendLoot(Callback<> callback) {
  NetworkController::Instance()->Request().ClickBuilding(SceneId, {}, std::move(callback));
}

void BuildingEntity::Looted() {
  Events().CollectFromBuilding(Data->id);
  SetFirstState();
}

// What waits for an answer can't burn: the answer would find nobody.
void BuildingEntity::SetBurning(std::unique_ptr<TimerState> disaster) {
  if (HasState(EntityStateType::Preparing)) return;
  if (auto* timer = dynamic_cast<TimerState*>(State())) timer->Pause();
  disaster->keepsPreviousState = true;
  SetState(std::move(disaster));
}

std::string BuildingEntity::ToString() const {
  return fmt::format("type:BuildingEntity, id:{}, state:[{}]", Data->id, State() ? State()->ToString() : "");
}

void BuildingEntity::CheatTryBuild(int entityId) { UnfinishedBuilding(entityId).TryBuild(); }

void BuildingEntity::CheatFinishBuilding(int entityId) {
  auto& building = UnfinishedBuilding(entityId);
  // Jumps to the last step, which still asks for its own price, energy or cooldown.
  building.currentBuildStepNumber = int(building.BuildingSteps().size()) - 1;
  building.TryBuild();
}
