/*
 * Sells scratch cards for lotteries that belong to promotions. BuyScratchCard draws everything
 * that a card holds at the moment of buying; ScratchSlot merely opens fields, and GetCardAwards
 * gives the awards and makes room for the next card. CardBooks remembers for each lottery what has
 * been drawn, so that a prize comes once and the cards end with the pool. TellOfCards puts the
 * player's standing into the promotion's record, and IsAllWon tells when a promotion has nothing
 * left to win.
 */
#include <algorithm>
#include <random>

#include "practice/actions/Actions.h"

namespace practice {

namespace {

// How cards are drawn, as the record of their promotion says. Awards are actions.
struct Lottery {
  // The ids must all differ and none may be 0: a drawn id is taken out wherever it occurs, the end
  // is known by comparing the counts of drawn and pool, and 0 marks an empty field.
  std::vector<int> pool;
  int mainPrize = 0, notBeforeCard = 1;
  // The price is the id of an action whose needed resources are paid, not an amount.
  int freeCards = 0, cardPrice = 0;
  // There must be at least as many slots as awards, or Draw would cut off awards that it has
  // already noted as drawn.
  int slots = 1, awardsOfACard = 1;

  template <class Fields>
  void Describe(Fields& f) {
    f("pool", pool, Required);
    f("mainPrize", mainPrize, Required);
    f("notBeforeCard", notBeforeCard);
    f("freeCards", freeCards);
    f("cardPrice", cardPrice, Required);
    f("slots", slots, Required);
    f("awardsOfACard", awardsOfACard, Required);
  }
};

struct Slot {
  int award = 0;  // none in an empty one
  bool isScratched = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("award", award);
    f("isScratched", isScratched);
  }
};

struct Card {
  int id = 0;
  std::vector<Slot> slots;

  template <class Fields>
  void Describe(Fields& f) {
    f("id", id);
    f("slots", slots);
  }
};

struct CardBooks {
  static constexpr const char* section = "scratchCardBooks";
  struct One {
    int cards = 0;           // so many have been had
    std::vector<int> drawn;  // and with them these awards
    std::vector<Card> held;  // one at most

    template <class Fields>
    void Describe(Fields& f) {
      f("cards", cards);
      f("drawn", drawn);
      f("held", held);
    }
  };
  Numbered<One> lotteries;

  template <class Fields>
  void Describe(Fields& f) {
    f("lotteries", lotteries);
  }
};

int LotteryIdIn(const Json::Object& record) { return Member<int>(Member<Json::Object>(record, "parameters"), "scratch_cards_lottery_id"); }

Lottery LotteryIn(const Json::Object& record) {
  Lottery lottery;
  ReadJson(*record.Find("lottery"), lottery);
  return lottery;
}

Lottery RunningLottery(Books& books, int id) {
  for (auto& [promotionId, record] : books.tables.Promotions()) {
    if (LotteryIdIn(record) != id) continue;
    auto own = books.player.promotions.all.find(promotionId);
    if (own != books.player.promotions.all.end() && own->second.state == "started") return LotteryIn(record);
  }
  throw Refusal("no such cards are to be had");
}

std::vector<Resource> PriceOf(const Books& books, const Lottery& lottery) {
  return Resource::CreateAll(books.tables.Action(lottery.cardPrice).needResources);
}

// The main prize waits until few others are left.
Card Draw(const Lottery& lottery, CardBooks::One& own, std::mt19937 dice) {
  std::vector<int> left = lottery.pool;
  std::erase_if(left, [&](int award) { return std::ranges::count(own.drawn, award); });
  // The card being drawn has the number cards + 1. With notBeforeCard 5 and two awards a card, the
  // fourth card leaves out the main prize while three awards are left, but with only two left it
  // may come early, so that the card is filled.
  if (own.cards + 1 < lottery.notBeforeCard && int(left.size()) > lottery.awardsOfACard) std::erase(left, lottery.mainPrize);
  std::ranges::shuffle(left, dice);
  left.resize(std::min(left.size(), size_t(lottery.awardsOfACard)));
  // Noted before the empty fields are added, since zeros among the drawn would spoil the
  // comparison with the size of the pool.
  own.drawn.insert(own.drawn.end(), left.begin(), left.end());
  // Fills up with zeros, which are the empty fields. The second shuffle spreads them; without it
  // the awards would always lie in front.
  left.resize(size_t(lottery.slots));
  std::ranges::shuffle(left, dice);
  Card card{.id = ++own.cards};
  for (int award : left) card.slots.push_back({award});
  return card;
}

Json AwardsOf(const Books& books, int action) {
  return WriteJson(action ? Resource::CreateAll(books.tables.Action(action).awards) : std::vector<Resource>());
}

Json WriteCard(const Books& books, const Lottery& lottery, const Card& card) {
  Json::Array slots;
  for (auto& slot : card.slots) {
    Json::Object one;
    one["awards"] = AwardsOf(books, slot.award);
    one["isScratched"] = slot.isScratched;
    one["isJackpot"] = slot.award == lottery.mainPrize;
    slots.push_back(one);
  }
  return MakeObject({{"scratchCardId", card.id}, {"slots", std::move(slots)}});
}

Json StatusOf(const Books& books, const Lottery& lottery, const CardBooks::One& own) {
  Json::Array awards;
  for (int action : lottery.pool) {
    // An award counts as dropped as soon as its card is bought, even while its field is covered.
    awards.push_back(MakeObject({{"awards", AwardsOf(books, action)}, {"isDropped", std::ranges::count(own.drawn, action) > 0}}));
  }
  return MakeObject({{"awardStatuses", std::move(awards)},
                     {"cardPrice", WriteJson(PriceOf(books, lottery))},
                     {"freeCardsLeft", std::max(0, lottery.freeCards - own.cards)}});
}

struct BuyScratchCard {
  int lotteryId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("lotteryId", lotteryId, Required);
  }

