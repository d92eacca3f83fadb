#include "engine/web/WebSocket.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <deque>
#include <thread>

#include "engine/base/Workers.h"
#include "engine/web/Url.h"

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;
using asio::ip::tcp;

namespace {

constexpr auto patience = std::chrono::seconds(30);  // for each step of the opening

// One thread for all connections.
struct Net {
  Net() {
    secure.set_default_verify_paths();
    secure.set_verify_mode(asio::ssl::verify_peer);
    std::thread([this] { context.run(); }).detach();
  }

  asio::io_context context{1};
  asio::executor_work_guard<asio::io_context::executor_type> stays{context.get_executor()};
  asio::ssl::context secure{asio::ssl::context::tls_client};
};

Net& TheNet() {
  static auto& net = *new Net;
  return net;
}

using Plain = beast::websocket::stream<beast::tcp_stream>;
using Secure = beast::websocket::stream<beast::ssl_stream<beast::tcp_stream>>;

}  // namespace

// The half that lives on the other thread. Whatever works on it keeps it alive.
class WebSocket::Connection : public std::enable_shared_from_this<Connection> {
 public:
  explicit Connection(Ref<WebSocket> owner) : owner(owner) {}
  virtual ~Connection() = default;
  virtual void Open(Url url) = 0;
  virtual void Send(std::string text) = 0;
  virtual void Close() = 0;

 protected:
  template <class Tell>
  void TellOwner(Tell tell) {
    // Only the game's thread may ask whether the owner still lives.
    Workers::Enter([owner = owner, tell = std::move(tell)] {
      if (owner) tell(*owner);
    });
  }

 private:
  Ref<WebSocket> owner;
};

template <class Stream>
class WebSocket::ConnectionOver : public Connection {
 public:
  template <class... Needs>
  explicit ConnectionOver(Ref<WebSocket> owner, Needs&... needs) : Connection(owner), stream(TheNet().context, needs...) {}

  void Open(Url url) override {
    asio::co_spawn(TheNet().context, Live(std::move(url), this->shared_from_this()), asio::detached);
  }

  void Send(std::string text) override {
    asio::post(TheNet().context, [this, self = this->shared_from_this(), text = std::move(text)]() mutable {
      waiting.push_back(std::move(text));
      WriteNext();
    });
  }

  void Close() override {
    asio::post(TheNet().context, [this, self = this->shared_from_this()] { beast::get_lowest_layer(stream).close(); });
  }

 private:
  asio::awaitable<void> Live(Url url, [[maybe_unused]] std::shared_ptr<Connection> self) {
    std::string reason;
    try {
      co_await Connect(url);
      isOpen = true;
      TellOwner([](WebSocket& socket) { socket.OnOpened.Raise(); });
      WriteNext();
      for (;;) {
        beast::flat_buffer buffer;
        co_await stream.async_read(buffer, use_awaitable);
        TellOwner([text = beast::buffers_to_string(buffer.data())](WebSocket& socket) { socket.OnText.Raise(text); });
      }
    } catch (const boost::system::system_error& error) {
      reason = error.code().message();
    }
    isOpen = false;
    TellOwner([reason](WebSocket& socket) { socket.OnClosed.Raise(reason); });
  }

  asio::awaitable<void> Connect(const Url& url) {
    auto& socket = beast::get_lowest_layer(stream);
    tcp::resolver resolver(TheNet().context);
    auto places = co_await resolver.async_resolve(url.host, url.port, use_awaitable);
    socket.expires_after(patience);
    co_await socket.async_connect(places, use_awaitable);
    if constexpr (std::is_same_v<Stream, Secure>) {
      auto& secure = stream.next_layer();
      SSL_set_tlsext_host_name(secure.native_handle(), url.host.c_str());
      secure.set_verify_callback(asio::ssl::host_name_verification(url.host));
      co_await secure.async_handshake(asio::ssl::stream_base::client, use_awaitable);
    }
    socket.expires_never();
    stream.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
    co_await stream.async_handshake(url.host, url.target, use_awaitable);
  }

  void WriteNext() {
    if (!isOpen || isWriting || waiting.empty()) return;
    isWriting = true;
    stream.async_write(asio::buffer(waiting.front()), [this, self = this->shared_from_this()](beast::error_code error, size_t) {
      isWriting = false;
      waiting.pop_front();
      if (!error) WriteNext();  // the reading side reports the error
    });
  }

  Stream stream;
  std::deque<std::string> waiting;
  bool isOpen = false;
  bool isWriting = false;
};

WebSocket::WebSocket(const std::string& address) {
  try {
    Url url = Url::Parse(address);
    if (url.IsSecure()) connection = std::make_shared<ConnectionOver<Secure>>(this, TheNet().secure);
    else connection = std::make_shared<ConnectionOver<Plain>>(this);
    connection->Open(std::move(url));
  } catch (const std::invalid_argument& error) {
    Workers::Enter([self = Ref(this), reason = std::string(error.what())] {
      if (self) self->OnClosed.Raise(reason);
    });
  }
}

WebSocket::~WebSocket() {
  if (connection) connection->Close();
}

void WebSocket::Send(std::string text) {
  if (connection) connection->Send(std::move(text));
}
