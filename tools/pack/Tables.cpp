/*
 * Reads the game's tables from a folder, checks them and packs them into one archive. The
 * constructor goes through AllTables in order: it parses each main file and what features add to
 * it, fills `index` with names and ids, and merges the texts into `files`. Items are looked up
 * after that, once all tables have been read. A mistake in a table's content is noted and the work
 * goes on. Pack then zips the merged texts, not the parsed rows.
 */
#include "tools/pack/Tables.h"

#include <algorithm>
#include <pugixml.hpp>
#include <set>

#include "engine/files/ZipArchive.h"
#include "game/rules/Producer.h"
#include "game/rules/records/DbAchievements.h"
#include "game/rules/records/DbActions.h"
#include "game/rules/records/DbBank.h"
#include "game/rules/records/DbCharacters.h"
#include "game/rules/records/DbConstants.h"
#include "game/rules/records/DbCraft.h"
#include "game/rules/records/DbDailyBonus.h"
#include "game/rules/records/DbDisasters.h"
#include "game/rules/records/DbEnergyClient.h"
#include "game/rules/records/DbEntity.h"
#include "game/rules/records/DbEvents.h"
#include "game/rules/records/DbExpansions.h"
#include "game/rules/records/DbExpeditions.h"
#include "game/rules/records/DbFriendLimits.h"
#include "game/rules/records/DbInflections.h"
#include "game/rules/records/DbItems.h"
#include "game/rules/records/DbLevels.h"
#include "game/rules/records/DbLocations.h"
#include "game/rules/records/DbMap.h"
#include "game/rules/records/DbMarketData.h"
#include "game/rules/records/DbProductions.h"
#include "game/rules/records/DbQuestUpgrades.h"
#include "game/rules/records/DbQuests.h"
#include "game/rules/records/DbRegularRndQuest.h"
#include "game/rules/records/DbResourceExchange.h"
#include "game/rules/records/DbScenes.h"
#include "game/rules/records/DbSkins.h"
#include "game/rules/records/DbSkipCosts.h"
#include "game/rules/records/DbSpeedupCosts.h"
#include "game/rules/records/DbStickerbook.h"
#include "game/rules/records/DbStickers.h"

