/*
 * Checks the wishes of citizens: which saved ones survive CatchUp, and how pay and demand fall
 * after six favours a day. The first test reads a saved section and looks at what is left of it;
 * the second plays the whole way from GiveQuest to CompleteQuest again and again, with the clock
 * still until the last step.
 */
#include "practice/actions/Tasks.h"
#include "tests/practice/support/Bookkeeping.h"

using RegularQuestsTest = Bookkeeping;

TEST_F(RegularQuestsTest, AWishForWhatNobodyKnowsAnyMoreIsForgottenAndSoIsAnOldOne) {
  auto wish = [](int id, const char* what, const char* who = "builder") {
    return fmt::format(R"({{"unique_id": {}, "character": "{}", "exercises": [{{"type": "CollectItems", "parameters": {}}}]}})", id, who,
                       what);
  };
  // Of the five, 1 and 3 ask for unknown things, 4 failed long ago and 5 belongs to an unknown
  // character, so 2 remains.
  std::string wishes = wish(1, R"({"item_id": 99999})") + "," + wish(2, R"({"item_id": 105})") + "," + wish(3, R"({"entity_id": 99999})");
  wishes += R"(, {"unique_id": 4, "expires": 1000, "state": {"name": "Failed", "time": 1000}},)" + wish(5, R"({"item_id": 105})", "nobody");
  player.sections.Read("regularQuests", Json::Parse(R"({"last_id": 5, "quests": [)" + wishes + "]}"));
  Books(player, tables).CatchUp();
  // Kept in a variable because the list below points into it.
  auto profile = Books(player, tables).Profile();
  auto& kept = *ObjectIn(profile, "regularQuests")->Find("quests")->As<Json::Array>();
  ASSERT_EQ(kept.size(), 1u);
  EXPECT_EQ(Member<int>(*kept.front().As<Json::Object>(), "unique_id"), 2);
}

TEST_F(RegularQuestsTest, CitizensPayWellForSixFavoursADayAndThenAskForLittle) {
  player.info.level = 16;
  int asked = 0;
  // Does one favour from the asking to the pay and returns the coins promised in the first answer.
  auto coins = [&] {
    auto answer = Ask("Regular\\GiveQuest", R"({"get_timed": false, "character": "builder", "phrases_id": 0})");
    auto& quest = *ObjectIn(answer, "quest");
    // Fills each running task to its need, without which the quest couldn't be completed, and
    // remembers how much was asked.
    for (auto* task : Books(player, tables).RunningTasks()) task->Collect(asked = task->need);
    Ask("Regular\\CompleteQuest", fmt::format(R"({{"unique_id": {}}})", Member<int>(quest, "unique_id")));
    return Member<int>(*quest.Find("awards")->As<Json::Array>()->front().As<Json::Object>(), "count");
  };
  int much = coins();
  for (int favour = 2; favour <= 6; ++favour) EXPECT_EQ(coins(), much);
  // The next call overwrites asked, so the sixth favour's demand is saved for the comparison.
  int before = asked;
  EXPECT_LT(coins(), much / 4);
  EXPECT_LT(asked, before / 2);
  Wait(86400);
  EXPECT_EQ(coins(), much);
}
