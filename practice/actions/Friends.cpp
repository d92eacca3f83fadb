#include <fmt/format.h>

#include <algorithm>

#include "game/rules/records/DbFriendLimits.h"
#include "practice/Neighbours.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

const Neighbour& Who(int id) {
  auto* who = Neighbour::Find(id);
  if (!who) throw Refusal("nobody knows that player");
  return *who;
}

Json::Object AssistanceOf(Player& player) {
  Json::Object available, section;
  for (auto& [id, known] : Neighbourhood::Of(player).neighbours) {
    for (auto& [key, sceneId] : known.offered) {
      Json::Object helps;
      if (auto* others = available.Find(std::to_string(sceneId))) helps = *others->As<Json::Object>();
      helps[key] = id;
      available[std::to_string(sceneId)] = std::move(helps);
    }
  }
  section["available"] = std::move(available);
  return section;
}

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
      if (auto record = Introduce(books, who)) list.emplace_back(*record);
    }
    Json::Object answer;
    answer["friends"] = std::move(list);
    return answer;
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
      if (auto record = who ? Introduce(books, *who) : std::nullopt) info[std::to_string(id)] = *record;
    }
    Json::Object answer;
    answer["info"] = std::move(info);
    return answer;
  }
};

struct GetRecommendedFriends {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books& books) {
    constexpr int64_t day = 24 * 3600;
    Json::Object info, incoming, outgoing;
    Json::Array recommended;
    for (auto& who : Neighbour::All()) {
      auto relation = RelationTo(books, who);
      auto& known = With(books.player, who.id);
      bool isStranger = relation == Relation::Stranger;
      bool hasRung = who.beginning != Neighbour::Beginning::Asks || known.relation;  // he wants to be the first
      if (relation == Relation::Friend || (isStranger && (!hasRung || books.now - known.lastRefusal < day))) continue;
      auto record = Introduce(books, who);
      if (!record) continue;
      std::string id = std::to_string(who.id);
      info[id] = *record;
      if (isStranger) recommended.push_back(who.id);
      else (relation == Relation::Asks ? incoming : outgoing)[id] = "pending";
    }
    Json::Object answer, requests;
    requests["incoming"] = std::move(incoming);
    requests["outgoing"] = std::move(outgoing);
    answer["info"] = std::move(info);
    answer["requests"] = std::move(requests);
    answer["recommended"] = std::move(recommended);
    return answer;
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
    auto& who = Who(friendId);
    auto relation = RelationTo(books, who);
    auto isFriend = [&](auto& one) { return RelationTo(books, one) == Relation::Friend; };
    if (relation != Relation::Friend && std::ranges::count_if(Neighbour::All(), isFriend) >= books.tables.Of<DbFriendLimits>().maxFriendsCount)
      return Answer("declined", "limitReached");
    auto& known = With(books.player, friendId);
    if (relation == Relation::Asks) known.relation = Relation::Friend;
    if (relation == Relation::Asks || relation == Relation::Friend) return Answer("accepted");
    known.relation = Relation::Asked;
    int seconds = who.answerAfter > 0 ? who.answerAfter : Deed::Between(books, who, 5, 60);
    if (who.answer != Neighbour::Answer::Forgets) Deed::Plan(books, who, who.answer == Neighbour::Answer::Yes ? "befriend" : "decline", seconds);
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
    auto& known = With(books.player, Who(friendId).id);
    known.relation = Relation::Stranger;
    known.lastRefusal = books.now;
    known.offered.clear();
    std::erase_if(Neighbourhood::Of(books.player).plans, [this](auto& plan) { return plan.who == friendId; });
  }
};

// Invitations name whoever sends them.
struct GetUserByHash {
  std::string hash;

  template <class Fields>
  void Describe(Fields& f) {
    f("hash", hash, Required);
  }

  Json::Object Do(Books& books) {
    auto* who = Neighbour::Find(hash);
    int id = who ? who->id : hash == std::to_string(books.player.info.playerId) ? books.player.info.playerId : 0;
    if (id == 0) return {};
    Json::Object info, answer;
    info["player_id"] = id;
    info["expiration"] = books.now + int64_t(books.tables.Of<DbFriendLimits>().inviteLinkExpirationTime);
    answer["hashInfo"] = std::move(info);
    return answer;
  }
};

