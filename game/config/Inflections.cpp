#include "game/config/Inflections.h"

// Without a table, every word keeps its ending.
std::string Inflections::InflectExpression(const std::string& expression, const std::string&, const std::string&, int) {
  std::string text;
  bool isInside = false;
  for (char c : expression) {
    if (c == '{' && !isInside && !text.empty()) isInside = true;
    else if (c == '}' && isInside) isInside = false;
    else text += c;
  }
  return text;
}
