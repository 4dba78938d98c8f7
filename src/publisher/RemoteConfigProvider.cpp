/*
 * Fetches the kit's configuration from the experiment service and keeps the last usable one in
 * Preferences, where a later start can read it before it has asked the service; both methods share
 * one cache key.
 */
#include "publisher/RemoteConfigProvider.h"

#include "engine/files/Preferences.h"
#include "foundation/app/Constants.h"
#include "publisher/AppInfo.h"
#include "publisher/PublisherDevice.h"
#include "publisher/PublisherLog.h"

namespace game {
static constexpr auto Experiment = "all_games_publishing_sdk_config",
                      CacheKey = "HelvixPublishing.RemoteConfig.all_games_publishing_sdk_config";

std::optional<ServerJson> RemoteConfigProvider::GetCachedConfig() {
  const std::string text = Preferences::Instance().Text(CacheKey);
  return text.empty() ? std::nullopt : std::optional(ServerJson::Parse(text));
}

Routine RemoteConfigProvider::GetRemoteConfig(StepwiseResult<std::optional<ServerJson>> config) {
  const Payload parameters = Payload()
                                 .Add("request.client.os_version", PublisherDevice::OperatingSystemVersion())
                                 .Add("request.client.app_version", Constants::GameVersion().ToString())
                                 .Add("request.client.sdk_version", AppInfo::SdkVersion().BaseVersion());
  const StepwiseResult<Assignment> answer;
  // The answer is filled while the coroutine is suspended here, so Result() must not be read
  // before this line.
  co_await _experiments.GetAssignment(Experiment, parameters, {}, answer);
  const auto& [experiment, variant, variables, error] = answer.Result();
  if (error) {
    // A failure leaves the stored configuration as it was, so an outage does not cost the next
    // start its cached one.
    PublisherLog::Write(PublisherLogLevel::Warning,
                        fmt::format("Error response for '{}' : {} - {}", experiment, error->Code, error->Message));
    co_return config.SetResult({});
  }
  // A configuration that switches the kit off is not kept: the next start stores its events until the service answers.
  if (variables["enableSdk"].Flag(true))
    Preferences::Instance().SetText(CacheKey, variables.ToJson());
  else
    Preferences::Instance().Delete(CacheKey);
  // The caller gets the configuration even if it switches the kit off; only the cache treats the
  // two cases differently.
  config.SetResult(variables);
}
}  // namespace game