struct GetUserHash {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books& books) {
    Json::Object info, answer;
    info["hash"] = std::to_string(books.player.info.playerId);
    info["expiration"] = books.now + int64_t(books.tables.Of<DbFriendLimits>().inviteLinkExpirationTime);
    answer["hashInfo"] = std::move(info);
    return answer;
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
    auto& who = Who(friendId);
    auto& known = With(books.player, who.id);
    Player friendly = CityOf(books, who);
    std::vector<int> today;
    for (auto& helped : known.helped) {
      WaitAgain(books, friendly, helped);
      if (IsToday(books, helped)) today.push_back(helped.sceneId);
    }
    bool hasRefused = books.now - known.lastRefusal < 24 * 3600;
    std::string refusal = hasRefused ? Says(books, who, "DECLINE") : "";
    std::string word = std::exchange(known.word, "");
    if (word.empty()) word = fmt::format("GREETING_{}", Deed::Between(books, who, 1, 3));
    friendly.greeting = refusal.empty() ? Says(books, who, word) : refusal;
    Json::Object city = Books(friendly, books.tables).Profile();
    Json::Object help;
    help["player"] = WriteJson(today);
    help["friend"] = Json::Object();
    city["assistance"] = std::move(help);
    return city;
  }

  static bool IsToday(const Books& books, const Acquaintance::Helped& helped) {
    constexpr int64_t day = 24 * 3600;
    return helped.time / day == books.now / day;
  }

  // What has been collected there needs its time until there is something again.
  static void WaitAgain(const Books& books, Player& friendly, const Acquaintance::Helped& helped) {
    auto entity = std::ranges::find(friendly.entities, helped.sceneId, &PlacedEntity::sceneId);
    if (entity == friendly.entities.end()) return;
    auto& building = books.tables.Entity(entity->entityId);
    auto production = friendly.productions.find(helped.sceneId);
    bool isFactory = production != friendly.productions.end();
    int64_t time = isFactory ? books.tables.Production(building, production->second.productionId).time : building.productionTime;
    auto house = friendly.readyBuildings.find(helped.sceneId);
    if (isFactory) production->second.timeleft = std::max(production->second.timeleft, helped.time + time);
    else if (house != friendly.readyBuildings.end() && house->second.timeleft) house->second.timeleft = std::max(*house->second.timeleft, helped.time + time);
  }
};

// Each building once a day, and only as long as there is strength for this friend. The last help brings energy.
struct AssistFriend {
  int sceneId = 0, awardId = 0, friendId = 0, entityId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("awardId", awardId, Required);
    f("game_friend_id", friendId, Required);
    f("entity_id", entityId, Required);
  }

  Json::Object Do(Books& books) {
    auto& who = Who(friendId);
    if (RelationTo(books, who) != Relation::Friend) throw Refusal("only friends may help there");
    if (HelpLeft(books, who) <= 0) throw Refusal("that is enough help for one day");
    auto& helped = With(books.player, who.id).helped;
    std::erase_if(helped, [&](auto& one) { return books.now - one.time > 2 * 24 * 3600; });
    bool isHelped = std::ranges::any_of(helped, [&](auto& one) { return one.sceneId == sceneId && GetFriendInfo::IsToday(books, one); });
    if (isHelped) throw Refusal("that building has been helped");
    helped.push_back({sceneId, books.now});

    constexpr int money = 723, fifth = 726;
    int level = books.player.info.level;
    auto awards = books.tables.Action(money + (level > 7) + (level > 15)).awards;
    if (HelpLeft(books, who) == 0) std::ranges::copy(books.tables.Action(fifth).awards, std::back_inserter(awards));
    return books.Award(awards);
  }
};

// A friend's help that waits. Accepted, it collects what is ready without any effort, or shortens the wait for it.
struct UseAssistance {
  int sceneId = 0, entityId = 0;
  std::string type, key;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("entity_id", entityId, Required);
    f("type", type, Required);
    f("assistKey", key, Required);
  }

  Json::Object Do(Books& books) {
    size_t offers = 0;
    for (auto& [id, known] : Neighbourhood::Of(books.player).neighbours) {
      offers += std::erase_if(known.offered, [this](auto& one) { return one.key == key && one.sceneId == sceneId; });
    }
    if (offers == 0) throw Refusal("nobody has offered that help");
    if (type == "delete") return {};
    auto* end = EndOfWork(books.player, sceneId);
    if (!end && type != "building") return {};
    // What has just become ready may still have been on its way when the player accepted. Then he collects it himself.
    if (!end || *end + Books::patience < books.now) return Collect(books, sceneId, books.DecorAround(books.Entity(sceneId)));
    *end -= books.tables.Constants().friendHelpTimeSec;
    return {};
  }

  // Null if nothing is going on there.
  static int64_t* EndOfWork(Player& player, int sceneId) {
    if (auto production = player.productions.find(sceneId); production != player.productions.end()) return &production->second.timeleft;
    auto house = player.readyBuildings.find(sceneId);
    return house != player.readyBuildings.end() && house->second.timeleft ? &*house->second.timeleft : nullptr;
  }
};

