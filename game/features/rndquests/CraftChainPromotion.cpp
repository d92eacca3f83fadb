/*
 * Runs a quest chain that also brings buildings into the city, keeps an order board with a quest
 * manager of its own, and unlocks recipes by stage. The constructor reads the configuration and
 * the saved state; SetState then places the buildings when the chain is first shown and removes
 * them when it is over. InitSlots and ClearSlots set up and take down the orders after the base
 * has dealt with its own slots, and OnNewStage enlarges the board. Orders have separate slot and
 * stage numbers: slots are shifted by FIRST_ORDER_SLOT, stages by the number of the chain's
 * awards.
 */
#include "game/features/rndquests/CraftChainPromotion.h"

#include "engine/base/JsonMembers.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/entities/SpendAnalytics.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityData.h"
#include "game/features/promotions/PromotionFactory.h"
#include "game/features/promotions/SlotQuestRequests.h"
#include "game/features/rndquests/CraftChainButtons.h"
#include "game/features/rndquests/OrderboardWindow.h"
#include "game/net/Call.h"
#include "game/profile/Player.h"
#include "game/rules/EntityKinds.h"
#include "game/rules/records/DbLocations.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

using enum PromotionStatus;

namespace {

struct BoardStage {
  // Optional, so that a missing count can be told from zero and refused.
  std::optional<int> ordersCount;

  template <class Fields>
  void Describe(Fields& f) {
    f("ordersCount", ordersCount);
  }
};

// The stages of the order board follow those of the chain. It never gets smaller.
std::vector<int> OrderCounts(const Json::Object& record, size_t firstStage) {
  auto stages = NeededMember<std::vector<BoardStage>>(record, "quests_stages");
  std::vector<int> counts;
  // Entries before firstStage are passed over. With firstStage 4 and six entries, entries 4 and 5
  // become counts[0] and counts[1], so the result is indexed by the chain's own stage.
  for (size_t i = firstStage; i < stages.size(); ++i) {
    // An empty optional compares as less than any number, so one test catches both cases. Counts
    // 2, 3, 3 pass, while 2, 1 throws at the second; a first count below zero throws as well.
    bool isWrong = stages[i].ordersCount < (counts.empty() ? 0 : counts.back());  // or missing
    if (isWrong) throw DataError(fmt::format("quests_stages[{}].ordersCount", i), "is missing, or less than before");
    counts.push_back(*stages[i].ordersCount);
  }
  return counts;
}

struct UnlockStage {
  int id = 0, stage = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("stage", stage, Required);
  }
};

std::map<int, int> UnlockStages(const Json::Object& parameters) {
  std::map<int, int> stages;
  // If an id is listed twice, the last entry wins.
  for (auto& recipe : Member<std::vector<UnlockStage>>(parameters, "craft_unlock_stages")) stages[recipe.id] = recipe.stage;
  return stages;
}

// They ask at their board and nowhere else.
CharactersController::Data OrderCharacters(const PromotionSource& source) {
  std::string saved = source.vars ? TextIn(*source.vars, RandomQuestsApiWithSlotOffset::ORDERBOARD_CHARACTERS_VAR) : "";
  auto data = CharactersController::Data::CreateIfSpecified(*ObjectIn(source.record, "parameters"), saved);
  if (!data) throw DataError("parameters.characterMessages", "is missing");
  data->allowedLocations.clear();
  return std::move(*data);
}

}  // namespace

