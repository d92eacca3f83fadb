#pragma once
#include "game/net/Request.h"

// Opens a session. It tells the server of the device; the answer is the whole profile.
class InitRequest : public BaseRequest {
 public:
  InitRequest(const std::string& language, std::optional<Moment> testDate, Callback<NetResponse> callback);

  std::string DescribeMethods() const override { return "NetworkRequests.Simple.InitRequest"; }
};
