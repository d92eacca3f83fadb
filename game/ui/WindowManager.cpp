/*
 * Keeps the open windows in a stack and those that have to wait in a queue. A request either opens
 * at once, through OpenWindowOnTop and SubOpen, or is queued while a tutorial, a journey, loading
 * or the player's own doings forbid it. A window reports back through its events: when it starts
 * to close it leaves the stack, and its successors, the window below or the queue take over; when
 * it has closed, its place is destroyed. Along with the stack go the dimming layer and a still
 * picture that stands in for the map camera.
 */
#include "game/ui/WindowManager.h"

#include <ranges>

#include "engine/draw/Graphics.h"
#include "engine/draw/Window.h"
#include "engine/input/EventSystem.h"
#include "engine/input/Input.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "game/assets/ResourcesManager.h"
#include "game/base/MainController.h"
#include "game/ui/BackKey.h"
#include "game/ui/ExtButton.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/ITutorials.h"
#include "game/ui/JourneyScreen.h"
#include "game/ui/MessageController.h"
#include "game/ui/MessageWindow.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

// In unscaled seconds; OnClickFreeZone ignores taps for one second after it. With -1 as the start,
// taps count from time 0 on.
double openedByItselfAt = -1;

// Whoever taps right when it has opened hasn't seen it yet, whatever he taps.
WindowManager::InitAction Unasked(WindowManager::InitAction init) {
  return [init = std::move(init)](BaseWindow& window) {
    // Subscribed before init runs, so it is in place even if init fails.
    window.OnOpened.On(&window, &EventSystem::IgnoreTapsForNow);
    init(window);
  };
}

bool IsLoading() {
  auto main = MainController::Instance();
  return JourneyScreen::IsUp || (main && main->IsLoading());
}

}  // namespace

WindowManager& Windows() { return UIController::Instance()->WindowManager(); }

void WindowManager::Init() {
  Input::OnBackKey().On(this, &WindowManager::OnBackButtonEvent);
  Frame::At(Frame::Phase::BackKey).On(this, &WindowManager::OnEnterKey);
  Screen::OnResized().On(this, &WindowManager::OnScreenResized);
  OnLastWindowClosed.On(this, &WindowManager::RefreshNoWindows);
  OnWindowOpeningStart.On(this, [this](BaseWindow*) {
    if (auto messages = MessageController::Instance()) messages->EndMessagesOverWindows();
    RefreshNoWindows();
  });
  MainController::Instance()->OnGameLoaded.On(this, &WindowManager::RefreshNoWindows);
}

BaseWindow* WindowManager::FindOpenWindow(const std::string& path) const {
  auto found = std::ranges::find(windowsStack, path, &OpenedWindowData::TemplatePath);
  // With several windows of the same path this finds the lowest one.
  return found == windowsStack.end() ? nullptr : found->Window.Get();
}

const WindowManager::QueuedWindowData* WindowManager::FindQueuedWindow(const std::string& path) const {
  auto found = std::ranges::find(windowsQueue, path, &QueuedWindowData::TemplatePath);
  // Points into the queue, so it holds only until the queue changes.
  return found == windowsQueue.end() ? nullptr : &*found;
}

bool WindowManager::IsEntityWindowInQueueOrOpen(const std::string& path, int entityId) const {
  if (auto* queued = FindQueuedWindow(path)) {
    // An entry that was queued with a bare action has no initializer. The cast then gives null,
    // and such an entry never counts as the entity's window.
    auto* initializer = dynamic_cast<const IEntityWindowInitializer*>(queued->WindowInitializer.get());
    if (initializer && initializer->EntityId() == entityId) return true;
  }
  auto* window = dynamic_cast<IEntityWindow*>(FindOpenWindow(path));
  return window && window->EntityId() == entityId;
}

bool WindowManager::CanOpenWindow(const std::string& path) {
  if (IsLoading()) return false;
  auto& tutorials = ITutorials::Current();
  // During a tutorial only the window that it expects next may open.
  return !tutorials.IsActive() || tutorials.IsThisNextWindow(path);
}

// Keeps a failure in a window or a listener from cutting short the steps of the caller: it is
// reported, and the caller goes on.
void WindowManager::RunReported(const std::function<void()>& call) {
  try {
    call();
  } catch (...) {
    Report::Error(std::current_exception());
  }
}

WindowManager::QueuedWindowData WindowManager::EntryOf(std::shared_ptr<const IWindowInitializer> initializer) {
  // The action holds the initializer, too, so it lives as long as any copy of the action, even
  // after the entry has gone.
  return {initializer->TemplatePath(), [initializer](BaseWindow& window) { initializer->Init(window); }, initializer};
}

