/*
 * Registers developer console commands that resize the window, float a message, show a template
 * and open a window. Each handler takes one string and returns it when done. The template on show
 * is held in one shared reference, which both its command and the back key clear.
 */
#include "engine/draw/Window.h"
#include "engine/scene/Template.h"
#include "game/base/AtStart.h"
#include "game/base/DeveloperConsole.h"
#include "game/ui/BackKey.h"
#include "game/ui/MessageController.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowManager.h"

namespace {

std::string OpenWindow(const std::string& path) {
  Windows().OpenWindowOnTop(path);
  return path;
}

std::string ResizeScreen(const std::string& size) {
  std::istringstream words(size);
  int width = 0, height = 0;
  // Two whole numbers of at least 1 are needed: "1200" and "1200 0" both throw, while anything
  // after the second number goes unread.
  if (!(words >> width >> height) || width < 1 || height < 1) throw std::invalid_argument("no size: " + size);
  Window::Current()->Resize(width, height);
  return size;
}

std::string ShowMessage(const std::string& text) {
  MessageController::Instance()->DoCanvasMessage({0, 0}).SetText(text, Color::White);
  return text;
}

Ref<SceneObject> shown;

// Over everything else, until it is asked for again or the back key takes it away.
std::string ShowTemplate(const std::string& path) {
  // One template at a time: the former goes before the next is made, and an empty path leaves it
  // at that.
  if (shown) shown->Destroy();
  shown = path.empty() ? nullptr : &Templates::Instantiate(path, &UIController::Instance()->BundleLoadLayer().Object());
  return path;
}

// True only if there was a template to take away.
const BackKey hiding([] {
  if (!shown) return false;
  ShowTemplate("");
  return true;
});

}  // namespace

static const AtStart commands([] {
  DeveloperConsole::Register("screen", "another shape of the screen: screen 1200 900", ResizeScreen);
  DeveloperConsole::Register("say", "lets some words float over the city: say Hello", ShowMessage);
  DeveloperConsole::Register("show", "a template over the game: show Prefabs/UI/ErrorScreen; alone it goes again", ShowTemplate);
  DeveloperConsole::Register("window", "opens a window: window Prefabs/UI/Windows/Test/Still", OpenWindow);
});
