#pragma once
#include "engine/base/DescribeJson.h"

// A few members of a JSON object, for whoever doesn't need the whole as a record.

// MakeObject({{"id", 7}, {"name", "Marlow"}})
inline Json::Object MakeObject(std::initializer_list<Json::Member> members) {
  Json::Object object;
  for (auto& [name, value] : members) object[name] = value;
  return object;
}

template <class T>
T NeededMember(const Json::Object& object, std::string_view name) {
  Path path{nullptr, name};
  const Json* json = object.Find(name);
  if (!json) path.Refuse("is missing");
  T value{};
  ReadJson(*json, value, path);
  return value;
}

template <class T>
T Member(const Json::Object& object, std::string_view name, T otherwise = {}) {
  return object.Find(name) ? NeededMember<T>(object, name) : otherwise;
}

inline const Json::Object& NeededObject(const Json::Object& object, std::string_view name) {
  Path path{nullptr, name};
  const Json* json = object.Find(name);
  if (!json) path.Refuse("is missing");
  return MembersOf(*json, path);
}

// Null if it is missing or something else.
inline const Json::Object* ObjectIn(const Json::Object& object, std::string_view name) {
  const Json* json = object.Find(name);
  return json ? json->As<Json::Object>() : nullptr;
}

// Empty if it is missing or something else.
inline std::string TextIn(const Json::Object& object, std::string_view name) {
  std::string text;
  if (const Json* json = object.Find(name)) GetText(*json, text);
  return text;
}
