/*
 * Shows the player a fixed list of news, each from a certain level on, some with a gift. Begin
 * runs at the start and notes the player's level in his NewsBook; Tell writes the news that are
 * out into the profile, along with what he has read and taken. MarkRead goes by the noted level,
 * while TakeGift goes by the present one and hands out each gift once.
 */
#include <fmt/format.h>

#include <algorithm>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

// A gift is a row of the actions; any other item may have a button.
struct Item {
  int id = 0, level = 1;
  const char *type, *action = nullptr, *params = "{}";
  int gift = 0;
};
// The order here is the order in the profile; ids needn't follow it. They are stored in NewsBook
// and are part of text keys and image names, so an id mustn't pass to other news.
constexpr Item items[] = {
    {.id = 1, .level = 6, .type = "Update", .gift = 913},
    {.id = 2, .level = 8, .type = "Update"},
    {.id = 6, .level = 12, .type = "Default", .gift = 914},
    {.id = 3, .level = 12, .type = "Default", .action = "ShowEntity", .params = R"({"entityId": 3006})"},
    {.id = 8, .level = 14, .type = "Update", .action = "StartTutorial", .params = R"({"tutorial": "ActivateHideWallsModeTutorial"})"},
    {.id = 7, .level = 17, .type = "Default", .gift = 915},
    {.id = 4, .level = 17, .type = "Default", .action = "OpenCommunity"},
};

struct NewsBook {
  static constexpr const char* section = "newsBook";
  bool hasBegun = false;
  int level = 0;  // of the player when he was last told
  std::vector<int> read, awarded;

  template <class Fields>
  void Describe(Fields& f) {
    f("hasBegun", hasBegun);
    f("level", level);
    f("read", read);
    f("awarded", awarded);
  }
};

// A present that the tables no longer know keeps nobody out.
bool IsOut(const Books& books, const Item& item) {
  // Without this check Write and TakeGift would look up an action that isn't in the tables.
  bool canGive = item.gift == 0 || std::ranges::count(books.tables.Of<DbActions>().actions, item.gift, &DbAction::id);
  return canGive && item.level <= books.player.info.level;
}

// Whoever comes for the first time has nothing to catch up on.
void Begin(Books& books) {
  auto& own = books.player.sections.Of<NewsBook>();
  // Stands before the return because the level is noted at each start, not just the first.
  own.level = books.player.info.level;
  // Sets the mark and tests its old value in one step. At a first start on level 8, news 1 and 2
  // go down as read and as awarded, so gift 913 can't be taken later.
  if (std::exchange(own.hasBegun, true)) return;
  for (auto& item : items) {
    if (!IsOut(books, item)) continue;
    own.read.push_back(item.id);
    own.awarded.push_back(item.id);
  }
}

Json Write(const Books& books, const Item& item) {
  Json::Object news = MakeObject({{"id", item.id}, {"type", item.type}, {"message", "#NEWS_" + std::to_string(item.id)}});
  // News with a gift show their awards in place of an image.
  if (item.gift == 0) news["image"] = fmt::format("news/{}.png", item.id);
  else news["awards"] = WriteJson(Resource::CreateAll(books.tables.Action(item.gift).awards));
  if (item.action) {
    Json::Object action;
    action["type"] = item.action;
    action["params"] = Json::Parse(item.params);
    news["action"] = action;
  }
  return news;
}

void Tell(const Books& books, Json::Object& profile) {
  auto& own = books.player.sections.Of<NewsBook>();
  Json::Array out;
  for (auto& item : items) {
    if (IsOut(books, item)) out.push_back(Write(books, item));
  }
  Json::Object news = MakeObject({{"items", std::move(out)}, {"read", WriteJson(own.read)}, {"awarded", WriteJson(own.awarded)}});
  profile["news"] = std::move(news);
}

// What has come out since with a new level waits for the next start.
struct MarkRead {
  void Do(Books& books) {
    auto& own = books.player.sections.Of<NewsBook>();
    for (auto& item : items) {
      // Whoever started on level 11 and has since reached 12 leaves 6 and 3 unread, since
      // own.level is still 11; the next start raises it. The last test keeps ids from being listed
      // twice.
      if (item.level <= own.level && IsOut(books, item) && !std::ranges::count(own.read, item.id)) own.read.push_back(item.id);
    }
  }
};

struct TakeGift {
  int articleId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("article_id", articleId, Required);
  }

  Json::Object Do(Books& books) {
    auto item = std::ranges::find(items, articleId, &Item::id);
    // An unknown id, news without a gift and news that aren't out get the same refusal. The end
    // must be tested first, as the other tests look into the item.
    if (item == std::end(items) || !item->gift || !IsOut(books, *item)) throw Refusal("that news brings nothing");
    auto& awarded = books.player.sections.Of<NewsBook>().awarded;
    if (std::ranges::count(awarded, articleId)) throw Refusal("that gift has been taken already");
    // Noted before the awards are given, so a second call for the same news ends in the refusal
    // above.
    awarded.push_back(articleId);
    return books.Award(Resource::CreateAll(books.tables.Action(item->gift).awards));
  }
};

}  // namespace

static const Joins news({
    .methods =
        [](Methods& methods) {
          methods.Add<MarkRead>("News\\MarkRead");
          methods.Add<TakeGift>("News\\GetAward");
        },
    .onStart = Begin,
    .profile = Tell,
});

}  // namespace practice
