/*
 * Limits how often a film brings a reward and gives that reward out. Each placement keeps a count
 * of films left and a timer for the next one, stored in the player's section "showAd". Nothing
 * runs in the background: Ads::Of() first adds what has been regained by books.now, so ShowAd and
 * the profile both have to go through it.
 */
#include "game/rules/AdPlacement.h"
#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int filmAtTheWheel = 750;

struct Ads {
  static constexpr const char* section = "showAd";
  static constexpr int hour = 3600;
  // Each placement starts full with three films. The wheel regains one every 8 hours, the other
  // two one every hour.
  AdPlacement luckyWheel{{3, 8 * hour}, {.count = 3}}, energy{{3, hour}, {.count = 3}}, expeditionEnergy = energy;

  template <class Fields>
  void Describe(Fields& f) {
    f("luckyWheel", luckyWheel);
    f("energy", energy);
    f("expeditionenergy", expeditionEnergy);
  }

  static Ads& Of(const Books& books) {
    auto& ads = books.player.sections.Of<Ads>();
    for (auto* placement : {&ads.luckyWheel, &ads.energy, &ads.expeditionEnergy}) Regain(*placement, books.now);
    return ads;
  }

  static void Regain(AdPlacement& placement, int64_t now) {
    auto& [count, timer] = placement.currentAds;
    // If the time has been set back, the timer could lie far ahead, so the wait is cut to one
    // timeout at most.
    if (timer) timer = std::min(*timer, now + placement.settings.timeout);
    // Catches up on all the time that has passed. With one film left, the timer at 1000, a timeout
    // of 3600 and now 5000, the count becomes 2 and the timer 4600, then 3, and the timer is
    // cleared because the count is full.
    while (timer && *timer <= now) {
      ++count;
      *timer += placement.settings.timeout;
      if (count >= placement.settings.count) timer.reset();
    }
  }
};

// The player has watched an advertisement and gets some energy for it.
struct ShowAd {
  int provider = 0, placement = 0;
  std::string transactionId;

  template <class Fields>
  void Describe(Fields& f) {
    f("provider", provider, Required);
    f("transaction_id", transactionId, Required);
    f("placement", placement, Required);
  }

  Json::Object Do(Books& books) {
    auto& ads = Ads::Of(books);
    auto& energies = books.player.info.energies;
    // The wheel's reward is the first award of that action in the tables, while the other two read
    // their amounts from the player's energies.
    if (placement == 1) return Reward(books, ads.luckyWheel, Resource::Create(books.tables.Action(filmAtTheWheel).awards.at(0)));
    if (placement == 2) return Reward(books, ads.energy, {AwardType::energy, energies.basic.restoreCountByWatchingAd});
    if (placement == 3) {
      return Reward(books, ads.expeditionEnergy, {AwardType::expedition_energy, energies.expedition.restoreCountByWatchingAd});
    }
    throw Refusal("nothing is given for that");
  }

  Json::Object Reward(Books& books, AdPlacement& watched, const Resource& energy) {
    auto& [count, timer] = watched.currentAds;
    if (count <= 0) throw Refusal("that was enough for now");
    --count;
    // Only the first film starts the timer. Restarting it with each one would put off what is
    // already being regained.
    if (!timer) timer = books.now + watched.settings.timeout;
    auto answer = books.Award({energy});
    answer["current_ads"] = WriteJson(watched.currentAds);
    return answer;
  }
};

}  // namespace

static const Joins ads({
    .methods = [](Methods& methods) { methods.Add<ShowAd>("ShowAd"); },
    .profile = [](const Books& books, Json::Object& profile) { profile[Ads::section] = WriteJson(Ads::Of(books)); },
    .times = {"timer"},
});

}  // namespace practice
