#include "practice/Books.h"

namespace practice {

namespace {

// Sections that a player has from the first day on, where no feature has written its own yet.
const char* const usualSections = R"({
  "testGroups": [],
  "showAd": {
    "energy": {"settings": {"count": 3, "timeout": 3600}, "current_ads": {"count": 3}},
    "expeditionenergy": {"settings": {"count": 3, "timeout": 3600}, "current_ads": {"count": 3}},
    "luckyWheel": {"settings": {"count": 1, "timeout": 3600}, "current_ads": {"count": 1}}
  },
  "events": {}, "locations": {}, "quests": {}, "promotions": {"awards": {}}, "chests": {}, "news": {}, "skins": [],
  "leaderboards": [], "stickerbook": {}, "assistance": {}, "dailyRollAuto": {},
  "requests": {}, "requestsAccepted": {}, "requestedPlayers": []
})";

}  // namespace

Json::Object Books::Profile() const {
  static const Json usual = Json::Parse(usualSections);
  Json::Object profile = *usual.As<Json::Object>();
  for (auto& [key, value] : player.others) profile[key] = value;
  Json own = WriteJson(player);
  for (auto& [key, value] : *own.As<Json::Object>()) profile[key] = value;
  profile["serverTime"] = now;
  return profile;
}

}  // namespace practice
