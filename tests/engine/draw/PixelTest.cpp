/*
 * Renders small scenes and compares single pixels with the colours they should have. Scenes are
 * built with Add or Show, Screen::Picture renders them, and At looks up a pixel by its place in
 * the world, with the origin in the middle of the picture. Tests that draw into a texture read it
 * back and count its pixels from the upper left. A scene can be changed between two pictures, and
 * the next one shows the change.
 */
#include "engine/base/Clock.h"
#include "engine/draw/FrameAnimation.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "tests/engine/draw/support/Stage.h"

// What reaches the eye, checked at single pixels.
class PixelTest : public Stage {
 protected:
  static std::shared_ptr<const Sprite> Plain(int size, Color color) {
    return Sprite::Whole(Texture::Make(Bitmap::Filled(size, size, color)));
  }
  // Red above, green below, with a hole of `gap` pixels around it.
  static std::shared_ptr<const Sprite> TwoColored(int gap = 0) {
    Bitmap bitmap = Bitmap::Filled(20 + 2 * gap, 20 + 2 * gap, Color::Clear);
    for (int y = 0; y < 20; ++y) {
      for (int x = 0; x < 20; ++x) {
        uint8_t* pixel = &bitmap.pixels[((y + gap) * bitmap.width + x + gap) * 4];
        // Fills the red or the green byte and the alpha. Row 0 is the top one, so y < 10 is the
        // upper half.
        pixel[y < 10 ? 0 : 1] = pixel[3] = 255;
      }
    }
    return Sprite::Whole(Texture::Make(bitmap));
  }
  // Without a shader the renderer keeps its default material. With one it gets a new material, so
  // values set on it later reach no other renderer.
  SpriteRenderer& Show(std::shared_ptr<const Sprite> sprite, Vector2 at, const char* shader = nullptr) {
    auto& renderer = Add<SpriteRenderer>(at);
    renderer.SetSprite(SpriteHandle(std::move(sprite)));
    if (shader) renderer.SetSharedMaterial(std::make_shared<Material>(shader));
    return renderer;
  }
};

const Color black{0, 0, 0, 1}, red{1, 0, 0, 1}, green{0, 1, 0, 1};

TEST_F(PixelTest, SpritesStandUprightTurnMirrorAndSort) {
  auto sprite = TwoColored();
  Show(sprite, {-60, 0});
  Show(sprite, {-20, 0}).SetFlip(false, true);
  auto& turned = Show(sprite, {20, 0});
  turned.Object().transform.SetLocalAngle(90);  // what was above is now at the left
  auto& mirrored = Show(sprite, {60, 0});
  // The scale of 0 in z flattens the depth, which must not make a flat sprite vanish.
  mirrored.Object().transform.SetLocalScale(Vector3(1, -1, 0));
  // Added last but sorted below, so the red at the same place has to cover this blue.
  Show(Plain(4, {0, 0, 1, 1}), {-60, 5}).SetSorting(SortingLayer::Default, -1);
  Bitmap seen = Screen::Picture();
  ExpectColor(At(seen, {-60, 5}), red);
  ExpectColor(At(seen, {-60, -5}), green);
  ExpectColor(At(seen, {-20, 5}), green);
  ExpectColor(At(seen, {15, 0}), red);
  ExpectColor(At(seen, {25, 0}), green);
  ExpectColor(At(seen, {60, 5}), green);
  ExpectColor(At(seen, {0, 40}), black);
}

TEST_F(PixelTest, ColorsCanBeBrighterThanThePicture) {
  auto& bright = Show(Plain(10, {0.4f, 0.2f, 0.1f, 1}), {0, 0});
  // A tint above 1 must not be cut before it is multiplied: 0.4 * 2 = 0.8.
  bright.SetColor({2, 2, 2, 1});
  auto& faint = Show(Plain(10, {1, 1, 1, 1}), {50, 0});
  faint.OwnMaterial().Set("_Color", Color{1.5f, 1, 0, 1});
  // Red is 1.5 * 0.5 = 0.75 over black. Cut to 1 first, it would be 0.5.
  faint.OwnMaterial().Set("_Alpha", 0.5f);
  Bitmap seen = Screen::Picture();
  ExpectColor(At(seen, {0, 0}), {0.8f, 0.4f, 0.2f, 1});
  ExpectColor(At(seen, {50, 0}), {0.75f, 0.5f, 0, 1});
}

