#pragma once
#include <atomic>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <set>
#include <string>
#include <thread>
#include <utility>
#include <vector>

#include "engine/base/Clock.h"
#include "engine/base/Json.h"
#include "engine/files/MappedFile.h"

namespace practice {

struct WebRequest {
  std::string method;
  std::string path;
  std::string body;
  std::string signature;
};

// What goes back, and what may go wrong with it on the way.
struct WebReply {
  int status = 200;
  std::string body;
  std::shared_ptr<const MappedFile> file = nullptr;  // goes out in place of the body
  std::vector<std::pair<std::string, std::string>> headers;
  Moment notBefore;                  // by the device clock
  bool isLost = false;               // the connection closes without an answer
  std::optional<size_t> stopsAfter;  // so many bytes arrive, and then nothing more

  std::string_view Bytes() const { return file ? file->Bytes() : body; }
};

// A small web server with a thread of its own. Every request is answered on that thread, one at a time.
class Web {
 public:
  using Answer = std::function<WebReply(const WebRequest&)>;

  Web(unsigned short port, Answer answer);  // port 0: any free one
  ~Web();

  std::string Url() const;    // ends with "/"
  int CountHeldBack() const;  // answers that wait on purpose

  void Open();   // on the same port as before
  void Close();  // cuts every connection

  // For work on the server's own thread: to the games of this player that listen, or to all.
  void Push(const Json& message, std::optional<int> playerId = {});
  void Watch(std::function<void()> look);  // is called again and again, between two requests

  // Runs `work` between two requests and waits for its end. What it throws is thrown here.
  void Do(std::function<void()> work);

 private:
  struct Net;  // keeps the network library out of this header

  Answer answer;
  unsigned short port;
  mutable std::mutex holding;
  std::multiset<Moment> heldUntil;  // each answer that is held back; they look at the clock only now and then
  std::atomic<int> stalled = 0;
  std::unique_ptr<Net> net;
  std::thread thread;
};

}  // namespace practice
