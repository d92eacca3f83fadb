/*
 * Reads the groups' leaderboards, refreshes their scores and hands out the award when its time
 * comes. The controller gets its groups from the loaded profile or one by one through Fetch, and
 * keeps them by id. A refresh goes from the request through OnScores to the fetching of the
 * players, and only then are the new scores taken over and Refreshed raised. For the award,
 * StartTracking waits for the timer or acts at once, GiveAward queues the windows, and the box
 * calls FetchAwards to ask the server.
 */
#include "game/features/social/Leaderboards.h"

#include <algorithm>

#include "game/assets/ResourcesManager.h"
#include "game/base/KnownRecords.h"
#include "game/base/MainController.h"
#include "game/base/Report.h"
#include "game/base/StartUp.h"
#include "game/city/hud/RewardWindow.h"
#include "game/city/loading/BundleSet.h"
#include "game/city/placement/EntityActionManager.h"
#include "game/features/social/LeaderboardWindow.h"
#include "game/features/social/SocialController.h"
#include "game/net/NetworkController.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileLoad.h"
#include "game/ui/IconsManager.h"
#include "game/ui/WindowManager.h"

namespace {

// The server's timestamp is converted to client time, so that TimerUntil can compare it with the
// clock. A missing one stays empty.
std::optional<Moment> TimeIn(const Json::Object& json, std::string_view name) {
  auto timestamp = Member<std::optional<int64_t>>(json, name);
  if (!timestamp) return {};
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*timestamp);
}

// Null means either that no time is given or that it has passed. The group therefore keeps
// awardTime beside awardTimer, and StartTracking can tell the two cases apart.
TimerPtr TimerUntil(std::optional<Moment> end) { return end && *end > Clock::Now() ? Player::Timers().MakeTimer(*end) : nullptr; }

}  // namespace

// awardTimer is made from awardTime. Members are initialised in the order of their declaration, so
// awardTime has to be declared first.
GroupLeaderboard::GroupLeaderboard(const Json::Object& json)
    : id(Member<int>(json, "id", -1)),
      windowTemplatePath(Member<std::string>(json, "windowPrefabPath")),
      buttonTemplatePath(Member<std::string>(json, "buttonPrefabPath")),
      scoreIcon(Member<std::string>(json, "scoreIcon")),
      scores(Member<std::vector<PlayerScore>>(json, "scores")),
      awardTiers(Member<std::vector<AwardTierData>>(json, "awardTiers")),
      awardTime(TimeIn(json, "awardTime")),
      awardTimer(TimerUntil(awardTime)),
      expireTimer(TimerUntil(TimeIn(json, "expire"))),
      isAwarded(Member<bool>(json, "awarded")) {
  // GetTierByRank takes the first tier that fits and so relies on this order.
  std::ranges::stable_sort(awardTiers, {}, &AwardTierData::Rank);
}

int GroupLeaderboard::GetRankByPlayerId(int playerId) const {
  auto found = std::ranges::find(scores, playerId, &PlayerScore::PlayerId);
  return found == scores.end() ? 0 : found->Rank;
}

// A tier's Rank is the last place it covers. With tiers 1, 3 and 10, place 2 gets tier 3, and
// place 11, beyond them all, gets the last one. Null comes only from an empty list. The result
// points into awardTiers and is valid as long as the group is.
const AwardTierData* GroupLeaderboard::GetTierByRank(int rank) const {
  if (awardTiers.empty()) return nullptr;
  auto found = std::ranges::find_if(awardTiers, [rank](auto& tier) { return tier.Rank >= rank; });
  return found == awardTiers.end() ? &awardTiers.back() : &*found;
}

const AwardTierData* GroupLeaderboard::OwnTier() const {
  return GetTierByRank(GetRankByPlayerId(ProfileController::Instance()->PlayerId().value_or(0)));
}

