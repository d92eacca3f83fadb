/*
 * Prepares the engine once for the whole process and gives each test a fresh canvas, which goes
 * again with the test. Input is fed as touches of finger 0, each followed by a frame so that its
 * effects can be seen on return.
 */
#include "tests/engine/ui/support/Stage.h"

#include "engine/animate/Components.h"
#include "engine/input/Components.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/ComponentClass.h"
#include "engine/scene/Frame.h"
#include "engine/scene/Template.h"
#include "engine/scene/World.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Components.h"

namespace {

Vector2 finger;

}  // namespace

Stage::Stage() {
  static bool isReady = [] {
    if (!ComponentClass::all.contains("Canvas")) {  // else the game has come first, with some of its own in their place
      RegisterUiComponents();
      RegisterAnimateComponents();
      RegisterInputComponents();
    }
    Input::Start();
    EventSystem::Start();
    return true;
  }();
  (void)isReady;
  canvas = &World::Add("Canvas");
  canvas->Add<Canvas>();
}

Stage::~Stage() {
  if (canvas) canvas->DestroyNow();
  Frames(2);
}

// The loader is handed this JSON whatever name it asks for, and the result is cloned below the
// canvas.
SceneObject& Stage::Show(const std::string& json) {
  auto made = TemplateLoader::Load("Test", [&](const std::string&) { return Json::Parse(json); });
  return made->CloneInto(canvas.Get());
}

void Stage::Frames(int count) {
  for (int i = 0; i < count; ++i) Frame::Step(1.0 / 60);
}

// Rounded rather than cut off, so that a product just below a whole number doesn't lose a frame.
void Stage::Pass(double seconds) { Frames(int(std::lround(seconds * 60))); }

void Stage::Press(Vector2 at) {
  finger = at;
  Input::TouchDown(0, at);
  Frames(1);
}

void Stage::MoveTo(Vector2 at) {
  finger = at;
  Input::TouchMove(0, at);
  Frames(1);
}

void Stage::Release() {
  // Lifts where the finger was last put by Press or MoveTo.
  Input::TouchUp(0, finger);
  Frames(1);
}

void Stage::Tap(Vector2 at) {
  Press(at);
  Release();
}

Vector2 Stage::Middle(SceneObject& object) {
  auto& frame = RectTransform::Of(object);
  return frame.ToScreen(frame.LocalRect().Center());
}
