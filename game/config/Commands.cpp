/*
 * Adds three developer commands at start, for records, texts and the language. Each handler gets
 * its argument as one text and returns the answer as text; a record or language that can't be
 * found is reported by an exception.
 */
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/base/MainController.h"
#include "game/config/DataBaseController.h"
#include "game/config/Localization.h"

namespace {

// "levels.xml 7" into its two halves.
std::pair<std::string, std::string> SplitAtBlank(const std::string& text) {
  size_t blank = text.find(' ');
  return {text.substr(0, blank), blank == text.npos ? "" : text.substr(blank + 1)};
}

std::string ShowRecord(const std::string& argument) {
  auto [file, id] = SplitAtBlank(argument);
  auto records = DataBaseController::Instance().FindRecords(file, id);
  if (!records) throw std::invalid_argument("no such record: " + argument);
  return records->Write();
}

std::string ShowText(const std::string& argument) {
  auto [key, parameter] = SplitAtBlank(argument);
  if (parameter.empty()) return Localization::Loc(key);
  // A parameter made of digits and minus signs, or one that starts with a brace, is parsed as
  // JSON, so 7 becomes a number; anything else is passed on as plain text.
  bool isJson = parameter.starts_with('{') || parameter.find_first_not_of("-0123456789") == parameter.npos;
  return Localization::LocEx(key, isJson ? Json::Parse(parameter) : Json(parameter));
}

std::string SwitchLanguage(const std::string& name) {
  auto language = TryValueNamed<Language>(name);
  if (!language) throw std::invalid_argument("no such language: " + name);
  // The switch is only started here, and the answer is returned without waiting for it.
  MainController::Instance()->Start(Localization::SetCurrentLanguage(*language));
  return "fetching " + Localization::GetAssetName(*language);
}

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("record", "the records of a table: record levels.xml, or record levels.xml 7", ShowRecord);
  DeveloperConsole::Register("text", "a text by its key: text #CASH, or text #NEED_LEVEL 7", ShowText);
  DeveloperConsole::Register("language", "another language: language German", SwitchLanguage);
});
