#include "publisher/PublisherSettings.h"

#include <algorithm>
#include <limits>

#include "foundation/texts/TextParts.h"
#include "publisher/TrackEvent.h"

namespace game {
namespace {
// A setting that is a JSON text of its own. Its keys come in any case, and are in lower case here.
ServerJson Inside(const ServerJson& variables, const char* key) {
  const std::string text = variables[key].Text();
  return ServerJson::Parse(text.empty() ? "{}" : text).WithLowerCaseKeys();
}
// A whole number of these units, or nothing.
template <class T = int64_t>
std::optional<T> Read(const ServerJson& value, int64_t least, T unit = 1) {
  constexpr int64_t none = std::numeric_limits<int64_t>::min(), most = int64_t(1) << 40;
  const int64_t number = value.Long(none);
  return number == none ? std::nullopt : std::optional(T(std::clamp(number, least, most)) * unit);
}
}  // namespace

std::optional<PublisherLogLevel> ParsePublisherLogLevel(const std::string& name) {
  constexpr const char* names[] = {"trace", "debug", "info", "warning", "error"};
  const auto found = std::ranges::find(names, ToLowerCase(name));
  return found == std::end(names) ? std::nullopt : std::optional(PublisherLogLevel(found - std::begin(names)));
}

void PublisherSettings::SetRemoteConfig(const ServerJson& variables) {
  EnableSdk = variables["enableSdk"].Flag(true);
  LogLevel.SetFromServer(ParsePublisherLogLevel(variables["logLevel"].Text()));
  NetStatusUpdateInterval.SetFromServer(Read(variables["netStatusUpdateIntervalSecs"], 1));
  const ServerJson disk = variables["maxDiskUsageInBytes"];
  MaxDiskUsage.SetFromServer(disk.Long() < 0 ? std::nullopt : Read(disk, 0));
  constexpr double millisecond = 0.001;
  HttpRetryInitialDelay.SetFromServer(Read(variables["httpRetryInitialDelayMs"], 0, millisecond));
  HttpRetryMultiplier.SetFromServer(Read(variables["httpRetryMultiplier"], 0));
  HttpRetryMaxDelay.SetFromServer(Read(variables["httpRetryMaxDelaySeconds"], 0));
  HttpRetryMaxRetries.SetFromServer(Read(variables["httpRetryMaxRetries"], 0));
  MaxUncompressedRequestSize.SetFromServer(Read(variables["helvixMaxUncompressedRequestSize"], 0));
  constexpr int64_t minute = 60;
  MinDurationNotToRefreshToken.SetFromServer(Read(variables["helvixMinDurationNotToRefreshTokenMins"], 0, minute));
  MaxBatchSize.SetFromServer(Read(variables["trackMaxBatchSize"], 1));
  MaxFlushingInterval.SetFromServer(Read(variables["trackMaxFlushingIntervalSecs"], 1));
  MaxFlushingRetries.SetFromServer(Read(variables["trackMaxFlushingRetries"], 1));
  ServiceTimeout.SetFromServer(Read(variables["trackServiceTimeoutSecs"], 1));

  _eventConfigs = Inside(variables, "trackEventConfigs");

  Logs = {};
  const ServerJson logs = Inside(variables, "helvixLogServiceConfig");
  Logs.IsEnabled = logs["isenabled"].Flag();
  Logs.MaxBatchSize = std::max<int64_t>(logs["maxbatchsize"].Long(Logs.MaxBatchSize), 1);
  Logs.MaxBatchInterval = std::max<int64_t>(logs["maxbatchintervalsecs"].Long(Logs.MaxBatchInterval), 1);
  for (const ServerJson& rule : logs["sampling"].Elements()) {
    const ServerJson level = rule["loglevel"];
    auto is = ParsePublisherLogLevel(level.Text());
    if (const int number = is ? -1 : level.Integer(-1); number >= 0 && number <= int(PublisherLogLevel::Error))
      is = PublisherLogLevel(number);
    Logs.Sampling.push_back({is, rule["pattern"].Text(), rule["samplingrate"].Number()});
  }
}

// "count.client_make.1.0.0" is of the kind "count.client_make", and a name without a version is one itself.
double PublisherSettings::SamplingRateOf(const TrackEvent& event) const {
  const size_t name = event.IsStructured ? event.Name.find('.') : event.Name.npos;
  const size_t version = name == event.Name.npos ? name : event.Name.find('.', name + 1);
  return _eventConfigs[ToLowerCase(event.Name.substr(0, version))]["samplingrate"].Number(1);
}
}  // namespace game
