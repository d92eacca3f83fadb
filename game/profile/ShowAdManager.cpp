/*
 * Runs a rewarded video from the request to the server's award and publishes each step through
 * OnAdResultObservable. ShowAd starts a routine that waits for a video, notes its placement in
 * shown and plays it. The video's events then work on shown and isRewarded: a reward asks the
 * server for the award, a close publishes Finished or Failed. Await puts these events together
 * again for one placement.
 */
#include "game/profile/ShowAdManager.h"

#include "engine/files/Settings.h"
#include "game/base/MainController.h"
#include "game/net/NetworkController.h"
#include "game/profile/Energy.h"
#include "game/profile/ProfileController.h"
#include "game/profile/ProfileRequests.h"
#include "platform/Device.h"
#include "platform/RewardedVideo.h"

namespace {

constexpr double longestWait = 10, betweenLooks = 0.5;  // seconds

const char* GetPlacementId(AdPlacementType placement) {
  switch (placement) {
    case AdPlacementType::LuckyWheel: return "luckywheel";
    case AdPlacementType::Energy: return "energy";
    case AdPlacementType::Expedition_Energy: return "expeditionenergy";
  }
  throw std::invalid_argument("there is no such advertisement");
}

// The second in which it was made; a second one within it takes the next number.
std::string GenerateTransactionId() {
  // Numbers only grow while the program runs: two calls in second 100 give 100 and 101, and a call
  // in second 101 then gives 102.
  static int64_t last = 0;
  int64_t now = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(Clock::Now());
  last = std::max(now, last + 1);
  return std::to_string(last);
}

// The wheel draws its presents.
std::vector<Resource> AwardsOf(AdPlacementType placement) {
  auto& profile = *ProfileController::Instance();
  for (auto* energy : {profile.energy.get(), profile.expeditionEnergy.get()}) {
    if (energy->GetAdPlacementType() == placement) return {{energy->EnergyType(), energy->Data().restoreCountByWatchingAd}};
  }
  return {};
}

}  // namespace

ShowAdManager::ShowAdManager() {
  auto& video = RewardedVideo::Instance();
  video.Init(Settings::Get("rewardedVideoKey"), Device::Id());
  // Needs shown, so it has to come before OnClosed empties it.
  video.OnRewarded.On(this, [this] {
    isRewarded = true;
    if (shown) RequestAdAward(*shown);
  });
  video.OnShowFailed.On(this, &ShowAdManager::OnClosed);
  video.OnClosed.On(this, &ShowAdManager::OnClosed);
}

// Whoever closes a film before its reward must not be left waiting for it.
void ShowAdManager::OnClosed() {
  // Emptying shown first means that a second close event, or a failure followed by a close,
  // publishes nothing more.
  auto closed = std::exchange(shown, std::nullopt);
  if (closed) OnAdResultObservable.Next({*closed, isRewarded ? ShowResult::Finished : ShowResult::Failed, {}});
}

// The film and its reward end in either order.
Subscription ShowAdManager::Await(AdPlacementType placement, bool isClosed, Callback<std::optional<ShowAdResponse>> onResult) {
  // This and isClosed live on inside the lambda, which is mutable for that reason, so each
  // subscription keeps its own progress between events.
  std::optional<ShowAdResponse> reward;
  return OnAdResultObservable.On(this, [=](const ShowAdResponseData& data) mutable {
    if (data.placement != placement) return;
    // With isClosed there is no film to fail, so only the server's answer counts.
    if (data.result == ShowResult::Failed && !isClosed) return onResult({});
    if (data.result == ShowResult::Finished) isClosed = true;
    if (data.response) reward = data.response;
    if (isClosed && reward) onResult(reward);
  });
}

bool ShowAdManager::IsReady(AdPlacementType) const { return RewardedVideo::Instance().IsAvailable(); }

void ShowAdManager::ShowAd(AdPlacementType placement) { MainController::Instance()->Start(ShowWhenReady(placement)); }

Routine ShowAdManager::ShowWhenReady(AdPlacementType placement) {
  // Looks at 0, 0.5 and so on up to 10 seconds still wait; the one at 10.5 gives up.
  for (double waited = 0; !IsReady(placement); waited += betweenLooks) {
    if (waited > longestWait) {
      OnAdResultObservable.Next({placement, ShowResult::Failed, {}});
      co_return;
    }
    co_await Seconds(betweenLooks);
  }
  // Both are set before Show, since the video's events read them, and isRewarded may still be true
  // from an earlier film.
  shown = placement;
  isRewarded = false;
  RewardedVideo::Instance().Show(GetPlacementId(placement));
}

void ShowAdManager::RequestAdAward(AdPlacementType placement) {
  // The shared pointer lets copies of the callback hold the same EnergyToCome, made when the
  // request goes out and landed before listeners hear of the answer.
  auto onAnswer = [this, placement, energy = std::make_shared<EnergyToCome>(AwardsOf(placement))](const ShowAdResponse& response) {
    energy->Land();
    OnAdResultObservable.Next({placement, ShowResult::Rewarded, response});
  };
  auto request = std::make_unique<ShowAdRequest>(Callback<ShowAdResponse>(this, onAnswer), placement, GenerateTransactionId());
  NetworkController::Instance()->SendRequest(std::move(request), true, true);
}
