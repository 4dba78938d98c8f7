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
// Errors that do not end the game, and technical events, for its developers. The desktop form remembers them, and sends
// them where it has an address. All calls but the last two may come from any thread.
class CrashReporter : public Single<CrashReporter> {
 public:
  void Start(std::string address, std::string key) { _outbox.SetAddress(std::move(address), std::move(key)); }
  // Off at first, and for a player who does not want it: then nothing is heard.
  void SetCollectionEnabled(bool isOn) { _collects = isOn; }
  bool IsCollecting() const { return _collects; }

  using Value = std::variant<int64_t, double, std::string>;
  struct Report {
    std::string Name;  // "exception" for those
    std::vector<std::pair<std::string, Value>> Values;
  };
  void LogEvent(std::string name, std::vector<std::pair<std::string, Value>> values = {});
  void LogException(std::string text);
  std::vector<Report> Reports() const;

  // Goes along with all reports. Kept also while nothing is collected.
  void SetKey(const std::string& key, std::string text);
  std::map<std::string, std::string> Keys() const;

  // Of this installation; made at random and kept.
  std::string InstanceId() const;
  // The address of the device for messages from a server. A desktop has none.
  Event<const std::string&> TokenReceived;

 private:
  std::atomic<bool> _collects = false;
  mutable std::mutex _mutex;
  std::vector<Report> _reports;
  std::map<std::string, std::string> _keys;
  Outbox _outbox;
};
}  // namespace engine
