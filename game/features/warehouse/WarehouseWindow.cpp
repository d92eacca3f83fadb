/*
 * Lists what waits in the warehouse, says for each entry why it can't be placed here, and places
 * it or leads to where that can be changed. WarehouseEntry::All gathers the entries, and
 * ShowBuildings keeps those of the chosen page in the list that GetView draws its cards from. A
 * card asks WhyNotHere when it is filled and again when it is tapped, because the answer depends
 * on the current location, the population and the buildings that stand. Tabs, tutorial and list
 * all work on the same shown entries.
 */
#include "game/features/warehouse/WarehouseWindow.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/DebugController.h"
#include "game/base/Enums.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/SkinsController.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityPlaceManager.h"
#include "game/city/placement/Guide.h"
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/DataBaseController.h"
#include "game/config/ItemData.h"
#include "game/config/Localization.h"
#include "game/config/TimeFormatter.h"
#include "game/features/warehouse/ReskinWindow.h"
#include "game/profile/CurrencyCounter.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/HudBase.h"
#include "game/ui/ITutorials.h"
#include "game/ui/IconsManager.h"
#include "game/ui/PointIntoList.h"
#include "game/ui/WindowManager.h"

namespace {

ProfileController& Profile() { return *ProfileController::Instance(); }
using Player::City;

const std::string& Here() { return MapController::Instance()->Map->CurrentLocation->id; }

// Who could wear a skin: rather one that is to be seen, and has none yet.
BuildingEntity* WearerOf(const DbSkin& skin) {
  std::vector<BuildingEntity*> wearers;
  for (auto* one : City().Entities.GetEntitiesById(skin.entityId)) {
    auto* building = dynamic_cast<BuildingEntity*>(one);
    if (building && building->IsBuildingFinished() && !building->Stored()) wearers.push_back(building);
  }
  // False sorts before true, so the location counts first: a bare building here is (0,0), a
  // dressed one here (0,1), a bare one elsewhere (1,0). With no wearers the result is the end, and
  // null is returned.
  auto best =
      std::ranges::min_element(wearers, {}, [](auto* one) { return std::pair(one->Location != Here(), one->SkinData() != nullptr); });
  return best == wearers.end() ? nullptr : *best;
}

std::function<void()> WayToBuilding(int entityId) {
  // The way is looked for when the player taps, not when the card is filled. If the guide knows
  // none, the shop opens.
  return [entityId] {
    if (ITutorials::current) ITutorials::current->EndCurrentTutorial(false);  // which has led here, and lets no other begin
    if (auto way = Guide::Way({HelpTopic::Building, entityId})) way();
    else HudBase::OpenWindow("Prefabs/UI/Windows/ShopWindow/ShopWindow", true);
  };
}

// The entry of a building of which none stands anywhere, not even half-built.
std::optional<WarehouseEntry> PutAway(const EntityData& kind) {
  // Also true if there are no such entities at all. The search below then can still find the
  // building as an item.
  if (!std::ranges::all_of(City().Entities.GetEntitiesById(kind.id), &Entity::Stored)) return {};
  auto all = WarehouseEntry::All();
  // Entries of skins are left out, as they carry the same entityData. This also keeps WhyNotHere
  // from calling itself more than once over.
  auto found = std::ranges::find_if(all, [&](auto& entry) { return entry.entityData == &kind && !entry.skinData; });
  return found == all.end() ? std::nullopt : std::optional(*found);
}

// What a building is good for: its people, room for others, what it brings, or what the shop says of it.
std::string GainOf(const EntityData& building) {
  // The first thing that applies wins: a building that brings people says nothing of its yield. A
  // missing number counts as 0.
  if (int people = building.buildingData->populationIncrease.value_or(0)) return Localization::LocEx("#POPULATION_SIGN", people);
  if (int room = building.buildingData->maxPopulationIncrease.value_or(0)) return Localization::LocEx("#POPULATION_ROOM", room);
  auto yield = BuildingYield::Of(building);
  if (yield.rates.empty() || !yield.time) {
    // Without a yield, the shop's words are used only for a building that has a price and no
    // productions; otherwise the text is empty, and the card hides that part.
    bool isDescribed = building.shopData && !building.shopData->price.empty() && building.buildingData->productions.empty();
    return isDescribed ? Localization::Loc(Localization::GetEntityNameTag(building.id) + "_USE") : "";
  }
  // Only the first resource is named, even if the building brings several.
  auto& [kind, rate] = yield.rates.front();
  return fmt::format("{}: {}\n{}", Localization::GetResourceLoc(kind, rate.max), ChangingCounter::Format(rate),
                     TimeFormatter::StaticTimeToString(*yield.time, "#FOR_TIME_MOBILE", StaticTimeFormat::NORMAL));
}

// The first tab shows everything.
std::optional<ShopPage> PageOf(const SceneObject& tab) {
  // Any other tab has to be named exactly like a ShopPage, as its page is read from the name.
  return tab.name == "all" ? std::nullopt : std::optional(ParseEnum<ShopPage>(tab.name));
}

WarehouseEntry::Obstacle PlacedIn(const std::string& location) {
  // Holds its own copy of the location, because it runs long after this call is over.
  auto travel = [location] { MainController::Instance()->LoaderManager().LoadLocationAsync(location, false); };
  return {Localization::Loc("#CANT_BE_PLACED_HERE"), LocationsController::WayTo(location), travel};
}

}  // namespace

