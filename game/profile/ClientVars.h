#pragma once
#include <functional>

#include "engine/base/DescribeJson.h"

// Named values that the server keeps for the client. A write changes the local copy at once and goes to the server, also when the value
// is the same; what is read is always local.
class ClientVars {
 public:
  using NetworkSender = std::function<void(const std::string& key, const Json& value)>;

  explicit ClientVars(const Json::Object* clientVars, NetworkSender networkSender = SendRegular);

  bool ContainsVar(std::string_view key) const { return vars.Find(key); }

  // The value, or the default if there is none or it is of another kind.
  template <class T>
  T GetVar(std::string_view key, T defaultValue = {}) const {
    const Json* json = vars.Find(key);
    if (!json) return defaultValue;
    if constexpr (std::is_same_v<T, bool>) {
      return json->AsBool() ? *json->AsBool() : defaultValue;
    } else if constexpr (std::is_arithmetic_v<T>) {
      json->Get(defaultValue);
      return defaultValue;
    } else if constexpr (std::is_same_v<T, std::string> || std::is_same_v<T, Json::Array> || std::is_same_v<T, Json::Object>) {
      return json->As<T>() ? *json->As<T>() : defaultValue;
    } else {
      return Read([json] { return *json; }, defaultValue);
    }
  }
  // A record that was saved as text.
  template <class T>
  T DeserializeVar(std::string_view key, T defaultValue = {}) const {
    const Json* json = vars.Find(key);
    auto* text = json ? json->As<std::string>() : nullptr;
    return text ? Read([text] { return Json::Parse(*text); }, defaultValue) : defaultValue;
  }
  std::optional<int> GetIntOrNull(std::string_view key) const;

  template <class T>
  void SaveVar(const std::string& key, const T& value) {
    Save(key, WriteJson(value));
  }
  void SaveVar(const std::string& key, Json value) { Save(key, std::move(value)); }

 private:
  template <class T, class Source>
  static T Read(Source source, const T& defaultValue) {
    try {
      T value{};
      ReadJson(source(), value);
      return value;
    } catch (const DataError&) {
      return defaultValue;
    }
  }
  static void SendRegular(const std::string& key, const Json& value);
  void Save(const std::string& key, Json value);

  Json::Object vars;
  NetworkSender networkSender;
};

// The player's choices. Each change saves them all.
class ClientSettings : public Living {
 public:
  Event<bool> OnMusicChange;
  Event<bool> OnSoundChange;
  Event<bool> OnBrimbucksConfirmationChange;

  explicit ClientSettings(const Json::Object& profile);

  bool Music() const { return music; }
  bool Sound() const { return sound; }
  bool BrimbucksConfirmation() const { return payConfirm; }  // spending Brimbucks asks first
  void SetMusic(bool on) { Set(music, on, OnMusicChange); }
  void SetSound(bool on) { Set(sound, on, OnSoundChange); }
  void SetBrimbucksConfirmation(bool on) { Set(payConfirm, on, OnBrimbucksConfirmationChange); }

  void Save() const;
  std::string ToString() const;

 private:
  void Set(bool& setting, bool on, Event<bool>& changed);

  bool music = false;
  bool sound = false;
  int quality = 0;
  bool payConfirm = false;
};
