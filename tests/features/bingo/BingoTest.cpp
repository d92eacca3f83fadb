/*
 * Tests the bingo event at three depths: the card alone, the event inside a whole town, and the
 * shop promotion beside it. Cards are drawn as rows of text and turned into the columns that the
 * table and the saved profile use. The event tests write a profile, start the town from it, then
 * act, let the server's answers in with TellAll, and look at status, quest slots and recorded
 * calls. To let a wait run out they move the clock and then update a timer manager.
 */
#include <gmock/gmock.h>

#include "game/features/bingo/BingoController.h"
#include "game/features/bingo/BingoShopPromotion.h"
#include "game/features/rewards/ChestsManager.h"
#include "tests/features/promotions/support/OfferedTown.h"

using enum MainBingoStatus;
using testing::Contains;
using testing::Each;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

// One string for each letter, read from top to bottom, so the top row of the card is 4, 20, 33,
// 50, 70. The 0 in the middle of the third string is the free centre.
constexpr const char* numbers[] = {"4 12 1 9 14", "20 16 29 23 18", "33 40 0 31 44", "50 46 58 59 47", "70 61 66 74 62"};

// Rows of "#" for what is complete.
Json::Object CardOf(const std::vector<std::string>& rows) {
  // The drawing goes by rows and the card by letters, so this transposes: a # at the start of the
  // second row completes 12, the second number of the first letter.
  Json::Object card;
  for (size_t column = 0; column < 5; ++column) {
    Json::Object cells;
    std::istringstream names(numbers[column]);
    std::string name;
    for (size_t row = 0; names >> name; ++row) cells[name] = rows[row][column] == '#';
    card[std::string(NameOf(BingoTable::letters[column]))] = cells;
  }
  return card;
}

std::vector<int> NumbersOf(const std::vector<BingoCell>& cells) {
  std::vector<int> all;
  for (auto& cell : cells) all.push_back(cell.Number);
  return all;
}

}  // namespace

TEST(BingoTableTest, TheFirstCompleteLineCounts) {
  // The second case completes 18 cells without filling a line, and the third counts the centre
  // although it is drawn as a dot. In the fourth the two top rows and the first column are all
  // full, and the top row is returned. Diagonals are listed from the top down, so the last case
  // runs from 70 to 14.
  struct {
    std::vector<std::string> rows;
    std::vector<int> line;
  } cases[] = {
      {{".....", ".....", ".....", ".....", "....."}, {}},
      {{"####.", "####.", ".####", "###.#", "...##"}, {}},
      {{".....", ".....", "##.##", ".....", "....."}, {1, 29, 0, 58, 66}},
      {{"#####", "#####", "#....", "#....", "#...."}, {4, 20, 33, 50, 70}},
      {{"..#..", "..#..", ".....", "..#..", "..#.."}, {33, 40, 0, 31, 44}},
      {{"#....", ".#...", ".....", "...#.", "....#"}, {4, 16, 0, 59, 62}},
      {{"....#", "...#.", ".....", ".#...", "#...."}, {70, 46, 0, 23, 14}},
  };
  for (auto& [rows, line] : cases) EXPECT_EQ(NumbersOf(BingoTable(CardOf(rows)).FindLine()), line) << rows[0];
}

TEST(BingoTableTest, ACardKeepsItsRowsAndDrawsFromFourteenNumbers) {
  BingoTable known(CardOf({"#....", ".....", ".....", ".....", "....."}));
  // The 1 comes after 12, so a column keeps the order of the card and is not sorted.
  EXPECT_EQ(known.ToJson().Find("B")->Write(), "[4,12,1,9,14]");
  known.CompleteNumber(BingoLetter::B, 77);  // nobody has that
  EXPECT_EQ(std::ranges::count(known.GetCellsByLetter(BingoLetter::B), true, &BingoCell::IsComplete), 1);
  // Four cells of B are still open, and no number in it is 0. Five calls must fill the column even
  // if each closes a single cell, and must do no harm once nothing is open.
  for (int i = 0; i < 5; ++i) known.CompleteNumber(BingoLetter::B, 0);
  EXPECT_TRUE(known.CheckIsBingo());

  for (int round = 0; round < 50; ++round) {
    BingoTable drawn;
    EXPECT_FALSE(drawn.CheckIsBingo());
    for (auto letter : BingoTable::letters) {
      auto column = NumbersOf(drawn.GetCellsByLetter(letter));
      EXPECT_EQ(std::set(column.begin(), column.end()).size(), 5u);
      // Letter 0 gives 1 to 14 and letter 1 gives 16 to 29, so multiples of 15 must not turn up.
      int first = 1 + 15 * int(letter);
      for (int number : column) EXPECT_TRUE(number == 0 || (number >= first && number < first + 14)) << number;
    }
    EXPECT_EQ(drawn.GetCellsByLetter(BingoLetter::N)[2].Number, 0);
  }
  EXPECT_THROW(BingoTable(Json::Object{}), DataError);
}

