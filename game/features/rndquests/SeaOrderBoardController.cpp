/*
 * Loads the sea order board's state from the server and keeps its slots filled with orders, their
 * number depending on the player's level. Create waits for the answer, reads it into a State and
 * makes the controller, which hands the quests to the orders manager. Start then requests orders
 * for the free slots and subscribes, so that freed slots and those gained by a new level are
 * filled too. The board passes the manager's events on to its own listeners.
 */
#include "game/features/rndquests/SeaOrderBoardController.h"

#include "engine/base/JsonMembers.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/Logger.h"
#include "game/base/Report.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/config/ConfigsException.h"
#include "game/features/rndquests/SeaJourneysRequests.h"
#include "game/features/rndquests/SeaOrderBoardWindow.h"
#include "game/net/Call.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"

namespace {

// Only the ends of an order are told: what it takes, the server knows itself.
class SeaOrderBoardQuestApi : public IQuestApi {
 public:
  void UnitCostExercise(int, int, float) override {}
  void CollectExercise(int, int, int, int) override {}
  void CompleteQuest(int slotId) override { Send<SeaJourneysCompleteQuestRequest>(slotId); }
  void RemoveQuest(int slotId) override { Send<SeaJourneysRemoveQuestRequest>(slotId); }
  void SkipExercise(int, int, int, std::optional<int>) override { throw std::logic_error("what an order asks for can't be skipped"); }
};

void LogError(const std::string& msg) { Logger::LogError("SeaOrderBoardController: Get Sea Orderboard: " + msg); }

}  // namespace

OrdersOnBoard::OrdersOnBoard(RandomQuestManager& orders, std::function<void()> open) : orders(&orders), open(std::move(open)) {
  orders.OnQuestStarted.On(this, [this](auto&) { OnQuestStarted.Raise(); });
  orders.OnQuestViewed.On(this, [this] { OnQuestViewed.Raise(); });
  // Whether an order can be removed, is finished or is dropped, listeners hear the same OnChanged
  // and have to look at the orders themselves.
  orders.OnCanRemoveChanged.On(this, [this](auto&) { OnChanged.Raise(); });
  orders.OnQuestFinished.On(this, [this](auto&) { OnChanged.Raise(); });
  orders.OnQuestDropped.On(this, [this](auto&) { OnChanged.Raise(); });
}

bool OrdersOnBoard::CanCompleteAny() const {
  return orders && std::ranges::any_of(orders->Slots(), [](auto& slot) { return slot->CanComplete(); });
}

SeaOrderBoardApi::SeaOrderBoardApi() : questApi(std::make_shared<SeaOrderBoardQuestApi>()) {}

void SeaOrderBoardApi::SpeedUpQuest(int slotId, int) { Send<SeaJourneysSkipQuestCooldownRequest>(slotId); }

void SeaOrderBoardApi::GiveQuest(int slotId, int stage, bool speedUp, OnQuest callback) {
  // The answer comes after this method has returned, so the lambda holds its own callback and a
  // share of the quest api and doesn't reach for this.
  auto read = [callback, api = questApi](const Json::Object& answer) {
    GiveReadQuest(callback, api, [&] { return RandomPromotionQuestData::OrderBoardParse(answer); });
  };
  Send<SeaJourneysGiveQuestRequest>(slotId, stage, speedUp, Callback<Json::Object>::OfValues(read));
}

// All or nothing: one unreadable quest discards the others and the slot limits too. The error is
// reported and goes no further, so the controller is still made, but with no orders and a slot
// count of 0.
SeaOrderBoardController::State::State(const Json::Object& answer, const SeaOrderBoardApi& api) {
  try {
    const Json* list = answer.Find("quests");
    if (!list || !list->As<Json::Array>()) throw DataError("quests", "expected a list");
    for (auto& quest : *list->As<Json::Array>()) {
      if (!quest.As<Json::Object>()) throw DataError("quests", "expected objects");
      auto data = RandomPromotionQuestData::OrderBoardParse(*quest.As<Json::Object>());
      quests.push_back(std::make_shared<RandomPromotionQuest>(std::move(data), api.QuestApi()));
    }
    slotsCountPerLevel = NeededMember<std::vector<SlotsCountPerLevel>>(answer, "slot_limits");
    awardItemsToShow = NeededMember<std::vector<int>>(answer, "award_items_to_show");
  } catch (const std::exception&) {
    Report::Error(std::current_exception(), "the state of the sea order board");
    quests.clear();
    slotsCountPerLevel.clear();  // nothing is asked for that the server might refuse
  }
}

Routine SeaOrderBoardController::Create(Ref<ProfileLoad> load) {
  if (auto resources = ResourcesManager::Instance()) {
    // As data, without its pictures: they are large, and would have left the memory again before anybody opens it.
    auto window = resources->LoadAssetAsync<Json>(SeaOrderBoardWindow::TEMPLATE_PATH);
    co_await window;
    // A missing template is only logged; the state is requested all the same.
    if (!window.Get()) LogError(std::string("failed to load window async: ") + SeaOrderBoardWindow::TEMPLATE_PATH);
  }
  Result<Json::Object> answer;
  auto& net = *NetworkController::Instance();
  // The request has to be queued before the batch is sent below. The lambda's copy of answer
  // shares its result with the one awaited here.
  net.ObserveRequest(std::make_unique<SeaJourneysGetStateRequest>()).On(load.Get(), [answer](const Json::Object& state) {
    answer.Give(state);
  });
  net.SendCurrentBatch();  // the player waits for it
  co_await answer;
  auto api = std::make_shared<SeaOrderBoardApi>();
  load->Make<SeaOrderBoardController>(State(answer.await_resume(), *api), api);
}

