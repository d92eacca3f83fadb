#include <fmt/format.h>

#include <algorithm>

#include "practice/Players.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

// Marlow lives next door, and everybody's friend.
constexpr int marlow = 2001;
constexpr const char* profileOfMarlow = "profiles/marlow.json";

void CheckFriend(int id) {
  if (id != marlow) throw Refusal("nobody knows that player");
}

Json::Object Introduce(Books& books) {
  Player friendly = StartOf(books.tables.Content() / profileOfMarlow, books.now);
  Json::Object help, record;
  help["left"] = books.player.friendship.helpLeft;
  record["player_id"] = marlow;
  record["name"] = friendly.info.name;
  record["city_name"] = friendly.info.cityName;
  record["user_avatar"] = "profile_avatar_02";
  record["gender"] = "male";
  record["level"] = friendly.info.level;
  record["maxPopulation"] = friendly.info.maxPopulation;
  record["lastActivity"] = books.now - 600;
  record["source"] = "1";
  record["assistance"] = std::move(help);
  return record;
}

Json::Object AssistanceOf(const Player& player) {
  Json::Object available, section;
  for (auto& [key, sceneId] : player.friendship.offered) {
    Json::Object helps;
    if (auto* others = available.Find(std::to_string(sceneId))) helps = *others->As<Json::Object>();
    helps[key] = marlow;
    available[std::to_string(sceneId)] = std::move(helps);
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
    if (!networkId) list.emplace_back(Introduce(books));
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
    if (std::ranges::find(friends, marlow) != friends.end()) info[std::to_string(marlow)] = Introduce(books);
    Json::Object answer;
    answer["info"] = std::move(info);
    return answer;
  }
};

struct GetRecommendedFriends {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books&) {
    Json::Object answer;
    answer["info"] = Json::Object();
    answer["requests"] = Json::Object();
    answer["recommended"] = Json::Array();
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
    CheckFriend(friendId);
    Player friendly = StartOf(books.tables.Content() / profileOfMarlow, books.now);
    friendly.info.playerId = marlow;
    Json::Object city = Books(friendly, books.tables).Profile();
    Json::Object help;
    help["player"] = WriteJson(books.player.friendship.helped);
    help["friend"] = Json::Object();
    city["assistance"] = std::move(help);
    return city;
  }
};

// Each building once, and only as long as there is strength for this friend. The last help brings energy.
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
    CheckFriend(friendId);
    auto& friendship = books.player.friendship;
    if (friendship.helpLeft <= 0) throw Refusal("that is enough help for one day");
    if (std::ranges::find(friendship.helped, sceneId) != friendship.helped.end())
      throw Refusal("that building has been helped");
    friendship.helped.push_back(sceneId);
    std::vector<Resource> awards = {{AwardType::money, 20}, {AwardType::experience, 1}};
    if (--friendship.helpLeft == 0) awards.emplace_back(AwardType::energy, 1);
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
    bool isOffered = std::erase_if(books.player.friendship.offered, [this](auto& one) { return one.key == key && one.sceneId == sceneId; });
    if (!isOffered) throw Refusal("nobody has offered that help");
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

struct DeclineAssistance {
  Numbered<std::vector<std::string>> scenes;

  template <class Fields>
  void Describe(Fields& f) {
    f("scenes", scenes, Required);
  }

  void Do(Books& books) {
    std::erase_if(books.player.friendship.offered, [this](auto& one) {
      auto keys = scenes.find(one.sceneId);
      return keys != scenes.end() && std::ranges::count(keys->second, one.key);
    });
  }
};

struct GetAssistance {
  template <class Fields>
  void Describe(Fields&) {}

  Json::Object Do(Books& books) { return AssistanceOf(books.player); }
};

// Marlow looks after the city of whoever has been away for long.
void HelpWhileAway(Books& books) {
  constexpr int64_t longAway = 6 * 3600;
  constexpr size_t most = 3;
  auto& friendship = books.player.friendship;
  int64_t before = std::exchange(friendship.lastStart, books.now);
  if (before == 0 || books.now - before < longAway) return;
  auto& offered = friendship.offered;
  offered.clear();
  for (auto& entity : books.player.entities) {
    if (entity.stored || offered.size() == most || !UseAssistance::EndOfWork(books.player, entity.sceneId)) continue;
    auto type = books.tables.Entity(entity.entityId).buildingType;
    bool isHelpable = type == BuildingType::Simple || type == BuildingType::Factory || type == BuildingType::Business;
    if (isHelpable) offered.push_back({fmt::format("{}-{}", books.now, entity.sceneId), entity.sceneId});
  }
}

}  // namespace

static const Joins friends({
    .methods = [](Methods& methods) {
      methods.Add<GetFriends>("Friend\\GetFriends");
      methods.Add<GetFriendsShortInfo>("Friend\\GetFriendsShortInfo");
      methods.Add<GetRecommendedFriends>("Friend\\GetRecommendedFriends");
      methods.Add<GetFriendInfo>("Friend\\GetFriendInfo");
      methods.Add<AssistFriend>("Assistance\\AssistFriend");
      methods.Add<UseAssistance>("Assistance\\UseAssistance");
      methods.Add<DeclineAssistance>("Assistance\\DeclineAssistance");
      methods.Add<GetAssistance>("Assistance\\GetAssistance");
      methods.AddNote("Friend\\SendFriendRequest", "game_friend_id:number by_link:switch", R"({"state": "sent"})");
      methods.AddNote("Friend\\DeclineFriendRequest", "game_friend_id:number");
      methods.AddNote("Friend\\RemoveFriend", "game_friend_id:number");
      methods.AddNote("Friend\\GetUserByHash", "hash:text");
      methods.AddNote("Friend\\GetUserHash", "", R"({"hashInfo": {"hash": "marlow", "expiration": 4102444800}})");
      methods.AddNote("Assistance\\AssistBot", "sceneId:number awardId:number game_friend_id:number entity_id:number", R"({"awards": []})");
    },
    .onStart = HelpWhileAway,
    .profile = [](const Books& books, Json::Object& profile) { profile["assistance"] = AssistanceOf(books.player); },
});

}  // namespace practice
