/*
 * Measures drawing in an off-screen window: 3,000 and 10,000 sprites, first under a still camera
 * and then under a moving one, and at last 300 cards with texts. Each round with sprites times a
 * frame without drawing, collects the visible quads, and times a drawn frame and a bare OpenGL
 * loop over those quads. The median of the bare loop sets the budget and the floor of the drawn
 * frame. The cases share one window and one World, so a city and the cards clear their objects
 * away when they are done.
 */
#include "app/parts/DrawingBench.h"

#include <epoxy/gl.h>

#include <functional>

#include "engine/draw/Camera.h"
#include "engine/draw/Graphics.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/Window.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace {

constexpr int frames = 61;

// Of all threads, since many machines draw in software.
double Milliseconds(const std::function<void()>& work) {
  double begin = ProcessMilliseconds();
  work();
  return ProcessMilliseconds() - begin;
}

// Without the work of the graphics driver.
double OwnMilliseconds() {
  // DrawFrame switches this on, and the two take turns, so each sets the flag for itself.
  Window::Current()->drawsUnseen = false;
  double begin = MainThreadMilliseconds();
  Frame::Step(1.0 / 60);
  return MainThreadMilliseconds() - begin;
}

void DrawFrame() {
  Window::Current()->drawsUnseen = true;
  Frame::Step(1.0 / 60);
  // OpenGL may still be at work when its calls return. Waiting here brings that work into the
  // measured time.
  glFinish();
}

// Draws quads of one texture with nothing around it, and as crisp: what no engine can beat.
class BareLoop {
 public:
  // Needs a current OpenGL context, so the window must exist before a SpriteCity, which holds this
  // loop.
  BareLoop() {
    program = glCreateProgram();
    // Each corner carries its place in the world in xy and its place in the texture in zw. The
    // bias of -0.4 leans towards finer mip levels, which keeps shrunken pictures crisp.
    for (auto [kind, source] : {std::pair(GL_VERTEX_SHADER, R"(#version 300 es
           layout(location = 0) in vec4 corner; uniform vec4 view; out highp vec2 at;
           void main() { gl_Position = vec4(corner.xy * view.xy + view.zw, 0, 1); at = corner.zw; })"),
                                std::pair(GL_FRAGMENT_SHADER, R"(#version 300 es
           precision highp float; uniform sampler2D page; in vec2 at; out vec4 painted;
           void main() { painted = texture(page, at, -0.4); })")}) {
      unsigned shader = glCreateShader(kind);
      glShaderSource(shader, 1, &source, nullptr);
      glCompileShader(shader);
      glAttachShader(program, shader);
    }
    glLinkProgram(program);
    glGenVertexArrays(1, &arrays);
    glGenBuffers(2, buffers);
  }

  void Draw(const std::vector<Vector4>& corners, const std::vector<uint32_t>& triangles, const Texture& page, const Rect& view) {
    glBindVertexArray(arrays);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    // Both buffers are filled anew at every draw, so the cost of handing over the quads is part of
    // the floor.
    glBufferData(GL_ARRAY_BUFFER, corners.size() * sizeof(Vector4), corners.data(), GL_STREAM_DRAW);
    glVertexAttribPointer(0, 4, GL_FLOAT, false, 0, nullptr);
    glEnableVertexAttribArray(0);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, triangles.size() * sizeof(uint32_t), triangles.data(), GL_STREAM_DRAW);
    glUseProgram(program);
    // Maps the view to OpenGL's range from -1 to 1. With x = -400 and width = 800 the scale is 2 /
    // 800 and the offset 0, so -400 becomes -1 and 400 becomes 1. The height is turned over:
    // view.y lands at 1.
    glUniform4f(glGetUniformLocation(program, "view"), 2 / view.width, -2 / view.height, -1 - 2 * view.x / view.width,
                1 + 2 * view.y / view.height);
    glBindTexture(GL_TEXTURE_2D, page.Name());
    glClear(GL_COLOR_BUFFER_BIT);
    glDrawElements(GL_TRIANGLES, int(triangles.size()), GL_UNSIGNED_INT, nullptr);
    glFinish();
  }

 private:
  unsigned program, arrays, buffers[2];
};

class SpriteCity {
 public:
  explicit SpriteCity(int count) : count(count) {
    camera = &World::Add("camera", &root).Add<Camera>();
    // The bare loop binds the texture of the first picture for all quads, so it relies on the
    // sixteen sharing one page.
    for (int i = 0; i < 16; ++i) pictures.push_back(Pictures::Pack(Bitmap::Filled(192, 160, {i / 16.f, 0.5f, 1 - i / 16.f, 0.9f})));
    // Rounded down: 3,000 houses get a side of 54, and the 84 that go beyond the square fill
    // further rows.
    int side = int(std::sqrt(count));
    for (int i = 0; i < count; ++i) {
      int x = i % side, y = i / side;
      auto& house = World::Add("house", &root);
      // Lays the square out as a diamond: a step in x goes 96 right and 48 down, a step in y 96
      // left and 48 down.
      house.transform.SetLocalPosition(Vector2((x - y) * 96, (side - x - y) * 48));
      auto& renderer = house.Add<SpriteRenderer>();
      renderer.SetSprite(SpriteHandle(pictures[i % pictures.size()]));
      // Houses nearer to the lower edge get a higher order. For 10,000 houses it runs from 240 -
      // 32767 = -32527 to 199 * 240 - 32767 = 14993, within a signed 16-bit number.
      renderer.SetSorting(SortingLayer::A1, (x + y + 1) * 240 - 32767);
      houses.push_back(&renderer);
    }
  }
  // The World owns the houses, not this class. Left there, they would be drawn and measured along
  // with the next city.
  ~SpriteCity() {
    root.DestroyNow();
    World::EndFrame();
  }

