#pragma once
#include "game/features/rndquests/PromotionProgress.h"
#include "game/features/social/LeaderboardWindow.h"
#include "game/ui/BaseTimer.h"

class CitizenQuestPromotionWindow;

// The place of one citizen: he has a quest, the next one is on the way, or nobody has spoken to him yet.
class CitizenLayoutManager : public Component {
 public:
  void Init(CitizenQuestPromotionWindow& of, RandomQuestPromotion& promotion, OrderSlot& shown);
  void UpdateState();
  int SlotId() const { return slot->Id(); }
  Image& OutcomeImage() const { return *outcomeImage; }

  // For the buttons of the template.
  void OnShow();
  void OnShowUnknown();
  void OnSpeedUp();

  template <class Fields>
  void Describe(Fields& f) {
    f("active", activeStateLayout, Required);
    f("cooldown", cooldownLayout, Required);
    f("unknown", unknownLayout, Required);
    f("avatar", avatarIcon, Required);
    f("outcome", outcomeImage, Required);
    f("outcomeText", outcomeText, Required);
    f("progressMark", progressMark, Required);
    f("timer", cooldownTimer, Required);
    f("skipCost", skipCost, Required);
    f("unknownAvatar", unknownAvatar);
  }

 private:
  void ShowQuest(const RandomPromotionQuest& quest);

  Ref<CitizenQuestPromotionWindow> window;
  Ref<RandomQuestPromotion> promotion;
  Ref<OrderSlot> slot;
  Ref<SceneObject> activeStateLayout, cooldownLayout, unknownLayout, progressMark;
  Ref<Image> avatarIcon, outcomeImage, unknownAvatar;
  Ref<Label> outcomeText, skipCost;
  Ref<TimerBehaviour> cooldownTimer;
};

// The rules in four steps. The last ones point at a copy of the bar and of the clock.
class CitizenQuestRules : public Component {
 public:
  static constexpr int STEPS_COUNT = 4;
  Event<> OnClosed;

  void Show(const RandomQuestPromotion& promotion);
  bool IsOpen() const { return Object().IsActive(); }
  void NextStep() { SetStep(std::min(currentStepIndex + 1, STEPS_COUNT - 1)); }
  void PrevStep() { SetStep(std::max(currentStepIndex - 1, 0)); }
  void Close();

  template <class Fields>
  void Describe(Fields& f) {
    f("text", rulesTextField, Required);
    f("pictures", stepPictures, Required);
    f("next", nextButton, Required);
    f("back", backButton, Required);
    f("complete", completeButton, Required);
  }

 private:
  void SetStep(int index);

  std::string locTag;
  int currentStepIndex = 0;
  Ref<LocalizationComponent> rulesTextField;
  std::vector<Ref<SceneObject>> stepPictures;  // what each step is about
  Ref<Button> nextButton, backButton, completeButton;
};

// The way to the league: the player's place, and whether it was a better one when he looked the last time.
class LeaderboardTab : public Component {
 public:
  void UpdateTab(RandomQuestChainPromotion& promotion, const GroupLeaderboard* league);
  void Lock();

  template <class Fields>
  void Describe(Fields& f) {
    f("lock", lockContainer, Required);
    f("place", container, Required);
    f("rank", rankLabel, Required);
    f("higher", higherRankContainer, Required);
    f("lower", lowerRankContainer, Required);
  }

 private:
  Ref<SceneObject> lockContainer, container, higherRankContainer, lowerRankContainer;
  Ref<Label> rankLabel;
};

// All citizens of a promotion side by side, and the bar that their quests fill.
class CitizenQuestPromotionWindow : public DataWindow<PromotionPtr> {
 public:
  using DataWindow::Init;
  void Init(PromotionPtr shown) override;
  void OnProgressChanged();
  void ShowRules();
  void ShowQuests() { ShowTab(false); }
  void ShowLeague();  // or says when it opens

  template <class Fields>
  void Describe(Fields& f) {
    BaseWindow::Describe(f);
    f("title", title, Required);
    f("timer", timepressingTimer, Required);
    f("timerPanel", timerPanel, Required);
    f("progress", progress, Required);
    f("list", listContent, Required);
    f("item", listItemTemplate, Required);
    f("rules", rules, Required);
    f("questsOnly", questsOnly);
    f("leagueOnly", leagueOnly);
    f("leagueTab", leaderboardTab);
    f("league", leaderboardPanel);
  }

 private:
  void UpdateRow(int slotId);
  void InitLeague();
  void FollowLeague();
  void ShowTab(bool ofLeague);
  LeaderboardPtr League() const;

  std::shared_ptr<RandomQuestPromotion> promotion;
  std::vector<Ref<CitizenLayoutManager>> rows;
  Ref<LocalizationComponent> title;
  Ref<BaseTimer> timepressingTimer;
  Ref<SceneObject> timerPanel, listContent;
  std::string listItemTemplate;
  Ref<PromotionProgress> progress;
  Ref<CitizenQuestRules> rules;
  std::vector<Ref<SceneObject>> questsOnly, leagueOnly;  // what only one of the tabs shows
  Ref<LeaderboardTab> leaderboardTab;
  Ref<LeaderboardPanel> leaderboardPanel;
};