TEST_F(PixelTest, TransparencyCanComeFromAPageOfItsOwn) {
  Sprite sprite = *Plain(10, red);
  // The grey of this page is the opacity: a quarter of red over black gives 0.25.
  sprite.alpha = Texture::Make(Bitmap::Filled(10, 10, {0.25f, 0.25f, 0.25f, 1}));
  Show(std::make_shared<Sprite>(sprite), {-50, 0});
  auto& named = Show(Plain(10, red), {0, 0}, "Custom/ETC1AlphaShader");
  // The same page, this time handed over by the material and not by the sprite.
  named.SharedMaterial()->Set("_AlphaTex", sprite.alpha);
  // With no page for alpha, the shader falls back on the picture's own alpha of 0.5.
  Show(Plain(10, {1, 0, 0, 0.5f}), {50, 0}, "Custom/ETC1AlphaShaderMirror");
  Bitmap seen = Screen::Picture();
  ExpectColor(At(seen, {-50, 0}), {0.25f, 0, 0, 1});
  ExpectColor(At(seen, {0, 0}), {0.25f, 0, 0, 1});
  ExpectColor(At(seen, {50, 0}), {0.5f, 0, 0, 1});
}

TEST_F(PixelTest, AnOutlineRunsAroundTheShape) {
  // The gap of 8 leaves clear pixels within the sprite for the line to run in. It shows at 11,
  // just beyond the shape's edge at 10, and is over before 16.
  Show(TwoColored(8), {0, 0}, "Custom/ETC1AlphaShaderOutline");
  auto& mesh = Add<MeshRenderer>({60, 0});  // with no room of its own for the line
  auto material = std::make_shared<Material>("Custom/ETC1AlphaShaderMirrorOutline");
  material->Set("_MainTex", TwoColored(8)->texture);
  mesh.SetSharedMaterial(material);
  // The picture is 20 + 2 * 8 = 36 pixels wide and the shape fills pixels 8 to 28, so the mesh
  // shows the shape without its gap. Its edge lies at 70, yet white is expected at 72: the line
  // has to be drawn beyond the mesh's own corners.
  float low = 8 / 36.f, high = 28 / 36.f;
  mesh.SetMesh(std::make_shared<Mesh>(Mesh{{{-10, -10, 0}, {-10, 10, 0}, {10, 10, 0}, {10, -10, 0}},
                                           {{low, low}, {low, high}, {high, high}, {high, low}},
                                           {},
                                           {0, 1, 2, 0, 2, 3}}));
  Bitmap seen = Screen::Picture();
  ExpectColor(At(seen, {60, 5}), red);
  ExpectColor(At(seen, {60, -5}), green);
  ExpectColor(At(seen, {72, 0}), Color::White);
  ExpectColor(At(seen, {0, 5}), red);
  ExpectColor(At(seen, {11, 0}), Color::White);
  ExpectColor(At(seen, {16, 0}), black);
}

TEST_F(PixelTest, DissolvingTakesPatchesUntilNothingIsLeft) {
  auto& sprite = Show(Plain(80, red), {0, 0}, "Custom/Dissolve");
  // More than the 79 * 79 pixels looked at, so the first round passes even if nothing has
  // dissolved yet. After that each range must leave fewer than the one before.
  int before = 81 * 81;
  for (float range : {0.f, 0.5f, 1.f}) {
    sprite.SharedMaterial()->Set("_Range", range);
    Bitmap seen = Screen::Picture();
    int left = 0;
    for (int y = -39; y < 40; ++y) {
      for (int x = -39; x < 40; ++x) left += At(seen, {x, y}).r > 0.5f;
    }
    EXPECT_LT(left, before);
    before = left;
  }
  EXPECT_EQ(before, 0);
}

