// What stands in a location before the player comes.
#include <charconv>
#include <iostream>
#include <span>

#include "tools/layout/DefaultMapData.h"
#include "tools/layout/LocationMapData.h"

namespace {

// Goes out with status 0 when asked for, and with status 2 when the words after a name make no
// sense.
constexpr auto help =
    "layout                               the locations that are kept as layouts in content/locations\n"
    "layout NAME                          what stands there, and what is wrong with it\n"
    "layout NAME new WIDTH HEIGHT         an empty expedition, so many pieces of land wide and high\n"
    "layout NAME put MODEL X Y [FACING]   for buildings, the site of one\n"
    "layout NAME remove ID                by the number that the list shows\n";

// Searches the whole table and takes the first kind with this model. The result refers into
// tables, which must outlive it.
const std::pair<const int, TableIndex::Thing>& KindOf(const std::string& model, const TableIndex& tables) {
  auto found = std::ranges::find(tables.entities, model, [](auto& kind) { return kind.second.model; });
  if (found == tables.entities.end()) throw std::invalid_argument("no table knows the model \"" + model + "\"");
  return *found;
}

// The whole word has to be used up: "12x" stops early, an empty word has no digits and
// "99999999999" doesn't fit an int, so all three throw. A minus sign is accepted.
int NumberIn(const std::string& word) {
  int number = 0;
  const char* last = word.data() + word.size();
  auto [end, error] = std::from_chars(word.data(), last, number);
  if (error != std::errc() || end != last) throw std::invalid_argument("\"" + word + "\" is no whole number that fits");
  return number;
}

// The list goes to the standard output and the faults to the error stream; the result is the exit
// status, 1 if there are faults. An unknown kind is listed as "?".
int Show(const LocationMapData& location, const TableIndex& tables) {
  for (auto& [id, entity] : location.Entities) {
    auto kind = tables.entities.find(entity.entityId);
    std::cout << id << ' ' << (kind == tables.entities.end() ? "?" : kind->second.model) << ' ' << entity.x << ' ' << entity.y;
    if (entity.dir) std::cout << ' ' << NameOf(*entity.dir);
    if (entity.currentBuildStep) std::cout << ", step " << *entity.currentBuildStep;
    std::cout << '\n';
  }
  auto faults = location.FindFaults(tables);
  for (auto& fault : faults) std::cerr << fault << '\n';
  return faults.empty() ? 0 : 1;
}

int Do(std::span<char*> words) {
  if (words.empty()) {
    for (auto& id : DefaultMapData::GetLocationIds()) std::cout << id << '\n';
    return 0;
  }
  std::string name = words[0], deed = words.size() > 1 ? words[1] : "";
  // Comes before anything is loaded, because the layout needn't exist yet.
  if (deed == "new" && words.size() == 4) {
    DefaultMapData::CreateNewExpedition(name, {NumberIn(words[2]), NumberIn(words[3])});
    return 0;
  }
  Mistakes mistakes;
  Tables tables("content/tables", mistakes);
  auto location = LocationMapData::LoadLocationFromJson(name);
  // Counted before the change, to be compared with the count after it.
  size_t faults = location.FindFaults(tables.Index()).size();
  if (deed == "put" && words.size() >= 5) {
    auto& [id, kind] = KindOf(words[2], tables.Index());
    location.Place(id, kind, NumberIn(words[3]), NumberIn(words[4]),
                   words.size() > 5 ? ValueNamed<Direction>(words[5], {}) : Direction::se);
  } else if (deed == "remove" && words.size() == 3) {
    // Nothing erased means an unknown id, and throwing here skips the saving.
    if (!location.Entities.erase(NumberIn(words[2]))) throw std::invalid_argument("nothing there has that number");
  } else if (!deed.empty()) {
    // Also reached by a known deed with the wrong number of words.
    return std::cout << help, 2;
  }
  // A layout that already has faults can still be edited: going from 3 to 3 is saved, from 3 to 4
  // is not. The rejected state is still listed, and its faults make the status 1.
  bool isWorse = location.FindFaults(tables.Index()).size() > faults;  // then it is only shown
  if (!deed.empty() && !isWorse) location.SaveLocationToJson();
  return Show(location, tables.Index());
}

}  // namespace

int main(int count, char** words) {
  if (count > 1 && std::string_view(words[1]) == "--help") return std::cout << help, 0;
  try {
    // Leaves out the program's own name. Whatever is thrown below ends as a message and status 1.
    return Do(std::span(words + 1, size_t(count - 1)));
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
