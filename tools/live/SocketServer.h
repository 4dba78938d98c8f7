#pragma once
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/dispatch.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core.hpp>
#include <boost/beast/http.hpp>
#include <boost/beast/websocket.hpp>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <thread>

// A WebSocket server on this machine, which gives each guest a number. It sends the answers to a message before it
// reads the next one. So a headless game, which waits for the server's pong, has received all answers by then.
class SocketServer {
 public:
  // Called on the server's own thread, one after the other.
  struct Listener {
    std::function<void(int guest, const std::string& path)> OnCame = [](int, const std::string&) {};
    std::function<void(int guest, const std::string& message, bool isBinary)> OnHeard;
    std::function<void(int guest)> OnGone = [](int) {};
  };
  explicit SocketServer(Listener listener) : _listener(std::move(listener)) {
    using boost::asio::ip::tcp;
    _acceptor = tcp::acceptor(_io, {boost::asio::ip::address_v4::loopback(), 0});
    Url = "ws://127.0.0.1:" + std::to_string(_acceptor.local_endpoint().port()) + "/";
    boost::asio::co_spawn(_io, Accept(this), boost::asio::detached);
    _thread = std::thread([this] { _io.run(); });
  }
  ~SocketServer() {
    _io.stop();
    _thread.join();
  }
  std::string Url;

  // Can be called on any thread.
  void Say(int guest, std::string message, bool isBinary = false) {
    With(guest, [message = std::move(message), isBinary](Stream& stream) { Write(stream, message, isBinary); });
  }
  // A text and the bytes that belong to it. What other threads say does not come between them.
  void SayTogether(int guest, std::string text, std::string bytes) {
    With(guest, [text = std::move(text), bytes = std::move(bytes)](Stream& stream) {
      Write(stream, text, false);
      Write(stream, bytes, true);
    });
  }
  void Close(int guest) {
    With(guest, [](Stream& stream) { boost::beast::get_lowest_layer(stream).close(); });
  }

 private:
  using Stream = boost::beast::websocket::stream<boost::beast::tcp_stream>;
  template <class Call>
  void With(int guest, Call call) {
    boost::asio::dispatch(_io, [this, guest, call = std::move(call)] {
      if (const auto found = _guests.find(guest); found != _guests.end()) call(*std::shared_ptr(found->second));
    });
  }

  static void Write(Stream& stream, const std::string& message, bool isBinary) {
    stream.binary(isBinary);
    boost::system::error_code gone;
    stream.write(boost::asio::buffer(message), gone);
  }

  static boost::asio::awaitable<void> Accept(SocketServer* self) {
    for (int guest = 1;; ++guest) {
      auto socket = co_await self->_acceptor.async_accept(boost::asio::use_awaitable);
      socket.set_option(boost::asio::ip::tcp::no_delay(true));
      boost::asio::co_spawn(self->_io, Serve(self, guest, std::make_shared<Stream>(std::move(socket))),
                            boost::asio::detached);
    }
  }
  static boost::asio::awaitable<void> Serve(SocketServer* self, int guest, std::shared_ptr<Stream> stream) {
    try {
      boost::beast::flat_buffer read;
      boost::beast::http::request<boost::beast::http::string_body> request;
      co_await boost::beast::http::async_read(stream->next_layer(), read, request, boost::asio::use_awaitable);
      boost::beast::websocket::permessage_deflate packing;
      packing.server_enable = true;
      stream->set_option(packing);
      co_await stream->async_accept(request, boost::asio::use_awaitable);
      self->_guests[guest] = stream;
      self->_listener.OnCame(guest, std::string(request.target()));
      for (read.clear();; read.clear()) {
        co_await stream->async_read(read, boost::asio::use_awaitable);
        self->_listener.OnHeard(guest, boost::beast::buffers_to_string(read.cdata()), stream->got_binary());
      }
    } catch (const boost::system::system_error&) {
    }
    self->_guests.erase(guest);
    self->_listener.OnGone(guest);
  }

  const Listener _listener;
  boost::asio::io_context _io{1};
  boost::asio::ip::tcp::acceptor _acceptor{_io};
  std::map<int, std::shared_ptr<Stream>> _guests;
  std::thread _thread;
};
