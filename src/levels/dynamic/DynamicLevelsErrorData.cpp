/*
 * Turns a failed download of levels into data for analytics. DynamicLevelsErrorType maps the state
 * of the web result to one word, and DynamicLevelsErrorData puts that word next to the connection,
 * the certificate and shortened parts of the reply. Both only read the result and keep no state.
 */
#include "levels/dynamic/DynamicLevelsErrorData.h"

#include <strings.h>

#include "analytics/GameAnalytics.h"
#include "backend/WebRequestService.h"
#include "engine/web/WebClient.h"
#include "system/DeviceUtils.h"

namespace game {
std::string DynamicLevelsErrorType(const WebResult& result) {
  if (result.State == WebState::Finished) return "http_error";
  if (result.State == WebState::ConnectionTimedOut) return "connection_timeout";
  if (result.State == WebState::TimedOut) return "response_timeout";
  // States not named above are told apart by the error text alone: one that contains "resolve
  // host" gives dns_failure, another or an empty one gives other.
  return result.Error.find("resolve host") == std::string::npos ? "other" : "dns_failure";
}

Payload DynamicLevelsErrorData(const std::string& url, const WebResult& result) {
  constexpr size_t maxBodyLength = 512, maxHeaderValueLength = 256, maxExceptionLength = 512;
  // Empty text becomes no value, and longer text is cut: of a body of 600 bytes, the first 512 are
  // kept.
  const auto textOrNull = [](const std::string& text, size_t most) {
    return text.empty() ? std::nullopt : std::optional(text.substr(0, most));
  };
  // Gets a value with the first header that is kept, so a reply with nothing but cookies counts as
  // one without headers.
  std::optional<Payload> headers;
  for (const auto& [name, value] : result.Headers) {
    if (strcasecmp(name.c_str(), "set-cookie") == 0) continue;
    if (!headers) headers.emplace();
    headers->Add(name, value.substr(0, maxHeaderValueLength));
  }
  return JsonBaseData()
      .Add("error_type", DynamicLevelsErrorType(result))
      .Add("url", WebRequestService::WithoutParameters(url))
      .Add("exception", textOrNull(result.Error, maxExceptionLength))
      .Add("connection_type", NetworkUtils::IsThereConnection() ? NetworkUtils::GetConnectionType() : "none")
      .Add("tls_issuer", textOrNull(result.CertificateIssuer, maxExceptionLength))
      .Add("tls_subject", textOrNull(result.CertificateSubject, maxExceptionLength))
      .Add("headers", headers)
      .Add("body", textOrNull(result.Body, maxBodyLength));
}
}  // namespace game
