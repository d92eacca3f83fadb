/*
 * Opens chests for a price or for free and draws their content by chance. The settings text is the
 * one source for prices and contents: ChestOf reads a chest from it, and the profile sends the
 * same text to the game. Free chests are counted by chest id in the player's sections;
 * GiveFreeChests adds to them, and BuyChest uses them up before it asks for payment.
 */
#include "practice/actions/Chests.h"

#include <algorithm>

namespace practice {

namespace {

// What they cost and may hold, in the words in which the game reads it.
constexpr const char* settings = R"([
  {"id": 10, "name": "lucky", "price": [{"type": "item", "itemId": 140, "count": 10}], "availableAwards": [
    {"type": "item", "itemId": 141, "count": {"from": 1, "to": 3}}, {"type": "cash", "count": {"from": 1, "to": 2}},
    {"type": "item", "itemId": 118, "count": {"from": 1, "to": 1}}]}
])";

struct Chest {
  int id = 0;
  std::vector<Resource> price;
  std::vector<ResourceRate> awards;
};

Chest ChestOf(int id) {
  // Parsed once, at the first call, and kept for later ones.
  static const Json all = Json::Parse(settings);
  for (auto& json : *all.As<Json::Array>()) {
    auto& record = *json.As<Json::Object>();
    Chest chest;
    record.Find("id")->Get(chest.id);
    if (chest.id != id) continue;
    // A chest may have no price; it can then be opened only as a free one.
    if (auto* price = record.Find("price")) chest.price = Resource::DeserializeFromJsonArray(*price);
    for (auto& award : *record.Find("availableAwards")->As<Json::Array>()) chest.awards.push_back(ResourceRate::FromJsonObject(award));
    return chest;
  }
  throw Refusal("there is no such chest");
}

struct Free {
  static constexpr const char* section = "chests";
  Numbered<int> counts;

  template <class Fields>
  void Describe(Fields& f) {
    f("freeChests", counts);
  }
};

struct BuyChest {
  int chestId = 0;

  template <class Fields>
  void Describe(Fields& f) {
    f("chest_id", chestId, Required);
  }

  Json::Object Do(Books& books) {
    Chest chest = ChestOf(chestId);
    auto& free = books.player.sections.Of<Free>().counts;
    if (auto found = free.find(chestId); found != free.end()) {
      // The entry goes with the last free chest, so finding one means that there is something left
      // to use.
      if (--found->second <= 0) free.erase(found);
    } else if (chest.price.empty()) {
      throw Refusal("that chest is not for sale");
    } else {
      for (auto& price : chest.price) books.Pay(price);
    }
    return books.Award(Open(chest, books.Dice()));
  }

  // All but one of what there may be in it.
  static std::vector<Resource> Open(const Chest& chest, std::mt19937 dice) {
    // With three awards one of them is left out. A single award is never left out: missing is then
    // 1, an index that the loop doesn't reach.
    size_t missing = chest.awards.size() > 1 ? dice() % chest.awards.size() : chest.awards.size();
    std::vector<Resource> found;
    for (size_t i = 0; i < chest.awards.size(); ++i) {
      auto& [kind, rate] = chest.awards[i];
      // Both ends are included: for 1 to 3 the width is 3, and a throw of 7 gives 1 + 7 % 3 = 2.
      if (i != missing) found.push_back({kind, rate.min + int(dice() % size_t(rate.max - rate.min + 1))});
    }
    return found;
  }
};

}  // namespace

// Adds to what is there, so chests given earlier are kept.
void GiveFreeChests(Books& books, int id, int count) { books.player.sections.Of<Free>().counts[id] += count; }

static const Joins chests({
    .methods = [](Methods& methods) { methods.Add<BuyChest>("Chests\\BuyChest"); },
    .profile =
        [](const Books& books, Json::Object& profile) {
          profile["chests"] = MakeObject({{"settings", Json::Parse(settings)}, {"freeChests", books.player.sections.Of<Free>().counts}});
        },
});

}  // namespace practice
