/*
 * Checks the layout tool's files: saving and reading a location, placing entities, finding faults
 * and creating expeditions. The folder of the locations is a static setting, so the fixture points
 * it to a temporary one and restores it afterwards. The entities come from the real content
 * tables, whose index gives Place and FindFaults what they need to know about each id.
 */
#include <gtest/gtest.h>

#include "tools/layout/DefaultMapData.h"
#include "tools/layout/LocationMapData.h"

namespace {

// The three entities differ on purpose: 5001 is ready, 5042 is still being built, and 5002 has no
// direction and is in neither list of buildings.
constexpr auto meadow = R"({
  "expansions": [30032],
  "entities": {
    "5001": {"x": 3, "y": 4, "dir": "sw", "sceneId": 5001, "entityId": 1, "location": "valley"},
    "5002": {"x": 9, "y": 4, "sceneId": 5002, "entityId": 1047, "location": "valley"},
    "5042": {"x": 20, "y": 4, "dir": "se", "sceneId": 5042, "entityId": 1, "location": "valley"}
  },
  "readyBuildings": {"5001": {"sceneId": 5001, "entityId": 1, "enabled": true}},
  "notReadyBuildings": {"5042": {"sceneId": 5042, "entityId": 1, "currentBuildStep": 2, "cdTimeStep": 0}}
})";

struct LayoutTest : testing::Test {
  // The process id keeps parallel runs apart, as the destructor deletes the whole folder.
  LayoutTest() { DefaultMapData::LocationsDirPath = fs::path(testing::TempDir()) / ("layouts-" + std::to_string(getpid())); }
  ~LayoutTest() override {
    fs::remove_all(DefaultMapData::LocationsDirPath);
    DefaultMapData::LocationsDirPath = "content/locations";
  }

  // Must stay above the tables, which take it in their constructor, because members are built in
  // the order of their declaration.
  Mistakes mistakes;
  Tables tables{"content/tables", mistakes};
};

}  // namespace

TEST_F(LayoutTest, IsSavedAsItWasRead) {
  LocationMapData("valley", Json::Parse(meadow)).SaveLocationToJson();
  auto read = LocationMapData::LoadLocationFromJson("valley");
  // Both sides go through the same writer, so spacing doesn't count, but a direction added to 5002
  // would.
  EXPECT_EQ(Json(read.ToJson()).Write(), Json::Parse(meadow).Write());
  // Its cdTimeStep is 0, so there is nothing left to wait for.
  EXPECT_TRUE(read.Entities.at(5042).cooldownComplete);
  EXPECT_EQ(DefaultMapData::GetLocationIds(), std::vector<std::string>{"valley"});

  // The new scene id follows the highest one in use, 5042, and gives 5043.
  auto& road = read.Place(1001, tables.Index().entities.at(1001), 30, 40, Direction::se);
  EXPECT_EQ(std::tuple(road.sceneId, road.x, road.y), std::tuple(5043, 31, 41));  // roads lie on odd cells
  EXPECT_TRUE(read.FindFaults(tables.Index()).empty());
  // Place puts the house on the road without complaint. Only FindFaults reports the overlap.
  read.Place(1, tables.Index().entities.at(1), 31, 41, Direction::se);
  EXPECT_EQ(read.FindFaults(tables.Index()), std::vector<std::string>{"entity 5044 stands on entity 5043"});
}

TEST_F(LayoutTest, RefusesWhatItDoesntUnderstand) {
  const std::pair<const char*, const char*> cases[] = {
      {R"({"entities": {}, "readyBuildings": {}})", "notReadyBuildings: is missing"},
      {R"({"entities": {"7": {"location": "def", "dir": "up"}}, "readyBuildings": {}, "notReadyBuildings": {}})", "entities.7.dir"},
      {R"({"entities": {"7": {"x": 1}}, "readyBuildings": {}, "notReadyBuildings": {}})", "entities.7.location: is missing"}};
  for (auto& [layout, why] : cases) {
    WriteFile(DefaultMapData::DefaultMapPath("def"), layout);
    try {
      LocationMapData::LoadLocationFromJson("def");
      ADD_FAILURE() << layout;
    } catch (const std::exception& error) {
      // The message must name the file and the path to the bad value, such as entities.7.dir.
      EXPECT_NE(std::string(error.what()).find("default_map.dat: " + std::string(why)), std::string::npos) << error.what();
    }
  }
  // The name becomes part of a path, so an empty one or one with a slash is refused.
  for (auto* name : {"", "../def", "a/b"}) EXPECT_THROW(DefaultMapData::DefaultMapPath(name), std::invalid_argument) << name;
}

TEST_F(LayoutTest, ExpeditionTakesPlaceInADiamond) {
  EXPECT_EQ(DefaultMapData::GetExpeditionMapArrayDimensions({5, 7}), std::pair(144, 24));
  DefaultMapData::CreateNewExpedition("ruins", {5, 7});
  auto ruins = LocationMapData::LoadLocationFromJson("ruins", true);
  auto& house = tables.Index().entities.at(1);
  ruins.Place(1, house, 30, 30, Direction::se);
  // A new expedition starts without entities, so the houses get the ids 1 and 2, and only the
  // second lies outside.
  ruins.Place(1, house, -20, -20, Direction::se);
  EXPECT_EQ(ruins.FindFaults(tables.Index()), std::vector<std::string>{"entity 2 stands outside the expedition"});

  // A plain file valley.json is enough to make that name taken. "ruins" exists from above, and
  // "cave" fails for a side of 1 in either direction.
  WriteFile(DefaultMapData::LocationsDirPath / "valley.json", "{}");
  for (auto& [name, size] : std::vector<std::pair<const char*, DefaultMapData::Size>>{
           {"ruins", {5, 7}}, {"valley", {5, 7}}, {"cave", {1, 7}}, {"cave", {5, 1}}}) {
    EXPECT_THROW(DefaultMapData::CreateNewExpedition(name, size), std::invalid_argument) << name;
  }
}
