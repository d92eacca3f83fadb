#pragma once
#include "game/city/placement/Guide.h"
#include "game/profile/EconomyWindows.h"

// A window where things are spent may show by itself what has gone.
class IShowsSpent {
 public:
  virtual bool ShowSpent(const Resource& resource) = 0;  // false: it has no place for that
};

// The economy's questions as real windows.
class EconomyDialogs : public EconomyWindows {
 public:
  EconomyDialogs() { current = this; }

  RequestResult<PayResult> ConfirmPayment(const Resource& price, const PayData& data) override;
  RequestResult<CanPayResult> BuyMissing(const std::vector<Resource>& needed, std::function<bool()> isWanted) override;
  void OpenEnergyWindow(Energy& energy, int needed) override;
  void TellNoAd(Callback<> onDismissed) override;
  void GiveFullScreen(const Resource& award) override;
  void LockInput(bool isLocked) override;
  void QueueLevelUp(int oldLevel, int newLevel) override;
  std::function<void()> TrackBuyItem(int itemId, int cash) override;
  void GiveAwards(const std::vector<Resource>& awards) override;
  void ShowSpent(const Resource& resource, std::optional<int> sceneId) override;
  void ShowSpentEnergy(const Energy& energy, int sceneId, int count) override;
  std::function<void()> WayTo(const Resource& wanted) override;
};
