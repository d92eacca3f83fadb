/*
 * Runs WebSocket connections on one network thread and brings their news back to the game's
 * thread. A WebSocket is only a handle; its Connection posts each send and close to the network
 * thread, so the queue and the flags there need no lock. The coroutine Live connects, shakes hands
 * and then reads until an error ends it, while WriteNext empties the queue. Events return through
 * Workers::Enter and are dropped if the owner has gone.
 */
#include "engine/web/WebSocket.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/websocket.hpp>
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
  // The members are initialised before this body runs, so the thread finds a finished context.
  Net() {
    std::thread([this] { context.run(); }).detach();
  }

  asio::io_context context{1};
  // Without this guard run() would return as soon as no connection had work, and later connections
  // would never move.
  asio::executor_work_guard<asio::io_context::executor_type> stays{context.get_executor()};
};

Net& TheNet() {
  // It is never deleted, because the detached thread may still use the context while the program
  // ends.
  static auto& net = *new Net;
  return net;
}

// It reads all certificates of the system, so only who needs them makes it.
asio::ssl::context& Trust() {
  static auto& trust = *[] {
    auto* made = new asio::ssl::context(asio::ssl::context::tls_client);
    made->set_default_verify_paths();
    made->set_verify_mode(asio::ssl::verify_peer);
    return made;
  }();
  return trust;
}

// The way to the other side, encrypted or not. Whoever reads or writes is the same to it: otherwise the compiler would make the whole
// protocol once more for each of the two ways.
class Line {
 public:
  using executor_type = beast::tcp_stream::executor_type;
  using Done = std::function<void(beast::error_code, size_t)>;

  explicit Line(bool isSecure) : socket(TheNet().context) {
    if (isSecure) secure.emplace(socket, Trust());
  }

  // Resolving the name comes before the deadline; the TCP connect and the TLS handshake then share
  // one span of `patience`.
  asio::awaitable<void> Connect(const Url& url) {
    tcp::resolver resolver(TheNet().context);
    auto places = co_await resolver.async_resolve(url.host, url.port, use_awaitable);
    socket.expires_after(patience);
    co_await socket.async_connect(places, use_awaitable);
    socket.socket().set_option(tcp::no_delay(true));
    if (secure) {
      // The name must be set before the handshake, as a server with several hosts picks its
      // certificate by it. The callback then ties the certificate to this host, which a valid
      // chain alone would not do.
      SSL_set_tlsext_host_name(secure->native_handle(), url.host.c_str());
      secure->set_verify_callback(asio::ssl::host_name_verification(url.host));
      co_await secure->async_handshake(asio::ssl::stream_base::client, use_awaitable);
    }
    // From here the WebSocket layer keeps its own time limits; the old deadline would cut off a
    // quiet connection.
    socket.expires_never();
  }
  void Close() { socket.close(); }

  // What the protocol asks of a stream.
  executor_type get_executor() { return socket.get_executor(); }
  template <class Buffers, class Handler>
  auto async_read_some(const Buffers& buffers, Handler&& handler) {
    auto start = [this](auto handler, asio::mutable_buffer to) { Read(to, Shared(std::move(handler))); };
    return asio::async_initiate<Handler, void(beast::error_code, size_t)>(start, handler, First<asio::mutable_buffer>(buffers));
  }
  template <class Buffers, class Handler>
  auto async_write_some(const Buffers& buffers, Handler&& handler) {
    auto start = [this](auto handler, asio::const_buffer from) { Write(from, Shared(std::move(handler))); };
    return asio::async_initiate<Handler, void(beast::error_code, size_t)>(start, handler, First<asio::const_buffer>(buffers));
  }
  // Beast finds these functions by the argument's type when it drops a connection. They close the
  // socket directly, without a TLS farewell.
  friend void beast_close_socket(Line& line) { line.Close(); }
  friend void teardown(beast::role_type, Line& line, beast::error_code&) { line.Close(); }
  template <class Handler>
  friend void async_teardown(beast::role_type, Line& line, Handler&& handler) {
    line.Close();
    // The handler is posted, not called here, since an asynchronous operation must not complete
    // inside the call that starts it.
    asio::post(line.get_executor(), beast::bind_front_handler(std::forward<Handler>(handler), beast::error_code()));
  }

 private:
  void Read(asio::mutable_buffer to, Done done) {
    secure ? secure->async_read_some(to, std::move(done)) : socket.async_read_some(to, std::move(done));
  }
  void Write(asio::const_buffer from, Done done) {
    secure ? secure->async_write_some(from, std::move(done)) : socket.async_write_some(from, std::move(done));
  }

  template <class Buffer, class Buffers>
  static Buffer First(const Buffers& buffers) {
    // Passing on one buffer is enough, because a "some" operation may move fewer bytes than asked
    // and the caller comes back for the rest. Empty buffers are skipped, as a transfer of 0 bytes
    // would make no progress.
    for (auto at = asio::buffer_sequence_begin(buffers); at != asio::buffer_sequence_end(buffers); ++at) {
      if (Buffer buffer = *at; buffer.size() > 0) return buffer;
    }
    return {};
  }
  template <class Handler>
  static Done Shared(Handler handler) {
    // std::function needs something that can be copied, but handlers may only be movable, hence
    // the shared pointer.
    return [shared = std::make_shared<Handler>(std::move(handler))](beast::error_code error, size_t count) { (*shared)(error, count); };
  }

