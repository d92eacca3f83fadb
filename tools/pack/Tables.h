#pragma once
#include <map>
#include <set>

#include "tools/pack/Sources.h"

// What the tables name, for the other checks.
struct TableIndex {
  struct Thing {
    std::string table, model;
    int width = 0, height = 0;
    bool isDecor = false, isRoad = false;
    int steps = 0;
    bool isFixed = false;  // scenery of an expedition, which nobody can clear
  };
  std::map<int, Thing> entities;
  std::map<int, std::string> items;                        // id and icon
  std::map<std::string, int> itemTexts;                    // keys of what the player reads about them
  std::map<std::string, int> skins;                        // model, and whom it dresses
  std::set<std::string> questTexts;                        // keys of all that friends say and ask for
  std::map<std::string, std::array<double, 4>> locations;  // x, y, width and height in units of the world
};

// The configuration tables of `folder`. Each is read as the game will read it, and every id that one table takes from
// another has to exist.
class Tables {
 public:
  Tables(const fs::path& folder, Mistakes& mistakes);

  const TableIndex& Index() const { return index; }

  // The archive of all tables. The version goes into "constants.xml".
  std::string Pack(int bundlesVersion) const;

 private:
  struct File {
    fs::path path;
    std::string text;
  };
  void CheckIds(const File& table);

  fs::path folder;
  Mistakes& mistakes;
  std::vector<File> files;
  TableIndex index;
};
