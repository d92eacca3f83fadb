/*
 * Keeps a league for promotions that have a "league" in their record and ranks the player in it
 * against the neighbours. DistributeToLeaderboard opens one, with what the player has brought
 * already, and writes its id into the promotion's variables, where CountForLeague finds it to add
 * more. Leagues turns the book into PlayerGroups with made-up scores for the neighbours.
 * PlayerGroup writes and pays these groups and the weekly race alike. Leagues that are over and
 * done with are dropped at the start.
 */
#include "practice/actions/Leagues.h"

#include <algorithm>

#include "practice/Neighbours.h"
#include "practice/UnixTime.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int firstLeague = 1000;  // below are the races of the week

struct League {
  int promotionId = 0, score = 0;
  int64_t begin = 0, end = 0;
  bool isAwarded = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("isAwarded", isAwarded);
    f("promotionId", promotionId);
    f("score", score);
    f("begin", begin);
    f("end", end);
  }
};

struct LeagueBook {
  static constexpr const char* section = "leagueBook";

  // By the id of the group, which is also what the game sends as group_id.
  Numbered<League> all;
  // Counted up before use, so the first league is 1001 and stays clear of the races, which count
  // from 1.
  int lastId = firstLeague;

  template <class Fields>
  void Describe(Fields& f) {
    f("all", all);
    f("lastId", lastId);
  }
};

// The book can be changed even though the books are const; EndLeague and CountForLeague write
// through this.
LeagueBook& Of(const Books& books) { return books.player.sections.Of<LeagueBook>(); }

// In the record of the promotion. The goal is what a busy neighbour reaches in a week.
struct Rules {
  std::string window, button, scoreIcon;
  int goal = 0;
  std::vector<Tier> tiers;

  template <class Fields>
  void Describe(Fields& f) {
    f("window", window, Required);
    f("button", button);
    f("scoreIcon", scoreIcon, Required);
    f("goal", goal, Required);
    // May be missing: such a league is for fame, has no award time when it is written and can't
    // pay.
    f("tiers", tiers);
  }
};

struct DistributeToLeaderboard {
  int promotionId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("promotion_id", promotionId, Required);
  }

  void Do(Books& books) {
    if (!IsAnyActive(books, {promotionId}) || !books.tables.Promotions().at(promotionId).Find("league"))
      throw Refusal("there is no such league");
    auto& vars = books.player.promotions.all[promotionId].vars;
    // A promotion joins once. Asking again changes nothing, so what has been brought isn't counted
    // twice.
    if (vars.Find("groupId")) return;
    auto& book = Of(books);
    // The score is taken over before the league is in the book. Without an endTime the league ends
    // at once.
    book.all[++book.lastId] = {
        .promotionId = promotionId, .score = BroughtSoFar(books), .begin = books.now, .end = Member<int64_t>(vars, "endTime", books.now)};
    vars["groupId"] = book.lastId;
  }

  // For the boxes that are open already, and towards the next one, as the bar shows it; or for the quests of a chain.
  int BroughtSoFar(const Books& books) const {
    auto& record = books.tables.Promotions().at(promotionId);
    auto awards = Member<std::vector<int>>(record, "awards");
    int stage = Member<int>(books.player.promotions.all.at(promotionId).vars, "stage"), sum = 0;
    // Stages before the present one count in full, the present one with what is held. If the boxes
    // need 10, 20 and 30, the stage is 1 and 5 are held, that makes 10 + 5 = 15. A stage past the
    // last box just counts them all.
    for (int i = 0; i <= stage && i < int(awards.size()); ++i) {
      auto& needed = books.tables.Action(awards[size_t(i)]).needResources;
      if (!needed.empty()) sum += i < stage ? needed.front().count : Held(books, needed.front().itemId);
    }
    for (auto& quest : Member<std::vector<Json::Object>>(record, "quests")) {
      int id = Member<int>(quest, "id");
      bool isDone = std::ranges::count(books.player.quests.complete, id);
      // Finished quests count with their full tasks, 1 where no value is given; the first
      // unfinished one counts with what is held, and the chain ends there. A finished task of 4
      // and 2 held for the next make 6.
      for (auto& task : books.tables.Tasks(id)) sum += isDone ? task.value.value_or(1) : Held(books, task.itemId);
      if (!isDone) break;
    }
    return sum;
  }

  static int Held(const Books& books, int itemId) {
    auto held = books.player.inventory.find(itemId);
    return held == books.player.inventory.end() ? 0 : held->second;
  }
};

}  // namespace

