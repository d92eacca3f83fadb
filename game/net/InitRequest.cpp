#include "game/net/InitRequest.h"

#include "game/base/BuildConfig.h"
#include "game/base/LocalTime.h"
#include "game/base/MainController.h"
#include "game/config/Localization.h"
#include "platform/Device.h"

namespace {

const char* ServerCode(Language language) {
  switch (language) {
    case Language::English:
    case Language::Longlish: return "en";
    case Language::French: return "fr";
    case Language::German: return "de";
    case Language::Russian: return "ru";
    case Language::Spanish: return "es";
    case Language::Italian: return "it";
    case Language::Portuguese: return "pt";
    case Language::Chinese:
    case Language::ChineseTraditional: return "zh";
    case Language::Japanese: return "ja";
    case Language::Korean: return "ko";
    default:
      Report::Error("enum value mapping not implemented");
      return "en";
  }
}

Json SocialData() {
  Json::Object data;
  data["timezone"] = LocalTime(Clock::Now()).date.tm_gmtoff / 60;
  data["language"] = ServerCode(Localization::CurrentLanguage());
  return data;
}

}  // namespace

InitRequest::InitRequest(std::optional<Moment> testDate, Callback<NetResponse> callback)
    : BaseRequest(RequestActionType::execute, {}, std::move(callback)) {
  Add("method", RequestMethod(NetworkRequetsSimple::Initialize).ServerMethodName());
  Add("first_init", "1");
  Add("version", BuildConfig::Version);
  Add("device_type", GetDeviceType());
  Add("device_model", Device::Model());
  if (auto* main = MainController::Instance(); main && main->AdvertisingManager.Nanigans.Initialized()) {
    Add("srcint", "6");
    Add("subid", main->AdvertisingManager.Nanigans.NanPid());
  }
  Add("social_data", SocialData());
  if (testDate) Add("test_date", std::chrono::floor<std::chrono::seconds>(*testDate).time_since_epoch().count());
}
