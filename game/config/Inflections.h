#pragma once
#include <string>

// The forms of words. A text marks what changes in a word: "cherr{y}".
class Inflections {
 public:
  // `inf` is a case ("main", "acc", "gen") and `mode` a number ("singular", "plural"); either may be empty. Russian words that
  // follow a count take its form instead: 0 for one, 1 for few, 2 for many.
  static std::string InflectExpression(const std::string& expression, const std::string& inf, const std::string& mode,
                                       int russianForm = -1);
};
