#include "publisher/HttpLog.h"

#include <re2/re2.h>

#include <algorithm>

#include "engine/core/Unicode.h"
#include "foundation/helpers/Gzip.h"

namespace game {
namespace {
// Hides tokens, secrets and cookies, also where the text was cut off.
std::string WithoutSecrets(std::string text) {
  static const RE2 headers(R"((?im)^((?:authorization|cookie|set-cookie): ).*)");
  static const RE2 addresses(R"((?i)(access_token=)[^&\s"]*)");
  static const RE2 members(R"re((?i)((?:token|secret)"\s*:\s*)(?:"(?:[^"\\]|\\.)*"?|[\[{][^\]}]*|[^\s"\]},]+))re");
  for (const RE2* secret : {&headers, &addresses, &members}) RE2::GlobalReplace(&text, *secret, R"(\1***)");
  return text;
}

std::string DescribeContent(const WebHeaders& headers, const std::string& body) {
  std::string text;
  for (const auto& [name, value] : headers) text += fmt::format("{}: {}\n", name, value);
  if (!headers.empty()) text += '\n';
  if (body.empty()) return text + "<body is null>\n";
  constexpr size_t mostBytes = 16 << 20, mostCharacters = 1024, mostBytesOfOne = 4;
  const bool isPacked = std::ranges::any_of(
      headers, [](const auto& header) { return header.first == "Content-Encoding" && header.second == "gzip"; });
  const std::string plain = isPacked ? Gzip::Decompress(body, mostBytes).value_or(body) : body;
  const auto beginning = ToCharacters(std::string_view(plain).substr(0, mostCharacters * mostBytesOfOne));
  return text + ToText(std::u32string_view(beginning).substr(0, mostCharacters)) + '\n';
}
}  // namespace

std::string HttpLog::Describe(const WebRequest& request) {
  return WithoutSecrets(fmt::format("Http Request\n{} {}\n\n{}", request.Method, request.Url,
                                    DescribeContent(request.Headers, request.Body)));
}
std::string HttpLog::Describe(const WebRequest& request, const WebResult& answer) {
  constexpr int firstError = 400;
  const char* const result = answer.State != WebState::Finished ? "ConnectionError"
                             : answer.Status >= firstError      ? "HttpError"
                                                                : "Success";
  return WithoutSecrets(fmt::format("Http Response\n{} {} {} {}\n\n{}", NameOfStatus(answer.Status), result,
                                    answer.Error, request.Url, DescribeContent(answer.Headers, answer.Body)));
}

std::string HttpLog::NameOfStatus(int status) {
  static constexpr std::pair<int, const char*> names[] = {{200, "OK"},
                                                          {201, "Created"},
                                                          {202, "Accepted"},
                                                          {203, "NonAuthoritativeInformation"},
                                                          {204, "NoContent"},
                                                          {205, "ResetContent"},
                                                          {206, "PartialContent"},
                                                          {300, "MultipleChoices"},
                                                          {301, "MovedPermanently"},
                                                          {302, "Found"},
                                                          {303, "SeeOther"},
                                                          {304, "NotModified"},
                                                          {307, "TemporaryRedirect"},
                                                          {308, "PermanentRedirect"},
                                                          {400, "BadRequest"},
                                                          {401, "Unauthorized"},
                                                          {402, "PaymentRequired"},
                                                          {403, "Forbidden"},
                                                          {404, "NotFound"},
                                                          {405, "MethodNotAllowed"},
                                                          {406, "NotAcceptable"},
                                                          {407, "ProxyAuthenticationRequired"},
                                                          {408, "RequestTimeout"},
                                                          {409, "Conflict"},
                                                          {410, "Gone"},
                                                          {411, "LengthRequired"},
                                                          {412, "PreconditionFailed"},
                                                          {413, "RequestEntityTooLarge"},
                                                          {414, "RequestUriTooLong"},
                                                          {415, "UnsupportedMediaType"},
                                                          {416, "RequestedRangeNotSatisfiable"},
                                                          {417, "ExpectationFailed"},
                                                          {421, "MisdirectedRequest"},
                                                          {422, "UnprocessableEntity"},
                                                          {426, "UpgradeRequired"},
                                                          {428, "PreconditionRequired"},
                                                          {429, "TooManyRequests"},
                                                          {431, "RequestHeaderFieldsTooLarge"},
                                                          {451, "UnavailableForLegalReasons"},
                                                          {500, "InternalServerError"},
                                                          {501, "NotImplemented"},
                                                          {502, "BadGateway"},
                                                          {503, "ServiceUnavailable"},
                                                          {504, "GatewayTimeout"},
                                                          {505, "HttpVersionNotSupported"},
                                                          {511, "NetworkAuthenticationRequired"}};
  const auto found = std::ranges::find(names, status, &std::pair<int, const char*>::first);
  return found == std::end(names) ? std::to_string(status) : found->second;
}
}  // namespace game