  void AddMeasures(std::vector<Measure>& measures, bool isDragged) {
    std::vector<double> own, whole, bare;
    // Even, so the drawn frame and the bare loop each go first in 100 rounds.
    constexpr int rounds = 200;
    for (int round = 0; round < rounds; ++round) {
      if (isDragged) camera->Object().transform.SetLocalPosition(Vector2(round * 4, round * 2));
      own.push_back(OwnMilliseconds());
      // Comes after the camera has moved, so that the bare loop gets the quads of the very view
      // that the drawn frame shows.
      TakeQuads();
      auto drawFrame = [&] { whole.push_back(Milliseconds(DrawFrame)); };
      auto drawBare = [&] {
        bare.push_back(Milliseconds([this] { loop.Draw(corners, triangles, *pictures[0]->texture, camera->View()); }));
      };
      // The second one finds the pictures at hand.
      if (round % 2) drawBare(), drawFrame();
      else drawFrame(), drawBare();
    }
    std::string what = fmt::format("{} sprites {}", count, isDragged ? "dragged" : "idle");
    measures.push_back({what + ", the game's own work", Median(own), "ms", isDragged ? 4 : 2});
    // The drawn frame may take five percent more than the bare loop: with a bare median of 2 ms
    // the budget is 2.1 and the floor 2.
    measures.push_back({what + ", with drawing", Median(whole), "ms", Median(bare) * 1.05, Median(bare)});
  }

 private:
  void TakeQuads() {
    corners.clear();
    triangles.clear();
    Rect view = camera->View();
    for (auto* house : houses) {
      Rect at = house->Bounds();
      // Houses out of sight are left out, or the bare loop would do work that nobody sees and the
      // floor would be too high.
      if (!view.Overlaps(at)) continue;
      Vector4 on = house->GetSprite()->TextureCorners();
      uint32_t first = uint32_t(corners.size());
      corners.insert(corners.end(), {{at.x, at.y, on.x, on.y},
                                     {at.x + at.width, at.y, on.z, on.y},
                                     {at.x + at.width, at.y + at.height, on.z, on.w},
                                     {at.x, at.y + at.height, on.x, on.w}});
      // Two triangles share the corners 0 and 2. The second quad starts at 4 and gives 4, 5, 6, 4,
      // 6, 7.
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) triangles.push_back(first + corner);
    }
  }

  int count;
  SceneObject& root = World::Add("city");
  Camera* camera;
  std::vector<std::shared_ptr<const Sprite>> pictures;
  std::vector<SpriteRenderer*> houses;
  BareLoop loop;
  std::vector<Vector4> corners;
  std::vector<uint32_t> triangles;
};

void AddTextMeasures(std::vector<Measure>& measures) {
  auto& canvas = World::Add("Canvas");
  canvas.Add<Canvas>();
  std::vector<Label*> labels;
  for (int i = 0; i < 300; ++i) {
    auto& card = canvas.AddChild("card");
    auto& frame = RectTransform::Of(card);
    frame.SetSizeDelta({100, 44});
    int column = i % 15, row = i / 15;
    // Fifteen columns from -735 to 735 and twenty rows from -430 to 425. A card of 100 by 44
    // leaves gaps of 5 and 1, so none overlap.
    frame.SetAnchoredPosition({column * 105 - 735.f, row * 45 - 430.f});
    card.Add<Image>();
    auto& label = card.AddChild("text").Add<Label>();
    // Anchored to all corners with no extra size, the text takes exactly the room of its card.
    RectTransform::Of(label.Object()).SetAnchors({{0, 0}, {1, 1}});
    RectTransform::Of(label.Object()).SetSizeDelta({0, 0});
    label.SetStyle({.size = 18});
    label.SetText(fmt::format("Text {}", i));
    labels.push_back(&label);
  }
  for (bool isChanging : {false, true}) {
    std::vector<double> own;
    for (int frame = 0; frame < frames; ++frame) {
      // The step of 17 gives a label another text in each frame: the first one shows 0, 17, 34 and
      // so on. In the unchanging case the loop ends at once.
      for (size_t i = 0; isChanging && i < labels.size(); ++i) labels[i]->SetText(fmt::format("Text {}", frame * 17 + i));
      own.push_back(OwnMilliseconds());
    }
    measures.push_back(
        {isChanging ? "window with 300 texts that all change" : "window with 300 texts", Median(own), "ms", isChanging ? 4 : 2});
  }
  // The frames before were run with drawsUnseen off, so one drawn frame comes first and its calls
  // are counted.
  DrawFrame();
  measures.push_back({"window with 300 texts, draw calls", double(Graphics::LastFrame().calls), "calls", 10});
  canvas.DestroyNow();
  World::EndFrame();
}

}  // namespace

std::vector<Measure> MeasureDrawing() {
  Window window({.offScreen = true});
  std::vector<Measure> measures;
  window.Resize(800, 450);  // many short rounds tell more than a few long ones
  for (int count : {3000, 10000}) {
    // Lives for one turn of the loop, so its destructor empties the World before the next count
    // and before the texts.
    SpriteCity city(count);
    city.AddMeasures(measures, false);
    city.AddMeasures(measures, true);
  }
  window.Resize(1600, 900);
  AddTextMeasures(measures);
  return measures;
}