void WindowManager::OpenWindowOnTop(std::shared_ptr<const IWindowInitializer> initializer) {
  auto entry = EntryOf(std::move(initializer));
  // Marked before the check, so that the entry keeps its rank in the queue, where MustWait is
  // milder with it.
  entry.IsForTop = true;
  if (!CanOpenWindow(entry.TemplatePath)) return AddWindowToQueue(std::move(entry));
  OpenWindowOnTop(entry.TemplatePath, entry.OnInit);
}

void WindowManager::OpenWindowOnTop(const std::string& path, InitAction initAction, bool closeCurrent) {
  if (!CanOpenWindow(path)) return AddWindowToQueue(QueuedWindowData{path, std::move(initAction), nullptr, true});

  auto& place = WindowPlace::AddTo(UIController::Instance()->UI());
  auto* object = ResourcesManager::Instance()->TryInstantiateTemplate(place.Find<WindowPlace>()->TemplateFor(path), &place);
  Ref<BaseWindow> window = object ? object->Find<BaseWindow>() : nullptr;
  if (!window) {
    // Nothing has reached the stack yet, so removing the place at once undoes all that was done so
    // far.
    place.DestroyNow();
    throw IOException("there is no window " + path);
  }
  // "a/b/Shop" becomes "Shop". Without a slash rfind gives npos, npos + 1 is 0, and the whole path
  // stays.
  object->name = path.substr(path.rfind('/') + 1);  // as statistics and scripts know it
  WindowPlace::Of(*window).Hold(*window);

  BaseWindow* current = CurrentWindow();
  if (closeCurrent && current) {
    object->SetActive(false);
    // The new window is ready but hidden. OnStartClose runs this once the current one has left the
    // stack, so the two never stand in it together.
    windowsStack.back().successors.push_back([this, window, path, initAction] { SubOpen(window, path, initAction); });
    return current->Close();
  }
  if (current) current->WindowComeDown();
  SubOpen(window, path, initAction);
}

void WindowManager::SubOpen(Ref<BaseWindow> window, const std::string& path, const InitAction& initAction) {
  // No tap ended in this frame, so the player didn't ask for the window, and his next tap beside
  // it may be meant for something else.
  if (!Input::WasReleased()) openedByItselfAt = FrameTime::Unscaled();
  windowsStack.push_back({path, window, {}});
  // The place has to be on top, and the window in the stack, before SetBackgroundIndex works out
  // where the dimming belongs.
  WindowPlace::Of(*window).Object().SetAsLastSibling();
  SetBackgroundIndex();
  window->OnStartOpen.On(this, [this, opened = window.Get()] { OnWindowOpeningStart.Raise(opened); });
  window->OnOpened.On(this, [this, opened = window.Get()] { OnWindowOpened.Raise(opened); });
  window->OnStartClose.On(this, [this, opened = window.Get()] { OnStartClose(*opened); });
  window->OnClosed.On(this, [this, opened = window.Get()] { OnClosed(*opened); });
  // Comes before Open, so that the window is active when it starts to open.
  SetActiveWindow(window.Get());
  try {
    window->Open(*this, initAction);
  } catch (...) {
    Report::Error(std::current_exception());
    // The failed opening may have destroyed the window already, hence the check.
    if (window) window->Object().DestroyNow();  // which closes it
  }
}

// What opens by itself would cover a great moment, or take from the player what he holds.
bool WindowManager::MustWait(const QueuedWindowData& entry) const {
  Hand hand = PlayersHand();
  // A great moment or a full hand holds back all entries; a hand that is only asking lets through
  // those meant for the top.
  return GreatMoment::IsOn() || hand == Hand::Full || (hand == Hand::Asking && !entry.IsForTop);
}

void WindowManager::OnLateUpdate() {
  // The flag is cleared only when no window is open. If the entries still have to wait,
  // TryOpenNextWindow sets it again, and the next frame tries anew.
  if (!IsAnyWindowOpen() && std::exchange(hasQueueWaited, false)) TryOpenNextWindow(true);
}

// What the player taps for opens at once.
void WindowManager::AddWindowToQueue(QueuedWindowData entry) {
  bool isTappedFor = Input::WasReleased(), mustWait = MustWait(entry) && !isTappedFor;
  // Includes what CanOpenWindow asks for. Otherwise OpenWindowOnTop would send the entry straight
  // back here, without end.
  if (!mustWait && !IsAnyWindowOpen() && !ITutorials::Current().IsActive() && !IsLoading()) {
    return OpenWindowOnTop(entry.TemplatePath, isTappedFor ? entry.OnInit : Unasked(entry.OnInit));
  }
  hasQueueWaited |= mustWait;
  if (isTappedFor) entry.TappedForAt = FrameTime::Unscaled();
  // Copied because the entry is moved away before the listeners hear of it.
  std::string path = entry.TemplatePath;
  windowsQueue.push_back(std::move(entry));
  enqueuedWindowSubject.Next(path);
}

