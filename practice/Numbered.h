#pragma once
#include <charconv>
#include <map>

#include "engine/base/DescribeJson.h"

// Values and objects that are taken as they are.
inline void ReadOwnJson(const Json& json, Json& value, const Path&) { value = json; }
inline void ReadOwnJson(const Json& json, Json::Object& value, const Path& path) {
  auto* object = json.As<Json::Object>();
  if (!object) path.Refuse("expected an object");
  value = *object;
}

// Records under whole numbers: an object with the numbers as its keys, as the game reads it.
template <class T>
struct Numbered : std::map<int, T> {
  operator Json() const {
    Json::Object object;
    for (auto& [number, record] : *this) object[std::to_string(number)] = WriteJson(record);
    return object;
  }
};
template <class T>
void ReadOwnJson(const Json& json, Numbered<T>& records, const Path& path) {
  records.clear();
  // An object without members may have been written as an empty list.
  if (auto* list = json.As<Json::Array>(); list && list->empty()) return;
  auto* object = json.As<Json::Object>();
  if (!object) path.Refuse("expected an object");
  for (auto& [key, value] : *object) {
    Path here{&path, key};
    int number = 0;
    if (std::from_chars(key.data(), key.data() + key.size(), number).ptr != key.data() + key.size()) here.Refuse("is no number");
    ReadJson(value, records[number], here);
  }
}
