/*
 * Serves WebSocket connections on one worker thread and hands what they hear to the main thread.
 * Wishes are posted to the io_context, so that the worker alone uses the stream and the queue of
 * outgoing messages. News travels back through Arrived under one shared mutex, and Update turns it
 * into calls of the owner. A line connects, then reads until an error ends it, while its writes
 * follow one another from the queue. Running operations hold the line by shared_ptr, so it can
 * outlive its socket object.
 */
#include "engine/web/WebSocket.h"

#include <boost/asio/awaitable.hpp>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ssl/host_name_verification.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/ssl.hpp>
#include <boost/beast/websocket.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {
namespace {
namespace asio = boost::asio;
namespace beast = boost::beast;
namespace websocket = beast::websocket;
using boost::system::error_code;
using PlainStream = beast::tcp_stream;
using GuardedStream = beast::ssl_stream<beast::tcp_stream>;

auto ToDuration(double seconds) {
  // The cast is needed because chrono does not turn fractions into whole clock ticks by itself;
  // 2.5 becomes the ticks of two and a half seconds.
  return std::chrono::duration_cast<std::chrono::steady_clock::duration>(std::chrono::duration<double>(seconds));
}

struct Address {
  bool IsGuarded;
  std::string Host, Port, Path;

  // Returns nothing if the address is broken, or if others could listen to the line.
  static std::optional<Address> Read(std::string_view url) {
    const bool isGuarded = url.starts_with("wss://");
    if (!isGuarded && !url.starts_with("ws://")) return {};
    url.remove_prefix(isGuarded ? 6 : 5);
    // The server's part ends at the first of these signs: "a:81?x" gives the place "a:81" and the
    // path "?x", which gets a "/" in front below.
    const std::string_view place = url.substr(0, url.find_first_of("/?#"));
    // What stands before an "@" would be a user name and not the server, and readers of addresses
    // differ on whether a backslash ends the name.
    if (place.find_first_of("@\\") != place.npos) return {};
    const size_t colon = place.rfind(':');
    // In a bracketed IPv6 address the last colon may stand before the "]"; then it belongs to the
    // host, and no port is given.
    const bool hasPort = colon != place.npos && place.find(']', colon) == place.npos;
    Address address{isGuarded, std::string(place.substr(0, hasPort ? colon : place.npos)),
                    hasPort     ? std::string(place.substr(colon + 1))
                    : isGuarded ? "443"
                                : "80",
                    std::string(url.substr(place.size()))};
    if (!address.Path.starts_with('/')) address.Path.insert(0, "/");
    const bool isThisMachine = address.Host == "127.0.0.1" || address.Host == "localhost";
    if (address.Host.empty() || (!isGuarded && !isThisMachine)) return {};
    return address;
  }
  // The server as a request names it. Proxies compare names exactly, and browsers leave the usual port out.
  std::string Name() const { return Port == (IsGuarded ? "443" : "80") ? Host : Host + ":" + Port; }
};
}  // namespace

// Shared by the main thread and the one that serves it. What is not under the lock belongs to the latter.
class WebSocket::Line : public std::enable_shared_from_this<Line> {
 public:
  struct News {
    enum { Opening, Speech, Ending } Kind;
    std::string Text = {};
    bool IsBinary = false;
    WebState State = WebState::Finished;
  };
  struct Message {
    enum { Text, Binary, Ping, Farewell } Kind;
    std::string Content = {};
  };

  Line(asio::io_context& io, std::mutex& mutex, std::condition_variable& changed, Rules rules)
      : _io(io), _rules(std::move(rules)), _deadline(io), _mutex(mutex), _changed(changed) {}
  virtual ~Line() = default;

  virtual void Begin() = 0;
  virtual void SetLongestSilence(double seconds) = 0;
  // Beast allows one write at a time. A size of 1 after the push means that the queue was empty,
  // so nothing is under way and this message starts at once; otherwise OnSent reaches it later.
  // Before the line is open, messages only gather, and Open sends the first.
  void Say(Message message) {
    if (message.Kind == Message::Farewell && !_isOpen) return End(WebState::Aborted, "left");
    _outgoing.push_back(std::move(message));
    if (_isOpen && _outgoing.size() == 1) SendNext();
  }

  void Refuse(std::string why) { End(WebState::Error, std::move(why)); }

