/*
 * Ranks the layers of the map by their place in one list and pairs them with the texts that stand
 * for them in described data.
 */
#pragma once
#include "engine/base/Describe.h"

// What lies over what on the map. Within a layer the order decides, and then who came first.
enum class SortingLayer {
  // The values follow from the place in the list, from Default as 0 to WorldCanvas as 20. A layer
  // put in between shifts the values after it, but not the names.
  Default,
  Railroad,
  Background,
  Ground,
  Flowers,
  Sidewalk,
  ExpansionsBorders,
  Road,
  // The delimiters take a value like the others: this one is 8, between Road and A1.
  delimiter_1,
  A1,
  A2,
  delimiter_a,
  B1,
  B2,
  delimiter_b,
  C1,
  C2,
  delimiter_2,
  ActionLayer,
  UFO,
  WorldCanvas
};

// The parameter only chooses this overload by its type. A new layer needs its line here too.
constexpr auto NamesOf(SortingLayer) {
  using enum SortingLayer;
  return Names<SortingLayer>({{"Default", Default},
                              {"Railroad", Railroad},
                              {"Background", Background},
                              {"Ground", Ground},
                              {"Flowers", Flowers},
                              {"Sidewalk", Sidewalk},
                              {"ExpansionsBorders", ExpansionsBorders},
                              {"Road", Road},
                              {"delimiter_1", delimiter_1},
                              {"A1", A1},
                              {"A2", A2},
                              {"delimiter_a", delimiter_a},
                              {"B1", B1},
                              {"B2", B2},
                              {"delimiter_b", delimiter_b},
                              {"C1", C1},
                              {"C2", C2},
                              {"delimiter_2", delimiter_2},
                              {"ActionLayer", ActionLayer},
                              {"UFO", UFO},
                              {"WorldCanvas", WorldCanvas}});
}
