/*
 * Listens on a free local port and hands the first bytes of each connection to a callback, one
 * connection after another on a single thread.
 */
#include "tests/engine/web/support/RawServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

RawServer::RawServer(Answer answer) : answer(std::move(answer)), listener(socket(AF_INET, SOCK_STREAM, 0)) {
  sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size = sizeof address;
  bind(listener, reinterpret_cast<sockaddr*>(&address), size);
  listen(listener, 8);
  // Port 0 was bound, so the number the system chose is asked for here.
  getsockname(listener, reinterpret_cast<sockaddr*>(&address), &size);
  port = ntohs(address.sin_port);
  thread = std::thread([this] { Live(); });
}

RawServer::~RawServer() {
  // Wakes the thread from accept, which then fails and ends the loop; join would wait forever
  // otherwise.
  shutdown(listener, SHUT_RDWR);
  thread.join();
  close(listener);
}

void RawServer::Live() {
  for (int connection; (connection = accept(listener, nullptr, nullptr)) >= 0; close(connection)) {
    answer(connection, Hear(connection));
  }
}

// Without the flag, a client that has gone would end the process by signal.
void RawServer::Say(int connection, std::string_view bytes) { send(connection, bytes.data(), bytes.size(), MSG_NOSIGNAL); }

std::string RawServer::Hear(int connection) {
  std::string heard(1 << 16, '\0');
  heard.resize(size_t(std::max<ssize_t>(0, recv(connection, heard.data(), heard.size(), 0))));
  return heard;
}
