/*
 * Keeps a mailbox of gifts in a section of the player's books and pays a gift out when the player
 * takes it. Friends, the parcels and a code put gifts in, in the end through SendGift, which
 * numbers them. GetEncouragements lists what waits; ResolveEncouragements awards the things and
 * removes the gift. At the start ForgetUnknown runs before SendParcel, so old gifts are fitted to
 * the tables before a new one may join them.
 */
#include "practice/actions/Gifts.h"

#include <algorithm>

#include "practice/Neighbours.h"

namespace practice {

namespace {

constexpr int parcel = 0, parcelOfTheWeek = 1;  // kinds

struct Gift {
  int id = 0, kind = 0;
  std::vector<Resource> things;
  int64_t time = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("kind", kind);
    f("things", things);
    f("time", time);
  }
};

struct Gifts {
  static constexpr const char* section = "gifts";

  // The first gift gets 1, as SendGift counts up before it uses the number. A number isn't used
  // again when its gift is gone, so the game can't take a new gift for an old one.
  int lastId = 0;
  std::vector<Gift> waiting;
  // 0 until the first parcel has gone out, which is how SendParcel knows a newcomer.
  int64_t lastParcel = 0;
  std::vector<std::string> codes;  // that have been used

  template <class Fields>
  void Describe(Fields& f) {
    f("lastId", lastId);
    f("waiting", waiting);
    f("lastParcel", lastParcel);
    f("codes", codes);
  }

  static Gifts& Of(Books& books) { return books.player.sections.Of<Gifts>(); }
};

// The game asks for its gifts when it hears that there is a new one.
void Surprise(Books& books, int kind, const std::vector<Resource>& things) {
  SendGift(books, kind, things);
  books.pushes.push_back(Json::Parse(R"({"type": "create", "subtype": "gift"})"));
}

// What a quest or a building site of the player lacks, unless it is precious; else some material.
std::vector<Resource> Wanted(const Books& books) {
  constexpr int otherwise = 720, dear = 3;
  // The order matters: the first match is returned, so quests are served before buildings.
  for (auto* needs : {&books.player.needsOfQuests, &books.player.needsOfBuildings}) {
    for (auto& [itemId, count] : *needs) {
      auto held = books.player.inventory.find(itemId);
      bool isLacking = count > (held == books.player.inventory.end() ? 0 : held->second);
      bool isThere = isLacking && books.tables.HasItem(itemId);
      // An item without a price in cash counts as 3 and is passed over, like one that costs 3 or
      // more; one for 2 will do. Even if five are lacking, a single piece is given.
      if (isThere && books.tables.Item(itemId).cash.value_or(dear) < dear) return {ItemResource(itemId, 1)};
    }
  }
  return Resource::CreateAll(books.tables.Action(otherwise).awards);
}

// `give`, `give 105`
void Give(Books& books, const Neighbour& who, std::istream& rest) {
  if (RelationTo(books, who) != Relation::Friend || who.IsBot()) return;
  int itemId = 0;
  // If no number follows the word, reading fails and Wanted chooses.
  auto things = rest >> itemId ? std::vector{ItemResource(books.tables.Item(itemId).id, 1)} : Wanted(books);
  // The kind holds the neighbour's id and, in its last digit, the deed: neighbour 105 with a 2
  // from Between makes 1052.
  Surprise(books, who.id * 10 + Deed::Between(books, who, 1, 3), things);
}

const Deed give("give", Give);

// One on the first day, and one a week.
bool SendParcel(Books& books) {
  constexpr int newcomer = 600, award = 721;
  int64_t& last = Gifts::Of(books).lastParcel;
  // Remembered before `last` is overwritten, because the kind of the parcel depends on it, too. A
  // player created at 1000 gets the first one from 1600 on.
  bool isFirst = last == 0;
  if (books.now < (isFirst ? books.player.info.creationTime + newcomer : last + week)) return false;
  // The next week counts from this sending and not from the day it was due, so three weeks away
  // bring one parcel, not three.
  last = books.now;
  Surprise(books, isFirst ? parcel : parcelOfTheWeek, Resource::CreateAll(books.tables.Action(award).awards));
  return true;
}

// Each has an origin of its own, with the same number.
Json::Object OriginOf(const Gift& gift) { return MakeObject({{"id", gift.id}, {"type", gift.kind}, {"awards", WriteJson(gift.things)}}); }

Json::Object Write(const Gift& gift) { return MakeObject({{"id", gift.id}, {"originId", gift.id}, {"createdAt", gift.time}}); }

struct GetEncouragements {
  Json::Object Do(Books& books) {
    Json::Array origins, gifts;
    for (auto& gift : Gifts::Of(books).waiting) {
      origins.emplace_back(OriginOf(gift));
      gifts.emplace_back(Write(gift));
    }
    return MakeObject({{"origins", std::move(origins)}, {"encouragements", std::move(gifts)}});
  }
};

struct ResolveEncouragements {
  std::vector<int> granted;

