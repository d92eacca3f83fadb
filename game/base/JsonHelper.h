#pragma once
#include "engine/base/JsonMembers.h"

// JSON as texts and records. Objects within our own code go through ReadJson and WriteJson directly.
struct JsonHelper {
  template <class T>
  static T DeserializeObject(const Json& json) {
    T value{};
    ReadJson(json, value);
    return value;
  }
  template <class T>
  static T DeserializeObject(const std::string& text) {
    return DeserializeObject<T>(Json::Parse(text));
  }
  template <class T>
  static std::vector<T> DeserializeArray(const Json& json) {
    return DeserializeObject<std::vector<T>>(json);
  }
  template <class T>
  static std::string SerializeObject(const T& value) {
    return WriteJson(value).Write();
  }
};

struct JsonObjectExt {
  // A member that has to be there.
  template <class T>
  static T Get(const Json::Object& object, std::string_view key) {
    return NeededMember<T>(object, key);
  }
  template <class T>
  static std::vector<T> GetArray(const Json::Object& object, std::string_view key) {
    return Get<std::vector<T>>(object, key);
  }
};
