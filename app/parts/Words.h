#pragma once
#include <string>
#include <string_view>

#include "engine/base/Json.h"

// The words of a command line, taken one after the other: plain ones, "quoted ones" and JSON.
class Words {
 public:
  explicit Words(std::string line) : line(std::move(line)) { SkipBlanks(); }

  bool AreOver() const { return at == line.size(); }
  std::string_view Peek() const;            // the next word, as it stands
  std::string Take(std::string_view what);  // throws if there is none
  double TakeNumber(std::string_view what);
  double TakeNumber(std::string_view what, double otherwise) { return AreOver() ? otherwise : TakeNumber(what); }
  std::string TakeRest();

 private:
  void SkipBlanks();
  size_t EndOfWord() const;

  std::string line;
  size_t at = 0;
};
