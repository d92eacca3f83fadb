/*
 * Keeps track of how far the player has come in each promotion and hands out what promotions give
 * and sell. What a promotion is comes from its record in the tables, and what the player has done
 * in it from his books; the promotion's id joins the two. Calls move a promotion forward through
 * the states until it is finished or failed, and other features hear of that through their hooks
 * in Joins. At the start the books are first brought into line with the tables and the clock, and
 * the profile shows what is on offer.
 */
#include <algorithm>
#include <climits>

#include "practice/actions/Chests.h"

namespace practice {

namespace {

// The game knows these states, in this order. What is over stays over.
constexpr std::string_view states[] = {"waitToStart", "showed", "started", "finished", "failed"};

// The place in the list is the rank, so states can be compared: "started" is 2, and from
// "finished", 3, on a promotion is over. A state that isn't in the list is refused.
size_t Rank(std::string_view state) {
  auto found = std::ranges::find(states, state);
  if (found == std::end(states)) throw Refusal("a promotion has no such state", Refusal::wrongData);
  return size_t(found - states);
}
bool IsOver(const PromotionBooks::One& promotion) { return Rank(promotion.state) >= Rank("finished"); }

struct OfPromotion : AboutPromotion {
  PromotionBooks::One& Own(Books& books) const {
    // Called for its refusal: without it the next line would make an entry for a promotion that
    // doesn't exist.
    Record(books);
    auto& own = books.player.promotions.all[promotionId];
    if (IsOver(own)) throw Refusal("that promotion is over");
    return own;
  }
};

// Callers set the new state first, so a feature that looks into the books finds the promotion over
// already.
void TellThatIsOver(Books& books, int id) {
  for (auto& feature : Joins::All()) {
    if (feature.promotionOver) feature.promotionOver(books, id);
  }
}

// Its quests are withdrawn.
void Fail(Books& books, const Json::Object& record, PromotionBooks::One& own) {
  own.state = "failed";
  int id = Member<int>(record, "id");
  TellThatIsOver(books, id);
  for (auto& feature : Joins::All()) {
    if (feature.promotionFailed) feature.promotionFailed(books, id);
  }
  // Only running and failed quests go. Those in the list of complete ones stay there, and Begin
  // goes on refusing them.
  auto& quests = books.player.quests;
  for (auto& quest : Member<std::vector<Json::Object>>(record, "quests")) {
    auto isIt = [id = Member<int>(quest, "id")](auto& book) { return book.id == id; };
    std::erase_if(quests.active, isIt);
    std::erase_if(quests.failed, isIt);
  }
}

struct PromotionState : OfPromotion {
  std::string state;

  template <class Fields>
  void Describe(Fields& f) {
    OfPromotion::Describe(f);
    f("state", state, Required);
  }

  void Do(Books& books) {
    auto& own = Own(books);
    // The same state may be sent again while the promotion runs; only a lower one is refused.
    if (Rank(state) < Rank(own.state)) throw Refusal("a promotion doesn't go back");
    if (state == "finished" && !IsAwardTaken(books)) throw Refusal("its award hasn't been taken yet");
    // Has to look at the old state before it is overwritten: a second "started" brings no more
    // chests.
    if (state == "started" && own.state != state) GiveChests(books);
    own.state = state;
    // Happens once, as Own refuses any further call for a promotion that has failed.
    if (state == "failed") Fail(books, Record(books), own);
    if (state == "finished") TellThatIsOver(books, promotionId);
  }

  void GiveChests(Books& books) const {
    for (auto& chest : Member<std::vector<Json::Object>>(Member<Json::Object>(Record(books), "parameters"), "freeChests")) {
      GiveFreeChests(books, Member<int>(chest, "chestId"), Member<int>(chest, "count"));
    }
  }