TEST_F(PixelTest, MeshesLinesAndRepeatedTexturesLieWhereTheyShould) {
  // One red pixel beside a black one.
  Bitmap stripes = Bitmap::Filled(2, 1, black);
  stripes.pixels[0] = 255;
  auto material = std::make_shared<Material>("Unlit/Transparent");
  material->Set("_MainTex", Texture::Make(stripes, nullptr, Texture::Wrap::Repeat));
  // Five repeats over 40 units make 8 units for a pair of stripes, 4 for each. The places looked
  // at, 2 and 6 units into a pair, are the middles of red and black.
  material->SetTextureScale({5, 1});
  auto& mesh = Add<MeshRenderer>({-50, 0});
  mesh.SetSharedMaterial(material);
  mesh.SetMesh(std::make_shared<Mesh>(
      Mesh{{{-20, -20, 0}, {20, -20, 0}, {20, 20, 0}, {-20, 20, 0}}, {{0, 0}, {1, 0}, {1, 1}, {0, 1}}, {}, {0, 1, 2, 0, 2, 3}}));
  auto& line = Add<LineRenderer>({50, 0});
  // Points are relative to the object at 50, so the peak is at (50, 20). The last check looks
  // under the arch, which must stay empty.
  line.SetPoints({{-20, 0}, {0, 20}, {20, 0}});
  line.SetWidth(6);
  Bitmap seen = Screen::Picture();
  for (int stripe = 0; stripe < 5; ++stripe) {
    // The wide tolerance leaves room for neighbouring stripes blending into each other.
    ExpectColor(At(seen, {-70 + stripe * 8 + 2, 0}), red, 0.3f);
    ExpectColor(At(seen, {-70 + stripe * 8 + 6, 0}), black, 0.3f);
  }
  ExpectColor(At(seen, {50, 19}), Color::White);
  ExpectColor(At(seen, {40, 10}), Color::White);
  ExpectColor(At(seen, {50, 5}), black);
}

TEST_F(PixelTest, BodiesShowTheirNearSide) {
  auto& body = Add<MeshRenderer>({0, 0});
  Mesh box{{}, {}, {}, {}};
  for (float z : {-10.f, 10.f}) {  // a red plate before a green one
    // Indices count from the start of the whole mesh: the second plate begins at 4 and its
    // triangles are 4, 5, 6 and 4, 6, 7.
    uint16_t first = uint16_t(box.vertices.size());
    box.vertices.insert(box.vertices.end(), {{-10, -10, z}, {10, -10, z}, {10, 10, z}, {-10, 10, z}});
    box.colors.insert(box.colors.end(), 4, z < 0 ? red : green);
    for (int corner : {0, 1, 2, 0, 2, 3}) box.triangles.push_back(uint16_t(first + corner));
  }
  body.SetMesh(std::make_shared<Mesh>(box));
  // Red comes first in the list, so green would cover it if the order of triangles decided and not
  // the depth.
  ExpectColor(At(Screen::Picture(), {0, 0}), red);
  body.Object().transform.SetLocalAngles({0, 180, 0});
  ExpectColor(At(Screen::Picture(), {0, 0}), green);
  body.Object().transform.SetLocalAngles({0, 90, 0});
  // Seen from the side the plates have no width, but their distance from -10 to 10 becomes a width
  // of 20.
  EXPECT_NEAR(body.Bounds().width, 20, 0.01);
}

