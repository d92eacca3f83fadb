/*
 * Drives a WindowManager on a small stage built from JSON and checks which windows open, in what
 * order their events come, and how the queue, tutorials, the back key, the background, the HUD and
 * messages bear on each other. The fixture serves window templates from a bundle made in memory
 * and writes the manager's events into one string, the story, which many tests compare as a whole.
 * Frames run only when a test steps them, so an animation or a delay has to be waited for by hand.
 */
#include "game/ui/WindowManager.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "app/parts/RegisterAll.h"
#include "engine/files/Bundle.h"
#include "engine/input/EventSystem.h"
#include "engine/scene/Frame.h"
#include "engine/scene/World.h"
#include "game/assets/AssetPlace.h"
#include "game/assets/BundleManager.h"
#include "game/assets/ResourcesManager.h"
#include "game/ui/GreatMoment.h"
#include "game/ui/HudBase.h"
#include "game/ui/ITutorials.h"
#include "game/ui/MessageController.h"
#include "game/ui/OpenPanel.h"
#include "game/ui/PatientBubble.h"
#include "game/ui/TooltipMessage.h"
#include "game/ui/UIController.h"
#include "game/ui/WindowPlace.h"

namespace {

// Answers for the tutorials with whatever a test has put in its fields. By default no tutorial is
// active or waiting, so nothing is held back until a test changes that.
struct Tutorials : ITutorials {
  bool isActive = false, waitsInQueue = false;
  std::string next;

  bool IsActive() const override { return isActive; }
  bool IsThisNextWindow(const std::string& path) const override { return path == next; }
  bool IsTutorsInQuery() const override { return waitsInQueue; }
};

// One Layer object fills four roles of the controller. Windows is the UI object below which the
// tests add their own buttons and panels.
constexpr const char* stage = R"({"components": {"RectTransform": {}, "Canvas": {},
    "UIController": {"canvas": "", "ui": "Windows", "windowManager": "", "overMap": "Layer", "actionTooltips": "Layer", "loadingScreen": "Layer",
                     "bundleLoadLayer": "Layer"},
    "WindowManager": {"windowBack": "Windows/Back", "still": "Still"}, "MessageController": {}},
  "children": [{"name": "Layer", "components": {"RectTransform": {}}},
               {"name": "Still", "active": false, "components": {"RectTransform": {}, "Image": {}}},
               {"name": "Windows", "components": {"RectTransform": {"anchors": "fill", "size": [0, 0]}},
                "children": [{"name": "Back", "components": {"RectTransform": {}, "CanvasGroup": {}, "WindowBack": {}}}]}]})";

// The HUD test finds the two panels by these child names and reads whether they are active, so the
// names must agree in both places.
constexpr const char* hud = R"({"components": {"RectTransform": {}, "HudBase": {"topPanel": "Top", "bottomPanel": "Bottom"}},
    "children": [{"name": "Top", "components": {"RectTransform": {}}}, {"name": "Bottom", "components": {"RectTransform": {}}}]})";

// The size of 300 by 60 matters to the test that puts messages into the corners, where a message
// this wide would stick out if nothing moved it.
constexpr const char* message =
    R"({"components": {"RectTransform": {"size": [300, 60]}, "PictureMessage": {"label": "Text", "image": "Image"}},
    "children": [{"name": "Text", "components": {"Label": {}}}, {"name": "Image", "components": {"Image": {}}}]})";

constexpr const char* bubble = R"({"components": {"RectTransform": {}, "Graphic": {}, "Button": {}, "CanvasGroup": {},
    "TooltipMessage": {"text": "Text"}}, "children": [{"name": "Text", "components": {"Label": {}}}]})";

// A bare member without braces around it, since AddTemplates pastes it behind the other components
// of a window. The events that end the opening and the closing come at 0.2, so the Pass(0.5) of
// the tests is long enough for either.
constexpr const char* animation = R"("AnimationStates": {"graph": {
    "states": [{"name": "Closed"}, {"name": "Open", "events": [{"at": 0.2, "call": "OnAppeared"}]},
               {"name": "Close", "events": [{"at": 0.2, "call": "OnCloseAnimationEvent"}]}],
    "transitions": [{"to": "Open", "when": ["Open"]}, {"to": "Close", "when": ["Close"]}]}})";