  // What the store sells has been credited with the payment, and ends the promotion.
  bool IsAwardTaken(const Books& books) const {
    // Without awards there is nothing to wait for. Otherwise one that the store sells must have
    // been counted by CountAward; awards that aren't for sale don't help here, as their promotion
    // ends through GetAward with stop.
    auto awards = Member<std::vector<int>>(Record(books), "awards");
    auto isSold = [&](int id) {
      auto& ever = books.player.promotions.awardsEver;
      auto count = ever.find(id);
      return books.tables.Action(id).iap && count != ever.end() && count->second > 0;
    };
    return awards.empty() || std::ranges::any_of(awards, isSold);
  }
};

struct SetPromotionVar : OfPromotion {
  std::string name;
  Json value;

  template <class Fields>
  void Describe(Fields& f) {
    OfPromotion::Describe(f);
    f("name", name, Required);
    f("value", value, Required);
  }

  void Do(Books& books) {
    // These two belong to GetAward::Finish, which picks the award by the stage. Other names are
    // stored with whatever type the call sends; EndPromotionsInTime checks the types of those it
    // reads.
    if (name == "stage" || name == "stageRepeatCount") throw Refusal("the server counts the stages");
    Own(books).vars[name] = value;
  }
};

struct GetPromotionVar : OfPromotion {
  std::string name;

  template <class Fields>
  void Describe(Fields& f) {
    OfPromotion::Describe(f);
    f("name", name, Required);
  }

  Json::Object Do(Books& books) {
    auto* value = Own(books).vars.Find(name);
    // A variable that was never set is answered with an empty value, not refused.
    return MakeObject({{"var", value ? *value : Json()}});
  }
};

struct GiveStartGifts : OfPromotion {
  void Do(Books& books) {
    auto& own = Own(books);
    // Sets the mark and reads the old one in a single step. BringBack clears it along with the
    // rest, so a promotion that comes again has gifts to give again.
    if (std::exchange(own.hasStartGifts, true)) throw Refusal("its gifts have been given already");
    for (auto& gift : Member<std::vector<Resource>>(Record(books), "startGifts")) books.Give(gift);
  }
};

// Beside the awards of its stages a promotion may sell some, each of which its parameters name. It goes on after that.
bool Sells(const Json::Object& record, int awardId) {
  auto* parameters = ObjectIn(record, "parameters");
  // Parts that are missing or have another shape are passed over, as the parameters differ from
  // promotion to promotion.
  for (auto* name : {"awards", "offers"}) {
    auto* list = parameters ? parameters->Find(name) : nullptr;
    auto* offers = list ? list->As<Json::Array>() : nullptr;
    if (!offers) continue;
    for (auto& json : *offers) {
      auto* offer = json.As<Json::Object>();
      if (!offer) continue;
      // An actionId goes before the offer's own id: with actionId 40 and id 3 the offer sells
      // award 40. Without one, the id counts only if the type is "award".
      bool isAward = offer->Find("actionId") || Member<std::string>(*offer, "type") == "award";
      if (isAward && Member<int>(*offer, offer->Find("actionId") ? "actionId" : "id") == awardId) return true;
    }
  }
  return false;
}

// Gives an award that isn't sold for real money. The claim on the promotion comes first, then the
// limits, then the price, and the award itself last, so that a refusal at one of these steps means
// nothing is handed out.
struct GetAward {
  int awardId = 0;
  std::optional<int> promotionId;
  bool stop = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("award_id", awardId, Required);
    f("promotion_id", promotionId);
    f("stop", stop);
  }

  Json::Object Do(Books& books) {
    auto& action = books.tables.Action(awardId);
    if (action.iap) throw Refusal("that award is sold in the store");
    if (promotionId) Claim(books, OfPromotion{{*promotionId}});
    CountAward(books, action, false);
    books.Pay(action.needResources);
    return books.Award(Resource::CreateAll(action.awards));
  }

