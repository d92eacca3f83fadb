/*
 * Carries requests for items and invitations to parties between the player and his neighbours,
 * both ways. What a neighbour wants enters `wishes` through the deed `ask` and leaves through
 * ResolveRequest. What the player sends goes into `asked`; for those who agree SendRequest plans
 * the deed `answer`, which moves a wish to `answered`, where it waits until ResolveRequest hands
 * over the item or seats the guest. The three lists lie in one section of the player, share one
 * counter for ids and lose outdated entries whenever Mailbox::Of is called.
 */
#include <fmt/format.h>

#include <algorithm>

#include "practice/Neighbours.h"
#include "practice/actions/Clubs.h"

namespace practice {

namespace {

// One asks the other for a thing, or to come to a party.
struct Wish {
  int id = 0, who = 0;  // the neighbour
  // ReadAbout and Ask set exactly one of the two. Type and Receive rely on that: without an itemId
  // they take the wish for an invitation.
  std::optional<int> itemId, eventId;
  int64_t time = 0;

  const char* Type() const { return itemId ? "request" : "event"; }

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id, Required);
    f("who", who, Required);
    f("itemId", itemId);
    f("eventId", eventId);
    f("time", time);
  }
};

struct Mailbox {
  static constexpr const char* section = "mailbox";

  // Counts for all the lists together, so an id names one wish whichever list it is in. It is
  // raised before use, so the first id is 1.
  int lastId = 0;
  std::vector<Wish> wishes;           // of neighbours
  std::vector<Wish> asked, answered;  // of the player: those without an answer, and those that somebody has said yes to
  Numbered<int64_t> lastAsked;        // on which day, by the neighbour

  template <class Fields>
  void Describe(Fields& f) {
    f("lastId", lastId);
    f("wishes", wishes);
    f("asked", asked);
    f("answered", answered);
    f("lastAsked", lastAsked);
  }

  // Clears out before it hands over, so no iterator or reference to a wish may be kept across
  // another call. A wish lasts four days and Books::patience from its `time`. One for an item that
  // the tables don't have goes at once.
  static Mailbox& Of(const Books& books) {
    constexpr int64_t last = 4 * day;  // as the game counts
    auto& mail = books.player.sections.Of<Mailbox>();
    auto isOver = [&](auto& wish) {
      bool isKnown = !wish.itemId || books.tables.HasItem(*wish.itemId);
      return !isKnown || wish.time + last + Books::patience < books.now;
    };
    for (auto* letters : {&mail.wishes, &mail.asked, &mail.answered}) std::erase_if(*letters, isOver);
    return mail;
  }
};

// Gives a copy, as erasing ends the life of what `found` points to. An id that isn't there gives
// an empty result, so an id that the game sends twice has no effect the second time.
std::optional<Wish> Take(std::vector<Wish>& wishes, int id) {
  auto found = std::ranges::find(wishes, id, &Wish::id);
  if (found == wishes.end()) return {};
  Wish wish = *found;
  wishes.erase(found);
  return wish;
}

Json::Object About(const Wish& wish) {
  Json::Object about;
  if (wish.itemId) about["itemId"] = *wish.itemId;
  if (wish.eventId) about["eventId"] = *wish.eventId;
  return about;
}

// `who` is the key for the neighbour's id, which differs by direction: `game_player_id` for those
// who ask, `game_friend_id` for those who have answered.
Json::Object Write(const std::vector<Wish>& wishes, const char* who) {
  Json::Object all;
  for (auto& wish : wishes) {
    Json::Object record = About(wish);
    record["type"] = wish.Type();
    record[who] = wish.who;
    record["createdAt"] = wish.time;
    all[std::to_string(wish.id)] = std::move(record);
  }
  return all;
}

// Wishes in `asked` are left out here; the game hears of them again when they are answered.
void WriteRequests(const Books& books, Json::Object& answer) {
  auto& mail = Mailbox::Of(books);
  answer["requests"] = Write(mail.wishes, "game_player_id");
  answer["requestsAccepted"] = Write(mail.answered, "game_friend_id");
}

void Push(Books& books, const char* type, const Wish& wish) {
  Json::Object message;
  message["type"] = type;
  message["request_id"] = wish.id;
  message["friend_id"] = wish.who;
  message["subtype"] = wish.Type();
  message["adInfo"] = About(wish);
  message["createdAt"] = wish.time;
  books.pushes.emplace_back(std::move(message));
}

