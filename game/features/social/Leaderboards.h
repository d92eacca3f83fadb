#pragma once
#include <map>
#include <set>

#include "engine/base/Callback.h"
#include "game/base/RequestResult.h"
#include "game/base/TimerManager.h"
#include "game/features/social/NewsRequests.h"
#include "game/profile/OfPlayer.h"

class BundleSet;
class IWindowInitializer;

// What the places up to this one win, as far as the tier before doesn't reach.
struct AwardTierData {
  int Rank = 0;
  std::vector<Resource> Resources;
  std::string Icon, AwardWindow;

  template <class Fields>
  void Describe(Fields& f) {
    f("rank", Rank, Required);
    f("awards", Resources);
    f("icon", Icon);
    f("awardWindow", AwardWindow);
  }
};

// Players who compete with each other. At the award time each gets what his place is worth, and some time later the list goes.
class GroupLeaderboard : public Living, public std::enable_shared_from_this<GroupLeaderboard> {
 public:
  Event<> Refreshed;

  explicit GroupLeaderboard(const Json::Object& json);

  int Id() const { return id; }
  const std::string& ScoreIcon() const { return scoreIcon; }
  const std::vector<PlayerScore>& Scores() const { return scores; }  // the best first
  const std::vector<AwardTierData>& AwardTiers() const { return awardTiers; }
  bool IsAwarded() const { return isAwarded; }
  bool IsRefreshing() const { return isRefreshing; }
  Moment RefreshTime() const { return refreshTime; }
  std::optional<Moment> AwardTime() const { return awardTime; }
  std::shared_ptr<IReadOnlyTimer> AwardTimer() const { return Running(awardTimer); }  // both null if they are over, or never come
  std::shared_ptr<IReadOnlyTimer> ExpireTimer() const { return Running(expireTimer); }

  int GetRankByPlayerId(int playerId) const;           // 0: he isn't among them
  const AwardTierData* GetTierByRank(int rank) const;  // null without any tier
  const AwardTierData* OwnTier() const;

  std::shared_ptr<IWindowInitializer> AwardWindow();  // the closed box
  std::shared_ptr<IWindowInitializer> Window();
  SceneObject* CreateButton(SceneObject& parent);  // for the side of the HUD; null if this version of the game doesn't have it

  void Refresh();
  RequestResult<> FetchPlayers(const std::vector<PlayerScore>& listed) const;  // so that each of them has a name and a face
  void FetchAwards(Callback<std::vector<Resource>> callback);
  void FillBundles(BundleSet& bundles) const;

 private:
  static TimerPtr Running(const TimerPtr& timer) { return timer && timer->IsActive() ? timer : nullptr; }
  void OnScores(const std::optional<std::vector<PlayerScore>>& fresh);

  int id = -1;
  std::string windowTemplatePath, buttonTemplatePath, scoreIcon;
  std::vector<PlayerScore> scores;
  std::vector<AwardTierData> awardTiers;
  std::optional<Moment> awardTime;
  TimerPtr awardTimer, expireTimer;
  bool isAwarded = false, isRefreshing = false;
  Moment refreshTime;
};

using LeaderboardPtr = std::shared_ptr<GroupLeaderboard>;

// The groups that the player is in.
class LeaderboardsController : public OfPlayer<LeaderboardsController> {
 public:
  Event<LeaderboardPtr> OnLeaderboardAdded;
  Event<LeaderboardPtr> OnLeaderboardAwardTime;

  explicit LeaderboardsController(const Json* groups);

  const std::map<int, LeaderboardPtr>& Leaderboards() const { return leaderboards; }
  LeaderboardPtr GetById(int groupId) const;
  bool HasLeaderboardsForGroup(int groupId) const { return leaderboards.contains(groupId); }
  // Of a promotion, which knows its group by id alone.
  RequestResult<LeaderboardPtr> Fetch(int groupId);

  void Init();           // lets the listed players be known before any list is shown
  void StartTracking();  // once the game has loaded

 private:
  void Add(const LeaderboardPtr& group) { leaderboards[group->Id()] = group; }
  void StartTracking(const LeaderboardPtr& group);
  static void GiveAward(GroupLeaderboard& group);

  std::map<int, LeaderboardPtr> leaderboards;
  std::map<int, RequestResult<LeaderboardPtr>> fetching;
  std::set<int> tracked;
};
