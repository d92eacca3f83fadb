/*
 * Runs the parts of a promotion's window: the buttons that travel to its locations, the count of
 * ghosts left, the way to the leaderboard and the timer. Each part gets the promotion from its
 * owner in Init and draws itself there; those whose state can change also subscribe to events. A
 * press on a travel button closes the window while a separate routine makes the journey and starts
 * the quests on arrival. The last block registers the classes by name and gives tutorials a way
 * through these windows.
 */
#include "game/features/promotions/PromotionWidgets.h"

#include "game/assets/ResourcesManager.h"
#include "game/base/AtStart.h"
#include "game/base/MainController.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/states/ProductionQueueState.h"
#include "game/city/loading/LoaderManager.h"
#include "game/city/map/LocationsController.h"
#include "game/city/map/MapController.h"
#include "game/features/promotions/LeaderboardPromoComponent.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/RegisterWindow.h"
#include "game/ui/WindowManager.h"

using enum LocationState;

namespace {

using ChainPtr = std::shared_ptr<QuestChainPromotion>;

// Throws rather than returning null, so the widgets use the chain without a check.
ChainPtr ChainOf(const IOwner& owner) {
  if (auto chain = std::dynamic_pointer_cast<QuestChainPromotion>(owner.GetModel<PromotionPtr>())) return chain;
  throw std::logic_error("the promotion is no chain of quests");
}

bool IsHere(const std::string& location) {
  auto& map = *MapController::Instance()->Map;
  // A friend's map never counts as here, even if the location has the same id.
  return !map.IsFriend && map.CurrentLocation->id == location;
}

// It goes on when the window has gone.
Routine TravelTo(ChainPtr chain, std::string location) {
  if (!IsHere(location)) {
    Running journey = MainController::Instance()->LoaderManager().LoadLocationAsync(location, false);
    co_await journey;
  }
  // A second visit also stops here, as the quests are enabled only once.
  if (chain->QuestsStarted || !chain->IsActive()) co_return;  // it may have ended on the way
  chain->EnableQuests();
  // The location was loaded before the quests were enabled, so the quest manager has to be told of
  // it now.
  GlobalQuestManager::Current()->OnLocationLoaded(location, false);
}

bool HasLoot(const Entity& entity) {
  // A queue may hold finished goods while the entity isn't in the Loot state. For a state of
  // another kind the cast gives null.
  auto* queue = dynamic_cast<ProductionQueueState*>(entity.State());
  return entity.HasState(EntityStateType::Loot) || (queue && queue->IsAnyComplete());
}

}  // namespace

void ComponentPromoWindow::Init(PromotionPtr promotion) {
  // Opening the window is what starts a promotion that was only showed. It comes before the base
  // Init, so the window is set up with the promotion already started.
  if (promotion->Status() == PromotionStatus::showed) promotion->Start();
  ComponentWindow::Init(std::move(promotion));
}

void ComponentPromoWindow::SetTutorial(IWindowStep& step, int, TutorialStepInfo) {
  // Works only with the step of a LocationTravelWidget; the cast throws for another kind.
  auto& destination = dynamic_cast<LocationTravelWidget::Step&>(step).Destination;
  for (auto* widget : Object().FindAllInChildren<LocationTravelWidget>()) {
    if (widget->Location() == destination) return widget->SetTutorial(step);
  }
  Report::Error("no way to " + destination + " in " + Object().PathInScene());
  // With no button to press the tutorial couldn't go on, so it ends here.
  step.EndCurrentTutorial();
}

void LocationTravelWidget::Init(IOwner& of) {
  owner = &of;
  promo = ChainOf(of);
  auto& all = promo->TravelLocations;
  // A widget with no location set takes the first of the promotion. If the promotion has none
  // either, the check below throws.
  if (location.empty() && !all.empty()) location = all.front();
  if (!std::ranges::count(all, location)) {
    throw std::logic_error(
        fmt::format("PromoTravelButton: Init: location specified in ui ({}) does not exist in config {}", location, fmt::join(all, ", ")));
  }
  model = &Player::Locations().GetLocationModel(location);
  model->OnStateChanged.On(this, [this](LocationState) { UpdateState(); });
  currentLocationMark->SetActive(IsHere(location));
  // There is nowhere to travel, so the caption changes; Travel then opens a quest instead.
  if (IsHere(location)) travelLayoutButton->Object().FindInChildren<LocalizationComponent>()->SetAsLangKey("#SHOW");
  travelLayoutButton->OnClick.On(this, &LocationTravelWidget::Travel);
  lockedLayoutButton->OnClick.On(this, &LocationTravelWidget::ShowHowToUnlock);
  UpdateState();
}

