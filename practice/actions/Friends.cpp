/*
 * Answers the calls about friends, whose part is played by neighbours. RelationTo tells how a
 * neighbour stands to the player, and With gives the stored acquaintance that the calls change.
 * SendFriendRequest plans the neighbour's answer as a deed for later, and Refuse cancels such
 * plans and notes the time, which the recommendations and the greeting on a visit look at.
 * GetFriendInfo builds a friend's city anew for the visit.
 */
#include <fmt/format.h>

#include <algorithm>

#include "game/rules/records/DbFriendLimits.h"
#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

struct GetFriends {
  std::optional<std::vector<std::string>> friends;  // by their names in another network
  std::optional<int> networkId;

  template <class Fields>
  void Describe(Fields& f) {
    f("friends", friends);
    f("network_id", networkId);
  }

  Json::Object Do(Books& books) {
    Json::Array list;
    for (auto& who : Neighbour::All()) {
      if (networkId || RelationTo(books, who) != Relation::Friend) continue;  // nobody next door is in another network
      // Whoever can't be introduced is left out of the list.
      if (auto record = Introduce(books, who)) list.emplace_back(*record);
    }
    return MakeObject({{"friends", std::move(list)}});
  }
};

struct GetFriendsShortInfo {
  std::vector<int> friends;

  template <class Fields>
  void Describe(Fields& f) {
    f("friends", friends, Required);
  }

  Json::Object Do(Books& books) {
    Json::Object info;
    for (int id : friends) {
      auto* who = Neighbour::Find(id);
      // Unknown numbers are passed over, so one of them doesn't spoil the answer for the others.
      if (auto record = who ? Introduce(books, *who) : std::nullopt) info[std::to_string(id)] = *record;
    }
    return MakeObject({{"info", std::move(info)}});
  }
};

struct GetRecommendedFriends {
  Json::Object Do(Books& books) {
    Json::Object info, incoming, outgoing;
    Json::Array recommended;
    for (auto& who : Neighbour::All()) {
      auto relation = RelationTo(books, who);
      auto& known = With(books.player, who.id);
      bool isStranger = relation == Relation::Stranger;
      bool hasRung = who.beginning != Neighbour::Beginning::Asks || known.relation;  // he wants to be the first
      // Friends are left out, and so are strangers who want to ask first or who were refused less
      // than a day ago. Open requests are shown whatever the last refusal was.
      if (relation == Relation::Friend || (isStranger && (!hasRung || books.now - known.lastRefusal < day))) continue;
      auto record = Introduce(books, who);
      if (!record) continue;
      std::string id = std::to_string(who.id);
      // Holds a record for whoever appears in one of the three lists, which carry only numbers.
      info[id] = *record;
      if (isStranger) recommended.push_back(who.id);
      else (relation == Relation::Asks ? incoming : outgoing)[id] = "pending";
    }
    Json::Object requests = MakeObject({{"incoming", std::move(incoming)}, {"outgoing", std::move(outgoing)}});
    return MakeObject({{"info", std::move(info)}, {"requests", std::move(requests)}, {"recommended", std::move(recommended)}});
  }
};

// Asks somebody to be a friend, or says yes to one who has asked.
struct SendFriendRequest {
  int friendId = 0;
  bool isByLink = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("game_friend_id", friendId, Required);
    f("by_link", isByLink, Required);
  }

  Json::Object Do(Books& books) {
    auto& who = Neighbour::Of(friendId);
    auto relation = RelationTo(books, who);
    auto isFriend = [&](auto& one) { return RelationTo(books, one) == Relation::Friend; };
    // Counted only for somebody who isn't a friend yet, so that a repeated call still gets
    // "accepted" when the list is full. With a limit of 20, the 20th friend is let in, as 19 are
    // counted, and the 21st is declined.
    if (relation != Relation::Friend &&
        std::ranges::count_if(Neighbour::All(), isFriend) >= books.tables.Of<DbFriendLimits>().maxFriendsCount)
      return Answer("declined", "limitReached");
    auto& known = With(books.player, friendId);
    if (relation == Relation::Asks) known.relation = Relation::Friend;
    // The local relation is still the one from before the line above, so a request just accepted
    // is recognized by Asks.
    if (relation == Relation::Asks || relation == Relation::Friend)
      return MakeObject({{"state", "accepted"}, {"assistance", AssistanceFor(books, who)}});
    known.relation = Relation::Asked;
    // A neighbour with a time of his own answers after that, the others after something between 5
    // and 60 seconds.
    int seconds = who.answerAfter > 0 ? who.answerAfter : Deed::Between(books, who, 5, 60);
    // For one who forgets nothing is planned, and the request simply stays open.
    if (who.answer != Neighbour::Answer::Forgets)
      Deed::Plan(books, who, who.answer == Neighbour::Answer::Yes ? "befriend" : "decline", seconds);
    return Answer("sent");
  }

  static Json::Object Answer(const char* state, const char* reason = nullptr) {
    Json::Object answer;
    answer["state"] = state;
    if (reason) answer["reason"] = reason;
    return answer;
  }
};

