#pragma once
#include "engine/ui/Toggle.h"
#include "game/features/rndquests/PromotionMainWindow.h"
#include "game/features/rndquests/PromotionRules.h"
#include "game/features/social/LeaderboardWindow.h"

class ActionPanel;
class LeaderboardTab;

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
