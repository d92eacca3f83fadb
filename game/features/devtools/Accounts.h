#pragma once
#include <string>
#include <vector>

// Who may play on this device: favourites and the last ones, kept in two files that only their owner can read.
class Accounts {
 public:
  static constexpr size_t HistoryLimit = 20;

  Accounts();

  const std::vector<std::string>& Favourites() const { return favourites; }
  const std::vector<std::string>& History() const { return history; }  // the newest first
  bool IsFavourite(const std::string& id) const;
  void AddToFavorites(const std::string& id);
  void RemoveFromFavorite(const std::string& id);
  void Remember(const std::string& id);  // who logs in now

  std::string Trouble;  // a file that can't be written

 private:
  void Write(const char* file, const std::vector<std::string>& ids);

  std::vector<std::string> favourites, history;
};
