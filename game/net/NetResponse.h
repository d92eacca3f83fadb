#pragma once
#include <exception>
#include <memory>
#include <optional>
#include <string>

#include "engine/base/Json.h"

// Why a request got no good answer.
class NetworkError {
 public:
  explicit NetworkError(std::string msg) : msg(std::move(msg)) {}
  virtual ~NetworkError() = default;

  const std::string& Msg() const { return msg; }
  virtual std::string ToString() const { return msg; }

 private:
  std::string msg;
};

enum class RequestErrorGroup { Unknown, Network, ProxyResponce };

// The message or its answer got lost on the way.
class SystemError : public NetworkError {
 public:
  SystemError(RequestErrorGroup errorGroup, const std::string& message, const std::string& exceptionInfo = {})
      : NetworkError(message + " " + exceptionInfo), errorGroup(errorGroup) {}

  const RequestErrorGroup errorGroup;
};

// The server refused, or its answer makes no sense.
class ServerError : public NetworkError {
 public:
  explicit ServerError(std::string msg, std::optional<int32_t> code = {}, std::optional<Json::Object> additionalData = {})
      : NetworkError(std::move(msg)), code(code), additionalData(std::move(additionalData)) {}

  std::string ToString() const override;

  const std::optional<int32_t> code;
  const std::optional<Json::Object> additionalData;
};

// Our own code failed while it handled an answer.
class ClientError : public NetworkError {
 public:
  explicit ClientError(std::exception_ptr exception);

  const std::exception_ptr exception;
};

using NetworkErrorPtr = std::shared_ptr<const NetworkError>;

// The answer object of one request. It shares the memory of the message that it came with.
using Answer = std::shared_ptr<const Json::Object>;

// What became of a request: either is set.
struct NetResponse {
  NetworkErrorPtr error;
  Answer response;
};