  void Claim(Books& books, const OfPromotion& call) const {
    // A sold award leaves the stage as it is; it only needs a promotion that has begun and isn't
    // over.
    if (!Sells(call.Record(books), awardId)) return Finish(books, call);
    if (call.Own(books).state == "waitToStart") throw Refusal("that promotion hasn't begun");
  }

  // The award belongs to the stage that the player has reached. The next stage begins, or the promotion is over.
  void Finish(Books& books, const OfPromotion& call) const {
    auto& own = call.Own(books);
    auto awards = Member<std::vector<int>>(call.Record(books), "awards");
    int stage = Member<int>(own.vars, "stage");
    // With awards 70, 71, 72 and stage 1 only 71 can be taken, and the stage becomes 2. Taking 72
    // leaves the stage at 2 and raises stageRepeatCount, so the last award can be earned over and
    // over.
    if (stage >= int(awards.size()) || awards[size_t(stage)] != awardId) throw Refusal("that isn't the award of this stage");
    if (!Member<bool>(own.vars, "canTakeAward")) throw Refusal("its goal isn't reached yet");
    // The goal has to be reached anew for the next award.
    own.vars.Remove("canTakeAward");
    bool isLast = stage + 1 == int(awards.size());
    // With stop the promotion ends at whatever stage it is, and the stage isn't counted on.
    if (stop) own.state = "finished", TellThatIsOver(books, call.promotionId);
    else if (isLast) own.vars["stageRepeatCount"] = Member<int>(own.vars, "stageRepeatCount") + 1;
    else own.vars["stage"] = stage + 1;
  }
};

// Null if the practice world doesn't offer it any more.
const Json::Object* RecordOf(const Books& books, int id) {
  auto offer = books.tables.Promotions().find(id);
  return offer == books.tables.Promotions().end() ? nullptr : &offer->second;
}

template <class T>
T Parameter(const Json::Object& record, std::string_view name) {
  return Member<T>(Member<Json::Object>(record, "parameters"), name);
}

// Read today's counts through here and not from the books directly, since this is where those of
// an earlier day are cleared. It changes the player's books although books is const.
Numbered<int>& AwardsToday(const Books& books) {
  auto& own = books.player.promotions;
  if (books.IsNewDay(own.day)) own.awardsToday.clear();
  return own.awardsToday;
}

// Some come only when others are over, from the next start on.
bool HasItsTurn(const PromotionBooks& own, const Json::Object& record) {
  // Without an "after" list it is true at once. A promotion that failed counts as over too, but
  // one that the player has no entry for does not.
  return std::ranges::all_of(Member<std::vector<int>>(record, "after"), [&](int id) {
    auto before = own.all.find(id);
    return before != own.all.end() && IsOver(before->second);
  });
}

// Builds the part of the profile about promotions. The states of all that the tables offer are
// listed, also of those that are over, while only those that may run now come with record and
// variables.
Json::Object PromotionsOf(const Books& books) {
  auto& own = books.player.promotions;
  Json::Object available, vars, byState, promotionQuests;
  for (auto state : states) byState[state] = Json::Object();
  for (auto& [id, record] : books.tables.Promotions()) {
    auto found = own.all.find(id);
    // A copy, or a fresh one if the player has none: looking at the profile makes no entry in the
    // books.
    auto promotion = found == own.all.end() ? PromotionBooks::One() : found->second;
    std::string key = std::to_string(id);
    // Has to come before the line that skips promotions, or the game wouldn't learn which are
    // over.
    if (promotion.state != "waitToStart") (*byState[promotion.state].As<Json::Object>())[key] = true;
    auto waits = [&](auto& feature) { return feature.promotionWaits && feature.promotionWaits(books, id); };
    if (IsOver(promotion) || !HasItsTurn(own, record) || std::ranges::any_of(Joins::All(), waits)) continue;
    // Features write into this copy, and the record in the tables stays as it is.
    Json::Object offered = record;
    offered["isStartGiftsGiven"] = promotion.hasStartGifts;
    for (auto& feature : Joins::All()) {
      if (feature.promotion) feature.promotion(books, id, offered);
    }
    // The feature puts its quests into the record, but the game gets them in a list of their own,
    // by promotion.
    if (auto* quests = offered.Find("promotion_quests")) {
      promotionQuests[key] = *quests;
      offered.Remove("promotion_quests");
    }
    available[key] = offered;
    vars[key] = promotion.vars;
  }
  byState.Remove("waitToStart");
  Json::Object awards, section;
  awards["today"] = Json(AwardsToday(books));
  awards["total"] = Json(own.awardsEver);
  section["available"] = available;
  section["vars"] = vars;
  section["states"] = byState;
  section["promotion_quests"] = promotionQuests;
  section["awards"] = awards;
  section["backlog"] = Json::Parse(R"({"last_quest_promotion": 0,
                                       "limit": {"QUEST_PROMOTION_DELAY": 86400, "ACTIVE_PROMOTIONS_LIMIT": 3, "QUEST_PROMOTIONS_LIMIT": 1}})");
  return section;
}

