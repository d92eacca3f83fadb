#pragma once
#include <fmt/format.h>

#include "engine/base/JsonMembers.h"
#include "game/base/Report.h"

// What can't be read, or names what this version of the game or its tables don't know, is reported, and the rest goes on. False if so.
template <class Read>
bool ReadOrLeaveOut(std::string_view list, Read read) {
  try {
    read();
    return true;
  } catch (const std::exception&) {
    Report::Error(std::current_exception(), fmt::format("one of the {} is left out", list));
    return false;
  }
}

// What the server lists, as far as this version of the game understands it.
template <class T>
std::vector<T> KnownRecords(const Json::Object& answer, std::string_view list) {
  std::vector<T> known;
  Path path{nullptr, list};
  size_t place = 0;
  auto read = [&](const Json& record) {
    Path here{&path, "", place++};
    ReadOrLeaveOut(list, [&] {
      T read;
      ReadJson(record, read, here);
      known.push_back(std::move(read));
    });
  };
  const Json* records = answer.Find(list);
  if (records && !records->IsNull()) ReadOrLeaveOut(list, [&] { ForEachItem(*records, path, read); });
  return known;
}
