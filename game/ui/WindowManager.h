#pragma once
#include <deque>

#include "game/ui/BaseWindow.h"
#include "game/ui/WindowBack.h"

class Image;

// Opens every window of the game, by the path of its template:
//
//   Windows().Open<MessageWindow>({text, MessageWindow::Buttons::OK});
//   Windows().AddWindowToQueue("Prefabs/UI/Windows/Warehouse/WarehouseWindow");
//
// Windows lie on a stack. What may not open yet, because the game loads or a tutorial waits for another window, stands in a queue,
// and so does what has been queued while a window is open, while a GreatMoment lasts or while the player holds something. Only the head of
// the queue is ever considered: it holds back all behind it. A question about what he holds overtakes what waits for his hand.
class WindowManager : public Component {
 public:
  using InitAction = std::function<void(BaseWindow&)>;
  struct QueuedWindowData {
    std::string TemplatePath;
    InitAction OnInit;
    std::shared_ptr<const IWindowInitializer> WindowInitializer;
    bool IsForTop = false;  // it would have opened at once
    double TappedForAt = -1;
  };
  enum class Hand { Free, Full, Asking };  // Asking: the windows of now are about what he holds, and leave it to him

  Event<> OnCameraStop, OnCameraStart;  // a still picture stands for the city, or no longer
  Event<BaseWindow*> OnWindowOpeningStart, OnWindowOpened, OnWindowClosed;
  Event<BaseWindow*> OnActiveWindowChanged;  // the new top; null if no window is left
  Event<> OnLastWindowClosed;
  std::function<Hand()> PlayersHand = [] { return Hand::Free; };  // what he places or moves on the map

  Stream<Unit> LastWindowClosedObservable() { return StreamOf(this, &WindowManager::OnLastWindowClosed); }
  Stream<BaseWindow*> OnStartOpenObservable() { return StreamOf(this, &WindowManager::OnWindowOpeningStart); }
  Stream<BaseWindow*> WindowOpenedObservable() { return StreamOf(this, &WindowManager::OnWindowOpened); }
  Stream<Unit> NoWindowsInQueueOrOpenObservable();  // once: now, or when the last one has closed
  Stream<std::string> OnWindowOpenObservable();     // the paths of what is open, then of what opens
  Stream<std::string> EnqueredWindowObservable() const { return enqueuedWindowSubject; }
  ReadOnlyRxProperty<bool> NoWindowsInQueueOrOpenRxProperty() const { return noWindows; }

  void Init();
  void Dispose() { windowsQueue.clear(); }
  void OnLateUpdate() override;

  BaseWindow* CurrentWindow() const { return windowsStack.empty() ? nullptr : windowsStack.back().Window.Get(); }
  bool IsAnyWindowOpen() const { return !windowsStack.empty(); }
  bool IsAnyWindowInQueue() const { return !windowsQueue.empty(); }
  bool IsAnyWindowInQueueOrOpen() { return IsAnyWindowOpen() || TryOpenNextWindow(false); }
  BaseWindow* FindOpenWindow(const std::string& path) const;  // the lowest one
  bool IsWindowOpen(const std::string& path) const { return FindOpenWindow(path); }
  const QueuedWindowData* FindQueuedWindow(const std::string& path) const;
  bool IsWindowInQueue(const std::string& path) const { return FindQueuedWindow(path); }
  bool IsWindowInQueueOrOpen(const std::string& path) const { return IsWindowInQueue(path) || IsWindowOpen(path); }
  bool IsEntityWindowInQueueOrOpen(const std::string& path, int entityId) const;
  static bool CanOpenWindow(const std::string& path);
  static void RunReported(const std::function<void()>& call);  // for steps that must not stop at a fault of others

  // closeCurrent: the window on top closes, and this one opens when that begins.
  void OpenWindowOnTop(const std::string& path, InitAction initAction, bool closeCurrent = false);
  void OpenWindowOnTop(const std::string& path) { OpenWindowOnTop(path, false); }
  void OpenWindowOnTop(const std::string& path, std::same_as<bool> auto closeCurrent) {
    OpenWindowOnTop(path, InitAction([](BaseWindow& window) { window.Init(); }), closeCurrent);
  }
  void OpenWindowOnTop(std::shared_ptr<const IWindowInitializer> initializer);
  template <class TData>
  requires(!std::is_invocable_v<TData, BaseWindow&> && !std::is_base_of_v<BaseWindow, TData> &&
           !std::is_same_v<TData, bool>) void OpenWindowOnTop(const std::string& path, TData data, bool closeCurrent = false) {
    OpenWindowOnTop(path, InitWithData(path, std::move(data)), closeCurrent);
  }
  // What goes wrong in the action is reported, and the window opens all the same.
  template <class TWindow>
  requires std::is_base_of_v<BaseWindow, TWindow>
  void OpenWindowOnTop(const std::string& path, std::function<void(TWindow&)> action, bool closeCurrent = false) {
    std::function<void(TWindow&)> reported = [action = std::move(action)](TWindow& window) { RunReported([&] { action(window); }); };
    OpenWindowOnTop(path, InitTyped(path, std::move(reported)), closeCurrent);
  }
  // The window that this call opens, once it has opened.
  template <class TData>
  Stream<BaseWindow*> ObserveOpenWindowOnTop(const std::string& path, TData data, bool closeCurrent = false) {
    return Stream<BaseWindow*>([self = Ref(this), path, closeCurrent, init = InitWithData(path, std::move(data))](auto observer) {
      self->OpenWindowOnTop(path, InitAction([observer, init](BaseWindow& window) {
                              window.OnOpened.On(&window, [observer, opened = &window] {
                                observer.Hear(opened);
                                observer.Finish();
                              });
                              init(window);
                            }),
                            closeCurrent);
    });
  }

