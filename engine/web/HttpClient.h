#pragma once
#include <atomic>
#include <cstdint>
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/Waits.h"

// One field of a form. A file is read while it is sent, however large it is.
struct HttpPart {
  std::string name;
  std::string fileName;
  std::string type;
  std::filesystem::path file;
};

struct HttpRequest {
  std::string url;  // http or https
  std::string method = "GET";
  std::vector<std::pair<std::string, std::string>> headers;  // these and no others
  std::string body;
  std::vector<HttpPart> parts;  // instead of the body
  std::filesystem::path file;   // takes the answer's body, which needs no memory then
};

struct HttpAnswer {
  std::string networkError;  // what went wrong on the way; empty if an answer came
  int status = 0;
  std::string reason;                          // the server's words for it, such as "Not Found"
  std::map<std::string, std::string> headers;  // under lower-case names
  std::string body;                            // exactly the bytes that were sent
  bool isRefusedByDisk = false;                // the request's file couldn't take them

  bool IsGood() const { return networkError.empty() && status < 400; }
  std::string ErrorText() const { return networkError.empty() ? "HTTP status " + std::to_string(status) : networkError; }
};

// One request under way. Copies stand for the same one.
//
//   auto exchange = HttpClient::Send({.url = url});
//   HttpAnswer answer = co_await exchange;
class HttpExchange {
 public:
  struct State {
    std::atomic<bool> isAborted = false;
    std::atomic<uint64_t> downloadedBytes = 0;
    std::atomic<uint64_t> expectedBytes = 0;
    Result<std::shared_ptr<HttpAnswer>> answer;
  };

  HttpExchange() = default;
  explicit HttpExchange(std::shared_ptr<State> state) : state(std::move(state)) {}

  void Abort();  // no answer comes any more
  uint64_t DownloadedBytes() const { return state->downloadedBytes; }
  uint64_t ExpectedBytes() const { return state->expectedBytes; }  // 0 while or if the server doesn't tell

  bool IsOver() const { return state->answer.IsOver(); }
  void WakeWhenOver(RunWake wake) const { state->answer.WakeWhenOver(wake); }

  bool await_ready() const { return IsOver(); }
  void await_suspend(Routine::Frame frame) const { WakeWhenOver(frame.NextWake()); }
  HttpAnswer& await_resume() const { return *state->answer.await_resume(); }  // who needs a large body alone may move it out

 private:
  std::shared_ptr<State> state = std::make_shared<State>();
};

// Asks the web on a thread of its own. Answers enter the game once a frame.
class HttpClient {
 public:
  static HttpExchange Send(HttpRequest request);
  static int CountUnderway();  // answers that are still on their way; one that has come waits for the next frame
  static void Stop();          // at the end of the program
};
