#pragma once
#include <cstdint>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Single.h"

namespace engine {
// Reports errors that do not end the game, and technical events, to its developers. All but InstanceId may be used from
// any thread.
class CrashReporter : public Single<CrashReporter> {
 public:
  virtual ~CrashReporter() = default;
  virtual void Start(std::string address, std::string key) = 0;
  // Off at first, and for players who do not agree to it. While it is off, reports are dropped.
  virtual void SetCollectionEnabled(bool isOn) = 0;

  using Value = std::variant<int64_t, double, std::string>;
  virtual void LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values = {}) = 0;
  virtual void LogException(std::string text) = 0;
  // Adds this text to all later reports. It is kept also while nothing is collected.
  virtual void SetKey(const std::string& key, std::string text) = 0;

  // A random id of this installation, which is made once and kept.
  virtual std::string InstanceId() const = 0;
};
}  // namespace engine
