#pragma once
#include <memory>
#include <string>

#include "engine/base/Event.h"

// A connection over which both sides send texts whenever they like. It works beside the game; what it tells enters once a frame.
class WebSocket : public Living {
 public:
  Event<> OnOpened;
  Event<std::string> OnText;
  Event<std::string> OnClosed;  // by the other side or by a fault, with the reason; once, and then nothing more

  explicit WebSocket(const std::string& url);  // http, https, ws or wss
  ~WebSocket();

  void Send(std::string text);  // before the opening it waits
  void Ask(std::string text);   // the same; until the next text comes, Workers count an answer on its way

 private:
  class Connection;

  std::shared_ptr<Connection> connection;
};
