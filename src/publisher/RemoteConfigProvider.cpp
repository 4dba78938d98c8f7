#include "publisher/RemoteConfigProvider.h"

#include "analytics/Payload.h"
#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "publisher/HelvixIdentity.h"
#include "publisher/HelvixPublishing.h"
#include "publisher/PublisherDevice.h"
#include "publisher/PublisherLog.h"

namespace game {
namespace {
constexpr auto Experiment = "all_games_publishing_sdk_config";
constexpr auto CacheKey = "HelvixPublishing.RemoteConfig.all_games_publishing_sdk_config";

// The variables of this player's variant.
std::optional<ServerJson> ReadAnswer(const PublisherClient::Answer& answer) {
  constexpr int good = 200;
  if (answer.Status != good) return {};
  const ServerJson json = ServerJson::Parse(answer.Body);
  if (json["error"].IsMissing())
    for (const ServerJson& assignment : json["data"].Elements())
      if (assignment["experiment"].Text() == Experiment && assignment["error"].IsMissing())
        return assignment["variables"];
  return {};
}
}  // namespace

std::optional<PublisherSettings> RemoteConfigProvider::GetCachedConfig() {
  const std::string text = Preferences::Instance().Text(CacheKey);
  return text.empty() ? std::nullopt : std::optional(PublisherSettings(ServerJson::Parse(text)));
}

std::string RemoteConfigProvider::RequestBody() const {
  const HelvixIdentity& identity = *_identities.Identity();
  const int64_t player = identity.PlayerId();
  Payload body = Payload()
                     .Add("appId", _client.GameId())
                     .Add("assignments", std::vector{Payload().Add("experiment", Experiment)})
                     .Add("attributes", Payload()
                                            .Add("request.client.os_version", PublisherDevice::OperatingSystemVersion())
                                            .Add("request.client.app_version", Constants::GameVersion().ToString())
                                            .Add("request.client.sdk_version", HelvixPublishing::Version))
                     .Add("clientId", PublisherDevice::ClientId())
                     .Add("environment", "production")
                     .Add("playerId", player)
                     .Add("userId", player)
                     .Add("hxid", player);
  if (identity.NetworkId > 0) body.Add("snId", identity.NetworkId);
  return body.Text();
}

Routine RemoteConfigProvider::GetRemoteConfig(StepwiseResult<PublisherSettings> config) {
  while (!_identities.IsReady()) co_await NextFrame();
  const StepwiseResult<PublisherClient::Answer> answer;
  co_await _client.Send("POST", "optimize/v3/assignments", RequestBody(), 0, answer);
  const auto variables = ReadAnswer(answer.Result());
  if (!variables) {
    PublisherLog::Write(PublisherLogLevel::Warning, "Couldn't retrieve the remote config.");
    co_return config.SetResult(PublisherSettings(ServerJson::Parse("{}")));
  }
  const PublisherSettings settings(*variables);
  // A configuration that switches the kit off is not kept: the next start stores its events until the service answers.
  if (*settings.EnableSdk)
    Preferences::Instance().SetText(CacheKey, variables->ToJson());
  else
    Preferences::Instance().Delete(CacheKey);
  config.SetResult(settings);
}
}  // namespace game
