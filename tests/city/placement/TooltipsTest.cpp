/*
 * Checks the signs that hang over buildings and the action panels that open on them. Signs are
 * mostly tested by putting an entity into a state and reading SignOver, panels by asking the
 * shared ActionTooltipController for one and clicking it directly, without a finger. Opening,
 * fading and closing take time, so many checks come after Run or RunUntil. The city is shared by
 * all tests, so they put back the states, currencies, settings and static hooks that later ones
 * count on.
 */
#include "game/city/entities/BusinessEntity.h"
#include "game/city/entities/Population.h"
#include "game/city/entities/ProductionEntity.h"
#include "game/city/entities/SimpleEntity.h"
#include "game/city/entities/states/PreparingState.h"
#include "game/city/hud/MaterialElement.h"
#include "game/city/placement/IQuests.h"
#include "game/city/tooltips/ActionTooltipController.h"
#include "game/city/tooltips/BuildingTooltipControllers.h"
#include "game/city/tooltips/FeedingTooltips.h"
#include "game/city/tooltips/SelectDirectors.h"
#include "game/city/tooltips/SpeedUpTooltips.h"
#include "game/city/tooltips/StateTooltips.h"
#include "game/city/tooltips/TooltipController.h"
#include "game/city/views/EntityView.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Player.h"
#include "game/ui/HudBase.h"
#include "game/ui/TooltipMessage.h"
#include "game/ui/UIController.h"
#include "tests/city/placement/support/StatesCity.h"

