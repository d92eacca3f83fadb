/*
 * Drives the quest journal window from outside and compares what it draws with short strings.
 * Quests are begun or ended through Stories() and List(), Read() opens the journal on one of them,
 * and Shown() turns the visible scene nodes into a line of names. Names and order of the nodes in
 * the window are therefore part of what is expected. Time passes only where Run() lets it, so
 * steps that need a moment have one before they are looked at.
 */
#include <gmock/gmock.h>

#include "game/city/placement/Guide.h"
#include "game/features/quests/GlobalQuestManager.h"
#include "game/features/quests/QuestCompleteWindow.h"
#include "game/features/quests/QuestManager.h"
#include "game/features/quests/QuestsWindow.h"
#include "game/features/quests/RegularRNDQuestManager.h"
#include "tests/ui/support/WindowStage.h"

// Here nobody teaches, and these two ways are known.
static const Guide ways([](const HelpRequest& request) -> std::function<void()> {
  // The function for a known topic does nothing, but it isn't null, and that is what brings the
  // Help button into a row. For other topics the answer is nullptr and the button stays away, as
  // with quest 9001.
  bool isKnown = request.topic == HelpTopic::CollectFromHouse || request.topic == HelpTopic::Building;
  return isKnown ? std::function<void()>([] {}) : nullptr;
});

// A player of level 3 looks into her journal. Three citizens have asked her for something.
class JournalTest : public WindowStage {
 protected:
  JournalTest() : WindowStage("tests/features/quests/city.json") { TellAll(); }

  QuestManager& Stories() { return *QuestManager::Current(); }
  GlobalQuestManager& List() { return *GlobalQuestManager::Current(); }
  // The quest is looked up through the list and dereferenced at once, so it has to be begun or
  // offered beforehand. A wrong index throws from at().
  Exercise& Task(int questId, int index = 0) { return *List().GetQuestFromManager(questId)->Exercises().at(index); }
  QuestsWindow& Read(int questId) {
    // A window that is still open is closed first and gets a second to go, so that Shown() later
    // finds the new journal as the current window.
    if (auto* open = Windows().CurrentWindow()) {
      open->Close(true);
      Run(1);
    }
    return Open<QuestsWindow>(int(questId));
  }

  // It has to cool down after its quest.
  BuildingEntity& BuildBell() {
    // InitBuilding is what begins quest 9005, so it has to come before Task(9005) looks that quest
    // up. The window of thanks is closed here, too, or it would be the current one.
    auto& bell = Place<BuildingEntity>(9001, {10, 11});
    net->SendRequest(std::make_unique<BuyEntityRequest>(bell, BuyEntityRequest::OnResponse()), true, false);
    bell.InitBuilding();
    Task(9005).CheatFinish();
    Opened<QuestCompleteWindow>().Close();
    Run(1);
    return bell;
  }

  // The names of what the player sees below this part of the journal.
  std::string Shown(const std::string& path) {
    // Only direct children count, in scene order, joined by single blanks. The path is empty or
    // begins with a slash: "/Quest" reads Content/Panel/Quest. An empty string means that nothing
    // there is visible, also when the part itself is hidden. The part must exist, as it is
    // dereferenced unchecked.
    std::string names;
    SceneObject& part = *Windows().CurrentWindow()->Object().Child("Content/Panel" + path);
    for (auto& child : part.Children()) {
      if (child->IsActiveInTree()) names += (names.empty() ? "" : " ") + child->name;
    }
    return names;
  }
  static int EntriesOf(const QuestsWindow& journal) {
    auto& entries = journal.Object().Child("Content/Entries/List")->Children();
    return int(std::ranges::count_if(entries, [](auto& entry) { return entry->IsActive(); }));
  }
  static RegularRNDQuest& Hurried() {
    // There must be a timed quest among the active ones, since the result of the search is
    // dereferenced without a look at the end. Each call searches anew.
    auto& quests = RegularRNDQuestManager::Current()->ActiveQuests();
    return **std::ranges::find_if(quests, [](auto& quest) { return quest->IsTimed(); });
  }
  // Rows count from 1 and Task() counts from 0, so Task(9000, 1) is the row that Buttons(2) reads.
  std::string Buttons(int row) { return Shown(fmt::format("/Quest/Rows/{}/Buttons", row)); }
};

TEST_F(JournalTest, ATaskOffersTheOneThingToDoAboutIt) {
  profile->inventory->AddItem(9012, 4);
  Stories().SpecialEvent(9007);
  Read(9007);
  EXPECT_EQ(Buttons(1), "Hint Use");
  EXPECT_EQ(Buttons(3), "Hint");  // it can't be skipped
  profile->inventory->AddItem(9012, -1);
  EXPECT_EQ(Buttons(1), "Hint Skip");
  // Each missing thing costs 3. With three of four held the price is 3, with two held it is 2 * 3
  // = 6. The label is fetched once and read twice, so the row has to be updated in place and not
  // built anew.
  auto* price = Windows().CurrentWindow()->Object().Child("Content/Panel/Quest/Rows/1/Buttons/Skip/Face/Row/Price")->Find<Label>();
  EXPECT_EQ(price->GetText(), "3");
  profile->inventory->AddItem(9012, -1);
  EXPECT_EQ(price->GetText(), "6");

  Stories().SpecialEvent(9000);
  Read(9000);
  EXPECT_EQ(Buttons(2), "Hint Skip Help");
  Task(9000, 1).CheatFinish();
  EXPECT_EQ(Buttons(2), "");

  Stories().SpecialEvent(9001);
  Read(9001);
  EXPECT_EQ(Buttons(1), "Hint Skip");  // there is no way that could be shown
  Stories().RestartAllTimersCheat();
  EXPECT_EQ(Buttons(1), "");

  profile->level->AddExperience(600);
  Read(9006);
  EXPECT_EQ(Buttons(1), "Hint Help");  // to where its building can be had
}