// What the server remembers, written down as its books.
struct Books {
  int level = 30;
  std::vector<std::string> rows;  // of the card, if there is one
  // Raw JSON placed straight after the card, so it has to bring its own leading comma.
  std::string more;
  // What the load test expects to find; it is not written into the profile.
  MainBingoStatus status{};
};

std::string ProfileWith(const Books& books) {
  std::string card;
  // Without rows the loop does not run, and the card is saved as an empty list.
  for (size_t column = 0; column < 5 && !books.rows.empty(); ++column) {
    std::istringstream names(numbers[column]);
    int number = 0;
    std::string cells;
    for (size_t row = 0; names >> number; ++row) {
      // The centre is saved as hit whatever the drawing says.
      bool isHit = number == 0 || books.rows[row][column] == '#';
      cells += fmt::format(R"({}{{"number": {}, "hit": {}}})", row ? ", " : "", number, isHit);
    }
    card += fmt::format("{}[{}]", column ? ", " : "", cells);
  }
  // The process id keeps test processes that run side by side from overwriting each other's
  // profile. Within one process the path stays the same and each call writes the file anew.
  static const auto path = std::filesystem::path(testing::TempDir()) / ("brimstead-bingo-" + std::to_string(getpid()) + ".json");
  Files::Write(
      path,
      fmt::format(R"({{"player": {{"level": {}, "money": 1000, "cash": 500}}, "settings": {{"payConfirm": 0}}, "inventory": {{"7": 8}},
    "entities": [], "promotions": {{}}, "dailyRollAuto": {{}}, "bingoBooks": {{"card": [{}]{}}}}})",
                  books.level, card, books.more));
  return path;
}

class BingoTest : public Town {
 protected:
  explicit BingoTest(const Books& books) : Town(ProfileWith(books)) { TellAll(); }
  static BingoController& Bingo() { return *BingoController::Current(); }
};

class BingoLoadTest : public BingoTest, public testing::WithParamInterface<Books> {
 protected:
  BingoLoadTest() : BingoTest(GetParam()) {}
};

TEST_P(BingoLoadTest, TheEventGoesOnWhereItStood) {
  EXPECT_EQ(Bingo().MainBingoStatus(), GetParam().status);
  int quests = int(Bingo().SlotsController().Quests().size());
  EXPECT_EQ(quests, GetParam().status == Playing ? 3 : 0);
  // A refresh shows UpdatingData until the answer is in, then has to lead back to the same status
  // and the same number of quests.
  Bingo().UpdateData();
  EXPECT_EQ(Bingo().MainBingoStatus(), UpdatingData);
  TellAll();
  EXPECT_EQ(Bingo().MainBingoStatus(), GetParam().status);
  EXPECT_EQ(int(Bingo().SlotsController().Quests().size()), quests);
}

// A saved quest for an entity that the town does not have. The event must still load as Playing
// with three quests.
constexpr const char* productThatIsGone = R"(, "quests": [
  {"slot": 0, "letter": "B", "task": {"type": "MakeProduction", "need": 2, "parameters": {"entity_id": 99999, "production_id": 1}}}])";

INSTANTIATE_TEST_SUITE_P(All, BingoLoadTest,
                         testing::Values(Books{1, {}, "", NotEnoughLevel}, Books{30, {}, "", Choosing},
                                         Books{30, {}, R"(, "nextCard": 1800000000)", Waiting},
                                         Books{30, {"#....", ".....", ".....", ".....", "....."}, "", Playing},
                                         Books{30, {"#....", ".....", ".....", ".....", "....."}, productThatIsGone, Playing},
                                         Books{30, {"#####", ".....", ".....", ".....", "....."}, "", ReadyToReward}));

