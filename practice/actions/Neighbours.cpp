/*
 * Gives the player a fixed set of neighbours who make friends, ask, give and help by themselves.
 * At the start and then through onSecond, ActOnTime lets PlanDay fill the list of plans, carries
 * out those that are due through Deed::Do, and lets newcomers ring. Deeds are found by name in one
 * table, to which other files add theirs, and each changes the player's Neighbourhood section and
 * may send pushes. The rest answers questions about a neighbour: his relation to the player, his
 * help for today, his city and his words.
 */
#include "practice/Neighbours.h"

#include <fmt/format.h>

#include <algorithm>
#include <sstream>

#include "practice/Players.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int morning = 7, evening = 22;  // by the player's clock

std::filesystem::path ProfileOf(const Books& books, const Neighbour& who) {
  return books.tables.Content() / fmt::format("profiles/{}.json", who.name);
}

// A whole city is long to read, and its owner is asked for at each start.
const PlayerInfo* InfoOf(const Books& books, const Neighbour& who) {
  // Remembers missing files too, as an empty entry, so the disk is asked once per file and thread.
  // Nothing is erased and a map doesn't move its entries, so the returned pointer stays good for
  // as long as the thread runs.
  static thread_local std::map<std::filesystem::path, std::optional<PlayerInfo>> known;
  auto file = ProfileOf(books, who);
  auto found = known.find(file);
  if (found == known.end()) {
    found = known.emplace(file, std::nullopt).first;
    if (std::filesystem::exists(file)) found->second = StartOf(file, books.now).info;
  }
  return found->second ? &*found->second : nullptr;
}

Json::Object MessageFrom(const Neighbour& who, const char* type) { return MakeObject({{"type", type}, {"friend_id", who.id}}); }

// Answers come at any time, but nobody writes by himself at night: he does it early in the morning.
int64_t InDaylight(const Books& books, int64_t time) {
  // `ahead` is how far the player's clock is before ours; it is added for the reckoning and taken
  // off at the end. The minutes are kept, so that not all come at seven sharp: 23:20 becomes 07:20
  // of the next day, and 03:45 becomes 07:45 of the same day.
  int64_t ahead = books.ByHisClock(0), local = time + ahead, midnight = local - local % day;
  int64_t hour = (local - midnight) / 3600;
  if (hour >= evening) midnight += day;
  if (hour >= evening || hour < morning) local = midnight + morning * 3600 + local % 3600;
  return local - ahead;
}

// He rings, or says yes if the player has rung before.
void Befriend(Books& books, const Neighbour& who, std::istream&) {
  Relation before = RelationTo(books, who);
  // Leaves friends alone, and also a neighbour who has rung already and waits for the player, so a
  // repeated deed sends no second push.
  if (before != Relation::Stranger && before != Relation::Asked) return;
  bool isAnswer = before == Relation::Asked;
  With(books.player, who.id).relation = isAnswer ? Relation::Friend : Relation::Asks;
  auto message = MessageFrom(who, isAnswer ? "accepted_request" : "sent_request");
  if (isAnswer) message["assistance"] = AssistanceFor(books, who);
  books.pushes.emplace_back(std::move(message));
}

// Makes sense only after the player has asked. The relation is written down as Stranger rather
// than cleared, which matters to Arrive.
void Decline(Books& books, const Neighbour& who, std::istream&) {
  if (RelationTo(books, who) != Relation::Asked) return;
  auto& known = With(books.player, who.id);
  known.relation = Relation::Stranger;
  known.lastRefusal = books.now;
  books.pushes.push_back(MessageFrom(who, "decline_request"));
}

void Part(Books& books, const Neighbour& who, std::istream&) {
  if (RelationTo(books, who) != Relation::Friend) return;
  auto& known = With(books.player, who.id);
  known.relation = Relation::Stranger;
  known.partedOn = books.now;  // his help stays: the player may just be thanking him for it
  books.pushes.push_back(MessageFrom(who, "remove_friend"));
}

// Those who come by themselves, as soon as the player has got so far.
bool Arrive(Books& books) {
  bool hasAnybodyCome = false;
  for (auto& who : Neighbour::All()) {
    // Tests whether a relation has been written down at all, not which one. Whoever was once
    // turned away or has parted has one, and so doesn't ring again by himself.
    if (who.beginning != Neighbour::Beginning::Asks || books.player.info.level < who.level || With(books.player, who.id).relation) continue;
    Deed::Do(books, who, "befriend");
    hasAnybodyCome = true;
  }
  return hasAnybodyCome;
}