std::vector<WarehouseEntry> WarehouseEntry::All() {
  std::vector<WarehouseEntry> all;
  for (auto* entity : City().Entities.Values()) {
    if (!entity->Stored()) continue;
    // Stored things of one kind share an entry: three stored houses of a kind give one entry with
    // a count of 3.
    auto known = std::ranges::find(all, entity->Data, &WarehouseEntry::entityData);
    if (known == all.end()) all.push_back({entity->Data, 1});
    else ++known->count;
  }
  // An item gets an entry of its own even if the same kind is stored, since Place has to know its
  // itemId.
  for (auto* held : Player::Held().GetItemsByType(ItemType::ExteriorItem)) {
    auto* kind = DataBaseController::Instance().GetEntityData(held->data->entityId.value_or(0));
    if (kind) all.push_back({kind, held->count, held->data->id});
    else Report::Error(fmt::format("the item {} stands for nothing that could be placed", held->data->id));
  }
  auto& wardrobe = *SkinsController::Current();
  for (auto* skin : wardrobe.GetAvailableSkins()) {
    all.push_back({DataBaseController::Instance().GetEntityData(skin->entityId), wardrobe.GetAvailableSkinsCount(skin->id), {}, skin});
  }
  // Kinds without a remembered order get INT_MAX and so come after those that have one. Then the
  // type decides, and equal entries stay in the order they were gathered: stored, items, skins.
  std::ranges::stable_sort(all, {}, [](auto& entry) {
    return std::pair(Profile().GetLastWarehouseEntityIdOrder(entry.entityData->id).value_or(INT_MAX), entry.entityData->type);
  });
  return all;
}

// What the shop doesn't sell is put on the administrative page, so that it has a tab, too.
ShopPage WarehouseEntry::Page() const { return entityData->shopData ? entityData->shopData->shopPage : ShopPage::administrative; }

