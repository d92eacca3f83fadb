/*
 * Lets the player call ghosts and photograph them until they go. Respawn sets the time of arrival
 * and the health, and draws beforehand what each photograph will take off. Shoot uses up that list
 * from the front, and the photograph that brings the health to 0 or below pays out the bonus and
 * clears the state, after which Respawn is possible again. This state lies in the entity's adInfo,
 * which Ghost hands out after checking the place and the kind.
 */
#include <numeric>
#include <random>

#include "practice/actions/Actions.h"
#include "practice/actions/Leagues.h"

namespace practice {

namespace {

constexpr int ghostWatch = 814;  // the promotion in which photographers compete

// A call about a ghost on one of the player's maps.
struct OfGhost {
  int sceneId = 0;
  std::string locationName;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneId", sceneId, Required);
    f("locationName", locationName, Required);
  }

  const DbEntity& Record(Books& books) const { return books.tables.Entity(books.Entity(sceneId).entityId); }
  AdInfo& Ghost(Books& books) const {
    auto& entity = books.Entity(sceneId);
    if (entity.location != locationName) throw Refusal("that stands somewhere else");
    if (Record(books).subType != DecorType::Shootable) throw Refusal("that is no ghost");
    if (!entity.adInfo) entity.adInfo.emplace();
    return *entity.adInfo;
  }
  // As with things that are cleared away, the energy in destroyPrice is the health.
  int FullHealth(Books& books) const {
    for (auto& part : Resource::CreateAll(Record(books).destroyPrice)) {
      if (part.type == AwardType::expedition_energy) return part.count;
    }
    throw Refusal("nobody can photograph that");
  }
};

// A ghost takes as many photographs as it would on average, whatever each of them is worth.
std::vector<int> DrawDamages(const std::vector<int>& segments, int health, std::mt19937 dice) {
  int sum = std::accumulate(segments.begin(), segments.end(), 0), number = int(segments.size());
  if (sum <= 0) throw Refusal("nobody can photograph that");
  // Health divided by the average segment, rounded up. For segments 1, 2 and 3 and a health of 10
  // that is (10 * 3 + 5) / 6 = 5 photographs.
  std::vector<int> damages(size_t((health * number + sum - 1) / sum));
  while (true) {
    for (int& damage : damages) damage = segments[dice() % segments.size()];
    int all = std::accumulate(damages.begin(), damages.end(), 0);
    // Drawn again until the last photograph, and none before it, finishes the ghost. For a health
    // of 10, the draw 2, 1, 3, 2, 2 will do: it makes 10, and 8 without the last.
    if (all >= health && all - damages.back() < health) return damages;
  }
}

struct Respawn : OfGhost {
  int64_t timestamp = 0;

  template <class Fields>
  void Describe(Fields& f) {
    OfGhost::Describe(f);
    f("timestamp", timestamp, Required);
  }

  Json::Object Do(Books& books) {
    auto& ghost = Ghost(books);
    if (!Record(books).photoShootRespawnable) throw Refusal("that ghost doesn't come again");
    // A time that is set means the ghost is still on its way or there; SendHome clears it.
    if (ghost.respawnTime) throw Refusal("that ghost has been called already");
    if (timestamp > books.now + day) throw Refusal("that ghost would never come");
    ghost.respawnTime = timestamp;
    ghost.wasSeen = false;
    ghost.health = FullHealth(books);
    // Needs the health set just above, and replaces what was left of an earlier list.
    ghost.shootsDamage = DrawDamages(Record(books).photoShootSegments, *ghost.health, books.Dice());
    return MakeObject({{"shootsDamage", WriteJson(ghost.shootsDamage)}});
  }
};

struct Shoot : OfGhost {
  int activeQuestId = -1;

  template <class Fields>
  void Describe(Fields& f) {
    OfGhost::Describe(f);
    f("activeQuestId", activeQuestId);
  }

  Json::Object Do(Books& books) {
    auto& ghost = Ghost(books);
    if (!ghost.respawnTime || ghost.shootsDamage.empty()) throw Refusal("that ghost isn't there");
    books.CheckOver(*ghost.respawnTime);
    books.Pay(Record(books).shootPrice);
    // Uses the damage drawn by Respawn, so the player learns nothing new from the dice here. The
    // entry is dropped right after, and the rest goes back in the answer.
    ghost.health = ghost.health.value_or(FullHealth(books)) - ghost.shootsDamage.front();
    ghost.shootsDamage.erase(ghost.shootsDamage.begin());
    auto awards = *ghost.health > 0 ? std::vector<Resource>() : SendHome(books, ghost);
    Json::Object answer = books.Award(awards);
    answer["shootsDamage"] = WriteJson(ghost.shootsDamage);
    return answer;
  }

  std::vector<Resource> SendHome(Books& books, AdInfo& ghost) const {
    CountForLeague(books, ghostWatch, 1);
    ghost.respawnTime.reset();
    ghost.health.reset();
    ghost.shootsDamage.clear();
    // Takes the hidden bonus out of the ghost, so that it is paid once, while the record's own
    // bonus comes with each return.
    auto awards = std::exchange(ghost.destroyBonus, {});
    auto own = Resource::CreateAll(Record(books).destroyBonus);
    awards.insert(awards.end(), own.begin(), own.end());
    return awards;
  }
};

struct WasSeen {
  std::vector<int> sceneIds;
  std::string locationName;

  template <class Fields>
  void Describe(Fields& f) {
    f("sceneIds", sceneIds, Required);
    f("locationName", locationName, Required);
  }

  void Do(Books& books) {
    // Ghost makes its checks for each number, so one that isn't a ghost on that map refuses the
    // call.
    for (int id : sceneIds) OfGhost{id, locationName}.Ghost(books).wasSeen = true;
  }
};

}  // namespace

static const Joins ghosts({.methods = [](Methods& methods) {
  methods.Add<Respawn>("Expedition\\Respawn");
  methods.Add<Shoot>("Expedition\\Shoot");
  methods.Add<WasSeen>("Expedition\\WasSeen");
}});

}  // namespace practice
