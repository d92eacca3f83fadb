#pragma once
#include <optional>
#include <string>
#include <vector>

// One line of ./bench.
struct Measure {
  std::string name;
  double value = 0;
  std::string unit;
  std::optional<double> budget;
  std::optional<double> floor;  // the least that the same machine needs for the same thing

  template <class Fields>
  void Describe(Fields& f) {
    f("name", name);
    f("value", value);
    f("unit", unit);
    f("budget", budget);
    f("floor", floor);
  }
};

// Work of this thread alone, so that a busy machine doesn't count.
double MainThreadMilliseconds();
double ProcessMilliseconds();  // of all its threads
double Median(std::vector<double> values);
