/*
 * Loads a list of forbidden phrases on Chinese devices and strikes them out of texts. Init has to
 * finish first, since the list is empty until MakeStopList has filled it. RemoveListed collects
 * what it finds, as runs of whole words and as pieces within a word, before it changes the text.
 * On other devices GetClearString returns the text as it is.
 */
#include "game/config/ChinaStopList.h"

#include <algorithm>

#include "game/assets/HaulProcessor.h"
#include "game/config/Localization.h"

namespace {

// Runs of separators give no empty pieces. RemoveAll relies on that: an empty entry would keep its
// loop going for ever.
std::vector<std::string> Split(std::string_view text, std::string_view separators) {
  std::vector<std::string> pieces;
  for (size_t start = 0; (start = text.find_first_not_of(separators, start)) != text.npos;) {
    size_t end = std::min(text.find_first_of(separators, start), text.size());
    pieces.emplace_back(text.substr(start, end - start));
    start = end;
  }
  return pieces;
}

void RemoveAll(std::string& text, const std::string& what) {
  for (size_t at = 0; (at = text.find(what, at)) != text.npos;) text.erase(at, what.size());
}

// Where a word may be cut: before each character, and at its end.
std::vector<size_t> Cuts(const std::string& word) {
  std::vector<size_t> cuts;
  for (size_t i = 0; i < word.size(); ++i) {
    // In UTF-8 the later bytes of a character are 10xxxxxx, and no cut may fall before them: a
    // character of one byte and one of three give the cuts 0, 1 and 4.
    if ((uint8_t(word[i]) & 0xC0) != 0x80) cuts.push_back(i);
  }
  cuts.push_back(word.size());
  return cuts;
}

}  // namespace

RoutineOf<bool> ChinaStopList::Init() {
  if (!Localization::IsChinaDevice) co_return true;
  auto text = co_await HaulProcessor::RequestZip("ChinaStopList.txt.zip");
  if (text) MakeStopList(*text);
  co_return text.has_value();
}

void ChinaStopList::MakeStopList(std::string_view text) {
  auto lines = Split(text, "\r\n");
  stopList = {lines.begin(), lines.end()};
}

std::string ChinaStopList::GetClearString(const std::string& dirtyString) const {
  return Localization::IsChinaDevice ? RemoveListed(dirtyString) : dirtyString;
}

std::string ChinaStopList::RemoveListed(std::string text) const {
  auto words = Split(text, " \r\n");
  std::vector<std::string> phrases, parts;
  // Tries every run of neighbouring words: "a b c" gives a, a b, a b c, b, b c and c.
  for (size_t first = 0; first < words.size(); ++first) {
    std::string phrase;
    for (size_t last = first; last < words.size(); ++last) {
      phrase += (last == first ? "" : " ") + words[last];
      if (stopList.contains(phrase)) phrases.push_back(phrase);
    }
  }
  for (auto& word : words) {
    auto cuts = Cuts(word);
    for (size_t start = 0; start < cuts.size(); ++start) {
      for (size_t end = start + 1; end < cuts.size(); ++end) {
        std::string part = word.substr(cuts[start], cuts[end] - cuts[start]);
        if (stopList.contains(part)) parts.push_back(part);
      }
    }
  }
  // The longest first, so that a short one doesn't tear a longer one apart.
  std::stable_sort(parts.begin(), parts.end(), [](auto& a, auto& b) { return a.size() < b.size(); });
  std::reverse(parts.begin(), parts.end());

  // Phrases go first, since a part struck out of one of their words would keep them from being
  // found.
  for (auto& phrase : phrases) RemoveAll(text, phrase);
  for (auto& part : parts) RemoveAll(text, part);
  return text;
}