// Guests who have said yes count until their host has collected what they leave, even if he hears of them when it is over.
Party* PartyThatWaits(const Books& books, int eventId) {
  auto& parties = Parties::Of(books);
  auto party = parties.find(eventId);
  return party == parties.end() ? nullptr : &party->second;
}

// Here `timeleft` is the moment of the end. A party that ends at 1000 still counts as on while the
// clock is below 1000 plus patience.
bool IsPartyOn(const Books& books, int eventId) {
  auto* party = PartyThatWaits(books, eventId);
  return party && party->timeleft + Books::patience > books.now;
}

// Things that the player's own buildings make, and that aren't found by luck.
std::vector<int> ThingsThatHeMakes(const Books& books) {
  std::vector<int> things;
  for (auto& entity : books.player.entities) {
    for (auto& production : books.tables.ProductionsOf(entity.entityId)) {
      if (production.level > books.player.info.level) continue;
      for (auto& outcome : production.outcomingResources) {
        // A probability below zero means that no luck is involved, so an outcome with 0 is left
        // out as well.
        bool isThing = outcome.type == AwardType::item && !outcome.probabilityNeed && outcome.probability < 0;
        if (isThing && !std::ranges::count(things, outcome.itemId)) things.push_back(outcome.itemId);
      }
    }
  }
  return things;
}

// `ask`, `ask 105`, `ask party`. Mo and Bo have everything but guests.
void Ask(Books& books, const Neighbour& who, std::istream& rest) {
  constexpr int moAndBo = 2008;
  if (RelationTo(books, who) != Relation::Friend) return;
  std::string what;
  rest >> what;
  auto& mail = Mailbox::Of(books);
  Wish wish{.who = who.id, .time = books.now};
  auto things = ThingsThatHeMakes(books);
  // Without a word after `ask`, Mo and Bo invite to a party and the others pick a thing. With
  // three things Between gives an index from 0 to 2, and the check for an empty list keeps its
  // range valid. Whoever finds nothing to ask for leaves before an id is used up.
  if (what == "party" || (what.empty() && who.id == moAndBo)) wish.eventId = 1;
  else if (!what.empty()) wish.itemId = books.tables.Item(std::stoi(what)).id;
  else if (!things.empty()) wish.itemId = things[size_t(Deed::Between(books, who, 0, int(things.size()) - 1))];
  else return;
  wish.id = ++mail.lastId;
  mail.wishes.push_back(wish);
  if (wish.itemId) With(books.player, who.id).word = fmt::format("REQUEST_{}", Deed::Between(books, who, 1, 2));
  Push(books, "create", wish);
}

// `answer`: yes to what the player has asked of him first.
void Answer(Books& books, const Neighbour& who, std::istream&) {
  auto& mail = Mailbox::Of(books);
  // The earliest wish sent to him comes first, as SendRequest appends. One call settles one wish,
  // so three wishes need three planned answers.
  auto asked = std::ranges::find(mail.asked, who.id, &Wish::who);
  if (asked == mail.asked.end()) return;
  // Taken out before the party is looked up: an invitation to a party that is gone disappears from
  // `asked` without a push.
  Wish answer = *Take(mail.asked, asked->id);
  if (answer.eventId && !PartyThatWaits(books, *answer.eventId)) return;
  // The time in which the player can collect runs from the answer, not from the day he asked.
  answer.time = books.now;
  mail.answered.push_back(answer);
  Push(books, "accept", answer);
}

const Deed ask("ask", Ask), answer("answer", Answer);