  beast::tcp_stream socket;
  // It refers to `socket`, so it must be declared after it and be destroyed first.
  std::optional<asio::ssl::stream<beast::tcp_stream&>> secure;
};

}  // namespace

// The half that lives on the other thread. Whatever works on it keeps it alive.
class WebSocket::Connection : public std::enable_shared_from_this<Connection> {
 public:
  Connection(Ref<WebSocket> owner, bool isSecure) : owner(owner), stream(isSecure) {}

  // The coroutine's parameter keeps the connection alive until Live ends. shared_from_this() needs
  // an existing shared_ptr, so this can't happen in the constructor.
  void Open(Url url) { asio::co_spawn(TheNet().context, Live(std::move(url), shared_from_this()), asio::detached); }

  void Send(std::string text, std::shared_ptr<void> answer) {
    asio::post(TheNet().context, [this, self = shared_from_this(), text = std::move(text), answer = std::move(answer)]() mutable {
      // Before the opening `awaited` still holds the token of the opening, and after the end
      // nothing would release a new one.
      if (answer && isOpen) awaited = std::move(answer);
      waiting.push_back(std::move(text));
      WriteNext();
    });
  }

  void Close() {
    // Closing makes the pending read fail, which leads Live to its end.
    asio::post(TheNet().context, [this, self = shared_from_this()] { stream.next_layer().Close(); });
  }

 private:
  template <class Tell>
  void TellOwner(Tell tell) {
    // Only the game's thread may ask whether the owner still lives.
    Workers::Enter([owner = owner, tell = std::move(tell)] {
      if (owner) tell(*owner);
    });
  }

  asio::awaitable<void> Live(Url url, [[maybe_unused]] std::shared_ptr<Connection> self) {
    std::string reason;
    try {
      co_await stream.next_layer().Connect(url);
      stream.set_option(beast::websocket::stream_base::timeout::suggested(beast::role_type::client));
      co_await stream.async_handshake(url.host, url.target, use_awaitable);
      isOpen = true;
      // The news is handed over before the token is released, so the count doesn't end while the
      // news is still unqueued. The same order holds for texts and for the closing.
      TellOwner([](WebSocket& socket) { socket.OnOpened.Raise(); });
      awaited.reset();
      // Sends whatever was queued during the opening; `isOpen` must be set by now, or this would
      // do nothing.
      WriteNext();
      // Only an exception leaves this loop; an orderly close by the other side arrives as one,
      // too.
      for (;;) {
        beast::flat_buffer buffer;
        co_await stream.async_read(buffer, use_awaitable);
        TellOwner([text = beast::buffers_to_string(buffer.data())](WebSocket& socket) { socket.OnText.Raise(text); });
        awaited.reset();
      }
    } catch (const boost::system::system_error& error) {
      reason = error.code().message();
    }
    isOpen = false;
    TellOwner([reason](WebSocket& socket) { socket.OnClosed.Raise(reason); });
    awaited.reset();
  }

  void WriteNext() {
    // Beast allows one write at a time, so each completion starts the next and texts leave in the
    // order they were queued.
    if (!isOpen || isWriting || waiting.empty()) return;
    isWriting = true;
    // The write only refers to the text's memory, so the text stays at the front until it is done.
    // Adding to the back of a deque doesn't move it.
    stream.async_write(asio::buffer(waiting.front()), [this, self = shared_from_this()](beast::error_code error, size_t) {
      isWriting = false;
      waiting.pop_front();
      if (!error) WriteNext();  // the reading side reports the error
    });
  }

  Ref<WebSocket> owner;
  beast::websocket::stream<Line> stream;
  std::deque<std::string> waiting;
  std::shared_ptr<void> awaited = Workers::Begin();  // the opening, and then an answer
  bool isOpen = false;
  bool isWriting = false;
};

WebSocket::WebSocket(const std::string& address) {
  try {
    Url url = Url::Parse(address);
    connection = std::make_shared<Connection>(this, url.IsSecure());
    connection->Open(std::move(url));
  } catch (const std::invalid_argument& error) {
    // The failure is told later, so the creator has time to subscribe to OnClosed. `connection`
    // stays null, and Send and Ask then do nothing.
    Workers::Enter([self = Ref(this), reason = std::string(error.what())] {
      if (self) self->OnClosed.Raise(reason);
    });
  }
}

WebSocket::~WebSocket() {
  if (connection) connection->Close();
}

void WebSocket::Send(std::string text) {
  if (connection) connection->Send(std::move(text), nullptr);
}

void WebSocket::Ask(std::string text) {
  // The token is taken here, before the post, so the count starts without waiting for the network
  // thread.
  if (connection) connection->Send(std::move(text), Workers::Begin());
}