bool WindowManager::TryOpenNextWindow(bool shouldOpen) {
  if (windowsQueue.empty() || UIController::IsApplicationQuitting()) return false;
  // An entry that must wait doesn't block those behind it: the first one that is free to open is
  // taken.
  auto next = std::ranges::find_if(windowsQueue, [this](auto& entry) { return !MustWait(entry); });
  if (next == windowsQueue.end()) {
    hasQueueWaited |= shouldOpen;
    return false;
  }
  auto& tutorials = ITutorials::Current();
  // A running tutorial lets only its own next window through; tutorials that are still waiting
  // come before any window.
  bool mayOpen = tutorials.IsActive() ? tutorials.IsThisNextWindow(next->TemplatePath) : !tutorials.IsTutorsInQuery();
  if (IsLoading() || !mayOpen) return false;  // on a journey it would only join the queue again
  // With shouldOpen false this is only a question: would a window open now? OnClosed asks it
  // before it starts the camera.
  if (!shouldOpen) return true;
  OpenQueued(next);
  // If the window failed to open, none is open now. Its entry has left the queue, so the next
  // round looks at the others.
  return IsAnyWindowOpen() || TryOpenNextWindow(true);
}

void WindowManager::ShowWindowsInQueue() {
  // Goes strictly from the front and, unlike TryOpenNextWindow, doesn't ask MustWait.
  while (!windowsQueue.empty() && !IsAnyWindowOpen() && CanOpenWindow(windowsQueue.front().TemplatePath)) {
    OpenQueued(windowsQueue.begin());
  }
}

// Nobody waits for it here, and one that can't open must not hold back the others. It opens by itself, also at the tap that has closed the one
// before it, unless the tap was for this one and only ended the way there.
void WindowManager::OpenQueued(std::deque<QueuedWindowData>::iterator queued) {
  auto entry = std::move(*queued);
  // Taken out before it opens, since opening may queue further windows, which would make the
  // iterator invalid.
  windowsQueue.erase(queued);
  // If the tap was at 5.00, opening at 5.05 still counts as the player's wish; at 5.20 the window
  // opens by itself.
  bool isTappedFor = FrameTime::Unscaled() - entry.TappedForAt < 0.1;
  if (!isTappedFor) openedByItselfAt = FrameTime::Unscaled();
  RunReported([&] { OpenWindowOnTop(entry.TemplatePath, isTappedFor ? entry.OnInit : Unasked(entry.OnInit)); });
}

void WindowManager::SetActiveWindow(BaseWindow* window) {
  if (window) {
    window->Object().SetActive(true);
    if (window->StopScene) StopCamera(window->sceneBlurRadius);
    else if (windowsStack.size() == 1) StartCamera();
    // Plain windows take turns; they come back under one that dims.
    for (auto& below : windowsStack) {
      if (below.Window == window || !below.Window) continue;
      // Goes from the bottom up to the first window that dims, which itself is left as it is. With
      // plain A and B below, a plain C hides both, and a dimming C shows both behind it.
      if (below.Window->BackgroundFade) break;
      below.Window->Object().SetActive(window->BackgroundFade);
    }
  }
  // With no window left the old picture stays, so it doesn't vanish while the layer fades out.
  if (window) windowBack->SetPicture(window->customBackgroundSprite);
  RefreshBackground();
  OnActiveWindowChanged.Raise(window);
}

void WindowManager::RefreshBackground() {
  bool isDimming = std::ranges::any_of(windowsStack, [](auto& entry) { return entry.Window && entry.Window->BackgroundFade; });
  if (windowsStack.empty()) windowBack->Hide();
  else windowBack->Show(isDimming);
  BaseWindow* top = CurrentWindow();
  // While the top window is still opening or closing, taps beside it do nothing.
  windowBack->Interactable(top && top->State() == WindowState::Opened);
}

