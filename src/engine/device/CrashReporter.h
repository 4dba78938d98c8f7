#pragma once
#include <atomic>
#include <cstdint>
#include <map>
#include <string>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/Event.h"
#include "engine/core/Single.h"
#include "engine/device/Outbox.h"

namespace engine {
// Reports errors that do not end the game, and technical events, to its developers. On a desktop it remembers them, and
// sends them if it has an address. All but InstanceId and TokenReceived may be used from any thread.
class CrashReporter : public Single<CrashReporter> {
 public:
  void Start(std::string address, std::string key) { _outbox.SetAddress(std::move(address), std::move(key)); }
  // Off at first, and for players who do not agree to it. While it is off, reports are dropped.
  void SetCollectionEnabled(bool isOn) { _collects = isOn; }
  bool IsCollecting() const { return _collects; }

  using Value = std::variant<int64_t, double, std::string>;
  struct Report {
    std::string Name;  // "exception" for those of LogException
    std::vector<std::pair<std::string, Value>> Values;
  };
  void LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values = {});
  void LogException(std::string text);
  std::vector<Report> Reports() const;

  // Adds this text to all later reports. It is kept also while nothing is collected.
  void SetKey(const std::string& key, std::string text);
  std::map<std::string, std::string> Keys() const;

  // A random id of this installation, which is made once and kept.
  std::string InstanceId() const;
  // The address by which a server can send messages to this device. A desktop has none.
  Event<const std::string&> TokenReceived;

 private:
  std::atomic<bool> _collects = false;
  mutable std::mutex _mutex;
  std::vector<Report> _reports;
  std::map<std::string, std::string> _keys;
  Outbox _outbox;
};
}  // namespace engine
