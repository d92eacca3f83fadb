/*
 * Runs the window in which the player picks a place on the sea and sends its ship. Init starts the
 * controller, subscribes to the order events, chooses a slot and hands it to orderItem, while
 * mapMarks keeps one mark for each slot in use, in slot order. A departure goes through Depart,
 * which freezes the chosen mark, and then Sail, whose callback delivers the gifts and frees the
 * mark. An idle routine lets other marks jump until a release restarts it, and a second window
 * asks before an order is dropped.
 */
#include "game/features/rndquests/SeaOrderBoardWindow.h"

#include "engine/input/Input.h"
#include "game/base/Pref.h"
#include "game/city/hud/AwardController.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/rndquests/SeaBoat.h"
#include "game/features/rndquests/SeaOrderItem.h"
#include "game/features/rndquests/SeaOrderMapMark.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/WindowManager.h"

namespace {

Pref<int>& SelectedSlot() {
  static Pref<int> id("SeaOrderBoardWindow.selectedSlotInd", 0);
  return id;
}

bool IsAnythingReady(const OrderSlot& slot) {
  return slot.IsActive() && std::ranges::any_of(slot.Quest()->Exercises(), [](auto& exercise) { return exercise->CanRemove(); });
}

}  // namespace

void SeaOrderBoardWindow::Create() {
  auto& board = *SeaOrderBoardController::Current();
  auto& orders = board.OrdersManager();
  // Orders that still run open the window even if the player's level grants no slot.
  bool isOpen = board.SlotCountNow() > 0 || orders.ActiveSlotsCount() > 0;
  if (isOpen) return Windows().Open<SeaOrderBoardWindow>(&board);
  auto level = board.OpensAtLevel();
  MessageWindow::MakeOkMessage(level ? Localization::LocEx("#ORDERS_NOT_YET", *level) : Localization::Loc("#NOT_OPEN_YET"));
}

void SeaOrderBoardWindow::Init(Ref<SeaOrderBoardController> controller) {
  BaseWindow::Init();
  logic = controller;
  logic->Start();
  auto& orders = logic->OrdersManager();
  auto speak = [this](auto&&...) {
    if (IsOpeningOrOpened()) UpdateSpeech();
  };
  orders.OnQuestFinished.On(this, speak);
  orders.OnQuestDropped.On(this, speak);
  orders.OnQuestStarted.On(this, [this](auto&) {
    if (!IsOpeningOrOpened()) return;
    UpdateSpeech();
    UpdateCounters();
    ShowMarks();
    // Late orders may move the selection only until the player's first release in the opened
    // window.
    if (!isTouched) ShowWhatIsReady();
  });
  UpdateSpeech();

  OrderSlot* shown = SlotToShow();
  orderItem->SetData(orders, logic->CooldownDataProvider(), *shown);
  ShowMarks();
  // Slots are compared by address, so this finds the mark that was set up with the very slot shown
  // in orderItem.
  auto mark = std::ranges::find(mapMarks, shown, [](auto& one) { return &one->Slot(); });
  if (mark != mapMarks.end()) selectedMapMark = *mark;
  if (selectedMapMark) selectedMapMark->SetSelected(true, true);
  UpdateCounters();
  idling = Start(Idle());
}

// A new level may bring a place more while the player looks on.
void SeaOrderBoardWindow::ShowMarks() {
  auto& orders = logic->OrdersManager();
  auto marks = mapMarksLayout->FindAllInChildren<SeaOrderMapMark>();
  // Starts behind the marks that are already set up, so a repeated call doesn't subscribe to them
  // twice. With 3 marks set up, 4 slots and 6 marks in the layout, it sets up index 3 and hides 4
  // and 5.
  for (size_t i = mapMarks.size(); i < marks.size(); ++i) {
    bool isUsed = i < orders.Slots().size();
    marks[i]->Object().SetActive(isUsed);
    if (!isUsed) continue;
    marks[i]->SetData(*orders.Slots()[i], orders);
    marks[i]->OnChosen.On(this, [this, mark = marks[i]] { Select(*mark); });
    mapMarks.push_back(marks[i]);
  }
}

void SeaOrderBoardWindow::Select(SeaOrderMapMark& mark) {
  orderItem->SetData(logic->OrdersManager(), logic->CooldownDataProvider(), mark.Slot());
  orderItem->Animate();
  if (selectedMapMark) selectedMapMark->SetSelected(false, false);
  // SlotToShow reads this id at the next opening, when nothing more urgent is on the board.
  SelectedSlot().Set(mark.Slot().Id());
  selectedMapMark = &mark;
  mark.SetSelected(true, true);
}

// The first orders of an evening come a moment after the window.
void SeaOrderBoardWindow::ShowWhatIsReady() {
  auto ready = std::ranges::find_if(mapMarks, [](auto& mark) { return mark->Slot().CanComplete(); });
  if (ready != mapMarks.end() && selectedMapMark && !selectedMapMark->Slot().CanComplete()) Select(**ready);
}

void SeaOrderBoardWindow::Depart() {
  if (selectedMapMark) selectedMapMark->SetAwaitingBoat(true);
}

