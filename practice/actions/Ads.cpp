#include "practice/actions/Actions.h"

namespace practice {

namespace {

constexpr int filmAtTheWheel = 750;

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
    auto& player = books.player;
    auto& energies = player.info.energies;
    if (placement == 1) return Reward(books, player.ads.luckyWheel, Resource::Create(books.tables.Action(filmAtTheWheel).awards.at(0)));
    if (placement == 2) return Reward(books, player.ads.energy, {AwardType::energy, energies.basic.restoreCountByWatchingAd});
    if (placement == 3) {
      return Reward(books, player.ads.expeditionEnergy, {AwardType::expedition_energy, energies.expedition.restoreCountByWatchingAd});
    }
    throw Refusal("nothing is given for that");
  }

  Json::Object Reward(Books& books, AdPlacement& ads, const Resource& energy) {
    if (ads.currentAds.count <= 0) throw Refusal("that was enough for now");
    --ads.currentAds.count;
    if (!ads.currentAds.timer) ads.currentAds.timer = books.now + ads.settings.timeout;
    auto answer = books.Award({energy});
    answer["current_ads"] = WriteJson(ads.currentAds);
    return answer;
  }
};

}  // namespace

static const Joins ads({
    .methods = [](Methods& methods) { methods.Add<ShowAd>("ShowAd"); },
    .times = {"timer"},
});

}  // namespace practice