  // A window by its class, with the data that it takes: on top, or when it is its turn.
  template <class Window>
  void Open(typename Window::Data data, bool closeCurrent = false) {
    OpenWindowOnTop(std::string(Window::TEMPLATE_PATH), std::move(data), closeCurrent);
  }
  template <class Window>
  void Open() {
    OpenWindowOnTop(std::string(Window::TEMPLATE_PATH));
  }
  template <class Window>
  void Enqueue(typename Window::Data data) {
    AddWindowToQueue(std::string(Window::TEMPLATE_PATH), std::move(data));
  }

  // It opens at once if nothing stands in its way.
  void AddWindowToQueue(QueuedWindowData entry);
  void AddWindowToQueue(const std::string& path) {
    AddWindowToQueue(QueuedWindowData{path, [](BaseWindow& window) { window.Init(); }, nullptr});
  }
  void AddWindowToQueue(std::shared_ptr<const IWindowInitializer> initializer) { AddWindowToQueue(EntryOf(std::move(initializer))); }
  template <class TData>
  requires(!std::is_invocable_v<TData, BaseWindow&> && !std::is_base_of_v<BaseWindow, TData>) void AddWindowToQueue(const std::string& path,
                                                                                                                    TData data) {
    AddWindowToQueue(QueuedWindowData{path, InitWithData(path, std::move(data)), nullptr});
  }
  template <class TWindow>
  requires std::is_base_of_v<BaseWindow, TWindow>
  void AddWindowToQueue(const std::string& path, std::function<void(TWindow&)> action) {
    AddWindowToQueue(QueuedWindowData{path, InitTyped(path, std::move(action)), nullptr});
  }

  bool TryOpenNextWindow(bool shouldOpen);  // whether the head of the queue may open now
  void ShowWindowsInQueue();                // the game has loaded
  BaseWindow* OpenWindowFromStackOrQueue(const std::string& path);
  void CloseAllWindows(std::function<void()> callback = {});
  void OnClickFreeZone();

  void RefreshBackground();  // a window has come, gone or changed its state

  template <class Fields>
  void Describe(Fields& f) {
    f("windowBack", windowBack, Required);
    f("still", still, Required);
  }

 private:
  struct OpenedWindowData {
    std::string TemplatePath;
    Ref<BaseWindow> Window;
    std::vector<std::function<void()>> successors;  // open in its place
  };
  using Stack = std::vector<OpenedWindowData>;

  static QueuedWindowData EntryOf(std::shared_ptr<const IWindowInitializer> initializer);
  template <class TData>
  static InitAction InitWithData(const std::string& path, TData data) {
    return [path, data = std::move(data)](BaseWindow& window) {
      auto* typed = dynamic_cast<IWindowFromData<TData>*>(&window);
      if (!typed) RefuseWindowData(path, window, typeid(TData));
      typed->Init(data);
    };
  }
  template <class TWindow>
  static InitAction InitTyped(const std::string& path, std::function<void(TWindow&)> action) {
    return [path, action = std::move(action)](BaseWindow& window) {
      auto* typed = dynamic_cast<TWindow*>(&window);
      if (!typed) RefuseWindowData(path, window, typeid(TWindow));
      action(*typed);
    };
  }
  void SubOpen(Ref<BaseWindow> window, const std::string& path, const InitAction& initAction);
  bool MustWait(const QueuedWindowData& entry) const;
  void OpenQueued(std::deque<QueuedWindowData>::iterator queued);
  void SetActiveWindow(BaseWindow* window);
  void SetBackgroundIndex();
  void OnStartClose(BaseWindow& window);
  void OnClosed(BaseWindow& window);
  Stack::iterator EntryOf(const BaseWindow& window);
  void StopCamera(float blurRadius);
  void StartCamera();
  void OnScreenResized();
  void OnBackButtonEvent();
  void OnEnterKey();
  void RefreshNoWindows() { noWindows.Next(!IsAnyWindowInQueueOrOpen()); }

  std::deque<QueuedWindowData> windowsQueue;
  bool hasQueueWaited = false;
  Stack windowsStack;  // the top comes last
  Subject<std::string> enqueuedWindowSubject;
  BehaviourSubject<bool> noWindows{false};
  Ref<WindowBack> windowBack;
  Ref<Image> still;
  std::shared_ptr<Texture> screenshot;  // of the city, as long as it stands still
  float stillBlur = 0;
};

WindowManager& Windows();  // of this session