// Right under the topmost window that dims what is behind it, or under all if none does.
void WindowManager::SetBackgroundIndex() {
  BaseWindow* over = nullptr;
  for (auto& entry : windowsStack) {
    // The lowest window is taken first, and then each dimming one above it replaces it. Of plain
    // A, dimming B and plain C this leaves B; of plain ones alone, the lowest.
    if (entry.Window && (!over || entry.Window->BackgroundFade)) over = entry.Window.Get();
  }
  if (!over) return;
  int above = WindowPlace::Of(*over).Object().SiblingIndex(), own = windowBack->Object().SiblingIndex();
  // Moving the layer away from below shifts the window down by one. With the layer at 2 and the
  // window at 5, it goes to 4, and the window stays right above. With the layer at 7 it goes to 5
  // and pushes the window to 6.
  windowBack->Object().SetSiblingIndex(own < above ? above - 1 : above);
}

WindowManager::Stack::iterator WindowManager::EntryOf(const BaseWindow& window) {
  // Compares the windows themselves, as the same path can be open more than once.
  return std::ranges::find_if(windowsStack, [&](auto& entry) { return entry.Window == &window; });
}

void WindowManager::OnStartClose(BaseWindow& window) {
  auto entry = EntryOf(window);
  if (entry == windowsStack.end()) return;
  // Has to be found out before the entry is erased; the same goes for the successors, which would
  // be lost with it.
  bool wasTop = &*entry == &windowsStack.back();
  auto successors = std::move(entry->successors);
  windowsStack.erase(entry);
  if (!successors.empty()) {
    if (window.BackgroundFade) SetBackgroundIndex();
    // The successors take the place of the window, so the one below isn't brought up in between
    // and the queue isn't asked.
    for (auto& open : successors) open();
    return;
  }
  if (!wasTop) return RefreshBackground();

  EventSystem::IgnoreSecondTap();  // it would close the window below, too, or reach the city
  if (BaseWindow* top = CurrentWindow()) {
    if (window.BackgroundFade) SetBackgroundIndex();
    // Even if this fails, the window below must still be made active.
    RunReported([&] { top->WindowComeOnTop(); });
    SetActiveWindow(top);
  } else if (!TryOpenNextWindow(true)) {
    SetActiveWindow(nullptr);
  }
}

void WindowManager::OnClosed(BaseWindow& window) {
  window.Object().SetActive(false);
  WindowPlace::Of(window).Object().Destroy();
  // If a queued window is about to follow, the city stays still, which spares it a short start in
  // between.
  if (!IsAnyWindowOpen() && !TryOpenNextWindow(false)) StartCamera();
  else SetBackgroundIndex();
  // Listeners may open a window, or close further ones. So the last window counts as closed only
  // if none was open both before and after they were told.
  bool wasLast = !IsAnyWindowOpen();
  RunReported([&] { OnWindowClosed.Raise(&window); });
  if (wasLast && !IsAnyWindowOpen()) OnLastWindowClosed.Raise();
}

// The city stands still and need not be drawn while its picture stands for it. Where nobody watches, that is empty until somebody does.
void WindowManager::StopCamera(float blurRadius) {
  auto camera = UIController::Instance()->MapCamera();
  if (!camera) return;
  // The screenshot also serves as the sign that the camera stands still. A second window that
  // stops it reuses the same picture and only changes the blur.
  bool isFirst = !screenshot, isSeen = !Graphics::isUnwatched;
  if (isFirst) {
    screenshot = isSeen ? Texture::MakeTarget(Screen::Width(), Screen::Height()) : Texture::MakeTarget(1, 1);
    if (isSeen) camera->RenderOnce(*screenshot);
  }
  stillBlur = blurRadius;
  still->SetSprite(Sprite::Whole(isSeen && blurRadius > 0 ? Graphics::Blurred(*screenshot, blurRadius) : screenshot));
  // OnCameraStop is raised once for each stop, so that it pairs with OnCameraStart.
  if (!isFirst) return;
  still->Object().SetActive(true);
  camera->SetEnabled(false);
  OnCameraStop.Raise();
}

// The picture is taken again, with all that hides while the city stands still.
void WindowManager::OnScreenResized() {
  if (!screenshot) return;
  // Drops the picture of the old size, so that StopCamera takes a new one. Listeners hear a start
  // and a stop.
  StartCamera();
  StopCamera(stillBlur);
}

void WindowManager::StartCamera() {
  // Does nothing if the camera isn't stopped, so it may be called at any time.
  if (!std::exchange(screenshot, nullptr)) return;
  still->Object().SetActive(false);
  still->SetSprite({});
  if (auto camera = UIController::Instance()->MapCamera()) camera->SetEnabled(true);
  OnCameraStart.Raise();
}

