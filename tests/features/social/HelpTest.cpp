/*
 * Follows the help a friend has offered at the player's houses, from the stored profile until it
 * is accepted, declined or lost. The fixture writes a town with three offers before the game
 * starts, and Helped() flattens what HelpManager holds into scene ids. Several tests leave and
 * enter again, to show that the server has the same picture as the running game.
 */
#include <gmock/gmock.h>

#include "game/city/placement/EntityPlaceManager.h"
#include "game/features/social/HelpManager.h"
#include "game/features/social/SocialController.h"
#include "tests/city/support/Town.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

constexpr int marlow = 2001;

// Marlow has helped at two houses, and another one has been sold since.
std::string HelpedTown() {
  auto folder = TownTables::Pack();
  Files::Write(folder / "profiles/marlow.json", R"({"player": {"name": "Marlow", "level": 9}})");
  std::string town = *Files::Read("tests/city/profile.json");
  // Goes in right behind the first brace, so the comma at its end joins it to the town's own
  // fields. Scene 98 has no house, which is why the tests start from 1 and 2.
  town.insert(town.find('{') + 1,
              R"("friendship": {"offered": [{"key": "a", "sceneId": 1}, {"key": "b", "sceneId": 2}, {"key": "c", "sceneId": 98}]},)");
  Files::Write(folder / "helped.json", town);
  return folder / "helped.json";
}

class HelpTest : public Town {
 protected:
  HelpTest() : Town(HelpedTown()) { TellAll(); }

  static std::vector<int> Helped() {
    std::vector<int> sceneIds;
    for (auto& [id, help] : HelpManager::Current()->Helpers) {
      for (auto& one : help.Helps()) sceneIds.push_back(one.sceneId);
    }
    return sceneIds;
  }
  static HelpInfo& Marlow() { return HelpManager::Current()->Helpers.at(marlow); }
};

TEST_F(HelpTest, WaitsUntilItIsAcceptedAndComesOnlyOnce) {
  EXPECT_EQ(SocialController::Current()->GetFriendById(marlow)->Name(), "Marlow");
  EXPECT_THAT(Helped(), ElementsAre(1, 2));
  Find(2).AcceptHelp(*Marlow().UseHelp(2));
  EXPECT_EQ(Marlow().UseHelp(2), std::nullopt);
  // Asks for the data again before the acceptance is answered; the offer for house 2 must not come
  // back with it.
  HelpManager::Current()->UpdateData();
  Run(4);
  TellAll();
  EXPECT_THAT(Helped(), ElementsAre(1));
  // One payment of 10 on top of 1000. Help that was taken twice would show here as 1020.
  EXPECT_EQ(Money(), 1000 + 10);
  Leave();
  Enter();
  TellAll();
  EXPECT_THAT(Helped(), ElementsAre(1));
}

TEST_F(HelpTest, GoesWithWhatIsStoredAndWithAWordOfThePlayer) {
  // Storing house 1 deletes its offer under key a, so the refusal below has only key b of house 2
  // left to name.
  MapController::Instance()->Map->EntityPlaceManager->OnPlaceEntityToWarehouse.Raise(&Find<Entity>(1));
  EXPECT_THAT(Helped(), ElementsAre(2));
  Marlow().DeclineHelp();
  EXPECT_THAT(Helped(), IsEmpty());
  TellAll();
  EXPECT_THAT(lines, testing::Contains(R"(Assistance\UseAssistance {"sceneId":1,"entity_id":0,"type":"delete","assistKey":"a"})"));
  EXPECT_THAT(lines, testing::Contains(R"(Assistance\DeclineAssistance {"scenes":{"2":["b"]}})"));
  Leave();
  Enter();
  TellAll();
  EXPECT_THAT(Helped(), IsEmpty());
}

TEST_F(HelpTest, OfAFriendWhoHasPartedIsThereAgainWhenHeIs) {
  auto& social = *SocialController::Current();
  social.GetFriendById(marlow)->OnRemoved();
  EXPECT_THAT(Helped(), IsEmpty());
  // Once removed he has to be fetched again, since the next lookup is dereferenced. His offers
  // return with the friendship.
  social.FetchPlayers({marlow});
  TellAll();
  social.GetFriendById(marlow)->SendFriendRequest();
  TellAll();
  EXPECT_THAT(Helped(), ElementsAre(1, 2));
}

}  // namespace