std::shared_ptr<IWindowInitializer> GroupLeaderboard::AwardWindow() {
  auto* tier = OwnTier();
  // Without a box GiveAward shows the standings alone.
  if (!tier || tier->AwardWindow.empty()) return nullptr;
  // The shared pointer keeps the group alive until the box is opened. It requires that groups are
  // made with make_shared, as the controller does.
  return std::make_shared<UnknownRewardData>(tier->AwardWindow,
                                             [self = shared_from_this()](auto give) { self->FetchAwards(std::move(give)); });
}

std::shared_ptr<IWindowInitializer> GroupLeaderboard::Window() {
  return std::make_shared<LeaderboardWindowData>(windowTemplatePath, shared_from_this());
}

SceneObject* GroupLeaderboard::CreateButton(SceneObject& parent) {
  auto* button = ResourcesManager::Instance()->TryInstantiateTemplate(buttonTemplatePath, &parent);
  if (!button) return Report::Error("a leaderboard has no button " + buttonTemplatePath), nullptr;  // and the player gets in
  button->SetSiblingIndex(0);
  button->Find<OpenLeaderboardHUDButton>()->Init(shared_from_this());
  return button;
}

void GroupLeaderboard::Refresh() {
  // Tests and sets in one step: a second call during a refresh sends nothing, and its caller waits
  // for the same Refreshed. OnScores clears the flag.
  if (std::exchange(isRefreshing, true)) return;
  auto request = std::make_unique<GetGroupScoresRequest>(id, GetGroupScoresRequest::OnScores(this, &GroupLeaderboard::OnScores));
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
}

void GroupLeaderboard::OnScores(const std::optional<std::vector<PlayerScore>>& fresh) {
  // Without fresh scores the old ones take the same way, so that the flag is cleared and a waiting
  // panel is told.
  auto now = fresh.value_or(scores);
  FetchPlayers(now).Completed(this, [this, now](auto&) {
    // Everything is set before the event, because the panel reads the scores and the time while it
    // is raised. The old list stays in place until the players have been fetched, so that the new
    // rows can have names.
    scores = now;
    isRefreshing = false;
    refreshTime = Clock::Now();
    Refreshed.Raise();
  });
}

RequestResult<> GroupLeaderboard::FetchPlayers(const std::vector<PlayerScore>& listed) const {
  std::vector<int> others;
  for (auto& score : listed) {
    // The player's own name and level come from his profile, so he isn't asked for.
    if (score.PlayerId != ProfileController::Instance()->PlayerId()) others.push_back(score.PlayerId);
  }
  return SocialController::Current()->FetchPlayers(others);
}

// From this moment on nobody can open the box once more.
void GroupLeaderboard::FetchAwards(UnknownRewardData::OnAwards callback) {
  isAwarded = true;
  auto* tier = OwnTier();
  // Made from what the tier promises, or from nothing if there is no tier. The handler shares it,
  // so it lives until the answer, when it lands before the callback gets the awards.
  auto energy = std::make_shared<EnergyToCome>(tier ? tier->Resources : std::vector<Resource>());
  auto onAnswer = UnknownRewardData::OnAwards::OfValues([energy, callback = std::move(callback)](const std::vector<Resource>& awards) {
    energy->Land();
    callback(awards);
  });
  auto request = std::make_unique<GetLeaderboardAwardRequest>(id, std::move(onAnswer));
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
}

void GroupLeaderboard::FillBundles(BundleSet& bundles) const {
  for (auto& path : {buttonTemplatePath, windowTemplatePath, IconsManager::GetItemIconPathFromName(scoreIcon)}) bundles.FillByAsset(path);
  for (auto& tier : awardTiers) {
    bundles.FillByAsset(IconsManager::GetItemIconPathFromName(tier.Icon));
    bundles.FillByResources(tier.Resources);
  }
}

LeaderboardsController::LeaderboardsController(const Json* groups) {
  // The handler walks the groups when the event is raised, so those that Fetch adds later are
  // included.
  BundleSet::OnFillForProfile.On(this, [this](BundleSet* set) {
    for (auto& [id, group] : leaderboards) group->FillBundles(*set);
  });
  auto* list = groups ? groups->As<Json::Array>() : nullptr;
  // A missing list, or one that isn't an array, gives no groups, and entries that aren't objects
  // are passed over.
  for (auto& group : list ? *list : Json::Array()) {
    auto* json = group.As<Json::Object>();
    if (json) ReadOrLeaveOut("leaderboards", [&] { Add(std::make_shared<GroupLeaderboard>(*json)); });
  }
}

