#pragma once
#include "engine/base/Event.h"

// The service that shows films which are paid for with a reward.
class RewardedVideo {
 public:
  Event<> OnRewarded;    // the player has seen enough of it
  Event<> OnShowFailed;  // nothing was shown
  Event<> OnClosed;      // after the reward, if there was one

  virtual ~RewardedVideo() = default;
  virtual void Init(const std::string& applicationKey, const std::string& userId) = 0;
  virtual bool IsAvailable() const = 0;
  virtual void Show(const std::string& placement) = 0;
  virtual void OnApplicationPause(bool isPaused) = 0;  // a film stands still meanwhile

  static RewardedVideo& Instance();
};
