/*
 * Runs the views of a loaded city and checks which view an entity gets, how its pictures and
 * animations arrive, replace one another and go, and what placing, touching and edit mode do to
 * them. Most tests make an entity, give it a behaviour through InitNewBehaviour, run Step or
 * RunUntil until what was asked for has loaded, and then look at the renderers in the scene. The
 * tests share one city, so they take down the views and roots they made, mostly followed by one
 * more Step.
 */
#include <gmock/gmock.h>

#include "engine/files/Preferences.h"
#include "game/assets/ResourcesManager.h"
#include "game/city/entities/BuildingEntity.h"
#include "game/city/entities/states/BuildingState.h"
#include "game/city/entities/states/DisasteringState.h"
#include "game/city/entities/states/ProductionState.h"
#include "game/city/map/FrobiddenZoneView.h"
#include "game/city/map/ParticleController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "game/city/views/Autodrome.h"
#include "game/city/views/CitySign.h"
#include "game/city/views/CompositeViews.h"
#include "game/city/views/DecorViews.h"
#include "game/city/views/Entity3DRenderer.h"
#include "game/city/views/EntityBehaviour.h"
#include "game/city/views/EntityChildrenMeshesRenderer.h"
#include "game/city/views/EntityHighlighter.h"
#include "game/city/views/EntityView.h"
#include "game/city/views/TemplateMeshRenderer.h"
#include "game/city/views/ViewHelper.h"
#include "game/config/ConfigDbHandler.h"
#include "game/config/DataBaseController.h"
#include "game/config/EntityTables.h"
#include "game/profile/Inventory.h"
#include "game/profile/Player.h"
#include "game/rules/records/DbSkins.h"
#include "game/ui/UIController.h"
#include "tests/city/views/support/LoadedCity.h"