void LocationTravelWidget::UpdateState() {
  // A location that is neither Locked nor CanBeVisited gets the locked layout, but still shows its
  // profits, ghosts and chests.
  bool isKnown = model->State() != Locked;
  travelLayout->SetActive(model->State() == CanBeVisited);
  lockedLayout->SetActive(model->State() != CanBeVisited);
  profitsMark->SetActive(isKnown && HasProfits());
  auto* ghosts = promo->ExpeditionGhostsManager.get();
  bool hasGhosts =
      ghosts && std::ranges::any_of(ghosts->Ghosts(), [this](auto* ghost) { return ghost->Location == location && ghost->IsActive(); });
  // This mark may be absent from the window; the others are used without a check.
  if (ghostIndicator) ghostIndicator->SetActive(isKnown && hasGhosts);
  if (isKnown) ShowChests();
}

// Those that are gone have been opened.
void LocationTravelWidget::ShowChests() {
  auto& chests = model->Data.chestIds;
  chestsCount->Object().SetActive(!chests.empty());
  int all = int(chests.size()), opened = 0;
  // A chest missing from the city counts as opened, which makes sense only after a visit. Until
  // then the count stays at 0.
  if (MapController::Instance()->IsTraveledToLocation(location)) {
    auto isChest = [&](Entity* entity) { return entity->EditorId && std::ranges::count(chests, *entity->EditorId); };
    // With 5 chests listed and 2 still standing, opened is 5 - 2 = 3, and the text reads 3/5.
    opened = all - int(std::ranges::count_if(Player::City().EntitiesIn(location), isChest));
  }
  // Once all are opened both numbers are equal, so the second format uses opened twice.
  chestsCount->SetText(opened < all ? fmt::format("<color=#FFFF00> {}</color>/{}", opened, all)
                                    : fmt::format("<color=#BAE622> {}/{}</color>", opened, opened));
}

bool LocationTravelWidget::HasProfits() const {
  if (std::ranges::any_of(Player::City().EntitiesIn(location), [](Entity* entity) { return HasLoot(*entity); })) return true;
  auto* ghosts = promo->ExpeditionGhostsManager.get();
  // A ghost counts here only until it has been seen, while the ghostIndicator stays on for as long
  // as one is active.
  return ghosts && std::ranges::any_of(ghosts->Ghosts(),
                                       [this](auto* ghost) { return ghost->Location == location && ghost->IsActive() && !ghost->WasSeen; });
}

void LocationTravelWidget::Travel() {
  // Own copies of what is needed later, as CloseOwner may take this widget away with its window.
  auto chain = promo;
  bool isHere = IsHere(location);
  // Run by the map controller and not by the widget, so the journey outlives the window. TravelTo
  // takes its arguments by value for the same reason.
  MapController::Instance()->Start(TravelTo(chain, location));
  owner->CloseOwner();
  if (!isHere) return;
  auto& quests = *QuestManager::Current();
  // Takes the first quest in the chain's order that is active or can be activated; if there is
  // none, no window opens.
  auto next = std::ranges::find_if(chain->Quests, [&](int id) { return quests.IsQuestActiveOrCanActivateQuestHolder(id); });
  if (next != chain->Quests.end()) QuestsWindow::OpenWindow(*next);
}

void LocationTravelWidget::ShowHowToUnlock() {
  // Fetched before the window closes, after which no member is touched.
  auto quests = model->LockingQuests();
  owner->CloseOwner();
  QuestsWindow::ShowAnyActiveQuestOrParentRecursive(quests, false);
}

void LocationTravelWidget::SetTutorial(IWindowStep& step) {
  // The same test as in UpdateState, so the step points at the button that is visible.
  auto& button = *(model->State() == CanBeVisited ? travelLayoutButton : lockedLayoutButton);
  step.UnlockChildren({&button.Object()});
  step.PointAt(button.Object(), 90);
}

void ActiveGhostsCounter::Init(IOwner& owner) {
  promo = ChainOf(owner);
  // Here ghosts are a must, whereas LocationTravelWidget simply shows none without them.
  if (!promo->ExpeditionGhostsManager) throw std::logic_error("the promotion has no ghosts");
  Player::Events().OnEntityStateChanged.On(this, [this](const Ref<Entity>& entity, const Ref<EntityState>&) {
    // The event comes for all kinds of entities, and only ghosts change the count.
    if (dynamic_cast<GhostEntity*>(entity.Get())) Update();
  });
  Update();
}

