/*
 * Fills the bracketed places of a text from a Json parameter. A Filler makes one pass: it picks
 * out the innermost places, splits them at their bars and, by the type of the value, writes an
 * inflected text or the form that suits a count. FormatString repeats the pass until nothing
 * changes, so nested places are solved from the inside outwards and values may hold places
 * themselves. Passes and length are limited, because such values could go on growing.
 */
#include "game/config/TextTemplate.h"

#include <cmath>

#include "game/base/Report.h"
#include "game/config/Inflections.h"
#include "game/config/Localization.h"

namespace {

// Each pass fills places that the last one has brought to light. A text from outside, such as a friend's name, may bring forth
// itself for ever.
constexpr int mostPasses = 16;
// Tested between replacements, so one long value can still overshoot it.
constexpr size_t longestText = 64 << 10;

// The order counts: ChooseByCount adds the form to 1 to find the part to use.
enum CountForm { One, Few, Many };

// Goes by the last two digits: 1 and 21 give One, 3 and 104 give Few, while 11, 25 and 100 give
// Many.
CountForm FormOf(int64_t n) {
  int64_t hundreds = n % 100, tens = hundreds % 10;
  if (hundreds >= 5 && hundreds <= 20) return Many;
  if (tens == 0 || tens > 4) return Many;
  return tens == 1 ? One : Few;
}

bool CountsWithoutPlural(Language language) {
  using enum Language;
  return language == ChineseTraditional || language == Chinese || language == Japanese || language == Korean;
}

// Empty parts are kept, so "a||b" gives three. Even an empty text gives one part, which lets
// Replace read parts[0] unchecked.
std::vector<std::string> SplitAtBars(std::string_view inside) {
  std::vector<std::string> parts;
  for (size_t bar; (bar = inside.find('|')) != inside.npos; inside.remove_prefix(bar + 1)) {
    parts.emplace_back(inside.substr(0, bar));
  }
  parts.emplace_back(inside);
  return parts;
}

std::string SpecialSign(char sign) {
  constexpr std::string_view written = "ntr()-=", meant = "\n\t\r[]|#";
  size_t place = written.find(sign);
  if (place != written.npos) return std::string(1, meant[place]);
  Report::Error(std::string("'") + sign + "' not found in specSymbols.", 1);
  return "";
}

class Filler {
 public:
  Filler(const Json& param, bool isSimple) : param(param), isSimple(isSimple) {}

  std::string Fill(const std::string& text) const {
    std::string filled;
    size_t done = 0;
    // The first ']' is matched with the nearest '[' before it. In "[a|[b]]" this pass replaces [b]
    // and leaves the outer brackets to the next one.
    for (size_t close = text.find(']'); close != text.npos && filled.size() <= longestText; close = text.find(']', close + 1)) {
      size_t open = text.rfind('[', close);
      if (open == text.npos || open < done) continue;  // no place of its own
      filled.append(text, done, open - done);
      filled += Replace(std::string_view(text).substr(open + 1, close - open - 1));
      done = close + 1;
    }
    return filled.append(text, done);
  }

 private:
  std::string Replace(std::string_view inside) const {
    auto parts = SplitAtBars(inside);
    if (parts[0].starts_with('\\')) return SpecialSign(parts[0].size() > 1 ? parts[0][1] : '\\');
    const Json* value = isSimple ? &param : Member(parts[0]);
    if (!value) return "";
    if (auto* text = value->As<std::string>()) return InflectText(*text, parts);
    if (auto count = CountIn(*value)) return ChooseByCount(*count, parts);
    return "";
  }

  const Json* Member(const std::string& name) const {
    auto* object = param.As<Json::Object>();
    return object ? object->Find(name) : nullptr;
  }

  // A flag counts as 0 or 1, and a float is rounded up, so 2.1 gives 3.
  static std::optional<int64_t> CountIn(const Json& value) {
    if (auto* flag = value.AsBool()) return *flag;
    if (auto* number = value.AsFloat()) return int64_t(std::ceil(*number));
    int64_t count = 0;
    if (!value.AsDouble() && value.Get(count)) return count;
    return {};
  }

  // The second part is looked up as a member first. If there is one, its count sets the form;
  // otherwise the part is read as a case.
  std::string InflectText(const std::string& text, const std::vector<std::string>& parts) const {
    if (parts.size() == 1) return text;
    const std::string& how = parts[1];
    if (const Json* count = Member(how)) {
      CountForm form = FormOf(RoundedCount(*count));
      return Inflections::InflectExpression(text, "", form == One ? "singular" : "plural", form);
    }
    std::string mode = parts.size() > 2 && !parts[2].empty() ? parts[2] : "singular";
    return Inflections::InflectExpression(text, how.empty() ? "main" : how, mode == "singular" ? mode : "plural");
  }

  static int64_t RoundedCount(const Json& value) {
    double number = 0;
    if (auto* text = value.As<std::string>()) number = std::strtod(text->c_str(), nullptr);
    else value.Get(number);
    return std::llrint(number);  // halves go to the even neighbour
  }

  // The number of parts picks the rule. With three, 21 takes the last part, since the singular is
  // for exactly 1; with four, 22 is Few and takes parts[2]. A place without forms writes the bare
  // number.
  static std::string ChooseByCount(int64_t n, const std::vector<std::string>& parts) {
    std::string chosen = "#";
    if (parts.size() == 2) {
      chosen = Inflections::InflectExpression(parts[1], "", "", FormOf(n));
    } else if (parts.size() == 3) {
      bool isOne = n == 1 && !CountsWithoutPlural(Localization::CurrentLanguage());
      chosen = isOne ? parts[1] : parts[2];
    } else if (parts.size() == 4 || parts.size() == 5) {
      chosen = parts.size() == 5 && n < 1 ? parts[4] : parts[1 + FormOf(n)];
    }
    std::string text;
    for (char c : chosen) {
      if (c == '#') text += GroupDigits(n);
      else text += c;
    }
    return text;
  }

  const Json& param;
  bool isSimple;
};

}  // namespace

// Works from the right, so an insertion doesn't shift the places still to come. `first` keeps the
// minus sign out of the count: -123 stays whole, -1234 is split after the 1.
std::string GroupDigits(int64_t number) {
  std::string text = std::to_string(number);
  for (size_t first = number<0, place = text.size(); place> first + 3;) text.insert(place -= 3, "\u00a0");
  return text;
}

std::string FormatString(const std::string& data, const Json& param, bool isSimpleType) {
  Filler filler(param, isSimpleType);
  const std::string once = filler.Fill(data);
  std::string text = once;
  for (int pass = 1; pass < mostPasses && text.size() <= longestText; ++pass) {
    std::string filled = filler.Fill(text);
    if (filled == text) return text;
    text = std::move(filled);
  }
  Report::Error("FormatString: a parameter keeps bringing forth new places in \"" + data + "\"");
  return once;  // with the places of the parameter as they were written
}
