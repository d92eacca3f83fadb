#pragma once
#include <optional>

#include "engine/base/Callback.h"
#include "engine/base/Clock.h"
#include "engine/base/DescribeJson.h"
#include "engine/base/Streams.h"
#include "game/net/NetResponse.h"
#include "game/net/RequestMethod.h"

enum class RequestActionType { execute, executeBatch };

constexpr auto NamesOf(RequestActionType) {
  return Names<RequestActionType>({{"execute", RequestActionType::execute}, {"executeBatch", RequestActionType::executeBatch}});
}

// A message to the game server. It is sent once, and hears of its answer or of the failure that ended it.
class BaseRequest : public Living {
 public:
  explicit BaseRequest(RequestActionType action, Json::Object data = {}, Callback<NetResponse> callback = {});
  virtual ~BaseRequest() = default;

  // What every message carries. Added when the message is built.
  virtual void AddMandatoryParams();
  // The whole message. Keys that are added to the data later are not in it.
  Json Envelope() const;
  // The name of the request for log texts.
  virtual std::string DescribeMethods() const = 0;

  // Hands over a good answer. Returns what is wrong with it, if anything.
  NetworkErrorPtr OnResponse(Answer answer);
  virtual void OnError(NetworkErrorPtr error);

  // The outcome, once, after the request itself has read it. Who asks later hears nothing.
  Stream<NetResponse> Observe();
  const std::optional<NetResponse>& Result() const { return result; }

  static int GetDeviceType();        // the number of the store that this build is made for
  static std::string GetPlatform();  // and its name

 protected:
  // Reads the answer and calls back the feature, before anybody who observes this request. What it throws ends the session.
  virtual NetworkErrorPtr ProcessResponse(const Json::Object& answer);

  // Refuses a key that is there already.
  void Add(std::string_view key, Json value);

  Json::Object data;

 private:
  void OnResult(const NetResponse& outcome);

  RequestActionType action;
  Callback<NetResponse> callback;
  std::optional<Subject<NetResponse>> observed;
  std::optional<NetResponse> result;
};

// A message within the session.
class SessionRequest : public BaseRequest {
 public:
  using BaseRequest::BaseRequest;
  void AddMandatoryParams() override;
};

// The call of one server method. Most features derive their own small class, which adds its keys in its constructor and
// reads the answer in ProcessResponse.
class Request : public SessionRequest {
 public:
  // The method follows the keys of a ready data object; keys that a derived class adds follow the method.
  explicit Request(RequestMethod method, Json::Object data = {}, Callback<NetResponse> callback = {});

  const RequestMethod& Method() const { return method; }
  std::string DescribeMethods() const override { return method.ServerMethodName(); }

 private:
  friend class BatchingController;
  friend class BatchRequest;

  RequestMethod method;
  Moment timeAddToBatch;
};

// A call whose answer becomes a record. By default it is read by its field names; then its own `PostProcess(answer)`, if it
// has one, completes it. On a failure nothing comes.
template <class TResult = void>
class JsonRequest : public Request {
 public:
  explicit JsonRequest(RequestMethod method, Json::Object data = {}) : Request(std::move(method), std::move(data)) {}

  Stream<TResult> ObserveDeserialized();

 protected:
  virtual TResult DeserializeResult(const Json::Object& answer);
};

// A call whose answer only says that it succeeded. On a failure the stream ends without a signal.
template <>
class JsonRequest<void> : public Request {
 public:
  explicit JsonRequest(RequestMethod method, Json::Object data = {}) : Request(std::move(method), std::move(data)) {}

  Stream<Unit> ObserveDeserialized();
};

// Completes each record of a list with its own element of the answer.
template <class T>
void PostProcessArray(std::vector<T>& records, const Json::Array& answers) {
  static const Json::Object nothing;
  for (size_t i = 0; i < answers.size(); ++i) {
    auto* answer = answers[i].As<Json::Object>();
    records.at(i).PostProcess(answer ? *answer : nothing);
  }
}

template <class TResult>
Stream<TResult> JsonRequest<TResult>::ObserveDeserialized() {
  auto outcome = Observe();
  return Stream<TResult>([outcome, request = Ref<JsonRequest>(this)](Observer<TResult> observer) {
    outcome.Connect({observer,
                     [observer, request](const NetResponse& response) {
                       if (response.error) return;
                       observer.Hear(request->DeserializeResult(*response.response));
                       observer.Finish();
                     },
                     [](std::exception_ptr) {}});
  });
}

template <class TResult>
TResult JsonRequest<TResult>::DeserializeResult(const Json::Object& answer) {
  if constexpr (std::is_same_v<TResult, Json::Object>) {
    return answer;
  } else {
    TResult record{};
    Path root;
    JsonReader fields(answer, root);
    record.Describe(fields);
    if constexpr (requires { record.PostProcess(answer); }) record.PostProcess(answer);
    return record;
  }
}
