/*
 * Fills the signs that show what an entity's state means: a site's next step, time left, finished
 * work, a ticket to collect. TooltipBase::Init sets the holder and then calls Prepare, so Prepare
 * can read the entity and subscribe to whatever may change the sign later. Signs with a timer hand
 * it to WaitTooltip::Show there, and OnUpdate reads it from then on. SliderTooltip goes another
 * way: it takes its words and duration through its own Init and counts by the frame clock.
 */
#include "game/city/tooltips/StateTooltips.h"

#include "engine/base/Clock.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/CraftEntity.h"
#include "game/city/entities/ProductionHelper.h"
#include "game/city/entities/states/PreparingState.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/MaterialElement.h"
#include "game/city/placement/IQuests.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/config/CraftData.h"
#include "game/config/DataBaseController.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"
#include "game/ui/UIController.h"
#include "game/ui/Utils.h"

// A site with 1 of 3 steps done looks for the picture Steps/1_3. If there is none, the dots give
// way to the written number, except on a site of one step, which then shows neither.
void StepDots::Show(const BuildingEntity& site) const {
  int done = site.CurrentBuildStepNumber(), all = int(site.BuildingSteps().size());
  std::string path = fmt::format("Sprite/Map/Steps/{}_{}", done, all);
  bool isDrawn = ResourcesManager::Instance()->IsAssetExist(path);
  if (isDrawn) dots->SetSprite(ResourcesManager::Instance()->TryLoadAsset<Sprite>(path, true));
  dots->Object().name = fmt::format("done_{}_{}", done, all);  // as scripts know it
  dots->Object().SetActive(isDrawn);
  number->SetActive(!isDrawn && all > 1);
  if (number->IsActive()) number->FindInChildren<Label>()->SetText(site.CurrentBuildStepFormat());
}

// A step without a price returns before it subscribes, so the sign must already stand as complete
// by then. For a step with a price, the observer switches it whenever the player's holdings cross
// the need.
void BuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  steps.Show(building);
  SetComplete(true);
  if (building.BuildStep().price.empty()) return;
  auto& currencies = Player::Currencies();
  currencies.ObserveHaveResources(building.BuildStep().price).On(this, [this](bool isHeld) { SetComplete(isHeld); });
}

void BuildingTooltip::SetComplete(bool isComplete) {
  defaultImage->SetActive(!isComplete);
  completeImage->SetActive(isComplete);
  // Of several missing resources, the first alone gets a picture: items by their id, other kinds
  // by type and amount.
  auto wanted = Player::Currencies().GetMissingResources(dynamic_cast<BuildingEntity&>(*Holder().Entity).BuildStep().price);
  if (isComplete || wanted.empty()) return;
  if (wanted[0].IsItem()) return ShowItem(*missing, *wanted[0].id);
  ShowPicture(*missing, IconsManager::GetIconPath(wanted[0].type, wanted[0].count));
}

void WaitTooltip::Show(TimerState* waiting, Duration total) {
  state = waiting;
  totalTime = total;
}

