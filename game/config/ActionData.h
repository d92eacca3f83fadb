#pragma once
#include <string>
#include <vector>

#include "game/rules/Resource.h"

// Something to be done for resources or real money, with awards for it.
struct ActionData {
  int id = 0;
  int limitPerDay = 0;
  int limitTotal = 0;
  std::vector<Resource> needResources;
  std::vector<Resource> awards;
  std::string iosIAP;  // product ids of the stores
  std::string googlePlayIAP;
  std::string googlePlayOldPrice;

  const std::string& IAP() const { return googlePlayIAP; }
  const std::string& OldPrice() const { return googlePlayOldPrice; }
};
