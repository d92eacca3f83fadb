/*
 * Runs the developer tools inside a real game that is started once and shared by the tests here.
 * Cheats go through the console, and the requests that reach the server show whether they had an
 * effect. The other tests cover the console's memory, the account lists kept in files, and a test
 * date that replaces the clock. Since the game and the console live on from test to test, each
 * test has to cope with what the ones before it left.
 */
#include <sys/stat.h>

#include "engine/files/AppFolders.h"
#include "game/base/DebugController.h"
#include "game/base/DeveloperConsole.h"
#include "game/features/devtools/Accounts.h"
#include "game/features/devtools/ConsoleDebug.h"
#include "game/net/NetworkController.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/Level.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/start/StartController.h"
#include "tests/start/support/PlayedGame.h"

namespace {

class ConsoleTest : public PlayedGame {
 protected:
  static void SetUpTestSuite() { Begin("level12"); }

  // A test may have loaded the scene anew, so each one waits until the game is ready.
  void SetUp() override { ASSERT_TRUE(RunUntil(IsLoaded)); }

  // Sends what is pending, waits for the network to come to rest and takes all requests away,
  // keeping those that mention a cheat. Calling it therefore also clears the record for the next
  // check.
  static std::vector<std::string> Cheats() {
    NetworkController::Instance()->SendCurrentBatch();
    RunUntil([] { return NetworkController::Instance()->IsIdle(); });
    auto all = game->TakeRequests();
    std::erase_if(all, [](auto& line) { return line.find("Cheat") == line.npos; });
    return all;
  }
};

}  // namespace

TEST_F(ConsoleTest, RunsWhatIsWellFormed) {
  Cheats();
  struct Line {
    const char *text, *reply;
    bool isRemembered;
    size_t calls;
  };
  auto& console = ConsoleDebug::Instance();
  // The order of the rows matters: the second command sends nothing because the first has already
  // set 500. A line with a prefix is remembered even if it is wrong, one without a prefix is not,
  // and OK does not mean that anything was sent.
  for (auto& [text, reply, isRemembered, calls] :
       std::initializer_list<Line>{{"", "", false, 0},
                                   {"$setCash(500)", "OK:setcash", true, 1},
                                   {"/SETCASH(500)", "OK:setcash", true, 0},  // that many are there
                                   {"setCash(1)", "wrong cheat", false, 0},
                                   {"$setCash 1", "wrong cheat", true, 0},
                                   {"$)setCash(", "wrong cheat", true, 0},
                                   {"$unheardOf()", "wrong cheat", true, 0},
                                   {"$setMoney(many)", "OK:setmoney", true, 0},
                                   {"$setMoney(-5)", "OK:setmoney", true, 0},
                                   {"$setLevel(3)", "OK:setlevel", true, 0},
                                   {"$setLevel(13)", "OK:setlevel", true, 1},
                                   {"$abortPurchases(0)", "OK:abortpurchases", true, 0},
                                   {"$bankSetGroup(203)", "OK:banksetgroup", true, 0},
                                   {"$testtext(perhaps)", "wrong cheat", true, 0}}) {
    EXPECT_EQ(console.ConvertCheat(text), reply) << text;
    EXPECT_EQ(!console.LastCheats().empty() && console.LastCheats().back() == text, isRemembered) << text;
    EXPECT_EQ(Cheats().size(), calls) << text;
  }
  EXPECT_EQ(Player::Currencies().GetCurrencyCount(AwardType::cash), 500);
  EXPECT_EQ(Player::Level().Value(), 13);
  EXPECT_EQ(Player::Level().Experience(), 0);
}

TEST_F(ConsoleTest, RemembersTwentyLines) {
  auto& console = ConsoleDebug::Instance();
  // One line too many, so $line0() drops out, along with whatever an earlier test left.
  for (int i = 0; i < 21; ++i) console.ConvertCheat(fmt::format("$line{}()", i));
  ASSERT_EQ(console.LastCheats().size(), 20);
  EXPECT_EQ(console.LastCheats().front(), "$line1()");
  console.ConvertCheat("$line5()");
  EXPECT_EQ(console.LastCheats().size(), 20);
  EXPECT_EQ(console.LastCheats().back(), "$line5()");
  // Had $line5() been added a second time instead of moved, it would have pushed out $line1(),
  // which is still found here as the oldest.
  console.OnNextClick();
  EXPECT_EQ(console.CommandLine, "$line1()");
  console.OnPrevClick();
  console.OnPrevClick();
  EXPECT_EQ(console.CommandLine, "$line5()");
}

TEST_F(ConsoleTest, KeepsAccountsForTheirOwnerAlone) {
  Accounts accounts;
  for (int i = 0; i < 21; ++i) accounts.Remember(std::to_string(i));
  // Entered twice, 20 would push out 1, which is expected below as the last entry.
  accounts.Remember("20");
  accounts.AddToFavorites("7");
  accounts.AddToFavorites("7");
  accounts.AddToFavorites("8");
  accounts.RemoveFromFavorite("8");

  // The first object is still alive, so its changes must have been written without waiting for its
  // end.
  Accounts read;
  EXPECT_EQ(read.History().size(), Accounts::HistoryLimit);
  EXPECT_EQ(read.History().front(), "20");
  EXPECT_EQ(read.History().back(), "1");
  EXPECT_EQ(read.Favourites(), std::vector<std::string>{"7"});
  for (auto* file : {"favoriteAccounts.txt", "accountHistory.txt"}) {
    struct stat info {};
    ASSERT_EQ(stat((AppFolders::Data() / file).c_str(), &info), 0);
    // The mask drops the file type, leaving the permissions: 0600 is reading and writing for the
    // owner alone.
    EXPECT_EQ(info.st_mode & 0777, 0600u);
  }
}

// What is there at home in January alone.
TEST_F(ConsoleTest, PlaysOnAnotherDay) {
  using namespace std::chrono;
  auto startAnew = [] {
    StartController::Instance()->LoadMainScene();
    // The old scene still counts as loaded for a while. Without this wait the next one could
    // succeed at once, before the new scene is there.
    ASSERT_TRUE(RunUntil([] { return !IsLoaded(); }));
    ASSERT_TRUE(RunUntil(IsLoaded));
  };
  Clock::Hold(Moment(sys_days(year(2030) / July / 15)));
  auto& testDate = DebugController::Instance().TestDateTime;
  testDate = Moment(sys_days(year(2031) / January / 15));
  startAnew();
  EXPECT_TRUE(ProfileController::Instance()->IsWinter());
  // Without a test date the held clock counts again, and that stands in July.
  testDate.reset();
  startAnew();
  EXPECT_FALSE(ProfileController::Instance()->IsWinter());
}
