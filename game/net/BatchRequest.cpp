/*
 * Sends several requests as one message and deals the elements of the answer back to them by
 * position. AddMandatoryParams copies the data of each request into the list, ProcessResponse
 * hands out the results, and an error of the batch reaches the requests before the batch itself.
 */
#include "game/net/BatchRequest.h"

#include "game/net/AnsweredRequests.h"
#include "game/net/Network.h"
#include "game/net/NetworkController.h"

BatchRequest::BatchRequest(std::vector<std::unique_ptr<Request>> requests, Callback<NetResponse> callback)
    : SessionRequest(RequestActionType::executeBatch, {}, std::move(callback)), requests(std::move(requests)) {}

void BatchRequest::AddMandatoryParams() {
  Json::Array list;
  for (auto& request : requests) {
    // The requests' own AddMandatoryParams isn't called here, so late values have to be read
    // before the data is copied into the list.
    if (auto* open = dynamic_cast<LateRequest*>(request.get())) open->ReadLate();
    request->data["msgidx"] = NetworkController::Instance()->NextMsgIndex();
    list.push_back(request->data);
  }
  Add("batchlist", std::move(list));
  SessionRequest::AddMandatoryParams();
}

std::string BatchRequest::DescribeMethods() const {
  std::string names;
  for (auto& request : requests) (names += names.empty() ? "" : ", ") += request->DescribeMethods();
  return names;
}

void BatchRequest::OnError(NetworkErrorPtr error) {
  for (auto& request : requests) request->OnError(error);
  SessionRequest::OnError(std::move(error));
}

NetworkErrorPtr BatchRequest::ProcessResponse(const Json::Object& answer) {
  const Json* responses = answer.Find("batchResponse");
  if (!responses) return std::make_shared<ServerError>("Doesn't include 'batchResponse\" key.");
  if (responses->IsNull()) return std::make_shared<ServerError>("'batchResponse\" value is null.");
  auto* list = responses->As<Json::Array>();
  // Elements match requests by index alone, so a different count rejects the whole answer.
  if (!list || list->size() != requests.size()) {
    return std::make_shared<ServerError>("Invalid responses count in batch response.");
  }
  for (size_t i = 0; i < requests.size(); ++i) {
    // An empty answer arrives as an empty list.
    auto* element = (*list)[i].As<Json::Object>();
    // The first error ends the loop: if the second of three fails, the first has had its answer
    // and the third isn't handed one.
    if (auto error = Network::HandOver(*requests[i], std::make_shared<Json::Object>(element ? *element : Json::Object()))) {
      return error;
    }
  }
  return nullptr;
}
