#pragma once
#include <optional>
#include <string>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace game {
struct TrackEvent;
enum class PublisherLogLevel { Trace, Debug, Info, Warning, Error };
std::optional<PublisherLogLevel> ParsePublisherLogLevel(const std::string& name);
// Developers can try out new services of the publisher before players get them.
enum class PublisherEnvironment { Development, Staging, Production };

// A value that the game may set by itself. Otherwise that of the publisher's server counts, or else the default.
template <class T>
class Setting {
 public:
  Setting(T otherwise, T least) : _default(otherwise), _least(least) {}
  operator T() const { return _own ? *_own : _fromServer.value_or(_default); }
  // A value below the least one takes back what the game has set before.
  void Set(T value) { _own = value < _least ? std::nullopt : std::optional(value); }
  void SetFromServer(std::optional<T> value) { _fromServer = value; }

 private:
  T _default, _least;
  std::optional<T> _own, _fromServer;
};

// How the publisher's kit works. Times are in seconds.
struct PublisherSettings {
  // What the server leaves out, or sends in another form, is as if it had never said it.
  void SetRemoteConfig(const ServerJson& variables);

  // Nothing is sent before this is known.
  std::optional<bool> EnableSdk;
  bool DebugMode = false;  // all is logged, and events of all kinds are sent
  Setting<PublisherLogLevel> LogLevel{PublisherLogLevel::Warning, PublisherLogLevel::Trace};
  Setting<int64_t> NetStatusUpdateInterval{10, 1};
  Setting<int64_t> MaxDiskUsage{25 << 20, 0};  // bytes

  // Whom the kit talks to, and as which kind of device: without a ClientId as the one it runs on.
  std::optional<int> ClientId;
  PublisherEnvironment ServiceEnvironment = PublisherEnvironment::Production;
  PublisherEnvironment RemoteConfigEnvironment = PublisherEnvironment::Production;  // where experiments are looked up

  // How a request is tried again.
  Setting<double> HttpRetryInitialDelay{2, 0.001};
  Setting<int64_t> HttpRetryMultiplier{2, 1}, HttpRetryMaxDelay{10, 1}, HttpRetryMaxRetries{3, 0};
  Setting<int64_t> MaxUncompressedRequestSize{100, 0};  // bytes
  Setting<int64_t> MinDurationNotToRefreshToken{8 * 3600, 0};

  // How events are sent.
  Setting<int64_t> MaxBatchSize{10, 1}, MaxFlushingInterval{10, 1}, MaxFlushingRetries{5, 1}, ServiceTimeout{10, 1};
  // The share of the events of this kind that is sent. 1 if the server has not set it.
  double SamplingRateOf(const TrackEvent& event) const;

  // Which lines of its log are sent.
  struct LogRule {
    std::optional<PublisherLogLevel> Level;
    std::string Pattern;
    double SamplingRate;
  };
  struct LogRules {
    bool IsEnabled = false;
    std::vector<LogRule> Sampling;
    int64_t MaxBatchSize = 20, MaxBatchInterval = 10;
  } Logs;

 private:
  ServerJson _eventConfigs = ServerJson::Parse("{}");  // in lower case, since names of kinds are compared without case
};
}  // namespace game