// Members are initialised in the order of their declaration: slotsCountPerLevels has to stand
// before ordersManager, because SlotCountNow reads it, and ordersManager before board, which
// subscribes to its events.
SeaOrderBoardController::SeaOrderBoardController(State state, std::shared_ptr<SeaOrderBoardApi> api)
    : slotsCountPerLevels(std::move(state.slotsCountPerLevel)),
      cooldownDataProvider(state.quests),
      ordersManager(state.quests, std::move(api), SlotCountNow(), cooldownDataProvider, needs),
      board(ordersManager, &SeaOrderBoardWindow::Create) {
  ordersManager.OnQuestCooldownSkipped.On(this,
                                          [](int cost) { SpendAnalytics::TrackBuyQuestSpeedUp(cost, CashSpendType::SeaOrderBoard, 0); });
  ordersManager.OnQuestFinished.On(this, [this](auto&) { news.OnFinished.Raise(); });
  if (auto consumers = ConsumersManager::Current()) consumers->AddConsumers({&needs});
  ordersManager.InitSlots();
  for (int item : state.awardItemsToShow) awardItemsToShow.push_back(ItemResourceType(item));
  // Published last, so whoever finds the orders through it meets slots that are already set up.
  ISeaOrders::current = &news;
}

// On equal levels the first one counts.
int SeaOrderBoardController::GetSlotCount(const std::vector<SlotsCountPerLevel>& slotsCountPerLevelList, int level) {
  // Takes the limit with the highest level that isn't above the player's; the list may be in any
  // order. With 1 slot from level 3, 2 from level 5 and 3 from level 9, level 7 gives 2 and level
  // 2 gives 0.
  const SlotsCountPerLevel* best = nullptr;
  for (auto& limit : slotsCountPerLevelList) {
    if (limit.level <= level && (!best || limit.level > best->level)) best = &limit;
  }
  return best ? best->slotsCount : 0;
}

int SeaOrderBoardController::SlotCountNow() const { return GetSlotCount(slotsCountPerLevels, Player::Level().Value()); }

std::optional<int> SeaOrderBoardController::OpensAtLevel() const {
  // Limits of 0 slots don't open the board: with 0 slots from level 1 and 1 slot from level 4 the
  // result is 4. It stays empty if no limit grants a slot.
  std::optional<int> level;
  for (auto& limit : slotsCountPerLevels) {
    if (limit.slotsCount > 0 && (!level || limit.level < *level)) level = limit.level;
  }
  return level;
}

void SeaOrderBoardController::Start() {
  int count = SlotCountNow(), level = Player::Level().Value();
  // Active orders let the board start even when the level grants no slot. With neither, as after
  // an unreadable state, it throws.
  if (count < 1 && ordersManager.ActiveSlotsCount() == 0) {
    throw ConfigsException(
        fmt::format("SeaOrderBoardController: ActivateQuests: trying to activate with {} slots available for level {}", count, level));
  }
  // Slots are only added here; a smaller count leaves the present ones alone.
  if (count > int(ordersManager.Slots().size())) ordersManager.IncreaseSlotsCount(count);
  FillFreeSlots();
  // A repeated Start still fills free slots but stops here, since subscribing again would ask for
  // two orders for each freed slot.
  if (std::exchange(activated, true)) return;
  ordersManager.OnFreeSlot.On(this, [this](int slot) { ordersManager.ActivateQuestInFreeSlot(slot, 0); });
  Player::Level().OnLevelChanged.On(this, [this](int level, int) { OnLevelChanged(level); });
  ordersManager.OnQuestStarted.On(this, [this](auto& quest) { OnQuestStarted(*quest); });
}

void SeaOrderBoardController::FillFreeSlots() {
  for (int slot : ordersManager.FreeSlotIndexes()) ordersManager.ActivateQuestInFreeSlot(slot, 0);
}

void SeaOrderBoardController::OnLevelChanged(int level) {
  int was = int(ordersManager.Slots().size()), got = GetSlotCount(slotsCountPerLevels, level);
  // Going from 3 slots to 2 is reported and changes nothing, so no running order loses its slot.
  if (got < was) {
    ConfigsException error(fmt::format("decreasing slots count not implemented: was: {} got: {} on level: {}", was, got, level));
    return Report::Error(std::make_exception_ptr(error));
  }
  if (got == was) return;
  // The new slots must exist before FillFreeSlots looks for free ones.
  ordersManager.IncreaseSlotsCount(got);
  FillFreeSlots();
}

// Adds the items this order awards to those already listed. Awards that aren't items are passed
// over, and a kind that is listed isn't added twice.
void SeaOrderBoardController::OnQuestStarted(const RandomPromotionQuest& quest) {
  for (auto& award : quest.Award()) {
    if (award.IsItem() && !std::ranges::count(awardItemsToShow, award.Kind())) awardItemsToShow.push_back(award.Kind());
  }
}
