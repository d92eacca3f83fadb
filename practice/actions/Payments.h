#pragma once
#include <map>
#include <string>
#include <vector>

namespace practice {

struct Payments {
  static constexpr const char* section = "payments";

  std::vector<std::string> orders;       // of the store, each credited once
  std::map<std::string, int> questions;  // how often an order was asked for that the store took long to confirm

  template <class Fields>
  void Describe(Fields& f) {
    f("orders", orders);
    f("questions", questions);
  }
};

}  // namespace practice
