/*
 * Parses the bytes of a table's file into the record type that the caller names. The way is
 * settled at compile time: the type's own LoadDb, JSON or XML. DbByContent drops a byte order
 * mark, picks the way and returns the filled table by value, so nothing is kept between calls.
 * ToJson writes such a table out, while GetHash takes raw bytes and parses nothing.
 */
#include "game/rules/Producer.h"

#include "engine/base/DescribeJson.h"
#include "engine/base/DescribeXml.h"
#include "engine/base/Digest.h"
#include "engine/base/Nulls.h"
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

// Having a LoadDb that accepts a std::string_view is all it takes for a table to bypass the common
// readers.
template <class T>
concept ReadsItself = requires(T& db, std::string_view text) {
  db.LoadDb(text);
};

template <class T>
T FromXml(std::string_view text) {
  pugi::xml_document document;
  auto result = document.load_buffer(text.data(), text.size());
  if (!result) throw DataError("", fmt::format("{} at byte {}", result.description(), result.offset));
  auto root = document.document_element();
  // Checked before any record is read, so that another table's well-formed file is refused here
  // and not taken for a table without entries.
  if (root.name() != T::configFile.rootElement) {
    throw DataError("", fmt::format("<{}> was not expected, but <{}>", root.name(), T::configFile.rootElement));
  }
  T db;
  ReadXml(root, db);
  return db;
}

}  // namespace

template <class T>
T Producer::DbByContent(std::string_view bytes) {
  // Just the view moves past the mark. The caller's bytes stay as they are, and GetHash of them
  // still counts it.
  constexpr std::string_view byteOrderMark = "\xEF\xBB\xBF";
  if (bytes.starts_with(byteOrderMark)) bytes.remove_prefix(byteOrderMark.size());

  T db;
  // LoadDb wins whatever rootElement says; without it, an empty rootElement means JSON. The
  // branches not taken aren't instantiated, so a type has to suit its own format alone.
  if constexpr (ReadsItself<T>) {
    db.LoadDb(bytes);
  } else if constexpr (T::configFile.rootElement.empty()) {
    ReadJson(WithoutNulls(Json::Parse(bytes)), db);
  } else {
    db = FromXml<T>(bytes);
  }
  return db;
}

template <class T>
Json Producer::ToJson(const T& db) {
  return WriteJson(db);
}

// The 20 bytes of a SHA-1 make 28 Base64 characters, the last of them "=", so 27 remain. A hash
// that kept its padding would never equal one from here.
std::string Producer::GetHash(std::string_view bytes) {
  std::string hash = Digest::Base64(Digest::Sha1(bytes));
  return hash.substr(0, hash.find('='));
}

// The template bodies are in this .cpp, so other files can link just the types instantiated here.
// A new table needs its header above and a TABLE line below.
#define TABLE(Db)                                          \
  template Db Producer::DbByContent<Db>(std::string_view); \
  template Json Producer::ToJson<Db>(const Db&);

TABLE(DbAchievements)
TABLE(DbActions)
TABLE(DbBankAndroid)
TABLE(DbBankIos)
TABLE(DbCharacters)
TABLE(DbConstants)
TABLE(DbCraft)
TABLE(DbDailyBonus)
TABLE(DbDisastersRoot)
TABLE(DbEnergyClient)
TABLE(DecorDbEntities)
TABLE(BuildingsDbEntities)
TABLE(MapObjectsDbEntities)
TABLE(DbEvents)
TABLE(DbExpansions)
TABLE(DbExpeditions)
TABLE(DbFriendLimits)
TABLE(DbInflections)
TABLE(DbItems)
TABLE(DbLevels)
TABLE(DbLocations)
TABLE(DbMap)
TABLE(DbMarketData)
TABLE(DbProductions)
TABLE(DbQuestUpgrades)
TABLE(DbQuests)
TABLE(DbRegularRndQuest)
TABLE(DbResourceExchange)
TABLE(DbScenes)
TABLE(DbSkins)
TABLE(DbSkipCosts)
TABLE(DbSpeedupCosts)
TABLE(DbStickerbook)
TABLE(DbStickers)