namespace {

constexpr int cottage = 1, fireStation = 14, sawmill = 600, farm = 45, road = 1001, oak = 1010, citySign = 1042, fountain = 1040;

class ViewsTest : public LoadedCity {
 protected:
  // Loaded once for the whole suite, so whatever a test leaves in the city is there for the next.
  static void SetUpTestSuite() { Load("level12"); }
};

// For minutes no point belongs to two cars, and none of them stands still for good.
TEST_F(ViewsTest, CarsShareARaceTrack) {
  auto* map = &MapController::Instance()->Map->Object();
  auto& track = *ResourcesManager::Instance()->InstantiateTemplate<AutodromeController>("race_track_pref", map);
  std::vector<Vector2> before(track.Cars().size());
  for (int halfMinute = 0; halfMinute < 10; ++halfMinute) {
    // Half a minute at sixty steps a second; ten rounds make 18000 steps, or five minutes.
    for (int step = 0; step < 30 * 60; ++step) {
      track.Step();
      std::set<int> goals;
      for (auto& car : track.Cars()) {
        // The insertion fails when another car already heads for the same point. Cars without a
        // goal share the value none, so they are let through before the set is asked.
        EXPECT_TRUE(car.next == AutodromeCar::none || goals.insert(car.next).second);
        EXPECT_LT(glm::length(car.place), 3) << "it has left the track";
      }
    }
    // Places are compared only at the end of a round, so a car may wait for others in between, but
    // not be found where the last round left it.
    for (size_t i = 0; i < before.size(); ++i) {
      EXPECT_NE(track.Cars()[i].place, before[i]);
      before[i] = track.Cars()[i].place;
    }
  }
  track.Object().Destroy();
}

TEST_F(ViewsTest, EachEntityGetsTheViewOfItsKind) {
  struct Case {
    int entityId;
    const std::type_info& view;
    // Edits a copy of the entity's data before the view is chosen; empty where the data from the
    // tables will do.
    std::function<void(EntityData&)> change;
  };
  auto withZone = [](EntityData& data) { data.mapData.forbiddenZoneRadius = 2; };
  // The rows show what takes precedence. A road keeps its connected view even with the sign's id,
  // a new residence and a farm keep theirs in spite of a zone, and a radius of 0 counts as no
  // zone. With the same id 3008 the cottage becomes a bridge but the sawmill gets a border.
  for (auto& [entityId, view, change] : std::vector<Case>{
           {road, typeid(ConnectedDecorEntityView)},
           {road, typeid(ConnectedDecorEntityView), [](EntityData& data) { data.id = citySign; }},
           {citySign, typeid(CitySignView)},
           {oak, typeid(DecorEntityView)},
           {oak, typeid(DecorEntityView), withZone},
           {cottage, typeid(EntityView)},
           {cottage, typeid(EntityWithBorder), withZone},
           {cottage, typeid(EntityView), [](EntityData& data) { data.mapData.forbiddenZoneRadius = 0; }},
           {cottage, typeid(MayorHouseView),
            [&](EntityData& data) { withZone(data), data.buildingData->type = BuildingType::NewResidence; }},
           {farm, typeid(FarmView), withZone},
           {sawmill, typeid(EntityWithBorder), [](EntityData& data) { data.id = 3008; }},
           {cottage, typeid(BrigeEntityView), [](EntityData& data) { data.id = 3008; }},
           {cottage, typeid(GateEntityView), [](EntityData& data) { data.id = 3057; }},
       }) {
    auto entity = Make(entityId);
    EntityData data = *entity->Data;
    if (change) change(data);
    // The entity only points at the local copy, so its view has to be gone before the copy goes
    // out of scope at the end of the round.
    entity->Data = &data;
    EntityView& shown = *Places().InitNewBehaviour(*entity).EntityView;
    // Applied to a reference, typeid gives the class of the object itself; applied to a pointer it
    // would give just the pointer's type.
    EXPECT_EQ(typeid(shown), view) << data.ToString();
    entity->DestroyView();
    Step();
  }
}

TEST_F(ViewsTest, WhateverStandsInTheTablesIsSeen) {
  // Holds the entities until the end, so that their pictures can load side by side during the same
  // steps.
  std::vector<std::unique_ptr<Entity>> all;
  auto make = [&](const RecordMap<int, EntityData>& table) {
    for (auto& data : table) {
      all.push_back(Make(data.id));
      Places().InitNewBehaviour(*all.back());
    }
  };
  make(DataBaseController::Instance().decorDb->DecorData());
  make(DataBaseController::Instance().buildingsDb->BuildingsData());
  for (int i = 0; i < 200; ++i) Step();
  for (auto& entity : all) {
    auto drawn = entity->EntityBehaviour->Object().FindAllInChildren<Renderer>(true);
    // One part with a width is enough, since an entity may have others that are still empty.
    EXPECT_TRUE(std::ranges::any_of(drawn, [](auto* part) { return part->Bounds().width > 0; })) << entity->Data->ToString();
    entity->DestroyView();
  }
  Step();
}

TEST_F(ViewsTest, AFinishedPlacementTellsTheServerWhatItWas) {
  using enum MoveEntityAction;
  struct Case {
    MoveEntityAction action;
    bool fromWarehouse;
    int entityId;
    // The one request of the three that has to go out; empty when none may.
    const char* request;
  };
  std::map<int, Entity*> entities;  // the server only knows what has been bought
  // The order matters: the rows for the oak share one entity, and it is bought by Placing before
  // the later rows save it.
  for (auto [action, fromWarehouse, entityId, request] : {
           Case{None, false, oak, ""},
           {ContinuousSelecting, false, oak, ""},
           {Placing, false, oak, "Entity\\BuyEntity"},
           {Moving, false, oak, "Entity\\SaveEntity"},
           {MovingFromWarehouse, true, oak, "Entity\\SaveEntity"},
           {ContinuousPlacingSub, true, oak, "Entity\\SaveEntity"},
           {ContinuousPlacingCore, false, road, "Entity\\BuyEntity"},
           {FromItem, true, fountain, "UseItem"},
       }) {
    Places().FromItemId = 10901;
    Places().shopOffer.reset();
    // The lookup creates a null entry for an id that is new, and only then is an entity made. The
    // city owns it, the map just remembers where it is.
    if (!entities[entityId]) entities[entityId] = Player::City().AddEntity(Make(entityId, FreeCell()));
    Entity& entity = *entities[entityId];
    entity.SetStored(fromWarehouse);
    // Throws away what was sent before, so that only this placement's requests are looked at
    // below.
    game->TakeRequests();
    // PlaceEntity takes no action as an argument; it depends on the one set here, which is cleared
    // again right after the call.
    entity.IsometricData->Action = action;
    Places().PlaceEntity(entity, fromWarehouse);
    entity.IsometricData->Action = None;
    EXPECT_FALSE(entity.Stored()) << int(action);
    // Requests needn't go out within the call, so they get 400 steps to do so.
    for (int i = 0; i < 400; ++i) Step();
    auto sent = fmt::format("{}", fmt::join(game->TakeRequests(), "\n"));
    for (auto* one : {"Entity\\BuyEntity", "Entity\\SaveEntity", "UseItem"}) {
      // Checks both ways: the expected name must be there and the other two must not. For UseItem
      // this means that nothing is bought or saved besides.
      EXPECT_EQ(sent.find(one) != sent.npos, std::string_view(one) == request) << int(action) << ": " << sent;
    }
  }
}

// A picture in memory comes at once, one that isn't comes later, even if it was asked for first.
TEST_F(ViewsTest, OnlyTheLatestPictureCounts) {
  // Loaded beforehand, so that the cottage is in memory when it is asked for and the beacon is
  // not.
  auto inMemory = ResourcesManager::Instance()->LoadAsset<SceneObject>(std::string("cottage_se_pref"), true);
  auto entity = Make(cottage);
  SceneObject& root = MapController::Instance()->Map->Object().AddChild("root");
  EntityChildrenMeshesRenderer renderer(*entity, root, nullptr);
  // Throws while the root has no children, so it may be called only once a picture has come.
  auto shown = [&] { return root.Children().at(0)->Find<MeshRenderer>()->GetMesh(); };
  renderer.UpdateView({.model = "beacon"}, true);
  // Still empty, which shows that the beacon is on its way and can arrive after the cottage.
  EXPECT_TRUE(root.Children().empty());
  renderer.UpdateView({.model = "cottage"}, true);
  auto latest = shown();
  for (int i = 0; i < 10; ++i) Step();
  // Ten steps give the beacon time to arrive; the mesh must still be the cottage's.
  EXPECT_EQ(shown(), latest);

  // Nor does one that its renderer no longer waits for.
  auto gone = std::make_unique<EntityChildrenMeshesRenderer>(*entity, root, nullptr);
  gone->UpdateView({.model = "lake_house"}, true);
  gone->MakeAnim({.model = "brm_animations_tractor", .simpleModel = true});
  // Dropped while both the picture and the animation may still be loading; what arrives afterwards
  // must not touch the renderer or the root.
  gone.reset();
  for (int i = 0; i < 10; ++i) Step();
  // The one child is the cottage of the first renderer.
  EXPECT_EQ(root.Children().size(), 1);
  root.Destroy();
  Step();
}

TEST_F(ViewsTest, AnotherRendererTakesOverHowTheOldOneLooked) {
  auto entity = Make(cottage);
  auto& behaviour = Places().InitNewBehaviour(*entity);
  SceneObject& root = MapController::Instance()->Map->Object().AddChild("root");
  auto first = std::make_unique<EntityChildrenMeshesRenderer>(*entity, root, nullptr);
  first->UpdateView({.model = "cottage"}, true);
  first->SetAlpha(0.6f);
  first->SetSorting(SortingLayers::B2, 40);
  first->MakeAnim({.model = "building_dust_3_3_anim_x2", .layer = AnimationLayer::Building_Dust, .simpleModel = true, .once = true});
  // The dust has to be there before the handover, because it stands for animations that are
  // already playing.
  ASSERT_TRUE(RunUntil([&] { return first->Animation(AnimationLayer::Building_Dust); }));
  int given = 0;
  // Not waited for on purpose: this one stands for a load that is under way when the renderers
  // change.
  first->MakeAnim({.model = "building_firework_3_3_anim_x2", .layer = AnimationLayer::Building_FireWork, .simpleModel = true},
                  Callback<Ref<AnimationRenderer>>(this, [&](const Ref<AnimationRenderer>& loaded) { given += bool(loaded); }));

  first->PlacementRenderer.EnableCollider(true);  // as edit mode does for what it hides

  // The new renderer takes over from the old one in its constructor, so the old one must live
  // until that is done and can go right after.
  ObstacleRenderer next(*entity, root, first.get());
  first.reset();
  EXPECT_EQ(next.GetColor().a, 0.6f);
  EXPECT_EQ(next.SortingLayerName(), SortingLayers::B2);
  EXPECT_EQ(next.SortingOrder(), 40);
  EXPECT_GT(root.Find<MeshCollider>()->Bounds().width, 0) << "it can still be touched";
  ASSERT_TRUE(next.Animation(AnimationLayer::Building_Dust));
  // Counts calls that brought an animation. The callback was given to the old renderer, yet it
  // must come through, and only once.
  EXPECT_TRUE(RunUntil([&] { return given == 1; })) << "what was still loading reaches the new one";
  // The order of 40 was set on the old renderer; the firework is drawn two above it, at 42.
  EXPECT_EQ(next.Animation(AnimationLayer::Building_FireWork)->Animation()->Order(), 42);
  // Long enough for the dust to play to its end. The firework was not asked to play once, so it
  // must still be there.
  for (int i = 0; i < 60; ++i) Step();
  EXPECT_FALSE(next.Animation(AnimationLayer::Building_Dust)) << "it plays once";
  EXPECT_TRUE(next.Animation(AnimationLayer::Building_FireWork));
  next.DestroyAnim();
  EXPECT_FALSE(next.Animation(AnimationLayer::Building_FireWork));
  behaviour.Entity->DestroyView();
  root.Destroy();
  Step();
}

TEST_F(ViewsTest, AnAnimationThatIsDroppedOrMissingHoldsNothingBack) {
  auto entity = Make(cottage);
  auto& renderer = Places().InitNewBehaviour(*entity).EntityView->Renderer();
  std::string story;
  auto tell = [&](const char* name) {
    // Each answer adds its name to the story, with a plus if an animation came and a minus if the
    // reference is empty.
    return Callback<Ref<AnimationRenderer>>(
        this, [&story, name](const Ref<AnimationRenderer>& loaded) { story += name + std::string(loaded ? "+ " : "- "); });
  };
  auto layer = AnimationLayer::WorkAnim;
  renderer.MakeAnim({.model = "building_workfolk_3_3_anim_01_x2", .layer = layer, .simpleModel = true}, tell("dropped"));
  // Another model on the same layer pushes out the one still loading, whose callback is then never
  // called.
  renderer.MakeAnim({.model = "building_firework_4_4_anim_x2", .layer = layer, .simpleModel = true}, tell("shown"));
  // The same model again doesn't push anything out; both callers get their answer.
  renderer.MakeAnim({.model = "building_firework_4_4_anim_x2", .layer = layer, .simpleModel = true}, tell("again"));
  // On a layer of its own, so that its failure can't be mistaken for the others being replaced.
  renderer.MakeAnim({.model = "nowhere", .layer = AnimationLayer::Fire, .simpleModel = true}, tell("missing"));
  EXPECT_TRUE(RunUntil([&] { return renderer.Animation(layer); }));
  for (int i = 0; i < 10; ++i) Step();
  // The missing one answers first and with nothing, the two for the firework follow in the order
  // they asked, and the dropped one stays silent.
  EXPECT_EQ(story, "missing- shown+ again+ ");
  EXPECT_EQ(renderer.Animation(layer)->Shown().path, "building_firework_4_4_anim_x2");
  entity->DestroyView();
  Step();
}

// A still picture that comes late takes the place of what moves already.
TEST_F(ViewsTest, WhoWantsNoAnimationsSeesNoneButFires) {
  Preferences::Set("animations", "0");
  auto entity = Make(fountain);
  SceneObject& root = MapController::Instance()->Map->Object().AddChild("root");
  EntityChildrenMeshesRenderer renderer(*entity, root, nullptr);
  // No layer is named, so it goes to BaseAnim, which is where the next line waits for it.
  renderer.MakeAnim({.model = *entity->Data->viewData.animationModel});
  // Animations are loaded even when they are switched off; it is the still picture that puts an
  // end to this one.
  EXPECT_TRUE(RunUntil([&] { return renderer.Animation(AnimationLayer::BaseAnim); }));
  renderer.UpdateView({.model = "fountain"}, true);
  EXPECT_TRUE(RunUntil([&] { return renderer.HasFirstFrameAnim(); }));
  // The first frame stands in for the animation, so the two must not be shown together.
  EXPECT_FALSE(renderer.Animation(AnimationLayer::BaseAnim));
  renderer.MakeAnim({.model = "FIRE_x2", .layer = AnimationLayer::Fire, .simpleModel = true});
  EXPECT_TRUE(RunUntil([&] { return renderer.Animation(AnimationLayer::Fire); }));
  // The fire burns beside the still frame and doesn't replace it.
  EXPECT_TRUE(root.Child("FirstFrameAnim"));
  // The setting isn't tied to the test, so it is put back by hand for those that run later.
  Preferences::Set("animations", "1");
  root.Destroy();
  Step();
}

TEST_F(ViewsTest, TheGlowStaysBehindItsHouse) {
  auto entity = Make(cottage);
  auto& renderer = Places().InitNewBehaviour(*entity).EntityView->Renderer();
  renderer.MakeAnim({.model = "finishBack_se_x2", .layer = AnimationLayer::UnderBase, .simpleModel = true});
  EXPECT_TRUE(RunUntil([&] { return renderer.Animation(AnimationLayer::UnderBase); }));
  // Set after the glow has loaded, so the new order has to reach animations that are already
  // there, and this one has to stay below the 50 of the house.
  renderer.SetSorting(SortingLayers::B2, 50);
  EXPECT_LT(renderer.Animation(AnimationLayer::UnderBase)->Animation()->Order(), 50);
  entity->DestroyView();
  Step();
}

TEST_F(ViewsTest, CropsGrowInStages) {
  using namespace std::chrono_literals;
  Production wheat;
  wheat.time = 100s;
  wheat.progressFrames = 12;
  // Twelve frames give ten steps of growth, so 100 seconds make stages of 10 seconds each. After
  // 25 seconds two are complete and the third ends at 30, which leaves 5. When the time is up the
  // stage is 10 and nothing is left to wait for.
  for (auto [elapsed, stage, untilNext] : {std::tuple(0s, 0, 10s), {25s, 2, 5s}, {99s, 9, 1s}, {100s, 10, 0s}}) {
    // CropOf wants the time that remains, not the time that has passed.
    auto crop = FarmView::CropOf(wheat, 100s - elapsed);
    EXPECT_EQ(crop.stage, stage) << elapsed.count();
    EXPECT_EQ(crop.untilNext, untilNext) << elapsed.count();
  }
}

TEST_F(ViewsTest, OnlySomeFootprintsHaveEffects) {
  // The whole name decides, not just the effect or the size: for 5_5 there is a workfolk 12 but no
  // 11.
  for (auto [name, exists] : {std::pair("building_workfolk_5_5_anim_12_x2", true),
                              {"building_workfolk_5_5_anim_11_x2", false},
                              {"building_dust_2_2_anim_tall_x2", true},
                              {"building_dust_6_6_anim_se_x2", false},
                              {"building_firework_8_10_anim_sw_x2", true},
                              {"building_workfolk_6_4_anim_01_se_x2", false}}) {
    EXPECT_EQ(ViewHelper::ExistStandartBuildAnim(name), exists) << name;
  }
}

// Which layers move in which state: the building's own, its work, its builders, the fire and who fights it.
TEST_F(ViewsTest, AStateShowsWhatItMeans) {
  using enum AnimationLayer;
  struct Case {
    const char* what;
    int entityId;
    bool isFinished;
    // Makes the state only when it is needed, because some states depend on the entity or on the
    // present time.
    std::function<std::unique_ptr<EntityState>(const Entity&)> state;
    std::vector<AnimationLayer> moving;
  };
  auto none = [](const Entity&) { return std::unique_ptr<EntityState>(); };
  auto burning = [](const Entity&) {
    // An hour ahead, so the fire can't end by itself during the few steps of the test.
    return std::make_unique<DisasteringState>(Clock::Now() + std::chrono::hours(1), nullptr, Callback<>());
  };
  auto producing = [](const Entity&) { return std::make_unique<ProductionState>(1, Clock::Now() + std::chrono::hours(1)); };
  auto preparing = [](const Entity&) { return std::make_unique<PreparingState>(PreparingType::Building); };
  auto waiting = [](const Entity& site) {
    // The state needs the building's own step, so it can be made only for a building; the cast
    // throws for anything else.
    return std::make_unique<BuildingState>(BuildingStateType::NoCooldown, dynamic_cast<const BuildingEntity&>(site).BuildStep());
  };
  for (auto& [what, entityId, isFinished, state, moving] : std::vector<Case>{
           {"a fountain at rest", fountain, true, none, {BaseAnim}},
           {"a house", cottage, true, none, {}},
           {"a factory at work", sawmill, true, producing, {WorkAnim}},
           {"a site", cottage, false, preparing, {Building_FireFolk}},
           {"a site whose flag will wave", fireStation, false, waiting, {}},
           {"a fire", cottage, true, burning, {FireMan, Fire}},
       }) {
    auto entity = Make(entityId);
    // The fountain is no building and gives null here. A building that is left unfinished is what
    // makes a site.
    if (auto* building = dynamic_cast<BuildingEntity*>(entity.get()); building && isFinished) building->InitBuildingFinished();
    auto& view = *Places().InitNewBehaviour(*entity).EntityView;
    view.StartAnimation(nullptr);  // as it is in the player's hand
    for (int i = 0; i < 10; ++i) Step();
    // For a thing at rest this sets a null state, and StartAnimation below is then given null as
    // well.
    entity->SetState(state(*entity));
    view.StartAnimation(entity->State());
    for (int i = 0; i < 30; ++i) Step();
    std::vector<AnimationLayer> shown;
    // The vectors are compared in order, so the expected layers have to be listed in the order
    // used here, FireMan before Fire. A layer that isn't in this list goes unnoticed.
    for (auto layer : {UnderBase, BaseAnim, WorkAnim, Building_FireFolk, FireMan, Fire}) {
      if (view.Renderer().Animation(layer)) shown.push_back(layer);
    }
    EXPECT_EQ(shown, moving) << what;
    entity->DestroyView();
    Step();
  }
}

TEST_F(ViewsTest, ASkinIsAnotherPicture) {
  auto entity = Make(cottage);
  dynamic_cast<BuildingEntity&>(*entity).InitBuildingFinished();
  auto& root = Places().InitNewBehaviour(*entity).EntityView->Renderer().Parent();
  auto shown = [&] {
    // A new skin may have to load first, so each look waits ten steps.
    for (int i = 0; i < 10; ++i) Step();
    auto& picture = *root.Children().at(0)->Find<MeshRenderer>();
    return std::pair(picture.SharedMaterial()->GetTexture("_MainTex"), picture.GetMesh()->texture);  // the page, and where it lies there
  };
  auto own = shown();
  entity->SetSkinData(&DataBaseController::Instance().skinsDB->db.skins.at(0));
  // Both halves count: a skin may lie on another page or just elsewhere on the same one.
  EXPECT_NE(shown(), own);
  // Null takes the skin off, and the building's own picture has to come back exactly.
  entity->SetSkinData(nullptr);
  EXPECT_EQ(shown(), own);
  entity->DestroyView();
  Step();
}

TEST_F(ViewsTest, AMissingPictureLeavesItsFrameOfTiles) {
  auto entity = Make(cottage, {48, 96});
  dynamic_cast<BuildingEntity&>(*entity).InitBuildingFinished();
  // A copy, so that the missing model doesn't get into the shared tables. It has to outlive the
  // view, which is destroyed below.
  EntityData data = *entity->Data;
  data.viewData.model = "lost";
  entity->Data = &data;
  auto& view = *Places().InitNewBehaviour(*entity).EntityView;
  for (int i = 0; i < 10; ++i) Step();
  EXPECT_TRUE(view.Renderer().PlacementRenderer.IsLoadingShown());
  auto* tiles = view.Renderer().Parent().Find<MeshRenderer>();
  EXPECT_TRUE(tiles->IsOn());
  // The checkerboard goes before it.
  view.ApplyEditMode(EditMode::HIDE_OVERLAP, true);
  // The cottage covers 3 by 3 cells, and each of the 9 has two triangles with three corners, so 54
  // indices in all.
  EXPECT_EQ(tiles->GetMesh()->triangles.size(), 9 * 6);
  EXPECT_EQ(view.Renderer().GetColor().a, 0.6f);
  view.ApplyEditMode(EditMode::HIDE_OVERLAP, false);
  // Compares pointers: there is one loading mesh for each size, and the very same one must be back
  // after edit mode.
  EXPECT_EQ(tiles->GetMesh(), PlacementRenderer::GetOrCreateLoadingMeshFor({3, 3}));

  // So does one that is no scene where a scene is wanted.
  SceneObject& root = MapController::Instance()->Map->Object().AddChild("root");
  Entity3DRenderer scene(*entity, root, nullptr);
  // The cottage exists, but as a picture, so the scene renderer has to treat it as missing: the
  // frame stays and no child is added.
  scene.UpdateView("cottage", {}, true);
  for (int i = 0; i < 10; ++i) Step();
  EXPECT_TRUE(scene.PlacementRenderer.IsLoadingShown() && root.Children().empty());
  root.Destroy();
  entity->DestroyView();
  Step();
}

TEST_F(ViewsTest, ABarShowsALongPressForAsLongAsItGrows) {
  auto entity = Make(oak);
  auto& behaviour = Places().InitNewBehaviour(*entity);
  for (float progress : {0.1f, 0.2f, 0.3f}) {
    behaviour.InputHandler()->OnLongClick(progress);
    Step();
    // The bar must be there after each report, so it may not vanish between two that follow
    // closely.
    EXPECT_TRUE(behaviour.Object().FindInChildren<ProgressBar>());
  }
  // Nobody tells the bar that the press is over; it has to go by itself once the reports stop.
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_FALSE(behaviour.Object().FindInChildren<ProgressBar>());
  entity->DestroyView();
  Step();
}

// At most three at once, however fast somebody taps.
TEST_F(ViewsTest, ATouchedTreeLosesLeaves) {
  auto entity = Make(oak);
  auto& tree = Places().InitNewBehaviour(*entity);
  // The leaves are not part of the tree but hang under the particle controller, so they are
  // counted there by name.
  auto leaves = [] { return std::ranges::count(ParticleController::Instance()->Object().ChildList(), "tree_oak", &SceneObject::name); };
  tree.InputHandler()->Up(true);
  EXPECT_EQ(leaves(), 0) << "the finger only passed over it";
  // Five taps without a step between them, more than the three that may fall at once.
  for (int i = 0; i < 5; ++i) tree.InputHandler()->Up(false);
  Step();
  EXPECT_EQ(leaves(), 3);
  // They also have to go away by themselves, which makes room for later taps.
  EXPECT_TRUE(RunUntil([&] { return leaves() == 0; }));
  entity->DestroyView();
  Step();
}

TEST_F(ViewsTest, ForbiddenZonesShareOneOutline) {
  constexpr int cottage = 1, radius = 1;  // three cells wide, so that its zone has five
  // A piece is one cell's edge on the outline. One zone of 5 by 5 has 4 * 5 = 20. Two that are 2
  // cells apart merge into 7 by 5, which gives 2 * (7 + 5) = 24, and two that are 10 apart don't
  // touch and have 20 each.
  for (auto& [cells, pieces] : std::vector<std::pair<std::vector<Vector2i>, size_t>>{
           {{}, 0}, {{{50, 94}}, 20}, {{{50, 94}, {52, 94}}, 24}, {{{50, 94}, {60, 94}}, 40}}) {
    auto& zone = *ResourcesManager::Instance()->InstantiateTemplate<FrobiddenZoneView>(FrobiddenZoneView::PATH_TEMPLATE,
                                                                                       &MapController::Instance()->Map->Object());
    // The entity is destroyed at the end of this statement, so the zone can't go back to it in
    // Init.
    for (Vector2i cell : cells) zone.Add(*Make(cottage, cell), radius);
    // The template may have children of its own, and these must not be counted as pieces.
    size_t before = zone.Object().ChildList().size();
    EXPECT_EQ(zone.Init(), !cells.empty());
    // Besides the outline there is one child for the area itself, but only if there is a zone at
    // all.
    size_t area = cells.empty() ? 0 : 1;
    EXPECT_EQ(zone.Object().ChildList().size() - before - area, pieces);
    zone.Object().DestroyNow();
  }
}

// It shows where it can't stand. The farms that are lifted over their zones take their crops along.
TEST_F(ViewsTest, AFarmKeepsAwayFromOthers) {
  auto farms = Player::City().Entities.GetEntitiesById(farm);
  // Relies on the loaded level having exactly two farms: one is moved, the other shows its zone.
  ASSERT_EQ(farms.size(), 2);
  farms[0]->IsometricData->StartMoving();
  Step();
  // However many farms there are, one view shows the zones for all of them.
  EXPECT_EQ(MapController::Instance()->Map->Object().FindAllInChildren<FrobiddenZoneView>().size(), 1);
  auto pictures = farms[1]->EntityBehaviour->EntityView->Renderer().Parent().FindAllInChildren<MeshRenderer>();
  // At least the farm itself and something of its crops; with fewer the loop below would prove
  // nothing about the crops.
  EXPECT_GE(pictures.size(), 2);
  for (auto* picture : pictures) EXPECT_EQ(picture->Layer(), SortingLayer::ActionLayer) << picture->Object().name;
  // Puts the farm back where it was, because it belongs to the shared city.
  farms[0]->IsometricData->CancelAction();
  Step();
}

TEST_F(ViewsTest, AHighlightStandsBehindWhatItPointsAt) {
  // The corners of 3 by 2 cells, where a cell along one side moves 48 across and 24 down. From the
  // top at (0, 48), two cells to the left end at (-96, 0), three to the right at (144, -24), and
  // both together at (48, -72).
  EXPECT_THAT(EntityHighlighter::CalcPos({3, 2}),
              testing::ElementsAre(Vector2(0, 48), Vector2(-96, 0), Vector2(144, -24), Vector2(48, -72)));
  auto entity = Make(oak);
  auto& behaviour = Places().InitNewBehaviour(*entity);
  // The highlight is measured on the screen, so the camera is brought to the oak before it is set.
  MapController::Instance()->CameraBehaviour->ScrollCameraTo(entity->IsometricData->Position(), 0);
  Step();
  EntityHighlighter highlighter;
  highlighter.SetHighlightIfNeeded(*entity);
  ASSERT_TRUE(highlighter.IsValid());
  // The behaviour's place is on the map and the highlight's rectangle on the canvas, so the point
  // is converted before the two are compared.
  Vector2 middle = UIController::Instance()->MakeCanvasFromMap(Vector2(behaviour.Place().Position()));
  EXPECT_TRUE(highlighter.ScreenRect().Contains(middle));

  highlighter.RemoveHighlight();
  EXPECT_FALSE(highlighter.IsValid());
  entity->DestroyView();
  Step();
}

}  // namespace
