/*
 * Checks which news items are shown, how many count as unread and what the server hears when they
 * are read. The controller gets a pointer to the saved state, so that state is declared first and
 * lives longer. Shown items come in a fixed order: one waiting gift, then updates without a gift,
 * then the rest.
 */
#include <gmock/gmock.h>

#include "game/features/settings/NewsController.h"
#include "tests/city/support/Town.h"

using testing::IsEmpty;

namespace {

class NewsTest : public Town {
 protected:
  // Two updates and two other items, each with a gift and without.
  static Json::Object News(const char* read, const char* awarded) {
    std::string text =
        R"({"items": [{"id": 1, "type": "Default", "message": "#A"}, {"id": 2, "type": "Default", "message": "#B", "awards": []},
                                     {"id": 3, "type": "Update", "message": "#C"}, {"id": 4, "type": "Update", "message": "#D",
                                      "awards": [{"type": "money", "count": 50}]}, {"id": 5, "type": "Rumour", "message": "#E"}],)";
    return *Json::Parse(text + R"("read": )" + read + R"(, "awarded": )" + awarded + "}").As<Json::Object>();
  }
  static std::vector<int> Shown(const NewsController& news) {
    std::vector<int> ids;
    for (auto& item : news.GetNews()) ids.push_back(item.Id);
    return ids;
  }
};

TEST_F(NewsTest, TheNextGiftComesFirstAndThenWhatThereIsToRead) {
  struct Case {
    const char *read, *awarded;
    int unread;
    bool opensByItself;
    std::vector<int> shown;
  };
  // Gift 4, an update, goes before gift 2. Once 4 is awarded, 2 takes its place, and with both
  // awarded only 3 and 1 are left. An empty awards list still makes 2 a gift. Item 5 has a type
  // that is neither counted nor shown.
  const Case cases[] = {
      {"[]", "[]", 4, true, {4, 3, 1}},
      {"[3, 4]", "[4]", 2, false, {2, 3, 1}},
      {"[1, 2, 3, 4]", "[2, 4]", 0, false, {3, 1}},
  };
  for (auto& [read, awarded, unread, opensByItself, shown] : cases) {
    auto saved = News(read, awarded);
    NewsController news(&saved);
    EXPECT_EQ(news.UnreadCount().Value(), unread) << read;
    EXPECT_EQ(news.AnyUpdateUnread(), opensByItself) << read;
    EXPECT_EQ(Shown(news), shown) << read;
  }
  EXPECT_THAT(Shown(NewsController(nullptr)), IsEmpty());
}

TEST_F(NewsTest, ReadingTellsTheServerOnce) {
  auto saved = News("[]", "[]");
  NewsController news(&saved);
  news.ReadAll();
  news.ReadAll();
  EXPECT_EQ(news.UnreadCount().Value(), 0);
  TellAll();
  EXPECT_EQ(std::ranges::count(TakeCalls(), "News\\MarkRead"), 1);
}

}  // namespace
