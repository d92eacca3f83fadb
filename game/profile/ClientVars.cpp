/*
 * Reads values out of the profile's JSON and sends changes to the server. ClientVars stores a
 * value first and then hands it to networkSender, which is SendRegular unless the caller gave
 * another. ClientSettings sends its four settings in one request, whichever of them changed.
 */
#include "game/profile/ClientVars.h"

#include "engine/base/JsonMembers.h"
#include "game/net/NetworkController.h"

ClientVars::ClientVars(const Json::Object* clientVars, NetworkSender networkSender) : networkSender(std::move(networkSender)) {
  if (clientVars) vars = *clientVars;
}

std::optional<int> ClientVars::GetIntOrNull(std::string_view key) const {
  const Json* json = vars.Find(key);
  int number = 0;
  if (!json || !json->Get(number)) return {};
  return number;
}

void ClientVars::Save(const std::string& key, Json value) {
  vars[key] = value;
  networkSender(key, value);
}

void ClientVars::SendRegular(const std::string& key, const Json& value) { NetworkController::Instance()->Request().SetVar(key, value); }

ClientSettings::ClientSettings(const Json::Object& profile) {
  // A missing key is an error, but a null from ObjectIn is not: every setting then reads as 0,
  // which means off for the switches.
  if (!profile.Find("settings")) throw DataError("settings", "is missing");
  auto* settings = ObjectIn(profile, "settings");
  auto read = [&](std::string_view name) {
    int number = 0;
    const Json* json = settings ? settings->Find(name) : nullptr;
    return json && json->Get(number) ? number : 0;
  };
  music = read("music");
  sound = read("sound");
  quality = read("quality");
  payConfirm = read("payConfirm");
}

void ClientSettings::Set(bool& setting, bool on, Event<bool>& changed) {
  // Stored before the listeners hear of it, so they already read the new value.
  setting = on;
  Save();
  changed.Raise(on);
}

void ClientSettings::Save() const { NetworkController::Instance()->Request().SaveSettigns(sound, music, quality, payConfirm); }

std::string ClientSettings::ToString() const {
  return fmt::format("music:{}, sound:{}, quality:{}, payConfirm:{}", music, sound, quality, payConfirm);
}