namespace {

// Every table that the client reads.
template <class... Roots>
struct List {};
using AllTables =
    List<DbConstants, DbItems, DbProductions, DbQuestUpgrades, DecorDbEntities, BuildingsDbEntities, MapObjectsDbEntities, DbQuests,
         DbResourceExchange, DbRegularRndQuest, DbActions, DbSkins, DbAchievements, DbCraft, DbScenes, DbCharacters, DbEvents, DbExpansions,
         DbLevels, DbLocations, DbExpeditions, DbEnergyClient, DbDailyBonus, DbDisastersRoot, DbSkipCosts, DbSpeedupCosts, DbFriendLimits,
         DbStickers, DbStickerbook, DbBankAndroid, DbBankIos, DbInflections, DbMap, DbMarketData>;

// The line of "item[3].price[0].count": a list is either repeated elements or the children of one element.
int LineOfXml(const std::string& text, std::string path) {
  pugi::xml_document document;
  document.load_buffer(text.data(), text.size());
  pugi::xml_node node = document.document_element();
  for (size_t at = 0; at < path.size();) {
    size_t end = std::min(path.find('.', at), path.size());
    std::string name = path.substr(at, end - at);
    at = end + 1;
    int item = -1;
    if (size_t bracket = name.find('['); bracket != name.npos) {
      item = std::atoi(name.c_str() + bracket + 1);
      name.resize(bracket);
    }
    pugi::xml_node child = node.child(name.c_str());
    if (item >= 0 && child) {
      // A single element with elements in it is taken as the list itself, so the count goes on
      // inside: with one "price", "price[2]" is the third of its children that share the first
      // one's name. With several, it is the third "price".
      if (!child.next_sibling(name.c_str()) && child.first_child().type() == pugi::node_element && item > 0) child = child.first_child();
      while (item-- > 0 && child.next_sibling()) child = child.next_sibling(child.name());
    }
    if (!child) break;
    node = child;
  }
  return 1 + int(std::count(text.begin(), text.begin() + std::max<ptrdiff_t>(0, node.offset_debug()), '\n'));
}

// Every award, price or need of a table that names an item.
void FindItems(const Json& json, const std::function<void(int)>& found) {
  // An "itemId" counts only if the same object has the "type" "item". The search goes on inside
  // such objects, too.
  if (auto* array = json.As<Json::Array>()) {
    for (auto& item : *array) FindItems(item, found);
  } else if (auto* object = json.As<Json::Object>()) {
    auto* type = object->Find("type");
    auto* id = object->Find("itemId");
    int number = -1;
    if (type && type->As<std::string>() && *type->As<std::string>() == "item" && id && id->Get(number)) found(number);
    for (auto& [key, value] : *object) FindItems(value, found);
  }
}

// The table itself, and what features add to it in folders of their own: "bingo/items.xml" goes on with "items.xml".
std::vector<fs::path> PartsOf(const fs::path& folder, const fs::path& name) {
  // The table itself comes first even if it doesn't exist, so that its absence is reported, and
  // because the additions are merged into its text.
  std::vector<fs::path> parts{folder / name};
  for (auto& file : FilesIn(folder)) {
    if (file.filename() == name && file != parts.front()) parts.push_back(file);
  }
  return parts;
}

// What stands between the root's tags.
std::string RowsOf(const std::string& text) {
  pugi::xml_document document;
  document.load_buffer(text.data(), text.size());
  // The offset points at the root's name, so the next ">" ends its opening tag. The last closing
  // tag in the text is the root's.
  size_t begin = text.find('>', size_t(document.document_element().offset_debug())) + 1;
  return text.substr(begin, text.rfind("</") - begin);
}

// What each table names.
void AddNames(TableIndex&, const auto&) {}

// Beats the empty template above, which takes the tables that have no names to add. Item 12 gets
// the text "#CONSUME_12", and "#CONSUME_12_USE" as well if it has no bonus resources and is of
// neither type below.
void AddNames(TableIndex& index, const DbItems& db) {
  for (auto& item : db.items) {
    std::string key = "#CONSUME_" + std::to_string(item.id);
    index.items[item.id] = item.model;
    index.itemTexts[key] = item.id;
    bool isLikeOthers = item.type == ItemType::ExteriorItem || item.type == ItemType::NeedToLearn;
    if (item.bonusResources.empty() && !isLikeOthers) index.itemTexts[key + "_USE"] = item.id;
  }
}

void AddNames(TableIndex& index, const DbQuests& db) {
  for (auto& quest : db.quests) {
    std::string key = "#QUEST_" + std::to_string(quest.id);
    index.questTexts.insert({key + "_NAME", key + "_DIALOG", key + "_COMPLETE"});
    if (quest.time > 0) index.questTexts.insert(key + "_EXPIRED");
    for (auto& task : quest.exercises) index.questTexts.insert(task.locKey);
  }
}

void AddNames(TableIndex& index, const DbLocations& db) {
  constexpr double tileX = 12 * 48, tileY = 12 * 24;
  for (auto& place : db.locations) {
    double left = place.leftWidth.value_or(0), bottom = place.bottomHeight.value_or(0);
    // Left, bottom, width and height in steps of 576 by 288 units. With 2 to the left, 3 to the
    // right and 1 each up and down it is {-1152, -288, 2880, 576}; a size left out counts as 0.
    index.locations[place.id] = {-left * tileX, -bottom * tileY, (left + place.rightWidth.value_or(0)) * tileX,
                                 (bottom + place.topHeight.value_or(0)) * tileY};
  }
}

void AddNames(TableIndex& index, const DbSkins& db) {
  for (auto& skin : db.skins) index.skins[skin.model] = skin.entityId;
}

// All tables of entities share the ids. Returns those that were taken.
template <class Root>
std::vector<int> AddEntities(TableIndex& index, const Root& db, const std::string& table) {
  std::vector<int> taken;
  for (auto& entity : db.items) {
    TableIndex::Thing thing{table,
                            entity.model,
                            entity.width,
                            entity.height,
                            std::is_same_v<Root, DecorDbEntities>,
                            entity.subType == DecorType::Road,
                            entity.buildingSteps,
                            entity.isStatic};
    // The first entity keeps the id, and the id of the later one is handed back to be reported.
    if (!index.entities.emplace(entity.id, thing).second) taken.push_back(entity.id);
  }
  return taken;
}

// Land takes its price from the list, unless it is everybody's or has a price of its own.
bool HasPricesForAll(const DbExpansions& land, const DbMap& map) {
  auto takesFromList = [&](auto& piece) {
    return !std::ranges::count(land.exceptions, piece.id) &&
           !std::ranges::count(land.extra.expansions, piece.id, &DbExpansions::DbExpansion::id);
  };
  // With 5 pieces, of which one is an exception and another has its own price, 3 prices in the
  // list are enough and 2 are not.
  return std::ranges::count_if(map.expansions, takesFromList) <= ptrdiff_t(land.basic.expansions.size());
}

}  // namespace

