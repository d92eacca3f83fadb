#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Routine.h"
#include "engine/base/Streams.h"
#include "game/profile/PlayerInfoData.h"
#include "game/rules/Resource.h"

enum class AdPlacementType { LuckyWheel, Energy, Expedition_Energy };
enum class ShowResult { Failed, Rewarded, Finished };

// What the server gives for an advertisement, and how many more may be watched.
struct ShowAdResponse {
  std::vector<Resource> awards;
  AdPlacement::CurrentAds currentAds;

  template <class Fields>
  void Describe(Fields& f) {
    f("awards", awards);
    f("current_ads", currentAds);
  }
};

// Shows advertisements that are worth a reward, and fetches it from the server.
class ShowAdManager : public Living {
 public:
  struct ShowAdResponseData {
    AdPlacementType placement;
    ShowResult result;
    std::optional<ShowAdResponse> response;  // with Rewarded
  };

  // A film that is watched gives Finished and, when the server has answered, Rewarded; any other one gives Failed.
  Subject<ShowAdResponseData> OnAdResultObservable;

  ShowAdManager();

  bool IsReady(AdPlacementType placement) const;
  void ShowAd(AdPlacementType placement);          // as soon as there is one, or in vain after ten seconds
  void RequestAdAward(AdPlacementType placement);  // without showing any

  // What comes of the next one, or nothing; `isClosed` if no film is shown.
  Subscription Await(AdPlacementType placement, bool isClosed, Callback<std::optional<ShowAdResponse>> onResult);

 private:
  Routine ShowWhenReady(AdPlacementType placement);
  void OnClosed();

  std::optional<AdPlacementType> shown;
  bool isRewarded = false;
};