// A stage with windows "a" to "d" without animation and "slow" with one, and the story of what happens to them.
class WindowManagerTest : public testing::Test, public Living {
 protected:
  // gtest builds a new fixture for each test, while the static block does the setup of the whole
  // process just once. The log is listened to before the stage is built, so that trouble during
  // the building also lands in errors.
  WindowManagerTest() {
    static bool isReady = [] {
      RegisterAll();
      Input::Start();
      EventSystem::Start();
      AssetPlace::ServeEngine();
      return true;
    }();
    (void)isReady;
    ITutorials::current = &tutorials;
    Log::OnLine().On(this, [this](const LogLine& line) {
      if (line.kind != LogKind::Info) errors += line.text + "\n";
    });
    root.Add<ResourcesManager>();
    AddTemplates();
    TemplateLoader::Load("Stage", [](const std::string&) { return Json::Parse(stage); })->CloneInto(&root);
    windows = &UIController::Instance()->WindowManager();
    Input::OnBackKey().On(windows.Get(), [this] { ++backs; });
    // The story is written in a short notation: "+a" when a starts to open, "a" when it is open,
    // "-a" when it has closed, "(a)" when it becomes the active window, "()" when no window is
    // active, and "last" when the last one has closed. A plain window thus opens as "(a) +a a" and
    // closes as "() -a last".
    windows->OnWindowOpeningStart.On(this, [this](BaseWindow* window) { story += "+" + window->Name() + " "; });
    windows->OnWindowOpened.On(this, [this](BaseWindow* window) { story += window->Name() + " "; });
    windows->OnWindowClosed.On(this, [this](BaseWindow* window) { story += "-" + window->Name() + " "; });
    windows->OnActiveWindowChanged.On(this, [this](BaseWindow* window) { story += "(" + (window ? window->Name() : "") + ") "; });
    windows->OnLastWindowClosed.On(this, [this] { story += "last "; });
  }
  // The stage goes first and the bundle last, with one frame between them, so that the windows are
  // gone before the bundle their templates came from.
  ~WindowManagerTest() override {
    root.DestroyNow();
    Frame::Step(0.01);
    BundleManager::Instance().Dispose();
  }

  // Puts the windows, a picture message and a tooltip bubble into a bundle that exists only in
  // memory. Window a becomes assets/resources/a.prefab there, while the tests open it by its short
  // name.
  static void AddTemplates() {
    std::vector<Bundle::Asset> assets;
    // The text in more lands right behind the last component, so it must be empty or begin with a
    // comma, as it does for slow. The doubled braces are how fmt writes a single one.
    auto add = [&](std::string name, HudState hudState, std::string more) {
      std::string components =
          fmt::format(R"("RectTransform": {{}}, "CanvasGroup": {{}}, "BaseWindow": {{"hudState": "{}"}})", NameOf(hudState));
      assets.push_back({"assets/resources/" + name + ".prefab", "{\"components\": {" + components + more + "}}"});
    };
    add("a", HudState::OnlyTop, "");
    add("b", HudState::Show, "");
    add("c", HudState::OnlyTopNoExp, "");
    add("d", HudState::Hide, "");
    add("slow", HudState::OnlyTop, std::string(", ") + animation);
    assets.push_back({"assets/resources/prefabs/messages/withcanvaspicture.prefab", message});
    assets.push_back({"assets/resources/prefabs/ui/hud/hudtooltipmessage.prefab", bubble});
    BundleDescr bundle;
    bundle.name = "windows.ubndl";
    for (auto& asset : assets) bundle.addressNames.push_back(asset.name);
    BundleManager::Instance().Register({{bundle}});
    // The item can be looked up by name once Register has run. It is given its content directly,
    // so no file has to be read.
    BundleManager::Instance().FindBundleItem(bundle.name)->Bundle =
        std::make_shared<AssetBundle>(std::make_shared<Bundle>(Bundle::Write(assets)));
  }

