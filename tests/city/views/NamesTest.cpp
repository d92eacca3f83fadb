/*
 * Checks which name endings are picked for building pictures, animations and joined decor. The
 * lookups under ResMapping depend on which assets exist, so each case first calls Know with its
 * own list and then asks for a step and a direction. The joinings need no assets: there a string
 * of sides is turned straight into an ending.
 */
#include <gtest/gtest.h>

#include "engine/scene/World.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/ResMapping.h"
#include "game/config/EntityData.h"

namespace {

// A game that knows of these assets and no others.
class Names : public testing::Test {
 protected:
  // Replaces what was known before, so a loop can call it for case after case without earlier
  // assets leaking in.
  void Know(std::vector<std::string> names) {
    Forget();
    BundleDescr bundle;
    bundle.name = "pictures";
    // The extension follows from the name: house_anim_3_sw_tex becomes
    // assets/resources/house_anim_3_sw_tex.png, while house_sw_pref ends in .prefab.
    for (auto& name : names) bundle.addressNames.push_back("assets/resources/" + name + (name.ends_with("_tex") ? ".png" : ".prefab"));
    BundleManager::Instance().Register({{bundle}});
    root = &World::Add("resources");
    root->Add<ResourcesManager>();
  }
  void Forget() {
    BundleManager::Instance().Dispose();
    // Null until the first Know, so a first call has no scene object to destroy.
    if (root) root->DestroyNow();
  }
  ~Names() override { Forget(); }

  SceneObject* root = nullptr;
};

using enum Direction;

TEST_F(Names, OfPicturesEndAtTheNearestThatIsDrawn) {
  struct Case {
    std::vector<std::string> drawn;
    std::optional<int> step;
    Direction dir;
    const char* found;
  };
  // The step counts for more than the side: for step 2 and sw, se_frame2 wins over sw_frame1. Then
  // lower frames are tried, then names without a frame. If nothing is drawn, the direction asked
  // for comes back alone, and the frame appears only when there is no direction.
  for (auto& [drawn, step, dir, found] : std::vector<Case>{
           {{"house_sw_frame2_pref", "house_se_frame2_pref"}, 2, sw, "_sw_frame2"},
           {{"house_se_frame2_pref", "house_sw_frame1_pref"}, 2, sw, "_se_frame2"},
           {{"house_se_frame1_pref"}, 2, sw, "_se_frame1"},
           {{"house_sw_pref", "house_se_pref"}, 3, sw, "_sw"},
           {{"house_sw_pref"}, {}, se, "_se"},
           {{"house_se_pref", "house_ne_pref"}, 2, ne, "_ne"},
           {{"house_se_pref"}, 2, nw, "_nw"},
           {{}, 2, sw, "_sw"},
           {{}, {}, sw, "_sw"},
           {{}, 2, none, "_frame2"},
           {{}, 0, none, ""},
       }) {
    Know(drawn);
    EXPECT_EQ(ResMapping::GetBuildingStepDirection("house", step, dir), found) << testing::PrintToString(drawn);
  }
}

TEST_F(Names, OfAnimationsEndAtTheNearestThatIsDrawn) {
  struct Case {
    std::vector<std::string> drawn;
    std::optional<int> step;
    Direction dir;
    ResMapping::AnimationStep found;
  };
  // Steps count down from the one asked for, with se standing in for sw. But ne doesn't take se:
  // step 3 passes over 2_se and ends at 1_ne. With nothing drawn the answer is step 1 and the
  // direction asked for.
  for (auto& [drawn, step, dir, found] : std::vector<Case>{
           {{"house_anim_3_sw_tex"}, 3, sw, {"_3", "_sw"}},
           {{"house_anim_2_se_tex"}, 3, sw, {"_2", "_se"}},
           {{"house_anim_1_ne_tex", "house_anim_2_se_tex"}, 3, ne, {"_1", "_ne"}},
           {{}, 3, sw, {"_1", "_sw"}},
           {{}, {}, se, {"_", "_se"}},
       }) {
    Know(drawn);
    EXPECT_EQ(ResMapping::GetAnimationStepDirection("house_anim", step, dir), found) << testing::PrintToString(drawn);
  }
  Know({"house_anim_ne_tex"});
  EXPECT_EQ(ResMapping::GetAnimationDirection("house_anim", ne), "_ne");
  // The answer is se even though only the ne picture is known.
  EXPECT_EQ(ResMapping::GetAnimationDirection("house_anim", nw), "_se");
}

TEST(Joinings, AreNamedByTheSidesThatMeet) {
  struct Case {
    const char *sides, *road, *fence;
  };
  using enum EntityMapData::SmartConnectionType;
  // The sides are listed in the order ne, nw, se, sw, but the endings keep an order of their own,
  // so _ne_nw gives _nw_ne. A fence with one neighbour or none becomes a straight piece, where a
  // road has a dead end or a closed one.
  for (auto [sides, road, fence] : {
           Case{"", "_close", "_nw_se"},
           {"_ne", "_t_ne", "_ne_sw"},
           {"_nw", "_nw_t", "_nw_se"},
           {"_se", "_t_se", "_nw_se"},
           {"_sw", "_sw_t", "_ne_sw"},
           {"_ne_nw", "_nw_ne", "_nw_ne"},
           {"_ne_se", "_ne_se", "_ne_se"},
           {"_ne_sw", "_sw_ne", "_ne_sw"},
           {"_nw_se", "_nw_se", "_nw_se"},
           {"_nw_sw", "_sw_nw", "_nw_sw"},
           {"_se_sw", "_sw_se", "_sw_se"},
           {"_ne_nw_se", "_nw_ne_se", "_nw_ne_se"},
           {"_ne_nw_sw", "_sw_nw_ne", "_nw_ne_sw"},
           {"_ne_se_sw", "_sw_ne_se", "_ne_se_sw"},
           {"_nw_se_sw", "_sw_nw_se", "_nw_se_sw"},
           {"_ne_nw_se_sw", "_x", "_x"},
       }) {
    EXPECT_EQ(ConnectedDecorEntityView::SuffixOf(Road, sides), road) << sides;
    EXPECT_EQ(ConnectedDecorEntityView::SuffixOf(Sidewalk, sides), road) << sides;
    EXPECT_EQ(ConnectedDecorEntityView::SuffixOf(Fence, sides), fence) << sides;
  }
}

}  // namespace