TEST_F(PixelTest, GraphicsAreRecoloredByTheirOwnEffect) {
  auto target = Texture::MakeTarget(20, 10);
  DrawList list;
  list.Begin({0, 0, 20, 10});
  ColorEffect grey;
  for (int part = 0; part < 3; ++part) {
    // The first index is the channel that gives, the second the one that receives. Full red gives
    // 0.213 to each channel, and at half opacity over black that is 0.107.
    grey.matrix[0][part] = 0.213f;
    grey.matrix[1][part] = 0.715f;
    grey.matrix[2][part] = 0.072f;
  }
  list.SetEffect(grey);
  list.Box({0, 0, 10, 10}, {1, 0, 0, 0.5f});
  // The box before this keeps the grey it was added with. This effect leaves colours as they are
  // and adds 0.5 to blue.
  list.SetEffect({Matrix(1), {0, 0, 0.5f, 0}});
  list.Box({10, 0, 10, 10}, red);
  Graphics::Draw(list, target.get(), black);
  Bitmap seen = target->Read();
  ExpectColor(seen.At(5, 5), {0.107f, 0.107f, 0.107f, 1});
  ExpectColor(seen.At(15, 5), {1, 0, 0.5f, 1});
}

TEST_F(PixelTest, ClipsCutPicturesAtTheirEdge) {
  auto target = Texture::MakeTarget(20, 20);
  auto sprite = TwoColored();
  DrawList list;
  list.Begin({0, 0, 20, 20});
  // Leaves pixels 5 to 14, so 4 and 15 are the first ones outside on either side. The picture is
  // cut and not shrunk: its halves stay where they were.
  list.PushClip({5, 5, 10, 10});
  list.Picture({0, 0, 20, 20}, *sprite);
  Graphics::Draw(list, target.get(), black);
  Bitmap seen = target->Read();
  ExpectColor(seen.At(6, 6), red);
  ExpectColor(seen.At(14, 14), green);
  for (auto [x, y] : {std::pair(4, 10), {15, 10}, {10, 4}, {10, 15}}) ExpectColor(seen.At(x, y), black);
}

TEST_F(PixelTest, BlurSpreadsWhatStandsBehindAWindow) {
  Show(Plain(20, Color::White), {0, 0});
  Bitmap seen = Screen::Still(12)->Read();
  // The blurred picture may be smaller than the window, so places in the window are divided by
  // this.
  int scale = width / seen.width;
  // The square reaches 10 pixels from the middle, so 14 is outside it and gets only the light that
  // spreads there.
  float middle = seen.At(width / 2 / scale, height / 2 / scale).r, beside = seen.At((width / 2 + 14) / scale, height / 2 / scale).r;
  EXPECT_LT(middle, 0.95f);
  EXPECT_GT(middle, beside);
  EXPECT_GT(beside, 0.03f);
}

TEST_F(PixelTest, AStillPictureStandsWhereTheWorldWas) {
  Show(TwoColored(), {30, 20});
  auto still = Texture::MakeTarget(width, height);
  // Has to happen while the sprite is still visible.
  camera->RenderOnce(*still);
  auto material = std::make_shared<Material>("Custom/BackgroundBlur");
  material->Set("_MainTex", still);
  auto& screen = Add<MeshRenderer>();
  screen.SetSortingLayer(SortingLayer::UFO);
  screen.SetSharedMaterial(material);
  // One unit is one pixel here, so a mesh of this half size covers the whole view.
  Vector3 corner(width / 2, height / 2, 0);
  screen.SetMesh(std::make_shared<Mesh>(Mesh{
      {-corner, {-corner.x, corner.y, 0}, corner, {corner.x, -corner.y, 0}}, {{0, 0}, {0, 1}, {1, 1}, {1, 0}}, {}, {0, 1, 2, 0, 2, 3}}));
  // Hides the sprite itself, so the colours below can come only from the still picture.
  objects.front()->SetActive(false);
  Bitmap seen = Screen::Picture();
  ExpectColor(At(seen, {30, 25}), red);
  ExpectColor(At(seen, {30, 15}), green);
  material->Set("_Radius", 6.f);
  Bitmap blurred = Screen::Picture();
  // The sprite ends at 30, so red at 34 has been spread there by the blur.
  EXPECT_GT(At(blurred, {30, 34}).r, 0.05f);
  EXPECT_GT(At(blurred, {30, 26}).r, At(blurred, {30, 14}).r);
}