Tables::Tables(const fs::path& folder, Mistakes& mistakes) : folder(folder), mistakes(mistakes) {
  // Kept for the search for items at the end, as an item may be defined in a table that is read
  // after the one that needs it.
  std::map<fs::path, Json> contents;
  // Filled from DbExpansions for the check of DbMap, so DbExpansions must stand before DbMap in
  // AllTables.
  DbExpansions land;
  auto check = [&]<class Root>(std::type_identity<Root>, const fs::path& path) {
    if (!fs::exists(path)) return mistakes.Add(path, "the table is missing");
    if (path.parent_path() != folder && path.extension() != ".xml") return mistakes.Add(path, "only tables in XML go on elsewhere");
    std::string text = ReadFile(path);
    try {
      Root db = Producer::DbByContent<Root>(text);
      contents[path] = Producer::ToJson(db);
      AddNames(index, db);
      // Picks out the tables whose items have this field. They share one space of ids, so an id
      // taken by an earlier table is a mistake, too.
      if constexpr (requires { db.items.front().buildingViewType; }) {
        for (int id : AddEntities(index, db, path.lexically_relative(folder)))
          mistakes.Add(path, "the entity " + std::to_string(id) + " exists already", "id=\"" + std::to_string(id) + "\"");
      }
      if constexpr (std::is_same_v<Root, DbExpansions>) land = db;
      if constexpr (std::is_same_v<Root, DbMap>) {
        if (!HasPricesForAll(land, db)) mistakes.Add(path, "has more pieces of land than \"expansions.xml\" has prices");
      }
    } catch (const DataError& error) {
      std::string what = error.what(), where = what.substr(0, what.find(": "));
      int line = path.extension() == ".json" ? LineOf(text, where) : LineOfXml(text, where);
      mistakes.Add(path.string() + ":" + std::to_string(line), what);
    }
    // The main file opens a new entry, and additions go in before its closing tag. This relies on
    // PartsOf giving the main file first and on its additions following at once.
    if (path.parent_path() == folder) files.push_back({path, std::move(text)});
    else files.back().text.insert(files.back().text.rfind("</"), RowsOf(text));
  };
  auto checkAll = [&]<class Root>(std::type_identity<Root> root) {
    for (auto& path : PartsOf(folder, Root::configFile.name)) check(root, path);
    // Only now does the text hold the rows of all parts, so ids repeated between features show up.
    if (!files.empty()) CheckIds(files.back());
  };
  [&]<class... Roots>(List<Roots...>) { (checkAll(std::type_identity<Roots>()), ...); }(AllTables());

  for (auto& [path, content] : contents) {
    FindItems(content, [&](int id) {
      // The bracket after the number keeps item 7 from being found at 70.
      if (!index.items.contains(id)) mistakes.Add(path, "there is no item " + std::to_string(id), "<itemId>" + std::to_string(id) + "<");
    });
  }
}

// Two features may have chosen the same one.
void Tables::CheckIds(const File& table) {
  pugi::xml_document document;
  document.load_buffer(table.text.data(), table.text.size());
  std::set<std::string> known;
  // Looks at the root's own children and takes an id together with the element's name, so
  // different kinds of rows may share a number. Rows without an id are passed over.
  for (auto& row : document.document_element().children()) {
    std::string id = row.attribute("id").value();
    if (!id.empty() && !known.insert(row.name() + id).second) mistakes.Add(table.path, "the id " + id + " stands there twice");
  }
}

std::string Tables::Pack(int bundlesVersion) const {
  std::vector<std::pair<std::string, std::string>> entries;
  for (auto& file : files) {
    // A copy, so the version is not added to `files` and Pack can be called again with another
    // one.
    std::string text = file.text;
    if (file.path.filename() == "constants.xml")
      text.insert(text.rfind("</constants>"), "  <BundlesVersion>" + std::to_string(bundlesVersion) + "</BundlesVersion>\n");
    entries.emplace_back(file.path.filename().string(), std::move(text));
  }
  return ZipArchive::Pack(entries);
}
