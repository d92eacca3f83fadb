#include <algorithm>

#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int levelOfRace = 15, daysOfRace = 7;
constexpr int64_t day = 24 * 3600;

struct Tier {
  int rank, action;
  const char* icon;
};
constexpr Tier tiers[] = {{1, 910, "Chests/chest_gold"}, {3, 911, "Chests/chest_silver"}, {9, 912, "Chests/chest_wood"}};

// Who earns the most experience in a week? The next race begins at the first start after the box of the last one has been opened.
struct RaceBook {
  static constexpr const char* section = "raceBook";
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

struct Score {
  int playerId = 0, rank = 0, score = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("playerId", playerId);
    f("rank", rank);
    f("score", score);
  }
};

int ExperienceInAll(const Books& books) {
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
  return goal + (who.id * 7 + race * 13) % 10 * goal / 50;
}

std::vector<Score> Standings(const Books& books) {
  auto& race = books.player.sections.Of<RaceBook>();
  double share = std::clamp(double(books.now - race.begin) / double(std::max<int64_t>(race.awardTime - race.begin, 1)), 0.0, 1.0);
  std::vector<Score> scores{{.playerId = books.player.info.playerId, .score = race.result.value_or(ExperienceInAll(books) - race.experienceBefore)}};
  for (auto& who : Neighbour::All()) {
    if (!who.IsBot()) scores.push_back({.playerId = who.id, .score = int(share * GoalOf(books, who, race.number))});
  }
  std::ranges::stable_sort(scores, std::greater(), &Score::score);
  for (size_t i = 0; i < scores.size(); ++i) scores[i].rank = int(i) + 1;
  return scores;
}

void BeginRace(Books& books) {
  auto& race = books.player.sections.Of<RaceBook>();
  if (books.player.info.level < levelOfRace || !books.tables.HasLevel(levelOfRace)) return;
  if (race.number == 0 || race.isAwarded) {
    race = {.number = race.number + 1, .experienceBefore = ExperienceInAll(books), .begin = books.now, .awardTime = books.now + daysOfRace * day};
  }
  if (race.awardTime <= books.now && !race.result) race.result = ExperienceInAll(books) - race.experienceBefore;
  race.expire = std::max(race.awardTime, books.now) + day;  // the box waits for whoever comes late
}

Json::Object Group(const Books& books) {
  auto& race = books.player.sections.Of<RaceBook>();
  Json::Object group;
  group["id"] = race.number;
  group["windowPrefabPath"] = "Prefabs/UI/Windows/LeaderboardWindow/LeaderboardWindow";
  group["buttonPrefabPath"] = "Prefabs/UI/HUD/PromotionsSideButtons/RaceButton";
  group["scoreIcon"] = "brm_icon_xp";
  group["awardTime"] = race.awardTime;
  group["expire"] = race.expire;
  group["awarded"] = race.isAwarded;
  group["scores"] = WriteJson(Standings(books));
  Json::Array prizes;
  for (auto& [rank, action, icon] : tiers) {
    Json::Object prize;
    prize["rank"] = rank;
    prize["icon"] = icon;
    prize["awardWindow"] = "Chest";
    prize["awards"] = WriteJson(Resource::CreateAll(books.tables.Action(action).awards));
    prizes.push_back(std::move(prize));
  }
  group["awardTiers"] = std::move(prizes);
  return group;
}

struct OfGroup {
  int groupId = 0;

  template <class Fields>
  void Describe(Fields& f) { f("group_id", groupId, Required); }

  RaceBook& Own(Books& books) const {
    auto& race = books.player.sections.Of<RaceBook>();
    if (groupId == 0 || groupId != race.number) throw Refusal("the player isn't in that group");
    return race;
  }
};

struct GetGroupInfo : OfGroup {
  Json::Object Do(Books& books) {
    Own(books);
    return Group(books);
  }
};

struct GetGroupScores : OfGroup {
  Json::Object Do(Books& books) {
    Own(books);
    Json::Object answer;
    answer["scores"] = WriteJson(Standings(books));
    return answer;
  }
};

struct TakePrize : OfGroup {
  Json::Object Do(Books& books) {
    auto& race = Own(books);
    books.CheckOver(race.awardTime);
    if (std::exchange(race.isAwarded, true)) throw Refusal("that box has been opened already");
    if (!race.result) race.result = ExperienceInAll(books) - race.experienceBefore;
    auto standings = Standings(books);
    int rank = std::ranges::find(standings, books.player.info.playerId, &Score::playerId)->rank;
    auto tier = std::ranges::find_if(tiers, [rank](auto& one) { return rank <= one.rank; });
    int action = tier == std::end(tiers) ? std::end(tiers)[-1].action : tier->action;
    return books.Award(Resource::CreateAll(books.tables.Action(action).awards));
  }
};

}  // namespace

static const Joins leaderboards({
    .methods = [](Methods& methods) {
      methods.Add<GetGroupInfo>("Leaderboards\\GetGroupInfo");
      methods.Add<GetGroupScores>("Leaderboards\\GetGroupScores");
      methods.Add<TakePrize>("Leaderboards\\GetAward");
    },
    .onStart = BeginRace,
    .profile = [](const Books& books, Json::Object& profile) {
      Json::Array groups;
      if (books.player.sections.Of<RaceBook>().number > 0) groups.push_back(Group(books));
      profile["leaderboards"] = std::move(groups);
    },
    .times = {"raceBegin", "awardTime", "expire"},
});

}  // namespace practice
