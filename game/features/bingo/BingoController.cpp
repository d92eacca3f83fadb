/*
 * Runs the bingo event as a state machine: SetState changes the status, and the server's answer to
 * GetBingo decides where it starts. While a card is in play, its slots hold quests or waits; a
 * finished quest wins a number, the number is marked on the table, and a complete table calls back
 * to end the play. The reward then starts the card timer, whose end leads to the choice of the
 * next card. Answers may come after the status or the card has changed, so several callbacks
 * compare these before they act.
 */
#include "game/features/bingo/BingoController.h"

#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/city/entities/QuestCashSpendRequest.h"
#include "game/city/entities/SpeedUp.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/config/DataBaseController.h"
#include "game/config/SpeedUpCostDB.h"
#include "game/features/bingo/BingoCalls.h"
#include "game/features/bingo/BingoShopBingoWindow.h"
#include "game/features/bingo/HUDBingoWaitingObject.h"
#include "game/features/promotions/PromotionsController.h"
#include "game/features/quests/exercises/WorkExercises.h"
#include "game/net/Awards.h"
#include "game/net/Call.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum MainBingoStatus;

namespace {

// Throws std::logic_error for a call that does not fit the present status. Unusable data from the
// server is a DataError instead.
void Expect(bool isPossible, const char* deed) {
  if (!isPossible) throw std::logic_error(std::string("BingoController: ") + deed + " is not possible now");
}

const Json::Object& ObjectOf(const Json::Object& answer, std::string_view name) {
  if (auto* object = ObjectIn(answer, name)) return *object;
  throw DataError(std::string(name), "expected an object");
}
const Json::Array& ListOf(const Json::Object& answer, std::string_view name) {
  // A missing member and one of another type end in the same DataError.
  auto* json = answer.Find(name);
  if (auto* list = json ? json->As<Json::Array>() : nullptr) return *list;
  throw DataError(std::string(name), "expected a list");
}

Moment ClientTime(int64_t timestamp) { return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(timestamp); }

// The server reckons the price of a wait by itself: let it know at once.
void TellOfPayment() { NetworkController::Instance()->SendCurrentBatch(); }

}  // namespace

BingoController::~BingoController() {
  // PayForWait and its callbacks hold copies of the timer, so letting go of this pointer alone
  // would not stop it.
  if (timer) timer->Stop();
}

void BingoController::Init() {
  questsViewed = Player::Vars().GetVar<bool>(BINGO_QUEST_VIEWED);
  // The first load changes the status silently; listeners learn of it through OnLoaded.
  UpdateData(true);
  if (auto promotions = PromotionsController::Current()) {
    promotions->OnPromotionStatusChanged.On(this, [this](const PromotionPtr& changed) { OnPromotionStatusChanged(*changed); });
  }
}

// With the shop the cards bring other things, and look otherwise.
void BingoController::OnPromotionStatusChanged(const Promotion& promotion) {
  // Only the start and the end of the shop call for a reload. In Unknown nothing is asked for,
  // neither during the first load nor after an answer that could not be read.
  bool matters = promotion.Status() == PromotionStatus::started || PromotionStatusExt::IsOver(promotion.Status());
  if (matters && promotion.Type == PromotionType::bingoShop && mainBingoStatus != Unknown) UpdateData();
}

void BingoController::SetState(::MainBingoStatus status, bool init) {
  mainBingoStatus = status;
  if (!init) OnMainStatusChanged.Raise(status);
}

void BingoController::SetQuestsViewed(bool to) {
  // Stores the new value and compares the old one, so a repeated call neither saves nor raises
  // anything.
  if (std::exchange(questsViewed, to) == to) return;
  Player::Vars().SaveVar(BINGO_QUEST_VIEWED, to);
  if (to) OnQuestsViewed.Raise();
}

