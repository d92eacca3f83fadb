#pragma once
#include <any>

#include "engine/animate/AnimationStates.h"
#include "engine/base/Streams.h"
#include "engine/base/TypeName.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Button.h"
#include "engine/ui/CanvasGroup.h"
#include "game/assets/AudioClipType.h"
#include "game/ui/TutorialLock.h"

class IWindowStep;
class WindowManager;
enum class TutorialStepInfo;

enum class WindowState { Opening, Opened, Closing, Closed };

// How much of the HUD a window leaves to be seen.
enum class HudState { OnlyTop, Show, OnlyTopNoExp, Hide };
constexpr auto NamesOf(HudState) {
  using enum HudState;
  return Names<HudState>({{"OnlyTop", OnlyTop}, {"Show", Show}, {"OnlyTopNoExp", OnlyTopNoExp}, {"Hide", Hide}});
}

// The root of every window. Only the window manager opens and destroys one; anybody may close it.
//
// The states "Open" and "Close" of its animation, if it has one, call OnAppeared and OnCloseAnimationEvent at their end.
class BaseWindow : public Component {
 public:
  static constexpr const char* TRIGGER_OPEN = "Open";
  static constexpr const char* TRIGGER_CLOSE = "Close";

  Event<> OnStartOpen, OnOpened, OnStartClose, OnClosed;

  AudioClipType OpenSound = AudioClipType::WindowOpen;
  AudioClipType CloseSound = AudioClipType::WindowClose;
  bool CloseOnClickFree = true;  // a tap outside and the back key close it
  bool StopScene = false;        // a still picture takes the place of the city
  float sceneBlurRadius = 0;     // of that picture, in pixels
  bool BackgroundFade = true;    // the city behind it is dimmed
  SpriteHandle customBackgroundSprite;
  bool analyticsEnabled = false;
  ::HudState HudState = ::HudState::OnlyTop;

  Stream<Unit> StartCloseObservable();  // at once if it is closing already

  WindowState State() const { return state; }
  bool IsOpeningOrOpened() const { return state == WindowState::Opening || state == WindowState::Opened; }

  void Open(WindowManager& windowManager, const std::function<void(BaseWindow&)>& initAction);
  virtual void Close() { Close(false); }
  void CloseByTap() { Close(); }
  void Close(bool tryCloseWithoutAnim);  // one that still opens closes as soon as it has opened
  virtual void TryClose();               // the back key
  bool CanClose() const;
  void CheatFinishOpen();  // without waiting for its animation
  void SetCloseOnClickFreeDelayed(bool value);

  virtual void Init();
  virtual void WindowComeDown() {}   // another one opens over it
  virtual void WindowComeOnTop() {}  // and has gone
  virtual void OnClose() {}

  // A window that a tutorial leads through points at what the player shall do there.
  virtual void SetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative);
  virtual void UnSetTutorial(IWindowStep& step, int id, TutorialStepInfo alternative);

  // Called by the animation.
  void OnAppeared();
  void OnCloseAnimationEvent();

  void OnCreate() override;
  void OnEnable() override;
  void OnDestroy() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("openSound", OpenSound);
    f("closeSound", CloseSound);
    f("closeOnClickFree", CloseOnClickFree);
    f("stopScene", StopScene);
    f("sceneBlurRadius", sceneBlurRadius);
    f("backgroundFade", BackgroundFade);
    f("customBackgroundSprite", customBackgroundSprite);
    f("analyticsEnabled", analyticsEnabled);
    f("hudState", HudState);
    f("buttons", Buttons);
  }

 protected:
  virtual const char* TriggerOpen() const { return TRIGGER_OPEN; }
  virtual const char* TriggerClose() const { return TRIGGER_CLOSE; }
  virtual void PlayCloseSound();

  TutorialLockHelper tutorialLock{*this};
  std::vector<Ref<Button>> Buttons;  // lose what was bound to them before, when the window gets its data

 private:
  void SetState(WindowState to);
  void Opened();
  void CloseInternal();
  Routine SetCloseOnClickFreeLater(bool value);
  void SetBlocksRaycasts(bool to) {
    if (canvasGroup) canvasGroup->SetBlocksRaycasts(to);
  }
  void CheckAnimation();

  WindowState state = WindowState::Closed;
  bool closeOnOpened = false;
  Ref<WindowManager> manager;
  Ref<CanvasGroup> canvasGroup;
  Ref<AnimationStates> animator;
};