  // Clones a HUD below the UI and runs its Init by hand. The caller still has to pass it to
  // SetHud.
  static HudBase& AddHud() {
    auto& ui = UIController::Instance()->UI().Object();
    auto& added = *TemplateLoader::Load("Hud", [](const std::string&) { return Json::Parse(hud); })->CloneInto(&ui).Find<HudBase>();
    added.Init();
    return added;
  }

  // Runs frames of 0.01 seconds, so Pass(0.5) is 50 of them. The cast cuts off the remainder:
  // Pass(0.005) would run none.
  static void Pass(double seconds) {
    for (int i = 0; i < int(seconds * 100); ++i) Frame::Step(0.01);
  }
  // Two frames follow the press, so that its effect is there when the test looks.
  static void Back() {
    Input::Press(Key::Back);
    Pass(0.02);
  }

  Tutorials tutorials;
  SceneObject& root = World::Add("root");
  Ref<WindowManager> windows;
  std::string story, errors;
  int backs = 0;
};

TEST_F(WindowManagerTest, OnlyWhatATutorialExpectsOpensDuringIt) {
  struct Case {
    const char* name;
    bool isActive;
    const char* next;
    bool waitsInQueue;
    bool opensOnTop, opensFromQueue;
  };
  // A window opened on top gives way only to an active tutorial that expects another one, and then
  // it is queued rather than lost. A window from the queue also gives way to a tutorial that
  // merely waits, which is why the last row opens on top but not from the queue.
  for (auto& [name, isActive, next, waitsInQueue, opensOnTop, opensFromQueue] : {
           Case{"nothing in the way", false, "", false, true, true},
           {"the tutorial wants it", true, "a", false, true, true},
           {"the tutorial wants another", true, "b", false, false, false},
           {"a tutorial waits", false, "", true, true, false},
       }) {
    tutorials.isActive = isActive;
    tutorials.next = next;
    tutorials.waitsInQueue = waitsInQueue;
    windows->OpenWindowOnTop("a");
    EXPECT_EQ(windows->IsWindowOpen("a"), opensOnTop) << name;
    EXPECT_EQ(windows->IsWindowInQueue("a"), !opensOnTop) << name;
    windows->Dispose();

    // The tutorial steps aside so that c can open, and comes back just before the queue is tried.
    // In the last row waitsInQueue is still set, which does not hinder a window opened on top.
    tutorials.isActive = false;
    windows->OpenWindowOnTop("c");  // something is open, so the next one queues
    windows->AddWindowToQueue("a");
    tutorials.isActive = isActive;
    // With false as the argument, the queued window may open although c is still there.
    EXPECT_EQ(windows->TryOpenNextWindow(false), opensFromQueue) << name;
    windows->Dispose();
    tutorials.isActive = tutorials.waitsInQueue = false;
    // The rounds share one manager, so each has to leave neither a window nor a tutorial to the
    // next.
    windows->CloseAllWindows();
  }
}

TEST_F(WindowManagerTest, AFaultOfOthersKeepsNoWindowOpen) {
  // This listener joins the fixture's own, which still writes "-a". That "last" follows shows that
  // neither exception broke off the closing.
  windows->OnWindowClosed.On(this, [](BaseWindow*) { throw std::runtime_error("a listener"); });
  windows->OpenWindowOnTop("a");
  windows->CurrentWindow()->OnStartClose.On(this, [] { throw std::runtime_error("another"); });
  windows->CurrentWindow()->Close();
  EXPECT_EQ(story, "(a) +a a () -a last ");
}

