#include "backend/WebRequestService.h"

#include <curl/curl.h>

#include "backend/BackendService.h"
#include "engine/web/WebClient.h"
#include "foundation/logging/LogManager.h"
#include "system/DeviceUtils.h"

namespace game {
namespace {
using UrlHandle = std::unique_ptr<CURLU, decltype(&curl_url_cleanup)>;

std::string Part(const UrlHandle& url, CURLUPart part) {
  char* text = nullptr;
  if (curl_url_get(url.get(), part, &text, 0) != CURLUE_OK) return {};
  const std::string found = text;
  curl_free(text);
  return found;
}
UrlHandle Parsed(const std::string& url) {
  UrlHandle parsed(curl_url(), curl_url_cleanup);
  curl_url_set(parsed.get(), CURLUPART_URL, url.c_str(), 0);
  return parsed;
}

std::string Escaped(const std::string& text) {
  char* escaped = curl_easy_escape(nullptr, text.c_str(), int(text.size()));
  const std::string safe = escaped ? escaped : "";
  curl_free(escaped);
  return safe;
}
}  // namespace

// Logs are sent to support, and parameters may name the player.
std::string WebRequestService::WithoutParameters(const std::string& url) {
  const UrlHandle parsed = Parsed(url);
  return Part(parsed, CURLUPART_SCHEME) + "://" + Part(parsed, CURLUPART_HOST) + Part(parsed, CURLUPART_PATH);
}

std::string WebRequestService::WithParameters(std::string url, const Parameters& parameters) {
  char mark = '?';
  for (const auto& [key, value] : parameters) url += std::exchange(mark, '&') + Escaped(key) + "=" + Escaped(value);
  return url;
}

void WebRequestService::HttpGet(std::string url, Answer onComplete, const Parameters& parameters, double timeout) {
  if (!NetworkUtils::IsThereConnection())
    return LogManager::LogWarning(LogTag::WebRequest, "Engine informs no internet. So fail api calls.");
  url = WithParameters(std::move(url), parameters);
  LogManager::LogInfo(LogTag::WebRequest, "Request with url:{} is sent.", WithoutParameters(url));
  WebRequest request;
  request.Url = std::move(url);
  request.Timeout = timeout;
  WebClient::Instance().Send(std::move(request), {this, [onComplete](const WebResult& result) {
    if (result.IsGood()) return onComplete(result.Body, result.Status);
    LogManager::LogError(LogTag::WebRequest, "HTTPRequest unsuccessful. request state: {}, status: {}, {} bytes",
                         NameOf(result.State), result.Status, result.Body.size());
  }});
}

void WebRequestService::HttpGetFromDefaultApi(const std::string& relativeUrl, Answer onComplete,
                                              const Parameters& parameters, double timeout) {
  const std::string baseUri = BackendService::BaseUri();
  if (baseUri.empty()) return LogManager::LogWarning(LogTag::WebRequest, "There is no game server. So fail api calls.");
  const UrlHandle url = Parsed(baseUri);
  curl_url_set(url.get(), CURLUPART_URL, relativeUrl.c_str(), 0);
  HttpGet(Part(url, CURLUPART_URL), std::move(onComplete), parameters, timeout);
}
}  // namespace game