void ActiveGhostsCounter::Update() {
  auto& hunt = *promo->ExpeditionGhostsManager;
  int count = hunt.ActiveCount();
  for (auto& location : promo->TravelLocations) {
    // Ghosts of locations not yet open are added if they don't respawn. With 2 active and 3
    // waiting in a closed location the counter shows 5, so it can't reach 0 before that location
    // opens.
    if (!Player::Locations().IsOpen(location)) count += hunt.NonRespawnableGhostCount(location);
  }
  // The old timer goes first, as this update may need another one or none.
  Timer->Clear();
  Counter->Set({"#PHOTO_LEFT", count});
  std::optional<Moment> first;
  for (auto* ghost : hunt.Ghosts()) {
    // Finds the earliest return still to come. At 10:05, with returns at 10:00, 10:30 and 10:15,
    // the first is past and 10:15 wins.
    bool isComing = ghost->RespawnTime && *ghost->RespawnTime > Clock::Now();
    if (isComing && (!first || *ghost->RespawnTime < *first)) first = ghost->RespawnTime;
  }
  // The wait matters only when no ghost is left to find; with none coming back either, the panel
  // stays hidden.
  timerPanel->SetActive(count == 0 && first);
  if (count == 0 && first) Timer->SetTimer(MainController::Instance()->TimerManager().MakeTimer(*first));
}

void OpenLeaderBoardButton::Init(IOwner& owner) {
  promotion = owner.GetModel<PromotionPtr>();
  // The subscriptions come after this, so the other methods can count on Leaderboards being there.
  if (!promotion->Leaderboards) return Object().Destroy();
  promotion->Leaderboards->LeaderboardActivated.On(this, &OpenLeaderBoardButton::Appear);
  Object().Find<Button>()->OnClick.On(this, &OpenLeaderBoardButton::OpenList);
  Object().SetActive(false);
  // The board may have become active before the window opened, and the event for that won't come
  // again.
  if (promotion->Leaderboards->IsLeaderboardActive()) Appear();
}

// Whoever hasn't seen the list yet is told of it.
void OpenLeaderBoardButton::Appear() {
  Object().SetActive(true);
  if (promotion->Leaderboards->LeaderboardViewed()) return;
  auto& hint = *ResourcesManager::Instance()->InstantiateTemplate<TooltipPanel>(leaderboardHintTemplate, &Object());
  hint.Init({});
  hint.Object().FindInChildren<Button>()->OnClick.On(this, [this, &hint] {
    hint.Close();
    OpenList();
  });
}

void OpenLeaderBoardButton::OpenList() {
  auto group = promotion->Leaderboards->Leaderboard();
  // Without a group the list isn't marked as viewed, so the hint will come again.
  if (!group) return;
  promotion->Leaderboards->MarkViewed();
  Windows().OpenWindowOnTop(group->Window());
}

void PromoWindowTimerSetup::Init(IOwner& owner) {
  auto timer = owner.GetModel<PromotionPtr>()->Timer();
  // The timer can't be hidden, so this component belongs only in windows of promotions that have
  // one.
  if (!timer) throw std::logic_error("hiding timer when no timer in promo - not implemented");
  Object().Find<PromotionWindowTimer>()->SetTimer(timer);
}

// The first promotion that leads there shows the way, unless its window only hands out the award.
static TutorialLibraryHelper::Steps StepsThroughPromotion(const std::string& location) {
  auto* promotion = PromotionsController::Current()->GetPromotion<Promotion>([&](const Promotion& one) {
    return one.IsActive() && one.Status() != PromotionStatus::canTakeAward && std::ranges::count(one.TravelLocations, location);
  });
  if (!promotion) return {};
  // Holds the promotion weakly, as the step may run much later; if the promotion has gone by then,
  // no window opens.
  auto open = [weak = promotion->weak_from_this()] {
    if (auto shown = weak.lock()) shown->ShowWindow();
  };
  // The order matters: the window must be opened before the second step can find the button to the
  // location in it.
  return {std::make_shared<TStepDelayed>(open), std::make_shared<LocationTravelWidget::Step>(*promotion, location)};
}

static const AtStart components([] {
  // This hook is how the tutorial library gets its steps through a promotion, so it is set at the
  // start.
  TutorialLibraryHelper::StepsThroughPromotion = StepsThroughPromotion;
  RegisterWindow<ComponentPromoWindow>("ComponentPromoWindow");
  ComponentClass::Register<LocationTravelWidget>("LocationTravelWidget");
  ComponentClass::Register<ActiveGhostsCounter>("ActiveGhostsCounter");
  ComponentClass::Register<OpenLeaderBoardButton>("OpenLeaderBoardButton");
  ComponentClass::Register<PromoWindowTimerSetup>("PromoWindowTimerSetup");
});
