#include "game/features/rndquests/SeaOrderBoardWindow.h"

#include "engine/input/Input.h"
#include "game/base/AnimationWaits.h"
#include "game/base/Pref.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/hud/AwardController.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/profile/Player.h"
#include "game/ui/IconsManager.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/SmallWidgets.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr const char* MapMarkerJumpTrigger = "click";

Pref<int>& SelectedSlot() {
  static Pref<int> id("SeaOrderBoardWindow.selectedSlotInd", 0);
  return id;
}

WindowManager& Windows() { return UIController::Instance()->WindowManager(); }
void EndAll(std::vector<Subscription>& subscriptions) {
  for (auto& subscription : std::exchange(subscriptions, {})) subscription.End();
}

bool IsAnythingReady(const OrderSlot& slot) {
  return slot.IsActive() && std::ranges::any_of(slot.Quest()->Exercises(), [](auto& exercise) { return exercise->CanRemove(); });
}

}  // namespace

// ---- A mark

void SeaOrderMapMark::OnCreate() {
  anim = Object().Find<AnimationStates>();
  Object().Find<Button>()->OnClick.On(this, [this] { OnChosen.Raise(); });
}

void SeaOrderMapMark::SetData(OrderSlot& shown, RandomQuestManager& manager) {
  EndAll(subscriptions);
  slot = &shown;
  orderManager = &manager;
  UpdateView();
  auto update = [this](auto&&...) { UpdateView(); };
  subscriptions = {manager.OnQuestStarted.On(this, update), manager.OnFreeSlot.On(this, update), manager.OnQuestFinished.On(this, update),
                   manager.OnQuestDropped.On(this, update), manager.OnCanRemoveChanged.On(this, update), manager.OnQuestViewed.On(this, update)};
}

void SeaOrderMapMark::Show(const Objects& objects, bool shown) {
  for (auto& object : objects) object->SetActive(shown);
}

void SeaOrderMapMark::UpdateView() {
  auto* quest = slot->Quest().get();
  bool isComplete = slot->CanComplete();
  clock->SetActive(!quest);
  Show(showOnSelected, selected);
  Show(showOnTimer, !quest && !selected);
  Show(showOnActive, quest && !isComplete && !selected);
  Show(showOnComplete, isComplete && !selected);
  icon->Object().SetActive(quest);
  for (auto* picture : {&icon->Object(), clock.Get()}) picture->transform.SetLocalScale(selected ? 1.4f : 1);
  progressIndicator->SetActive(quest && !selected && orderManager->IsQuestUnviewed(quest));
  if (!quest) return;
  auto item = std::ranges::find_if(quest->Award(), &Resource::IsItem);
  IconsManager::SetResourceToIcon(icon.Get(), item == quest->Award().end() ? Resource(AwardType::money, 1) : *item);
}

void SeaOrderMapMark::SetSelected(bool to, bool jump) {
  selected = to;
  UpdateView();
  if (!selected || !jump) return;
  for (auto& object : showOnSelected) TweenTemplates::CreateSqueeze(*object);
}

Routine SeaOrderMapMark::Jump() {
  if (!anim) co_return;
  anim->SetTrigger(MapMarkerJumpTrigger);
  co_await PlayedThrough(anim);
}

// ---- The order

void SeaOrderItem::SetData(RandomQuestManager& manager, const CooldownDataProvider& cooldownData, OrderSlot& shown) {
  EndAll(subscriptions);
  orders = &manager;
  cooldowns = &cooldownData;
  slot = &shown;
  if (!awardViews) awardViews.emplace(*awardsLayout);
  if (!needResourceViews) needResourceViews.emplace(*exercisesLayout);
  UpdateView();
  auto update = [this](OrderSlot* of) { if (slot == of) UpdateView(); };
  subscriptions = {
      manager.OnQuestStarted.On(this, [this](auto& quest) { if (quest->SlotId() == slot->Id()) UpdateView(); }),
      manager.OnFreeSlot.On(this, [this](int id) { if (id == slot->Id()) UpdateView(); }),
      manager.OnCanRemoveChanged.On(this, [this](auto& quest) { if (quest->SlotId() == slot->Id()) UpdateView(); }),
      manager.OnQuestFinished.On(this, [update](const auto& data) { update(data.slot); }),
      manager.OnQuestDropped.On(this, [update](const auto& data) { update(data.slot); }),
  };
}

// A free slot waits for its order, even if its old timer is still there.
void SeaOrderItem::UpdateView() {
  activeState->SetActive(slot->IsActive());
  cooldownState->SetActive(!slot->IsActive());
  if (slot->IsActive()) return ShowQuest();
  bool isWaiting = slot->IsFree();
  getQuestLoader->SetActive(isWaiting);
  timer->Object().Parent()->SetActive(!isWaiting);
  speedUpButton->Object().SetActive(!isWaiting);
  if (isWaiting) return;
  timer->SetTimer(slot->Timer());
  speedUpCost->SetText(std::to_string(cooldowns->GetSkipCost(*slot)));
}