  // Under the lock.
  std::vector<News> Arrived;
  bool IsOver = false;
  bool IsLeft = false;   // its owner has gone
  bool IsAsked = false;  // by a ping, which is answered after all that was said before it
  bool IsSilent = false;
  // A line is busy only while something is expected of it: its end after IsLeft, or a pong after
  // IsAsked. IsSilent takes it out of the waiting until it is heard again.
  bool IsIdle() const { return IsOver || IsSilent || !(IsLeft || IsAsked); }

 protected:
  virtual void Send(const Message& message) = 0;
  virtual void Cut() = 0;

  void SendNext() {
    if (!_outgoing.empty()) Send(_outgoing.front());
  }
  // The message is popped only when its write has ended, because the buffer points into it; a
  // deque leaves its elements in place when more are pushed behind them. After an error the chain
  // stops. The default argument lets one handler serve writes, which report a size, and pings and
  // closes, which do not.
  auto OnSent() {
    return [self = shared_from_this()](error_code error, size_t = 0) {
      self->_outgoing.pop_front();
      if (!error) self->SendNext();
    };
  }
  void Tell(News news) {
    const std::lock_guard lock(_mutex);
    IsSilent = false;
    if (!IsOver) Arrived.push_back(std::move(news));
    _changed.notify_all();
  }
  void NotePong() {
    const std::lock_guard lock(_mutex);
    IsSilent = false;
    IsAsked = false;
    _changed.notify_all();
  }
  void Open() {
    _deadline.cancel();
    _isOpen = true;
    Tell({News::Opening});
    SendNext();
  }
  // Ending must be told before IsOver is set, since Tell drops whatever comes after that. Cut
  // makes a pending read fail, which brings Talk here again; by then IsOver is set, so the owner
  // hears of one end only.
  void End(WebState state, std::string why) {
    Tell({News::Ending, std::move(why), false, state});
    _deadline.cancel();
    Cut();
    const std::lock_guard lock(_mutex);
    IsOver = true;
    _changed.notify_all();
  }
  void End(const error_code& error) {
    if (error == websocket::error::closed) return End(WebState::Finished, "closed by the server");
    const bool isLate = error == beast::error::timeout || error == asio::error::timed_out;
    End(!isLate ? WebState::Error : _isOpen ? WebState::TimedOut : WebState::ConnectionTimedOut, error.message());
  }

  asio::io_context& _io;
  const Rules _rules;
  // Copied when the line is made, so that the worker need not ask WebClient.
  const std::string _agent = WebClient::Instance().Agent();
  asio::steady_timer _deadline;  // of the whole way to an open line

 private:
  std::mutex& _mutex;
  std::condition_variable& _changed;
  std::deque<Message> _outgoing;  // the first one is on its way once the line is open
  bool _isOpen = false;
};

template <class Stream>
class WebSocket::LineOver final : public Line {
  static constexpr bool IsGuarded = std::is_same_v<Stream, GuardedStream>;

 public:
  template <class... A>
  LineOver(Address address, asio::io_context& io, std::mutex& mutex, std::condition_variable& changed, Rules rules,
           A&... guard)
      : Line(io, mutex, changed, std::move(rules)),
        _address(std::move(address)),
        _resolver(io),
        _stream(io, guard...) {}

  void Begin() override {
    _deadline.expires_after(ToDuration(_rules.ConnectTimeout));
    // Cancelling the timer also calls this handler, but with an error, so only a deadline that has
    // run out ends the line.
    _deadline.async_wait([self = Self()](error_code error) {
      if (!error) self->End(beast::error::timeout);
    });
    asio::co_spawn(_io, Talk(Self()), asio::detached);
  }
  void SetLongestSilence(double seconds) override {
    _silence = ToDuration(seconds);
    SetTimeouts();
  }

 private:
  std::shared_ptr<LineOver> Self() { return std::static_pointer_cast<LineOver>(shared_from_this()); }

