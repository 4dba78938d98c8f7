#include "publisher/HxisClient.h"

#include <algorithm>

#include "analytics/Payload.h"
#include "foundation/texts/TextForm.h"
#include "foundation/texts/TextParts.h"
#include "publisher/HttpLog.h"
#include "publisher/PublisherLog.h"

namespace game {
namespace {
template <class... A>
void Warn(fmt::format_string<A...> text, A&&... values) {
  PublisherLog::Write(PublisherLogLevel::Warning, fmt::format(text, std::forward<A>(values)...));
}

std::optional<HelvixIdentity> ReadAccount(const std::string& text,
                                          const std::optional<HelvixIdentity::Credentials>& known) {
  if (text.empty()) return {};
  const ServerJson json = ServerJson::Parse(text).WithLowerCaseKeys(), data = json["data"],
                   account = data["game_account"];
  if (const ServerJson error = json["error_data"]; !error.IsMissing()) {
    Warn("Response.ErrorData is not null. Code:{}, Category:{}", error["code"].Integer(), error["category"].Text());
    return {};
  }
  constexpr int network = 47;
  HelvixIdentity identity{
      .NetworkId = network,
      .AppId = std::to_string(account["app_id"].Integer()),
      .TokenPlayerId = ParseNumber<int64_t>(account["player_id"].Text()).value_or(0),
      .Token = data["hxis_token"]["token"].Text(),
      .TokenExpiresAt = ParseNumber<int64_t>(data["hxis_token"]["expires_at"].Text()).value_or(0) * 1000,
      .IsSdkManaged = true,
      .InstallCredentials = known};
  const ServerJson credentials = data["install_credentials"];
  if (const std::string secret = credentials["secret"].Text(); !secret.empty())
    identity.InstallCredentials = {credentials["id"].Long(), secret};
  const char* const wrong = account["app_id"].Integer() < 1 ? "AppId"
                            : identity.TokenPlayerId == 0   ? "PlayerId"
                            : identity.Token.empty()        ? "HxisToken"
                            : identity.IsTokenExpired()     ? "ExpiresAt"
                            : !identity.InstallCredentials  ? "InstallCredentials"
                                                            : nullptr;
  if (!wrong) return identity;
  Warn("Invalid {} in the account.", wrong);
  return {};
}
}  // namespace

Routine HxisClient::Ask(std::string method, std::string path, std::string body, StepwiseResult<std::string> answer,
                        StepwiseResult<bool> isAnswered) {
  const StepwiseResult<PublisherClient::Answer> reply;
  co_await _client.Send(std::move(method), std::move(path), std::move(body), 0, reply);
  constexpr int good = 200, firstFailure = 500;
  if (reply.Result().Status != good) Warn("Invalid response status:{}", HttpLog::NameOfStatus(reply.Result().Status));
  isAnswered.SetResult(reply.Result().Status > 0 && reply.Result().Status < firstFailure);
  answer.SetResult(reply.Result().Status == good ? reply.Result().Body : "");
}

Routine HxisClient::CreateAnonymousIdentity(Found found, StepwiseResult<bool> isAnswered) {
  const StepwiseResult<std::string> answer;
  co_await Ask("POST", "hxis/v2/app/" + _client.GameId() + "/account/create/v2", "{}", answer, isAnswered);
  found.SetResult(ReadAccount(answer.Result(), {}));
}
Routine HxisClient::RefreshToken(std::string expiredToken, HelvixIdentity::Credentials credentials, Found found) {
  const std::string body =
      Payload()
          .Add("token", expiredToken)
          .Add("install_credentials", Payload().Add("id", credentials.Id).Add("secret", credentials.Secret))
          .Text();
  const StepwiseResult<std::string> answer;
  co_await Ask("POST", "hxis/v2/app/" + _client.GameId() + "/token/refresh/v2", body, answer);
  found.SetResult(ReadAccount(answer.Result(), credentials));
}

Routine HxisClient::GetIdentityForToken(std::string token, Found found) {
  // The token is put into the address as it is, so it must not be able to change the address.
  const bool isPlain = !token.empty() && std::ranges::all_of(token, [](unsigned char c) {
    return std::isalnum(c) || std::string_view("-_.~+/=").find(char(c)) != std::string_view::npos;
  });
  if (!isPlain) {
    Warn("The provided token is no token.");
    co_return found.SetResult({});
  }
  const StepwiseResult<std::string> answer;
  co_await Ask("GET", "session?access_token=" + token, "", answer);
  if (answer.Result().empty()) co_return found.SetResult({});
  const ServerJson session = ServerJson::Parse(answer.Result()).WithLowerCaseKeys();
  const HelvixIdentity identity{.NetworkId = session["networkid"].Integer(),
                                .AppId = std::to_string(session["appid"].Long()),
                                .TokenPlayerId = session["playerid"].Long(),
                                .Token = token,
                                .TokenExpiresAt = session["expiration"].Long() * 1000};
  const char* const wrong = identity.NetworkId < 1        ? "NetworkId"
                            : session["appid"].Long() < 1 ? "AppId"
                            : identity.TokenPlayerId < 1  ? "PlayerId"
                            : identity.IsTokenExpired()   ? "Expiration"
                                                          : nullptr;
  if (wrong) Warn("Invalid {} in the session.", wrong);
  found.SetResult(wrong ? std::nullopt : std::optional(identity));
}

Routine HxisClient::GetHxidMappedToNetworkUserId(int networkId, std::string userId,
                                                 StepwiseResult<std::optional<int64_t>> found) {
  constexpr int withGame[] = {48, 57, 63, 66, 81};  // there, players' ids are only unique within a game
  if (std::ranges::find(withGame, networkId) != std::end(withGame)) userId = _client.GameId() + ":" + userId;
  const std::string body =
      Payload().Add("uids", std::vector{userId}).Add("fromNetwork", networkId).Add("readOnly", false).Text();
  const StepwiseResult<std::string> answer;
  co_await Ask("POST", "hxids/map", body, answer);
  if (answer.Result().empty()) co_return found.SetResult({});
  constexpr auto publishersNetwork = "18";
  // A number in place of a text is no answer.
  const ServerJson players = ServerJson::Parse(answer.Result()).WithLowerCaseKeys();
  const auto id = ParseNumber<int64_t>(players[ToLowerCase(userId)][publishersNetwork].Text());
  if (!id) Warn("Couldn't get/create the mapped hxid for '{0}:{1}'", networkId, userId);
  found.SetResult(id);
}
}  // namespace game