  template <class Fields>
  void Describe(Fields& f) {
    f("granted", granted, Required);
  }

  Json::Object Do(Books& books) {
    auto& gifts = Gifts::Of(books).waiting;
    std::vector<int> received;
    for (int id : granted) {
      auto gift = std::ranges::find(gifts, id, &Gift::id);
      // An id that isn't waiting is passed over without an error. That covers an id sent twice:
      // the first time has erased the gift, so it is awarded once.
      if (gift == gifts.end()) continue;
      // The award has to come before the erasing, which ends the life of the gift and of the
      // iterator.
      books.Award(gift->things);
      gifts.erase(gift);
      received.push_back(id);
    }
    return MakeObject({{"granted", WriteJson(received)}});
  }
};

// Each is good once.
struct UseCode {
  std::string code;
  bool isGranted = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("code", code, Required);
    f("grant", isGranted, Required);
  }

  Json::Object Do(Books& books) {
    constexpr int bread = 722;
    auto& gifts = Gifts::Of(books);
    // Upper case makes the spelling indifferent and lets `codes` hold one form of each code. The
    // parameter is unsigned because std::toupper is undefined for negative values.
    std::ranges::transform(code, code.begin(), [](unsigned char c) { return std::toupper(c); });
    Json::Object answer;
    answer["error"] = "nobody knows that code, or it has been used";
    if (code != "MARLOW" || std::ranges::count(gifts.codes, code)) return answer;
    gifts.codes.push_back(code);
    SendGift(books, parcel, Resource::CreateAll(books.tables.Action(bread).awards));
    // SendGift has just appended the gift, so it is the last one. The assignment replaces the
    // whole answer, and with it the error that was prepared above.
    answer = Write(gifts.waiting.back());
    answer["origin"] = OriginOf(gifts.waiting.back());
    return answer;
  }
};

void ForgetUnknown(Books& books) {
  auto& gifts = Gifts::Of(books).waiting;
  // Things go first and gifts second: a gift that loses all its things here is then empty and
  // disappears, too, while one that keeps some stays with the rest.
  for (auto& gift : gifts) std::erase_if(gift.things, [&books](auto& thing) { return !books.tables.Has(thing); });
  std::erase_if(gifts, [](auto& gift) { return gift.things.empty(); });
}

}  // namespace

void SendGift(Books& books, int kind, const std::vector<Resource>& things) {
  auto& gifts = Gifts::Of(books);
  gifts.waiting.push_back({++gifts.lastId, kind, things, books.now});
}

static const Joins gifts({
    .methods =
        [](Methods& methods) {
          methods.Add<GetEncouragements>("Encouragement\\GetEncouragements");
          methods.Add<ResolveEncouragements>("Encouragement\\ResolveEncouragements");
          methods.Add<UseCode>("Encouragement\\UseCode");
        },
    .onStart =
        [](Books& books) {
          ForgetUnknown(books);
          SendParcel(books);
        },
    .onSecond = SendParcel,
});

}  // namespace practice