TEST_F(WindowManagerTest, TheHeadOfTheQueueHoldsBackAllBehindIt) {
  tutorials.isActive = true;
  tutorials.next = "b";
  // The tutorial wants b, but a stands before it, and the queue does not skip its head.
  windows->AddWindowToQueue("a");
  windows->AddWindowToQueue("b");
  EXPECT_FALSE(windows->TryOpenNextWindow(true));
  tutorials.isActive = false;
  EXPECT_TRUE(windows->TryOpenNextWindow(true));
  // Here b opens from the queue before a reports itself closed. There is no moment without a
  // window, so neither "()" nor "last" appears.
  windows->CurrentWindow()->Close();
  EXPECT_EQ(story, "(a) +a a (b) +b b -a ");
}

TEST_F(WindowManagerTest, AGreatMomentIsSeenBeforeWhatOpensByItself) {
  // The moment lasts as long as this object lives, so a pointer holds it that can be cleared
  // halfway through the test.
  auto moment = std::make_unique<GreatMoment>();
  windows->AddWindowToQueue("a");
  EXPECT_FALSE(windows->TryOpenNextWindow(true));
  EXPECT_EQ(story, "");
  windows->OpenWindowOnTop("b");  // the player has tapped something
  // Closing a window normally brings up the next one from the queue. The moment still holds a
  // back, so the manager reports its last window closed while a goes on waiting.
  windows->CurrentWindow()->Close();
  EXPECT_EQ(story, "(b) +b b () -b last ");
  moment = nullptr;
  EXPECT_TRUE(windows->TryOpenNextWindow(true));
  EXPECT_EQ(story, "(b) +b b () -b last (a) +a a ");
}

TEST_F(WindowManagerTest, WhatOpensByItselfTakesNothingFromThePlayersHand) {
  auto hand = WindowManager::Hand::Free;
  // The manager asks through this function, which reads the variable anew at each call, so the
  // test only has to assign to hand.
  windows->PlayersHand = [&] { return hand; };
  windows->OpenWindowOnTop("a");
  windows->AddWindowToQueue("b");
  // The hand is filled before the window closes, because the closing itself looks for the next
  // window in the queue.
  hand = WindowManager::Hand::Full;  // with what he has chosen in the shop
  windows->CurrentWindow()->Close();
  Pass(0.1);
  EXPECT_EQ(story, "(a) +a a () -a last ");
  hand = WindowManager::Hand::Asking;
  tutorials.isActive = true;
  // During the lesson c cannot open and is queued. Once the lesson is over it comes before b,
  // which has waited longer, while the hand is still asking.
  windows->OpenWindowOnTop("c");  // a question about what he holds, when the lesson is over
  Pass(0.1);
  EXPECT_EQ(story, "(a) +a a () -a last ");
  tutorials.isActive = false;
  EXPECT_TRUE(windows->TryOpenNextWindow(true));
  EXPECT_EQ(story, "(a) +a a () -a last (c) +c c ");
  windows->CurrentWindow()->Close();
  hand = WindowManager::Hand::Free;
  // When c closed, b was still held back. With the story emptied here, the check shows that the
  // frames open b by themselves, without a call to TryOpenNextWindow.
  story.clear();
  Pass(0.1);
  EXPECT_EQ(story, "(b) +b b ");
}

