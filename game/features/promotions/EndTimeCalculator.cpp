/*
 * Works out a promotion's end on the device's clock from server timestamps. The constructor reads
 * and converts them, Validate throws if the time is already over, and SetEndTime, called when the
 * promotion starts, replaces the end and sends it back as a server timestamp. The raw stamps are
 * kept beside the converted times so that the errors can quote what the server sent.
 */
#include "game/features/promotions/EndTimeCalculator.h"

#include "engine/base/DescribeJson.h"
#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "game/base/TimeManager.h"
#include "game/features/promotions/PromotionRequests.h"

namespace {

struct Times {
  std::optional<int64_t> timePressing;
  bool noValidation = false;

  template <class Fields>
  void Describe(Fields& f) {
    f("time_pressing", timePressing);
    f("no_endtime_validation", noValidation);
  }
};

std::optional<Moment> OnThisDevice(std::optional<int64_t> timestamp) {
  if (!timestamp) return {};
  return MainController::Instance()->TimeManager()->ServerTimestampToClientTime(*timestamp);
}

[[noreturn]] void Refuse(std::string_view what, Moment moment, int64_t stamp) {
  throw std::runtime_error(
      fmt::format("client received {} in the past {:%Y-%m-%d %H:%M:%S} (timestamp {})", what, LocalTime(moment).date, stamp));
}

}  // namespace

EndTimeCalculator::EndTimeCalculator(const Json::Object& promotionData, const Json::Object* vars, PromotionStatus state) : state(state) {
  Path root;
  JsonReader record(promotionData, root);
  Times times;
  record("id", promoId, Required);
  record("parameters", times, Required);
  record("actual", actualTimeStamp);
  if (vars) JsonReader(*vars, root)("endTime", endTimeStamp);
  noValidation = times.noValidation;
  timePressingSeconds = times.timePressing;
  EndTime = OnThisDevice(endTimeStamp);
  Actual = OnThisDevice(actualTimeStamp);
  if (timePressingSeconds) TimePressing = std::chrono::seconds(*timePressingSeconds);
}

void EndTimeCalculator::Validate() const {
  // A gift that is ready may still be taken after the end, so canTakeAward isn't checked.
  if (noValidation || state == PromotionStatus::canTakeAward) return;
  Moment now = Clock::Now();
  // Actual is looked at only when there is no EndTime.
  if (EndTime) {
    if (*EndTime < now) Refuse("endTime", *EndTime, *endTimeStamp);
  } else if (Actual && *Actual < now) {
    Refuse("actual", *Actual, *actualTimeStamp);
  } else if (timePressingSeconds && *timePressingSeconds < 0) {
    throw std::runtime_error(fmt::format("client received negative time_pressing {0} (seconds {0})", *timePressingSeconds));
  }
}

void EndTimeCalculator::SetEndTime() {
  // If now is 10:00, TimePressing two hours and Actual 11:00, the end is 11:00.
  Moment now = Clock::Now(), end = now + TimePressing.value_or(Duration());
  if (Actual && end > *Actual) end = *Actual;
  EndTime.reset();
  // With nothing to add, end stays at now, which stands for no end: EndTime remains empty and
  // nothing is sent.
  if (end == now) return;
  EndTime = end;
  int64_t stamp = MainController::Instance()->TimeManager()->ClientTimeToServerTimestampSec(end);
  Send<PromotionRequests::SetPromotionVarRequest>(promoId, "endTime", Json(stamp));
}
