/*
 * Pairs the iOS and Android product ids of each purchase, one element for each iap entry of
 * iaps.xml.
 */
#pragma once
#include "engine/base/Describe.h"
#include "game/rules/ConfigFile.h"

struct DbMarketData {
  static constexpr ConfigFile configFile{"iaps.xml", "iaps"};

  struct DbInApp {
    std::string productIdIos;
    std::string productIdAndroid;

    template <class Fields>
    void Describe(Fields& f) {
      /* The plain key id means iOS alone; Android's id has its own key. */
      f("id", productIdIos);
      f("ad", productIdAndroid);
    }
  };

  std::vector<DbInApp> elements;

  template <class Fields>
  void Describe(Fields& f) {
    f("iap", elements, Repeated);
  }
};