TEST_F(WindowManagerTest, NewsWaitsForTutorialsAndWindowsAndComesOneByOne) {
  auto& button = UIController::Instance()->UI().Object().AddChild("Button");
  RectTransform::Of(button);
  auto& news = button.Add<TooltipMessageController>();
  // Gives the text of the bubble below a place, or an empty string when there is no bubble.
  auto shownOn = [&](SceneObject& place) -> std::string {
    auto* message = place.FindInChildren<TooltipMessage>();
    return message ? message->Object().Child("Text")->Find<Label>()->GetText() : "";
  };
  auto shown = [&] { return shownOn(button); };
  int taps = 0, ends = 0;
  tutorials.isActive = true;
  // This one stays until it is tapped, which the five seconds below put to the test. The second
  // goes by itself after a while.
  news.Show({.Key = "first", .Callback = [&] { ++taps; }, .HideAfterDelay = false, .OnDestroyCallback = [&] { ++ends; }});
  news.Show({.Key = "second", .Callback = [&] { ++taps; }, .OnDestroyCallback = [&] { ++ends; }});
  Pass(0.1);
  EXPECT_EQ(shown(), "");
  tutorials.isActive = false;
  windows->OpenWindowOnTop("a");
  Pass(0.1);
  EXPECT_EQ(shown(), "") << "a window is open";
  windows->CloseAllWindows();
  Pass(5);
  EXPECT_EQ(shown(), "first");
  auto* first = button.FindInChildren<TooltipMessage>();
  first->Click();
  // A second tap on the same bubble must not run the callback again: taps is still 1 at the end.
  first->Click();
  Pass(0.1);
  EXPECT_EQ(shown(), "second");
  auto& neighbour = UIController::Instance()->UI().Object().AddChild("Neighbour");
  RectTransform::Of(neighbour);
  neighbour.Add<TooltipMessageController>().Show({.Key = "from another button"});
  Pass(0.1);
  EXPECT_EQ(shownOn(neighbour), "") << "only one speaks at a time";
  auto& sign = UIController::Instance()->UI().Object().AddChild("Sign");
  // The sign stays invisible while news is shown on either button or a panel is open, and comes
  // out when it is quiet.
  sign.Add<PatientBubble>();
  EXPECT_EQ(sign.Find<CanvasGroup>()->Alpha(), 0);
  // By the next check the second news has had at most 3.6 seconds (0.1 + 0.1 + 3.4) and is gone,
  // while the neighbour's, which had to wait for it, is still there. Another 3.4 seconds end that
  // one too.
  Pass(3.4);
  EXPECT_EQ(shown(), "");
  EXPECT_EQ(shownOn(neighbour), "from another button");
  EXPECT_EQ(sign.Find<CanvasGroup>()->Alpha(), 0);
  Pass(3.4);
  EXPECT_EQ(sign.Find<CanvasGroup>()->Alpha(), 1);

  neighbour.Find<TooltipMessageController>()->Show({.Key = "lies over a panel"});
  Pass(0.1);
  auto& panel = UIController::Instance()->UI().Object().AddChild("Panel");
  // An open panel takes away the bubble that is already shown and holds back new ones until it is
  // destroyed.
  panel.Add<OpenPanel>();
  news.Show({.Key = "waits for its end"});
  Pass(0.1);
  EXPECT_EQ(shownOn(neighbour), "");
  EXPECT_EQ(shown(), "");
  EXPECT_EQ(sign.Find<CanvasGroup>()->Alpha(), 0);
  panel.Destroy();
  Pass(0.1);
  EXPECT_EQ(shown(), "waits for its end");
  news.ClearAll();
  // Both ends belong to the first two news, one ended by a tap and the other by its delay. The
  // later ones carry no callbacks, so they change neither count.
  EXPECT_EQ(taps, 1);
  EXPECT_EQ(ends, 2);

  windows->OpenWindowOnTop("a");
  // This news is still waiting behind the window when ClearAll comes, so the check covers waiting
  // news, where the call before covered news on the screen.
  news.Show({.Key = "third"});
  news.ClearAll();
  windows->CloseAllWindows();
  Pass(0.1);
  EXPECT_EQ(shown(), "");

  button.SetActive(false);
  // News for an inactive button is kept and comes out once the button is active again.
  news.Show({.Key = "of a hidden button"});
  EXPECT_EQ(shown(), "");
  button.SetActive(true);
  Pass(0.1);
  EXPECT_EQ(shown(), "of a hidden button");
}