TEST_F(JournalTest, WhoeverSaysThatSomethingCanBeHandedOverHearsWhenItHasBeen) {
  profile->inventory->AddItem(9012, 4);
  Stories().SpecialEvent(9007);
  Exercise& task = Task(9007);
  // The flag changes only inside the callback. All four things go into the first task, and it
  // turns false only if the event comes after the list has noticed that.
  bool isSaid = List().CanHandOverAny();
  EXPECT_TRUE(isSaid);
  List().OnCanHandOverChanged.On(&task, [&](int) { isSaid = List().CanHandOverAny(); });
  task.Remove();
  EXPECT_TRUE(task.IsFinished());
  EXPECT_FALSE(isSaid);
}

TEST_F(JournalTest, EachKindOfQuestHasItsPanel) {
  Stories().SpecialEvent(9000);
  Read(9000);
  EXPECT_EQ(Shown(""), "Quest");
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Rows Awards");

  Read(Hurried().Id());
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Timer Bonus Rows Awards");

  Stories().SpecialEvent(9001);
  Read(9001);
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Timer Rows Awards");
  // After this cheat the time of quest 9001 is up: Failed takes the place of Awards, and the clock
  // stands at zero instead of running below it.
  Stories().RestartAllTimersCheat();
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Timer Rows Failed");
  EXPECT_EQ(Windows().CurrentWindow()->Object().Child("Content/Panel/Quest/Timer/Text")->Find<Label>()->GetText(), "0:00:00");
}

TEST_F(JournalTest, AFailedQuestBeginsAgainOrIsBought) {
  Stories().SpecialEvent(9001);
  Read(9001);
  Stories().RestartAllTimersCheat();
  Run(0.1);
  Tap(*Windows().CurrentWindow(), "Failed/Restart");
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Timer Rows Awards");
  Stories().RestartAllTimersCheat();
  Run(0.1);
  int before = profile->currencyManager->GetCurrencyCount(AwardType::cash);
  Tap(*Windows().CurrentWindow(), "Failed/Buy");
  Opened<QuestCompleteWindow>();
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), before - 3);
  TellAll();
}

TEST_F(JournalTest, ACitizenWhoGivesUpLeavesTheOpenJournal) {
  auto& journal = Read(Hurried().Id());
  // Hurried() would look for a timed quest again after this one has gone, so the timer is fetched
  // before it is stopped. Of three citizens two remain.
  TimerPtr hisTime = Hurried().Timer();
  hisTime->Stop(true);
  EXPECT_EQ(EntriesOf(journal), 2);
  EXPECT_EQ(Shown(""), "Quest");
  // Quest 9000 is now one more for the list, so drawing it anew would make three entries. The
  // count of 2 at the end shows that the raised event changed nothing.
  Stories().SpecialEvent(9000);
  journal.Close();
  List().OnRegularRndQuestFailed.Raise(0);
  EXPECT_EQ(EntriesOf(journal), 2);  // what is closing isn't drawn anew
}

TEST_F(JournalTest, AFinishedQuestShowsItsBuildingUntilThatCanGoOn) {
  BuildBell();
  Read(9005);
  EXPECT_EQ(Shown(""), "Cooldown");
  EXPECT_EQ(Shown("/Cooldown/Buttons"), "Show");  // the server hasn't said yet how long it takes
  // Five seconds are enough for the server's answer, which brings SpeedUp. Thirty more outlast the
  // cooldown, and then Build stands alone.
  Run(5);
  EXPECT_EQ(Shown("/Cooldown/Buttons"), "Show SpeedUp");
  Run(30);
  EXPECT_EQ(Shown("/Cooldown/Buttons"), "Build");
  Tap(*Windows().CurrentWindow(), "Build");
  Run(1);
  EXPECT_FALSE(List().IsListed(9005));
}

TEST_F(JournalTest, WhatCantBeShownLeavesTheListOfQuests) {
  Registry().DestroyEntity(BuildBell());
  Read(9005);
  EXPECT_EQ(Shown(""), "Error");
  EXPECT_TRUE(Windows().CurrentWindow()->Object().Child("Content/Entries")->IsActiveInTree());
}

TEST_F(JournalTest, TheOpenJournalKeepsItsPageUntilAQuestIsDone) {
  Stories().SpecialEvent(9000);
  Read(9000);
  Stories().SpecialEvent(9001);
  EXPECT_EQ(List().CurrentQuest(), 9000);  // what is new waits
  // Quest 9001 fails here, and neither its coming nor its failure may turn the page.
  Stories().RestartAllTimersCheat();
  EXPECT_EQ(List().CurrentQuest(), 9000);
  EXPECT_EQ(Shown("/Quest"), "Portrait Speech Rows Awards");
  Stories().SpecialEvent(9010);  // this one goes on from what the player has begun here
  EXPECT_EQ(List().CurrentQuest(), 9010);
  // The quest is done when its last task is, and then the journal closes by itself.
  for (auto& task : Exercises(Stories().FindActiveQuest(9010)->Exercises())) task->CheatFinish();
  Run(1);
  EXPECT_FALSE(Windows().IsWindowOpen(QuestsWindow::TEMPLATE_PATH));
}
