#pragma once
#include "game/features/social/Leaderboards.h"

// Those with whom the player competes during a promotion. The server puts him into a group when its stage has come.
class LeaderboardPromoComponent : public Living {
 public:
  Event<> LeaderboardActivated;  // once, when the group is there

  int Stage = -1;

  LeaderboardPromoComponent(int promoId, const Json& leaderboardsData, std::optional<int> groupId, bool leaderboardViewed);

  bool IsLeaderboardActive() const { return groupId.has_value(); }
  LeaderboardPtr Leaderboard() const;  // null before that
  void ActivateLeaderboards();

  bool LeaderboardViewed() const { return leaderboardViewed; }
  void MarkViewed();

 private:
  void FetchLeaderboards(const Json& group);

  int promoId;
  std::optional<int> groupId;
  bool leaderboardViewed, isAsking = false;
};
