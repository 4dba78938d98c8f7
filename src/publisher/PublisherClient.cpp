#include "publisher/PublisherClient.h"

#include <algorithm>
#include <cmath>

#include "engine/device/Device.h"
#include "engine/web/WebCall.h"
#include "foundation/app/Settings.h"
#include "foundation/helpers/Gzip.h"
#include "publisher/AppLoadIds.h"
#include "publisher/HelvixIdentity.h"
#include "publisher/HttpLog.h"
#include "publisher/PublisherDevice.h"
#include "publisher/PublisherLog.h"

namespace game {
// Whether the request only gets an identity, and so has none yet.
static bool IsWithoutIdentity(const std::string& path) {
  constexpr std::string_view all[] = {"/token/refresh/v2", "/account/create/v2", "hxids/map", "session?access_token="};
  return std::ranges::any_of(all,
                             [&](std::string_view part) { return path.starts_with(part) || path.ends_with(part); });
}

int PublisherClient::ClientId() const {
  return _settings.ClientId.value_or(PublisherDevice::ClientId());
}

WebHeaders PublisherClient::HeadersFor(const std::string& path, bool hasBody) const {
  WebHeaders headers{{"app-id", _place.GameId},
                     {"client-id", std::to_string(ClientId())},
                     {"Hx-App-Load-Id", std::to_string(_loads.ServerLoadId())}};
  if (const auto& identity = _identities.Identity(); identity && !IsWithoutIdentity(path)) {
    if (identity->NetworkId > 0) headers.emplace_back("network-id", std::to_string(identity->NetworkId));
    const std::string& token = identity->Token;
    if (!identity->IsTokenExpired() && !token.empty())
      headers.emplace_back("Authorization", token.starts_with("JWT.") ? token : "token " + token);
  }
  if (hasBody) headers.emplace_back("Content-Type", "application/json; charset=utf-8");
  return headers;
}

Routine PublisherClient::Send(std::string method, std::string path, std::string body, double timeout,
                              StepwiseResult<Answer> answer) {
  WebRequest request{.Method = std::move(method),
                     .Url = Settings::WithSlash(_place.Addresses[size_t(_settings.ServiceEnvironment)]) + path,
                     .Body = std::move(body),
                     .Headers = {},
                     .SaveTo = {}};
  if (timeout >= 1) request.Timeout = std::floor(timeout);
  const size_t size = request.Body.size();
  const bool isPacked = int64_t(size) > _settings.MaxUncompressedRequestSize;
  if (isPacked) request.Body = Gzip::Compress(request.Body, Gzip::Effort::Fast);

  double delay = _settings.HttpRetryInitialDelay;
  for (int64_t retries = 0;; ++retries) {
    // Asking the device for its network takes too long to be done in each frame.
    while (Device::Instance().Network() == Reachability::None) co_await RealSeconds(1);
    request.Headers = HeadersFor(path, size > 0);
    if (isPacked) request.Headers.emplace_back("Content-Encoding", "gzip");
    WebCall call(request);
    co_await call.End();
    const WebResult& result = call.Result();
    const int status = result.State == WebState::Finished ? result.Status : 0;
    // Requests to the log service are not logged, which would cause more of them.
    if (!path.starts_with("log/")) {
      PublisherLog::Write(PublisherLogLevel::Trace, HttpLog::Describe(request));
      PublisherLog::Write(status == 200 ? PublisherLogLevel::Trace : PublisherLogLevel::Warning,
                          HttpLog::Describe(request, result));
    }
    const bool isAnswered = status > 0 && status < 500;
    if (isAnswered || retries >= _settings.HttpRetryMaxRetries) co_return answer.SetResult({status, result.Body});
    co_await RealSeconds(delay);
    delay = std::min(delay * double(_settings.HttpRetryMultiplier), double(_settings.HttpRetryMaxDelay));
  }
}
}  // namespace game
