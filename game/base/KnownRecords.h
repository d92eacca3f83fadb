#pragma once
#include <fmt/format.h>

#include "engine/base/JsonMembers.h"
#include "game/base/Report.h"

// What the server lists, as far as this version of the game understands it. A record that it doesn't is reported and costs no other.
template <class T>
std::vector<T> KnownRecords(const Json::Object& answer, std::string_view list) {
  const Json* json = answer.Find(list);
  auto* records = json ? json->As<Json::Array>() : nullptr;
  std::vector<T> known;
  for (auto& record : records ? *records : Json::Array()) {
    try {
      T read;
      ReadJson(record, read);
      known.push_back(std::move(read));
    } catch (const std::exception&) {
      auto* object = record.As<Json::Object>();
      const Json* id = object ? object->Find("id") : nullptr;
      Report::Error(std::current_exception(), fmt::format("the record {} of \"{}\" is left out", id ? id->Write() : "?", list));
    }
  }
  return known;
}