namespace {

class TooltipsTest : public StatesCity {
 protected:
  // A tooltip is named before a slider, so "slider" also says that no tooltip is there.
  static std::string SignOver(int sceneId) {
    auto& holder = Find(sceneId);
    return holder.Tooltip ? std::string(NameOf(holder.Tooltip->Type())) : holder.Slider ? "slider" : "none";
  }
};

TEST_F(TooltipsTest, EveryBuildingWearsTheSignOfItsState) {
  const std::pair<int, const char*> signs[] = {{EarningHouse, "none"},  {WaitingShop, "zzz"},           {ClickSite, "building"},
                                               {PriceSite, "building"}, {TimeSite, "cooldownBuilding"}, {QuestSite, "questBuilding"},
                                               {WaitingFactory, "zzz"}, {HouseWithoutRoad, "disabled"}};
  for (auto& [sceneId, sign] : signs) EXPECT_EQ(SignOver(sceneId), sign) << sceneId;

  auto& mill = dynamic_cast<ProductionEntity&>(*Find(WaitingFactory).Entity);
  // Production that ends now is finished already, so the goods wait at once and no time has to
  // pass. InitBusiness below works the same way for money.
  mill.InitProduction(1, Clock::Now());
  EXPECT_EQ(SignOver(WaitingFactory), "material");
  auto& shop = dynamic_cast<BusinessEntity&>(*Find(WaitingShop).Entity);
  shop.InitBusiness(Clock::Now());
  EXPECT_EQ(SignOver(WaitingShop), "money");
  shop.HaveNewSkinOffer = true;
  // SetEnabled is called after each change of the flag, and the sign is read only then. The two
  // checks show the order of rank: the skin offer comes before the money, and being disabled comes
  // before both.
  shop.SetEnabled(true);
  EXPECT_EQ(SignOver(WaitingShop), "reskin");
  shop.SetEnabled(false);
  EXPECT_EQ(SignOver(WaitingShop), "disabled");
  shop.HaveNewSkinOffer = false;
  shop.SetEnabled(true);
  // The list needs one common type, so both pointers are cast to BuildingEntity. Waiting is the
  // state in which other tests expect to find the two.
  for (BuildingEntity* one : {static_cast<BuildingEntity*>(&mill), static_cast<BuildingEntity*>(&shop)}) {
    one->SetState(std::make_unique<EntityState>(EntityStateType::Waiting));
  }
}

TEST_F(TooltipsTest, ALandmarkWearsNoSignUntilEnoughPeopleLiveHere) {
  auto& site = *Find(ClickSite).Entity;
  auto* usual = site.Data;
  EntityData landmark = *usual;
  landmark.buildingData->isMapObject = true;
  site.Data = &landmark;
  auto& population = *Population::Current();
  // With one person missing the landmark needs Count() + 1 and shows nothing. With none missing it
  // needs exactly Count() and wears its sign, so reaching the number is enough.
  for (int missing : {1, 0}) {
    landmark.unlockData.needPopulation = population.Count() + missing;
    // The number of people hasn't really changed. The event is raised by hand to make the sign
    // look at the new requirement.
    population.OnCurrentPopulationChange.Raise(population.Count());
    EXPECT_EQ(SignOver(ClickSite), missing ? "none" : "building");
  }
  // The site must let go of the landmark data, which is a local of this test.
  site.Data = usual;
}

TEST_F(TooltipsTest, ATicketFallsOutOfTheJournalWhenItIsCollected) {
  struct Quests : IQuests {
    std::optional<int> CheckOnTicketExercise(const Productions&) const override { return 101; }
  } quests;
  // Has to be in place before InitBusiness, because the sign is chosen when the takings become
  // ready. Without a quest the same call gives "money".
  auto usual = std::exchange(IQuests::current, &quests);
  auto& shop = dynamic_cast<BusinessEntity&>(*Find(WaitingShop).Entity);
  auto countFalling = [&] { return Find(WaitingShop).Object().FindAllInChildren<MaterialElement>().size(); };
  shop.InitBusiness(Clock::Now());
  EXPECT_EQ(SignOver(WaitingShop), "ticket");
  EXPECT_EQ(countFalling(), 0);
  // Looting is what sets the ticket loose: none is falling before it, three right after it, and
  // they are gone again after a while.
  shop.SetState(std::make_unique<PreparingState>(PreparingType::Looting));
  EXPECT_EQ(countFalling(), 3);
  EXPECT_TRUE(RunUntil([&] { return countFalling() == 0; }));
  IQuests::current = usual;
  shop.SetState(std::make_unique<EntityState>(EntityStateType::Waiting));
}

TEST_F(TooltipsTest, ASkipIsPaidForWithTheSecondTap) {
  auto& panels = TooltipController::Instance()->ActionTooltipController->Actions;
  auto& house = dynamic_cast<SimpleEntity&>(*Find(EarningHouse).Entity);
  panels.CreateTooltip(ActionTooltipType::SpeedUp, Find(EarningHouse));
  // CreateTooltip only starts the opening, so the clicks wait until the panel reports that it has
  // opened.
  ASSERT_TRUE(RunUntil([&] { return panels.Tooltip()->Opened(); }));
  auto& panel = dynamic_cast<TimedTooltip&>(*panels.Tooltip());
  // The first click leaves the house on its timer and puts a message on the button. The second one
  // finishes the timer and the house has its loot ready, after which the panel closes without
  // being told to.
  panel.OnClickSpeedUp();
  EXPECT_TRUE(panel.SpeedUpButton().Object().FindInChildren<TooltipMessage>()) << "it asks for the second one";
  EXPECT_TRUE(house.HasState(EntityStateType::Timer));
  panel.OnClickSpeedUp();
  EXPECT_TRUE(house.HasState(EntityStateType::Loot));
  EXPECT_TRUE(RunUntil([&] { return !panels.Tooltip(); }));
  // Gives the house a new hour of earning, since other tests need it on a timer.
  house.InitSimple(Clock::Now() + std::chrono::hours(1));
}

// Whoever taps the house once more doesn't pay for it, wherever it stands on the screen.
TEST_F(TooltipsTest, ASkipKeepsClearOfItsBuilding) {
  auto& panels = TooltipController::Instance()->ActionTooltipController->Actions;
  auto& ui = *UIController::Instance();
  auto& camera = *Maps().CameraBehaviour;
  LookAt(EarningHouse);
  // Measured in map units, so it stays right while the camera moves and can be taken once for all
  // heights.
  Rect house = Find(EarningHouse).EntityView->Collider()->Bounds();
  for (float height : {-0.3f, -0.2f, -0.1f, 0.f, 0.1f, 0.2f, 0.3f}) {
    // The house ends up the given share of the view's height away from the middle of the screen.
    // With 0.3 and a view 1000 high, the camera stands 300 from the house, and with 0 the house is
    // in the centre.
    camera.SetLocalPosition(house.Center() - Vector2(0, height * camera.View().height));
    panels.CreateTooltip(ActionTooltipType::SpeedUp, Find(EarningHouse));
    ASSERT_TRUE(RunUntil([&] { return panels.Tooltip() && panels.Tooltip()->Opened(); }));
    Rect button = RectTransform::Of(dynamic_cast<TimedTooltip&>(*panels.Tooltip()).SpeedUpButton().Object()).WorldBounds();
    // The button is measured on the canvas and the house on the map, so both corners are converted
    // before the two can be compared.
    Rect onMap = Rect::Between(ui.MakeMapFromCanvas(button.Min()), ui.MakeMapFromCanvas(button.Max()));
    EXPECT_FALSE(onMap.Overlaps(house)) << height;
    // Asking for a panel that already stands on the same building opens no new one, so each round
    // has to close its own.
    panels.Tooltip()->Close(true);
  }
}

// The window that offers gems closes the panel below it.
TEST_F(TooltipsTest, ASiteGoesOnForWhoHadToBuyGemsFirst) {
  auto& panels = TooltipController::Instance()->ActionTooltipController->Actions;
  auto& site = dynamic_cast<BuildingEntity&>(*Find(CoolingSite).Entity);
  site.InitBuilding(site.CurrentBuildStepNumber(), Clock::Now() + std::chrono::minutes(1), true);
  int gems = Player::Currencies().GetCurrencyCount(AwardType::cash);
  // Takes away exactly what is there, which leaves zero and makes the skip unaffordable.
  Player::Currencies().AddValue(AwardType::cash, -gems);
  // With the confirmation off, a single click already tries to pay. It is switched on again at the
  // end for the tests that count on two clicks.
  Player::Settings().SetBrimbucksConfirmation(false);
  panels.CreateTooltip(ActionTooltipType::CooldownSpeedUp, Find(CoolingSite));
  ASSERT_TRUE(RunUntil([&] { return panels.Tooltip()->Opened(); }));
  dynamic_cast<TimedTooltip&>(*panels.Tooltip()).OnClickSpeedUp();
  Run(2);
  EXPECT_FALSE(panels.Tooltip());
  // No click follows. The site has to remember the skip it was asked for and carry it out when the
  // gems arrive, although its panel has closed by then.
  Player::Currencies().AddValue(AwardType::cash, gems);
  EXPECT_TRUE(RunUntil([&] { return site.HasState(EntityStateType::Preparing); }));
  Player::Settings().SetBrimbucksConfirmation(true);
}

TEST_F(TooltipsTest, ASignUnderAButtonIsAwayUntilTheCameraMoves) {
  auto& sign = *Find(ClickSite).Tooltip;
  auto& camera = *Maps().CameraBehaviour;
  auto& button = RectTransform::Of(*UIController::Instance()->Hud()->Object().Child("BottomPanel/RightBottomPanel/ShopButton"));
  // The map point that now lies below the middle of the shop button.
  Vector2 under = camera.Camera().ScreenToWorld(button.ToScreen(button.LocalRect().Center()));
  // Moves the camera by the distance from that point to the sign, which brings the sign under the
  // button. If the sign is at x 500 and the button covers x 300, the camera goes 200 to the right
  // and the button then covers 500.
  camera.SetLocalPosition(camera.LocalPosition() + Vector2(sign.Object().transform.Position()) - under);
  Run(2);
  EXPECT_FALSE(sign.Object().IsActive());
  camera.SetLocalPosition(camera.LocalPosition() - Vector2(0, 200));
  // A tenth of a second is enough for the sign to come back, much less than the two seconds it was
  // given to go away.
  Run(0.1);
  EXPECT_TRUE(sign.Object().IsActive());
}

TEST_F(TooltipsTest, ASignGivesWayToWhatThePlayerDoes) {
  auto& sign = *Find(ClickSite).Tooltip;
  MapInput().OnBuildingModeOn();
  EXPECT_FALSE(sign.Object().IsActive());
  // Building mode takes away the sign of a building site but leaves the one that tells of a
  // missing road.
  EXPECT_TRUE(Find(HouseWithoutRoad).Tooltip->Object().IsActive());
  MapInput().OnBuildingModeOff();
  EXPECT_TRUE(sign.Object().IsActive());
  // Hiding is a fade: the object stays active right after the call and is switched off only when
  // the fade is over. Passing false brings it back.
  TooltipController::HideTooltip(Find(ClickSite), true);
  EXPECT_TRUE(sign.Object().IsActive()) << "it fades first";
  Run(0.5);
  EXPECT_FALSE(sign.Object().IsActive());
  TooltipController::HideTooltip(Find(ClickSite), false);
  Run(0.5);
  EXPECT_TRUE(sign.Object().IsActive());
}

TEST_F(TooltipsTest, OnePanelStandsAtATime) {
  using enum ActionTooltipType;
  auto& panels = TooltipController::Instance()->ActionTooltipController->Actions;
  int opened = 0;
  // Counts the starts of openings, so a request that is ignored or has to wait shows as an
  // unchanged number.
  panels.OnTooltipStartOpening.On(this, [&] { ++opened; });
  auto open = [&](ActionTooltipType type, int sceneId) { panels.CreateTooltip(type, Find(sceneId)); };
  open(SpeedUp, EarningHouse);
  Run(0.5);
  open(SpeedUp, EarningHouse);  // it is there already
  EXPECT_EQ(opened, 1);
  open(NoRoad, EarningHouse);  // has to wait until the other one has gone
  EXPECT_EQ(opened, 1);
  Run(0.5);
  EXPECT_EQ(panels.CurrentTooltipType(), NoRoad);
  // The count goes from 2 to 3 within the call: the first panel was 1, the NoRoad panel that had
  // to wait on the same house was 2, and this one is 3.
  open(NoRoad, HouseWithoutRoad);  // another building's doesn't wait
  EXPECT_EQ(opened, 3);
  EXPECT_EQ(panels.Tooltip()->Entity(), Find(HouseWithoutRoad).Entity.Get());
  // The panel has only just begun to open. Close doesn't cut that short, so the panel is still
  // there right after the call and gone a second later.
  panels.Tooltip()->Close();
  EXPECT_TRUE(panels.Tooltip()) << "it opens first";
  Run(1);
  EXPECT_FALSE(panels.Tooltip());
}

TEST_F(TooltipsTest, TwoQuickTapsOnAChargePayOnce) {
  auto& controller = *TooltipController::Instance();
  auto& shop = dynamic_cast<BusinessEntity&>(*Find(WaitingShop).Entity);
  int goods = Player::Currencies().GetCurrencyCount(AwardType::material);
  controller.ChargingModeOn(shop);
  EXPECT_EQ(MapInput().InputMode(), InputMode::Feeding);
  EXPECT_TRUE(controller.FeedingTooltipController->ContainsEntity(&Find(WaitingShop)));
  Run(0.5);
  auto* bubble = UIController::Instance()->ActionTooltips().Object().FindInChildren<FeedingTooltip>();
  bubble->OnClick();
  // No frame passes between the two clicks, so the bubble is still there for the second one. A
  // charge costs 5 goods, and the count must fall by 5, not by 10.
  bubble->OnClick();
  EXPECT_EQ(Player::Currencies().GetCurrencyCount(AwardType::material), goods - 5);
  EXPECT_EQ(SignOver(WaitingShop), "slider");
  MapInput().OnBuildingModeOff();
  // Long enough for the slider to run through. The shop then earns on a timer, though feeding mode
  // was left in the meantime.
  Run(4);
  EXPECT_TRUE(shop.HasState(EntityStateType::Timer));
  shop.SetState(std::make_unique<EntityState>(EntityStateType::Waiting));
}

TEST_F(TooltipsTest, AnOrderBoardAlwaysHasSomethingToSay) {
  struct Orders : IOrders {
    void OpenBoard() const override {}
    bool canComplete = false, isFree = true;
    bool CanCompleteAny() const override { return canComplete; }
    bool HasFreeSlot() const override { return isFree; }
  } orders;
  // One finder that gives these orders for whatever entity is asked about takes the place of the
  // usual ones. It captures a local, so the others have to be back before the test ends.
  auto others = std::exchange(IOrders::finders, {[&](auto&) { return &orders; }});
  constexpr int orderBoard = 19;
  auto entity = Make(orderBoard, {56, 84});
  auto& board = dynamic_cast<BuildingEntity&>(*entity);
  board.InitBuildingFinished();
  // The sign is made directly and not through a view, so the board never has to be shown.
  auto sign = IEntityTooltipController::Create(board);
  sign->Init(board);
  EXPECT_EQ(sign->Tooltip(), TooltipType::newQuest);
  orders.OnQuestViewed.Raise();
  // Once the new orders have been seen, the free slot is what is left to tell. As soon as an order
  // can be completed, the checkmark takes over, though the slot is still free.
  EXPECT_EQ(sign->Tooltip(), TooltipType::customForEntity);
  orders.canComplete = true;
  orders.OnChanged.Raise();
  EXPECT_EQ(sign->Tooltip(), TooltipType::checkmark);
  IOrders::finders = others;
}

TEST_F(TooltipsTest, NeighboursOfAnObstacleStandInHalfTheBandAroundIt) {
  auto cells = MultipleSelectDirector::CellsAround({0, 0}, {1, 1});
  // The 5 by 5 block around the obstacle has 25 cells. Five of them have x + y = 0 and ten lie
  // below that diagonal, which makes 15, and without the obstacle's own cell 14.
  EXPECT_EQ(cells.size(), 14);
  for (Vector2i cell : cells)
    EXPECT_TRUE(std::max(std::abs(cell.x), std::abs(cell.y)) <= 2 && cell.x + cell.y <= 0 && cell != Vector2i::zero);
}

}  // namespace