TEST_F(WindowManagerTest, EventsComeInOrder) {
  struct Case {
    const char* name;
    // The cases join their calls with the comma operator, which runs them from left to right.
    std::function<void()> play;
    const char* story;
  };
  auto open = [this](const char* path, bool closeCurrent = false) { windows->OpenWindowOnTop(path, closeCurrent); };
  auto close = [this] { windows->CurrentWindow()->Close(); };
  // The least obvious case is the one covered while it opens. Opening slow writes "(slow) +slow",
  // and bringing a back to the top adds nothing to the story. Below a, slow does not get on with
  // its opening, however many frames pass. The first close hits a and gives "(slow) -a", the
  // frames after it let slow finish with "slow", and the second close gives "() -slow last". Also
  // worth knowing: closing slow too early still reports it as opened first, and closing all
  // windows also opens and closes what the queue holds before the callback runs.
  Case cases[] = {
      {"stacked", [&] { open("a"), open("b"), close(), close(); }, "(a) +a a (b) +b b (a) -b () -a last "},
      {"in its place", [&] { open("a"), open("b", true); }, "(a) +a a (b) +b b -a "},
      {"in the place of one that moves", [&] { open("slow"), Pass(0.5), open("b", true), Pass(0.5); }, "(slow) +slow slow (b) +b b -slow "},
      {"nothing from the queue slips in between", [&] { open("a"), windows->AddWindowToQueue("c"), open("b", true), close(); },
       "(a) +a a (b) +b b -a (c) +c c -b "},
      {"closed while it opens", [&] { open("slow"), close(), Pass(1); }, "(slow) +slow slow () -slow last "},
      {"covered while it opens",
       [&] { open("a"), open("slow"), windows->OpenWindowFromStackOrQueue("a"), Pass(0.5), close(), Pass(0.5), close(), Pass(0.5); },
       "(a) +a a (slow) +slow (slow) -a slow () -slow last "},
      {"all, with one from the queue",
       [&] { open("a"), open("b"), windows->AddWindowToQueue("c"), windows->CloseAllWindows([&] { story += "done"; }); },
       "(a) +a a (b) +b b (a) -b (c) +c c -a () -c last done"},
      {"its object destroyed", [&] { open("a"), windows->CurrentWindow()->Object().DestroyNow(); }, "(a) +a a () -a last "},
  };
  for (auto& [name, play, expected] : cases) {
    // Cleaning up after the previous case has written into the story too, so it is emptied first.
    story.clear();
    play();
    EXPECT_EQ(story, expected) << name;
    windows->Dispose();
    windows->CloseAllWindows();
    // Gives slow the time to finish its closing animation before the next case starts.
    Pass(0.5);
  }
  EXPECT_EQ(errors, "");
}

TEST_F(WindowManagerTest, AWindowThatFailsToOpenIsReportedAndGone) {
  windows->OpenWindowOnTop("a");
  story.clear();
  // The exception comes after "+b" and before b counts as opened. So b never reports itself open,
  // a becomes active again, and b is closed.
  windows->OpenWindowOnTop("b", [](BaseWindow&) { throw std::runtime_error("no luck"); });
  EXPECT_EQ(story, "(b) +b (a) -b ");
  EXPECT_THAT(errors, testing::HasSubstr("no luck"));

  errors.clear();
  // With the window type given, a function of the same kind is a mere action: its exception is
  // logged and b stays open.
  windows->OpenWindowOnTop<BaseWindow>("b", [](BaseWindow&) { throw std::runtime_error("half the luck"); });
  EXPECT_EQ(windows->CurrentWindow()->Name(), "b") << "what fails in an action alone keeps no window closed";
  EXPECT_THAT(errors, testing::HasSubstr("half the luck"));
  windows->CurrentWindow()->Close();

  errors.clear();
  windows->OpenWindowOnTop("b", std::string("data"));
  EXPECT_THAT(errors, testing::HasSubstr("window 'b': BaseWindow can't be cast to std::"));
  // An unknown path throws to the caller. Counting the children before and after shows that the
  // failed attempt leaves no empty place behind.
  size_t places = UIController::Instance()->UI().Object().ChildList().size();
  EXPECT_THROW(windows->OpenWindowOnTop("nowhere"), IOException);
  EXPECT_EQ(UIController::Instance()->UI().Object().ChildList().size(), places);
  EXPECT_EQ(windows->CurrentWindow()->Name(), "a");
}

