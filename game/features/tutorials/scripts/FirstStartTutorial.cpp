/*
 * Puts the newcomer's lesson together as a list of steps, choosing its parts by what the city and
 * the quests show at that moment. The constructor reads that state once and calls the part methods
 * in playing order, while the callbacks they hang on the steps run later, when a step starts or
 * finishes. Two things are shared between steps: the place finder, swapped while the town hall is
 * bought, and the count of rent taps. A saved player variable guards the gift, because both the
 * last window and End ask for it. End puts back the camera drag, the place finder and the quest
 * button, however far the player has come.
 */
#include "game/features/tutorials/scripts/FirstStartTutorial.h"

#include "game/base/AtStart.h"
#include "game/base/Report.h"
#include "game/city/entities/EntityController.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/hud/AwardController.h"
#include "game/city/hud/DefHud.h"
#include "game/city/hud/LevelUpWindow.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/tutorials/PigBehaviour.h"
#include "game/features/tutorials/TutorialController.h"
#include "game/features/tutorials/TutorialInfoWindow.h"
#include "game/features/tutorials/TutorialLibraryHelper.h"
#include "game/features/tutorials/steps/BuildingSteps.h"
#include "game/features/tutorials/steps/InterfaceSteps.h"
#include "game/features/tutorials/steps/LandSteps.h"
#include "game/features/tutorials/steps/MapTooltipSteps.h"
#include "game/features/tutorials/steps/QuestsWindowStep.h"
#include "game/features/tutorials/steps/TapSteps.h"
#include "game/features/tutorials/steps/WaitingSteps.h"
#include "game/features/tutorials/steps/WindowedTutorialStep.h"
#include "game/net/NetworkController.h"
#include "game/profile/ClientVars.h"
#include "game/profile/EventManager.h"
#include "game/profile/Player.h"
#include "game/ui/Analytics.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

constexpr int cottage = 1, townHall = 13, flowerShop = 57;
constexpr Vector2i placeAdministrativeBuilding{49, 94};
constexpr int firstProfitHouseSceneId = 930;
// Where the camera looks, so that Ada covers nothing: above what is to be tapped, or from where all houses are free.
constexpr Vector2i belowHerWords{-3, -3}, belowTownHall{-2, -2}, allHouses{47, 94};
// In the order of the taps, since OnHouseTapped uses its counter as the index. The first tap isn't
// here: its own step in CollectRent tracks collect_profits_tap1.
constexpr std::array profitHousesTrackOnFinished{TrackCode::collect_profits_tap2, TrackCode::collect_profits_tap3,
                                                 TrackCode::collect_profits_tap4, TrackCode::collect_profits_finished};
// Key of the player variable that says the gift has been asked for. Under another key GetVar would
// fall back to false, and players who have had the gift would be given it again.
constexpr const char* GIFT_CLAIMED = "FIRST_START_GIFT";
constexpr const char* shopWindow = "Prefabs/UI/Windows/ShopWindow/ShopWindow";

EntityPlaceManager& Places() { return *MapController::Instance()->Map->EntityPlaceManager; }

// How often the quest still wants rent.
int MissingRent() {
  auto* quest = QuestManager::Current()->FindActiveQuest(FirstStartTutorial::SOME_QUEST_1);
  if (!quest) return 0;
  auto& task = *quest->Exercises().front();
  return task.Description().Target() - task.Count();
}

// Every house with a coin above its roof, as long as the quest needs them.
std::vector<Entity*> HousesToCollect() {
  std::vector<Entity*> houses;
  if (MissingRent() <= 0) return houses;
  std::ranges::copy_if(Player::City().Entities.Values(), std::back_inserter(houses), [](Entity* one) {
    return dynamic_cast<SimpleEntity*>(one) && !one->Stored() && one->HasState(EntityStateType::Loot);
  });
  return houses;
}

