#pragma once
#include "engine/ui/Label.h"
#include "game/features/rndquests/RandomQuestPromotion.h"
#include "game/features/social/Leaderboards.h"
#include "game/ui/Toggles.h"

class CitizenQuestPromotionWindow;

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
