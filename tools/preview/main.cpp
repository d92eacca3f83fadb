// Shows a template as the game would.
#include <fstream>
#include <iostream>
#include <span>
#include <sstream>

#include "app/parts/RegisterAll.h"
#include "engine/animate/AnimationStates.h"
#include "engine/base/Clock.h"
#include "engine/draw/Pictures.h"
#include "engine/draw/Window.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Image.h"
#include "tools/preview/PackedPictures.h"

namespace {

constexpr auto help =
    "preview NAME                                  opens a template in a window, to be touched\n"
    "preview NAME PICTURE.png [WIDTHxHEIGHT] ...   draws it, after what follows:\n"
    "    tap OBJECT, hold OBJECT, type TEXT, wait SECONDS\n";

// The template files as they are now, without packing them first.
std::optional<Json> ReadTemplate(const std::string& name) {
  // The first folder that has the file wins, so a template in "content/templates" hides a built-in
  // one of the same name.
  for (std::string folder : {"content/templates/", "content/builtin/templates/"}) {
    std::ifstream file(folder + name + ".json");
    if (!file) continue;
    std::stringstream text;
    text << file.rdbuf();
    return Json::Parse(text.str());
  }
  return {};
}

void Wait(double seconds) {
  // Steps through the time without sleeping. 0.5 seconds are 30 steps; a rest shorter than one
  // step is dropped, so 0.01 seconds do nothing.
  for (int i = 0; i < int(seconds * 60); ++i) Frame::Step(1.0 / 60);
}

class Preview : public Living {
 public:
  Preview(const std::string& name, const Window::Options& options) : window(options) {
    Log::OnLine().On(this, [](const LogLine& line) { std::cerr << line.text << '\n'; });
    window.OnQuitAsked.On(this, [this] { isOver = true; });
    // The sources of pictures and templates, the parts and the input are all set up before the
    // template is instantiated below, which may need them.
    Pictures::SetProvider([this](const std::string& path) { return pictures.Find(path); });
    Templates::source = ReadTemplate;
    RegisterAll();
    Input::Start();
    EventSystem::Start();

    shown = &Templates::Instantiate(name, &MakeCanvas());
    if (auto* states = shown->Find<AnimationStates>()) states->SetTrigger("Open");
    // Gives an opening animation 60 steps, so that touches and pictures come after its first
    // second.
    Wait(1);
  }

  void Play() {
    for (auto last = Clock::Real(); !isOver;) {
      auto now = Clock::Real();
      // Each step lasts as long as has really passed since the one before; exchange hands out the
      // old time and stores the new one.
      Frame::Step(std::chrono::duration<double>(now - std::exchange(last, now)).count());
    }
  }

  void Do(const std::string& what, const std::string& to) {
    if (what == "wait") return Wait(std::stod(to));
    if (what == "type") {
      Input::Type(to);
    } else if (what == "tap" || what == "hold") {
      Vector2 at = MiddleOf(to);
      Input::TouchDown(0, at);
      // A hold leaves the finger down, so the picture shows the object while it is pressed.
      if (what == "tap") Input::TouchUp(0, at);
    } else {
      throw std::runtime_error("What is \"" + what + "\"?");
    }
    // Half a second for the object to react. "wait" has returned above and gets no extra time.
    Wait(0.5);
  }

 private:
  // As big as that of the game's interface.
  static SceneObject& MakeCanvas() {
    auto& canvas = World::Add("Canvas");
    // A 16:9 screen has a ratio of 1.777 and still gets 0; one of 2400x1080 has 2.22 and gets
    // 0.274. Without the casts the division would drop the fraction.
    canvas.Add<CanvasScaler>().SetMatch(float(Screen::Width()) / float(Screen::Height()) > 1.78f ? 0.274f : 0);
    canvas.Add<Canvas>();
    auto& back = canvas.AddChild("Back");
    // Anchors in opposite corners and no extra size make the background fill the canvas on any
    // screen.
    RectTransform::Of(back).SetAnchors({{0, 0}, {1, 1}});
    RectTransform::Of(back).SetSizeDelta({0, 0});
    back.Add<Image>().SetColor(*Color::Parse("#4b829b"));
    return canvas;
  }

  Vector2 MiddleOf(const std::string& path) const {
    SceneObject* object = shown ? shown->Child(path) : nullptr;
    if (!object) throw std::runtime_error("There is no object " + path);
    auto& frame = RectTransform::Of(*object);
    return frame.ToScreen(frame.LocalRect().Center());
  }

  // Members are destroyed in reverse order, so pictures lets go of its textures before the window
  // closes.
  Window window;
  PackedPictures pictures{"build/content"};
  Ref<SceneObject> shown;
  bool isOver = false;
};

int Show(std::span<char*> words) {
  Window::Options options{.title = words[0], .offScreen = words.size() > 1};
  // "800x600" has to fill both numbers. Without this word the sizes of Options stay as they are.
  if (words.size() > 2 && std::sscanf(words[2], "%dx%d", &options.width, &options.height) != 2) {
    throw std::runtime_error(std::string("\"") + words[2] + "\" is no size");
  }
  Preview preview(words[0], options);
  if (!options.offScreen) return preview.Play(), 0;
  // After name, picture and size come pairs of an action and its object, text or time. An action
  // that throws ends the program before the picture is saved.
  for (size_t i = 3; i + 1 < words.size(); i += 2) preview.Do(words[i], words[i + 1]);
  Screen::Picture().SavePng(words[1]);
  return 0;
}

}  // namespace

int main(int count, char** words) {
  // The comparison is the exit code: 1 if the name is missing, 0 if help was asked for.
  if (count < 2 || std::string_view(words[1]) == "--help") return std::cout << help, count < 2;
  try {
    return Show(std::span(words + 1, size_t(count - 1)));
  } catch (const std::exception& error) {
    std::cerr << error.what() << '\n';
    return 1;
  }
}
