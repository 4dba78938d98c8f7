#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <string>
#include <thread>

// Real HTTP on this machine, as little as tests need: one request for each connection.
class HttpServer {
 public:
  // From the whole text of the request to that of the answer, on the server's own thread. An empty one closes the
  // connection.
  using Answers = std::function<std::string(const std::string& request)>;

  explicit HttpServer(Answers answers) : _answers(std::move(answers)) {
    _socket = ::socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
    socklen_t size = sizeof address;
    ::bind(_socket, reinterpret_cast<sockaddr*>(&address), size);
    ::getsockname(_socket, reinterpret_cast<sockaddr*>(&address), &size);
    Url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port)) + "/";
  }
  ~HttpServer() {
    if (_thread.joinable()) {
      ::shutdown(_socket, SHUT_RDWR);
      _thread.join();
    }
    ::close(_socket);
  }
  // Before this, connections are refused.
  void Start() {
    ::listen(_socket, 8);
    _thread = std::thread([this] {
      for (int guest; (guest = ::accept(_socket, nullptr, nullptr)) >= 0; ::close(guest)) {
        const std::string answer = _answers(Read(guest));
        if (!answer.empty()) ::send(guest, answer.data(), answer.size(), MSG_NOSIGNAL);
      }
    });
  }
  std::string Url;

 private:
  static std::string Read(int guest) {
    constexpr std::string_view length = "Content-Length: ";
    std::string text;
    char buffer[16384];
    for (size_t whole = text.npos; text.size() < whole;) {
      const ssize_t size = ::read(guest, buffer, sizeof buffer);
      if (size <= 0) break;
      text.append(buffer, size_t(size));
      const size_t head = text.find("\r\n\r\n"), at = text.find(length);
      if (head != text.npos) whole = head + 4 + (at < head ? std::stoul(text.substr(at + length.size())) : 0);
    }
    return text;
  }

  const Answers _answers;
  int _socket;
  std::thread _thread;
};
