/*
 * Opens the windows of two promotions in a town built from the JSON below, and checks what they
 * show and give back. A test fetches a promotion by id, shows it, then works its window by tapping
 * child paths, with Run in between to let changes finish. Pieces of a window are compared by
 * pointer, which tells a piece that was moved from one that was rebuilt.
 */
#include <gmock/gmock.h>

#include "game/features/rndquests/OrderboardWindow.h"
#include "game/features/rndquests/PromotionAwardWindows.h"
#include "game/features/rndquests/PromotionHintRows.h"
#include "game/features/rndquests/RandomQuestWindow.h"
#include "tests/features/promotions/support/OfferedTown.h"
#include "tests/ui/support/WindowStage.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Several expectations rest on these numbers. The range runs from 2 to 2, so one finished quest
// brings exactly 2 of item 9030. 9052 has stages 0 and 1, which makes 2 the first stage past its
// end, and 9051 has two awards, one for each row of the hint.
constexpr const char* offers = R"([
  {"id": 9051, "type": "random_quests_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [9031, 9032],
   "quests_stages": [{"stage": 0}, {"stage": 1}],
   "citizenQuests": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 9030, "from": 2, "to": 2, "experience": 1}],
   "parameters": {"no_assets_validation": true, "prefabsPrefix": "Lanterns", "tutorialKey": "#LANTERNS_RULE", "time_pressing": 1000,
     "noAutoShow": true}},
  {"id": 9052, "type": "craft_chain", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [9031],
   "quests_stages": [{"stage": 0}, {"stage": 1, "ordersCount": 1}], "entities": [],
   "citizenQuests": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 9030, "from": 2, "to": 2, "experience": 1}],
   "orders": [{"timeouts": {"common": {"timeout": 60, "skip_cost": 1}}, "item": 10, "experience": 1, "slotsByStage": [1]}],
   "parameters": {"no_assets_validation": true, "prefabsPrefix": "Ship", "cutScene": true, "unknownCharacterDisabled": true,
     "characterMessages": [{"stage": 0, "characters": [{"id": "captain"}]}, {"stage": 1, "characters": [{"id": "captain"}]}]}}])";

// Lanterns over the street and a ship in port, with their real windows.
class PromotionWindowsTest : public WindowStage {
 protected:
  PromotionWindowsTest() : WindowStage(NewcomerWithPromotions(offers)) { TellAll(); }

  template <class T>
  std::shared_ptr<T> Offer(int id) {
    return std::dynamic_pointer_cast<T>(PromotionsController::Current()->GetPromotionById(id)->shared_from_this());
  }
  static std::vector<SceneObject*> Below(const Component& window, const char* path) { return window.Object().Child(path)->ChildList(); }
  // Gives the key and not the translated text. A hidden text gives an empty string, so a test can
  // tell that nothing is shown.
  static std::string Key(const Component& window, const char* path) {
    auto* text = window.Object().Child(path);
    return text->IsActiveInTree() ? text->Find<LocalizationComponent>()->LangKey() : "";
  }
};

TEST_F(PromotionWindowsTest, TheRulesBorrowTheTilesAndGiveThemBack) {
  auto lanterns = Offer<RandomQuestPromotion>(9051);
  lanterns->Start();
  TellAll();
  lanterns->ShowWindow();
  auto& window = Opened<RandomQuestPromotionWindow>();
  auto tiles = Below(window, "Content/Panel/questsLayout");
  auto clock = Below(window, "Header/timepressingTimer");
  ASSERT_EQ(tiles.size(), 3u);

  window.ShowRules();
  Tap(window, "Board/Next");
  Tap(window, "Board/Next");
  // Same pointers in the same order: the rules took the window's own tiles.
  EXPECT_EQ(Below(window, "Rules/Steps/questsPlace"), tiles);
  // A quest is finished while the tiles are on loan, and the same tiles must still come back
  // below. The state is asked first because FinishQuest throws for a quest that isn't ready.
  auto quest = lanterns->QuestManager().GetSlot(1).Quest();
  for (auto& task : quest->Exercises()) task->CheatFinish();
  if (quest->State() == RandomQuestsState::Completed) quest->FinishQuest();
  Tap(window, "Board/Next");
  EXPECT_THAT(Below(window, "Header/timepressingTimer"), IsEmpty());
  Tap(window, "Board/Back");
  EXPECT_EQ(Below(window, "Header/timepressingTimer"), clock);
  Tap(window, "Board/Close");
  Run(2);
  EXPECT_EQ(Below(window, "Content/Panel/questsLayout"), tiles);
  for (auto* place : {"progressLayout", "giftLayout", "questsPlace", "timerLayout"}) {
    EXPECT_THAT(Below(window, (std::string("Rules/Steps/") + place).c_str()), IsEmpty()) << place;
  }
  EXPECT_EQ(profile->inventory->GetItemCount(9030), 2);
}

