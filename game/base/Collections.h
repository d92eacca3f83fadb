#pragma once
#include <algorithm>
#include <map>
#include <stdexcept>
#include <string>
#include <vector>

#include "engine/base/Chance.h"

// What the standard library has no word for in walks over lists and maps.

// Runs of `count` elements; the last one may be shorter.
template <class T>
std::vector<std::vector<T>> Split(const std::vector<T>& list, int count) {
  std::vector<std::vector<T>> runs;
  if (count <= 0) return runs;
  for (const T& item : list) {
    if (runs.empty() || runs.back().size() == size_t(count)) runs.emplace_back();
    runs.back().push_back(item);
  }
  return runs;
}

// "[ 1, 2 ]"
template <class List>
std::string ToHumanReadableString(const List& list) {
  return fmt::format("[ {} ]", fmt::join(list, ", "));
}

// The same elements, in any order and number.
template <class List, class Other>
bool ScrambledEquals(const List& list, const Other& other) {
  auto isIn = [](const auto& where) { return [&](const auto& item) { return std::ranges::find(where, item) != where.end(); }; };
  return std::ranges::all_of(list, isIn(other)) && std::ranges::all_of(other, isIn(list));
}

template <class T, class Test>
T FirstOr(const std::vector<T>& list, Test test, T otherwise) {
  auto found = std::ranges::find_if(list, test);
  return found == list.end() ? otherwise : *found;
}

// The first that passes the test, or else simply the first.
template <class T, class Test>
T WhereOrFirstOrDefault(const std::vector<T>& list, Test test) {
  return FirstOr(list, test, list.empty() ? T() : T(list.front()));
}

template <class T>
void AddIfNotContained(std::vector<T>& list, const T& item) {
  if (std::ranges::find(list, item) == list.end()) list.push_back(item);
}

template <class T>
void AddRangeIfNotContained(std::vector<T>& list, const std::vector<T>& items) {
  for (const T& item : items) AddIfNotContained(list, item);
}

template <class T>
T RandomElement(const std::vector<T>& list) {
  return list.empty() ? T() : list[Chance::Below(int(list.size()))];
}

// For lists that can't be empty.
template <class List>
const auto& Random(const List& list) {
  if (std::empty(list)) throw std::out_of_range("Random: can't get random element from an empty collection");
  return *std::next(std::begin(list), Chance::Below(int(std::size(list))));
}

// Starts anywhere and takes the first that passes the test, so one after many misfits comes more often.
template <class T, class Test>
T RandomOrDefault(const std::vector<T>& list, Test test) {
  for (size_t i = 0, start = Chance::Below(int(list.size())); i < list.size(); ++i) {
    const T& item = list[(start + i) % list.size()];
    if (test(item)) return item;
  }
  return T();
}

// From each value to its key; the first key of a value wins.
template <class Map>
auto Reverse(const Map& map) {
  std::map<typename Map::mapped_type, typename Map::key_type> keys;
  for (auto& [key, value] : map) keys.emplace(value, key);
  return keys;
}
