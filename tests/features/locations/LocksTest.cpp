/*
 * Plays the opening of new places against a simulated town and its server: by level, by finished
 * stories or by gems, and the limited stay of an expedition. The fixture writes down each
 * announced change of state, and each test moves the player forward and compares states,
 * announcements and the messages that reached the server. Messages are queued, so they have to be
 * sent before they can be read.
 */
#include <gmock/gmock.h>

#include "game/city/map/LocationsController.h"
#include "game/features/locations/ExpeditionsController.h"
#include "game/features/quests/QuestManager.h"
#include "game/profile/Player.h"
#include "tests/city/support/Town.h"

using testing::Contains;
using testing::ElementsAre;
using testing::IsEmpty;
using enum LocationState;

// The valley opens with level 4 and two stories: 9006 is offered, 9008 is the way there.
class LocksTest : public Town {
 protected:
  LocksTest() {
    Player::Locations().OnLocationStateChanged.On(this, [this](const Ref<LocationLockModel>& lock) {
      changes.push_back(fmt::format("{} {}", lock->Data.id, NameOf(lock->State())));
    });
  }
  LocationLockModel& Lock(const std::string& id) { return Player::Locations().GetLocationModel(id); }
  // Server and client get the same experience, so their levels agree. Each round adds just what
  // the next level needs, and the end sends what is still queued. A further level must exist,
  // since the optional is read unasked.
  void RiseTo(int level) {
    while (profile->level->Value() < level) {
      int missing = *profile->level->ExpToNextLevel();
      net->Request().DoCheat(CheatType::experience, missing);
      profile->level->AddExperience(missing);
    }
    TellAll();
  }
  void Finish(int questId) {
    // A quest that isn't running is started first, as only an active one can be found and have its
    // tasks completed.
    if (!QuestManager::Current()->IsQuestActive(questId)) QuestManager::Current()->SpecialEvent(questId);
    for (auto& task : QuestManager::Current()->FindActiveQuest(questId)->Exercises()) task->CheatFinish();
  }
  std::vector<std::string> Told() {
    TellAll();
    std::vector<std::string> told;
    // Taking the lines out empties the store, so a second call tells only what came since. Lines
    // about other things are dropped with it.
    for (auto& line : std::exchange(lines, {})) {
      if (line.find("Location") != line.npos) told.push_back(line);
    }
    return told;
  }

  std::vector<std::string> changes;
};

TEST_F(LocksTest, AStoryOpensTheValleyStepByStep) {
  EXPECT_EQ(Lock("def").State(), CanBeVisited);
  EXPECT_EQ(Lock("valley").State(), Locked);
  EXPECT_THROW(Lock("moon"), std::invalid_argument);
  size_t things = Registry().Entities.Values().size();
  RiseTo(4);
  EXPECT_THAT(Told(), ElementsAre(R"(OpenLocation {"location":"valley"})"));  // the server prepares it before anybody may go there
  EXPECT_EQ(Registry().Entities.Values().size(), things + 1);
  EXPECT_EQ(Lock("valley").State(), OpenedForUnlock);
  // Finishing the story on the way opens cave1 but leaves the valley as it is. Only the end of
  // 9006 changes it, which gives the order expected in the last line.
  Finish(9008);
  QuestManager::Current()->StartEntityQuestHolder(9001);
  EXPECT_EQ(Lock("valley").State(), OpenedForUnlock);
  Finish(9006);
  EXPECT_EQ(Lock("valley").State(), CanBeVisited);
  EXPECT_THAT(changes, ElementsAre("valley OpenedForUnlock", "cave1 CanBeVisited", "valley CanBeVisited"));
}

TEST_F(LocksTest, GemsOpenItEarlyAndOnlyOnce) {
  std::vector<PayResult> results;
  auto open = [&] {
    Player::Locations().TryToOpenLocationWithCash("valley", PayConfirmType::IgnoreConfirm,
                                                  {this, [&](PayResult result) { results.push_back(result); }});
  };
  open();
  open();
  // Both answers are there before anything is sent. The second attempt is turned down, so the gems
  // are taken once and one message goes out.
  EXPECT_THAT(results, ElementsAre(PayResult::Success, PayResult::Cancelled));
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), 10);
  EXPECT_THAT(Told(), ElementsAre(R"(OpenLocation {"location":"valley","unlock":true})"));
  EXPECT_EQ(Lock("valley").State(), OpenedForUnlock);
  ComeBack();
  EXPECT_EQ(Lock("valley").State(), OpenedForUnlock);  // its story isn't over
}

TEST_F(LocksTest, AMapThatIsLeftBehindStaysOpenForADay) {
  auto& expeditions = *ExpeditionsController::Instance();
  auto& map = *MapController::Instance()->Map;
  RiseTo(4);
  EXPECT_EQ(expeditions.GetExpeditionState("caves"), ExpeditionState::NotStarted);
  Finish(9008);
  EXPECT_EQ(expeditions.GetExpeditionState("caves"), ExpeditionState::Started);
  EXPECT_EQ(Lock("cave1").State(), CanBeVisited);
  EXPECT_EQ(Lock("cave2").State(), Locked);
  // The home location belongs to no expedition: it has an empty list and -1 instead of a quest id.
  EXPECT_THAT(expeditions.GetExpeditionsQuests("def"), IsEmpty());
  EXPECT_EQ(expeditions.GetExpeditionActiveQuestId("def"), -1);
  Finish(9009);
  EXPECT_EQ(Lock("cave2").State(), CanBeVisited);
  Finish(9001);
  EXPECT_EQ(expeditions.GetExpeditionState("caves"), ExpeditionState::Finished);
  EXPECT_EQ(Lock("cave2").State(), CloseTimer);
  // An hour more than the day, so the closing time has surely passed. The timers are then updated
  // by hand, as no frame runs here.
  Clock::Move(std::chrono::hours(25));
  main->TimerManager().Update();
  EXPECT_EQ(Lock("cave2").State(), LocationState::Finished);
  EXPECT_FALSE(map.IsExpedition());
}
