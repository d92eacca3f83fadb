#pragma once
#include "game/net/Awards.h"
#include "game/net/Request.h"

// The server has refused this call alone, and the session goes on. Whoever waits for the answer hears of it: nothing has come of the call.
inline bool IsPassedOver(const Json::Object& answer) { return answer.Find("exception") != nullptr; }

// A call with values that may still change while it waits: they are read when the message is written.
class LateRequest : public Request {
 public:
  using Request::Request;

  void ReadLate() {
    for (auto& [key, read] : late) data[key] = read();
  }
  void AddMandatoryParams() override {
    ReadLate();
    Request::AddMandatoryParams();
  }

 protected:
  void AddLate(const std::string& key, std::function<Json()> read) {
    Add(key, nullptr);
    late.emplace_back(key, std::move(read));
  }

 private:
  std::vector<std::pair<std::string, std::function<Json()>>> late;
};

// The calls of features whose answer is awards, or a record that the feature reads by itself. The callback runs before anybody else hears
// of the answer.
class AnsweredRequest : public LateRequest {
 public:
  AnsweredRequest(RequestMethod method, Callback<Json::Object> callback) : LateRequest(std::move(method)), callback(std::move(callback)) {}

 protected:
  NetworkErrorPtr ProcessResponse(const Json::Object& answer) override {
    callback(answer);
    return nullptr;
  }

  // Members that an answer can't do without. Of a call that was passed over they are empty.
  static const Json& Needed(const Json::Object& answer, std::string_view name) {
    if (const Json* member = answer.Find(name)) return *member;
    throw DataError(std::string(name), "is missing");
  }
  template <class T>
  static T Read(const Json::Object& answer, std::string_view name) {
    T value{};
    if (!IsPassedOver(answer)) ReadJson(Needed(answer, name), value, Path{nullptr, name});
    return value;
  }

 private:
  Callback<Json::Object> callback;
};

class AwardsRequest : public AnsweredRequest {
 public:
  using OnAwards = Callback<std::vector<Resource>>;

  AwardsRequest(RequestMethod method, OnAwards onAwards)
      : AnsweredRequest(std::move(method), Callback<Json::Object>::OfValues([onAwards = std::move(onAwards)](const Json::Object& answer) {
                          onAwards(Awards::Read(answer));
                        })) {}
};
