/*
 * Keeps the players in memory and turns them into JSON and back. The first call of Of for an id
 * reads the saved file or, if there is none to read, begins from the written profile; later calls
 * return that same object. Changes reach the disk only through Save. Both kinds of file go through
 * ReadPlayer, but only a profile has its times shifted first, as a saved file already holds Unix
 * times.
 */
#include "practice/Players.h"

#include <set>

#include "engine/base/Digest.h"
#include "engine/files/Files.h"
#include "engine/files/KeptFile.h"
#include "practice/Feature.h"
#include "practice/Methods.h"
#include "practice/UnixTime.h"

namespace practice {

namespace {

// A written profile counts its times from the first start.
Json SetTimes(const Json& json, int64_t start) {
  // Gathered once, when the first profile is read: the times of a feature that joined after that
  // would stay unshifted.
  static const auto times = [] {
    std::set<std::string> keys{"timeleft", "buildTimeStep", "cdTimeStep", "endTime", "creationTime", "expires", "time"};
    for (auto& feature : Joins::All()) keys.insert(feature.times.begin(), feature.times.end());
    return keys;
  }();
  if (auto* list = json.As<Json::Array>()) {
    Json::Array set;
    for (auto& item : *list) set.push_back(SetTimes(item, start));
    return set;
  }
  auto* object = json.As<Json::Object>();
  if (!object) return json;
  Json::Object set;
  for (auto& [key, value] : *object) {
    int64_t time = 0;
    // The key counts at whatever depth it stands. With a start of 1000000 a "timeleft" of 60
    // becomes 1000060.
    set[key] = times.contains(key) && value.Get(time) ? Json(start + time) : SetTimes(value, start);
  }
  return set;
}

// The same id gets the same number in each run, between 1000 and 16778215, and so never the 0 that
// ReadSaved refuses. Bytes 0, 1, 2 give 1258. Without the cast a byte from 128 on could count as
// negative.
int NumberOf(const std::string& platformId) {
  std::string digest = Digest::Sha1(platformId);
  int number = 0;
  for (int i = 0; i < 3; ++i) number = number * 256 + static_cast<unsigned char>(digest[i]);
  return 1000 + number;
}

Player ReadPlayer(const Json& json) {
  Player player;
  ReadJson(json, player);
  FieldNames known;
  player.Describe(known);
  // Whatever Describe doesn't name belongs to a feature and is kept as it was read, so that it
  // survives the next writing even if nobody asks for it.
  for (auto& [key, value] : *json.As<Json::Object>()) {
    if (std::ranges::find(known.names, key) == known.names.end()) player.sections.Read(key, value);
  }
  return player;
}

// What somebody has played has a number. A file without one is no city.
Player ReadSaved(const std::string& text) {
  Json json = Json::Parse(text);
  if (!json.As<Json::Object>()) throw DataError("", "it holds no player");
  Player player = ReadPlayer(json);
  if (player.info.playerId == 0) throw DataError("", "it holds no player");
  return player;
}

}  // namespace

Player StartOf(const std::filesystem::path& profile, int64_t now) {
  auto text = Files::Read(profile);
  if (!text) throw std::runtime_error("there is no profile " + profile.string());
  return ReadPlayer(SetTimes(Json::Parse(*text), now));
}

Json WritePlayer(const Player& player) {
  JsonWriter file;
  player.sections.Write(file.object);
  const_cast<Player&>(player).Describe(file);
  return std::move(file.object);
}

Player& Players::Of(const std::string& platformId) {
  if (auto found = known.find(platformId); found != known.end()) return found->second;
  if (!saves.empty()) {
    Player saved;
    // Read into a player of its own, so that a failed reading leaves no half-filled entry in the
    // map.
    if (KeptFile::Read(FileOf(platformId), [&saved](const std::string& text) { saved = ReadSaved(text); }))
      return known[platformId] = std::move(saved);
  }

  int64_t now = UnixTime();
  // The right side runs first: if the profile can't be read, no empty player stays behind.
  // References into the map hold while others are added.
  Player& player = known[platformId] = StartOf(beginning, now);
  player.info.playerId = NumberOf(platformId);
  player.draws = luck;
  if (player.info.creationTime == 0) player.info.creationTime = now;
  return player;
}

void Players::Save(const std::string& platformId) {
  if (saves.empty()) return;
  try {
    // Of has to come first for this id, since the lookup itself would enter an empty player.
    KeptFile::Write(FileOf(platformId), WritePlayer(known[platformId]).Write());
  } catch (const std::exception& error) {
    throw Refusal(error.what(), Refusal::notKept);
  }
}

std::filesystem::path Players::FileOf(const std::string& platformId) const {
  return saves / (Digest::Hex(Digest::Sha1(platformId)) + ".json");
}

}  // namespace practice
