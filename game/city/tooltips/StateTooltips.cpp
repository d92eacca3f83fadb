#include "game/city/tooltips/StateTooltips.h"

#include "engine/base/Clock.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/TimerState.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/ProfileController.h"

void BuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  text->SetText(building.CurrentBuildStepFormat());
  SetComplete(true);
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
  state = dynamic_cast<TimerState*>(building.State());
  auto& step = building.BuildStep();
  totalTime = step.time.value_or(step.cooldown.value_or(std::chrono::seconds(0)));
  if (stepsTextField) stepsTextField->SetText(building.CurrentBuildStepFormat());
}

void CooldownBuildingTooltip::OnUpdate() {
  if (!IsInView()) return;
  auto* timer = state ? state->Timer().get() : nullptr;
  Duration left = timer ? std::max(timer->TimeLeft(), Duration(0)) : Duration(0);
  timerTextField->SetText(TimeFormatter::RunningTimeToString(left, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
  if (slider && totalTime > Duration(0)) slider->SetWithoutEvent(1 - float(left.count()) / float(totalTime.count()));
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
