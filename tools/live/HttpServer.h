#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdlib>
#include <cstring>
#include <functional>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

// A small HTTP server on this machine: for tests, and for browsers that lead the player back into a game on a desktop.
class HttpServer {
 public:
  // Gets the whole text of a request and returns that of the answer. An empty answer closes the connection. Called on
  // the server's own threads.
  using Answers = std::function<std::string(const std::string& request)>;

  // `guests` is how many connections are served at a time. With more than one, `answers` is called by several threads.
  explicit HttpServer(Answers answers, size_t guests = 1) : _answers(std::move(answers)), _threads(guests) {
    _socket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ::bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
  }
  ~HttpServer() {
    ::shutdown(_socket, SHUT_RDWR);
    for (std::thread& thread : _threads)
      if (thread.joinable()) thread.join();
    ::close(_socket);
  }
  // Until this is called, connections are refused.
  void Start() {
    ::listen(_socket, 64);
    for (std::thread& thread : _threads) thread = std::thread([this] { Serve(); });
  }
  std::string Url;
  std::atomic<int> BytesPerSecond = 0;  // as over a slow line; 0 sends all at once
  std::atomic<int> RequestsPerConnection = 1;

 private:
  void Serve() {
    while (true) {
      const int guest = ::accept(_socket, nullptr, nullptr);
      if (guest < 0 && errno == EINVAL) return;  // the destructor has shut the socket down
      if (guest < 0) continue;                   // the guest has gone already
      // Browsers also open connections over which they send nothing.
      constexpr timeval patience{.tv_sec = 1, .tv_usec = 0};
      ::setsockopt(guest, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
      for (int left = RequestsPerConnection; left > 0; --left) {
        const std::string request = Read(guest), answer = request.empty() ? "" : _answers(request);
        if (answer.empty()) break;
        Send(guest, answer);
      }
      ::close(guest);
    }
  }
  void Send(int guest, std::string_view answer) const {
    constexpr int partsPerSecond = 20;
    while (!answer.empty()) {
      const int speed = BytesPerSecond;
      const size_t part = speed > 0 ? std::min(answer.size(), size_t(speed / partsPerSecond + 1)) : answer.size();
      const ssize_t sent = ::send(guest, answer.data(), part, MSG_NOSIGNAL);
      if (sent <= 0) return;  // the guest has gone
      answer.remove_prefix(size_t(sent));
      if (speed > 0) ::usleep(1'000'000 / partsPerSecond);
    }
  }
  // Empty if the request breaks off or is too long, since any program on this machine may be the guest.
  static std::string Read(int guest) {
    constexpr std::string_view length = "\r\nContent-Length:";
    constexpr size_t most = 64 << 20;
    std::string text;
    char buffer[16384];
    for (size_t whole = text.npos; text.size() < whole;) {
      const ssize_t size = ::read(guest, buffer, sizeof buffer);
      if (size <= 0 || text.size() > most) return "";
      text.append(buffer, size_t(size));
      const size_t head = text.find("\r\n\r\n");
      if (head == text.npos) continue;
      const char* const at = ::strcasestr(text.c_str(), length.data());  // proxies write it in small letters
      const size_t body = at && at < text.c_str() + head ? std::strtoul(at + length.size(), nullptr, 10) : 0;
      if (body > most) return "";
      whole = head + 4 + body;
    }
    return text;
  }

  const Answers _answers;
  int _socket;
  std::vector<std::thread> _threads;
};
