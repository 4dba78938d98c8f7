#pragma once
#include <optional>
#include <string>
#include <vector>

#include "foundation/data/ServerJson.h"

namespace game {
enum class PublisherLogLevel { Trace, Debug, Info, Warning, Error };
std::optional<PublisherLogLevel> ParsePublisherLogLevel(const std::string& name);

// How the publisher's kit works, as its server says. What the server leaves out, or sends in another form, has the
// default value below. Times are in seconds.
struct PublisherSettings {
  PublisherSettings() = default;
  explicit PublisherSettings(const ServerJson& variables);

  // Nothing is sent before this is known.
  std::optional<bool> EnableSdk;
  std::optional<PublisherLogLevel> LogLevel;
  int64_t NetStatusUpdateInterval = 10;
  int64_t MaxDiskUsage = 25 << 20;  // bytes

  // How a request is tried again.
  double HttpRetryInitialDelay = 2;
  int64_t HttpRetryMultiplier = 2, HttpRetryMaxDelay = 10, HttpRetryMaxRetries = 3;
  int64_t MaxUncompressedRequestSize = 100;  // bytes
  int64_t MinDurationNotToRefreshToken = 8 * 3600;

  // How events are sent.
  int64_t MaxBatchSize = 10, MaxFlushingInterval = 10, MaxFlushingRetries = 5, ServiceTimeout = 10;
  // The share of the events of this kind that is sent. 1 if the server has not set it.
  double SamplingRateOf(const std::string& eventName) const;

  // Which lines of its log are sent.
  struct LogRule {
    std::optional<PublisherLogLevel> Level;
    std::string Pattern;
    double SamplingRate;
  };
  struct {
    bool IsEnabled = false;
    std::vector<LogRule> Sampling;
    int64_t MaxBatchSize = 20, MaxBatchInterval = 10;
  } Logs;

 private:
  ServerJson _eventConfigs = ServerJson::Parse("{}");  // in lower case, since names of kinds are compared without case
};
}  // namespace game
