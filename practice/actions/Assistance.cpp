#include <fmt/format.h>

#include <algorithm>

#include "practice/Neighbours.h"
#include "practice/actions/Clubs.h"

namespace practice {

namespace {

// Null if nothing is going on there. Only houses earn by themselves.
int64_t* EndOfWork(Books& books, int sceneId) {
  auto& player = books.player;
  if (auto production = player.productions.find(sceneId); production != player.productions.end()) return &production->second.timeleft;
  auto house = player.readyBuildings.find(sceneId);
  if (house == player.readyBuildings.end() || !house->second.timeleft) return nullptr;
  return books.tables.Entity(books.Entity(sceneId).entityId).buildingType == BuildingType::Simple ? &*house->second.timeleft : nullptr;
}

// Null if none is on in that club.
Party* PartyIn(Books& books, int sceneId) {
  for (auto& [id, party] : Parties::Of(books)) {
    if (books.tables.Event(id).buildingId == books.Entity(sceneId).entityId) return &party;
  }
  return nullptr;
}

Json::Object AssistanceOf(const Books& books) {
  Json::Object available;
  for (auto& [id, known] : Neighbourhood::Of(books.player).neighbours) {
    auto* who = Neighbour::Find(id);
    if (!who || RelationTo(books, *who) != Relation::Friend) continue;
    for (auto& [key, sceneId] : known.offered) {
      Json::Object helps;
      if (auto* others = available.Find(std::to_string(sceneId))) helps = *others->As<Json::Object>();
      helps[key] = id;
      available[std::to_string(sceneId)] = std::move(helps);
    }
  }
  return MakeObject({{"available", std::move(available)}});
}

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
    auto& who = Neighbour::Of(friendId);
    auto& known = With(books.player, who.id);
    bool isFriend = RelationTo(books, who) == Relation::Friend;
    if (!isFriend && books.now - known.partedOn <= Books::longestWait)
      return books.Award(std::vector<Resource>());  // the player didn't know it yet
    if (!isFriend) throw Refusal("only friends may help there");
    if (HelpLeft(books, who) <= 0) throw Refusal("that is enough help for one day");
    auto& helped = known.helped;
    std::erase_if(helped, [&](auto& one) { return books.now - one.time > 2 * day; });
    if (std::ranges::count(HelpedToday(books, who), sceneId)) throw Refusal("that building has been helped");
    helped.push_back({sceneId, books.now, books.Today()});

    constexpr int money = 723, fifth = 726;
    auto awards = books.tables.Action(money + books.Seniority()).awards;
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
    if (type == "event") {  // it only ends earlier: what it brings, the player collects himself
      if (auto* party = PartyIn(books, sceneId)) party->timeleft -= books.tables.Constants().friendHelpTimeSec;
      return {};
    }
    auto* end = EndOfWork(books, sceneId);
    if (!end && type != "building") return {};
    // What has just become ready may still have been on its way when the player accepted. Then he collects it himself.
    if (!end || *end + Books::patience < books.now) return Collect(books, sceneId, books.DecorAround(books.Entity(sceneId)));
    *end -= books.tables.Constants().friendHelpTimeSec;
    return {};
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
    auto* end = entity.stored || !books.tables.IsKnown(entity.entityId) ? nullptr : EndOfWork(books, entity.sceneId);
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
  Json::Object Do(Books& books) { return AssistanceOf(books); }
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
  books.pushes.emplace_back(MakeObject({{"assist_key", help.key}, {"friend_id", who.id}, {"scene_id", sceneId}}));
}

const Deed help("help", OfferHelp);

}  // namespace

static const Joins assistance({
    .methods =
        [](Methods& methods) {
          methods.Add<AssistFriend>("Assistance\\AssistFriend");
          methods.Add<AssistFriend>("Assistance\\AssistBot");
          methods.Add<UseAssistance>("Assistance\\UseAssistance");
          methods.Add<DeclineAssistance>("Assistance\\DeclineAssistance");
          methods.Add<GetAssistance>("Assistance\\GetAssistance");
        },
    .profile = [](const Books& books, Json::Object& profile) { profile["assistance"] = AssistanceOf(books); },
});

}  // namespace practice
