/*
 * Loads the game's configuration into memory once and then answers questions about it by id,
 * level, type or product. The constructor reads the tables out of configs.db and sorts records
 * with an id into maps; many lookups return references into these, which live as long as the
 * Tables object. A record that isn't there is refused, unless the lookup has a fallback, as
 * Text(), Level() and ProductionsOf() do. Texts and layouts lie in files of their own: a language
 * is read at its first use and kept, a layout is read anew with each call.
 */
#include "practice/Tables.h"

#include <fmt/format.h>

#include <algorithm>

#include "engine/files/Files.h"
#include "game/rules/Prices.h"
#include "practice/Methods.h"

namespace practice {

namespace {

// Throws a runtime_error and no Refusal, since without the archive there can be no Tables object
// at all.
std::string ArchiveIn(const std::filesystem::path& content) {
  auto bytes = Files::Read(content / "configs/configs.db");
  if (!bytes) throw std::runtime_error("the practice server needs " + content.string() + "; the build packs it");
  return std::move(*bytes);
}

// emplace keeps the first record of an id, so a repeated one is ignored, even when it comes from a
// second table that fills the same map.
template <class Records, class Record>
void Index(const Records& records, std::map<int, Record>& byId) {
  for (auto& record : records) byId.emplace(record.id, record);
}

// The result is a reference into `records`, so the map has to outlive it. `what` only serves the
// message: "there is no item 7".
template <class Map>
auto& Find(const Map& records, int id, std::string_view what) {
  auto found = records.find(id);
  if (found == records.end()) throw Refusal(fmt::format("there is no {} {}", what, id));
  return found->second;
}

// Whoever speaks a language that the server doesn't know hears English.
std::string NameOfLanguage(const std::string& code) {
  constexpr std::pair<const char*, const char*> names[] = {{"de", "German"}, {"ru", "Russian"}, {"ja", "Japanese"}};
  for (auto& [start, name] : names) {
    // Only the start of the code counts, so "de" and "de_DE" both give "German".
    if (code.starts_with(start)) return name;
  }
  return "English";
}

// For "German" this opens configs/lang_german.json.zip, reads lang_german.json from it and takes
// what stands there under "German". If the archive, the entry or that key is absent, the result is
// empty, and Text() then answers with its keys.
Json::Object ReadTexts(const std::filesystem::path& content, const std::string& language) {
  std::string file = "lang_" + language + ".json";
  // Only the file name becomes lower case; `language` keeps its capital for the lookup below. The
  // unsigned char matters because std::tolower is undefined for negative values.
  std::ranges::transform(file, file.begin(), [](unsigned char c) { return std::tolower(c); });
  auto packed = Files::Read(content / "configs" / (file + ".zip"));
  auto table = packed ? ZipArchive(*packed).Read(file) : std::nullopt;
  Json json = table ? Json::Parse(*table) : Json(Json::Object());
  const Json* texts = json.As<Json::Object>()->Find(language);
  return texts ? *texts->As<Json::Object>() : Json::Object();
}

}  // namespace

// The archive is opened from the member `content`, as `packed` has been moved from by then. So
// `content` has to stay declared before `archive`.
Tables::Tables(std::filesystem::path packed) : content(std::move(packed)), archive(ArchiveIn(content)) {
  // Buildings go in before map objects, so a building wins if both tables use the same id.
  Index(Read<BuildingsDbEntities>().items, entities);
  Index(Read<MapObjectsDbEntities>().items, entities);
  Index(Read<DecorDbEntities>().items, decor);
  Index(Read<DbItems>().items, items);
  Index(Read<DbCraft>().items, crafts);
  Index(Read<DbSkins>().skins, skins);
  Index(Read<DbQuests>().quests, quests);
  Index(Read<DbActions>().actions, actions);
  Index(Read<DbEvents>().items, events);
  constants = Read<DbConstants>();
  regularQuests = Read<DbRegularRndQuest>();
  for (auto& item : Read<DbProductions>().items) productions.emplace(item.id, item.productions);
  for (auto& level : Read<DbLevels>().levels) levels.emplace(level.level, level);
  // Needs `entities` to be complete. The yield in a building's own record becomes a production
  // with id 1, the id for which Production() falls back to this map.
  for (auto& [id, building] : entities) {
    DbProduction own{.id = 1, .outcomingResources = building.productionItems, .time = building.productionTime};
    if (!building.productionItems.empty()) ownProductions.emplace(id, own);
  }
  locations = Read<DbLocations>().locations;
  map = Read<DbMap>();
  disasters = Read<DbDisastersRoot>().differentDisasters;
  expansions = Read<DbExpansions>();
  exchange = Read<DbResourceExchange>();
  bank = Read<DbBankAndroid>();
  speedUps = Read<DbSpeedupCosts>();
  std::vector<Json::Object> offered;
  // The promotions lie beside the configs folder and not in the archive. Without the file there
  // are simply none.
  if (auto json = Files::Read(content / "promotions.json")) ReadJson(Json::Parse(*json), offered);
  for (auto& promotion : offered) {
    int id = 0;
    promotion.Find("id")->Get(id);
    promotions.emplace(id, std::move(promotion));
  }
}

// Decor is asked first, so an id that is in both maps gives the decor record.
const DbEntity& Tables::Entity(int id) const { return IsDecor(id) ? decor.at(id) : Find(entities, id, "building"); }
const DbItem& Tables::Item(int id) const { return Find(items, id, "item"); }
const DbCraftData& Tables::Craft(int id) const { return Find(crafts, id, "recipe"); }
const DbAction& Tables::Action(int id) const { return Find(actions, id, "award action"); }
const DbEventItem& Tables::Event(int id) const { return Find(events, id, "party"); }
const DbSkin& Tables::Skin(int id) const { return Find(skins, id, "skin"); }
const DbQuest& Tables::Quest(int id) const { return Find(quests, id, "quest"); }

// Works on a copy, so the quest itself keeps its deprecated exercises. The rest move up: if the
// second of three is deprecated, the third gets index 1.
std::vector<DbQuest::DbExercise> Tables::Tasks(int questId) const {
  auto tasks = Quest(questId).exercises;
  std::erase_if(tasks, [](auto& task) { return task.type == ExerciseType::Deprecated; });
  return tasks;
}

bool Tables::Has(const Resource& thing) const {
  // A skin is looked up among the skins, and one without an id counts as absent. Items are looked
  // up by their id, and whatever else there is passes.
  if (thing.type == AwardType::skin) return thing.id && skins.contains(*thing.id);
  return !thing.IsItem() || HasItem(*thing.id);
}

// Whoever has come further than the tables go has what their last level gives.
const DbLevels::DbLevel& Tables::Level(int level) const {
  // upper_bound finds the first level above the wanted one, and the one before it is the highest
  // that doesn't exceed it. With levels 1 to 50, level 60 gives the record of 50. If nothing lies
  // before it, Find() refuses.
  auto next = levels.upper_bound(level);
  return next == levels.begin() ? Find(levels, level, "level") : std::prev(next)->second;
}

// The productions table goes first. Only if it has no product 1 for the building does id 1 mean
// the income from the building's own record.
const DbProduction& Tables::Production(const DbEntity& building, int id) const {
  if (auto all = productions.find(building.id); all != productions.end()) {
    auto found = std::ranges::find(all->second, id, &DbProduction::id);
    if (found != all->second.end()) return *found;
  }
  if (id == 1) return Find(ownProductions, building.id, "income of building");
  throw Refusal(fmt::format("building {} doesn't make product {}", building.id, id));
}

std::string Tables::Text(const std::string& language, const std::string& key) const {
  std::string name = NameOfLanguage(language);
  auto known = texts.find(name);
  // Kept under the name and not the code, so "de" and "de_DE" share one table. An empty result is
  // kept as well, and its file is not looked for again.
  if (known == texts.end()) known = texts.emplace(name, ReadTexts(content, name)).first;
  const Json* text = known->second.Find(key);
  return text ? *text->As<std::string>() : key;
}

const DbDisaster& Tables::Disaster(int type, int id) const {
  auto& all = type == 0 ? disasters.fires.disasters : disasters.flooding.disasters;
  auto found = std::ranges::find(all, id, &DbDisaster::id);
  // Types other than 0 have searched the floods above, so the type is checked here before a match
  // may count.
  if (type < 0 || type > 1 || found == all.end()) throw Refusal("nobody knows that disaster");
  return *found;
}

const std::vector<DbProduction>& Tables::ProductionsOf(int building) const {
  // Static, so that the reference returned for a building without productions stays valid.
  static const std::vector<DbProduction> none;
  auto found = productions.find(building);
  return found == productions.end() ? none : found->second;
}

const DbLocation& Tables::Location(const std::string& id) const {
  auto found = std::ranges::find(locations, id, &DbLocation::id);
  if (found == locations.end()) throw Refusal("there is no location \"" + id + "\"");
  return *found;
}

// Location() refuses an unknown id first, so only an id from the tables becomes part of the file
// name.
Layout Tables::LayoutOf(const std::string& location) const {
  auto text = Files::Read(content / "locations" / ("default_map_" + Location(location).id + ".dat"));
  if (!text) throw Refusal("nobody has planned " + location);
  Json file = Json::Parse(*text);
  Layout layout;
  ReadJson(file, layout);
  // There it stands with the thing itself.
  for (auto& [key, json] : *file.As<Json::Object>()->Find("entities")->As<Json::Object>()) {
    // A second pass over the same records picks out the advertisement fields. The key is the
    // entity's number in the layout, and at() throws if the layout has no such entity.
    AdInfo info;
    ReadJson(json, info);
    if (!info.IsEmpty()) layout.entities.at(std::stoi(key)).adInfo = std::move(info);
  }
  return layout;
}

// Land with a price of its own is found by its id. For other land the id only has to be on the
// map; the price depends on how much has been bought.
const DbExpansions::DbExpansion& Tables::Expansion(int id, const std::vector<int>& bought) const {
  if (std::ranges::find(map.expansions, id, &ExpansionData::id) == map.expansions.end()) throw Refusal("no map shows that land");
  if (IsExtra(id)) return *std::ranges::find(expansions.extra.expansions, id, &DbExpansions::DbExpansion::id);
  // Land that is everybody's doesn't raise the price. If `bought` holds two such tiles and three
  // others, the count is 3 and the record with id 4 applies.
  int next = 1 + int(std::ranges::count_if(bought, [this](int one) { return !IsEverybodys(one); }));
  auto& basic = expansions.basic.expansions;
  auto found = std::ranges::find(basic, next, &DbExpansions::DbExpansion::id);
  if (found == basic.end()) throw Refusal("all the land is sold");
  return *found;
}

bool Tables::IsExtra(int land) const { return std::ranges::count(expansions.extra.expansions, land, &DbExpansions::DbExpansion::id) > 0; }

bool Tables::IsEverybodys(int land) const { return std::ranges::find(expansions.exceptions, land) != expansions.exceptions.end(); }

// An entry of the right type but without packages is passed over, so the caller never gets an
// empty list.
std::vector<DbResourceExchange::DbPackage> Tables::Packages(AwardType type) const {
  for (auto& resource : exchange.resources) {
    if (resource.type == type && !resource.packages.empty()) return resource.packages;
  }
  throw Refusal(fmt::format("{} is not for sale", NameOf(type)));
}

int Tables::SpeedUpCost(SpeedUpCostType type, int64_t secondsLeft) const {
  // The time tables are identified by the name of the type, so NameOf() has to match their ids
  // exactly.
  auto table = std::ranges::find(speedUps.timeTable, NameOf(type), &DbSpeedupCosts::DbTimeTable::id);
  if (table == speedUps.timeTable.end()) throw Refusal(fmt::format("nothing prices {}", NameOf(type)));
  return table->CostOf(std::chrono::seconds(secondsLeft));
}

// The first rate with this product decides, whichever group it is in. The gems are worked out from
// its base pack and discount.
int Tables::GemsFor(const std::string& product) const {
  for (auto& group : bank.cash.rates.groups) {
    for (auto& rate : group.rates) {
      if (rate.iap == product) return Prices::BankPack(rate.basePack, rate.discount);
    }
  }
  throw Refusal("nobody sells " + product);
}

}  // namespace practice
