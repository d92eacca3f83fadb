/*
 * Keeps two lists of account ids in memory and in text files with one id on each line. The
 * constructor reads both files, a missing one giving an empty list, and each change is made in
 * memory first and then written as a whole file. A failed write therefore leaves the list usable
 * for this run and shows up in Trouble.
 */
#include "game/features/devtools/Accounts.h"

#include <sstream>

#include "engine/files/AppFolders.h"
#include "engine/files/Files.h"

namespace {

constexpr const char *favouritesFile = "favoriteAccounts.txt", *historyFile = "accountHistory.txt";

std::vector<std::string> ReadLines(const char* file) {
  std::vector<std::string> lines;
  std::istringstream text(Files::Read(AppFolders::Data() / file).value_or(""));
  for (std::string line; std::getline(text, line);) {
    if (!line.empty()) lines.push_back(line);
  }
  return lines;
}

}  // namespace

Accounts::Accounts() : favourites(ReadLines(favouritesFile)), history(ReadLines(historyFile)) {
  if (history.size() > HistoryLimit) history.resize(HistoryLimit);
}

bool Accounts::IsFavourite(const std::string& id) const { return std::ranges::count(favourites, id) > 0; }

void Accounts::AddToFavorites(const std::string& id) {
  if (id.empty() || IsFavourite(id)) return;
  favourites.push_back(id);
  Write(favouritesFile, favourites);
}

void Accounts::RemoveFromFavorite(const std::string& id) {
  std::erase(favourites, id);
  Write(favouritesFile, favourites);
}

// Moves an id to the front without doubling it: with A, B, C stored, C gives C, A, B. If it is in
// front already, nothing is written.
void Accounts::Remember(const std::string& id) {
  if (!history.empty() && history.front() == id) return;
  std::erase(history, id);
  history.insert(history.begin(), id);
  if (history.size() > HistoryLimit) history.resize(HistoryLimit);
  Write(historyFile, history);
}

void Accounts::Write(const char* file, const std::vector<std::string>& ids) {
  std::string text;
  for (auto& id : ids) text += id + "\n";
  if (!Files::TryWrite(AppFolders::Data() / file, text, Files::For::OwnerOnly)) Trouble = std::string(file) + " can't be written";
}
