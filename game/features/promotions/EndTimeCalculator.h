#pragma once
#include <optional>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "game/features/promotions/PromotionStatus.h"

// Knows when a promotion ends: so long after its start, and never later than its hard limit. Times are those of the device.
class EndTimeCalculator {
 public:
  std::optional<Moment> EndTime;         // none if it goes on without end
  std::optional<Moment> Actual;          // the hard limit
  std::optional<Duration> TimePressing;  // how long it runs once it has started

  EndTimeCalculator(const Json::Object& promotionData, const Json::Object* vars, PromotionStatus state);

  void Validate() const;  // refuses a promotion whose time is over
  void SetEndTime();      // it starts now; the server keeps the end

 private:
  int promoId = 0;
  std::optional<int64_t> endTimeStamp, actualTimeStamp, timePressingSeconds;
  PromotionStatus state;
  bool noValidation = false;
};
