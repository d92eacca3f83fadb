/*
 * Opens tooltips and hints on a window stage and checks what a player sees of them: yields, times,
 * arrows, the tail and the way they close. The fixture holds one button for the panels to point
 * at, makes panels from their templates below the UI, and shapes building data from a single
 * config entry. Before a tap or a key press, Run lets half a second pass.
 */
#include "game/city/tooltips/YieldPanels.h"
#include "game/config/EntityResource.h"
#include "game/ui/HintPanels.h"
#include "game/ui/IconsManager.h"
#include "tests/ui/support/WindowStage.h"

namespace {

constexpr int mill = 3;  // makes two kinds of goods; a party of ten minutes names it, too

class HelpPanels : public WindowStage {
 protected:
  static EntityData Mill(BuildingType type, size_t productions) {
    EntityData data = *DataBaseController::Instance().GetEntityData(mill);
    data.buildingData->type = type;
    // Cuts from the end, so the first productions stay; too few are not filled up.
    auto& kept = data.buildingData->productions;
    while (kept.size() > productions) kept.erase(std::prev(kept.end()));
    return data;
  }
  template <class Panel>
  Panel& Make(const std::string& name) {
    return *ResourcesManager::Instance()->InstantiateTemplate<Panel>("Prefabs/UI/Tooltips/" + name,
                                                                     &UIController::Instance()->UI().Object());
  }
  // Made with the fixture, after its base class, since it needs the UI to be there.
  Button& button = UIController::Instance()->UI().Object().AddChild("Button").Add<Button>();
};

TEST_F(HelpPanels, TellWhatABuildingBringsIfThatIsOneThing) {
  struct Case {
    const char* name;
    EntityData building;
    size_t yields;
    bool hasTime;
  };
  // With two productions the type decides: a factory shows one yield without a time, a club one
  // yield with it, a simple building neither. With a single production the simple one shows both.
  for (auto& [name, building, yields, hasTime] : std::vector<Case>{{"a factory", Mill(BuildingType::Factory, 2), 1, false},
                                                                   {"a club", Mill(BuildingType::Club, 2), 1, true},
                                                                   {"one production", Mill(BuildingType::Simple, 1), 1, true},
                                                                   {"two productions", Mill(BuildingType::Simple, 2), 0, false}}) {
    SCOPED_TRACE(name);
    auto& panel = Make<DropTooltip>("DropTooltip");
    panel.Init(building, {&button});
    EXPECT_EQ(panel.Object().Child("Yields")->FindAllInChildren<ResourceElement>(false).size(), yields) << "that can be seen";
    EXPECT_EQ(panel.Object().Child("Time")->IsActive(), hasTime);

    auto& offer = Make<ProfitTooltip>("ProfitTooltip");
    // Passes a pointer to building, which lives in the loop's vector and so outlasts the panel.
    offer.Init({EntityResource{.count = 1, .entityData = &building}}, {&button});
    // The entry for the one resource is looked for last among the children.
    SceneObject& shown = *offer.Object().Children().back();
    EXPECT_EQ(shown.Child("Yields")->FindAllInChildren<ResourceElement>(false).size(), yields);
    EXPECT_EQ(shown.Child("Time")->IsActive(), hasTime);
    panel.Object().DestroyNow();
    offer.Object().DestroyNow();
  }
}

TEST_F(HelpPanels, CountEveryGuestOfAParty) {
  auto party = BuildingYield::Of(Mill(BuildingType::Club, 2));
  EXPECT_EQ(party.rates.at(0).rate.min, 50);
  EXPECT_EQ(party.rates.at(0).rate.max, 70);
}

TEST_F(HelpPanels, LeadToWhatTheyTell) {
  auto hint = [this](Callback<> action) -> HintPanel& {
    return *HintPanel::CreateHint(button, "It stands in the valley", HintPanel::LOCATION_TEMPLATE_PATH, std::move(action));
  };
  // Without an action there is nowhere to lead, so Show stays hidden.
  SceneObject& words = hint({}).Object();
  EXPECT_FALSE(words.Child("Show")->IsActive());
  // Gone before the second hint comes, so that the check of ActiveTooltip below concerns that one
  // alone.
  words.DestroyNow();
  int journeys = 0;
  auto& way = hint({this, [&journeys] { ++journeys; }});
  Run(0.5);
  Tap(way, "Show");
  EXPECT_EQ(journeys, 1);
  EXPECT_EQ(TooltipPanelController::Instance().ActiveTooltip(), nullptr);  // it has gone
}

TEST_F(HelpPanels, StandWholeBesideAButtonAtTheEdgeOfTheScreen) {
  SceneObject& ui = UIController::Instance()->UI().Object();
  Rect screen = RectTransform::Of(ui).LocalRect();
  // 80 from either edge: a hint wider than 160 and centred on the button would stick out, so it
  // has to shift while its tail stays with the button.
  for (float place : {screen.x + 80, screen.Max().x - 80}) {
    RectTransform::Of(button.Object()).SetAnchoredPosition({place, 0});
    SceneObject& hint = HintPanel::CreateHint(button, "It stands in the valley", HintPanel::LOCATION_TEMPLATE_PATH)->Object();
    Rect shown = RectTransform::Of(hint).BoundsIn(ui.transform);
    EXPECT_GT(shown.x, screen.x);
    EXPECT_LT(shown.Max().x, screen.Max().x);
    EXPECT_NEAR(RectTransform::Of(*hint.Child("Tail")).BoundsIn(ui.transform).Center().x, place, 1) << "points at the button";
    hint.DestroyNow();
  }
}

// Some lock all else in their window, so that the back key is the only way out beside a tap anywhere.
TEST_F(HelpPanels, GoAtTheBackKey) {
  HintPanel::CreateHint(button, "It stands in the valley", HintPanel::LOCATION_TEMPLATE_PATH, {});
  Run(0.5);
  Input::Press(Key::Back);
  Run(0.5);
  EXPECT_EQ(TooltipPanelController::Instance().ActiveTooltip(), nullptr);
}

TEST_F(HelpPanels, APortraitThatCantBeFetchedKeepsItsWaitSign) {
  BundleManager::Instance().NeglectBundle("characters/big.ubndl");
  auto& face = UIController::Instance()->UI().Object().AddChild("Face").Add<Image>();
  // Asked for after the bundle is neglected and before the preparations are cancelled, so the
  // request ends without a picture.
  IconsManager::SetPersonageIconToImage(&face, "captain", false, true);
  BundleManager::Instance().CancelPreparations();
  EXPECT_FALSE(face.GetSprite());
  EXPECT_TRUE(face.Object().Child(IconsManager::WAIT_SPINNER_NAME));
}

TEST_F(HelpPanels, TurnTheirPagesByArrows) {
  auto& hint = Make<PagedHintTooltip>("PagedHintTooltip");
  hint.Init({&button});
  std::string arrows;
  for (int page = 0; page < 3; ++page) {
    // The first page adds "- Next ", the second "Previous Next ", the third "Previous - ".
    for (auto* arrow : {"Previous", "Next"}) arrows += hint.Object().Child(arrow)->IsActive() ? arrow + std::string(" ") : "- ";
    // The third click comes on the last page and must leave it there, as the dot shows.
    hint.OnClickNext();
  }
  EXPECT_EQ(arrows, "- Next Previous Next Previous - ");
  EXPECT_TRUE(hint.Object().Child("Dots/Third/On")->IsActive());
}

}  // namespace
