#pragma once
#include <memory>
#include <utility>
#include <vector>

// Keeps what an owner has replaced until the end of the frame: its code may still be running.
class Retired {
 public:
  static void Free();

 private:
  template <class T>
  friend void Retire(std::unique_ptr<T> object);
  static std::vector<std::shared_ptr<void>> all;
};

template <class T>
void Retire(std::unique_ptr<T> object) {
  if (object) Retired::all.emplace_back(std::shared_ptr<T>(std::move(object)));
}