// A window that can be given data of this type.
template <class T>
class IWindowFromData {
 public:
  virtual void Init(T data) = 0;

 protected:
  ~IWindowFromData() = default;
};

// A window was opened with what it can't take.
[[noreturn]] void RefuseWindowData(const std::string& path, const BaseWindow& window, const std::type_info& wanted);

// The base of windows that are opened with data:
//
//   class BankWindow : public DataWindow<BankWindow::Data> { void Init(Data data) override; };
//   windows.Open<BankWindow>({BankType::Cash});
template <class T>
class DataWindow : public BaseWindow, public IWindowFromData<T> {
 public:
  using Data = T;

  using BaseWindow::Init;
  void Init(T) override { Init(); }
};

// The base of windows that answer. Whoever opens one puts a function into the data's OnResult and hears exactly once, when the window has
// gone: what Answer() said, or `ifClosed` if it was closed, or failed, without:
//
//   class CityNameWindow : public AnsweringWindow<CityNameData, false> {...};
template <class T, auto ifClosed>
class AnsweringWindow : public DataWindow<T> {
 public:
  using Result = decltype(ifClosed);

  void Init(T given) override {
    data = std::move(given);
    BaseWindow::Init();
  }
  void OnClose() override { Tell(); }

 protected:
  void Answer(Result to) {
    result = to;
    this->Close();
  }
  // Before the window has gone, for those who needn't wait for that.
  void Tell() {
    if (auto onResult = std::exchange(data.OnResult, nullptr)) onResult(result);
  }

  T data;
  Result result = ifClosed;
};

// Data that knows its window.
class IWindowInitializer {
 public:
  virtual ~IWindowInitializer() = default;
  virtual const std::string& TemplatePath() const = 0;
  virtual void Init(BaseWindow& window) const = 0;
};

// Data and windows about one entity.
class IEntityWindowInitializer : public IWindowInitializer {
 public:
  virtual int EntityId() const = 0;
};
class IEntityWindow {
 public:
  virtual int EntityId() const = 0;

 protected:
  ~IEntityWindow() = default;
};

// The base of such data; T is the derived record itself.
template <class T>
class DefaultWindowInitializer : public IWindowInitializer {
 public:
  explicit DefaultWindowInitializer(std::string templatePath) : templatePath(std::move(templatePath)) {}

  const std::string& TemplatePath() const override { return templatePath; }
  void Init(BaseWindow& window) const override {
    auto* typed = dynamic_cast<IWindowFromData<T>*>(&window);
    if (!typed) RefuseWindowData(templatePath, window, typeid(T));
    typed->Init(static_cast<const T&>(*this));
  }

 private:
  std::string templatePath;
};

// A window whose parts are widgets that find their data by themselves.
class IOwner {
 public:
  virtual void CloseOwner() = 0;
  template <class T>
  T GetModel() const {
    if (auto* model = std::any_cast<T>(&Model())) return *model;
    throw std::logic_error("not implemented: " + NameOfType(typeid(T)));
  }

 protected:
  ~IOwner() = default;
  virtual const std::any& Model() const = 0;
};
class IOwnedWidget {
 public:
  virtual void Init(IOwner& owner) = 0;

 protected:
  ~IOwnedWidget() = default;
};

void InitOwnedWidgets(BaseWindow& window, IOwner& owner);

template <class T>
class ComponentWindow : public DataWindow<T>, public IOwner {
 public:
  void Init(T data) override {
    windowData = std::move(data);
    BaseWindow::Init();
    InitOwnedWidgets(*this, *this);
  }
  void CloseOwner() override { this->Close(); }

 protected:
  const std::any& Model() const override { return windowData; }

 private:
  std::any windowData;
};