struct SendRequest {
  std::string type, notificationText;
  std::vector<int> recipients;
  Json::Object about;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type, Required);
    f("recipients", recipients, Required);
    f("adinfo", about, Required);
    f("notificationText", notificationText);
  }

  void Do(Books& books) {
    Wish wish{.time = books.now};
    ReadAbout(wish);
    if (wish.itemId) books.tables.Item(*wish.itemId);
    else if (!IsPartyOn(books, *wish.eventId)) return;  // it has ended while the player chose whom to invite
    auto& mail = Mailbox::Of(books);
    for (int id : recipients) {
      auto& who = Neighbour::Of(id);
      if (RelationTo(books, who) != Relation::Friend) continue;  // he has left while the player chose
      // One Wish serves all recipients: id and neighbour are overwritten before each copy, while
      // the thing and the time stay the same.
      wish.id = ++mail.lastId;
      wish.who = id;
      mail.asked.push_back(wish);
      mail.lastAsked[id] = books.Today();
      // An answerAfter of 5 means five seconds; 0 means that the neighbour has no time of his own,
      // and gets one between 20 and 90 seconds.
      int seconds = who.answerAfter > 0 ? who.answerAfter : Deed::Between(books, who, 20, 90);
      if (SaysYes(books, who, wish)) Deed::Plan(books, who, "answer", seconds);
    }
  }

  // Any type but `request` is read as an invitation. Because a missing id throws here, Do can rely
  // on eventId wherever itemId is empty, and nothing has been sent yet.
  void ReadAbout(Wish& wish) const {
    bool isItem = type == "request";
    auto* json = about.Find(isItem ? "itemId" : "eventId");
    int id = 0;
    if (!json || !json->Get(id)) throw Refusal("nobody knows what is asked for", Refusal::wrongData);
    (isItem ? wish.itemId : wish.eventId) = id;
  }

  // Two in three do.
  static bool SaysYes(const Books& books, const Neighbour& who, const Wish& wish) {
    // Wishes 7 and 8 can bring a yes, 9 can't. A no isn't announced: SendRequest simply plans no
    // answer.
    return IsAwake(books, who) && who.answer == Neighbour::Answer::Yes && wish.id % 3 != 0;
  }
};

// What the player has sent, taken, or left lying for too long.
struct ResolveRequest {
  std::vector<int> accepted, granted, expired;
  std::optional<std::vector<int>> declined;

  template <class Fields>
  void Describe(Fields& f) {
    f("accepted", accepted);
    f("granted", granted);
    f("expired", expired);
    f("declined", declined);
  }

  Json::Object Do(Books& books) {
    auto& mail = Mailbox::Of(books);
    std::vector<int> helped, received;
    for (int id : accepted) {
      auto wish = Take(mail.wishes, id);
      if (!wish) continue;
      helped.push_back(id);
      ThankFor(books, *wish);
    }
    for (int id : granted) {
      auto answer = Take(mail.answered, id);
      // The answer has left the list even if Receive fails, as it does when the party is full or
      // gone. The id is then missing from `granted`, which tells the game that nothing came of it.
      if (answer && Receive(books, *answer)) received.push_back(id);
    }
    for (int id : expired) Take(mail.answered, id);
    return MakeObject({{"accepted", WriteJson(helped)}, {"granted", WriteJson(received)}});
  }

  // In words at the next visit, and with a helping hand the same day.
  static void ThankFor(Books& books, const Wish& wish) {
    // Find instead of Of, so that a wish from somebody who isn't in the table is settled without a
    // Refusal.
    auto* who = Neighbour::Find(wish.who);
    if (!who) return;
    With(books.player, who->id).word = fmt::format("THANKS_{}", Deed::Between(books, *who, 1, 2));
    Deed::Plan(books, *who, "help", Deed::Between(books, *who, 300, 1800));
  }

  static bool Receive(Books& books, const Wish& answer) {
    // The comma gives the item first and then returns true; an item always counts as received.
    if (answer.itemId) return books.Give(ItemResource(*answer.itemId, 1)), true;
    auto* party = PartyThatWaits(books, *answer.eventId);
    if (!party || party->friends.size() >= Party::mostGuests) return false;
    party->friends.push_back(answer.who);
    return true;
  }
};

struct GetRequests {
  Json::Object Do(Books& books) {
    Json::Object answer;
    WriteRequests(books, answer);
    return answer;
  }
};

}  // namespace

// Returns how many guests were removed. A wish for an item has an empty eventId, which equals no
// number, so it stays.
size_t TakeUnreadGuests(Books& books, int eventId) {
  return std::erase_if(Mailbox::Of(books).answered, [eventId](auto& answer) { return answer.eventId == eventId; });
}

static const Joins mailbox({
    .methods =
        [](Methods& methods) {
          methods.Add<SendRequest>("Request\\SendRequest");
          methods.Add<ResolveRequest>("Request\\ResolveRequest");
          methods.Add<GetRequests>("Request\\GetRequests");
        },
    .profile =
        [](const Books& books, Json::Object& profile) {
          WriteRequests(books, profile);
          Json::Array asked;
          for (auto& [id, lastDay] : Mailbox::Of(books).lastAsked) {
            // Entries of earlier days remain in lastAsked but aren't listed, so a neighbour drops
            // off this list when the day changes.
            if (lastDay == books.Today()) asked.emplace_back(id);
          }
          profile["requestedPlayers"] = std::move(asked);
        },
});

}  // namespace practice