// Members are built in the order the header declares them, whatever the order here. ordersManager
// takes the saved orders, the cooldown provider and the needs, and OrdersCount reads
// ordersCountByStage, so all of these must stay declared before it.
CraftChainPromotion::CraftChainPromotion(const PromotionSource& source)
    : RandomQuestChainPromotion(PromotionType::craft_chain, source, "CraftChain"),
      ordersApi(std::make_shared<RandomQuestsApiWithSlotOffset>(Id, FIRST_ORDER_SLOT)),
      ordersCountByStage(OrderCounts(source.record, Awards.size())),
      savedOrders(ReadQuests(source.record, ordersApi->QuestApi(), FIRST_ORDER_SLOT)),
      ordersCooldownDataProvider(savedOrders),
      ordersNeeds(CashSpendType::Orderboard, Id),
      craftUnlockStagesById(UnlockStages(*ObjectIn(source.record, "parameters"))),
      ordersManager(savedOrders, ordersApi, OrdersCount(), ordersCooldownDataProvider, ordersNeeds),
      ordersCharacters(OrderCharacters(source), ordersApi, false),
      board(ordersManager, [this] { OrderboardWindow::Open(*this); }),
      entities(NeededMember<std::vector<CreateEntityData>>(source.record, "entities")) {
  for (auto& brought : entities) DataBaseController::Instance().GetNonNullEntityData(brought.id);  // the server counts on each of them
  // Ids saved earlier keep SetState from placing the same buildings a second time.
  if (source.vars) placedEntities = Member<std::vector<int>>(*source.vars, "placedEntities");
  ordersManager.OnQuestCooldownSkipped.On(this,
                                          [this](int cost) { SpendAnalytics::TrackBuyQuestSpeedUp(cost, CashSpendType::Orderboard, Id); });
  ordersManager.OnQuestFinished.On(this, &CraftChainPromotion::OnOrderboardQuestFinished);
  ordersManager.OnFreeSlot.On(this, &CraftChainPromotion::OnOrderSlotFree);
}

int CraftChainPromotion::OrdersCount() const {
  // With counts {2, 3}, stage 1 gives 3. Stage 2 is reported as an error and gives 3 as well, so
  // the board keeps its size; without any counts it is 0.
  if (Stage < int(ordersCountByStage.size())) return ordersCountByStage[size_t(Stage)];
  Report::Error(fmt::format("{} has no ordersCount for stage {}", ToString(), Stage));
  return ordersCountByStage.empty() ? 0 : ordersCountByStage.back();
}

int CraftChainPromotion::GetEntityId(BuildingType type) const {
  for (auto& entity : entities) {
    auto* data = DataBaseController::Instance().GetEntityData(entity.id);
    // The first entry of the type wins, so a second workshop in the list would never be found
    // here.
    if (data && data->buildingData && data->buildingData->type == type) return entity.id;
  }
  return 0;
}

int CraftChainPromotion::CraftEntityId() const { return GetEntityId(BuildingType::Craft); }

void CraftChainPromotion::FillBundles(BundleSet& bundleSet) const {
  Promotion::FillBundles(bundleSet);
  // These must be the same paths that the buttons and the window are made from, hence the shared
  // static functions.
  for (auto& path : {CraftButton::GetTemplatePath(TemplatesPrefix), OrderboardButton::GetTemplatePath(TemplatesPrefix),
                     OrderboardWindow::GetTemplatePath(TemplatesPrefix)}) {
    bundleSet.FillByAsset(path);
  }
  for (auto& entity : entities) {
    bundleSet.FillByEntityId(entity.id);
    bundleSet.FillByAsset(TooltipController::GetCustomEntityTooltipPath(entity.id));
  }
}

bool CraftChainPromotion::IsCraftUnlocked(int craftId) const {
  auto unlock = craftUnlockStagesById.find(craftId);
  // A recipe that isn't listed is open from the start. One listed with stage 2 is closed at stage
  // 1 and open from 2 on.
  return unlock == craftUnlockStagesById.end() || Stage >= unlock->second;
}

void CraftChainPromotion::SetState(PromotionStatus to, bool isNew) {
  // Placing happens once: after it the list is no longer empty, unless the chain brings no
  // buildings.
  if (to == showed && placedEntities.empty()) PlaceEntities();
  for (int sceneId : placedEntities) {
    auto* building = dynamic_cast<BuildingEntity*>(Player::City().Entities.TryGetEntityBySceneId(sceneId));
    // Buildings known only by their saved ids get their link to the promotion here, while new ones
    // have it from PlaceEntities.
    if (building) building->PromotionId = Id;
  }
  RandomQuestChainPromotion::SetState(to, isNew);
  if (PromotionStatusExt::IsOver(to)) RemoveEntities();
}