// What can't be read is as if it had never been written; the game sets another end.
template <class T>
void ForgetUnlessA(Json::Object& vars, std::string_view name) {
  try {
    // Read only to see whether it throws; the value isn't used.
    Member<T>(vars, name);
  } catch (const DataError& error) {
    Log::Warning("A promotion's books held something strange: {}", error.what());
    vars.Remove(name);
  }
}

// Some come again: so many seconds after their end they are as new, but for what they remember.
void BringBack(Books& books) {
  for (auto& [id, own] : books.player.promotions.all) {
    auto* record = RecordOf(books, id);
    auto pause = record ? Member<int64_t>(*record, "comesBackAfter") : 0;
    auto end = Member<int64_t>(own.vars, "endTime");
    // With an end at 1000 and a pause of 500 it comes back from 1501 on. One without a pause or an
    // end time stays over.
    if (!pause || !end || !IsOver(own) || end + pause >= books.now) continue;
    // Puts a new entry in place of the old, with state, gifts and sales as at first; only the
    // variables named in "remembers" are carried over.
    auto before = std::exchange(own, {}).vars;
    for (auto& name : Member<std::vector<std::string>>(*record, "remembers")) {
      if (auto* value = before.Find(name)) own.vars[name] = *value;
    }
  }
}

// Which ran out while the player was away.
void EndPromotionsInTime(Books& books) {
  // A list of open promotions is used up once. Those it doesn't name become finished, but an entry
  // that exists already is left as it is.
  if (auto open = std::exchange(books.player.promotions.open, std::nullopt)) {
    for (auto& [id, record] : books.tables.Promotions()) {
      if (!std::ranges::count(*open, id)) books.player.promotions.all.try_emplace(id, PromotionBooks::One{.state = "finished"});
    }
  }
  // Has to come first: Rank, and with it IsOver, throws on an unknown state.
  std::erase_if(books.player.promotions.all, [](auto& one) { return std::ranges::find(states, one.second.state) == std::end(states); });
  // The loops below read these variables as numbers and a flag, and a wrong type there would throw
  // in the middle of the start.
  for (auto& [id, own] : books.player.promotions.all) {
    for (auto* count : {"endTime", "stage", "stageRepeatCount"}) ForgetUnlessA<int64_t>(own.vars, count);
    ForgetUnlessA<bool>(own.vars, "canTakeAward");
  }
  for (auto& [id, own] : books.player.promotions.all) {
    auto* record = RecordOf(books, id);
    if (!record || own.state != "started") continue;
    int stage = Member<int>(own.vars, "stage"), stages = int(Member<std::vector<int>>(*record, "awards").size());
    if (stages > 0 && stage >= stages) own.state = "finished", TellThatIsOver(books, id);  // it has fewer than before
    // An award that is ready to be taken keeps the promotion alive past its end.
    if (IsOver(own) || Member<bool>(own.vars, "canTakeAward")) continue;
    // Without an end time the present stands in for it, and as now isn't before now, the promotion
    // goes on.
    bool hasEnded = Member<int64_t>(own.vars, "endTime", books.now) < books.now;
    if (hasEnded && !Parameter<bool>(*record, "no_endtime_validation")) Fail(books, *record, own);
  }
  // Comes last, so that a promotion that has just failed can return in the same start if its pause
  // is over as well.
  BringBack(books);
}

}  // namespace