// Prefers the house with the fixed scene id, then takes whichever comes first in the list. Null
// means there is nothing to collect, the case for which CollectRent wraps it in TapIfThere.
Entity* FirstHouseToCollect() {
  auto houses = HousesToCollect();
  auto first = std::ranges::find(houses, firstProfitHouseSceneId, [](Entity* one) { return one->SceneId; });
  if (first != houses.end()) return *first;
  return houses.empty() ? nullptr : houses.front();
}

// Who comes back may have done it already: then there is nothing to tap.
class TapIfThere : public TStepToClickBuilding {
  using TStepToClickBuilding::TStepToClickBuilding;
  void OnValidationFailed() override { Finish(); }
};

// Who has left the game while rent was on its way has got it, but his quest hasn't heard of it and would wait for the next one.
void CountLostRent() {
  // The number is read once, before the loop, so the count rising with each event doesn't cut the
  // loop short. With 2 missing, two events are sent.
  for (int lost = MissingRent(); lost > 0; --lost) Player::Events().CollectFromHouse(cottage);
}

// Returns a getter, not the shop itself: the state is looked up when the step asks, long after the
// script was put together. A shop in another state counts as not there, which lets TapIfThere pass
// over the tap.
MapEntityTutorialStep::EntityGetter FlowerShopWhile(EntityStateType state) {
  return [state] {
    auto* shop = MapEntityTutorialStep::FindEntityById(flowerShop);
    return shop && shop->HasState(state) ? shop : nullptr;
  };
}

// The building picked up for placing, or null when nothing is selected.
Entity* InHand() {
  auto& selected = MapController::Instance()->EntityActionManager->SelectedEntity;
  return selected ? selected->Entity.Get() : nullptr;
}

}  // namespace

using enum AssistDataPosition;
using enum HoleType;

// All conditions here are read before the first step runs. A part can't be chosen by what an
// earlier part will have done, so the later ones have to cope with that themselves, by getters or
// by TapIfThere.
FirstStartTutorial::FirstStartTutorial() {
  if (TStepBuild::FindSite(cottage)) Welcome();  // who has built it knows Ada, and goes on where he was
  auto isDone = [](int questId) { return QuestManager::Current()->IsQuestFinished(questId); };
  FinishHouse();
  // Has to come before the rent, because CollectRent starts with a tap on the town hall.
  if (!Player::City().HaveEntity(townHall, false, false, 1)) BuyTownHall();
  if (!isDone(SOME_QUEST_1)) CollectRent();
  else FinishTownHall();
  if (!isDone(SOME_QUEST_2)) {
    auto* flowers = QuestManager::Current()->FindActiveQuest(SOME_QUEST_2);
    // The shop is passed over only if the quest is running and its first task can already be
    // handed in. A quest that hasn't begun yet, as for someone at the very start, leads through
    // the shop.
    if (!flowers || !flowers->Exercises().front()->CanRemove()) FillFlowerShop();
    HandOverFlowers();
  }
  GiveGift();
}

void FirstStartTutorial::Welcome() {
  GlideIn();
  CloseWindow(TutorialInfoWindow::PATH_TEMPLATE)
      .OnStart(&TutorialLibraryHelper::StartFirstStep)
      .TrackOnStart(TrackCode::welcome_started)
      .TrackOnFinished(TrackCode::welcome_finished);
}

// Hides the quest button, which stays away until FillFlowerShop, HandOverFlowers or End shows it
// again.
void FirstStartTutorial::FinishHouse() {
  // The build step is added either way. Only the Marvel after it depends on whether there was
  // still a site when the script was made.
  bool isFinished = !TStepBuild::FindSite(cottage);
  auto build = std::make_shared<TStepBuild>(cottage, true, belowHerWords);
  build->OnBuildNextStep.On(build.get(), [] { TutorialLibraryHelper::Track(TrackCode::finish_building_progress); });
  Step(build)
      .Says("#MOBILE_TUTORIAL_FINISH_BUILDING_DESC", Top, Hand)
      .OnStart(&TutorialLibraryHelper::HideQuestButton)
      .TrackOnStart(TrackCode::finish_building_started)
      .TrackOnFinished(TrackCode::finish_building_finished);
  if (!isFinished) Marvel(2.6);
}