TEST_F(WindowManagerTest, TheBackKeyClosesOnlyTheWindowOnTop) {
  windows->OpenWindowOnTop("a");
  windows->OpenWindowOnTop("b");
  Back();
  EXPECT_EQ(windows->CurrentWindow()->Name(), "a");
  // The key must neither close c, which forbids it, nor reach through to a below.
  windows->OpenWindowOnTop("c", [](BaseWindow& window) { window.CloseOnClickFree = false; });
  Back();
  EXPECT_TRUE(windows->IsWindowOpen("a") && windows->IsWindowOpen("c"));
}

TEST_F(WindowManagerTest, TheBackgroundTakesTapsForTheTopWindowAndDimsForAny) {
  auto* back = UIController::Instance()->UI().Object().FindInChildren<WindowBack>();
  auto plain = [](BaseWindow& window) { window.BackgroundFade = false; };
  windows->OpenWindowOnTop("a", plain);
  windows->CurrentWindow()->BackgroundFade = false;
  windows->RefreshBackground();
  // Even without dimming the background is present, because it still has to take the taps beside
  // the window.
  EXPECT_TRUE(back->Showed());
  EXPECT_FALSE(back->IsDimming());
  windows->OpenWindowOnTop("b");
  EXPECT_TRUE(back->IsDimming());
  // The background lies directly below the place of the top window, so it covers a and leaves b
  // free.
  EXPECT_EQ(back->Object().SiblingIndex() + 1, WindowPlace::Of(*windows->CurrentWindow()).Object().SiblingIndex());
  back->OnPointerClick({});  // meant for what it has just covered
  EXPECT_TRUE(back->IsDimming());
  // One frame of a full second, after which a tap on the background counts and closes b.
  Frame::Step(1);
  back->OnPointerClick({});
  EXPECT_FALSE(back->IsDimming());
  EXPECT_LT(back->Object().SiblingIndex(), WindowPlace::Of(*windows->CurrentWindow()).Object().SiblingIndex());
  back->OnPointerClick({});  // also the one below, after a stacked one has closed
  EXPECT_FALSE(windows->IsAnyWindowOpen());
  EXPECT_FALSE(back->Showed());
}

TEST_F(WindowManagerTest, TheHudShowsWhatTheWindowOnTopLeavesOfIt) {
  auto& ui = *UIController::Instance();
  ui.SetHud(AddHud());
  auto panels = [&] {
    auto isOn = [&](const char* panel) { return ui.Hud()->Object().Child(panel)->IsActive(); };
    return std::string(isOn("Top") ? "top" : "") + (isOn("Bottom") ? " bottom" : "");
  };
  // The windows pile up without being closed, so each round shows that the one on top decides
  // alone: d hides both panels although b below it would show them.
  for (auto [window, expected] : {std::pair("a", "top"), {"b", "top bottom"}, {"c", "top"}, {"d", ""}}) {
    windows->OpenWindowOnTop(window);
    EXPECT_EQ(panels(), expected) << window;
  }

  // Kept so that the state of the old HUD can still be read after the exchange. When the windows
  // close, only the new one may change.
  Ref<HudBase> replaced = ui.Hud();
  ui.SetHud(AddHud());
  EXPECT_EQ(panels(), "") << "the new one takes the wish over";
  windows->CloseAllWindows();
  EXPECT_EQ(panels(), "top bottom");
  EXPECT_EQ(replaced->State(), HudState::Hide) << "and the old one hears no more of it";
}

// Building mode can end while a window hides the panel with the buttons that come back.
TEST_F(WindowManagerTest, AHudElementComesHomeUnseen) {
  SceneObject& panel = UIController::Instance()->UI().Object().AddChild("Panel");
  auto& button = panel.AddChild("Button").Add<HUDAnimElement>();
  RectTransform::Put(button.Object(), {50, 0});
  button.Hide();
  Pass(1.5);
  EXPECT_EQ(RectTransform::PlaceOf(button.Object()), Vector2(0));
  panel.SetActive(false);
  // Show comes while the parent is inactive, and no frame runs before the checks. The button must
  // therefore stand at (50, 0) at once, with no movement left to finish.
  button.Show();
  panel.SetActive(true);
  EXPECT_TRUE(button.Object().IsActive());
  EXPECT_EQ(RectTransform::PlaceOf(button.Object()), Vector2(50, 0));
}

