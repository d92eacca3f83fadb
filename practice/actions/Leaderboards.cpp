/*
 * Runs a weekly race for experience against the neighbours and answers the game's questions about
 * it and about the leagues. BeginRace starts or closes a race at the start of the game; Race works
 * out the standings anew whenever they are asked for, from the RaceBook and the clock. OfGroup
 * tells by the id whether a request means the race or a league, and TakePrize opens the box of
 * either one once its time is over.
 */
#include <algorithm>

#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"
#include "practice/actions/Leagues.h"

namespace practice {

namespace {

constexpr int levelOfRace = 15, daysOfRace = 7;

// Must be sorted by rank, since PlayerGroup::Pay takes the first tier that reaches far enough.
// Second place falls to the tier of 3; a place after 9 gets the last tier.
const std::vector<Tier> tiers = {{1, 910, "Chests/chest_gold"}, {3, 911, "Chests/chest_silver"}, {9, 912, "Chests/chest_wood"}};

// Who earns the most experience in a week? The next race begins at the first start after the box of the last one has been opened.
struct RaceBook {
  static constexpr const char* section = "raceBook";
  // The number is the id of the group as well, and 0 means that there has been no race yet.
  int number = 0, experienceBefore = 0;
  int64_t begin = 0, awardTime = 0, expire = 0;
  std::optional<int> result;  // of the player, once the race is over
  bool isAwarded = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("number", number);
    f("experienceBefore", experienceBefore);
    f("raceBegin", begin);
    f("awardTime", awardTime);
    f("expire", expire);
    f("result", result);
    f("isAwarded", isAwarded);
  }
};

int ExperienceInAll(const Books& books) {
  // Experience starts again on each level, so the levels below are added. If levels 1 and 2 take
  // 100 and 200, a player with 50 on level 3 has 350. The difference between two such sums stays
  // right across a new level.
  int sum = books.player.info.experienceOnLevel;
  for (auto& level : books.tables.Of<DbLevels>().levels) {
    if (level.level < books.player.info.level) sum += level.totalExpToNextLevel;
  }
  return sum;
}

// As much as a neighbour earns in a week, which is a little different each time.
int GoalOf(const Books& books, const Neighbour& who, int race) {
  constexpr int goals[] = {2640, 4310, 5120, 2310, 3960, 1450, 1890, 1020};
  int goal = goals[size_t(who.id) % std::size(goals)] * books.player.info.level / levelOfRace;
  // Adds from 0 to 18 percent. In race 1 at level 15, neighbour 3 has 2310 and (21 + 13) % 10 = 4,
  // so 4 * 2310 / 50 = 184 more: 2494.
  return goal + (who.id * 7 + race * 13) % 10 * goal / 50;
}

PlayerGroup Race(const Books& books) {
  auto& race = books.player.sections.Of<RaceBook>();
  PlayerGroup group{.id = race.number,
                    .window = "Prefabs/UI/Windows/LeaderboardWindow/LeaderboardWindow",
                    .button = "Prefabs/UI/HUD/PromotionsSideButtons/RaceButton",
                    .scoreIcon = "brm_icon_xp",
                    .awardTime = race.awardTime,
                    .isAwarded = race.isAwarded,
                    .tiers = tiers};
  // The part of the race that has passed, never above 1 after its end; the 1 in std::max keeps the
  // division from one by zero. Halfway, a goal of 2494 shows as 1247.
  double share = std::clamp(double(books.now - race.begin) / double(std::max<int64_t>(race.awardTime - race.begin, 1)), 0.0, 1.0);
  // Once there is a result it stands, and experience earned later doesn't count.
  group.scores = {{.playerId = books.player.info.playerId, .score = race.result.value_or(ExperienceInAll(books) - race.experienceBefore)}};
  for (auto& who : Neighbour::All()) {
    if (!who.IsBot()) group.scores.push_back({.playerId = who.id, .score = int(share * GoalOf(books, who, race.number))});
  }
  group.scores = Ranked(std::move(group.scores));
  return group;
}

void BeginRace(Books& books) {
  auto& race = books.player.sections.Of<RaceBook>();
  if (books.player.info.level < levelOfRace || !books.tables.HasLevel(levelOfRace)) return;
  if (race.number == 0 || race.isAwarded) {
    // The new value is built before it is assigned, so the old number can still be read. What
    // isn't named here, the result and isAwarded, goes back to its default.
    race = {.number = race.number + 1,
            .experienceBefore = ExperienceInAll(books),
            .begin = books.now,
            .awardTime = books.now + daysOfRace * day};
  }
  // The first start after the end fixes the result. A race whose box is still closed stays, and no
  // new one begins.
  if (race.awardTime <= books.now && !race.result) race.result = ExperienceInAll(books) - race.experienceBefore;
  race.expire = std::max(race.awardTime, books.now) + day;  // the box waits for whoever comes late
}

Json::Object WriteRace(const Books& books) {
  auto group = Race(books).Write(books);
  group["expire"] = books.player.sections.Of<RaceBook>().expire;
  return group;
}

struct OfGroup {
  int groupId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("group_id", groupId, Required);
  }

  // Without the test for 0, an id of 0 would match a player who hasn't raced yet.
  bool IsRace(const Books& books) const { return groupId != 0 && groupId == books.player.sections.Of<RaceBook>().number; }
  PlayerGroup Group(const Books& books) const {
    if (IsRace(books)) return Race(books);
    auto leagues = Leagues(books);
    auto league = std::ranges::find(leagues, groupId, &PlayerGroup::id);
    if (league == leagues.end()) throw Refusal("the player isn't in that group");
    return *league;
  }
};

struct GetGroupInfo : OfGroup {
  Json::Object Do(Books& books) { return IsRace(books) ? WriteRace(books) : Group(books).Write(books); }
};

struct GetGroupScores : OfGroup {
  Json::Object Do(Books& books) { return MakeObject({{"scores", WriteJson(Group(books).scores)}}); }
};

struct TakePrize : OfGroup {
  Json::Object Do(Books& books) {
    // A copy with the standings as they are now; Pay reads the place from it after the book has
    // been marked.
    auto group = Group(books);
    books.CheckOver(group.awardTime);
    if (group.isAwarded) throw Refusal("that box has been opened already");
    if (IsRace(books)) End(books);
    else EndLeague(books, groupId);
    return group.Pay(books);
  }

  static void End(Books& books) {
    auto& race = books.player.sections.Of<RaceBook>();
    race.isAwarded = true;
    // Needed when the box is opened without a start since the end of the race, as BeginRace then
    // hasn't fixed the result.
    if (!race.result) race.result = ExperienceInAll(books) - race.experienceBefore;
  }
};

}  // namespace

static const Joins leaderboards({
    .methods =
        [](Methods& methods) {
          methods.Add<GetGroupInfo>("Leaderboards\\GetGroupInfo");
          methods.Add<GetGroupScores>("Leaderboards\\GetGroupScores");
          methods.Add<TakePrize>("Leaderboards\\GetAward");
        },
    .onStart = BeginRace,
    .profile =
        [](const Books& books, Json::Object& profile) {
          Json::Array groups;
          if (books.player.sections.Of<RaceBook>().number > 0) groups.push_back(WriteRace(books));
          for (auto& league : Leagues(books)) groups.push_back(league.Write(books));
          profile["leaderboards"] = std::move(groups);
        },
    .times = {"raceBegin", "awardTime", "expire"},
});

}  // namespace practice
