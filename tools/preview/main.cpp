// Draws a template as the game would show it: preview NAME [PICTURE.png] [WIDTHxHEIGHT] [tap|hold OBJECT]... [wait SECONDS]...
#include <fstream>
#include <iostream>
#include <sstream>

#include "app/parts/Components.h"
#include "engine/animate/AnimationStates.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Window.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "tools/preview/PackedPictures.h"

namespace {

std::optional<Json> ReadTemplate(const std::string& name) {
  for (std::string folder : {"content/templates/", "content/builtin/templates/"}) {
    std::ifstream file(folder + name + ".json");
    if (!file) continue;
    std::stringstream text;
    text << file.rdbuf();
    return Json::Parse(text.str());
  }
  return {};
}

// The canvas of the game's interface.
SceneObject& MakeCanvas() {
  auto& canvas = World::Add("Canvas");
  auto& scaler = canvas.Add<CanvasScaler>();
  scaler.SetReferenceResolution({2048, 1536});
  if (float(Screen::Width()) / float(Screen::Height()) > 1.78f) scaler.SetMatch(0.274f);
  canvas.Add<Canvas>();
  auto& back = canvas.AddChild("Back");
  RectTransform::Of(back).SetAnchors({{0, 0}, {1, 1}});
  RectTransform::Of(back).SetSizeDelta({0, 0});
  back.Add<Image>().SetColor(*Color::Parse("#4b829b"));
  return canvas;
}

void Wait(double seconds) {
  for (int i = 0; i < int(seconds * 60); ++i) Frame::Step(1.0 / 60);
}

Vector2 Middle(SceneObject& canvas, const std::string& path) {
  SceneObject* object = canvas.Child(path);
  if (!object) throw std::runtime_error("there is no object " + path);
  auto& frame = RectTransform::Of(*object);
  return frame.ToScreen(frame.LocalRect().Center());
}

void Play(SceneObject& shown, std::span<char*> words) {
  for (size_t i = 0; i + 1 < words.size(); i += 2) {
    std::string what = words[i], to = words[i + 1];
    if (what == "wait") {
      Wait(std::stod(to));
    } else if (what == "type") {
      Input::Type(to);
    } else if (what == "tap" || what == "hold") {
      Input::TouchDown(0, Middle(shown, to));
      Wait(0.3);
      if (what == "tap") Input::TouchUp(0, Middle(shown, to));
    } else {
      throw std::runtime_error("what is \"" + what + "\"?");
    }
    Wait(0.3);
  }
}

}  // namespace

int main(int count, char** words) {
  if (count < 2) {
    std::cerr << "preview NAME [PICTURE.png] [WIDTHxHEIGHT] [tap|hold|type|wait WHAT]...\n";
    return 1;
  }
  std::string name = words[1], picture = count > 2 ? words[2] : "preview.png";
  Window::Options options{.offScreen = true};
  if (count > 3 && std::sscanf(words[3], "%dx%d", &options.width, &options.height) != 2) {
    std::cerr << "\"" << words[3] << "\" is no size\n";
    return 1;
  }
  try {
    Log::OnLine().On(new Living, [](const LogLine& line) { std::cerr << line.text << '\n'; });
    RegisterAllComponents();
    Templates::source = ReadTemplate;
    Window window(options);
    PackedPictures pictures("build/content");
    Pictures::SetProvider([&](const std::string& path) { return pictures.Find(path); });
    Input::Start();
    EventSystem::Start();
    SceneObject& shown = Templates::Get(name)->CloneInto(&MakeCanvas());
    if (auto* states = shown.Find<AnimationStates>()) states->SetTrigger("Open");
    Wait(1);
    Play(shown, std::span(words, size_t(count)).subspan(std::min(count, 4)));
    Screen::Picture().SavePng(picture);
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
  return 0;
}
