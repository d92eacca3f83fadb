/*
 * Builds the request that opens a session, with the version, the device, the language and the time
 * zone. What doesn't apply is left out: the advertising data, the Android API level and the test
 * date.
 */
#include "game/net/InitRequest.h"

#include "game/base/BuildConfig.h"
#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "platform/Device.h"

namespace {

Json SocialData(const std::string& language) {
  Json::Object data;
  // tm_gmtoff is in seconds east of UTC, so the server gets minutes: 7200 becomes 120.
  data["timezone"] = LocalTime(Clock::Now()).date.tm_gmtoff / 60;
  data["language"] = language;
  return data;
}

}  // namespace

InitRequest::InitRequest(const std::string& language, std::optional<Moment> testDate, Callback<NetResponse> callback)
    : BaseRequest(RequestActionType::execute, {}, std::move(callback)) {
  Add("method", RequestMethod(NetworkRequetsSimple::Initialize).ServerMethodName());
  Add("first_init", "1");
  Add("version", BuildConfig::Version);
  Add("device_type", GetDeviceType());
  Add("device_model", Device::Model());
  if (auto main = MainController::Instance(); main && main->AdvertisingManager.Nanigans.Initialized()) {
    Add("srcint", "6");
    Add("subid", main->AdvertisingManager.Nanigans.NanPid());
  }
  if (BuildConfig::Platform == BuildPlatform::Android) Add("device_os", std::to_string(SystemInfo::Instance().GetApiLevel()));
  Add("social_data", SocialData(language));
  // Whole seconds since the epoch, rounded down: 10.9 becomes 10.
  if (testDate) Add("test_date", std::chrono::floor<std::chrono::seconds>(*testDate).time_since_epoch().count());
}
