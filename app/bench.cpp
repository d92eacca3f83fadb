#include <iostream>

#include "app/parts/CityBench.h"
#include "app/parts/DrawingBench.h"
#include "engine/base/DescribeJson.h"

// Each line is a JSON object: name, value, unit, and where there are such, budget and floor.
int main() {
  try {
    for (auto measure : {MeasureDrawing, MeasureCity}) {
      for (auto& line : measure()) std::cout << WriteJson(line).Write() << std::endl;
    }
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