void SeaOrderItem::ShowQuest() {
  auto quest = slot->Quest();
  auto missing = GetMissingResources();
  useButton->Object().SetActive(missing.empty());
  buyButton->Object().SetActive(!missing.empty());
  orders->SetQuestProgressViewed(quest.get());
  dropButton->Object().SetActive(quest->CanRemove());
  shownAwards = AwardsOf(*quest);
  awardViews->SetData(shownAwards, [](ResourceElement& view, const Resource& award) { view.Init(award, ResourceElementType::small); });
  needResourceViews->SetData(quest->Exercises(), [](NeedResourceWidget& view, const std::unique_ptr<Exercise>& exercise) {
    view.Init(ItemResource(exercise->Description().itemId, exercise->Description().Target()));
  });
  if (!missing.empty()) buyButton->SetData(missing, {this, &SeaOrderItem::OnBought});
}

std::vector<Resource> SeaOrderItem::GetMissingResources() const {
  std::vector<Resource> wanted;
  for (auto& exercise : slot->Quest()->Exercises()) wanted.push_back(ItemResource(exercise->Description().itemId, exercise->Description().Target()));
  return Player::Currencies().GetMissingResources(wanted);
}

void SeaOrderItem::Use() {
  if (!slot->CanComplete()) return;
  auto quest = slot->Quest();
  quest->FinishQuest();
  GiveAward(*quest);
}

void SeaOrderItem::GiveAward(const RandomPromotionQuest& quest) {
  auto* window = Object().FindInParents<SeaOrderBoardWindow>();  // the question about the price may still be on top
  if (!window->IsOpeningOrOpened()) return AwardController::GiveAwards(quest.Award());
  auto destination = [window = Ref(window)](const Resource& part) { return window ? window->GetQuestAwardDestination(part) : std::nullopt; };
  auto picture = [self = Ref(this)](const Resource& part) { return self ? self->GetQuestAwardTemplate(part) : nullptr; };
  AwardController::GiveSingleAwards(quest.Award(), *window, Vector2(Place().Position()), destination, picture);
}

SceneObject* SeaOrderItem::GetQuestAwardTemplate(const Resource& part) const {
  auto shown = std::ranges::find(shownAwards, part.Kind(), &Resource::Kind);
  return shown == shownAwards.end() ? nullptr : &(*awardViews)[size_t(shown - shownAwards.begin())].Object();
}

void SeaOrderItem::OnBought(int price) {
  TrackBought(price);
  Use();
}

void SeaOrderItem::TrackBought(int price) const { SpendAnalytics::TrackBuySeaOrderMissingItems(price); }

void SeaOrderItem::Drop() { Windows().Open<SeaOrderSkipWindow>(slot); }

void SeaOrderItem::SpeedUp() {
  if (slot->IsFree() || slot->IsActive()) return;
  orders->SpeedUpGetQuest(*slot, {this, [this](PayResult result) { if (result == PayResult::Success) UpdateView(); }});
}

bool SeaOrderItem::Brings(int itemId) const {
  return slot->IsActive() && std::ranges::count(slot->Quest()->Award(), ItemResourceType(itemId), &Resource::Kind) > 0;
}

void SeaOrderItem::Animate() {
  for (size_t i = 0; i < awardViews->Count(); ++i) TweenTemplates::CreateSqueeze((*awardViews)[i].Object());
  for (size_t i = 0; i < needResourceViews->Count(); ++i) TweenTemplates::CreateSqueeze((*needResourceViews)[i].Object());
}

// ---- The window

void SeaOrderBoardWindow::Create() {
  auto* board = SeaOrderBoardController::Current();
  auto& orders = board->OrdersManager();
  bool isOpen = board->SlotCountNow() > 0 || orders.ActiveSlotsCount() > 0;
  if (isOpen) return Windows().Open<SeaOrderBoardWindow>(board);
  auto level = board->OpensAtLevel();
  MessageWindow::MakeOkMessage(level ? Localization::LocEx("#ORDERS_NOT_YET", *level) : Localization::Loc("#NOT_OPEN_YET"));
}

