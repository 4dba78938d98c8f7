#include "publisher/PublisherSettings.h"

#include <algorithm>

#include "foundation/texts/TextParts.h"

namespace game {
namespace {
// A setting that is a JSON text of its own.
ServerJson Inside(const ServerJson& variables, const char* key) {
  const std::string text = variables[key].Text();
  return ServerJson::Parse(text.empty() ? "{}" : text);
}
}  // namespace

std::optional<PublisherLogLevel> ParsePublisherLogLevel(const std::string& name) {
  constexpr const char* names[] = {"trace", "debug", "info", "warning", "error"};
  const auto found = std::ranges::find(names, ToLowerCase(name));
  return found == std::end(names) ? std::nullopt : std::optional(PublisherLogLevel(found - std::begin(names)));
}

PublisherSettings::PublisherSettings(const ServerJson& variables) {
  const auto read = [&](const char* key, int64_t& setting, int64_t least) {
    setting = std::max(variables[key].Long(setting), least);
  };
  EnableSdk = variables["enableSdk"].Flag(true);
  LogLevel = ParsePublisherLogLevel(variables["logLevel"].Text());
  read("netStatusUpdateIntervalSecs", NetStatusUpdateInterval, 1);
  if (const int64_t most = variables["maxDiskUsageInBytes"].Long(-1); most >= 0) MaxDiskUsage = most;
  constexpr double millisecond = 0.001;
  HttpRetryInitialDelay = double(std::max<int64_t>(variables["httpRetryInitialDelayMs"].Long(2000), 0)) * millisecond;
  read("httpRetryMultiplier", HttpRetryMultiplier, 0);
  read("httpRetryMaxDelaySeconds", HttpRetryMaxDelay, 0);
  read("httpRetryMaxRetries", HttpRetryMaxRetries, 0);
  read("helvixMaxUncompressedRequestSize", MaxUncompressedRequestSize, 0);
  constexpr int64_t minute = 60;
  MinDurationNotToRefreshToken =
      variables["helvixMinDurationNotToRefreshTokenMins"].Integer(int(MinDurationNotToRefreshToken / minute)) * minute;
  read("trackMaxBatchSize", MaxBatchSize, 1);
  read("trackMaxFlushingIntervalSecs", MaxFlushingInterval, 1);
  read("trackMaxFlushingRetries", MaxFlushingRetries, 1);
  read("trackServiceTimeoutSecs", ServiceTimeout, 1);

  _eventConfigs = ServerJson::Parse(ToLowerCase(Inside(variables, "trackEventConfigs").ToJson()));

  const ServerJson logs = Inside(variables, "helvixLogServiceConfig");
  Logs.IsEnabled = logs["isEnabled"].Flag();
  Logs.MaxBatchSize = std::max<int64_t>(logs["maxBatchSize"].Long(Logs.MaxBatchSize), 1);
  Logs.MaxBatchInterval = std::max<int64_t>(logs["maxBatchIntervalSecs"].Long(Logs.MaxBatchInterval), 1);
  for (const ServerJson& rule : logs["sampling"].Elements()) {
    const ServerJson level = rule["logLevel"];
    auto is = ParsePublisherLogLevel(level.Text());
    if (const int number = level.Integer(-1); number >= 0 && number <= int(PublisherLogLevel::Error))
      is = PublisherLogLevel(number);
    Logs.Sampling.push_back({is, rule["pattern"].Text(), rule["samplingRate"].Number()});
  }
}

// "count.client_make.1.0.0" is of the kind "count.client_make", and a name without a version is one itself.
double PublisherSettings::SamplingRateOf(const std::string& eventName) const {
  const size_t name = eventName.find('.');
  const size_t version = name == eventName.npos ? name : eventName.find('.', name + 1);
  return _eventConfigs[ToLowerCase(eventName.substr(0, version))]["samplingrate"].Number(1);
}
}  // namespace game