  // This static function holds `self`, because the line may outlive everybody else who knows it.
  static asio::awaitable<void> Talk(std::shared_ptr<LineOver> self) {
    try {
      co_await self->Connect();
      self->Open();
      beast::flat_buffer message;
      // The loop is left only by an exception: a close by the server, a timeout and Cut all arrive
      // below as a system_error.
      for (;; message.clear()) {
        co_await self->_stream.async_read(message, asio::use_awaitable);
        self->Tell({News::Speech, beast::buffers_to_string(message.cdata()), self->_stream.got_binary()});
      }
    } catch (const boost::system::system_error& error) {
      self->End(error.code());
    }
  }
  asio::awaitable<void> Connect() {
    auto& wire = beast::get_lowest_layer(_stream);
    const auto places = co_await _resolver.async_resolve(_address.Host, _address.Port, asio::use_awaitable);
    co_await wire.async_connect(places, asio::use_awaitable);
    wire.socket().set_option(asio::ip::tcp::no_delay(true));
    if constexpr (IsGuarded) {
      auto& guard = _stream.next_layer();
      // Reads a file, so this does not happen on the main thread.
      SSL_CTX_set_default_verify_paths(SSL_get_SSL_CTX(guard.native_handle()));
      // Names the host in the TLS greeting, so that a machine with several names can choose the
      // right certificate. The next line then compares the certificate with that same name.
      SSL_set_tlsext_host_name(guard.native_handle(), _address.Host.c_str());
      guard.set_verify_callback(asio::ssl::host_name_verification(_address.Host));
      co_await guard.async_handshake(asio::ssl::stream_base::client, asio::use_awaitable);
    }
    wire.expires_never();  // from here on, SetTimeouts limits the time
    SetTimeouts();
    _stream.read_message_max(_rules.MostBytes);
    // Beast calls this from within a read, so pongs are noticed because Talk keeps reading.
    _stream.control_callback([this](websocket::frame_type kind, beast::string_view) {
      if (kind == websocket::frame_type::pong) NotePong();
    });
    _stream.set_option(websocket::stream_base::decorator([this](websocket::request_type& request) {
      if (!_agent.empty()) request.set(beast::http::field::user_agent, _agent);
    }));
    websocket::permessage_deflate packing;
    packing.client_enable = true;
    _stream.set_option(packing);
    co_await _stream.async_handshake(_address.Name(), _address.Path, asio::use_awaitable);
  }

  void SetTimeouts() {
    // The last value turns off Beast's own pings: with a silence of 30 seconds, an open line on
    // which nothing arrives for that long ends with a timeout.
    _stream.set_option(websocket::stream_base::timeout{ToDuration(_rules.ConnectTimeout), _silence, false});
  }

  // The message must stay where it is until the handler runs, so it is passed from the front of
  // the queue and not from a copy.
  void Send(const Message& message) override {
    if (message.Kind == Message::Ping) return _stream.async_ping({}, OnSent());
    if (message.Kind == Message::Farewell) return _stream.async_close(websocket::close_code::normal, OnSent());
    _stream.binary(message.Kind == Message::Binary);
    _stream.async_write(asio::buffer(message.Content), OnSent());
  }
  // Cancelling the resolver ends a name lookup, and closing the socket ends whatever waits on the
  // connection; either may be under way.
  void Cut() override {
    _resolver.cancel();
    beast::get_lowest_layer(_stream).close();
  }

  const Address _address;
  asio::ip::tcp::resolver _resolver;
  websocket::stream<Stream> _stream;
  std::chrono::steady_clock::duration _silence = websocket::stream_base::none();
};

// Lines are made with references to Mutex, Changed and Io, so these are declared before the list
// and destroyed after it. The thread starts in the constructor's body, when all members exist.
struct WebSockets::Work {
  Work() {
    Guard.set_verify_mode(asio::ssl::verify_peer);
    Guard.set_options(asio::ssl::context::no_tlsv1 | asio::ssl::context::no_tlsv1_1);
    Thread = std::thread([this] { Io.run(); });
  }
  ~Work() {
    // Without this, run would not return, because Stays keeps it waiting even when there is
    // nothing to do. Work that is still queued is not carried out.
    Io.stop();
    Thread.join();
  }
  std::mutex Mutex;
  std::condition_variable Changed;
  asio::ssl::context Guard{asio::ssl::context::tls_client};
  asio::io_context Io{1};
  asio::executor_work_guard<asio::io_context::executor_type> Stays{Io.get_executor()};
  std::thread Thread;
  struct Served {
    Ref<WebSocket> Owner;
    std::shared_ptr<WebSocket::Line> Line;
  };
  std::vector<Served> Lines;  // until they are over, and all is told
};

