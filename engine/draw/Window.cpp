#include "engine/draw/Window.h"

#include <SDL2/SDL.h>
#include <epoxy/egl.h>
#include <epoxy/gl.h>

#include <stdexcept>
#include <thread>

#include "engine/draw/Graphics.h"
#include "engine/scene/Frame.h"

// Smaller ones can't be read.
static constexpr int leastWidth = 800, leastHeight = 450;

Window::Window(const Options& wanted) : options(wanted), restored(wanted) {
  // The driver opens its cache with the window. It is a mapped file, and a full disk would end the program without a word.
  setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);
  if (options.offScreen) SDL_SetHint(SDL_HINT_VIDEODRIVER, "dummy");
  // Ctrl+C in the terminal closes a window like its own button does, so that the game can keep what it knows.
  SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, options.offScreen ? "1" : "0");
  bool isOpen = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
  // Rather than fail, SDL may draw where nobody can look.
  std::string_view driver = isOpen ? SDL_GetCurrentVideoDriver() : "";
  if (!options.offScreen && (!isOpen || driver == "offscreen" || driver == "dummy" || driver == "evdev")) {
    throw std::runtime_error("There is no display to open a window on. ./pilot plays the game without one.");
  }
  if (!options.offScreen) Open();
  Screen::SetSize(options.width, options.height);
  if (!Graphics::isUnwatched) MakeContext();
  current = this;
  Frame::At(Frame::Phase::Input).On(this, &Window::TakeEvents);
  Frame::At(Frame::Phase::Draw).On(this, &Window::Draw);
}

Window::~Window() {
  EndLife();
  DropContext();
  if (window) SDL_DestroyWindow(window);
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
  current = nullptr;
}

// One that is larger than its screen together with its frame would hide its own cross, so it fills the screen instead. So does one
// whose screen has gone. On a very large screen it begins larger.
uint32_t Window::FitOntoScreen() {
  constexpr int titleBar = 40;
  SDL_Rect room;
  int screen = 0;
  if (options.corner) {
    SDL_Point corner{int(options.corner->x), int(options.corner->y)};
    screen = std::max(SDL_GetPointDisplayIndex(&corner), 0);
    bool isSeen = SDL_GetDisplayUsableBounds(screen, &room) == 0 && SDL_PointInRect(&corner, &room);
    if (!isSeen) options.corner.reset();
  }
  if (SDL_GetDisplayUsableBounds(screen, &room) != 0) return 0;
  if (!options.corner && options.width * 2 < room.w && options.height * 2 < room.h) {
    options.width = room.w * 3 / 4;
    options.height = room.h * 3 / 4;
  }
  if (options.width <= room.w && options.height + titleBar <= room.h) return options.isMaximized ? SDL_WINDOW_MAXIMIZED : 0;
  options.width = room.w * 4 / 5;  // once the player makes it smaller
  options.height = room.h * 4 / 5;
  return SDL_WINDOW_MAXIMIZED;
}

void Window::Open() {
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
  SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
  SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
  uint32_t place = FitOntoScreen() | (options.fullScreen ? uint32_t(SDL_WINDOW_FULLSCREEN_DESKTOP) : 0);
  uint32_t flags = SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | place;
  int x = options.corner ? int(options.corner->x) : SDL_WINDOWPOS_CENTERED,
      y = options.corner ? int(options.corner->y) : SDL_WINDOWPOS_CENTERED;
  window = SDL_CreateWindow(options.title.c_str(), x, y, options.width, options.height, flags);
  if (!window) throw std::runtime_error(std::string("The window can't be opened: ") + SDL_GetError());
  restored = options;
  SDL_SetWindowMinimumSize(window, leastWidth, leastHeight);
  ShowIcon();
  SDL_GL_GetDrawableSize(window, &options.width, &options.height);
}