std::optional<WarehouseEntry::Obstacle> WarehouseEntry::WhyNotHere() const {
  // Asked first, as a locked location stops every kind of entry, skins as well.
  if (auto lock = LocationsController::LockObject(Here())) {
    return Obstacle{Localization::Loc("#CANT_BE_PLACED_HERE"), "#SHOW", WayToBuilding(*lock)};
  }
  if (skinData) {
    auto* wearer = WearerOf(*skinData);
    // WearerOf prefers this location, so a wearer elsewhere means there is none here and the
    // player has to travel.
    if (wearer) return wearer->Location == Here() ? std::nullopt : std::optional(PlacedIn(wearer->Location));
    Json::Object values;
    values["building"] = Localization::GetEntityName(entityData->id);
    auto home = PutAway(*entityData);
    // Nobody can wear the skin. Either the building isn't in the warehouse, or one stands
    // unfinished, and the player is shown the way to it.
    if (!home) return Obstacle{Localization::LocEx("#NEED_BUILDING", values), "#SHOW", WayToBuilding(entityData->id)};
    // The building is in the warehouse but can't be placed here itself, so its own obstacle is the
    // one to show.
    if (auto obstacle = home->WhyNotHere()) return obstacle;
    // Only now can the building be taken out first. The entry is captured by value, because the
    // local one is gone when the player taps.
    return Obstacle{Localization::LocEx("#NEED_STORED_BUILDING", values), "#SHOP_TAKE_OUT", [home] { home->Place(); }};
  }
  int need = 0;
  auto& people = *Population::Current();
  // The checks put the missing number into need. These two obstacles have no goThere, so the card
  // shows a resting button.
  if (!people.CheckMaxPopulationIsEnoughFor(*entityData, need)) return Obstacle{Localization::LocEx("#MOBILE_INCREASE_POPULATION", need)};
  if (!people.CheckPopulationIsEnoughFor(*entityData, need)) return Obstacle{Localization::LocEx("#NEED_POPULATION", need)};
  if (entityData->mapData.IsAllowedInLocation(Here())) return {};
  // Allowed elsewhere, the player can travel there. With no such place, only the text remains.
  auto place = Player::Locations().PlaceFor(*entityData);
  return place ? PlacedIn(*place) : Obstacle{Localization::Loc("#CANT_BE_PLACED_HERE")};
}

// To be called only when WhyNotHere has just returned null: for a skin, that is what guarantees
// that WearerOf finds a building.
void WarehouseEntry::Place() const {
  int entityId = entityData->id;
  auto& map = *MapController::Instance();
  // All sorts by this order, so it is noted for skins and items as well as for stored buildings.
  Profile().AddLastWarehouseEntityId(entityId);
  if (skinData) {
    auto* wearer = WearerOf(*skinData);
    map.CameraBehaviour->ScrollCameraTo(wearer->IsometricData->Position(), 0.5f);
    Windows().Enqueue<ReskinWindow>(wearer);
  } else if (itemId) map.Map->EntityPlaceManager->PlaceEntityFromItem(*itemId);
  else map.Map->EntityPlaceManager->PlaceEntityFromWarehouse(entityId, false);
}

void WarehouseWindowItem::Reuse(const WarehouseEntry& shown) {
  // Kept for Place, which runs later, when the card is tapped.
  entry = shown;
  auto& kind = *shown.entityData;
  std::string kindName = Localization::GetEntityName(kind.id);
  std::string name = shown.skinData ? Localization::Loc(shown.skinData->localizationKey) : kindName;
  nameField->SetText(DebugController::Instance().NameWithId(name, kind.id));
  countField->SetText(std::to_string(shown.count));
  if (shown.skinData) IconsManager::SetSkinToImage(icon.Get(), shown.skinData->id);
  else IconsManager::SetEntityThumbToImage(icon.Get(), kind.id);
  skinImage->SetActive(SkinsController::Current()->HaveSkins(kind.id));
  auto& bonus = kind.decorData ? kind.decorData->bonusData : std::nullopt;
  auto obstacle = shown.WhyNotHere();
  // An obstacle still leaves the button usable if it comes with somewhere to go.
  bool canClick = !obstacle || obstacle->goThere;
  std::string gain = kind.buildingData ? GainOf(kind) : "";
  // The gain gives way to the obstacle: a card shows what a thing is good for, or what it needs,
  // but not both.
  use->SetActive((bonus || shown.skinData || !gain.empty()) && !obstacle);
  if (bonus) useText->SetText(Localization::LocEx("#DECOR_BONUS_MOBILE", bonus->percent));
  else if (shown.skinData) useText->SetText(Localization::LocEx("#WAREHOUSE_NEW_LOOK", kindName));
  else useText->SetText(gain);
  unlockInfo->SetText(obstacle ? obstacle->text : "");
  for (SceneObject* part : {lockOverlay.Get(), need.Get()}) part->SetActive(obstacle.has_value());
  placeButton->SetActive(canClick);
  restingButton->SetActive(!canClick);
  // The obstacle's own words come first. Without one, a skin is only shown on its building, while
  // anything else is taken out.
  placeText->SetAsLangKey(obstacle && canClick ? obstacle->wayKey : shown.skinData ? "#SHOW" : "#SHOP_TAKE_OUT");
}