Json::Object PlayerGroup::Write(const Books& books) const {
  Json::Object group = MakeObject({{"id", id}, {"windowPrefabPath", window}, {"buttonPrefabPath", button}, {"scoreIcon", scoreIcon}});
  if (!tiers.empty()) group["awardTime"] = awardTime;
  group["awarded"] = isAwarded;
  group["scores"] = WriteJson(scores);
  Json::Array prizes;
  for (auto& tier : tiers) {
    Json::Object prize;
    prize["rank"] = tier.rank;
    prize["icon"] = tier.icon;
    prize["awardWindow"] = "Chest";
    prize["awards"] = WriteJson(Resource::CreateAll(books.tables.Action(tier.action).awards));
    prizes.push_back(std::move(prize));
  }
  group["awardTiers"] = std::move(prizes);
  return group;
}

Json::Object PlayerGroup::Pay(Books& books) const {
  if (tiers.empty()) throw Refusal("that group wins nothing");
  // The player must be among the scores, as the result of the search isn't checked; Race and
  // Leagues both put him in.
  int rank = std::ranges::find(scores, books.player.info.playerId, &Score::playerId)->rank;
  auto tier = std::ranges::find_if(tiers, [rank](auto& one) { return rank <= one.rank; });
  // Whoever is behind all the tiers still gets the last one, so nobody goes without a box.
  int action = tier == tiers.end() ? tiers.back().action : tier->action;
  return books.Award(Resource::CreateAll(books.tables.Action(action).awards));
}

std::vector<PlayerGroup> Leagues(const Books& books) {
  std::vector<PlayerGroup> groups;
  for (auto& [id, league] : Of(books).all) {
    auto record = books.tables.Promotions().find(league.promotionId);
    // Without its record a league has no rules to be shown by. It is passed over here but stays in
    // the book.
    if (record == books.tables.Promotions().end()) continue;
    auto rules = Member<Rules>(record->second, "league");
    // The neighbours, too, have brought something before, and for them, too, it ends sooner when it begins late.
    double share = std::min(0.2 + 0.8 * double(std::min(books.now, league.end) - league.begin) / week, 1.0);
    PlayerGroup group{.id = id,
                      .window = rules.window,
                      .button = rules.button,
                      .scoreIcon = rules.scoreIcon,
                      .awardTime = league.end,
                      .isAwarded = league.isAwarded,
                      .tiers = rules.tiers};
    group.scores.push_back({.playerId = books.player.info.playerId, .score = league.score});
    for (auto& who : Neighbour::All()) {
      // From 3 to 10 tenths of the goal, less 0 to 6, fixed for a neighbour and a league so that
      // scores don't jump between requests. With a goal of 200, neighbour 2 in league 1001 gets
      // 200 * 10 / 10 - 6 = 194. The share grows from 0.2 to 1 in a week; if the league lasts half
      // a week it ends at 0.6, which makes 116.
      int goal = rules.goal * (3 + (who.id * 7 + id) % 8) / 10 - (who.id * 3 + id) % 7;
      if (!who.IsBot()) group.scores.push_back({.playerId = who.id, .score = int(share * goal)});
    }
    group.scores = Ranked(std::move(group.scores));
    groups.push_back(std::move(group));
  }
  return groups;
}

void EndLeague(Books& books, int groupId) { Of(books).all.at(groupId).isAwarded = true; }

// Not for one of an earlier time, whose box the player hasn't opened yet.
void CountForLeague(Books& books, int promotionId, int count) {
  auto league = Of(books).all.find(Member<int>(books.player.promotions.all[promotionId].vars, "groupId"));
  // If the book has no such league, the count is dropped, so callers needn't ask first.
  if (league != Of(books).all.end()) league->second.score += count;
}

static const Joins leagues({
    .methods = [](Methods& methods) { methods.Add<DistributeToLeaderboard>("Promotion\\DistributeToLeaderboard"); },
    // The standings can be looked at until the game ends.
    .onStart =
        [](Books& books) {
          auto& offers = books.tables.Promotions();
          std::erase_if(Of(books).all, [&](auto& entry) {
            auto& league = entry.second;
            auto record = offers.find(league.promotionId);
            bool isOnlyForFame = record == offers.end() || Member<Rules>(record->second, "league").tiers.empty();
            // A league goes when its box has been opened, or when there is nothing to win and its
            // promotion is no longer active. One with a box still closed stays, however late the
            // player comes.
            return league.isAwarded || (isOnlyForFame && !IsAnyActive(books, {league.promotionId}));
          });
        },
});

}  // namespace practice
