/*
 * Gives out free energy once a day and lets the player spend it on clearing things from the maps.
 * DamageEntity keeps the health that is left and the hidden bonus in the entity's adInfo, so the
 * work can be spread over several calls. TakeShare splits the bonus by the work done, and the last
 * blow adds the record's own bonus and removes the entity.
 */
#include "practice/actions/Actions.h"

namespace practice {

namespace {

// The day's free energy for expeditions.
struct DailyEnergy {
  static constexpr const char* section = "freeExpeditionEnergy";
  static constexpr int energy = 10;

  // With -1, Next is the start of day 0, so a new player needn't wait.
  int64_t takenOn = -1;

  int64_t Next(const Books& books) const { return books.StartOfDay(takenOn + 1); }

  template <class Fields>
  void Describe(Fields& f) {
    f("takenOn", takenOn);
  }
};

Json::Object DailySection(const Books& books) {
  int64_t next = books.player.sections.Of<DailyEnergy>().Next(books);
  return MakeObject(
      {{"next_free_energy_time", next}, {"award_energy_count", DailyEnergy::energy}, {"have_award_energy", next <= books.now}});
}

struct GetDailyEnergy {
  Json::Object Do(Books& books) {
    auto& daily = books.player.sections.Of<DailyEnergy>();
    books.CheckOver(daily.Next(books));
    // If the energy was last taken on day 4 and Today still says 4, day 5 is noted, and the next
    // comes on day 6. After a gap, Today is larger and counts, so missed days aren't made up for.
    daily.takenOn = std::max(books.Today(), daily.takenOn + 1);  // his midnight may come a little early by our clock
    Json::Object answer = books.Award(std::vector{Resource(AwardType::expedition_energy, DailyEnergy::energy)});
    answer["next_free_energy_time"] = daily.Next(books);
    return answer;
  }
};

// Whoever does half of the work gets half of what lies in it, and what can't be shared at the end.
std::vector<Resource> TakeShare(std::vector<Resource>& bonus, int work, int all) {
  std::vector<Resource> share;
  for (auto& resource : bonus) {
    // Rounds down and leaves the rest in the bonus: 1 of 3 work takes 1 of 5 coins, and the last 2
    // of 2 take the other 4. The first case also keeps an all of 0 from being a divisor.
    int count = work >= all ? resource.count : int(int64_t(resource.count) * work / all);
    if (count == 0) continue;
    share.push_back(resource);
    share.back().count = count;
    resource.count -= count;
  }
  std::erase_if(bonus, [](auto& resource) { return resource.count == 0; });
  return share;
}

struct DamageEntity {
  int sceneId = 0, energyCount = 0, activeQuestId = -1;
  std::string locationName;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("energyCount", energyCount, Required);
    f("locationName", locationName, Required);
    f("activeQuestId", activeQuestId);
  }

  Json::Object Do(Books& books) {
    auto& entity = books.Entity(sceneId);
    if (entity.location != locationName) throw Refusal("that stands somewhere else");
    auto& record = books.tables.Entity(entity.entityId);
    if (record.destroyPrice.empty()) throw Refusal("nobody can clear that away");
    int full = 0;
    for (auto& part : Resource::CreateAll(record.destroyPrice)) {
      // The energy in the price isn't paid here but becomes the full health, which is paid off
      // blow by blow.
      if (part.type == AwardType::expedition_energy) full = part.count;
      else books.Pay(part);
    }
    if (!entity.adInfo) entity.adInfo.emplace();
    auto& info = *entity.adInfo;
    // Without a health it hasn't been touched yet.
    int health = info.health.value_or(full);
    if (energyCount > health || (health > 0 && energyCount <= 0)) throw Refusal("that is more or less than it costs", Refusal::wrongData);
    books.Pay({AwardType::expedition_energy, energyCount});
    // Measured by the health that was left before this blow, not by the full one, since the bonus
    // has shrunk along with it. Of 100 coins and health 10, two blows of 5 take 50 each.
    auto share = TakeShare(info.destroyBonus, energyCount, health);
    info.health = health - energyCount;
    // Written down before Remove, because info refers into the entity.
    Json left = WriteJson(info.destroyBonus);
    if (*info.health == 0) {
      auto own = Resource::CreateAll(record.destroyBonus);
      share.insert(share.end(), own.begin(), own.end());
      books.Remove(sceneId);
    }
    Json::Object answer = books.Award(share);
    answer["awards_left"] = std::move(left);
    return answer;
  }
};

}  // namespace

static const Joins expeditions({
    .methods =
        [](Methods& methods) {
          methods.Add<GetDailyEnergy>("Expedition\\GetDailyEnergy");
          methods.Add<DamageEntity>("Entity\\DamageEntity");
        },
    .profile = [](const Books& books, Json::Object& profile) { profile["dailyExpeditionEnergy"] = DailySection(books); },
});

}  // namespace practice