void FirstStartTutorial::BuyTownHall() {
  Step(HudTutorialStep::Create(HudBehaviour::SHOP_BUTTON_WAY, false))
      .Says("#MOBILE_TUTORIAL_TO_SHOP_DESC", Top, Hand)
      .TrackOnStart(TrackCode::to_shop_started)
      .TrackOnFinished(TrackCode::to_shop_finished);
  Step(std::make_shared<WindowedTutorialStep>(shopWindow, int(ShopPage::administrative)))
      .Says("#MOBILE_TUTORIAL_TO_SHOP_CATEGORY_DESC", TopRight, Arrow)
      .TrackOnStart(TrackCode::to_shop_category_started)
      .TrackOnFinished(TrackCode::to_shop_category_finished);
  // The place finder is swapped for this step alone, so that the bought building appears at the
  // spot the next step looks at. If the lesson breaks off in between, End restores it.
  Step(std::make_shared<WindowedTutorialStep>(shopWindow, townHall, TutorialStepInfo::shopInsideCategory))
      .Says("#MOBILE_TUTORIAL_BUY_ADMINISTRATOIN_DESC", TopRight, Arrow)
      .OnStart([this] { PlaceTownHall(); })
      .OnFinished([this] { RestorePlaceFinder(); })
      .TrackOnStart(TrackCode::buy_administratoin_started)
      .TrackOnFinished(TrackCode::buy_administratoin_finished);
  // The building doesn't exist yet when the script is made, so the step gets InHand as a getter
  // and asks for it later.
  auto accept = std::make_shared<TStepActionWithObject>(InHand, MoveActionTutorialType::accept);
  // {49, 94} plus {-2, -2} makes {47, 92}: the camera looks a little beside the town hall, which
  // leaves it clear of the words.
  accept->cameraPlace = placeAdministrativeBuilding + belowTownHall;
  Step(accept)
      .Says("#MOBILE_TUTORIAL_SET_ADMINISTRATOIN_DESC", Top, Arrow)
      .OnStart(&TutorialLibraryHelper::HideSideArrows)
      .TrackOnStart(TrackCode::set_administratoin_started)
      .TrackOnFinished(TrackCode::set_administratoin_finished);
}

// The site of the town hall waits for the quest, so a tap on it opens the journal.
void FirstStartTutorial::CollectRent() {
  using Request = QuestsWindowStep::Request;
  Step(std::make_shared<TStepToClickBuilding>(townHall, Vector2i(-4, -4)))
      .Says("#MOBILE_TUTORIAL_BUILD_ADMINISTRATOIN_DESC", Top, Hand)
      .TrackOnStart(TrackCode::build_administratoin_started)
      .TrackOnFinished(TrackCode::build_administratoin_finished);
  // The journal has to be open before the next step can point at something inside it.
  Step(std::make_shared<WaitWindowOpen>(QuestsWindow::TEMPLATE_PATH));
  Step(std::make_shared<QuestsWindowStep>(SOME_QUEST_1, Request::ClickHelp))
      .Assist(TutorialAssistData::HoleOnly(Arrow))
      .TrackOnStart(TrackCode::collect_profits_quest_window_started)
      .TrackOnFinished(TrackCode::collect_profits_quest_window_finished);

  // One object for the three steps that follow, so the words stay the same from one to the next. A
  // change to it shows in all of them.
  auto rent = TutorialAssistData::Says("#MOBILE_TUTORIAL_COLLECT_PROFITS_DESC", Bottom, Arrow);
  Step(std::make_shared<MoveCameraStep>(allHouses)).Assist(rent);
  auto first = std::make_shared<TapIfThere>(FirstHouseToCollect);
  // The step before has moved the camera to where all houses are free. Going on to this one house
  // would spoil that for the taps after it.
  first->cameraMoveEnabled = false;
  Step(first).Assist(rent).TrackOnStart(TrackCode::collect_profits_started).TrackOnFinished(TrackCode::collect_profits_tap1);
  auto others = std::make_shared<StepToClickAnyEntity>(HousesToCollect);
  others->othersMayJoin = true;
  others->OnClickedEntity.On(this, [this] { OnHouseTapped(); });
  // The arrow is taken away when this step starts, not while the script is made: the two steps
  // before share the same data and would lose theirs too.
  Step(others).Assist(rent).OnStart([rent] { rent->HoleType = NoVisual; });

  // CountLostRent may run only after the tapping steps. Any earlier it would fill up the quest,
  // HousesToCollect would come back empty and there would be nothing left to tap.
  Step(std::make_shared<WaitWindowOpen>(QuestCompleteWindow::TEMPLATE_PATH)).OnStart(CountLostRent);
  CloseWindow(QuestCompleteWindow::TEMPLATE_PATH)
      .TrackOnStart(TrackCode::collect_profits_quest_complete_window_started)
      .TrackOnFinished(TrackCode::collect_profits_quest_complete_window_finished);
  Step(std::make_shared<WaitWindowOpen>(LevelUpWindow::TEMPLATE_PATH));
  CloseWindow(LevelUpWindow::TEMPLATE_PATH).TrackOnStart(TrackCode::level_up_started).TrackOnFinished(TrackCode::level_up_finished);
  Marvel(1.5);
}

