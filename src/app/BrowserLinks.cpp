#include "app/BrowserLinks.h"

#include <fmt/format.h>

#include "engine/desk/DeskDevice.h"

using namespace engine;

static std::string Answer(Engine& engine, const std::string& start, const std::string& request) {
  const size_t from = request.find(' ') + 1, size = request.find(' ', from) - from;
  engine.PostToMain([link = start + request.substr(from, size)] { Device::Instance().OpenedByLink(link); });
  constexpr std::string_view page =
      "<!doctype html><meta charset=utf-8><title>Gearloom</title><style>body{font:28px sans-serif;text-align:center;"
      "margin:30vh 1em;background:#6a48ae;color:#fff}</style>The game goes on in its window.";
  return fmt::format("HTTP/1.1 200 OK\r\nContent-Type: text/html\r\nContent-Length: {}\r\nConnection: close\r\n\r\n{}",
                     page.size(), page);
}

BrowserLinks::BrowserLinks(Engine& engine)
    : _server([this, &engine](const std::string& request) {
        return Answer(engine, _server.Url.substr(0, _server.Url.size() - 1), request);
      }) {
  DeskDevice::Instance().SetOwnLinks(_server.Url.substr(0, _server.Url.size() - 1));
  _server.Start();
}