WebSockets::WebSockets() = default;
WebSockets::~WebSockets() = default;
// The thread is started by the first use, so a program without sockets has none.
WebSockets::Work& WebSockets::Working() {
  if (!_work) _work = std::make_unique<Work>();
  return *_work;
}

void WebSockets::Update() {
  if (!_work) return;
  using News = WebSocket::Line::News;
  // Goes through a copy, because a callback may make a new WebSocket, which adds to Lines. The
  // lock is held only for the swap: a callback that destroys a socket takes the same mutex.
  for (const auto lines = _work->Lines; const auto& [owner, line] : lines) {
    std::vector<News> arrived;
    {
      const std::lock_guard lock(_work->Mutex);
      arrived.swap(line->Arrived);
    }
    for (const News& news : arrived) {
      // Asked before each piece of news, since the previous callback may have destroyed the owner.
      if (!owner) break;
      if (news.Kind == News::Opening) owner->Opened();
      if (news.Kind == News::Speech) owner->Heard(news.Text, news.IsBinary);
      if (news.Kind == News::Ending) owner->Ended(news.State, news.Text);
    }
  }
  const std::lock_guard lock(_work->Mutex);
  // News that came after the swap above keeps its line in the list until a later Update.
  std::erase_if(_work->Lines, [](const auto& served) { return served.Line->IsOver && served.Line->Arrived.empty(); });
}

void WebSockets::WaitUntilIdle() {
  if (!_work) return;
  std::unique_lock lock(_work->Mutex);
  for (const auto& [owner, line] : _work->Lines) {
    // Lines that are already left or asked are waited for without another ping.
    if (!line->IsIdle()) continue;
    if (line->IsOver || line->IsSilent) continue;
    line->IsAsked = true;
    asio::post(_work->Io, [line] { line->Say({WebSocket::Line::Message::Ping}); });
  }
  const auto isIdle = [this] {
    return std::ranges::all_of(_work->Lines, [](const auto& served) { return served.Line->IsIdle(); });
  };
  // Waits at most one second for all lines together and gives up the lock meanwhile, so that the
  // worker can report. Those that have not answered are marked silent: if one of three lines
  // hangs, this call takes the full second, but the next one passes over it unless it has spoken.
  if (_work->Changed.wait_for(lock, std::chrono::seconds(1), isIdle)) return;
  for (const auto& [owner, line] : _work->Lines)
    if (!line->IsIdle()) line->IsSilent = true;
}

WebSocket::WebSocket(Rules rules) {
  auto& work = WebSockets::Instance().Working();
  const auto make = [&]<class Stream>(Address address, auto&... guard) {
    _line = std::make_shared<LineOver<Stream>>(std::move(address), work.Io, work.Mutex, work.Changed, std::move(rules),
                                               guard...);
  };
  // Read before `make` runs, which moves the rules away. A broken address still gets a line, a
  // plain one that is never begun, so that the refusal reaches the owner through Update and not
  // inside the constructor.
  const auto address = Address::Read(rules.Url);
  if (address && address->IsGuarded)
    make.operator()<GuardedStream>(*address, work.Guard);
  else
    make.operator()<PlainStream>(address.value_or(Address()));
  work.Lines.push_back({this, _line});
  asio::post(work.Io, [line = _line, isFine = bool(address)] {
    isFine ? line->Begin() : line->Refuse("only wss addresses are called");
  });
}
WebSocket::~WebSocket() {
  WebSockets* const all = WebSockets::Find();
  if (!all) return;
  {
    const std::lock_guard lock(all->Working().Mutex);
    // Set at once and not by the posted task, so that a WaitUntilIdle right after this already
    // waits for the line to end. The farewell joins the queue behind what was said before.
    _line->IsLeft = true;
  }
  asio::post(all->Working().Io, [line = _line] { line->Say({Line::Message::Farewell}); });
}
void WebSocket::Say(std::string message, bool isBinary) {
  // Posted tasks run in order on the single worker, so messages keep the order in which they were
  // said.
  asio::post(WebSockets::Instance().Working().Io, [line = _line, isBinary, message = std::move(message)]() mutable {
    line->Say({isBinary ? Line::Message::Binary : Line::Message::Text, std::move(message)});
  });
}
void WebSocket::SetLongestSilence(double seconds) {
  asio::post(WebSockets::Instance().Working().Io, [line = _line, seconds] { line->SetLongestSilence(seconds); });
}
}  // namespace engine