// Who has left the game before the thanks finds it as a site.
void FirstStartTutorial::FinishTownHall() {
  // Called when the rent quest is over. Without a site the building is done, and no step is added.
  if (!TStepBuild::FindSite(townHall)) return;
  Step(std::make_shared<TStepBuild>(townHall)).Says("#MOBILE_TUTORIAL_BUILD_ADMINISTRATOIN_DESC", Top, Hand);
  // Holds the script until the great moment is over, so that the next part doesn't talk over it.
  Step(std::make_shared<RoutineStep>([] { return Until([] { return !GreatMoment::IsOn(); }); }));
}

void FirstStartTutorial::FillFlowerShop() {
  using Request = QuestsWindowStep::Request;
  // The quest button has been hidden since FinishHouse, so it must be shown before this step
  // points at it.
  Step(std::make_shared<HudTutorialStep>(HudBehaviour::QUEST_BUTTON_WAY))
      .Says("#MOBILE_TUTORIAL_TO_DO_LIST_DESC", TopRight, Arrow)
      .OnStart(&TutorialLibraryHelper::ShowQuestButton)
      .TrackOnStart(TrackCode::to_do_list_started)
      .TrackOnFinished(TrackCode::to_do_list_finished);
  Step(std::make_shared<QuestsWindowStep>(SOME_QUEST_2, Request::ClickHelp))
      .Assist(TutorialAssistData::HoleOnly(Arrow))
      .TrackOnStart(TrackCode::flower_kiosk_quest_window_started)
      .TrackOnFinished(TrackCode::flower_kiosk_quest_window_finished);
  // This tap wants the shop in the Waiting state and the one after the filling wants it in Timer.
  // Someone who comes back to a shop already at work passes over the first and goes on with the
  // second.
  Step(std::make_shared<TapIfThere>(FlowerShopWhile(EntityStateType::Waiting), belowHerWords))
      .Says("#MOBILE_TUTORIAL_FILL_WITH_GOODS_DESC", Top, Hand)
      .TrackOnStart(TrackCode::fill_with_goods_started)
      .TrackOnFinished(TrackCode::fill_with_goods_finished);
  Step(std::make_shared<FillBusinessStep>(flowerShop, false))
      .Says("#MOBILE_TUTORIAL_TAP_TO_FILL_DESC", Top, Hand)
      .TrackOnFinished(TrackCode::tap_to_fill_finished);
  Step(std::make_shared<TapIfThere>(FlowerShopWhile(EntityStateType::Timer), belowHerWords, TStepToClickBuilding::TriggerType::Any))
      .Says("#MOBILE_TUTORIAL_OPEN_MENU_DESC", Top, Hand)
      .TrackOnStart(TrackCode::open_menu_started)
      .TrackOnFinished(TrackCode::open_menu_finished);
  Step(std::make_shared<ClickSpeedUpStep>(MapEntityTutorialStep::WithId(flowerShop)))
      .Says("#MOBILE_TUTORIAL_SPEED_UP_DESC", Top, Arrow)
      .TrackOnStart(TrackCode::speed_up_started)
      .TrackOnFinished(TrackCode::speed_up_finished);
  // A tap brings nothing while the shop still works, and nobody can tap it any more once the next step waits for the flowers.
  auto isEmpty = [](const EntityState& shop) { return shop.StateType() == EntityStateType::Waiting; };
  // Read while the script is made, unlike the getters. If there is no shop yet the step gets no
  // camera place.
  auto* shop = MapEntityTutorialStep::FindEntityById(flowerShop);
  auto camera = shop ? std::optional(shop->IsometricData->Position() + belowHerWords) : std::nullopt;
  Step(std::make_shared<TStepBuildingWaitState>(MapEntityTutorialStep::WithId(flowerShop), isEmpty, true, camera))
      .Says("#MOBILE_TUTORIAL_COLLECT_ITEM_DESC", Top, Hand)
      .TrackOnStart(TrackCode::collect_item_click_started)
      .TrackOnFinished(TrackCode::collect_item_click_finished);
  Step(std::make_shared<WaitUseAvailableStep>(SOME_QUEST_2, 0))
      .TrackOnStart(TrackCode::collect_item_progress_started)
      .TrackOnFinished(TrackCode::collect_item_progress_finished);
}

