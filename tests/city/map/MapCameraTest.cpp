/*
 * Drives the camera over the map of a running game and checks its zoom limits, its way back from
 * too far a pinch, its coasting and its scrolling. SetUp puts the window height, the zoom and the
 * position back before each test, since the game ends only with the suite. Run passes time at 60
 * steps a second, so speeds and durations can be checked by number.
 */
#include "game/city/map/Background.h"
#include "game/city/map/MapController.h"
#include "game/city/placement/CameraBehaviour.h"
#include "tests/start/support/PlayedGame.h"

namespace {

class MapCameraTest : public PlayedGame {
 protected:
  static void TearDownTestSuite() { EndGame(); }
  void SetUp() override {
    ASSERT_TRUE(RunUntil(IsLoaded));
    Resize(180);
    Camera().Stop();
    Camera().SetOrthographicSize(200);
    Camera().SetLocalPosition(middle);
  }

  static CameraBehaviour& Camera() { return *MapController::Instance()->CameraBehaviour; }
  static void Resize(int height, float density = 264, int width = 320) {
    Screen::density = density;
    // The first size differs on purpose, so that the second is a real change even when a case
    // alters only the density.
    Window::Current()->Resize(width + 1, height);
    Window::Current()->Resize(width, height);
  }
  static void Run(double seconds) {
    // Rounded, because a product such as 0.1 * 60 may fall just short of a whole number and would
    // lose a frame if it were cut.
    for (int frame = 0; frame < int(std::lround(seconds * 60)); ++frame) Step();
  }

