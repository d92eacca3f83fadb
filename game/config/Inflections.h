#pragma once
#include "game/config/ConfigDbHandler.h"
#include "game/config/Language.h"
#include "game/rules/records/DbInflections.h"

// How words change with case and number. A text marks the changeable end of a word: "cherr{y}", "bus{}", "машин{а}".
class Inflections : public ConfigDbHandler<DbInflections> {
 public:
  static constexpr const char* MAIN_INFLECTION = "main";
  static constexpr const char* FORM_SINGULAR = "singular";
  static constexpr const char* FORM_PLURAL = "plural";

  // Puts every marked word into a case ("main", "acc", "gen") and number. Russian words may follow a count instead, by its plural
  // class: 0 as after 1, 1 as after 2, 2 as after 5. Of two marks in a row the second stays as it is written.
  static std::string InflectExpression(std::string_view expression, std::string_view inf, std::string_view mode, int russianForm = -1);
  static std::string InflectExpressionByTag(const std::string& tag, std::string_view inf, std::string_view mode, int russianForm = -1);

 protected:
  void DbInitialized() override;
};