// Whatever happens on the way, the gifts arrive.
void SeaOrderBoardWindow::Sail(const std::vector<Resource>& gifts) {
  // Kept for the callback, because the player may select another mark while the boat is under way.
  auto mark = selectedMapMark;
  auto place = size_t(std::ranges::find(mapMarks, mark) - mapMarks.begin());
  boat->Sail(place, gifts, [this, mark, gifts] {
    // With the window closed there are no counters to fly to, so the gifts are given without the
    // unloading.
    if (IsOpeningOrOpened()) Unload(gifts);
    else AwardController::GiveAwards(gifts);
    if (mark) mark->SetAwaitingBoat(false);
    // If another mark was chosen meanwhile, orderItem already shows that one and has nothing to
    // return from.
    if (selectedMapMark == mark) orderItem->Return();
  });
}

void SeaOrderBoardWindow::Unload(const std::vector<Resource>& gifts) {
  // The window is checked at each call, since the gifts may still be on their way when it is gone.
  auto destination = [window = Ref(this)](const Resource& part) { return window ? window->counters.PlaceOf(part.Kind()) : std::nullopt; };
  auto picture = [boat = boat](const Resource& part) { return boat ? boat->ShownGift(part) : nullptr; };
  AwardController::GiveSingleAwards(gifts, *this, Vector2(boat->Place().Position()), destination, picture);
}

bool SeaOrderBoardWindow::ShowSpent(const Resource& resource) { return orderItem->ShowSpent(resource); }

// What can leave comes first, then what is new, then what has at least begun, and else the place that was looked at last.
OrderSlot* SeaOrderBoardWindow::SlotToShow() const {
  auto& orders = logic->OrdersManager();
  std::vector<OrderSlot*> all, begun;
  for (auto& slot : orders.Slots()) all.push_back(slot.get());
  for (auto* slot : all)
    if (slot->CanComplete()) return slot;
  for (auto* slot : all)
    if (slot->IsActive() && orders.IsQuestUnviewed(slot->Quest().get())) return slot;
  std::ranges::copy_if(all, std::back_inserter(begun), [](auto* slot) { return IsAnythingReady(*slot); });
  // The last place counts only among the candidates. If slots 2 and 5 have begun and slot 4 was
  // looked at last, slot 2 is shown; had it been slot 5, that one would be. There must be at least
  // one slot, or front() has nothing to give.
  auto& candidates = begun.empty() ? all : begun;
  auto last = std::ranges::find(candidates, SelectedSlot().Get(), &OrderSlot::Id);
  return last == candidates.end() ? candidates.front() : *last;
}

void SeaOrderBoardWindow::UpdateSpeech() {
  // A slot that is neither active nor free is waiting out its cooldown, so one free slot is enough
  // to bring back the usual speech.
  bool isAllAtSea = std::ranges::all_of(logic->OrdersManager().Slots(), [](auto& slot) { return !slot->IsActive() && !slot->IsFree(); });
  captainSpeech->SetAsLangKey(isAllAtSea ? "#SEA_TRAVELS_CAPTAIN_NEW_ORDERS_SOON" : "#SEA_TRAVELS_CAPTAIN_NARRATIVE_1");
}

void SeaOrderBoardWindow::UpdateCounters() { counters.Show(*countersLayout, logic->AwardItemsToShow()); }

void SeaOrderBoardWindow::OnUpdate() {
  if (!Input::WasReleased() || !logic) return;
  // A release while the window is still opening, such as that of the tap that called it, doesn't
  // count as a touch.
  if (State() == WindowState::Opened) isTouched = true;
  idling.Stop();
  idling = Start(Idle());
}

// While the player thinks, the other places wave.
Routine SeaOrderBoardWindow::Idle() {
  co_await Seconds(3);
  for (;;) {
    // Goes by index, because ShowMarks may append to mapMarks while this routine is suspended,
    // which could invalidate iterators. After a release the first jump comes at 3 + 1 = 4 seconds
    // at the earliest.
    for (size_t i = 0; i < mapMarks.size(); ++i) {
      if (mapMarks[i] == selectedMapMark || !mapMarks[i]->Slot().IsActive()) continue;
      co_await Seconds(1);
      co_await mapMarks[i]->Jump();
    }
    // Also keeps the endless loop from spinning without a pause when no mark qualifies for a jump.
    co_await Seconds(3);
  }
}

void SeaOrderSkipWindow::Init(Ref<OrderSlot> shown) {
  BaseWindow::Init();
  // Holding the quest itself ties the question to this order, even if the slot gets another one
  // before the answer.
  quest = shown->Quest();
  if (!quest) return Close();
  auto rest = quest->Cooldowns().GetCooldown(RandomQuestsState::Deleted).Duration();
  time->SetText(TimeFormatter::RunningTimeToString(rest, RunningTimeFormat::MMSS, StaticTimeFormat::SHORT));
}

// It may have been sent away meanwhile.
void SeaOrderSkipWindow::SkipQuest() {
  if (!quest->IsOver()) quest->Drop(true);
  Close();
}
