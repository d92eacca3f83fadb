#pragma once
#include "engine/ui/ListAdapter.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "game/features/social/FriendElements.h"
#include "game/ui/BaseWindow.h"

class SocialWindow;

// One page of the window. The two in this file go on in SocialTabs.cpp.
class SocialTab : public Component {
 public:
  virtual void OnOpen(SocialWindow& window) = 0;
  virtual void OnClose() = 0;
};

// The player's friends: those who are awake, and those who have been away for long.
class FriendsTab : public SocialTab {
 public:
  static constexpr const char* SHOW_ONLY_ACTIVE_FRIENDS = "SHOW_ONLY_ACTIVE_FRIENDS";

  void OnOpen(SocialWindow& window) override;
  void OnClose() override;
  void ShowActiveOnly(bool show);
  void CallAll();
  void FindFriends();
  SceneObject* ScrollToFriend(const Friend& contact);  // the button that leads to him; null if he isn't shown

  template <class Fields>
  void Describe(Fields& f) {
    f("scroll", scroll, Required);
    f("count", countLabel, Required);
    f("onlyActive", onlyActiveToggle, Required);
    f("onlyActiveRow", onlyActiveRow, Required);
    f("active", activeLayout, Required);
    f("asleep", asleepHeader, Required);
    f("callAll", callAllButton, Required);
    f("inactive", inactiveLayout, Required);
    f("addFriends", addFriendsPanel, Required);
  }

 private:
  void Rebuild();
  void UpdateCallAll();

  Ref<SocialWindow> window;
  bool isShowingActiveOnly = false;
  std::optional<SimpleList<ActiveFriendElement>> active;
  std::optional<SimpleList<InactiveFriendElement>> inactive;
  Subscription statusChanges, toggles;
  std::vector<Subscription> sleepers;
  Ref<ScrollView> scroll;
  Ref<Label> countLabel;
  Ref<Toggle> onlyActiveToggle;
  Ref<Button> callAllButton;
  Ref<SceneObject> onlyActiveRow, activeLayout, asleepHeader, inactiveLayout, addFriendsPanel;
};

// People whom the player may get to know, and requests both ways.
class SearchTab : public SocialTab {
 public:
  void OnOpen(SocialWindow& window) override;
  void OnClose() override;
  void OpenCommunity();
  RecommendedFriendElement* GetFirstRecommendedFriend() const;
  void ScrollToElement(SceneObject& element);

  template <class Fields>
  void Describe(Fields& f) {
    f("scroll", scroll, Required);
    f("incomingPanel", incomingPanel, Required);
    f("incoming", incomingLayout, Required);
    f("outgoingPanel", outgoingPanel, Required);
    f("outgoing", outgoingLayout, Required);
    f("recommendedPanel", recommendedPanel, Required);
    f("recommended", recommendedLayout, Required);
    f("empty", emptyPanel, Required);
    f("facebook", facebookPanel, Required);
  }

 private:
  void Refresh();
  void OnFriendStatusChanged(const Friend& contact, FriendStatus status);

  std::optional<SimpleList<IncomingFriendRequestElement>> incoming;
  std::optional<SimpleList<OutgoingFriendRequestElement>> outgoing;
  std::optional<SimpleList<RecommendedFriendElement>> recommended;
  Subscription statusChanges, arrivals, logins;
  Ref<ScrollView> scroll;
  Ref<SceneObject> incomingPanel, incomingLayout, outgoingPanel, outgoingLayout, recommendedPanel, recommendedLayout, emptyPanel,
      facebookPanel;
};

// On a button with a WaitingSpinner: it waits as long as the network, or the player's choice between two cities, is awaited.
class FacebookLoginButton : public Component {
 public:
  void OnCreate() override;
  void OnEnable() override;
  void OnDisable() override { logins.End(); }

 private:
  void UpdateStatus();

  Subscription logins;
};

enum class SocialWindowTab { Default, Friends, Search, Mail };

// All that has to do with other players. Without being told a page it begins where somebody waits.
//
//   windows.Open<SocialWindow>(SocialWindowTab::Search);
class SocialWindow : public DataWindow<SocialWindowTab> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/SocialWindow/SocialWindow";
  static constexpr const char* FIRST_OPEN = "SOCIAL_WINDOW_FIRST_OPEN";

  void Init() override { Init(SocialWindowTab::Default); }
  void Init(SocialWindowTab tab) override;
  void OnClose() override;
  void OpenTab(SocialWindowTab tab);
  void SetTutorial(IWindowStep& step, int id, TutorialStepInfo info) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("pages", pages, Required);
  }

 private:
  struct Page {
    SocialWindowTab tab = SocialWindowTab::Friends;
    Ref<Toggle> toggle;
    Ref<SocialTab> panel;
    Ref<SceneObject> badge;
    Ref<Label> count;

    template <class Fields>
    void Describe(Fields& f) {
      f("tab", tab, Required);
      f("toggle", toggle, Required);
      f("panel", panel, Required);
      f("badge", badge);
      f("count", count);
    }
  };

  Page* PageOf(SocialWindowTab tab);
  static SocialWindowTab GetDefaultTab();
  void Show(Page& page, bool isOn);
  void UpdateCounters();
  void FinishOn(IWindowStep& step, SceneObject* element);

  std::vector<Page> pages;
};
constexpr auto NamesOf(SocialWindowTab) {
  using enum SocialWindowTab;
  return Names<SocialWindowTab>({{"Default", Default}, {"Friends", Friends}, {"Search", Search}, {"Mail", Mail}});
}

// How many wait for the player, by page. What brings messages joins in:
//
//   static const SocialCounter mail(SocialWindowTab::Mail, [] { return GiftMessagesManager::Current()->CountToReceive(); });
class SocialCounter {
 public:
  using Count = int (*)();

  static inline Event<> OnChanged;

  SocialCounter(SocialWindowTab tab, Count count) { All().push_back({tab, count}); }
  static int Of(SocialWindowTab tab);

 private:
  struct Entry {
    SocialWindowTab tab;
    Count count;
  };
  static std::vector<Entry>& All();
};

// On the HUD's way to this window: whether somebody can be helped, and whether somebody waits.
class SocialButton : public Component {
 public:
  void OnStart() override;

  template <class Fields>
  void Describe(Fields& f) {
    f("energy", energyBadge, Required);
    f("news", newsBadge, Required);
    f("newsCount", newsCount);
  }

 private:
  void Refresh();

  Ref<SceneObject> energyBadge, newsBadge;
  Ref<Label> newsCount;
};
