/*
 * Runs the parties in the clubs, from the start through hired guests to the loot at the end.
 * StartEvent enters a party under its event id, HireBot fills its places while it is on, and
 * FinishEvent pays out and removes it once its time is over. The parties live in the player's
 * books, and their timeleft is the moment of the end, not a remaining span.
 */
#include "practice/actions/Clubs.h"

#include <fmt/format.h>

#include "game/rules/Ids.h"

namespace practice {

// Whoever has paid for something in its last moment has still been in time.
Party& RunningParty(Books& books, int eventId) {
  auto& parties = Parties::Of(books);
  auto party = parties.find(eventId);
  // Still found until longestWait after its end, so a late request can count.
  if (party == parties.end() || party->second.timeleft + Books::longestWait <= books.now)
    throw Refusal(fmt::format("no party {} is on", eventId));
  return party->second;
}

namespace {

struct StartEvent {
  int partyId = 0, paymentType = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("partyId", partyId, Required);
    f("paymentType", paymentType, Required);
  }

  void Do(Books& books) {
    auto& event = books.tables.Event(partyId);
    auto& parties = Parties::Of(books);
    auto party = parties.find(partyId);
    // Only a party that is still running stands in the way. One that has ended, even if nobody
    // finished it, is replaced below.
    if (party != parties.end() && party->second.timeleft > books.now) throw Refusal("that party is on already");
    books.CheckOwns(event.buildingId);
    if (event.paymentMethod && event.paymentMethod->resource) books.Pay({AwardType::money, event.paymentMethod->resource->count});
    // A new record, so the guest list starts empty.
    parties[partyId] = {.timeleft = books.now + event.time};
  }
};

// A guest who needn't be a friend. Each place has its price.
struct HireBot {
  int eventId = 0;
  std::string type;

  template <class Fields>
  void Describe(Fields& f) {
    f("eventId", eventId, Required);
    f("type", type, Required);
  }

  void Do(Books& books) {
    if (type != "event") throw Refusal("nobody can be hired for " + type, Refusal::wrongData);
    auto& party = RunningParty(books, eventId);
    auto& slots = books.tables.Event(eventId).slots;
    // The guests already there give the index of the next place: the third guest pays the cost of
    // slots[2].
    size_t place = party.friends.size();
    // Keeps that index within the event's slots as well as under the general limit.
    if (place >= std::min(slots.size(), Party::mostGuests)) throw Refusal("all places are taken");
    books.Pay({AwardType::cash, slots[place].cost});
    party.friends.push_back(PlayerID::BOT);
  }
};

// Everybody who is there leaves something, the player too.
struct FinishEvent {
  int partyId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("partyId", partyId, Required);
  }

  Json::Object Do(Books& books) {
    constexpr int money = 727;
    auto& parties = Parties::Of(books);
    auto party = parties.find(partyId);
    if (party == parties.end()) throw Refusal("there has been no such party");
    // No allowance here, unlike in RunningParty: the end must really have come.
    books.CheckOver(party->second.timeleft);
    books.Pay({AwardType::energy, 1});
    // A copy, because the counts are multiplied below and the tables must keep theirs.
    std::vector<DbResource> loot = books.tables.Action(money + books.Seniority()).awards;
    auto& star = books.tables.Event(partyId).bonus;
    if (star && star->resource) loot.push_back(*star->resource);
    // Guests not yet entered in the party are taken in now, or they would be missing from the
    // loot.
    size_t guests = party->second.friends.size() + TakeUnreadGuests(books, partyId);
    // The player is the one added after the limit: with two guests each count is tripled, with
    // none it stays as it is.
    for (auto& one : loot) one.count *= int(std::min(guests, Party::mostGuests)) + 1;
    // Only now, as the guest list was still needed above. Once it is gone, the same party can't be
    // paid out twice.
    parties.erase(party);
    return books.Award(loot);
  }
};

}  // namespace

static const Joins clubs({.methods = [](Methods& methods) {
  methods.Add<StartEvent>("Event\\StartEvent");
  methods.Add<HireBot>("HireBot");
  methods.Add<FinishEvent>("Event\\FinishEvent");
}});

}  // namespace practice
