#pragma once
#include <string>
#include <unordered_set>

#include "engine/base/Routine.h"

// Takes forbidden words out of the names and greetings that players write, on devices of a region that asks for it.
class ChinaStopList : public Living {
 public:
  RoutineOf<bool> Init();  // false if the list is needed and can't be had

  std::string GetClearString(const std::string& dirtyString) const;

  void MakeStopList(std::string_view text);  // one phrase a line
  std::string RemoveListed(std::string text) const;

 private:
  std::unordered_set<std::string> stopList;
};
