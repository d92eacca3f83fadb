#pragma once
#include "engine/base/Callback.h"
#include "game/base/Later.h"
#include "game/base/RequestResult.h"
#include "game/profile/PayData.h"

class Energy;

// What the economy asks of the player: the windows of shortages, confirmations and level-ups. Without any, a shortage stays one and a
// question is answered by `answer`.
class EconomyWindows : public Later<EconomyWindows> {
 public:
  virtual RequestResult<PayResult> ConfirmPayment(const Resource&, const PayData&) { return answer; }
  // The offer ends when `isWanted` says no: nobody shall pay for what has gone.
  virtual RequestResult<CanPayResult> BuyMissing(const std::vector<Resource>&, std::function<bool()> /*isWanted*/) {
    return CanPayResult::NotEnough;
  }
  virtual void OpenEnergyWindow(Energy&, int) {}
  virtual void TellNoAd(Callback<> onDismissed) { onDismissed(); }
  virtual void GiveFullScreen(const Resource& award);  // what an advertisement has brought; else it counts at once
  virtual void LockInput(bool) {}                      // while an advertisement runs
  virtual void QueueLevelUp(int, int) {}
  virtual void ShowSpent(const Resource&, std::optional<int> /*sceneId*/) {}
  // An item is about to be bought for Brimbucks; once it has been, the answer tells the server who was waiting for it.
  virtual std::function<void()> TrackBuyItem(int /*itemId*/, int /*cash*/) {
    return [] {};
  }
  virtual void GiveAwards(const std::vector<Resource>& awards);  // and show them, if there is anything to show
  virtual void ShowSpentEnergy(const Energy&, int, int) {}
  virtual std::function<void()> WayTo(const Resource&) { return nullptr; }  // to where it is made

  static inline PayResult answer = PayResult::Success;
};