// Null while the resting button is shown in its place, so a tutorial gets no button to point at.
Button* WarehouseWindowItem::PlaceButton() const { return placeButton->IsActive() ? placeButton->Find<Button>() : nullptr; }

// A journey closes the window by itself. Before that, the next one would open and go with it, unseen.
void WarehouseWindowItem::Place() {
  auto* window = Object().FindInParents<WarehouseWindow>();
  // Asked anew, since the city may have changed since the card was filled. An obstacle that has
  // gone by now lets the entry be placed at once.
  auto obstacle = entry.WhyNotHere();
  if (!obstacle) return window->Close(), entry.Place();
  if (obstacle->goThere) obstacle->goThere();  // what it needs may have changed under the finger
  window->Close();
}

void WarehouseWindow::Init() {
  BaseWindow::Init();
  for (auto& tab : tabs->Object().Children()) {
    // The page is read from the tab's name once, here, and stays with the handler.
    tab->Find<::Toggle>()->OnValueChanged.On(this, [this, page = PageOf(*tab)](bool isOn) { Toggle(page, isOn); });
  }
  ShowBuildings({});
}

void WarehouseWindow::Init(ShopPage page) {
  Init();
  // Turning the tab on fills the list through Toggle, so the handlers have to be attached by Init
  // first.
  tabs->Object().Child(NameOf(page))->Find<::Toggle>()->SetToggledOn(true);
}

void WarehouseWindow::SetTutorial(IWindowStep& step, int entityId, TutorialStepInfo info) {
  // A building and its skins share an entity id; the info tells which of the two is wanted.
  bool isSkin = info == TutorialStepInfo::alternative;
  auto wanted =
      std::ranges::find_if(shown, [&](auto& entry) { return entry.entityData->id == entityId && bool(entry.skinData) == isSkin; });
  // Only the entries of the current page are searched. If the wanted one isn't among them, there
  // is nothing to point at.
  if (wanted == shown.end()) return step.EndCurrentTutorial();
  PointIntoList(step, *scroll, int(wanted - shown.begin()),
                [](SceneObject& card) { return card.Find<WarehouseWindowItem>()->PlaceButton(); });
}

void WarehouseWindow::Toggle(std::optional<ShopPage> page, bool isOn) {
  // A tab that goes off matters only if no other is on. The player has then tapped the open tab,
  // and the first tab is turned on, which fills the list again.
  if (isOn) ShowBuildings(page);
  else if (!tabs->AnyTogglesOn()) tabs->Object().Child("all")->Find<::Toggle>()->SetToggledOn(true);
}

// A page that holds nothing can't be opened.
void WarehouseWindow::ShowBuildings(std::optional<ShopPage> page) {
  auto all = WarehouseEntry::All();
  for (auto& tab : tabs->Object().Children()) {
    auto own = PageOf(*tab);
    // Counted over all entries, so it has to come before those of other pages are erased. The
    // first tab has no page of its own and can always be opened.
    bool hasAny = !own || std::ranges::count(all, *own, &WarehouseEntry::Page) > 0;
    tab->Find<::Toggle>()->SetInteractable(hasAny);
    tab->Find<CanvasGroup>()->SetAlpha(hasAny ? 1 : 0.45f);
  }
  // Tells of an empty warehouse, not of an empty page, and therefore also comes before the
  // erasing.
  EmptyStorageText->SetActive(all.empty());
  std::erase_if(all, [page](auto& entry) { return page && entry.Page() != *page; });
  // Has to be replaced before Reuse, because the list asks Length and GetView, which read it.
  shown = std::move(all);
  scroll->Reuse(*this, 0);
}

SceneObject& WarehouseWindow::GetView(int index, SceneObject* viewToRecycle) {
  // A card that has scrolled out of sight is filled again, and a new one is made only when none is
  // handed in.
  SceneObject& view =
      viewToRecycle ? *viewToRecycle : ResourcesManager::Instance()->InstantiateTemplate(item, &scroll->Content()->Object());
  view.Find<WarehouseWindowItem>()->Reuse(shown[size_t(index)]);
  return view;
}
