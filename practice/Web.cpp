/*
 * Runs a small HTTP server on the loopback address, with coroutines that share one thread and one
 * io_context. Accept() starts a Serve() for each connection, which reads a request, lets the
 * callback answer it, holds the reply back if it is too early and then sends it, cuts it short or
 * drops it. Since the connections are touched on that thread alone, they need no lock, and other
 * threads get there through Do(). Only what CountHeldBack() reads is shared: `heldUntil` under the
 * mutex and the atomic `stalled`.
 */
#include "practice/Web.h"

#include <fmt/format.h>

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/asio/write.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/string_body.hpp>
#include <future>
#include <list>

#include "engine/base/Log.h"
#include "practice/PushDoor.h"

namespace practice {

namespace asio = boost::asio;
namespace http = boost::beast::http;
using asio::use_awaitable;
using asio::ip::tcp;

// `context` is declared before the acceptor and the sockets, so it is destroyed after them, as
// they need it to the end.
struct Web::Net {
  static constexpr size_t mostConnections = 100;

  explicit Net(Web& web) : web(web) {}

  void Listen(unsigned short port) {
    acceptor.emplace(context, tcp::endpoint(asio::ip::address_v4::loopback(), port));
    asio::co_spawn(context, Accept(), asio::detached);
  }

  // Too many open files, or whoever has gone again already, are no reason to listen no more.
  asio::awaitable<void> Accept() {
    for (;;) {
      boost::system::error_code error;
      auto socket = co_await acceptor->async_accept(asio::redirect_error(use_awaitable, error));
      // Closing the acceptor ends the pending accept with this error and so this loop. Listen()
      // starts a new one.
      if (error == asio::error::operation_aborted) co_return;  // closed
      if (error) {
        // An error such as too many open files would come back at once, so without the pause this
        // loop would keep the thread busy.
        asio::steady_timer moment(context, std::chrono::milliseconds(100));
        co_await moment.async_wait(use_awaitable);
        continue;
      }
      // A std::list, because Serve() holds its iterator while other connections come and go.
      connections.push_front(std::move(socket));
      asio::co_spawn(context, Serve(connections.begin()), asio::detached);
      // New ones go to the front, so the back is the oldest. It is only closed here; its own
      // Serve() notices and erases it. The overload with an error code doesn't throw, which would
      // end Accept().
      if (connections.size() > mostConnections) connections.back().close(error);
    }
  }

  asio::awaitable<void> Serve(std::list<tcp::socket>::iterator socket) {
    try {
      // Lives as long as the connection, since a read may already take in the start of the next
      // request.
      boost::beast::flat_buffer buffer;
      for (bool goesOn = true; goesOn;) {
        http::request<http::string_body> request;
        co_await http::async_read(*socket, buffer, request, use_awaitable);
        std::string path(request.target());
        path = path.substr(0, path.find('?'));
        if (path == PushDoor::path && boost::beast::websocket::is_upgrade(request)) {
          if (PushDoor::IsWelcome(request)) co_await pushes.Serve(*socket, std::move(request));
          break;
        }
        WebRequest asked{std::string(request.method_string()), path, request.body(), std::string(request["BRM-Body-Signature"])};
        WebReply reply = Answer(asked);
        if (Clock::Now() < reply.notBefore) co_await HoldBack(*socket, reply);
        // The callback has run by now, so what a lost request has changed stays changed, though
        // the client hears nothing.
        goesOn = !reply.isLost && request.keep_alive();
        if (!reply.isLost) co_await Send(*socket, reply);
      }
    } catch (const boost::system::system_error&) {
      // the other side has gone, or Close() has cut the connection
    }
    // Erasing destroys the socket and thereby closes it. Nothing may use the iterator after this.
    connections.erase(socket);
  }

  // Turns an exception into a reply with status 500. Serve() would otherwise take a system_error
  // from the callback for a broken connection.
  WebReply Answer(const WebRequest& request) {
    try {
      return web.answer(request);
    } catch (const std::exception& error) {
      Log::Error("The practice server failed at {}: {}", request.path, error.what());
      return {.status = 500, .body = error.what()};
    }
  }