  Json::Object Do(Books& books) {
    auto lottery = RunningLottery(books, lotteryId);
    auto& own = books.player.sections.Of<CardBooks>().lotteries[lotteryId];
    if (!own.held.empty()) throw Refusal("the last card hasn't been handed in");
    if (own.drawn.size() == lottery.pool.size()) throw Refusal("everything is won");
    // The new card isn't counted yet: with one free card, the first is had at a count of 0 and
    // costs nothing, the second at 1 and is paid for.
    if (own.cards >= lottery.freeCards) {
      for (auto& price : PriceOf(books, lottery)) books.Pay(price);
    }
    // Draw also raises the count and notes the awards, so the status has to be written after it.
    own.held = {Draw(lottery, own, books.Dice())};
    return MakeObject({{"scratchCard", WriteCard(books, lottery, own.held.front())}, {"lotteryStatus", StatusOf(books, lottery, own)}});
  }
};

struct OfCard {
  int scratchCardId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("scratchCardId", scratchCardId, Required);
  }

  // Two lotteries may count alike, but only one runs at a time.
  std::vector<Card>& Held(Books& books) const {
    for (auto& [id, own] : books.player.sections.Of<CardBooks>().lotteries) {
      // The list returned is never empty, so callers may take its front.
      if (!own.held.empty() && own.held.front().id == scratchCardId) return own.held;
    }
    throw Refusal("the player doesn't hold that card");
  }
};

struct ScratchSlot : OfCard {
  int slotIndex = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfCard::Describe(f);
    f("slotIndex", slotIndex, Required);
  }

  void Do(Books& books) {
    auto& slots = Held(books).front().slots;
    if (slotIndex < 0 || slotIndex >= int(slots.size())) throw Refusal("the card has no such field", Refusal::wrongData);
    if (std::exchange(slots[size_t(slotIndex)].isScratched, true)) throw Refusal("that field is open already");
  }
};

struct GetCardAwards : OfCard {
  void Do(Books& books) {
    auto& held = Held(books);
    if (!std::ranges::all_of(held.front().slots, &Slot::isScratched)) throw Refusal("some fields are still covered");
    for (auto& slot : held.front().slots) {
      if (!slot.award) continue;
      for (auto& award : Resource::CreateAll(books.tables.Action(slot.award).awards)) books.Give(award);
    }
    // The awards stay among the drawn, so they don't come again.
    held.clear();
  }
};

