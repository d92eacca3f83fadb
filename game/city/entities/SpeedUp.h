#pragma once
#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "game/profile/PayData.h"
#include "game/rules/SpeedUpCostType.h"

class BuildingEntity;
class TimerState;
enum class FlushTimerType;

// Ends what a building waits for, for Brimbucks. Everything is read from the building at the moment of the question.
class ISpeedUp {
 public:
  static std::unique_ptr<ISpeedUp> Create(BuildingEntity& building);  // for its work; none for clubs and workshops

  virtual ~ISpeedUp() = default;

  bool IsActive() const { return Skipped(); }
  Duration TimeLeft() const;
  Resource Cost() const;
  virtual bool IsFree() const = 0;
  void TryToSpeedUp(PayConfirmType payConfirmType, Callback<PayResult> callback = {});

 protected:
  ISpeedUp(BuildingEntity& building, SpeedUpCostType costType, FlushTimerType timerType)
      : building(building), costType(costType), timerType(timerType) {}

  virtual TimerState* Skipped() const = 0;  // none while there is nothing to skip

  BuildingEntity& building;

 private:
  SpeedUpCostType costType;
  FlushTimerType timerType;
};

// The price of a wait, none once it is over, falls while the player buys gems for it. The answer says what he has paid.
using PriceOfTime = std::function<std::optional<int>()>;
void PayForTime(BuildingEntity& building, PriceOfTime price, Callback<PayResult, int> callback, PayConfirmType confirmation);
void PayForTime(Living& payer, PriceOfTime price, Callback<PayResult, int> callback, PayData payment);

// The pause between two steps of a site. It is free on the first levels.
class CooldownSpeedUpHelper : public ISpeedUp {
 public:
  explicit CooldownSpeedUpHelper(BuildingEntity& building);
  bool IsFree() const override;

 protected:
  TimerState* Skipped() const override;
};

// The income of a house, the work of a factory or of a business. It is free as long as the first tutorial runs.
class CommonSpeedUpHelper : public ISpeedUp {
 public:
  explicit CommonSpeedUpHelper(BuildingEntity& building);
  bool IsFree() const override;

 protected:
  TimerState* Skipped() const override;
};
