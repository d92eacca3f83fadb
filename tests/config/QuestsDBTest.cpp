/*
 * Loads quests from a table written in each test and checks which ones remain and which tables are
 * refused. Told wraps the pieces into one document, loads it into a fresh QuestsDB and returns the
 * remaining ids in their order, letting exceptions through.
 */
#include <gmock/gmock.h>

#include "game/config/ContentLoaders.h"
#include "game/config/QuestsDB.h"

using testing::ElementsAre;

namespace {

// One table, written in the test.
struct Table : SourceContentLoader {
  // The base gets no folder because ReadFile never goes to the disk and answers every path with
  // the same text.
  explicit Table(const std::string& quests) : SourceContentLoader(""), text("<Quests>" + quests + "</Quests>") {}
  std::string ReadFile(const std::string&) override { return text; }
  std::string text;
};

std::string Quest(int id, const std::string& rest) {
  return fmt::format(R"(<quest id="{}"><personage>mayor</personage><icon>mayor</icon>{}</quest>)", id, rest);
}

std::vector<int> Told(const std::string& quests) {
  Table table(quests);
  QuestsDB db;
  db.LoadViaLoader(table);
  std::vector<int> ids;
  for (auto& quest : db.AllQuests()) ids.push_back(quest.id);
  return ids;
}

}  // namespace

// Quest 1 is out, so 2 goes with it and then 3, although 3 is written before its parent. Quest 5
// stays because its parent 4 remains. 6 and 7 are each other's parents and stay, so the search has
// to end on a circle.
TEST(QuestsDBTest, AStoryThatIsTakenOutTakesAlongWhatFollowsIt) {
  EXPECT_THAT(
      Told(Quest(1, "<deprecated>true</deprecated>") + Quest(3, "<parent>2</parent>") + Quest(2, "<parent>1</parent>") + Quest(4, "") +
           Quest(5, "<parent>4</parent><parent>1</parent>") + Quest(6, "<parent>7</parent>") + Quest(7, "<parent>6</parent>")),
      ElementsAre(4, 5, 6, 7));
  EXPECT_FALSE(QuestsDB::IsQuestNeeded({.testMode = true}, false));
  EXPECT_TRUE(QuestsDB::IsQuestNeeded({.testMode = true}, true));
}

TEST(QuestsDBTest, RefusesWhatCouldNotBeShown) {
  std::string holder =
      "<questholder>true</questholder><exercises><exercise><type>have_building</type><itemId>9</itemId></exercise></exercises>";
  std::string award = "<resource><type>money</type><count>1</count></resource>";
  // In turn: a repeated id, two holders for the same item, two awards in a full-screen window, and
  // no personage. The message must name quest 41.
  for (auto& quests : {Quest(41, "") + Quest(41, ""), Quest(1, holder) + Quest(41, holder),
                       Quest(41, "<customCompleteWindow>full_screen_award</customCompleteWindow><awards>" + award + award + "</awards>"),
                       std::string(R"(<quest id="41"><icon>mayor</icon></quest>)")}) {
    try {
      Told(quests);
      ADD_FAILURE() << quests;
    } catch (std::exception& error) {
      EXPECT_THAT(error.what(), testing::HasSubstr("41"));
    }
  }
}