// The profile holds 8 of item 7. The first two quests take 3 of them together, while the third
// needs 9 and so cannot be finished.
constexpr const char* twoHandIns = R"(, "quests": [
  {"slot": 0, "letter": "B", "task": {"type": "CollectItems", "need": 2, "parameters": {"item_id": 7}}},
  {"slot": 1, "letter": "I", "task": {"type": "CollectItems", "need": 1, "parameters": {"item_id": 7}}},
  {"slot": 2, "letter": "I", "task": {"type": "CollectItems", "need": 9, "parameters": {"item_id": 7}}}])";

class BingoLineTest : public BingoTest {
 protected:
  // The only open cell of the first column is also the only one of the top row, so a single B
  // closes two lines at once.
  BingoLineTest() : BingoTest({30, {".####", "#....", "#....", "#....", "#...."}, twoHandIns}) {}
};

TEST_F(BingoLineTest, TwoHandInsOnTheWayBringOneRewardAndNoStrayCall) {
  int completed = 0;
  Bingo().OnBingoTableCompleted.On(this, [&] { ++completed; });
  auto quests = Bingo().SlotsController().Quests();
  ASSERT_EQ(quests.size(), 3u);
  EXPECT_EQ(quests[2]->State(), RandomQuestsState::Started);
  int experience = profile->level->Experience();
  quests[0]->FinishQuest();
  quests[1]->FinishQuest();
  // It must not take the item again, or more than 3 would be gone.
  quests[1]->FinishQuest();  // a second tap
  EXPECT_EQ(profile->inventory->GetItemCount(7), 8 - 3);
  EXPECT_EQ(profile->level->Experience(), experience + 2 * 3) << "the quests pay before the answer";
  TellAll();
  EXPECT_EQ(Bingo().MainBingoStatus(), ReadyToReward);
  EXPECT_EQ(completed, 1);
  EXPECT_THAT(Bingo().SlotsController().Quests(), IsEmpty());
  // Empties the record, so that the check below sees only calls made after the card was complete.
  TakeCalls();
  Clock::Move(std::chrono::hours(1));
  profile->timerManager->Update();
  TellAll();
  EXPECT_THAT(TakeCalls(), Not(Contains("Bingo\\GiveQuest")));

  Bingo().TakeReward();
  // The first call has not been answered yet, and a second one is refused already.
  EXPECT_THROW(Bingo().TakeReward(), std::logic_error);
  TellAll();
  EXPECT_EQ(Bingo().MainBingoStatus(), Waiting);
  // The wait for the next card is tested through main's timer manager, not the profile's, which
  // served the quest slots above.
  Clock::Move(std::chrono::hours(4));
  main->TimerManager().Update();
  EXPECT_EQ(Bingo().MainBingoStatus(), Choosing);
  Bingo().GetNewTable();
  TellAll();
  EXPECT_EQ(Bingo().MainBingoStatus(), Playing);
  EXPECT_EQ(Bingo().SlotsController().Quests().size(), 3u);
}

TEST_F(BingoLineTest, WhatASkippedTaskAskedForIsReported) {
  Bingo().SlotsController().Quests()[2]->ObserveSkipQuest({}).On(this, [](PayResult) {});
  TellAll();
  // The comma after the 7 belongs to the pattern: without it an id such as 70 would match too.
  EXPECT_THAT(lines, Contains(HasSubstr(R"("cash_spend_type":"bingoQuestBuyExercise","item_id":7,)")));
}