bool BingoController::HaveCompletedQuests() const {
  // A quest whose award has been taken is Finished, and no longer counts here.
  return std::ranges::any_of(slots->Quests(), [](auto& quest) { return quest->State() == RandomQuestsState::Completed; });
}

// What runs by the old state ends before the new one is asked for.
void BingoController::UpdateData(bool init) {
  if (init) SetState(Unknown, true);
  else SetState(UpdatingData);
  StopTimers();
  BingoCalls::GetBingo({this, [this, init](const Json::Object& answer) {
                          if (!ProfileController::Instance()) return;  // the session ended in this very frame
                          try {
                            Apply(answer, init);
                          } catch (const std::exception&) {  // also a task about something that the tables no longer know
                            Report::Error(std::current_exception(), "the state of the bingo");
                            // Apply may have thrown halfway, with some quests already tracked and
                            // some waits running. They are cleared so that no part of a card goes
                            // on in Unknown.
                            StopTimers();
                            SetState(Unknown, init);
                          }
                          // Raised after a failure too, so whoever waits for the first load must
                          // still look at the status.
                          if (init) OnLoaded.Raise();
                        }});
}

void BingoController::StopTimers() {
  if (timer) timer->Stop();
  timer = nullptr;
  // Quests are shared and may outlive their slot, so tracking is stopped before the slots are
  // cleared.
  for (auto& quest : slots->Quests()) quest->StopTracking();
  slots->Clear();
}

void BingoController::Apply(const Json::Object& answer, bool init) {
  auto& settings = ObjectOf(answer, "settings");
  auto seconds = [&settings](const char* name) { return std::chrono::seconds(NeededMember<int>(settings, name)); };
  unlockLevel = NeededMember<int>(settings, "UNLOCK_LEVEL");
  finishCardTimeout = seconds("FINISH_CARD_TIMEOUT");
  finishQuestTimeout = seconds("FINISH_QUEST_TIMEOUT");
  deleteQuestTimeout = seconds("DELETE_QUEST_TIMEOUT");
  // An answer without awards keeps the list from before.
  if (answer.Find("awards")) {
    awards.clear();
    for (auto& award : ListOf(answer, "awards")) awards.push_back(ResourceRate::FromJsonObject(award));
  }
  questAwards = Resource::DeserializeFromJsonArray(Json(ListOf(answer, "questAwards")));
  // The level is checked before the card, so below the unlock level a card in the answer is not
  // read.
  if (Player::Level().Value() < unlockLevel) {
    levels.End();
    levels = Player::Level().OnLevelChanged.On(this, [this](int level, int) {
      // A level may be skipped: with an unlock level of 10, a jump from 9 to 11 passes this check
      // as well.
      if (level < unlockLevel) return;
      // The subscription ends before the status changes, so later levels cannot throw a running
      // game back to Choosing.
      levels.End();
      SetState(Choosing);
    });
    return SetState(NotEnoughLevel, init);
  }
  if (ObjectIn(answer, "card")) ApplyCard(answer, init);
  else ApplyWait(ObjectOf(answer, "timeouts"), init);
}

void BingoController::ApplyCard(const Json::Object& answer, bool init) {
  SetTable(std::make_shared<BingoTable>(ObjectOf(ObjectOf(answer, "card"), "data")));
  // A card that already has its line needs no quests or waits, so the rest of the answer is not
  // read.
  if (table->CheckIsBingo()) return SetState(ReadyToReward, init);
  auto& ends = ListOf(ObjectOf(answer, "timeouts"), "quests");
  for (int slot = 0; slot < std::min(int(ends.size()), MAX_ONE_TIME_QUESTS); ++slot) {
    int64_t end = 0;
    // An end that is no number, or that has passed, starts no timer.
    if (ends[size_t(slot)].Get(end) && ClientTime(end) > Clock::Now()) SetTimeout(slot, ClientTime(end));
  }
  for (auto& json : ListOf(answer, "quests")) {
    auto* record = json.As<Json::Object>();
    if (!record) throw DataError("quests", "expected records");
    auto quest = std::make_shared<BingoQuest>(*record);
    if (quest->IsOver()) continue;
    // Bound before Init and StartTracking, so that whatever these raise already reaches the
    // controller.
    Bind(quest);
    // The id of a quest is also the index of its slot; QuestFinished and QuestDropped find the
    // slot by it.
    PutIntoSlot(quest, quest->Id());
    quest->Init();
    quest->StartTracking();
  }
  UpdateNeeds();
  SetState(Playing, init);
  // Comes after SetState, because TryActivateNextQuest throws unless the status is Playing.
  ActivateFreeSlots();
}