void SeaOrderBoardWindow::Init(Ref<SeaOrderBoardController> controller) {
  BaseWindow::Init();
  logic = controller;
  logic->Start();
  auto& orders = logic->OrdersManager();
  auto speak = [this](auto&&...) { if (IsOpeningOrOpened()) UpdateSpeech(); };
  orders.OnQuestFinished.On(this, speak);
  orders.OnQuestDropped.On(this, speak);
  orders.OnQuestStarted.On(this, [this](auto&) {
    if (!IsOpeningOrOpened()) return;
    UpdateSpeech();
    UpdateCounters();
  });
  UpdateSpeech();

  OrderSlot* shown = SlotToShow();
  orderItem->SetData(orders, logic->CooldownDataProvider(), *shown);
  auto marks = mapMarksLayout->FindAllInChildren<SeaOrderMapMark>();
  for (size_t i = 0; i < marks.size(); ++i) {
    bool isUsed = i < orders.Slots().size();
    marks[i]->Object().SetActive(isUsed);
    if (!isUsed) continue;
    marks[i]->SetData(*orders.Slots()[i], orders);
    marks[i]->OnChosen.On(this, [this, mark = marks[i]] { Select(*mark); });
    mapMarks.push_back(marks[i]);
    if (orders.Slots()[i].get() == shown) selectedMapMark = marks[i];
  }
  if (selectedMapMark) selectedMapMark->SetSelected(true, true);
  UpdateCounters();
  idling = Start(Idle());
}

void SeaOrderBoardWindow::Select(SeaOrderMapMark& mark) {
  orderItem->SetData(logic->OrdersManager(), logic->CooldownDataProvider(), mark.Slot());
  orderItem->Animate();
  if (selectedMapMark) selectedMapMark->SetSelected(false, false);
  SelectedSlot().Set(mark.Slot().Id());
  selectedMapMark = &mark;
  mark.SetSelected(true, true);
}

// What can leave comes first, then what is new, then what has at least begun, and else the place that was looked at last.
OrderSlot* SeaOrderBoardWindow::SlotToShow() const {
  auto& orders = logic->OrdersManager();
  std::vector<OrderSlot*> all, begun;
  for (auto& slot : orders.Slots()) all.push_back(slot.get());
  for (auto* slot : all) if (slot->CanComplete()) return slot;
  for (auto* slot : all) if (slot->IsActive() && orders.IsQuestUnviewed(slot->Quest().get())) return slot;
  std::ranges::copy_if(all, std::back_inserter(begun), [](auto* slot) { return IsAnythingReady(*slot); });
  auto& candidates = begun.empty() ? all : begun;
  auto last = std::ranges::find(candidates, SelectedSlot().Get(), &OrderSlot::Id);
  return last == candidates.end() ? candidates.front() : *last;
}

void SeaOrderBoardWindow::UpdateSpeech() {
  bool isAllAtSea = std::ranges::all_of(logic->OrdersManager().Slots(), [](auto& slot) { return !slot->IsActive() && !slot->IsFree(); });
  captainSpeech->SetAsLangKey(isAllAtSea ? "#SEA_TRAVELS_CAPTAIN_NEW_ORDERS_SOON" : "#SEA_TRAVELS_CAPTAIN_NARRATIVE_1");
}

void SeaOrderBoardWindow::UpdateCounters() {
  if (!countersList) countersList.emplace(*countersLayout);
  countersList->SetData(logic->AwardItemsToShow(), [](ResourceCounter& counter, const ResourceType& kind) { counter.Init(kind, true); });
}

std::optional<Vector2> SeaOrderBoardWindow::GetQuestAwardDestination(const Resource& part) const {
  for (size_t i = 0; countersList && i < countersList->Count(); ++i) {
    if ((*countersList)[i].Kind() == part.Kind()) return (*countersList)[i].FlyTargetPosition();
  }
  return {};
}

void SeaOrderBoardWindow::OnUpdate() {
  if (!Input::WasReleased() || !logic) return;
  idling.Stop();
  idling = Start(Idle());
}

// While the player thinks, the other places wave.
Routine SeaOrderBoardWindow::Idle() {
  co_await Seconds(3);
  for (;;) {
    for (size_t i = 0; i < mapMarks.size(); ++i) {
      if (mapMarks[i] == selectedMapMark || !mapMarks[i]->Slot().IsActive()) continue;
      co_await Seconds(1);
      co_await mapMarks[i]->Jump();
    }
    co_await Seconds(3);
  }
}

// ---- Sending it back

void SeaOrderSkipWindow::Init(Ref<OrderSlot> shown) {
  BaseWindow::Init();
  quest = shown->Quest();
  if (!quest) return Close();
  auto rest = quest->Cooldowns().GetCooldown(RandomQuestsState::Deleted).Duration();
  time->SetText(TimeFormatter::RunningTimeToString(rest, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
}

// It may have been sent away meanwhile.
void SeaOrderSkipWindow::SkipQuest() {
  bool isRunning = quest->State() == RandomQuestsState::Started || quest->State() == RandomQuestsState::Completed;
  if (isRunning) quest->Drop(true);
  Close();
}
