#pragma once
#include "engine/ui/ScrollView.h"
#include "game/config/LocalizationComponent.h"
#include "game/features/social/Leaderboards.h"
#include "game/ui/AvatarBehaviour.h"
#include "game/ui/BaseTimer.h"
#include "game/ui/BaseWindow.h"
#include "game/ui/ExtButton.h"

class LeaderboardPanel;

// How one player is doing, in a row of the list. The cup leads to what his place wins, the row to his card.
class LeaderboardItem : public Component {
 public:
  void Init(LeaderboardPanel& panel, const std::string& scoreIcon, const PlayerScore& score, const AwardTierData* tier);

  template <class Fields>
  void Describe(Fields& f) {
    f("defaultBg", defaultBg, Required);
    f("topBg", topBg, Required);
    f("selfBg", selfBg, Required);
    f("arrow", arrow, Required);
    f("selfArrow", selfArrow, Required);
    f("rankIcon", rankIcon, Required);
    f("avatar", avatar, Required);
    f("level", level, Required);
    f("name", name, Required);
    f("score", score, Required);
    f("rank", rank, Required);
    f("icon", icon, Required);
    f("chest", chestButton, Required);
    f("chestIcon", chestIcon, Required);
    f("player", playerButton, Required);
    f("awardHint", awardHintTemplate, Required);
  }

 private:
  void ShowAwards(LeaderboardPanel& panel, const std::vector<Resource>& awards);

  std::string awardHintTemplate;
  Ref<SceneObject> defaultBg, topBg, selfBg, arrow, selfArrow;
  Ref<Image> rankIcon, icon, chestIcon;
  Ref<AvatarBehaviour> avatar;
  Ref<Label> level, name, score, rank;
  Ref<ExtButton> chestButton, playerButton;
};

// A place on the podium.
class TopItem : public Component {
 public:
  void Reset(const std::string& scoreIcon, const PlayerScore& shown);

  template <class Fields>
  void Describe(Fields& f) {
    f("avatar", avatar, Required);
    f("name", name, Required);
    f("level", level, Required);
    f("score", score, Required);
    f("icon", icon, Required);
  }

 private:
  Ref<AvatarBehaviour> avatar;
  Ref<Label> name, level, score;
  Ref<Image> icon;
};

// The podium, and the list with the player's own row in its middle.
class LeaderboardPanel : public Component {
 public:
  void Init(LeaderboardPtr shown, bool showRules);
  void UpdateView();
  void OpenRules();

  // How far a list has to be moved so that the row `index` of `count` stands in the middle.
  static float OffsetOf(int index, int count, float row, float spacing, float top, float bottom, float view);

  void OnEnable() override;
  void OnDisable() override { refreshed.End(); }

  template <class Fields>
  void Describe(Fields& f) {
    f("item", itemTemplate, Required);
    f("rules", rulesTooltipTemplate, Required);
    f("loaded", loaded, Required);
    f("loading", loading, Required);
    f("empty", empty, Required);
    f("top", top, Required);
    f("list", scrollRect, Required);
    f("rulesButton", rulesButton, Required);
  }

 private:
  void ScrollToOwn();

  std::string itemTemplate, rulesTooltipTemplate;
  Ref<SceneObject> loaded, loading, empty;
  std::vector<Ref<TopItem>> top;
  Ref<ScrollView> scrollRect;
  Ref<Button> rulesButton;
  LeaderboardPtr leaderboard;
  std::optional<Moment> refreshTime;  // of what is shown
  Subscription refreshed;
};

struct LeaderboardWindowData : DefaultWindowInitializer<LeaderboardWindowData> {
  LeaderboardPtr Leaderboard;
  bool ShowRules = true;

  LeaderboardWindowData(std::string templatePath, LeaderboardPtr group)
      : DefaultWindowInitializer(std::move(templatePath)), Leaderboard(std::move(group)) {}
};

class LeaderboardWindow : public DataWindow<LeaderboardWindowData> {
 public:
  void Init(Data data) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("panel", panel, Required);
  }

 private:
  Ref<LeaderboardPanel> panel;
};

struct AwardHintWindowData {
  std::string Icon;
  std::vector<Resource> Resources;
};

// What a place wins.
class AwardHintWindow : public DataWindow<AwardHintWindowData> {
 public:
  static constexpr const char* TEMPLATE_PATH = "Prefabs/UI/Windows/AwardHintWindow/AwardHintWindow";

  void Init(Data data) override;

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("item", itemTemplate, Required);
    f("icon", icon, Required);
    f("layout", layout, Required);
  }

 private:
  std::string itemTemplate;
  Ref<Image> icon;
  Ref<SceneObject> layout;
};

// The way to a group, at the side of the HUD, with the time that is left.
class OpenLeaderboardHUDButton : public Component {
 public:
  void Init(LeaderboardPtr group);

  template <class Fields>
  void Describe(Fields& f) {
    f("button", button, Required);
    f("timer", timer, Required);
  }

 private:
  void ShowTime();

  LeaderboardPtr leaderboard;
  Ref<Button> button;
  Ref<BaseTimer> timer;
};

// Puts them there.
class LeaderboardButtons : public Component {
 public:
  void OnStart() override;

 private:
  void Add(const LeaderboardPtr& group);
};