TEST_F(PixelTest, APictureOfAnotherShapeSqueezesNothing) {
  Show(TwoColored(), {0, 0});
  // As high as the window but narrower. The sprite must keep its width of 20 pixels; squeezed
  // along with the view it would be too thin for the places at 8 to either side.
  auto narrow = Texture::MakeTarget(height / 2, height);
  camera->RenderOnce(*narrow);
  Bitmap seen = narrow->Read();
  for (int x : {-8, 8}) ExpectColor(seen.At(height / 4 + x, height / 2 - 5), red);
}

TEST_F(PixelTest, EverythingComesBackAfterALostContext) {
  auto& sprite = Show(TwoColored(), {0, 0});
  auto packed = Pictures::Pack(Bitmap::Filled(10, 10, green));
  auto& split = Show(Plain(10, red), {-50, 0}, "Custom/ETC1AlphaShader");
  // Red alone is filled because that channel is read as the opacity: 0.5.
  split.SharedMaterial()->Set("_AlphaTex", Texture::Make(Bitmap::Filled(4, 4, {0.5f, 0, 0, 1})));
  Show(packed, {50, 0});
  Bitmap before = Screen::Picture();
  // The still and its blurred copy are made so that render targets exist too when the context
  // goes.
  auto still = Screen::Still();
  Graphics::Blurred(*still, 4);
  Window::Current()->RebuildContext();
  EXPECT_EQ(Screen::Picture().pixels, before.pixels);
  // Equal pictures could both be empty, so the first one is checked for what it should show.
  ExpectColor(At(before, {50, 0}), green);
  ExpectColor(At(before, {-50, 0}), {0.5f, 0, 0, 1});
  EXPECT_TRUE(sprite.GetSprite());
}

TEST_F(PixelTest, ImagesStretchOrRepeatTheirPicture) {
  // A red frame 2 pixels wide around a green middle of 4, made by swapping the red and green bytes
  // there.
  Bitmap framed = Bitmap::Filled(8, 8, red);
  for (int y = 2; y < 6; ++y) {
    for (int x = 2; x < 6; ++x) {
      uint8_t* pixel = &framed.pixels[(y * 8 + x) * 4];
      std::swap(pixel[0], pixel[1]);
    }
  }
  auto sprite = std::make_shared<Sprite>(*Sprite::Whole(Texture::Make(framed)));
  sprite->border = Vector4(2);
  struct {
    Image::Kind kind;
    Color at1, at12, at14;  // units from its left edge
  } cases[] = {{Image::Kind::Simple, red, red, red}, {Image::Kind::Sliced, red, green, green}, {Image::Kind::Tiled, red, green, red}};
  // The image is 80 units wide and begins at -40. Simple makes a pixel 10 units wide, so the frame
  // reaches to 20 and covers all three places. Sliced keeps the frame at 2 units, so 12 and 14 are
  // in the middle. Tiled repeats the whole picture every 8 units: 12 falls on pixel 4, green, and
  // 14 on pixel 6, red.
  for (auto& [kind, at1, at12, at14] : cases) {
    auto& canvas = Add<Canvas>().Object();
    auto& image = canvas.AddChild("Picture").Add<Image>();
    image.SetSprite(SpriteHandle(sprite));
    image.kind = kind;
    image.Frame().SetSize({80, 80});
    Bitmap seen = Screen::Picture();
    ExpectColor(At(seen, {-39, 4}), at1);
    ExpectColor(At(seen, {-28, 4}), at12);
    ExpectColor(At(seen, {-26, 4}), at14);
    // Otherwise this image would still be in the picture of the next kind.
    canvas.SetActive(false);
  }
}