LeaderboardPtr LeaderboardsController::GetById(int groupId) const {
  auto found = leaderboards.find(groupId);
  return found == leaderboards.end() ? nullptr : found->second;
}

// A known group is returned at once. For one already asked for, the pending result is shared: two
// callers wanting group 7 cause one request.
RequestResult<LeaderboardPtr> LeaderboardsController::Fetch(int groupId) {
  if (auto known = GetById(groupId)) return known;
  if (auto under = fetching.find(groupId); under != fetching.end()) return under->second;
  RequestResult<LeaderboardPtr> result;
  fetching.emplace(groupId, result);
  auto onAnswer = [this, groupId, result](const Json::Object& answer) {
    auto group = std::make_shared<GroupLeaderboard>(answer);
    fetching.erase(groupId);
    // The group is in the map and refreshing before anybody hears of it, so receivers can find it
    // by id and a panel opened by them waits for the scores. Tracking comes last, as it may give
    // the award immediately.
    Add(group);
    group->Refresh();
    result.OnResult(group);
    OnLeaderboardAdded.Raise(group);
    StartTracking(group);
  };
  NetworkController::Instance()->SendRequest(std::make_unique<GetGroupInfoRequest>(groupId, Callback<Json::Object>(this, onAnswer)), true,
                                             true);
  return result;
}

void LeaderboardsController::Init() {
  // Fetches only the players behind the scores that came with the profile; the scores themselves
  // aren't asked for again.
  for (auto& [id, group] : leaderboards) group->FetchPlayers(group->Scores());
}

void LeaderboardsController::StartTracking() {
  for (auto& [id, group] : leaderboards) StartTracking(group);
}

// A group that a promotion has asked for while the game loads is here twice, and its box can be opened once.
void LeaderboardsController::StartTracking(const LeaderboardPtr& group) {
  // The id is remembered, not the object, so a second object for the same group isn't tracked. A
  // group without an award time is not remembered at all.
  if (!group->AwardTime() || !tracked.insert(group->Id()).second) return;
  if (auto award = group->AwardTimer()) {
    // The group holds this timer, so a shared pointer in the handler could keep both alive
    // forever. With the weak one, a group that is gone is simply skipped.
    award->OnTimer.On(this, [this, group = std::weak_ptr(group)] {
      auto due = group.lock();
      if (!due) return;
      OnLeaderboardAwardTime.Raise(due);
      GiveAward(*due);
    });
  } else if (!group->IsAwarded()) {
    // The award's time passed before tracking began, perhaps while the player was away, and the
    // box is still unopened.
    GiveAward(*group);
  }
}

// First the box, then the standings that it is for.
void LeaderboardsController::GiveAward(GroupLeaderboard& group) {
  // Both windows' data is made now and kept by the lambda, as it may run later, when the reference
  // to the group can no longer be relied on.
  auto show = [box = group.AwardWindow(), standings = group.Window()] {
    auto& windows = Windows();
    if (box) windows.AddWindowToQueue(box);
    windows.AddWindowToQueue(standings);
  };
  EntityActionManager::WhenHandIsFree(Callback<>::OfValues(show));
}

// This step has to run before the next two, which use Current() without a check.
static const StepOf<ProfileLoad> load("leaderboards",
                                      [](ProfileLoad& load) { load.Make<LeaderboardsController>(load.profile->Find("leaderboards")); });
static const StepOf<ProfileLoad> init("start of the leaderboards", [](ProfileLoad&) { LeaderboardsController::Current()->Init(); });
static const StepOf<StartUp> track("LeaderboardsController.StartTracking",
                                   [](StartUp&) { LeaderboardsController::Current()->StartTracking(); });