void WaitTooltip::OnUpdate() {
  if (!IsInView()) return;
  auto* timer = state ? state->Timer().get() : nullptr;
  // A state without a timer counts as no time left, and an overdue timer is held at zero. With 15
  // of 60 seconds left the bar stands at 1 - 15/60 = 0.75; a total of zero leaves the bar
  // untouched, as it would be the divisor.
  Duration left = timer ? std::max(timer->TimeLeft(), Duration(0)) : Duration(0);
  timerTextField->SetText(TimeFormatter::RunningTimeToString(left, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
  if (slider && totalTime > Duration(0)) slider->SetWithoutEvent(1 - float(left.count()) / float(totalTime.count()));
}

void CooldownBuildingTooltip::Prepare() {
  auto& building = dynamic_cast<BuildingEntity&>(*Holder().Entity);
  auto& step = building.BuildStep();
  // The step's own time goes before its cooldown. With neither, the total is zero and OnUpdate
  // leaves the bar alone.
  Show(dynamic_cast<TimerState*>(building.State()), step.time.value_or(step.cooldown.value_or(std::chrono::seconds(0))));
  steps.Show(building);
}

void WorkingTooltip::Prepare() {
  auto& factory = *Holder().Entity;
  auto work = ProductionHelper::GetCurrentLoot(factory);
  Show(dynamic_cast<TimerState*>(factory.State()), work.totalTime);
  if (work.production) IconsManager::SetItemIconToImage(thing.Get(), work.production->icon);
}

void TicketTooltip::Prepare() {
  auto& building = *Holder().Entity;
  auto itemId = IQuests::Current().CheckOnTicketExercise(building.Data->buildingData->productions);
  if (!itemId) return;
  ShowItem(*icon, *itemId);
  // The item is looked up once, in Prepare, and copied into the handler, so the ticket that falls
  // is the one this sign has shown.
  building.OnEntityStateChanged.On(this, [this, itemId](const Ref<EntityState>& state) {
    auto* preparing = dynamic_cast<PreparingState*>(state.Get());
    if (preparing && preparing->PreparingType() == PreparingType::Looting) ShowFallingTicket(*itemId);
  });
}

// Out of the quest that waits for it.
void TicketTooltip::ShowFallingTicket(int itemId) {
  auto* hud = dynamic_cast<DefHud*>(UIController::Instance()->Hud());
  if (!hud) return;
  Vector2 questButton(hud->Object().Child(HudBehaviour::QUEST_BUTTON_WAY)->transform.Position());
  MaterialElement::DropThree(*Holder().Entity, IconsManager::GetItemIconPath(itemId, true), questButton);
}

void ProductionQueueCompleteTooltip::Prepare() {
  dynamic_cast<CraftEntity&>(*Holder().Entity).OnSlotsChanged.On(this, &ProductionQueueCompleteTooltip::UpdateAwards);
  UpdateAwards();
}

void ProductionQueueCompleteTooltip::UpdateAwards() {
  constexpr float spacing = 62, VERT_SPACING = 22;
  // Without a queue the bubbles already hanging stay as they are.
  auto* queue = dynamic_cast<CraftEntity&>(*Holder().Entity).Queue();
  if (!queue) return;
  std::vector<Resource> awards;
  for (int craftId : queue->CompleteProductionIds()) awards.push_back(DataBaseController::Instance().GetCraftData(craftId)->production);
  // Equal things are merged first, so that a kind finished twice gets one bubble.
  awards = Resource::MergeResources(awards);
  Utils::DestroyAllChildren(Object());
  int last = int(awards.size()) - 1;
  for (int i = 0; i <= last; ++i) {
    auto& shown = ResourcesManager::Instance()->InstantiateTemplate(bubble, &Object());
    // The row is centred on the sign and rises towards its middle. Three awards stand at x -62, 0,
    // 62 and y 0, 22, 0; four at x -93, -31, 31, 93 and y 0, 22, 22, 0.
    shown.transform.SetLocalPosition(Vector2(spacing * (float(i) - float(last) / 2), VERT_SPACING * float(std::min(i, last - i))));
    ShowItem(*shown.Child("Icon")->Find<SpriteRenderer>(), awards[size_t(i)].id.value_or(0));
  }
}

void SliderTooltip::Init(EntityBehaviour& over, const std::string& words, Duration duration) {
  text->SetText(words);
  start = FrameTime::Now();
  // OnUpdate divides by this total, so a duration of zero or less is replaced by the usual
  // preparing time.
  totalTime = std::chrono::duration<double>(duration > Duration(0) ? duration : PreparingState::PREPARE_STATE_TIME).count();
  TooltipBase::Init(over, TooltipType::slider);
}

void SliderTooltip::OnUpdate() {
  double done = (FrameTime::Now() - start) / totalTime;
  slider->SetWithoutEvent(float(std::min(done, 1.)));
  // This is raised again on each update after the end, so a listener has to stop the bar, as
  // TooltipController::ShowSlider does by disabling it.
  if (done >= 1) OnEnd.Raise();
}
