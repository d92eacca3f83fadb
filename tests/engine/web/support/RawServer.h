#pragma once
#include <functional>
#include <string>
#include <thread>

// Says exactly what it is told to, whether or not that is HTTP. Each connection gets the next answer.
class RawServer {
 public:
  using Answer = std::function<void(int connection, const std::string& request)>;

  explicit RawServer(Answer answer);
  ~RawServer();

  std::string Url() const { return "http://127.0.0.1:" + std::to_string(port) + "/"; }

  static void Say(int connection, std::string_view bytes);
  static std::string Hear(int connection);  // whatever has come; nothing at the end

 private:
  void Live();

  Answer answer;
  int listener;
  int port = 0;
  std::thread thread;
};
