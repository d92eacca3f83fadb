#pragma once
#include <array>
#include <memory>
#include <span>
#include <vector>

// A list as it stands now. Hooks change the lists they are called from; what they remove stays in memory until the end of the
// frame. Most lists are short and need no memory of their own.
template <class T>
class Snapshot {
 public:
  explicit Snapshot(const std::vector<std::unique_ptr<T>>& list) : count(list.size()) {
    if (count > few.size()) many.resize(count);
    T** to = begin();
    for (auto& item : list) *to++ = item.get();
  }

  T** begin() { return many.empty() ? few.data() : many.data(); }
  T** end() { return begin() + count; }

 private:
  size_t count;
  std::array<T*, 8> few;
  std::vector<T*> many;
};
