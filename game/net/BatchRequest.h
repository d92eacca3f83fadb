#pragma once
#include <memory>
#include <vector>

#include "game/net/Request.h"

// Several calls in one message. The answer holds one element for each of them.
class BatchRequest : public SessionRequest {
 public:
  BatchRequest(std::vector<std::unique_ptr<Request>> requests, Callback<NetResponse> callback);

  const std::vector<std::unique_ptr<Request>>& Requests() const { return requests; }

  void AddMandatoryParams() override;  // numbers the calls, then the batch itself
  std::string DescribeMethods() const override;
  void OnError(NetworkErrorPtr error) override;

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override;

 private:
  std::vector<std::unique_ptr<Request>> requests;
};
