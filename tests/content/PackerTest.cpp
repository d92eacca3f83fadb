/*
 * Tests the content tools from source text to finished assets: finding the line of a mistake,
 * packing pictures into pages, reading recipes, drawing thumbnails, and loading tables and cities.
 * Tables, City and Drawings collect faults in a Mistakes object passed in by the caller, so a test
 * can load faulty content and then ask whether something was reported. A City also needs an index
 * of entities, either from loaded tables or filled by hand. Two tests read the real content folder
 * by a relative path and so depend on the working directory.
 */
#include <gtest/gtest.h>

#include <random>

#include "tools/art/Recipe.h"
#include "tools/pack/Atlas.h"
#include "tools/pack/City.h"
#include "tools/pack/Drawings.h"
#include "tools/pack/Sources.h"

TEST(Sources, FindTheLineOfAMistake) {
  // The value of x holds a closing brace and bracket inside a string. A search that merely counted
  // brackets would leave the first part too early and miss both x and the second part.
  const std::string text = R"({
  "size": [3, 3],
  "parts": [
    {"part": "lot", "at": [1, {"x": "}]"}]},
    {"part": "house",
     "door": "wide"}
  ]
})";
  EXPECT_EQ(LineOf(text, "size"), 2);
  EXPECT_EQ(LineOf(text, "parts[0].at[1].x"), 4);
  EXPECT_EQ(LineOf(text, "parts[1].door"), 6);
  EXPECT_EQ(LineOf(text, "parts[1].missing"), 5);
}

TEST(Atlas, KeepsPicturesApart) {
  // The fixed seed gives the same 300 pictures on each run, so a failure can be repeated.
  std::mt19937 chance(7);
  std::vector<Atlas::Size> sizes;
  std::vector<std::string> groups;
  for (int i = 0; i < 300; ++i) {
    sizes.push_back({int(8 + chance() % 400), int(8 + chance() % 300)});
    groups.push_back(i < 100 ? "houses" : "trees");
  }
  sizes[42] = {1300, 700};  // larger than the small pages of a group
  // The same sizes are packed once without groups and once with them, and both results must keep
  // the same rules.
  for (auto& atlas : {Atlas(sizes), Atlas(sizes, groups)}) {
    ASSERT_EQ(atlas.places.size(), sizes.size());
    for (size_t i = 0; i < sizes.size(); ++i) {
      // Places keep the order of the sizes, so index i means the same picture in both lists.
      auto& one = atlas.places[i];
      ASSERT_LE(one.x + sizes[i].width, atlas.pages[size_t(one.page)].width);
      ASSERT_LE(one.y + sizes[i].height, atlas.pages[size_t(one.page)].height);
      for (size_t k = 0; k < i; ++k) {
        auto& other = atlas.places[k];
        // Two pictures on one page are apart when the gap fits between them along at least one
        // axis. If one starts at x = 0 and is 100 wide, the other is clear of it from x = 100 +
        // Gap on, whatever their heights.
        bool isApart = one.page != other.page || one.x >= other.x + sizes[k].width + Atlas::Gap ||
                       other.x >= one.x + sizes[i].width + Atlas::Gap || one.y >= other.y + sizes[k].height + Atlas::Gap ||
                       other.y >= one.y + sizes[i].height + Atlas::Gap;
        ASSERT_TRUE(isApart) << i << " and " << k;
      }
    }
  }
  Atlas grouped(sizes, groups);
  // Picture 99 is the last of the houses and 100 the first of the trees, so this compares the two
  // sides of the border between the groups.
  EXPECT_LT(grouped.places[99].page, grouped.places[100].page) << "a page belongs to one group";
  Atlas towers({{300, 600}, {300, 500}}, {"towers", "towers"});
  // Side by side the towers take 600 and the gap, which fits a width of 640. A single tower of 300
  // gets by with 320.
  EXPECT_EQ(towers.pages.size(), 1u);
  EXPECT_EQ(towers.pages[0].width, 640);
  Atlas tower({{300, 600}}, {"towers"});
  EXPECT_EQ(tower.pages[0].width, 320) << "and is no wider than it needs";
}