void Window::ShowIcon() {
  if (options.icon.empty()) return;
  Bitmap icon = Bitmap::Load(options.icon);
  auto* surface =
      SDL_CreateRGBSurfaceWithFormatFrom(icon.pixels.data(), icon.width, icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(window, surface);
  SDL_FreeSurface(surface);
}

void Window::ToggleFullScreen() {
  options.fullScreen = !options.fullScreen;
  if (options.fullScreen) restored.isMaximized = SDL_GetWindowFlags(window) & SDL_WINDOW_MAXIMIZED;
  SDL_SetWindowFullscreen(window, options.fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
  if (!options.fullScreen && restored.isMaximized) SDL_MaximizeWindow(window);
}

Window::Options Window::Place() const {
  Options place = restored;
  uint32_t flags = window ? SDL_GetWindowFlags(window) : 0;
  place.fullScreen = options.fullScreen;
  if (!options.fullScreen) place.isMaximized = flags & SDL_WINDOW_MAXIMIZED;
  return place;
}

// Where the window comes back to from full screen.
void Window::NotePlace() {
  if (SDL_GetWindowFlags(window) & (SDL_WINDOW_MAXIMIZED | SDL_WINDOW_MINIMIZED | SDL_WINDOW_FULLSCREEN)) return;
  int x = 0, y = 0, titleBar = 0, edge = 0;
  SDL_GetWindowPosition(window, &x, &y);
  SDL_GetWindowBordersSize(window, &titleBar, &edge, nullptr, nullptr);
  SDL_GetWindowSize(window, &restored.width, &restored.height);
  restored.corner = Vector2(x - edge, y - titleBar);
}

void Window::MakeContext() {
  if (window) {
    // Asked for this, the driver tells when it has lost the context. Some refuse, and never tell.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_LOSE_CONTEXT);
    context = SDL_GL_CreateContext(window);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_RESET_NOTIFICATION, SDL_GL_CONTEXT_RESET_NO_NOTIFICATION);
    if (!context) context = SDL_GL_CreateContext(window);
    if (!context) throw std::runtime_error(std::string("OpenGL ES 3 is missing: ") + SDL_GetError());
    SDL_GL_SetSwapInterval(1);
  } else {
    display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    const int wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
    const int version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    EGLConfig config = nullptr;
    int count = 0;
    bool isMade = eglInitialize(display, nullptr, nullptr) && eglBindAPI(EGL_OPENGL_ES_API) &&
                  eglChooseConfig(display, wanted, &config, 1, &count) && count > 0;
    if (isMade) context = eglCreateContext(display, config, EGL_NO_CONTEXT, version);
    if (!context || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) {
      throw std::runtime_error("OpenGL ES 3 can't draw off screen here: Mesa's EGL drivers are missing");
    }
  }
  Graphics::Start();
  if (!window) surface = Texture::MakeTarget(options.width, options.height);
  Graphics::screen = surface.get();
}

void Window::DropContext() {
  if (!context) return;
  Graphics::screen = nullptr;
  surface = nullptr;
  Graphics::Stop();
  if (window) {
    SDL_GL_DeleteContext(context);
  } else {
    eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, EGL_NO_CONTEXT);
    eglDestroyContext(display, context);
    eglTerminate(display);
  }
  context = nullptr;
}

void Window::RebuildContext() {
  DropContext();
  MakeContext();
  Screen::OnResized().Raise();  // whoever keeps a picture of something draws it again
}

void Window::Resize(int width, int height) {
  if (window) return SDL_SetWindowSize(window, width, height);  // an event tells when it has happened
  options.width = width;
  options.height = height;
  surface = Texture::MakeTarget(width, height);
  Graphics::screen = surface.get();
  Screen::SetSize(width, height);
}

void Window::ComeToFront() {
  uint32_t flags = SDL_GetWindowFlags(window);
  if (flags & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
  if (flags & SDL_WINDOW_MINIMIZED && flags & SDL_WINDOW_MAXIMIZED) SDL_MaximizeWindow(window);
  SDL_RaiseWindow(window);
}

void Window::WaitForEvents(double seconds) {
  SDL_WaitEventTimeout(nullptr, int(seconds * 1000));
  TakeEvents();
}

void Window::TakeEvents() {
  SDL_Event event;
  while (SDL_PollEvent(&event)) {
    if (event.type == SDL_QUIT) OnQuitAsked.Raise();
    else if (event.type == SDL_KEYDOWN && event.key.keysym.sym == SDLK_F11 && window) ToggleFullScreen();
    else if (event.type == SDL_WINDOWEVENT) TakeWindowEvent(event.window);
    else OnInput.Raise(event);
  }
}

void Window::TakeWindowEvent(const SDL_WindowEvent& event) {
  auto pause = [this](bool to) {
    if (isPaused == to) return;
    isPaused = to;
    OnPauseChanged.Raise(to);
  };
  switch (event.event) {
    case SDL_WINDOWEVENT_MOVED: return NotePlace();
    case SDL_WINDOWEVENT_SIZE_CHANGED:
      NotePlace();
      SDL_GL_GetDrawableSize(window, &options.width, &options.height);
      return Screen::SetSize(options.width, options.height);
    case SDL_WINDOWEVENT_FOCUS_GAINED: return OnFocusChanged.Raise(true);
    case SDL_WINDOWEVENT_FOCUS_LOST: return OnFocusChanged.Raise(false);
    case SDL_WINDOWEVENT_MINIMIZED: return pause(true);
    case SDL_WINDOWEVENT_RESTORED: return pause(false);
  }
}

// The swap waits for the display. Where it doesn't, the game would draw as fast as the processor can.
void Window::KeepPace() {
  constexpr auto shortest = std::chrono::microseconds(15500);  // a display of 60 Hz is left alone
  auto now = std::chrono::steady_clock::now();
  if (now - lastFrame < shortest) std::this_thread::sleep_until(lastFrame + shortest);
  lastFrame = std::chrono::steady_clock::now();
}

void Window::Draw() {
  if (isPaused) return;
  static uint64_t frame = 0;
  if (Graphics::isUnwatched && frame++ % 10 != 0) return Graphics::EndFrame();  // what goes wrong while drawing still shows soon
  Graphics::isBlind = options.offScreen && !drawsUnseen;
  Screen::Draw();
  Graphics::isBlind = false;
  Graphics::EndFrame();
  if (!window) return;
  SDL_GL_SwapWindow(window);
  KeepPace();
  bool canTell = epoxy_has_gl_extension("GL_EXT_robustness");
  if (canTell && glGetGraphicsResetStatusEXT() != GL_NO_ERROR) RebuildContext();
}