void CraftChainPromotion::PlaceEntities() {
  auto& city = Player::City();
  std::vector<Ref<Entity>> placed;
  for (auto& wanted : entities) {
    auto direction = TryValueNamed<Direction>(wanted.direction).value_or(Direction::none);
    Entity::Place place{.location = wanted.location,
                        .position = {wanted.position.x, wanted.position.y},
                        .direction = direction,
                        .sceneId = Player::SceneIds().GetNew()};
    auto made = Entity::CreateEntity(place, wanted.id);
    // This has to be done before the move below, which leaves made empty.
    if (auto* building = dynamic_cast<BuildingEntity*>(made.get())) {
      building->InitBuildingFinished();
      building->PromotionId = Id;  // what the sign over it goes by
    }
    Entity* entity = city.AddEntity(std::move(made));
    placed.emplace_back(entity);
    placedEntities.push_back(entity->SceneId);
  }
  if (placed.empty()) return;
  // The ids are captured by value, so the request doesn't depend on the list, which RemoveEntities
  // empties.
  Send<PromotionRequests::PlaceEntitiesRequest>(Id, [ids = placedEntities] { return ids; });
  if (!MainController::Instance()->IsGameLoaded()) return;  // the map will show them with all others
  auto& map = *MapController::Instance()->Map;
  auto& places = *map.EntityPlaceManager;
  for (auto& entity : placed) {
    // The entity is already in the player's city; only showing it is left out when the map is a
    // friend's or another location.
    if (map.IsFriend || entity->Location != map.CurrentLocation->id) continue;  // the player is away
    places.TryShowEntity(*entity, false);
    places.PlaceEntityOnMap(*entity);
  }
}

// The server takes them away by itself.
void CraftChainPromotion::RemoveEntities() {
  // The list is emptied before the loop, so a second call finds nothing to remove.
  for (int sceneId : std::exchange(placedEntities, {})) {
    if (auto* entity = Player::City().Entities.TryGetEntityBySceneId(sceneId)) Player::City().DestroyEntity(*entity);
  }
}

void CraftChainPromotion::InitSlots() {
  RandomQuestChainPromotion::InitSlots();
  // The needs are registered before the orders start, and ClearSlots has to take the same pointer
  // back.
  ConsumersManager::Current()->AddConsumers({&ordersNeeds});
  ordersManager.InitSlots();
  ordersCharacters.Init(ordersManager, OrderboardStage(), true);
  // Comes last, since filling a slot needs the slots that InitSlots has made.
  for (int slot : ordersManager.FreeSlotIndexes()) ordersManager.ActivateQuestInFreeSlot(slot, OrderboardStage());
}

void CraftChainPromotion::ClearSlots() {
  RandomQuestChainPromotion::ClearSlots();
  ordersManager.Dispose();
  ordersCharacters.DestroyCharacters();
  ConsumersManager::Current()->RemoveConsumers({&ordersNeeds});
}

void CraftChainPromotion::OnOrderSlotFree(int slotIndex) {
  // The character is made before the order is asked for, also when a new stage adds the slot.
  ordersCharacters.CreateNewCharacter(slotIndex);
  ordersManager.ActivateQuestInFreeSlot(slotIndex, OrderboardStage());
}

// The board grows with the stages, and its new places are filled at once.
void CraftChainPromotion::OnNewStage(bool isNew) {
  RandomQuestChainPromotion::OnNewStage(isNew);
  // The size is taken before the board grows, so the loop below fills only the new places. Going
  // from 2 to 4 slots, it fills indexes 2 and 3.
  size_t had = ordersManager.Slots().size();
  ordersManager.IncreaseSlotsCount(OrdersCount());
  // When the stage isn't new the slots are only added; InitSlots activates quests in whichever are
  // free.
  if (!isNew) return;
  ordersCharacters.SetStage(OrderboardStage());
  for (size_t i = had; i < ordersManager.Slots().size(); ++i) OnOrderSlotFree(int(i));
}

void CraftChainPromotion::OnOrderboardQuestFinished(const RandomQuestManager::QuestEventData& data) {
  auto ui = UIController::Instance();
  auto* window = ui ? dynamic_cast<OrderboardWindow*>(ui->WindowManager().CurrentWindow()) : nullptr;
  // With the board open the award flies from its order; otherwise it is given without a starting
  // place.
  if (window) window->GiveAward(*data.quest);
  else AwardController::GiveAwards(data.quest->Award());
}

// Being static, it is constructed without anyone calling for it, and it pairs the promotion type
// with the function that makes this class.
static const PromotionFactory::Kind kind(PromotionType::craft_chain, PromotionFactory::Make<CraftChainPromotion>);
