/*
 * Walks along a command line with a single index, which rests on the first character of a word or
 * at the end of the line. Take restores this by skipping the blanks behind each word; AreOver and
 * Peek rely on it.
 */
#include "app/parts/Words.h"

#include <fmt/format.h>

#include <stdexcept>

void Words::SkipBlanks() { at = std::min(line.find_first_not_of(" \t\r", at), line.size()); }

size_t Words::EndOfWord() const {
  if (line[at] != '"') return std::min(line.find_first_of(" \t\r", at), line.size());
  size_t end = at + 1;
  while (end < line.size() && line[end] != '"') end += line[end] == '\\' ? 2 : 1;
  // An escape moves on by two, so a backslash at the very end can carry the index past the line.
  if (end >= line.size()) throw std::invalid_argument("a quote is not closed");
  return end + 1;
}

std::string_view Words::Peek() const { return std::string_view(line).substr(at, AreOver() ? 0 : EndOfWord() - at); }

std::string Words::Take(std::string_view what) {
  if (AreOver()) throw std::invalid_argument(fmt::format("{} is missing", what));
  std::string word(Peek());
  at += word.size();
  SkipBlanks();
  return word[0] == '"' ? *Json::Parse(word).As<std::string>() : word;
}

double Words::TakeNumber(std::string_view what) {
  std::string word = Take(what);
  size_t length = 0;
  double number = 0;
  try {
    number = std::stod(word, &length);
  } catch (const std::exception&) {
  }
  // Number parsing stops at the first character that doesn't fit: "12px" gives a length of 2 out
  // of 4 and is refused.
  if (length == 0 || length != word.size()) throw std::invalid_argument(fmt::format("{} is a number, not \"{}\"", what, word));
  return number;
}

std::string Words::TakeRest() { return line.substr(std::exchange(at, line.size())); }