TEST(Recipes, ComeFromOthersWithColoursOfTheirOwn) {
  RecipeBook book;
  book.SetPalette(Json::Parse(R"({"brick": "#c9775a"})"));
  // The blue hut repeats neither size nor parts. It takes both from the hut, replaces the colour
  // behind $wall and appends a bush, which makes two parts.
  book.Add("houses.json", Json::Parse(R"({
    "hut": {"size": [2, 2], "colors": {"wall": "brick"}, "parts": [{"part": "box", "color": "$wall"}]},
    "blue_hut": {"from": "hut", "colors": {"wall": "#0000ff"}, "add": [{"part": "bush"}]}})"));
  Recipe hut = book.Read("hut"), blue = book.Read("blue_hut");
  // The red of brick is c9, which is 201 of 255 or about 0.788.
  EXPECT_NEAR(hut.parts.at(0).color->r, 0.788, 0.001);
  EXPECT_EQ(blue.size, hut.size);
  ASSERT_EQ(blue.parts.size(), 2u);
  // The inherited box is blue because $wall is looked up among the colours of the recipe being
  // read, not fixed when the hut was defined.
  EXPECT_EQ(blue.parts[0].color->b, 1);
}

TEST(Drawings, AreSharpOnCardsWhateverTheirSize) {
  RecipeBook book;
  book.Add("garden.json", Json::Parse(R"({
    "bush": {"parts": [{"part": "bush"}]},
    "hedge": {"joins": "fence", "parts": [{"part": "fence"}]}})"));
  Mistakes mistakes;
  Drawings drawings("garden", false, mistakes);
  drawings.AddRecipes(book, "garden.json");
  auto assets = drawings.Pack();
  for (auto* thumb : {"bush_thumb.png", "hedge_thumb.png"}) {
    // Assets are searched by their full name, so the resource prefix has to be put before the file
    // name.
    auto found = std::ranges::find(assets, std::string(Resources) + thumb, &Bundle::Asset::name);
    ASSERT_NE(found, assets.end()) << thumb;
    std::vector<int> area;
    ReadJson(*Json::Parse(found->bytes).As<Json::Object>()->Find("area"), area);
    // The longer side decides: it must lie between 212 and 228 for a single bush as well as for a
    // fence that joins its neighbours.
    EXPECT_NEAR(std::max(area.at(2), area.at(3)), 220, 8) << thumb;
  }
}

TEST(Tables, GoOnInTheFoldersOfFeatures) {
  // The tables are copied to a folder named after the process, so the test can write faulty items
  // without touching the real content or the copy of a parallel run.
  fs::path folder = fs::path(testing::TempDir()) / ("tables-" + std::to_string(getpid()));
  fs::copy("content/tables", folder, fs::copy_options::recursive);
  // Replaces the items of one feature, loads all tables anew and tells whether that led to a
  // mistake. Items 9001 and 101 must be there either way, so a mistake doesn't cost the index its
  // items.
  auto errorsWith = [&](const std::string& items) {
    WriteFile(folder / "fairground/items.xml", "<items>" + items + "</items>");
    Mistakes mistakes;
    Tables tables(folder, mistakes);
    EXPECT_TRUE(tables.Index().items.contains(9001));
    EXPECT_TRUE(tables.Index().items.contains(101));
    return mistakes.HasAny();
  };
  // Here the file names only 9001, so the 101 found by the check above comes from the other
  // tables. That is why naming 101 again is a mistake in the next call.
  EXPECT_FALSE(errorsWith(R"(<item id="9001"><model>ball</model></item>)"));
  EXPECT_TRUE(errorsWith(R"(<item id="9001"><model>ball</model></item><item id="101"><model>ball</model></item>)")) << "101 are planks";
  fs::remove_all(folder);
}

// What the first steps of a new player need: houses that owe rent, one that is nearly built, a shop, and room for the town
// hall.
TEST(Cities, WelcomeNewcomers) {
  Mistakes mistakes;
  Tables tables("content/tables", mistakes);
  const fs::path file = "content/cities/newcomer.json";
  City city(file, ReadJsonFile(file, mistakes), tables.Index(), mistakes);
  Json::Object profile;
  city.PutInto(profile);
  // The code below dereferences what it finds in the profile, so a city with mistakes has to end
  // the test here.
  ASSERT_FALSE(mistakes.HasAny());

  std::map<int, int> kinds;  // by scene id
  std::set<int> all;
  for (auto& json : *profile.Find("entities")->As<Json::Array>()) {
    auto& entity = *json.As<Json::Object>();
    // Every entity must have the key asked for, as the result of Find is used unchecked.
    auto number = [&](const char* key) {
      int value = 0;
      entity.Find(key)->Get(value);
      return value;
    };
    int id = number("entityId"), x = number("x"), y = number("y");
    kinds[number("sceneId")] = id;
    all.insert(id);
    auto& thing = tables.Index().entities.at(id);
    // A thing is centred on its position, so its low edge is x - width / 2 in whole numbers. The
    // room for the town hall is x 47 to 50 and y 92 to 95. A thing 3 wide at x = 51 covers 50 to
    // 52 and is in the way, at x = 52 it starts at 51 and is not.
    bool isOnTownHall = x - thing.width / 2 <= 50 && x - thing.width / 2 + thing.width > 47 && y - thing.height / 2 <= 95 &&
                        y - thing.height / 2 + thing.height > 92;
    EXPECT_FALSE(isOnTownHall) << thing.model;
  }
  auto& ready = *profile.Find("readyBuildings")->As<Json::Object>();
  // These are scene ids, which readyBuildings uses as text keys, whereas the ids in the set called
  // all are entity ids.
  for (int house : {930, 942, 957, 923, 902}) {
    EXPECT_TRUE(kinds.contains(house));
    EXPECT_TRUE(ready.Find(std::to_string(house)));
  }
  EXPECT_TRUE(all.contains(57));
  EXPECT_TRUE(all.contains(2796));
  bool hasSite = false;
  // The keys are scene ids again. One that no entity has would be added to kinds as 0, which
  // doesn't count as a site of entity 1.
  for (auto& [key, site] : *profile.Find("notReadyBuildings")->As<Json::Object>()) hasSite |= kinds[std::stoi(key)] == 1;
  EXPECT_TRUE(hasSite);
}

TEST(Cities, NameWhatStandsInTheWay) {
  Mistakes mistakes;
  TableIndex tables;
  tables.entities[1] = {"buildings.xml", "cottage", 3, 3};
  tables.entities[2] = {"decor.xml", "oak", 1, 1, true};
  // Centred on 4 and 6 and 3 wide, the cottages cover 3 to 5 and 5 to 7 on both axes, so they
  // collide in the cell (5, 5).
  City city("city.json", Json::Parse(R"({"location": "def", "things": [["cottage", 4, 4], ["cottage", 6, 6]],
    "scatter": [{"of": ["oak"], "count": 50, "area": [4, 4, 6, 6]}]})"),
            tables, mistakes);
  EXPECT_TRUE(mistakes.HasAny());
  Json::Object profile;
  // The city can still be written after a mistake, and just one entity is left in it.
  city.PutInto(profile);
  EXPECT_EQ(profile.Find("entities")->As<Json::Array>()->size(), 1u);  // what is scattered takes the room that is left
}
