#include <algorithm>

#include "practice/actions/Clubs.h"

namespace practice {

namespace {

constexpr int longestThought = 600;  // seconds that the question about the price may stay open

// Ends a timer for cash: of a house or a factory, of what a workshop makes, of a party, or of the pause between two steps of a building.
struct FlushTimer {
  std::string type;
  std::optional<int> eventId;
  int sceneId = 0, cash = 0;
  bool isFree = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("type", type);
    f("eventId", eventId);
    f("sceneId", sceneId, Required);
    f("cash", cash, Required);
    f("free_tutor", isFree, Required);
  }

  void Do(Books& books) {
    books.Standing(sceneId);
    if (type == "craft") return FlushCraft(books);
    if (type == "flushStepCd") return FlushPause(books);
    if (type == "flushEvent") return Flush(books, SpeedUpCostType::events, RunningParty(books, eventId.value_or(0)).timeleft);
    if (!type.empty()) throw Refusal("there is no such timer", Refusal::wrongData);
    auto& player = books.player;
    if (auto production = player.productions.find(sceneId); production != player.productions.end()) {
      return Flush(books, SpeedUpCostType::production, production->second.timeleft);
    }
    auto house = player.readyBuildings.find(sceneId);
    if (house == player.readyBuildings.end() || !house->second.timeleft) throw Refusal("no timer runs there");
    Flush(books, SpeedUpCostType::production, *house->second.timeleft);
  }

  // Everything behind the slot that is finished moves up.
  void FlushCraft(Books& books) {
    auto& slots = books.player.craft[sceneId];
    auto endsAfter = [&](int64_t time) { return std::ranges::find_if(slots, [time](auto& slot) { return slot.endTime > time; }); };
    auto running = endsAfter(books.now);
    bool isTooLittle = running != slots.end() && !isFree && cash < LeastPrice(books, SpeedUpCostType::craft, running->endTime);
    // The call may have waited while the work came to its end, so the player may have paid for what is ready here.
    if (running == slots.end() || isTooLittle) running = endsAfter(books.now - Books::longestWait);
    if (running == slots.end()) throw Refusal("the workshop rests");
    int64_t saved = std::max<int64_t>(running->endTime - books.now, 0);
    Flush(books, SpeedUpCostType::craft, running->endTime);
    for (auto later = running + 1; later != slots.end(); ++later) later->endTime -= saved;
  }

  void FlushPause(Books& books) {
    auto site = books.player.notReadyBuildings.find(sceneId);
    if (site == books.player.notReadyBuildings.end() || !site->second.cdTimeStep) throw Refusal("no pause runs there");
    // A new level comes in the game when its last star has landed.
    isFree = cash == 0 && books.tables.IsCooldownFree(books.player.info.level - 1);
    Flush(books, SpeedUpCostType::building_steps, *site->second.cdTimeStep);
  }

  static int LeastPrice(const Books& books, SpeedUpCostType kind, int64_t end) {
    return books.tables.SpeedUpCost(kind, end - books.now - Books::patience);
  }

  void Flush(Books& books, SpeedUpCostType kind, int64_t& end) {
    if (isFree && !books.player.isNew && kind != SpeedUpCostType::building_steps) throw Refusal("only the first tutorial gives that away");
    if (!isFree) {
      // The price falls while the player thinks it over and the call is on its way.
      if (cash < LeastPrice(books, kind, end)) throw Refusal("that is too little for it");
      if (cash > books.tables.SpeedUpCost(kind, end - books.now + longestThought)) throw Refusal("that is more than it costs");
      books.Pay({AwardType::cash, cash});
    }
    end = books.now;
  }
};

}  // namespace

static const Joins speedUp({.methods = [](Methods& methods) { methods.Add<FlushTimer>("FlushTimer"); }});

}  // namespace practice