// Also runs without FillFlowerShop before it, when the flowers are there already. That is why it
// shows the quest button itself.
void FirstStartTutorial::HandOverFlowers() {
  using Request = QuestsWindowStep::Request;
  auto journal = std::make_shared<HudTutorialStep>(HudBehaviour::QUEST_BUTTON_WAY);
  journal->EndCallbackType = EndCallbackType::onWindowOpen;
  Step(journal)
      .Says("#MOBILE_TUTORIAL_COMPLETE_QUEST_DESC", TopRight, Arrow)
      .OnStart(&TutorialLibraryHelper::ShowQuestButton)
      .TrackOnStart(TrackCode::complete_quest_started)
      .TrackOnFinished(TrackCode::complete_quest_finished);
  Step(std::make_shared<QuestsWindowStep>(SOME_QUEST_2, Request::Use))
      .TrackOnStart(TrackCode::quest_window_use_started)
      .TrackOnFinished(TrackCode::quest_window_use_finished);
  Step(std::make_shared<WaitWindowOpen>(QuestCompleteWindow::TEMPLATE_PATH));
  CloseWindow(QuestCompleteWindow::TEMPLATE_PATH)
      .TrackOnStart(TrackCode::complete_quest_window_started)
      .TrackOnFinished(TrackCode::complete_quest_window_finished);
  Marvel(1.5);
}

void FirstStartTutorial::GiveGift() {
  if (Player::Vars().GetVar(GIFT_CLAIMED, false)) return;
  // Runs when the step starts and opens the very window whose closing the step is about. Without a
  // piggy bank in it no crack would ever come, so the gift is claimed at once.
  auto open = [this] {
    TutorialInfoWindowData goodbye{"#MOBILE_TUTORIAL_FINISH_DESC", ""};
    auto& windows = Windows();
    windows.OpenWindowOnTop(TutorialInfoWindow::PATH_TEMPLATE_LAST, goodbye);
    auto* window = windows.FindOpenWindow(TutorialInfoWindow::PATH_TEMPLATE_LAST);
    Ref<PigBehaviour> pig = window ? window->Object().FindInChildren<PigBehaviour>() : nullptr;
    if (!pig) return ClaimGift(nullptr);
    pig->OnCracked.On(this, [this, pig](int cracks) {
      // One crack before the last, which gives the server's answer time to arrive. If TAPS were 5,
      // the request would go out at the fourth.
      if (cracks == PigBehaviour::TAPS - 1) ClaimGift(pig);
    });
  };
  CloseWindow(TutorialInfoWindow::PATH_TEMPLATE_LAST)
      .OnStart(open)
      .TrackOnStart(TrackCode::finish_started)
      .TrackOnFinished(TrackCode::finish_finished);
}

