/*
 * Declares a tooltip that sells one piece of land and is opened through a target of its own
 * instead of an entity. BuyMoney and BuyCash spend the prices that Init has worked out, so they
 * are meant for an unlocked location, where those prices are set.
 */
#pragma once
#include "engine/ui/Button.h"
#include "game/city/tooltips/ActionTooltip.h"
#include "game/city/tooltips/ITooltipTarget.h"
#include "game/config/ExpansionsDB.h"
#include "game/config/LocalizationComponent.h"
#include "game/profile/PriceTag.h"

struct BuyExpansionTooltipData {
  int Id = 0;
  ExpansionReqData Cost;
  // The part of the price that remains, so 0.75 is shown as 25 percent off. Empty without a sale.
  std::optional<float> Discount;
  // In map pixels, and turned into a canvas place on each update, so the tooltip follows the map.
  Vector2 TooltipWorldPosition{0};
};

// Sells a piece of land for coins or gems. Where a building has to open the location first, it leads there.
class BuyExpansionTooltip : public ActionTooltip {
 public:
  // Each call makes a new target, so opening the same land again replaces the old tooltip at once
  // instead of waiting for it to close.
  static void Open(int expansionId, std::optional<Vector2> mapPixels = {});  // else over its middle
  static void CloseOpen();

  using ActionTooltip::Init;
  void Init(const BuyExpansionTooltipData& given);
  void BuyMoney();
  void BuyCash() { Buy(inGems); }
  void ShowLockObject();

  template <class Fields>
  void Describe(Fields& f) {
    ActionTooltip::Describe(f);
    f("locked", lockedPanel, Required);
    f("unlockNeed", unlockNeedText, Required);
    f("unlocked", unlockedPanel, Required);
    f("moneyPrice", moneyPrice, Required);
    f("cashPrice", cashPrice, Required);
    f("cashButton", cashButton, Required);
    f("sale", salePanel, Required);
    f("saleText", badgeText, Required);
    f("oldCashPrice", oldCashPriceField, Required);
  }

 protected:
  void OnClose() override;
  void UpdatePosition() override;

 private:
  class Target;
  struct Watching : Living {};

  void SetState();
  void Buy(const Resource& price);
  void OnAnswer(PayResult result);

  BuyExpansionTooltipData data;
  Resource inCoins, inGems;
  // Becomes IgnoreConfirm after an answer of NeedConfirm and stays so for the rest of this
  // tooltip's life.
  PayConfirmType payConfirmType = PayConfirmType::Default;
  std::shared_ptr<Target> target;
  std::optional<Watching> watching;
  Ref<SceneObject> lockedPanel, unlockedPanel, salePanel;
  Ref<LocalizationComponent> unlockNeedText, badgeText;
  Ref<PriceTag> moneyPrice, cashPrice;
  Ref<Label> oldCashPriceField;
  Ref<Button> cashButton;
};
