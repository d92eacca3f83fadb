#pragma once
#include <deque>
#include <stdexcept>
#include <unordered_map>

#include "engine/base/Describe.h"

// Records in the order in which they were added, and by their key. They stay where they are, so pointers to them hold as long as
// the map does.
template <class Key, class T>
class RecordMap {
 public:
  T& Add(const Key& key, T record) {
    if (!byKey.try_emplace(key, records.size()).second) throw std::invalid_argument(fmt::format("the key {} is repeated", key));
    return records.emplace_back(std::move(record));
  }

  const T* Find(const Key& key) const {
    auto found = byKey.find(key);
    return found == byKey.end() ? nullptr : &records[found->second];
  }
  bool Contains(const Key& key) const { return byKey.contains(key); }

  size_t size() const { return records.size(); }
  bool empty() const { return records.empty(); }
  auto begin() const { return records.begin(); }
  auto end() const { return records.end(); }

 private:
  std::deque<T> records;
  std::unordered_map<Key, size_t> byKey;
};