TEST_F(PixelTest, CamerasAndCanvasesFollowTheWindowsSize) {
  Show(Plain(10, red), {0, 0});
  auto& canvas = Add<Canvas>().Object();
  canvas.Add<CanvasScaler>().SetReferenceResolution({width, height});
  auto& corner = canvas.AddChild("Corner").Add<Image>();
  corner.SetColor(green);
  corner.Frame().SetAnchors({{1, 1}, {1, 1}});
  corner.Frame().SetPivot({1, 1});
  corner.Frame().SetSize({10, 10});
  for (int scale : {1, 3, 2}) {
    // Twice as high as the stage's proportions. The canvas follows the width, so its 10 units are
    // 10 * scale pixels. The camera follows the height, so the sprite's half width of 5 units
    // becomes 10 * scale pixels and 9 * scale is still inside.
    Window::Current()->Resize(width * scale, height * scale * 2);
    Bitmap seen = Screen::Picture();
    ExpectColor(seen.At(width * scale - 10 * scale + 1, 10 * scale - 2), green);
    ExpectColor(seen.At(width * scale - 10 * scale - 2, 10 * scale - 2), black);
    ExpectColor(seen.At(width * scale / 2 + 9 * scale, height * scale), red);
  }
}

TEST_F(PixelTest, CamerasDrawIntoTextures) {
  Show(Plain(10, red), {500, 0});
  auto& second = Add<Camera>({500, 0});
  second.background = green;
  auto target = Texture::MakeTarget(40, 20);
  second.SetTarget(target);
  second.SetOrthographicSize(10);
  // The order counts: Screen::Picture also renders the second camera, and the target is read after
  // that.
  Bitmap screen = Screen::Picture(), seen = target->Read();
  ExpectColor(seen.At(20, 10), red);
  ExpectColor(seen.At(2, 2), green);
  ExpectColor(At(screen, {0, 0}), black);
}

TEST_F(PixelTest, FrameAnimationsPlayOnTheGamesClock) {
  auto clip = std::make_shared<FrameClip>();
  clip->framesPerSecond = 10;
  clip->pages = 1;
  // Frames lie side by side, 10 units apart, so the middle of frame 0 is at (5, 5).
  for (int i = 0; i < 4; ++i) clip->frames.push_back({{{0, {0, 0, 4, 4}, {i * 10.f, 0, 10, 10}}}});
  auto& animation = Add<FrameAnimation>({0, 0});
  int cycles = 0;
  animation.OnCycleCompleted.On(this, [&] { ++cycles; });
  animation.SetClip(clip);
  ExpectColor(At(Screen::Picture(), {5, 5}), black);  // its page isn't there yet
  auto material = std::make_shared<Material>("Custom/ETC1AlphaShaderFrameAnimMirror");
  material->Set("_MainTex", Texture::White());
  animation.SetMaterials({material});
  ExpectColor(At(Screen::Picture(), {5, 5}), Color::White);

  struct Case {
    WrapMode wrap;
    std::vector<int> frames;  // every 0.1 seconds
    int cycles;
    bool isPlaying;
  };
  // Loop is back at frame 0 after 0.4 seconds. Once stays on frame 3 and stops. PingPong shows
  // neither end twice in a row, so there and back takes 6 frames and counts as one cycle.
  for (auto& [wrap, frames, expectedCycles, isPlaying] :
       {Case{WrapMode::Loop, {1, 2, 3, 0, 1}, 1, true}, Case{WrapMode::Once, {1, 2, 3, 3, 3}, 1, false},
        Case{WrapMode::PingPong, {1, 2, 3, 2, 1, 0, 1}, 1, true}}) {
    animation.wrap = wrap;
    animation.GoToAndPlay(0);
    // Cleared after the jump, so the count covers just the steps below.
    cycles = 0;
    // Half a frame ahead, so the steps of 0.1 land in the middle of frames at 0.15, 0.25 and so
    // on, and rounding can't tip one over.
    Frame::Step(0.05);
    for (int frame : frames) {
      Frame::Step(0.1);
      EXPECT_EQ(animation.CurrentFrame(), frame);
    }
    EXPECT_EQ(cycles, expectedCycles);
    EXPECT_EQ(animation.IsPlaying(), isPlaying);
  }
}