// Refuses where RecordOf gives null, for calls that can't go on without a record.
const Json::Object& AboutPromotion::Record(const Books& books) const {
  auto* record = RecordOf(books, promotionId);
  if (!record) throw Refusal("there is no such promotion");
  return *record;
}

void CountAward(Books& books, const DbAction& action, bool isPaidFor) {
  auto& own = books.player.promotions;
  // Compares the count from before this award: with a limit of 1 the first sees 0 and passes, the
  // second sees 1 and doesn't.
  bool isTooOften = AwardsToday(books)[action.id]++ >= action.limit;
  // The |= makes sure that this count rises too; a || would skip it once the daily limit is
  // reached.
  isTooOften |= own.awardsEver[action.id]++ >= action.limitTotal;
  if (isTooOften && !isPaidFor) throw Refusal("that award can't be had again yet");
}

// Also just after the end: the player had it in his hand.
ShopOffer TakeOffer(Books& books, int promotion, const std::string& type, int id) {
  auto* record = RecordOf(books, promotion);
  auto& own = books.player.promotions.all[promotion];
  if (!record || own.state == "waitToStart") throw Refusal("that promotion hasn't begun");
  for (auto& json : Parameter<std::vector<Json::Object>>(*record, "offers")) {
    if (Member<std::string>(json, "type") != type || Member<int>(json, "id") != id) continue;
    ShopOffer offer;
    ReadJson(json, offer);
    // Sales are counted by type and id together, as "award 7", because ids of different types may
    // be alike. An offer without a limit is as good as endless. Nothing is paid or given here;
    // that is left to the caller.
    if (++own.sold[type + " " + std::to_string(id)] > offer.limit.value_or(INT_MAX)) throw Refusal("that is sold out");
    return offer;
  }
  throw Refusal("that promotion doesn't sell it");
}

// Active means "showed" or "started". False for an empty list and for a promotion the player has
// no entry for.
bool IsAnyActive(const Books& books, const std::vector<int>& promotions) {
  return std::ranges::any_of(promotions, [&own = books.player.promotions.all](int id) {
    auto found = own.find(id);
    return found != own.end() && found->second.state != "waitToStart" && !IsOver(found->second);
  });
}

// The share of the price that is left to pay: a discount of 0.25 gives 0.75, and 1 means no sale.
// If several sales have started, the first in the books decides.
float LandPriceShare(const Books& books) {
  for (auto& [id, own] : books.player.promotions.all) {
    auto* record = RecordOf(books, id);
    if (!record || own.state != "started") continue;
    if (Member<std::string>(*record, "type") == "expansionSale") return 1 - Parameter<float>(*record, "discount");
  }
  return 1;
}

static const Joins promotions({
    .methods =
        [](Methods& methods) {
          methods.Add<PromotionState>("Promotion\\PromotionState");
          methods.Add<SetPromotionVar>("Promotion\\SetPromotionVar");
          methods.Add<GetPromotionVar>("Promotion\\GetPromotionVar");
          methods.Add<GiveStartGifts>("Promotion\\GiveStartGifts");
          methods.Add<GetAward>("GetAward");
        },
    .onStart = EndPromotionsInTime,
    .profile = [](const Books& books, Json::Object& profile) { profile["promotions"] = PromotionsOf(books); },
});

}  // namespace practice
