#pragma once
#include "game/features/rndquests/PromotionMainWindow.h"
#include "game/features/rndquests/PromotionRules.h"
#include "game/features/social/LeaderboardWindow.h"
#include "game/ui/Toggles.h"

class CraftChainPromotion;
enum class BuildingType;

// Ways to the buildings that a craft chain brings.
class ActionPanel : public Component {
 public:
  void Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& shown);

  // For the buttons of the template.
  void ShowOrderboard();
  void ShowCraft();
  void ShowQuests();

 private:
  void ShowBuilding(BuildingType type) const;

  Ref<CitizenQuestPromotionWindow> window;
  Ref<CraftChainPromotion> promotion;  // null for other kinds
};

// The way to the league: the player's place, and whether it was a better one when he looked the last time.
class LeaderboardTab : public Tab {
 public:
  struct Content {
    Ref<SceneObject> container, higherRankContainer, lowerRankContainer;
    Ref<Label> rankLabel;

    void Update(int rank, std::optional<int> lastRankViewed);

    template <class Fields>
    void Describe(Fields& f) {
      f("container", container, Required);
      f("rank", rankLabel, Required);
      f("higher", higherRankContainer, Required);
      f("lower", lowerRankContainer, Required);
    }
  };

  void Init(CitizenQuestPromotionWindow& window, bool isEnabled);
  void UpdateTab(RandomQuestChainPromotion& promotion, const GroupLeaderboard* league);

  template <class Fields>
  void Describe(Fields& f) {
    Tab::Describe(f);
    f("loader", loaderContainer, Required);
    f("lock", lockContainer, Required);
    f("locked", disabledButton, Required);
    f("contents", contentList, Required);
  }

 private:
  Ref<SceneObject> loaderContainer, lockContainer;
  Ref<Button> disabledButton;  // says when the league opens
  std::vector<Content> contentList;
};

// All citizens of a promotion side by side, and the bar that their quests fill. Where players compete, a second tab shows how they stand.
class CitizenQuestPromotionWindow : public PromotionMainWindow {
 public:
  using PromotionMainWindow::Init;
  void Init(PromotionPtr shown) override;
  void OnProgressChanged();
  void ShowRules();
  void TryClose() override;

  bool TabsEnabled() const { return tabsPanel && tabsPanel->IsActive(); }
  float TabsOffset() const { return tabsOffset; }
  CitizenListController& ListController() { return listController; }
  void SelectQuestsTab();
  bool IsQuestsTabSelected() const { return !questsTab || questsTab->IsToggledOn(); }
  void ShowLeaderboardLockedHint(Button& button);

  template <class Fields>
  void Describe(Fields& f) {
    PromotionMainWindow::Describe(f);
    f("list", listController, Required);
    f("item", listItemTemplate, Required);
    f("rules", rules, Required);
    f("actions", actionPanel);
    f("tabs", tabsPanel);
    f("tabsOffset", tabsOffset);
    f("questsTab", questsTab);
    f("leagueTab", leaderboardTab);
    f("league", leaderboardPanel);
    f("leagueHint", leaderboardHintTemplate);
    f("leagueLockedHint", leaderboardLockedHintTemplate);
    f("leagueHintPlace", leaderboardHintLayout);
  }

 private:
  bool IsAnythingNew() const;
  void InitLeague();
  void OnLeaderboardFetched(LeaderboardPtr fetched);
  void UpdateLeaderboardTab();
  void ShowLeaderboardHint();
  TooltipPanel& MakeHint(const std::string& path, const std::vector<Button*>& openButtons);

  CitizenListController listController;
  std::string listItemTemplate;
  Ref<CitizenQuestRules> rules;
  Ref<ActionPanel> actionPanel;
  Ref<SceneObject> tabsPanel;
  float tabsOffset = 88;  // how far the tabs push what lies over the window to the right
  Ref<Toggle> questsTab;
  Ref<LeaderboardTab> leaderboardTab;
  Ref<LeaderboardPanel> leaderboardPanel;
  std::string leaderboardHintTemplate, leaderboardLockedHintTemplate;
  Ref<SceneObject> leaderboardHintLayout;
  LeaderboardPtr leaderboard;  // once it is known
};