// A prize that the tables no longer know gives way to one that hasn't been drawn yet, or to the last one if all have been.
void ReplaceUnknown(Books& books) {
  auto isKnown = [&actions = books.tables.Of<DbActions>().actions](int award) {
    return std::ranges::count(actions, award, &DbAction::id) > 0;
  };
  for (auto& [promotionId, record] : books.tables.Promotions()) {
    if (!record.Find("lottery")) continue;
    auto& own = books.player.sections.Of<CardBooks>().lotteries[LotteryIdIn(record)];
    auto pool = LotteryIn(record).pool;
    // Keeps the drawn a part of the pool, so that their counts can still be compared.
    std::erase_if(own.drawn, [&](int award) { return !std::ranges::count(pool, award); });
    for (auto& card : own.held) {
      for (auto& slot : card.slots) {
        if (!slot.award || isKnown(slot.award)) continue;
        // Searches from the end of the pool: with the pool 7, 8, 9 and 9 drawn, the first unknown
        // prize becomes 8 and the next one 7.
        auto left = std::ranges::find_if(pool.rbegin(), pool.rend(), [&](int award) { return !std::ranges::count(own.drawn, award); });
        slot.award = left == pool.rend() ? pool.back() : *left;
        // When all have been drawn, the last of the pool is noted already, and a second note would
        // make the count wrong.
        if (left != pool.rend()) own.drawn.push_back(*left);
      }
    }
  }
}

// Whoever was late with a card when its promotion ended gets what was on it all the same.
void HandInLateCards(Books& books) {
  for (auto& [promotionId, record] : books.tables.Promotions()) {
    auto promotion = books.player.promotions.all.find(promotionId);
    if (!record.Find("lottery") || promotion == books.player.promotions.all.end() || promotion->second.state != "failed") continue;
    auto& held = books.player.sections.Of<CardBooks>().lotteries[LotteryIdIn(record)].held;
    // The cards are taken out of the books as they are paid, so the next start finds none to pay
    // again. It doesn't matter which fields were open.
    for (auto& card : std::exchange(held, {})) {
      for (auto& slot : card.slots) {
        if (!slot.award) continue;
        for (auto& award : Resource::CreateAll(books.tables.Action(slot.award).awards)) books.player.waitingAwards.push_back(award);
      }
    }
  }
}

void TellOfCards(const Books& books, int, Json::Object& record) {
  if (!record.Find("lottery")) return;
  auto lottery = LotteryIn(record);
  auto own = books.player.sections.Of<CardBooks>().lotteries[LotteryIdIn(record)];
  Json::Array cards;
  for (auto& card : own.held) cards.push_back(WriteCard(books, lottery, card));
  record["scratch_cards"] = MakeObject({{"lotteryStatus", StatusOf(books, lottery, own)}, {"scratchCards", std::move(cards)}});
  record.Remove("lottery");
}

// Cards come back for whoever can still win something.
bool IsAllWon(const Books& books, int promotionId) {
  auto record = books.tables.Promotions().find(promotionId);
  if (IsAnyActive(books, {promotionId}) || record == books.tables.Promotions().end() || !record->second.Find("lottery")) return false;
  auto& own = books.player.sections.Of<CardBooks>().lotteries[LotteryIdIn(record->second)];
  // A card still held may have something to give, even when the whole pool has been drawn.
  return own.held.empty() && own.drawn.size() == LotteryIn(record->second).pool.size();
}

}  // namespace

static const Joins scratchCards({
    .methods =
        [](Methods& methods) {
          methods.Add<BuyScratchCard>("ScratchCards\\BuyScratchCard");
          methods.Add<ScratchSlot>("ScratchCards\\ScratchSlot");
          methods.Add<GetCardAwards>("ScratchCards\\GetCardAwards");
        },
    .onStart =
        [](Books& books) {
          // Comes first, because handing in looks up the action of each prize on a late card.
          ReplaceUnknown(books);
          HandInLateCards(books);
        },
    .promotion = TellOfCards,
    .promotionWaits = IsAllWon,
});

}  // namespace practice