// No to a request, or the player takes his own one back. Friends part in the same way.
struct Refuse {
  int friendId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("game_friend_id", friendId, Required);
  }

  void Do(Books& books) {
    auto& known = With(books.player, Neighbour::Of(friendId).id);
    // Set to Stranger rather than emptied: GetRecommendedFriends takes a relation that is set as a
    // sign that a neighbour who wanted to ask first has done so.
    known.relation = Relation::Stranger;
    // Keeps him out of the recommendations for a day, and for as long a visit is greeted with
    // "DECLINE".
    known.lastRefusal = books.now;
    known.offered.clear();
    // Otherwise an answer planned by SendFriendRequest could still make him a friend after the
    // player has taken the request back.
    std::erase_if(Neighbourhood::Of(books.player).plans, [this](auto& plan) { return plan.who == friendId; });
  }
};

int64_t EndOfInvitation(const Books& books) { return books.now + int64_t(books.tables.Of<DbFriendLimits>().inviteLinkExpirationTime); }

// Invitations name whoever sends them.
struct GetUserByHash {
  std::string hash;

  template <class Fields>
  void Describe(Fields& f) {
    f("hash", hash, Required);
  }

  Json::Object Do(Books& books) {
    auto* who = Neighbour::Find(hash);
    // A hash is either a neighbour's or the player's own number as text, the form that GetUserHash
    // hands out. 0 stands for nobody and leads to an empty answer.
    int id = who ? who->id : hash == std::to_string(books.player.info.playerId) ? books.player.info.playerId : 0;
    if (id == 0) return {};
    return MakeObject({{"hashInfo", MakeObject({{"player_id", id}, {"expiration", EndOfInvitation(books)}})}});
  }
};

struct GetUserHash {
  Json::Object Do(Books& books) {
    std::string hash = std::to_string(books.player.info.playerId);
    return MakeObject({{"hashInfo", MakeObject({{"hash", hash}, {"expiration", EndOfInvitation(books)}})}});
  }
};

// The whole city of a friend, for a visit.
struct GetFriendInfo {
  int friendId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("game_friend_id", friendId, Required);
  }

  Json::Object Do(Books& books) {
    auto& who = Neighbour::Of(friendId);
    auto& known = With(books.player, who.id);
    // A Player of its own, so the waiting times and the greeting set below don't touch the books
    // of the one who visits.
    Player friendly = CityOf(books, who);
    for (auto& helped : known.helped) WaitAgain(books, friendly, helped);
    bool hasRefused = books.now - known.lastRefusal < day;
    std::string refusal = hasRefused ? Says(books, who, "DECLINE") : "";
    // Taken out of the acquaintance, so that it is said on one visit only. A recent refusal is
    // greeted with its own words, but the stored word is used up all the same.
    std::string word = std::exchange(known.word, "");
    if (word.empty()) word = fmt::format("GREETING_{}", Deed::Between(books, who, 1, 3));
    friendly.greeting = refusal.empty() ? Says(books, who, word) : refusal;
    // Books opened on the friend's city with the same tables, so that it is described just as the
    // player's own would be.
    Json::Object city = Books(friendly, books.tables).Profile();
    city["assistance"] = MakeObject({{"player", WriteJson(HelpedToday(books, who))}, {"friend", Json::Object()}});
    return city;
  }

  // What has been collected there needs its time until there is something again.
  static void WaitAgain(const Books& books, Player& friendly, const Acquaintance::Helped& helped) {
    auto entity = std::ranges::find(friendly.entities, helped.sceneId, &PlacedEntity::sceneId);
    if (entity == friendly.entities.end()) return;
    auto& building = books.tables.Entity(entity->entityId);
    auto production = friendly.productions.find(helped.sceneId);
    bool isFactory = production != friendly.productions.end();
    // What is in production there has the time of its recipe, other buildings that of the building
    // itself.
    int64_t time = isFactory ? books.tables.Production(building, production->second.productionId).time : building.productionTime;
    auto house = friendly.readyBuildings.find(helped.sceneId);
    // Only ever makes the wait longer. Collected at 1000 with a time of 300, it is ready at 1300
    // at the earliest, but an end at 1500 stays.
    if (isFactory) production->second.timeleft = std::max(production->second.timeleft, helped.time + time);
    else if (house != friendly.readyBuildings.end() && house->second.timeleft)
      house->second.timeleft = std::max(*house->second.timeleft, helped.time + time);
  }
};

}  // namespace

static const Joins friends({.methods = [](Methods& methods) {
  methods.Add<GetFriends>("Friend\\GetFriends");
  methods.Add<GetFriendsShortInfo>("Friend\\GetFriendsShortInfo");
  methods.Add<GetRecommendedFriends>("Friend\\GetRecommendedFriends");
  methods.Add<GetFriendInfo>("Friend\\GetFriendInfo");
  methods.Add<SendFriendRequest>("Friend\\SendFriendRequest");
  methods.Add<Refuse>("Friend\\DeclineFriendRequest");
  methods.Add<Refuse>("Friend\\RemoveFriend");
  methods.Add<GetUserByHash>("Friend\\GetUserByHash");
  methods.Add<GetUserHash>("Friend\\GetUserHash");
}});

}  // namespace practice