  static constexpr Vector2 middle{-1000, -2500};
};

TEST_F(MapCameraTest, ScreenAndLandLimitTheZoom) {
  struct {
    int width, height;
    float density, min, rubberMin, max = 1080;  // a quarter of the land's height
  } cases[] = {{320, 1080, 264, 540, 385.714f}, {3840, 2160, 264, 540, 385.714f}, {1080, 1920, 264, 960, 685.714f, 1440},
               {320, 180, 264, 90, 64.2857f},   {320, 180, 132, 180, 128.571f},   {320, 180, 0, 90, 64.2857f}};
  for (auto& [width, height, density, min, rubberMin, max] : cases) {
    Resize(height, density, width);
    // A window 180 high gives 90 at a density of 264 and 180 at 132, while a density of 0 counts
    // like 264. The rubber limit is the minimum divided by 1.4, as in 90 / 1.4 = 64.2857.
    EXPECT_FLOAT_EQ(Camera().CameraSizeMin, min);
    EXPECT_NEAR(Camera().CameraRubberSizeMin, rubberMin, 1e-2);
    EXPECT_FLOAT_EQ(Camera().CameraSizeMax, max);
    EXPECT_FLOAT_EQ(Camera().CameraSizeMid, (min + max) / 2);
    EXPECT_FLOAT_EQ(Camera().CameraRubberSizeMax, max * 1.5f);
  }
}

TEST_F(MapCameraTest, PinchedTooFarItComesBack) {
  bool overZoomed = false;
  EXPECT_TRUE(Camera().ZoomByTaps(150, overZoomed));
  EXPECT_FALSE(overZoomed);
  // 10 is below the lower rubber limit and 9999 above the upper one, 1080 * 1.5 = 1620. The zoom
  // stops at the limit, and the way back ends at the valid size, 90 or 1080.
  for (auto [pinched, rubber, valid] : {std::tuple{10.f, 64.2857f, 90.f}, std::tuple{9999.f, 1620.f, 1080.f}}) {
    EXPECT_FALSE(Camera().ZoomByTaps(pinched, overZoomed));
    EXPECT_TRUE(overZoomed);
    EXPECT_NEAR(Camera().Camera().OrthographicSize(), rubber, 1e-2);
    int returned = 0;
    Camera().TweenZoomBack(Callback<>::OfValues([&] { ++returned; }));
    // The way back takes between 0.25 and 0.35 seconds, and its callback must come once, at the
    // end.
    Run(0.25);
    EXPECT_EQ(returned, 0);
    Run(0.1);
    EXPECT_EQ(returned, 1);
    EXPECT_FLOAT_EQ(Camera().Camera().OrthographicSize(), valid);
  }
}

TEST_F(MapCameraTest, CoastsAndStopsAtTheEdgeOfTheLand) {
  Camera().OnDragBegin();
  Camera().Drag({10, 0});
  Camera().OnDragEnd();
  Run(1);
  float speed = Camera().LocalPosition().x;
  Step();
  // The way of a single step times 60 is the speed. The drag of 10 in one frame counts as 600 a
  // second, and after a second of coasting about 81 of it is left.
  speed = (Camera().LocalPosition().x - speed) * 60;
  EXPECT_NEAR(speed, 600 * 0.135, 4);

  Rect land = MapController::Instance()->Map->Background().Rect;
  for (Vector2 way : {Vector2(-1, 0), Vector2(1, 0), Vector2(0, -1), Vector2(0, 1), Vector2(1, 1)}) {
    Camera().SetLocalPosition(middle);
    Camera().OnDragBegin();
    Camera().Drag(way * 1000.f);
    Camera().OnDragEnd();
    Run(0.5);
    Rect view = Camera().View();
    // The whole view must stay on the land, not just its centre. The 0.1 leaves room for rounding.
    EXPECT_TRUE(view.x >= land.x - 0.1f && view.y >= land.y - 0.1f && view.Max().x <= land.Max().x + 0.1f &&
                view.Max().y <= land.Max().y + 0.1f);
  }
}

TEST_F(MapCameraTest, NeverSeesTheSeaAlone) {
  auto& ground = MapController::Instance()->Map->Background();
  auto isLand = [&](Vector2 point) { return ground.GetSurfaceTypeAtPoint(Vector2i(point)) != SurfaceType::water; };
  for (Vector2 corner : {Vector2(-4608, -1152), Vector2(1728, -1152), Vector2(-4608, -5472), Vector2(1728, -5472)}) {
    Camera().SetLocalPosition(corner);
    int seen = 0;
    for (float x : {0.1f, 0.5f, 0.9f}) {
      // Looks at nine points, at a tenth, half and nine tenths of the view each way. One of them
      // on land is enough.
      for (float y : {0.1f, 0.5f, 0.9f}) seen += isLand(Camera().View().Min() + Camera().View().Size() * Vector2(x, y));
    }
    EXPECT_GT(seen, 0) << corner.x << " " << corner.y;
  }
}

TEST_F(MapCameraTest, ScrollsAtAnEvenSpeedUnlessItFollowsSomething) {
  std::vector<std::string> told;
  auto tell = [&](const char* what) { return Callback<>::OfValues([&told, what] { told.push_back(what); }); };
  Camera().OnScrollComplete.On(this, tell("complete"));
  Camera().ConstSpeedScrollCameraTo(middle + Vector2(1400, 0), tell("there"));
  Run(0.9);
  // Stop with a tween ends only the scroll that belongs to it, so a strange one leaves the camera
  // moving.
  Camera().Stop(Tween::Wait(1));
  EXPECT_TRUE(Camera().IsScrolling()) << "that was another one";
  EXPECT_TRUE(told.empty());
  Run(0.2);
  // The callback of the scroll comes before the general event.
  EXPECT_EQ(told, (std::vector<std::string>{"there", "complete"}));
  EXPECT_FALSE(Camera().IsScrolling());

  Camera().ScrollCameraTo(middle, 0, tell("at once"));
  // A scroll of no duration finishes inside the call, so both messages are there without a step:
  // two before and two now.
  EXPECT_EQ(told.size(), 4);
  Camera().ScrollCameraTo(middle + Vector2(500, 0), 1, tell("never"));
  Camera().Stop();

  SceneObject& walker = World::Add("walker");
  walker.transform.SetPosition(middle + Vector2(300, 0));
  Camera().SetAttachmentObject(&walker);
  // While the camera follows an object it refuses to scroll: the tween isn't active and the
  // callback never comes.
  EXPECT_FALSE(Camera().ScrollCameraTo(middle, 1, tell("never")).IsActive());
  Run(3);
  EXPECT_NEAR(Camera().LocalPosition().x, middle.x + 300, 20);
  // Still 4, so neither the scroll that was stopped nor the one that was refused has told
  // anything.
  EXPECT_EQ(told.size(), 4);
  // Let go before the walker is destroyed, so that the camera isn't left following something that
  // is gone.
  Camera().SetAttachmentObject(nullptr);
  walker.Destroy();
}

TEST(MapCamera, ScrollsOnlyWhereSomethingIsCutOff) {
  Rect entity{-50, -50, 100, 100};
  struct {
    Vector2 camera;
    float toolTipTop;
    Vector2 target;
  } cases[] = {
      {{0, 0}, 90, {0, 0}},            // all is seen
      {{180, 0}, 90, {150, 0}},        // cut off on the left only
      {{0, 0}, 130, {0, 30}},          // the tooltip stands out above
      {{-400, -400}, 90, {-150, -10}}  // far away
  };
  for (auto& [camera, top, target] : cases) {
    // {200, 100} is half the view. From x = 180 the view begins at -20 and the entity at -50, so
    // the camera moves 30 to the left, to 150. A tooltip up to 130 is 30 above the view's top of
    // 100, so the camera rises by 30. It moves no further than needed.
    EXPECT_EQ(CameraBehaviour::ScrollTarget(camera, {200, 100}, entity, top), target) << camera.x << " " << top;
  }
}

}  // namespace