// Each friend has something in mind for the day: one wants a thing, some have a present, and all of them help, most of all those whom
// the player has helped. What is left of the day before is enough.
void PlanDay(Books& books) {
  constexpr int newcomer = 600, level = 5, mostGifts = 4;
  auto& all = Neighbourhood::Of(books.player);
  // The day is checked last, so a player who is too new or below level 5 doesn't come as far as
  // IsNewDay.
  if (books.player.info.level < level || books.now < books.player.info.creationTime + newcomer || !books.IsNewDay(all.plannedDay)) return;
  // Compares the whole text of the plan, so answers to the player's requests, which are planned as
  // `answer`, don't hold up a new day.
  auto isOwnIdea = [](auto& plan) { return plan.deed == "ask" || plan.deed == "give" || plan.deed == "help"; };
  if (std::ranges::any_of(all.plans, isOwnIdea)) return;

  std::vector<const Neighbour*> friends;
  for (auto& who : Neighbour::All()) {
    if (!who.IsBot() && IsAwake(books, who) && RelationTo(books, who) == Relation::Friend) friends.push_back(&who);
  }
  auto plan = [&](const Neighbour& who, const char* deed, int soonest) {
    // The range is 3600 seconds wide for each deed, so Between adds the same delay to all that one
    // neighbour does today: before InDaylight, his present comes 240 seconds ahead of his wish.
    int64_t time = books.now + Deed::Between(books, who, soonest, soonest + 3600);
    all.plans.push_back({InDaylight(books, time), who.id, deed});
  };
  for (size_t i = 0; i < friends.size(); ++i) {
    // Turns the list by the day, so that the wish and the presents go round. With three friends
    // and plannedDay 10 the first is friends[1], then friends[2], then friends[0].
    auto& who = *friends[(i + size_t(all.plannedDay)) % friends.size()];
    if (i == 0) plan(who, "ask", 300);
    if (i < mostGifts) plan(who, "give", 60);
    auto isRecent = [&](auto& helped) { return books.now - helped.time < 2 * day; };
    auto thanks = std::ranges::count_if(With(books.player, who.id).helped, isRecent);
    // Runs once more than there are thanks, three times at most. Whoever was helped once in the
    // last two days helps twice, from 120 and from 1920 seconds on.
    for (int help = 0; help <= std::min<int>(int(thanks), 2); ++help) plan(who, "help", 120 + help * 1800);
  }
}

bool ActOnTime(Books& books) {
  PlanDay(books);
  auto& plans = Neighbourhood::Of(books.player).plans;
  std::vector<Neighbourhood::Plan> due;
  // Due plans are moved out before any is carried out, because a deed may call Deed::Plan, which
  // appends to this same vector and would upset a loop over it.
  std::erase_if(plans, [&](auto& plan) { return plan.time <= books.now && (due.push_back(plan), true); });
  // The list isn't kept in order of time. Plans for the same second keep the order in which they
  // were made.
  std::ranges::stable_sort(due, {}, &Neighbourhood::Plan::time);
  for (auto& plan : due) {
    if (auto* who = Neighbour::Find(plan.who)) Deed::Do(books, *who, plan.deed);
  }
  // Arrive stands first because `||` would skip it whenever something was due.
  return Arrive(books) || !due.empty();
}

// `marlow ask 105` is split into the name and `ask 105`; Deed::Do takes the rest apart.
void Order(Books& books, std::istream& rest) {
  std::string name, deed;
  rest >> name >> std::ws;
  std::getline(rest, deed);
  auto* who = Neighbour::Find(name);
  if (!who) throw std::invalid_argument("nobody next door is called \"" + name + "\"");
  Deed::Do(books, *who, deed);
}

const Deed befriend("befriend", Befriend), decline("decline", Decline), part("part", Part);

}  // namespace

const std::vector<Neighbour>& Neighbour::All() {
  using enum Neighbour::Beginning;
  using enum Neighbour::Answer;
  static const std::vector<Neighbour> all = {
      {1, "otto", "profile_avatar_07", "male", Friend, 1, 5},
      {marlow, "marlow", "profile_avatar_02", "male", Friend, 1, 3},
      {2002, "tilda", "profile_avatar_05", "female", Friend, 1, 0, Yes, true},
      {2003, "okoro", "profile_avatar_03", "male", Recommended, 1, 30},
      {2004, "juno", "profile_avatar_06", "female", Asks, 5, 0},
      {2005, "quill", "profile_avatar_08", "male", Recommended, 1, 60},
      {2006, "pip", "profile_avatar_09", "male", Recommended, 1, 0, Forgets},
      {2007, "bracken", "profile_avatar_10", "male", Recommended, 1, 0, No},
      {2008, "mo_and_bo", "profile_avatar_04", "male", Asks, 8, 0},
  };
  return all;
}

// The table is static and constant, so the pointer can be kept. Null means that nobody has this
// id.
const Neighbour* Neighbour::Find(int id) {
  auto found = std::ranges::find(All(), id, &Neighbour::id);
  return found == All().end() ? nullptr : &*found;
}

const Neighbour* Neighbour::Find(std::string_view name) {
  auto found = std::ranges::find(All(), name, &Neighbour::name);
  return found == All().end() ? nullptr : &*found;
}

const Neighbour& Neighbour::Of(int id) {
  auto* who = Find(id);
  if (!who) throw Refusal("nobody knows that player");
  return *who;
}

Neighbourhood& Neighbourhood::Of(Player& player) {
  auto& all = player.sections.Of<Neighbourhood>();
  // Moves what lies in the section's own `offered` to Marlow's entry, replacing what is there. The
  // exchange leaves the source empty, so the next call doesn't do it again.
  if (!all.offered.empty()) all.neighbours[Neighbour::marlow].offered = std::exchange(all.offered, {});
  return all;
}

