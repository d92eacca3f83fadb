#include "game/city/tooltips/StateTooltips.h"

#include "engine/base/FrameTime.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"

void BuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  text->SetText(building.CurrentBuildStepFormat());
  auto* state = dynamic_cast<BuildingState*>(building.State());
  SetComplete(state && state->BuildingStateType() == BuildingStateType::CooldownComplete);
  if (building.BuildStep().price.empty()) return;
  auto& currencies = *ProfileController::Instance()->currencyManager;
  currencies.ObserveHaveResources(building.BuildStep().price).On(this, [this](bool isHeld) { SetComplete(isHeld); });
}

void BuildingTooltip::SetComplete(bool isComplete) {
  defaultImage->SetActive(!isComplete);
  completeImage->SetActive(isComplete);
}

void CooldownBuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  cooldownState = dynamic_cast<CooldownState*>(building.State());
  stepsTextField->SetText(building.CurrentBuildStepFormat());
}

void CooldownBuildingTooltip::OnUpdate() {
  if (!IsInView()) return;
  auto* timer = cooldownState ? cooldownState->Timer().get() : nullptr;
  Duration left = timer ? std::max(timer->TimeLeft(), Duration(0)) : Duration(0);
  timerTextField->SetText(TimeFormatter::RunningTimeToString(left, RunningTimeFormat::HHMMSS, StaticTimeFormat::SHORT));
}

void SliderTooltip::Init(EntityBehaviour& over, const std::string& words, Duration duration) {
  text->SetText(words);
  totalTime = std::chrono::duration<float>(duration).count();
  TooltipBase::Init(over, TooltipType::slider);
}

void SliderTooltip::OnUpdate() {
  curPosition += FrameTime::Delta();
  slider->SetWithoutEvent(std::min(curPosition / totalTime, 1.f));
  if (curPosition >= totalTime) OnEnd.Raise();
}