void BingoController::ApplyWait(const Json::Object& timeouts, bool init) {
  auto end = Member<std::optional<int64_t>>(timeouts, "card");
  // The timer is there before the status says Waiting, as listeners and ShowWindow may use it at
  // once.
  if (end) StartCardTimer(ClientTime(*end));
  SetState(end ? Waiting : Choosing, init);
}

// Each new table has to come through here, or its completion would go unnoticed.
void BingoController::SetTable(std::shared_ptr<BingoTable> to) {
  table = std::move(to);
  table->OnComplete.On(this, &BingoController::OnTableComplete);
}

void BingoController::GetNewTable() {
  Expect(mainBingoStatus == Choosing, "to choose a card");
  slots->Clear();
  // The new card is made here and sent to the server, which confirms it by a card in its answer.
  // Without that the whole state is loaded again.
  SetTable(std::make_shared<BingoTable>());
  SetState(ChoosingWait);
  BingoCalls::GetBingoTable(false, table->ToJson(), {this, [this](const Json::Object& answer) {
                                                       if (mainBingoStatus != ChoosingWait) return;
                                                       if (!ObjectIn(answer, "card")) return UpdateData();
                                                       SetState(Playing);
                                                       ActivateFreeSlots();
                                                     }});
}

void BingoController::StartCardTimer(Moment end) {
  // A former timer left running would later set Choosing in the middle of another state.
  if (timer) timer->Stop();
  timer = MainController::Instance()->TimerManager().MakeTimer(end, {this, [this] { SetState(Choosing); }});
}

int BingoController::SpeedUpCost(const IReadOnlyTimer& of) const {
  return DataBaseController::Instance().speedUpCostDB->GetSpeedUpCost(of.TimeLeft(), SpeedUpCostType::bingo);
}

void BingoController::PayForWait(const TimerPtr& wait, const char* what, Callback<PayResult, int> callback) {
  // The price is a function, not a number, since the cost follows from the time left. It gives no
  // price once the wait is over.
  auto price = [this, wait]() -> std::optional<int> {
    if (!wait->IsActive()) return {};  // also when the card has changed
    return SpeedUpCost(*wait);
  };
  PayForTime(*this, price, std::move(callback), {.purpose = PaymentPurpose::Bingo, .what = what});
}

void BingoController::SpeedUpGetTable() {
  Expect(timer != nullptr, "to hurry a card");
  // Keeps the timer that is being paid for. The member may point to another one by the time the
  // payment is through.
  auto onPaid = [timer = timer](PayResult result, int) {
    if (result != PayResult::Success) return;
    BingoCalls::BingoDropTableTimer();
    TellOfPayment();
    timer->Stop(true);
  };
  PayForWait(timer, "#CONFIRM_NEXT_CARD", {this, onPaid});
}

void BingoController::OnTableComplete() {
  slots->DropAll();
  // A second completion of the same card is not announced again.
  if (mainBingoStatus == ReadyToReward) return;
  SetState(ReadyToReward);
  OnBingoTableCompleted.Raise();
}

void BingoController::TakeReward() {
  Expect(mainBingoStatus == ReadyToReward, "to take the reward");
  slots->Clear();
  SetState(WatingReward);
  BingoCalls::CompleteBingo({this, [this](const Json::Object& answer) {
                               // The answer holds no reward to show here, so the state is taken
                               // afresh from the server.
                               if (IsPassedOver(answer)) return UpdateData();
                               OnRewarded(Resource::MergeResources(Awards::Read(answer)));
                             }});
}