Acquaintance& With(Player& player, int neighbour) { return Neighbourhood::Of(player).neighbours[neighbour]; }

Relation RelationTo(const Books& books, const Neighbour& who) {
  bool isOldFriend = who.beginning == Neighbour::Beginning::Friend;
  // As long as nothing is written down, the table decides. A written Stranger outweighs it, so
  // even an old friend can part.
  return With(books.player, who.id).relation.value_or(isOldFriend ? Relation::Friend : Relation::Stranger);
}

std::vector<int> HelpedToday(const Books& books, const Neighbour& who) {
  std::vector<int> buildings;
  for (auto& helped : With(books.player, who.id).helped) {
    if (helped.day == books.Today()) buildings.push_back(helped.sceneId);
  }
  return buildings;
}

int HelpLeft(const Books& books, const Neighbour& who) { return Neighbourhood::helpsADay - int(HelpedToday(books, who).size()); }

Json::Object AssistanceFor(const Books& books, const Neighbour& who) {
  Json::Object help = MakeObject({{"left", HelpLeft(books, who)}});
  if (int64_t last = With(books.player, who.id).lastHelp; last > 0) help["lastReceived"] = last;
  return help;
}

// A sleeper wakes for good once a lastActivity is noted for him; until then he gets no plans from
// PlanDay and says no to requests.
bool IsAwake(const Books& books, const Neighbour& who) { return !who.isAsleep || With(books.player, who.id).lastActivity > 0; }

// Read anew at each call, unlike InfoOf, so the caller gets a city of his own to change. Id and
// avatar come from the table, whatever the file says.
Player CityOf(const Books& books, const Neighbour& who) {
  Player city = StartOf(ProfileOf(books, who), books.now);
  city.info.playerId = who.id;
  city.info.avatarName = who.avatar;
  return city;
}

std::string Says(const Books& books, const Neighbour& who, const std::string& line) {
  std::string key = fmt::format("#NEIGHBOUR_{}_{}", who.id, line), text = books.tables.Text(books.player.language, key);
  // A text that comes back equal to its key counts as missing; the empty result lets Introduce
  // fall back on the profile.
  return text == key ? "" : text;
}

// Gives nothing for a neighbour without a profile file. The level shown is that of his city, not
// the one in the table, which says when he comes.
std::optional<Json::Object> Introduce(const Books& books, const Neighbour& who) {
  auto* info = InfoOf(books, who);
  if (!info) return {};
  auto named = [&](const char* line, const std::string& otherwise) {
    std::string name = Says(books, who, line);
    return name.empty() ? otherwise : name;
  };
  Json::Object record;
  record["player_id"] = who.id;
  record["name"] = named("NAME", info->name);
  record["city_name"] = named("CITY", info->cityName);
  record["user_avatar"] = who.avatar;
  record["gender"] = who.gender;
  record["level"] = info->level;
  record["maxPopulation"] = info->maxPopulation;
  record["lastActivity"] = IsAwake(books, who) ? books.now - 600 : books.now - 21 * day;
  record["source"] = "1";
  if (who.IsBot()) record["bot"] = true;
  if (RelationTo(books, who) == Relation::Friend) record["assistance"] = AssistanceFor(books, who);
  return record;
}

std::map<std::string, Deed::Act, std::less<>>& Deed::All() {
  // A static inside the function is built at its first use, so constants of other files can reach
  // it whatever the order in which files are initialised.
  static std::map<std::string, Act, std::less<>> all;
  return all;
}

void Deed::Do(Books& books, const Neighbour& who, const std::string& deed) {
  std::istringstream words(deed);
  std::string name;
  // Takes just the first word; the deed reads its arguments from the same stream, as Ask does with
  // the 105 of `ask 105`.
  words >> name;
  auto found = All().find(name);
  if (found == All().end()) throw std::invalid_argument("no neighbour knows how to " + name);
  found->second(books, who, words);
}

// Unlike the plans of PlanDay, these don't go through InDaylight, so an answer may come at night.
void Deed::Plan(Books& books, const Neighbour& who, const std::string& deed, int seconds) {
  Neighbourhood::Of(books.player).plans.push_back({books.now + seconds, who.id, deed});
}

// Not random: the same neighbour, day and bounds give the same number, and both bounds can occur.
// For id 1 on day 0 the shifted number is 10368889; between 20 and 90 its remainder by 71 is 49,
// which gives 69. `most` must not be below `least`, or the divisor may become zero.
int Deed::Between(const Books& books, const Neighbour& who, int least, int most) {
  uint64_t number = uint64_t(who.id) * 2654435761u + uint64_t(books.Today()) * 40503u;
  return least + int((number >> 8) % uint64_t(most - least + 1));
}

static const Joins neighbours({
    .onStart = [](Books& books) { ActOnTime(books); },
    .onSecond = ActOnTime,
    .orders = {{"neighbour", Order}},
});

}  // namespace practice