// The server is asked for the gift while the piggy bank cracks. It flies when its window has closed, whether it has come before that or
// not. Who has left the game in between has got it.
void FirstStartTutorial::ClaimGift(Ref<PigBehaviour> pig) {
  auto& vars = Player::Vars();
  if (vars.GetVar(GIFT_CLAIMED, false)) return;
  // Saved before the request is sent, so that a second call, such as the one from End, returns
  // above instead of asking again.
  vars.SaveVar(GIFT_CLAIMED, Json(true));
  // The answer may come after the lesson or the window has gone, hence the checks on both. If the
  // lesson is over or gone the awards are given right away, otherwise they wait for OnEnd.
  auto give = [self = Ref(this), pig](const std::vector<Resource>& gifts) {
    if (pig) pig->SetGifts(gifts);
    if (!self || self->IsEnded()) return AwardController::GiveAwards(gifts);
    self->OnEnd.On(self.Get(), [gifts] { AwardController::GiveAwards(gifts); });
  };
  NetworkController::Instance()->Request().GetAward(ACTION_REWARD, {}, false, NetworkRequest::OnAwards::OfValues(give));
}

void FirstStartTutorial::OnHouseTapped() {
  // The counter goes from 0 to 3 and picks tap2, tap3, tap4 and finished. A fifth call finds it at
  // 4, tracks nothing and reports an error.
  if (clickedBuildings < profitHousesTrackOnFinished.size())
    return TutorialLibraryHelper::Track(profitHousesTrackOnFinished[clickedBuildings++]);
  Report::Error("wrong clicked entities count" + std::to_string(clickedBuildings), 1);
}

// Changes the finder of the whole map, so it holds for whatever is placed until RestorePlaceFinder
// runs. Don't call it twice without restoring in between: the second call would save the fixed
// place as the standard one.
void FirstStartTutorial::PlaceTownHall() {
  auto& places = Places();
  standardFinder = {places.GetPositionForEntity, places.GetDirectionForEntity};
  places.GetPositionForEntity = [](const Entity&) { return placeAdministrativeBuilding; };
  places.GetDirectionForEntity = [] { return Direction::sw; };
}

void FirstStartTutorial::RestorePlaceFinder() {
  // Both the buying step and End call this. The second call finds nothing saved and leaves the
  // finder alone.
  if (!standardFinder) return;
  Places().GetPositionForEntity = standardFinder->position;
  Places().GetDirectionForEntity = standardFinder->direction;
  standardFinder.reset();
}

// However it ends, the player is no newcomer any more: nobody shall be caught in it for ever.
void FirstStartTutorial::End() {
  MapController::Instance()->CameraBehaviour->canDrag = true;
  RestorePlaceFinder();
  TutorialLibraryHelper::ShowQuestButton();
  BaseTutorial::End();
  // With something in unpaid the lesson is offered again and the method returns here. The gift,
  // the completion tracking and the finished flag are then left out.
  if (!unpaid.empty()) {
    TutorialController::Instance()->Start(TutorialController::Instance()->OfferFirstAgain(unpaid));
    return;
  }
  ClaimGift(nullptr);  // whoever hasn't come as far as the piggy bank
  Analytics::TrackTutorialCompletion();
  TutorialLibraryHelper::Track(TrackCode::first_start_tutor_passed);
  TutorialController::Instance()->SetFirstStartTutorialFinished(true);
  // Who has asked for something during the lesson had to be silent.
  auto* hud = dynamic_cast<HudBehaviour*>(UIController::Instance()->Hud());
  if (hud && GlobalQuestManager::Current()->UnviewedQuestCount() > 0) hud->ShowQuestTooltip("#NEW_QUEST");
}

// Registers the maker at start-up. Each call builds a new script, so the conditions in the
// constructor are judged afresh.
static const AtStart script([] { TutorialController::FirstStart.make = [] { return std::make_shared<FirstStartTutorial>(); }; });