// Of the buildings that nobody has offered to help; 0 if nothing is going on.
int LongestWork(Books& books) {
  auto isOffered = [&](int sceneId) {
    return std::ranges::any_of(Neighbourhood::Of(books.player).neighbours, [&](auto& one) {
      return std::ranges::count(one.second.offered, sceneId, &Acquaintance::Help::sceneId) > 0;
    });
  };
  int longest = 0;
  int64_t last = 0;
  for (auto& entity : books.player.entities) {
    auto* end = entity.stored || !books.tables.IsKnown(entity.entityId) ? nullptr : UseAssistance::EndOfWork(books.player, entity.sceneId);
    if (!end || *end <= last || isOffered(entity.sceneId)) continue;
    auto type = books.tables.Entity(entity.entityId).buildingType;
    bool isHelpable = type == BuildingType::Simple || type == BuildingType::Factory || type == BuildingType::Business;
    if (!isHelpable) continue;
    longest = entity.sceneId;
    last = *end;
  }
  return longest;
}

struct DeclineAssistance {
  Numbered<std::vector<std::string>> scenes;

  template <class Fields>
  void Describe(Fields& f) {
    f("scenes", scenes, Required);
  }

  void Do(Books& books) {
    for (auto& [id, known] : Neighbourhood::Of(books.player).neighbours) {
      std::erase_if(known.offered, [this](auto& one) {
        auto keys = scenes.find(one.sceneId);
        return keys != scenes.end() && std::ranges::count(keys->second, one.key);
      });
    }
  }
};

struct GetAssistance {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books& books) { return AssistanceOf(books.player); }
};

// `help`, `help 102`: a hand where something is being made, which the player may take or not.
void OfferHelp(Books& books, const Neighbour& who, std::istream& rest) {
  if (RelationTo(books, who) != Relation::Friend) return;
  int sceneId = 0;
  if (!(rest >> sceneId)) sceneId = LongestWork(books);
  if (sceneId == 0) return;
  auto& known = With(books.player, who.id);
  Acquaintance::Help help{fmt::format("{}-{}-{}", who.id, books.now, sceneId), sceneId};
  known.offered.push_back(help);
  known.lastHelp = books.now;
  Json::Object message;
  message["assist_key"] = help.key;
  message["friend_id"] = who.id;
  message["scene_id"] = sceneId;
  books.pushes.emplace_back(std::move(message));
}

const Deed help("help", OfferHelp);

}  // namespace

static const Joins friends({
    .methods = [](Methods& methods) {
      methods.Add<GetFriends>("Friend\\GetFriends");
      methods.Add<GetFriendsShortInfo>("Friend\\GetFriendsShortInfo");
      methods.Add<GetRecommendedFriends>("Friend\\GetRecommendedFriends");
      methods.Add<GetFriendInfo>("Friend\\GetFriendInfo");
      methods.Add<SendFriendRequest>("Friend\\SendFriendRequest");
      methods.Add<Refuse>("Friend\\DeclineFriendRequest");
      methods.Add<Refuse>("Friend\\RemoveFriend");
      methods.Add<GetUserByHash>("Friend\\GetUserByHash");
      methods.Add<GetUserHash>("Friend\\GetUserHash");
      methods.Add<AssistFriend>("Assistance\\AssistFriend");
      methods.Add<AssistFriend>("Assistance\\AssistBot");
      methods.Add<UseAssistance>("Assistance\\UseAssistance");
      methods.Add<DeclineAssistance>("Assistance\\DeclineAssistance");
      methods.Add<GetAssistance>("Assistance\\GetAssistance");
    },
    .profile = [](const Books& books, Json::Object& profile) { profile["assistance"] = AssistanceOf(books.player); },
});

}  // namespace practice
