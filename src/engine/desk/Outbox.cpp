#include "engine/desk/Outbox.h"

#include "engine/Engine.h"
#include "engine/web/WebClient.h"

namespace engine {
constexpr size_t MostWaiting = 1000, MostInRequest = 100;

void Outbox::SetAddress(std::string url, std::string key) {
  const std::lock_guard lock(_mutex);
  _url = std::move(url);
  _key = std::move(key);
}

void Outbox::Add(std::string json) {
  {
    const std::lock_guard lock(_mutex);
    if (_url.empty()) return;
    // The list is full only if the server has not answered for long. Then new reports are dropped.
    if (_waiting.size() < MostWaiting) _waiting.push_back(std::move(json));
    if (std::exchange(_isSending, true)) return;
  }
  Engine::Instance().PostToMain([this] { Send(); });
}

void Outbox::Send() {
  WebRequest request;
  request.Method = "POST";
  size_t count = 0;
  {
    const std::lock_guard lock(_mutex);
    for (; count < std::min(_waiting.size(), MostInRequest); ++count)
      request.Body += (count ? ',' : '[') + _waiting[count];
    _isSending = count > 0;
    request.Url = _url;
    request.Headers = {{"Content-Type", "application/json"}, {"X-Api-Key", _key}};
  }
  if (count == 0) return;
  request.Body += ']';
  WebClient::Instance().Send(std::move(request), {this, [this, count](const WebResult& result) {
    {
      const std::lock_guard lock(_mutex);
      // After a failure, the next report starts another try.
      if (!result.IsGood()) {
        _isSending = false;
        return;
      }
      _waiting.erase(_waiting.begin(), _waiting.begin() + long(count));
    }
    Send();
  }});
}
}  // namespace engine