void BingoController::OnRewarded(const std::vector<Resource>& given) {
  auto* shop = BingoShopPromotion::OfBingo();
  auto window =
      shop ? RewardWindow::ForBingo(given, BingoShopBingoWindow::PathOf(*shop, "BingoAwardWindow")) : RewardWindow::ForBingo(given);
  // The window may open later than this call, so the UI is looked up only then and may be gone.
  // The wait for the next card does not depend on it.
  EntityActionManager::OverWindowOrWhenHandIsFree(Callback<>::OfValues([window] {
    if (auto ui = UIController::Instance()) ui->WindowManager().OpenWindowOnTop(window);
  }));
  // Counted from SentAt(), not from now: with a timeout of 3600 seconds and SentAt() 2 seconds
  // ago, 3598 remain.
  StartCardTimer(NetworkController::Instance()->SentAt() + finishCardTimeout);
  SetState(Waiting);
}

void BingoController::CheatComplete() {
  Expect(mainBingoStatus == Playing, "to complete a card");
  NetworkController::Instance()->Request().DoCheat(CheatType::bingo, 1);
  table->Cheat();
}

void BingoController::ShowWindow(Button* button) {
  switch (mainBingoStatus) {
    case Choosing:
    case ChoosingWait:
    case Playing:
    case ReadyToReward:
    case WatingReward: return BingoWindow::CreateAndShow(table);
    case Waiting:
      // The waiting display is attached to the button, so without one nothing is shown.
      if (button) HUDBingoWaitingObject::Create(timer, *button);
      return;
    default: return;
  }
}

void BingoController::ActivateFreeSlots() {
  for (int slot : slots->FreeSlotIndexes()) TryActivateNextQuest(slot, false);
}

void BingoController::TryActivateNextQuest(int slotIndex, bool speedUp) {
  Expect(mainBingoStatus == Playing, "to ask for a quest");
  // Remembers which card the quest was asked for. An answer for an earlier card is dropped, and
  // the weak pointer does not keep that card alive meanwhile.
  auto onAnswer = [this, slotIndex, of = std::weak_ptr(table)](const Json::Object& answer) {
    if (mainBingoStatus != Playing || of.lock() != table) return;
    ReadOrLeaveOut("bingo's quests", [&] { Begin(std::make_shared<BingoQuest>(ObjectOf(answer, "quest")), slotIndex); });
  };
  BingoCalls::GetBingoQuest(slotIndex, speedUp, {this, onAnswer});
}

void BingoController::Begin(const QuestPtr& quest, int slotIndex) {
  Bind(quest);
  PutIntoSlot(quest, slotIndex);
  SetQuestsViewed(false);
  quest->Init();
  // Listeners hear of the start before tracking begins, and so before any progress that tracking
  // reports.
  OnQuestStarted.Raise(quest);
  quest->StartTracking();
  UpdateNeeds();
}

void BingoController::PutIntoSlot(const QuestPtr& quest, int slotIndex) {
  // With three slots, 0 to 2 are valid; an id of 3 from the server is refused as bad data.
  if (slotIndex < 0 || slotIndex >= MAX_ONE_TIME_QUESTS) throw DataError("quest.id", "is no slot");
  slots->SetQuest(quest, slotIndex);
}