TEST_F(PromotionWindowsTest, WhatWasKeptFromTheLastTimeOpensTheGift) {
  // Nothing is started or played here: the stock, put in before ShowWindow, decides which window
  // opens.
  profile->inventory->AddItem(9030, 100);
  Offer<RandomQuestPromotion>(9051)->ShowWindow();
  Opened<UniversalQuestAwardWindow>();
}

TEST_F(PromotionWindowsTest, AStoryCanBeginInItsMiddle) {
  auto ship = Offer<CraftChainPromotion>(9052);
  ship->ShowWindow();
  auto& story = Opened<CraftCutSceneWindow>();
  EXPECT_EQ(Key(story, "Story/BubbleRight/Text"), "") << "the rules come first";
  Tap(story, "Content/Go");
  EXPECT_EQ(Key(story, "Story/BubbleRight/Text"), "#SHIP_SCENE_1");
  story.OnClickNext();
  // This second click must be lost. If it counted, the story would be past scene 2 by the check
  // below.
  story.OnClickNext();  // the bubble is changing
  Run(1);
  EXPECT_EQ(Key(story, "Story/BubbleRight/Text"), "#SHIP_SCENE_2");
  story.Close();
  Run(1);

  // Stages count from 0 and the scene keys from 1, so stage 1 opens with scene 2, and this time
  // without the rules before it.
  Windows().OpenWindowOnTop(std::make_shared<PromotionCutSceneData>(ship, 1));
  EXPECT_EQ(Key(Opened<CraftCutSceneWindow>(), "Story/BubbleRight/Text"), "#SHIP_SCENE_2");
  Opened<CraftCutSceneWindow>().Close();
  Run(1);

  Windows().OpenWindowOnTop(std::make_shared<PromotionCutSceneData>(ship, 2));
  // A second passes before the check, so a window that opens and closes itself again also counts
  // as gone.
  Run(1);
  EXPECT_FALSE(Windows().IsWindowOpen(CutSceneWindow::GetTemplatePath(*ship))) << "it is over";
}

TEST_F(PromotionWindowsTest, AHintTellsTheStagesApart) {
  auto lanterns = Offer<RandomQuestPromotion>(9051);
  lanterns->ShowWindow();
  auto& window = Opened<RandomQuestPromotionWindow>();
  Tap(window, "Board/Close");
  for (auto& [stage, expected] : std::map<int, std::vector<std::string>>{{0, {"Current", "Next"}}, {1, {"Done", "Current"}}}) {
    lanterns->Stage = stage;
    Tap(window, "Progress/giftView");
    std::vector<std::string> states;
    for (auto* row : window.Object().FindAllInChildren<RandomQuestPromotionHintAward>(false)) {
      for (auto* state : {"Done", "Current", "Next"}) {
        // Each lit state is noted, so a row that shows two at once makes the list longer than
        // expected.
        if (row->Object().Child(state)->IsActive()) states.push_back(state);
      }
    }
    EXPECT_EQ(states, expected) << stage;
    Tap(window, "Header/Title");
    Run(1);
  }
}

}  // namespace
