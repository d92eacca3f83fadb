/*
 * Keeps a player's books by the rules of the game: his energy, prices, awards, levels, tasks, and
 * the ground that his buildings stand on. One object works at a single moment, `now`, and changes
 * the player it was given directly. Awards go from Award to Give, which counts them for the tasks
 * and may lead on to new levels with awards of their own. The features listed in Joins add their
 * sections, first steps, tasks and needs. What the rules forbid ends in a Refusal.
 */
#include "practice/Books.h"

#include <fmt/format.h>

#include <algorithm>
#include <cstdlib>

#include "engine/base/Log.h"
#include "game/rules/DecorBonus.h"
#include "game/rules/LandIds.h"
#include "practice/actions/Tasks.h"

namespace practice {

// Energy is brought up to date before anything else is asked, so all later payments and awards
// start from what has grown back by `now`.
Books::Books(Player& player, const Tables& tables)
    : player(player), tables(tables), now(player.clockAhead == 0 ? player.time.Now(UnixTime()) : UnixTime() + player.clockAhead) {
  auto& level = tables.Level(player.info.level);
  Regain(player.info.energies.basic, level.maxEnergy);
  Regain(player.info.energies.expedition, level.maxExpeditionEnergy);
}

Json::Object Books::Profile() const {
  Json::Object profile;
  auto add = [&profile](const Json& sections) {
    for (auto& [key, value] : *sections.As<Json::Object>()) profile[key] = value;
  };
  profile["testGroups"] = Json::Array();
  // Equal keys are overwritten by `add`, so the sections of the features come first and give way
  // to what the player's own books say.
  for (auto& feature : Joins::All()) add(Json::Parse(feature.sections));
  player.sections.Write(profile);
  add(WriteJson(player));
  for (auto& feature : Joins::All()) {
    if (feature.profile) PassOver([&] { feature.profile(*this, profile); });
  }
  // Written last, so that no feature can put another time in its place.
  profile["serverTime"] = now;
  return profile;
}

// A first day of 0 means that none has been set. Fifty hours after the creation are two whole
// days, so the first day becomes today's number less two.
void Books::CatchUp() {
  // Old books have counted from the hour of his first start. Their number goes on.
  if (player.firstDay == 0) player.firstDay = DayOf(now) - (now - player.info.creationTime) / day;
  for (auto& feature : Joins::All()) {
    if (feature.onStart) PassOver([&] { feature.onStart(*this); });
  }
}

// Who travels west has a day again.
bool Books::IsNewDay(int64_t& last) const {
  constexpr int widestJourney = 2;  // over the date line
  // With 100 as the last day, the days 98 to 100 bring nothing new and leave the 100 standing, so
  // coming home again isn't a new day either. Both 101 and 97 are new.
  if (Today() <= last && Today() >= last - widestJourney) return false;
  last = Today();
  return true;
}

// Where the start before has failed, this one goes on without what fails.
void Books::PassOver(const std::function<void()>& step) const {
  // Without trouble at the start before, an exception goes straight through to the caller.
  if (!player.startTrouble.before) return step();
  // A step may fail halfway, so the whole player is copied. A profile that the step was writing
  // isn't part of the copy.
  Player before = player;
  try {
    step();
  } catch (const std::exception& error) {
    player = std::move(before);
    // Must come after the player is put back, or the mark would be overwritten.
    player.startTrouble.now = true;
    Log::Error("A player's start goes on without something: {}", error.what());
  }
}

// One unit a step, from the moment when it fell below the maximum.
void Books::Regain(Energy& energy, int most) {
  energy.energy = std::max(energy.energy, 0);
  energy.since = std::min(energy.since, now);  // somebody has set the clock back
  if (energy.energy < most && energy.since > 0) {
    // With 7 of 10 units, 60 seconds a unit and 150 seconds gone, two steps fit: 9 units, and 30
    // seconds already count towards the next. The smaller number is taken in 64 bits, so a long
    // absence doesn't overflow the int.
    int steps = int(std::min<int64_t>((now - energy.since) / energy.recoveryTime, most - energy.energy));
    energy.energy += steps;
    // Moved by whole steps only, so that the rest of the time isn't lost.
    energy.since += int64_t(steps) * energy.recoveryTime;
  }
  // Pay doesn't touch this moment. While the energy is full it has to move along with the clock,
  // or the first unit spent would come back at once for the time before.
  if (energy.energy >= most || energy.since == 0) energy.since = now;
  energy.deltaTime = int(now - energy.since);
}

// Hands out the number itself, so Pay and Give change the player through it.
int& Books::Count(const Resource& resource) {
  switch (resource.type) {
    case AwardType::money: return player.info.money;
    case AwardType::material: return player.info.material;
    case AwardType::cash: return player.info.cash;
    case AwardType::energy: return player.info.energies.basic.energy;
    case AwardType::expedition_energy: return player.info.energies.expedition.energy;
    // Asking for an item that he has never held enters it with a count of 0.
    case AwardType::item: return player.inventory[tables.Item(resource.id.value_or(0)).id];
    case AwardType::collection_score: return PointsOfAlbum(*this);
    // Experience, recharges and skins end here if they are asked as a price. As awards, Give deals
    // with them before it comes to Count.
    default: throw Refusal(fmt::format("nobody can have {}", resource.ToString()));
  }
}

void Books::Pay(const Resource& price) {
  // A negative price would add to the count instead of taking from it.
  if (price.count < 0) throw Refusal("who pays can't be paid");
  int& count = Count(price);
  // A refill counts for the player when it lands, and here at once: what has been spent on the way lies with the player alone.
  bool isEnergy = price.type == AwardType::energy || price.type == AwardType::expedition_energy;
  // A price of 5 with 3 units there leaves 0 and a note, where 5 of money would be refused.
  if (isEnergy && count < price.count) {
    notes.push_back(fmt::format("{} of energy were spent, and only {} were there", price.count, count));
    count = 0;
    return;
  }
  if (count < price.count) throw Refusal(fmt::format("{} costs more than the {} there are", price.ToString(), count));
  count -= price.count;
  // The stars that bring a new level may still be flying: in the game, what is spent meanwhile comes back when they land.
  constexpr int untilTheyLand = 5;  // seconds, and with them the batch that tells of it
  // A level reached at second 100 still fills the energies at 104, but not at 105. The distance is
  // taken without its sign, as the clock may have been set back since.
  if (isEnergy && std::abs(now - player.newLevelAt) < untilTheyLand) FillEnergies();
}

// Paid one after the other: if the third is refused, the first two are gone already. Who goes on
// after a Refusal has to put the player back himself.
void Books::Pay(const std::vector<DbResource>& price) {
  for (auto& resource : Resource::CreateAll(price)) Pay(resource);
}

std::vector<RegularTask*> Books::RunningTasks() {
  std::vector<RegularTask*> running;
  for (auto& feature : Joins::All()) {
    if (!feature.tasks) continue;
    for (auto* task : feature.tasks(*this)) {
      if (!task->IsFinished()) running.push_back(task);
    }
  }
  return running;
}

void Books::CountForTasks(const std::string& type, int count, int entityId, int productionId) {
  for (auto* task : RunningTasks()) {
    auto& wanted = task->parameters;
    // No id and 0 are the same here. A task for one building isn't moved by a call without a
    // building, nor a task without one by a call that names it.
    bool isThis = wanted.entityId.value_or(0) == entityId && wanted.productionId.value_or(0) == productionId;
    if (task->type == type && isThis) task->Collect(count);
  }
}

void Books::Give(const Resource& award) {
  if (award.type == AwardType::money) CountForTasks("EarnMoney", award.count);
  if (award.type == AwardType::material) CountForTasks("EarnGoods", award.count);
  auto& level = tables.Level(player.info.level);
  auto& energies = player.info.energies;
  switch (award.type) {
    case AwardType::experience: return AddExperience(award.count);
    // The count of a recharge doesn't matter. Energy above the maximum is left as it is.
    case AwardType::recharge: energies.basic.energy = std::max(energies.basic.energy, level.maxEnergy); return;
    case AwardType::expedition_recharge:
      energies.expedition.energy = std::max(energies.expedition.energy, level.maxExpeditionEnergy);
      return;
    case AwardType::item: {
      int& count = Count(award);
      // With a limit of 100, 95 held and 10 given make 100, and the rest is lost. The sum is made
      // in 64 bits so that it can't overflow first.
      count = int(std::min<int64_t>(int64_t(count) + award.count, tables.Item(*award.id).limit));
      return;
    }
    case AwardType::skin: return GiveSkin(*this, tables.Skin(award.id.value_or(0)), award.count);
    // Single units of energy have no upper limit here, unlike a recharge.
    default: Count(award) += award.count;
  }
}

// Whoever leaves a level gets its awards and has all energy again.
void Books::AddExperience(int count) {
  auto& info = player.info;
  info.experienceOnLevel += count;
  // If the levels 1 and 2 take 100 and 150, then 270 points on level 1 lead to level 3 with 20
  // left. On the last level the points just add up.
  while (tables.HasLevel(info.level + 1)) {
    // This stays the level that is being left, also after the number has gone up, so its awards
    // are the ones given below.
    auto& level = tables.Level(info.level);
    if (level.totalExpToNextLevel <= 0 || info.experienceOnLevel < level.totalExpToNextLevel) return;
    info.experienceOnLevel -= level.totalExpToNextLevel;
    ++info.level;
    player.newLevelAt = now;
    // After the number has gone up, so that the maximum of the new level counts.
    FillEnergies();
    // An award may be experience again and raise the level from within. The loop therefore reads
    // level and points anew each time.
    for (auto& award : Resource::CreateAll(level.awards)) Give(award);
  }
}

void Books::FillEnergies() {
  Give({AwardType::recharge, 1});
  Give({AwardType::expedition_recharge, 1});
}

// Some things are only found by those who look for them.
bool Books::Needs(int itemId) {
  auto held = player.inventory.find(itemId);
  // Looked up with find, so that asking leaves no empty entry in the inventory.
  int count = held == player.inventory.end() ? 0 : held->second, wanted = 0;
  for (auto* task : RunningTasks()) {
    if (task->parameters.itemId == itemId) wanted += task->need - task->collected;
  }
  // The tasks are added up: two that lack 3 and 2 want 5, and with 5 held nothing is needed for
  // them. Each feature is compared with the stock by itself.
  return wanted > count ||
         std::ranges::any_of(Joins::All(), [&](auto& feature) { return feature.needs && feature.needs(*this, itemId) > count; });
}

// Luck goes on after a new start, and the same story always brings the same.
std::mt19937 Books::Dice() { return std::mt19937(unsigned(player.draws++)); }

bool Books::Rolls(const DbResource& loot) {
  // Left before the dice are touched, so a thing that nobody needs uses up no draw.
  if (loot.probabilityNeed && !Needs(loot.itemId)) return false;
  // The chance for needed things goes before the ordinary one, and an ordinary one below 0 means
  // certain.
  int percent = loot.probabilityNeed.value_or(loot.probability < 0 ? 100 : loot.probability);
  // The dice show 0 to 99, so 30 percent win with 0 to 29 and 0 percent never. From 100 on there
  // is no draw at all.
  return percent >= 100 || int(Dice()() % 100) < percent;
}

Json::Object Books::Award(const std::vector<DbResource>& loot, int percentMore) {
  std::vector<Resource> awards;
  for (auto& record : loot) {
    // The promotion is asked first, so loot that isn't on offer uses up no draw. Another order
    // would change the luck of everything after it.
    if ((!record.promotionsId.empty() && !IsAnyActive(*this, record.promotionsId)) || !Rolls(record)) continue;
    Resource award = Resource::Create(record);
    if (award.type == AwardType::money) award.count = DecorBonus::Raise(award.count, percentMore);
    awards.push_back(award);
  }
  return Award(awards);
}

// What he has been promised may have left the tables since.
Json::Object Books::Award(std::vector<Resource> awards) {
  // Sorted out before anything is given, so the answer names nothing that was left out. It names
  // the full count even where an item's limit has cut it.
  std::erase_if(awards, [this](auto& award) { return !tables.Has(award); });
  for (auto& award : awards) Give(award);
  return MakeObject({{"awards", WriteJson(awards)}});
}

void Books::CheckOver(int64_t end) const {
  // An end that lies ahead by no more than `patience` counts as reached.
  if (end > now + patience) throw Refusal(fmt::format("it takes {} seconds more", end - now));
}

void Books::CheckLevel(int level) const {
  if (player.info.level < level) throw Refusal(fmt::format("that comes with level {}", level));
}

// 0 up to level 7, 1 from level 8 to 15, and 2 from level 16.
int Books::Seniority() const { return (player.info.level > 7) + (player.info.level > 15); }

void Books::CheckOwns(int entityId) const {
  // Place enters no decor among the ready buildings, so it doesn't help here. A building in the
  // warehouse does, if it is finished.
  bool owns = std::ranges::any_of(player.entities,
                                  [&](auto& one) { return one.entityId == entityId && player.readyBuildings.contains(one.sceneId); });
  if (!owns) throw Refusal(fmt::format("that needs a {} that is finished", entityId));
}

DbNeedStep Books::StepOf(const DbEntity& building, int number) {
  // Steps are counted from 0, but their ids from 1: number 0 finds the id 1. Past the last step
  // comes an empty one.
  auto found = std::ranges::find(building.needStepResources, number + 1, &DbNeedStep::id);
  return found == building.needStepResources.end() ? DbNeedStep() : *found;
}

std::optional<int64_t> Books::EndOfTimeStep(const DbEntity& building, int number) const {
  DbNeedStep step = StepOf(building, number);
  // No end means that time alone doesn't finish the step.
  if (step.quest || !step.buildTime) return {};
  return now + *step.buildTime;
}

// The reference leads into the player's own list. Don't hold it across Place or Remove, which
// change that list.
PlacedEntity& Books::Entity(int sceneId) {
  auto found = std::ranges::find(player.entities, sceneId, &PlacedEntity::sceneId);
  if (found == player.entities.end()) throw Refusal(fmt::format("the city has no {}", sceneId));
  return *found;
}

PlacedEntity& Books::Standing(int sceneId) {
  auto& entity = Entity(sceneId);
  if (entity.stored) throw Refusal("it lies in the warehouse");
  return entity;
}

void Books::CheckFree(const PlacedEntity& entity) const {
  constexpr std::string_view sides[] = {"se", "sw", "ne", "nw"};
  // Asked of stored buildings as well, as is the location. Only the ground is no matter in the
  // warehouse.
  if (std::ranges::find(sides, entity.dir) == std::end(sides)) throw Refusal("nothing faces " + entity.dir, Refusal::wrongData);
  auto& location = tables.Location(entity.location);
  if (entity.stored) return;
  if (!location.isExpedition) CheckGround(entity);
  Footprint ground = FootprintOf(entity);
  for (auto& other : player.entities) {
    if (!tables.IsKnown(other.entityId)) continue;  // the game forgets it, too
    // Its own entry is passed over, so a building can be moved to ground that it partly covers
    // already.
    if (other.stored || other.sceneId == entity.sceneId || other.location != entity.location) continue;
    if (ground.Meets(FootprintOf(other))) throw Refusal(fmt::format("the {} stands there", other.sceneId));
  }
}

void Books::CheckGround(const PlacedEntity& entity) const {
  auto& location = tables.Location(entity.location);
  Footprint ground = FootprintOf(entity);
  // With an indent of 5 and a size of 20, the fields go from -5 to 14, both included.
  int first = -location.Indent(), last = first + location.MapSize() - 1;
  if (ground.left < first || ground.top < first || ground.right > last || ground.bottom > last) throw Refusal("that is beyond the map");

  auto isKept = [&](auto& place) {
    return place.id == entity.entityId && place.x == entity.x && place.y == entity.y && place.location == entity.location;
  };
  // A thing that stands just where the map itself puts it needs neither own land nor open ground,
  // but it has to lie on the map.
  if (std::ranges::any_of(tables.Map().specPositions, isKept)) return;
  CheckLand(ground, entity.location);
  auto paths = std::ranges::find(tables.Map().pathDatas, entity.location, &DbMap::PathData::location);
  if (paths == tables.Map().pathDatas.end()) return;
  bool isRoad = tables.Entity(entity.entityId).subType == DecorType::Road;
  // Closed paths keep everything away, partial ones everything but roads.
  bool isClosed = DbMap::Cross(paths->closePaths, ground) || (!isRoad && paths->partialPaths && DbMap::Cross(*paths->partialPaths, ground));
  if (isClosed) throw Refusal("nothing can be built there");
}

void Books::CheckLand(const Footprint& ground, const std::string& location) const {
  auto isAmong = [](auto& lands, int land) { return std::ranges::find(lands, land) != lands.end(); };
  // Every single field is asked, with both edges included, since a building may lie across several
  // lands.
  for (int x = ground.left; x <= ground.right; ++x) {
    for (int y = ground.top; y <= ground.bottom; ++y) {
      int land = LandIds::IdAt(x, y, location);
      bool isOwn = tables.IsEverybodys(land) || isAmong(player.expansions, land) || isAmong(player.expansionsExtra, land);
      if (!isOwn) throw Refusal(fmt::format("the land {} isn't the player's", land));
    }
  }
}

// An upgrade gives what the old building gave until it is finished.
int Books::RoomIn(const PlacedEntity& entity) const {
  if (entity.stored || !tables.IsKnown(entity.entityId)) return 0;
  auto* building = &tables.Entity(entity.entityId);
  bool isSite = player.notReadyBuildings.contains(entity.sceneId);
  // A new building gives no room while it is a site. If one with room for 100 is upgraded to 150,
  // it counts as 100 until the site is finished. Whoever finishes or stores a building has to book
  // the difference in maxPopulation.
  if (isSite && !building->upgradesFrom) return 0;
  return (isSite ? tables.Entity(*building->upgradesFrom) : *building).maxPopulationInc.value_or(0);
}

PlacedEntity& Books::Place(const PlacedEntity& entity) {
  // Only the number is checked here. Whether the ground is free is for CheckFree, which Place
  // doesn't call.
  if (std::ranges::find(player.entities, entity.sceneId, &PlacedEntity::sceneId) != player.entities.end()) {
    throw Refusal(fmt::format("the city has a {} already", entity.sceneId));
  }
  auto& record = tables.Entity(entity.entityId);
  if (!tables.IsDecor(record.id)) {
    // With steps to build it begins as a site in step 0. Without any it is ready, and its
    // production runs from now.
    if (record.buildingSteps > 0) {
      player.notReadyBuildings[entity.sceneId] = {.sceneId = entity.sceneId, .buildTimeStep = EndOfTimeStep(record, 0)};
    } else player.readyBuildings[entity.sceneId] = {.sceneId = entity.sceneId, .timeleft = now + record.productionTime};
  }
  // Only after the site has been entered, as RoomIn looks there: before that, a new site would
  // count as a finished building.
  player.info.maxPopulation += RoomIn(entity);
  return player.entities.emplace_back(entity);
}

void Books::Remove(int sceneId) {
  // Taken off while the entries still stand, since RoomIn needs them to tell a site from a
  // finished building.
  player.info.maxPopulation -= RoomIn(Entity(sceneId));
  std::erase_if(player.entities, [sceneId](auto& entity) { return entity.sceneId == sceneId; });
  player.notReadyBuildings.erase(sceneId);
  player.readyBuildings.erase(sceneId);
  player.productions.erase(sceneId);
  player.craft.erase(sceneId);
}

int Books::DecorAround(const PlacedEntity& house) const {
  auto& record = tables.Entity(house.entityId);
  if (!record.populationInc || record.shopPage == ShopPage::wonders) return 0;
  Footprint ground = FootprintOf(house);
  int percent = 0;
  for (auto& entity : player.entities) {
    if (entity.stored || entity.location != house.location || !tables.IsDecor(entity.entityId)) continue;
    auto& bonus = tables.Entity(entity.entityId).surroundBonus;
    // The radius of a decor counts only as far as `reach`. The percents of all that are near
    // enough add up: 5 and 10 make 15.
    if (bonus && ground.DistanceTo(FootprintOf(entity)) <= std::min(bonus->radius, DecorBonus::reach)) percent += bonus->percent;
  }
  // Limited after the adding, so the order of the decors doesn't matter.
  return std::clamp(percent, 0, DecorBonus::most);
}

Footprint Books::FootprintOf(const PlacedEntity& entity) const {
  auto& record = tables.Entity(entity.entityId);
  bool isTurned = entity.dir != "se";
  return {entity.x, entity.y, isTurned ? record.height : record.width, isTurned ? record.width : record.height};
}

}  // namespace practice