void BingoController::Bind(const QuestPtr& bound) {
  // These callbacks are stored in the quest's own events. A shared pointer in them would make the
  // quest keep itself alive, so they hold a weak one and lock it for the call.
  auto with = [kept = std::weak_ptr(bound)](auto call) {
    return [kept, call](auto... values) {
      if (auto quest = kept.lock()) call(quest, values...);
    };
  };
  bound->OnCompleted.On(this, with([this](const QuestPtr& quest, bool completed) { OnQuestReady.Raise(quest, completed); }));
  bound->OnFinished.On(this, with([this](const QuestPtr& quest, int number) { QuestFinished(quest, number); }));
  bound->OnDropped.On(this, with([this](const QuestPtr& quest, bool manually) { QuestDropped(quest, manually); }));
  bound->OnCanRemoveChanged.On(this, [this](bool) { UpdateNeeds(); });
  bound->OnGetAward.On(this, with([this](const QuestPtr& quest) { OnQuestGetAward.Raise(quest); }));
}

// An answer may come after the card is complete, or after the next one has begun.
void BingoController::QuestFinished(const QuestPtr& quest, int number) {
  // The slot may hold another quest by now, so the pointer is compared, not just the id.
  if (mainBingoStatus != Playing || slots->GetSlot(quest->Id()).Quest() != quest) return;
  // Set before the number is marked: that may complete the card and drop the slots, and a wait set
  // afterwards would start on a finished card.
  SetTimeout(quest->Id(), NetworkController::Instance()->SentAt() + finishQuestTimeout);
  // CompleteNumber can raise OnComplete, whose listeners may replace the member. The copy keeps
  // the table alive until the call returns.
  auto kept = table;
  kept->CompleteNumber(quest->Letter, number);
  OnQuestFinished.Raise(&slots->GetSlot(quest->Id()), number, quest);
  UpdateNeeds();
}

void BingoController::QuestDropped(const QuestPtr& quest, bool manually) {
  // Only a removal by the player costs a wait; other drops just raise the event.
  if (manually) SetTimeout(quest->Id(), Clock::Now() + deleteQuestTimeout);
  OnQuestDropped.Raise(&slots->GetSlot(quest->Id()), quest, manually);
  UpdateNeeds();
}

void BingoController::SetTimeout(int slotIndex, Moment end) {
  slots->SetTimer(Player::Timers().MakeTimer(end, {this, [this, slotIndex] { TryActivateNextQuest(slotIndex, false); }}), slotIndex);
}

void BingoController::SpeedUpGetQuest(int slotId, Callback<PayResult> callback) {
  // A copy, so the timer outlives a change of the slot while the payment is open.
  TimerPtr rest = slots->GetSlot(slotId).Timer();
  Expect(rest != nullptr, "to hurry a quest");
  auto onPaid = [this, slotId, callback](PayResult result, int cost) {
    if (result == PayResult::Success) {
      QuestCashSpendRequest::Spend spend{QuestCashSpendType::bingoQuestCooldownSpeedUp, cost, CashSpendType::RandomBingo};
      Send<QuestCashSpendRequest>(spend, Player::Level().Value());
      slots->StopTimer(slotId);
      TryActivateNextQuest(slotId, true);
      // Comes last, so that the spending and the request for the quest are already on their way
      // into the batch.
      TellOfPayment();
    }
    // The caller hears of every outcome, also of a payment that did not succeed.
    callback(result);
  };
  PayForWait(rest, "#CONFIRM_NEXT_QUEST", {this, onPaid});
}

// Builds both lists anew from the quests in the slots, so it has to run after each change to them.
// One quest can add to both lists.
void BingoController::UpdateNeeds() {
  neededItems.clear();
  neededProductions.clear();
  for (auto& quest : slots->Quests()) {
    auto& exercise = quest->Exercise();
    if (auto item = exercise.TryGetNeededItem()) neededItems.push_back({*item, CashSpendType::RandomBingo, quest->Id()});
    auto* production = dynamic_cast<const MakeProduction*>(&exercise);
    // The cast gives null for other kinds of exercise, and a completed production is no longer
    // needed.
    if (production && !production->IsComplete()) {
      neededProductions.push_back({production->EntityId(), production->ProductionId(), CashSpendType::RandomBingo, quest->Id()});
    }
  }
  OnNeedsUpdated.Raise();
}