// A lesson lets it wobble around its middle while the player taps it.
TEST_F(WindowManagerTest, AHudElementComesHomeAfterAWobble) {
  auto& button = UIController::Instance()->UI().Object().AddChild("Button").Add<HUDAnimElement>();
  auto& frame = RectTransform::Of(button.Object());
  frame.SetPivot(Vector2(0), false);
  Vector2 home = RectTransform::PlaceOf(button.Object());
  Pass(0.1);
  // Hide is called with the pivot in the middle, and the pivot is back at (0, 0) before the next
  // frame runs. The detour must not shift the place the button returns to, so home was read with
  // the same pivot that is set at the end.
  frame.SetPivot(Vector2(0.5f), false);
  button.Hide();
  frame.SetPivot(Vector2(0), false);
  Pass(1.5);
  button.Show();
  Pass(1.5);
  EXPECT_EQ(RectTransform::PlaceOf(button.Object()), home);
}

TEST_F(WindowManagerTest, AWindowUsesTheWidthOfAnUprightScreen) {
  windows->OpenWindowOnTop("a");
  auto& window = RectTransform::Of(windows->CurrentWindow()->Object());
  EXPECT_FLOAT_EQ(window.WorldBounds().width, 100);
  // The width stays 270 and only the height changes. At 270 by 3000 the window grows from 100 to
  // 150, and at 270 by 500 it is back at 100, so the growth must not stick.
  UIController::Instance()->UI().SetSize({270, 3000});
  EXPECT_FLOAT_EQ(window.WorldBounds().width, 150);
  UIController::Instance()->UI().SetSize({270, 500});
  EXPECT_FLOAT_EQ(window.WorldBounds().width, 100);
}

TEST_F(WindowManagerTest, AMessageStaysOnTheScreen) {
  Vector2 half = UIController::Instance()->UI().Size() * 0.5f;
  // Centred on a corner, the message would reach 150 beyond the side and 30 beyond the top or
  // bottom. The check adds half its size to the distance of its centre from the middle, which must
  // stay within half the screen on both axes, with 0.1 to spare.
  for (Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, -1), Vector2(1, 1)}) {
    auto& shown = MessageController::Instance()->DoCanvasPictureMessage(corner * half);
    Pass(0.5);
    Rect area = shown.Object().Find<RectTransform>()->WorldBounds();
    EXPECT_TRUE(glm::all(glm::lessThan(glm::abs(area.Center()) + area.Size() * 0.5f, half + 0.1f))) << corner.x << " " << corner.y;
  }
}

TEST_F(WindowManagerTest, AnAmountLeavesThoseBeforeItLegible) {
  auto messages = MessageController::Instance();
  std::vector<Ref<PictureMessage>> shown;
  // With the clock held, each message is exactly one second older than the next by the clock,
  // however fast the machine runs, while the frames move on by 0.3.
  Clock::Hold(Clock::Now());
  for (int i = 0; i < 3; ++i) {
    shown.emplace_back(&messages->DoCanvasPictureMessage({}));
    messages->MoveUnderOthers(*shown.back(), 48, 400);
    Clock::Move(std::chrono::seconds(1));
    Pass(0.3);
  }
  // The hold is on a static clock, so it has to end here, or later tests in this process would
  // find the clock stopped.
  Clock::Release();
  for (size_t i = 1; i < shown.size(); ++i) {
    // Earlier messages stand higher: the first about 48 above the second and 96 above the third.
    EXPECT_NEAR(shown[i - 1]->Object().transform.Position().y - shown[i]->Object().transform.Position().y, 48, 1);
  }
}

}  // namespace