TEST_F(BingoLineTest, AWaitIsPaidAwayOrPasses) {
  auto quest = Bingo().SlotsController().Quests()[2];
  quest->Drop(true);
  auto& slot = Bingo().SlotsController().GetSlot(2);
  EXPECT_TRUE(slot.IsCooldown());
  TellAll();
  PayResult paid{};
  // Both are read before paying, because the timer that the cost is worked out from belongs to the
  // wait that is about to end.
  int cash = profile->currencyManager->GetCurrencyCount(AwardType::cash), cost = Bingo().SpeedUpCost(*slot.Timer());
  Bingo().SpeedUpGetQuest(2, {this, [&](PayResult result) { paid = result; }});
  EXPECT_EQ(paid, PayResult::Success);
  EXPECT_EQ(profile->currencyManager->GetCurrencyCount(AwardType::cash), cash - cost);
  TellAll();
  ASSERT_TRUE(slot.IsActive());

  slot.Quest()->Drop(true);
  TellAll();
  TakeCalls();
  // One second beyond the timeout, so the wait is surely over at the next update.
  Clock::Move(Bingo().DeleteQuestTimeout() + std::chrono::seconds(1));
  profile->timerManager->Update();
  TellAll();
  EXPECT_THAT(TakeCalls(), Contains("Bingo\\GiveQuest"));
  EXPECT_TRUE(slot.IsActive());

  slot.Quest()->Drop(true);
  TellAll();
  // The next answer brings a quest of a category that does not exist. The slot stays without a
  // quest, and the other slots have to go on working.
  server.Control(R"(answer {"response": {"batchResponse": [{"quest": {"id": 2, "category": "X"}}]}})");
  Clock::Move(Bingo().DeleteQuestTimeout() + std::chrono::seconds(1));
  profile->timerManager->Update();
  TellAll();
  EXPECT_FALSE(slot.IsActive());
  TakeCalls();
  Bingo().SlotsController().Quests()[0]->Drop(true);
  TellAll();
  EXPECT_THAT(TakeCalls(), Contains("Bingo\\RemoveQuest")) << "one that nobody can read ends nothing";
}

// Chest 10 is offered without a limit and with a limit of one, and chest 11 appears only after a
// 10 was bought. One purchase therefore changes two of the three chest offers.
constexpr const char* shop = R"([
  {"id": 9100, "type": "bingoShop", "triggers": [], "backlog": false, "sort": 0, "restarted": 0, "awards": [],
   "parameters": {"no_assets_validation": true, "time_pressing": 1000, "resources": [{"type": "item", "itemId": 7}],
     "freeChests": [{"chestId": 10, "count": 1}], "offers": [
       {"id": 10, "type": "chest"}, {"id": 10, "type": "chest", "limit": 1},
       {"id": 11, "type": "chest", "condition": {"type": "chestBought", "chestId": 10, "count": 1}},
       {"id": 404, "type": "award"}, {"id": 910, "type": "award"}]}}])";

class BingoShopTest : public Town {
 protected:
  BingoShopTest() : Town(WithPromotions(shop)) { TellAll(); }

  static BingoShopPromotion& Shop() { return *BingoShopPromotion::OfBingo(); }
  static std::vector<bool> OnSale() {  // the chests
    std::vector<bool> all;
    for (auto& offer : Shop().Offers) {
      if (offer.Type == OfferType::Chest) all.push_back(Shop().IsOnSale(offer));
    }
    return all;
  }
};

TEST_F(BingoShopTest, WhatWasBoughtCountsForLimitsAndConditionsAlsoAfterARestart) {
  ASSERT_TRUE(BingoShopPromotion::OfBingo());
  EXPECT_EQ(OnSale(), (std::vector{true, true, false}));
  ChestsManager::Current()->TryToBuyChest(10, false);  // a free one
  TellAll();
  EXPECT_EQ(OnSale(), (std::vector{true, false, true}));
  auto isCount = [](auto& line) {
    // The two bytes are one letter in UTF-8. The escape ends before the h because that is no
    // hexadecimal digit.
    return line.find("bought\xD0\xA1hests") != std::string::npos && line.find(R"([{"Key":10,"Value":1}])") != std::string::npos;
  };
  EXPECT_EQ(std::ranges::count_if(lines, isCount), 1) << "with the Cyrillic letter";
  Shop().SetBingoWindowFirstOpenDone();
  // Limits, conditions and the flag for the opened window must all come back from what was saved.
  // The flag for the shop window was not touched and stays set.
  ComeBack();
  EXPECT_EQ(OnSale(), (std::vector{true, false, true}));
  EXPECT_FALSE(Shop().BingoWindowFirstOpen);
  EXPECT_TRUE(Shop().BingoShopWindowFirstOpen);
}

TEST_F(BingoShopTest, AnOfferThatTheTablesDontKnowHidesNoOther) {
  auto* offer = Shop().FindOffer(OfferType::Award, ResourceType(AwardType::cash));
  ASSERT_TRUE(offer);
  EXPECT_EQ(offer->Id, 910);
}
