#include "engine/input/EventSystem.h"
#include "game/base/Report.h"
#include "game/profile/ClientVars.h"
#include "game/profile/CurrencyManager.h"
#include "game/profile/EconomyWindows.h"
#include "game/profile/Player.h"
#include "game/profile/ProfileController.h"

RequestResult<PayResult> CurrencyManager::TryToUseResources(std::vector<Resource> resources, PayData data) {
  RequestResult<PayResult> result;
  ProfileController::Instance()->Start(PaySafely(std::move(resources), std::move(data), result));
  return result;
}

void CurrencyManager::TryToUseResources(std::vector<Resource> resources, Callback<PayResult> callback, PayData data) {
  TryToUseResources(std::move(resources), std::move(data)).Completed(this, [callback](PayResult result) { callback(result); });
}

Stream<PayResult> CurrencyManager::ObserveTryToUseResources(const Resource& resource, PayData data) {
  return Stream<PayResult>([self = Ref(this), resource, data](Observer<PayResult> observer) {
    PayData own = data;
    own.isWanted = [observer, isWanted = data.isWanted] { return !observer.IsOver() && (!isWanted || isWanted()); };
    self->TryToUseResources(resource, own).Completed(self.Get(), [observer](PayResult result) {
      observer.Hear(result);
      observer.Finish();
    });
  });
}

RequestResult<CanPayResult> CurrencyManager::TryToBuyResIfNotEnough(const std::vector<Resource>& resources, bool buy,
                                                                    std::function<bool()> isWanted) {
  if (HaveResources(resources)) return CanPayResult::EnoughResources;
  if (!buy) return CanPayResult::NotEnough;
  OnNotEnoughToBuy.Raise(resources);
  return EconomyWindows::Current().BuyMissing(resources, std::move(isWanted));
}

// No caller waits for ever: what goes wrong inside a payment is reported and counts as called off.
Routine CurrencyManager::PaySafely(std::vector<Resource> resources, PayData data, RequestResult<PayResult> result) {
  try {
    Routine payment = Pay(std::move(resources), std::move(data), result);
    co_await std::move(payment);
  } catch (...) {
    Report::Error(std::current_exception());
    if (!result.Done()) result.OnResult(PayResult::Cancelled);
  }
}

Routine CurrencyManager::Pay(std::vector<Resource> resources, PayData data, RequestResult<PayResult> result) {
  struct Calls : Living {
    bool isOff = false;
  };
  auto calls = std::make_shared<Calls>();
  if (data.cancelObservable) {
    data.cancelObservable->First().On(calls.get(), [off = &calls->isOff] { *off = true; });
  }
  // Also for the windows that sell what is missing.
  auto isWanted = [calls, asked = data.isWanted] { return !calls->isOff && (!asked || asked()); };

  bool isShort = !HaveResources(resources);
  auto topUp = TryToBuyResIfNotEnough(resources, data.buy, isWanted);
  CanPayResult canPay = co_await topUp;
  if (canPay == CanPayResult::NotEnough) co_return result.OnResult(PayResult::NotEnough);
  if (canPay != CanPayResult::EnoughResources) co_return result.OnResult(PayResult::StartTutor);

  // The panel that would ask for a second tap has gone by the time the player has bought what he lacked for it: that says it, too.
  bool isAgreed = data.payConfirmType == PayConfirmType::IgnoreConfirm || (isShort && data.payConfirmType == PayConfirmType::Default);
  for (auto& resource : resources) {
    bool asks = resource.type == AwardType::cash && !isAgreed && Player::Settings().BrimbucksConfirmation();
    if (!asks || !isWanted()) continue;
    if (data.payConfirmType == PayConfirmType::Default) co_return result.OnResult(PayResult::NeedConfirm);
    auto question = EconomyWindows::Current().ConfirmPayment(resource, data);
    PayResult answer = co_await question;
    if (answer == PayResult::Success) continue;
    result.OnResult(PayResult::Cancelled);
    if (answer == PayResult::NotEnough) TryToBuyResIfNotEnough(resources, data.buy, isWanted);
    co_return;
  }

  // Something may have been spent while the player was being asked.
  if (!isWanted()) co_return result.OnResult(PayResult::Cancelled);
  if (!HaveResources(resources)) co_return result.OnResult(PayResult::NotEnough);
  for (auto& resource : resources) {
    if (data.pay) UseResource(resource, data.showMsg, data.sceneId);
    if (resource.type == AwardType::cash) EventSystem::IgnoreSecondTap();  // who isn't asked would buy the next one, too
  }
  result.OnResult(PayResult::Success);
}
