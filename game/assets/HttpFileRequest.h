/*
 * One HTTP download through the engine's client, in the form that the download code expects. Send
 * starts the exchange, IsDone tells when it has ended or was aborted, and the getters for errors
 * and data then read one shared answer.
 */
#pragma once
#include <optional>

#include "engine/web/HttpClient.h"
#include "game/assets/FileRequest.h"

class HttpFileRequest : public FileRequest {
 public:
  explicit HttpFileRequest(std::string url) : url(std::move(url)) {}
  ~HttpFileRequest() override { Abort(); }

  void Send() override { exchange = HttpClient::Send({url}); }
  void Abort() override;

  const std::string& Url() const override { return url; }
  bool IsDone() const override { return isAborted || exchange.IsOver(); }
  uint64_t DownloadedBytes() const override { return exchange.DownloadedBytes(); }
  float Progress() const override;

  bool IsNetworkError() const override { return !Answer().networkError.empty(); }
  /* Has a meaning only once IsDone is true. */
  bool IsHttpError() const override { return Answer().status >= 400; }
  std::string Error() const override { return Answer().IsGood() ? "" : Answer().ErrorText(); }
  const std::string& Data() const override { return Answer().body; }

 private:
  const HttpAnswer& Answer() const;

  std::string url;
  HttpExchange exchange;
  bool isAborted = false;
  /* Filled by const getters on first use, hence mutable. */
  mutable std::optional<HttpAnswer> answer;
};