  // The device clock may be held in somebody's hand, so we look at it instead of sleeping until the moment.
  asio::awaitable<void> HoldBack(tcp::socket& socket, const WebReply& reply) {
    // The lock guards against CountHeldBack() on other threads and must not be held across a
    // co_await. The multiset allows equal moments, and the iterator later removes just this one.
    std::unique_lock guard(web.holding);
    auto held = web.heldUntil.insert(reply.notBefore);
    guard.unlock();
    asio::steady_timer timer(context);
    // If the clock stands still, only the client's leaving ends this wait.
    while (Clock::Now() < reply.notBefore && !HasGone(socket)) {
      timer.expires_after(std::chrono::milliseconds(1));
      co_await timer.async_wait(use_awaitable);
    }
    guard.lock();
    web.heldUntil.erase(held);
  }

  // Peeks at one byte without waiting or taking it. would_block means an open but quiet
  // connection, a byte means the next request is there, and any other error means the client has
  // gone.
  static bool HasGone(tcp::socket& socket) {
    char next;
    boost::system::error_code error;
    socket.non_blocking(true, error);
    if (!error) socket.receive(asio::buffer(&next, 1), tcp::socket::message_peek, error);
    return error && error != asio::error::would_block;
  }

  asio::awaitable<void> LookAgain(std::function<void()> look) {
    asio::steady_timer timer(context);
    for (;;) {
      timer.expires_after(std::chrono::milliseconds(20));
      co_await timer.async_wait(use_awaitable);
      try {
        look();
      } catch (const std::exception& error) {
        Log::Error("The practice server failed by itself: {}", error.what());
      }
    }
  }

  // Content-Length always names the full size. With 1000 bytes and stopsAfter 300, the client is
  // promised 1000, gets 300 and waits for the rest.
  asio::awaitable<void> Send(tcp::socket& socket, const WebReply& reply) {
    std::string head = fmt::format("HTTP/1.1 {} {}\r\nContent-Length: {}\r\n", reply.status,
                                   http::obsolete_reason(http::int_to_status(reply.status)).to_string(), reply.Bytes().size());
    for (auto& [name, value] : reply.headers) head += name + ": " + value + "\r\n";
    head += "\r\n";
    std::array<asio::const_buffer, 2> parts{asio::buffer(head),
                                            asio::buffer(reply.Bytes().substr(0, reply.stopsAfter.value_or(std::string::npos)))};
    co_await asio::async_write(socket, parts, use_awaitable);
    if (!reply.stopsAfter) co_return;
    ++web.stalled;
    char silence;
    boost::system::error_code gone;
    // Keeps the connection open until the client sends something or leaves. The error is
    // redirected, since an exception would skip the decrement below.
    co_await socket.async_read_some(asio::buffer(&silence, 1), asio::redirect_error(use_awaitable, gone));
    --web.stalled;
  }

  Web& web;
  asio::io_context context;
  std::optional<tcp::acceptor> acceptor;
  std::list<tcp::socket> connections;
  PushDoor pushes;
};

Web::Web(unsigned short wanted, Answer answer) : answer(std::move(answer)), net(std::make_unique<Net>(*this)) {
  net->Listen(wanted);
  // With port 0 the system has chosen one, and Open() needs the real number to listen there again.
  port = net->acceptor->local_endpoint().port();
  thread = std::thread([this] {
    // Keeps run() from returning when Close() has left nothing to wait for.
    auto work = asio::make_work_guard(net->context);
    net->context.run();
  });
}

Web::~Web() {
  net->context.stop();
  thread.join();
}

int Web::CountHeldBack() const {
  std::lock_guard guard(holding);
  // Moments that have passed no longer count, even if HoldBack() hasn't noticed yet. With 10, 20
  // and 30 held and the clock at 20, only 30 counts.
  return stalled + int(std::distance(heldUntil.upper_bound(Clock::Now()), heldUntil.end()));
}

std::string Web::Url() const { return fmt::format("http://127.0.0.1:{}/", port); }

void Web::Open() {
  Do([this] {
    if (!net->acceptor->is_open()) net->Listen(port);
  });
}

void Web::Close() {
  Do([this] {
    net->acceptor->close();
    for (auto& socket : net->connections) socket.close();
  });
}

void Web::Push(const Json& message, std::optional<int> playerId) { net->pushes.Send(message, playerId); }
void Web::Watch(std::function<void()> look) { asio::co_spawn(net->context, net->LookAgain(std::move(look)), asio::detached); }

// Must not be called on the server's own thread, which would wait for a task that only it can run.
// The task may be captured by reference because get() returns only after it has run, and get()
// also rethrows its exception.
void Web::Do(std::function<void()> work) {
  std::packaged_task<void()> task(std::move(work));
  auto done = task.get_future();
  asio::post(net->context, [&task] { task(); });
  done.get();
}

}  // namespace practice