BaseWindow* WindowManager::OpenWindowFromStackOrQueue(const std::string& path) {
  if (!windowsStack.empty() && windowsStack.back().TemplatePath == path) return CurrentWindow();
  auto open = std::ranges::find(windowsStack, path, &OpenedWindowData::TemplatePath);
  if (open != windowsStack.end()) {
    CurrentWindow()->Object().SetActive(false);
    // Brings the window to the top and keeps the order of the others: from A, B, C with A wanted
    // it makes B, C, A. The old top is hidden before, while CurrentWindow still means it.
    std::rotate(open, open + 1, windowsStack.end());
    CurrentWindow()->Object().SetActive(true);
    return CurrentWindow();
  }
  auto queued = std::ranges::find(windowsQueue, path, &QueuedWindowData::TemplatePath);
  if (queued == windowsQueue.end()) return nullptr;
  auto entry = std::move(*queued);
  windowsQueue.erase(queued);
  // If it can't open now, it joins the end of the queue, and the result is whatever window is on
  // top, or null.
  if (CanOpenWindow(path)) OpenWindowOnTop(path, entry.OnInit);
  else AddWindowToQueue(std::move(entry));
  return CurrentWindow();
}

void WindowManager::CloseAllWindows(std::function<void()> callback) {
  if (!IsAnyWindowOpen()) {
    if (callback) callback();
    return;
  }
  // A window that opens meanwhile out of the queue goes the same way.
  auto closing = std::make_shared<Subscription>(OnWindowClosed.On(this, [this](BaseWindow*) {
    if (BaseWindow* next = CurrentWindow()) next->Close(true);
  }));
  // Subscribed before the first Close, in case that already closes the last window.
  LastWindowClosedObservable().First().On(this, [closing, callback] {
    closing->End();
    if (callback) callback();
  });
  CurrentWindow()->Close(true);
}

void WindowManager::OnClickFreeZone() {
  // Opened at 10.0, a window ignores a tap beside it at 10.6 and takes one from 11.0 on.
  if (FrameTime::Unscaled() - openedByItselfAt < 1) return;  // the tap was meant for what the window has just covered
  BaseWindow* window = CurrentWindow();
  if (window && window->CloseOnClickFree) window->Close();
}

void WindowManager::OnEnterKey() {
  BaseWindow* window = CurrentWindow();
  if (!window || IsLoading() || !Input::WasPressed(Key::Enter)) return;
  std::vector<ExtButton*> buttons = window->Object().FindAllInChildren<ExtButton>();
  std::erase_if(buttons, [](auto* button) {
    return !button->TakesEnter() || !button->IsOn() || !button->Object().IsActiveInTree() || !button->IsInteractable();
  });
  // Enter works only if exactly one button can take it; with two it would be unclear which is
  // meant.
  if (buttons.size() == 1) buttons.front()->Click();
}

void WindowManager::OnBackButtonEvent() {
  // The key leads to the question about leaving only if no window is open or queued, no tutorial
  // runs and nobody else has answered it.
  if (IsLoading() || IsAnyWindowInQueueOrOpen() || ITutorials::Current().IsActive() || BackKey::IsAnswered()) return;
  MessageWindow::Data question;
  question.LabelKey = "#GAME_EXIT";
  question.Buttons = MessageWindow::Buttons::YES_NO;
  question.PrefersNo = true;
  question.OnResult = Callback<bool>::OfValues([](bool leaves) {
    if (leaves && Window::Current()) Window::Current()->OnQuitAsked.Raise();
  });
  OpenWindowOnTop(MessageWindow::TEMPLATE_PATH, std::move(question));
}

Stream<Unit> WindowManager::NoWindowsInQueueOrOpenObservable() {
  // Looks at the windows when somebody connects, not when the stream is made. If there are none by
  // then, the observer hears at once; else when the last one has closed.
  return Stream<Unit>([self = Ref(this)](Observer<Unit> observer) {
    auto now = Stream<Unit>::From({Unit()});
    (self->IsAnyWindowInQueueOrOpen() ? self->LastWindowClosedObservable().First() : now).Connect(observer);
  });
}

Stream<std::string> WindowManager::OnWindowOpenObservable() {
  return Stream<std::string>([self = Ref(this)](Observer<std::string> observer) {
    // Goes through a copy, as an observer may open or close windows while it listens. After those
    // already open, it hears of each new one as it starts to open.
    for (auto& entry : Stack(self->windowsStack)) observer.Hear(entry.TemplatePath);
    self->OnStartOpenObservable().On(self.Get(), [self, observer](BaseWindow* window) {
      auto entry = self->EntryOf(*window);
      if (entry != self->windowsStack.end()) observer.Hear(entry->TemplatePath);
    });
  });
}
